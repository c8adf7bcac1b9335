// Teams of the older game: a captain and up to seven members.
#include <list>
#include <map>

#include "protocol/older/Scripts.h"
#include "protocol/older/Teams.h"
#include "sandbox/realm/CommonRules.h"
#include "sandbox/realm/Facts.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderFriends.h"
#include "sandbox/realm/older/OlderLook.h"
#include "sandbox/realm/older/OlderSigns.h"
#include "sandbox/realm/older/OlderTalk.h"
#include "sandbox/realm/older/OlderTeams.h"

namespace realm {
namespace {

// Keeps the teams in one list and carries out the requests to found, join, lead and leave them.
// Membership is recorded in that list: teamOf searches it, and ledBy adds the test for the
// captain. Joining takes two steps: apply or invite notes a wish, and accept or answerInvitation
// checks it with takeWish before calling join. One player's departure goes through removeMember,
// which first finds a new captain or dismisses the team. Players who leave the game stay listed by
// name in away, through which comeBack seats them again.
constexpr size_t kMostMembers = 8;  // with the captain
constexpr uint16_t kDismissedText = 1, kLeftText = 2, kJoinedText = 4;
constexpr char kTeamFull[] = "Tổ đội ấy đã đủ người.", kTeamGone[] = "Tổ đội ấy không còn nữa.",
               kLeaveFirst[] = "Hãy rời tổ đội trước.";

// A team is either active, with its captain at the front of members, or waiting, with no members
// and only names in away.
struct Team {
  uint32_t number = 0;
  bool open = false;
  std::vector<OlderPlayer*> members;  // the captain first; none: all of them are away
  // When they have left the game. They belong to the team again when they return.
  std::map<std::string, Clock::time_point> away;
  Clock::time_point lasts{};       // until then it waits for them, if all are away
  std::string absentCaptain = {};  // leads again after a short break of the line
  // Needs at least one member. Teams found through teamOf have one, since a waiting team can't
  // match any player.
  OlderPlayer& captain() const { return *members.front(); }
};
struct Teams {
  // A list keeps each Team at its address while others are added or removed. Pointers from teamOf
  // depend on that, as when answerInvitation dismisses the player's own team and then joins the
  // captain's.
  std::list<Team> all;
  uint32_t lastNumber = 0;
};
constexpr Unsaved<Teams> kTeams;

Team* teamOf(const OlderPlayer& player) {
  for (Team& team : kTeams.of(player.world.base).all)
    if (std::ranges::find(team.members, &player) != team.members.end()) return &team;
  return nullptr;
}
Team* ledBy(const OlderPlayer& player) {
  Team* const team = teamOf(player);
  // Players are compared by address, so only the very object at the front counts as captain.
  return team && &team->captain() == &player ? team : nullptr;
}

template <class Record>
void sendToTeam(const Team& team, const Record& record, std::string_view rest = {}) {
  for (OlderPlayer* const member : team.members) member->send(record, rest);
}

void setRole(OlderPlayer& player, TeamRole role) {
  player.teamRole = role;
  sendVitals(player);
  sendState(player);
}

void sendTeam(OlderPlayer& player) {
  const Team* const team = teamOf(player);
  if (!team) return;
  const OlderPlayer& captain = team->captain();
  TeamReceived record{.open = team->open,
                      .captain = captain.id,
                      .captainName = fixedText<64>(captain.name),
                      .number = team->number,
                      .leadExperience = player.sheet.leadership,
                      .captainLevel = static_cast<uint16_t>(captain.level)};
  // The captain has fields of his own, so the others start at 1 and are shifted down: the member
  // at 3 goes into slot 2. With at most 8 in a team, slots 0 to 6 are used.
  for (size_t i = 1; i < team->members.size(); ++i) {
    const OlderPlayer& member = *team->members[i];
    record.members[i - 1] = member.id;
    record.memberNames[i - 1] = fixedText<64>(member.name);
    record.memberLevels[i - 1] = static_cast<uint16_t>(member.level);
  }
  player.send(record);
}

void hideSign(OlderPlayer& captain) {
  // Only the sign of an open team is removed; any other sign is left alone.
  if (signOf(captain) == olderSign::kTeamOpen) showSign(captain, olderSign::kNone);
}

void setOpen(Team& team, bool open) {
  team.open = open;
  team.captain().send(TeamOpened{.value = open});
  if (!open)
    hideSign(team.captain());
  else if (signOf(team.captain()) == olderSign::kNone)  // an offer to trade stays; see restoreSign
    showSign(team.captain(), olderSign::kTeamOpen);
}

void beginWith(Team& team, OlderPlayer& captain) {
  // Serves both a new team and a waiting one to which the first player returns. The members must
  // be set first, since setOpen speaks to the captain.
  team.members = {&captain};
  captain.send(TeamCreated{.value = static_cast<int32_t>(team.number)});
  setRole(captain, TeamRole::Captain);
  setOpen(team, true);
}

// His client knows only for a team of his own whether it is open, so the new captain's is.
void handOver(Team& team, OlderPlayer& successor) {
  // Taken before the swap, after which captain() gives the successor.
  OlderPlayer& former = team.captain();
  // Has to come before setOpen below, which deals only with the sign of the new captain.
  hideSign(former);
  sendToTeam(team, TeamCaptainChanged{.captain = successor.id, .oldCaptain = former.id});
  // Whoever stands in front is the captain, so the swap is the change itself: A, B, C with C as
  // successor becomes C, B, A.
  std::swap(team.members.front(), *std::ranges::find(team.members, &successor));
  setRole(former, TeamRole::Member);
  setRole(successor, TeamRole::Captain);
  setOpen(team, true);
}

void dismiss(Team& team) {
  // A copy, because the team and its own list are destroyed a few lines below, while the members
  // still have to be told. After the removal the team reference must not be used.
  const std::vector<OlderPlayer*> members = team.members;
  // A captain who is alone gets no message about the end of his team.
  if (members.size() > 1)
    for (OlderPlayer* const member : members) member->send(ServerText{.number = kDismissedText});
  kTeams.of(members.front()->world.base).all.remove_if([&](const Team& one) { return &one == &team; });
  for (OlderPlayer* const member : members) {
    member->send(TeamMemberLeft{.value = static_cast<int32_t>(member->id)});
    setRole(*member, TeamRole::None);
  }
  // The captain is still at the front of the copy.
  hideSign(*members.front());
}

void join(Team& team, OlderPlayer& newcomer) {
  // Sent before the newcomer is added, so it goes only to the others. He gets the whole team from
  // sendTeam instead, which finds it only once he is among the members.
  sendToTeam(team, TeamMemberAdded{.level = static_cast<uint16_t>(newcomer.level),
                                   .npc = newcomer.id,
                                   .name = fixedText<64>(newcomer.name)});
  team.members.push_back(&newcomer);
  setRole(newcomer, TeamRole::Member);
  sendTeam(newcomer);
  newcomer.send(ServerText{.number = kJoinedText});
}

// Null: nobody. The realm's own characters lead no team: they would never leave it.
OlderPlayer* heirOf(const Team& team) {
  // The search starts behind the captain and takes the first member with a session.
  const auto found = std::find_if(team.members.begin() + 1, team.members.end(),
                                  [](const OlderPlayer* member) { return member->session; });
  return found == team.members.end() ? nullptr : *found;
}

void removeMember(OlderPlayer& member, bool isExpelled = false) {
  Team* const team = teamOf(member);
  if (!team) return;
  if (&team->captain() == &member) {
    OlderPlayer* const next = heirOf(*team);
    // Without an heir the whole team ends, even if characters without a session are still in it.
    if (!next) return dismiss(*team);
    // The leaving captain becomes an ordinary member here, so the lines below can remove him like
    // anyone else.
    handOver(*team, *next);
  }
  if (!isExpelled) sendToTeam(*team, ServerText{.number = kLeftText, .parameter = member.id});
  // Sent before he is erased, so the one who leaves receives it too.
  sendToTeam(*team, TeamMemberLeft{.value = static_cast<int32_t>(member.id)});
  std::erase(team->members, &member);
  setRole(member, TeamRole::None);
}

// Friends may lose their line together.
void goAway(OlderPlayer& player) {
  constexpr std::chrono::minutes kWaits{5};
  Teams& teams = kTeams.of(player.world.base);
  Team* const team = teamOf(player);
  // Noted by name, because the player object won't be there to point to when he returns.
  if (team && player.session) team->away[player.name] = Clock::now();
  if (team && &team->captain() == &player) team->absentCaptain = player.name;
  Team waiting{.lasts = Clock::now() + kWaits};
  // If the captain leaves and no heir is found, removeMember destroys the team. Those who left
  // earlier are copied into a new team first, or they would have nothing to return to. In other
  // cases waiting.away stays empty and the function ends below.
  if (team && &team->captain() == &player && !heirOf(*team)) waiting.away = team->away;
  // Someone who left at 12:00 is kept until 12:05 and is dropped if the last one goes at 12:06.
  std::erase_if(waiting.away, [&](const auto& one) { return one.second + kWaits < Clock::now(); });
  removeMember(player);
  // Waiting teams that have run out are cleared only when somebody leaves; until then comeBack
  // checks the time itself.
  teams.all.remove_if([](const Team& one) { return one.members.empty() && one.lasts < Clock::now(); });
  if (waiting.away.empty()) return;
  // The waiting team gets a number of its own, not that of the team it replaces. Its absentCaptain
  // is empty, so whoever returns first leads it.
  waiting.number = ++teams.lastNumber;
  teams.all.push_back(std::move(waiting));
}

void comeBack(OlderPlayer& player) {
  constexpr std::chrono::minutes kShortBreak{3};
  for (Team& team : kTeams.of(player.world.base).all) {
    const auto left = team.away.find(player.name);
    if (left == team.away.end()) continue;
    // After 2 minutes away the captain gets the lead back; after 4 he joins as a member. This must
    // be worked out before the entry is erased, as it reads the time stored there.
    const bool leadsAgain = team.absentCaptain == player.name && Clock::now() < left->second + kShortBreak;
    team.away.erase(left);
    // His name is already struck off, so a full team isn't tried again at his next entry. The loop
    // goes on after a success as well, which removes him from the other teams he had left.
    if (teamOf(player) || team.members.size() >= kMostMembers) continue;
    if (!team.members.empty()) {
      join(team, player);
      // The swap in handOver looks for him among the members, so join has to come first.
      if (leadsAgain) handOver(team, player);
    } else if (Clock::now() < team.lasts) {
      beginWith(team, player);
    }
  }
}

void forgetDeleted(OlderWorld& world, const std::string& name) {
  // Otherwise a new character created under the same name could enter a stranger's team.
  for (Team& team : kTeams.of(world.base).all) team.away.erase(name);
}

// ---- Requests

void create(OlderPlayer& player, const CreateTeam&) {
  Teams& teams = kTeams.of(player.world.base);
  // The number is raised before use, so the first team is 1. A player who already has a team is
  // ignored.
  if (!teamOf(player)) beginWith(teams.all.emplace_back(Team{.number = ++teams.lastNumber}), player);
}
void open(OlderPlayer& player, const OpenTeam& request) {
  if (Team* const team = ledBy(player)) setOpen(*team, request.value != 0);
}
void apply(OlderPlayer& player, const JoinTeam& request) {
  OlderPlayer* const captain = player.world.findPlayer(request.value);
  if (!captain || !ledBy(*captain)) return tellOlder(player, kTeamGone);
  if (teamOf(player)) return tellOlder(player, kLeaveFirst);
  if (hasBlocked(*captain, player)) return tellOlder(player, refusalOfBlocked(captain->name));
  // The applicant comes first and the captain second; accept must ask for the wish in the same
  // order.
  rememberWish(Wish::JoinTeam, player, *captain);
  captain->send(TeamApplication{.npc = player.id});
}
void accept(OlderPlayer& player, const AcceptApplicant& request) {
  Team* const team = ledBy(player);
  OlderPlayer* const newcomer = player.world.findPlayer(request.value);
  if (team && newcomer && teamOf(*newcomer) == team) return;  // invited meanwhile
  // The wish is asked for last, after both the team and the newcomer are known to exist.
  if (!team || !newcomer || !takeWish(Wish::JoinTeam, *newcomer, player))
    return tellOlder(player, "Lời xin vào đội đã hết hạn.");
  // Things may have changed since the application: he may have found another team, or this one may
  // have filled up.
  if (teamOf(*newcomer)) return tellOlder(player, newcomer->name + " đã có tổ đội.");
  if (team->members.size() >= kMostMembers) return tellOlder(player, kTeamFull);
  join(*team, *newcomer);
}
// Who is alone in his team can still join another one: both may have invited each other.
bool isFree(const OlderPlayer& player) {
  const Team* const team = teamOf(player);
  return !team || team->members.size() == 1;
}
void invite(OlderPlayer& player, const InviteToTeam& request) {
  Team* const team = ledBy(player);
  OlderPlayer* const other = player.world.findPlayer(request.value);
  if (!team || !other || other == &player) return tellOlder(player, "Không mời được người này vào đội.");
  if (hasBlocked(*other, player)) return tellOlder(player, refusalOfBlocked(other->name));
  if (teamOf(*other) == team || !isFree(*other)) return tellOlder(player, other->name + " đã có tổ đội.");
  if (team->members.size() >= kMostMembers) return tellOlder(player, kTeamFull);
  rememberWish(Wish::TeamMember, player, *other);
  other->send(TEAM_INVITE_ADD_SYNC{.npc = static_cast<int32_t>(player.id)}, player.name);
}
void answerInvitation(OlderPlayer& player, const AnswerTeamInvitation& answer) {
  OlderPlayer* const captain = player.world.findPlayer(static_cast<uint32_t>(answer.npc));
  // The test that the player has a team at all matters: two players without one would both give
  // null and count as team-mates.
  if (captain && teamOf(player) && teamOf(player) == teamOf(*captain)) return;  // invited twice
  if (!captain || !takeWish(Wish::TeamMember, *captain, player)) {
    // Someone who declines too late needs no message, but someone who accepts does.
    if (answer.accept) tellOlder(player, "Lời mời vào đội đã hết hạn.");
    return;
  }
  if (!answer.accept) return tellOlder(*captain, player.name + " từ chối lời mời vào đội.");
  // The captain may have lost the lead since he sent the invitation.
  Team* const team = ledBy(*captain);
  if (!team) return tellOlder(player, kTeamGone);
  if (team->members.size() >= kMostMembers) return tellOlder(player, kTeamFull);
  if (!isFree(player)) return tellOlder(player, kLeaveFirst);
  // Gives up a team in which he is alone, and does nothing if he has none. All refusals come
  // before this, so that he doesn't lose his own team for an invitation that fails.
  removeMember(player);
  join(*team, player);
}
// The client also asks for it when its character dies, who stays with his friends.
void leave(OlderPlayer& player, const LeaveTeam&) {
  if (player.isAlive()) removeMember(player);
}
void kick(OlderPlayer& player, const KickTeamMember& request) {
  Team* const team = ledBy(player);
  OlderPlayer* const member = player.world.findPlayer(request.value);
  if (!team || !member || member == &player || teamOf(*member) != team) return;
  // The member isn't the captain, so removeMember can't dismiss the team, and the pointer stays
  // good for the loop below.
  removeMember(*member, true);
  tellOlder(*member, player.name + " đã đuổi bạn khỏi đội.");
  // The expelled player is no longer in the list and has just had a line of his own.
  for (OlderPlayer* const one : team->members) tellOlder(*one, member->name + " đã bị đuổi khỏi đội.");
}
void changeCaptain(OlderPlayer& player, const ChangeCaptain& request) {
  Team* const team = ledBy(player);
  OlderPlayer* const member = player.world.findPlayer(request.value);
  if (!team || !member || member == &player || teamOf(*member) != team) return;
  // A character without a session can't be given the lead, the same rule as in heirOf.
  if (!member->session) return tellOlder(player, member->name + " không nhận làm đội trưởng.");
  handOver(*team, *member);
}
void dismissOwn(OlderPlayer& player, const DismissTeam&) {
  if (Team* const team = ledBy(player)) dismiss(*team);
}
void answerTeam(OlderPlayer& player, const AskTeam&) { sendTeam(player); }

// An offer to trade takes the sign of an open team away for a while.
void restoreSign(OlderPlayer& player) {
  const Team* const team = ledBy(player);
  // Runs every second and acts only when no sign is shown, so a trade offer stays until it is
  // taken down.
  if (team && team->open && signOf(player) == olderSign::kNone) showSign(player, olderSign::kTeamOpen);
}

void stateTeam(OlderPlayer& player, Facts& facts) {
  const Team* const team = teamOf(player);
  facts["team's captain"] = team ? team->captain().name : "";
  // The loop condition also covers the case without a team, in which nothing is listed.
  for (size_t i = 1; team && i < team->members.size(); ++i)
    facts["team-mate " + team->members[i]->name] = "is one";
}

// ---- Bots join whoever invites them

void botAnswers(OlderPlayer& bot, const TEAM_INVITE_ADD_SYNC& invitation) {
  // The bot answers with the same request a player would send, so the checks of answerInvitation
  // apply to it as well.
  bot.request(AnswerTeamInvitation{.accept = 1, .npc = invitation.npc});
}
void botAccepts(OlderPlayer& bot, const TeamApplication& application) {
  bot.request(AcceptApplicant{.value = application.npc});
}

const Service kTeam{
    on<CreateTeam>(Stage::OlderPlaying, "older-team-create", create),
    on<OpenTeam>(Stage::OlderPlaying, "older-team-open", open),
    on<JoinTeam>(Stage::OlderPlaying, "older-team-apply", apply),
    on<AcceptApplicant>(Stage::OlderPlaying, "older-team-accept", accept),
    on<InviteToTeam>(Stage::OlderPlaying, "older-team-invite", invite),
    on<AnswerTeamInvitation>(Stage::OlderPlaying, "older-team-answer", answerInvitation),
    on<LeaveTeam>(Stage::OlderPlaying, "older-team-leave", leave),
    on<KickTeamMember>(Stage::OlderPlaying, "older-team-kick", kick),
    on<ChangeCaptain>(Stage::OlderPlaying, "older-team-captain", changeCaptain),
    on<DismissTeam>(Stage::OlderPlaying, "older-team-dismiss", dismissOwn),
    on<AskTeam>(Stage::OlderPlaying, "older-team", answerTeam),
    when(events::older::leaving, goAway),
    when(events::older::entered, comeBack),
    when(events::older::deleted, forgetDeleted),
    when(events::older::statingFacts, stateTeam),
    when(events::older::everySecond, restoreSign),
    observe<TEAM_INVITE_ADD_SYNC>(botAnswers),
    observe<TeamApplication>(botAccepts),
};

}  // namespace

std::vector<OlderPlayer*> companionsOnMap(OlderPlayer& player) {
  const Team* const team = teamOf(player);
  if (!team) return {&player};
  // A copy, so that leaving out those on other maps doesn't remove them from the team. The player
  // himself is in the result, as he is when he has no team.
  std::vector<OlderPlayer*> players = team->members;
  std::erase_if(players, [&](const OlderPlayer* member) { return member->place.map != player.place.map; });
  return players;
}

int teamNumber(const OlderPlayer& player) {
  const Team* const team = teamOf(player);
  // Real numbers start at 1, so -1 can't be mistaken for a team.
  return team ? static_cast<int>(team->number) : -1;
}

bool areTeammates(const OlderPlayer& player, uint32_t other) {
  const Team* const team = teamOf(player);
  // Also true for the player's own id when he has a team; without one it is false even for
  // himself.
  return team && std::ranges::count(team->members, other, &OlderPlayer::id) > 0;
}

}  // namespace realm
