// ZELMagicEffect: creation, the steps of each frame, following and drawing order.
#include "render/effects/ZELMagicEffect.h"

#include "core/Singleton.h"
#include "render/effects/EffectHost.h"
#include "render/effects/EffectLight.h"
#include "render/effects/EffectMotion.h"
#include "render/effects/EffectSpawner.h"
#include "render/effects/EffectSprite.h"
#include "render/map/MapGeometry.h"
#include "res/tables/ZELPropertyManager.h"
#include "res/tables/ZELTableManager.h"

namespace {

// Values of a record's `followMode`. 3 has no name but counts as following the target, since the
// code tests the range 2 to 4; 5 follows nobody and only lets `move` steer.
enum FollowMode { kFollowCaster = 1, kFirstFollowTarget = 2, kLastFollowTarget = 4, kSteerToTarget = 5 };
enum DepthKind { kOnGround = 1, kBehindEntity = 3, kBeforeEntity = 4, kAboveNames = 5, kTopmost = 7 };

constexpr float kDefaultLife = 2, kArrivalFadeSeconds = 0.2f;
constexpr float kProjectileSpeed = 400, kFallbackSpeed = 500;
constexpr float kRiderLift = 20, kAimHeight = 30;

struct CastFxSetting {
  std::optional<bool> disabled;
};

// For records with `lifeFromServer`, a server life above 0 replaces the record's: 3000 gives 3 s.
// With 0 the record's own `lifeMs` counts, and a negative value gives -1, which means no limit.
float lifeOf(const MagicDataPropertyLayout& record, int serverLifeMs) {
  if (record.lifeFromServer && serverLifeMs < 0) return -1;
  return static_cast<float>(record.lifeFromServer && serverLifeMs > 0 ? serverLifeMs : record.lifeMs) / 1000;
}

// Null unless the entity is in the scene.
Node* shownEntity(const std::function<Node*(int)>& find, int tempId) {
  Node* entity = find && tempId >= 1 ? find(tempId) : nullptr;
  return entity && entity->parent() ? entity : nullptr;
}

// Records can hold any number; this keeps the conversion defined.
int toInt(double value) { return std::abs(value) < 1e9 ? static_cast<int>(value) : 0; }

}  // namespace

ZELMagicEffect::ZELMagicEffect()
    : m_sprite(std::make_unique<EffectSprite>()),
      m_motion(std::make_unique<EffectMotion>()),
      m_spawner(std::make_unique<EffectSpawner>(*this)),
      m_light(std::make_unique<EffectLight>()) {}

// Defined here, where the four part types are complete; `unique_ptr` could not delete them where
// they are only declared.
ZELMagicEffect::~ZELMagicEffect() = default;

ZELMagicEffect* ZELMagicEffect::create(int magicId, Vec2 from, Vec2 to, int targetId, int casterId,
                                       float lifeSeconds, int direction, float speed, bool fromWeapon,
                                       int serverLifeMs) {
  return make<ZELMagicEffect>(magicId, from, to, targetId, casterId, lifeSeconds, direction, speed,
                              fromWeapon, serverLifeMs);
}

bool ZELMagicEffect::init(int magicId, Vec2 from, Vec2 to, int targetId, int casterId, float lifeSeconds,
                          int direction, float speed, bool fromWeapon, int serverLifeMs) {
  if (!Node::init()) return false;
  m_magicId = magicId;
  m_targetId = targetId;
  m_casterId = casterId;
  m_fromWeapon = fromWeapon;
  m_serverLifeMs = serverLifeMs;
  m_motion->launchPos = from;
  m_motion->targetPos = to;

  const auto* record = ZELPropertyManager::getInstance()->getMagicProperty(static_cast<uint32_t>(magicId));
  Vec2 start = record && record->startsAtTarget() ? to : from;
  if (record) {
    m_depthBias = record->depthBias;
    m_sprite->build(*this, *record, from, to, direction, fromWeapon);
    // A projectile skips the record's follow mode, depth kind and life. It follows nobody, is
    // sorted by its position, and keeps the 2 s that `m_life` starts with unless `lifeSeconds` is
    // given.
    if (m_sprite->isProjectile()) {
      m_motion->moveKind = EffectMove::Projectile;
      m_motion->speed = kProjectileSpeed;
    } else {
      m_followMode = record->followMode;
      m_depthKind = record->depthKind;
      m_life = lifeOf(*record, serverLifeMs);
      m_motion->setupMovement(*record, m_life, speed, start);
      setupCharacterEffect(*record);
      setupMusic(*record);
    }
  }
  setPosition(start);
  if (m_motion->speed == 0) m_motion->speed = kFallbackSpeed;
  // 0 from the caller is kept and means no limit, while 0 from the record becomes 2 s. A negative
  // life from `lifeOf` passes both tests and stays unlimited.
  if (lifeSeconds >= 0)
    m_life = lifeSeconds;
  else if (m_life == 0)
    m_life = kDefaultLife;
  // Comes after the life is settled, because the generators count down from it.
  if (record) m_spawner->setup(*record);
  startUpdates();
  return true;
}

