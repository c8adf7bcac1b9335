/*
 * Builds server packets as byte strings, with defaults that make a playable sample, so a test
 * names just the fields it cares about. OlderEntry and OlderNeighbor give several packets to be
 * fed in order; the others give one each. They share OlderEntry's constants: neighbours are placed
 * relative to its starting point, and a team has the player as captain unless told otherwise.
 */
#pragma once
// What the server sends in the older world: when the player enters or gets an item, when somebody comes in
// sight, and about his team and his guild.
//
//   enter({.level = 30});
//   meet({.id = 300, .name = "Mai"});
//   feedBytes(OlderTeam{.members = {300}}.message());
//   feedBytes(OlderGuild{.figure = TongFigure::Master}.message());
#include <string>
#include <vector>

#include "older/world/figures/NpcCodes.h"
#include "older/world/items/Places.h"
#include "older/world/player/KPlayerTong.h"
#include "older/world/shell/ClientValues.h"
#include "protocol/older/Entry.h"
#include "protocol/older/Figures.h"
#include "protocol/older/Guilds.h"
#include "protocol/older/PlayerItems.h"
#include "protocol/older/Teams.h"

struct OlderEntry {
  // The player's own figure. The packets below must agree on it, as it ties the figure shown, its
  // state and its place to one character.
  static constexpr uint32_t kOwnId = 100;
  // Both are whole multiples of the region size, 100 * 512 and 100 * 1024, so a small negative
  // offset already lies in another region.
  static constexpr int kMap = 1, kX = 51200, kY = 102400;  // the sample town's upper left corner

  std::string name = "LạcHà";
  int level = 20;
  uint32_t map = kMap;
  int x = kX, y = kY;
  bool peaceful = false;  // nobody fights here
  std::vector<LearnedSkill> skills{{.skill = 1, .level = 1}};

  // What others see of the player. The server repeats it when something changes.
  static PlayerState state(uint8_t flags = PlayerFlag::kPeaceful | PlayerFlag::kFightMode) {
    // A full record, not a difference: a test that sends it again to change the flags also resets
    // speeds, horse, groups and guild figure to these values.
    return {.npc = kOwnId,
            .walkSpeed = 5,
            .runSpeed = 10,
            .horse = -1,
            .flags = flags,
            .allyGroup = -1,
            .pkGroup = -1,
            .guildFigure = -1};
  }
  // The bytes are made from the fields at the time of the call, so later changes to the struct
  // need a new call.
  std::vector<std::string> messages() const {
    // The region's row goes into the upper 16 bits and its column into the lower ones. For the
    // default place, 102400 / 1024 = 100 and 51200 / 512 = 100, which gives 100 * 65536 + 100 =
    // 6553700. The division must come first, as it drops the position within the region.
    const auto regionId = static_cast<int32_t>(y / 1024 * 65536 + x / 512);
    // The skills follow their header as raw structs, one after the other, so LearnedSkill must
    // keep the exact layout of the protocol. With no skills the tail is empty.
    std::string learned;
    for (const LearnedSkill& skill : skills)
      learned.append(reinterpret_cast<const char*>(&skill), sizeof skill);
    // A peaceful entry differs by the missing kFightMode alone; kPeaceful is set in both.
    const uint8_t flags = peaceful ? PlayerFlag::kPeaceful : PlayerFlag::kPeaceful | PlayerFlag::kFightMode;
    // Goes into the upper half of templateAndLevel, with the level in the lower. It is shifted as
    // an unsigned number and cast back: -1 becomes 0xFFFF0000, and level 20 makes it 0xFFFF0014.
    constexpr int kMan = -1;
    // The order matters: the map comes first, then the figure that the later packets refer to by
    // kOwnId, and the end of the entry last. Current life, 400 of 500, differs from the maximum,
    // so a test can tell the two apart.
    return {
        olderBytes(MapEntered{.mapId = map, .tick = 1000, .regionId = regionId}),
        olderBytes(
            FigureShown{.camp = 1,
                        .currentCamp = 1,
                        .command = static_cast<uint8_t>(NPCCMD::Stand),
                        .kind = NpcKind::kPlayer,
                        .x = x,
                        .y = y,
                        .npc = kOwnId,
                        .templateAndLevel = static_cast<int32_t>(static_cast<uint32_t>(kMan) << 16) + level,
                        .lifePermille = 1000},
            name),
        olderBytes(OwnCharacter{.npc = kOwnId,
                                .level = static_cast<uint16_t>(level),
                                .lifeMax = 500,
                                .staminaMax = 200,
                                .manaMax = 300,
                                .attributePoints = 5,
                                .skillPoints = 2,
                                .strength = 35,
                                .dexterity = 25,
                                .vitality = 25,
                                .energy = 15,
                                .experience = 40,
                                .faction = -1,
                                .firstFaction = -1,
                                .money = 1000,
                                .storedMoney = 200,
                                .xu = 30,
                                .specialPointMax = 100}),
        olderBytes(state(flags)),
        olderBytes(SkillsListed{}, learned),
        olderBytes(OwnVitals{.life = 400,
                             .stamina = 150,
                             .mana = 250,
                             .lifeMax = 500,
                             .staminaMax = 200,
                             .manaMax = 300,
                             .specialPointMax = 100}),
        olderBytes(OwnFigureAt{.npc = kOwnId, .x = x, .y = y}),
        olderBytes(EntryFinished{.result = 1, .key = curMobileKey}),
    };
  }
};

