// ZELEntity: hits and their floating numbers, the level-up effect and emotions.
#include "gui/hud/ZELGuiMain.h"
#include "render/catalogs/ZELEmotionInfo.h"
#include "render/effects/ZELMagicEffect.h"
#include "res/sprites/ZELPakManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/CastEffects.h"
#include "scene/entities/Surroundings.h"
#include "scene/entities/ZELEntity.h"

namespace {

// One call of updateCombatEvents shows at most this many events, so a burst of hits doesn't start
// all its numbers at the same height at once.
constexpr int kEventsPerFrame = 2;
constexpr int64_t kDefaultImpactMs = 400, kLongestWaitMs = 2000;
constexpr float kFloatSeconds = 1.5f;
// Both rise together, and the foe stands beside the player. Notices in the middle of the screen are lower.
constexpr float kAboveDamage = 180;
constexpr char kDigitsFont[] = "fonts/common01_icon_17.fnt", kPlainDigitsFont[] = "fonts/stxingka.ttf";
constexpr Color3B kLossColor{255, 0, 30}, kDamageColor{255, 72, 24}, kCriticalColor{0, 244, 0};
constexpr Color3B kMissColor{0, 201, 189}, kMpColor{0, 191, 255};

bool isDamaging(HitKind kind) {
  return kind == HitKind::SpellHit || kind == HitKind::Hit || kind == HitKind::HeavyHit;
}

// A hit waits for the impact time noted for its attacker; a missing or negative entry means that
// none is known, and the default wait applies. For a hit queued at 1000, an impact time of 1600
// shows it from 1600 on, no entry from 1401 on, and an impact time of 5000 from 3001 on, because
// the longest wait ends first.
bool isDue(const HitReport& hit, int64_t queuedMs, int64_t now) {
  if (now - queuedMs > kLongestWaitMs) return true;  // the attacker may have another shot in the air by now
  if (const ZELGameScene* scene = ZELGameScene::getInstance()) {
    const auto impact = scene->m_skillImpactTimes.find(uint32_t{hit.attackerId});
    if (impact != scene->m_skillImpactTimes.end() && impact->second >= 0) return now >= impact->second;
  }
  return now - queuedMs > kDefaultImpactMs;
}

// `standIn` is used when the bitmap font of `wanted` is missing.
Label* createLabel(const std::string& text, const TextStyle& wanted, const TextStyle& standIn) {
  Label* label = Label::create(text);
  if (!label->setStyle(wanted)) label->setStyle(standIn);
  return label;
}

Label* createNumber(int64_t number, Color3B color, float size, float standInSize) {
  return createLabel(std::to_string(number), {.size = size, .color = color, .font = kDigitsFont},
                     {.size = standInSize, .color = color, .outline = 1, .font = kPlainDigitsFont});
}

}  // namespace

// Changes the HP as soon as the report arrives, while the number and the bar above the head follow
// later through the event queue. The player's own HP is reduced by the damage, but everyone else
// takes over the HP in the report.
void ZELEntity::takeHit(const HitReport& hit) {
  if (IsMainRole()) {
    // Servers may put anything into the HP of whoever receives the report. His death is reported separately,
    // and an HP of 0 means that the value isn't known yet.
    if (isDamaging(hit.kind) && hit.attackerId != 0 && hit.damage > 0 && m_hp > 0) {
      // The result stays at 1 or more, because 0 would read as "not known yet" and block later
      // hits. With 30 HP left, a hit of 50 gives max(-20, 1) = 1.
      m_hp = std::max(m_hp - hit.damage, 1);
      refreshTargetFrameOf(*this);
    }
  } else if (hit.kind > HitKind::Dodge && (hit.hp != 0 || hit.damage != 0)) {
    // The comparison above relies on the order of the HitKind values: kinds up to Dodge leave the
    // HP alone. So does a report in which both HP and damage are 0, whereas an HP of 0 together
    // with damage is taken over.
    m_hp = static_cast<int32_t>(hit.hp);
    refreshTargetFrameOf(*this);
  }
  // A stagger shows the pose even without damage. The dead and dying are left out, so that the
  // hurt pose doesn't interrupt their death.
  const bool hurt = hit.kind == HitKind::Stagger || (isDamaging(hit.kind) && hit.damage != 0);
  if (hurt && !isDeadOrDying()) holdPose(ZELEntityAction::Hurt, kHurtPoseTag);
}

