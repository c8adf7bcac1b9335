// The guilds of the older game: how they are founded, and who joins and leaves them.
#include "older/world/player/GuildRights.h"
#include "protocol/older/Figures.h"
#include "protocol/older/GuildRequests.h"
#include "protocol/older/Login.h"
#include "protocol/older/Scripts.h"
#include "sandbox/realm/CommonRules.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderFriends.h"
#include "sandbox/realm/older/OlderGuilds.h"
#include "sandbox/realm/older/OlderLook.h"
#include "sandbox/realm/older/OlderTalk.h"
#include "sandbox/realm/older/OlderText.h"

namespace realm {
namespace {

using namespace guildFigure;

// The steward's offer in kFounding spells this sum out in its text (50 vạn, that is 50 times
// 10,000), so both must change together.
constexpr int kFee = 500'000;

// The name is what ties this entry to a player, whether he is in the world or away. Rank, rights
// and index keep their defaults here: begin sets the first two for a master, add sets the index
// for a member.
GuildPerson personOf(const OlderPlayer& player) {
  return {.name = player.name,
          .level = static_cast<uint32_t>(player.level),
          .isWoman = player.sheet.isWoman != 0};
}

// Checks nothing and charges nothing. The caller makes sure that the player has no guild; found
// also tests the name and takes the fee, while the older-join command founds for free.
void begin(OlderPlayer& player, const std::string& name, uint8_t camp) {
  GuildPerson master = personOf(player);
  master.figure = kMaster;
  master.rights.fill(1);
  guildsOf(player.world).push_back({.name = name, .camp = camp, .people = {master}});
  TONG_CREATE_SYNC created{.camp = camp};
  created.name.set(name);
  player.send(created);
  sendOwnGuild(player);
  announceOlder(player.world, OlderNews::World,
                "<c=green>" + player.name + "<c> đã lập bang <c=red>" + name + "<c> (:01)");
}

void found(OlderPlayer& player, const FoundGuild& request) {
  constexpr uint8_t kNoMoney = 8, kIsMember = 11, kBadName = 3, kNameTaken = 4;
  // Converted first, because the stored guild names it is compared with are UTF-8 as well.
  const std::string name = toUtf8(std::string(rawText(request.name.bytes)));
  const auto refuse = [&player](uint8_t error) { player.send(GuildNotFounded{.error = error}); };
  if (guildOf(player)) return refuse(kIsMember);
  if (!isUsableName(name)) return refuse(kBadName);
  if (std::ranges::find(guildsOf(player.world), name, &OlderGuild::name) != guildsOf(player.world).end())
    return refuse(kNameTaken);
  // Payment is the last test, so a refusal for any other reason costs nothing, and once the money
  // is gone the founding can't fail any more.
  if (!olderBag::pay(player, kFee)) {
    refuse(kNoMoney);
    return tellOlder(player, textf("Lập bang hội cần %d lượng.", kFee));
  }
  begin(player, name, request.camp);
}

// Reaches those who are in the world; people who are away are skipped and nothing is kept for
// them.
void tellGuild(OlderWorld& world, const OlderGuild& guild, const std::string& line) {
  for (const GuildPerson& person : guild.people)
    if (OlderPlayer* const member = world.findPlayer(person.name)) tellOlder(*member, line);
}

// Tells the guild before the newcomer is on its list, so he gets just his own line at the end.
// Clients' guild windows aren't updated here: callers follow with refreshGuild or sendOwnGuild.
void add(OlderGuild& guild, OlderPlayer& player) {
  tellGuild(player.world, guild, player.name + " đã vào bang.");
  GuildPerson person = personOf(player);
  // Counted before he is added, so indices start at 0: with two plain members, the third gets 2.
  person.index = static_cast<uint8_t>(guild.count(kMember));
  guild.people.push_back(person);
  tellOlder(player, "Bạn đã vào bang " + guild.name + ".");
}

void invite(OlderPlayer& player, const InviteToGuild& request) {
  OlderPlayer* const other = player.world.findPlayer(static_cast<uint32_t>(request.player));
  if (!other) return;
  if (!admitsMembers(player)) return tellOlder(player, "Bạn không có quyền mời người vào bang.");
  if (guildOf(*other)) return tellOlder(player, other->name + " đã có bang hội.");
  if (hasBlocked(*other, player)) return tellOlder(player, refusalOfBlocked(other->name));
  // Remembered as inviter first, invited second. acceptInvitation has to ask for it in the same
  // order, or it finds nothing.
  rememberWish(Wish::GuildMember, player, *other);
  tellOlder(player, "Đã mời " + other->name + " vào bang.");
  // Without a session there is no client that could answer, so such a character goes straight on
  // to joining.
  if (other->session) return other->send(GuildInvitation{.npc = player.id}, player.name);
  add(*guildOf(player), *other);  // bots accept
  sendOwnGuild(*other);
  sendOwnGuild(player);
}

// The roles are turned round compared with invite: here the player is the invited one and
// reply.player names the inviter.
void acceptInvitation(OlderPlayer& player, const AnswerGuildInvitation& reply) {
  OlderPlayer* const inviter = player.world.findPlayer(static_cast<uint32_t>(reply.player));
  // The wish is taken before the answer is looked at, so a refusal goes through it, too. The
  // inviter's right is tested again, since he may have lost it after inviting; it also vouches for
  // the guild dereferenced below. A late refusal ends silently, as the player wants nothing.
  if (!inviter || !takeWish(Wish::GuildMember, *inviter, player) || !admitsMembers(*inviter)) {
    if (reply.accepts) tellOlder(player, "Lời mời vào bang đã hết hạn.");
    return;
  }
  if (!reply.accepts) return tellOlder(*inviter, player.name + " từ chối lời mời vào bang.");
  // He may have founded or joined another guild between the invitation and his answer.
  if (guildOf(player)) return tellOlder(player, "Bạn đã có bang hội.");
  OlderGuild& guild = *guildOf(*inviter);
  add(guild, player);
  refreshGuild(player.world, guild);
}

// The counterpart of invite, started by the one who wants to join. The wish runs from applicant to
// leader, and a leader without a client accepts at once.
void apply(OlderPlayer& player, const JoinGuild& request) {
  OlderPlayer* const leader = player.world.findPlayer(static_cast<uint32_t>(request.player));
  if (!leader) return;
  if (guildOf(player)) return tellOlder(player, "Bạn đã có bang hội.");
  if (!admitsMembers(*leader)) return tellOlder(player, leader->name + " không thể nhận người vào bang.");
  if (hasBlocked(*leader, player)) return tellOlder(player, refusalOfBlocked(leader->name));
  rememberWish(Wish::JoinGuild, player, *leader);
  // The four zero bytes need the count constructor: a literal made of zeros would end at its first
  // character and add nothing to the name.
  if (leader->session)
    return leader->send(GuildApplication{.npc = player.id}, player.name + std::string(4, '\0'));
  add(*guildOf(*leader), player);
  sendOwnGuild(player);
}

// Here the player is the leader and reply.player the applicant, hence takeWish with the other one
// first. As with invitations, right and membership are tested again because time has passed since
// the application.
void acceptApplicant(OlderPlayer& player, const AnswerApplicant& reply) {
  OlderPlayer* const other = player.world.findPlayer(static_cast<uint32_t>(reply.player));
  if (!other || !takeWish(Wish::JoinGuild, *other, player) || !admitsMembers(player)) {
    if (reply.accepts) tellOlder(player, "Lời xin vào bang đã hết hạn.");
    return;
  }
  if (!reply.accepts) return tellOlder(*other, player.name + " từ chối lời xin vào bang.");
  if (guildOf(*other)) return tellOlder(player, other->name + " đã có bang hội.");
  add(*guildOf(player), *other);
  refreshGuild(player.world, *guildOf(player));
}

// Who is away is told at his next entry.
constexpr Saved<std::string> kNewsOfGuild{"news-of-guild"};
// There is room for one piece of news: a second one before his next entry replaces the first. A
// name that is neither in the world nor among the accounts is passed over.
void tellFormerMember(OlderWorld& world, const std::string& name, const std::string& news) {
  if (OlderPlayer* const player = world.findPlayer(name))
    tellOlder(*player, news);
  else if (Character* const character = world.accounts.findCharacter(name))
    kNewsOfGuild.of(*character) = news;
}
void tellNews(OlderPlayer& player) {
  // Reading and clearing are one step, so the news is told once and not again at each entry.
  if (const std::string news = std::exchange(kNewsOfGuild.of(player), {}); !news.empty())
    tellOlder(player, news);
}

// The name must not refer to a string inside guild.people: the erasure destroys or moves those,
// and the name is needed three more times after it. The removed player is updated separately,
// since the guild handed to refreshGuild no longer lists him, and for the same reason he doesn't
// get the closing line.
void removePerson(OlderWorld& world, OlderGuild& guild, const std::string& name, const char* how) {
  std::erase_if(guild.people, [&name](const GuildPerson& person) { return person.name == name; });
  if (OlderPlayer* const player = world.findPlayer(name)) sendOwnGuild(*player);
  refreshGuild(world, guild);
  tellGuild(world, guild, name + how);
}

// The name must belong to an existing guild, as the result of the search is used unchecked.
void dissolve(OlderWorld& world, const std::string& name) {
  const auto found = std::ranges::find(guildsOf(world), name, &OlderGuild::name);
  // A copy, because the people and the name are needed after the erasure. Callers pass the guild's
  // own name by reference, so the parameter must not be read from there on either.
  const OlderGuild gone = *found;
  guildsOf(world).erase(found);
  for (const GuildPerson& person : gone.people)
    tellFormerMember(world, person.name, "Bang " + gone.name + " đã giải tán.");
  refreshGuild(world, gone);
}

// Not one of the realm's own characters.
bool isPlayed(OlderWorld& world, const GuildPerson& person) {
  // In the world, a session decides; for someone away, a character in the accounts does. The
  // people of the sample guild who have neither don't count as played.
  const OlderPlayer* const player = world.findPlayer(person.name);
  return player ? player->session != nullptr : world.accounts.findCharacter(person.name) != nullptr;
}

// The guild of a deleted master goes to the highest of its other people who are played, or ends.
void forgetDeleted(OlderWorld& world, const std::string& name) {
  for (OlderGuild& guild : guildsOf(world)) {
    const GuildPerson* const person = guild.find(name);
    if (!person) continue;
    // Read now, since the erasure in the next line leaves the pointer without its person.
    const bool wasMaster = person->figure == kMaster;
    std::erase_if(guild.people, [&name](const GuildPerson& other) { return other.name == name; });
    if (wasMaster) {
      // Collected after the erasure, because these pointers lead into guild.people. The search
      // takes the first one played, so the choice of the highest rests on the order in which with
      // returns them.
      const std::vector<GuildPerson*> others = guild.with(kMember, kDirector);
      const auto heir =
          std::ranges::find_if(others, [&](const GuildPerson* other) { return isPlayed(world, *other); });
      // Must leave the loop at once: dissolve erases from the very list that is being walked, and
      // this guild is gone afterwards.
      if (heir == others.end()) return dissolve(world, guild.name);
      setGuildRank(world, **heir, kMaster, 0);
      tellGuild(world, guild, (*heir)->name + " nay là Bang chủ.");
    }
    // Ends at the first guild that lists him, as a player belongs to one at most.
    return refreshGuild(world, guild);
  }
}

void kick(OlderPlayer& player, const KickFromGuild& request) {
  // A copy of its own, which stays valid while removePerson erases the person.
  const std::string name = request.name.text();
  if (!subordinate(player, name) || !hasGuildRight(player, GuildRight::kKick))
    return tellOlder(player, "Bạn không có quyền khai trừ người này.");
  // Also reaches someone who is away, as news for his next entry. The line to the rest of the
  // guild comes from removePerson.
  tellFormerMember(player.world, name,
                   player.name + " đã khai trừ bạn khỏi bang " + guildOf(player)->name + ".");
  removePerson(player.world, *guildOf(player), name, " đã bị khai trừ khỏi bang.");
}

// Requires a guild and must not be reached by its master, who would leave it without one; both
// callers test this first. The guild itself stays, so the reference is good to the end.
void resign(OlderPlayer& player) {
  OlderGuild& guild = *guildOf(player);
  tellOlder(player, "Bạn đã rời bang " + guild.name + ".");
  removePerson(player.world, guild, player.name, " đã rời bang.");
}

void leave(OlderPlayer& player, const LeaveGuild&) {
  if (guildOf(player) && !leads(player)) resign(player);
}

// ---- With the steward: what the guild's window has no key for

// The first answer appears where the player has just pressed, so it must be the harmless one.
void askToLeave(OlderPlayer& player) {
  // Everything is tested again when the answer comes: while the question was open, he may have
  // been expelled or made master.
  const auto leaves = [](OlderPlayer& member) {
    if (!guildOf(member)) return tellOlder(member, "Bạn không còn ở trong bang hội.");
    if (isGuildMaster(member)) return tellOlder(member, "Bang chủ chỉ có thể giải tán bang.");
    resign(member);
  };
  askOlder(player, "Rời bang " + guildOf(player)->name + " thật sao?", {{"Thôi", {}}, {"Rời bang", leaves}});
}

void askToDissolve(OlderPlayer& player) {
  const auto dissolves = [](OlderPlayer& master) {
    // He may have handed the guild over while the question was open.
    if (!isGuildMaster(master)) return tellOlder(master, "Bạn không còn là Bang chủ.");
    dissolve(master.world, guildOf(master)->name);
  };
  askOlder(player, "Giải tán bang " + guildOf(player)->name + " thật sao? Ngân quỹ cũng mất.",
           {{"Thôi", {}}, {"Giải tán", dissolves}});
}

void addSampleGuild(OlderWorld& world) {
  // Guilds that already exist, such as ones players have founded, keep the sample from being added
  // again.
  if (!guildsOf(world).empty()) return;
  OlderGuild guild{
      .name = "Thanh Long", .announcement = "Chào mừng các huynh đệ!", .level = 3, .money = 800'000};
  guild.people.push_back({.name = "LýMinh", .figure = kMaster, .level = 90});
  guild.people.push_back({.name = "TrầnVũ", .figure = kDirector, .level = 80});
  guild.people.push_back({.name = "HắcPhong", .figure = kManager, .level = 67});
  // The last two have no figure and so keep the default rank. Their indices 0 and 1 follow the
  // count that add uses.
  guild.people.push_back({.name = "BạchLiên", .level = 58, .isWoman = true});
  guild.people.push_back({.name = "LãngTử", .index = 1, .level = 32});
  guildsOf(world).push_back(guild);
}

// Whoever enters at once sees it, too.
void showGuilds(OlderWorld& world) {
  for (OlderPlayer& bot : world.players) updateGuildLook(bot);
}

// Choosing this merely makes the client open its form. The fee and all tests come in found, when
// the filled-in form arrives.
const OlderOffer kFounding{
    olderTemplate::kGuildSteward, "Lập bang hội (50 vạn lượng)",
    [](OlderPlayer& player) { player.send(PLAYER_SCRIPTACTION_SYNC{.kind = ScriptActionKind::kFoundGuild}); },
    [](OlderPlayer& player) { return !guildOf(player); }};

// The conditions of the three offers exclude one another: without a guild he can found one, as its
// master dissolve it, as anyone else leave it.
const OlderOffer kResigning{olderTemplate::kGuildSteward, "Rời bang hội", askToLeave,
                            [](OlderPlayer& player) { return guildOf(player) && !isGuildMaster(player); }},
    kDissolving{olderTemplate::kGuildSteward, "Giải tán bang hội", askToDissolve, isGuildMaster};

const Service kGuildService{
    when(events::older::started, addSampleGuild, start::Services),
    when(events::older::started, showGuilds),
    when(
        events::older::entered, [](OlderPlayer& player) { updateGuildLook(player); }, olderEntry::Map),
    when(events::older::entered, sendOwnGuild),
    when(events::older::entered, tellNews),
    when(events::older::deleted, forgetDeleted),
    when(events::older::everySecond,
         [](OlderPlayer& player) {  // a level may end the time as a newcomer
           // Runs each second for each player, so the camp is sent only when the update reports a
           // change.
           if (updateGuildLook(player)) sendCamp(player);
         }),
    command("older-join",  // NAME LEADER
            [](Arguments& words) {
              // Declarators are initialized from left to right, so the first word is the player
              // and the second the leader. Swapping them would swap the command's arguments.
              OlderPlayer &player = words.olderPlayer(), &leader = words.olderPlayer();
              constexpr uint8_t kJustice = 1;
              if (!guildOf(leader)) begin(leader, "Bang " + leader.name, kJustice);
              // Comes after the leader's guild is there: if both names are the same, begin has
              // just given him one, and the command fails here instead of adding him twice.
              if (guildOf(player)) throw std::runtime_error(player.name + " has a guild");
              add(*guildOf(leader), player);
              refreshGuild(player.world, *guildOf(leader));
            }),
    on<FoundGuild>(Stage::OlderPlaying, "older-guild-found", found),
    on<InviteToGuild>(Stage::OlderPlaying, "older-guild-invite", invite),
    on<AnswerGuildInvitation>(Stage::OlderPlaying, "older-guild-accept-invitation", acceptInvitation),
    on<JoinGuild>(Stage::OlderPlaying, "older-guild-apply", apply),
    on<AnswerApplicant>(Stage::OlderPlaying, "older-guild-accept", acceptApplicant),
    on<KickFromGuild>(Stage::OlderPlaying, "older-guild-kick", kick),
    on<LeaveGuild>(Stage::OlderPlaying, "older-guild-leave", leave),
};

}  // namespace
}  // namespace realm
