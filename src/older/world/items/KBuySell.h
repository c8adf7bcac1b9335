#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "older/world/items/KInventory.h"
#include "older/world/items/KItem.h"

struct ItemSource;
struct ShopTerms;

struct BuySellInfo {  // the shop that the player has open
  int shop = 0;
  int values[4] = {-1, 0, 0, 0};
};

// The shops' goods: all are generated when the tables are read, at the first use.
class KBuySell {
 public:
  KBuySell();

  bool Init();  // the constructor calls it
  int shops() const { return static_cast<int>(m_shops.size()); }
  int columns() const { return m_nShopColumns; }
  KItem* GetItemidx(int goods);                  // null: no such goods
  int GetItemIndex(int shop, int column) const;  // number of the goods; -1: none
  KItem* GetItemDataByidx(int n);                // an item that the server described
  int goodsNumber(int goods) const;              // shown with the goods if it isn't 0
  bool isShown(int goods) const;                 // in the market

  void OpenCSale(int shop) const;
  void OpenCMarket(int shop) const;
  void SetShopItemInfo(uint32_t shop, uint32_t column, const char* text);

  KInventory m_NpcShopRoom, m_DynamicShopRoom;  // for laying out a page

  // Nothing calls these.
  static void OpenCSuPerShop(int kind, const BuySellInfo&);
  void SetShopItemdata(uint32_t n, const ItemSource&, const ShopTerms&);  // n: 1 to 249
  void PaintItem(int column, int x, int y);
  void PaintItemPai(int n, int x, int y, int extra);

 private:
  bool readGoods();
  bool readShops();

  int m_nShopColumns = 0;
  std::vector<std::vector<int>> m_shops;
  std::vector<KItem> m_Goods;
  std::vector<int> m_GoodsNumber, m_GoodsShown;
  std::vector<KItem> m_ServerItems;
};
