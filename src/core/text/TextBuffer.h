#pragma once
// Where the older runtime writes a text: an address with the room behind it. An array brings its size along;
// a bare pointer counts as large as the called function says. So every copy ends inside its buffer.
#include <algorithm>
#include <concepts>
#include <cstddef>
#include <cstring>
#include <string_view>

inline constexpr size_t kTextRoom = 1024;  // what formatted texts get
inline constexpr size_t kPathRoom = 260;

class TextBuffer {
 public:
  template <size_t N>
  TextBuffer(char (&array)[N]) : m_text(array), m_room(N) {}
  template <std::same_as<char*> Pointer>
  TextBuffer(const Pointer& text) : m_text(text), m_room(kUnknown) {}
  TextBuffer(std::nullptr_t) {}
  TextBuffer(char* text, size_t room) : m_text(text), m_room(room) {}

  char* text() const { return m_text; }
  size_t room(size_t assumed = kTextRoom) const { return m_room == kUnknown ? assumed : m_room; }
  std::string_view view(size_t assumed = kTextRoom) const {
    return m_text ? std::string_view{m_text, strnlen(m_text, room(assumed))} : std::string_view{};
  }

  // Cut to the room, always terminated. `text` may lie in the buffer itself.
  void set(std::string_view text, size_t assumed = kTextRoom) const {
    const size_t space = room(assumed);
    if (!m_text || space == 0) return;
    const size_t length = std::min(text.size(), space - 1);
    if (length > 0) std::memmove(m_text, text.data(), length);
    m_text[length] = 0;
  }

 private:
  static constexpr size_t kUnknown = static_cast<size_t>(-1);
  char* m_text = nullptr;
  size_t m_room = 0;
};
