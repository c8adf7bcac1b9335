// What the enhancement systems add to an owned item: fight soul, refinement, soul chain, gems and inlaid
// stones.
#include <algorithm>

#include "model/items/ItemUtil.h"
#include "model/items/SoulChain.h"
#include "model/items/tooltips/OwnedItemTips.h"

using engine::textf;
using namespace TipColor;
using namespace TipPack;

namespace owned_tips {
namespace {

// The last range has no upper end, so every kind from 140 up gets star icons. A kind outside the
// set, such as 125, gets its stars as text in writeFightSoul.
constexpr IdSet kFightSoulIconKinds{{101, 118}, {130, 134}, {140, UINT32_MAX}};
constexpr IdSet kRefinedKinds{{101, 118}, {130, 138}, {140, 147}, 155, 156};
constexpr StatNames kStatNames = statNames("sinh mệnh"), kTierStatNames = statNames("sinh mệnh tối đa");
constexpr StatNames kIndentedStatNames = capitalStatNames("Sinh mệnh tăng");

// A row that has one icon for each threshold that a level reaches.
struct Milestone {
  // The lowest level that shows the icon. Reaching a later row does not take away the icons of
  // earlier ones.
  int from;
  TipIcon icon;
};
constexpr TipIcon cardIcon(int frame) { return {Interfaces2, 375, frame}; }
// Rows are drawn in table order, so they must stay ascending for the icons to line up by level.
// Level 250 shows frames 601, 603 and 605.
constexpr Milestone kHorseCardMilestones[] = {
    {1, cardIcon(601)},   {100, cardIcon(603)}, {200, cardIcon(605)}, {300, cardIcon(607)},
    {400, cardIcon(609)}, {500, cardIcon(1)},   {600, cardIcon(2)},   {700, cardIcon(3)},
    {800, cardIcon(4)},   {900, cardIcon(5)},   {1000, cardIcon(6)}};
constexpr Milestone kAlbumMilestones[] = {{1, cardIcon(601)},   {51, cardIcon(603)},  {101, cardIcon(605)},
                                          {151, cardIcon(607)}, {201, cardIcon(609)}, {251, markIcon(503)},
                                          {301, markIcon(504)}, {351, cardIcon(1)},   {401, cardIcon(2)},
                                          {451, cardIcon(3)},   {501, cardIcon(4)},   {551, cardIcon(5)},
                                          {601, cardIcon(6)},   {651, cardIcon(7)}};
// writeSoulJade reads the first row's threshold to decide whether there is anything to draw, so
// the lowest one must stay first.
constexpr Milestone kSoulJadeMilestones[] = {{25, {Interfaces2, 49, 9}},
                                             {50, {Interfaces2, 49, 19}},
                                             {75, {Interfaces2, 49, 29}},
                                             {100, {Interfaces2, 49, 39}}};

// A row holds from its `from` up to the start of the next: level 200 is still " Lam" and 201 is "
// Vàng". The last row has no upper end. Zero and negative levels lie below the first row.
constexpr struct {
  int from;
  const char* name;
  uint32_t color;
} kAlbumGrades[] = {{1, " Trắng", White}, {101, " Lam", 0xFF063AF8}, {201, " Vàng", Yellow},
                    {301, " Lục", Green}, {401, " Tím", Magenta},    {501, " Cam", 0xFFFB6905},
                    {601, " Đỏ", Red}};

// kDragonPhoenixBackgrounds, used for the title, is indexed by the same level, so a new level
// needs a row in both tables.
constexpr const char* kDragonPhoenixNames[] = {  // of levels 1 to 16
    "Long Phụng Ngâm sơ cấp",
    "Long Phụng Ngâm trung cấp",
    "Long Phụng Ngâm cao cấp",
    "Long Phụng Ngâm đỉnh cấp",
    "Long Phụng Ngâm siêu đỉnh cấp",
    "Long Phụng Ngâm nghịch thiên",
    "Long Phụng Ngâm vĩnh hằng",
    "Long Phụng Ngâm vô song",
    "Chân-Long Phụng Ngâm vĩnh hằng",
    "Chân-Long Phụng Ngâm vô song",
    "Chân-Long Phụng Ngâm nghịch thiên",
    "Long Phụng Ngâm Kim Cương Rực Rỡ",
    "Long Phụng Ngâm Thiên Khung Tinh Không",
    "Long Phụng Ngâm Thanh Giáp Tinh Không",
    "Long Phụng Ngâm Thần Giáng Tinh Không",
    "Long Phụng Ngâm Đan Phi Tinh Không"};

// One grade of a stone or a dragon. writeTiers draws the icon on its own and uses the name and
// colour for the stat lines further down.
struct Tier {
  const char* name;
  uint32_t color;
  TipIcon icon;
};
// The position in the table is the tier: tier 3 takes the third row, "Thần Thạch Bổ Thiên".
// Reordering the rows would change what existing items show.
constexpr Tier kMendStones[] = {{"Đá Bổ Thiên", Yellow, markIcon(202)},
                                {"Linh Thạch Bổ Thiên", Green, markIcon(201)},
                                {"Thần Thạch Bổ Thiên", Magenta, markIcon(200)},
                                {"Tiên Thạch Bổ Thiên", 0xFFFF6400, markIcon(203)},
                                {"Thánh Thạch Bổ Thiên", 0xFFFF6400, markIcon(204)}};
constexpr Tier kDragonDescents[] = {{"Tiểu Long giáng lâm", White, {Interfaces, 150, 390}},
                                    {"Kim Long giáng lâm", 0xFF0576F7, {Interfaces, 150, 391}},
                                    {"Thương Long giáng lâm", Yellow, {Interfaces, 150, 392}},
                                    {"Cự Long giáng lâm", Green, {Interfaces, 150, 393}},
                                    {"Thần Cự Thương Long giáng lâm", Magenta, {Interfaces, 150, 500}},
                                    {"Thần Cự Long giáng lâm", 0xFFF97205, {Interfaces, 150, 501}}};

// The entry for a level that counts from 1; null outside the table.
template <class Row, size_t N>
const Row* entryOf(const Row (&table)[N], int level) {
  // Rows are found at level - 1, so with six rows level 6 gives the last one and level 7 gives
  // null. Zero and negative levels fail the first test before an index is formed.
  return level >= 1 && level <= static_cast<int>(N) ? &table[level - 1] : nullptr;
}

// Draws the icons of all thresholds reached, not just the highest. A level below the first
// threshold draws nothing.
template <size_t N>
void writeMilestones(TipWriter& out, const Milestone (&milestones)[N], int level) {
  for (const Milestone& milestone : milestones)
    if (level >= milestone.from) out.icon(milestone.icon);
}

void writeSpecialEffects(TipWriter& out, const _Object& item) {
  constexpr int kSkillSeries = 6;
  // The series counts from 1 and its words lie side by side in the word table: series 3 reads
  // SkillSeries + 2. The bound keeps other values from picking an unrelated word.
  if (item.skillSeries >= 1 && item.skillSeries <= kSkillSeries) {
    out.text("\n" + std::string(c_itemTipWords[TipWord::SkillSeries + item.skillSeries - 1]) +
             " toàn hệ kỹ năng +");
    out.number("%u", item.skillSeriesBonus);
  }
  // Mint is set here for the two steal lines below, which choose no colour of their own.
  out.color(Blue).number("\nKinh nghiệm cộng thêm %u", item.expBonus).color(Mint);
  // The amount alone decides whether the line appears. A chance without an amount prints nothing.
  const auto steal = [&](int chance, const char* what, int amount) {
    if (amount)
      out.text(textf("\n%d%% xác suất chuyển hóa sát thương gây ra cho địch thành %s bản thân %d điểm",
                     chance, what, amount));
  };
  steal(item.lifeStealRate, "sinh mệnh", item.lifeStealAmount);
  steal(item.manaStealRate, "ma pháp", item.manaStealAmount);
  out.numbers({{SeaGreen, "\nTỷ lệ Thần thánh nhất kích %u%%", item.holyStrikeRate},
               {SeaGreen, "\n%u%% sát thương chuyển hóa thành tiêu hao pháp thuật", item.damageToMana},
               {SeaGreen, "\nTăng tỷ lệ rơi bạc %u%%", item.silverDropRate},
               {SeaGreen, "\nTăng tỷ lệ rơi bảo vật %u%%", item.treasureDropRate},
               {SeaGreen, "\nTăng tỷ lệ nhân đôi Kinh nghiệm %u%%", item.doubleExpRate}});
}

// Stars and bonuses are shown for Purple items only, but the closing hint goes to any item that
// has stars.
void writeFightSoul(const Tip& tip) {
  constexpr struct {
    // One frame serves the whole row, chosen by the star count: 7 stars are seven icons of frame
    // 2, and 10 stars are ten icons of frame 3.
    int from, frame;
  } kStars[] = {{1, 1}, {6, 2}, {10, 3}};
  // The row never grows past 12 icons. Stars 13 to 15 are told apart by a single crown added after
  // it.
  constexpr uint32_t kRowLength = 12, kHighestStars = 15;
  constexpr int kFirstCrownFrame = 4;  // for the thirteenth star
  const uint32_t stars = tip.item.fightSoulStars;
  if (tip.item.kindFlags & ItemQuality::Purple) {
    // rangeOf is dereferenced without a null test. That holds because stars is not 0 here and
    // kStars starts at 1.
    if (stars && kFightSoulIconKinds.contains(tip.kind))
      tip.out.lineBreak().icons(std::min(stars, kRowLength),
                                {Interfaces1, 10, rangeOf(kStars, stars)->frame});
    else if (stars)
      tip.out.lineBreak().text(starText(stars));
    // 13 stars give frame 4, 14 give 5 and 15 give 6. The test stands outside the icon branch, so
    // the crown follows text stars as well.
    if (stars > kRowLength && stars <= kHighestStars)
      tip.out.icon({Interfaces1, 10, kFirstCrownFrame + static_cast<int>(stars - kRowLength - 1)});
    // The bonuses are read from their own block and do not depend on the star count, so this also
    // runs with no stars.
    tip.out.color(Purple).stats(
        tip.item.bonus[BonusBlock::FightSoul],
        {.format = "\nĐấu Hồn cộng thêm %s %u%%", .names = kStatNames, .lifeFirst = true});
  }
  if (stars) tip.out.color(Green).label("\nNhấn phím C mở giao diện Đấu Hồn");
}

// Writes a single line, for the first stat in life-first order that has a slot bonus. A star bonus
// without a slot bonus on the same stat does not produce a line.
void writeDragonSlot(TipWriter& out, const _Object& item) {
  for (const Stat stat : kStatsLifeFirst)
    if (const uint32_t slot = statOf(item.bonus[BonusBlock::DragonSlot], stat)) {
      // The first figure is the total and the second the slot's share of it: a slot of 5 with a
      // star bonus of 3 reads 8% and 5%.
      out.color(Amber).text(
          textf("\nLong Tào Long Tinh tăng thuộc tính trang bị %u%%(cộng thêm Long Tào %u%%)",
                slot + statOf(item.bonus[BonusBlock::DragonStar], stat), slot));
      return;
    }
}

void writeDragonPhoenix(TipWriter& out, const _Object& item) {
  // The low 16 bits are read as a signed number, so a stored 65535 becomes -1. It passes the test
  // for 0 but finds no name.
  const int level = static_cast<int16_t>(item.dragonPhoenixLevel);
  if (level == 0) return;
  out.color(Red);
  // A level outside the name table loses just this line. The stat lines below are still written.
  if (const auto* name = entryOf(kDragonPhoenixNames, level)) out.text(textf("\n%s cấp %d", *name, level));
  out.stats(item.bonus[BonusBlock::DragonPhoenix], {"\n    %s tăng + %u", capitalStatNames("Sinh mệnh")});
}

// Horse cards and other gear share the steps but differ in wording and icons: a card draws one
// icon for each milestone reached, gear draws one for each level. At level 7 that is one icon
// against seven.
void writeRefinement(const Tip& tip) {
  const int level = tip.item.refineLevel;
  const bool horseCard = tip.kind == ItemKind::HorseCard;
  if (level == 0) return;
  tip.out.color(Orange).label(
      textf("\nCấp tinh luyện %s hiện tại:%d cấp", horseCard ? "Thẻ Ngựa" : "Trang Bị", level));
  // Items that are neither Purple nor Holy end with the level line and get no icons or bonuses.
  if (!(tip.item.kindFlags & (ItemQuality::Purple | ItemQuality::Holy))) return;
  tip.out.lineBreak();
  if (horseCard)
    writeMilestones(tip.out, kHorseCardMilestones, level);
  else
    tip.out.icons(level, {Interfaces1, 10, 7});
  const char* format = horseCard ? "\nTinh luyện Thẻ Ngựa tăng %s +%u" : "\nCộng thêm cấp tinh luyện %s +%u";
  tip.out.color(Purple).stats(tip.item.bonus[BonusBlock::Refine], {format, kStatNames});
}

void writeAlbumGrade(TipWriter& out, const _Object& item) {
  // Read as a signed 16-bit number, the same way the title code reads it, so both agree on the
  // grade.
  const int level = static_cast<int16_t>(item.kindLevel221);
  if (level == 0) return;
  // Level 120 draws three icons, for 1, 51 and 101, then names the grade " Lam" and ends with a
  // count of 120.
  writeMilestones(out.lineBreak(), kAlbumMilestones, level);
  out.color(0xFFF781E6).label("\nPhẩm chất đồ giám hiện tại:");
  // A negative level has no row here, so the heading stands without a grade name while the lines
  // after it are still written.
  if (const auto* grade = rangeOf(kAlbumGrades, level)) out.color(grade->color).label(grade->name);
  out.color(Purple).stats(item.bonus[BonusBlock::Album], {"\nĐồ giám thăng cấp %s +%u", kStatNames});
  out.color(Green).text(textf("\nSố lần thăng cấp hiện tại %d lần", level));
}

// The stat lines are taken from the bonus block without a test of defyHeavenLevel. The second
// colour is set before them because the stats call is given none.
void writeDefyHeaven(TipWriter& out, const _Object& item) {
  out.color(Yellow).number("\nTrang bị nghịch thiên: cấp %u:", item.defyHeavenLevel).color(0xFFF97204);
  out.stats(item.bonus[BonusBlock::DefyHeaven],
            {.format = "\n    %s + %u", .names = kIndentedStatNames, .lifeFirst = true});
}

void writeArtifactGrade(TipWriter& out, const _Object& item) {
  constexpr int kGrades = 7;
  // A grade outside 1 to 7 loses the heading only. The gain below depends on the bonus block
  // alone.
  if (item.artifactGrade >= 1 && item.artifactGrade <= kGrades)
    out.color(0xFFFFEB00).label(textf("\nPhẩm chất Thần Khí: Thần Khí cấp %d", item.artifactGrade));
  // The block holds a percentage, while the tooltip shows the points it yields on the item's base
  // value of the same stat.
  for (const Stat stat : kStatsLifeFirst)
    if (const uint32_t percent = statOf(item.bonus[BonusBlock::Artifact], stat)) {
      if (const uint32_t gain = percentOf(statOf(baseStatsOf(item), stat), percent))
        out.color(DeepPurple).text(textf("\n    %s + %u", kIndentedStatNames[stat], gain));
      // This return belongs to the percentage, not to the gain. If the first stat with a
      // percentage yields a gain of 0, nothing is printed and the later stats are not tried.
      return;
    }
}

// The bonus in `sockets[index]`. Defense and attack count in tens of percent, life in hundreds.
void writeChainBonus(TipWriter& out, int index, uint32_t value) {
  constexpr int kIgnoreDefense = 4, kLife = 9;
  // Up to index 4 the word has the same number; from 5 on it is one further, so index 5 reads word
  // 6.
  const int word = index > kIgnoreDefense ? index + 1 : index;  // the word table has a gap there
  const std::string name(c_itemTipWords[TipWord::ChainBonuses + word]);
  // This bonus puts the figure before its name, the others after it. A value of 3 shows as 3% at
  // index 2, 30% at index 7 and 300% at index 9. Life must be tested before the tens, since 9 is
  // also above 4.
  if (index == kIgnoreDefense)
    out.number("\n%u%%", value).text(name);
  else
    out.text("\n" + name).number("%u%%", value * (index == kLife ? 100 : index > kIgnoreDefense ? 10 : 1));
}

// Dereferences tip.playerItems, so the caller must have checked that it is not null.
void writeSoulChain(const Tip& tip) {
  const _Object& item = tip.item;
  // Worked out once from the item's own element, so each link of the chain carries the same word.
  const std::string element(c_itemTipWords[TipWord::Elements + nextSoulElement(item.soulElement)]);
  int bonus = 0;  // each link shows the next bonus that is not 0
  // The chain ends at the first id of 0; ids stored after such a gap are not shown.
  for (int i = 0; i < _Object::kChainLength && item.soulChainBaseId[i] != 0; ++i) {
    const _ObjectBase* link = GetObjectBase(item.soulChainBaseId[i]);
    // An id without a base row ends the chain, and the links after it are dropped too. If it is
    // the first id, not even the heading appears.
    if (!link) return;
    // The heading waits until the first link has been found, so an empty chain leaves no heading
    // behind.
    if (i == 0) tip.out.color(DeepPurple).label("\nXích Linh Hồn:");
    tip.out.color(isSoulLinkActive(*tip.playerItems, item, *link) ? DeepPurple : Gray);
    tip.out.number("\n(%u) ", i + 1).text(link->name.view()).text("[" + element + "]");
    while (bonus < _Object::kChainBonuses && item.sockets[bonus] == 0) ++bonus;
    // Links can outnumber bonuses, so this goes on instead of returning: the remaining links still
    // show their names. With sockets 0, 5, 0, 7 and zeros after them, link 1 shows index 1, link 2
    // shows index 3 and link 3 shows a name only.
    if (bonus == _Object::kChainBonuses) continue;
    writeChainBonus(tip.out, bonus, item.sockets[bonus]);
    // Steps past the bonus just written; otherwise the next link would repeat it.
    ++bonus;
  }
}

void writeGems(TipWriter& out, const _Object& item) {
  uint32_t sockets = 0;
  // The count is printed ahead of the icons, so it needs a pass of its own. Any entry other than 0
  // is counted.
  for (int i = 0; i < _Object::kGems; ++i) sockets += item.gems[i] != 0;
  if (sockets == 0) return;
  out.color(Blue).number("\nCó khảm %u", sockets).color(White).spacer();
  for (int i = 0; i < _Object::kGems; ++i) {
    const int frame = item.gems[i] == _Object::kOpenSocket ? kOpenSocketFrame : gemFrame(item.gems[i]);
    // A negative frame means there is no picture. Such an entry may be counted in the line above
    // and still draw no icon.
    if (frame >= 0) out.icon(markIcon(frame));
  }
}

void writeSoulJade(TipWriter& out, const _Object& item) {
  // Testing the first threshold here avoids an empty spacer below level 25. Level 60 draws two
  // icons, for 25 and 50. The stat lines that follow do not depend on the level.
  if (item.soulJadeLevel >= kSoulJadeMilestones[0].from)
    writeMilestones(out.spacer(), kSoulJadeMilestones, item.soulJadeLevel);
  out.color(0xFFC107FD)
      .stats(item.bonus[BonusBlock::SoulJade],
             {.format = "\nNgọc Thần Hồn %s + %u", .names = kStatNames, .lifeFirst = true});
}

void writeTiers(TipWriter& out, const _Object& item) {
  // Writes one line per stat that is not 0 in the given block, and repeats the source's name on
  // each. Attack is represented by its minimum.
  const auto lines = [&](const char* name, uint32_t color, int block) {
    for (const Stat stat : kStats)
      if (const uint32_t value = statOf(item.bonus[block], stat, Attack::Min))
        out.color(color).text(textf("\n%s tăng %s %u", name, kTierStatNames[stat], value));
  };
  // Both rows are looked up first because the two icons come before any text. A tier of 0 or past
  // the table gives null and drops both the icon and the lines.
  const Tier* stone = entryOf(kMendStones, item.mendStoneTier);
  const Tier* dragon = entryOf(kDragonDescents, item.dragonDescentTier);
  if (stone) out.spacer().icon(stone->icon);
  if (dragon) out.spacer().icon(dragon->icon);
  // Text runs in the opposite order to the icons: the dragon's lines come before the stone's.
  if (dragon) lines(dragon->name, dragon->color, BonusBlock::DragonDescent);
  if (stone) lines(stone->name, stone->color, BonusBlock::MendStone);
  if (item.shadowRebirth) lines("Chuyển sinh Bóng Tối", Red, BonusBlock::ShadowRebirth);
}

}  // namespace

// The order of the calls is the order of the sections in the tooltip. They all write to one
// TipWriter, whose colour carries over from call to call, so a section that is moved or added
// should set its own colour first.
void writeEnhancements(const Tip& tip) {
  constexpr uint32_t kHighestStarRecord = 15;
  TipWriter& out = tip.out;
  const _Object& item = tip.item;
  const bool gear = kCharacterGearKinds.contains(tip.kind);

  writeSpecialEffects(out, item);
  writeFightSoul(tip);
  writeDragonSlot(out, item);
  writeDragonPhoenix(out, item);
  if (kRefinedKinds.contains(tip.kind)) writeRefinement(tip);
  if (kAlbumKinds.contains(tip.kind)) writeAlbumGrade(out, item);
  if (gear) writeDefyHeaven(out, item);
  if (gear) writeArtifactGrade(out, item);
  // A negative frame means that the row has no look pictures. The hint is written while the
  // argument is evaluated, so it lands above them.
  if (const int frame = mountLookFrame(tip.row.id); frame >= 0)
    writeMountLookPictures(out.color(Cyan).label(kMountLookHint), frame);
  // Without the player's items there is no telling which links are active, so the whole chain is
  // left out.
  if (tip.playerItems) writeSoulChain(tip);
  // Records above 15 are shown as 15. The unary plus turns the field into a plain value that
  // std::min can compare with the constant.
  if (kStarGearKinds.contains(tip.kind) && item.maxStarsEver)
    out.color(Amber).label(
        textf("\nSố sao cao nhất lịch sử: %u sao", std::min(+item.maxStarsEver, kHighestStarRecord)));
  writeGems(out, item);
  if (gear) writeSoulJade(out, item);
  writeTiers(out, item);
}

}  // namespace owned_tips
