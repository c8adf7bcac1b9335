// ZELEntity: the sprites of a built figure: their measures, their colors, and keeping them in step.
#include "protocol/ItemKinds.h"
#include "res/tables/ZELTableManager.h"
#include "scene/entities/PartAnimation.h"
#include "scene/entities/Surroundings.h"
#include "scene/entities/ZELEntity.h"

namespace {

constexpr float kCoverGhostGlobalZ = -8;
constexpr uint8_t kCoverGhostOpacity = 128;

// What the sprite really draws, in its parent's space.
Rect drawnBox(const Sprite& sprite, const Frame* frame) {
  // The frame's offset moves the center, and x and y of the box are its left and lower edge. A
  // frame of 60 by 100 with the offset (5, -10), on a sprite at (0, 32), has its center at (5, 22)
  // and its box at (-25, -28).
  const Size size = frame ? Size{frame->pixels().width, frame->pixels().height} : sprite.size();
  const Vec2 center = sprite.position() + (frame ? frame->offset() : Vec2{});
  return {center.x - size.width / 2, center.y - size.height / 2, size.width, size.height};
}

Rect drawnBox(const Sprite& sprite) { return drawnBox(sprite, sprite.frame()); }

// Reads the bytes as red, green, blue from the top; the casts drop whatever lies above the 24
// bits. 0x2ED10E becomes 46, 209, 14.
Color3B colorOf(uint32_t rgb) {
  return {static_cast<uint8_t>(rgb >> 16), static_cast<uint8_t>(rgb >> 8), static_cast<uint8_t>(rgb)};
}

// The part takes over the leader's clock and frame. The remainder fits the index to a part with
// fewer frames, so that the leader's frame 9 shows frame 1 of 8, and a leader at -1 counts as
// frame 0. The picture is shown anew only when the index changes.
void follow(const ZELCharAnimComponent& leader, const Sprite* part) {
  ZELCharAnimComponent* animation = animationOf(part);
  if (!animation) return;
  animation->frameDurationMs = 0;
  animation->elapsedMs = leader.elapsedMs;
  const int index = std::max(leader.index, 0) % frameCountOf(*animation);
  if (index == animation->index) return;
  animation->index = index;
  animation->show();
}

// Everything but the opacity comes from the part: a ghost keeps its fixed 128 of 255, however
// faint the part itself is.
void copyLook(const Sprite& part, Sprite& ghost) {
  if (ghost.frame() != part.frame()) ghost.setFrame(part.frame());
  ghost.setVisible(true);
  ghost.setPosition(part.position());
  ghost.setAnchor(part.anchor());
  ghost.setScale(part.scaleX(), part.scaleY());
  ghost.setRotation(part.rotation());
  ghost.setFlip(part.flipX(), part.flipY());
  ghost.setColor(part.color());
  ghost.setBlend(part.blend());
  if (ghost.z() != part.z()) ghost.setZ(part.z());
  ghost.setOpacity(kCoverGhostOpacity);
}

bool hidesHair(const _ObjectBase& body, uint32_t rightHandItem) {
  constexpr uint32_t kHoodedKind = 125;
  constexpr uint32_t kHoodedItems[] = {10030, 19080, 19130, 19180, 19230, 19280};
  return body.kind == kHoodedKind || std::ranges::count(kHoodedItems, uint32_t{body.id}) > 0 ||
         isItemOfKind(rightHandItem, ItemKind::Dagger);
}

}  // namespace

// The place in this array is the tag of the part's ghost in syncCoverGhost, so a missing part
// stays in it as null.
std::array<Sprite*, 9> ZELEntity::parts() const {
  return {m_horseSprite,
          m_horseOverlaySprite,
          m_bodySprite,
          m_bodyOverlaySprite,
          m_hairSprite,
          m_leftWeaponSprite,
          m_leftWeaponOverlaySprite,
          m_rightWeaponSprite,
          m_rightWeaponOverlaySprite};
}

float ZELEntity::bodyTop() const {
  // Of the first frame, so that the labels don't tremble. Only somebody who falls takes them along.
  const ZELCharAnimComponent* animation = isDeadOrDying() ? nullptr : animationOf(m_bodySprite);
  // The body sprite must exist here. Without an animation, or for somebody dead or dying, the
  // current frame is measured instead of the first.
  const Rect box = drawnBox(*m_bodySprite, animation ? animation->frames[0].get() : m_bodySprite->frame());
  return box.y + box.height;
}

// The middle of the lower edge of what is drawn, in the entity's own space: of the horse while
// riding, else of the body.
Vec2 ZELEntity::getGroundAnchorLocal() const {
  const Sprite* lowest = m_riding && m_horseSprite ? m_horseSprite : m_bodySprite;
  return lowest ? Vec2{0, drawnBox(*lowest).y} : Vec2{};
}

Rect ZELEntity::getTouchBoundingBox() const {
  // The sprite's box is relative to the entity, so its position is added below. The fixed box
  // stands in until there is a body.
  Rect box = m_bodySprite ? drawnBox(*m_bodySprite) : Rect{-40, 32, 80, 128};
  box.x += position().x;
  box.y += position().y;
  return box;
}

