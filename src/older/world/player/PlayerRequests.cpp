/*
 * Carries out what windows ask for and gathers what they show. Each request or query is a small
 * struct whose type picks the overload of carryOut or answer. Requests check their input where
 * needed and hand it to the server, to the player or to his item list; only sitting down or
 * getting up waits its turn in m_orders. Queries return records by value, filled from the
 * character's figure and the player's record. The id of a character is first turned into a slot by
 * slotOf, and that slot has to be tested before the figure is read.
 */
#include "older/world/player/PlayerRequests.h"

#include "core/text/Translate.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/figures/OwnMoves.h"
#include "older/world/items/KViewItem.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/Meridians.h"
#include "older/world/player/WalkTo.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/LanguageText.h"
#include "older/world/shell/PlayerTexts.h"
#include "protocol/older/Friends.h"
#include "protocol/older/SendOlder.h"

namespace {

// Both calls belong together and need the same value: one commands the player's own figure, the
// other tells the server.
void sit(bool on) {
  player().npc().SendSerCommand(on ? NPCCMD::Sit : NPCCMD::Stand);
  SendClientCmdSit(on);
}

// If not, it tells the player why.
bool canSit() {
  if (own::rides()) tellPlayer("Đang cưỡi ngựa, không thể ngồi thiền!");
  return !own::rides();
}

// Of other players the server tells neither the luck nor the rebirth: their record is empty.
const KPlayer& playerOf(const KNpc& npc) { return Player[npc.m_PlayerIdx]; }

int luckOf(const KNpc& npc) {
  // The cast stands on the leftmost factor, so the product starts in 64 bits; only the end result
  // is narrowed to int.
  return static_cast<int>(int64_t{playerOf(npc).m_nCurLucky} * npc.m_LuckFactor[0] * npc.m_LuckFactor[1]);
}

// The id 0 means the player's own character. For others the search may find nobody, so callers
// test the slot with isSlot.
int slotOf(uint32_t npcId) { return npcId ? NpcSet->SearchID(npcId) : player().m_nNpcIndex; }

// "75% + 1%": what exceeds the maximum counts only in part.
std::string resistText(Element element) {
  int divisor = 15;
  g_GameSetTing->GetInteger("SYSTEM", "BASE_RESIST_DIVIDE_AFTER_MAX", 15, &divisor);
  const auto i = static_cast<size_t>(element);
  const int value = player().npc().m_CurrentResist[i], max = player().npc().m_CurrentResistMax[i];
  if (value <= max) return textf("%d%%", value);
  // With a value of 90, a maximum of 75 and a divisor of 15 the text is "75% + 1%"; at 89 the
  // division already gives 0. Cold gains nothing above its maximum, and a divisor of 0 in the
  // settings must not reach the division.
  const bool counts = divisor && element != Element::Cold;
  return textf("%d%% + %d%%", max, counts ? (value - max) / divisor : 0);
}

}  // namespace

// ---- Requests

void request::carryOut(const MoveMoney& wanted) {
  constexpr int kBag = 0, kStorage = 1;
  KItemList& items = player().m_ItemList;
  // Has to come first: std::min below limits the amount only from above and would let a negative
  // one through.
  if (wanted.amount < 0) return;
  if (!wanted.intoStorage) {
    // Moves no more than the storage holds: asking for 500 with 300 stored moves 300.
    items.ExchangeMoney(kStorage, kBag, std::min(wanted.amount, items.m_Room[kStorage].m_nMoney));
  } else {
    if (player().npc().m_AutoFight) tellPlayer("Auto: Gửi tiền thành công!");
    items.ExchangeMoney(kBag, kStorage, std::min(wanted.amount, items.GetEquipmentMoney()));
  }
}

