/*
 * Carries what the HUDs of all editions share: the lock on the menu keys, the two markers, the
 * flash on a pressed key and the size of the map's picture. A derived class supplies the pieces
 * through the protected methods. Until it has done so the marker setters and flash() do nothing,
 * and mapCorner() gives the right edge of the world. The lock comes from the dialogs: each change
 * of what is open ends in setDialogEnble().
 */
#include "older/windows/game/Hud.h"

#include <numbers>

#include "core/settings/KIniFile.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/hud/KuiMyMenu.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/DisplayOptions.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr int kMarkerZ = 1;
constexpr int kFlashFrames = 6;

}  // namespace

void KgameWorld::setDialogEnble(bool enabled) {
  // The world opens its task tracker before it creates the HUD, so m_hud can still be null here.
  if (m_hud) m_hud->setMenusEnabled(enabled);
}

void Hud::setMenusEnabled(bool enabled) {
  // The keys are held weakly, so one that has been destroyed is skipped.
  for (const auto& key : m_keys)
    if (key) key->setTouchable(enabled);
  if (!m_pAuxSkillMenu) return;
  if (enabled) {
    m_pAuxSkillMenu->Active();
  } else {
    m_pAuxSkillMenu->Inactive();
  }
}

void Hud::startAutoPlay() {
  // The first call uses up the check even if the option is off; switching it on later starts
  // nothing from here.
  if (std::exchange(Player[1].m_bIsHasCheckedAutoPlay, true)) return;
  if (options->nIsOpenAutoPlay && !ask(query::IsAutomatic{})) m_world.autoCallback(nullptr, true);
}

// In a world 1000 wide, a map of 180 begins at 820. KgameWorld::draw() paints the map from there.
int Hud::mapCorner() const { return static_cast<int>(m_world.size().width) - m_mapWidth; }

void Hud::readMapRect(const KIniFile& file) {
  int height = 0;
  file.GetInteger("MapRect", "Width", 0, &m_mapWidth);
  file.GetInteger("MapRect", "Height", 0, &height);
  constexpr unsigned kPictureSize = 7;
  // The width lies in the low 16 bits and the height above them: 180 by 120 gives 120 * 65536 +
  // 180 = 7864500. A width of more than 16 bits would spill into the height.
  g_ScenePlace->SetMapParam(kPictureSize, m_mapWidth | height << 16);
}

// ---- Markers

Sprite* Hud::addMarker(const char* picture, uint8_t opacity, float across, float down) {
  Sprite* const marker =
      m_world.add(Sprite::create(picture), {m_world.size().width / 2, m_world.size().height / 2}, kMarkerZ);
  marker->setTag(64);
  marker->setOpacity(opacity);
  marker->setScale(across, down);
  marker->setVisible(false);
  return marker;
}

void Hud::setAttackSprVisible(bool visible) {
  if (m_pAttackAimSprite) m_pAttackAimSprite->setVisible(visible);
}

void Hud::setAttackSprPosition(Vec2 at) {
  if (m_pAttackAimSprite) m_pAttackAimSprite->setPosition(at);
}

void Hud::setRoleDirVisible(bool visible) {
  if (m_pRoleDirSprite) m_pRoleDirSprite->setVisible(visible);
}

void Hud::setRoleDirPosition(Vec2 at) {
  if (m_pRoleDirSprite) m_pRoleDirSprite->setPosition(at);
}

void Hud::setRoleDirRotation(Vec2 lookedAt) {
  const Vec2 way = lookedAt - Vec2{m_world.size().width / 2, m_world.size().height / 2};
  // The angle is negated and in degrees: a point to the right gives 0, one with only a positive y
  // gives -90, one with only a negative y gives 90. The middle itself has no direction, so the
  // arrow keeps its last one.
  if (m_pRoleDirSprite && way != Vec2{})
    m_pRoleDirSprite->setRotation(std::atan2(way.y, way.x) * -180 / std::numbers::pi_v<float>);
}

// ---- The flash on a pressed key

void Hud::addLight(const char* frames, int z) {
  std::vector<RefPtr<Frame>> pictures;
  // A picture that is missing is left out, which only makes the flash shorter.
  for (int i = 0; i < kFlashFrames; ++i)
    if (Frame* const frame = app().pictures.picture(textf(frames, i))) pictures.push_back(frame);
  m_pAttackAnimation = Animation::create(std::move(pictures), 0.05f);
  m_pAttackEffectSprite = m_world.add(Sprite::create(), {}, z);
}

void Hud::flash(const Node* key, float scale) {
  if (!key || !m_pAttackAnimation || !m_pAttackEffectSprite) return;
  const Size size = key->size();
  // The key may lie in any parent, so its middle goes through world coordinates into those of the
  // game world, the parent of the light. There is one light for all keys: a new press moves it
  // away from the last.
  m_pAttackEffectSprite->setPosition(m_world.toOwn(key->toWorld({size.width / 2, size.height / 2})));
  m_pAttackEffectSprite->setScale(scale);
  m_pAttackEffectSprite->setVisible(true);
  m_pAttackEffectSprite->play(m_pAttackAnimation, {.forever = false, .restore = true, .done = [this] {
                                                     // The sprite belongs to the world and is held weakly
                                                     // here, so it may be gone when the animation ends.
                                                     if (m_pAttackEffectSprite)
                                                       m_pAttackEffectSprite->setVisible(false);
                                                   }});
}
