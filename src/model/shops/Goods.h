#pragma once
// The goods of NPC shops, as an NPC's script describes them.
//
//   pages string:  Thuốc{id[1-3*5]}|Kiếm{type[104]}
//   trade string:  id[FIRST-LAST*COUNT*LEVEL,…];type[FIRST-LAST*COUNT,…]
//
// What is malformed, or not in the object table, is skipped.
#include <string>
#include <string_view>
#include <vector>

#include "protocol/ItemRecord.h"
#include "res/tables/ZELTableManager.h"

struct stBuyObject {
  const _ObjectBase* base = nullptr;
  int32_t count = 1;  // pieces bought by one purchase
  int32_t level = 0;
};
using GoodsList = std::vector<stBuyObject>;

struct ShopPage {
  std::string name;
  std::string trade;
  bool operator==(const ShopPage&) const = default;
};

// Far more than a shop or its sell list can use; it bounds what a faulty script costs.
inline constexpr size_t kMaxGoods = 100000;

// Appends the goods of a trade string. The rows of one kind are ordered by id.
void appendGoods(GoodsList&, std::string_view trade, const ZELTableManager::Table<_ObjectBase>& objects);
bool containsGood(const GoodsList&, uint32_t baseId);

// The NPC shop skips a page with a second '{'; the portable shop takes it, and names unnamed pages.
std::vector<ShopPage> parseShopPages(std::string_view pages);
std::vector<ShopPage> parsePortableShopPages(std::string_view pages);
// An option's label without what stands in round or curly brackets.
std::string shopMenuName(std::string_view label);

// The record through which a cell or the buy card shows a good.
_Object displayRecordOf(const stBuyObject&);
