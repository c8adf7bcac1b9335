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

// Lets a character join a school and turn skill points into skill levels. The skill window and the
// books both end in learn, which looks up the row of the next level and has mayLearn check its
// conditions before anything is spent. One of these is the sum made here: the levels in the
// skill's own branch and in the basic tree of its school, so 3 basic levels and 2 in the branch
// give 5, while other branches add nothing. The trainer's dialogue leads to join, which accepts
// only characters without a school.
uint32_t pointsInTreeOf(Player& player, const _SkillBase& skill) {
  uint32_t points = 0;
  for (const auto& [id, level] : kSkills.of(player))
    if (const _SkillBase* row = findSkillRow(player.world, id))
      if (row->school == skill.school && (row->branch == kBasicTree || row->branch == skill.branch))
        points += level;
  return points;
}

// The row is that of the level to be gained, so its conditions can differ from level to level. A
// skill that needs no others passes all_of, which is true for an empty list.
bool mayLearn(Player& player, const _SkillBase& row) {
  const Character& character = player.character;
  const auto isLearned = [&player](const auto& needed) {
    return skillLevel(player, needed.id) >= needed.level;
  };
  return isOfOwnSchool(player, row) && character.skillPoints > 0 && character.level >= row.reqLevel &&
         std::ranges::all_of(row.needed, isLearned) && pointsInTreeOf(player, row) >= row.branchPoints;
}

// The next level, for a point and maybe a book.
void learn(Player& player, const LearnSkillRequest& request) {
  // A skill at level 3 looks for the row of level 4. Past the highest level there is no row, and
  // the request is refused.
  const _SkillBase* row = findSkillRow(player.world, request.value, skillLevel(player, request.value) + 1u);
  // Taking the book must come last: it can't be undone, and a player who fails another condition
  // would lose the book for nothing.
  if (!row || !mayLearn(player, *row) || (row->bookItem != 0 && !takeItem(player, row->bookItem)))
    return void(refuse(player, "Bạn chưa thể học kỹ năng này. Hãy xem điều kiện trong bảng kỹ năng."));
  // Can't go below zero, as mayLearn has asked for at least one point.
  --player.character.skillPoints;
  setSkillLevel(player, row->id, static_cast<uint16_t>(row->level));
  characterChanged(player);
}

// The same as learning the first level in the skill window.
bool readBook(Player& player, const _Object& book) {
  for (const auto& [key, row] : tablesOf(player.world).skills) {
    if (row.bookItem != book.baseId) continue;
    if (skillLevel(player, row.id) >= row.level) return !refuse(player, "Bạn đã học kỹ năng này rồi.");
    learn(player, {.value = row.id});
    // learn returns nothing, so success is read from the level, which was 0 before if the book's
    // row is for the first level.
    if (skillLevel(player, row.id) > 0) notice(player, "Bạn đã học được " + row.name.text() + ".");
    return true;
  }
  return false;
}

void setSchool(Player& player, uint32_t school) {
  player.character.school = school;
  characterChanged(player);
}

// school NAME NUMBER
void setSchoolByCommand(Arguments& words) {
  // Skips the check in join, so it can also replace a school already chosen.
  Player& player = words.player();
  setSchool(player, static_cast<uint32_t>(words.number()));
}

// In the order of the school numbers, starting with school 1 at index 0, just like kSchoolNames.
constexpr const char* kDescriptions[kShownSchools] = {
    "Võ Thuật dùng đao kiếm đánh giáp lá cà. Thân thể cứng cáp, chịu đòn tốt, hợp với người mới.",
    "Xạ Thuật dùng cung tên đánh từ xa, thêm thú dữ và cạm bẫy. Ra đòn nhanh, nhưng ngại bị áp sát.",
    "Pháp Thuật dùng lửa, băng và sấm sét đánh từ xa, lại biết chữa thương. Tốn nhiều nội lực.",
    "Triệu Hồi dùng bùa chú gọi âm binh, thiên tướng đánh từ xa, lại biết chữa thương.",
    "Tiên Thuật dùng quạt gọi gió, sấm và đất đá. Giỏi chữa thương nhất, quý nhất khi đi theo tổ đội."};

void join(Player& player, uint32_t school) {
  // Checked again here, because the page may still be open after a choice has been made.
  if (player.character.school != school::None) return;
  setSchool(player, school);
  notice(player, std::string("Bạn đã theo hệ ") + kSchoolNames[school - 1] + ".");
}

void offerSchools(Dialog& dialog) {
  if (dialog.player.character.school != school::None) return;
  dialog.page("Chọn Hệ phái", [&dialog] {
    dialog.say("Mỗi người chỉ theo được một Hệ phái, và không đổi lại được. Hãy xem từng hệ rồi hãy chọn.");
    // The inner functions copy the number, since the loop has moved on by the time a button is
    // pressed.
    for (uint32_t school = 1; school <= kShownSchools; ++school)
      dialog.page(kSchoolNames[school - 1], [&dialog, school] {
        dialog.say(kDescriptions[school - 1]);
        dialog.action("Theo hệ này", [school](Player& player) { join(player, school); });
      });
  });
}

const Service kLearning{
    on<LearnSkillRequest>("learn-skill", learn),
    when(events::itemUsed, readBook),
    onTalk(npc::Trainer, offerSchools),
    command("school", setSchoolByCommand),
};

}  // namespace
}  // namespace realm
