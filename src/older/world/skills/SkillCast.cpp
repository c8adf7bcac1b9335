// Whether a skill may be cast, and the cast.
#include <cstring>

#include "core/text/EncodedText.h"
#include "core/text/Translate.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KMissle.h"
#include "older/world/skills/KSkillManager.h"
#include "older/world/skills/Volley.h"

namespace {

// As the column EqtLimit has it: -1 bare hands, then melee weapons, from 100 on ranged ones.
int weaponCode() {
  const KItemList& items = Player[1].m_ItemList;
  const int type = items.GetWeaponType(), particular = items.GetWeaponParticular();
  // Type 0 with particular 6 counts as bare hands, like no weapon at all. A ranged weapon, type 1,
  // with particular 2 gives 102.
  if (type == -1 || (type == 0 && particular == 6)) return -1;
  return type == 1 ? particular + 100 : particular;
}

// Lets the character say why the skill is refused. It returns 0, so that a check can end with it
// directly.
int refuse(int npc, const char* text) {
  char encoded[1024];
  std::strncpy(encoded, text, sizeof encoded - 1);
  encoded[sizeof encoded - 1] = 0;
  const int length = TEncodeText(encoded, static_cast<int>(std::strlen(encoded)));
  Npc[npc].SetChatInfo("", translate(encoded).c_str(), length);
  return 0;
}

}  // namespace

// param1 -1 means that param2 is a character; otherwise the two give a place.
int KSkill::CanCastSkill(int npc, int& param1, int& param2) const {
  // A skill for oneself aimed at a place is turned to the caster through the two references, and
  // no further check applies.
  if (TargetSelf && param1 != -1) {
    param1 = -1;
    param2 = npc;
    return 1;
  }
  if (param1 == -1) {
    if (!Npc->isSlot(param2) || !(NpcSet->GetRelation(npc, param2) & m_nTargetMask)) return 0;
  }
  const KNpc& caster = Npc[npc];
  // Weapon and horse bind only players.
  if (!caster.IsPlayer()) return 1;
  if (EqtLimit != -2 && weaponCode() != EqtLimit)
    return refuse(npc, "Vu khi ma ban dang su dung khong phu hop voi loi vo cong ma ban dang su dung!");
  if (HorseLimit == 1 && caster.m_RideHorse)
    return refuse(npc, "Vo cong ma ban su dung hien gio khong the cuoi ngua!");
  if (HorseLimit == 2 && !caster.m_RideHorse)
    return refuse(npc, "Vo cong ma ban su dung hien gio can phai cuoi ngua!");
  if (HorseLimit < 0 || HorseLimit > 2) return 0;
  // The distance matters only for a skill that needs a character as its target; a place passes at
  // any distance.
  return !TargetOnly || param1 != -1 || NpcSet->GetDistance(npc, param2) <= GetAttackRadius();
}

// The weapon check alone and without a message, for players only.
int KSkill::NewCanCastSkill(int npc, int, int) const {
  if (!Npc[npc].IsPlayer()) return 0;
  return EqtLimit == -2 || weaponCode() == EqtLimit;
}

int KSkill::Cast(int launcher, int param1, int param2, int waitTime, eSkillLauncherType type, int extra,
                 int) const {
  if (launcher < 0 || (param1 < 0 && param2 < 0)) return 0;
  int subWorld = -1;
  // The type decides whether launcher is a slot among the missiles or the characters.
  if (type == LauncherMissile) {
    if (launcher >= Missle->kSize || Missle[launcher].m_SlotIndex < 0) return 0;
    subWorld = Missle[launcher].m_SubWorldIdx;
  } else if (type == LauncherNpc && launcher < Npc->kSize) {
    subWorld = Npc[launcher].m_SubWorldIdx;
  } else {
    return 0;
  }
  if (param1 == -1 &&
      (param2 >= Npc->kSize || Npc[param2].m_Index < 1 || Npc[param2].m_SubWorldIdx != subWorld))
    return 0;
  // Lives until the end of the function, so it also spans the nested Cast below, where one start
  // skill can lead to the next.
  const CastLimit limit;
  if (limit.isReached()) return 0;

  // Styles 1 to 12 launch no missiles, but their start skill is still cast.
  if (GetSkillStyle() < 1 || GetSkillStyle() > 12)
    CastMissles(launcher, param1, param2, waitTime > 0 ? waitTime : 0, type, extra);
  if (!StartEvent || StartSkillId < 1) return 1;
  if (EventSkillLevel == 0) return 0;
  // A negative level stands for the skill's own: -1 at level 7 casts level 7, while 3 casts level
  // 3. 0 has already ended the cast above, after the missiles were launched.
  const KSkill* const next =
      g_SkillManager->ordinary(StartSkillId, EventSkillLevel < 0 ? m_nLevel : EventSkillLevel);
  if (!next) return 0;
  next->Cast(launcher, param1, param2, waitTime, type, extra);
  return 1;
}
