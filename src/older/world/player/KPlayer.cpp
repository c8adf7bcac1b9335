/*
 * Keeps the local player's record in step with its character in Npc, to which m_nNpcIndex leads.
 * SyncCurPlayer fills both at the character's entry: it empties the bag, finds the character,
 * copies what the server sent and ends what was open or selected. Active runs once a tick and ends
 * what has waited too long, such as a team application or a trade without a result.
 */
#include "older/world/player/KPlayer.h"

#include "core/files/NameHash.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/player/DialogState.h"
#include "older/world/player/KPlayerSet.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "protocol/older/Entry.h"

KPlayer::KPlayer() {
  Release();
  m_nPlayerIndex = m_RegionNode.m_index = 1;
  m_ItemList.Init(1);
}
KPlayer::~KPlayer() = default;

KNpc& KPlayer::npc() const { return Npc[m_nNpcIndex]; }

// Resets the inherited parts by assigning fresh ones; the bag, team, school and dialog options are
// members of KPlayer itself and stay as they are. The time of entry comes last, since resetting
// PlayerSession sets it to 0.
void KPlayer::Release() {
  static_cast<PlayerAttributes&>(*this) = {};
  static_cast<PlayerStanding&>(*this) = {};
  static_cast<PlayerRanking&>(*this) = {};
  static_cast<AutoPlayValues&>(*this) = {};
  m_unoffered = {};
  static_cast<PlayerConnection&>(*this) = {};
  static_cast<PlayerSession&>(*this) = {};
  m_enteredAt = g_SubWorldSet->GetGameTime();
}

// The quick items go first: the server is asked to forget those of which none is left.
void KPlayer::removeItems() {
  m_nItemRef = {};
  m_itemsToUse.clear();
  m_ItemList.RemoveAll();
}

void KPlayer::SyncCurPlayer(const OwnCharacter& from) {
  removeItems();
  m_nNpcIndex = NpcSet->SearchID(from.npc);
  // Without a character the bag is already empty, but the attributes, money and the rest keep
  // their former values.
  if (!hasNpc()) return;
  KNpc& own = npc();
  // The id comes from the name in the character's record, so that record must have its name by
  // now.
  m_dwPlayerID = nameHash(own.m_Name);
  own.m_Sex = from.sex;
  own.m_Kind = NpcKind::kPlayer;
  own.m_Level = from.level;
  own.SetSeries(from.series);
  own.SetPlayerIdx(1);

  m_nAttributePoint = from.attributePoints;
  m_nSkillPoint = from.skillPoints;
  m_nCurStrength = m_nStrength = from.strength;
  m_nCurDexterity = m_nDexterity = from.dexterity;
  m_nCurVitality = m_nVitality = from.vitality;
  m_nCurEnergy = m_nEnergy = from.energy;
  m_nCurLucky = m_nLucky = from.lucky;
  SetFirstDamage();
  SetBaseAttackRating();
  SetBaseDefence();

  const KPlayerSet& tables = *PlayerSet;
  m_nExp = from.experience;
  m_nNextLevelExp = tables.m_cLevelAdd.GetLevelExp(from.level);
  m_nLeadExp = static_cast<uint32_t>(from.leadExperience);
  // A current level of 0 makes GetLevel search the whole table. With first thresholds of 100 and
  // 300, an experience of 150 gives level 2, and the next line then gets 300 as the goal.
  m_nLeadLevel = tables.m_cLeadExp.GetLevel(m_nLeadExp, 0);
  m_dwLeadNextExp = tables.m_cLeadExp.GetLevelExp(m_nLeadLevel);
  m_cFaction.m_nCurFaction = from.faction;
  m_cFaction.m_nFirstFaction = from.firstFaction;
  m_cFaction.m_nAddTimes = from.factionsJoined;
  m_nSyncValue1 = m_cRepute.m_nValue = from.reputation;
  m_nSyncValue2 = from.value2;

  m_ItemList.Init(1);
  m_ItemList.SetClient(from.money, from.storedMoney, 0);
  // The list takes an int: 3000000000 is held at 2147483647 instead of turning negative.
  m_ItemList.SetServer(static_cast<int>(std::min<uint32_t>(+from.xu, INT32_MAX)));

  own.m_LifeMax = from.lifeMax;
  own.m_StaminaMax = from.staminaMax;
  own.m_ManaMax = from.manaMax;
  own.m_SpecialPointMaxBase = from.specialPointMax;
  own.m_SpecialPointRegenBase = 1;
  own.m_LifeReplenish = own.m_ManaReplenish = 0;
  own.m_StaminaGain = 4;
  SetBaseResistData();
  SetBaseSpeedAndRadius();
  own.RestoreNpcBaseInfo();

  m_nShopState = {-1, -1, 0, 0, 0};
  m_MenuState.Release();
  m_Select = {};
  m_nSelectCount = 0;
  own.m_StrInfo.erase(kDialogScript);
  m_nLeftSkill = m_nRightSkill = 0;
  m_bMouseDown = {};
  m_nSelectedNpc = m_nSelectedObj = 0;
  own.m_TargetNpc = own.m_TargetObj = 0;
}

void KPlayer::Active() {
  if (!m_cTeam.m_nFlag && m_cTeam.m_nApplyCaptainID > 0) {
    // Applied to a captain, who may go away before answering. The server doesn't tell a refusal.
    const auto captain = static_cast<uint32_t>(m_cTeam.m_nApplyCaptainID);
    // A time of 3 lasts three ticks; the fourth gives up, and so does any tick on which the
    // captain isn't found.
    if (m_cTeam.m_nApplyCaptainTime > 0 && NpcSet->SearchID(captain)) {
      --m_cTeam.m_nApplyCaptainTime;
    } else {
      m_cTeam.m_nApplyCaptainID = m_cTeam.m_nApplyCaptainTime = 0;
      tellPlayer("Chưa được nhận vào đội. Bạn có thể xin lại.");
    }
  } else if (m_cTeam.isCaptain()) {
    for (KPlayerTeam::Applicant& applicant : m_cTeam.m_sApplyList) {
      if (!applicant.id) continue;
      // An applicant must have time left and still be found around the captain. Otherwise the id
      // becomes 0, which marks the entry as free.
      const bool waits = applicant.time > 0 && npc().SearchAroundID(applicant.id);
      applicant.time = waits ? applicant.time - 1 : 0;
      if (waits) continue;
      applicant.id = 0;
      m_cTeam.UpdateInterface();
      m_cTeam.UpdateamUI();
    }
  }
  ++m_nTickCount;
  useAfterArranging();
  freeRefused();
  if (m_Trade.m_resultDue && m_Trade.m_resultDue->isOver()) s2cTradeDecision(0);
  m_cPK.Active();
}
