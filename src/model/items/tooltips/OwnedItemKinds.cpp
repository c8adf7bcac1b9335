// The sections that only one family of items has: amulets, medals, divine weapons, treasures, spirits, wings.
#include <algorithm>

#include "model/items/tooltips/OwnedItemTips.h"

using engine::textf;
using namespace TipColor;
using namespace TipPack;

namespace owned_tips {
namespace {

// The inlays left are this limit minus the inlays already made, counted for each stone on its own.
constexpr int kMaxInlays = 1000;
constexpr TipIcon kJadeIcon = markIcon(596), kStoneIcon = markIcon(598);
// The value of a Stat is added to this to find its picture, so the enum and the frames must keep
// the same order.
constexpr int kFirstStatIconFrame = 600;

// The first line of these lists follows an empty line.
constexpr StatNames raisedStatNames(const char* life) {
  // The line breaks belong to the names, so a format used with this list needs none. When stats()
  // skips a zero physical attack, the empty line goes with it.
  return {"\n\nTăng công kích vật lý", "\nTăng công kích ma pháp", "\nTăng phòng thủ vật lý",
          "\nTăng phòng thủ ma pháp", life};
}

// `made` counts the inlays used up: 30 leaves 970, and a count above 1000 shows 0 instead of a
// negative number.
void writeInlaysLeft(TipWriter& out, TipIcon icon, uint32_t color, const char* stone, int made) {
  out.spacer().icon(icon).color(color);
  out.label(textf(" %s còn số lần khảm %d lần", stone, std::max(kMaxInlays - made, 0)));
}

// Writes a line for each stat of the block that isn't zero, all under the same stone name.
void writeStoneLines(TipWriter& out, const ItemBonus& block, uint32_t color, const char* stone) {
  for (const Stat stat : kStats)
    if (const uint32_t value = statOf(block, stat))
      out.spacer().color(color).text(textf("%s tăng %s +%u", stone, statNames("sinh lực")[stat], value));
}

// Unlike writeStoneLines, this takes a separate name for each stat and puts the stat's icon before
// it. A zero stat gets neither icon nor text.
void writeStoneLinesWithIcons(TipWriter& out, const ItemBonus& block, const StatNames& names) {
  for (const Stat stat : kStats)
    if (const uint32_t value = statOf(block, stat))
      out.spacer()
          .icon(markIcon(kFirstStatIconFrame + stat))
          .color(Purple)
          .text(textf(" %s +%u", names[stat], value));
}

// The caller tests `made` first, because a 0 here would still write the section, with 1000 inlays
// left.
void writeAmuletStone(TipWriter& out, const char* stone, int made, uint32_t countColor,
                      const ItemBonus& block, uint32_t valueColor) {
  writeInlaysLeft(out, kStoneIcon, countColor, stone, made);
  out.color(Purple).label(textf("\nThuộc tính cường hóa %s:", stone));
  writeStoneLines(out, block, valueColor, stone);
}

// Each section depends only on its own inlay count, so an amulet can show several of them. Glory
// gets just the count here, because writeAmulet has already written its values.
void writeAmuletInlays(TipWriter& out, const _Object& item) {
  constexpr uint32_t kStoneYellow = 0xFFEEE822;
  if (item.gloryValue) writeInlaysLeft(out, kStoneIcon, Purple, "Đá Huy hoàng", item.gloryValue);
  if (item.beastStoneInlaysMade) {
    writeInlaysLeft(out, kJadeIcon, Purple, "Đá Thần Thú", item.beastStoneInlaysMade);
    out.color(Amber).label("\nThuộc tính Đá Thần Thú:");
    // This stone has a different name for each stat, so it can't go through writeAmuletStone,
    // which repeats one name on every line.
    writeStoneLinesWithIcons(out, item.bonus[BonusBlock::BeastStone],
                             {"Đá Bạch Hổ tăng công kích vật lý", "Đá Thanh Long tăng công kích ma pháp",
                              "Đá Huyền Vũ tăng phòng thủ vật lý", "Đá Chu Tước tăng phòng thủ ma pháp",
                              "Đá Kỳ Lân tăng sinh lực"});
  }
  if (item.obsidianInlaysMade) {
    out.label("\n\n").color(Amber).label("\nĐá Hắc Diệu:").label("cấp 10");
    writeAmuletStone(out, "Đá Hắc Diệu", item.obsidianInlaysMade, Red, item.bonus[BonusBlock::Obsidian],
                     kStoneYellow);
  }
  if (item.shenfuInlaysMade) {
    out.spacer().color(Amber).label("\nThần Phủ Huyên Hoa:").label("cấp 10");
    out.label("\nThần Phủ Huyên Hoa:").label("100/100");
    writeAmuletStone(out, "Đá Thần Phủ", item.shenfuInlaysMade, Red, item.bonus[BonusBlock::Shenfu],
                     0xFF21E2D9);
    // The life value of the block also decides whether the row of four pictures is shown.
    if (item.bonus[BonusBlock::Shenfu].hp) {
      out.spacer();
      for (const int frame : {9, 19, 29, 39}) out.icon({Interfaces3, 119, frame});
    }
  }
  if (item.goldStoneInlaysMade)
    writeAmuletStone(out, "Đá Tinh Kim", item.goldStoneInlaysMade, 0xFF28F621,
                     item.bonus[BonusBlock::GoldStone], kStoneYellow);
}

// The grade is the distance from the first medal id: 3828 gives 2, "Hoàng", and the next grade is
// "Lục". With a medalLevel of 40, the text asks for 60 more; at exactly 100 that line is left out.
void writeMedalGrade(TipWriter& out, const _Object& item) {
  constexpr uint32_t kFirstMedalId = 3826;
  constexpr int kLevelsPerGrade = 100;
  constexpr const char* kGrades[] = {"Trắng", "Lam", "Hoàng", "Lục", "Tím", "Tím hoàn mỹ"};
  const uint32_t grade = item.baseId - kFirstMedalId;
  out.number("\nTăng bạo kích %u%%", item.heavyHitRate);
  // Stops at the last grade, which has no next one, so `grade + 1` stays inside the table. An id
  // below the first medal wraps to a huge unsigned number and stops here too.
  if (grade >= std::size(kGrades) - 1) return;
  out.color(White).label(textf("\n\nPhẩm chất huân chương hiện tại: %s", kGrades[grade]));
  if (item.medalLevel != kLevelsPerGrade)
    out.text(textf("\nCấp cần thiết để thăng lên phẩm chất %s: %d ", kGrades[grade + 1],
                   kLevelsPerGrade - item.medalLevel));
  out.spacer();
}

void writeDivineBonus(const Tip& tip) {
  // Indexed by the distance from FirstDivineWeapon without a check, so the kinds in both divine
  // sets must lie within these five places. A new kind needs its frame here.
  constexpr int kFrames[] = {101, 102, 110, 121, 122};
  tip.out.spacer()
      .icon({Interfaces2, 500, kFrames[tip.kind - ItemKind::FirstDivineWeapon]})
      .spacer()
      .color(Blue);
  tip.out.label(kDivineWeaponKinds.contains(tip.kind) ? "Cộng thêm theo cấp tinh luyện:"
                                                      : "Cộng thêm theo cấp nuôi dưỡng Thần Thú:");
  // Divine weapons and beasts keep these values in the same block as medals; the kind of the item
  // tells which meaning applies.
  tip.out.color(Green).stats(tip.item.bonus[BonusBlock::Medal],
                             {"%s +%u", raisedStatNames("\nTăng giới hạn sinh lực"), Attack::Min});
  tip.out.spacer();
}

// Items that are enhanced with a material on one of the assistant pages.
struct Enhanceable {
  IdSet kinds;
  // An index into the item's `bonus`. Families may share a block, since an item has one kind and
  // so uses it for one purpose.
  int block;
  const char *name, *material, *page;
  StatNames stats;
};
constexpr StatNames kShortStatNames{"công vật lý", "công ma pháp", "phòng thủ vật lý", "phòng thủ ma pháp",
                                    "sinh lực"};
// writeKindBonuses searches this table by kind, so a new family needs only a new row. The sets
// must not overlap, or an item would get the whole section twice.
constexpr Enhanceable kEnhanceables[] = {
    {{ItemKind::Treasure}, BonusBlock::Treasure, "Pháp Bảo", "Ngọc Trúc Giản", "Pháp Bảo", kShortStatNames},
    {{{ItemKind::FirstTalismanStone, ItemKind::LastTalismanStone}},
     BonusBlock::Treasure,
     "Phù Thạch",
     "Tử Kim Sa",
     "Pháp Bảo",
     kShortStatNames},
    {{{ItemKind::FirstSpiritStone, ItemKind::LastSpiritStone}},
     BonusBlock::Treasure,
     "Linh Thạch",
     "Tử Kim Sa",
     "Pháp Bảo",
     statNames("sinh mệnh")},
    {{ItemKind::Spirit},
     BonusBlock::Spirit,
     "Nguyên Thần",
     "Thiên Địa Nguyên Linh",
     "Nguyên Thần",
     statNames("sinh mệnh")},
    {{{ItemKind::FirstSpiritGear, ItemKind::LastSpiritGear}},
     BonusBlock::Spirit,
     "Trang Bị Nguyên Thần",
     "Nước Mắt Nữ Oa",
     "Nguyên Thần",
     statNames("sinh mệnh")},
    {kZodiacKinds, BonusBlock::Zodiac, "Thập Nhị Tinh Tú", "Đá Tinh Tú", "Trang Bị", statNames("sinh mệnh")},
};

// Called only when jade inlays were made. The values come from a block of their own, apart from
// the Spirit block that writeEnhanceable shows.
void writeSpiritJade(const Tip& tip) {
  writeInlaysLeft(tip.out, kJadeIcon, Purple, "Ngọc Nguyên Thần", tip.item.spiritJadeInlaysMade);
  tip.out.color(Amber).label(tip.kind == ItemKind::Spirit ? "\nThuộc tính Ngọc Nguyên Thần:"
                                                          : "\nThuộc tính Ngọc:");
  writeStoneLinesWithIcons(tip.out, tip.item.bonus[BonusBlock::SpiritJade],
                           {"Ngọc công kích (công kích vật lý)", "Ngọc công kích (công kích ma pháp)",
                            "Ngọc phòng thủ (phòng thủ vật lý)", "Ngọc phòng thủ (phòng thủ ma pháp)",
                            "Ngọc sinh mệnh (giới hạn sinh mệnh)"});
}

// Shows the stats in two parts: the item's own values first, then those that enhancement added,
// read from the family's block. The family supplies the words, while the kind alone decides about
// the jade lines and the zodiac picture.
void writeEnhanceable(const Tip& tip, const Enhanceable& family) {
  // One frame for each zodiac kind, in the order of the kinds: the first gets frame 13, the third
  // frame 4.
  constexpr int kZodiacFrames[] = {13, 9, 4, 8, 5, 10, 2, 1, 6, 11, 12, 3};
  TipWriter& out = tip.out;
  const char* life = kTreasureKinds.contains(tip.kind) ? "Giới hạn sinh lực" : "Giới hạn sinh mệnh";
  // Zeros are shown here and in the loop below, so both parts list the same five stats even for an
  // item that was never enhanced.
  out.color(Green).stats(baseStatsOf(tip.item),
                         {.format = "\n%s cơ bản +%u", .names = capitalStatNames(life), .showsZero = true});
  out.color(Red).label(textf("\n\nMô tả %s", family.name));
  out.color(Green).label(
      textf("\n%s có thể dùng \"%s\" để cường hóa trong trang Trợ Lý %s, cấp càng cao thuộc tính cộng thêm "
            "càng mạnh!",
            family.name, family.material, family.page));
  out.color(Red).label(textf("\n\nThuộc tính cường hóa %s", family.name)).color(0xFFFF8000);
  for (const Stat stat : kStats)
    out.text(textf("\n%s cường hóa %s +%u", family.name, family.stats[stat],
                   statOf(tip.item.bonus[family.block], stat)));

  if (kSpiritKinds.contains(tip.kind) && tip.item.spiritJadeInlaysMade) writeSpiritJade(tip);
  if (kZodiacKinds.contains(tip.kind))
    out.spacer().icon({Interfaces3, 101, kZodiacFrames[tip.kind - ItemKind::FirstZodiac]});
  out.spacer();
}

// Wings read the same block as Frost items, but show zero values too.
void writeWings(TipWriter& out, const ItemBonus& block) {
  out.color(White).label("\nThuộc tính thưởng").color(Blue);
  out.stats(block, {.format = "\nTăng %s +%u",
                    .names = statNames("sinh lực cơ bản"),
                    .attack = Attack::Min,
                    .showsZero = true});
  out.color(Magenta).label("\n\nTrạng thái mở cánh hiện tại: Tắt").spacer();
}

void writeFrost(TipWriter& out, const ItemBonus& block) {
  out.spacer().icon({Icons, 1, 1652}).color(Green).label("\nCộng thêm theo cấp nâng Hàn Băng");
  out.color(Blue).stats(block, {"%s +%u", raisedStatNames("\nTăng sinh lực"), Attack::Min});
  out.spacer().color(Magenta).label("\n\nNgoại hình vũ khí Kỳ Lân Hàn Băng: Tắt");
}

}  // namespace

void writeAmulet(const Tip& tip) {
  TipWriter& out = tip.out;
  const _Object& item = tip.item;
  // Attack is shown by its upper value alone. numbers() leaves out the lines whose value is 0.
  out.numbers({{Blue, "\nHộ Thân Phù tăng Vật Công +%u", item.pAtkMax},
               {Blue, "\nHộ Thân Phù tăng Ma Công +%u", item.mAtkMax},
               {Blue, "\nHộ Thân Phù tăng Vật Phòng +%u", item.pDef},
               {Blue, "\nHộ Thân Phù tăng Ma Phòng +%u", item.mDef}});
  writeAttributePoints(tip, "\n\n%s + %u");
  // One value serves twice: 57 gives 57 / 10 = 5 points in this line and 943 inlays left in
  // writeAmuletInlays. Below 10 the division gives 0, so number() writes no line, but the heading
  // still follows.
  if (item.gloryValue) {
    out.color(Purple)
        .number("\nLinh tính + %u", item.gloryValue / 10)
        .color(Amber)
        .label("\nThuộc tính Huy hoàng:");
    writeStoneLines(out, item.bonus[BonusBlock::Glory], Purple, "Huy hoàng");
  }
  // A life value turns on the whole reward section, including the lines with fixed text.
  if (item.hp) {
    out.color(White).label("\nThuộc tính thưởng").color(Blue);
    out.label("\n1% Bỏ qua phòng thủ đối phương").label("\n5% Tăng sát thương");
    out.label("\nGiới hạn sinh lực tối đa tăng").number(" %u", item.hp);
    out.color(White).label("\nChức năng bổ sung").color(Blue);
    out.label("\nTự động sử dụng HP  Bật").label("\nTự động sử dụng Mana  Bật");
  }
  writeAmuletInlays(out, item);
}

// The three steps are independent: single kinds go through the switch, sets of kinds through the
// tests after it. A kind found in none of them adds nothing.
void writeKindBonuses(const Tip& tip) {
  const auto raise = [&](int block) {
    tip.out.color(Green).stats(tip.item.bonus[block],
                               {"%s %u", raisedStatNames("\nTăng giới hạn sinh lực"), Attack::Min});
  };
  switch (tip.kind) {
    case ItemKind::ImperialSword: raise(BonusBlock::ImperialSword); break;
    case ItemKind::DragonRobe: raise(BonusBlock::DragonRobe); break;
    case ItemKind::Medal:
      raise(BonusBlock::Medal);
      writeMedalGrade(tip.out, tip.item);
      break;
    case ItemKind::Wings: writeWings(tip.out, tip.item.bonus[BonusBlock::Frost]); break;
    case ItemKind::Frost: writeFrost(tip.out, tip.item.bonus[BonusBlock::Frost]); break;
    default: break;
  }
  if (kDivineWeaponKinds.contains(tip.kind) || kDivineBeastKinds.contains(tip.kind)) writeDivineBonus(tip);
  for (const Enhanceable& family : kEnhanceables)
    if (family.kinds.contains(tip.kind)) writeEnhanceable(tip, family);
}

}  // namespace owned_tips
