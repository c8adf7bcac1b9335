#pragma once
#include "engine/engine.h"
#include "model/items/SoulChain.h"
#include "model/items/tooltips/ItemTips.h"

class ZELMainPlayer;

class ZELItemTooltipBuilder {
 public:
  // The item's tooltip as one node of labels and animations; null without a row. `flags`: TipFlag bits.
  // To show it with buttons, see ItemPopup.h.
  static Node* createTooltip(const _Object& item, const _ObjectBase* base, unsigned flags);
  static Node* layOut(const CToolTips& tips);

  // Replaces the children of an equipment or goods slot by the item's icon, glows, count and aura; null
  // leaves it empty. A clickable slot opens the item's popup with "Tháo xuống" or "Sử dụng". `wornItemAt`
  // decides the soul-chain glow; if it is empty, the main player's gear does. The icon is named after the
  // item.
  static void fillItemSlot(Node* widget, const _Object* item, bool clickable,
                           const WornItemAt& wornItemAt = {}, bool showUpgrade = false);
  static bool isFilledSlot(const Node&);  // or the touch area of a clickable one

  // Nothing calls these.
  static bool isSoulChainActiveIn(const WornItemAt& wornItemAt, const _Object* item);
  static bool isSoulChainActive(ZELMainPlayer* player, const _Object* item);
};
