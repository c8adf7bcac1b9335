#pragma once
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

#include "protocol/MessageId.h"

// Builds a message of variable length: a record, then entries and texts.
class MessageBuilder {
 public:
  // Pass an id for a record that serves several messages.
  template <class Record>
  explicit MessageBuilder(const Record& record, MessageId id = Record::kId) {
    if constexpr (requires { Record::kStamped; }) m_stamped = Record::kStamped;
    add(withId(record, id));
  }

  template <class Entry>
  MessageBuilder& add(const Entry& entry) {
    static_assert(std::is_arithmetic_v<Entry> || (std::is_trivially_copyable_v<Entry> && alignof(Entry) == 1),
                  "declare it packed");
    return addBytes({reinterpret_cast<const char*>(&entry), sizeof entry});
  }
  template <class Entries>
  MessageBuilder& addAll(const Entries& entries) {
    for (const auto& entry : entries) add(entry);
    return *this;
  }
  MessageBuilder& addText(std::string_view text) { return addBytes(text).add('\0'); }
  MessageBuilder& addBytes(std::string_view bytes) {
    m_bytes += bytes;
    return *this;
  }

  const std::string& bytes() const { return m_bytes; }
  Message message() const { return {m_bytes.data(), m_bytes.size()}; }  // valid while the builder is
  bool stamped() const { return m_stamped; }

 private:
  std::string m_bytes;
  bool m_stamped = false;
};