// The arrival time comes from the same clock that updateCombatEvents passes to isDue, so the two
// can be subtracted.
void ZELEntity::queueCombatEvent(const CombatEvent& event) {
  m_combatEvents.push_back({event, entityClockMs()});
}

// Shows the events strictly in the order of arrival. A hit that isn't due yet also holds back
// whatever is queued behind it, such as the experience gained by that very hit.
void ZELEntity::updateCombatEvents() {
  for (int shown = 0; shown < kEventsPerFrame && !m_combatEvents.empty(); ++shown) {
    // This is a copy, because pop_front destroys the element while its event is still needed
    // below.
    const QueuedEvent oldest = m_combatEvents.front();
    const auto* hit = std::get_if<HitReport>(&oldest.event);
    if (hit && !isDue(*hit, oldest.queuedMs, entityClockMs())) return;
    m_combatEvents.pop_front();
    // The type held by the variant selects the overload of showCombatEvent.
    std::visit([this](const auto& event) { showCombatEvent(event); }, oldest.event);
  }
}

// The HP is not touched here: it changed when the report arrived.
void ZELEntity::showCombatEvent(const HitReport& hit) {
  ZELGameScene* scene = ZELGameScene::getInstance();
  const bool byPlayer = scene && scene->isMainPlayer(hit.attackerId);
  showDamageNumber(hit.damage, hit.kind, hit.strike, byPlayer, hit.attackerId);
  // A hit that did no damage counts as a failed attack just like a miss, but a dodge doesn't.
  const bool isVain = hit.kind == HitKind::Miss || (isDamaging(hit.kind) && hit.damage == 0);
  if (byPlayer && isVain) scene->onMainAttackFailed(this);
  if (hit.attackerId == 0 || !isDamaging(hit.kind)) return;
  const ZELEntity* attacker = scene ? scene->FindCharacterByID(hit.attackerId) : nullptr;
  if (attacker && isWeaponAction(attacker->m_action)) playHitSoundFrom(attacker);
  // The HP has been up to date since takeHit; the bar is redrawn here so that it moves together
  // with the number.
  refreshHpBar();
}

void ZELEntity::showCombatEvent(const ValuePop& pop) { showHpMpPop(pop.value, pop.kind); }

// The effect starts where the caster stands when the event leaves the queue, which may differ from
// where it stood when the event arrived.
void ZELEntity::showCombatEvent(const SkillCast& cast) {
  if (m_isCharacter) return;
  const CastEffect effect{.magicId = magicOfSkill(cast.skillId),
                          .from = position(),
                          .to = castTargetPoint(cast, position()),
                          .withArrow = holdsBow()};
  launchCastEffect(cast, effect, parent());
}

// The node becomes a child and removes itself after 1.5 seconds, when it has risen by 80 and faded
// out. Callers must not keep the pointer for longer than that.
void ZELEntity::floatUp(Node* node, float height) {
  node->setGlobalZ(kHeadTextGlobalZ);  // it rises through the name and must stay readable
  add(node, {0, height}, 100);
  node->run(
      act::sequence({act::together({act::moveBy(kFloatSeconds, {0, 80}), act::fadeTo(kFloatSeconds, 0)}),
                     act::removeSelf()}));
}

