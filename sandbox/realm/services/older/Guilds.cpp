// The guilds of the older game: ranks, titles, rights, the fund and the announcement.
#include "protocol/older/Guilds.h"
#include "core/files/Paths.h"
#include "core/text/Translate.h"
#include "protocol/older/GuildRequests.h"
#include "protocol/older/Login.h"
#include "protocol/older/Scripts.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderLook.h"
#include "sandbox/realm/older/OlderTalk.h"

namespace realm {
namespace {

enum Figure : uint8_t { kMember, kManager, kDirector, kMaster };
constexpr size_t kPage = 20, kGuildsOnPage = 10;
constexpr int kFee = 500'000;

// Camps of players without a guild. Only those who are free can join one.
constexpr uint8_t kNewcomers = 0, kFree = 4;
constexpr int kFreeLevel = 30;

struct GuildPerson {
  std::string name, title;
  uint8_t figure = kMember, index = 0;
  std::array<uint8_t, 10> rights{};
  uint32_t level = 1, points = 0;
  bool isWoman = false;
  auto fields() { return std::tie(name, title, figure, index, rights, level, points, isWoman); }
};

struct OlderGuild {
  std::string name, announcement;
  uint8_t camp = 1;
  uint16_t level = 1;
  int32_t money = 0;
  std::vector<GuildPerson> people;
  auto fields() { return std::tie(name, announcement, camp, level, money, people); }

