/*
 * Shows the item worn in each make-to slot and opens a small menu above a slot that holds such a
 * box. The menu hangs on a cover over the whole screen, and m_catcher both owns the way to close
 * it and tells whether it is open. Its choices open the crafting window with a copy of the box, or
 * empty the box into the main bag and take it off. Nothing is moved locally: taking off only sends
 * move requests, so refreshMakeToSlots has to be called once the worn items change.
 */
#include "gui/hud/controls/MakeToSlots.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/hud/HudParts.h"
#include "gui/windows/crafting/ZELGuiMakeTo.h"
#include "model/items/ItemRequests.h"
#include "model/items/ItemUtil.h"
#include "res/sprites/ZELPakManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr Size kMenuSize{110, 76};

// Gives null without a player. Look the item up again for each use instead of keeping the pointer.
const _Object* wornItem(int slot) {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  if (!player) return nullptr;
  return player->getItemByLocation(LocationType::Worn, static_cast<uint16_t>(slot), EquipCell::MakeToBox);
}

void toast(const std::string& text) { ZELGameGuiManager::showToast(text); }

// Moves the box's content and then the box itself into the main bag.
void takeOff(uint32_t boxId) {
  if (!isConnected()) return toast("Chưa kết nối máy chủ!");
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  if (!player) return;
  std::vector<uint32_t> itemIds;
  // An item lies in this box if its location has the box type and its table is the box's own id.
  for (const auto& [id, item] : player->items())
    if (item.location.type == LocationType::MakeToBox && item.location.table == boxId) itemIds.push_back(id);
  const int inside = static_cast<int>(itemIds.size());
  // The box goes last, so that its content is moved out before it.
  itemIds.push_back(boxId);

  std::vector<std::pair<int, int>> cells;
  const int free = ZELGameGuiManager::collectFreeMainBagCells(inside + 1, cells);
  // It is all or nothing: with 3 items inside, 4 free cells are needed, and with fewer no request
  // is sent. This also guarantees a cell for each index in the loop below.
  if (free <= inside)
    return toast(
        textf("Cần %d ô trống trong hành trang chính để tháo bảo hạp (đang có %d)!", inside + 1, free));
  for (size_t i = 0; i < itemIds.size(); ++i)
    sendMoveItem(itemIds[i], {LocationType::Bag, 0, static_cast<uint16_t>(cells[i].first),
                              static_cast<uint16_t>(cells[i].second)});
  toast(inside == 0 ? "Đang tháo Nguyệt Quang Bảo Hạp..."
                    : textf("Đang dọn %d vật phẩm trong bảo hạp về hành trang rồi tháo...", inside));
}

}  // namespace

MakeToSlots::MakeToSlots(Node& hud) : m_hud(hud) {
  for (int slot = 0; slot < kCount; ++slot) {
    m_slots[slot] = hud.child<Sprite>(textf("AddMakeTo%d", slot + 1));
    if (m_slots[slot]) m_slots[slot]->whenClicked([this, slot] { showMakeToSlotMenu(slot); });
  }
  refreshMakeToSlots();
}

void MakeToSlots::refreshMakeToSlots() {
  for (int slot = 0; slot < kCount; ++slot) {
    Sprite* cell = m_slots[slot];
    if (!cell) continue;
    cell->removeChildren();
    if (const _Object* item = wornItem(slot); item && item->baseId != 0)
      cell->add(ZELPakManager::getInstance()->createSprite(GetItemPicLocation(*item)),
                centerOf(cell->size()));
  }
}

void MakeToSlots::showMakeToSlotMenu(int slot) {
  // An open menu is closed whichever slot is asked for, so moving to the other slot takes a second
  // tap.
  if (m_catcher) return closeMakeToSlotMenu();
  const _Object* box = wornItem(slot);
  if (!box) return toast("Ô này để đeo Nguyệt Quang Bảo Hạp, dùng hợp thành và thăng sao.");
  if (box->baseId != ItemId::MakeToBox || !m_slots[slot]) return;

  const Size screen = m_hud.size();
  m_catcher = addMenuCover(m_hud, HudZ::MakeToMenu, [this] { closeMakeToSlotMenu(); });
  const Size cell = m_slots[slot]->size();
  // The middle of the cell's top edge goes through world coordinates, as the cell and the cover
  // may have different parents.
  const Vec2 above = m_catcher->toOwn(m_slots[slot]->toWorld({cell.width / 2, cell.height})) + Vec2{0, 6};
  const float half = kMenuSize.width / 2;
  // The menu is anchored at the middle of its bottom edge, so x keeps half its width, 55, from
  // both sides: on a screen 800 wide, 790 becomes 745. The upper limit of y leaves room for its
  // full height.
  Panel* menu = m_catcher->add(Panel::create(kMenuSize),
                               {std::max(std::min(above.x, screen.width - half), half),
                                std::max(std::min(above.y, screen.height - kMenuSize.height), half)});
  menu->setAnchor({0.5f, 0});
  menu->setFill({0, 0, 0, 220});
  menu->setTouchable(true);

  const auto addChoice = [&](const char* title, float y, const std::function<void()>& chosen) {
    menu->add(ZELGameGuiManager::createCommonButton(title), {half, y})->whenClicked([this, chosen] {
      closeMakeToSlotMenu();
      chosen();
    });
  };
  // Both choices capture values, not the pointer, since the item may have changed or gone by the
  // time a button is tapped.
  addChoice("Sử dụng", 56, [copy = *box, slot] { ZELGuiMakeTo::open(copy, slot); });
  addChoice("Tháo ra", 20, [id = box->thisId] { takeOff(id); });
}

void MakeToSlots::closeMakeToSlotMenu() {
  // The member is cleared before the node is removed, so it never points to a removed cover.
  if (m_catcher) std::exchange(m_catcher, nullptr)->removeFromParent();
}
