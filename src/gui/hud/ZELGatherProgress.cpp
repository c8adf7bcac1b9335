/*
 * Shows a progress bar while the player gathers from a resource, judging progress by the HP that
 * the resource has lost. onGatherHit creates the bar on demand and starts or refreshes it; from
 * then on update decides in each frame whether the gathering goes on, has succeeded or is given
 * up. m_targetPercent is what the HP proves, and m_shownPercent follows it smoothly. After success
 * the bar stays for a moment before hideNow resets it.
 */
#include "gui/hud/ZELGatherProgress.h"

#include "gui/hud/HudParts.h"
#include "gui/hud/ZELGuiMain.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr char kNodeName[] = "GatherProgress";
constexpr float kBarWidth = 240, kBarScaleY = 0.7f;
constexpr float kSuccessSeconds = 0.35f;
constexpr float kWalkAllowanceSeconds = 0.8f, kGiveUpSeconds = 3.5f;  // after the last hit
constexpr float kAlmostDonePercent = 99;
// The bar catches up with the resource's HP quickly, and creeps a little ahead of it between two hits.
constexpr float kCatchUpSpeed = 220, kCreepSpeed = 10, kCreepAhead = 20, kCreepLimit = 90;

// The picture without its ends, which would be stretched out of shape; null if it is missing.
Sprite* withoutEnds(const char* file, float left, float right) {
  Texture* texture = app().pictures.load(file);
  if (!texture) return nullptr;
  const Size size = texture->size();
  // A picture no wider than its two ends would leave nothing, so it is used whole.
  if (size.width <= left + right) return Sprite::create(texture);
  return Sprite::create(Frame::create(texture, {left, 0, size.width - left - right, size.height}));
}

void stretchToBar(Node& node) { node.setScale(kBarWidth / node.size().width, kBarScaleY); }

void standUpFromGathering() {
  // Ends only a gathering pose, so a player who walks, is dead or has begun another action is left
  // alone.
  ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  if (player && !player->m_dead && !player->m_walking && player->m_action == ZELEntityAction::Gather)
    player->setAction(ZELEntityAction::Stand);
}

}  // namespace

void ZELGatherProgress::onGatherHit(uint32_t targetId) {
  ZELGatherProgress* bar = targetId ? ensure() : nullptr;
  if (!bar) return;
  // Further hits on the same resource only restart the give-up timer. Another target, or a hit
  // while success is being shown, starts again from 0.
  if (!bar->m_active || bar->m_finished || bar->m_targetId != targetId) bar->begin(targetId);
  bar->m_sinceHit = 0;
}

ZELGatherProgress* ZELGatherProgress::ensure() {
  const ZELGameScene* scene = ZELGameScene::getInstance();
  if (!scene || !scene->m_hud) return nullptr;
  // The HUD owns the bar and it is looked up by name each time, so no pointer is left over when
  // the HUD goes.
  auto* bar = scene->m_hud->child<ZELGatherProgress>(kNodeName);
  if (!bar) {
    bar = make<ZELGatherProgress>();
    scene->m_hud->addChild(bar, HudZ::GatherBar, kNodeName);
  }
  return bar;
}

bool ZELGatherProgress::init() {
  const Size screen = app().screen.visibleSize();
  setPosition({0.5f * screen.width, 0.4f * screen.height});
  initBar();
  kit::addFill(*this, {0, 0, 0, 150}, {-kBarWidth / 2, 8, kBarWidth, 24});  // it may lie over a name
  m_label = addLabel(*this, "", hudText(16, {255, 236, 160}, 1, 220), {0, 10}, {0.5f, 0}, 2);
  setVisible(false);
  startUpdates();
  return true;
}

