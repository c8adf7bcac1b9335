/*
 * Tracks the player's fight mode, PK value, hunt and duel, and tells the player of changes. The
 * Apply methods check what can be known here and send a request; the Set methods store a state. A
 * hunt has a countdown before the fight, and isOpponent counts its target only once the fight is
 * on.
 */
#include "older/world/player/KPlayerPK.h"

#include <algorithm>

#include "core/text/Translate.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "protocol/older/PlayerValues.h"
#include "protocol/older/SendOlder.h"

void KPlayerPK::Init() {
  // Both values are saved first because the assignment below resets the whole object.
  const int state = m_nNormalPKState, value = m_nPKValue;
  *this = {};
  m_nNormalPKState = state;
  m_nPKValue = value;
}

// Reaching 0 doesn't start the fight: the state stays kCountDown until SetEnmityPKState changes
// it.
void KPlayerPK::EnmityPKCountDown() {
  if (m_nEnmityState == kCountDown && m_nEnmityCountDown > 0) --m_nEnmityCountDown;
}

void KPlayerPK::SetNormalPKState(int state, int showMessage) {
  if (state == m_nNormalPKState) return;
  m_nNormalPKState = state;
  if (!showMessage || state == PkMode::kGroups) return;  // the server has put him into that fight
  tellPlayer(coreText(state == PkMode::kKill    ? "MSG_PK_NORMAL_FLAG_2"
                      : state == PkMode::kFight ? "MSG_PK_NORMAL_FLAG_1"
                                                : "MSG_PK_NORMAL_FLAG_0"));
}
void KPlayerPK::ApplySetNormalPKState(uint8_t state) { sendOlder(SetPkMode{.value = state}); }

void KPlayerPK::ApplyEnmityPK(const char* name) const {
  if (!name || !*name) return;
  const int slot = NpcSet->SearchName(name, NpcKind::kPlayer);
  if (Npc->isSlot(slot)) ApplyEnmityPK(static_cast<int>(Npc[slot].m_ID));
}

// A hunt under way or a character outside fight mode is refused with a message; a target that
// isn't a known player is dropped silently.
void KPlayerPK::ApplyEnmityPK(int npcId) const {
  if (m_nEnmityState != kNoEnmity) return tellPlayer(coreText("MSG_PK_ERROR_4"));
  if (!Player[1].npc().m_FightMode) return tellPlayer(coreText("MSG_PK_ERROR_1"));
  const int slot = NpcSet->SearchID(static_cast<uint32_t>(npcId));
  if (Npc->isSlot(slot) && Npc[slot].m_Kind == NpcKind::kPlayer) sendOlder(DeclareEnmity{.value = npcId});
}

void KPlayerPK::SetEnmityPKState(int state, int target, const char* name) {
  constexpr int kCountDownTicks = 200;
  if (state == kNoEnmity) {
    // The message appears only if a hunt was on, so SetExercisePKState can call this every time
    // without a needless notice.
    if (m_nEnmityState != kNoEnmity) tellPlayer(coreText("MSG_PK_ENMITY_CLOSE"));
    m_nEnmityState = kNoEnmity;
    m_nEnmityTarget = target;
    m_nEnmityCountDown = 0;
    m_szEnmityName.clear();
  } else if (state == kCountDown) {
    m_nEnmityState = kCountDown;
    m_nEnmityTarget = target;
    m_nEnmityCountDown = kCountDownTicks;
    m_szEnmityName = name ? name : "";
    tellPlayer(coreText("MSG_PK_ENMITY_SUCCESS_1", translate3(m_szEnmityName.c_str())));
    tellPlayer(coreText("MSG_PK_ENMITY_SUCCESS_2"));
  } else {
    m_nEnmityState = kFighting;
    m_nEnmityCountDown = 0;
    // A target below 1 or an empty name keeps what the countdown stored: after a countdown against
    // 57, opening with target 0 still fights 57.
    if (target >= 1) m_nEnmityTarget = target;
    if (name && *name) m_szEnmityName = name;
    tellPlayer(coreText("MSG_PK_ENMITY_OPEN"));
  }
}

void KPlayerPK::SetExercisePKState(int on, int target, const char* name) {
  SetEnmityPKState(kNoEnmity, 0, nullptr);
  m_szExerciseName = on && name ? name : "";
  m_nExerciseState = on ? 1 : 0;
  m_nExerciseTarget = on ? target : 0;
}

// The id 0 is ruled out first, because the target fields hold 0 when there is nobody and would
// match it.
bool KPlayerPK::isOpponent(uint32_t npcId) const {
  const int id = static_cast<int>(npcId);
  return id && (id == m_nExerciseTarget || (m_nEnmityState == kFighting && id == m_nEnmityTarget));
}

void KPlayerPK::SetPKValue(int value) {
  if (value == m_nPKValue) return;
  // A value of 14 is stored and shown as 10.
  m_nPKValue = std::clamp(value, 0, 10);
  tellPlayer(coreText("MSG_PK_VALUE") + ": " + std::to_string(m_nPKValue));
}
