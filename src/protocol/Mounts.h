/*
 * Lays out the messages that describe, show, rename and remove a player's companions. The two
 * large data records travel inside messages that put a kind and four unused bytes before them,
 * while the smaller notices carry the kind and just a few values. Packing gives the records an
 * alignment of 1, which MessageBuilder::add demands before it appends them as raw bytes.
 */
#pragma once
// Command 29: the player's horse, pet and bodyguard.
#include "protocol/ValueMessage.h"

namespace CompanionKind {
// The underlying type matches the `kind` fields, and an unscoped enum compares with them without a
// cast.
enum : int32_t { Horse = 1, Pet = 2, Bodyguard = 3 };
}

namespace HorseState {
enum : uint32_t { PutAway = 0, Following = 1, Ridden = 2 };
}

#pragma pack(push, 1)

struct t_HorseData {
  uint32_t npcId;
  FixedText<32> name;
  uint32_t level;
  uint16_t strength, intelligence, agility, spirit, constitution, speed;
  uint8_t attackPercent, defencePercent, magicAttackPercent, magicDefencePercent;
  uint16_t life, innerForce;
  uint8_t unused60[4];
  uint32_t state;  // a HorseState
  // Resistances
  uint16_t poison, paralysis, stun, confusion, freeze, petrification, blindness, slow;
  uint8_t unused84[4];
  uint16_t tier;  // 1 to 4; other values: none
  uint32_t secondsLeft;
};
static_assert(sizeof(t_HorseData) == 94 && offsetof(t_HorseData, state) == 64);

// Packing leaves no gap after the one-byte `level`, so `hp` starts at the odd offset 37. Copy such
// fields out instead of pointing a uint32_t* at them.
struct t_PetData {  // a pet or a bodyguard
  uint32_t npcId;
  FixedText<32> name;
  uint8_t level;
  uint32_t hp, maxHp;
  uint16_t strength, intelligence, agility, spirit, constitution;
  uint32_t exp, nextLevelExp;
  uint32_t attackMin, attackMax, magicAttackMin, magicAttackMax, defence, magicDefence;
  uint16_t critical;
  // The number is the offset in the record: 89 + 18 = 107, where `maxHpBonus` must start.
  uint8_t unused89[18];
  int32_t maxHpBonus;
  uint16_t attackMinBonus, attackMaxBonus, magicAttackMinBonus, magicAttackMaxBonus;
  uint16_t defenceBonus, magicDefenceBonus;
  uint8_t unused123[8];
};
static_assert(sizeof(t_PetData) == 131 && offsetof(t_PetData, maxHpBonus) == 107);

// ---- Server → client

using PetNotice = EmptyMessage<Command::Pet, 1>;  // has no effect

struct PetDataMessage {
  static constexpr MessageId kId{Command::Pet, 3};
  stNullUserCmd head;
  int32_t kind;
  uint32_t unused10;
  t_PetData data;
};

struct CompanionShown {
  static constexpr MessageId kId{Command::Pet, 5};
  stNullUserCmd head;
  int32_t kind;
  uint32_t tempId;
};

// There is no temporary id here, so the kind alone tells which companion goes.
struct CompanionRemoved {
  static constexpr MessageId kId{Command::Pet, 6};
  stNullUserCmd head;
  int32_t kind;
};

struct HorseDataMessage {
  static constexpr MessageId kId{Command::Pet, 10};
  stNullUserCmd head;
  int32_t kind;
  uint32_t unused10;
  t_HorseData data;
};

struct PetHpExp {
  static constexpr MessageId kId{Command::Pet, 12};
  stNullUserCmd head;
  int32_t kind;
  uint32_t unused10;
  uint32_t hp, exp;
};

// ---- Client → server

using CompanionDataRequest = ValueMessage<Command::Pet, 2, int32_t, true>;  // a CompanionKind
using HorseFollowRequest = EmptyMessage<Command::Pet, 8, true>;
using HorsePutAwayRequest = EmptyMessage<Command::Pet, 9, true>;
using ReleaseHorseRequest = ByteMessage<Command::Trade, 14, true>;  // always 1

struct RenameCompanionRequest {
  static constexpr MessageId kId{Command::Pet, 4};
  // MessageBuilder looks for this constant and copies it; without it the message would count as
  // unstamped.
  static constexpr bool kStamped = true;
  stNullUserCmd head;
  int32_t kind;
  FixedText<32> name;
};

#pragma pack(pop)
static_assert(sizeof(PetDataMessage) == 145 && sizeof(HorseDataMessage) == 108 && sizeof(PetHpExp) == 22 &&
              sizeof(RenameCompanionRequest) == 42);
