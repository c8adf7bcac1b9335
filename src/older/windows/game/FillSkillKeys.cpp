#include "older/windows/game/FillSkillKeys.h"

#include <algorithm>

#include "older/windows/game/AttackKeys.h"
#include "older/windows/game/KgameWorld.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KSkillList.h"
#include "older/world/skills/KSkillManager.h"
#include "older/world/skills/SkillRequests.h"

void fillSkillKeys() {
  KgameWorld* const world = g_GameWorld;
  const bool areSavedKeysRestored = world && Player[1].hasNpc() && world->m_nTongNameCountdown == 0;
  if (!areSavedKeysRestored) return;
  AttackKeys& keys = *world->m_attackKeys;
  const auto attacks = ask(query::Skills{query::Skills::ForLeftKey});
  const auto isAttack = [&](int skill) { return std::ranges::count(attacks, skill, &KUiSkillData::id) > 0; };
  const auto isOnKey = [&](int skill) { return keys.getIndexBySkillID(skill) >= 0; };
  const KNpc& own = Player[1].npc();
  const auto hasAura = [&own] { return own.m_SkillList.GetCurrentLevel(own.m_AuraSkillId) > 0; };
  const auto put = [&](const KUiSkillData& skill) {
    const ISkill* const known = g_SkillManager->GetSkill(skill.id, 1);
    if (!known) return true;  // the tables may have no attack for the weapon in hand
    return keys.put(skill.id, 0, static_cast<int>(skill.kind), known->getIconPath(),
                    !isOnKey(skill.id) && !hasAura());  // a new aura is switched on only if there is none
  };
  for (const KUiSkillData& skill : ask(query::Skills{query::Skills::ForRightKey})) {
    if (KSkillList::isBasic(skill.id) || put(skill) || isAttack(skill.id)) continue;
    // An attack gives its key away: it can still be the main one.
    const auto given = std::ranges::find_if(keys.keys(), isAttack, &AttackKeys::Key::skill);
    if (given == keys.keys().end()) return;
    keys.put(given->skill, given->mode, 0, "", true);
    put(skill);
  }
}
