/*
 * Shows a column of keys beside the bag and carries out the pressed one on the item that was last
 * handed over. followWindows() rebuilds the column when the open windows call for other keys, and
 * UpItemData() and forget() set or clear the chosen item. A press runs through
 * touchBtnEvent_baofu(), which checks the item, its lock, automatic play, the open window and the
 * kind of item before act() does the work. The result of act() decides whether the item stays
 * chosen for the next press.
 */
#include "older/windows/items/KuiBtnControl.h"

#include <algorithm>

#include "core/UiSound.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/ItemActions.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/items/ItemLocks.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemList.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr Color4B kField{0, 0, 0, 125};
constexpr float kRow = 60, kWidth = 40;

bool isTimedOrBound(const KItem& item) { return item.ExpireYear > 0 || item.Bound; }

// Whether the key works only beside the window that offers it, which may have closed by now.
bool needsWindow(ItemKey key) {
  constexpr ItemKey kAnywhere[] = {ItemKey::Use, ItemKey::Split, ItemKey::Drop, ItemKey::Link,
                                   ItemKey::Dismantle};
  return std::ranges::find(kAnywhere, key) == std::end(kAnywhere);
}

// Why the plain edition doesn't do it; null: it does.
const char* refusalOf(ItemKey key, const KItem& item) {
  const bool isEquipment = item.Genre == ItemGenre::kEquipment;
  switch (key) {
    case ItemKey::Split: return isEquipment ? "Item_Split_Error" : nullptr;
    case ItemKey::Repair: return isEquipment ? nullptr : "Item_Fix_Error";
    case ItemKey::Drop: return itemAction::canBeThrown(item) ? nullptr : "Item_Throw_Error";
    case ItemKey::Sell:
    case ItemKey::Link: return isTimedOrBound(item) ? "Item_Sell_Error" : nullptr;
    case ItemKey::Dismantle:
      // The kind of equipment is tested before its binding, and other items are turned away with a
      // text of their own.
      return !isEquipment                                                          ? "Item_Decay_Error_1"
             : item.getItemKind() == 0 || item.LockState == ItemBinding::kByPlayer ? "Item_Decay_Error_2"
                                                                                   : nullptr;
    default: return nullptr;
  }
}

}  // namespace

bool KuiBtnControl::init(Size size) {
  if (!LayerColor::init({0, 0, 0, 0}, size)) return false;
  followWindows();
  return true;
}

void KuiBtnControl::followWindows() {
  const std::vector<ItemKey> keys = keysBesideBag(nOpenUiState);
  // The bag calls this at each of its updates, so the buttons are built anew just when the list of
  // keys differs.
  if (keys == m_keys) return;
  m_keys = keys;
  removeChildren();
  const std::string normal = sprFrame("\\spr\\ui3\\older\\item_button.spr", 0),
                    pressed = sprFrame("\\spr\\ui3\\older\\item_button.spr", 1);
  const Size area = size();
  if (keys.size() > 1) {
    const float height = kRow * static_cast<float>(keys.size());
    add(LayerColor::create(kField, {area.width, height}), {0, area.height - height});
  }
  // A single key starts at row 2, so its middle lies 60 * 2.5 = 150 below the top; several keys
  // start at row 0, the first one 30 below it.
  constexpr float kRowOfSingleKey = 2, kLetters = 16, kTitleWidth = kWidth - 10;
  float row = keys.size() == 1 ? kRowOfSingleKey : 0, widest = kTitleWidth;
  std::vector<Label*> titles;
  for (const ItemKey key : keys) {
    const char* const caption = infoOf(key).caption;
    const float y = area.height - kRow * (row++ + 0.5f);
    OlderButton* const button = add(OlderButton::create(normal, pressed), {kWidth / 2 + 1, y});
    if (key == ItemKey::Split) button->setRepeated();
    button->setSize({kWidth, kRow});
    button->setTitle(coreText(caption), {.size = kLetters, .font = _language_FontPath});
    titles.push_back(button->title());
    widest = std::max(widest, button->title()->size().width);
    button->setName(caption);
    button->whenClicked([this, key] { touchBtnEvent_baofu(key); });
  }
  // All titles share one size, which is known only after the widest has been measured. If that is
  // 40 wide, the letters shrink to 16 * 30 / 40 = 12; `widest` starts at 30, so they never grow
  // beyond 16.
  for (Label* const title : titles)
    title->setStyle({.size = kLetters * kTitleWidth / widest, .font = _language_FontPath});
}

