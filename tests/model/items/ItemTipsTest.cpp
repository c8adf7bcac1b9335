/*
 * Checks the text, icons and colours of tooltips. A test changes the shared item and its table
 * row, then lines, shows or colorOf builds the tooltip anew and looks at the result; linesOf turns
 * its cells into plain strings that can be compared. The worn items and the player's level matter
 * only to soul chains and requirements. The last test swaps chosen values for random bytes and
 * checks only how large a tooltip can grow.
 */
#include "model/items/tooltips/ItemTips.h"

#include <gtest/gtest.h>

#include <random>

#include "SampleItems.h"
#include "engine/base/Text.h"

namespace {

using Lines = std::vector<std::string>;

// The cells of each line, joined by "|". An icon reads "<group/frame>".
Lines linesOf(const CToolTips& tips) {
  Lines lines;
  for (const auto& line : tips.lines) {
    std::string& text = lines.emplace_back();
    for (const auto& cell : line.cells) {
      // The bar is written only after some text, so an empty first cell leaves no trace in the
      // result.
      if (!text.empty()) text += "|";
      if (const auto* icon = dynamic_cast<const MockTipAnimCell*>(cell.get()))
        text += engine::textf("<%d/%d>", icon->location.effectiveGroup(), icon->location.effectiveFrame());
      else
        text += cell->GetText();
    }
  }
  return lines;
}

// The cell is written once before the counting starts, so the result holds at least one even for
// zero times.
std::string repeated(const std::string& cell, int times) {
  std::string cells = cell;
  while (--times > 0) cells += "|" + cell;
  return cells;
}

class ItemTips : public testing::Test {
 protected:
  ~ItemTips() override { ZELTableManager::destroyInstance(); }

  // The same tips object is filled again on each call, so the tests rely on the builder to clear
  // what an earlier call left.
  Lines lines(unsigned flags = 0) {
    return linesOf(*UpdateMyObjectToolTips(item, &row, tips, flags, &items, playerLevel));
  }
  // The line has to appear exactly once, so a doubled line fails as well. A failure prints the
  // whole tooltip.
  testing::AssertionResult shows(const std::string& line, unsigned flags = 0) {
    const Lines all = lines(flags);
    return testing::AssertionResult(std::ranges::count(all, line) == 1) << testing::PrintToString(all);
  }
  // Builds the tooltip first so that changes just made to the item count, then gives the colour of
  // the first cell with this text, or 0 if there is none.
  uint32_t colorOf(std::string_view text) {
    lines();
    for (const auto& line : tips.lines)
      for (const auto& cell : line.cells)
        if (cell->GetText() && cell->GetText() == text)
          return static_cast<const MockTipTextCell&>(*cell).colour;
    return 0;
  }

