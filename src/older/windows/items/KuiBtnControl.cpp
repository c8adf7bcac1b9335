#include "older/windows/items/KuiBtnControl.h"

#include "core/UiSound.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/ItemActions.h"
#include "older/windows/kit/OlderButton.h"
#include "older/windows/kit/SprFrame.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemList.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr Color4B kField{0, 0, 0, 125};
constexpr float kRow = 60, kWidth = 40;
constexpr int kSecondsBetween = 3;

void say(const char* key) { ccMessageBox_new(coreText(key).c_str(), "", true, 1); }

bool isTimedOrBound(const KItem& item) { return item.ExpireYear > 0 || item.Bound; }

bool putInto(const KUiItemdObject& item, int room) {
  ask(request::LayItem{item.in(Container::kBag), room});
  return true;
}

// The window that a key works beside; it may have closed since the bag was opened. 0: any.
int windowOf(KuiBtnControl::Key key) {
  using enum KuiBtnControl::Key;
  switch (key) {
    case Repair:
    case Sell: return OpenUi::kShop;
    case Store:
    case Store1:
    case Store2:
    case Store3: return OpenUi::kStorage;
    case Give: return OpenUi::kGive;
    case Compound: return OpenUi::kCompound;
    case Craft: return OpenUi::kCrafting;
    default: return 0;
  }
}

}  // namespace

std::vector<KuiBtnControl::Placed> KuiBtnControl::keysBeside(int openUiState) {
  using enum Key;
  switch (openUiState) {
    case OpenUi::kNone:
    case OpenUi::kBag:
    case OpenUi::kCompanionBag:
    case OpenUi::kChat:
      return {{Split, "Btn_Split", 0},
              {Use, "Btn_Used", 1},
              {Drop, "Btn_Throw", 2},
              {Link, "Btn_Selling", 3},
              {Dismantle, "Btn_Decay", 4}};
    case OpenUi::kGive: return {{Give, "Btn_PutInto", 2}};
    case OpenUi::kShop:
      return {{Split, "Btn_Split", 0}, {Use, "Btn_Used", 1}, {Repair, "Btn_Fixed", 2}, {Sell, "Btn_Sell", 3}};
    case OpenUi::kCharacter: return {{Split, "Btn_Split", 0}, {Use, "Btn_Used", 1}, {Link, "Btn_Selling", 2}};
    case OpenUi::kStorage:
      return {{Store, "Btn_Storage", 0},
              {Store1, "Btn_Storage1", 1},
              {Store2, "Btn_Storage2", 2},
              {Store3, "Btn_Storage3", 3}};
    case OpenUi::kCompound: return {{Compound, "Btn_PutInto", 2}};
    case OpenUi::kCrafting: return {{Craft, "Btn_PutInto", 2}};
    default: return {};
  }
}

bool KuiBtnControl::init(Size size) {
  const std::vector<Placed> keys = keysBeside(nOpenUiState);
  if (!LayerColor::init({0, 0, 0, 0}, size)) return false;
  const std::string normal = sprFrame("\\spr\\ui3\\older\\item_button.spr", 0),
                    pressed = sprFrame("\\spr\\ui3\\older\\item_button.spr", 1);
  if (normal.empty()) return true;
  if (keys.size() > 1) {
    const float height = kRow * static_cast<float>(keys.size());
    add(LayerColor::create(kField, {size.width, height}), {0, size.height - height});
  }
  for (const Placed& placed : keys) {
    const float y = size.height - kRow * (static_cast<float>(placed.row) + 0.5f);
    Button* const button = add(OlderButton::create(normal, pressed), {kWidth / 2 + 1, y});
    button->setSize({kWidth, kRow});
    button->setTitle(coreText(placed.caption), {.size = 12});
    button->setName(placed.caption);
    button->whenClicked([this, key = placed.key] { touchBtnEvent_baofu(key); });
  }
  return true;
}

void KuiBtnControl::UpItemData(const KUiItemdObject* item) {
  m_item = item ? std::optional(*item) : std::nullopt;
}

void KuiBtnControl::forget(int item) {
  if (m_item && m_item->index == item) m_item.reset();
}

void KuiBtnControl::touchBtnEvent_baofu(Key key) {
  if (!g_pCoreShell || !g_GameWorld) return UpItemData(nullptr);
  if (!m_item || m_item->index == 0) return say("Item_Miss_Error");
  if (!Item->isSlot(m_item->index)) return say("Item_Error");
  if (Player[1].m_ItemList.getLock(m_item->index)) return;
  const bool worksAlways = key == Key::Use || key == Key::Repair || key == Key::Drop || key == Key::Link;
  if (!worksAlways && g_pCoreShell->GetAutoplayid(false)) return say("Item_Auto_Error");

  if (const int window = windowOf(key); window && window != nOpenUiState) return say("G_TEXT_ERROR");

  const bool isPaced = key != Key::Split && key != Key::Repair && key != Key::Sell && key != Key::Link &&
                       key != Key::Dismantle;
  if (isPaced) {
    int& last = m_pressed[key];
    const int now = ask(query::WorldSeconds{});
    if (last && now - last < kSecondsBetween) return;
    last = now;
  }
  if (act(key, KUiItemdObject(*m_item))) UpItemData(nullptr);
}

bool KuiBtnControl::act(Key key, const KUiItemdObject& object) {
  const KItem& item = Item[object.index];
  const bool isEquipment = item.Genre == ItemGenre::kEquipment;
  const auto refuse = [](const char* text) {
    say(text);
    return false;
  };
  // The item stays chosen until it has left the bag: if a box is full, the next one may take it.
  const auto store = [&object](int room) {
    itemAction::move(object, Container::kBag, room);
    return false;
  };
  switch (key) {
    case Key::Split:
      if (isEquipment) return refuse("Item_Split_Error");
      itemAction::split(object, 1);
      return false;
    case Key::Use: UiSoundPlay_Game(13); return itemAction::use(object);
    case Key::Repair:
      if (!isEquipment) return refuse("Item_Fix_Error");
      itemAction::repair(object);
      return false;
    case Key::Drop:
      if (isTimedOrBound(item)) {
        say("Item_Throw_Error");
        return true;
      }
      ask(request::ThrowItem{object.index, g_pCoreShell->GetAutoplayid(false) != 0});
      return true;
    case Key::Sell:
      if (isTimedOrBound(item)) return refuse("Item_Sell_Error");
      return itemAction::sell(object);
    case Key::Link:
      if (isTimedOrBound(item)) return refuse("Item_Sell_Error");
      if (itemAction::link(object) && nlinkItemData.id == static_cast<int>(item.ServerId)) {
        constexpr int kColorOfKind[] = {1, 5, 4, 17}, kColorOfGoods = 7;
        nlinkItemData.value = isEquipment ? kColorOfKind[item.getItemKind() & 3] : kColorOfGoods;
      }
      return false;
    case Key::Store: return store(itemRoom::kStorage);
    case Key::Store1: return store(itemRoom::kBox1);
    case Key::Store2: return store(itemRoom::kBox2);
    case Key::Store3: return store(itemRoom::kBox3);
    case Key::Dismantle:
      if (!isEquipment) return refuse("Item_Decay_Error_1");
      if (item.getItemKind() == 0) return refuse("Item_Decay_Error_2");
      ask(request::DismantleItem{object.index});
      return false;
    case Key::Give: return putInto(object, itemRoom::kGive);
    case Key::Compound:
    case Key::Craft:
      if (g_GameWorld->getPadCondition(object.index)) putInto(object, 12);
      return true;
  }
  return false;
}
