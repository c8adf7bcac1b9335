/*
 * Lays animations over or behind an item's icon according to its kind, base id, lock, stars and
 * levels. The checks in addAuraEffect are mostly independent, so several effects can lie on one
 * cell. Only the album auras and the last treasure, amulet and medal choice exclude one another.
 * The tint works differently: it is added to the icon itself, so the icon must already be in the
 * cell.
 */
#include "gui/items/ZELItemAura.h"

#include <algorithm>

#include "gui/kit/Widgets.h"
#include "model/items/ItemUtil.h"
#include "model/items/KindSets.h"
#include "res/sprites/ZELPakManager.h"

namespace {

constexpr float kSecondsPerFrame = 0.15f;
constexpr int kBehind = -1, kInFront = 10;
constexpr char kInterfaces[] = "data/interfaces.gl", kInterfaces1[] = "data/interfaces1.gl",
               kInterfaces2[] = "data/interfaces2.gl";

constexpr IdSet kLockAuraKinds{{16, 20}, 25, {27, 34}, 37,  44,  49,         {66, 68}, {73, 78},
                               81,       85, 86,       127, 128, {203, 205}, 217};
constexpr IdSet kShineKinds = kStarGearKinds | IdSet{ItemKind::HorseCard};
constexpr IdSet kMakerAuraIds{333, 334, 666, 786, 787};

// Materials of five levels; the items from kFirstLevelStoneId on each stand for one level.
constexpr int kLevelGroup = 256, kFirstLevelFrame = 29, kHighestLevel = 4;
constexpr uint32_t kFirstLevelStoneId = 3540;

// Sorted from the highest threshold down, because the loop takes the first match. Keep that order
// when adding a row.
constexpr struct {
  int above, backFrame, frontFrame;
} kAlbumAuras[] = {{600, 1989, 224}, {500, 1660, 226}, {400, 892, 228}, {300, 889, 227}, {200, 886, 226}};

void addTint(Node& cell, const _Object& item, uint32_t rgb) {
  Node* icon = cell.child(ZELItemAura::kIconTag);
  // Both 0 and all bits set mean that there is no tint.
  if (rgb == 0 || rgb == 0xFFFFFFFF || !icon) return;
  Sprite* pattern = ZELPakManager::getInstance()->createSprite(GetItemPatternPicLocation(item));
  if (!pattern) return;
  // The top byte is ignored: 0x00FF8000 gives red 255, green 128 and blue 0.
  pattern->setColor(
      {static_cast<uint8_t>(rgb >> 16), static_cast<uint8_t>(rgb >> 8), static_cast<uint8_t>(rgb)});
  // Additive blending brightens the icon where the pattern lies instead of covering it.
  pattern->setBlend(kAdd);
  icon->add(pattern, kit::centerOf(*icon), 1);
}

}  // namespace

void ZELItemAura::addAuraEffect(Node* cell, const _Object& item, const _ObjectBase* row) {
  constexpr uint32_t kBrightShineStars = 13;
  constexpr int kTreasureAuraLevel = 1000;
  if (!cell || !row) return;
  const uint32_t kind = row->kind;
  const auto add = [cell](const char* pack, int group, int frame, int z = kInFront) {
    cell->add(ZELPakManager::getInstance()->createAnimationSprite({pack, group, frame}, kSecondsPerFrame),
              kit::centerOf(*cell), z);
  };

  addTint(*cell, item, row->aura);
  if (item.locked == 1 && kLockAuraKinds.contains(kind)) add(kInterfaces, 3, 501);
  // From 13 stars on the shine uses frame 2, with 1 to 12 stars frame 3.
  if (item.fightSoulStars && kShineKinds.contains(kind))
    add(kInterfaces1, 16, item.fightSoulStars >= kBrightShineStars ? 2 : 3);
  if (kind == ItemKind::HorseCard) add(kInterfaces, 3, 400);
  // One comparison checks both ends of the range, since the subtraction is unsigned. Id 3542 gives
  // level 2 and frame 31, while 3539 wraps around to a huge number and fails.
  if (const uint32_t level = item.baseId - kFirstLevelStoneId; level <= kHighestLevel)
    add(kInterfaces, kLevelGroup, kFirstLevelFrame + static_cast<int>(level));
  // Here the level comes from the item rather than its id, and is capped: level 7 counts as 4 and
  // shows frame 33.
  if (kind == ItemKind::Material || kLeveledStoneIds.contains(item.baseId))
    add(kInterfaces, kLevelGroup, kFirstLevelFrame + std::min<int>(+item.upgradeLevel, kHighestLevel));
  for (const auto& aura : kAlbumAuras) {
    // The threshold itself isn't enough: 600 falls through to the row for 500, and 601 gets the
    // first row. Each match adds one animation behind the icon and one in front.
    if (item.kindLevel221 <= aura.above) continue;
    add(kInterfaces2, 374, aura.backFrame, kBehind);
    add(kInterfaces2, 374, aura.frontFrame);
    break;
  }
  // A level of 1000 or more takes precedence, so an amulet or medal that reaches it shows this
  // aura instead of its usual one.
  if (item.treasureLevel >= kTreasureAuraLevel ||
      (kind == ItemKind::Spirit && item.spiritLevel >= kTreasureAuraLevel))
    add(kInterfaces1, 50, 4);
  else if (kind == ItemKind::Amulet || kind == ItemKind::Medal)
    add(kInterfaces1, 50, 0);
  if (kind == ItemKind::Wings) add("data/items.gl", 3, 1328, kBehind);
  // Needs a maker's name as well as a listed id.
  if (kMakerAuraIds.contains(item.baseId) && !item.maker.view().empty()) add(kInterfaces, 3, 300);
}
