// The skills on the player's main and second button.
#include "core/files/Paths.h"
#include "core/settings/KIniFile.h"
#include "older/world/autoplay/AutoFiles.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Notices.h"
#include "older/world/skills/ISkill.h"
#include "older/world/skills/KSkillManager.h"
#include "protocol/older/PlayerValues.h"
#include "protocol/older/SendOlder.h"

namespace {

// Level 1 is enough to read the kind of a skill, so the level the player has doesn't matter. A
// skill the manager can't find counts as no aura.
bool isAura(int skill) {
  const ISkill* const found = g_SkillManager->GetSkill(skill, 1);
  return found && found->IsAura();
}

// Automatic play reads it again at the next start. An unreadable file isn't replaced.
void saveLeftSkill(const std::string& player, int skill) {
  // The file is named by the number g_FileName2Id makes from the player's name, not by the name
  // itself.
  const std::string file = textf("vq50ai/autoset/%u_set.ini", g_FileName2Id(player.c_str()));
  InitAuto(file.c_str());
  KIniFile settings;
  if (!settings.Load(file.c_str(), 1)) return;
  int saved = 0;
  // The file is written only when the value changes. A missing key fails the first test, so it is
  // written even where the default would match.
  if (settings.GetInteger("AAAA", "LeftSkill_0", 0, &saved) && saved == skill) return;
  settings.WriteInteger("AAAA", "LeftSkill_0", skill);
  settings.Save(file.c_str());
}

}  // namespace

// FindSame gives 0 for a skill missing from the list, and then nothing changes at all: no file, no
// message. The old skill's enhancement is withdrawn before m_nLeftSkill is overwritten, since
// afterwards its id would be lost. Callers that pick a skill automatically pass false for
// writeFile, so the saved choice survives a change of weapon.
void KPlayer::SetLeftSkill(int skill, bool writeFile) {
  KNpc& own = npc();
  const int index = own.m_SkillList.FindSame(skill);
  if (!index) return;
  own.ReSkillEnhance(m_nLeftSkill, 0);
  if (writeFile) saveLeftSkill(own.m_Name, skill);
  m_nLeftSkill = skill;
  m_nLeftListIdx = index;
  own.ReSkillEnhance(skill, 1);
  sendOlder(ChooseMainSkill{.first = skill});
}

void KPlayer::SetRightSkill(int skill) {
  KNpc& own = npc();
  const int index = own.m_SkillList.FindSame(skill);
  if (!index) return;
  m_nRightSkill = skill;
  m_nRightListIdx = index;
  // An aura on the second button is also handed to the figure; for other skills the aura stays as
  // it was.
  if (isAura(skill)) own.SetAuraSkill(skill);
}

void KPlayer::SetShiquSkill(int skill) {
  if (npc().m_SkillList.GetCurrentLevel(skill) <= 0) return;
  notify(notice::QuickSkill{skill});
}

void KPlayer::SetDefaultImmedSkill() {
  constexpr int kNoWeapon = -1, kMelee = 0, kRange = 1;
  const WeaponSkills& skills = *weaponSkills;
  // The index is clamped to 0 to 99 because it goes straight into the tables: -1 reads entry 0,
  // 120 reads entry 99.
  const auto weapon = static_cast<size_t>(std::clamp(m_ItemList.GetWeaponParticular(), 0, 99));
  int skill = 0;
  switch (m_ItemList.GetWeaponType()) {
    case kNoWeapon: skill = skills.g_nHandSkill; break;
    case kMelee: skill = skills.g_nMeleeWeaponSkill[weapon]; break;
    case kRange: skill = skills.g_nRangeWeaponSkill[weapon]; break;
    default: break;
  }
  // A skill of 0, from an empty table entry or another weapon type, leaves both buttons alone. The
  // auras are activated below in either case.
  if (skill) {
    SetLeftSkill(skill, false);
    SetRightSkill(skill);
  }
  gameLayer().activateAuras();
}

// Replaces only basic skills with the one of the current weapon, so a skill the player chose for a
// button stays. The active skill is set by its place in the list, not by its id.
void KPlayer::UpdateWeaponSkill() {
  const int skill = npc().GetCurActiveWeaponSkill();
  if (KSkillList::isBasic(m_nLeftSkill) && g_SkillManager->GetSkill(m_nLeftSkill, 1))
    SetLeftSkill(skill, false);
  if (KSkillList::isBasic(m_nRightSkill)) SetRightSkill(skill);
  if (KSkillList::isBasic(npc().m_ActiveSkillId)) npc().SetActiveSkill(npc().m_SkillList.FindSame(skill));
}
