// The slots of the character, upgrade, mount, shop and storage windows.
#include "gui/ZELGameGuiManager.h"
#include "gui/items/ItemCell.h"
#include "gui/items/ItemPopup.h"
#include "gui/items/PlayerItems.h"
#include "gui/items/ZELItemAura.h"
#include "gui/items/ZELItemTooltipBuilder.h"
#include "gui/items/ZELItemUseLogic.h"
#include "gui/kit/Widgets.h"
#include "model/items/ItemRequests.h"
#include "model/items/ItemUtil.h"
#include "model/items/KindSets.h"
#include "res/sprites/ZELPakManager.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr IdSet kAlwaysGlowingKinds =
    IdSet{ItemKind::Amulet, ItemKind::Medal, ItemKind::Frost, ItemKind::Wings} | kPercentKinds;
constexpr IdSet kElementGlowKinds = kHorseGearKinds | IdSet{ItemKind::HorseCard};
constexpr IdSet kWornPlaces{LocationType::Worn, LocationType::WornExtra1, LocationType::WornExtra2};
constexpr char kTouchArea[] = "slot-touch-area";
constexpr int kPictureTag = 102;  // of the child that shows the item
// Blessing grades 2 to 6 use the frames 0 to 4 of their group. The frames for soul elements start
// at 2.
constexpr int kFirstBlessing = 2, kLastBlessing = 6, kFirstElementFrame = 2;

// The returned function keeps the bare pointer, so the store must outlive it. Without a store the
// result is an empty function, which addGlows checks for.
WornItemAt wornItemsOf(const ItemStore* items) {
  if (!items) return {};
  return [items](int x, int y) {
    return findWornItem(*items, static_cast<uint16_t>(y), static_cast<uint16_t>(x));
  };
}

Sprite* addGlow(Node& slot, int group, int frame, float secondsPerFrame, int z) {
  return slot.add(
      ZELPakManager::getInstance()->createAnimationSprite({"interfaces1", group, frame}, secondsPerFrame),
      kit::centerOf(slot), z);
}

// Up to three glows can lie on one slot: one for the blessing grade, one for the kind and one for
// the soul element. The first two are drawn above the icon, the last below it.
void addGlows(Node& slot, const _Object& item, uint32_t kind, const WornItemAt& wornItemAt) {
  if (item.blessingGrade >= kFirstBlessing && item.blessingGrade <= kLastBlessing)
    addGlow(slot, 11, item.blessingGrade - kFirstBlessing, 0.25f, 3);
  if (kAlwaysGlowingKinds.contains(kind)) addGlow(slot, 50, 0, 0.12f, 3);
  // An empty function must not get past this line, since the chain test works with it. An element
  // outside the range has no glow.
  if (!wornItemAt || item.soulElement >= _Object::kElements) return;
  const bool lit = kElementGlowKinds.contains(kind) || isWholeSoulChainWorn(wornItemAt, item);
  if (!lit && item.fightSoulStars == 0) return;
  // Element 3, for example, shows frame 2 + 3 = 5. The glow is at full strength for the lit kinds
  // and for a complete chain. An item that has only fight soul stars gets it at about half.
  if (Sprite* glow = addGlow(slot, 49, kFirstElementFrame + item.soulElement, 0.25f, 0))
    glow->setOpacity(lit ? 255 : 128);
}

void addCornerNumber(Node& slot, uint32_t number, float fontSize, Color3B color, int z) {
  kit::addLabel(slot, std::to_string(number), {.size = fontSize, .color = color, .outline = 2},
                {slot.size().width - 2, 2}, {1, 0}, z);
}

// The location picks the button: worn items can be taken off, items in a bag can be used, and
// others show the tooltip alone. Taking off keeps just the id, which moveToMainBag looks up at the
// click, while using works on the copy made here.
void showSlotPopup(const _Object& item, Vec2 touch) {
  ItemPopupOptions options{.near = touch, .closesOnInsideTouch = true};
  if (kWornPlaces.contains(item.location.type))
    options.buttons = {{"Tháo xuống", [thisId = item.thisId] { moveToMainBag(thisId); }}};
  else if (item.location.isInBag())
    options.buttons = {{"Sử dụng", [item] { ZELItemUseLogic::useItem(item); }}};
  showItemPopup(item, options);
}

