// The player's requests about teams, fights, friends and talk.
#include "core/text/Translate.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/items/KSellItem.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/KPlayerSet.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/NoticeRecords.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"
#include "protocol/older/Friends.h"
#include "protocol/older/PlayerValues.h"
#include "protocol/older/Requests.h"
#include "protocol/older/Scripts.h"
#include "protocol/older/SendOlder.h"
#include "protocol/older/Teams.h"

// ---- Team

void KPlayer::ApplyTeamInfo(uint32_t npcId) {
  if (npcId) sendOlder(AskTeam{.value = npcId});
}
void KPlayer::ApplySelfTeamInfo() const { ApplyTeamInfo(npc().m_ID); }

void KPlayer::ApplyRoomInfo(int room) {
  if (room < 0) return;
  // The room is remembered before the request leaves, so it is known by the time an answer comes.
  m_nRoomInfo = room;
  sendOlder(AskRoom{.value = room});
}

// Returns 1 only when the request was sent. The limit on members is checked just for opening, so a
// captain can close a full team. During a trade it returns 0 without a word to the player.
int KPlayer::ApplyTeamOpenClose(int open) {
  if (CheckTrading()) return 0;
  const char* refusal = nullptr;
  if (!m_cTeam.isCaptain())
    refusal = "Chỉ đội trưởng mới nhận thêm người được.";
  else if (open && g_Team[0].m_nMemNum >= KTeam::CalcCaptainPower())
    refusal = "Tổ đội đã đủ người.";
  if (refusal) {
    tellPlayer(refusal);
    return 0;
  }
  sendOlder(OpenTeam{.value = open ? uint8_t{1} : uint8_t{0}});
  return 1;
}

// Sends an application to the captain standing in the slot `target`. The checks run from the
// player's own state to the captain's sign and camp, and the first that fails ends the call with
// its message.
void KPlayer::ApplyAddTeam(int target) {
  if (CheckTrading() || !Npc->isSlot(target)) return;
  if (m_cTeam.m_nFlag) return tellPlayer("Hãy rời tổ đội trước.");
  const KNpc& captain = Npc[target];
  // The sign of a trade stands in the place of an open team's.
  const int sign = captain.GetMenuState();
  // The trade signs are let through because they may hide an open team. Whether there is one can't
  // be told here.
  if (sign != MenuState::kTeamOpen && sign != MenuState::kTradeOpen && sign != MenuState::kTrading)
    return tellPlayer("Đối phương đã đóng nhóm, không cho phép thêm thành viên!");
  // A captain of camp 0 takes only players of camp 0; a captain of another camp isn't limited by
  // this check.
  if (captain.m_Camp == 0 && npc().m_Camp != 0)
    return tellPlayer("Đội của người mới chỉ nhận người mới. Hãy lập đội và mời họ.");
  // The captain's id and the time left are noted before sending, so the pending application is
  // known locally while the answer is awaited.
  m_cTeam.m_nApplyCaptainID = static_cast<int>(captain.m_ID);
  m_cTeam.m_nApplyCaptainTime = kApplicationTicks;
  sendOlder(JoinTeam{.value = captain.m_ID});
  tellPlayer(coreText("MSG_TEAM_APPLY_ADD_SELF_MSG", captain.m_Name));
}

void KPlayer::AcceptTeamMember(uint32_t id) {
  // Someone who isn't captain has an outdated view of the team, so fresh team data is requested
  // instead.
  if (!m_cTeam.isCaptain()) return ApplySelfTeamInfo();
  if (!id) return;
  for (KPlayerTeam::Applicant& applicant : m_cTeam.m_sApplyList) {
    if (applicant.id != id) continue;
    // An id of 0 marks the entry as free, and s2cApplyAddTeam fills it again. The acceptance is
    // sent even when no entry has this id.
    applicant.id = 0;
    m_cTeam.UpdateInterface();
    break;
  }
  sendOlder(AcceptApplicant{.value = id});
}

// The `::` is needed: inside this method the plain name means the method, not the message.
void KPlayer::LeaveTeam() { sendOlder(::LeaveTeam{}); }
void KPlayer::TeamKickMember(uint32_t id) const {
  if (m_cTeam.isCaptain()) sendOlder(KickTeamMember{.value = id});
}
void KPlayer::ApplyTeamChangeCaptain(uint32_t id) const {
  if (m_cTeam.isCaptain()) sendOlder(ChangeCaptain{.value = id});
}
void KPlayer::ApplyTeamDismiss() const {
  if (m_cTeam.isCaptain()) sendOlder(DismissTeam{});
}

