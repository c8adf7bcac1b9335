// Teams. They last until the realm stops; a member who leaves the game stays in the team as offline.
#include "sandbox/realm/world/Teams.h"
#include "protocol/Chat.h"
#include "protocol/Team.h"
#include "sandbox/realm/CommonRules.h"
#include "sandbox/realm/Facts.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/world/Chat.h"
#include "sandbox/realm/world/Maps.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Relations.h"
#include "sandbox/realm/world/Stats.h"

namespace realm {
namespace {

// Keeps each world's teams as lists of character ids and sends their members the changes. An
// invitation leaves a wish and a mode behind, and only its acceptance creates the team or adds to
// it. Leaving, expulsion and deletion all end in removeMember, which may pass on the lead or
// destroy the team, so a Team reference must not be used after it. Two handlers run every second
// to share vitals and to replace a leader who stays away. The functions after the unnamed
// namespace apply the team's sharing settings to experience and loot.
constexpr size_t kMaxMembers = 6;

// Once answer has finished, a team has at least two members and its leader is one of them. Members
// stand in the order they joined, which settles ties in nextLeader.
struct Team {
  uint32_t id = 0, leader = 0;
  uint8_t mode = TeamMode::Normal, expMode = 1,
          itemMode = 0;  // equal shares of experience; loot is free for all
  std::vector<uint32_t> members = {};
  size_t lootTurn = 0;
  int secondsWithoutLeader = 0;
};

// A list, because teamOf hands out pointers: answer holds one to the inviter's team while
// removeMember may erase another team.
struct Teams {
  std::list<Team> all;
  // Not taken back when a team dissolves, so a late removal request with an old id matches no
  // newer team.
  uint32_t lastId = 0;
};
constexpr Unsaved<Teams> kTeams;
// Read only when an acceptance creates the team; an existing team keeps its own mode.
constexpr Unsaved<std::map<uint32_t, uint8_t>> kModes;  // of who is invited: the team's mode, by inviter

// A player is in one team at most, as answer takes him out of the old one first. Two players are
// therefore team-mates exactly when their pointers are equal and not null.
Team* teamOf(const Player& player) {
  for (Team& team : kTeams.of(player.world).all)
    if (std::ranges::count(team.members, player.id)) return &team;
  return nullptr;
}

Team* teamLedBy(const Player& player) {
  Team* const team = teamOf(player);
  return team && team->leader == player.id ? team : nullptr;
}

std::vector<Player*> onlineMembers(World& world, const Team& team) {
  std::vector<Player*> players;
  for (const uint32_t id : team.members)
    if (Player* player = world.findPlayer(id)) players.push_back(player);
  return players;
}

void sendToTeam(World& world, const Team& team, const auto& message) {
  for (Player* member : onlineMembers(world, team)) member->send(message);
}

// The record itself doesn't say who is away, so the offline message has to follow it.
void announceMember(const Team& team, const Player& member) {
  const t_MainUserData data = mainDataOf(member);
  const TeamMemberData record{.name = fixedText<32>(member.name()),
                              .isLeader = member.id == team.leader,
                              .tempId = member.id,
                              .maxHp = static_cast<uint32_t>(data.maxHp),
                              .hp = static_cast<uint32_t>(data.hp),
                              .maxMp = static_cast<uint32_t>(data.maxMp),
                              .mp = static_cast<uint32_t>(data.mp),
                              .face = static_cast<uint16_t>(member.character.face)};
  sendToTeam(member.world, team, stAddTeamMemberUserCmd{.teamId = team.id, .member = record});
  if (!member.isOnline()) sendToTeam(member.world, team, stTeamMemberOfflineUserCmd{.value = member.id});
}

// Sends the whole state to everyone online, not just the change, so the same call serves a new
// member, a new leader and a return to the game.
void announceTeam(World& world, const Team& team) {
  for (const uint32_t id : team.members) {
    if (const Player* member = world.findPlayer(id)) {
      announceMember(team, *member);
    } else if (Character* character = world.accounts.findCharacter(id)) {
      // Who is away has no Player in the world; a temporary one around the stored character lets
      // announceMember fill the record the same way.
      announceMember(team, Player(world, *character));
    }
  }
  sendToTeam(world, team, stTeamModeUserCmd{.value = team.mode});
  sendToTeam(world, team, stExpModeTeamMemberUserCmd{.value = team.expMode});
  sendToTeam(world, team, stObjModeTeamMemberUserCmd{.value = team.itemMode});
}

void setLeader(World& world, Team& team, uint32_t id) {
  // Set before the announcement, because isLeader in each record is worked out from it. The id
  // must belong to an existing character, whose name the notice needs.
  team.leader = id;
  announceTeam(world, team);
  for (Player* const member : onlineMembers(world, team))
    notice(*member, world.accounts.findCharacter(id)->name + " là đội trưởng mới.");
}

// Who is in the game leads before who is away. 0: only bots are left. They would never leave, so nobody could
// invite them again.
uint32_t nextLeader(World& world, const Team& team) {
  // The order of the names is the ranking: the lowest value leads.
  enum Rank { Present, Away, Bot };
  const auto rankOf = [&](uint32_t member) {
    const Player* const player = world.findPlayer(member);
    return !player ? Away : player->isBot ? Bot : Present;
  };
  // The first of equals wins, so the longest-standing member goes first. With members 7 (away), 9
  // (bot) and 12 (present) the ranks are 1, 2 and 0, and 12 leads; without 12 it would be 7.
  const auto next = std::ranges::min_element(team.members, {}, rankOf);
  return next == team.members.end() || rankOf(*next) == Bot ? 0 : *next;
}

void removeMember(World& world, Team& team, uint32_t id) {
  // Sent before the id is erased, so that the one who goes hears of it too.
  sendToTeam(world, team, RemoveTeamMemberMessage{.teamId = team.id, .tempId = id});
  std::erase(team.members, id);
  const uint32_t next = nextLeader(world, team);
  // One person is no team. If the leader of three leaves, two remain and one of them takes over;
  // when another goes, the team dissolves. The last message must precede remove_if, which destroys
  // the team.
  if (team.members.size() < 2 || next == 0) {
    sendToTeam(world, team, TeamDissolved{});
    kTeams.of(world).all.remove_if([&team](const Team& each) { return &each == &team; });
  } else if (team.leader == id) {
    setLeader(world, team, next);
  }
}

// A short break of the line costs no leader his place.
void replaceAbsentLeader(Player& player) {
  constexpr int kPatienceSeconds = 180;
  Team* const team = teamOf(player);
  if (!team) return;
  if (player.world.findPlayer(team->leader)) {
    // Every online member gets here each second, but only the one nextLeader picks adds to the
    // count, so it rises by one a second however many are online. He takes over on the 181st, and
    // any sight of the leader starts the count again.
    team->secondsWithoutLeader = 0;
  } else if (nextLeader(player.world, *team) == player.id &&
             ++team->secondsWithoutLeader > kPatienceSeconds) {
    setLeader(player.world, *team, player.id);
  }
}

// ---- Joining

bool isFull(const Team* team) { return team && team->members.size() >= kMaxMembers; }

// A team in which nobody else is in the game doesn't count. Among bots, bots are nobody: they never leave by
// themselves.
bool isFree(const Player& player) {
  const Team* const team = teamOf(player);
  // Someone whose team-mates are all away is free, though still listed in that team; answer
  // removes him from it later. A person with a bot beside him is not free, while a bot among bots
  // is.
  return !team || std::ranges::all_of(onlineMembers(player.world, *team), [&](const Player* member) {
    return member == &player || (player.isBot && member->isBot);
  });
}

// Tells the inviter why not.
bool mayInvite(Player& inviter, const Player* invitee) {
  // The first reason that applies is the only one told. Leading the team is not required: any
  // member may invite.
  if (!invitee || invitee == &inviter) return refuse(inviter, "Người chơi này không trực tuyến.");
  if (hasBlocked(*invitee, inviter)) return refuse(inviter, refusalOfBlocked(invitee->name()));
  if (!isFree(*invitee)) return refuse(inviter, invitee->name() + " đã có đội.");
  return !isFull(teamOf(inviter)) || refuse(inviter, "Đội đã đủ người.");
}

void invite(Player& player, const TeamInvitation& request) {
  Player* const invitee = player.world.findPlayer(player.world.accounts.nameMeantBy(request.name.text()));
  // An unknown mode is dropped without a word, and before the cast to uint8_t below could turn it
  // into a valid one.
  if (request.mode > TeamMode::Honor || !mayInvite(player, invitee)) return;
  rememberWish(Wish::TeamMember, player, *invitee);
  kModes.of(*invitee)[player.id] = static_cast<uint8_t>(request.mode);
  invitee->send(TeamInvitation{.name = fixedText<32>(player.name()), .mode = request.mode});
}

void answer(Player& player, const TeamAnswer& reply) {
  Player* const inviter = player.world.findPlayer(reply.inviter.view());
  // The wish is taken before the reply is looked at, so a decline goes through it too, and one
  // without a valid invitation tells nobody.
  const bool isValid = inviter && takeWish(Wish::TeamMember, *inviter, player);
  if (!reply.accept) {
    if (isValid) notice(*inviter, player.name() + " từ chối lời mời tổ đội.");
    return;
  }
  Team* team = inviter ? teamOf(*inviter) : nullptr;
  // Must come before the check for expiry, or a second acceptance would be answered with a refusal
  // although the player is already in.
  if (team && team == teamOf(player)) return;  // invited twice, or both had invited
  if (!isValid) return void(refuse(player, "Lời mời tổ đội đã hết hạn."));
  // Checked again, since either side may have joined others after the invitation was sent.
  if (!isFree(player)) return void(refuse(player, "Bạn đã có đội."));
  if (isFull(team)) return void(refuse(player, "Đội đã đủ người."));
  // Leaves the team in which nobody else is in the game, to keep him in one team at most. It can't
  // be the inviter's, which was ruled out above.
  if (Team* const abandoned = teamOf(player)) removeMember(player.world, *abandoned, player.id);
  if (!team) {
    // The inviter becomes leader and, for a moment, sole member; the guest is added right below.
    Teams& teams = kTeams.of(player.world);
    team = &teams.all.emplace_back(Team{.id = ++teams.lastId,
                                        .leader = inviter->id,
                                        .mode = kModes.of(player)[inviter->id],
                                        .members = {inviter->id}});
  }
  team->members.push_back(player.id);
  announceTeam(player.world, *team);
  for (Player* const member : onlineMembers(player.world, *team))
    notice(*member, player.name() + " đã vào đội.");
}

void acceptAsBot(Player& bot, const TeamInvitation& invitation) {
  // The bot answers by a request of its own, so it passes the same checks as a person. The
  // invitation is copied because the lambda runs later.
  bot.after(300ms, [invitation](Player& self) {
    self.request(TeamAnswer{.inviter = invitation.name,
                            .invitee = fixedText<32>(self.name()),
                            .accept = 1,
                            .mode = invitation.mode});
  });
}

// ---- Within a team

void leaveOrExpel(Player& player, const RemoveTeamMemberMessage& request) {
  const uint32_t id = request.tempId;
  // Anyone may remove himself; removing somebody else takes the leader.
  Team* const team = id == player.id ? teamOf(player) : teamLedBy(player);
  if (!team || team->id != request.teamId || !std::ranges::count(team->members, id)) return;
  if (const Character* const expelled = player.world.accounts.findCharacter(id); expelled && id != player.id)
    notice(player.world, expelled->name, player.name() + " đã đuổi bạn khỏi đội.");
  removeMember(player.world, *team, id);
}

void forgetDeleted(World& world, const std::string&) {
  // The name isn't used: the deleted member is the one whose id no longer finds a character, so
  // the account must already be gone. Returning at once matters, as removeMember changes both
  // lists being walked.
  for (Team& team : kTeams.of(world).all)
    for (const uint32_t id : team.members)
      if (!world.accounts.findCharacter(id)) return removeMember(world, team, id);
}

void changeLeader(Player& player, const ChangeTeamLeaderRequest& request) {
  Team* const team = teamLedBy(player);
  if (!team || !std::ranges::count(team->members, +request.value)) return;
  const Player* const leader = player.world.findPlayer(+request.value);
  if (!leader) return void(refuse(player, "Người chơi này không trực tuyến."));
  if (leader->isBot) return void(refuse(player, leader->name() + " không nhận làm đội trưởng."));
  setLeader(player.world, *team, leader->id);
}

// One handler for both settings; the member pointer says which field to write. The leader's own
// message is passed on to the team as the announcement. Outside the normal mode the defaults stay.
template <class Request, uint8_t Team::* mode>
void setSharing(Player& player, const Request& request) {
  Team* const team = teamLedBy(player);
  if (!team || team->mode != TeamMode::Normal || request.value > 1) return;
  team->*mode = request.value;
  sendToTeam(player.world, *team, request);
}

void sendPositions(Player& player, const TeamPositionsRequest&) {
  const Team* const team = teamOf(player);
  if (!team) return;
  std::vector<stReturnTeamMemberPosition::Entry> rows;
  for (const Player* member : onlineMembers(player.world, *team))
    rows.push_back({fixedText<32>(member->name()), fixedText<128>(mapOf(*member).displayName), member->cell.x,
                    member->cell.y});
  // The step is either 1 or the whole list, so the rows always divide evenly and first() never
  // asks for more than is left. Four members make four messages of one row with the habit,
  // otherwise one message of four.
  const size_t perMessage = player.world.habits.somePositions ? 1 : rows.size();
  for (std::span<const stReturnTeamMemberPosition::Entry> rest = rows; !rest.empty();
       rest = rest.subspan(perMessage))
    player.send(MessageBuilder(stReturnTeamMemberPosition{.count = static_cast<uint32_t>(perMessage)})
                    .addAll(rest.first(perMessage)));
}

constexpr Unsaved<Clock::time_point> kSharedVitals;

void shareVitals(Player& player) {
  const Team* const team = teamOf(player);
  if (!team || (player.world.habits.rareVitals && Clock::now() < kSharedVitals.of(player) + 1min)) return;
  kSharedVitals.of(player) = Clock::now();
  const t_MainUserData data = mainDataOf(player);
  // The message has 16 bits for these two: 70000 is sent as 65535 instead of wrapping to 4464.
  const auto limited = [](uint32_t value) {
    return static_cast<uint16_t>(std::min<uint32_t>(value, UINT16_MAX));
  };
  sendToTeam(player.world, *team,
             stFreshTeamMemberUserCmd{{},
                                      player.id,
                                      static_cast<uint32_t>(data.maxHp),
                                      static_cast<uint32_t>(data.hp),
                                      limited(data.maxMp),
                                      limited(data.mp)});
}

void rejoin(Player& player) {
  // Goes to the whole team, so the others get his record anew as well.
  if (const Team* team = teamOf(player)) announceTeam(player.world, *team);
}

// A client takes a member whose figure it still shows to be online, so this waits until the figure is gone.
void goOffline(Player& player) {
  // Keeps the id, not the player, who may be gone when this runs. If he is back by then, nothing
  // is sent.
  player.world.after(3 * World::kTick, [&world = player.world, id = player.id] {
    if (world.findPlayer(id)) return;
    for (const Team& team : kTeams.of(world).all)
      if (std::ranges::count(team.members, id))
        sendToTeam(world, team, stTeamMemberOfflineUserCmd{.value = id});
  });
}

bool hearsTeamChat(Player& speaker, Player& listener, uint32_t channel) {
  // Without the middle test two players without a team would compare null with null and hear each
  // other.
  return channel == ChatType::Team && teamOf(speaker) && teamOf(speaker) == teamOf(listener);
}

void stateTeam(Player& player, Facts& facts) {
  const Team* const team = teamOf(player);
  facts["team's leader"] = team ? std::to_string(team->leader) : "0";
  if (!team) return;
  for (const uint32_t id : team->members) facts["team-mate " + std::to_string(id)] = "is one";
}

// invite-to-team NAME GUEST [honor]
void inviteByCommand(Arguments& words) {
  Player& inviter = words.player();
  const std::string guest = words.word();
  invite(inviter, {.name = fixedText<32>(guest),
                   .mode = words.rest() == "honor" ? TeamMode::Honor : TeamMode::Normal});
}

const Service kTeamService{
    on<TeamInvitation>("team-invite", invite),
    on<TeamAnswer>("team-answer", answer),
    on<RemoveTeamMemberMessage>("team-remove", leaveOrExpel),
    on<ChangeTeamLeaderRequest>("team-leader", changeLeader),
    on<stExpModeTeamMemberUserCmd>("team-experience", setSharing<stExpModeTeamMemberUserCmd, &Team::expMode>),
    on<stObjModeTeamMemberUserCmd>("team-items", setSharing<stObjModeTeamMemberUserCmd, &Team::itemMode>),
    on<TeamPositionsRequest>("team-positions", sendPositions),
    observe<TeamInvitation>(acceptAsBot),
    when(events::entered, rejoin),
    when(events::leaving, goOffline),
    when(events::deleted, forgetDeleted),
    when(events::everySecond, shareVitals),
    when(events::everySecond, replaceAbsentLeader),
    when(events::hearsChat, hearsTeamChat),
    when(events::statingFacts, stateTeam),
    command("invite-to-team", inviteByCommand),
};

}  // namespace

// Holds at least the player himself while he is in the world, which lootOwnerId needs for its
// modulo.
std::vector<Player*> companionsOnMap(Player& player) {
  const Team* const team = teamOf(player);
  if (!team) return {&player};
  std::vector<Player*> players = onlineMembers(player.world, *team);
  std::erase_if(players, [&](const Player* member) { return member->map != player.map; });
  return players;
}

void shareExperience(Player& killer, uint32_t amount) {
  const std::vector<Player*> players = companionsOnMap(killer);
  const Team* const team = teamOf(killer);
  std::vector<uint64_t> weights;
  weights.reserve(players.size());
  for (const Player* player : players)
    weights.push_back(team && team->expMode == 0 ? player->character.level : 1);
  // The overload that only divides. Players, weights and shares keep the same order, so one index
  // fits all three.
  const std::vector<uint32_t> shares = shareExperience(amount, weights);
  for (size_t i = 0; i < players.size(); ++i) gainExperience(*players[i], shares[i]);
}

uint32_t lootOwnerId(Player& killer) {
  Team* const team = teamOf(killer);
  if (!team || team->itemMode == 0) return killer.id;
  const std::vector<Player*> players = companionsOnMap(killer);
  // Takes turns among those on the killer's map: at turn 4 with three of them, 4 % 3 = 1 picks the
  // second. The turn counts on even when their number changes.
  return players[team->lootTurn++ % players.size()]->id;
}

bool mayTakeLootOf(const Player& player, uint32_t ownerId) {
  // With itemMode 0 the killer is the owner, and this lets his team-mates take the loot as well.
  // The setting is read at pick-up, so changing it also affects loot dropped earlier.
  const Team* const team = teamOf(player);
  return ownerId == 0 || ownerId == player.id ||
         (team && team->itemMode == 0 && std::ranges::count(team->members, ownerId) > 0);
}

}  // namespace realm
