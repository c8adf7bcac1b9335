#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// A text that takes 8 bytes where it is stored: equal texts share one string for the life of the process.
// Made for the file names in records, of which there are few different ones. Any thread.
class SharedText {
 public:
  SharedText() = default;
  SharedText(std::string_view text);  // NOLINT(google-explicit-constructor): assigned from plain texts
  SharedText(const char* text) : SharedText(std::string_view(text ? text : "")) {}
  SharedText(const std::string& text) : SharedText(std::string_view(text)) {}

  const std::string& text() const;
  const char* c_str() const { return text().c_str(); }
  bool empty() const { return !m_entry; }
  uint32_t fileId() const;  // as `g_FileName2Id`, computed once for each text
  bool operator==(const SharedText&) const = default;

 private:
  struct Entry;
  const Entry* m_entry = nullptr;  // null: the empty text
};
