/*
 * Builds the shops' stock from two tables and answers what a shop's column sells. The goods are
 * generated into m_Goods, and a shop is a row of numbers into that list, so shops selling the same
 * goods share one item. The usual path is GetItemIndex for shop and column, then GetItemidx for
 * the item; a -1 from the first becomes null in the second. A separate list, m_ServerItems, holds
 * items that don't come from the tables. OpenCSale stores the shop in Player[1], where PaintItem
 * reads it, and then sends a notice.
 */
#include "older/world/items/KBuySell.h"

#include "core/settings/KTabFile.h"
#include "engine/base/Text.h"
#include "net/Message.h"
#include "older/world/items/generator/KItemGenerator.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Notices.h"

namespace {

constexpr int kPageWidth = 3, kPageHeight = 4;
constexpr size_t kServerItems = 250;
constexpr size_t kIntroLength = 515;

void setShop(const BuySellInfo& shop) {
  Player[1].m_nShopState = {shop.shop, shop.values[0], shop.values[1], shop.values[2], shop.values[3]};
}

// A cell without a number takes the default given with its column. A genre outside the switch
// leaves the item as it was, but its row still takes up a number, so the goods after it aren't
// shifted.
void makeGoods(KTabFile& table, int row, KItem* item) {
  ItemSource source{.genre = numberIn(table, row, 1, -1),
                    .detail = numberIn(table, row, 2, -1),
                    .particular = numberIn(table, row, 3, -1),
                    .series = numberIn(table, row, 4, -1),
                    .level = numberIn(table, row, 5, 1),
                    .mode = numberIn(table, row, 11, 0)};
  const int price = numberIn(table, row, 6, 0);
  const ShopTerms terms{.price = price,
                        .basePrice = price,
                        .bound = numberIn(table, row, 10, 0),
                        .currency = numberIn(table, row, 8, 0)};
  if (source.mode > 0)
    for (size_t i = 0; i < source.magic.size(); ++i)
      source.magic[i] = numberIn(table, row, 14 + static_cast<int>(i), 0);
  switch (source.genre) {
    case ItemGenre::kEquipment: ItemGen->Gen_Equipment(source, item, &terms); break;
    case ItemGenre::kMedicine: ItemGen->Gen_Medicine(source, item, &terms); break;
    case ItemGenre::kMine:
      source.luck = source.detail;  // the mineral's value
      ItemGen->Gen_Mine(source, item, &terms);
      break;
    case ItemGenre::kQuest: ItemGen->Gen_Quest(source, item, &terms); break;
    // Takes neither source nor terms, so the row's price and currency have no part in it.
    case ItemGenre::kTownPortal: ItemGen->Gen_TownPortal(item); break;
    default: break;
  }
}

}  // namespace

KBuySell::KBuySell() { Init(); }

// If the goods can't be read, the shops aren't tried, and shops() stays 0 after the constructor,
// which ignores the result.
bool KBuySell::Init() {
  m_ServerItems.resize(kServerItems);
  m_NpcShopRoom.Init(kPageWidth, kPageHeight);
  m_DynamicShopRoom.Init(kPageWidth, kPageHeight);
  return readGoods() && readShops();
}

bool KBuySell::readGoods() {
  KTabFile table;
  if (!table.Load("\\settings\\goods.txt") || table.GetWidth() < 2 || table.GetHeight() < 2) return false;
  m_Goods.resize(static_cast<size_t>(table.GetHeight() - 1));
  m_GoodsNumber.resize(m_Goods.size());
  m_GoodsShown.resize(m_Goods.size());
  for (size_t i = 0; i < m_Goods.size(); ++i) {
    // Row 1 is skipped, so goods 0 come from row 2, and a table of 10 rows gives 9 goods.
    const int row = static_cast<int>(i) + 2;
    makeGoods(table, row, &m_Goods[i]);
    m_GoodsNumber[i] = numberIn(table, row, 9, 0);
    m_GoodsShown[i] = numberIn(table, row, 13, 1);
  }
  return true;
}