// Two neighbours in one test need different ids, since the id is what the world finds them by.
struct OlderNeighbor {  // another player, who stands where the player enters
  uint32_t id = 300;
  std::string name = "Mai";
  int level = 20;
  uint8_t camp = 1;
  bool isWoman = false;
  // With dx = 60 he stands at x = 51260. Large offsets such as 900 put him out of reach for most
  // of what the menu offers.
  int dx = 0, dy = 0;  // map units from there
  std::string guild;
  int guildFigure = -1;  // his rank there

  // The first packet makes the figure known and the second adds what concerns players, such as the
  // guild, under the same id. They must be fed in this order.
  std::vector<std::string> messages() const {
    // Packed like the player's own, but by multiplication, which also suits negative numbers: a
    // woman of level 20 gives -2 * 65536 + 20 = -131052.
    const int look = isWoman ? -2 : -1;
    return {olderBytes(FigureShown{.camp = camp,
                                   .currentCamp = camp,
                                   .kind = NpcKind::kPlayer,
                                   .x = OlderEntry::kX + dx,
                                   .y = OlderEntry::kY + dy,
                                   .npc = id,
                                   .templateAndLevel = look * 0x10000 + level,
                                   .lifePermille = 1000},
                       name),
            olderBytes(PlayerShown{.walkSpeed = 5,
                                   .runSpeed = 10,
                                   .horse = -1,
                                   .npc = id,
                                   .flags = PlayerFlag::kPeaceful,
                                   .guild = fixedText<64>(guild),
                                   .guildFigure = guildFigure})};
  }
};

struct OlderTeam {
  uint32_t captain = OlderEntry::kOwnId;
  // Ids, not slots. There may be no more of them than TeamReceived has places, as message() copies
  // them without a check.
  std::vector<uint32_t> members;  // without the captain

  std::string message() const {
    // The captain has level 30 and the members 12, so a mix-up of the two would show.
    TeamReceived team{.captain = captain, .number = 7, .captainLevel = 30};
    for (size_t i = 0; i < members.size(); ++i) {
      team.members[i] = members[i];
      team.memberLevels[i] = 12;
    }
    return olderBytes(team);
  }
};

// Tells the player that he belongs to a guild; even the default makes him a plain member. To have
// him without one, don't feed it.
struct OlderGuild {  // the player's own
  TongFigure figure = TongFigure::Member;
  int money = 0;
  std::string name = "Thanh Long";

  std::string message() const {
    return olderBytes(TONG_SELF_INFO_SYNC{.isMember = 1,
                                          .figure = static_cast<uint8_t>(figure),
                                          .camp = 1,
                                          .name = fixedText<64>(name),
                                          .money = money});
  }
};

// Items in one test need ids of their own, as later packets and SearchID() name them by id.
struct OlderItem {  // for the player; by the tables of the sample data
  uint32_t id = 900;
  int genre = 0, detail = 0, particular = 0, level = 1;
  Place place = Place::Bag;
  int x = 0, y = 0;  // a worn item's x is its Gear
  int count = 1, durability = 50;

  // Position and place are signed or enumerated here and unsigned in the packet, so a negative x
  // or y would arrive as a huge number.
  std::string message() const {
    return olderBytes(ItemReceived{.item = id,
                                   .genre = genre,
                                   .detail = detail,
                                   .particular = particular,
                                   .level = level,
                                   .place = static_cast<uint32_t>(place),
                                   .x = static_cast<uint32_t>(x),
                                   .y = static_cast<uint32_t>(y),
                                   .durability = durability,
                                   .stack = count,
                                   .inForce = 1});
  }
};
