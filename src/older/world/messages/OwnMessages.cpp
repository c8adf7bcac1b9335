// Values and skills of the player's own character.
#include "older/world/figures/KNpc.h"
#include "older/world/messages/FigurePlace.h"
#include "older/world/messages/OlderDispatch.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/Meridians.h"
#include "older/world/shell/Notices.h"
#include "protocol/older/Entry.h"
#include "protocol/older/PlayerItems.h"
#include "protocol/older/PlayerValues.h"
#include "protocol/older/Scripts.h"

namespace {

void SyncCurPlayer(const OwnCharacter& character) { player().SyncCurPlayer(character); }

// ---- Life, mana, stamina and the place in a team

void setTeam(TeamRole role) {
  // Acts only when the role differs from the one known here. If the player is captain and a
  // message says Member, the figure becomes kMember and the server is asked for the team; a second
  // message with Member then changes nothing.
  KPlayerTeam& team = player().m_cTeam;
  const bool wasCaptain = team.isCaptain();
  if (role == TeamRole::Captain && !wasCaptain) {
    team.m_nFlag = 1;
    team.m_nFigure = KPlayerTeam::kCaptain;
  } else if (role == TeamRole::Member && (!team.m_nFlag || wasCaptain)) {
    team.m_nFlag = 1;
    team.m_nFigure = KPlayerTeam::kMember;
  } else if (role == TeamRole::None && team.m_nFlag) {
    team.m_nFlag = 0;
  } else {
    // The role is already known. Without this return, every message with vitals would send another
    // request for the team.
    return;
  }
  player().ApplySelfTeamInfo();
}

void SyncCurNormalData(const OwnVitals& vitals) {
  if (!player().hasNpc()) return;
  KNpc& npc = player().npc();
  // The unary plus promotes the field to a plain int, so that std::max sees two arguments of one
  // type. A negative value becomes 0.
  npc.m_CurrentLife = std::max(+vitals.life, 0);
  npc.m_CurrentStamina = std::max(+vitals.stamina, 0);
  npc.m_CurrentMana = std::max(+vitals.mana, 0);
  // A maximum below 1 is replaced by 100, so nothing that divides by it meets a zero: life 0 of 0
  // is stored as 0 of 100.
  npc.m_CurrentLifeMax = vitals.lifeMax < 1 ? 100 : vitals.lifeMax;
  npc.m_CurrentManaMax = vitals.manaMax < 1 ? 100 : vitals.manaMax;
  // Unlike the two maxima above, these two keep their former value when the message brings 0 or
  // less.
  if (vitals.staminaMax > 0) npc.m_CurrentStaminaMax = vitals.staminaMax;
  if (vitals.specialPointMax > 0) npc.m_SpecialPointMax = vitals.specialPointMax;
  player().m_cNormalDataValue = vitals.value;
  stampRefresh(npc);
  setTeam(vitals.team);
}

// ---- Skills

void s2cSyncAllSkill(const SkillsListed& listed, const Message& message) {
  if (!player().hasNpc()) return;
  KSkillList& skills = player().npc().m_SkillList;
  // The message replaces the whole list, so it is emptied first. Otherwise a skill that the server
  // no longer lists would stay.
  skills.m_Skills = {};
  // The records begin behind the fixed part, hence the offset of sizeof listed. Records with skill
  // 0 are empty and passed over.
  for (const LearnedSkill& skill : message.list<LearnedSkill>(sizeof listed, KSkillList::kSize))
    if (skill.skill) skills.Add(skill.skill, skill.level, 0, 0, skill.value, skill.experience);
}

void s2cGetSkillLevel(const SkillLevelChanged& changed) {
  // A level out of range drops the whole message, so the points left aren't taken over either.
  if (changed.level > KSkillList::kMaxLevel) return;
  player().m_nSkillPoint = changed.pointsLeft;
  KSkillList& skills = player().npc().m_SkillList;
  // Index 0 stands for "not found" here, and also for "not added" in the result of Add below.
  int index = skills.FindSame(changed.skill);
  if (!index) {
    index = skills.Add(changed.skill, std::max(+changed.level, 0));
    if (!index) return;
  } else {
    // It also reports each gain of experience, which doesn't touch the skill's pause.
    const uint32_t next = skills.entry(index).nNextCastTime, mounted = skills.entry(index).nNextHorseCastTime;
    // The order matters: both times are read before SetLevel and written back after it, so
    // whatever SetLevel does to them doesn't last.
    skills.SetLevel(index, changed.level);
    skills.SetNextCastTimeByIndex(index, next);
    skills.SetHorseNextCastTimeByIndex(index, mounted);
    skills.SetCurSkillExp(index, changed.experience);
  }
  skills.SetAddPointByIndex(index, changed.added);
  constexpr int kBasicSkills = 4;  // come before those that windows list
  // Windows count their skills from behind the basic ones: position 5 is reported as 5 - 4 = 1,
  // while positions 1 to 4 give -3 to 0. Without a position above 0 there is nothing to report.
  const int position = skills.GetSkillPosition(changed.skill);
  if (position <= 0) return;
  notify(
      notice::SkillChanged{{KUiSkillData::kWindow, changed.skill, changed.level}, position - kBasicSkills});
}

// ---- Levels, attributes, money: the player's record knows what follows from them

void s2cPlayerExp(const ExperienceChanged& changed) { player().s2cSetExp(changed.value); }
void s2cLevelUp(const LevelReached& reached) { player().s2cLevelUp(reached); }
void s2cGetCurAttribute(const AttributeChanged& changed) { player().s2cGetCurAttribute(changed); }
void s2cSyncMoney(const MoneyChanged& changed) { player().s2cSyncMoney(changed); }
void s2cSyncXu(const XuChanged& changed) { player().s2cSyncXu(changed); }
void s2csyncurupdata(const RecomputeValues&) { player().UpdataCurData(0, 0); }
void s2crolesyncvipvalue(const VipChanged& changed) { player().m_cVip.SetRoleVipValue(changed.rank); }

void SyncScriptAction(const PLAYER_SCRIPTACTION_SYNC& action, const Message& message) {
  player().OnScriptAction(action, message);
}

void s2ctaskcallback(const TaskValueChanged& changed) {
  player().m_cTask.SetSaveVal(static_cast<int>(changed.task), changed.value);
}

void s2cJinMaicallback(const MeridiansChanged& changed) {
  // The meridians lie in consecutive tasks: values[0] goes to kFirstMeridianTask, values[1] to the
  // next one. UpdataCurData follows the loop, so that it works with the complete new set.
  for (int i = 0; i < kMeridians; ++i) player().m_cTask.SetSaveVal(kFirstMeridianTask + i, changed.values[i]);
  player().UpdataCurData(0, 0);
}

void s2cplayermissiondata(const MissionChanged& changed) {
  player().npc().m_MissionValue = changed.value;
  notify(notice::GroupsChanged{});
}

void s2csyncrankdata(const RankingEntryReceived& received) {
  KPlayer& to = player();
  // The index comes from the message and is checked before anything is written, so an entry out of
  // range leaves the header alone too.
  if (received.index >= to.m_RankEntry.size()) return;
  // All entries share one header; each accepted message overwrites it and just one entry.
  std::copy(std::begin(received.header), std::end(received.header), to.m_RankHeader.begin());
  std::copy(std::begin(received.entry), std::end(received.entry), to.m_RankEntry[received.index].begin());
}

void s2cfindpathstate(const PathStateChanged& changed) {
  player().setFindPathState(changed.value != 0, false);
}

void s2cchestpwsync(const StoragePassword& password) {
  player().m_nChestPwState = password.hasPassword;
  player().m_cChestPwLock = password.unlocked;
}

// Each row ties a message type to its handler. onOlder takes handlers of two forms: those that
// need only the fixed part, and those that also get the whole message to read what lies behind it.
constexpr OlderHandler kRows[] = {
    onOlder<OwnCharacter, SyncCurPlayer>(),
    onOlder<SkillsListed, s2cSyncAllSkill>(),
    onOlder<OwnVitals, SyncCurNormalData>(),
    onOlder<ExperienceChanged, s2cPlayerExp>(),
    onOlder<LevelReached, s2cLevelUp>(),
    onOlder<AttributeChanged, s2cGetCurAttribute>(),
    onOlder<SkillLevelChanged, s2cGetSkillLevel>(),
    onOlder<MoneyChanged, s2cSyncMoney>(),
    onOlder<XuChanged, s2cSyncXu>(),
    onOlder<PLAYER_SCRIPTACTION_SYNC, SyncScriptAction>(),
    onOlder<TaskValueChanged, s2ctaskcallback>(),
    onOlder<RecomputeValues, s2csyncurupdata>(),
    onOlder<MeridiansChanged, s2cJinMaicallback>(),
    onOlder<MissionChanged, s2cplayermissiondata>(),
    onOlder<RankingEntryReceived, s2csyncrankdata>(),
    onOlder<VipChanged, s2crolesyncvipvalue>(),
    onOlder<PathStateChanged, s2cfindpathstate>(),
    onOlder<StoragePassword, s2cchestpwsync>(),
};

}  // namespace

// The span only refers to kRows, which has static storage and so outlives every user of the table.
// Both are constant expressions, so the table is ready before any dynamic initialization runs.
extern const std::span<const OlderHandler> kOwnMessages = kRows;
