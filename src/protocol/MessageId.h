#pragma once
// What every header of records needs. See README.md for how a record is declared.
#include <cstdint>

#include "core/text/FixedText.h"
#include "net/Message.h"

// The first byte of a message: its topic.
enum class Command : uint8_t {
  Logon = 1,
  Time = 2,
  Data = 3,
  Property = 4,
  MapScreen = 5,
  Move = 6,
  Relive = 12,
  Chat = 14,
  Trade = 17,
  Magic = 18,
  Union = 21,  // guild
  Country = 22,
  Task = 23,  // quest
  Select = 24,
  Relation = 25,
  School = 26,  // master and apprentice
  Sept = 27,    // family
  Dare = 28,    // challenge
  Pet = 29,
  Gold = 31,
  Competition = 32,
  NpcDare = 33,  // a family's claim to an NPC
  Mail = 35,
  Cartoon = 37,
  Army = 41,
  Spirit = 42,
  Prison = 43,
  Gift = 44,
  Ally = 45,
  Referral = 47,
  Safety = 48,
  Ranking = 49,
  HotSpring = 50,
  TreasureBox = 51,
  Rebirth = 52,
  HorseTraining = 53,
  ScriptInput = 54,
  Instance = 55,
  Race = 62,
  OfflineExp = 63,
};

struct MessageId {
  Command command;
  uint8_t parameter;
  constexpr auto operator<=>(const MessageId&) const = default;
};

inline Command commandOf(const Message& message) { return static_cast<Command>(message.command()); }
inline MessageId idOf(const Message& message) { return {commandOf(message), message.parameter()}; }

// A message that is only its header: `using MailListRequest = EmptyMessage<Command::Mail, 5>;`
template <Command command, uint8_t parameter, bool stamped = false>
struct EmptyMessage {
  static constexpr MessageId kId{command, parameter};
  static constexpr bool kStamped = stamped;
  static constexpr size_t kMinimumSize = 2;
  stNullUserCmd head;
};

// A copy of the record with its id in the header.
template <class Record>
Record withId(Record record, MessageId id = Record::kId) {
  record.head.command = static_cast<uint8_t>(id.command);
  record.head.parameter = id.parameter;
  return record;
}
