#pragma once
// An output buffer of the older runtime: a pointer and its capacity, so that no copy overflows. An array
// supplies its own size; for a plain pointer, the called function assumes a size.
#include <algorithm>
#include <concepts>
#include <cstddef>
#include <cstring>
#include <string_view>

inline constexpr size_t kTextBufferSize = 1024;  // assumed for formatted texts
inline constexpr size_t kPathBufferSize = 260;

class TextBuffer {
 public:
  template <size_t N>
  TextBuffer(char (&array)[N]) : m_text(array), m_capacity(N) {}
  template <std::same_as<char*> Pointer>
  TextBuffer(const Pointer& text) : m_text(text), m_capacity(kUnknown) {}
  TextBuffer(std::nullptr_t) {}
  TextBuffer(char* text, size_t capacity) : m_text(text), m_capacity(capacity) {}

  char* text() const { return m_text; }
  size_t capacity(size_t assumed = kTextBufferSize) const {
    return m_capacity == kUnknown ? assumed : m_capacity;
  }
  std::string_view view(size_t assumed = kTextBufferSize) const {
    return m_text ? std::string_view{m_text, strnlen(m_text, capacity(assumed))} : std::string_view{};
  }

  // Truncates to the capacity and always terminates. `text` may overlap the buffer.
  void set(std::string_view text, size_t assumed = kTextBufferSize) const {
    const size_t space = capacity(assumed);
    if (!m_text || space == 0) return;
    const size_t length = std::min(text.size(), space - 1);
    if (length > 0) std::memmove(m_text, text.data(), length);
    m_text[length] = 0;
  }

 private:
  static constexpr size_t kUnknown = static_cast<size_t>(-1);
  char* m_text = nullptr;
  size_t m_capacity = 0;
};
