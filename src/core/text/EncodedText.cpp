/*
 * Turns tagged text into encoded text and filters, searches or replaces in texts, directly in the
 * caller's buffer. The encoder and the filters never write further than they have read, so their
 * results don't grow; only TReplaceText can lengthen a text. Except there, an encoding is fixed
 * for the whole text before it is walked letter by letter or unit by unit, so that a color or
 * index byte in encoded text isn't taken for a control. The picture sink set here serves the line
 * measuring.
 */
#include "core/text/EncodedText.h"

#include <algorithm>
#include <cstring>
#include <string_view>

#include "core/text/EncodedUnits.h"

IInlinePicSink* g_pIInlinePicSink = nullptr;

namespace {

// `written` counts the control and the zeros after it. It must not exceed the length of the tag
// itself, 6 for "<pic=>", because encoding is done in place.
struct Tag {
  std::string_view name;
  uint8_t control;  // the unit to write for an empty value
  int written;
};
constexpr Tag kTags[] = {
    {"enter", kLineBreak, 1}, {"color", kColorEnd, 1}, {"bclr", kBorderEnd, 1},
    {"pic", kPicture, 3},     {"link", kLink, 4},
};
constexpr size_t kLongestTagName = 255;

bool isPlain(uint8_t byte) { return byte == '\t' || byte == kLineBreak || (byte >= 0x20 && byte <= 0x7E); }

class Encoder {
 public:
  Encoder(char* text, int length, Letters letters) : m_text(text), m_length(length), m_letters(letters) {}

  int run() {
    const std::string_view all(m_text, m_length);
    // Found once, so that a "<" behind the last ">" is rejected at once instead of searching the
    // rest of the text each time.
    m_lastClose = all.rfind('>');
    while (m_read < m_length) {
      const uint8_t first = m_text[m_read];
      if (first > 0x80) {
        const int length = letterAt(all.substr(m_read), m_letters).length;
        // A letter cut off by the end of the text stops the loop and is dropped.
        if (length > m_length - m_read) break;
        copy(length);
      } else if (first == '<' && takeTag(all.substr(m_read))) {
        continue;
      } else if (first == '\r') {
        m_text[m_write++] = kLineBreak;
        m_read += m_read + 1 < m_length && m_text[m_read + 1] == '\n' ? 2 : 1;
      } else if (isPlain(first)) {
        copy(1);
      } else {
        ++m_read;
      }
    }
    if (m_write < m_length) m_text[m_write] = 0;
    return m_write;
  }

 private:
  void copy(int length) {
    std::memmove(m_text + m_write, m_text + m_read, length);
    m_write += length;
    m_read += length;
  }

  // Returns false if it is not a tag; the "<" is then ordinary text.
  bool takeTag(std::string_view rest) {
    if (m_lastClose == std::string_view::npos || m_lastClose < static_cast<size_t>(m_read)) return false;
    // The 257 bytes cover "<", a name of 255 and the sign that ends it. The bound also keeps a
    // stray "<" from searching far.
    const size_t nameEnd = rest.substr(0, kLongestTagName + 2).find_first_of("=>", 1);
    if (nameEnd == std::string_view::npos) return false;
    const std::string_view name = rest.substr(1, nameEnd - 1);
    const auto* tag =
        std::find_if(std::begin(kTags), std::end(kTags), [&](const Tag& t) { return t.name == name; });
    if (tag == std::end(kTags)) return false;
    const size_t close = rest.find('>', nameEnd);
    if (close == std::string_view::npos) return false;
    // With an empty value the control is written, followed by zeros: "<pic=>" becomes 6, 0, 0. A
    // known tag in another form is only removed.
    if (rest[nameEnd] == '=' && close == nameEnd + 1) {
      std::memset(m_text + m_write, 0, tag->written);
      m_text[m_write] = tag->control;
      m_write += tag->written;
    }
    m_read += static_cast<int>(close) + 1;
    return true;
  }

  char* m_text;
  int m_length;
  Letters m_letters;
  int m_read = 0, m_write = 0;
  size_t m_lastClose = 0;
};

// Keeps the units for which `keep(first byte)` is true and returns the new length.
template <class Keep>
int filterUnits(char* text, int length, Keep keep) {
  const std::string_view all = textView(text, length);
  const Letters letters = lettersOf(all, true);
  const int size = static_cast<int>(all.size());
  int write = 0;
  for (int read = 0; read < size;) {
    const int unit = std::min(unitAt(all.substr(read), letters).length, size - read);
    if (keep(static_cast<uint8_t>(text[read]))) {
      std::memmove(text + write, text + read, unit);
      write += unit;
    }
    read += unit;
  }
  return write;
}

bool isStart(uint8_t first) { return first == kColorStart || first == kBorderStart || first == kPicture; }

}  // namespace

