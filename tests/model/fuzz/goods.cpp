// Shop texts of any bytes: every good is a row of the table, and their number is bounded.
#include <cstdlib>

#include "model/shops/Goods.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const std::string_view text(reinterpret_cast<const char*>(data), size);
  ZELTableManager::Table<_ObjectBase> objects;
  for (const uint32_t id : {1u, 2u, 7u, 100u, 0x7FFFFFFFu, 0xFFFFFFFFu})
    objects[id] = {.id = id, .kind = id % 5};

  GoodsList goods;
  appendGoods(goods, text, objects);
  for (const auto& pages : {parseShopPages(text), parsePortableShopPages(text)})
    for (const ShopPage& page : pages) appendGoods(goods, page.trade, objects);
  if (goods.size() > kMaxGoods || shopMenuName(text).find_first_of("({") != std::string::npos) std::abort();
  for (const stBuyObject& good : goods)
    if (good.base != &objects.at(+good.base->id)) std::abort();
  return 0;
}
