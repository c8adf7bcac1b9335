#include "older/world/player/TeamRequests.h"

#include "older/world/player/KPlayer.h"
#include "older/world/shell/Calls.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

void create(const request::CreateTeam&) { player().ApplyCreateTeam(); }
void leave(const request::LeaveTeam&) { KPlayer::LeaveTeam(); }
bool open(const request::OpenTeam& wanted) { return player().ApplyTeamOpenClose(wanted.open) != 0; }

void invite(const request::InviteToTeam& wanted) {
  const KPlayerTeam& own = player().m_cTeam;
  if (own.m_nFlag && !own.isCaptain()) return tellPlayer("Chỉ đội trưởng mới nhận thêm người được.");
  if (own.m_nFlag && !g_Team[0].m_bOpen) return tellPlayer(coreText("MSG_TEAM_CLOSE"));
  player().TeamInviteAdd(wanted.npcId);  // without a team, as soon as it is there
  if (own.m_nFlag) tellPlayer(coreText("MSG_TEAM_SEND_INVITE", wanted.name));
}
void join(const request::JoinTeamOf& wanted) { player().ApplyAddTeam(wanted.captain); }
void kick(const request::KickFromTeam& wanted) { player().TeamKickMember(wanted.npcId); }
void makeCaptain(const request::MakeCaptain& wanted) { player().ApplyTeamChangeCaptain(wanted.npcId); }

void answerApplicant(const request::AnswerApplicant& wanted) {
  if (wanted.accept) {
    player().AcceptTeamMember(wanted.npcId);
  } else {
    player().m_cTeam.DeleteOneFromApplyList(wanted.npcId);
  }
}
void answerInvitation(const request::AnswerTeamInvitation& wanted) {
  KPlayerTeam::ReplyInvite(static_cast<int>(wanted.npcId), wanted.accept);
}

std::optional<KUiPlayerTeam> team(const query::Team&) { return player().m_cTeam.info(); }
std::vector<KUiPlayerItem> members(const query::TeamMembers&) {
  std::vector<KUiPlayerItem> people(static_cast<size_t>(g_Team[0].GetMemberInfo(nullptr, 0)));
  if (!people.empty()) g_Team[0].GetMemberInfo(people.data(), static_cast<int>(people.size()));
  return people;
}

constexpr AskRow kRows[] = {on<create>(),
                            on<leave>(),
                            on<open>(),
                            on<invite>(),
                            on<join>(),
                            on<kick>(),
                            on<makeCaptain>(),
                            on<answerApplicant>(),
                            on<answerInvitation>(),
                            on<team>(),
                            on<members>()};

}  // namespace

extern const std::span<const AskRow> kTeamRequests = kRows;
