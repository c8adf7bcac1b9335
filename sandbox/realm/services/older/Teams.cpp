// Teams of the older game: a captain and up to seven members.
#include "protocol/older/Teams.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderLook.h"

namespace realm {
namespace {

// Keeps the teams of a world in one list and lets players found, join, lead and leave them by
// requests. Rank is a matter of order: the id at the front of members is the captain, and a
// player's teamRole follows from that. An accepted invitation and an accepted application both end
// in join; leaving, kicking, dismissing and the leaving event all end in leave. After such a
// change tellAll sends the new state to those still in the team.
constexpr size_t kMostMembers = 8;  // with the captain
enum Role : uint8_t { kNone = 0, kMember = 1, kCaptain = 3 };

struct Team {
  uint32_t number = 0;
  bool isOpen = true;
  std::vector<uint32_t> members;  // the captain first
};
// A list, because teamOf hands out pointers to its elements: adding or removing another team
// doesn't move this one.
constexpr Unsaved<std::list<Team>> kTeams;

std::list<Team>& teams(OlderPlayer& player) { return kTeams.of(player.world.base); }

// Searches the teams for the player's id; null means he has none. The first hit is enough, since
// create and join turn away a player who already has a team.
Team* teamOf(OlderPlayer& player) {
  for (Team& team : teams(player))
    if (std::ranges::count(team.members, player.id) > 0) return &team;
  return nullptr;
}

bool isCaptain(OlderPlayer& player) {
  const Team* const team = teamOf(player);
  // front() needs a member: create puts the founder in, and leave removes a team as soon as it is
  // empty.
  return team && team->members.front() == player.id;
}

void sendTeam(OlderPlayer& player) {
  const Team* const team = teamOf(player);
  if (!team) return;
  TeamReceived message{.open = team->isOpen, .number = team->number};
  for (size_t i = 0; i < team->members.size(); ++i) {
    const OlderPlayer* const member = player.world.findPlayer(team->members[i]);
    if (!member) continue;
    if (i == 0) {
      message.captain = member->id;
      message.captainName.set(member->name);
      message.captainLevel = static_cast<uint16_t>(member->level);
    } else {
      // The captain has fields of his own, so the others move down by one: index 1 fills slot 0,
      // and the eighth member, at index 7, fills slot 6.
      message.members[i - 1] = member->id;
      message.memberNames[i - 1].set(member->name);
      message.memberLevels[i - 1] = static_cast<uint16_t>(member->level);
    }
  }
  player.send(message);
}

void tellAll(OlderPlayer& player) {
  const Team* const team = teamOf(player);
  if (!team) return;
  for (const uint32_t id : team->members)
    if (OlderPlayer* const member = player.world.findPlayer(id)) {
      member->teamRole = id == team->members.front() ? kCaptain : kMember;
      sendTeam(*member);
      sendVitals(*member);
    }
}

void create(OlderPlayer& player, const CreateTeam&) {
  if (teamOf(player)) return;
  teams(player).push_back({player.world.newId(), true, {player.id}});
  player.teamRole = kCaptain;
  player.send(TeamCreated{.value = static_cast<decltype(TeamCreated::value)>(teams(player).back().number)});
  player.send(TeamOpened{.value = 1});
  sendVitals(player);
}

void join(OlderPlayer& player, Team& team) {
  // Checked here because time passes between an invitation or application and its answer: the
  // guest may have found another team, or this one may have filled up.
  if (teamOf(player) || team.members.size() >= kMostMembers) return;
  team.members.push_back(player.id);
  tellAll(player);
}

void leave(OlderPlayer& player) {
  Team* const team = teamOf(player);
  if (!team) return;
  // Sent before the erase, so that the one who leaves is told too.
  for (const uint32_t id : team->members)
    if (OlderPlayer* const member = player.world.findPlayer(id))
      member->send(TeamMemberLeft{.value = static_cast<decltype(TeamMemberLeft::value)>(player.id)});
  std::erase(team->members, player.id);
  player.teamRole = kNone;
  sendVitals(player);
  if (team->members.empty()) {
    teams(player).remove_if([](const Team& old) { return old.members.empty(); });
  } else if (OlderPlayer* const captain = player.world.findPlayer(team->members.front())) {
    // Whoever is now in front is the captain: if 5 leaves a team of 5, 7 and 9, tellAll gives 7
    // the role.
    tellAll(*captain);
  }
}

void open(OlderPlayer& player, const OpenTeam& wish) {
  if (!isCaptain(player)) return;
  // isCaptain has just found the team, so teamOf can't return null here. A closed team turns away
  // applications, but its captain can still invite.
  teamOf(player)->isOpen = wish.value != 0;
  player.send(TeamOpened{.value = wish.value});
}

void invite(OlderPlayer& player, const InviteToTeam& wish) {
  OlderPlayer* const guest = player.world.findPlayer(wish.value);
  if (isCaptain(player) && guest && !teamOf(*guest))
    guest->send(TEAM_INVITE_ADD_SYNC{.npc = static_cast<int32_t>(player.id)}, player.name);
}

void answerInvitation(OlderPlayer& player, const AnswerTeamInvitation& answer) {
  OlderPlayer* const captain = player.world.findPlayer(static_cast<uint32_t>(answer.npc));
  Team* const team = captain ? teamOf(*captain) : nullptr;
  if (team && answer.accept) join(player, *team);
}

void apply(OlderPlayer& player, const JoinTeam& wish) {
  OlderPlayer* const captain = player.world.findPlayer(wish.value);
  if (captain && isCaptain(*captain) && teamOf(*captain)->isOpen)
    captain->send(TeamApplication{.npc = player.id});
}

void accept(OlderPlayer& captain, const AcceptApplicant& answer) {
  OlderPlayer* const guest = captain.world.findPlayer(answer.value);
  if (guest && isCaptain(captain)) join(*guest, *teamOf(captain));
}

void kick(OlderPlayer& captain, const KickTeamMember& wish) {
  OlderPlayer* const member = captain.world.findPlayer(wish.value);
  if (member && isCaptain(captain) && teamOf(*member) == teamOf(captain) && member->id != captain.id)
    leave(*member);
}

void promote(OlderPlayer& captain, const ChangeCaptain& wish) {
  OlderPlayer* const next = captain.world.findPlayer(wish.value);
  if (!next || !isCaptain(captain) || teamOf(*next) != teamOf(captain)) return;
  auto& members = teamOf(captain)->members;
  // Just these two change places: with 5, 7, 9 and a wish for 9 the order becomes 9, 7, 5. The
  // search can't miss, since next was found in this team above.
  std::iter_swap(members.begin(), std::ranges::find(members, next->id));
  for (const uint32_t id : members)
    if (OlderPlayer* const member = captain.world.findPlayer(id))
      member->send(TeamCaptainChanged{.captain = next->id, .oldCaptain = captain.id});
  tellAll(captain);
}

void dismiss(OlderPlayer& captain, const DismissTeam&) {
  if (!isCaptain(captain)) return;
  // A copy, since each leave erases from the team's own vector and the last one destroys the team.
  const std::vector<uint32_t> members = teamOf(captain)->members;
  for (const uint32_t id : members)
    if (OlderPlayer* const member = captain.world.findPlayer(id)) leave(*member);
}

// A bot joins whoever invites it.
void follow(OlderPlayer& bot, const TEAM_INVITE_ADD_SYNC& invitation) {
  bot.request(AnswerTeamInvitation{.accept = 1, .npc = invitation.npc});
}

const Service kTeamService{
    on<CreateTeam>(Stage::OlderPlaying, "older-team-create", create),
    on<AskTeam>(Stage::OlderPlaying, "older-team-ask",
                [](OlderPlayer& player, const AskTeam&) { sendTeam(player); }),
    on<OpenTeam>(Stage::OlderPlaying, "older-team-open", open),
    on<InviteToTeam>(Stage::OlderPlaying, "older-team-invite", invite),
    on<AnswerTeamInvitation>(Stage::OlderPlaying, "older-team-answer", answerInvitation),
    on<JoinTeam>(Stage::OlderPlaying, "older-team-apply", apply),
    on<AcceptApplicant>(Stage::OlderPlaying, "older-team-accept", accept),
    on<KickTeamMember>(Stage::OlderPlaying, "older-team-kick", kick),
    on<ChangeCaptain>(Stage::OlderPlaying, "older-team-captain", promote),
    on<LeaveTeam>(Stage::OlderPlaying, "older-team-leave",
                  [](OlderPlayer& player, const LeaveTeam&) { leave(player); }),
    on<DismissTeam>(Stage::OlderPlaying, "older-team-dismiss", dismiss),
    observe<TEAM_INVITE_ADD_SYNC>(follow),
    when(events::older::leaving, leave),
};

}  // namespace
}  // namespace realm
