/*
 * Runs the window in which the player gathers items that somebody asked for. A changed item comes
 * in through KgameWorld::UpdateGiveItem(), which updates both the grid and m_given, the list from
 * which the answer is built. okCallBackFunc() sends that list; if the window leaves without an
 * answer, onExit() takes the items back. m_answered and m_isReplaced decide what onExit() still
 * has to do, so they must be set before the window goes.
 */
#include "older/windows/trade/KuiGive.h"

#include <algorithm>
#include <utility>

#include "core/text/Translate.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/ItemActions.h"
#include "older/windows/items/ItemPopups.h"
#include "older/windows/items/KuiItem.h"
#include "older/windows/items/KuiItemdesc.h"
#include "older/windows/kit/Markup.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemList.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

using namespace panelSize;

// An empty name gives the panel's own picture, and "_ok" gives give_ok.spr.
std::string picture(const char* name) { return "\\spr\\ui3\\older\\give" + std::string(name) + ".spr"; }

constexpr PanelLength kWrap = W - 40;  // of the text's rows

}  // namespace

KuiGive_New::Style KuiGive_New::plainStyle() {
  return {.panel = picture(""),
          .at = {W / 2, H / 2},
          .title = {W / 2, H - 80},
          .textCorner = {20, H - 188},
          .textWidth = kWrap,
          .textHeight = 83,
          .gridCorner = {22, H - 192},
          .grid = {.columns = 5, .rows = 3},
          .confirm = picture("_ok"),
          .cancel = picture("_cancel"),
          .confirmAt = {W / 2 - 38, 45},
          .cancelAt = {W / 2 + 38, 45}};
}

void KgameWorld::openGive(const char* text, const char* title, int kind, const char* first,
                          const char* second) {
  // The mark must be set before close(), because onExit() of the old window reads it to decide
  // whether to send a refusal.
  if (auto* const last = dialog<KuiGive_New>(slot::kGive)) last->giveWay();
  close(slot::kGive);
  open(slot::kGive,
       KuiGive_New::create({.title = title, .text = text, .callbackName = first, .callbackParam = second},
                           kind));
  open(slot::kBag, KuiItem::create());
}
void KgameWorld::UpdateGiveItem(KUiObjAtRegion* object, int placed) {
  if (auto* const give = dialog<KuiGive_New>(slot::kGive)) give->UpdateGiveItem(object, placed);
}

KuiGive_New* KuiGive_New::create(const KUiGiveInfo& asked, int kind) {
  return make<KuiGive_New>(asked, kind, plainStyle());
}

bool KuiGive_New::init(const KUiGiveInfo& asked, int kind, const Style& style) {
  if (!OlderDialog::init({.panel = style.panel, .at = style.at, .anchor = {1, 0.5f}, .movable = true}))
    return false;
  m_asked = asked;
  m_kind = kind;
  // The world's room for gifts is emptied so that it agrees with m_given, which starts empty.
  if (g_pCoreShell) g_pCoreShell->ClearClientRoom(itemRoom::kGive);
  addText(withoutMarks(asked.title), style.title, 12);
  addRequest(asked.text, style);
  CellGrid::Look look = style.grid;
  look.container = Container::kGive;
  m_grid = panel().add(CellGrid::create(look), style.gridCorner.on(panel().size()), 1);
  m_grid->tapped = [this](OlderCell& cell) { tap(cell); };
  if (Button* const ok = addButton(style.confirm, style.confirmAt, [this] { okCallBackFunc(); }))
    ok->setName("confirm");
  if (Button* const no = addButton(style.cancel, style.cancelAt, [this] { buttonCallBackFunc(); }))
    no->setName("cancel");
  return true;
}

void KuiGive_New::addRequest(const std::string& text, const Style& style) {
  const Size size = panel().size();
  const Size area{style.textWidth.of(size.width), style.textHeight};
  ScrollView* const view = panel().add(ScrollView::create(area), style.textCorner.on(size), 1);
  view->setAnchor({0, 0});
  RichText* const rich = RichText::create(kWrap.of(size.width));
  rich->setRowGap(2);
  AddMarkedText(*rich, encodedText(text), {.color = kYellow, .size = 12, .outlined = false});
  // The inner area is never lower than the visible one, and the text hangs from its top. With 83
  // visible, a text 40 high gets an inner height of 83 and starts at the top; one 200 high gets
  // 200 and scrolls.
  const float height = std::max(rich->size().height, area.height);
  view->setInnerSize({area.width, height});
  rich->setAnchor({0.5f, 1});
  view->inner().add(rich, {area.width / 2, height});
  view->toTop();
}

