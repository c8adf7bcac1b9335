/*
 * Keeps the local player's guild state as the server reports it and sends his guild requests.
 * Create, AddTong and SetSelfInfo write the state, set the camps of his figure and notify the
 * windows; leave undoes this through Clear. The Apply and Set requests check rank, membership,
 * lengths or money against that state, then pass a packed record to sendOlder through the small
 * templates at the top. A request does not change the stored state itself: new rank, money or camp
 * arrives later through SetSelfInfo.
 */
#include "older/world/player/KPlayerTong.h"

#include <algorithm>
#include <cstring>

#include "core/files/NameHash.h"
#include "core/files/Paths.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/player/GuildRequests.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/KPlayerSet.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/NoticeRecords.h"
#include "older/world/shell/Notices.h"
#include "older/world/shell/PlayerTexts.h"
#include "protocol/older/GuildRequests.h"
#include "protocol/older/Guilds.h"
#include "protocol/older/SendOlder.h"

namespace {

constexpr int kNoCamp = 4;  // of players without a guild
constexpr size_t kLongestName = 31, kLongestTitle = 63;

KNpc& own() { return Player[1].npc(); }
std::string textOf(const char* text) { return text ? text : ""; }
// Accepts 1 to 31 bytes, so an empty name fails as well as a long one.
bool isName(const std::string& name) { return !name.empty() && name.size() <= kLongestName; }

// Returns false so that a request can show its reason and end in one statement.
bool refuse(const char* key) {
  tellPlayer(coreText(key));
  return false;
}

// The kind is a template parameter, so requests with the same layout share one function and differ
// just by the record type sent.
template <uint8_t kind>
bool sendMember(uint32_t guild, int figure, int index, const std::string& name) {
  GuildMemberRequest<kind> request{};
  request.guild = guild;
  request.figure = static_cast<uint8_t>(figure);
  request.index = static_cast<uint8_t>(index);
  request.name = fixedText<64>(name);
  return sendOlder(request);
}

template <uint8_t kind>
bool sendMoney(uint32_t guild, uint32_t amount, const std::string& player) {
  GuildMoneyRequest<kind> request{};
  request.guild = guild;
  request.amount = amount;
  request.name = fixedText<64>(player);
  return sendOlder(request);
}

template <uint8_t kind>
void sendReply(int player, bool accept) {
  GuildReply<kind> reply{};
  reply.player = player;
  reply.accepts = accept;
  // A player number of 0 or below names nobody, so no reply goes out.
  if (player > 0) sendOlder(reply);
}

template <uint8_t kind>
bool sendPerson(uint32_t player) {
  GuildPersonRequest<kind> request{};
  request.player = static_cast<int32_t>(player);
  return sendOlder(request);
}

bool sendTitle(uint8_t what, int value, const std::string& name, const std::string& title) {
  // Too long a text is refused whole instead of being cut; 63 bytes pass and 64 do not.
  if (name.size() > kLongestTitle || title.size() > kLongestTitle) return false;
  ChangeGuildTitle request{};
  request.what = what;
  request.value = value;
  request.name = fixedText<64>(name);
  request.title = fixedText<64>(title);
  return sendOlder(request);
}

}  // namespace

void KPlayerTong::Init(int player) {
  // Clear carries the cities over, so they have to be emptied separately here.
  m_Cities.clear();
  m_nPlayerIndex = player;
  Clear();
}

void KPlayerTong::Clear() {
  // The index and the cities do not depend on membership, so they are saved around the reset that
  // wipes the rest.
  const int player = m_nPlayerIndex;
  auto cities = std::move(m_Cities);
  *this = {};
  m_nPlayerIndex = player;
  m_Cities = std::move(cities);
}

// ---- What the server says

void KPlayerTong::enter(int camp, TongFigure figure, std::string name, std::string title,
                        std::string master) {
  m_nFlag = 1;
  m_nFigure = static_cast<int>(figure);
  m_nCamp = camp;
  m_szName = std::move(name);
  m_szTitle = std::move(title);
  m_szMasterName = std::move(master);
  // Hashes the member, not the parameter, which has been moved from by now.
  m_dwTongNameID = nameHash(m_szName);
  own().SetCamp(camp);
  own().SetCurrentCamp(camp);
}

