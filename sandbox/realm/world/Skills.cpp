/*
 * Keeps the learned skills and shortcut keys of a character and mirrors them to the client. Both
 * are sent in full at entry. Afterwards a changed level sends that one skill, but a changed bonus
 * sends them all, because the bonus is part of each skill's message.
 */
#include "sandbox/realm/world/Skills.h"

#include "protocol/Skills.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Notices.h"

namespace realm {
namespace {

// What was last sent, so that updateBonus can tell whether a change of items matters.
constexpr Unsaved<uint16_t> kBonusLevels;  // as the client knows them

uint16_t bonusLevelsOf(const Player& player) {
  constexpr uint16_t kOfAmulet = 2;
  return player.world.habits.fullRecords && wornItem(player, EquipCell::Amulet) ? kOfAmulet : 0;
}

void sendSkill(Player& player, uint32_t id, uint16_t level) {
  constexpr int kHighestLevel = 7;
  // Level and bonus together stop at 7: at level 6 a bonus of 2 is cut to 1, and from level 7 on
  // it is 0.
  const int room = std::max(kHighestLevel - level, 0);
  player.send(stAddUserSkillPropertyUserCmd{
      .skillId = id,
      .level = level,
      .bonusLevel = static_cast<uint16_t>(std::min<int>(kBonusLevels.of(player), room))});
}

void sendSkills(Player& player) {
  // Has to be set before the loop, as sendSkill reads the bonus from here.
  kBonusLevels.of(player) = bonusLevelsOf(player);
  for (const auto& [id, level] : kSkills.of(player)) sendSkill(player, id, level);
}

// Most changes of items leave the amulet alone, and the comparison then saves sending the whole
// list.
void updateBonus(Player& player) {
  if (kBonusLevels.of(player) != bonusLevelsOf(player)) sendSkills(player);
}

void sendShortcuts(Player& player) {
  const auto& keys = kShortcuts.of(player);
  player.send(MessageBuilder(ShortcutList{.count = static_cast<uint16_t>(keys.size())}).addAll(keys));
}

// The client sends its complete list, which replaces the old one. The entries begin right behind
// the fixed part of the message, hence the offset.
void keepShortcuts(Player& player, const ShortcutList& list, const Message& message) {
  const auto keys = message.list<ShortcutEntry>(sizeof list, list.count);
  kShortcuts.of(player).assign(keys.begin(), keys.end());
}

// skill NAME SKILL LEVEL
void teachByCommand(Arguments& words) {
  Player& player = words.player();
  const int id = words.number();
  // Tested before anything is stored, so an unknown id can't get into the saved skills.
  if (!findSkillRow(words.world, id)) throw std::runtime_error("There is no such skill.");
  setSkillLevel(player, id, static_cast<uint16_t>(words.number()));
}

const Service kSkillService{
    on<ShortcutList>("shortcuts", keepShortcuts),
    when(events::entered, sendSkills, entry::Skills),
    when(events::entered, sendShortcuts, entry::Keys),
    when(events::itemsChanged, updateBonus),
    command("skill", teachByCommand),
};

}  // namespace

uint16_t skillLevel(const Player& player, uint32_t skillId) {
  const auto found = kSkills.of(player).find(skillId);
  return found == kSkills.of(player).end() ? 0 : found->second;
}

// Level 0 erases the entry instead of storing a zero, so a skill set to 0 isn't sent again at
// entry.
void setSkillLevel(Player& player, uint32_t skillId, uint16_t level) {
  if (level == 0) {
    kSkills.of(player).erase(skillId);
    player.send(SkillRemoved{.skillId = skillId});
  } else {
    kSkills.of(player)[skillId] = level;
    sendSkill(player, skillId, level);
  }
}

// A skill open to any school gives false here, even for a player without a school of his own. Such
// a player, in turn, may learn from each particular school.
bool isOfOwnSchool(const Player& player, const _SkillBase& row) {
  const uint32_t own = player.character.school;
  return row.school != school::Any && (row.school == own || own == school::Any);
}

}  // namespace realm
