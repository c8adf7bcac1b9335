// Who defeats his countrymen becomes an outlaw. With the habit "full-people", bots ask for things, everybody
// speaks, and the strongest are much stronger.
#include "model/States.h"
#include "protocol/Chat.h"
#include "protocol/Relive.h"
#include "protocol/Trade.h"
#include "sandbox/realm/world/Combat.h"
#include "sandbox/realm/world/GroundItems.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Npcs.h"
#include "sandbox/realm/world/Stats.h"

namespace realm {
namespace {

// Keeps a count of wrongs for players who defeat countrymen, and makes the world livelier. blame
// raises the count while forgive and arrest lower it, through setWrongs, which limits it and tells
// the onlookers; goodnessOf turns it into the value for the client. The rest hangs on world
// events: ask and listen run every second and draw lots, growl and celebrate react to fights.
// These four stay quiet while the world is frozen, whereas strengthenKing depends on the habit
// alone.
bool isLively(const World& world) { return world.habits.fullPeople && !world.isFrozen; }

// ---- Outlaws

constexpr Saved<uint16_t> kWrongs{"wrongs"};
// At 60 for a defeat, three in quick succession make 180, which isn't above kOutlawAbove yet; the
// fourth makes 240 and an outlaw.
constexpr uint16_t kForCountryman = 60, kOutlawAbove = 180, kForEachMinuteInJail = 60;
constexpr uint32_t kKillerBit = 1u << 16;

uint32_t goodnessOf(const Player& player) {
  const uint16_t wrongs = kWrongs.of(player);
  // setWrongs keeps the count at or below 32767, so bit 16 is free for the mark. 240 becomes 65536
  // + 240 = 65776, while 180 goes out as it is.
  return wrongs > kOutlawAbove ? wrongs | kKillerBit : wrongs;
}

void setWrongs(Player& player, int wrongs) {
  // Callers may pass sums and differences that are out of range: 60 wrongs less 300 is -240 and
  // becomes 0. The clamp has to come before the cast, which would wrap a negative number.
  kWrongs.of(player) = static_cast<uint16_t>(std::clamp(wrongs, 0, INT16_MAX));
  player.world.sendToSelfAndOnlookers(player,
                                      CharacterGoodness{.tempId = player.id, .goodness = goodnessOf(player)});
}

void blame(Player& loser, Player& killer) {
  if (loser.character.country == killer.character.country)
    setWrongs(killer, kWrongs.of(killer) + kForCountryman);
}

void forgive(Player& player) {
  // The event comes every second, and the test lets one wrong go in the first second of each
  // minute of wall time. Sixty wrongs thus take an hour to fade.
  if (kWrongs.of(player) > 0 && Clock::wallSeconds() % 60 == 0) setWrongs(player, kWrongs.of(player) - 1);
}

// Then he returns to life in town, like others.
bool arrest(Player& player, const ReliveRequest& request) {
  // Options other than the three arrests give 0 minutes and leave the count alone. One minute
  // takes 240 wrongs down to 180, which is enough to lose the outlaw's mark.
  const int minutes = request.option == ReliveOption::ArrestOneMinute     ? 1
                      : request.option == ReliveOption::ArrestFiveMinutes ? 5
                      : request.option == ReliveOption::ArrestTenMinutes  ? 10
                                                                          : 0;
  if (minutes > 0) setWrongs(player, kWrongs.of(player) - kForEachMinuteInJail * minutes);
  return false;
}

// ---- Questions

constexpr int kSecondsBetweenQuestions = 240;

void ask(Player& bot) {
  // One chance in 240 each second makes a bot try about every four minutes on average.
  if (!bot.isBot || !isLively(bot.world) || bot.world.random(1, kSecondsBetweenQuestions) != 1) return;
  const auto guest = std::ranges::find_if(bot.world.players, [&bot](const Player& player) {
    return !player.isBot && bot.inSight.contains(player.id);
  });
  if (guest == bot.world.players.end()) return;
  const std::string names = bot.name() + " " + guest->name();
  constexpr std::array kCommands{"invite-to-team", "befriend", "group-invite"};
  // The upper bound is included, so there are four outcomes: 0 to 2 pick a command, and 3 stands
  // for the trade, which is sent as a request. That case has to be dealt with before kCommands is
  // indexed.
  const auto chosen = static_cast<size_t>(bot.world.random(0, std::size(kCommands)));
  if (chosen == std::size(kCommands))
    return bot.request(TradeRequest{.askerId = bot.id, .askedId = guest->id});
  Arguments words(bot.world, chosen == 2 ? bot.name() + " guild " + guest->name() : names);
  runServiceCommand(kCommands[chosen], words);
}

// ---- Speech

void say(const Npc& npc, std::string_view text) {
  npc.world.sendToOnlookers(
      npc, buildChatLine({.type = ChatType::NpcSpeech, .senderId = npc.id}, npc.row.name.text(), text));
}

constexpr char kStory[] =
    "Ngày xưa, khi ta còn trẻ, con đường này chỉ là một lối mòn giữa rừng trúc, và ai muốn qua sông đều phải "
    "đợi ông lái đò già gọi đủ mười người khách.";
constexpr const char* kCalls[] = {"Mời vào, mời vào!", "Hôm nay chợ đông quá.", kStory};

void listen(Player& player) {
  // The test for an empty set protects the draw below, whose upper bound would otherwise be -1.
  if (player.isBot || !isLively(player.world) || player.inSight.empty()) return;
  const auto chosen =
      std::next(player.inSight.begin(), player.world.random(0, static_cast<int>(player.inSight.size()) - 1));
  // The ids in sight can belong to players as well, hence the test for null.
  const Npc* const npc = findNpc(player.world, *chosen);
  if (npc && !npc->isMonster() && !npc->isResource() && !npc->pet)
    say(*npc, kCalls[player.world.random(0, std::size(kCalls) - 1)]);
}

void growl(Npc& monster, Player&) {
  if (isLively(monster.world) && monster.isMonster() && monster.world.random(1, 5) == 1)
    say(monster, "Gừ...!");
}

// ---- The boss

constexpr uint32_t kFirstRunningLine = 20, kLastRunningLine = 30;
constexpr int kTreasures = 12;

void celebrate(Player& player, Npc& monster) {
  if (!isLively(player.world) || monster.npcId != npc::BullKing) return;
  const auto kind = static_cast<uint32_t>(player.world.random(kFirstRunningLine, kLastRunningLine));
  player.world.sendToAll(buildChatLine({.type = ChatType::System, .code = kind}, "",
                                       player.name() + " đã hạ gục " + monster.row.name.text() + "!"));
  // Even numbers drop a ring and odd ones raw jade, so twelve make six of each.
  for (int i = 0; i < kTreasures; ++i)
    dropItem(monster, makeItem(player.world, i % 2 ? item::RawJade : item::DragonRing));
}

void strengthenKing(const Player& player, Stats& stats) {
  // The handler is registered with order 1, so that what handlers of a lower order add to the
  // attack is multiplied too.
  constexpr int kTimes = 300;
  if (!player.world.habits.fullPeople || !player.character.title.ends_with("Quốc vương")) return;
  stats.attackMin *= kTimes;
  stats.attackMax *= kTimes;
}

const Service kPeople{
    when(events::defeated, blame),
    when(events::everySecond, forgive),
    when(events::describingMapData,
         [](const Player& player, t_MapUserData& data) { data.goodness = goodnessOf(player); }),
    intercept<ReliveRequest>(arrest),
    when(events::everySecond, ask),
    when(events::everySecond, listen),
    when(events::attacked, growl),
    when(events::killed, celebrate),
    when(events::computingStats, strengthenKing, 1),
};

}  // namespace
}  // namespace realm
