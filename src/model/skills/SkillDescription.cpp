/*
 * Builds the detail page as a list of lines, from top to bottom: general facts, the current level,
 * the needed item, the next level and the weapons. Each part looks up its table row and adds
 * nothing if the row is missing. Requirements are compared with the learner at once, and the
 * result is stored as the line's tone. Zero in a table field mostly means that its line is left
 * out.
 */
#include "model/skills/SkillDescription.h"

#include <charconv>

#include "engine/base.h"
#include "model/items/ItemUtil.h"
#include "model/skills/SkillTrees.h"
#include "res/tables/ZELTableManager.h"

namespace {

using Tone = SkillLine::Tone;

// The flags are compared as a whole number, not bit by bit, so another flag beside this one hides
// the instant line.
constexpr uint32_t kPassiveType = 3, kInstantFlags = 1;

struct Named {
  uint32_t number;
  const char* text;
};
constexpr Named kRanges[] = {{0, "Cự ly tấn công: Bản thân thi triển"},
                             {1, "Cự ly tấn công: Một ô trước mặt"},
                             {3, "Cự ly tấn công: Ba ô trước mặt"},
                             {11, "Cự ly tấn công: Trong màn hình"}};
constexpr Named kWeaponKinds[] = {{104, "Đao"},    {105, "Kiếm"}, {106, "Rìu"},   {107, "Chùy"},
                                  {108, "Trượng"}, {109, "Cung"}, {110, "Quạt"},  {111, "Côn"},
                                  {136, "Dao"},    {137, "Kiếm"}, {155, "Thương"}};

// Null for a number without an entry, in which case the callers leave the text out.
const char* textFor(std::span<const Named> table, uint32_t number) {
  const auto found = std::ranges::find(table, number, &Named::number);
  return found == table.end() ? nullptr : found->text;
}

// Anything but a digit separates, so "104;105" gives 104 and 105. Where from_chars reads nothing,
// it returns its start, and the max below then steps over one character; without it the loop would
// not end.
std::vector<uint32_t> numbersIn(std::string_view text) {
  std::vector<uint32_t> numbers;
  const char* const end = text.data() + text.size();
  for (const char* at = text.data(); at != end;) {
    uint32_t number = 0;
    const char* const next = std::from_chars(at, end, number).ptr;
    if (next != at) numbers.push_back(number);
    at = std::max(next, at + 1);
  }
  return numbers;
}

std::string treesText(int school, int tree) {
  const std::string name = skillTreeName(school, tree);
  // Points in the basic tree count towards the other trees as well, so both names are shown,
  // joined by a plus sign.
  return name.empty() || tree == kBasicTree ? name : skillTreeName(school, kBasicTree) + " + " + name;
}

// Keeps references to the skill and the learner, so it must not outlive them. build() moves the
// lines out and is meant for one call per object.
class Description {
 public:
  Description(const _SkillBase& skill, const SkillLearner& learner) : m_skill(skill), m_learner(learner) {}

  std::vector<SkillLine> build() {
    const SkillLearner::Skill own = m_learner.skill(m_skill.id);
    if (m_skill.type != kPassiveType) addGeneralLines();
    // The row follows total(), while the check against the maximum below uses level alone. With a
    // total of 5, this shows row 5 and the next level is row 6.
    if (const _SkillBase* current = own.total() >= 1 ? levelRow(own.total()) : nullptr)
      addCurrentLevel(*current);
    // A skill that is not learned yet has no current row, so level 1 supplies the item.
    if (const _SkillBase* row = levelRow(std::max(own.total(), 1u))) addNeededItem(*row);
    // The rows above the highest level are for gear that adds levels.
    if (const _SkillBase* next = own.level < kMaxSkillLevel ? levelRow(own.total() + 1) : nullptr)
      addNextLevel(*next);
    addWeapons();
    return std::move(m_lines);
  }

 private:
  const _SkillBase* levelRow(uint32_t level) const { return m_tables.getSkillLevelBase(m_skill.id, level); }
  // Dropping empty texts lets callers pass optional ones unchecked, such as cooldownText(0). A
  // blank line therefore has to go through addBlankLine.
  void add(std::string text, Tone tone = Tone::Plain) {
    if (!text.empty()) m_lines.push_back({std::move(text), tone});
  }
  void addRequirement(std::string text, bool met) { add(std::move(text), met ? Tone::Met : Tone::Unmet); }
  void addBlankLine() { m_lines.emplace_back(); }

