#pragma once
// Characters and monsters around the player. Positions are in map units, `offX` and `offY` in 1/1024 of one.
#include "protocol/older/OlderMessage.h"

#pragma pack(push, 1)

// ---- What they are

namespace PlayerFlag {
inline constexpr uint8_t kPeaceful = 1, kFightMode = 2, kBayBan = 4, kFlag3 = 8, kPk = 16;
}

namespace StateFlag {  // of FigureState
inline constexpr uint8_t kFrozen = 1, kPoisoned = 2, kConfused = 4, kStunned = 8, kHidden = 16, kBurning = 64;
}

struct FigureShown {  // server → client; its name follows
  static constexpr ToClient kId{76};
  uint8_t id;
  uint16_t length;
  uint8_t camp, currentCamp, series;
  uint8_t unused1[4];
  uint8_t command;  // of NPCCMD, with its position
  uint8_t kind;     // of NpcKind
  int32_t x, y;
  uint32_t npc;
  int32_t templateAndLevel;  // template << 16 | level; template -1: a man, -2: a woman
  uint16_t goldType;
  uint8_t values[8];
  int32_t lifePermille;  // negative: unchanged
};

struct PlayerShown {  // server → client
  static constexpr ToClient kId{74};
  uint8_t id;
  int32_t walkSpeed, runSpeed;
  int32_t helm, armor, weapon;  // looks
  int32_t horse;                // -1: on foot
  int32_t rank;
  uint32_t npc;
  uint8_t flags;  // of PlayerFlag
  int32_t mount, cloak;
  uint8_t stall;  // 1: sells things
  FixedText<64> guild;
  FixedText<64> text;
  int32_t guildFigure;
  uint8_t honor;
  uint8_t unused1;
  uint8_t gmMark, factionAdvance;
  int32_t roleValue1, roleValue2, roleValue3;
  int32_t totem;
  uint8_t unused2[4];
  int32_t value3;
  uint8_t value4[8];
};

struct PlayerState {  // server → client
  static constexpr ToClient kId{75};
  uint8_t id;
  uint32_t npc;
  int32_t walkSpeed, runSpeed;
  int32_t helm, armor, weapon;
  int32_t horse;  // -1: on foot
  int32_t rank;
  uint8_t flags;  // of PlayerFlag
  int32_t cloak;
  uint8_t unused1;
  uint8_t stall, honor, autoPlay;
  uint8_t gmMark, factionAdvance;
  int32_t roleValue1, roleValue2;
  uint16_t value4, roleValue3;
  int32_t totem;
  uint8_t unused2[4];
  uint8_t value5;
  int32_t meridianValue2, value6, meridianValue1, value7;
  uint8_t value1;
  uint8_t companionBag;  // 1: has it
  uint8_t value3;
  uint8_t boxes;  // how many extra boxes of the storage are open
  uint8_t unused3[4];
  int32_t cityMark;
  int32_t allyGroup, pkGroup;  // -1: none
  int32_t guildFigure;
  FixedText<64> guild;
  FixedText<64> text;
  int32_t syncPeople;
  FixedText<64> stallName;
  uint8_t value2;
};

struct FigureState {  // server → client, every two seconds
  static constexpr ToClient kId{77};
  uint8_t id;
  uint32_t npc;
  int32_t x, y, offX, offY;
  uint8_t currentCamp;
  uint8_t unused1;
  uint8_t doing;   // of Doing
  uint8_t states;  // of StateFlag
  int32_t value25, value29, value33, value37;
  uint8_t honor;
  int32_t luckFactor1, value46;
  int32_t value50, value54;
  FixedText<64> name;
  int32_t value122;
  int32_t lifePermille;
  int32_t countdown;  // seconds
  int32_t value134;
  uint8_t values138[8];
  int32_t value146, value150;
  uint8_t unused2[13];
  int32_t value167, luckFactor2;
  int32_t mount;
  uint8_t unused3;
  int32_t direction;  // of 64
  uint8_t unused4;
  int32_t specialFrames;
  int32_t lifeMax;
  int32_t lifeSign;  // negative: the life stays
  int32_t title, title2;
  uint8_t stateGraphics[18];
};

struct AskFigure {  // client → server, for one that it doesn't know
  static constexpr ToServer kId{73};
  uint8_t id;
  uint32_t npc;
  uint8_t unused[64];
};
struct NoSuchFigure {  // server → client
  static constexpr ToClient kId{155};
  uint8_t id;
  uint32_t npc;
  uint8_t unused[64];
};

struct AskFigureInfo {  // client → server
  static constexpr ToServer kId{176};
  uint8_t id;
  uint32_t npc;
};
struct FigureInfo {  // server → client
  static constexpr ToClient kId{200};
  uint8_t id;
  uint32_t npc;
  uint8_t info[40];
};

// ---- What they do

struct FigureGone {  // server → client
  static constexpr ToClient kId{84};
  uint8_t id;
  uint32_t npc;
  uint32_t leavesRegion;  // 1
};

template <uint8_t number>
struct FigureMoves {  // server → client
  static constexpr ToClient kId{number};
  uint8_t id;
  uint32_t npc;
  int32_t x, y;
};
using FigureWalks = FigureMoves<85>;
using FigureRuns = FigureMoves<86>;
using FigureJumps = FigureMoves<89>;
using FigureTeleports = FigureMoves<185>;

struct FigureSays {  // server → client
  static constexpr ToClient kId{90};
  uint8_t id;
  uint32_t npc;
  FixedText<256> text;
  uint32_t textLength;
};

