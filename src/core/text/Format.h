#pragma once
// Type-safe printf. Formats also come from data files, so each argument carries its type. A missing or
// mismatched argument prints as 0 or "(null)", and no memory beyond the arguments is read.
#include <cstdint>
#include <ctime>
#include <span>
#include <string>
#include <type_traits>

#include "core/text/TextBuffer.h"

class FormatValue {
 public:
  enum Kind { None, Whole, Real, Text, Pointer };

  template <class T>
    requires std::is_integral_v<T> || std::is_enum_v<T>
  FormatValue(T value) : m_kind(Whole), m_whole(static_cast<int64_t>(value)) {}
  FormatValue(double value) : m_kind(Real), m_real(value) {}
  FormatValue(const char* value) : m_kind(Text), m_pointer(value) {}
  FormatValue(const unsigned char* value) : m_kind(Text), m_pointer(value) {}
  FormatValue(const std::string& value) : FormatValue(value.c_str()) {}
  FormatValue(const void* value) : m_kind(Pointer), m_pointer(value) {}
  FormatValue(std::nullptr_t = nullptr) {}

  Kind kind() const { return m_kind; }
  int64_t whole() const;
  double real() const { return m_kind == Real ? m_real : static_cast<double>(whole()); }
  const char* text() const;  // "(null)" if it is not a string
  const void* pointer() const { return m_pointer; }

 private:
  Kind m_kind = None;
  int64_t m_whole = 0;
  double m_real = 0;
  const void* m_pointer = nullptr;
};

using FormatValues = std::span<const FormatValue>;
int formatText(TextBuffer out, const char* format, FormatValues);
int formatPlain(char* out, size_t size, const char* format, FormatValues);

// Standard C formatting, at most 1,023 bytes. Returns the length written, or -1 and an empty text on failure.
template <class... A>
int t_sprintf(TextBuffer out, const char* format, const A&... values) {
  const FormatValue all[] = {FormatValue(values)..., FormatValue()};
  return formatText(out, format, {all, sizeof...(A)});
}

// A minimal formatter: %d %u %x %X %c %s with "-", "0" and a width. Widths are in bytes.
template <class... A>
int t_snprintf(char* out, size_t size, const char* format, const A&... values) {
  const FormatValue all[] = {FormatValue(values)..., FormatValue()};
  return formatPlain(out, size, format, {all, sizeof...(A)});
}

// Returns the length that t_snprintf would produce.
template <class... A>
int t_printf(const char* format, const A&... values) {
  return t_snprintf(nullptr, 0, format, values...);
}

void GetFormatedTimeString(const std::tm* time, TextBuffer out);  // "07:05:09"
