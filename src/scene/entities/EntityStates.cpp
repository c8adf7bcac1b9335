// ZELEntity: the states that the server reports, with their effects and timers.
#include "gui/ZELGameGuiManager.h"
#include "gui/windows/trade/ZELGuiOthersShopDialog.h"
#include "gui/windows/trade/ZELGuiShopDialog.h"
#include "model/EventNames.h"
#include "protocol/Handlers.h"
#include "protocol/Properties.h"
#include "render/effects/ZELMagicEffect.h"
#include "res/tables/ZELPropertyManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Surroundings.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr float kQuestMarkHeight = 40;

// What a full report sets and clears, after death, the quest marks and the head states.
constexpr uint32_t kTrackedStates[] = {496,
                                       633,
                                       671,
                                       741,
                                       859,
                                       481,
                                       482,
                                       483,
                                       484,
                                       485,
                                       State::Seated,
                                       State::Stall,
                                       State::Spa,
                                       State::Bike,
                                       State::GreenName,
                                       State::PurpleName};

int highestVipLevel(const std::function<bool(uint32_t)>& has) {
  // Going down, the first state found has the highest number, and its level is taken. The counter
  // is unsigned, so VipFirst must be above 0, or the loop would not end.
  for (uint32_t state = State::VipLast; state >= State::VipFirst; --state)
    if (has(state)) return vipLevelOfState(state);
  return 0;
}

void setHeight(ZELMagicEffect& effect, float height) {
  // An effect outside the scene only gets its base point; its position is left alone.
  effect.setBasePoint({effect.basePoint().x, height});
  if (effect.parent()) effect.setPosition(effect.basePoint());
}

}  // namespace

void ZELEntity::announceStates() {
  if (m_isCharacter) app().events.emit(events::kStateUpdated);
}

void ZELEntity::enterDeath() {
  m_dead = true;
  m_hp = 0;
  m_pendingAttack.reset();
  removeDynamicObstacle();
  refreshNameLabel();
  for (const int tag : {kTimedActionTag, kHurtPoseTag, kAttackPoseTag}) stopAction(tag);
  // Has to come before the Death action: clearPath sets a walking figure to Stand, which would
  // otherwise replace the fall.
  clearPath();
  if (hidesOnDeath()) {
    setVisible(false);
  } else {
    setAction(ZELEntityAction::Death);
  }
  if (auto* player = dynamic_cast<ZELMainPlayer*>(this)) player->m_repeatAttack = false;
}

// Neither the action nor the hit points change here; applyDeathState sets the figure to Stand
// afterwards.
void ZELEntity::leaveDeath() {
  m_dead = false;
  refreshNameLabel();
  setVisible(true);
}

void ZELEntity::addState(uint32_t state) {
  // A state that is already known ends here, so a repeated report neither stacks a second set of
  // effects nor starts the death again.
  if (!m_states.insert(state).second) return;
  // Here the level can only rise. Lowering it is up to removeState and applyTrackedStates, which
  // look through the states again.
  setVipLevel(std::max(m_vipLevel, vipLevelOfState(state)));
  if (state == State::Dead) enterDeath();

  if (const CharacterStateBase_t* row = ZELPropertyManager::getInstance()->getCharacterState(state)) {
    for (size_t i = 0; i < std::size(row->effects); ++i) {
      const uint32_t magicId = row->effects[i];
      // Both values mark an unused place in the row.
      if (magicId == 0 || magicId == UINT32_MAX) continue;
      if (ZELMagicEffect* effect = addStateEffect(magicId)) m_stateEffects[state].emplace_back(effect);
    }
  }
  announceStates();
}

ZELMagicEffect* ZELEntity::addStateEffect(uint32_t magicId) {
  const auto self = static_cast<int>(m_tempId);
  ZELMagicEffect* effect =
      ZELMagicEffect::create(static_cast<int>(magicId), {}, {}, self, self, -1, -1, -1, false, -1);
  // Effects start at z -1; placeStateEffectAboveHead raises those of the head states and quest
  // marks to 9.
  if (effect) addChild(effect, -1);
  return effect;
}

// Of several states with the same effect, only the latest shows it.
void ZELEntity::showReplacedEffect(int magicId) {
  for (auto& [state, effects] : m_stateEffects) {
    for (RefPtr<ZELMagicEffect>& effect : effects) {
      // An effect that is held here but has no parent was displaced by a later one with the same
      // id. The first such entry gets a fresh effect in its place, and the search ends, so that
      // only one is shown.
      if (effect->magicId() != magicId || effect->parent()) continue;
      if (ZELMagicEffect* shown = addStateEffect(static_cast<uint32_t>(magicId))) effect = shown;
      return;
    }
  }
}

