// The attack, defense, life, rate and status lines of an owned item.
#include <algorithm>

#include "model/items/ItemUtil.h"
#include "model/items/MoneyText.h"
#include "model/items/tooltips/OwnedItemTips.h"

using engine::textf;
using namespace TipColor;

namespace owned_tips {
namespace {

// These kinds show their values in a section of their own.
constexpr IdSet kOwnManaKinds = IdSet{ItemKind::Amulet, ItemKind::HorseCard} | kAlbumKinds;
// The attack, defense and plain life lines skip this wider set, while the mana line skips the
// narrower one above. Treasure, spirit and zodiac kinds can therefore still get a mana line from
// this code.
constexpr IdSet kOwnValueKinds = kOwnManaKinds | kTreasureKinds | kSpiritKinds | kZodiacKinds;
constexpr IdSet kMonsterCardIds{{50019, 50028}, {50119, 50128}};

// In the order shown, with the index in `resist` and `inflict`.
constexpr struct {
  int index;
  const char* name;
} kStates[] = {{0, "Trúng Độc"}, {6, "Băng Đóng"}, {7, "Hóa Thạch"},   {8, "Mù Lòa"},
               {5, "Hỗn Loạn"},  {1, "Tê Liệt"},   {2, "Choáng Váng"}, {3, "Hồi Phục Pháp Thuật"},
               {4, "Hồi Máu"},   {9, "Định Thân"}, {10, "Giảm Tốc"},   {11, "Mê Hoặc"}};

// Written in order, each piece in its own color. A piece without a leading "\n" continues the line
// of its label. The numbers are fixed text and do not depend on the card's own values.
constexpr struct {
  uint32_t color;
  const char* label;
} kMonsterCardText[] = {
    {White, "\nGiới tính:"},
    {Pink, " Nam"},
    {White, "\nCấp độ:"},
    {Pink, " 150"},
    {White, "\nChỉ số mị lực:"},
    {Pink, " 100"},
    {White, "\n\nThuộc tính hợp thành:"},
    {White, "\nTư chất công kích vật lý:"},
    {Green, " 500"},
    {White, "\nTư chất công kích ma pháp:"},
    {Green, " 500"},
    {White, "\nTư chất phòng thủ vật lý:"},
    {Green, " 300"},
    {White, "\nTư chất phòng thủ ma pháp:"},
    {Green, " 300"},
    {White, "\nTư chất sinh lực:"},
    {Green, " 2000"},
    {Red, "\n\nNhắc nhở:"},
    {Green,
     "\nThu thập đủ 10 đồ giám có thể kích hoạt hệ thống bộ đồ giám, đồ giám có thể dùng Hồn Thạch Quái Vật "
     "để cường hóa!"},
    {Green, "\n"},
};

// A base value, blue if it is above the table's, followed by what enhancements add to it.
void writeBaseValue(const Tip& tip, Stat stat, const char* name, const std::string& value, bool aboveRow) {
  const auto bonus = [&](int block, Attack attack) { return statOf(tip.item.bonus[block], stat, attack); };
  tip.out.field(name, aboveRow ? Blue : White, value);
  // Purple and green exclude each other: a nonzero purple amount hides the green one. Both are
  // read from the Min side of their blocks, whereas the dragon percentages below are read from
  // Max.
  if (const uint32_t purple = bonus(BonusBlock::Purple, Attack::Min))
    tip.out.color(Purple).number(" + %u", purple);
  else
    tip.out.color(Green).number(" + %u", bonus(BonusBlock::Green, Attack::Min));
  // The star percentage counts only on top of a slot percentage. A slot of 10 and a star of 5
  // apply 15 percent to the item's base value; a star without a slot prints nothing.
  if (const uint32_t slotPercent = bonus(BonusBlock::DragonSlot, Attack::Max)) {
    const uint32_t percent = slotPercent + bonus(BonusBlock::DragonStar, Attack::Max);
    tip.out.color(Orange).number(" + %u", percentOf(statOf(baseStatsOf(tip.item), stat), percent));
  }
}

void writeAttackAndDefense(const Tip& tip) {
  const _Object& item = tip.item;
  const _ObjectBase& row = tip.row;
  if (kOwnValueKinds.contains(tip.kind)) return;
  const struct {
    Stat stat;
    const char *percentName, *name;
    uint32_t least, most, rowLeast, rowMost;
  } attacks[] = {{PhysicalAttack, "\nTăng công kích vật lý ", "\nCông kích vật lý ", item.pAtkMin,
                  item.pAtkMax, row.physAttackMin, row.physAttackMax},
                 {MagicAttack, "\nTăng công kích ma pháp ", "\nCông kích ma pháp ", item.mAtkMin,
                  item.mAtkMax, row.magicAttackMin, row.magicAttackMax}};
  for (const auto& attack : attacks) {
    // An owned item needs just one nonzero bound to get its attack line.
    if (kNoAttackKinds.contains(tip.kind) || (!attack.least && !attack.most)) continue;
    // Percentage kinds show the maximum without bonuses. For the others either bound above the
    // table's is enough for blue: 12 - 20 against a row of 10 - 20 counts as raised.
    if (kPercentKinds.contains(tip.kind))
      tip.out.field(attack.percentName, Blue, "").number("%u%%", attack.most);
    else
      writeBaseValue(tip, attack.stat, attack.name, textf("%u - %u", attack.least, attack.most),
                     attack.most > attack.rowMost || attack.least > attack.rowLeast);
  }
  if (item.pDef)
    writeBaseValue(tip, PhysicalDefense, "\nPhòng thủ vật lý ", std::to_string(item.pDef),
                   item.pDef > row.physDefence);
  if (item.mDef)
    writeBaseValue(tip, MagicDefense, "\nPhòng thủ ma pháp ", std::to_string(item.mDef),
                   item.mDef > row.magicDefence);
}

void writeRates(const Tip& tip) {
  const _Object& item = tip.item;
  tip.out.numbers({{Blue, "\nTốc độ tấn công %u", item.attackSpeed},
                   {Blue, "\nTốc độ di chuyển %u", item.moveSpeed},
                   {White, "\nTỷ lệ chính xác %u%%", item.hitRate},
                   {White, "\nTỷ lệ né tránh %u%%", item.dodgeRate}});
  // Potions of the life types hide this line, and a potion of type 10 hides the mana line below;
  // other items pass both tests.
  if (!tip.isPotionOfType(kLifePotionTypes))
    tip.out.color(Blue).number("\nHồi phục sinh lực %u", item.hpRegen);
  if (!tip.isPotionOfType({10})) tip.out.color(Blue).number("\nHồi phục pháp thuật %u", item.mpRegen);
}

void writeLifeAndMana(const Tip& tip) {
  const _Object& item = tip.item;
  const bool percent = kPercentKinds.contains(tip.kind);
  if (item.hp && !tip.isPotionOfType(kLifePotionTypes)) {
    // Percentage kinds can print two life lines, the flat amount and then the percentage. Both
    // depend on a nonzero hp, so a flat amount alone stays hidden.
    if (percent) {
      if (item.hpFlat) tip.out.field("\nTăng sinh lực", Blue, textf(" %u", item.hpFlat));
      tip.out.field("\nTăng sinh lực", Blue, textf(" %u%%", item.hp));
    } else if (!kOwnValueKinds.contains(tip.kind)) {
      writeBaseValue(tip, Life, "\nTăng sinh lực", textf(" %u", item.hp), item.hp > tip.row.addLife);
    }
  }
  // Unlike life, mana is not compared with the table row and carries no enhancement amounts, so it
  // stays blue.
  if (item.mp && !tip.isPotionOfType(kManaPotionTypes) && !kOwnManaKinds.contains(tip.kind))
    tip.out.field("\nTăng pháp thuật", Blue, "").number(percent ? " %u%%" : " %u", item.mp);
}

// Horse and album cards raise the player's values by a percentage.
struct CardStyle {
  // Selects the entry of the item's `bonus` that supplies the orange extras.
  int block;
  uint32_t valueColor;
  // The name replaces the usual word for life, and the format is used for the extra amount of life
  // alone.
  const char *lifeName, *lifeExtra;
};

void writeCardValues(const Tip& tip, const CardStyle& style) {
  const ItemBonus values = baseStatsOf(tip.item);
  // Without any base value the whole section is dropped, even if the bonus block holds something.
  if (std::ranges::none_of(kStats, [&](Stat stat) { return statOf(values, stat) != 0; })) return;
  for (const Stat stat : kStats) {
    if (const uint32_t value = statOf(values, stat))
      tip.out.field(textf("\nTăng %s", statNames(style.lifeName)[stat]), style.valueColor,
                    textf(" +%u%%", value));
    // The bonus is stored in hundredths and loses its fraction here: 250 gives 2 and prints as "(
    // +2.00 )", since the zeros are part of the format.
    const uint32_t extra = statOf(tip.item.bonus[style.block], stat) / 100;
    tip.out.color(Orange).number(stat == Life ? style.lifeExtra : "  ( +%u.00 )", extra);
  }
}

// The monster card test is by item id and is reached only by kinds other than the horse card. The
// album test stands apart from that chain.
void writeCards(const Tip& tip) {
  if (tip.kind == ItemKind::HorseCard) {
    writeCardValues(tip, {BonusBlock::Refine, Blue, "giới hạn sinh lực", "  ( +%u.00 )"});
    if (tip.item.hp)
      tip.out.color(Red)
          .label("\nGiới thiệu Thẻ Ngựa")
          .color(Green)
          .label(
              "\nThẻ Ngựa Huyền Lân có thể sử dụng Tinh Phách Huyền Lân để nâng cấp trong mục tinh luyện "
              "trang bị, cấp càng cao thì thuộc tính cộng thêm càng mạnh!");
  } else if (kMonsterCardIds.contains(tip.row.id)) {
    for (const auto& piece : kMonsterCardText) tip.out.color(piece.color).label(piece.label);
  }
  if (kAlbumKinds.contains(tip.kind))
    writeCardValues(tip, {BonusBlock::Album, Pink, "sinh lực", " ( +%u.00 )"});
}

void writePercentages(const Tip& tip) {
  // A potion of type 1 hides both attack percentages and one of type 2 both defense percentages,
  // while the other pair stays visible.
  constexpr uint32_t kAttackPotion = 1, kDefensePotion = 2;
  const _Object& item = tip.item;
  const struct {
    const char* format;
    uint32_t value, hiddenInPotion;
  } lines[] = {{"\nTăng công kích vật lý %u%%", item.pAtkPct, kAttackPotion},
               {"\nTăng công kích ma pháp %u%%", item.mAtkPct, kAttackPotion},
               {"\nTăng phòng thủ vật lý %u%%", item.pDefPct, kDefensePotion},
               {"\nTăng phòng thủ ma pháp %u%%", item.mDefPct, kDefensePotion}};
  for (const auto& line : lines) {
    if (!line.value || tip.isPotionOfType({line.hiddenInPotion})) continue;
    // Horse gear adds its remark to the same line, because the label has no leading "\n".
    if (kHorseGearKinds.contains(tip.kind))
      tip.out.color(Green).number(line.format, line.value).label(" x2 sức mạnh của ngựa");
    else
      tip.out.color(Blue).number(line.format, line.value);
  }
  // A rate of exactly 1 prints as a single blue text; a higher one splits the line so that the
  // number stands out in purple.
  if (item.heavyHitRate == 1)
    tip.out.color(Blue).number("\nTăng tỷ lệ xuất hiện trọng kích %u%%", item.heavyHitRate);
  else if (item.heavyHitRate)
    tip.out.color(Blue)
        .label("\nTăng tỷ lệ xuất hiện trọng kích")
        .color(Purple)
        .number(" %u%%", item.heavyHitRate);
}

// Repeats the display name above the icon. The background is added only when some of the time is
// used up, and it has to come before the icon. The remaining time counts minutes, so 90 reads "1
// giờ 30 phút".
void writeFashion(const Tip& tip) {
  tip.out.label("\n\n").color(Purple).text(BuildDisplayName(tip.item));
  if (tip.item.dur < tip.item.maxDur) tip.out.background({TipPack::Interfaces1, 9, 8});
  tip.out.spacer().icon({c_szItemGrpPack, 0, static_cast<int>(tip.row.iconFrame)});
  if (tip.item.maxDur || tip.item.dur)  // else it has no end
    tip.out.field("\nThời gian duy trì ", Blue, Minute2DayHourMinute(tip.item.dur));
}

void writeStateChances(const Tip& tip) {
  tip.out.color(Blue);
  for (const auto& state : kStates) {
    // A reduction is capped for display, so a stored 150 reads 100%. The chance to inflict is
    // printed as stored. A state that has both shows the reduction first.
    if (const int chance = tip.item.resist[state.index])
      tip.out.text(textf("\nGiảm tỷ lệ %s %d%%", state.name, std::min(chance, 100)));
    if (const int chance = tip.item.inflict[state.index])
      tip.out.text(textf("\nTăng %d%% tỷ lệ %s", chance, state.name));
  }
}

}  // namespace

// Adds the two attribute arrays, so 3 and 4 show as +7, and skips sums of zero. `format` must take
// the name as %s first and the points as %u second, because it goes straight to textf.
void writeAttributePoints(const Tip& tip, const char* format) {
  constexpr const char* kNames[_Object::kAttributes] = {"Sức mạnh", "Trí lực", "Nhanh nhẹn", "Tinh thần",
                                                        "Thể chất"};
  tip.out.color(Blue);
  for (int i = 0; i < _Object::kAttributes; ++i)
    if (const uint32_t points = tip.item.attrs[i] + tip.item.attrs2[i])
      tip.out.text(textf(format, kNames[i], points));
}

// Runs the sections in screen order. Fashion and amulet are chosen here by kind, while the other
// sections decide for themselves what to leave out. For an amulet, writeAmulet takes the place of
// the plain attribute lines.
void writeAttributes(const Tip& tip) {
  writeAttackAndDefense(tip);
  writeRates(tip);
  writeLifeAndMana(tip);
  writeCards(tip);
  writePercentages(tip);
  if (kFashionKinds.contains(tip.kind)) writeFashion(tip);
  writeStateChances(tip);
  if (tip.kind == ItemKind::Amulet)
    writeAmulet(tip);
  else
    writeAttributePoints(tip, "\n%s +%u");
}

}  // namespace owned_tips