  uint32_t id() const { return g_FileName2Id(name.c_str()); }
  GuildPerson* find(std::string_view person) {
    const auto found = std::ranges::find(people, person, &GuildPerson::name);
    return found == people.end() ? nullptr : &*found;
  }
  std::vector<GuildPerson*> with(int first, int last) {  // by figure, the highest first
    std::vector<GuildPerson*> found;
    for (int figure = last; figure >= first; --figure)
      for (GuildPerson& person : people)
        if (person.figure == figure) found.push_back(&person);
    return found;
  }
  size_t count(Figure figure) const {
    return static_cast<size_t>(std::ranges::count(people, figure, &GuildPerson::figure));
  }
};

constexpr Saved<std::vector<OlderGuild>> kGuilds{"guilds"};

std::vector<OlderGuild>& guildsOf(OlderWorld& world) { return kGuilds.of(world); }

OlderGuild* guildOf(const OlderPlayer& player) {
  for (OlderGuild& guild : guildsOf(player.world))
    if (guild.find(player.name)) return &guild;
  return nullptr;
}

template <class T>
std::span<T> page(std::vector<T>& all, int from, size_t most) {
  const size_t first = std::min(all.size(), static_cast<size_t>(std::max(0, from)));
  return std::span(all).subspan(first, std::min(most, all.size() - first));
}

// ---- What the client hears

// What others see of it. True if the camp has changed.
bool updateLook(OlderPlayer& player) {
  OlderGuild* const guild = guildOf(player);
  player.guild = guild ? guild->name : "";
  player.guildRank = guild ? guild->find(player.name)->figure : 0;
  const uint8_t camp = guild ? guild->camp : player.level < kFreeLevel ? kNewcomers : kFree;
  return std::exchange(player.camp, camp) != camp;
}

void sendOwn(OlderPlayer& player) {
  TONG_SELF_INFO_SYNC state{};
  OlderGuild* const guild = guildOf(player);
  if (updateLook(player)) sendFigureState(player);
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

void refresh(OlderWorld& world, const OlderGuild& guild) {  // for all members in the game
  for (OlderPlayer& player : world.players)
    if (std::ranges::find(guild.people, player.name, &GuildPerson::name) != guild.people.end())
      sendOwn(player);
}

GuildMember entryOf(const GuildPerson& person) {
  GuildMember entry{.figure = person.figure, .index = person.index};
  entry.name.set(person.name);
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
  info.announcement.set(guild.announcement);
  size_t next = 0;
  for (const GuildPerson* leader : guild.with(kDirector, kMaster))
    if (next < std::size(info.leaders)) info.leaders[next++] = entryOf(*leader);
  player.send(info);
}

template <class Entry>
std::string bytesOf(const std::vector<Entry>& entries) {
  return {reinterpret_cast<const char*>(entries.data()), entries.size() * sizeof(Entry)};
}

void sendManagers(OlderPlayer& player, OlderGuild& guild) {
  std::vector<GuildMember> entries;
  for (const GuildPerson* person : guild.with(kManager, kManager)) entries.push_back(entryOf(*person));
  GuildMembersAdded list{};
  list.count = static_cast<uint8_t>(entries.size());
  list.name.set(guild.name);
  player.send(list, bytesOf(entries));
}

#pragma pack(push, 1)
struct PlainMember {
  FixedText<64> name;
  uint8_t unused, index;
  uint8_t unused2[4];
};
#pragma pack(pop)

void sendMembers(OlderPlayer& player, OlderGuild& guild, int from) {
  std::vector<PlainMember> entries;
  auto members = guild.with(kMember, kMember);
  for (const GuildPerson* person : page(members, from, kPage)) {
    PlainMember& entry = entries.emplace_back();
    entry.name.set(person->name);
    entry.index = person->index;
  }
  GuildMembersRemoved list{};
  list.count = static_cast<uint8_t>(entries.size());
  list.title.set("Bang chúng");
  list.name.set(guild.name);
  player.send(list, bytesOf(entries));
}

void sendValues(OlderPlayer& player, OlderGuild& guild, int from, int kind) {
  constexpr int kPoints = 0, kOnline = 2;
  auto people = guild.with(kMember, kMaster);
  std::vector<GuildMemberValue> entries;
  for (const GuildPerson* person : page(people, from, kPage)) {
    GuildMemberValue& entry = entries.emplace_back();
    entry.value1 = person->figure;
    entry.value2 = person->index;
    entry.name.set(person->name);
    entry.value3 = kind == kOnline   ? player.world.findPlayer(person->name) != nullptr
                   : kind == kPoints ? person->points
                                     : person->level;
  }
  player.send(GuildMemberValues{.value = static_cast<uint8_t>(from > 0),
                                .count = static_cast<uint8_t>(entries.size()),
                                .listKind = static_cast<uint8_t>(kind)},
              bytesOf(entries));
}

void sendGuilds(OlderPlayer& player, int from) {
  std::string names;
  uint8_t count = 0;
  for (const OlderGuild& guild : page(guildsOf(player.world), from, kGuildsOnPage)) {
    names += guild.name + std::string(70 - std::min<size_t>(guild.name.size(), 70), '\0');
    ++count;
  }
  player.send(GuildSystemList{.count = count}, names);
}

template <class Record>
void sendRights(OlderPlayer& player, const GuildPerson& person) {
  Record rights{};
  rights.name.set(person.name);
  std::ranges::copy(person.rights, rights.rights);
  player.send(rights);
}

void answer(OlderPlayer& player, const AskGuild& question, const Message& message) {
  enum What { kManagers = 3, kMembers = 4, kInfo = 6, kGuildList = 7, kValues = 8, kRights = 9 };
  const uint32_t id = static_cast<uint32_t>(question.values[0]);
  if (question.what == kGuildList) return sendGuilds(player, question.values[1]);
  OlderGuild* guild = guildOf(player);
  for (OlderGuild& other : guildsOf(player.world))
    if (id != 0 && other.id() == id) guild = &other;
  if (!guild) return;
  if (question.what == kInfo) sendInfo(player, *guild);
  if (question.what == kManagers) sendManagers(player, *guild);
  if (question.what == kMembers) sendMembers(player, *guild, question.values[1]);
  if (question.what == kValues) sendValues(player, *guild, question.values[1], question.values[3]);
  if (question.what == kRights)
    if (const GuildPerson* const person = guild->find(message.text(sizeof question)))
      sendRights<GuildPositionShown>(player, *person);
}

// ---- What its members do

GuildPerson personOf(const OlderPlayer& player) {
  return {.name = player.name,
          .level = static_cast<uint32_t>(player.level),
          .isWoman = player.sheet.isWoman != 0};
}

void found(OlderPlayer& player, const FoundGuild& request) {
  constexpr uint8_t kNoMoney = 8, kIsMember = 11, kNameTaken = 4;
  const std::string name = convertText(std::string(rawText(request.name.bytes)), "TCVN", "utf-8");
  const auto refuse = [&player](uint8_t error) { player.send(GuildNotFounded{.error = error}); };
  if (guildOf(player)) return refuse(kIsMember);
  if (name.empty() ||
      std::ranges::find(guildsOf(player.world), name, &OlderGuild::name) != guildsOf(player.world).end())
    return refuse(kNameTaken);
  if (!olderBag::pay(player, kFee)) return refuse(kNoMoney);
  GuildPerson master = personOf(player);
  master.figure = kMaster;
  master.rights.fill(1);
  guildsOf(player.world).push_back({.name = name, .camp = request.camp, .people = {master}});
  TONG_CREATE_SYNC created{.camp = request.camp};
  created.name.set(name);
  player.send(created);
  sendOwn(player);
  announceOlder(player.world, OlderNews::World,
                "<c=green>" + player.name + "<c> đã lập bang <c=red>" + name + "<c> (:01)");
}

bool leads(OlderPlayer& player) {
  OlderGuild* const guild = guildOf(player);
  return guild && guild->find(player.name)->figure >= kDirector;
}

void add(OlderGuild& guild, const OlderPlayer& player) {
  GuildPerson person = personOf(player);
  person.index = static_cast<uint8_t>(guild.count(kMember));
  guild.people.push_back(person);
}

void invite(OlderPlayer& player, const InviteToGuild& request) {
  OlderPlayer* const other = player.world.findPlayer(static_cast<uint32_t>(request.player));
  if (!other || guildOf(*other) || !leads(player)) return;
  if (other->session) return other->send(GuildInvitation{.npc = player.id}, player.name);
  add(*guildOf(player), *other);  // bots accept
  sendOwn(*other);
  sendOwn(player);
}

void acceptInvitation(OlderPlayer& player, const AnswerGuildInvitation& reply) {
  OlderPlayer* const inviter = player.world.findPlayer(static_cast<uint32_t>(reply.player));
  if (!reply.accepts || !inviter || guildOf(player) || !leads(*inviter)) return;
  OlderGuild& guild = *guildOf(*inviter);
  add(guild, player);
  refresh(player.world, guild);
}

void apply(OlderPlayer& player, const JoinGuild& request) {
  OlderPlayer* const leader = player.world.findPlayer(static_cast<uint32_t>(request.player));
  if (!leader || guildOf(player) || !leads(*leader)) return;
  if (leader->session)
    return leader->send(GuildApplication{.npc = player.id}, player.name + std::string(4, '\0'));
  add(*guildOf(*leader), player);
  sendOwn(player);
}

void acceptApplicant(OlderPlayer& player, const AnswerApplicant& reply) {
  OlderPlayer* const other = player.world.findPlayer(static_cast<uint32_t>(reply.player));
  if (!reply.accepts || !other || guildOf(*other) || !leads(player)) return;
  add(*guildOf(player), *other);
  refresh(player.world, *guildOf(player));
}

// The member whom a leader of the guild names, if he ranks below him.
GuildPerson* subordinate(OlderPlayer& player, const std::string& name) {
  OlderGuild* const guild = leads(player) ? guildOf(player) : nullptr;
  GuildPerson* const person = guild ? guild->find(name) : nullptr;
  return person && person->figure < guild->find(player.name)->figure ? person : nullptr;
}

void removePerson(OlderWorld& world, OlderGuild& guild, const std::string& name) {
  std::erase_if(guild.people, [&name](const GuildPerson& person) { return person.name == name; });
  if (OlderPlayer* const player = world.findPlayer(name)) sendOwn(*player);
  refresh(world, guild);
}

void kick(OlderPlayer& player, const KickFromGuild& request) {
  if (subordinate(player, request.name.text()))
    removePerson(player.world, *guildOf(player), request.name.text());
}

void leave(OlderPlayer& player, const LeaveGuild&) {
  if (guildOf(player) && !leads(player)) removePerson(player.world, *guildOf(player), player.name);
}

void changeRank(OlderPlayer& player, const ChangeGuildRank& request) {
  GuildPerson* const person = subordinate(player, request.name.text());
  if (!person || request.newFigure >= guildOf(player)->find(player.name)->figure) return;
  person->figure = request.newFigure;
  person->index = request.newIndex;
  refresh(player.world, *guildOf(player));
}

void handOver(OlderPlayer& player, const HandOverGuild& request) {
  GuildPerson* const heir = subordinate(player, request.name.text());
  if (!heir || guildOf(player)->find(player.name)->figure != kMaster) return;
  GuildPerson& master = *guildOf(player)->find(player.name);
  std::swap(master.figure, heir->figure);
  std::swap(master.index, heir->index);
  std::swap(master.rights, heir->rights);
  refresh(player.world, *guildOf(player));
}

void changeTitle(OlderPlayer& player, const ChangeGuildTitle& request) {
  if (!leads(player)) return;
  OlderGuild& guild = *guildOf(player);
  std::string title = convertText(request.title.text(), "TCVN", "utf-8");
  if (title.ends_with(' ')) title.pop_back();  // the client adds one
  if (request.what == ChangeGuildTitle::kCamp) guild.camp = static_cast<uint8_t>(request.value);
  for (GuildPerson& person : guild.people) {
    const bool isMeant = request.what == ChangeGuildTitle::kMember
                             ? person.figure == kMember && person.isWoman == (request.value != 0)
                             : person.name == request.name.text();
    if (isMeant) person.title = title;
  }
  refresh(player.world, guild);
}

void moveMoney(OlderPlayer& player, int32_t intoFund) {
  OlderGuild* const guild = guildOf(player);
  if (!guild || player.sheet.money < intoFund || guild->money < -intoFund) return;
  player.sheet.money -= intoFund;
  guild->money += intoFund;
  olderBag::sendMoney(player);
  refresh(player.world, *guild);
}
int32_t amountOf(uint32_t amount) { return static_cast<int32_t>(std::min<uint32_t>(amount, 2'000'000'000)); }

void payIn(OlderPlayer& player, const PayIntoGuild& request) { moveMoney(player, amountOf(request.amount)); }
void takeOut(OlderPlayer& player, const TakeFromGuild& request) {
  if (leads(player)) moveMoney(player, -amountOf(request.amount));
}

void announce(OlderPlayer& player, const ChangeAnnouncement& request) {
  if (!leads(player)) return;
  guildOf(player)->announcement = request.text.text();
  for (OlderPlayer& other : player.world.players)
    if (guildOf(other) == guildOf(player)) other.send(GuildAnnouncement{.text = request.text});
}

void changeRights(OlderPlayer& player, const ChangeGuildRights& request) {
  GuildPerson* const person = subordinate(player, request.name.text());
  if (!person) return;
  std::ranges::copy(request.rights, person->rights.begin());
  sendRights<GuildPositionChanged>(player, *person);
  if (OlderPlayer* const other = player.world.findPlayer(person->name))
    sendRights<GuildPositionChanged>(*other, *person);
}

void addSampleGuild(OlderWorld& world) {
  if (!guildsOf(world).empty()) return;
  OlderGuild guild{
      .name = "Thanh Long", .announcement = "Chào mừng các huynh đệ!", .level = 3, .money = 800'000};
  guild.people.push_back({.name = "LýMinh", .figure = kMaster, .level = 90});
  guild.people.push_back({.name = "TrầnVũ", .figure = kDirector, .level = 80});
  guild.people.push_back({.name = "HắcPhong", .figure = kManager, .level = 67});
  guild.people.push_back({.name = "BạchLiên", .level = 58, .isWoman = true});
  guild.people.push_back({.name = "LãngTử", .index = 1, .level = 32});
  guildsOf(world).push_back(guild);
}

const OlderOffer kFounding{
    olderTemplate::kGuildSteward, "Lập bang hội",
    [](OlderPlayer& player) { player.send(PLAYER_SCRIPTACTION_SYNC{.kind = ScriptActionKind::kFoundGuild}); },
    [](OlderPlayer& player) { return !guildOf(player); }};

const Service kGuildService{
    when(events::older::started, addSampleGuild, start::Services),
    when(
        events::older::entered, [](OlderPlayer& player) { updateLook(player); }, olderEntry::Map),
    when(events::older::entered, sendOwn),
    when(events::older::everySecond,
         [](OlderPlayer& player) {
           if (updateLook(player)) sendFigureState(player);
         }),
    command("older-join",  // NAME LEADER
            [](Arguments& words) {
              OlderPlayer &player = words.olderPlayer(), &leader = words.olderPlayer();
              add(*guildOf(leader), player);
              refresh(player.world, *guildOf(leader));
            }),
    on<AskGuild>(Stage::OlderPlaying, "older-guild-info", answer),
    on<FoundGuild>(Stage::OlderPlaying, "older-guild-found", found),
    on<InviteToGuild>(Stage::OlderPlaying, "older-guild-invite", invite),
    on<AnswerGuildInvitation>(Stage::OlderPlaying, "older-guild-accept-invitation", acceptInvitation),
    on<JoinGuild>(Stage::OlderPlaying, "older-guild-apply", apply),
    on<AnswerApplicant>(Stage::OlderPlaying, "older-guild-accept", acceptApplicant),
    on<KickFromGuild>(Stage::OlderPlaying, "older-guild-kick", kick),
    on<LeaveGuild>(Stage::OlderPlaying, "older-guild-leave", leave),
    on<ChangeGuildRank>(Stage::OlderPlaying, "older-guild-rank", changeRank),
    on<HandOverGuild>(Stage::OlderPlaying, "older-guild-hand-over", handOver),
    on<ChangeGuildTitle>(Stage::OlderPlaying, "older-guild-title", changeTitle),
    on<PayIntoGuild>(Stage::OlderPlaying, "older-guild-pay", payIn),
    on<TakeFromGuild>(Stage::OlderPlaying, "older-guild-take", takeOut),
    on<ChangeAnnouncement>(Stage::OlderPlaying, "older-guild-announce", announce),
    on<ChangeGuildRights>(Stage::OlderPlaying, "older-guild-rights", changeRights),
};

}  // namespace
}  // namespace realm