void KPlayerTong::Create(const TONG_CREATE_SYNC& created) {
  m_Values = {};
  // The founder is the master, so his own name serves as the master's name.
  enter(created.camp, TongFigure::Master, created.name.text(), "", own().m_Name);
  tellPlayer(coreText("MSG_TONG_CREATE_SUCCESS"));
  notify(notice::GroupsChanged{});
}

bool KPlayerTong::AddTong(int camp, const char* name, const char* title, const char* master) {
  // Only camps 1 to 3 belong to a guild here; 4 is kNoCamp. A bad camp or an empty name leaves the
  // state untouched.
  if (!name || !*name || camp < 1 || camp > 3) return false;
  enter(camp, TongFigure::Member, name, textOf(title), textOf(master));
  tellPlayer(coreText("MSG_TONG_ADD_SUCCESS"));
  return true;
}

void KPlayerTong::leave() {
  if (m_nFlag) {
    m_nFlag = 0;
    // Sent before Clear, which would set m_nFigure to 0 and lose the rank that he had. m_nFlag is
    // already 0, so IsInTong() is false for whoever handles the notice.
    notify(notice::OwnGuild{{.name = own().m_Name, .kind = 3, .value = m_nFigure}});
    tellPlayer(coreText("MSG_TONG_NOT_JOIN"));
    own().SetCamp(kNoCamp);
    own().SetCurrentCamp(kNoCamp);
  }
  // Runs for a player without a guild too, so leftovers of an earlier state go away, but the
  // message and the camp change above are skipped.
  Clear();
  notify(notice::GroupsChanged{});
}

void KPlayerTong::SetSelfInfo(const TONG_SELF_INFO_SYNC& state) {
  if (!state.isMember) return leave();
  // Compares with the old rank, so it must stand before the assignment below. The first report
  // after joining from no guild has m_nFlag 0 and gives no message.
  if (m_nFlag && state.figure != m_nFigure) tellPlayer(coreText("MSG_TONG_CHANGE_LEVEL"));
  m_nFlag = 1;
  m_nFigure = state.figure;
  m_nCamp = state.camp;
  m_nMoney = state.money;
  m_nLevel = state.valueA;
  // This report carries just these two of the further values; the others keep what they had.
  m_Values.b = state.valueB;
  m_Values.e[0] = state.valueE;
  m_dwTongNameID = state.nameId;
  m_szName = state.name.text();
  m_szTitle = state.title.text();
  m_szMasterName = state.master.text();
  own().SetCamp(m_nCamp);
  // In a team the current camp may be the captain's, so only the lasting camp is changed then.
  if (!Player[1].m_cTeam.m_nFlag) own().SetCurrentCamp(m_nCamp);
  notify(notice::GroupsChanged{});
  notify(notice::OwnGuild{});
}

namespace {

#pragma pack(push, 1)
// Copied byte for byte from the record, so the order, the widths and the packing are part of the
// format. Unused fields must stay to hold the later ones in place.
struct CityAttack {
  int32_t unused[3], valueC;
  FixedText<64> guild;
  int32_t valueB, valueD, unused2, level, valuesE[4], valueF, map;
};
struct FightCities {  // entries follow
  int32_t unused, count;
};
struct FightCity {
  FixedText<64> maps;
  int32_t first, number;
  FixedText<64> text1, text2;
  int32_t third, fourth;
};
#pragma pack(pop)
// CityAttack adds up to 16 + 64 + 16 + 16 + 8 = 120 bytes, FightCity to 64 + 8 + 128 + 8 = 208. A
// changed field stops the build here instead of shifting what is read.
static_assert(sizeof(CityAttack) == 120 && sizeof(FightCity) == 208);

}  // namespace

void KPlayerTong::SetAttAckInfo(std::string_view record) {
  CityAttack attack;
  if (record.size() < sizeof attack) return;
  std::memcpy(&attack, record.data(), sizeof attack);
  m_nLevel = attack.level;
  // The array e is not named, so it becomes zeros until the copy below fills it.
  m_Values = {.b = attack.valueB, .c = attack.valueC, .d = attack.valueD, .f = attack.valueF};
  std::memcpy(m_Values.e.data(), attack.valuesE, sizeof attack.valuesE);  // they are unaligned
  m_nAttackMap = attack.map;
  if (m_nAttackMap >= 1) SubWorld->m_MapTexts[KSubWorld::kOwnerText] = m_szName;
}

