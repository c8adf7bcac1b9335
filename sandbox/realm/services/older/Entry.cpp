// What a client is told when it enters the older game or another map. Skills and items belong to services of
// their own.
#include "core/settings/Settings.h"
#include "older/world/shell/Ticks.h"
#include "protocol/older/PlayerValues.h"
#include "protocol/older/Session.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderLook.h"

namespace realm {
namespace {

// It must never go back: not after a restart, nor if the computer's clock is set back meanwhile.
uint32_t clientTick() {
  using namespace std::chrono;
  // The wall clock is read once, at the first call. From then on only the time elapsed on Clock is
  // added, so later changes to the computer's date don't reach the client. Counting from 2026
  // keeps the number small, which matters as it is cut to 32 bits.
  static const auto start =
      milliseconds(Clock::source->wallMs()) - sys_days{year{2026} / 1 / 1}.time_since_epoch();
  static const auto startClock = Clock::now();
  const auto since = start + (Clock::now() - startClock);
  // Multiplied before it is divided: the other way round, the tick would stand still for a second
  // and then leap.
  return static_cast<uint32_t>(duration_cast<milliseconds>(since).count() * kTicksPerSecond / 1000);
}

void sendMap(OlderPlayer& player) {
  MapEntered map{.mapId = static_cast<uint32_t>(player.place.map),
                 .tick = clientTick(),
                 .regionId = static_cast<int32_t>(player.place.region())};
  player.send(map);
}

void sendCharacter(OlderPlayer& player) {
  constexpr int kFortune = 300, kLevelOfReborn = 100;
  const Character& character = player.character;
  const OlderSheet& sheet = player.sheet;
  const olderBag::GearBonus& gear = olderBag::gearBonus(player);
  // Many fields of the record have 16 bits. The cast keeps the lower ones, so a value above 65535
  // would arrive as a smaller one.
  const auto word = [](int value) { return static_cast<uint16_t>(value); };
  // The three maxima go out without what the gear adds: with a maximum life of 500, of which 100
  // come from gear, the client is told 400. Sending the full values would let it count the gear
  // twice.
  player.send(OwnCharacter{.npc = player.id,
                           .level = word(player.level),
                           .sex = sheet.isWoman,
                           .series = sheet.series,
                           .lifeMax = player.maxLife - gear.life,
                           .staminaMax = sheet.maxStamina - gear.stamina,
                           .manaMax = sheet.maxMana - gear.mana,
                           .attributePoints = word(static_cast<int>(character.freePoints)),
                           .skillPoints = word(static_cast<int>(character.skillPoints)),
                           .strength = word(sheet.strength),
                           .dexterity = word(sheet.dexterity),
                           .vitality = word(sheet.vitality),
                           .energy = word(sheet.energy),
                           .lucky = word(sheet.luck),
                           .experience = static_cast<int32_t>(character.experience),
                           .leadExperience = sheet.leadership,
                           .faction = sheet.faction,
                           .firstFaction = sheet.faction,
                           .reputation = word(sheet.reputation),
                           .money = sheet.money,
                           .storedMoney = sheet.storedMoney,
                           .xu = static_cast<uint32_t>(sheet.xu),
                           .specialPointMax = 100});
  player.send(FortuneChanged{.value = kFortune});
  // Both ranks are fixed values and depend on nothing but the level: at 99 neither is sent, at 100
  // both are.
  if (player.level >= kLevelOfReborn) {
    player.send(ReBornChanged{.rank = {.value = 2}});
    player.send(VipChanged{.rank = {.value = 3}});
  }
  if (!player.world.base.habits.onlyChanges)
    player.send(ReputeChanged{.value = sheet.reputation});  // for the character's window
}

// After each map, since the client paints nothing until its figure stands somewhere.
void sendPosition(OlderPlayer& player) {
  player.send(OwnFigureAt{.npc = player.id, .x = player.place.x, .y = player.place.y});
}

// A client refuses to play with another key than its own.
void finish(OlderPlayer& player) {
  // The session is tested first, as a player may have none. If its fault is to refuse, the flag
  // adds 1 to the key, and the client turns away from a key that isn't its own.
  const bool isRefused = player.session && player.session->fault.kind == Fault::Refuse;
  player.send(EntryFinished{.result = 1, .key = static_cast<uint32_t>(settings().clientKey) + isRefused});
}

void checkAnswer(OlderPlayer& player, const EntryAnswer& answer) {
  // The same key is expected back from the client; with another one the connection ends.
  if (answer.key != static_cast<uint32_t>(settings().clientKey)) player.session->connection.close();
}

// Without regular news of its own figure the client takes the connection for lost.
void keepAlive(OlderPlayer& player) {
  // Sent each second even if nothing has changed, since the news itself is what the client waits
  // for.
  sendVitals(player);
  player.send(ServerPing{});
}

// From this the client knows how slow the line is.
void answerPing(OlderPlayer& player, const ServerPingAnswer& answer) {
  // The client's own time goes back unchanged, so it can measure the way there and back without
  // the two clocks having to agree.
  player.send(ClientPingAnswer{.clientTime = answer.clientTime});
}

// The olderEntry values give each step its place in the entry. teleport() repeats the steps for
// map, figure, state and position, but neither the character's values nor the end of the entry.
const Service kEntry{
    when(events::older::entered, sendMap, olderEntry::Map),
    when(
        events::older::entered, [](OlderPlayer& player) { showFigure(player, player); }, olderEntry::Figure),
    when(events::older::entered, sendCharacter, olderEntry::Character),
    when(events::older::entered, sendState, olderEntry::State),
    when(events::older::entered, sendVitals, olderEntry::Values),
    when(events::older::entered, sendPosition, olderEntry::Position),
    when(events::older::entered, finish, olderEntry::End),
    on<EntryAnswer>(Stage::OlderPlaying, "older-entered", checkAnswer),
    on<ServerPingAnswer>(Stage::OlderPlaying, "older-ping", answerPing),
    when(events::older::everySecond, keepAlive),
};

}  // namespace

// Within a map, one record to the figure and its onlookers is enough. A player who changes maps is
// instead led through part of the entry again. Other figures get the short record in both cases.
void OlderWorld::teleport(OlderFigure& figure, const OlderPlace& place) {
  // Must be worked out now, as the figure's place is overwritten below.
  const bool toOtherMap = place.map != figure.place.map;
  auto* const player = dynamic_cast<OlderPlayer*>(&figure);
  if (toOtherMap) {
    // Those who saw the figure on the old map must drop it, and a player forgets whom he had in
    // sight there.
    for (OlderPlayer& other : players) hideFigure(other, figure.id);
    if (player) player->inSight.clear();
  }
  if (player) {
    // Keeps the old place, so it has to come before the new one is set.
    player->movedFrom = player->place;
    player->moved = Clock::now();
  }
  // The goal moves along, or the figure would still be bound for a spot near its old place.
  figure.place = figure.goal = place;
  figure.doing = OlderFigure::Stands;  // as each client shows it
  if (!toOtherMap || !player)
    return sendToSelfAndOnlookers(figure, FigureMovedTo{.npc = figure.id, .x = place.x, .y = place.y});
  // The map goes first, because what follows describes the figure on it, and the position last,
  // because it lets the client paint.
  sendMap(*player);
  showFigure(*player, *player);
  sendState(*player);
  sendPosition(*player);
  // Raised only for a player on a new map, and after his client knows of it, so that whatever the
  // handlers send arrives behind the map.
  events::older::changedMap(*player);
}

}  // namespace realm
