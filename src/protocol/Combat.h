#pragma once
// Skill casts, hits and their results (command 18). All ids are temp ids.
#include <cstddef>

#include "protocol/MessageId.h"

inline constexpr uint32_t kNoFighter = 0xFFFFFFFF;  // in place of an id: the message concerns nobody

// Which kind of entity an id belongs to. Any value but 0 counts as a character.
enum class FighterKind : uint8_t { Npc = 0, Character = 1 };

// Who casts at whom. A request without a target also says `PlayerAtNpc`.
enum class CastParties : uint8_t { PlayerAtPlayer = 0, PlayerAtNpc = 1, NpcAtPlayer = 2, NpcAtNpc = 5 };

// The movement of an attack. Magic properties may name further values.
enum class AttackKind : uint8_t {
  None = 0,
  Strike = 4,
  Strike2 = 5,
  Strike3 = 6,
  Spell = 7,
  Spell2 = 8,
  Spell3 = 9,
  Shot = 10,
  Shot2 = 11,
  Gather = 14,
  RidingStrike = 18,
  RidingSpell = 19,
  RidingShot = 35,
  Gather2 = 41,
};

enum class HitKind : uint8_t {
  Miss = 0,
  Dodge = 1,
  SpellHit = 7,
  Stagger = 8,  // the defender flinches even without damage
  Hit = 11,
  HeavyHit = 12,
};

enum class StrikeLevel : uint8_t { Normal = 0, Critical = 1, Divine = 2 };

// What a floating number counts. Any other value is HP too.
enum class PopKind : int32_t { Hp = 0, Mp = 1, Experience = 100 };

enum class PkAttackMode : uint8_t { Peace, All, Team, Union, Sept, Country, Good, Ally };

#pragma pack(push, 1)

// Both directions: the player's request, and the server's report of somebody's cast. A request with a target
// is followed by the target's id once more (uint32_t).
struct SkillCast {
  static constexpr MessageId kId{Command::Magic, 5};
  static constexpr bool kStamped = true;
  stNullUserCmd head;
  uint32_t casterId;
  uint32_t targetId;  // 0: none
  uint16_t skillId;
  uint16_t targetX, targetY;  // cell; (0, 0): none
  uint8_t direction;
  CastParties parties;
  AttackKind attackKind;
};
static_assert(sizeof(SkillCast) == 23);

struct HitReport {  // server → client
  static constexpr MessageId kId{Command::Magic, 6};
  stNullUserCmd head;
  uint32_t defenderId;
  FighterKind defenderKind;
  HitKind kind;
  uint8_t reserved12;
  FighterKind attackerKind;
  uint32_t attackerId;
  uint32_t hp;  // the defender's, after the hit; meaningless to the defender's own client
  int32_t damage;
  StrikeLevel strike;
};
static_assert(sizeof(HitReport) == 27 && offsetof(HitReport, attackerId) == 14);

struct MagicNotice {  // server → client; handed to its entity, which has no use for it
  static constexpr MessageId kId{Command::Magic, 7};
  stNullUserCmd head;
  uint32_t tempId;
  FighterKind kind;
};
static_assert(sizeof(MagicNotice) == 11);

struct ExperienceGained {  // server → client
  static constexpr MessageId kId{Command::Magic, 8};
  stNullUserCmd head;
  uint32_t sourceId;  // not read
  FighterKind sourceKind;
  uint64_t gain;
  uint64_t total;
};
static_assert(sizeof(ExperienceGained) == 27);

struct NpcDied {  // server → client
  static constexpr MessageId kId{Command::Magic, 9};
  stNullUserCmd head;
  uint32_t tempId;
};
static_assert(sizeof(NpcDied) == 10);

struct LevelUp {  // server → client, after the main data with the new level
  static constexpr MessageId kId{Command::Magic, 10};
  stNullUserCmd head;
  uint32_t tempId;
};
static_assert(sizeof(LevelUp) == 10);

struct ValuePop {  // server → client: a floating number
  static constexpr MessageId kId{Command::Magic, 11};
  stNullUserCmd head;
  uint32_t tempId;
  FighterKind entityKind;
  int32_t value;
  PopKind kind;
};
static_assert(sizeof(ValuePop) == 19);

struct PositionCorrection {  // server → client
  static constexpr MessageId kId{Command::Magic, 12};
  stNullUserCmd head;
  FighterKind kind;
  uint32_t tempId;
  uint16_t x, y;  // cell
  uint8_t direction;
};
static_assert(sizeof(PositionCorrection) == 16);

struct PkModeChange {  // both directions: the player's choice, and the mode in force
  static constexpr MessageId kId{Command::Magic, 20};
  stNullUserCmd head;
  PkAttackMode mode;
};
static_assert(sizeof(PkModeChange) == 7);

struct MagicTargetNotice {  // server → client; handed to its entity, which has no use for it
  static constexpr MessageId kId{Command::Magic, 24};
  stNullUserCmd head;
  uint8_t reserved6[8];
  FighterKind kind;
  uint32_t tempId;
};
static_assert(sizeof(MagicTargetNotice) == 19);

using MagicAcknowledged = EmptyMessage<Command::Magic, 25>;  // server → client; accepted without effect

struct stRTOtherMagicUserCmd {  // server → client: one other entity attacks another
  static constexpr MessageId kId{Command::Magic, 27};
  stNullUserCmd head;
  FighterKind attackerKind;
  uint32_t attackerId;
  FighterKind targetKind;
  uint32_t targetId;
};
static_assert(sizeof(stRTOtherMagicUserCmd) == 16);

using CompanionNotice = EmptyMessage<Command::Magic, 31>;  // server → client; names no entity

#pragma pack(pop)
