/*
 * Keeps a sprite for each body part, shadow and state picture below the character's node, and
 * finds it again by tag or name. The drawing functions look up the node, let `place` make or move
 * the sprite, and then tag or name it so that the next call reuses it. Other functions only switch
 * the visibility of these sprites or remove them. The class itself holds just the layer;
 * everything else lives in the nodes and in the Npc records.
 */
#include "older/windows/draw/BodyNodes.h"

#include "older/windows/draw/DirectDrawing.h"
#include "older/windows/game/KgameWorld.h"
#include "older/world/figures/KNpc.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/DisplayOptions.h"
#include "older/world/shell/Globals.h"

namespace {

enum Group { kHelm = 1, kArmor, kWeapon, kHorse, kCloak };
constexpr int kMovingArmor = 7, kShadow = 20;  // tags; those of parts are their numbers plus 1
constexpr int kPartZ = 2, kMenuZ = 50;

struct BodyPart {
  int group, part;
  bool mayLack;  // hidden while it has no picture
};
// Tags follow from the second number: armor part 6 has tag 7, which is kMovingArmor, and the
// cloak's part 16 has tag 17.
constexpr BodyPart kParts[] = {
    {kHelm, 0, false},  {kArmor, 5, false},  {kArmor, 6, true},   {kArmor, 7, true},   {kWeapon, 8, true},
    {kWeapon, 9, true}, {kHorse, 12, false}, {kHorse, 13, false}, {kHorse, 14, false}, {kCloak, 16, false}};

std::string stateName(int state) { return textf("state_%d", state); }
std::string menuStateName(int state) { return stateName(state) + "_menu"; }

void removeNamed(Node* character, const std::string& name) {
  // A missing character and a missing picture both end as null here, so removing twice does
  // nothing.
  if (Node* const picture = character ? character->child(name) : nullptr) picture->removeFromParent();
}

void show(Node& character, int tag, bool visible) {
  if (Node* const part = character.child(tag)) part->setVisible(visible);
}

}  // namespace

// The layer's children are tagged with the character's number, which is checked first.
Node* BodyNodes::nodeOf(int npc) const { return Npc->isSlot(npc) ? m_layer.child(npc) : nullptr; }

// Gives the sprite a frame at its place on the screen; makes one if there is none. Null: no such picture.
Sprite* BodyNodes::place(Node& character, Sprite* sprite, const KRUImage& image, bool local, int z) const {
  const PlacedFrame frame =
      ccgetTxtData(image.szImage, image.nFrame, image.oPosition, image.bRenderFlag, local);
  if (!frame) return nullptr;
  // Made even if there is a sprite already, because the frame is taken from it below. The old
  // sprite then keeps its tag, order and visibility.
  RefPtr<Sprite> picture = Sprite::create(frame.texture);
  if (!sprite) {
    sprite = picture;
    sprite->setAnchor({0, 0});
    character.addChild(sprite, z);
  }
  sprite->setFrame(picture->frame());
  // Turns y down into y up for the lower left corner: on a screen 600 high, a frame 100 high with
  // its top at 200 gets y 300. Fractions are cut off.
  const Vec2 corner{
      static_cast<float>(frame.left),
      std::trunc(visibleSize.height - static_cast<float>(frame.top) - frame.texture->size().height)};
  // The corner is a place on the screen, but a child's position counts from its parent.
  sprite->setPosition(corner - character.position());
  return sprite;
}