void ZELEntity::removeState(uint32_t state) {
  m_serverStates.erase(state);
  if (state == State::Dead) leaveDeath();
  const bool wasKnown = m_states.erase(state) > 0;  // else it came with a list, without effects
  if (vipLevelOfState(state) > 0)
    setVipLevel(highestVipLevel([this](uint32_t id) { return hasServerState(id); }));
  // The death and the VIP level are dealt with above even for a state that never went through
  // addState. Timers, effects and the announcement are only for known ones.
  if (!wasKnown) return;
  m_stateTimers.erase(state);
  // Taken out of the map before the loop, so that showReplacedEffect can't find the effects of the
  // very state that ends and show them again.
  if (const auto effects = m_stateEffects.extract(state)) {
    for (ZELMagicEffect* effect : effects.mapped()) {
      // Without a parent it was not the one on display, so nothing has to take its place.
      if (!effect->parent()) continue;
      effect->removeFromParent();
      showReplacedEffect(effect->magicId());
    }
  }
  announceStates();
}

void ZELEntity::clearAllStates() {
  for (const auto& [state, effects] : std::exchange(m_stateEffects, {}))
    for (ZELMagicEffect* effect : effects) effect->removeFromParent();
  // States that came only with a server list stay in m_serverStates. The flags that have their own
  // members, such as m_dead and m_riding, aren't touched either.
  for (const uint32_t state : std::exchange(m_states, {})) m_serverStates.erase(state);
  m_stateTimers.clear();
  announceStates();
}

void ZELEntity::setStateDuration(uint32_t state, uint16_t duration) {
  // 0 and 65535 mean that there is no time to count down, so a former timer is dropped as well.
  if (duration == 0 || duration == UINT16_MAX) {
    m_stateTimers.erase(state);
    return;
  }
  const uint32_t seconds = isTimedInMinutes(state) ? duration * 60u : duration;
  // The end is always set anew, while the total keeps the longest time told so far. After 60
  // seconds and then a repeat with 45, the state ends in 45 seconds, and its total is still 60.
  StateTimer& timer = m_stateTimers[state];
  // The server repeats what is left of a state when another one begins.
  timer = {entityClockMs() + int64_t{seconds} * 1000, std::max(timer.totalSeconds, seconds)};
}

int ZELEntity::getStateRemainSec(uint32_t state) const {
  const auto timer = m_stateTimers.find(state);
  if (timer == m_stateTimers.end()) return -1;
  // Rounded up, so that 1500 ms count as 2 seconds and a running state doesn't show 0 too early.
  // An expired timer gives 0, a missing one -1.
  return static_cast<int>((std::max<int64_t>(timer->second.endMs - entityClockMs(), 0) + 999) / 1000);
}

int ZELEntity::getStateTotalSec(uint32_t state) const {
  const auto timer = m_stateTimers.find(state);
  return timer != m_stateTimers.end() ? static_cast<int>(timer->second.totalSeconds) : -1;
}

void ZELEntity::applyDeathState(bool on) {
  if (!on) {
    if (!m_dead && !hasState(State::Dead)) return;
    removeState(State::Dead);
    setAction(ZELEntityAction::Stand);
  } else if (!m_dead || !hasState(State::Dead)) {
    addState(State::Dead);
  } else if (hidesOnDeath()) {
    // A repeated report of the same death only hides the figure again; the fall isn't started a
    // second time.
    setVisible(false);
  }
}

void ZELEntity::applyStallState(bool on) {
  // True only on the change from open to closed, so that further reports without a stall don't
  // repeat the message.
  const bool closed = std::exchange(m_shopOpen, on) && !on;
  refreshShopNameLabel();
  if (!closed) return;
  if (m_chatBubble) m_chatBubble->setVisible(false);  // the advert
  auto& gui = *ZELGameGuiManager::getInstance();
  auto* const stall = gui.window<ZELGuiOthersShopDialog>();
  // The window may show somebody else's stall, which must stay open.
  if (stall && stall->ownerId() == m_tempId) {
    ZELGameGuiManager::tellPlayer("Sạp hàng này đã đóng.");
    stall->close();
  }
  auto* const own = gui.window<ZELGuiShopDialog>();
  if (own && this == ZELGameScene::getMainPlayer()) own->OnClosedByServer();
}

