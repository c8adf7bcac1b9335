#pragma once
#include "older/world/shell/Records.h"

struct KUiShopPageItem : KUiObjAtPlace {  // its `index` is the column of the shop's row
  int page = 0;
};