void ZELGatherProgress::initBar() {
  if (Sprite* groove = add(withoutEnds("loading_di.png", 3, 5), {})) stretchToBar(*groove);
  // Without its picture the filling is drawn in plain colors below, so m_bar is set either way and
  // setPercent can use it unchecked.
  if (Sprite* filling = withoutEnds("loading_dijindutiao.png", 5, 6)) {
    m_bar = add(Gauge::create(filling), {}, 1);
    stretchToBar(*m_bar);
    return;
  }
  add(LayerColor::create({0, 0, 0, 170}, {kBarWidth, 12}), {-kBarWidth / 2, -6});
  Sprite* plain = Sprite::plain({kBarWidth, 10});
  plain->setColor({90, 200, 90});
  m_bar = add(Gauge::create(plain), {}, 1);
}

void ZELGatherProgress::begin(uint32_t targetId) {
  m_targetId = targetId;
  m_sinceSuccess = m_sinceHit = m_shownPercent = m_targetPercent = 0;
  m_active = true;
  m_finished = false;
  setPercent(0);
  setVisible(true);
}

void ZELGatherProgress::setPercent(float percent) {
  m_bar->setPercent(percent);
  m_label->setText(textf("Đang thu thập... %d%%", static_cast<int>(m_bar->percent())));
}

void ZELGatherProgress::finish(bool success) {
  if (!success) return hideNow(true);
  m_finished = true;
  m_sinceSuccess = 0;
  m_shownPercent = 100;
  // Sets the gauge directly, since setPercent would put the progress text in the label.
  m_bar->setPercent(100);
  m_label->setText("Thu thập thành công!");
}

void ZELGatherProgress::hideNow(bool standUp) {
  m_active = m_finished = false;
  m_targetId = 0;
  setVisible(false);
  if (standUp) standUpFromGathering();
}

void ZELGatherProgress::update(float dt) {
  if (!m_active) return;
  // Success is handled before the target is looked up, because the resource may already be gone by
  // then.
  if (m_finished) {
    m_sinceSuccess += dt;
    if (m_sinceSuccess >= kSuccessSeconds) hideNow(true);
    return;
  }
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  if (!player || player->isDeadOrDying()) return hideNow(false);
  m_sinceHit += dt;
  // Walking hides the bar only when the last hit is more than 0.8 s old.
  if (player->m_walking && m_sinceHit > kWalkAllowanceSeconds) return hideNow(false);

  const ZELEntity* target = ZELGameScene::getInstance()->findEntity(ZELGameScene::Kind::Npc, m_targetId);
  // The resource has vanished, or its id now belongs to a character. The last known HP decides:
  // from 99 percent on it counts as gathered, below that as failed.
  if (!target || target->m_isCharacter) return finish(m_targetPercent >= kAlmostDonePercent);
  // A maximum below 2 says nothing about progress, so such a target is shown by creeping alone.
  const bool hasHp = target->m_maxHp >= 2;
  if (target->isDeadOrDying() || (hasHp && target->m_hp <= 0)) return finish(true);
  if (hasHp) {
    const float left = static_cast<float>(target->m_hp) / static_cast<float>(target->m_maxHp);
    // With 30 of 120 HP left this is 75. Taking the larger value keeps the bar from moving back if
    // the resource regains HP.
    m_targetPercent = std::max(m_targetPercent, (1 - left) * 100);
  }
  if (m_sinceHit > kGiveUpSeconds) return finish(false);
  advance(dt, hasHp);
}

void ZELGatherProgress::advance(float dt, bool targetHasHp) {
  // At a proven 40 the bar may creep to 60, at 80 only to 90. Creeping thus never looks like
  // completion, though proven progress may pass 90.
  const float ceiling = targetHasHp ? std::min(m_targetPercent + kCreepAhead, kCreepLimit) : kCreepLimit;
  if (m_shownPercent < m_targetPercent)
    m_shownPercent = std::min(m_shownPercent + kCatchUpSpeed * dt, m_targetPercent);
  else if (m_shownPercent < ceiling)
    m_shownPercent = std::min(m_shownPercent + kCreepSpeed * dt, ceiling);
  setPercent(m_shownPercent);
}
