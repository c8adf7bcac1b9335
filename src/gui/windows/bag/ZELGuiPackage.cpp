/*
 * Shows the contents of one container as a grid of cells. `init` takes the grid size from the bag
 * item, sizes the panel by its background and then centres the grid on it; later item changes
 * either redraw the cells or close the window. Id 0 stands for no bag item: it keeps the default
 * grid size and adds a line with the silver in the bags. Clicks lead to the sub-bag menu or, for a
 * right click with no window that takes items, to immediate use.
 */
#include "gui/windows/bag/ZELGuiPackage.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/items/ItemCell.h"
#include "gui/items/PlayerItems.h"
#include "gui/kit/Widgets.h"
#include "gui/windows/bag/BagActions.h"
#include "gui/windows/bag/BagMenu.h"
#include "res/sprites/ZELPakManager.h"

namespace {

constexpr float kCellSide = 38, kPanelScale = 1.2f;
constexpr char kClosePicture[] = "UI/UIcommon/Close_c1.png";

Sprite* backgroundFor(BagGrid grid) {
  // Accepts a picture named in either order: a grid of 6 columns and 4 rows tries hanhtrang_6_4
  // and then hanhtrang_4_6.
  for (const auto& [first, second] : {std::pair{grid.columns, grid.rows}, std::pair{grid.rows, grid.columns}})
    if (Frame* frame = app().pictures.frame(textf("UI/res/hanhtrang_%d_%d.png", first, second)))
      return Sprite::create(frame);
  return ZELPakManager::getInstance()->createSprite({"data/interfaces1.gl", 26, 0});
}

}  // namespace

ZELGuiPackage* ZELGameGuiManager::AddPackage1(uint32_t table) {
  return replaceWindow<ZELGuiPackage>({.slot = 0}, table);
}

ZELGuiPackage* ZELGameGuiManager::AddPackage2(uint32_t table) {
  return replaceWindow<ZELGuiPackage>({.slot = 1}, table);
}

bool ZELGuiPackage::init(uint32_t itemId) {
  if (!ZELGuiDialog::init("")) return false;
  setName("subBag");
  m_itemId = itemId;
  if (itemId != 0) m_gridSize = gridOfContainer(ownedItems(), itemId);

  Panel* panel = add(Panel::create(), kit::screenCenter(), 110);
  panel->setAnchor({0.5f, 0.5f});
  panel->setScale(kPanelScale);
  setLayout(panel);
  // Sets the panel's size, so it must run before the size is read for the close button and the
  // grid.
  addBackground(*panel);
  const Size size = panel->size();

  Button* close =
      panel->add(Button::create(kClosePicture, kClosePicture), {size.width - 15, size.height - 22}, 100);
  close->setSize({40, 40});
  close->setName("close");
  close->whenClicked([this] { onClose(); });

  m_grid = ItemGrid::create(m_gridSize, {kCellSide, kCellSide});
  m_grid->setAnchor({0, 1});
  const Vec2 margin = kit::centerOf(*panel) - kit::centerOf(*m_grid);
  // Centred, then moved 4 right and 22 down. On a panel of 320 x 300, a grid of 228 x 228 has
  // margins of 46 and 36, so its top left corner goes to (50, 242).
  panel->add(m_grid, {margin.x + 4, size.height - margin.y - 22}, 111);
  for (ItemCell* cell : m_grid->cells())
    cell->whenTouched([this, cell](TouchPhase phase, const Touch&) { onItemClicked(*cell, phase); });
  m_grid->whenCellRightClicked([this](ItemCell& cell) {
    if (cell.item() && bag::openWindowsFor(*cell.item()).takesItems())
      return onItemClicked(cell, TouchPhase::Ended);
    bag::useAtOnce(cell.item(), bag::wearOrUseFromSubBag);
  });
  if (itemId == 0)
    m_silverLabel = kit::addLabel(*panel, "0", {.size = 16, .color = kYellow}, {100, 20}, {0, 0.5f}, 115);

  whenItemsChange(*this, [this] {
    const _Object* const bag = findItem(ownedItems(), m_itemId);
    // A bag that is found but no longer worn closes its window, and the return keeps the cells
    // from being redrawn after that. If no item has the id, as with id 0, the window stays.
    if (bag && !bag->location.isWorn()) return onClose();
    updateItems();
  });
  startUpdates();
  updateItems();
  return true;
}

void ZELGuiPackage::addBackground(Node& panel) {
  if (Sprite* picture = backgroundFor(m_gridSize)) {
    panel.setSize(picture->size());
    panel.add(picture, kit::centerOf(panel), -2);
    return;
  }
  // With no picture at all the size follows from the grid: 4 columns and 5 rows give 4 * 38 + 40 =
  // 192 by 5 * 38 + 80 = 270.
  panel.setSize({m_gridSize.columns * kCellSide + 40, m_gridSize.rows * kCellSide + 80});
  kit::addFill(panel, {20, 20, 40, 240}, {0, 0, panel.size().width, panel.size().height}, -1);
}

void ZELGuiPackage::update(float) {
  if (m_silverLabel) m_silverLabel->setText(std::to_string(silverInBags(ownedItems())));
}

void ZELGuiPackage::updateItems() { m_grid->showBag(ownedItems(), m_itemId); }

void ZELGuiPackage::onItemClicked(ItemCell& cell, TouchPhase phase) {
  // Raised as soon as the touch begins, even on an empty cell; the menu waits for the end of the
  // touch.
  if (phase == TouchPhase::Began) ZELGameGuiManager::raise(this);
  if (const _Object* item = cell.item(); item && phase == TouchPhase::Ended)
    bag::showSubBagMenu(*item, cell.topLeftInWorld(), bag::openWindowsFor(*item));
}
