/*
 * Lists a shop's goods as cells on numbered pages, and describes the one that is tapped. A derived
 * window calls init() and then show(), which reads all goods at once through the given shell
 * method, lets arrange() move them, and opens the first page. SetPage() rebuilds the cells from
 * the goods in memory, passing through showPage() and addGoods() down to addCell(), so a derived
 * class can step in at any of these.
 */
#include "older/windows/shops/GoodsWindow.h"

#include <algorithm>

#include "older/windows/items/ItemPopups.h"
#include "older/windows/items/KuiItemdesc.h"
#include "older/windows/kit/Markup.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/KBuySell.h"
#include "older/world/items/Places.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr int kPopupTag = 1001;

}  // namespace

// Game masters and goods that are shown pass at once. Otherwise the item must be in the table and
// the level reached: 1644 is refused at level 149 and offered at 150.
bool isOffered(int goods) {
  // Hidden goods that are sold to experienced characters nevertheless.
  constexpr int kDetail = 1;
  constexpr struct {
    int particular, level;
  } kFromLevel[] = {{1127, 120}, {1642, 120}, {1644, 150}, {1645, 150}};
  const KNpc& own = Player[1].npc();
  if (own.m_GmMark || BuySell->isShown(goods)) return true;
  const KItem* const item = BuySell->GetItemidx(goods);
  return item && item->Genre == ItemGenre::kMine && item->DetailType == kDetail &&
         std::ranges::any_of(kFromLevel, [&](const auto& one) {
           return one.particular == item->ParticularType && own.m_Level >= one.level;
         });
}

GoodsWindow::~GoodsWindow() = default;

bool GoodsWindow::init(const Style& style) {
  if (!OlderDialog::init({.panel = style.panel, .at = style.at, .anchor = style.anchor, .movable = true}))
    return false;
  m_style = style;
  addKey(style.close, "close", [this] { buttonCallBackFunc(); });
  Button* const previous = addKey(style.previous, "previous", [this] { backCallBackFunc(); });
  // When both keys share one picture, the previous key mirrors it.
  if (previous && style.previous.sprite == style.next.sprite) previous->setFlip(true, false);
  const Button* const next = addKey(style.next, "next", [this] { nextCallBackFunc(); });
  if (previous && next) {
    m_pageText = addText("", (previous->position() + next->position()) / 2);
    m_pageText->setStyle(olderText(kYellow));
  }
  ask(request::AskTaskValue{TaskValue::kBattlePoints});
  return true;
}

Button* GoodsWindow::addKey(const Key& key, const char* name, std::function<void()> pressed) {
  OlderButton* const button =
      key.sprite.empty() ? nullptr : addButton(key.sprite, key.at, std::move(pressed));
  if (!button) return nullptr;
  button->setName(name);
  button->setRepeated();
  button->setScale(key.stretch, 1);
  return button;
}

void GoodsWindow::show(int shop, List list) {
  m_shop = shop;
  m_goods.clear();
  if (!g_pCoreShell) return;
  // The first call, without a buffer, only yields the count, and the second fills the records. A
  // negative count is taken as none.
  m_goods.resize(static_cast<size_t>(std::max(0, (g_pCoreShell->*list)(shop, nullptr, 0))));
  if (!m_goods.empty()) (g_pCoreShell->*list)(shop, m_goods.data(), static_cast<int>(m_goods.size()));
  std::erase_if(m_goods, [](const KUiShopPageItem& goods) { return !goods.kind; });
  // Must come before the page is set, since pages() and showPage() read the page numbers that it
  // may change.
  arrange();
  SetPage(0);
}

// Relies on the goods being ordered by page: a last one on page 2 makes three pages. An empty shop
// still has one, so SetPage(0) can clear away the former goods.
int GoodsWindow::pages() const { return m_goods.empty() ? 1 : m_goods.back().page + 1; }

void GoodsWindow::SetPage(int page) {
  if (page < 0 || page >= pages()) return;
  m_page = page;
  // The choice and its description belong to the old cells, so they go first.
  m_chosen = nullptr;
  removeChild(kPopupTag);
  if (m_cells) m_cells->removeFromParent();
  m_cells = panel().add(make<Node>(), m_style.gridCorner.on(panel().size()), 1);
  showPage();
  if (m_pageText) m_pageText->setText(std::to_string(m_page + 1) + "/" + std::to_string(pages()));
}

void GoodsWindow::showPage() {
  // Goods that aren't offered leave their place empty, as the others keep their own positions.
  for (const KUiShopPageItem& goods : m_goods)
    if (goods.page == m_page && isOffered(BuySell->GetItemIndex(m_shop, goods.index))) addGoods(goods);
}

void GoodsWindow::addGoods(const KUiShopPageItem& goods) {
  addCell(goods, m_style.grid.boxAt(goods.x, goods.y, goods.width, goods.height));
}

void GoodsWindow::addCell(const KUiShopPageItem& goods, Rect box) {
  OlderCell* const cell =
      cells().add(OlderCell::create({goods, Container::kShop}, {box.width, box.height}), {box.x, box.y});
  cell->setAnchor({0, 0});
  cell->setName("goods_" + std::to_string(goods.index));
  cell->whenClicked([this, cell] {
    moveChoice(m_chosen, cell);
    cell->setChosen(true, 0.2f);
    chosen(cell->object.index);
    // The tag finds the former description, so only one is open at a time.
    removeChild(kPopupTag);
    addChild(createGoodsPopup(m_shop, cell->tapped()), 2, kPopupTag);
  });
}