void KuiBtnControl::UpItemData(const KUiItemdObject* item) {
  m_item = item ? std::optional(*item) : std::nullopt;
}

void KuiBtnControl::forget(int item) {
  // News about another item must leave the choice alone.
  if (m_item && m_item->index == item) m_item.reset();
}

void KuiBtnControl::touchBtnEvent_baofu(ItemKey key) {
  if (!g_pCoreShell || !g_GameWorld) return UpItemData(nullptr);
  if (!m_item || m_item->index == 0) return replaceBox(coreText("Item_Miss_Error"));
  if (!Item->isSlot(m_item->index)) return replaceBox(coreText("Item_Error"));
  const bool isLaid = Player[1].m_ItemList.getLock(m_item->index) != 0;
  // A laid item is locked: apart from these two keys, a press on it ends here without a message.
  if (isLaid && key != ItemKey::PutIntoCrafting && key != ItemKey::Split) return;
  const bool worksAlways =
      key == ItemKey::Use || key == ItemKey::Repair || key == ItemKey::Drop || key == ItemKey::Link;
  if (!worksAlways && ask(query::IsAutomatic{})) return replaceBox(coreText("Item_Auto_Error"));

  // The list is asked for again at the press, as m_keys dates from the last followWindows().
  const std::vector<ItemKey> offered = keysBesideBag(nOpenUiState);
  if (needsWindow(key) && std::ranges::find(offered, key) == offered.end())
    return replaceBox(coreText("G_TEXT_ERROR"));

  if (const char* const refusal = refusalOf(key, Item[m_item->index])) {
    // After a refused drop the item has to be touched again; other refusals keep it chosen.
    if (key == ItemKey::Drop) UpItemData(nullptr);
    return replaceBox(coreText(refusal));
  }
  const bool isPaced = key != ItemKey::Split && key != ItemKey::Repair && key != ItemKey::Sell &&
                       key != ItemKey::Link && key != ItemKey::Dismantle && key != ItemKey::Drop;
  // Each key has a guard of its own, asked last, so presses that were turned away above don't
  // reach it. Of the paced keys, Use alone says why nothing happens.
  if (isPaced && !isLaid && !m_pressed[key].accepts(m_item->index)) {
    if (key == ItemKey::Use) tellPlayer("Thao tác quá nhanh, thử lại sau 3 giây!");
    return;
  }
  // act() gets a copy, since forget() may empty m_item while the action is still running.
  if (act(key, KUiItemdObject(*m_item))) UpItemData(nullptr);
}

bool KuiBtnControl::act(ItemKey key, const KUiItemdObject& object) {
  const KItem& item = Item[object.index];
  switch (key) {
    // The action itself reports here whether the choice is over.
    case ItemKey::Use: UiSoundPlay_Game(13); return infoOf(key).act(object);
    case ItemKey::Drop: itemAction::letGo(object.index); return false;  // he may think better of it
    case ItemKey::PutIntoGift:
      ask(request::LayItem{object.in(Container::kBag), itemRoom::kGive});
      return true;
    case ItemKey::Link:
      // The color is set only if the link now names this very item, so a link to another one keeps
      // its own.
      if (infoOf(key).act(object) && nlinkItemData.id == static_cast<int>(item.ServerId)) {
        constexpr int kColorOfKind[] = {1, 5, 4, 17}, kColorOfGoods = 7;
        // The mask keeps the index within the four colors: kind 2 gives 4, and kind 5 would become
        // 1 and give 5.
        nlinkItemData.value =
            item.Genre == ItemGenre::kEquipment ? kColorOfKind[item.getItemKind() & 3] : kColorOfGoods;
      }
      return false;
    default:  // The item stays chosen until it has left the bag: if a box is full, the next one may take it.
      infoOf(key).act(object);
      return false;
  }
}
