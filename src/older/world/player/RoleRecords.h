#pragma once
// What the windows learn about characters; see player/PlayerRequests.h.
#include <array>
#include <cstdint>
#include <string>

struct KUiRoleInfo {
  std::string name, rankTitle;
  int faction = -1;
  int roleValue1 = 0, roleValue2 = 0;  // as the server sends them
  int guildNameId = 0, mission = -1;
  int totem = 0;
  int reborn = 0;
  int roleValue3 = 0;
  int luck = 0, companionLuck = 0;
};

struct KUiRuntimeInfo {
  int lifeMax = 0, life = 0, manaMax = 0, mana = 0, staminaMax = 0, stamina = 0;
  int experience = 0, nextExperience = 0;
  bool runs = false, sits = false;
  int specialPointMax = 0, specialPoint = 0;
  int value1 = 0, value3 = 0, gameTime = 0;  // as the server sends them
};

struct KUiAttributeInfo {
  struct Range {
    int max = 0, min = 0;
  };
  int money = 0, xu = 0, level = 0;
  std::string series;
  int freePoints = 0;
  int strength = 0, dexterity = 0, vitality = 0, energy = 0;
  Range damage, secondDamage;  // of the left skill
  int attackRating = 0, defence = 0, runSpeed = 0, attackSpeed = 0, castSpeed = 0;
  std::array<std::string, 5> resistances;  // physical, cold, lightning, fire, poison
  int reputation = 0, fortune = 0, reborn = 0, pkValue = 0, luck = 0;
  int enhancedHitRate = 0, blockRate = 0, honor = 0, normalDataValue = 0;
};

struct KUiMeridianInfo {  // rows: the meridians, from 1
  struct Row {
    int state = 0;                // 2: complete
    std::array<int, 17> flags{};  // 1: the point is open
  };
  std::array<Row, 9> rows;
  std::array<int, 2> values{};
};

struct KUiMeridianText {
  struct Entry {
    int energy = 0, pills = 0, successRate = 0, armorValue = 0;
    std::string description, name;
  };
  std::array<Entry, 17> points;  // from 1
};

struct KUiHotkeyInfo {
  struct Key {
    unsigned kind = 0;  // UiObject::kItem, or KUiSkillData::kShortcut
    int index = 0;      // the item's slot or the skill
  };
  std::array<Key, 3> items;
  Key leftSkill, rightSkill;
};

struct KUiLeadershipInfo {
  int level = 0;
  uint32_t experience = 0, nextLevelExperience = 0;
};

struct KUiOnlineAwardInfo {
  std::string time;
  int hours = 0, minutes = 0;
  int level = 0;
  std::array<int, 4> awards{};  // minutes
};
inline constexpr size_t kAwardSlots[] = {1, 0, 2, 3};  // in `awards`, by the numbers of the awards
