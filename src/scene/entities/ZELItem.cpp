/*
 * Shows an item lying on the ground as a picture with a name plate above it, and lets it hop when
 * it drops. loadItemData builds both under m_iconNode and stores the plate's size, on which the
 * two hit tests rely. startDropBounce sets height and speed and turns updates on; update moves the
 * icon node until it lands, then turns them off again. The entity's own position stays put
 * meanwhile, so the touch box adds the bounce height itself.
 */
#include "scene/entities/ZELItem.h"

#include <cstdlib>

#include "model/items/ItemUtil.h"
#include "protocol/ItemKinds.h"
#include "render/sound/ZELSoundManager.h"
#include "res/sprites/ZELPakManager.h"
#include "res/tables/GameTables.h"
#include "scene/entities/Surroundings.h"

namespace {

constexpr int kGroundPictures = 6;  // the group in the item pack
constexpr float kDropHeight = 30, kGravity = -10000;
constexpr float kTouchSize = 60;
constexpr float kPlateHeight = 30;                         // of its middle
constexpr float kPlateGlobalZ = kHeadTextGlobalZ - 0.02f;  // below the names of figures

// The first match wins from Purple down, so an item flagged both Purple and Fine gets the purple
// name.
Color3B nameColor(uint16_t flags) {
  if (flags & ItemQuality::Purple) return {184, 0, 237};
  if (flags & ItemQuality::Holy) return {0, 255, 137};
  if (flags & ItemQuality::Gold) return {255, 222, 3};
  if (flags & ItemQuality::Fine) return {0, 86, 234};
  return kWhite;
}

Node* createPlate(const std::string& text, Color3B color) {
  Node* plate = make<Node>();
  plate->setName(ZELEntity::kHeadTextName);
  plate->setGlobalZ(kPlateGlobalZ);
  const Label* label = plate->add(
      Label::create(
          text,
          {.size = 14, .color = color, .outline = 1, .outlineColor = {0, 0, 0, 220}, .font = kEntityFont}),
      {}, 1);
  // Leaves 4 units beside the text and 1 above and below: a 52 x 16 label gets a 60 x 18 backing,
  // placed at (-30, -9) to centre it.
  const Size back{label->size().width + 8, label->size().height + 2};
  plate->add(LayerColor::create({0, 0, 0, 140}, back), {-back.width / 2, -back.height / 2});
  plate->setSize(back);
  return plate;
}

}  // namespace

ZELItem* ZELItem::create() { return make<ZELItem>(); }

void ZELItem::loadItemData(uint32_t baseId, const std::string& name, uint16_t flags, uint8_t refine) {
  m_itemBaseId = baseId;
  m_itemFlags = flags;
  m_itemLevel = refine;
  setEntityName(name);
  if (!m_iconNode) m_iconNode = add(make<Node>(), {});
  // Loading again replaces the old picture and plate instead of stacking new ones on them.
  m_iconNode->removeChildren();
  if (const _ObjectBase* row = itemRow(baseId)) {
    m_landSoundId = row->pickupSound;
    const stResourceLocation picture(c_szItemGrpPack, kGroundPictures,
                                     static_cast<int32_t>(row->groundFrame));
    m_iconNode->add(ZELPakManager::getInstance()->createSprite(picture), {});
  }
  Node* const plate = m_iconNode->add(
      createPlate(refine != 0 ? name + " +" + std::to_string(refine) : name, nameColor(flags)),
      {0, kPlateHeight});
  m_plateSize = plate->size();
}

void ZELItem::startDropBounce() {
  m_bouncing = true;
  m_bounceHeight = kDropHeight;
  // From 1200 to 1599, so items that drop together don't hop in step. At 1200 the rise lasts about
  // 0.12 s and adds some 72 units to the 30 at the start.
  m_bounceVelocity = static_cast<float>(1200 + std::rand() % 400);
  startUpdates();
  ZELSoundManager* sounds = ZELSoundManager::getInstance();
  sounds->playItemSoundAt(std::to_string(sounds->getItemAirSound()), position());
}

void ZELItem::update(float dt) {
  if (m_bouncing) {
    m_bounceHeight = std::max(m_bounceHeight + dt * m_bounceVelocity, 0.f);
    m_bounceVelocity += dt * kGravity;
    if (m_iconNode) m_iconNode->setPosition({0, m_bounceHeight});
    if (m_bounceHeight > 0) return;
    m_bouncing = false;
    // The sound id comes from loadItemData, which therefore has to run before the item lands.
    ZELSoundManager::getInstance()->playItemSoundAt(std::to_string(m_landSoundId), position());
  }
  stopUpdates();
}

bool ZELItem::plateContains(Vec2 point) const {
  // Offsets count from the plate's middle and are doubled to compare with the full size: a 100
  // wide plate reaches 50 to each side.
  const Vec2 offset = point - position() - Vec2{0, kPlateHeight};
  return !m_bouncing && 2 * std::abs(offset.x) <= m_plateSize.width &&
         2 * std::abs(offset.y) <= m_plateSize.height;
}

// The picture with its name, which looks like a key.
Rect ZELItem::getTouchBoundingBox() const {
  const float width = std::max(kTouchSize, m_plateSize.width), below = kTouchSize / 2;
  const float above = std::max(kTouchSize / 2, kPlateHeight + m_plateSize.height / 2);
  return {position().x - width / 2, position().y - below + m_bounceHeight, width, below + above};
}
