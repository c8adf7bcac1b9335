/*
 * Prints typed arguments through two formatters that both draw on Values. formatText parses each
 * '%' into a Conversion, which rebuilds a C format from checked pieces, and collects the snprintf
 * results in a local buffer before copying them out. formatPlain handles its few conversions
 * itself and writes straight to the target while it counts. Neither passes the caller's format on
 * to snprintf, so a format can't claim an argument that wasn't given.
 */
#include "core/text/Format.h"

#include <cinttypes>
#include <climits>
#include <cmath>
#include <cstdio>
#include <limits>

// A real number loses its fraction towards zero; NaN, a string or a pointer gives 0. The limit is
// 2^63 because the largest int64_t has no exact double, and casting a value outside the range
// would be undefined.
int64_t FormatValue::whole() const {
  if (m_kind == Whole) return m_whole;
  if (m_kind != Real || std::isnan(m_real)) return 0;
  constexpr double kLimit = 9223372036854775808.0;
  if (m_real >= kLimit) return std::numeric_limits<int64_t>::max();
  return m_real <= -kLimit ? std::numeric_limits<int64_t>::min() : static_cast<int64_t>(m_real);
}

const char* FormatValue::text() const {
  return m_kind == Text && m_pointer ? static_cast<const char*>(m_pointer) : "(null)";
}

namespace {

constexpr int kWidest = 1 << 20;  // an upper limit for widths

// Leaves `at` behind the last digit and returns 0 if there is none. The cap after each digit keeps
// the product within an int: at most 1,048,576 * 10 + 9.
int readNumber(const char*& at) {
  int number = 0;
  for (; *at >= '0' && *at <= '9'; ++at) number = std::min(number * 10 + (*at - '0'), kWidest);
  return number;
}

// An index past the end yields an empty value instead of a read outside the span. at() doesn't
// move the position of next().
class Values {
 public:
  explicit Values(FormatValues all) : m_all(all) {}
  FormatValue next() { return at(m_next++); }
  FormatValue at(size_t index) const { return index < m_all.size() ? m_all[index] : FormatValue(); }

 private:
  FormatValues m_all;
  size_t m_next = 0;
};

// One conversion of a C format, without its '%'.
struct Conversion {
  std::string flags;
  int width = 0, precision = -1;
  std::string length;
  char letter = 0;
  FormatValue value;

  // Returns false if the format ends inside the conversion.
  bool read(const char*& at, Values& values) {
    size_t place = 0;  // "%2$s" names its argument
    // A trial pointer: in "%08d" no '$' follows the number, so `at` stays put and the loop below
    // still sees the '0' flag.
    const char* digits = at;
    if (const int number = readNumber(digits); number > 0 && *digits == '$') {
      place = static_cast<size_t>(number);
      at = digits + 1;
    }
    for (; *at && std::strchr("-+ #0", *at); ++at)
      if (flags.find(*at) == std::string::npos) flags += *at;
    if (*at == '*') {
      ++at;
      // A negative width is kept, because print passes it on to '*', where C takes it as
      // left-aligned.
      width = static_cast<int>(std::clamp<int64_t>(values.next().whole(), -kWidest, kWidest));
    } else {
      width = readNumber(at);
    }
    if (*at == '.') {
      ++at;
      if (*at == '*') {
        ++at;
        precision = static_cast<int>(std::clamp<int64_t>(values.next().whole(), -1, kWidest));
      } else {
        precision = readNumber(at);
      }
    }
    while (*at && std::strchr("hlLqjzt", *at)) length += *at++;
    if (!*at) return false;
    letter = *at++;
    // "%%" and unknown letters take no argument, so later conversions keep theirs. `letter` can't
    // be NUL here, which strchr would find.
    if (std::strchr("diouxXcspeEfFgGaA", letter)) value = place ? values.at(place - 1) : values.next();
    return true;
  }

  // Cuts the value to the size of its prefix: 300 with "hh" gives 44. No prefix means 32 bits; the
  // longer prefixes keep all 64.
  int64_t signedWhole() const {
    const int64_t whole = value.whole();
    if (length == "hh") return static_cast<int8_t>(whole);
    if (length == "h") return static_cast<int16_t>(whole);
    return length.empty() ? static_cast<int32_t>(whole) : whole;
  }
  uint64_t unsignedWhole() const {
    const auto whole = static_cast<uint64_t>(value.whole());
    if (length == "hh") return static_cast<uint8_t>(whole);
    if (length == "h") return static_cast<uint16_t>(whole);
    return length.empty() ? static_cast<uint32_t>(whole) : whole;
  }

