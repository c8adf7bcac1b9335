/*
 * Builds the button menu for an item in the main bag or a sub-bag. The two show functions look up
 * the item's table row, derive Conditions from the item and combine them with the open windows
 * into a list of entries. showMenu turns the offered entries into buttons under one tooltip panel.
 * A tap removes the menu and then runs the entry's action, and the menu also goes away by itself
 * once its item is gone or has moved.
 */
#include "gui/windows/bag/BagMenu.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/items/ItemPopup.h"
#include "gui/items/PlayerItems.h"
#include "gui/items/ZELItemTooltipBuilder.h"
#include "gui/kit/Widgets.h"
#include "gui/windows/bag/BagActions.h"
#include "model/items/BagRules.h"
#include "model/items/ItemUtil.h"
#include "model/items/KindSets.h"
#include "model/items/WearRules.h"

namespace bag {
namespace {

// Also serves as a key: createButton and showMenu find the discard button by comparing titles with
// it, so both menus have to use this constant.
constexpr std::string_view kDiscardTitle = "Vứt bỏ";
constexpr char kDiscardPicture[] = "UI/UIcommon/Button_B1_1.png";
constexpr Rect kDiscardMiddle{14, 12, 126, 34};  // of the picture; the rest is its frame
constexpr float kScreenMargin = 10, kSubBagTitleSize = 18;

// Entries that aren't offered stay in the list and are skipped when the buttons are made, so the
// list's order is the order of the buttons.
struct Entry {
  std::string_view title;
  bool offered;
  void (*action)(const Choice&);
};
using Entries = std::vector<Entry>;

// Adapts a function that takes only an item to the Choice signature that entries need. Being a
// template argument, the function needs no capture, so the result still fits a plain function
// pointer.
template <void (*action)(const _Object&)>
void withItem(const Choice& choice) {
  action(choice.item);
}

// What the item itself allows.
struct Conditions {
  Conditions(const _Object& item, const _ObjectBase& row)
      : worn(item.location.isWorn()),
        inMainBag(item.location.isInMainBag()),
        wearable(wearSlot(item, row.kind) != EquipCell::None),
        isWornSubBag(worn && item.location.y == EquipCell::SubBag),
        isRaceCard(!worn && kRaceCardIds.contains(item.baseId)),
        canCarry(!worn && kCarriedKinds.contains(row.kind) && row.equipSlot != 0),
        canSplit(item.location.isInBag() && isStackable(item) && item.count > 1),
        canMerge(hasMergePartner(ownedItems(), item)),
        canDiscard(item.location.isInBag() && row.kind != ItemKind::Silver) {}

