#pragma once
// What is sold in the older game, from tables/older_shops.txt. The realm reads it too.
#include <filesystem>
#include <string>
#include <vector>

struct OlderShops {
  struct Goods {
    std::string item;  // in older_items.txt
    int level = 1, price = 0;
    int currency = 0;  // 0 money, 2 Xu
    int number = 0;    // how many at a time at most, as the card tells; 0: as many as usual
    int bound = 0;     // above 0: to its buyer
    bool isShown = true;
  };
  struct Shop {
    std::string id, title;
    std::vector<Goods> goods;
  };
  explicit OlderShops(const std::filesystem::path& tables);
  int numberOf(const std::string& id) const;  // throws if there is no such shop

  std::vector<Shop> shops;
};
