/*
 * Chooses how an item's tooltip is built: previews, items without a base row and skill items go to
 * other functions, while the rest pass through section writers that share one TipWriter.
 */
#include "model/items/tooltips/OwnedItemTips.h"

CToolTips* UpdateMyObjectToolTips(const _Object& obj, const _ObjectBase* base, CToolTips& tips,
                                  unsigned flags, const ItemStore* playerItems, unsigned playerLevel) {
  if (!base || obj.isPreview())
    return UpdateObjectToolTips(base, tips, flags, obj.count, obj.upgradeLevel, playerLevel);
  // The base row is read from here on, so the null test above must come first.
  if (base->kind == ItemKind::SkillBook || base->kind == ItemKind::SkillUpItem)
    return UpdateSkillUpItemToolTips(obj, tips, flags);

  using namespace owned_tips;
  TipWriter out(tips);
  const Tip tip{out, obj, *base, base->kind, flags, playerItems, playerLevel};
  writeHeader(tip);
  writeTradeLines(tip);
  writeAttributes(tip);
  writeKindBonuses(tip);
  writeEnhancements(tip);
  writeHints(tip);
  return out.finish();
}