  // Members are initialized in this order, whatever the order of the initializers, so `worn` must
  // stay ahead of those that read it.
  bool worn, inMainBag, wearable, isWornSubBag, isRaceCard, canCarry, canSplit, canMerge, canDiscard;
};

// An open shop replaces the usual menu with a short one. A worn sub-bag is tested first, because
// there it gets entries to open it and take it off in place of the sale.
Entries mainBagEntries(const Conditions& item, const OpenWindows& open) {
  const Entry repair{"Sửa", open.shopRepairsItem, withItem<repairAtShop>};
  const Entry move{"Chuyển", item.inMainBag && open.subBag, moveToSubBag};
  if (open.shop && item.isWornSubBag)
    return {{"Mở", true, openSubBag}, {"Tháo", item.wearable, takeOffBesideShop}, repair};
  if (open.shop) return {{"Bán", true, sell}, repair, move};
  return {
      {"Tháo", item.wearable && item.worn, wearTakeOffOrUse},
      {"Mặc", item.wearable && !item.worn, wearTakeOffOrUse},
      {"Sử dụng", !item.wearable, wearTakeOffOrUse},
      {"Mở", item.isWornSubBag, openSubBag},
      {"Mang", item.canCarry, carry},
      {"Mang vào", item.isRaceCard, withItem<putIntoRacePanel>},
      move,
      {"Đưa vào chế tạo", item.inMainBag && open.makeTo, withItem<handToUpgradeWindow>},
      {"Giao dịch", item.inMainBag && open.trade, withItem<offerInTrade>},
      {"Bày bán", item.inMainBag && open.stall, withItem<offerInStall>},
      {"Cất vào rương", item.inMainBag && open.storage, withItem<storeInChest>},
      {"Tách", item.canSplit, split},
      {"Gộp", item.canMerge, merge},
      {kDiscardTitle, item.canDiscard, discard},
  };
}

// These items lie in a sub-bag, so moving to the main bag is offered with or without a shop.
Entries subBagEntries(const Conditions& item, const OpenWindows& open) {
  const Entry move{"Chuyển", true, moveToMainBag};
  if (open.shop) return {{"Bán", true, sellFromSubBag}, move};
  return {
      {item.wearable ? "Mặc" : "S.dụng", true, wearOrUseFromSubBag},
      {"Mang", item.canCarry, carry},
      move,
      {"Đưa vào chế tạo", open.makeTo, withItem<handToUpgradeWindow>},
      {"Tách", item.canSplit, split},
      {"Gộp", item.canMerge, merge},
      {kDiscardTitle, item.canDiscard, discardFromSubBag},
  };
}

Button* createButton(std::string_view title) {
  Button* button = ZELGameGuiManager::createCommonButton(std::string(title));
  if (title == kDiscardTitle) button->setPictures(kDiscardPicture, kDiscardPicture);
  return button;
}

// `titleSize` 0 keeps the buttons' own. Returns null if no scene is running.
Node* showMenu(const _Object& item, const _ObjectBase& row, unsigned tipFlags, const Entries& entries,
               Vec2 corner, float titleSize) {
  // Checked before anything is built, as the menu needs a scene to open in.
  if (!app().scenes.running()) return nullptr;
  LayerColor* menu = LayerColor::create({0, 0, 0, 0});
  std::vector<Button*> buttons;
  for (const Entry& entry : entries) {
    if (!entry.offered) continue;
    Button* button = buttons.emplace_back(createButton(entry.title));
    if (titleSize > 0) button->setTitle(std::string(entry.title), {.size = titleSize});
    // The item is copied, but the row is held by reference and has to outlive the menu.
    button->whenClicked([menu, item, &row, action = entry.action] {
      // The center is taken while the menu is still in the scene; after its removal the world
      // position would no longer be the one on the screen.
      Choice choice{item, &row, menu->toWorld(kit::centerOf(*menu))};
      // If a stack of 5 has grown to 8 under the open menu, the action gets 8. If the item is
      // gone, the old count stays, and the action has to cope with that.
      if (const _Object* const now = findItem(ownedItems(), item.thisId)) choice.item.count = now->count;
      menu->removeFromParent();
      action(choice);
    });
  }
  ZELGameGuiManager::relayoutItemTipPanel(menu, ZELItemTooltipBuilder::createTooltip(item, &row, tipFlags),
                                          buttons);
  for (Button* button : buttons)
    if (button->title()->text() == kDiscardTitle) button->setSlices(true, kDiscardMiddle);
  menu->setPosition(popupPositionNear(corner, menu->size(), kScreenMargin));
  openAsPopup(menu, kMenuName);
  // A changed count alone keeps the menu open. The id and place are copies, so the check doesn't
  // depend on the record that opened the menu.
  whenItemsChange(*menu, [menu, id = item.thisId, place = item.location] {
    const _Object* const now = findItem(ownedItems(), id);
    if (!now || now->location != place) menu->removeFromParent();  // sold or worn before, by a late answer
  });
  return menu;
}

}  // namespace

void showMainBagMenu(const _Object& item, Vec2 corner, const OpenWindows& open) {
  const _ObjectBase* row = GetObjectBase(item.baseId);
  if (!row) return;
  unsigned flags = 0;
  // Prices appear only beside an open shop, and the repair cost only if that shop repairs this
  // item.
  if (open.shop) flags = TipFlag::Price | (open.shopRepairsItem ? +TipFlag::RepairCost : 0u);
  if (Node* menu = showMenu(item, *row, flags, mainBagEntries({item, *row}, open), corner, 0))
    frameInYellow(*menu, 220);
}

// An item without a table row opens no menu. This one passes its own title size, while the main
// bag passes 0 and adds a frame.
void showSubBagMenu(const _Object& item, Vec2 corner, const OpenWindows& open) {
  if (const _ObjectBase* row = GetObjectBase(item.baseId))
    showMenu(item, *row, 0, subBagEntries({item, *row}, open), corner, kSubBagTitleSize);
}

}  // namespace bag
