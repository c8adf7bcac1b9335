/*
 * Carries what the windows ask about teams to the player, his own team record or g_Team[0], and
 * answers their queries from the same state. Most requests are a single call with the id they
 * bring. Only the invitation has conditions of its own, which are checked before anything is sent
 * on.
 */
#include "older/world/player/TeamRequests.h"

#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

void request::carryOut(const CreateTeam&) { player().ApplyCreateTeam(); }
void request::carryOut(const LeaveTeam&) { KPlayer::LeaveTeam(); }
bool request::carryOut(const OpenTeam& wanted) { return player().ApplyTeamOpenClose(wanted.open) != 0; }

void request::carryOut(const InviteToTeam& wanted) {
  const KPlayerTeam& own = player().m_cTeam;
  // A player without a team (m_nFlag is 0) passes both checks, and he gets no message that the
  // invitation was sent.
  if (own.m_nFlag && !own.isCaptain()) return tellPlayer("Chỉ đội trưởng mới nhận thêm người được.");
  if (own.m_nFlag && !g_Team[0].m_bOpen) return tellPlayer(coreText("MSG_TEAM_CLOSE"));
  player().TeamInviteAdd(wanted.npcId);  // without a team, as soon as it is there
  if (own.m_nFlag) tellPlayer(coreText("MSG_TEAM_SEND_INVITE", wanted.name));
}
void request::carryOut(const JoinTeamOf& wanted) { player().ApplyAddTeam(wanted.captain); }
void request::carryOut(const KickFromTeam& wanted) { player().TeamKickMember(wanted.npcId); }
void request::carryOut(const MakeCaptain& wanted) { player().ApplyTeamChangeCaptain(wanted.npcId); }

void request::carryOut(const AnswerApplicant& wanted) {
  if (wanted.accept) {
    player().AcceptTeamMember(wanted.npcId);
  } else {
    player().m_cTeam.DeleteOneFromApplyList(wanted.npcId);
  }
}
void request::carryOut(const AnswerTeamInvitation& wanted) {
  KPlayerTeam::ReplyInvite(static_cast<int>(wanted.npcId), wanted.accept);
}

std::optional<KUiPlayerTeam> query::answer(const Team&) { return player().m_cTeam.info(); }
std::vector<KUiPlayerItem> query::answer(const TeamMembers&) {
  // Asked without a buffer, GetMemberInfo gives the number of people; that sizes the vector which
  // the second call fills.
  std::vector<KUiPlayerItem> people(static_cast<size_t>(g_Team[0].GetMemberInfo(nullptr, 0)));
  if (!people.empty()) g_Team[0].GetMemberInfo(people.data(), static_cast<int>(people.size()));
  return people;
}
