/*
 * Shows the main bag from a layout, or a bare box with a title and a close button if the layout
 * cannot be loaded. The layout supplies places and sizes; the item grid, the sub-bag cells and the
 * touch areas are created over its controls. Item changes refresh the window through updateItems,
 * while `update` polls the money. A click on an item opens its menu; a right click uses the item
 * at once unless an open window takes items. Controls that the layout lacks stay null, and the
 * refresh code skips them.
 */
#include "gui/windows/bag/ZELGuiItem.h"

#include <cmath>

#include "gui/ZELGameGuiManager.h"
#include "gui/items/ItemCell.h"
#include "gui/items/PlayerItems.h"
#include "gui/kit/DoubleClick.h"
#include "gui/kit/Widgets.h"
#include "gui/windows/bag/BagActions.h"
#include "gui/windows/bag/BagMenu.h"
#include "gui/windows/bag/BagNeighbors.h"
#include "model/items/BagRules.h"
#include "model/items/ItemRequests.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// The controls of "gui/itemdialog.xml"
enum Tag { GridArea = 2, Close = 10, FirstSubBag = 300, Arrange = 308, OwnStall = 309 };
constexpr int kMoneyTags[] = {11, 20, 30};

constexpr float kPanelScale = 1.2f;
constexpr char kArt[] = "UI/res/hanhtrangchinh.png", kClosePicture[] = "UI/UIcommon/Close_c1.png";
constexpr Size kButtonSize{40, 40};
constexpr float kMoneyWidth = 220;     // a longer amount would leave the window
constexpr float kButtonAreaLift = 40;  // the art draws the two buttons this far above their controls

void arrangeBag() {
  // Without a planned request nothing is sent.
  if (const std::optional<BagArrangeRequest> request = planArrangement(ownedItems()))
    sendArrangement(*request, ownedItems());
}

// A transparent area with the control's size and place.
Panel* addTouchArea(Node& panel, const Node& control, const char* name, int z,
                    std::function<void()> onClick) {
  Panel* area = panel.add(Panel::create(control.size()), control.position(), z);
  area->setAnchor(control.anchor());
  area->setName(name);
  area->whenClicked(std::move(onClick));
  return area;
}

// The amount is drawn by a rich text that is a child of the label, so the previous child must go
// first or the amounts would pile up. The label's own text is emptied so that it does not show
// beneath.
void setMoneyLabel(Label* label, uint32_t amount) {
  if (!label) return;
  label->setText("");
  label->removeChildren();
  RichText* text =
      label->add(ZELGameGuiManager::createMoneyRichText(amount, kit::kFont, 16), {0, label->size().height});
  text->setAnchor({0, 1});
  // Both heights are 1, so only the width can reduce the scale: a text 275 wide in a label of 150
  // gets 220 / 275 = 0.8.
  text->setScale(shrinkToFit({text->size().width, 1}, {std::max(label->size().width, kMoneyWidth), 1}));
}

}  // namespace

ZELGuiItem* ZELGameGuiManager::AddItem() { return openWindow<ZELGuiItem>({WindowParent::None}); }

Frame* ZELGuiItem::panelArt() { return app().pictures.frame(kArt); }

bool ZELGuiItem::init() {
  if (!Layer::init()) return false;
  setName("bag");
  m_panel = ZELGameGuiManager::loadXMLDialog("gui/itemdialog.xml");
  if (m_panel) {
    buildPanel();
    buildButtons();
    buildCells();
    listenForDrags();
  } else {
    buildFallback();
  }
  // Registered for the fallback too, where updateItems returns at once because m_grid is null.
  whenItemsChange(*this, [this] { updateItems(); });
  startUpdates();
  return true;
}

