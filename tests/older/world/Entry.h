#pragma once
// What the server sends when the player enters the older world, in its order.
#include <string>
#include <vector>

#include "older/world/figures/NpcCodes.h"
#include "older/world/shell/ClientValues.h"
#include "protocol/older/Entry.h"
#include "protocol/older/Figures.h"

struct OlderEntry {
  static constexpr uint32_t kOwnId = 100;
  static constexpr int kMap = 1, kX = 51200, kY = 102400;  // the sample town's middle

  std::string name = "LạcHà";
  int level = 20;
  int x = kX, y = kY;
  bool peaceful = false;  // nobody fights here
  std::vector<LearnedSkill> skills{{.skill = 1, .level = 1}};

  std::vector<std::string> messages() const {
    const auto regionId = static_cast<int32_t>(y / 1024 * 65536 + x / 512);
    std::string learned;
    for (const LearnedSkill& skill : skills)
      learned.append(reinterpret_cast<const char*>(&skill), sizeof skill);
    const uint8_t flags = peaceful ? PlayerFlag::kPeaceful : PlayerFlag::kPeaceful | PlayerFlag::kFightMode;
    constexpr int kMan = -1;
    return {
        olderBytes(MapEntered{.mapId = kMap, .tick = 1000, .regionId = regionId}),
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
        olderBytes(PlayerState{.npc = kOwnId,
                               .walkSpeed = 5,
                               .runSpeed = 10,
                               .horse = -1,
                               .flags = flags,
                               .allyGroup = -1,
                               .pkGroup = -1,
                               .guildFigure = -1}),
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