  // This refers to the row inside the table, so a change here is also seen by lookups through
  // baseId. Tests add more rows while using it, so the table must not move its rows.
  _ObjectBase& row = addItemRow(1, ItemKind::Sword, "Kiếm");
  _Object item = sampleItem(5, 1);
  ItemStore items;
  unsigned playerLevel = 0;
  CToolTips tips;
};

TEST(CToolTips, LineFeedsStartLines) {
  CToolTips tips;
  tips.AddText("\n\nX");
  tips.AddText("Y\n");
  tips.AddAnimation(nullptr, true);
  // The second text continues the line of the first. Its line feed opens an empty line, and the
  // null animation adds no icon but still ends that line.
  EXPECT_EQ(linesOf(tips), (Lines{"", "", "X|Y", "", ""}));
}

TEST_F(ItemTips, AWeaponListsItsSectionsInOrder) {
  row.equipSlot = EquipCell::RightHand;
  row.physAttackMin = 8;
  row.physAttackMax = 150;
  // The percent signs here and in the maker's name must come out unchanged, which shows that such
  // texts are not used as formats.
  row.description.set("100%s thép");
  item.upgradeLevel = 2;
  item.soulElement = 4;
  item.maker.set("Lạc%d");
  item.locked = 1;
  item.needLevel = 30;
  // 12 is shown as 9, the highest number that the line can name.
  item.needRebirth = 12;
  // Durability is shown in units of 50, rounded up: 1 gives 1 and 1000 gives 20.
  item.dur = 1;
  item.maxDur = 1000;
  item.pAtkMin = 10;
  item.pAtkMax = 150;
  item.bonus[BonusBlock::Green].pAtkMin = 4;
  // The two dragon bonuses are percentages that add up: 30 + 20 = 50, and half of the attack of
  // 150 gives the + 75. The green bonus of 4 is a plain number in its own cell.
  item.bonus[BonusBlock::DragonSlot].pAtkMax = 30;
  item.bonus[BonusBlock::DragonStar].pAtkMax = 20;
  // The same 250 is capped at 100% as a resistance but shown in full as a chance to inflict.
  item.resist[6] = item.inflict[6] = 250;
  // Both sets of attributes are summed into one line, 3 + 4 = 7.
  item.attrs[2] = 3;
  item.attrs2[2] = 4;
  // The record is limited to 15 stars when shown.
  item.maxStarsEver = 20;
  item.gems[0] = 748;
  // An open socket counts as well as a filled one, so the heading says 2.
  item.gems[2] = _Object::kOpenSocket;
  item.mendStoneTier = 2;
  item.bonus[BonusBlock::MendStone].hp = 9;
  EXPECT_EQ(lines(), (Lines{"Kiếm|[Hỏa]",
                            "★★",
                            "Lạc%d chế tạo",
                            "Đã khóa ",
                            "Loại hình trang bị:  |Kiếm ",
                            "Vị trí trang bị:  |Tay phải ",
                            "Yêu cầu cấp độ: 30",
                            "Yêu cầu chuyển sinh: Lần 9 ",
                            "Độ bền:  |1/20",
                            "Công kích vật lý  |10 - 150| + 4| + 75",
                            "Giảm tỷ lệ Băng Đóng 100%",
                            "Tăng 250% tỷ lệ Băng Đóng",
                            "Nhanh nhẹn +7",
                            "Long Tào Long Tinh tăng thuộc tính trang bị 50%(cộng thêm Long Tào 30%)",
                            "Số sao cao nhất lịch sử: 15 sao ",
                            "Có khảm 2",
                            " |<4/606>|<4/605>",
                            " |<4/201>",
                            "Linh Thạch Bổ Thiên tăng sinh mệnh tối đa 9",
                            "Áp dụng cho kỹ năng hệ võ thuật ",
                            "100%s thép"}));
  EXPECT_EQ(colorOf("Yêu cầu cấp độ: 30"), 0xFFFF001E);
  // Reaching the required level exactly is enough to turn the line from red to green.
  playerLevel = 30;
  EXPECT_EQ(colorOf("Yêu cầu cấp độ: 30"), 0xFF00FF00);
  EXPECT_EQ(colorOf("10 - 150"), 0xFF0056EA);
  // The attack is coloured only while it differs from the row's 8 to 150; now it is the same and
  // turns white.
  item.pAtkMin = 8;
  EXPECT_EQ(colorOf("8 - 150"), 0xFFFFFFFF);
  // Half of 1 rounds down to nothing, so the dragon bonus loses its cell. A maximum below the
  // minimum is printed as it stands.
  item.pAtkMax = 1;
  EXPECT_TRUE(shows("Công kích vật lý  |8 - 1| + 4"));
}

TEST_F(ItemTips, PurpleGearShowsDragonStarsAndGradeIcons) {
  item.kindFlags = ItemQuality::Purple;
  item.upgradeLevel = 8;
  // Of the 8 stars, 5 appear as grade icons and the remaining 3 as text.
  item.starGrade = 5;
  item.dragonStarLevel = 2;
  Lines header = lines();
  header.resize(4);
  EXPECT_EQ(header,
            (Lines{"<3/2501>", " |<4/71>|Kiếm|<1/7>", repeated("<32/32>", 2) + "|" + repeated("<32/33>", 3),
                   repeated("<4/501>", 5) + "|★★★"}));
  EXPECT_EQ(colorOf("★★★"), 0xFFFFFF00);
  EXPECT_EQ(colorOf("Kiếm"), 0xFFB800ED);

  // Two of five lit leave three unlit, but six would leave -1, so no unlit icon may follow. With 3
  // stars the five grade icons remain, in another frame.
  item.dragonStarLevel = 6;  // more than there are
  item.upgradeLevel = 3;
  EXPECT_TRUE(shows(repeated("<32/32>", 6)));
  EXPECT_TRUE(shows(repeated("<4/500>", 5)));
}

TEST_F(ItemTips, ColoredGearShowsEachNumberOfStars) {
  item.kindFlags = ItemQuality::Holy;
  // Ten stars are the last number written as text; from eleven on they become icons.
  for (const auto& [stars, line] :
       std::map<int, std::string>{{10, " |★★★★★★★★★★"}, {11, repeated("<4/50>", 11)}}) {
    item.upgradeLevel = static_cast<uint8_t>(stars);
    EXPECT_TRUE(shows(line));
  }
}

TEST_F(ItemTips, MoreThanTenStarsAreShownWhole) {
  item.upgradeLevel = 13;
  EXPECT_TRUE(shows(repeated("<4/80>", 13)));
  row.kind = ItemKind::Potion;
  EXPECT_TRUE(shows("★★★★★★★★★★★★★"));

  row.kind = ItemKind::Material;
  // The name now comes from the row found through baseId and not from the row passed in, which is
  // still called "Kiếm". The level word is one above the stars, so 13 gives 14.
  item.baseId = 507;
  addItemRow(507, ItemKind::Material, "Gỗ");
  EXPECT_TRUE(shows("Gỗ| Cấp 14"));
  item.upgradeLevel = 15;
  EXPECT_TRUE(shows(" |Gỗ")) << "there is no word for this level";
}

TEST_F(ItemTips, KindsWithLevelsNameTheirGrade) {
  const struct {
    uint32_t kind;
    int level;
    std::string line;
  } cases[] = {
      {ItemKind::Wings, 200, "Cấp tinh luyện: 200 cấp "},
      {ItemKind::Wings, 401, "Phẩm chất cánh hiện tại: Bậc 3"},
      {ItemKind::Wings, 401, "Cấp tinh luyện: 1 cấp "},
      {ItemKind::FirstAlbumCard, 100, "Phổ thông-|Kiếm"},
      {ItemKind::FirstAlbumCard, 601, "Hiếm-|Kiếm"},
      {ItemKind::FirstAlbumCard, 251, "<375/601>|<375/603>|<375/605>|<375/607>|<375/609>|<4/503>"},
      {ItemKind::FirstAlbumCard, 251, "Phẩm chất đồ giám hiện tại: | Vàng "},
      {ItemKind::Frost, 99, " |" + repeated("<10/5>", 9)},
      {ItemKind::FirstDivineWeapon, 21, "Phẩm chất thần binh hiện tại: Bậc 3"},
      {ItemKind::LastDivineBeast, 45, "Hiếm Thế-|Kiếm| Tứ phẩm +5"},
      {ItemKind::Treasure, 7, "Pháp bảo-|Kiếm|[7 cấp]"},
      {ItemKind::Treasure, 7, "Pháp Bảo cường hóa công vật lý +0"},
      {ItemKind::LastZodiac, 7, " |<101/3>"},
  };
  for (const auto& c : cases) {
    row.kind = c.kind;
    // The kinds read their level from different fields, so all of them get the same number.
    item.wingLevel = item.kindLevel221 = item.frostLevel = item.divineWeaponLevel = item.rareGrade =
        item.treasureLevel = static_cast<uint16_t>(c.level);
    EXPECT_TRUE(shows(c.line)) << c.line;
  }
}

TEST_F(ItemTips, AHorseCardInAShopRaisesLifeByAPercentage) {
  row.kind = ItemKind::HorseCard;
  row.addLife = 40;
  // A shop tooltip has no item record, so the percentage comes from the row's addLife.
  const Lines inShop = linesOf(*UpdateObjectToolTips(&row, tips, 0, 1, 0));
  EXPECT_EQ(std::ranges::count(inShop, "Tăng sinh lực | 40%"), 1) << testing::PrintToString(inShop);
}

TEST_F(ItemTips, ACostumeNamesLifePointsOnlyIfItGivesSome) {
  row.kind = ItemKind::Costume;
  item.hp = 5;
  const Lines percentOnly = lines();
  // For a costume hp is a percentage and hpFlat a number of points. While hpFlat is 0, the line
  // before must be the durability heading and not a line with 0 points.
  EXPECT_EQ(percentOnly.back(), "Tăng sinh lực | 5%");
  EXPECT_EQ(percentOnly[percentOnly.size() - 2], "Độ bền:  ");
  item.hpFlat = 30;
  EXPECT_TRUE(shows("Tăng sinh lực | 30"));
}

TEST_F(ItemTips, OnlyWhatEndsTellsTheTimeLeft) {
  const std::pair<uint32_t, const char*> cases[] = {{ItemKind::Costume, "Thời gian duy trì  |0 phút"},
                                                    {ItemKind::FirstFashion, "Thời gian duy trì  |0 phút"},
                                                    {66, "Thời hạn  |1ngày"}};
  // A maximum of 0 means that the thing does not expire. With 1440, costume and fashion print the
  // time left from dur, here 0, while kind 66 prints the maximum as one day.
  for (const auto& [kind, line] : cases)
    for (const uint16_t most : {0, 1440}) {
      row.kind = kind;
      item.maxDur = most;
      EXPECT_EQ(static_cast<bool>(shows(line)), most != 0) << kind;
    }
  item.maxDur = 0;
  item.dur = 5;
  for (const uint32_t kind : {ItemKind::Costume, ItemKind::FirstFashion}) {
    row.kind = kind;
    EXPECT_TRUE(shows("Thời gian duy trì  |5 phút")) << "some servers send only the time left";
  }
}

TEST_F(ItemTips, TheDigitZeroSplitsAName) {
  row.name.set("Kiếm 0Long");
  // The part after the zero moves to the first line, the part before it follows below, and the
  // zero itself is not shown.
  EXPECT_EQ(lines()[0], "Long");
  EXPECT_EQ(lines()[1], " |Kiếm ");
}

TEST_F(ItemTips, ThePriceLineDependsOnThePlace) {
  row.price = 10;
  item.count = 2;
  item.price = 3000;
  const struct {
    uint32_t place, priceFlags;
    uint8_t level;
    std::string line;
  } cases[] = {
      {LocationType::Bag, 0, 0, "Giá bán |6 đồng "},
      {LocationType::OtherStall, 0, 0, "Giá mua |60 lượng "},
      {LocationType::OwnStall, 0, 0, "Giá bán |60 lượng "},
      {LocationType::ShopGoods, 0, 1, "Giá mua |60 lượng "},
      {LocationType::ShopGoods, PriceFlag::Gold, 1, "Giá mua |1 lượng  vàng"},
      {LocationType::ShopGoods, PriceFlag::Gold | PriceFlag::Points, 0, "Giá mua |20 đồng  ngân phiếu"},
      {LocationType::ShopGoods, PriceFlag::Recharge, 0, "Giá mua |20 điểm nạp"},
      {LocationType::ShopGoods, PriceFlag::Gold, 200, "Giá mua |429496 đĩnh 72 lượng 95 đồng  vàng"},
  };
  for (const auto& c : cases) {
    item.location.type = c.place;
    row.priceFlags = c.priceFlags;
    item.upgradeLevel = c.level;
    EXPECT_TRUE(shows(c.line, TipFlag::Price)) << c.line;
    // Without its flag the price line must be absent.
    EXPECT_FALSE(shows(c.line));
  }
  EXPECT_TRUE(shows("Giá sửa chữa |0 đồng ", TipFlag::RepairCost));
}

TEST_F(ItemTips, SoulChainLinksShowTheirBonusAndLightUp) {
  addItemRow(2, ItemKind::Helmet, "Mũ");
  addItemRow(3, ItemKind::Belt, "Đai");
  item.location = wornLocation(EquipCell::RightHand);
  item.soulElement = 0;
  item.soulChainBaseId[0] = 2;
  // Two links may name the same type; each still gets its own number and bonus.
  item.soulChainBaseId[1] = item.soulChainBaseId[2] = 3;
  item.sockets[0] = 5;
  item.sockets[4] = 7;
  // The third link's bonus is written in hundreds of percent, so 2 becomes 200%.
  item.sockets[9] = 2;
  put(items, sampleItem(9, 2, wornLocation(EquipCell::Head))).soulElement = 3;
  const Lines all = lines();
  // The name at the start and the closing line are cut off to compare the chain alone.
  EXPECT_EQ(Lines(all.begin() + 1, all.end() - 1),
            (Lines{"Xích Linh Hồn: ", "(1) |Mũ|[Điện]", "Giảm sát thương vật lý |5%", "(2) |Đai|[Điện]",
                   "7%| Bỏ qua phòng thủ đối phương", "(3) |Đai|[Điện]", "Tăng sinh mệnh |200%"}));
  // The worn helmet has the needed element and lights its link, while no belt is worn. Once the
  // item itself lies in the bag, the helmet's link goes dark too.
  EXPECT_EQ(colorOf("Mũ"), 0xFFD300ED);
  EXPECT_EQ(colorOf("Đai"), 0xFF9C9C9C);
  item.location.type = LocationType::Bag;
  EXPECT_EQ(colorOf("Mũ"), 0xFF9C9C9C);
  // Without a store of items the chain is left out, and the name and closing line remain.
  EXPECT_EQ(UpdateMyObjectToolTips(item, &row, tips, 0, nullptr)->lines.size(), 2u);
}

TEST_F(ItemTips, NoInlaysAreLeftBeyondAThousand) {
  row.kind = ItemKind::Amulet;
  // One more than the thousand allowed: the number left must stay at 0 and not become -1.
  item.goldStoneInlaysMade = 1001;
  EXPECT_TRUE(shows(" |<4/598>| Đá Tinh Kim còn số lần khảm 0 lần "));
}

TEST_F(ItemTips, OnlyTheFirstFittingUsageHintIsShown) {
  row.id = 1105;
  row.kind = ItemKind::Material;
  EXPECT_EQ(lines(TipFlag::UsageHints).back(), "Linh dược có thể hồi phục ngay sinh mệnh! ");
  // The id still fits the healing hint, but the hint for potions is found first and ends the
  // search.
  row.kind = ItemKind::Potion;
  EXPECT_EQ(lines(TipFlag::UsageHints), (Lines{"Kiếm", "Nhấn chuột phải để sử dụng "}));
}

TEST_F(ItemTips, APreviewShowsTheItemType) {
  // This id marks an item that nobody owns yet, so requirements, attack and durability come from
  // the row. The price is 2 × 60 = 120, and 51 durability rounds up to 2 units of 50.
  item.thisId = _Object::kPreviewId;
  item.count = 2;
  row.equipSlot = EquipCell::RightHand;
  row.price = 60;
  row.reqLevel = 10;
  row.value = 51;
  row.physAttackMax = 9;
  row.description.set("Không");
  EXPECT_EQ(lines(TipFlag::Price),
            (Lines{"Kiếm", "   ", "Giá mua 1 lượng 20 đồng ", "Loại hình trang bị:  |Kiếm ",
                   "Vị trí trang bị:  |Tay phải ", "Yêu cầu cấp 10", "Độ bền tối đa:  |2",
                   "Công kích vật lý  |0 - 9", "Áp dụng cho kỹ năng hệ Võ thuật "}));

  row.kind = ItemKind::Material;
  item.upgradeLevel = 3;
  EXPECT_EQ(colorOf(" Cấp 4"), 0xFF00FF00);
  // Three levels multiply the price by 5 × 5 × 5: 120 × 125 = 15000.
  EXPECT_TRUE(shows("Giá mua 1 đĩnh 50 lượng ", TipFlag::Price));
}

TEST_F(ItemTips, ASkillBookHasAShortTooltip) {
  row.kind = ItemKind::SkillBook;
  row.description.set("Dạy kiếm");
  item.name.set("Bí kíp");
  // The level is set to show that a skill book keeps to its name and description.
  item.needLevel = 9;
  EXPECT_EQ(lines(), (Lines{"Bí kíp", "Dạy kiếm"}));
}

TEST_F(ItemTips, ASkillShowsWhatItsNextLevelNeeds) {
  _SkillBase skill{};
  skill.id = 7;
  skill.name.set("Chém");
  skill.range = 3;
  _SkillBase next = skill;
  next.level = 2;
  next.cooldownMs = 1500;
  next.bookItem = 1;
  // The next level is looked up by the skill's id and the current level plus one. Its bookItem 1
  // is the fixture's own row, which gives the name in the last line.
  ZELTableManager::getInstance()->skillLevels = {next};
  EXPECT_EQ(linesOf(*UpdateSkillToolTips(&skill, tips, {.level = 1})),
            (Lines{"Chém", "Cự ly tấn công: Ba ô trước mặt ", "Không thể sử dụng khi cưỡi ngựa ", "",
                   "Cấp tiếp theo", "Thời gian hồi: 1.50 giây", "Yêu cầu Kiếm"}));
}

// The sanitizers check the rest.
TEST_F(ItemTips, RandomBytesGiveATooltipOfBoundedSizeForEveryKind) {
  // The fixed seed gives the same bytes in each run, so a failure can be repeated.
  std::mt19937 random(1);
  const auto scramble = [&](auto& record, unsigned mask) {
    for (auto& byte : std::span(reinterpret_cast<uint8_t*>(&record), sizeof record)) byte = random() & mask;
  };
  for (uint32_t kind = 0; kind < 300; ++kind)
    for (const unsigned mask : {0xFFu, 0x0Fu, 0x80u}) {
      scramble(item, mask);
      scramble(row, mask);
      // Scrambling has overwritten these two, so they are set afterwards: the item must find its
      // row, and the row must have the kind under test.
      item.baseId = 1;
      row.kind = kind;
      size_t cells = 0;
      for (const auto& line : UpdateMyObjectToolTips(item, &row, tips, 7, &items)->lines)
        cells += line.cells.size();
      // Levels and counts in the records can be huge, so the bound fails if one of them sets the
      // number of icons without a limit.
      ASSERT_LT(cells, 1000u) << kind;
    }
}

}  // namespace
