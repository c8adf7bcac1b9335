// What the client asks about guilds of the older game: their people, their values and the list of all.
#include "older/world/player/GuildRequests.h"
#include "protocol/older/GuildRequests.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderGuilds.h"

namespace realm {
namespace {

using namespace guildFigure;
using Ask = request::AskGuild;

// The client asks for long lists in pieces and names the position to begin at. These are the most
// entries in one answer, for people and for guilds.
constexpr size_t kPage = 20, kGuildsOnPage = 10;

// Cuts one piece out of a list. The start comes from the client, so a negative one counts as 0 and
// one past the end gives an empty piece. Of 45 people, a page from 40 holds the last 5. The span
// points into the vector, which must outlive it.
template <class T>
std::span<T> page(std::vector<T>& all, int from, size_t most) {
  const size_t first = std::min(all.size(), static_cast<size_t>(std::max(0, from)));
  return std::span(all).subspan(first, std::min(most, all.size() - first));
}

GuildMember entryOf(const GuildPerson& person) {
  GuildMember entry{.figure = person.figure, .index = person.index};
  entry.name.set(person.name);
  // The figure is the index, so the titles must stand in the order of its values, 0 to 3. A title
  // of his own replaces them.
  constexpr const char* kTitles[] = {"Bang chúng", "Đội trưởng", "Trưởng lão", "Bang chủ"};
  entry.title.set(person.title.empty() ? kTitles[person.figure] : person.title);
  return entry;
}

void sendInfo(OlderPlayer& player, OlderGuild& guild) {
  GuildInfoReceived info{};
  info.money = static_cast<uint32_t>(guild.money);
  info.camp = guild.camp;
  info.level = guild.level;
  info.directors = static_cast<uint8_t>(guild.count(kDirector));
  info.managers = static_cast<uint8_t>(guild.count(kManager));
  info.members = static_cast<uint32_t>(guild.count(kMember));
  info.name.set(guild.name);
  // Only the guild's own people get the announcement; for others it stays empty, as info began
  // zeroed.
  if (guild.find(player.name)) info.announcement.set(guild.announcement);
  size_t next = 0;
  for (const GuildPerson* leader : guild.with(kDirector, kMaster))
    if (next < std::size(info.leaders)) info.leaders[next++] = entryOf(*leader);
  player.send(info);
}

template <class Entry>
std::string bytesOf(const std::vector<Entry>& entries) {
  // The records are copied byte for byte, so Entry must be a plain record without pointers or
  // strings.
  return {reinterpret_cast<const char*>(entries.data()), entries.size() * sizeof(Entry)};
}

void sendManagers(OlderPlayer& player, OlderGuild& guild) {
  std::vector<GuildMember> entries;
  for (const GuildPerson* person : guild.with(kManager, kManager)) entries.push_back(entryOf(*person));
  GuildManagersPage list{};
  list.count = static_cast<uint8_t>(entries.size());
  list.name.set(guild.name);
  player.send(list, bytesOf(entries));
}

void sendMembers(OlderPlayer& player, OlderGuild& guild, int from) {
  std::vector<PlainMember> entries;
  // The vector needs a name of its own, because page returns a view into it.
  auto members = guild.with(kMember, kMember);
  for (const GuildPerson* person : page(members, from, kPage)) {
    PlainMember& entry = entries.emplace_back();
    entry.name.set(person->name);
    entry.index = person->index;
  }
  GuildMembersPage list{};
  list.count = static_cast<uint8_t>(entries.size());
  list.title.set("Bang chúng");
  list.name.set(guild.name);
  player.send(list, bytesOf(entries));
}

uint32_t levelOf(OlderWorld& world, const GuildPerson& person) {
  // The level of someone in the game is the freshest, then that of his saved character. The
  // guild's own number serves only people who have no character.
  if (const OlderPlayer* const player = world.findPlayer(person.name))
    return static_cast<uint32_t>(player->level);
  const Character* const character = world.accounts.findCharacter(person.name);
  return character ? character->level : person.level;
}

void sendValues(OlderPlayer& player, OlderGuild& guild, int from, int kind) {
  const auto valueOf = [&](const GuildPerson* person) -> uint32_t {
    // Being in the game counts as 1 and being away as 0, so those present come first.
    if (kind == Ask::ByOnline) return player.world.findPlayer(person->name) != nullptr;
    return kind == Ask::ByPoints ? person->points : levelOf(player.world, *person);
  };
  auto people = guild.with(kMember, kMaster);
  // Each page is cut from a newly sorted list, so equal values must keep the guild's order.
  // Otherwise people could show up on two pages or on none, above all by presence, where nearly
  // all values are equal.
  std::ranges::stable_sort(people, std::greater<>(), valueOf);
  std::vector<GuildMemberValue> entries;
  for (const GuildPerson* person : page(people, from, kPage)) {
    GuildMemberValue& entry = entries.emplace_back();
    entry.value1 = person->figure;
    entry.value2 = person->index;
    entry.name.set(person->name);
    entry.value3 = valueOf(person);
  }
  // The first value is 0 for the page that begins the list and 1 for a later one.
  player.send(GuildMemberValues{.value = static_cast<uint8_t>(from > 0),
                                .count = static_cast<uint8_t>(entries.size()),
                                .listKind = static_cast<uint8_t>(kind)},
              bytesOf(entries));
}

void sendGuilds(OlderPlayer& player, int from) {
  std::string names;
  uint8_t count = 0;
  for (const OlderGuild& guild : page(guildsOf(player.world), from, kGuildsOnPage)) {
    // Each name is filled up with zeros to a field of 70 bytes: one of 12 bytes gets 58. The min
    // keeps the unsigned subtraction from wrapping for a longer name.
    names += guild.name + std::string(70 - std::min<size_t>(guild.name.size(), 70), '\0');
    ++count;
  }
  player.send(GuildSystemList{.count = count}, names);
}

void answer(OlderPlayer& player, const AskGuild& question, const Message& message) {
  const uint32_t id = static_cast<uint32_t>(question.values[0]);
  // The list of all guilds is answered before a guild is looked up, so players without one can
  // read it too.
  if (question.what == Ask::Guilds) return sendGuilds(player, question.values[1]);
  OlderGuild* guild = guildOf(player);
  for (OlderGuild& other : guildsOf(player.world))
    if (id != 0 && other.id() == id) guild = &other;
  if (!guild) return;
  if (question.what == Ask::Facts) sendInfo(player, *guild);
  if (question.what == Ask::Managers) sendManagers(player, *guild);
  if (question.what == Ask::Members) sendMembers(player, *guild, question.values[1]);
  if (question.what == Ask::SortedMembers) sendValues(player, *guild, question.values[1], question.values[3]);
  if (question.what == Ask::Rights)
    if (const GuildPerson* const person = guild->find(message.text(sizeof question)))
      sendGuildRights<GuildPositionShown>(player, *person);
}

const Service kGuildListService{
    on<AskGuild>(Stage::OlderPlaying, "older-guild-info", answer),
};

}  // namespace
}  // namespace realm