  void addGeneralLines() {
    if (m_skill.flags == kInstantFlags) add("Thi triển tức thời");
    if (const char* range = textFor(kRanges, m_skill.range)) add(range);
    add(m_skill.usableRiding ? "Cho phép sử dụng khi cưỡi ngựa" : "Không thể sử dụng khi cưỡi ngựa");
  }

  void addLevelLines(const _SkillBase& row, std::string cooldown) {
    if (row.reqLevel)
      addRequirement(textf("Yêu cầu cấp độ: %u", row.reqLevel), row.reqLevel <= m_learner.level);
    add(std::move(cooldown));
    if (row.lifeCost) add(textf("Tiêu hao sinh mệnh: %u điểm", row.lifeCost));
    if (row.manaCost) add(textf("Tiêu hao pháp thuật: %u điểm", row.manaCost));
    if (row.singleTargetReduction)
      add(textf("Giảm sát thương mục tiêu đơn lẻ %u%%", row.singleTargetReduction));
    add(row.extraLine.text(), Tone::Description);
  }

  void addCurrentLevel(const _SkillBase& row) {
    addBlankLine();
    addLevelLines(row, cooldownText(row.cooldownMs));
  }

  void addNeededItem(const _SkillBase& row) {
    const _ObjectBase* item = row.neededItem ? m_tables.getObjectBase(row.neededItem) : nullptr;
    if (!item) return;
    // With a count of 0 the number is left off, and the requirement counts as met even without the
    // item.
    const std::string count = row.neededItemCount ? std::to_string(row.neededItemCount) : "";
    addRequirement("Yêu cầu " + item->name.text() + count,
                   countInBags(m_learner.items, row.neededItem) >= row.neededItemCount);
  }

  void addNextLevel(const _SkillBase& row) {
    addBlankLine();
    add("Cấp tiếp theo");
    addLevelLines(row, cooldownText(row.cooldownMs));
    // One copy of the book in the bags is enough.
    if (const _ObjectBase* book = row.bookItem ? m_tables.getObjectBase(row.bookItem) : nullptr)
      addRequirement("Yêu cầu " + book->name.text(), countInBags(m_learner.items, row.bookItem) > 0);
    for (const auto& needed : row.needed)
      if (const _SkillBase* skill = needed.id && needed.level ? m_tables.getSkillBase(needed.id) : nullptr)
        addRequirement(textf("Yêu cầu %s:%u điểm", skill->name.text().c_str(), needed.level),
                       m_learner.skill(needed.id).level >= needed.level);
    if (row.branchPoints) {
      const std::string trees = treesText(static_cast<int>(row.school), static_cast<int>(row.branch));
      addRequirement(textf("Yêu cầu điểm %s:%u điểm", trees.c_str(), row.branchPoints),
                     m_learner.hasTreePointsFor(row));
    }
  }

  void addWeapons() {
    std::string names;
    bool held = false;
    // A kind that has no name in the table is skipped for the text and for the check alike.
    for (const uint32_t kind : numbersIn(m_skill.weaponKinds.view())) {
      const char* const name = textFor(kWeaponKinds, kind);
      if (!name) continue;
      names += (names.empty() ? "" : ", ") + std::string(name);
      // One worn item of a listed kind meets the whole requirement; an item lying in a bag does
      // not.
      held = held || std::ranges::any_of(m_learner.items, [kind](const auto& item) {
               return item.second.location.isWorn() && kindOfItem(item.second.baseId) == kind;
             });
    }
    if (!names.empty()) addRequirement("Cần một trong các vũ khí sau: " + names, held);
  }

  const ZELTableManager& m_tables = *ZELTableManager::getInstance();
  const _SkillBase& m_skill;
  const SkillLearner& m_learner;
  std::vector<SkillLine> m_lines;
};

}  // namespace

std::vector<SkillLine> describeSkill(const _SkillBase& skill, const SkillLearner& learner) {
  return Description(skill, learner).build();
}

std::string cooldownText(uint32_t ms) {
  // The limits compare whole seconds: 60500 ms still reads 60.50 seconds, 61000 ms reads 1 minute
  // 01, and 3661000 ms reads 1 hour 01 minute 01.
  const uint32_t seconds = ms / 1000;
  if (ms == 0) return {};
  if (seconds <= 60) return textf("Thời gian hồi: %.2f giây", ms / 1000.0);
  if (seconds <= 3600) return textf("Thời gian hồi: %u phút%02u giây", seconds / 60, seconds % 60);
  return textf("Thời gian hồi: %u giờ%02u phút%02u giây", seconds / 3600, seconds % 3600 / 60, seconds % 60);
}