Panel* addCover(Node& slot, int z) {
  Panel* cover = slot.add(Panel::create(slot.size()), {}, z);
  cover->setAnchor({0, 0});
  return cover;
}

}  // namespace

// Redraws a slot from scratch, so it can be called again after each change. The children of the
// last call go first, then come the picture, the glows, the numbers, the aura and, on top, the
// area that takes touches.
void ZELItemTooltipBuilder::fillItemSlot(Node* widget, const _Object* item, bool clickable,
                                         const WornItemAt& wornItemAt, bool showUpgrade) {
  if (!widget) return;
  // No item, base id 0 and an id without a table row all count as an empty slot, which is merely
  // cleared.
  const _ObjectBase* row = item && item->baseId != 0 ? GetObjectBase(item->baseId) : nullptr;
  // This one stays: a press would end with it.
  Panel* touchArea = row && clickable ? widget->child<Panel>(kTouchArea) : nullptr;
  // For an empty or unclickable slot touchArea is null here, so the old area goes too and the slot
  // stops answering touches.
  for (Node* child : widget->children())
    if (child != touchArea) child->removeFromParent();
  if (!row) return;

  if (Sprite* icon = ZELPakManager::getInstance()->createSprite(GetItemPicLocation(*item))) {
    icon->setScale(shrinkToFit(icon->size(), widget->size()));
    icon->setName(plainItemName(*item));
    // isFilledSlot recognizes a filled slot by this tag.
    icon->setTag(kPictureTag);
    widget->add(icon, kit::centerOf(*widget), 1);
    addGlows(*widget, *item, row->kind, wornItemAt ? wornItemAt : wornItemsOf(playerItems()));
    // Previewed arrows show the value from their table row, other items their count. A number of 0
    // or 1 isn't drawn.
    const uint32_t number =
        row->kind == ItemKind::Arrows && item->isPreview() ? +row->value : shownCount(*item);
    if (number > 1) addCornerNumber(*widget, number, 12, kWhite, 10);
  } else {
    // A magenta square stands in for a picture that can't be created. It bears the picture's tag,
    // so the slot still counts as filled.
    Panel* const missing = addCover(*widget, 0);
    missing->setFill({255, 0, 255});
    missing->setTag(kPictureTag);
  }
  // These items never get the yellow upgrade number, even if the caller asks for it.
  const bool namedByLevel = row->kind == ItemKind::Material || kLeveledStoneIds.contains(item->baseId);
  if (showUpgrade && item->upgradeLevel && !namedByLevel)
    addCornerNumber(*widget, item->upgradeLevel, 13, kYellow, 5);
  ZELItemAura::addAuraEffect(widget, *item, row);
  if (!clickable) return;
  if (!touchArea) touchArea = addCover(*widget, 10);
  touchArea->setName(kTouchArea);
  // Set on each fill, also on an area that was kept, so that the popup shows the item of the
  // latest fill. The copy makes it independent of the caller's item.
  touchArea->whenTouched([copy = *item](TouchPhase phase, const Touch& touch) {
    if (phase == TouchPhase::Ended) showSlotPopup(copy, touch.at);
  });
}

// The touch area is a child that covers the slot, so a node found under a touch may be that area
// rather than the slot. Both count.
bool ZELItemTooltipBuilder::isFilledSlot(const Node& node) {
  return node.name() == kTouchArea || node.child(kPictureTag);
}

bool ZELItemTooltipBuilder::isSoulChainActiveIn(const WornItemAt& wornItemAt, const _Object* item) {
  return item && isWholeSoulChainWorn(wornItemAt, *item);
}

bool ZELItemTooltipBuilder::isSoulChainActive(ZELMainPlayer* player, const _Object* item) {
  return player && isSoulChainActiveIn(wornItemsOf(&player->items()), item);
}