void BodyNodes::DrawPrimitives(int npc, int index, const KRUImage* images, unsigned group, int part,
                               int order, bool local) {
  Node* const character = nodeOf(npc);
  if (!character || !images || index < 0) return;
  const KRUImage& image = images[index];
  const auto* const known = std::ranges::find_if(kParts, [&](const BodyPart& each) {
    return each.group == static_cast<int>(group) && each.part == part;
  });
  const bool isKnown = known != std::end(kParts);
  const int tag = part + 1;
  // Parts that must not lack a picture stay as they are, with their last frame, when there is none
  // for this call.
  const auto hide = [&] {
    if (isKnown && known->mayLack) show(*character, tag, false);
  };
  if (image.szImage.empty()) return hide();

  const KNpc& record = Npc[npc];
  // The shadow is renewed with each part that has an image, even one that isn't in kParts. It
  // works on a copy, since the flag is changed.
  if (!record.m_ShadowImage.szImage.empty()) {
    KRUImage shadow = record.m_ShadowImage;
    shadow.bRenderFlag = KRUImage::kCentered;
    if (Sprite* const sprite = place(*character, character->child<Sprite>(kShadow), shadow, local, 0)) {
      // `place` gives a new sprite no tag. Without this line the next call wouldn't find it and
      // would add another shadow.
      sprite->setTag(kShadow);
      sprite->setZ(0);
      sprite->setVisible(options->nIsShowShadow != 0);
    }
  }
  if (!isKnown) return;
  Sprite* const sprite = place(*character, character->child<Sprite>(tag), image, local, kPartZ);
  if (!sprite) return hide();
  sprite->setTag(tag);
  // Undoes what `hide` did in an earlier call.
  if (known->mayLack) sprite->setVisible(true);
  // The record has the last word for horse and cloak: their sprites are updated but stay hidden
  // while the character has none.
  if (group == kHorse) sprite->setVisible(record.m_HorseType >= 0);
  if (group == kCloak) sprite->setVisible(record.m_PiFeng > 0);
  setadjustColor(npc, sprite);
  // For anyone but players this armor part lies at 1, just above the shadow at 0, whatever order
  // was asked for.
  sprite->setZ(tag == kMovingArmor && record.m_Kind != NpcKind::kPlayer ? 1 : order);
}

void BodyNodes::DrawPrimitives_State(int npc, int state, int index, const KRUImage* images, int on,
                                     bool local) {
  Node* const character = nodeOf(npc);
  if (!character || !images || index < 0 || images[index].szImage.empty()) return;
  const std::string name = stateName(state);
  Sprite* const sprite = place(*character, character->child<Sprite>(name), images[index], local, kPartZ);
  if (!sprite) return;
  sprite->setName(name);
  constexpr int kOrders[] = {16, 20, -1, -1};  // by the place on the body, from 1
  // Place 1 gives 16 and place 2 gives 20; 3 and 4 give -1, which is below the shadow. With
  // another value a new sprite stays at kPartZ.
  if (on >= 1 && on <= 4) sprite->setZ(kOrders[on - 1]);
}

void BodyNodes::DrawPrimitives_MenuState(int npc, int state, int index, const KRUImage* images, bool local) {
  Node* const character = nodeOf(npc);
  if (!character || !images || index < 0 || images[index].szImage.empty()) return;
  const std::string name = menuStateName(state);
  Sprite* const sprite = place(*character, character->child<Sprite>(name), images[index], local, kMenuZ);
  if (!sprite) return;
  sprite->setName(name);
  sprite->setGlobalZ(-1);
}

void BodyNodes::removespriteByIdx(int npc, int state) { removeNamed(nodeOf(npc), stateName(state)); }
void BodyNodes::removeMenuByIdx(int npc, int state) { removeNamed(nodeOf(npc), menuStateName(state)); }

void BodyNodes::setBuWeiHide(int npc, bool visible) {
  for (const BodyPart& part : kParts)
    if (part.part + 1 != kMovingArmor) _setBuWeiHide(npc, visible, part.part + 1);
}

void BodyNodes::_setBuWeiHide(int npc, bool visible, int tag) {
  if (Node* const character = nodeOf(npc)) show(*character, tag, visible);
}

void BodyNodes::SetHorseState(int npc) {
  Node* const character = nodeOf(npc);
  // Tag 13 is the first horse part. Without that sprite the horse counts as not built, and nothing
  // is done.
  if (!character || Npc[npc].m_HorseType >= 0 || !character->child(13)) return;
  for (const BodyPart& part : kParts)
    if (part.group == kHorse) show(*character, part.part + 1, false);
}

void BodyNodes::SetPiFengState(int npc) {
  // The slot is checked here as well because the record is read before nodeOf gets to check it.
  if (Npc->isSlot(npc) && Npc[npc].m_PiFeng < 1) _setBuWeiHide(npc, false, 17);
}

void BodyNodes::setadjustColor(int npc, Sprite* sprite) {
  if (!sprite) return;
  constexpr Color3B kTints[] = {kWhite, {255, 127, 0}, {50, 30, 40}, {50, 128, 200}};
  const int state = Npc[npc].m_ShownState;
  // States outside 1 to 3 get white. That matters because the sprite is reused and would otherwise
  // keep the tint of an earlier state.
  sprite->setColor(kTints[state >= 1 && state <= 3 ? state : 0]);
}

void KgameWorld::setBuWeiHide(int npc, bool visible, int) {
  if (m_pNpcLayer) BodyNodes(*m_pNpcLayer).setBuWeiHide(npc, visible);
}
