// What windows ask about the player himself and the people around him.
#include "core/text/Translate.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/items/KViewItem.h"
#include "older/world/items/Places.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/Meridians.h"
#include "older/world/player/RoleRecords.h"
#include "older/world/shell/Calls.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/LanguageText.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"

namespace {

KPlayer& player() { return Player[1]; }
KNpc& own() { return Player[1].npc(); }

void tell(const char* text) { KItemList::ClientShowMsg(text, 1); }

// ---- Requests

int exchangeMoney(int direction, int amount) {
  constexpr int kBag = 0, kStorage = 1;
  KItemList& items = player().m_ItemList;
  if (amount < 0) return 1;
  if (!direction) {
    items.ExchangeMoney(kStorage, kBag, std::min(amount, items.m_Room[kStorage].m_nMoney));
  } else {
    if (own().m_AutoFight) tell("Auto: Gửi tiền thành công!");
    items.ExchangeMoney(kBag, kStorage, std::min(amount, items.GetEquipmentMoney()));
  }
  return 1;
}

void sit(bool on) {
  own().SendSerCommand(on ? NPCCMD::Sit : NPCCMD::Stand);
  SendClientCmdSit(on);
}

int setPosture(int what) {
  const bool sits = own().m_Doing == Doing::kSit;
  const int boxes = own().m_ExBoxId;
  switch (what) {
    case 1: player().m_bRunMode = !player().m_bRunMode; break;
    case 2:
      if (own().m_RideHorse) {
        tell("Đang cưỡi ngựa, không thể ngồi thiền!");
      } else {
        sit(!sits);
      }
      break;
    case 4:
      if (sits) sit(false);
      SendClientCmdRide();
      break;
    case 5:
      if (boxes == 0)
        tell("Chức năng mở rộng hộp m_ExBoxId chưa được mở, hãy đến Ba Lăng Huyện (Thẩm cửu) để mở!");
      break;
    case 6:
      if (boxes == 1) tell("Chức năng mở rộng hộp 2 chưa được mở!");
      break;
    case 7:
      if (boxes == 1 || boxes == 2) tell("Chức năng mở rộng hộp 3 chưa được mở!");
      break;
    case 8:
      if (!own().m_ExItemId) tell("Túi m_ExItemId chưa được mở, hãy đến gặp Thẩm Cửu level 80 !");
      break;
    case 10:
      if (!own().m_FightMode) break;
      tell("Sảnh chính cần được mở trng khu vực an toàn!");
      return 0;
    case 22: return boxes;
    case 23: return own().m_ExItemId;
    default: break;
  }
  return 1;
}

int revive(int, int kind) {
  if (kind >= 0) SendClientCmdRevive(kind);
  return 1;
}

int addSkillLevel(int, int skill) { return player().ApplyAddSkillLevel(skill, 1); }
int addAttribute(int kind, int points) {
  if (points < 1 || points > 250) {
    ccMessageBox_new("Đặt số điểm được thêm mỗi lần (1-250)!", "", false, 1);
  } else {
    KPlayer::ApplyAddBaseAttribute(kind, points);
  }
  return 1;
}

int answerFriend(const char* name, int accept) {
  KPlayer::ChatRepFriendNew(name, accept != 0);
  return 1;
}
int removeFriend(const char* name) {
  KPlayer::ChatEraseFriendNew(name);
  return 1;
}
int addFriend(const char* name) {
  KPlayer::ChatAddFriendNew(name);
  return 1;
}
int addToBlacklist(const char* name) {
  KPlayer::ChatAddBlackList(name);
  return 1;
}

int setPkMode(int, int mode) {
  KPlayerPK::ApplySetNormalPKState(static_cast<uint8_t>(mode));
  return 1;
}
int declareEnmity(int, int npc) {
  if (Npc->isSlot(npc)) player().m_cPK.ApplyEnmityPK(static_cast<int>(Npc[npc].m_ID));
  return 1;
}
int viewEquipment(int, int npc) {
  g_cViewItem->ApplyViewEquip(npc);
  return 1;
}

constexpr CallRow kRequests[] = {
    row<exchangeMoney>(Request::ExchangeMoney),
    row<setPosture>(Request::SetPosture),
    row<revive>(Request::Revive),
    row<addSkillLevel>(Request::AddSkillLevel),
    row<addAttribute>(Request::AddAttribute),
    row<answerFriend>(Request::AnswerFriend),
    row<removeFriend>(Request::RemoveFriend),
    row<addFriend>(Request::AddFriend),
    row<setPkMode>(Request::SetPkMode),
    row<declareEnmity>(Request::DeclareEnmity),
    row<viewEquipment>(Request::ViewEquipment),
    row<addToBlacklist>(Request::AddToBlacklist),
};

// ---- Queries

// Of other players the server tells neither the luck nor the rebirth: their record is empty.
const KPlayer& playerOf(const KNpc& npc) { return Player[npc.m_PlayerIdx]; }

int luckOf(const KNpc& npc) {
  return static_cast<int>(int64_t{playerOf(npc).m_nCurLucky} * npc.m_LuckFactor[0] * npc.m_LuckFactor[1]);
}

int role(KUiRoleInfo* out, int npcId) {
  if (!out) return 0;
  const int slot = npcId ? NpcSet->SearchID(static_cast<uint32_t>(npcId)) : player().m_nNpcIndex;
  *out = {};
  if (!npcId) SendClientSetTaskVal(TaskValue::kFaction);
  if (!Npc->isSlot(slot)) return 0;
  const KNpc& npc = Npc[slot];
  out->name = npc.m_Name;
  if (npc.m_RankId) {
    char rank[64] = "";
    g_RankTabSetting->GetString(std::to_string(npc.m_RankId).c_str(), "RANKSTR", "", rank, sizeof rank);
    out->rankTitle = rank;
  }
  out->roleValue1 = npc.m_RoleValue[0];
  out->roleValue2 = npc.m_RoleValue[1];
  out->roleValue3 = npc.m_RoleValue[2];
  out->totem = npc.m_Totem;
  out->reborn = playerOf(npc).m_cReBorn.m_Values[2];
  out->luck = luckOf(npc);
  const int companion = npc.m_CompanionId ? NpcSet->SearchID(npc.m_CompanionId) : 0;
  if (companion) out->companionLuck = Npc[companion].m_Lucky;
  if (slot != player().m_nNpcIndex) return 0;
  out->faction = player().m_cFaction.GetCurFactionNo();
  out->guildNameId = static_cast<int>(player().m_cTong.GetTongNameID());
  out->mission = npc.m_MissionValue;
  return 0;
}

int runtime(KUiRuntimeInfo* out) {
  if (!out) return 0;
  const KNpc& npc = own();
  const KPlayer& from = player();
  *out = {.lifeMax = npc.m_CurrentLifeMax,
          .life = npc.m_CurrentLife,
          .manaMax = npc.m_CurrentManaMax,
          .mana = npc.m_CurrentMana,
          .staminaMax = npc.m_CurrentStaminaMax,
          .stamina = npc.m_CurrentStamina,
          .experience = from.m_nExp,
          .nextExperience = from.m_nNextLevelExp,
          .runs = from.m_bRunMode != 0,
          .sits = npc.m_Doing == Doing::kSit,
          .specialPointMax = npc.m_SpecialPointMax,
          .specialPoint = npc.m_CurrentSpecialPoint,
          .value1 = from.m_nSyncMinValue1,
          .value3 = from.m_cSyncMinValue3,
          .gameTime = static_cast<int>(from.m_dwExtGameTime)};
  return 0;
}

// "75% + 1%": what exceeds the maximum counts only in part.
std::string resistText(Element element) {
  int divisor = 15;
  g_GameSetTing->GetInteger("SYSTEM", "BASE_RESIST_DIVIDE_AFTER_MAX", 15, &divisor);
  const auto i = static_cast<size_t>(element);
  const int value = own().m_CurrentResist[i], max = own().m_CurrentResistMax[i];
  if (value <= max) return textf("%d%%", value);
  const bool counts = divisor && element != Element::Cold;
  return textf("%d%% + %d%%", max, counts ? (value - max) / divisor : 0);
}

int attributes(KUiAttributeInfo* out) {
  if (!out) return 0;
  constexpr const char* kSeries[] = {"CLIENT_UI_SK_METAL", "CLIENT_UI_SK_MOOD", "CLIENT_UI_SK_WATER",
                                     "CLIENT_UI_SK_FIRE", "CLIENT_UI_SK_EARTH"};
  KPlayer& from = player();
  const KNpc& npc = own();
  KUiAttributeInfo info;
  info.money = from.m_ItemList.GetEquipmentMoney();
  info.xu = from.m_ItemList.GetEquipmentXu();
  info.level = npc.m_Level;
  if (npc.m_Series >= 0 && npc.m_Series < 5) info.series = languageText(kSeries[npc.m_Series]);
  info.freePoints = from.m_nAttributePoint;
  info.strength = from.m_nCurStrength;
  info.dexterity = from.m_nCurDexterity;
  info.vitality = from.m_nCurVitality;
  info.energy = from.m_nCurEnergy;
  from.GetEchoDamage(&info.secondDamage.min, &info.secondDamage.max, 1);
  from.GetEchoDamage(&info.damage.min, &info.damage.max, 0);
  info.attackRating = (npc.m_CurrentAttackRating + npc.m_AttackRatingEnhance) *
                          (npc.m_AttackRatingEnhancePercent + 100) / 100 +
                      from.m_nSkillAttackRating;
  info.defence = npc.m_CurrentDefend;
  info.runSpeed = npc.m_CurrentRunSpeed;
  info.attackSpeed = npc.m_CurrentAttackSpeed;
  info.castSpeed = npc.m_CurrentCastSpeed;
  info.resistances = {resistText(Element::Physics), resistText(Element::Cold), resistText(Element::Lighting),
                      resistText(Element::Fire), resistText(Element::Poison)};
  info.syncValue = from.m_nSyncValue1;
  info.reputation = from.m_cRepute.m_nValue;
  info.fortune = from.m_cFuYuan.m_nValue;
  info.reborn = from.m_cReBorn.m_nLast;
  info.pkValue = from.m_cPK.GetPKValue();
  info.luck = luckOf(npc);
  info.enhancedHitRate = npc.m_EnhanceHitRate;
  info.blockRate = npc.m_BlockRate;
  info.honor = npc.m_RankFF;
  info.normalDataValue = from.m_cNormalDataValue;
  *out = info;
  return 0;
}

int hotkeys(KUiHotkeyInfo* out) {
  if (!out) return 0;
  *out = {};
  const auto room = static_cast<size_t>(infoOf(Place::QuickItems)->room);
  for (size_t i = 0; i < out->items.size(); ++i) {
    const int item = player().m_ItemList.m_Room[room].FindItem(static_cast<int>(i), 0);
    if (item > 0) out->items[i] = {UiObject::kItem, item};
  }
  out->leftSkill = {KUiSkillData::kShortcut, player().m_nLeftSkill};
  out->rightSkill = {KUiSkillData::kShortcut, player().m_nRightSkill};
  return 0;
}

int balance(int, int what) {
  switch (what) {
    case 0: return player().m_ItemList.GetEquipmentMoney();
    case 1: return player().m_ItemList.GetEquipmentXu();
    case 2: return player().m_cFuYuan.m_nValue;
    case 3: return player().m_cRepute.m_nValue;
    case 5:
      SendClientSetTaskVal(TaskValue::kBattlePoints);
      return player().m_cTask.GetSaveVal(TaskValue::kBattlePoints);
    default: return 0;
  }
}
int xu() { return player().m_ItemList.GetEquipmentXu(); }

int isUnknown(int, int npcId) {
  const int slot = npcId ? NpcSet->SearchID(static_cast<uint32_t>(npcId)) : player().m_nNpcIndex;
  return !Npc->isSlot(slot) || Npc[slot].m_NpcSettingIdx == -1;
}

int skillPoints() { return player().m_nSkillPoint; }
int playersAround(KUiPlayerItem* out, int capacity) { return NpcSet->GetAroundPlayer(out, capacity); }
int playersToInvite(KUiPlayerItem* out, int mode) { return NpcSet->GetAroundPlayerForTeamInvite(out, mode); }
int leadership(KUiLeadershipInfo* out) {
  if (out) *out = {player().m_nLeadLevel, player().m_nLeadExp, player().m_dwLeadNextExp};
  return 0;
}
int pkMode() { return player().m_cPK.GetNormalPKState(); }

// ---- Meridians

int meridianValues(int* out) {
  if (!out) return 0;
  out[0] = own().m_MeridianValue[0];
  out[1] = own().m_MeridianValue[1];
  return 0;
}

int meridianRow(KUiMeridianInfo* out, int number) {
  if (!out) return 0;
  out->values = own().m_MeridianValue;
  if (number < 1 || number > kMeridians) return 0;
  KUiMeridianInfo::Row& meridian = out->rows[static_cast<size_t>(number)];
  const int value = player().m_cTask.GetSaveVal(kFirstMeridianTask + number - 1);
  const int level = value >> 8 & 0xFF;
  meridian.state = value & 0xFF;
  if (!level) return 0;
  for (int i = 0; i < static_cast<int>(meridian.flags.size()); ++i)
    meridian.flags[static_cast<size_t>(i)] = i < level;
  return 0;
}

int meridianTexts(KUiMeridianText* out, int page) {
  constexpr int kPoints = 16;
  if (!out || page < 0 || page > 7) return 0;
  for (int i = 1; i <= kPoints; ++i) {
    const int row = 1 + kPoints * page + i;
    char name[33] = "", effect[65] = "";
    KUiMeridianText::Entry& text = out->points[static_cast<size_t>(i)];
    g_Meridian->GetString(row, 1, "", name, sizeof name);
    g_Meridian->GetString(row, 6, "", effect, sizeof effect);
    g_Meridian->GetInteger(row, 10, 0, &text.energy);
    g_Meridian->GetInteger(row, 11, 0, &text.pills);
    text.successRate = 100;
    text.armorValue = text.energy;
    text.name = name;
    // The labels were damaged by a conversion and stay so: energy, pills, armour value, chance.
    text.description = textf("%s\n%s%d%s\n%s%d%s\n%s%d\n%s%d%s", effect, "ÏûºÄÕæÔª:", text.energy, "µã",
                             "ÏûºÄ»¤Âöµ¤:", text.pills, "¸ö", "ÐèÒª±ø¼×Öµ´ï:", text.armorValue,
                             "³É¹¦ÂÊ:", text.successRate, "%");
  }
  return 0;
}

constexpr CallRow kQueries[] = {
    row<role>(Query::Role),
    row<runtime>(Query::Runtime),
    row<attributes>(Query::Attributes),
    row<hotkeys>(Query::Hotkeys),
    row<balance>(Query::Balance),
    row<xu>(Query::Xu),
    row<isUnknown>(Query::IsUnknown),
    row<skillPoints>(Query::SkillPoints),
    row<playersAround>(Query::PlayersAround),
    row<playersToInvite>(Query::PlayersToInvite),
    row<leadership>(Query::Leadership),
    row<pkMode>(Query::PkMode),
    row<meridianValues>(Query::MeridianValues),
    row<meridianRow>(Query::MeridianRow),
    row<meridianTexts>(Query::MeridianTexts),
};

}  // namespace

extern const std::span<const CallRow> kPlayerRequests = kRequests;
extern const std::span<const CallRow> kPlayerQueries = kQueries;
