#pragma once
// The messages of the newer protocol. A record is declared once, packed, beginning with the head:
//
//   #pragma pack(push, 1)
//   struct MemberList {        // server → client (21, 4)
//     stNullUserCmd head;
//     uint32_t guildId;
//     uint16_t count;          // entries that follow
//   };
//   struct Member { uint32_t id; FixedText<32> name; };
//   #pragma pack(pop)
//
//   if (const auto* list = message.as<MemberList>())
//     for (const Member& member : message.list<Member>(sizeof(MemberList), list->count))
//       add(member.id, member.name.text());
//
// These accessors never read past the end of the message, so handlers need no length arithmetic. To send a
// message, see protocol/README.md.
#include <algorithm>
#include <cstdint>
#include <cstring>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

#include "core/text/FixedText.h"

#pragma pack(push, 1)
struct stNullUserCmd {
  uint8_t command;     // the message group
  uint8_t parameter;   // the message within the group
  uint32_t timeStamp;  // milliseconds since the game scene's tick base; 0 while logging in
};
#pragma pack(pop)
static_assert(sizeof(stNullUserCmd) == 6);

// A non-owning view of one received message. Bytes from GetPackFromServer are valid until its next call.
class Message {
 public:
  Message(const void* bytes, size_t length)
      : m_bytes(static_cast<const uint8_t*>(bytes), bytes ? length : 0) {}

  // Includes the frame's padding: up to 7 bytes more than was sent.
  size_t size() const { return m_bytes.size(); }
  std::span<const uint8_t> bytes() const { return m_bytes; }
  uint8_t command() const { return size() > 0 ? m_bytes[0] : 0; }
  uint8_t parameter() const { return size() > 1 ? m_bytes[1] : 0; }

  // The record at the start, or at an offset; null when the message is too short for it.
  template <class Record>
  const Record* as() const {
    return at<Record>(0);
  }
  template <class Record>
  const Record* at(size_t offset) const {
    const auto found = list<Record>(offset, 1);
    return found.empty() ? nullptr : found.data();
  }

  // Up to `count` records from `offset` on, limited to the complete records in the message.
  template <class Record>
  std::span<const Record> list(size_t offset, size_t count) const {
    static_assert(std::is_trivially_copyable_v<Record> && alignof(Record) == 1, "declare it packed");
    if (offset > size()) return {};
    return {reinterpret_cast<const Record*>(m_bytes.data() + offset),
            std::min(count, (size() - offset) / sizeof(Record))};
  }

  // The text in the `width` bytes from `offset` on, by default all that are left.
  std::string_view text(size_t offset, size_t width = std::string_view::npos) const;

 private:
  std::span<const uint8_t> m_bytes;
};
