// Choosing a school, and spending skill points.
#include "model/skills/SkillTrees.h"
#include "protocol/SkillLearning.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Skills.h"
#include "sandbox/realm/world/Stats.h"
#include "sandbox/realm/world/Tables.h"
#include "sandbox/realm/world/Talk.h"

namespace realm {
namespace {

uint32_t pointsInTreeOf(Player& player, const _SkillBase& skill) {
  uint32_t points = 0;
  for (const auto& [id, level] : kSkills.of(player))
    if (const _SkillBase* row = findSkillRow(player.world, id))
      if (row->school == skill.school && (row->branch == kBasicTree || row->branch == skill.branch))
        points += level;
  return points;
}

bool mayLearn(Player& player, const _SkillBase& row) {
  const Character& character = player.character;
  const bool ownSchool = character.school == row.school || character.school == school::Any;
  const auto isLearned = [&player](const auto& needed) {
    return skillLevel(player, needed.id) >= needed.level;
  };
  return row.school != school::Any && ownSchool && character.skillPoints > 0 &&
         character.level >= row.reqLevel && std::ranges::all_of(row.needed, isLearned) &&
         pointsInTreeOf(player, row) >= row.branchPoints;
}

void learn(Player& player, const LearnSkillRequest& request) {
  const _SkillBase* row = findSkillRow(player.world, request.value, skillLevel(player, request.value) + 1u);
  if (!row || !mayLearn(player, *row) || (row->bookItem != 0 && !takeItem(player, row->bookItem)))
    return void(refuse(player, "Bạn chưa thể học kỹ năng này."));
  --player.character.skillPoints;
  setSkillLevel(player, row->id, static_cast<uint16_t>(row->level));
  characterChanged(player);
}

void setSchool(Player& player, uint32_t school) {
  player.character.school = school;
  characterChanged(player);
}

// school NAME NUMBER
void setSchoolByCommand(Arguments& words) {
  Player& player = words.player();
  setSchool(player, static_cast<uint32_t>(words.number()));
}

void offerSchools(Dialog& dialog) {
  if (dialog.player.character.school != school::None) return;
  dialog.page("Chọn Hệ phái", [&dialog] {
    dialog.say("Mỗi người chỉ theo được một Hệ phái.");
    for (uint32_t number = 1; const char* name : std::span(kSchoolNames, kShownSchools))
      dialog.action(name, [name, chosen = number++](Player& player) {
        setSchool(player, chosen);
        systemLine(player, std::string("Bạn đã theo hệ ") + name + ".");
      });
  });
}

const Service kLearning{
    on<LearnSkillRequest>("learn-skill", learn),
    onTalk(npc::Trainer, offerSchools),
    command("school", setSchoolByCommand),
};

}  // namespace
}  // namespace realm