KuiGive_New::~KuiGive_New() = default;

void KuiGive_New::onExit() {
  // After okCallBackFunc() nothing is left to do here. In a replaced window the refusal is left
  // out, but the items are still asked back one by one.
  if (!m_answered) {
    if (!m_isReplaced) send(request::GiveItems::Cancel);
    for (const Given& given : m_given) btnCallBackFunc_quxia(given.object);
  }
  OlderDialog::onExit();
}

void KuiGive_New::touchedBeside(const Touch& touch) {
  m_grid->choose(nullptr);
  if (g_GameWorld && !isOnPanel(touch.at) && !g_GameWorld->isOpen(slot::kBag))
    g_GameWorld->mItemsCallback(nullptr);
}

void KuiGive_New::tap(OlderCell& cell) {
  constexpr uint32_t kQuickly = 35;  // ticks, of which a second has 18
  const auto given =
      std::ranges::find(m_given, cell.object.index, [](const Given& one) { return one.object.index; });
  if (given == m_given.end()) return;
  // Tick 0 stands for "not yet tapped", so a tap in the world's very first tick is counted as 1.
  const uint32_t now = std::max<uint32_t>(g_SubWorldSet->GetGameTime(), 1);
  // Taps at ticks 100 and 135 are a quick pair, just under two seconds apart. At 136 the
  // difference is 36, so that tap becomes a new first one.
  if (given->tappedAt && now - given->tappedAt <= kQuickly) {
    given->tappedAt = 0;
    // A copy is needed, since UpdateGiveItem() below erases the entry that `given` points to.
    const KUiObjAtRegion object = given->object;
    if (!Player[1].m_ItemList.getLock(object.index)) return;  // the edition's popup has a key for it
    btnCallBackFunc_quxia(object);
    return UpdateGiveItem(&object, 0);
  }
  given->tappedAt = now;
  constexpr int kPopupTag = 1001;
  removeChild(kPopupTag);
  KuiItemdesc* const popup = createItemPopup(cell.tapped(), {}, ItemView::Own);
  if (!popup) return;
  popup->letThrough(&cell);
  addChild(popup, 3, kPopupTag);
}

void KuiGive_New::btnCallBackFunc_quxia(const KUiObjAtRegion& object) { ask(request::TakeBackGift{object}); }

void KuiGive_New::UpdateGiveItem(const KUiObjAtRegion* object, int placed) {
  if (!object || !m_grid) return;
  if (!Item->isSlot(object->index)) return showBox(coreText("Item_Data_Error"));
  const KUiObjAtRegion changed = *object;
  // The old entry goes first, so an index stands in m_given at most once; an item that is placed
  // again moves to the end. If it isn't placed, or the grid refuses it, it leaves the grid as
  // well.
  std::erase_if(m_given, [&](const Given& one) { return one.object.index == changed.index; });
  if (!placed || !AddGiveObject(changed)) m_grid->remove(changed.index);
}

bool KuiGive_New::AddGiveObject(const KUiObjAtRegion& object) {
  // The list grows only after the grid has taken the item, so what is sent is also what is shown.
  if (!m_grid->place({object, Container::kGive})) return false;
  m_given.push_back({object});
  return true;
}

void KuiGive_New::UpdateGiveItemData() {
  m_grid->freeAllPosition();
  // The exchange empties m_given before the loop, because AddGiveObject() appends to it; walking
  // the member itself would break as it grows.
  for (const Given& one : std::exchange(m_given, {})) AddGiveObject(one.object);
}

void KuiGive_New::send(request::GiveItems::Kind answer) {
  // Set for a refusal too, and before the request goes out, so that onExit() sees the question as
  // settled.
  m_answered = true;
  KUiGiveInfo given{.callbackName = m_asked.callbackName, .callbackParam = m_asked.callbackParam};
  // The record has a fixed number of places: gifts beyond it are left out, and the earliest ones
  // are kept.
  const size_t count = std::min(m_given.size(), given.items.size());
  for (size_t i = 0; i < count; ++i) given.items[i] = m_given[i].object.index;
  ask(request::GiveItems{given, answer});
}

void KuiGive_New::okCallBackFunc() {
  // Kind 0 is tested first and wins whatever the callback's name is. The answer has to go out
  // before the window closes, or onExit() would refuse and ask the items back.
  send(m_kind == 0                             ? request::GiveItems::Anything
       : m_asked.callbackName == "sysqianghua" ? request::GiveItems::ToEnhance
                                               : request::GiveItems::AsAsked);
  buttonCallBackFunc();
}