void KPlayerTong::SetAttAckCityInfo(std::string_view record) {
  FightCities head;
  if (record.size() < sizeof head) return;
  std::memcpy(&head, record.data(), sizeof head);
  record.remove_prefix(sizeof head);
  // Cities are numbered by their place in the record, from 1. The loop ends at the stated count or
  // when less than a full entry is left: a count of 3 with 416 bytes gives cities 1 and 2. Cities
  // beyond those keep their earlier entries.
  for (int number = 1; number <= head.count && record.size() >= sizeof(FightCity); ++number) {
    FightCity city;
    std::memcpy(&city, record.data(), sizeof city);
    record.remove_prefix(sizeof city);
    m_Cities[number] = {city.maps.text(),  city.first, city.number, city.text1.text(),
                        city.text2.text(), city.third, city.fourth};
  }
}

// ---- What he is

bool KPlayerTong::CanGetManagerInfo(uint32_t nameId) const {
  return m_nFlag && nameId == g_FileName2Id(m_szName.c_str());
}
bool KPlayerTong::CanGetMemberInfo(uint32_t nameId) const { return m_nFlag && nameId == nameHash(m_szName); }

// ---- Becoming a member

bool KPlayerTong::ApplyCreateTong(int camp, const char* name) {
  // Nothing is checked here, and a null name goes out as an empty one.
  FoundGuild request{};
  request.camp = static_cast<uint8_t>(camp);
  request.name = fixedText<64>(textOf(name));
  sendOlder(request);
  return true;
}

bool KPlayerTong::ApplyAddTong(uint32_t player) {
  // Shown before the checks, so a refusal appears as a second message after it.
  tellPlayer(coreText("MSG_TONG_APPLY_ADD"));
  if (m_nFlag) return refuse("MSG_TONG_APPLY_ADD_ERROR1");
  if (Player[1].m_cTeam.m_nFlag)
    return refuse("MSG_TONG_APPLY_ADD_ERROR3");  // it may have its captain's camp
  if (own().m_CurrentCamp != kNoCamp) return refuse("MSG_TONG_APPLY_ADD_ERROR2");
  if (Player[1].CheckTrading()) return false;
  if (own().m_Level < PlayerSet->m_TongCreate.level) return refuse("MSG_TONG_APPLY_ADD_NOT_ENOUGHT_LEVEL");
  return sendPerson<JoinGuild::kKind>(player);
}

bool KPlayerTong::ApplyInviteTong(uint32_t player) {
  const int slot = NpcSet->SearchID(player);
  // A player who is not among the known figures cannot be invited; this ends without a message.
  if (slot <= 0) return false;
  if (!m_nFlag) return refuse("MSG_TONG_NOT_JOIN");
  // A current camp other than 4 has two causes. With m_Camp 2 he belongs to a camp himself and is
  // refused; with m_Camp 4 and m_CurrentCamp 2 he just has the camp of his team and is told to
  // leave it first.
  if (Npc[slot].m_CurrentCamp != kNoCamp) {
    if (Npc[slot].m_Camp != kNoCamp) return refuse("MSG_TONG_APPLY_ADD_ERROR2");
    tellPlayer("Người ấy phải rời tổ đội trước.");
    return false;
  }
  return !Player[1].CheckTrading() && sendPerson<InviteToGuild::kKind>(player);
}

void KPlayerTong::AcceptMember(int player, uint32_t, bool accept) {
  sendReply<AnswerApplicant::kKind>(player, accept);
}
void KPlayerTong::AcceptInvite(int inviter, uint32_t, bool accept) {
  sendReply<AnswerGuildInvitation::kKind>(inviter, accept);
}

bool KPlayerTong::ApplyLeave() {
  if (!m_nFlag) return false;
  // Ranks 3 and 2 cannot leave; managers and plain members can.
  if (m_nFigure == static_cast<int>(TongFigure::Master)) return refuse("MSG_TONG_CANNOT_LEAVE1");
  if (m_nFigure == static_cast<int>(TongFigure::Director)) return refuse("MSG_TONG_CANNOT_LEAVE2");
  return sendMember<LeaveGuild::kKind>(nameHash(m_szName), m_nFigure, 0, own().m_Name);
}

// ---- Information

