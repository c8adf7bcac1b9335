// A line of the chat: what is sent fits in its message and holds no control codes.
#include <algorithm>
#include <cstdlib>

#include "older/windows/game/TypedLine.h"
#include "older/world/shell/ClientValues.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const std::string_view typed(reinterpret_cast<const char*>(data), size);
  const TypedLine line = readTypedLine(typed);
  if (line.name.size() > 63 || line.text.size() > size) std::abort();
  const std::string sent = textToSend(line.text, {.id = 1, .name = "Kiếm", .value = 3}, "[U]");
  if (sent.empty()) return 0;
  const bool hasControl =
      std::ranges::any_of(sent, [](char c) { return static_cast<unsigned char>(c) < ' '; });
  if (sent.size() > kMostSent || !sent.ends_with("[U]") || hasControl) std::abort();
  return 0;
}
