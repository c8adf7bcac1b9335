// Pictures of missiles and effects in nodes of their own. Nothing asks for those: the world draws its
// missiles without nodes.
#include "older/windows/draw/DirectDrawing.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/hud/KuiSkillSpecial.h"
#include "older/world/shell/Globals.h"

namespace {

// Each tag is looked up under its own parent: the picture inside a missile's node, the point in
// m_pRolePointLayer. Finding them again is what lets repeated calls reuse one sprite.
constexpr int kPictureTag = 1, kRolePointTag = 4;

// Shows the frame in `node`, which stands anywhere.
void showFrame(Node& node, const PlacedFrame& frame, float globalZ) {
  engine::Frame* const picture = engine::Frame::create(frame.texture);
  Sprite* sprite = node.child<Sprite>(kPictureTag);
  if (sprite) {
    sprite->setFrame(picture);
  } else {
    sprite = Sprite::create(picture);
    // With the anchor in the corner, the position set below is the picture's corner and not its
    // middle.
    sprite->setAnchor({0, 0});
    node.addChild(sprite, 2, kPictureTag);
  }
  const Rect place = frame.rect();
  // The sprite is a child of the node, so the node's own position is taken off: a frame at (110,
  // 80) in a node at (100, 50) puts the sprite at (10, 30).
  sprite->setPosition(Vec2{place.x, place.y} - node.position());
  sprite->setGlobalZ(globalZ);
}

}  // namespace

void KgameWorld::DrawPrimitives_miss(int missile, const KRUImage* record, bool local, int lookupKind) {
  // The missile's slot number is also its node's tag. No node is made here, so a missile without
  // one shows nothing.
  Node* const node = decltype(Missle)::Object::isSlot(missile) ? m_pMissleLayer->child(missile) : nullptr;
  if (!node || !record || record->szImage.empty()) return;
  if (const PlacedFrame frame = ccgetTxtData(record->szImage, record->nFrame, record->oPosition,
                                             record->bRenderFlag, local, lookupKind))
    showFrame(*node, frame, globalZ());
}

void KgameWorld::DrawSpecial_miss(int missile, int effect, const KRUImage* record, bool remove, bool local,
                                  int lookupKind) {
  if (!decltype(Missle)::Object::isSlot(missile)) return;
  // Missile 12 with effect 3 is named "special_12_3", so one missile can carry several effects at
  // once.
  const std::string name = textf("special_%d_%d", missile, effect);
  Node* node = m_pSpecialMissleLayer->child(name);
  // Removal comes before the record is looked at, so the caller may pass null for it.
  if (remove) {
    if (node) node->removeFromParent();
    return;
  }
  if (!record || record->szImage.empty()) return;
  const PlacedFrame frame = ccgetTxtData(record->szImage, record->nFrame, record->oPosition,
                                         record->bRenderFlag, local, lookupKind);
  // Without a frame the node goes too, or its last picture would stay behind.
  if (!frame) {
    if (node) node->removeFromParent();
    return;
  }
  if (!node) {
    node = m_pSpecialMissleLayer->add(make<Node>(), {}, 1);
    node->setName(name);
  }
  // The node has to move first, because showFrame subtracts its position.
  node->setPosition(screenPoint(record->oPosition));
  showFrame(*node, frame, globalZ());
}

void KgameWorld::DrawPrimitives_RolePoint(int count, const KRepresentUnit* units, bool local) {
  // The count must be at least 1, or the index count - 1 below would be negative.
  if (!units || count < 1) return;
  Node* point = m_pRolePointLayer->child(kRolePointTag);
  if (!point) {
    point = Sprite::plain({5, 5});
    point->setAnchor({0, 0});
    point->setColor({255, 255, 0});
    m_pRolePointLayer->addChild(point, 2, kRolePointTag);
  }
  point->setPosition(screenPoint(units[count - 1].oPosition, local));
}

void KgameWorld::gotoWorldFarme(const char* sprite, int count, int x, int y, int z) {
  if (!sprite) return;
  const std::string name = count > 0 ? textf("%s-%d", sprite, count) : sprite;
  // A positive count makes the name a lock: "x-2" can't start again while its effect is in the
  // layer. With 0 or less the bare name is used and nothing is checked.
  if (count > 0 && m_pSpecialMissleLayer->child(name)) return;
  KuiSkillSpecial* const effect = KuiSkillSpecial::create(sprite, {x, y, z}, 0, closeSpecialPad);
  effect->setName(name);
  m_pSpecialMissleLayer->addChild(effect, static_cast<int>(globalZ()));
}