void request::carryOut(const SwitchPosture& wanted) {
  // Read when the key is pressed. The order below keeps the wish made then, to sit or to get up,
  // even if it is carried out later.
  const bool sits = player().npc().m_Doing == Doing::kSit;
  switch (wanted.posture) {
    case request::SwitchPosture::Run: player().m_bRunMode = !player().m_bRunMode; break;
    case request::SwitchPosture::Sit:
      if ((sits && own::sitsWithGoods()) || !canSit()) break;
      // As a kWay order it replaces a waiting walk or stroke, and a later walk replaces it.
      player().m_orders.give(PlayerOrders::kWay, [on = !sits] {  // a stroke ends first
        // True means finished. With false the order would go back into the queue and tell him the
        // reason again and again.
        if (on && !canSit()) return true;                        // he has mounted since
        // Any movement has to end before the posture changes.
        halt();
        sit(on);
        return true;
      });
      break;
    case request::SwitchPosture::Ride:
      // Only mounting is refused at a stall; who already rides can still get off.
      if (player().npc().m_IsStall && !player().npc().m_RideHorse)
        return tellPlayer("Đang bày bán, không thể cưỡi ngựa!");
      // He gets up first, so that he doesn't sit and ride at once.
      if (sits) sit(false);
      if (own::hasHorse()) {
        own::changeHorse(300);  // the server may refuse: the key must work again soon
      } else {
        SendClientCmdRide();  // the server says why he can't
      }
      break;
    default: break;
  }
}

void request::carryOut(const Revive& wanted) {
  // Negative kinds are dropped without a word.
  if (wanted.kind >= 0) SendClientCmdRevive(wanted.kind);
}

bool request::carryOut(const SpendSkillPoint& wanted) {
  return player().ApplyAddSkillLevel(wanted.skill, 1) != 0;
}
void request::carryOut(const SpendAttribute& wanted) {
  // Both ends are allowed. Nothing is rounded into the range: 0 or 251 shows the box and spends no
  // points.
  if (wanted.points < 1 || wanted.points > 250) {
    showBox("Đặt số điểm được thêm mỗi lần (1-250)!");
  } else {
    KPlayer::ApplyAddBaseAttribute(wanted.attribute, wanted.points);
  }
}
void request::carryOut(const RaiseMeridian& wanted) { SendClientCmdJinMai(wanted.meridian, wanted.point); }

void request::carryOut(const ListFriends&) {
  sendOlder(AskFriends{.action = FriendOrder::kAskList, .group = 255, .wanted = 1});
}
void request::carryOut(const AnswerFriend& wanted) {
  KPlayer::ChatRepFriendNew(wanted.name.c_str(), wanted.accept);
}
void request::carryOut(const RemoveFriend& wanted) { KPlayer::ChatEraseFriendNew(wanted.name.c_str()); }
void request::carryOut(const AddFriend& wanted) { KPlayer::ChatAddFriendNew(wanted.name.c_str()); }
void request::carryOut(const BlockPlayer& wanted) { KPlayer::ChatAddBlackList(wanted.name.c_str()); }

void request::carryOut(const SetPkMode& wanted) {
  KPlayerPK::ApplySetNormalPKState(static_cast<uint8_t>(wanted.mode));
}
void request::carryOut(const DeclareEnmity& wanted) {
  // Windows know the slot, the server only the id. The slot is tested because the character may
  // have gone since the window opened.
  if (Npc->isSlot(wanted.npc)) player().m_cPK.ApplyEnmityPK(static_cast<int>(Npc[wanted.npc].m_ID));
}
void request::carryOut(const ViewGear& wanted) { g_cViewItem->ApplyViewEquip(wanted.npc); }
void request::carryOut(const SeeAgain& wanted) {
  if (Npc->isSlot(wanted.npc)) SendClientCmdRequestNpc(Npc[wanted.npc].m_ID);
}

// ---- Queries

