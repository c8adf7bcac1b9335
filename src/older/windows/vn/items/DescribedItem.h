#pragma once
// The item that was described last. Whoever posts a stall to the web service takes its fields from here.
#include <string>

#include "core/Global.h"
#include "protocol/older/ItemViews.h"

class KItem;
struct KUiItemdObject;

struct DescribedItemRecord {
  void describe(const KItem&);  // all but kind, place and price
  void setPrice(const KUiItemdObject&, int price);

  OfferedItem fields{};
  std::string name;
};
inline Global<DescribedItemRecord> describedItem;