// The pointer is not owned, so the sink must be unregistered before it is destroyed. Registering
// the same sink again also returns 0.
int AdviseEngine(IInlinePicSink* sink) {
  if (g_pIInlinePicSink) return 0;
  g_pIInlinePicSink = sink;
  return 1;
}

int UnAdviseEngine(IInlinePicSink* sink) {
  if (g_pIInlinePicSink == sink) g_pIInlinePicSink = nullptr;
  return 1;
}

int TEncodeText(char* text, int length) {
  if (!text || length <= 0) return 0;
  return Encoder(text, length, lettersOf({text, static_cast<size_t>(length)}, false)).run();
}

int _TEncodeText(char* text, int length) { return TEncodeText(text, length); }

int TEncodeText_(char* text, int length) {
  return text && length > 0 ? Encoder(text, length, Letters::DoubleByte).run() : 0;
}

uint16_t FilterTextColor(char* text, int length) {
  // Only the low 16 bits of the length count: 65546 is read as 10, and a negative length doesn't
  // mean "up to the NUL" here.
  return static_cast<uint16_t>(filterUnits(text, static_cast<uint16_t>(length), [](uint8_t first) {
    return first != kLineBreak && !isStart(first);
  }));
}

int TClearSpecialCtrlInEncodedText(char* text, int length, int code) {
  // This 0 is not a new length: the text is unchanged.
  if (code > 128) return 0;
  return filterUnits(text, length, [code](uint8_t first) { return first != code; });
}

int TFilterEncodedText(char* text, int length) {
  const std::string_view all = textView(text, length);
  const Letters letters = lettersOf(all, true);
  const int size = static_cast<int>(all.size());
  int write = 0;
  for (int read = 0; read < size;) {
    const uint8_t first = text[read];
    const int unit = unitAt(all.substr(read), letters).length, left = size - read;
    // A start control at the very end has no effect.
    if (unit > left || (isStart(first) && unit == left)) break;
    if (isStart(first) || isPlain(first) || first > 0x80) {
      std::memmove(text + write, text + read, unit);
      write += unit;
    }
    read += unit;
  }
  if (write < size) text[write] = 0;
  return write;
}

int TRemoveCtrlInEncodedText(char* text, int length) {
  // The first pass drops color ends, links and other control bytes, the second one the start
  // controls, which leaves letters, tabs and line breaks.
  const int filtered = TFilterEncodedText(text, length);
  const int kept = filterUnits(text, filtered, [](uint8_t first) { return !isStart(first); });
  if (kept < filtered) text[kept] = 0;
  return kept;
}

int TFindSpecialCtrlInEncodedText(const char* text, int length, int start, int code) {
  const std::string_view all = textView(text, length);
  const Letters letters = lettersOf(all, true);
  // `start` must be the first byte of a unit. From there, a red value of 10 is skipped together
  // with its color and isn't found as a line break.
  for (int at = std::max(start, 0); at < static_cast<int>(all.size());) {
    if (static_cast<uint8_t>(all[at]) == code) return at;
    at += unitAt(all.substr(at), letters).length;
  }
  return -1;
}

// Only one earlier color is remembered: after the starts A and B, an end restores A, and a further
// end leaves A. Borders work the same way.
void TGetEncodedTextEffectCtrls(const char* text, int length, EncodedColor& color, EncodedColor& border) {
  color = border = {};
  EncodedColor colorBefore, borderBefore;
  const std::string_view all = textView(text, length);
  const Letters letters = lettersOf(all, true);
  for (std::string_view rest = all; !rest.empty();) {
    const size_t unit = unitAt(rest, letters).length;
    if (unit > rest.size()) return;
    const uint8_t first = rest[0];
    if (first == kColorStart || first == kBorderStart) {
      EncodedColor& now = first == kColorStart ? color : border;
      (first == kColorStart ? colorBefore : borderBefore) = now;
      now = {first, static_cast<uint8_t>(rest[1]), static_cast<uint8_t>(rest[2]),
             static_cast<uint8_t>(rest[3])};
    } else if (first == kColorEnd) {
      color = colorBefore;
    } else if (first == kBorderEnd) {
      border = borderBefore;
    }
    rest.remove_prefix(unit);
  }
}

void TReplaceText(char* text, const char* find, const char* replacement) {
  if (!text || !find || !*find || !replacement) return;
  const size_t findLength = std::strlen(find), newLength = std::strlen(replacement);
  for (char* at = text; (at = std::strstr(at, find)); at += newLength) {
    // The tail with its NUL moves first, since a longer replacement would overwrite it. The search
    // goes on behind the replacement, so replacing "a" by "aa" comes to an end.
    std::memmove(at + newLength, at + findLength, std::strlen(at + findLength) + 1);
    std::copy_n(replacement, newLength, at);
  }
}