void ZELGuiItem::buildPanel() {
  m_panel->setScale(kPanelScale);
  m_panel->setAnchor({0.5f, 0.5f});
  add(m_panel, kit::screenCenter());
  if (Frame* frame = panelArt()) {
    const Size panel = m_panel->size();
    Sprite* art = m_panel->add(Sprite::create(frame), {0, panel.height}, -1);
    art->setAnchor({0, 1});
    // Only a picture drawn at a multiple of the layout's size is reduced.
    const float width = art->size().width;
    // Art 800 wide on a panel of 400 is halved; art 500 wide leaves a remainder and keeps its
    // size.
    const float scale = std::fmod(width, panel.width) == 0 ? panel.width / width : 1;
    art->setScale(scale);
    // The art hangs from the panel's top edge, so art taller than the panel reaches below it.
    // Raising the panel by half the difference centres the art on the screen: 500 against 400
    // gives 1.2 / 2 * 100 = 60.
    m_panel->setPosition(m_panel->position() +
                         Vec2{0, kPanelScale / 2 * (scale * art->size().height - panel.height)});
  }
  for (size_t i = 0; i < m_moneyLabels.size(); ++i) m_moneyLabels[i] = m_panel->child<Label>(kMoneyTags[i]);
  // A click has an effect only during a trade, since openTradeMoneyInput looks for a running one.
  if (m_moneyLabels[0]) addTouchArea(*m_panel, *m_moneyLabels[0], "silver", 120, bag::openTradeMoneyInput);
}

void ZELGuiItem::buildButtons() {
  if (Button* close = m_panel->child<Button>(Close)) {
    close->setPictures(kClosePicture, kClosePicture);
    close->setSize(kButtonSize);
    close->setName("close");
    close->whenClicked([this] { onClose(); });
  }
  constexpr struct {
    Tag tag;
    const char* name;
    void (*action)();
  } kButtons[] = {{OwnStall, "ownStall", bag::toggleOwnStall}, {Arrange, "arrange", arrangeBag}};
  for (const auto& entry : kButtons) {
    Button* button = m_panel->child<Button>(entry.tag);
    if (!button) continue;
    // The layout's button no longer takes touches; the area added for it does.
    button->setTouchable(false);
    // A double click must run the action once, as a second call of toggleOwnStall would undo the
    // first.
    Panel* area = addTouchArea(*m_panel, *button, entry.name, 50, kit::oncePerDoubleClick(entry.action));
    // A control without a size would give an area that cannot be hit.
    if (area->size().width < 1 || area->size().height < 1) area->setSize(kButtonSize);
    area->setPosition(area->position() + Vec2{0, kButtonAreaLift});
  }
}

void ZELGuiItem::buildCells() {
  Node* area = m_panel->child(GridArea);
  if (!area) return;
  // The control only marks the place: its size is divided among the cells, and the grid takes over
  // its position and anchor.
  area->setVisible(false);
  const Size cellSize{area->size().width / kMainBagGrid.columns, area->size().height / kMainBagGrid.rows};
  m_grid = m_panel->add(ItemGrid::create(kMainBagGrid, cellSize, {.countSize = 14, .countOutline = 1}),
                        area->position(), 10);
  m_grid->setAnchor(area->anchor());
  m_grid->whenCellClicked([this](ItemCell& cell) { onItemClicked(cell); });
  m_grid->whenCellRightClicked([this](ItemCell& cell) {
    // Checked at the moment of the click. Beside a window that takes items the menu opens, so that
    // the item can be handed over instead of being worn, taken off or used.
    if (cell.item() && bag::openWindowsFor(*cell.item()).takesItems()) return onItemClicked(cell);
    bag::useAtOnce(cell.item(), bag::wearTakeOffOrUse);
  });

  for (int i = 0; i < std::ssize(m_subBagCells); ++i) {
    // Index i picks both the layout slot with tag 300 + i and, in updateItems, the worn sub-bag at
    // position i, so the two loops must count alike.
    Node* slot = m_panel->child(FirstSubBag + i);
    if (!slot) continue;
    ItemCell* cell = slot->add(ItemCell::create(slot->size(), {.iconScale = 0.8f, .countSize = 0}), {});
    cell->setAnchor({0, 0});
    cell->whenClicked([this, cell] { onItemClicked(*cell); });
    m_subBagCells[i] = cell;
  }
}