KUiRoleInfo query::answer(const Role& wanted) {
  const int slot = slotOf(wanted.npcId);
  KUiRoleInfo info;
  // Sent only when the player's own character is asked for. The answer doesn't wait for a reply
  // and shows what is known now.
  if (!wanted.npcId) SendClientSetTaskVal(TaskValue::kFaction);
  // An unknown character yields a record with its default values, not an error.
  if (!Npc->isSlot(slot)) return info;
  const KNpc& npc = Npc[slot];
  info.name = npc.m_Name;
  if (npc.m_RankId) {
    char rank[64] = "";
    // A rank without an entry gives an empty title; the buffer holds 63 characters and the closing
    // zero.
    g_RankTabSetting->GetString(std::to_string(npc.m_RankId).c_str(), "RANKSTR", "", rank, sizeof rank);
    info.rankTitle = rank;
  }
  info.roleValue1 = npc.m_RoleValue[0];
  info.roleValue2 = npc.m_RoleValue[1];
  info.roleValue3 = npc.m_RoleValue[2];
  info.totem = npc.m_Totem;
  info.reborn = playerOf(npc).m_cReBorn.m_Values[2];
  info.luck = luckOf(npc);
  const int companion = npc.m_CompanionId ? NpcSet->SearchID(npc.m_CompanionId) : 0;
  // A companion who isn't found leaves the default value.
  if (companion) info.companionLuck = Npc[companion].m_Lucky;
  // What follows comes from the player's own record or concerns only him, so for others the record
  // ends here.
  if (slot != player().m_nNpcIndex) return info;
  info.faction = player().m_cFaction.GetCurFactionNo();
  info.guildNameId = static_cast<int>(player().m_cTong.GetTongNameID());
  info.mission = npc.m_MissionValue;
  return info;
}

