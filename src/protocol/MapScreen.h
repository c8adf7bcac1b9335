#pragma once
// Command 5: characters, NPCs and ground items appear, change and leave. All but `MountRequest` go from the
// server to the client.
#include "protocol/MessageId.h"

// What a message about any entity is about. Every other value means an NPC too.
enum class MapEntityType : uint8_t { Npc = 0, Character = 1, Building = 2, Item = 3 };

#pragma pack(push, 1)

// One bit for each of the states 0 to 9,999.
struct StateBitmap {
  static constexpr uint32_t kStateCount = 10000;
  uint8_t bytes[kStateCount / 8];

  bool has(uint32_t state) const { return state < kStateCount && (bytes[state / 8] >> (state % 8) & 1); }
  void set(uint32_t state, bool on = true) {
    if (state >= kStateCount) return;
    const auto bit = static_cast<uint8_t>(1u << (state % 8));
    bytes[state / 8] = static_cast<uint8_t>(on ? bytes[state / 8] | bit : bytes[state / 8] & ~bit);
  }
};
struct StateEntry {  // in the state lists of the compact messages
  uint16_t state;
};
struct TempIdEntry {
  uint32_t tempId;
};

// ---- Characters

struct t_MapUserSculpt {  // the look of the equipment
  static constexpr uint32_t kMountIdMask = 0x0FFFFFFF, kMountFootEffect = 1u << 28;
  uint32_t mount;  // the mount's id in the low 28 bits, flags above
  uint32_t hairStyle;
  uint32_t body;  // item ids from here on
  uint32_t unused;
  uint32_t leftHand, rightHand;

  uint32_t mountId() const { return mount & kMountIdMask; }
};
static_assert(sizeof(t_MapUserSculpt) == 24);

// A character without its states.
struct MapUserInfo {
  uint32_t tempId;
  FixedText<33> name;
  uint16_t charType;  // the body type, 1 to 6; bit 0 male, bit 1 female
  uint16_t face;
  uint32_t goodness;  // the PK value in the low 16 bits, signed; bit 16 marks a killer
  t_MapUserSculpt sculpt;
  uint32_t hairColor;  // RGB in the low 24 bits
  uint8_t unused73[18];
  uint16_t moveSpeed;  // milliseconds per cell; 0 keeps the speed
  uint8_t countryId;
  uint8_t unused94[4];
  uint8_t level;
  uint32_t infoValue1, infoValue2;  // shown in the character window
  uint32_t unionId, septId;
  FixedText<36> title;
  uint32_t armyRank;  // 0 none, 2 general
  uint8_t unused155[4];
};
struct t_MapUserData : MapUserInfo {
  StateBitmap states;
};
struct MapPlace {
  uint16_t x, y;
  uint8_t direction;
};
struct t_MapUserDataPos {
  t_MapUserData data;
  MapPlace place;
};
static_assert(sizeof(MapUserInfo) == 159 && offsetof(MapUserInfo, unionId) == 107);
static_assert(sizeof(t_MapUserData) == 1409 && sizeof(t_MapUserDataPos) == 1414);

struct CharacterData {
  static constexpr MessageId kId{Command::MapScreen, 10};
  stNullUserCmd head;
  t_MapUserData data;
};

struct CharacterAppears {
  static constexpr MessageId kId{Command::MapScreen, 60};
  stNullUserCmd head;
  t_MapUserDataPos character;
};

struct CharacterAppearsCompact {  // `stateCount` StateEntry follow
  static constexpr MessageId kId{Command::MapScreen, 70};
  stNullUserCmd head;
  MapUserInfo info;
  MapPlace place;
  uint8_t stateCount;
};
static_assert(sizeof(CharacterAppearsCompact) == 171);

struct CharacterStates {
  static constexpr MessageId kId{Command::MapScreen, 14};
  stNullUserCmd head;
  uint32_t tempId;
  StateBitmap states;
};

struct CharacterGoodness {
  static constexpr MessageId kId{Command::MapScreen, 67};
  stNullUserCmd head;
  uint32_t tempId;
  uint32_t goodness;
};

using MountRequest = EmptyMessage<Command::MapScreen, 13, true>;  // client → server: mount or dismount

// ---- NPCs and monsters

// An NPC without its states.
struct MapNpcInfo {
  uint32_t tempId;
  uint32_t npcId;      // in the NPC table
  uint16_t moveSpeed;  // milliseconds per cell; 0 keeps the speed
  uint8_t direction;
  uint8_t level;
};
struct t_MapNpcData : MapNpcInfo {
  StateBitmap states;
};
struct t_MapNpcDataPos : t_MapNpcData {
  uint16_t x, y;
  uint8_t unused;
};
static_assert(sizeof(t_MapNpcData) == 1262 && sizeof(t_MapNpcDataPos) == 1267);

