#pragma once
// The older protocol. A message begins with one byte, its id; the two directions number theirs independently.
// A record that has a `length` is followed by more: texts, or entries that Message::list reads.
//
//   #pragma pack(push, 1)
//   struct PkValueChanged {                       // server → client
//     static constexpr ToClient kId{164};
//     uint8_t id;
//     int32_t value;
//   };
//   struct ServerText {                           // server → client; a text follows
//     static constexpr ToClient kId{148};
//     uint8_t id;
//     uint16_t length;
//     uint16_t number;
//   };
//   #pragma pack(pop)
//
// Ids 250 to 254 are families of messages, told apart by the byte after the length:
//
//   struct GuildFunds {
//     static constexpr ToClient kId{254};
//     static constexpr uint8_t kKind = 4;
//     uint8_t id;
//     uint16_t length;
//     uint8_t kind;
//     …
//   };
#include <string>
#include <string_view>

#include "protocol/Handlers.h"

enum class ToClient : uint8_t {};
enum class ToServer : uint8_t {};

template <class Record>
concept VariableRecord = requires(Record record) { record.length; };

template <class Record>
concept OlderRecord = std::is_same_v<std::remove_cv_t<decltype(Record::kId)>, ToClient> ||
                      std::is_same_v<std::remove_cv_t<decltype(Record::kId)>, ToServer>;

// The bytes to send: the record with its id, length and kind filled in, and what follows it.
template <class Record>
std::string olderBytes(Record record, std::string_view rest = {}) {
  static_assert(std::is_trivially_copyable_v<Record> && alignof(Record) == 1, "declare it packed");
  record.id = static_cast<uint8_t>(Record::kId);
  if constexpr (VariableRecord<Record>) {
    record.length = static_cast<uint16_t>(sizeof record - 1 + rest.size());  // all behind the id
  }
  if constexpr (requires { Record::kKind; }) record.kind = Record::kKind;
  return std::string(reinterpret_cast<const char*>(&record), sizeof record).append(rest);
}

// One row of a table of messages from the server.
struct OlderHandler {
  static constexpr int kVariable = -1;  // a 16-bit length follows the id
  uint8_t id = 0;
  int size = 0;                              // with the id
  void (*handle)(const Message&) = nullptr;  // null: the message is only stepped over
};

// The function takes (record) or, to read what follows it, (record, message). It isn't called for a message
// that is shorter than its record.
template <class Record, auto function>
constexpr OlderHandler onOlder(ToClient id = Record::kId) {
  return {.id = static_cast<uint8_t>(id),
          .size = VariableRecord<Record> ? OlderHandler::kVariable : static_cast<int>(sizeof(Record)),
          .handle = [](const Message& message) {
            const std::optional<Record> record = readRecord<Record>(message);
            if (!record) return;
            if constexpr (std::is_invocable_v<decltype(function), const Record&, const Message&>) {
              function(*record, message);
            } else {
              function(*record);
            }
          }};
}

// A message that has no effect of its own. Like all that have a function, it ends a waiting request about
// items.
constexpr OlderHandler ignoredOlder(uint8_t id, int size) {
  return {.id = id, .size = size, .handle = [](const Message&) {}};
}