Vec2 ZELEntity::getEffectLaunchPos(bool fromWeapon) const {
  if (!fromWeapon || !m_leftWeaponSprite) return position();
  const Frame* frame = m_leftWeaponSprite->frame();
  return position() + m_leftWeaponSprite->position() + (frame ? frame->offset() : Vec2{});
}

Vec2 ZELEntity::pcDefaultCenter(Size canvas) {
  const float side = std::max(canvas.width, canvas.height);
  if (side > 1024) return {1, 1};
  if (side > 512) return {512, 534};
  return side > 256 ? Vec2{256, 278} : Vec2{128, 150};
}

// The position for a sprite's center that brings the feet of the canvas to the entity's origin.
// The canvas counts y downwards, the scene upwards. For 256 by 256 the feet are at (128, 160),
// which gives (0, 32), the same as for an empty canvas.
Vec2 ZELEntity::partPosFromCanvas(Size canvas) {
  if (canvas.width <= 0 || canvas.height <= 0) return {0, 32};
  const Vec2 feet = pcDefaultCenter(canvas) + Vec2{0, 10};  // from the canvas's top left
  return {canvas.width / 2 - feet.x, feet.y - canvas.height / 2};
}

void ZELEntity::setCoverGhostEnabled(bool on) {
  if (!on) {
    // The member is null before the node leaves its parent, and syncCoverGhost then does nothing
    // until the ghost is enabled again.
    if (m_coverGhost) std::exchange(m_coverGhost, nullptr)->removeFromParent();
    return;
  }
  if (!m_coverGhost) {
    m_coverGhost = make<Node>();
    m_coverGhost->setGlobalZ(kCoverGhostGlobalZ);
    addChild(m_coverGhost, 10000, kCoverGhostName);
  }
  syncCoverGhost();
}

void ZELEntity::syncCoverGhost() {
  if (!m_coverGhost) return;
  int slot = 0;  // each part has the ghost sprite with this tag
  for (const Sprite* part : parts()) {
    auto* ghost = m_coverGhost->child<Sprite>(slot);
    // A ghost is made when its part is first seen. Later it is only hidden while the part is
    // missing, invisible or without a frame, and is used again afterwards.
    if (part && part->isVisible() && part->frame()) {
      if (!ghost) {
        ghost = Sprite::create();
        m_coverGhost->addChild(ghost, part->z(), slot);
      }
      copyLook(*part, *ghost);
    } else if (ghost) {
      ghost->setVisible(false);
    }
    // Counts missing parts too, or the ghosts after a gap would pass to other parts.
    ++slot;
  }
}

// The body leads its overlay, the hair and the weapons. The horse runs on its own clock and leads
// only its overlay.
void ZELEntity::syncPartsToBody() {
  if (const ZELCharAnimComponent* body = animationOf(m_bodySprite))
    for (const Sprite* part : {m_bodyOverlaySprite, m_hairSprite, m_leftWeaponSprite,
                               m_leftWeaponOverlaySprite, m_rightWeaponSprite, m_rightWeaponOverlaySprite})
      follow(*body, part);
  if (!m_horseOverlaySprite) return;
  if (const ZELCharAnimComponent* mount = animationOf(m_horseSprite)) follow(*mount, m_horseOverlaySprite);
}

void ZELEntity::stopAnimationAtLastFrame() {
  for (const Sprite* part : parts())
    if (ZELCharAnimComponent* animation = animationOf(part)) animation->holdLast = true;
}

int ZELEntity::currentBodyFrame() const {
  const ZELCharAnimComponent* body = animationOf(m_bodySprite);
  return body ? body->index : -1;
}

// Without an animated body this is 0, which isTooSoon takes as no limit.
float ZELEntity::currentAnimTimeMs() const {
  const ZELCharAnimComponent* body = animationOf(m_bodySprite);
  return body ? cycleMsOf(*body) : 0;
}

void ZELEntity::applyHairColor() {
  constexpr uint32_t kUndyed = 0x2ED10E;
  if (m_hairSprite) m_hairSprite->setColor(colorOf(hairColor() == kUndyed ? 0 : hairColor()));
}

// 0 means that no hair is to be shown: no style is chosen, or the clothes or a dagger hide it. A
// style without a row in the table serves as the picture's number itself.
uint32_t ZELEntity::resolveHairPicID() const {
  if (m_sculpt.hairStyle == 0) return 0;
  const _ObjectBase* body = itemRow(m_sculpt.body);
  if (body && hidesHair(*body, m_sculpt.rightHand)) return 0;
  const _HairStyle* style = ZELTableManager::getInstance()->getHairStyle(m_sculpt.hairStyle);
  return style ? style->actionPicture : m_sculpt.hairStyle;
}

void ZELEntity::applyWeaponColor(Sprite* sprite, uint32_t itemId) {
  if (!sprite) return;
  const _ObjectBase* row = itemRow(itemId);
  // Only the low 24 bits are a color. Without one the sprite goes back to white, so that the tint
  // of an earlier weapon doesn't stay.
  const uint32_t rgb = row ? row->aura & 0xFFFFFF : 0;
  sprite->setColor(rgb != 0 ? colorOf(rgb) : kWhite);
}