// Leaves m_panel, m_grid and the money labels null. The window can then be closed but not dragged,
// and the edge functions answer with the layer's own x.
void ZELGuiItem::buildFallback() {
  const Size screen = kit::screenSize();
  const auto at = [&](float x, float y) { return Vec2{x * screen.width, y * screen.height}; };
  kit::swallowTouches(*add(LayerColor::create({30, 30, 80, 220}, {0.6f * screen.width, 0.7f * screen.height}),
                           at(0.2f, 0.15f)));
  kit::addLabel(*this, "Túi đồ", {.size = 20}, at(0.5f, 0.78f));
  Button* close = add(Button::create(), at(0.79f, 0.84f), 1);
  close->setSize(kButtonSize);
  close->setTitle("X", {.size = 18});
  close->whenClicked([this] { onClose(); });
}

void ZELGuiItem::listenForDrags() {
  listen({.began =
              [this](const Touch& touch) {
                // Only a touch that starts a drag brings the window to the front here.
                if (!m_drag.begin(m_panel, touch)) return false;
                ZELGameGuiManager::raise(this);
                return true;
              },
          .moved = [this](const Touch& touch) { m_drag.move(touch); }});
  // The wheel scrolls nothing; the handler just tells whether the pointer is over the panel.
  whenWheel([this](Vec2 at, float) { return m_panel->covers(at); });
}

void ZELGuiItem::onEnter() {
  Layer::onEnter();
  // Fills the cells without waiting for the next item change.
  updateItems();
}

void ZELGuiItem::update(float) {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  // Comparing with the amounts last drawn avoids rebuilding the rich texts on every update.
  if (player && (player->m_mainUserData.silver != m_shownSilver ||
                 player->m_mainUserData.money20 != m_shownSecondMoney))
    showPlayerMoney();
}

void ZELGuiItem::updateItems() {
  if (!m_grid) return;
  showPlayerMoney();
  // Container 0 is the main bag; a sub-bag window passes the id of its bag item instead.
  m_grid->showBag(ownedItems(), 0);
  for (size_t i = 0; i < m_subBagCells.size(); ++i)
    if (m_subBagCells[i])
      m_subBagCells[i]->setItem(findWornItem(ownedItems(), EquipCell::SubBag, static_cast<uint16_t>(i)));
}

void ZELGuiItem::showPlayerMoney() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  // Without a player the amounts last shown stay.
  if (!player) return;
  m_shownSilver = player->m_mainUserData.silver;
  m_shownSecondMoney = player->m_mainUserData.money20;
  updateMoney(m_shownSilver, m_shownSecondMoney, player->m_mainUserData.money30);
}

void ZELGuiItem::updateMoney(uint32_t silver, uint32_t second, uint32_t third) {
  setMoneyLabel(m_moneyLabels[0], silver);
  setMoneyLabel(m_moneyLabels[1], second);
  setMoneyLabel(m_moneyLabels[2], third);
}

void ZELGuiItem::onItemClicked(ItemCell& cell) {
  // The open windows are looked up for each click, so the menu fits the moment. An empty cell
  // opens nothing.
  if (const _Object* item = cell.item())
    bag::showMainBagMenu(*item, cell.topLeftInWorld(), bag::openWindowsFor(*item));
}

void ZELGuiItem::onClose() {
  removeFromParent();
  ZELGameGuiManager::getInstance()->forgetWindow<ZELGuiItem>();
}

float ZELGuiItem::ArtLeftEdgeX() const { return m_panel ? m_panel->toWorld({}).x : position().x; }

float ZELGuiItem::ArtRightEdgeX() const {
  return m_panel ? m_panel->toWorld({m_panel->size().width, 0}).x : position().x;
}

void ZELGuiItem::ShiftArtLeftEdgeTo(float x) {
  // Moves the whole layer by the distance still missing: an edge at 100 that belongs at 340 moves
  // it by 240. Only x changes.
  if (m_panel) setPosition(position() + Vec2{x - ArtLeftEdgeX(), 0});
}