bool ZELMagicEffect::isCastFxDisabled() {
  // Read from the store at the first call and then kept, so a changed setting has no effect until
  // `refreshCastFxSetting` runs.
  if (!singleton<CastFxSetting>().disabled) refreshCastFxSetting();
  return *singleton<CastFxSetting>().disabled;
}

void ZELMagicEffect::refreshCastFxSetting() {
  singleton<CastFxSetting>().disabled = app().store.flag("opt_no_skill_fx", false);
}

int ZELMagicEffect::serverSkillLifeMs(uint32_t skillId) {
  const _SkillBase* skill = ZELTableManager::getInstance()->getSkillBase(skillId);
  // A 0 passed on as `serverLifeMs` leaves the record's own life in force.
  return skill && (skill->type == 1 || skill->type == 2) ? 3000 : 0;
}

Sprite* ZELMagicEffect::sprite() const { return m_sprite->sprite(); }
EffectLight& ZELMagicEffect::light() { return *m_light; }
void ZELMagicEffect::retargetSpriteDirection(int direction) { m_sprite->retargetSpriteDirection(direction); }

// The new effect is a sibling at the same z, not a child, so it survives this one's removal. Its
// `onEnter` may even remove this effect, if both are of one kind and follow the same entity.
void ZELMagicEffect::createTailMagicAt(int magicId, Vec2 from, Vec2 to, float speed) {
  if (magicId < 1 || !parent()) return;
  parent()->addChild(create(magicId, from, to, m_targetId, m_casterId, -1, -1, speed, m_fromWeapon,
                            std::max(m_serverLifeMs, 0)),  // without an end, it would outlast this one
                     z());
}

void ZELMagicEffect::createTailMagic(int magicId, float speed) {
  createTailMagicAt(magicId, position(), position(), speed);
}

// 0: the effect follows nobody.
int ZELMagicEffect::followedId() const {
  if (m_followMode == kFollowCaster) return std::max(m_casterId, 0);
  return m_followMode >= kFirstFollowTarget && m_followMode <= kLastFollowTarget ? std::max(m_targetId, 0)
                                                                                 : 0;
}

// A following effect replaces an older one of its kind on the same entity.
void ZELMagicEffect::onEnter() {
  Node::onEnter();
  if (!parent()) return;
  updateDrawOrder();  // it may be drawn before its first update
  // Without this exit, two effects that follow nobody would both report 0 and, with equal id and
  // mode, the newer would remove the older.
  if (followedId() == 0) return;
  for (Node* sibling : parent()->children()) {
    const auto* other = dynamic_cast<ZELMagicEffect*>(sibling);
    if (other && other != this && other->m_magicId == m_magicId && other->m_followMode == m_followMode &&
        other->followedId() == followedId())
      sibling->removeFromParent();
  }
}

void ZELMagicEffect::update(float dt) {
  m_spawner->fireStartSpawns();
  // Compares the frames before and after this step, so it has to run before `m_elapsed` grows.
  updateFrame(dt);
  m_elapsed += dt;
  updateMusic();
  if (m_life > 0 && m_elapsed >= m_life) {
    finish();
    return removeFromParent();
  }
  m_spawner->runGenerators(dt);
  if (!parent()) return;  // replaced by a child of its own kind
  if (!follow()) {
    stopUpdates();
    return removeFromParent();
  }
  updateDrawOrder();
  updateCharacterEffect(dt);
  move(dt);
}

void ZELMagicEffect::finish() {
  // Has to happen while the effect still has a parent, as `createTailMagicAt` does nothing without
  // one. Stopping the updates keeps an arrived effect, which still fades for 0.2 s, from reaching
  // the end of its life and exploding twice.
  m_spawner->createExplosionMagic();
  stopUpdates();
}

