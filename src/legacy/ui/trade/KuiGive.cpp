/*
 * Shows a window where the player places items for a request and then confirms or cancels.
 * openGive puts it on screen together with the bag, and UpdateGiveItem reports each item placed or
 * taken, which keeps the cell grid and the index list m_items in step. Confirming sends that list
 * and closes the window. If it goes away without an answer, the destructor sends the cancellation,
 * with m_answered telling the two cases apart.
 */
#include "legacy/ui/trade/KuiGive.h"

#include <algorithm>

#include "core/text/Translate.h"
#include "legacy/game/KgameWorld.h"
#include "legacy/ui/items/ItemPopups.h"
#include "legacy/ui/items/KuiItem.h"
#include "legacy/ui/kit/Markup.h"
#include "world/items/Places.h"
#include "world/shell/CoreShell.h"

namespace {

constexpr int kGiveRoom = 10;

std::string plainKey(const char* name) { return "\\spr\\ui3\\older\\give" + std::string(name) + ".spr"; }

}  // namespace

void KgameWorld::openGive(const char* text, const char* title, int kind, const char* first,
                          const char* second) {
  open(slot::kGive,
       KuiGive_New::create({.title = title, .text = text, .callbackName = first, .callbackParam = second},
                           kind));
  open(slot::kBag, KuiItem::create(4));
}
void KgameWorld::UpdateGiveItem(KUiObjAtRegion* object, int placed) {
  // A report that arrives when the slot holds no such window is dropped.
  if (auto* const give = dialog<KuiGive_New>(slot::kGive)) give->UpdateGiveItem(object, placed);
}

KuiGive_New* KuiGive_New::create(const KUiGiveInfo& asked, int kind) {
  const Size screen = app().screen.visibleSize();
  return make<KuiGive_New>(asked, kind,
                           Style{.panel = plainKey(""),
                                 .at = {screen.width / 2 - 110, screen.height / 2 + 30},
                                 .gridCorner = {24, 230},
                                 .grid = {.columns = 5, .rows = 3, .pitch = 34, .cell = 32},
                                 .text = {15, 200, 180, 150},
                                 .confirm = plainKey("_ok"),
                                 .cancel = plainKey("_cancel")});
}

bool KuiGive_New::init(const KUiGiveInfo& asked, int kind, const Style& style) {
  if (!OlderDialog::init({.panel = style.panel, .at = style.at, .modal = false, .movable = true}))
    return false;
  m_asked = asked;
  m_kind = kind;
  if (g_pCoreShell) g_pCoreShell->ClearClientRoom(kGiveRoom);
  const Size size = panel().size();
  addText(translate(asked.title.c_str()), {size.width / 2, size.height - style.titleFromTop}, 12);

  ScrollView* const view =
      panel().add(ScrollView::create({style.text.width, style.text.height}), {style.text.x, style.text.y}, 1);
  view->setAnchor({0, 0});
  RichText* const text = RichText::create(style.text.width);
  addMarkup(*text, asked.text, {.color = kYellow, .size = 12});
  // The inner area is never lower than the view: with a view 150 high, a text of 90 gets 150 and
  // one of 400 gets 400 and scrolls. The text hangs by its top edge from that height, so a short
  // one stays at the top.
  const float height = std::max(text->size().height, style.text.height);
  view->setInnerSize({style.text.width, height});
  text->setAnchor({0, 1});
  view->inner().add(text, {0, height});
  view->toTop();

  CellGrid::Look look = style.grid;
  look.container = Container::kGive;
  m_grid = panel().add(CellGrid::create(look), {style.gridCorner.x, size.height - style.gridCorner.y}, 1);
  m_grid->tapped = [this](OlderCell& cell) { showItemPopups(*this, cell.tapped(), 1); };
  if (Button* const ok = addButton(style.confirm, {size.width / 2 - 49, 21}, [this] { okCallBackFunc(); }))
    ok->setName("confirm");
  if (Button* const no = addButton(style.cancel, {size.width / 2 + 49, 21}, [this] { buttonCallBackFunc(); }))
    no->setName("cancel");
  return true;
}

KuiGive_New::~KuiGive_New() {
  if (!m_answered) send(Request::CancelGive);
}

void KuiGive_New::UpdateGiveItem(const KUiObjAtRegion* object, int placed) {
  if (!object || !m_grid) return;
  // Dropping the index first keeps a repeated report from listing an item twice: with 4 and 7
  // listed, placing 4 again gives 7, 4.
  std::erase(m_items, object->index);
  // The index is listed only if the grid took the item, so nothing is sent that the player can't
  // see in a cell.
  if (placed && m_grid->place({*object, Container::kGive})) {
    m_items.push_back(object->index);
  } else {
    m_grid->remove(object->index);
  }
}

void KuiGive_New::send(Request answer) {
  // Set before the request, so that the destructor doesn't send a cancellation after an answer.
  m_answered = true;
  KUiGiveInfo given{.callbackName = m_asked.callbackName, .callbackParam = m_asked.callbackParam};
  // The smaller of the two sizes bounds the copy, which therefore can't run past the end of
  // given.items.
  std::copy_n(m_items.begin(), std::min(m_items.size(), given.items.size()), given.items.begin());
  request(answer, &given, static_cast<int>(m_items.size()));
}

void KuiGive_New::okCallBackFunc() {
  // Kind 0 decides alone, whatever the callback's name is. For other kinds the name picks between
  // enhancing and plain giving. Sending has to come before closing, or the destructor would cancel
  // first.
  send(m_kind == 0                             ? Request::GiveAnything
       : m_asked.callbackName == "sysqianghua" ? Request::GiveToEnhance
                                               : Request::Give);
  buttonCallBackFunc();
}
