/*
 * Keeps three quick-use keys in step with the player's item list and uses an item when its key is
 * tapped. The functions of KgameWorld look up the open box and do nothing if there is none.
 * TempUpdataImmediacy reads the list slot by slot and passes each through UpdateImmediaItem, which
 * checks the index and counts, to HoldObject_. That one writes m_shown and the key's look
 * together, so the tap and CheckImmediacyBox work with what the player sees.
 */
#include "older/windows/items/KuiItemImmediaBox.h"

#include "core/UiSound.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/ItemLook.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/autoplay/OwnItems.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemList.h"
#include "older/world/items/Places.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"

namespace {

constexpr int kTapSound = 13;
constexpr int64_t kQuiet = 10'000;  // ms

}  // namespace

void KgameWorld::UpdateImmediaItem(int slot, int kind, int index) {
  // The parameter `slot` doesn't hide the namespace: before `::`, the language looks only for
  // namespaces, types and templates.
  if (auto* const box = dialog<KuiItemImmediaBox>(slot::kQuickItems))
    box->UpdateImmediaItem(slot, kind, index);
}

int KgameWorld::CheckImmediacyBox(int genre, int detail, int particular) {
  // The answer is 0 both when no slot has such an item and when the box isn't open.
  const auto* const box = dialog<KuiItemImmediaBox>(slot::kQuickItems);
  return box && box->CheckImmediacyBox(genre, detail, particular);
}

void KgameWorld::UpdateItemImmediacyBox() {
  if (auto* const box = dialog<KuiItemImmediaBox>(slot::kQuickItems)) box->TempUpdataImmediacy();
}

void KgameWorld::clearQuickItems() {
  if (auto* const box = dialog<KuiItemImmediaBox>(slot::kQuickItems)) box->clearItemData();
}

bool KuiItemImmediaBox::init(const Style& style) {
  if (!Layer::init()) return false;
  m_style = style;
  m_box = add(Sprite::create(style.picture), style.at.on(size()));
  m_box->setAnchor({1, 0.5f});
  for (int i = 0; i < kSlots; ++i) {
    Parts& parts = m_parts[static_cast<size_t>(i)];
    parts.key = m_box->add(Button::create(), style.slots[static_cast<size_t>(i)].on(m_box->size()));
    parts.key->setSize({style.size, style.size});
    parts.key->setName("quick_" + std::to_string(i + 1));
    // `parts` may be captured by reference because m_parts is an array inside this box, so its
    // elements stay where they are as long as the box lives.
    parts.key->whenClicked([this, i, &parts] {
      if (slot(i).item) return ImmediaCallback(i);
      // An empty slot explains itself at most once in 10 seconds, each slot with its own deadline.
      // A nonzero m_nItemRef picks the text that the medicine has run out, zero the one that
      // nothing was assigned yet.
      if (!parts.quiet.isOver()) return;
      parts.quiet.start(kQuiet);
      tellPlayer(Player[1].m_nItemRef[static_cast<size_t>(i)]
                     ? "Thuốc của ô này đã hết."
                     : "Ô này còn trống. Hãy bấm vào thuốc trong hành trang, rồi chọn phím cho nó.");
    });
    parts.field = parts.key->add(LayerColor::create(style.field, {style.size, style.size}), {}, -1);
    parts.field->setVisible(false);
    parts.count = parts.key->add(
        Label::create("",
                      {.size = style.letters, .color = kYellow, .outline = 1, .font = _language_FontPath}),
        {style.size - 2, 1}, 2);
    parts.count->setAnchor({1, 0});
  }
  TempUpdataImmediacy();
  return true;
}

void KuiItemImmediaBox::HoldObject_(int slot, Slot shown) {
  if (slot < 0 || slot >= kSlots) return;
  Parts& parts = m_parts[static_cast<size_t>(slot)];
  // Has to be worked out before m_shown is overwritten. For the same item only the count changes
  // and the sprite stays.
  const bool same = parts.picture && m_shown[static_cast<size_t>(slot)].item == shown.item;
  m_shown[static_cast<size_t>(slot)] = shown;
  parts.count->setText(shown.item ? std::to_string(shown.count) : "");
  parts.field->setVisible(shown.item != 0);
  parts.key->setVisible(shown.item || !m_style.hidesEmpty);
  if (same && shown.item) return;
  if (parts.picture) parts.picture->removeFromParent();
  if (!shown.item) return;
  Sprite* const picture = Sprite::create(sprFrame(itemLook::pictureOf(Item[shown.item]), 0));
  const float own = std::max(picture->size().width, picture->size().height);
  // Fits the longer side into the slot but enlarges by 1.2 at most. In a slot of 40, a picture of
  // 80 gets 0.5, and one of 20 gets 1.2 instead of 2.
  if (own > 0) picture->setScale(std::min(1.2f, m_style.size / own));
  parts.picture = parts.key->add(picture, {m_style.size / 2, m_style.size / 2});
}

void KuiItemImmediaBox::TempUpdataImmediacy() {
  for (int i = 0; i < kSlots; ++i) {
    const int item = Player[1].m_ItemList.GetImmediacyItemIndex(i);
    UpdateImmediaItem(i, item > 0, item);
  }
}

void KuiItemImmediaBox::UpdateImmediaItem(int slot, int present, int item) {
  // The index is checked before `Item` is read with it; one that fails empties the slot.
  if (!present || !decltype(Item)::Object::isSlot(item)) return HoldObject_(slot, {});
  // The count is the query's answer plus the item's own stack: 12 and a stack of 5 show 17.
  HoldObject_(slot, {item, ask(query::CountOfSame{item}) + Item[item].StackCount});
}

void KuiItemImmediaBox::clearItemData() {
  for (int i = 0; i < kSlots; ++i) HoldObject_(i, {});
}

bool KuiItemImmediaBox::CheckImmediacyBox(int genre, int detail, int particular) const {
  return std::ranges::any_of(m_shown, [&](const Slot& shown) {
    // For an empty slot this only binds a reference to Item[0]; shown.item is tested before a
    // field is read.
    const KItem& item = Item[shown.item];
    return shown.item && item.Genre == genre && item.DetailType == detail &&
           item.ParticularType == particular;
  });
}

void KuiItemImmediaBox::setUsed(int slot) {
  for (int i = 0; i < kSlots; ++i)
    if (Sprite* const picture = m_parts[static_cast<size_t>(i)].picture.get())
      picture->setColor(i == slot ? kRed : kWhite);
  constexpr float kSeconds = 0.5f;  // red, the potions look alike
  // Only a real slot starts the timer. The call with -1 matches no slot, so it turns all pictures
  // white and ends there.
  if (slot >= 0) tasks().after(kSeconds, "used", [this] { setUsed(-1); });
}

// Expects a filled slot, which the key's handler has checked.
void KuiItemImmediaBox::ImmediaCallback(int i) {
  UiSoundPlay_Game(kTapSound);
  setUsed(i);
  // Where all levels of a potion have the same name, a weak one may lie on the key.
  const std::string& name = Item[slot(i).item].Name;
  // The name is only a filter: the item used may be another than the one shown. If none is at
  // hand, no request goes out.
  if (const ItemListEntry* const entry = bestAtHand([&](const KItem& item) { return item.Name == name; }))
    ask(request::UseItem{itemObject(entry->nIdx, entry->position())});
  TempUpdataImmediacy();
}