struct FigureHurt {  // server → client
  static constexpr ToClient kId{91};
  uint8_t id;
  uint32_t npc;
  int32_t frames, x, y;
};

template <uint8_t number>
struct FigureActs {  // server → client
  static constexpr ToClient kId{number};
  uint8_t id;
  uint32_t npc;
  uint8_t unused[64];
};
using FigureDies = FigureActs<92>;
using FigureSits = FigureActs<144>;

template <uint8_t number>
struct FigureCasts {  // server → client
  static constexpr ToClient kId{number};
  uint8_t id;
  uint32_t npc;
  int32_t skill, level;
  int32_t x, y;  // x -1: y is the target's id
  int32_t enhancement;
  uint8_t unused[12];
};
using FigureUsesSkill = FigureCasts<96>;
using FigureCastsAtOnce = FigureCasts<147>;

template <uint8_t number>
struct FigurePlaced {  // server → client
  static constexpr ToClient kId{number};
  uint8_t id;
  uint32_t npc;
  int32_t x, y, offX, offY;
  uint8_t unused[4];
};
using FigureStands = FigurePlaced<145>;
using FigureMovedTo = FigurePlaced<206>;

struct FigureRevives {  // server → client
  static constexpr ToClient kId{154};
  uint8_t id;
  uint32_t npc;
  uint32_t kind;  // 0, 1: others disappear
};

// ---- Single values

template <uint8_t number>
struct FigureCamp {  // server → client
  static constexpr ToClient kId{number};
  uint8_t id;
  uint32_t npc;
  uint8_t camp;
};
using FigureCurrentCamp = FigureCamp<93>;
using FigureBaseCamp = FigureCamp<94>;

struct FigureHonor {  // server → client
  static constexpr ToClient kId{178};
  uint8_t id;
  uint32_t npc;
  int32_t honor;
};
struct FigureSleeps {  // server → client
  static constexpr ToClient kId{169};
  uint8_t id;
  uint8_t sleeps;
  uint32_t npc;
};
struct FigureGolden {  // server → client
  static constexpr ToClient kId{175};
  uint8_t id;
  uint32_t npc;
  uint16_t goldType;
};

// ---- States of the player's own character

struct OwnStateEffect {  // server → client; up to 18 StateAttribute follow
  static constexpr ToClient kId{149};
  uint8_t id;
  uint16_t length;
  int32_t skill, level;
  int32_t time;  // ticks
  int32_t replace;
};
struct StateAttribute {
  int32_t type, values[3];
};
struct OwnStateTime {  // server → client
  static constexpr ToClient kId{204};
  uint8_t id;
  uint32_t npc;
  uint32_t skill;
  int32_t time;
};
struct OwnPlainEffect {  // server → client
  static constexpr ToClient kId{205};
  uint8_t id;
  uint8_t unused1[2];
  int32_t skill, level, time;
  uint8_t unused2[4];
};

// ---- The player's own moves: client → server

struct Walk {
  static constexpr ToServer kId{75};
  uint8_t id;
  int32_t x, y;
};
struct Run {
  static constexpr ToServer kId{76};
  uint8_t id;
  int32_t x, y, flag;
};
struct Jump {
  static constexpr ToServer kId{78};
  uint8_t id;
  int32_t x, y;
};
struct UseSkill {
  static constexpr ToServer kId{77};
  uint8_t id;
  int32_t skill, x, y;  // x -1: y is the target's id
};
struct Sit {
  static constexpr ToServer kId{130};
  uint8_t id;
  uint8_t sits;
};
struct Revive {
  static constexpr ToServer kId{133};
  uint8_t id;
  uint8_t kind;
};
struct ChooseAura {
  static constexpr ToServer kId{120};
  uint8_t id;
  int32_t skill;  // 0: none
};
struct Ride {  // on or off the horse
  static constexpr ToServer kId{140};
  uint8_t id;
};
struct FollowsPath {
  static constexpr ToServer kId{186};
  uint8_t id;
  uint8_t on;
};
#pragma pack(pop)

static_assert(sizeof(FigureShown) == 42 && sizeof(PlayerShown) == 211 && sizeof(PlayerState) == 302 &&
              sizeof(FigureState) == 223 && sizeof(AskFigure) == 69 && sizeof(NoSuchFigure) == 69 &&
              sizeof(FigureInfo) == 45 && sizeof(FigureGone) == 9 && sizeof(FigureWalks) == 13);
static_assert(sizeof(FigureSays) == 265 && sizeof(FigureHurt) == 17 && sizeof(FigureDies) == 69 &&
              sizeof(FigureUsesSkill) == 37 && sizeof(FigureStands) == 25 && sizeof(FigureRevives) == 9 &&
              sizeof(FigureBaseCamp) == 6 && sizeof(FigureHonor) == 9 && sizeof(FigureSleeps) == 6 &&
              sizeof(FigureGolden) == 7);
static_assert(sizeof(OwnStateEffect) == 19 && sizeof(StateAttribute) == 16 && sizeof(OwnStateTime) == 13 &&
              sizeof(OwnPlainEffect) == 19);
static_assert(sizeof(Walk) == 9 && sizeof(Run) == 13 && sizeof(Jump) == 9 && sizeof(UseSkill) == 13 &&
              sizeof(Sit) == 2 && sizeof(Revive) == 2 && sizeof(Ride) == 1 && sizeof(FollowsPath) == 2);
