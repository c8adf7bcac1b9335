/*
 * Checks how items are shown and how CRoleItem handles them: tooltips, slots, auras, the popup,
 * splitting, cooldown and trading. The tooltip tests call layOut() and read positions and colours
 * from the nodes it returns, with labelIn() picking out a line by its text. Tests that change the
 * player's store deliver the item with give() first; the others work on loose items or on none.
 */
#include <random>
#include <set>

#include "ItemGameTest.h"
#include "gui/items/ItemPopup.h"
#include "gui/items/PlayerItems.h"
#include "gui/items/ZELItemAura.h"
#include "gui/items/ZELItemTooltipBuilder.h"
#include "gui/unused/CRoleItem.h"
#include "model/items/ItemUtil.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

using ItemView = ItemGameTest;

// Looks at direct children and needs the whole text to match; null means there is no such label.
Label* labelIn(Node& parent, const std::string& text) {
  for (Node* child : parent.children())
    if (auto* label = dynamic_cast<Label*>(child); label && label->text() == text) return label;
  return nullptr;
}

TEST_F(ItemView, TooltipLinesStackAndWrap) {
  const std::string longText(200, 'm');
  CToolTips tips;
  tips.textColour = 0xFF000000;
  tips.AddText("Title\n\n\n" + longText);
  // The title must stay white although textColour is red by the time of layOut(), so a text keeps
  // the colour that was set when it was added. 0xFF000000, with no red, green or blue in it, comes
  // out as white.
  tips.textColour = 0x00FF0000;
  tips.AddText("after");
  const RefPtr<Node> tooltip = ZELItemTooltipBuilder::layOut(tips);
  const Label &title = *labelIn(*tooltip, "Title"), &wrapped = *labelIn(*tooltip, longText),
              &after = *labelIn(*tooltip, "after");
  EXPECT_EQ(title.style().size, 20);
  EXPECT_EQ(title.style().color, kWhite);
  EXPECT_EQ(after.style().color, kRed);
  EXPECT_GT(wrapped.rows(), 1);
  EXPECT_EQ(after.position(), (Vec2{0, 0})) << "there is no room beside the wrapped text";
  EXPECT_EQ(after.rows(), 1);
  // Lines are stacked from the bottom up: the last text sits at y 0, and an earlier one starts
  // where the text below it ends. The top edge of the title is therefore the height of the whole
  // tooltip.
  EXPECT_EQ(wrapped.position(), (Vec2{0, after.size().height}));
  EXPECT_EQ(title.position().y, wrapped.position().y + wrapped.size().height) << "empty lines have no height";
  EXPECT_EQ(tooltip->size(), (Size{340, title.position().y + title.size().height}));
}

TEST_F(ItemView, DragonStarsStandSideBySide) {
  const stResourceLocation star{"interfaces1", 50, 0};
  CToolTips tips;
  for (int i = 0; i < 5; ++i) tips.AddAnimation3(&star, false);
  const RefPtr<Node> tooltip = ZELItemTooltipBuilder::layOut(tips);
  std::set<float> places;
  for (const Node* icon : tooltip->children()) places.insert(icon->position().x);
  // The set merges equal x values, so two stars drawn on top of each other would leave fewer than
  // five.
  EXPECT_EQ(places.size(), 5);
}

TEST_F(ItemView, AClickableSlotTakesItsItemOff) {
  give(1, Potion);
  _Object sword = give(2, Sword, wornLocation(EquipCell::RightHand));
  // give() returned a copy, so level 7 exists in this local item alone; the 7 in the slot has to
  // come from the item passed in, not from the store.
  sword.upgradeLevel = 7;
  Panel* slot = scene().add(Panel::create({40, 40}), {500, 300}, 500);
  ZELItemTooltipBuilder::fillItemSlot(slot, &sword, true, {}, true);
  EXPECT_TRUE(labelIn(*slot, "7"));
  ASSERT_TRUE(tap("Gươm"));
  ASSERT_TRUE(tap("Tháo xuống"));
  // The potion occupies cell 0, 0 of the bag, so the sword, instance 2, is sent to cell 1, 0,
  // written as 0100 0000.
  EXPECT_TRUE(sentOnly("0403 00000000 02000000 01000000 00000000 0100 0000"));
  EXPECT_FALSE(scene().child(kItemPopupName));

  // Filling a slot with no item must also remove what the earlier call drew.
  ZELItemTooltipBuilder::fillItemSlot(slot, nullptr, true);
  EXPECT_TRUE(slot->children().empty());
}

TEST_F(ItemView, AurasMarkSpecialItems) {
  const struct {
    uint32_t kind;
    void (*change)(_Object&);
    size_t auras;
  } cases[] = {
      {ItemKind::Potion, [](_Object& item) { item.locked = 1; }, 1},
      {ItemKind::Potion, [](_Object& item) { item.locked = 2; }, 0},
      {ItemKind::Material, [](_Object& item) { item.upgradeLevel = 9; }, 1},
      {ItemKind::HorseCard, [](_Object& item) { item.fightSoulStars = 13; }, 2},
      {ItemKind::Treasure, [](_Object& item) { item.treasureLevel = 999; }, 0},
      {ItemKind::Treasure, [](_Object& item) { item.treasureLevel = 1000; }, 1},
      {ItemKind::FirstAlbumCard, [](_Object& item) { item.kindLevel221 = 601; }, 2},
      {ItemKind::Wings, [](_Object&) {}, 1},
  };
  // An aura is one child of a fresh cell, so counting children counts auras. The cases sit on the
  // edges of the rules: lock state 1 glows and 2 does not, and a treasure starts to glow at level
  // 1000, not 999.
  for (const auto& c : cases) {
    _Object item = sampleItem(1, Sword);
    c.change(item);
    const RefPtr<Panel> cell = Panel::create({38, 38});
    ZELItemAura::addAuraEffect(cell, item, &addItemRow(Sword, c.kind));
    EXPECT_EQ(cell->children().size(), c.auras) << c.kind;
  }
}