// Misses and dodges are handled before the test for zero damage, which would otherwise swallow
// their texts.
void ZELEntity::showDamageNumber(int damage, HitKind kind, StrikeLevel strike, bool attackerIsPlayer,
                                 uint32_t attackerId) {
  if (kind == HitKind::Miss || kind == HitKind::Dodge) {
    floatUp(createLabel(kind == HitKind::Miss ? "Trượt" : "Né tránh",
                        {.size = 24, .color = kMissColor, .font = "fonts/font_do.fnt"},
                        {.size = 24, .color = kMissColor, .font = kEntityFont}));
    return;
  }
  if (damage == 0) return;
  const bool ownSide = IsMainRole() || IsMyPet();
  if (strike == StrikeLevel::Normal) {
    floatUp(createNumber(damage, ownSide ? kLossColor : kDamageColor, 32, 40));
    return;
  }

  // Strikes above the normal level get a larger number that swells and shrinks again. The three
  // steps last 0.13 + 0.33 + 1.04 = 1.5 seconds, just as long as floatUp keeps the label, so a
  // change of kFloatSeconds needs a change here too.
  Label* number = createNumber(damage, kCriticalColor, 44, 60);
  floatUp(number);
  number->setScale(0.5f);
  number->run(act::sequence({act::scaleTo(0.13f, 1, 1), act::delay(0.33f), act::scaleTo(1.04f, 0.5f, 0.5f)}));

  ZELGuiMain* hud = currentHud();
  // The message in the middle of the screen is for divine strikes that concern the player: dealt
  // by him or his pet, or received by either of them.
  if (strike != StrikeLevel::Divine || !hud) return;
  const ZELEntity* attacker = findNpcOrCharacter(attackerId);
  if (attackerIsPlayer || ownSide || (attacker && attacker->IsMyPet()))
    hud->showScreenCenterMessage("Thần thánh nhất kích", kCriticalColor, 3);
}

// The sign selects the colour and is then dropped: -50 shows a red "50", while +50 is blue for MP
// and green otherwise. Negative experience skips the text branch and ends up as a plain red number
// as well.
void ZELEntity::showHpMpPop(int64_t value, PopKind kind) {
  if (value == 0) return;
  if (value > 0 && kind == PopKind::Experience) {
    floatUp(createLabel("Kinh nghiệm +" + std::to_string(value), {.size = 26, .font = "fonts/font_vang.fnt"},
                        {.size = 22, .color = kYellow, .outline = 1, .font = kEntityFont}),
            kAboveDamage);
    return;
  }
  const Color3B gainColor = kind == PopKind::Mp ? kMpColor : kGreen;
  floatUp(createNumber(std::abs(value), value < 0 ? kLossColor : gainColor, 32, 36));
}

// The effect is added to the entity layer and not to this entity. It starts and ends at the same
// position and has the entity as both its source and its target.
void ZELEntity::playLevelUpEffect() {
  constexpr int kLevelUpMagic = 0;
  const ZELGameScene* scene = ZELGameScene::getInstance();
  if (!scene || !scene->m_entityLayer) return;
  const auto self = static_cast<int>(m_tempId);
  scene->m_entityLayer->addChild(ZELMagicEffect::create(kLevelUpMagic, position(), position(), self, self));
}

// A new emotion replaces the one before. After three seconds the sprite is hidden but not removed,
// so m_emotionSprite still points to a child that the next call can remove and
// updateLabelPositions can move.
void ZELEntity::showEmotion(int emotion) {
  if (m_emotionSprite) m_emotionSprite->removeFromParent();
  const int frame = ZELEmotionInfo::getInstance()->getAnimation(emotion);
  m_emotionSprite = ZELPakManager::getInstance()->createAnimationSprite({"data/icons.gl", 7, frame}, 0.15f);
  if (!m_emotionSprite) return;
  addHeadNode(m_emotionSprite, 100);
  m_emotionSprite->setPosition({0, 130});
  m_emotionSprite->run(act::sequence({act::delay(3), act::hide()}));
}