KUiRuntimeInfo query::answer(const Runtime&) {
  const KNpc& npc = player().npc();
  const KPlayer& from = player();
  return {.lifeMax = npc.m_CurrentLifeMax,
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
}

KUiAttributeInfo query::answer(const Attributes&) {
  constexpr const char* kSeries[] = {"CLIENT_UI_SK_METAL", "CLIENT_UI_SK_MOOD", "CLIENT_UI_SK_WATER",
                                     "CLIENT_UI_SK_FIRE", "CLIENT_UI_SK_EARTH"};
  KPlayer& from = player();
  const KNpc& npc = player().npc();
  KUiAttributeInfo info;
  info.money = from.m_ItemList.GetEquipmentMoney();
  info.xu = from.m_ItemList.GetEquipmentXu();
  info.level = npc.m_Level;
  // The test guards the table of five names; any other series leaves the text empty.
  if (npc.m_Series >= 0 && npc.m_Series < 5) info.series = languageText(kSeries[npc.m_Series]);
  info.freePoints = from.m_nAttributePoint;
  info.strength = from.m_nCurStrength;
  info.dexterity = from.m_nCurDexterity;
  info.vitality = from.m_nCurVitality;
  info.energy = from.m_nCurEnergy;
  // The last argument picks the pair: 1 gives the second damage, 0 the main one.
  from.GetEchoDamage(&info.secondDamage.min, &info.secondDamage.max, 1);
  from.GetEchoDamage(&info.damage.min, &info.damage.max, 0);
  // A rating of 200 enhanced by 50 and 20 percent gives 250 * 120 / 100 = 300. Multiplying first
  // keeps the loss of the whole-number division small. The rating from skills is added afterwards,
  // so the percentage doesn't raise it.
  info.attackRating = (npc.m_CurrentAttackRating + npc.m_AttackRatingEnhance) *
                          (npc.m_AttackRatingEnhancePercent + 100) / 100 +
                      from.m_nSkillAttackRating;
  info.defence = npc.m_CurrentDefend;
  info.runSpeed = npc.m_CurrentRunSpeed;
  info.attackSpeed = npc.m_CurrentAttackSpeed;
  info.castSpeed = npc.m_CurrentCastSpeed;
  info.resistances = {resistText(Element::Physics), resistText(Element::Cold), resistText(Element::Lighting),
                      resistText(Element::Fire), resistText(Element::Poison)};
  info.reputation = from.m_cRepute.m_nValue;
  info.fortune = from.m_cFuYuan.m_nValue;
  info.reborn = from.m_cReBorn.m_nLast;
  info.pkValue = from.m_cPK.GetPKValue();
  info.luck = luckOf(npc);
  info.enhancedHitRate = npc.m_EnhanceHitRate;
  info.blockRate = npc.m_BlockRate;
  info.honor = npc.m_RankFF;
  info.normalDataValue = from.m_cNormalDataValue;
  return info;
}

int query::answer(const Money&) { return player().m_ItemList.GetEquipmentMoney(); }
int query::answer(const Xu&) { return player().m_ItemList.GetEquipmentXu(); }
int query::answer(const SkillPoints&) { return player().m_nSkillPoint; }
int query::answer(const PkMode&) { return player().m_cPK.GetNormalPKState(); }
KUiLeadershipInfo query::answer(const Leadership&) {
  return {player().m_nLeadLevel, player().m_nLeadExp, player().m_dwLeadNextExp};
}

bool query::answer(const IsMan& wanted) {
  const int slot = slotOf(wanted.npcId);
  // Npc is read only after the slot has passed the test. A setting index of -1 marks a player.
  return !Npc->isSlot(slot) || Npc[slot].m_NpcSettingIdx == -1;
}
std::vector<KUiPlayerItem> query::answer(const PlayersAround&) {
  // Without a buffer the call only counts; the second call fills a list of just that size.
  std::vector<KUiPlayerItem> players(static_cast<size_t>(NpcSet->GetAroundPlayer(nullptr, 0)));
  NpcSet->GetAroundPlayer(players.data(), static_cast<int>(players.size()));
  return players;
}
std::vector<KUiPlayerItem> query::answer(const PlayersToInvite&) {
  constexpr int kCount = 0, kFill = 1;
  // Here the second argument is a mode and not a size. Filling gets no limit, so the list must
  // have been sized by the counting call just before.
  std::vector<KUiPlayerItem> players(
      static_cast<size_t>(NpcSet->GetAroundPlayerForTeamInvite(nullptr, kCount)));
  if (!players.empty()) NpcSet->GetAroundPlayerForTeamInvite(players.data(), kFill);
  return players;
}

// ---- Meridians

KUiMeridianInfo query::answer(const MeridianPoints& wanted) {
  KUiMeridianInfo info{.values = player().npc().m_MeridianValue};
  // Counts from 1, while MeridianTexts counts from 0. Outside the range the values are still
  // filled in, but no row.
  if (wanted.meridian < 1 || wanted.meridian > kMeridians) return info;
  KUiMeridianInfo::Row& meridian = info.rows[static_cast<size_t>(wanted.meridian)];
  const int value = player().m_cTask.GetSaveVal(kFirstMeridianTask + wanted.meridian - 1);
  // One number holds both: the low byte is the state, the next one the level. 0x0503 means state 3
  // and level 5, so flags 0 to 4 are set.
  const int level = value >> 8 & 0xFF;
  meridian.state = value & 0xFF;
  for (int i = 0; i < static_cast<int>(meridian.flags.size()); ++i)
    meridian.flags[static_cast<size_t>(i)] = i < level;
  return info;
}

KUiMeridianText query::answer(const MeridianTexts& wanted) {
  constexpr int kPoints = 16;
  KUiMeridianText texts;
  if (wanted.meridian < 0 || wanted.meridian >= kMeridians) return texts;
  for (int i = 1; i <= kPoints; ++i) {
    // Sixteen rows for each meridian: 2 to 17 for meridian 0, 18 to 33 for meridian 1. Points
    // count from 1, so entry 0 of the result stays at its default.
    const int row = 1 + kPoints * wanted.meridian + i;
    char name[33] = "", effect[65] = "";
    KUiMeridianText::Entry& text = texts.points[static_cast<size_t>(i)];
    g_Meridian->GetString(row, 1, "", name, sizeof name);
    g_Meridian->GetString(row, 6, "", effect, sizeof effect);
    g_Meridian->GetInteger(row, 10, 0, &text.energy);
    g_Meridian->GetInteger(row, 11, 0, &text.pills);
    // This and the armour value don't come from the table. Both must be set before the description
    // is put together from them.
    text.successRate = 100;
    text.armorValue = text.energy;
    text.name = name;
    text.description = textf(
        "%s\nTiêu hao Chân Nguyên: %d điểm\nTiêu hao Hộ Mạch Đan: %d viên\nCần điểm Binh Giáp: %d\nTỷ lệ "
        "thành công: %d%%",
        effect, text.energy, text.pills, text.armorValue, text.successRate);
  }
  return texts;
}
