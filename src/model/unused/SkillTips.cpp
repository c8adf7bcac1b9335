// A tooltip of a skill. model/skills/SkillDescription.h writes what the skill window shows.
#include "model/items/ItemUtil.h"
#include "model/items/tooltips/ItemTips.h"
#include "model/items/tooltips/TipWriter.h"
#include "res/tables/ZELTableManager.h"

using engine::textf;
using namespace TipColor;

namespace {

constexpr uint32_t kPassiveSkill = 3, kInstantCast = 1;
constexpr uint32_t kUnmetColor = 0xFFFF5A00, kDescriptionColor = 0xFFCAA60A;

// A range that isn't listed here gets no line: 3 writes the line about three cells, 2 writes
// nothing.
constexpr struct {
  uint32_t range;
  const char* text;
} kRangeLines[] = {{0, "\nCự ly tấn công: Bản thân thi triển"},
                   {1, "\nCự ly tấn công: Một ô trước mặt"},
                   {3, "\nCự ly tấn công: Ba ô trước mặt"},
                   {11, "\nCự ly tấn công: Trong màn hình"}};

void writeCasting(TipWriter& out, const _SkillBase& skill) {
  out.color(White);
  // The whole value is compared, not a single bit, so flags of 3 would not count as instant.
  if (skill.flags == kInstantCast) out.label("\nThi triển tức thời");
  for (const auto& line : kRangeLines)
    if (line.range == skill.range) out.label(line.text);
  out.label(skill.usableRiding ? "\nCho phép sử dụng khi cưỡi ngựa" : "\nKhông thể sử dụng khi cưỡi ngựa");
}

// `level` is the record of the level the player could reach next, so the costs and the cooldown
// are those of that level.
void writeLevel(TipWriter& out, const _SkillBase& level, uint32_t branchPoints) {
  out.color(Green).number("\nYêu cầu cấp độ: %u", level.reqLevel).color(White);
  // The division by 1000.0 keeps the fraction, so 1500 ms gives "1.50 giây". Without a cooldown
  // there is no line.
  if (level.cooldownMs) out.text(textf("\nThời gian hồi: %.2f giây", level.cooldownMs / 1000.0));
  out.numbers({{White, "\nTiêu hao sinh mệnh: %u điểm", level.lifeCost},
               {White, "\nTiêu hao pháp thuật: %u điểm", level.manaCost},
               {White, "\nGiảm sát thương mục tiêu đơn lẻ %u%%", level.singleTargetReduction}});
  if (!level.extraLine.view().empty()) out.color(kDescriptionColor).text("\n" + level.extraLine.text());
  // An id of 0 means no book, and an id without an object record writes no line either.
  if (const _ObjectBase* book = level.bookItem ? GetObjectBase(level.bookItem) : nullptr)
    out.color(kUnmetColor).text("\nYêu cầu " + book->name.text());
  if (level.branchPoints == 0) return;
  // Exactly enough is enough: with 5 points needed, 5 gives green and 4 the unmet color.
  out.color(branchPoints >= level.branchPoints ? +Green : kUnmetColor);
  out.text(textf("\nYêu cầu điểm %s:", "kỹ năng")).number("%u điểm", level.branchPoints);
}

}  // namespace

CToolTips* UpdateSkillToolTips(const _SkillBase* skill, CToolTips& tips, SkillProgress progress) {
  if (!skill) return &tips;
  TipWriter out(tips);
  out.color(Green).text(skill->name.view());
  if (skill->type != kPassiveSkill) writeCasting(out, *skill);
  out.lineBreak().text("\nCấp tiếp theo");
  // Each level has its own record under the same skill id, so at level 4 this looks up level 5. If
  // there is none, nothing follows the heading.
  if (const _SkillBase* next =
          ZELTableManager::getInstance()->getSkillLevelBase(skill->id, progress.level + 1))
    writeLevel(out, *next, progress.branchPoints);
  return out.finish();
}