// Makes an NPC somebody's mount or companion.
struct t_MapPetData {
  uint32_t tempId;  // of the NPC
  uint8_t unused4[32];
  uint8_t ownerType;  // 0: a character
  uint32_t ownerId;   // temp id
  uint8_t unused41[32];
  uint8_t kind;  // 1 horse, 2 and 3 companions
};
static_assert(sizeof(t_MapPetData) == 74);

struct NpcData {
  static constexpr MessageId kId{Command::MapScreen, 50};
  stNullUserCmd head;
  uint8_t unused[33];
  t_MapNpcData data;
};
static_assert(sizeof(NpcData) == 1301);

struct NpcHp {
  static constexpr MessageId kId{Command::MapScreen, 53};
  stNullUserCmd head;
  uint32_t tempId;
  int32_t hp, maxHp;
};

struct NpcAppears {
  static constexpr MessageId kId{Command::MapScreen, 59};
  stNullUserCmd head;
  t_MapNpcDataPos npc;
};

struct PetAppears {
  static constexpr MessageId kId{Command::MapScreen, 65};
  stNullUserCmd head;
  t_MapNpcDataPos npc;
  t_MapPetData pet;
};

struct NpcPetData {
  static constexpr MessageId kId{Command::MapScreen, 66};
  stNullUserCmd head;
  t_MapPetData pet;
};

struct CompactNpc {  // `stateCount` StateEntry follow
  MapNpcInfo info;
  uint16_t x, y;
  uint8_t unused;
  uint8_t stateCount;
};
struct NpcAppearsCompact {
  static constexpr MessageId kId{Command::MapScreen, 71};
  stNullUserCmd head;
  CompactNpc npc;
};
struct PetAppearsCompact {
  static constexpr MessageId kId{Command::MapScreen, 72};
  stNullUserCmd head;
  t_MapPetData pet;
  CompactNpc npc;
};
static_assert(sizeof(NpcAppearsCompact) == 24 && sizeof(PetAppearsCompact) == 98);

// ---- Ground items

struct t_MapObjectData {
  uint32_t tempId;
  uint32_t baseId;  // in the item table
  FixedText<32> name;
  uint32_t x, y;
  uint8_t unused48[6];
  uint8_t refine;
  uint16_t flags;    // choose the color of the name
  uint32_t ownerId;  // a character's temporary or lasting id; 0: anybody may take it
};
static_assert(sizeof(t_MapObjectData) == 61);

struct GroundItemAppears {
  static constexpr MessageId kId{Command::MapScreen, 20};
  stNullUserCmd head;
  uint8_t wasLying;  // 0: dropped just now
  t_MapObjectData item;
};

// ---- Any entity

template <uint8_t parameter>
struct EntityLeaves {
  static constexpr MessageId kId{Command::MapScreen, parameter};
  stNullUserCmd head;
  uint32_t tempId;
};
using CharacterLeaves = EntityLeaves<11>;
using GroundItemLeaves = EntityLeaves<21>;
using MapObjectLeaves = EntityLeaves<31>;  // a ground item too
using NpcLeaves = EntityLeaves<51>;
using BuildingAppears = EmptyMessage<Command::MapScreen, 30>;  // has no effect

template <uint8_t parameter>
struct EntitiesLeave {  // `count` TempIdEntry follow
  static constexpr MessageId kId{Command::MapScreen, parameter};
  stNullUserCmd head;
  uint16_t count;
};
using NpcsLeave = EntitiesLeave<61>;
using CharactersLeave = EntitiesLeave<62>;

struct EntityHpMp {
  static constexpr MessageId kId{Command::MapScreen, 56};
  stNullUserCmd head;
  MapEntityType type;
  uint32_t tempId;
  int32_t hp, maxHp, mp, maxMp;
};
static_assert(sizeof(EntityHpMp) == 27);

template <uint8_t parameter>
struct StateChange {
  static constexpr MessageId kId{Command::MapScreen, parameter};
  stNullUserCmd head;
  MapEntityType type;
  uint32_t tempId;
  uint16_t state;
};
using StateStarts = StateChange<63>;
using StateEnds = StateChange<64>;
static_assert(sizeof(StateStarts) == 13);

// Groups follow, each a MapBatchGroup and its records. A count of 0 ends them.
struct MapBatch {
  static constexpr MessageId kId{Command::MapScreen, 55};
  stNullUserCmd head;
};
enum class MapBatchKind : uint8_t {
  Npcs,        // t_MapNpcDataPos
  Characters,  // t_MapUserDataPos
  Buildings,   // MapBuildingData
  Items,       // t_MapObjectData
  Pets,        // t_MapPetData
};
struct MapBatchGroup {
  uint16_t count;
  MapBatchKind kind;
};
struct MapBuildingData {
  uint8_t unused[89];
};

#pragma pack(pop)
