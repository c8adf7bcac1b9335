// The item popups of both editions.
#include "older/windows/items/ItemPopups.h"

#include "older/windows/chat/ChatBar.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/windows/vn/items/KuiItemdescVN.h"
#include "older/world/items/KItem.h"
#include "older/world/player/KPlayer.h"

namespace {
constexpr int kPopupTag = 1001, kComparedTag = 1002;

// The bag lies above a shop: the description beside it would stay under that of the bag's item.
void closeOthers(const OlderDialog& window) {
  for (const DialogSlot* slot : slot::kAll) {
    auto* const other = g_GameWorld ? g_GameWorld->dialog<OlderDialog>(*slot) : nullptr;
    if (!other || other == &window || !other->child<KuiItemdesc>(kPopupTag)) continue;
    other->removeChild(kPopupTag);
    if (other->child<KuiItemdesc>(kComparedTag)) other->removeChild(kComparedTag);
  }
}

bool isPlainGame() { return g_GameWorld && !dynamic_cast<KgameWorldVN*>(g_GameWorld); }

// For a second description: to the left of the first one, else below or above it, else beyond its keys.
Vec2 placeBeside(const KuiItemdesc& popup, Size second) {
  constexpr float kGap = 8;
  const Vec2 at = popup.getLayerPos();
  const Size size = popup.getLayerSize();
  const float top = at.y + size.height;
  if (const float left = at.x - second.width - kGap; left >= 0)
    return {left, std::max(top - second.height, 0.f)};
  if (const float below = at.y - second.height - kGap; below >= 0) return {at.x, below};
  if (top + kGap + second.height <= popup.size().height) return {at.x, top + kGap};
  return {at.x + size.width + KuiItemdescVN::kKeysSpace, std::max(top - second.height, 0.f)};
}

}  // namespace

KuiItemdesc* createItemPopup(const KUiItemdObject& object, std::function<void()> closed,
                             ItemView::Mode mode) {
  ChatBar::hidePassing();  // they would lie on it
  // Goods of a stall have their key to buy in both editions.
  if (isPlainGame() && object.kind != UiObject::kStallGoods)
    return KuiItemdesc::create(object, std::move(closed), mode);
  return KuiItemdescVN::create(object, std::move(closed), mode);
}

KuiItemdesc* createGoodsPopup(int shop, const KUiItemdObject& object) {
  ChatBar::hidePassing();
  if (isPlainGame()) return KuiItemdesc::createForGoods(shop, object);
  return KuiItemdescVN::createForGoods(shop, object);
}

KuiItemdesc* showItemPopup(OlderDialog& window, const KUiItemdObject& tapped, ItemView::Mode mode) {
  window.removeChild(kPopupTag);
  window.removeChild(kComparedTag);
  closeOthers(window);
  KuiItemdesc* const popup = createItemPopup(tapped, [&window] { window.removeChild(kComparedTag); }, mode);
  if (!popup) return nullptr;
  popup->setPosition(window.toOwn({0, 0}));  // it covers the screen, wherever the window is
  window.addChild(popup, 3, kPopupTag);
  return popup;
}

KuiItemdesc* showItemPopups(OlderDialog& window, const KUiItemdObject& tapped, ItemView::Mode mode) {
  KuiItemdesc* const popup = showItemPopup(window, tapped, mode);
  if (!popup) return nullptr;

  const KItem& item = Item[tapped.index];
  const KItemList& list = Player[1].m_ItemList;
  const int place = item.Genre == ItemGenre::kEquipment ? KItemList::GetEquipPlace(item.DetailType) : -1;
  int worn = place >= 0 ? list.m_EquipItem[static_cast<size_t>(place)] : 0;
  if (!worn && place >= 0 && item.DetailType == EquipKind::kRing)
    worn = list.m_EquipItem[static_cast<size_t>(Gear::Ring2)];
  if (!worn || worn == tapped.index || tapped.container == Container::kWorn) return popup;
  KUiItemdObject other;
  other.index = worn;
  other.container = Container::kWorn;  // its active attributes are marked
  other.width = tapped.width;
  other.rect = tapped.rect;
  KuiItemdesc* const compared = createItemPopup(other, {}, ItemView::Compared);
  window.addChild(compared, 2, kComparedTag);
  compared->setLayerPos(placeBeside(*popup, compared->getLayerSize()));
  return popup;
}
