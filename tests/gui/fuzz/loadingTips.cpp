// The feed of loading tips.
#include "gui/loading/ZELLoadingTips.h"

#include <cstdint>

// Parses arbitrary bytes as a feed of tips and derives a local name from the image URL of each.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t length) {
  const std::string_view text(reinterpret_cast<const char*>(bytes), length);
  for (const auto& tip : ZELLoadingTips::parseFeed(text)) ZELLoadingTips::localNameForUrl(tip.imageUrl);
  return 0;
}