bool KBuySell::readShops() {
  KTabFile table;
  if (!table.Load("\\settings\\buysell.txt") || table.GetWidth() < 1 || table.GetHeight() < 2) return false;
  m_nShopColumns = table.GetWidth();
  m_shops.resize(static_cast<size_t>(table.GetHeight() - 1));
  for (size_t shop = 0; shop < m_shops.size(); ++shop)
    for (int column = 1; column <= m_nShopColumns; ++column) {
      const int goods = numberIn(table, static_cast<int>(shop) + 2, column, -1);
      // The table counts goods from 1 and m_Goods from 0: a cell of 5 becomes 4. Empty cells and 0
      // become -1, nothing for sale.
      m_shops[shop].push_back(goods > 0 ? goods - 1 : -1);
    }
  return true;
}

// A negative number turns into a huge size_t, so the one comparison refuses it too.
KItem* KBuySell::GetItemidx(int goods) {
  const auto index = static_cast<size_t>(goods);
  return index < m_Goods.size() ? &m_Goods[index] : nullptr;
}

int KBuySell::GetItemIndex(int shop, int column) const {
  if (shop < 0 || shop >= shops() || column < 0 || column >= m_nShopColumns) return -1;
  return m_shops[static_cast<size_t>(shop)][static_cast<size_t>(column)];
}

int KBuySell::goodsNumber(int goods) const {
  const auto index = static_cast<size_t>(goods);
  return index < m_GoodsNumber.size() ? m_GoodsNumber[index] : 0;
}

bool KBuySell::isShown(int goods) const {
  const auto index = static_cast<size_t>(goods);
  return index < m_GoodsShown.size() && m_GoodsShown[index] != 0;
}

KItem* KBuySell::GetItemDataByidx(int n) {
  const auto index = static_cast<size_t>(n);
  return index < m_ServerItems.size() && m_ServerItems[index].Index > 0 ? &m_ServerItems[index] : nullptr;
}

void KBuySell::OpenCSale(int shop) const {
  if (shop < 0 || shop >= shops()) return;
  setShop({.shop = shop});
  notify(notice::ShopOpens{shop});
}

// The window names its shop when it lays out the goods; some servers answer with another number.
void KBuySell::OpenCMarket(int shop) const {
  if (shop >= 0 && shop < shops()) notify(notice::MarketOpens{shop});
}

void KBuySell::OpenCSuPerShop(int kind, const BuySellInfo& info) {
  if (kind != 0 && kind != 1) return;
  BuySellInfo shop = info;
  shop.shop = 0;
  setShop(shop);
  notify(notice::SpecialShop{kind, std::to_array(info.values)});
}

// The text is stored in the shared goods, so it applies to any shop that sells them. Both numbers
// are compared with INT32_MAX because they are cast to int afterwards.
void KBuySell::SetShopItemInfo(uint32_t shop, uint32_t column, const char* text) {
  if (shop > INT32_MAX || column > INT32_MAX || !text || !*text) return;
  if (KItem* item = GetItemidx(GetItemIndex(static_cast<int>(shop), static_cast<int>(column))))
    item->Intro = engine::cutText(text, kIntroLength);
}

void KBuySell::SetShopItemdata(uint32_t n, const ItemSource& source, const ShopTerms& terms) {
  if (n < 1 || n >= m_ServerItems.size()) return;
  // The slot is reset first, so a failed generation doesn't leave the previous item behind.
  KItem& item = m_ServerItems[n] = KItem();
  if (source.genre == ItemGenre::kEquipment && ItemGen->Gen_paiEquipment(source, &item, &terms))
    item.SetIndex(static_cast<int>(n));
}

void KBuySell::PaintItem(int column, int x, int y) {
  if (KItem* item = GetItemidx(GetItemIndex(Player[1].m_nShopState[0], column))) item->Paint(x, y, 1, 0, -1);
}

void KBuySell::PaintItemPai(int n, int x, int y, int extra) {
  if (KItem* item = GetItemDataByidx(n)) item->Paint(x, y, 1, 0, extra);
}