bool KPlayerTong::ApplyInfo(int kind, int a, int b, int c, int d, const char* text) {
  using Ask = request::AskGuild;
  constexpr int kByName = 5;
  const bool isOwn = kind == Ask::Managers || kind == Ask::Members || kind == Ask::SortedMembers;
  if (kind < 0 || kind > Ask::Rights) return false;
  // True means that the kind is a known one, not that something was sent. Questions about his own
  // guild are dropped quietly when he has none.
  if (kind == 1 || kind == 2 || (isOwn && !m_nFlag)) return true;  // 1 and 2 ask for nothing
  const std::string name = textOf(text);
  if ((kind == kByName || kind == Ask::Rights) && !isName(name)) return true;
  AskGuild request{};
  request.what = static_cast<uint8_t>(kind);
  const int values[] = {a, b, c, d};
  std::memcpy(request.values, values, sizeof values);  // they may be unaligned
  // By name, the text follows the record at its own length; for Rights it is padded with zeros to
  // 64 bytes, so 5 letters get 59 zeros. The isName test above keeps the subtraction from going
  // below 0.
  if (kind == kByName)
    sendOlder(request, name);
  else if (kind == Ask::Rights)
    sendOlder(request, name + std::string(64 - name.size(), '\0'));
  else
    sendOlder(request);
  return true;
}

// ---- Ranks

bool KPlayerTong::ApplyInstate(int oldFigure, int oldIndex, int newFigure, int newIndex, const char* name) {
  constexpr int kLastFigure = 5;
  const auto isRank = [](int figure) { return figure >= 0 && figure <= kLastFigure; };
  // The same rank with another index is a valid move; only an unchanged place is refused.
  if (!name || !m_nFlag || !isRank(oldFigure) || !isRank(newFigure) || oldIndex < 0 || newIndex < 0 ||
      (oldFigure == newFigure && oldIndex == newIndex))
    return false;
  // A director (2) gets 1 and a master (3) gets 2. So a director may raise a member from 0 to 1,
  // but may neither make a director nor move one.
  const int highest = m_nFigure - 1;  // that he may give or take
  // Plain members have no limit of places; the other ranks have indexes 0 to 6.
  const bool hasPlace = newFigure == 0 || newIndex < kMostOfRank;
  if (!isLeader() || oldFigure > highest || newFigure > highest || !hasPlace ||
      textOf(name).size() > kLongestTitle)
    return false;
  ChangeGuildRank request{};
  request.guild = nameHash(m_szName);
  request.figure = static_cast<uint8_t>(oldFigure);
  request.index = static_cast<uint8_t>(oldIndex);
  request.newFigure = static_cast<uint8_t>(newFigure);
  request.newIndex = static_cast<uint8_t>(newIndex);
  request.name = fixedText<64>(name);
  return sendOlder(request);
}

bool KPlayerTong::ApplyKick(int figure, int index, const char* name) {
  if (!isName(textOf(name)) || !m_nFlag) return false;
  if (!isLeader()) return refuse("MSG_TONG_ERROR_KICK");
  const bool isMaster = m_nFigure == static_cast<int>(TongFigure::Master);
  // A master may expel up to directors, a director up to managers, so neither can expel his equal.
  const int highest = static_cast<int>(isMaster ? TongFigure::Director : TongFigure::Manager);
  if (figure < 0 || figure > highest) return refuse("MSG_TONG_ERROR_MANAGER");
  sendMember<KickFromGuild::kKind>(nameHash(m_szName), figure, index, name);
  // Shown as soon as the request is made, without waiting for the server's answer.
  tellPlayer(coreText("MSG_TONG_KICKED", name));
  return true;
}

bool KPlayerTong::ApplyChangeMaster(int figure, int index, const char* name) {
  if (!isName(textOf(name)) || !m_nFlag || m_nFigure != static_cast<int>(TongFigure::Master)) return false;
  return sendMember<HandOverGuild::kKind>(m_dwTongNameID, figure, index, name);
}

bool KPlayerTong::ApplyPower(const char* name, int position, const std::array<uint8_t, 10>& rights) {
  // No test of m_nFlag is needed: Clear sets the rank to 0, so a player who left his guild fails
  // the test for master.
  if (m_nFigure != static_cast<int>(TongFigure::Master) || textOf(name).size() > kLongestTitle) return false;
  ChangeGuildRights request{};
  request.position = static_cast<uint8_t>(position);
  request.name = fixedText<64>(textOf(name));
  std::copy(rights.begin(), rights.end(), request.rights);
  return sendOlder(request);
}

