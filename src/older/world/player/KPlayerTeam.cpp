/*
 * Tracks the local player's team, turns his actions into requests to the server and tells the
 * windows what changed. KPlayerTeam holds his own place and the applicants, while KTeam holds the
 * captain and members, with g_Team[0] as the team that both work on. Invitations made before there
 * is a team wait in firstGuests until SetTeamOpen sends them.
 */
#include "older/world/player/KPlayerTeam.h"

#include <algorithm>
#include <set>

#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/KPlayerSet.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/Notices.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"
#include "protocol/older/SendOlder.h"
#include "protocol/older/Teams.h"

namespace {

constexpr size_t kLongestName = 63;

Global<std::set<uint32_t>> firstGuests;  // who was invited before the team was there

KUiPlayerItem itemOf(const std::string& name, int id) {
  KUiPlayerItem item;
  // This copy adds no terminating zero, so a shorter name ends where the fresh item already holds
  // zeros.
  std::string_view(name).substr(0, kLongestName).copy(item.name, kLongestName);
  item.id = static_cast<uint32_t>(id);
  return item;
}

}  // namespace

Global<std::array<KTeam, 2>> g_Team{[](std::array<KTeam, 2>& teams) {
  for (size_t i = 0; i < teams.size(); ++i) teams[i].SetIndex(static_cast<int>(i));
}};

// ---- The player's place

void KPlayerTeam::Release() { *this = {}; }

bool KPlayerTeam::has(uint32_t npcId) const { return m_nFlag && g_Team[0].has(npcId); }

int KPlayerTeam::ApplyCreate() const {
  if (m_nFlag) {
    tellPlayer("Bạn đang ở trong một tổ đội.");
    return 0;
  }
  sendOlder(CreateTeam{});
  return 1;
}

void KPlayerTeam::InviteAdd(uint32_t id) const {
  // Without a team isCaptain() is false, so the guest is only remembered here and nothing is sent
  // yet.
  if (!m_nFlag) firstGuests->insert(id);
  if (isCaptain() && g_Team[0].m_bOpen) sendOlder(InviteToTeam{.value = id});
}

void KPlayerTeam::forgetGuests() { firstGuests->clear(); }

void KPlayerTeam::ReceiveInvite(const TEAM_INVITE_ADD_SYNC& invitation, const Message& message) const {
  // Automatic refusal answers 0 at once, and the player sees no message.
  if (m_bAutoRefuseInviteFlag) return ReplyInvite(invitation.npc, 0);
  const std::string name(engine::cutText(message.text(sizeof invitation), kLongestName));
  KUiPlayerItem inviter = itemOf(name, 0);
  inviter.index = invitation.npc;
  tellPlayer(coreText("MSG_TEAM_GET_INVITE", name),
             {.kind = 3, .subKind = 7, .third = 3, .parameter = MessageStyle::kAnswered}, &inviter);
}

void KPlayerTeam::ReplyInvite(int inviterId, int answer) {
  if ((answer == 0 || answer == 1) && inviterId >= 0)
    sendOlder(AnswerTeamInvitation{.accept = static_cast<uint8_t>(answer), .npc = inviterId});
}

int KPlayerTeam::GetInfo(KUiPlayerTeam* out) const {
  if (!out) return 0;
  // Filled in before the team test, so a caller that gets 0 still learns how many he could lead.
  out->mostMembers = KTeam::CalcCaptainPower();
  if (!m_nFlag) return 0;
  const KTeam& team = g_Team[0];
  out->captain = isCaptain();
  out->members = static_cast<uint8_t>(team.m_nMemNum + 1);
  out->applicants =
      isCaptain()
          ? static_cast<uint8_t>(std::count_if(m_sApplyList.begin(), m_sApplyList.end(),
                                               [](const Applicant& applicant) { return applicant.id != 0; }))
          : 0;
  out->open = team.m_bOpen == 1;
  out->number = static_cast<int>(team.m_nTeamServerID);
  return 1;
}