void ZELEntity::applyStateChange(uint32_t state, bool on) {
  // Erased up front because several cases below never reach removeState.
  if (!on) m_serverStates.erase(state);
  const auto setLook = [&](bool& flag) {
    if (std::exchange(flag, on) != on) refreshAnimation();
  };
  switch (state) {
    case State::Dead: applyDeathState(on); break;
    case State::PurpleName:
    case State::GreenName:
      // These two change only the name's color, so they go straight into the set, past addState
      // and its effects. The label is refreshed only if the set has changed.
      if (on ? m_states.insert(state).second : m_states.erase(state) > 0) refreshNameLabel();
      break;
    case State::Riding:
      if (m_riding == on) break;
      setRiding(on);
      refreshAnimation();
      break;
    case State::Seated:
      m_state105On = on;
      // Acts only if the pose disagrees with the state: the end of sitting makes a seated figure
      // stand, but doesn't stop one that is already running.
      if (on != (m_action == ZELEntityAction::Sit))
        setAction(on ? ZELEntityAction::Sit : ZELEntityAction::Stand);
      break;
    case State::Stall: applyStallState(on); break;
    case State::Bike: setLook(m_state333On); break;
    case State::Spa: setLook(m_state578On); break;
    default:
      if (!on) {
        removeState(state);
      } else if (!hasState(state)) {
        // Must come before the placing below, which works on the effects that addState has stored.
        addState(state);
        if (isQuestMarkState(state)) placeStateEffectAboveHead(state, kQuestMarkHeight);
        if (isHeadState(state)) placeStateEffectAboveHead(state, 0);
      }
  }
}

// Asks for every tracked state and applies the answer both ways, so one that the report leaves out
// is turned off. States outside these lists keep what they have.
void ZELEntity::applyTrackedStates(const std::function<bool(uint32_t)>& has) {
  const auto apply = [&](uint32_t state) { applyStateChange(state, has(state)); };
  apply(State::Dead);
  for (uint32_t state = State::QuestMarkFirst; state <= State::QuestMarkLast; ++state) apply(state);
  for (const StateRange& range : kHeadStates)
    for (uint32_t state = range.first; state <= range.last; ++state) apply(state);
  for (const uint32_t state : kTrackedStates) {
    // Not every server lists an open stall to its owner. That it has closed is told by itself.
    const bool isOwnStall = state == State::Stall && IsMainRole();
    if (!isOwnStall || has(state)) apply(state);
  }
  // Comes last, because addState and removeState may have changed the level on the way; the report
  // decides.
  setVipLevel(highestVipLevel(has));
}

void ZELEntity::syncServerStates(const StateBitmap& bitmap) {
  applyTrackedStates([&](uint32_t state) { return bitmap.has(state); });
}

void ZELEntity::syncServerStateList(std::span<const StateEntry> entries) {
  m_serverStates.clear();
  for (const StateEntry& entry : entries) m_serverStates.insert(uint32_t{entry.state});
  // The changes erase from the set that is being asked, but only states for which the answer was
  // already no.
  applyTrackedStates([this](uint32_t state) { return m_serverStates.contains(state); });
}

// Only adds states and renews their times. What the list doesn't name is not removed, unlike in
// the two full reports above.
void ZELEntity::applyReturnedStateList(const Message& message) {
  constexpr uint32_t kMaxEntries = 100;
  const auto* list = message.as<ReturnedStateList>();
  if (!list) return;
  for (const ReturnedState& entry :
       message.list<ReturnedState>(sizeof *list, std::min(uint32_t{list->count}, kMaxEntries))) {
    // The timer comes first, so that those who hear of the new state already see its time.
    setStateDuration(entry.state, entry.duration);
    addState(entry.state);
    m_serverStates.insert(uint32_t{entry.state});
  }
}

void ZELEntity::placeStateEffectAboveHead(uint32_t state, float height) {
  const auto effects = m_stateEffects.find(state);
  if (effects == m_stateEffects.end()) return;
  for (ZELMagicEffect* effect : effects->second) {
    effect->setZ(9);
    // A height of 0 means that the effect keeps its own base point and only comes to the front.
    if (height != 0) setHeight(*effect, height);
  }
}

// Sets heights instead of adding to them, so repeated calls don't pile up. With a lift of 20, head
// states are at 20 and quest marks at 60.
void ZELEntity::liftHeadEffects(float lift) {
  for (const auto& [state, effects] : m_stateEffects) {
    if (!isQuestMarkState(state) && !isHeadState(state)) continue;
    for (ZELMagicEffect* effect : effects)
      setHeight(*effect, isQuestMarkState(state) ? lift + kQuestMarkHeight : lift);
  }
}