// ---- The fund

bool KPlayerTong::ApplySaveMoney(uint32_t amount) {
  if (amount == 0 || !m_nFlag) return false;
  // A negative sum counts as 0 before the cast; -1 would otherwise turn into 4294967295 and cover
  // any amount.
  if (static_cast<uint32_t>(std::max(0, Player[1].m_ItemList.GetEquipmentMoney())) < amount)
    return refuse("MSG_TONG_ERROR_NO_MONEY");
  return sendMoney<PayIntoGuild::kKind>(m_dwTongNameID, amount, own().m_Name);
}

// Taking and sending money share these checks and differ by the function passed in. The player
// must lead the guild and the fund must cover the amount: with 1000 in it, 1001 is refused.
bool KPlayerTong::moveMoney(uint32_t amount, bool (*send)(uint32_t, uint32_t, const std::string&)) {
  if (amount == 0 || !m_nFlag || !isLeader()) return false;
  if (static_cast<uint32_t>(std::max(0, m_nMoney)) < amount) return refuse("MSG_TONG_ERROR_NO_MONEY");
  // The fund is not lowered here; m_nMoney follows the next report from the server.
  return send(m_dwTongNameID, amount, own().m_Name);
}
bool KPlayerTong::ApplyGetMoney(uint32_t amount) {
  return moveMoney(amount, sendMoney<TakeFromGuild::kKind>);
}
bool KPlayerTong::ApplySndMoney(uint32_t amount) {
  return moveMoney(amount, sendMoney<SendFromGuild::kKind>);
}

// ---- Announcement, attacks, titles, camp

bool KPlayerTong::ApplyChangeAnnounce(const char* text) {
  constexpr size_t kLongest = 511;
  // 511 bytes leave one free in the field of 512.
  if (!isLeader() || textOf(text).size() > kLongest) return false;
  ChangeAnnouncement request{};
  request.text = fixedText<512>(textOf(text));
  return sendOlder(request);
}

bool KPlayerTong::SendAttack(const char* guild) {
  if (!m_nFlag) return refuse("MSG_TONG_GUIDE_TALK");
  if (!isLeader()) return refuse("MSG_TONG_GUIDE_FIGHT");
  AttackCity request{};
  // His own guild goes by the stored id, the target by an id computed from its name.
  request.guild = m_dwTongNameID;
  request.target = g_FileName2Id(guild);
  request.npc = static_cast<int32_t>(own().m_ID);
  return sendOlder(request);
}

bool KPlayerTong::SetTongMasterTitle(const char* name, const char* title) {
  // This title has no index, so the value is 0; the three below put their index there.
  return m_nFigure == static_cast<int>(TongFigure::Master) &&
         sendTitle(ChangeGuildTitle::kMaster, 0, textOf(name), textOf(title));
}
bool KPlayerTong::SetTongDirectorTitle(const char* name, const char* title, int index) {
  return isLeader() && sendTitle(ChangeGuildTitle::kDirector, index, textOf(name), textOf(title));
}
bool KPlayerTong::SetTongManagerTitle(const char* name, const char* title, int index) {
  return isLeader() && sendTitle(ChangeGuildTitle::kManager, index, textOf(name), textOf(title));
}
bool KPlayerTong::SetTongNormalTitle(const char* title, int index) {
  return isLeader() && sendTitle(ChangeGuildTitle::kMember, index, "", textOf(title));
}

bool KPlayerTong::SetTongCamp(uint8_t camp) {
  // Takes the text itself, unlike refuse, which looks one up by its key.
  const auto refuseBecause = [](const char* text) {
    tellPlayer(text);
    return false;
  };
  if (!isLeader()) return refuseBecause("Chỉ bang chủ hoặc trưởng lão mới được phép đổi phe!");
  // The fee is 0 by default, and then an empty fund is enough.
  if (m_nMoney < PlayerSet->m_TongCreate.campFee) return refuseBecause("không đủ ngân quỹ");
  // The camp travels as the value of a title change with both texts empty. His own figure keeps
  // its camp until SetSelfInfo brings the new one.
  return sendTitle(ChangeGuildTitle::kCamp, camp, "", "");
}

void KPlayerTong::OpenCreateInterface() { notify(notice::FoundGuild{}); }
