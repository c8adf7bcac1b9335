#pragma once
// The visual of one skill or magic: a cast flash, a missile, an explosion, an aura. All it does comes from
// the record of its magic id. Add it to a parent; it runs by itself and removes itself, so keep it only by
// `RefPtr` or `WeakPtr`. It reaches entities, camera and sound through `EffectHost`.
#include <cstdint>
#include <memory>

#include "engine/engine.h"

class EffectLight;
class EffectMotion;
class EffectSpawner;
class EffectSprite;
struct MagicDataPropertyLayout;

class ZELMagicEffect : public Node {
 public:
  // from, to: launch and target point. targetId, casterId: temp ids, 0 or less for none.
  // lifeSeconds, speed: replace the record's values unless negative.
  // direction: used when `from` equals `to`, unless negative. fromWeapon: `from` is already at weapon height.
  // serverLifeMs: for records that take their life from the server; negative: no time limit.
  // An id without record gives an invisible effect that lives 2 s.
  static ZELMagicEffect* create(int magicId, Vec2 from, Vec2 to, int targetId = 0, int casterId = 0,
                                float lifeSeconds = -1, int direction = -1, float speed = -1,
                                bool fromWeapon = false, int serverLifeMs = 0);
  bool init(int magicId, Vec2 from, Vec2 to, int targetId, int casterId, float lifeSeconds, int direction,
            float speed, bool fromWeapon, int serverLifeMs);

  // The "opt_no_skill_fx" setting. Whoever creates a cast effect asks first.
  static bool isCastFxDisabled();
  static void refreshCastFxSetting();
  static int serverSkillLifeMs(uint32_t skillId);  // 3000 for skills of type 1 and 2, else 0

  int magicId() const { return m_magicId; }
  float life() const { return m_life; }  // seconds; 0 or less: no limit
  Sprite* sprite() const;                // null: it has none

  // Where an effect stays that is a child of the entity it follows, relative to that entity.
  Vec2 basePoint() const { return m_basePoint; }
  void setBasePoint(Vec2 point) { m_basePoint = point; }

  void retargetSpriteDirection(int direction);
  void createTailMagicAt(int magicId, Vec2 from, Vec2 to, float speed);  // a further effect beside this one
  void createTailMagic(int magicId, float speed);                        // at this one's position
  EffectLight& light();  // draws nothing until it is given colors and radii

  void onEnter() override;
  void update(float dt) override;

  // Nothing calls this.
  static int resolveMagicType(int id) { return id; }

 protected:
  ZELMagicEffect();
  ~ZELMagicEffect() override;
  template <class T, class... A>
  friend T* engine::make(A&&...);

 private:
  friend class EffectSpawner;

  void setupCharacterEffect(const MagicDataPropertyLayout&);
  void updateCharacterEffect(float dt);
  void setupMusic(const MagicDataPropertyLayout&);
  void updateMusic();
  void updateFrame(float dt);
  int followedId() const;
  bool follow();
  void updateDrawOrder();
  void move(float dt);
  void finish();

  std::unique_ptr<EffectSprite> m_sprite;
  std::unique_ptr<EffectMotion> m_motion;
  std::unique_ptr<EffectSpawner> m_spawner;
  std::unique_ptr<EffectLight> m_light;

  int m_magicId = 0, m_targetId = 0, m_casterId = 0, m_serverLifeMs = 0;
  bool m_fromWeapon = false;
  int m_followMode = 0, m_depthKind = 0, m_depthBias = 0;
  float m_life = 2;
  double m_elapsed = 0;  // a float would stand still after days
  Vec2 m_basePoint;

  int m_characterEffect = 0;
  float m_afterimageTimer = 0;

  std::string m_soundName;
  int m_soundMode = 0, m_soundTimeMs = 0;
  bool m_soundPlayed = false;
};
