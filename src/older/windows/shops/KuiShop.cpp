#include "older/windows/shops/KuiShop.h"

#include "older/windows/game/KgameWorld.h"
#include "older/windows/items/ItemPopups.h"
#include "older/windows/items/KuiItem.h"
#include "older/windows/items/KuiItemdesc.h"
#include "older/windows/kit/AmountBox.h"
#include "older/windows/kit/AmountField.h"
#include "older/windows/kit/Markup.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KBuySell.h"
#include "older/world/items/Places.h"
#include "older/world/items/ShopPages.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr int kPopupTag = 1001;
constexpr uint32_t kMostPieces = 150;

const KuiShop::Style& plainStyle() {
  using namespace panelSize;
  static const KuiShop::Style style{.panel = "\\spr\\ui3\\older\\shop.spr",
                                    .at = {W / 4, H / 2 + 30},
                                    .gridCorner = {24, 72},
                                    .grid = {.columns = 3, .rows = 4, .cell = 52, .gap = 6, .margin = 0},
                                    .close = "\\spr\\ui3\\older\\shop_close.spr",
                                    .previous = "\\spr\\ui3\\older\\shop_previous.spr",
                                    .next = "\\spr\\ui3\\older\\shop_next.spr",
                                    .buy = "\\spr\\ui3\\older\\shop_buy.spr"};
  return style;
}

}  // namespace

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

void KgameWorld::openNpcshop(int shop) {
  open(slot::kNpcShop, KuiShop::create(shop));
  open(slot::kBag, KuiItem::create(1));
}

KuiShop::~KuiShop() = default;

KuiShop* KuiShop::create(int shop) { return make<KuiShop>(shop, plainStyle()); }

bool KuiShop::init(int shop, const Style& style) {
  if (!OlderDialog::init(
          {.panel = style.panel, .at = style.at, .anchor = style.anchor, .modal = false, .movable = true}))
    return false;
  m_style = style;
  m_shop = shop;
  const float middle = panel().size().width / 2;
  addButton(style.previous, {middle - 82, 69}, [this] { backCallBackFunc(); });
  addButton(style.next, {middle + 82, 69}, [this] { nextCallBackFunc(); });
  if (style.buy.empty()) {
    addButton(style.close, {middle, 22}, [this] { buttonCallBackFunc(); });
  } else {
    addPurchaseKeys();
  }
  ask(request::AskTaskValue{TaskValue::kBattlePoints});
  UpdateData();
  return true;
}

void KuiShop::addPurchaseKeys() {
  const float middle = panel().size().width / 2;
  if (Button* const buy = addButton(m_style.buy, {middle - 55, 34}, [this] { buyCallBackFunc(); }))
    buy->setName("buy");
  addButton(m_style.close, {middle + 55, 34}, [this] { buttonCallBackFunc(); });
  m_count = panel().add(make<AmountField<EditBox>>(Size{50, 24}, "ui/editbg.png"), {middle, 34}, 1);
  m_count->setName("count");
  m_count->setStyle(olderText(kYellow, 16));
  m_count->setPlaceholder(coreText("InputNumber"), olderText(kWhite, 12));
  m_count->setAlign(Align::Centre);
  m_count->setInput(EditBox::Numeric);
  m_count->setMaxLength(3);
  m_count->setText("1");
}

void KuiShop::buyCallBackFunc() {
  const std::string typed = m_count->text().empty() ? "1" : m_count->text();
  const char* const refusal = !m_chosen                                    ? "Item_Miss_Error"
                              : AmountBox::refusalOf({}, typed) != nullptr ? "Input_Invalid_Number"
                                                                           : nullptr;
  if (refusal) return showBox(coreText(refusal));
  const uint32_t count = std::clamp(AmountBox::Entered{typed}.number(), 1u, kMostPieces);
  m_count->setText(std::to_string(count));
  ask(request::BuyGoods{m_chosen->object.index, static_cast<int>(count)});
}

int KuiShop::pages() const {
  const int size = m_style.grid.columns * m_style.grid.rows, count = static_cast<int>(m_goods.size());
  // The edition's shop, which buys in popups, begins a new page as soon as one is full.
  return m_style.buy.empty() ? count / size + 1 : std::max(1, (count + size - 1) / size);
}

void KuiShop::UpdateData() {
  m_goods.clear();
  if (!g_pCoreShell) return;
  std::vector<KUiShopPageItem> goods(
      static_cast<size_t>(std::max(0, g_pCoreShell->GetDataNpcShop(m_shop, nullptr, 0))));
  if (!goods.empty()) g_pCoreShell->GetDataNpcShop(m_shop, goods.data(), static_cast<int>(goods.size()));
  for (const KUiShopPageItem& good : goods)
    if (good.kind) m_goods.push_back({good.index, good.width, good.height});
  SetPage(0);
}

void KuiShop::SetPage(int page) {
  if (page < 0 || page >= pages()) return;
  m_page = page;
  removeChild(kPopupTag);
  if (m_cells) m_cells->removeFromParent();
  m_cells =
      panel().add(make<Node>(), {m_style.gridCorner.x, panel().size().height - m_style.gridCorner.y}, 1);
  const CellGrid::Look& grid = m_style.grid;
  const int size = grid.columns * grid.rows;
  for (int i = 0; i < size; ++i) {
    const int number = page * size + i;
    if (number >= static_cast<int>(m_goods.size())) break;
    const Good& good = m_goods[static_cast<size_t>(number)];
    if (!isOffered(BuySell->GetItemIndex(m_shop, good.column))) continue;  // its cell stays empty
    KUiItemdObject object;
    object.kind = UiObject::kShopGoods;
    object.index = good.column;
    object.width = good.width;
    object.height = good.height;
    // Goods fill each column from the top; every one takes one cell.
    const int column = i / grid.rows, row = i % grid.rows;
    const Rect box = grid.boxAt(column, row);
    OlderCell* const cell = m_cells->add(OlderCell::create(object, {box.width, box.height}), {box.x, box.y});
    cell->setAnchor({0, 0});
    cell->setName("goods_" + std::to_string(good.column));
    cell->whenClicked([this, cell] {
      moveChoice(m_chosen, cell);
      removeChild(kPopupTag);
      addChild(createGoodsPopup(m_shop, cell->tapped(), [] {}), 2, kPopupTag);
    });
  }
}
