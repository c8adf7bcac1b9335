/*
 * Derives what a player may do in his guild, and what clients see of it, from the saved list of
 * guilds, where he is found by his name. The guild name, rank and camp in OlderPlayer are copies,
 * which updateGuildLook renews and sendOwnGuild sends. Whoever changes a guild therefore has to
 * call sendOwnGuild or refreshGuild afterwards, or onlookers go on being told the former values.
 */
#include "sandbox/realm/older/OlderGuilds.h"

#include "protocol/older/Figures.h"
#include "sandbox/realm/State.h"
#include "sandbox/realm/older/OlderLook.h"

namespace realm {
namespace {

using namespace guildFigure;

// Camps of players without a guild. Only those who are free can join one.
constexpr uint8_t kNewcomers = 0, kFree = 4;
constexpr int kFreeLevel = 30;

constexpr Saved<std::vector<OlderGuild>> kGuilds{"guilds"};

bool hasRank(const OlderPlayer& player, guildFigure::Figure least) {
  OlderGuild* const guild = guildOf(player);
  // guildOf returns only a guild that lists him, so `find` can't be null here.
  return guild && guild->find(player.name)->figure >= least;
}

}  // namespace

std::vector<OlderGuild>& guildsOf(OlderWorld& world) { return kGuilds.of(world); }

// Points into the saved vector, so don't keep it while guilds are added or removed.
OlderGuild* guildOf(const OlderPlayer& player) {
  for (OlderGuild& guild : guildsOf(player.world))
    if (guild.find(player.name)) return &guild;
  return nullptr;
}

bool leads(const OlderPlayer& player) { return hasRank(player, kDirector); }
bool isGuildMaster(const OlderPlayer& player) { return hasRank(player, kMaster); }
bool admitsMembers(const OlderPlayer& player) { return hasRank(player, kManager); }

bool hasGuildRight(const OlderPlayer& player, size_t right) {
  OlderGuild* const guild = guildOf(player);
  // `right` must be below 10, the size of the array.
  return guild && (isGuildMaster(player) || guild->find(player.name)->rights[right]);
}

GuildPerson* subordinate(OlderPlayer& player, const std::string& name) {
  OlderGuild* const guild = leads(player) ? guildOf(player) : nullptr;
  GuildPerson* const person = guild ? guild->find(name) : nullptr;
  // Strictly lower, so nobody is his own subordinate and directors can't change each other.
  return person && person->figure < guild->find(player.name)->figure ? person : nullptr;
}

// Title and rights belong to the former rank.
void setGuildRank(OlderWorld& world, GuildPerson& person, uint8_t figure, uint8_t index) {
  person.figure = figure;
  person.index = index;
  person.title.clear();
  // All ten for a master; anyone else begins without any.
  person.rights.fill(figure == kMaster);
  if (OlderPlayer* const player = world.findPlayer(person.name))
    sendGuildRights<GuildPositionChanged>(*player, person);
}

bool updateGuildLook(OlderPlayer& player) {
  OlderGuild* const guild = guildOf(player);
  player.guild = guild ? guild->name : "";
  player.guildRank = guild ? guild->find(player.name)->figure : 0;
  // Without a guild, level 29 gives camp 0 and level 30 gives camp 4.
  const uint8_t camp = guild ? guild->camp : player.level < kFreeLevel ? kNewcomers : kFree;
  return std::exchange(player.camp, camp) != camp;
}

void sendCamp(const OlderPlayer& player) {
  player.world.sendToSelfAndOnlookers(player, FigureBaseCamp{.npc = player.id, .camp = player.camp});
  player.world.sendToSelfAndOnlookers(player, FigureCurrentCamp{.npc = player.id, .camp = player.camp});
}

void sendOwnGuild(OlderPlayer& player) {
  TONG_SELF_INFO_SYNC state{};
  OlderGuild* const guild = guildOf(player);
  // Has to come before sendCamp and sendState, which read the copies that it renews.
  const bool hasNewCamp = updateGuildLook(player);
  if (guild) {
    const GuildPerson& own = *guild->find(player.name);
    state.isMember = 1;
    state.figure = own.figure;
    state.camp = guild->camp;
    state.name.set(guild->name);
    state.title.set(own.title);
    for (const GuildPerson* const master : guild->with(kMaster, kMaster)) state.master.set(master->name);
    state.money = guild->money;
    state.valueA = guild->level;
    state.nameId = guild->id();
  }
  player.send(state);
  if (hasNewCamp) sendCamp(player);  // newcomers and team members don't take it from the guild's message
  sendState(player);
}

void refreshGuild(OlderWorld& world, const OlderGuild& guild) {
  // Who was just removed from the guild isn't reached; he needs a sendOwnGuild of his own.
  for (OlderPlayer& player : world.players)
    if (std::ranges::find(guild.people, player.name, &GuildPerson::name) != guild.people.end())
      sendOwnGuild(player);
}

}  // namespace realm