// Enters an applicant in the captain's list and tells the player. The applicant must be a figure
// known here, since level and name are taken from it.
void KPlayer::s2cApplyAddTeam(const TeamApplication& application) {
  if (!m_cTeam.isCaptain()) return ApplySelfTeamInfo();
  const int slot = NpcSet->SearchID(application.npc);
  if (!Npc->isSlot(slot)) return;
  auto& list = m_cTeam.m_sApplyList;
  const auto withId = [&](uint32_t id) {
    return std::find_if(list.begin(), list.end(), [id](const auto& applicant) { return applicant.id == id; });
  };
  // An applicant already listed keeps the same entry and only has its time and data renewed.
  // Otherwise the first entry with id 0 is used, and with none free the application is dropped.
  auto entry = withId(application.npc);
  const bool repeated = entry != list.end();
  if (!repeated) entry = withId(0);
  if (entry == list.end()) return;
  *entry = {application.npc, kApplicationTicks, Npc[slot].m_Level, Npc[slot].m_Name};
  m_cTeam.UpdateInterface();
  m_cTeam.UpdateamUI();
  // A repeated application has renewed its entry above, but brings no second notice and no second
  // automatic acceptance.
  if (repeated) return;
  // AcceptTeamMember finds the entry just written, frees it and sends the acceptance, so the
  // player isn't asked.
  if (unoffered().acceptsTeamRequests()) return AcceptTeamMember(application.npc);
  KUiPlayerItem applicant;
  std::string_view(entry->name)
      .substr(0, sizeof applicant.name - 1)
      .copy(applicant.name, sizeof applicant.name - 1);
  applicant.id = application.npc;
  tellPlayer(coreText("MSG_TEAM_APPLY_ADD", entry->name),
             {.kind = 3, .subKind = 8, .third = 3, .parameter = MessageStyle::kAnswered}, &applicant);
}

// ---- Fights, faction, talk

void KPlayer::ApplySetPK(int state) { sendOlder(SetPkSwitch{.value = static_cast<uint8_t>(state)}); }
void KPlayer::ApplyFactionData() { sendOlder(AskFaction{}); }

// Sends nothing: it hands the text to the player's own figure, for messages of kind 0 with a
// length above 0. Longer ones are cut to 255, so a length of 300 is passed on as 255.
void KPlayer::SendChat(const KUiMsgParam* about, const char* text) {
  constexpr int kLongest = 255;
  if (about && text && about->length && about->kind == 0)
    npc().SetChatInfo(npc().m_Name.c_str(), text, std::min<int>(about->length, kLongest));
}

void KPlayer::DialogNpc(int target, int allowed) {
  if (allowed && Npc->isSlot(target) && Npc[target].m_Index >= 1)
    sendOlder(TalkTo{.value = Npc[target].m_ID});
}
void KPlayer::OpenBaiTan(uint32_t npcId) { g_cSellItem->ApplyViewItem(npcId); }

// ---- Friends

namespace {

constexpr uint8_t kAnyGroup = 255;

// A missing name becomes an empty one, so the callers may pass null.
FriendRequest about(uint8_t action, const char* name) {
  return {.action = action, .group = kAnyGroup, .name = fixedText<64>(name ? name : "")};
}

}  // namespace

void KPlayer::ChatAddFriend(int value) { sendOlder(AddOldFriend{.value = value}); }
void KPlayer::ChatRefuseFriend(int value) { sendOlder(RefuseOldFriend{.value = value}); }
void KPlayer::ChatAddFriendNew(const char* name) { sendOlder(about(FriendAction::kApply, name)); }

void KPlayer::ChatRepFriendNew(const char* name, bool accept) {
  constexpr char kNoName = 2;
  // The byte after the request is the reverse of `accept`: 0 accepts, 1 refuses, and 2 says that
  // there was no name.
  const char answer = name ? static_cast<char>(!accept) : kNoName;
  sendOlder(about(FriendAction::kAnswer, name), {&answer, 1});
}

void KPlayer::ChatEraseFriendNew(const char* name) {
  std::string text = name ? name : "";
  // Takes off one trailing space at most, so "An  " with two spaces keeps one.
  if (text.ends_with(' ')) text.pop_back();
  const std::string converted = convertText(text, "utf-8", "TCVN");
  EraseFriendRequest request{.action = FriendAction::kErase};
  // When the conversion yields nothing, the unconverted text is sent instead. The copy stops one
  // byte short of the field, which leaves its last byte alone.
  const std::string& sent = converted.empty() ? text : converted;
  sent.copy(request.name.bytes, sizeof request.name.bytes - 1);
  sendOlder(request);
}

void KPlayer::ChatAddBlackList(const char* name, const char*) {
  sendOlder(about(FriendAction::kBlock, name));
}
