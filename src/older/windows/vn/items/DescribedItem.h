#pragma once
// The item that was described last. Whoever posts a stall to the web service takes its fields from here.
#include <string>

#include "core/Global.h"
#include "protocol/older/ItemViews.h"

class KItem;

struct DescribedItemRecord {
  void describe(const KItem&);  // all but place and price
  void setPrice(int item, int x, int y, int price);

  OfferedItem fields{};
  std::string name;
};
inline Global<DescribedItemRecord> describedItem;
