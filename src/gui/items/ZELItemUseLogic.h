#pragma once
#include "protocol/ItemRecord.h"

class ZELItemUseLogic {
 public:
  // Checks the item, asks for confirmation where needed and sends the request that fits it.
  // False: the use was refused (the player is told why), or there is no table row or no main player.
  static bool useItem(const _Object& item);
  static void showFireworks();  // only what is seen; the requests of the bag and of the other ways differ
};