std::optional<KUiPlayerTeam> KPlayerTeam::info() const {
  KUiPlayerTeam info;
  return GetInfo(&info) ? std::optional(info) : std::nullopt;
}
void KPlayerTeam::UpdateInterface() const { notify(notice::TeamChanged{info()}); }
void KPlayerTeam::UpdateamUI() const { notify(notice::TeamMembers{info()}); }

void KPlayerTeam::DeleteOneFromApplyList(uint32_t id) {
  for (Applicant& applicant : m_sApplyList) {
    if (applicant.id != id) continue;
    applicant = {};
    return;
  }
}

// ---- The team

void KTeam::Release() {
  // The reset wipes the whole object, so the index is carried across it.
  const int index = m_nIndex;
  *this = {};
  m_nIndex = index;
}

void KTeam::SetIndex(int index) {
  m_nIndex = index;
  Release();
}

void KTeam::CreateTeam(int captainId, const char* name, int level, uint32_t number) {
  Release();
  m_Captain = {captainId, level, std::string(name).substr(0, kLongestName)};
  m_nTeamServerID = number;
}

int KTeam::AddMember(uint32_t id, int level, const char* name) {
  // Adding a member twice succeeds without taking a second slot or raising the count.
  if (FindMemberID(id) >= 0) return 1;
  const int slot = FindFree();
  if (slot < 0) return 0;
  m_Member[static_cast<size_t>(slot)] = {static_cast<int>(id), level,
                                         std::string(name).substr(0, kLongestName)};
  ++m_nMemNum;
  return 1;
}

void KTeam::DeleteMember(uint32_t id) {
  // The captain has no slot in m_Member, so he is tested first, and his leaving resets the team.
  if (m_Captain.id == static_cast<int>(id)) return Release();
  const int slot = FindMemberID(id);
  if (slot < 0) return;
  m_Member[static_cast<size_t>(slot)] = {};
  --m_nMemNum;
}

int KTeam::FindFree() const {
  for (size_t i = 0; i < m_Member.size(); ++i)
    if (m_Member[i].id < 0) return static_cast<int>(i);
  return -1;
}
int KTeam::FindMemberID(uint32_t id) const {
  // The test above 0 keeps free slots out: id 0xFFFFFFFF becomes -1 as an int and would otherwise
  // match one.
  for (size_t i = 0; i < m_Member.size(); ++i)
    if (m_Member[i].id > 0 && m_Member[i].id == static_cast<int>(id)) return static_cast<int>(i);
  return -1;
}

int KTeam::SetTeamOpen() {
  // Must come before the loop, because InviteAdd sends only for an open team.
  m_bOpen = 1;
  Player[1].m_cTeam.UpdateInterface();
  Player[1].m_cTeam.UpdateamUI();
  // The exchange empties the set before the loop, so each guest is tried once; one who is no
  // longer found is dropped.
  for (const uint32_t id : std::exchange(*firstGuests, {})) {
    const int guest = NpcSet->SearchID(id);
    if (!Npc->isSlot(guest) || !Player[1].m_cTeam.isCaptain()) continue;
    Player[1].m_cTeam.InviteAdd(id);
    tellPlayer(coreText("MSG_TEAM_SEND_INVITE", Npc[guest].m_Name));
  }
  return 1;
}
int KTeam::SetTeamClose() {
  m_bOpen = 0;
  Player[1].m_cTeam.UpdateInterface();
  return 1;
}

int KTeam::GetMemberInfo(KUiPlayerItem* items, int max) const {
  if (m_Captain.id < 0) return 0;
  // Without a list, or with too short a one, nothing is written and the needed size is returned.
  // With 3 members and max 3 the result is 4; with max 4 the list is filled.
  if (!items || m_nMemNum >= max) return m_nMemNum + 1;
  int count = 0;
  items[count++] = itemOf(m_Captain.name, m_Captain.id);
  for (const Member& member : m_Member)
    if (member.id > 0 && count < max) items[count++] = itemOf(member.name, member.id);
  return count;
}

int KTeam::CalcCaptainPower() { return PlayerSet->m_cLeadExp.GetMemNumFromLevel(Player[1].m_nLeadLevel); }