TEST_F(ItemView, ThePopupOfRandomBytesStaysOnTheScreen) {
  // The fixed seed makes the generator repeat the same bytes in every run, so a failure can be
  // reproduced.
  std::mt19937 random(2);
  for (const uint32_t kind : {16, 80, 93, 105, 124, 140, 221, 260}) {
    _Object item;
    for (auto& byte : std::span(reinterpret_cast<uint8_t*>(&item), sizeof item))
      byte = static_cast<uint8_t>(random());
    // Has to follow the fill, which would otherwise overwrite the type id with random bytes and
    // lose the row of this kind.
    item.baseId = addItemRow(Sword, kind).id;
    const Node* popup = showItemPopup(item, {.flags = 7, .buttons = {{"Lấy"}}, .near = Vec2{900, 500}});
    test.frame();
    EXPECT_GE(popup->box().y, 0) << kind;
    EXPECT_LE(popup->box().y + popup->box().height, kDefaultScreen.height) << kind;
  }
}

TEST_F(ItemView, ARoleItemSplitsIntoThePlayersStore) {
  CRoleItem item;
  ASSERT_TRUE(item.SetObject(give(1, Potion, mainBagLocation({0, 0}), 5)));
  // Splitting 2 off 5 leaves 3 in the old stack, and the store gains instance 2 with 2.
  item.OnSplit({.thisId = 1, .newId = 2, .count = 2, .to = mainBagLocation({1, 0})});
  EXPECT_EQ(item.GetExteriorCount(), 3u);
  EXPECT_EQ(+ownedItems().at(2).count, 2u);
  // Asking for 9 when 3 are left moves just those 3; the emptied instance 1 leaves the store.
  item.OnSplit({.thisId = 1, .newId = 3, .count = 9, .to = mainBagLocation({2, 0})});
  EXPECT_FALSE(ownedItems().contains(1));
  EXPECT_EQ(+ownedItems().at(3).count, 3u);
}

TEST_F(ItemView, ARoleItemKeepsItsCellsCopyAndCooldown) {
  addItemRow(Potion, ItemKind::Potion, "Thuốc", 10).cooldown = 1;
  CRoleItem item;
  ASSERT_TRUE(item.SetObject(sampleItem(1, Potion)));
  const RefPtr<Node> first = make<Node>(), second = make<Node>();
  item.OnAddCell(second, 2);
  item.SetTrueCell(first, 3);
  item.OnRemoveCell(second);
  ASSERT_EQ(item.cells().size(), 1u);
  // The remaining cell holds 2 + 3 = 5, so the count of a removed cell is not lost.
  EXPECT_EQ(item.cells()[0].count, 5u);

  CRoleItem* copy = item.CopyTo({LocationType::TradeTable, 4});
  EXPECT_EQ(+copy->GetObject().location.table, 4u);
  // A copy cannot be copied again; the result is null.
  EXPECT_FALSE(copy->Copy({}));

  // CanUseItemNow() is more than a question: a yes starts the cooldown, so the second call says no
  // until the time has run out. CanUseItemNowAttack(false) leaves the cooldown unstarted, or the
  // next line would fail.
  EXPECT_TRUE(item.CanUseItemNowAttack(false));
  EXPECT_TRUE(item.CanUseItemNow());
  EXPECT_FALSE(item.CanUseItemNow());
  test.run(1.1f);
  EXPECT_TRUE(item.CanUseItemNow());
}

TEST_F(ItemView, ARoleItemsTooltipFollowsThePlayersLevel) {
  _Object sword = sampleItem(1, Sword);
  sword.needLevel = 30;
  CRoleItem item;
  item.SetObject(sword);
  // Lays the tooltip out anew at every call, so it sees the level set just before. A missing line
  // yields white, which matches neither expected colour and fails the test.
  const auto colorOfLevel = [&] {
    const RefPtr<Node> tooltip = ZELItemTooltipBuilder::layOut(item.ShowToolTips());
    const Label* line = labelIn(*tooltip, "Yêu cầu cấp độ: 30");
    return line ? line->style().color : kWhite;
  };
  player().m_mainUserData.level = 29;
  EXPECT_EQ(colorOfLevel(), (Color3B{255, 0, 30}));
  player().m_mainUserData.level = 30;
  EXPECT_EQ(colorOfLevel(), kGreen);
}

TEST_F(ItemView, ARoleItemRefusesToTradeQuestItems) {
  CRoleItem item;
  item.SetObject(sampleItem(1, Sword));
  EXPECT_TRUE(item.AddTradItem());
  // SetObject() replaces the sword, and the answer follows the kind of the item now held.
  item.SetObject(sampleItem(1, Letter));
  EXPECT_FALSE(item.AddTradItem());
  EXPECT_TRUE(toastSays("Vật phẩm nhiệm vụ không thể giao dịch!"));
}

}  // namespace
