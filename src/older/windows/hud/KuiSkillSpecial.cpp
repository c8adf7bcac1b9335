// Nothing shows these nodes: the world draws its effects without them.
#include "older/windows/hud/KuiSkillSpecial.h"

#include "older/windows/draw/DirectDrawing.h"
#include "older/world/figures/KNpc.h"
#include "older/world/shell/Globals.h"

KuiSkillSpecial* KuiSkillSpecial::create(const std::string& path, MapPoint3 at, int followed,
                                         Callback ended) {
  KuiSkillSpecial* const effect =
      make<KuiSkillSpecial>(path, Vec2{}, std::move(ended), SpriteOptions{.fromCenter = true});
  effect->m_at = at;
  effect->m_followed = followed;
  effect->removeAtEnd(true);
  // Without this the sprite would stand at the zero point it was made with until its first update.
  effect->place();
  return effect;
}

void KuiSkillSpecial::place() {
  // The character's position overwrites m_at, so once the slot is no longer valid the effect stays
  // where it last was.
  if (Npc->isSlot(m_followed)) {
    const KNpc& npc = Npc[m_followed];
    npc.GetMpsPos(&m_at.x, &m_at.y);
    m_at.z = npc.m_Height;
  }
  setShowPosition(screenPoint(m_at) - Vec2{0, getShowSize().height});  // its middle point on the ground
}

void KuiSkillSpecial::update(float seconds) {
  // The place comes first, so the base class works with this update's position.
  place();
  KuiShowSprite::update(seconds);
}
