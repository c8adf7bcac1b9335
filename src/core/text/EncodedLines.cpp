// Measures, wraps and cuts encoded texts.
#include <algorithm>
#include <cmath>
#include <cstring>
#include <string_view>

#include "core/text/EncodedText.h"
#include "core/text/EncodedUnits.h"

namespace {

constexpr std::string_view kCut = "..";

// Second bytes of GB2312 characters, grouped by their first byte, and the same characters in UTF-8.
constexpr std::string_view s_NotAllowAtLineHead00Characters = "!),:;>?";
constexpr std::string_view s_NotAllowAtLineHeadA1Characters = "\xA2\xA3\xAF\xB1\xB3\xB5\xB7\xB9\xBB\xBD\xBF";
constexpr std::string_view s_NotAllowAtLineHeadA3Characters = "\xA1\xA9\xAC\xAE\xBA\xBB\xBE\xBF\xDD\xFD";
// Each of these characters takes three bytes in UTF-8, and mayNotBeginLine steps through the list
// by three, so an addition must also take three.
constexpr std::string_view kNotAllowAtLineHeadUtf8 = "、。’”〕〉》」』〗】！），．：；＞？］｝";

bool isVisible(std::string_view rest) { return !rest.empty() && static_cast<uint8_t>(rest[0]) >= 0x20; }

// The caller needn't name an encoding: 0xA1 and 0xA3 can't be the first byte of a UTF-8 letter,
// and the UTF-8 list is tried only for a first byte from 0xE0 up.
int mayNotBeginLine(std::string_view rest) {
  if (rest.empty() || !rest[0]) return 0;
  if (s_NotAllowAtLineHead00Characters.find(rest[0]) != std::string_view::npos) return 1;
  if (rest.size() < 2 || !rest[1]) return 0;
  const auto has = [&](std::string_view seconds) { return seconds.find(rest[1]) != std::string_view::npos; };
  if (rest[0] == '\xA1') return has(s_NotAllowAtLineHeadA1Characters) ? 2 : 0;
  if (rest[0] == '\xA3') return has(s_NotAllowAtLineHeadA3Characters) ? 2 : 0;
  if (static_cast<uint8_t>(rest[0]) < 0xE0 || rest.size() < 3) return 0;
  for (std::string_view all = kNotAllowAtLineHeadUtf8; !all.empty(); all.remove_prefix(3))
    if (rest.starts_with(all.substr(0, 3))) return 2;
  return 0;
}

// The low byte comes first: after the control, the bytes 0x2C and 0x01 give 0x12C, or 300. A
// control that is cut short gives 0.
uint16_t pictureIndex(std::string_view rest) {
  return rest.size() < 3
             ? 0
             : static_cast<uint16_t>(static_cast<uint8_t>(rest[1]) | static_cast<uint8_t>(rest[2]) << 8);
}

// Breaks a text into display lines.
class Lines {
 public:
  struct Line {
    size_t end;  // one past its last unit
    double width;
    int extra;  // additional lines that its pictures occupy
  };

  Lines(std::string_view text, int lineWidth, int fontSize)
      : m_text(text), m_letters(lettersOf(text, true)), m_limit(lineWidth), m_fontSize(fontSize) {}

  // Returns false at the end of the text; `line` is then the text after the last line end.
  bool next(Line& line) {
    // A unit carried over from the previous line already lies before m_at, so only its width is
    // added here. With a limit of 10, a wide letter that comes at width 9 ends that line and
    // starts the next one at width 2.
    line = {m_at, m_carried, 0};
    m_carried = 0;
    while (m_at < m_text.size()) {
      const std::string_view rest = m_text.substr(m_at);
      const Unit unit = unitAt(rest, m_letters);
      const size_t start = m_at;
      m_at = std::min(m_at + unit.length, m_text.size());
      double width = unit.cells;
      bool ended = false;
      const uint8_t first = rest[0];
      if (first == kLineBreak) {
        ended = true;
      } else if (first == kPicture) {
        width = pictureWidth(rest, line.extra);
        ended = width > 0 && !place(width, line, start);
      } else if (unit.isWide()) {
        ended = !place(width, line, start);
      } else {
        line.width += width;
        ended = m_limit > 0 && unit.cells > 0 && line.width >= m_limit;
      }
      if (m_carried == 0) line.end = m_at;
      if (ended || mustEndBefore(line)) return true;
    }
    return false;
  }

 private:
  // Returns false if the line ends, either after or before this unit.
  bool place(double width, Line& line, size_t start) {
    // The line goes on only below the limit. At exactly the limit, 8 + 2 of 10, it ends after the
    // unit; beyond it, 9 + 2, it ends before the unit. A unit too wide for an empty line is still
    // placed there, as no other line would have more room.
    const double with = line.width + width;
    if (m_limit <= 0 || with < m_limit) {
      line.width = with;
      return true;
    }
    if (line.width == 0 || with == m_limit) {
      line.width = with;
    } else {
      m_carried = width;
      line.end = start;
    }
    return false;
  }

