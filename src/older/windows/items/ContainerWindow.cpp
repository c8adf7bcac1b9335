/*
 * Shows what one container holds and turns taps, drags and the keys beside the panel into
 * requests. A derived window calls addItems, which builds the grid, hooks up its callbacks and
 * shows a place; show then switches to another. The keys work on the grid's chosen item, which
 * they get through chosen(). A move is only asked for here: the grid changes when UpdateData or
 * UpdateItem runs.
 */
#include "older/windows/items/ContainerWindow.h"

#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/ItemActions.h"
#include "older/windows/items/ItemPopups.h"
#include "older/windows/items/KuiItem.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/items/ItemLines.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KItem.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr int kPopupTag = 1001, kComparedTag = 1002;

}  // namespace

ItemArea plainItemArea(float top, PanelArea list) {
  constexpr int kGrid = 0;
  // The grid form keeps Look's defaults, 5 by 6 squares of 28. With `top` at 60, the first cell's
  // upper left corner lies 60 below the panel's upper edge.
  if (_ui_store_model == kGrid) return {.corner = {24, panelSize::H - top}};
  return {.look = {.columns = 3, .rows = 10, .cell = 50, .gap = 6, .margin = 0},
          .list = list,
          .paintsSquares = true};
}

ContainerWindow::~ContainerWindow() = default;

void ContainerWindow::addItems(ItemArea area, Place place) {
  // Dragging is switched on whatever the caller's look says; `area` is a copy, so the caller's own
  // stays as it was.
  area.look.draggable = true;
  m_grid = area.addTo(panel());
  m_grid->tapped = [this](OlderCell& cell) {
    // While the container is locked, a list shows no popup, but items at their places can still be
    // looked at. In both forms the choice is then dropped and the player told why.
    if (isUnlocked() || !isList()) showItemPopup(*this, cell.tapped(), ItemView::Plain);
    if (isUnlocked()) return;
    m_grid->choose(nullptr);
    replaceBox(coreText("Item_Bag_Error"));
  };
  // The target square is ignored: a drop within the grid only asks for a move into the container's
  // own room.
  m_grid->moved = [this](OlderCell& cell, int, int) { moveUp(cell.object); };
  m_grid->droppedOutside = [this](OlderCell& cell, Vec2 at, int, int) { drop(cell.object, at); };
  show(place);
}

void ContainerWindow::addItemKeys(const std::string& sprites) {
  using namespace panelSize;
  constexpr PanelLength kX = W + 20;
  const Vec2 edge = PanelPlace{W, H / 2}.on(panel().size());
  panel().add(Sprite::create("ui/btn_3.png"), edge)->setAnchor({0, 0.5f});
  addButton(sprites + "_take.spr", {kX, H / 2 + 40}, [this] { quCallBackFunc(); });
  // This key and the next get their places after they are made, since these depend on the
  // picture's height. At a height of 40 they come to H / 2 - 5 and H / 2 - 55. A null button is
  // passed over.
  if (Button* const drop = addButton(sprites + "_drop.spr", {}, [this] { qiCallBackFunc(); }))
    drop->setPosition(PanelPlace{kX, H / 2 + 35 - drop->size().height}.on(panel().size()));
  if (Button* const tidy = addButton(sprites + "_tidy.spr", {}, [this] { zenliCallBackFunc(); }))
    tidy->setPosition(PanelPlace{kX, H / 2 + 25 - tidy->size().height * 2}.on(panel().size()));
}

void ContainerWindow::show(Place place) {
  // The place is kept even without a grid, so shownPlace is right at any time. The container must
  // be set before UpdateData, because the items that the grid then adds take it.
  m_place = place;
  if (!m_grid) return;
  m_grid->choose(nullptr);
  m_grid->setContainer(infoOf(place)->container);
  // A list's grid lies somewhere inside its CellList, so the parents are searched upwards. The new
  // place starts at the top instead of where the old one was scrolled to.
  for (Node* node = isList() ? m_grid->parent() : nullptr; node; node = node->parent())
    if (auto* const list = dynamic_cast<CellList*>(node)) list->toTop();
  UpdateData();
}

void ContainerWindow::UpdateData() {
  if (m_grid) m_grid->show(ask(query::Items{m_place}));
}

void ContainerWindow::UpdateItem(const KUiObjAtRegion* object, int placed) {
  if (!m_grid) return;
  if (!object) return UpdateData();
  m_grid->change(*object, placed);
}

void ContainerWindow::touchedBeside(const Touch&) {
  if (m_grid) m_grid->choose(nullptr);
  if (!isUnlocked()) replaceBox(coreText("Item_Bag_Error"));
}

OlderCell* ContainerWindow::chosen() {
  // Both popups close before anything is checked, so they go away even if the key is then refused.
  // A result that isn't null also proves that m_grid is there, which the callers rely on.
  removeChild(kPopupTag);
  removeChild(kComparedTag);
  OlderCell* const cell = m_grid ? m_grid->chosen() : nullptr;
  if (cell && isUnlocked()) return cell;
  replaceBox(coreText(cell ? "Item_Bag_Error" : "Item_Miss_Error"));
  return nullptr;
}

void ContainerWindow::quCallBackFunc() {
  const OlderCell* const cell = chosen();
  // The guard is asked last, so a press that chosen() refuses never reaches it.
  if (!cell || !m_taking.accepts(cell->object.index)) return;
  // A copy, so that the request doesn't depend on the cell after the choice is dropped.
  const KUiItemdObject object = cell->object;
  m_grid->choose(nullptr);
  itemAction::move(object, object.container, itemRoom::kBag);
}

void ContainerWindow::qiCallBackFunc() {
  const OlderCell* const cell = chosen();
  if (!cell) return;
  const KUiItemdObject object = cell->object;
  m_grid->choose(nullptr);
  throwAway(object);
}

void ContainerWindow::drop(const KUiItemdObject& object, Vec2 at) {
  // The order decides: anywhere on the own panel means a move within the container, on the bag it
  // means taking out, and only a place without any window means throwing away. The bag must come
  // before the general test, which would take it for just another window.
  if (panel().covers(at)) return moveUp(object);
  const auto* const bag = g_GameWorld ? g_GameWorld->dialog<KuiItem>(slot::kBag) : nullptr;
  if (bag && bag->panel().covers(at) && isUnlocked()) {
    itemAction::move(object, object.container, itemRoom::kBag);
  } else if (!itemAction::isWindowAt(at)) {
    throwAway(object);
  }
}

void ContainerWindow::throwAway(const KUiItemdObject& object) {
  if (!isUnlocked()) return replaceBox(coreText("Item_Bag_Error"));
  if (!itemAction::canBeThrown(Item[object.index])) return replaceBox(coreText("Item_Throw_Error"));
  // No message is needed here, since areGoodsFree tells the player itself.
  if (itemAction::areGoodsFree()) itemAction::letGo(object.index);
}

void ContainerWindow::moveUp(const KUiItemdObject& object) {
  if (isUnlocked()) itemAction::move(object, object.container, infoOf(m_place)->room);
}

void ContainerWindow::zenliCallBackFunc() {
  // A list is tidied as a whole and needs no chosen item. At their places, one item is moved, and
  // not during automatic play unless it lies with the companion.
  if (isList()) {
    if (m_arranging.accepts()) arrangeList();
    return;
  }
  if (m_place != Place::Companion && ask(query::IsAutomatic{}))
    return replaceBox(coreText("Item_Auto_Error"));
  if (const OlderCell* const cell = chosen(); cell && m_arranging.accepts(cell->object.index))
    moveUp(cell->object);
}
