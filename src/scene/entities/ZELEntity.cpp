// ZELEntity: life cycle and identity.
#include "scene/entities/ZELEntity.h"

#include "model/EventNames.h"
#include "protocol/ItemKinds.h"
#include "render/effects/ZELMagicEffect.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Surroundings.h"

ZELEntity::ZELEntity() = default;

ZELEntity::~ZELEntity() {
  // The scene may already be gone when the entity dies, so it is told only if it still exists.
  if (ZELGameScene* scene = ZELGameScene::getInstance()) scene->unregisterEntity(this);
  removeDynamicObstacle();
}

bool ZELEntity::init() {
  if (!Node::init()) return false;
  createLabels();
  whenEvent(events::kRefreshUnionSept, [this] { refreshNameLabel(); });
  startUpdates();
  return true;
}

void ZELEntity::update(float dt) {
  updateMovement(dt);
  updateCombatEvents();
  // Walking and combat events go on for a hidden or culled entity, so its position and pending
  // events don't fall behind; only the upkeep of what is seen and heard is skipped.
  if (m_crowdHidden || m_culled) return;
  syncPartsToBody();
  updateLabelPositions();
  updateSound();
}

void ZELEntity::onExit() {
  // The destructor runs at the end of the frame, when the layer may already hold the next map.
  removeDynamicObstacle();
  Node::onExit();
}

void ZELEntity::visit(engine::Painter& painter, const engine::Transform& toScreen) {
  // Until the first figure is built, the labels stay hidden too, or they would float above an
  // empty spot.
  if (m_crowdHidden || m_culled || (m_awaitingFirstRefresh && !m_bodySprite)) return;
  Node::visit(painter, toScreen);
}

void ZELEntity::setCulled(bool culled) {
  if (culled == m_culled) return;
  m_culled = culled;
  if (culled) {
    setCoverGhostEnabled(false);
    return;
  }
  // The figure may not have been built while the entity was out of view. Parts and labels weren't
  // updated meanwhile either, so they are brought up to date now instead of at the next update.
  if (!m_bodySprite) refreshAnimation();
  syncPartsToBody();
  updateLabelPositions();
}

void ZELEntity::setEntityName(const std::string& name) {
  m_name = name;
  refreshNameLabel();
}

void ZELEntity::setPlayerInfo(const t_MapUserData& data) {
  // Stored before the label is refreshed at the end, since goodness() and the other getters read
  // from it.
  m_userData = data;
  m_faceId = data.face;
  m_bodyType = data.charType;
  m_sculpt = data.sculpt;
  m_isCharacter = true;
  // A speed of 0 means none was given, so the previous one stays, at first the default of 640.
  if (data.moveSpeed != 0) {
    m_moveSpeed = data.moveSpeed;
    applyMoveAnimationSpeed();
  }
  refreshNameLabel();
}

void ZELEntity::setGoodness(uint32_t goodness) {
  if (goodness == m_userData.goodness) return;
  m_userData.goodness = goodness;
  refreshNameLabel();
}

void ZELEntity::updateHP(int hp, int maxHp) {
  m_hp = hp;
  m_maxHp = maxHp;
  refreshHpBar();
}

uint32_t ZELEntity::goodness() const { return m_userData.goodness; }
uint32_t ZELEntity::countryId() const { return m_userData.countryId; }
uint32_t ZELEntity::unionId() const { return m_userData.unionId; }
uint32_t ZELEntity::septId() const { return m_userData.septId; }
// Keeps the low 24 bits, the colour itself: 0xFF102030 becomes 0x102030.
uint32_t ZELEntity::hairColor() const { return m_userData.hairColor & 0xFFFFFF; }
uint32_t ZELEntity::mountId() const { return m_sculpt.mountId(); }
bool ZELEntity::holdsBow() const { return isItemOfKind(m_sculpt.rightHand, ItemKind::Bow); }
