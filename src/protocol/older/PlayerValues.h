/*
 * Binary layouts for the player's progress and standing: first what the server reports, then what
 * the client sends. Messages of the same shape share a template over the message number, and each
 * number gives a type of its own, from which onOlder takes the id and the size. A record without a
 * length is the whole message, so its unused bytes have to be declared too. Numbers occur in both
 * directions, such as 162, and the types ToClient and ToServer keep them apart.
 */
#pragma once
// What the server decides about the local player: levels, attributes, skills, fights with players, tasks.
#include "protocol/older/OlderMessage.h"

#pragma pack(push, 1)
template <uint8_t number>
struct OneValue {  // server → client
  static constexpr ToClient kId{number};
  uint8_t id;
  int32_t value;
};
using ExperienceChanged = OneValue<98>;  // within the level
using LeadershipChanged = OneValue<113>;
using PkValueChanged = OneValue<164>;
using ReputeChanged = OneValue<165>;
using FortuneChanged = OneValue<166>;
using MissionChanged = OneValue<207>;

template <uint8_t number>
struct OneByte {  // server → client
  static constexpr ToClient kId{number};
  uint8_t id;
  uint8_t value;
};
using PkModeChanged = OneByte<161>;
using PathStateChanged = OneByte<218>;

// The id is the whole message, so a handler learns only that it has come.
template <uint8_t number>
struct Bare {  // server → client
  static constexpr ToClient kId{number};
  uint8_t id;
};
using RecomputeValues = Bare<197>;
using PkValueShown = Bare<186>;

struct LevelReached {  // server → client; sets the experience to 0
  static constexpr ToClient kId{114};
  uint8_t id;
  uint16_t level;
  uint8_t unused[4];
  int32_t attributePoints, skillPoints;  // left to spend
  int32_t lifeMax, staminaMax, manaMax;  // base values
};
struct AttributeChanged {  // server → client
  static constexpr ToClient kId{116};
  uint8_t id;
  uint8_t kind;  // 0 strength, 1 dexterity, 2 vitality, 3 energy
  int32_t value;
  // Present whatever `kind` is, as the record has one fixed form.
  int32_t currentStrength;
  int32_t pointsLeft;
};
struct SkillLevelChanged {  // server → client
  static constexpr ToClient kId{117};
  uint8_t id;
  int32_t skill, level, experience;
  int32_t pointsLeft;
  int32_t added;
  uint8_t unused[4];
};
struct TaskValueChanged {  // server → client
  static constexpr ToClient kId{193};
  uint8_t id;
  uint32_t task;
  uint8_t unused[4];
  int32_t value;
};
struct MeridiansChanged {  // server → client
  static constexpr ToClient kId{198};
  uint8_t id;
  int32_t values[8];
};
// One message brings one entry, and index tells which of the ten places it belongs to.
struct RankingEntryReceived {  // server → client
  static constexpr ToClient kId{208};
  uint8_t id;
  uint8_t header[112];
  uint8_t entry[132];
  uint32_t index;  // 0 to 9
};
struct FactionChanged {  // server → client
  static constexpr ToClient kId{109};
  uint8_t id;
  uint8_t camp;
  // Signed, so that the byte 255 reads as -1. As uint8_t it would stay 255 and never equal -1.
  int8_t faction, firstFaction;  // -1: none
  int32_t joined;
};
using FactionLeft = Bare<110>;
struct FactionSkillsOpened {  // server → client
  static constexpr ToClient kId{111};
  uint8_t id;
  uint8_t faction;
  uint8_t unused[2];
};

// Has no id of its own, so that RankChanged can put it behind one: 1 + 40 bytes.
struct RankValues {
  int32_t value;
  uint8_t block[16];
  int32_t values[4];
  int32_t last;
};
template <uint8_t number>
struct RankChanged {  // server → client
  static constexpr ToClient kId{number};
  uint8_t id;
  RankValues rank;
};
using ReBornChanged = RankChanged<167>;
using VipChanged = RankChanged<214>;

// The only record here with a length, which makes onOlder mark its size as variable. The name
// begins at byte 8, and a handler needs the message as its second parameter to read it.
template <uint8_t number>
struct DuelChanged {  // server → client; the other's name follows
  static constexpr ToClient kId{number};
  uint8_t id;
  uint16_t length;
  uint8_t state;
  int32_t npc;
};
using EnmityChanged = DuelChanged<162>;
using ExerciseChanged = DuelChanged<163>;

// ---- client → server

template <uint8_t number, class Value = int32_t>
struct SendValue {
  static constexpr ToServer kId{number};
  uint8_t id;
  // The type decides the size on the wire: SetPkMode with uint8_t has 2 bytes, DeclareEnmity with
  // the default 5.
  Value value;
};
template <uint8_t number>
struct SendBare {
  static constexpr ToServer kId{number};
  uint8_t id;
};
// The alias gives the two fields their meaning: in SpendSkill, first is the skill and second the
// points. Swapped values would still compile.
template <uint8_t number>
struct SendTwo {
  static constexpr ToServer kId{number};
  uint8_t id;
  int32_t first, second;
};

// Not a SendTwo, because kind takes a single byte: 6 bytes instead of 9.
struct SpendAttribute {
  static constexpr ToServer kId{95};
  uint8_t id;
  uint8_t kind;  // as in AttributeChanged
  int32_t points;
};
using SpendSkill = SendTwo<96>;  // the skill, the points
using ChooseMainSkill = SendTwo<162>;
using SetPkSwitch = SendValue<92, uint8_t>;
using AskFaction = SendBare<93>;
using SetPkMode = SendValue<135, uint8_t>;
using DeclareEnmity = SendValue<136>;
using AskRanking = SendValue<138, uint32_t>;
using SendPkValue = SendValue<153>;
using SendPositionValue = SendTwo<179>;
using RaiseMeridian = SendTwo<160>;
using AskUpdate = SendBare<173>;
struct AskTaskValue {
  static constexpr ToServer kId{171};
  uint8_t id;
  int32_t task;
  uint32_t npc;  // the player's own
};
#pragma pack(pop)

// Without a length in the record, onOlder takes sizeof as the size of the message. A field of the
// wrong width would therefore misstate the whole message, not just move the fields behind it.
static_assert(sizeof(ExperienceChanged) == 5 && sizeof(PkModeChanged) == 2 && sizeof(LevelReached) == 27 &&
              sizeof(AttributeChanged) == 14 && sizeof(SkillLevelChanged) == 25 &&
              sizeof(TaskValueChanged) == 13 && sizeof(MeridiansChanged) == 33 &&
              sizeof(RankingEntryReceived) == 249 && sizeof(FactionChanged) == 8 &&
              sizeof(FactionSkillsOpened) == 4 && sizeof(ReBornChanged) == 41 && sizeof(EnmityChanged) == 8);
// olderBytes copies a record as it lies in memory, so these are the sizes that are sent.
static_assert(sizeof(SpendAttribute) == 6 && sizeof(SpendSkill) == 9 && sizeof(AskTaskValue) == 9);
