// Arbitrary bytes as tagged and encoded texts.
#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <string>
#include <vector>

#include "core/text/EncodedText.h"
#include "core/text/TextColor.h"
#include "core/text/Translate.h"

// The first two bytes choose a line width of 0 to 39 and a limit of 0 to 7; the rest is the text.
// A reported position or length beyond its text aborts the run.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (size < 2) return 0;
  const int lineWidth = data[0] % 40, most = data[1] % 8;
  const std::string text(reinterpret_cast<const char*>(data) + 2, size - 2);
  using InPlace = int (*)(char*, int);
  // Each function changes its own fresh copy in place. The first one changes nothing, so the
  // readers below also meet the raw bytes, not just texts that were encoded or filtered before.
  for (const InPlace change :
       {static_cast<InPlace>([](char*, int n) { return n; }), TEncodeText, TEncodeText_, TFilterEncodedText,
        TRemoveCtrlInEncodedText,
        static_cast<InPlace>([](char* t, int n) -> int { return FilterTextColor(t, n); })}) {
    std::vector<char> buffer(text.begin(), text.end());
    const int length = change(buffer.data(), static_cast<int>(buffer.size()));
    if (length < 0 || length > static_cast<int>(buffer.size())) std::abort();
    buffer.resize(length);
    // Asks for an allocation that ends with the text, so that a memory checker can notice a read
    // past the end.
    buffer.shrink_to_fit();

    int widest = 0, width = lineWidth;
    TGetEncodedTextLineCount(buffer.data(), length, lineWidth, widest, 16, most, most);
    if (TGetEncodeStringLineHeadPos(buffer.data(), length, most, lineWidth, 16) > length) std::abort();
    if (TGetEncodedTextOutputLenPos(buffer.data(), length, width, most & 1, 16) > length) std::abort();
    if (TSplitEncodedString(buffer.data(), length, lineWidth, false) > length) std::abort();
    EncodedColor color, border;
    TGetEncodedTextEffectCtrls(buffer.data(), length, color, border);
    // Exactly as large as the limit, possibly empty. The capacity goes in as the room available
    // and must not come back larger.
    std::vector<char> out(most);
    int capacity = most;
    TGetLimitLenEncodedString(buffer.data(), length, 16, lineWidth, out.data(), capacity, 2);
    if (capacity > most) std::abort();
    TGetLimitLenString(buffer.data(), length, out.data(), most);
  }
  // From here on the functions take C strings, so they see the input only up to its first zero
  // byte.
  if (TSplitString(text.c_str(), lineWidth, most & 1) > static_cast<int>(text.size())) std::abort();
  TGetColor(text.c_str());
  TIsCharacterNotAlowAtLineHead(text.c_str());
  translate3(text.c_str());
  visualFallbackFix(text.c_str());
  return 0;
}