  // A cell is half the font size wide, so a 24-pixel picture at size 12 takes 4 cells. Its height
  // counts in whole text lines: 24 pixels add one line, 25 add two. Without a sink or a known
  // picture the width is 0, and next() then doesn't place it.
  double pictureWidth(std::string_view rest, int& extra) const {
    int width = 0, height = 0;
    if (!g_pIInlinePicSink || !g_pIInlinePicSink->GetPicSize(pictureIndex(rest), width, height)) return 0;
    if (height > m_fontSize) extra = std::max(extra, (height - 1) / m_fontSize);
    return std::max(width, 0) * 2.0 / m_fontSize;
  }

  // A letter that may not begin a line moves to the next line together with the previous letter.
  bool mustEndBefore(const Line& line) const {
    // Only the last three cells matter. With a limit of 10 and a width of 7, a wide letter would
    // reach 9 and a wide "。" after it would not fit, so the line ends at 7; from 6 both still fit.
    if (m_limit <= 0 || line.width <= 0 || line.width + 3 < m_limit) return false;
    const std::string_view next = m_text.substr(m_at);
    if (!isVisible(next)) return false;
    const size_t length = letterAt(next, m_letters).length;
    if (length >= next.size()) return false;
    return isVisible(next.substr(length)) && mayNotBeginLine(next.substr(length));
  }

  std::string_view m_text;
  Letters m_letters;
  int m_limit, m_fontSize;
  size_t m_at = 0;
  double m_carried = 0;  // width of the unit that didn't fit on the previous line
};

bool isColor(uint8_t first) { return first >= kColorStart && first <= kBorderEnd; }

bool isFontSize(int size) { return size >= 2 && size <= 63; }

// The last unit or letter boundary at or before `limit`.
template <class At>
size_t boundaryBefore(std::string_view text, size_t limit, Letters letters, At at) {
  // The walk starts at the beginning because a byte in the middle doesn't always show whether it
  // starts a letter. A last unit that is cut short isn't counted.
  size_t place = 0;
  while (place < text.size()) {
    const size_t next = place + at(text.substr(place), letters).length;
    if (next > limit || next > text.size()) break;
    place = next;
  }
  return place;
}

// The length of the text that fits `width`. `width` receives the actual width.
size_t outputLength(std::string_view text, Letters letters, int& width, bool cutBefore, int fontSize) {
  const int limit = width;
  size_t at = 0;
  width = 0;
  while (at < text.size() && width < limit) {
    const std::string_view rest = text.substr(at);
    const Unit unit = unitAt(rest, letters);
    int cells = rest[0] == kLineBreak ? 0 : unit.cells, wide = 0, high = 0;
    // The picture's width is rounded up to whole cells: 13 pixels at size 12 are 26 / 12, and (12
    // + 26 - 1) / 12 gives 3.
    if (rest[0] == kPicture && g_pIInlinePicSink &&
        g_pIInlinePicSink->GetPicSize(pictureIndex(rest), wide, high))
      cells = (fontSize + 2 * std::max(wide, 0) - 1) / fontSize;
    if (width + cells > limit && cutBefore) break;
    width += cells;
    at = std::min(at + unit.length, text.size());
  }
  return at;
}

}  // namespace

int TGetEncodedTextLineCount(const char* text, int length, int lineWidth, int& widest, int fontSize,
                             int skipLines, int maxLines, bool noPictureLines) {
  if (!text || !isFontSize(fontSize)) return 0;
  Lines lines(textView(text, length), lineWidth, std::max(fontSize, 4));
  int skip = std::max(skipLines, 0), count = 0;
  double widestWidth = 0;
  for (;;) {
    Lines::Line line;
    const bool ended = lines.next(line);
    const int taken = 1 + (noPictureLines ? 0 : line.extra);
    // The rest after the last line end counts as a line only if it has a width, so a final line
    // break adds no line.
    if (!ended && (line.width == 0 || skip > 0)) break;
    skip -= taken;
    if (skip < 0) {
      // Here skip is negative by the number of lines left to count. With one line to skip and a
      // line that has two extra ones, 1 - 3 = -2, so count grows by 2.
      count -= skip;
      skip = 0;
      widestWidth = std::max(widestWidth, line.width);
    }
    if (!ended || (maxLines > 0 && count >= maxLines)) break;
  }
  widest = static_cast<int>(std::ceil(widestWidth));
  return count;
}

// Counts only text lines, not the additional ones of pictures. For `lines` = 1 the result is the
// start of the second line; if the text ends earlier, it is the text's length.
int TGetEncodeStringLineHeadPos(const char* text, int length, int lines, int lineWidth, int fontSize) {
  if (!text || !isFontSize(fontSize) || lines <= 0) return 0;
  Lines walk(textView(text, length), lineWidth, fontSize);
  Lines::Line line{};
  while (lines-- > 0)
    if (!walk.next(line)) break;
  return static_cast<int>(line.end);
}

