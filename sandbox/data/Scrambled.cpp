#include "sandbox/data/Scrambled.h"

#include <algorithm>
#include <stdexcept>

#include "core/files/dataChecksum.h"
#include "core/settings/Settings.h"

// Key and text, each after its length, padded and shuffled.
std::string scrambled(const std::string& plain) {
  // The key and the padding. Capitals never turn a digit into a blank, which editors cut off at a line's end.
  std::string text = "-SONGTRUCNUOCCHAYQUACAULANGXUACU";
  const size_t keyLength = std::max<size_t>(settings().shortestKey, 1);
  if (plain.size() > 20 || keyLength + 2 + plain.size() > text.size())
    throw std::runtime_error("too long to be scrambled: " + plain);
  const auto letterFor = [](size_t length) {
    return static_cast<char>('@' + 2 * (length ^ settings().lengthMask));
  };
  text[0] = letterFor(keyLength);
  text[keyLength + 1] = letterFor(plain.size());
  for (size_t i = 0; i < plain.size(); ++i)
    text[keyLength + 2 + i] = static_cast<char>((plain[i] - ' ' + text[1 + i % keyLength] - ' ') % 95 + ' ');
  dataChecksum::pgSwapChars(text.data());
  return text;
}