void ZELMagicEffect::updateFrame(float dt) {
  const int count = m_sprite->frameCount();
  if (count < 1) return;
  // The animation loops: with 8 frames of 0.1 s, 0.95 s falls into step 9, and 9 % 8 shows frame
  // 1. A delay of 0 gives no finite number, which `toInt` turns into frame 0.
  const auto frameAt = [&](double seconds) { return toInt(seconds / m_sprite->frameDelay()) % count; };
  const int previous = frameAt(m_elapsed), current = frameAt(m_elapsed + dt);
  m_spawner->checkFrameEvents(previous, current, count);
  if (current != previous) m_light->updateLightVisual(current, count);
}

// False when the effect would last forever without the entity that it should follow.
bool ZELMagicEffect::follow() {
  if (m_followMode < kFollowCaster || m_followMode > kLastFollowTarget) return true;
  const EffectHost& host = EffectHost::get();
  // A figure's temp id may change, which its own effects don't hear of.
  const bool isOnEntity = host.isEntity && host.isEntity(*parent());
  const Node* entity = isOnEntity          ? parent()
                       : followedId() != 0 ? shownEntity(host.findEntity, followedId())
                                           : nullptr;
  // With the entity gone, a limited effect stays where it is until its time is up; an unlimited
  // one is given up.
  if (!entity) return m_life >= 0;
  const bool lifted = m_followMode == kFollowCaster && host.isRiding && host.isRiding(*entity);
  // A child's position is relative to its parent, so on the entity itself the base point is
  // enough; a sibling needs the entity's own position.
  setPosition((entity == parent() ? m_basePoint : entity->position()) + Vec2{0, lifted ? kRiderLift : 0});
  return true;
}

void ZELMagicEffect::updateDrawOrder() {
  const auto order = [&](int local, float global) {
    if (local != z()) setZ(local);
    setGlobalZ(global);
  };
  if (m_depthKind == kOnGround) return order(-1'000'000, kGroundEffectZ);
  if (m_depthKind == kAboveNames) return order(500'000, -2);
  if (m_depthKind == kTopmost) return order(1'000'000, -1);
  const EffectHost& host = EffectHost::get();
  if (host.isEntity && host.isEntity(*parent())) return;  // drawn with its entity

  int forward = 0;
  if (m_depthKind == kBehindEntity) forward = -1;
  if (m_depthKind == kBeforeEntity) forward = 1;
  // A smaller y gives a higher z: with bias 10, y 300 gives -290 and y 200 gives -190. `forward`
  // moves the local order by one and the place within the cell row by a quarter, so it decides
  // between neighbors at equal depth.
  const float depth = static_cast<float>(m_depthBias) - position().y;
  const int column = toInt(std::floor(position().x / kMapCellWidth));
  const int row = toInt(std::floor(depth / kMapCellHeight)) + 1;
  order(toInt(depth) + forward, cellGlobalZ(column, row, 0.5f - 0.25f * static_cast<float>(forward)));
}

void ZELMagicEffect::move(float dt) {
  using enum EffectMove;
  const EffectHost& host = EffectHost::get();
  const EffectMove kind = m_motion->moveKind;
  // The aim is read anew at each step. When the target is no longer shown, the last `targetPos`
  // stays, and the effect goes on to that point.
  if (kind == FallOnEntity) {
    if (const Node* target = shownEntity(host.findEntity, m_targetId))
      m_motion->targetPos = target->position();
  } else if (kind == HomingOnEntity || (m_motion->isHoming() && m_followMode == kSteerToTarget)) {
    if (const Node* target = shownEntity(host.findCharacter, m_targetId))
      m_motion->targetPos = target->position() + Vec2{0, kAimHeight};
  }

  Vec2 place = position();
  // Taken before `updateMovement` changes `place`, so it points from where this step began.
  const Vec2 heading = m_motion->targetPos - place;
  const EffectMotion::Result result = m_motion->updateMovement(dt, static_cast<float>(m_elapsed), place);
  setPosition(place);
  if (result == EffectMotion::Result::Arrived) {
    finish();
    run(act::sequence({act::fadeTo(kArrivalFadeSeconds, 0), act::removeSelf()}));
  } else if (result == EffectMotion::Result::Steered) {
    if (m_sprite->isProjectile())
      m_sprite->rotateAlong(heading);
    else if (m_followMode == kSteerToTarget)
      m_sprite->turnTowards(heading);
  }
}
