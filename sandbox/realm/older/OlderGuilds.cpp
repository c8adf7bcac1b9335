#include "sandbox/realm/older/OlderGuilds.h"

#include "sandbox/realm/State.h"
#include "sandbox/realm/older/OlderLook.h"

namespace realm {
namespace {

using namespace guildFigure;

// Camps of players without a guild. Only those who are free can join one.
constexpr uint8_t kNewcomers = 0, kFree = 4;
constexpr int kFreeLevel = 30;

constexpr Saved<std::vector<OlderGuild>> kGuilds{"guilds"};

}  // namespace

std::vector<OlderGuild>& guildsOf(OlderWorld& world) { return kGuilds.of(world); }

OlderGuild* guildOf(const OlderPlayer& player) {
  for (OlderGuild& guild : guildsOf(player.world))
    if (guild.find(player.name)) return &guild;
  return nullptr;
}

bool leads(const OlderPlayer& player) {
  OlderGuild* const guild = guildOf(player);
  return guild && guild->find(player.name)->figure >= kDirector;
}

GuildPerson* subordinate(OlderPlayer& player, const std::string& name) {
  OlderGuild* const guild = leads(player) ? guildOf(player) : nullptr;
  GuildPerson* const person = guild ? guild->find(name) : nullptr;
  return person && person->figure < guild->find(player.name)->figure ? person : nullptr;
}

bool updateGuildLook(OlderPlayer& player) {
  OlderGuild* const guild = guildOf(player);
  player.guild = guild ? guild->name : "";
  player.guildRank = guild ? guild->find(player.name)->figure : 0;
  const uint8_t camp = guild ? guild->camp : player.level < kFreeLevel ? kNewcomers : kFree;
  return std::exchange(player.camp, camp) != camp;
}

void sendOwnGuild(OlderPlayer& player) {
  TONG_SELF_INFO_SYNC state{};
  OlderGuild* const guild = guildOf(player);
  if (updateGuildLook(player)) sendFigureState(player);
  if (guild) {
    const GuildPerson& own = *guild->find(player.name);
    state.isMember = 1;
    state.figure = own.figure;
    state.camp = guild->camp;
    state.name.set(guild->name);
    state.title.set(own.title);
    state.master.set(guild->with(kMaster, kMaster).front()->name);
    state.money = guild->money;
    state.valueA = guild->level;
    state.nameId = guild->id();
  }
  player.send(state);
  sendState(player);
}

void refreshGuild(OlderWorld& world, const OlderGuild& guild) {
  for (OlderPlayer& player : world.players)
    if (std::ranges::find(guild.people, player.name, &GuildPerson::name) != guild.people.end())
      sendOwnGuild(player);
}

}  // namespace realm