int TGetEncodedTextOutputLenPos(const char* text, int length, int& width, bool cutBefore, int fontSize) {
  if (!text || fontSize <= 3) return 0;
  const std::string_view all = textView(text, length);
  return static_cast<int>(outputLength(all, lettersOf(all, true), width, cutBefore, fontSize));
}

// Use the returned pointer, not `out`: a text that fits with its NUL is returned as it is, and
// `out` stays untouched. A buffer of 10 keeps at most 7 bytes before the dots and the NUL.
const char* TGetLimitLenString(const char* text, int length, char* out, int outSize) {
  if (!text) return nullptr;
  const std::string_view all = textView(text, length);
  if (static_cast<int>(all.size()) < outSize) return text;
  if (!out || outSize < 2) return nullptr;
  if (outSize == 2) {
    std::memcpy(out, ".", 2);
    return out;
  }
  const std::string_view shown = all.substr(0, all.find('\0'));
  const size_t cut = boundaryBefore(shown, outSize - 3, lettersOf(shown, false), letterAt);
  std::memcpy(out, shown.data(), cut);
  std::memcpy(out + cut, "..", 3);
  return out;
}

const char* TGetLimitLenEncodedString(const char* text, int length, int fontSize, int lineWidth, char* out,
                                      int& outSize, int maxLines, bool) {
  const size_t capacity = std::max(outSize, 0);
  outSize = 0;
  if (!text || !out || length < 1 || maxLines < 1 || lineWidth < 2 || capacity < 2) return nullptr;
  const std::string_view all(text, length);
  const Letters letters = lettersOf(all, true);
  const auto lineEnd = [&](int lines) {
    return static_cast<size_t>(TGetEncodeStringLineHeadPos(text, length, lines, lineWidth, fontSize));
  };
  size_t end = lineEnd(maxLines);
  while (end < all.size() && isColor(all[end])) end += unitAt(all.substr(end), letters).length;
  bool cut = end < all.size();
  std::string_view kept = all;
  if (cut) {
    const size_t start = lineEnd(maxLines - 1);
    // The dots need two cells, so at a line width of 20 the last line is measured again for 18.
    int width = lineWidth - static_cast<int>(kCut.size());
    const size_t last = outputLength(all.substr(start, end - start), letters, width, true, fontSize);
    kept = all.substr(0, start + last);
    // Otherwise the dots would stand on a line of their own.
    if (last > 0 && kept.back() == static_cast<char>(kLineBreak)) kept.remove_suffix(1);
  }
  // Bytes can run out before lines do. With a capacity of 10, at most 8 bytes remain before the
  // dots. A result that fills the buffer gets no NUL, so go by outSize.
  if (kept.size() + (cut ? kCut.size() : 0) > capacity) {
    cut = true;
    kept = kept.substr(0, boundaryBefore(kept, capacity - kCut.size(), letters, unitAt));
  }
  std::memcpy(out, kept.data(), kept.size());
  size_t written = kept.size();
  if (cut) written += kCut.copy(out + written, kCut.size());
  if (written < capacity) out[written] = 0;
  outSize = static_cast<int>(written);
  return out;
}

int TSplitString(const char* text, int length, bool cutBefore) {
  if (!text || length <= 0) return 0;
  const std::string_view all(text, strnlen(text, length));
  const Letters letters = lettersOf(all, false);
  const size_t before = boundaryBefore(all, all.size(), letters, letterAt);
  if (before == all.size() || cutBefore) return static_cast<int>(before);
  // Here the result can pass `length`: it includes the rest of the cut letter, so the buffer must
  // go on or hold a NUL there. If a double-byte letter starts at 1 and `length` is 2, the result
  // is 3.
  return static_cast<int>(before + strnlen(text + before, letterAt(all.substr(before), letters).length));
}

int TSplitEncodedString(const char* text, int length, int limit, bool) {
  constexpr int kTail = 4;
  if (!text || length <= 0) return 0;
  if (length < limit) return length;
  const std::string_view all(text, length);
  const Letters letters = lettersOf(all, true);
  // With a limit of 100, the walk stops at the first boundary from 96 on. If that is 97, the last
  // boundary up to 101 is returned, so the result can slightly pass the limit.
  int at = 0;
  while (limit > kTail && at < limit - kTail) at += unitAt(all.substr(at), letters).length;
  return static_cast<int>(boundaryBefore(all, at + kTail, letters, unitAt));
}

int TIsCharacterNotAlowAtLineHead(const char* text) {
  return text ? mayNotBeginLine({text, strnlen(text, 3)}) : 0;
}

const char* TGetSecondVisibleCharacterThisLine(const char* text, int position, int length) {
  if (!text || position < 0 || position >= length) return nullptr;
  const std::string_view all(text, length);
  if (!isVisible(all.substr(position))) return nullptr;
  // `position` must be the first byte of a letter. The encoding is judged from the whole text, not
  // from this place.
  const size_t second = position + letterAt(all.substr(position), lettersOf(all, true)).length;
  return second < all.size() && isVisible(all.substr(second)) ? text + second : nullptr;
}