  // As snprintf.
  int print(char* out, size_t capacity) const {
    // Width and precision travel as arguments: "%05.2f" becomes "%0*.*f" with 5 and 2. A precision
    // of -1 counts as omitted. Whole numbers use 64-bit formats, since they have already been cut
    // to size.
    const auto with = [&](const char* ending, auto what) {
      const std::string format = "%" + flags + "*.*" + ending;
      return std::snprintf(out, capacity, format.c_str(), width, precision, what);
    };
    switch (letter) {
      case 'd':
      case 'i': return with(PRId64, signedWhole());
      case 'o': return with(PRIo64, unsignedWhole());
      case 'u': return with(PRIu64, unsignedWhole());
      case 'x': return with(PRIx64, unsignedWhole());
      case 'X': return with(PRIX64, unsignedWhole());
      case 'c': return std::snprintf(out, capacity, ("%" + flags + "*c").c_str(), width, int(value.whole()));
      case 's': return with("s", value.text());
      case 'p': return std::snprintf(out, capacity, ("%" + flags + "*p").c_str(), width, value.pointer());
      case '%': return std::snprintf(out, capacity, "%%");
      default:
        if (std::strchr("eEfFgGaA", letter)) return with(std::string(1, letter).c_str(), value.real());
        return 0;  // includes %n, which would write to memory
    }
  }
};

}  // namespace

int formatText(TextBuffer out, const char* format, FormatValues all) {
  if (!out.text() || !format) return out.set(""), -1;
  char text[kTextBufferSize];  // a separate buffer, because an argument may point into `out`
  size_t length = 0;
  Values values(all);
  while (*format) {
    if (*format != '%') {
      if (length + 1 < sizeof text) text[length++] = *format;
      ++format;
      continue;
    }
    Conversion conversion;
    const int printed =
        conversion.read(++format, values) ? conversion.print(text + length, sizeof text - length) : -1;
    if (printed < 0) return out.set(""), -1;
    // snprintf returns the length it would have needed, which can exceed the room left.
    length = std::min(length + static_cast<size_t>(printed), sizeof text - 1);
  }
  out.set({text, length});
  return static_cast<int>(std::min(length, out.capacity() - 1));
}

int formatPlain(char* out, size_t size, const char* format, FormatValues all) {
  int64_t count = 0;
  // Counts bytes that don't fit too, and those without a buffer, which is how t_printf measures.
  const auto put = [&](char c, int64_t times) {
    if (out)
      for (int64_t i = 0; i < times && count + i + 1 < static_cast<int64_t>(size); ++i) out[count + i] = c;
    count += times;
  };
  const auto putText = [&](const std::string_view text) {
    for (const char c : text) put(c, 1);
  };

  Values values(all);
  while (format && *format) {
    if (*format != '%') {
      put(*format++, 1);
      continue;
    }
    ++format;
    const bool left = *format == '-';
    if (left) ++format;
    const char padding = *format == '0' ? '0' : ' ';
    while (*format == '0') ++format;
    const int width = readNumber(format);
    const char letter = *format;
    if (!letter) break;
    ++format;

    std::string text;
    bool minus = false;
    const auto number = [&](const char* form, auto value) {
      char digits[16];
      std::snprintf(digits, sizeof digits, form, value);
      text = digits;
    };
    switch (letter) {
      case '%': put('%', 1); continue;
      case 'd': {
        const auto value = static_cast<int32_t>(values.next().whole());
        minus = value < 0;
        // Negates as unsigned, because -2147483648 has no positive int32_t.
        number("%u", minus ? 0u - static_cast<uint32_t>(value) : static_cast<uint32_t>(value));
        break;
      }
      case 'u': number("%u", static_cast<uint32_t>(values.next().whole())); break;
      case 'x': number("%x", static_cast<uint32_t>(values.next().whole())); break;
      case 'X': number("%X", static_cast<uint32_t>(values.next().whole())); break;
      case 'c':
        if (const char c = static_cast<char>(values.next().whole())) text = c;
        break;
      case 's': text = values.next().text(); break;
      default: continue;
    }
    // The sign takes one place: -42 with "%05d" leaves 5 - 2 - 1 = 2 zeros and prints "-0042".
    // With blanks as padding, the sign follows them.
    const int64_t missing = std::max<int64_t>(0, width - static_cast<int64_t>(text.size()) - minus);
    if (minus && padding == '0') put('-', 1);
    if (!left) put(padding, missing);
    if (minus && padding != '0') put('-', 1);
    putText(text);
    if (left) put(padding, missing);
  }
  if (out && size > 0) {
    count = std::min<int64_t>(count, static_cast<int64_t>(size) - 1);
    out[count] = 0;
  }
  return static_cast<int>(std::min<int64_t>(count, INT_MAX));
}

void GetFormatedTimeString(const std::tm* time, TextBuffer out) {
  char text[kTextBufferSize];
  t_sprintf(text, "%02d:%02d:%02d", time->tm_hour, time->tm_min, time->tm_sec);
  // For a plain pointer this assumes 9 bytes: eight characters and the NUL.
  out.set(text, sizeof "07:05:09");
}
