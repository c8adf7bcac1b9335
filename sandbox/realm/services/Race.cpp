// A bicycle race against the clock around the town's race course, with cards to play on the way.
#include "protocol/Race.h"

#include "model/States.h"
#include "protocol/NpcServices.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Maps.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/States.h"
#include "sandbox/realm/world/Talk.h"
#include "sandbox/realm/world/Travel.h"

namespace realm {
namespace {

using namespace std::chrono_literals;

// Runs a race in which the player has to reach a queue of waypoints in turn. startRace fills
// kWaypoints, sets the Bike state and gives the first card; the moved event then drives
// passWaypoint, which drops the waypoint in front once it's reached, until the queue is empty and
// endRace clears up. The Bike state marks who is racing: it decides the groom's option, who can be
// slowed, and whether a change of map ends a race. Waypoints aren't saved, but cards are items and
// can outlast a race that broke off.
constexpr uint32_t kFirstCard = 944, kCardKinds = 6, kSpeedKind = 5;
constexpr uint32_t kPrize = 500;
constexpr int kReach = 2;  // cells around a waypoint
constexpr int kLaps = 2;   // there and back

constexpr Unsaved<std::deque<Cell>> kWaypoints{};

void showNextWaypoint(Player& player) {
  // front() needs a waypoint in the queue. Both callers see to that, startRace by filling it and
  // passWaypoint by testing it.
  const Cell next = kWaypoints.of(player).front();
  player.send(RaceWaypoint{.x = next.x, .y = next.y});
}

void giveCard(Player& player, uint32_t kind) {
  // Kinds count from 1, so kind 1 is item 944 and kind 5 is item 948. The client hears of the card
  // only if it was really given.
  if (giveItem(player, kFirstCard + kind - 1))
    player.send(RaceCardGiven{.baseId = static_cast<int32_t>(kFirstCard + kind - 1)});
}

// They are of no use in another race, which only offers its own.
void takeCards(Player& player) {
  for (uint32_t card = kFirstCard; card < kFirstCard + kCardKinds; ++card)
    takeItem(player, card, countItem(player, card));
}

// The client has a place for each of two cards. Two of one kind would be the same card to it.
uint32_t nextCardKind(const Player& player) {
  // The player's id picks the first kind, and kinds he holds are passed over. Id 10 starts with 1
  // + 10 % 6 = 5; if he has that he gets 6, and after 6 comes 1 + 6 % 6 = 1. After five steps the
  // last kind is taken untested, so the loop ends in any case.
  uint32_t kind = 1 + player.id % kCardKinds;
  for (uint32_t k = 1; k < kCardKinds && countItem(player, kFirstCard + kind - 1) > 0; ++k)
    kind = 1 + kind % kCardKinds;
  return kind;
}

Player* findRival(World& world, const RaceCardRequest& request) {
  // sizeof counts bytes, so the division gives the number of ids. Ids that fit no racing player
  // are passed over.
  for (size_t i = 0; i < sizeof request.targets / sizeof(uint32_t); ++i)  // the record's fields are unaligned
    if (Player* const rival = world.findPlayer(request.targets[i]); rival && rival->hasState(State::Bike))
      return rival;
  return nullptr;
}

bool startRace(Player& player) {
  if (player.map != kTown) return refuse(player, "Cuộc đua chỉ diễn ra trong thành.");
  if (player.hasState(State::Bike)) return refuse(player, "Bạn đang trong cuộc đua.");
  const Map& town = mapOf(player);
  const Map::Area course = town.areas.at("race");
  const int row = course.center().y;
  const Cell start = town.nearestWalkable({course.x, row});
  const Cell turn = town.nearestWalkable({course.x + course.width - 1, row});
  kWaypoints.of(player).clear();
  // Two laps queue turn, start, turn, start. The first goal is the turn, because the player is put
  // on the start.
  for (int lap = 0; lap < kLaps; ++lap)
    for (const Cell cell : {turn, start}) kWaypoints.of(player).push_back(cell);
  setRiding(player, false);
  // The journey comes before the Bike state, because the handler of mapChanged ends the race of
  // anybody who has that state.
  teleport(player, town, start);
  addState(player, State::Bike);
  player.send(RaceState{.running = 1});
  takeCards(player);  // of a race that ended with the connection
  // This must follow takeCards, which would take the new card as well.
  giveCard(player, kSpeedKind);
  showNextWaypoint(player);
  return true;
}

void endRace(Player& player) {
  takeCards(player);
  kWaypoints.of(player).clear();
  removeState(player, State::Bike);
  player.send(RaceState{.running = 0});
}

void passWaypoint(Player& player) {
  std::deque<Cell>& waypoints = kWaypoints.of(player);
  if (waypoints.empty() || distance(player.cell, waypoints.front()) > kReach) return;
  waypoints.pop_front();
  // Three of the four waypoints bring a card. The last one ends the race and brings the prize
  // instead.
  if (!waypoints.empty()) {
    giveCard(player, nextCardKind(player));
    return showNextWaypoint(player);
  }
  endRace(player);
  systemLine(player, "Bạn đã về đích!");
  giveItem(player, item::Silver, kPrize);
}

void playCard(Player& player, const RaceCardRequest& request) {
  _Object* const card = findItem(player, request.thisId);
  if (!card) return;
  if (request.cardKind == RaceCardRequest::kTicketKind) {
    // The ticket is used up only if the race starts; after a refusal the player keeps it.
    if (card->baseId == ItemId::RaceTicket && startRace(player)) consumeItem(player, *card);
    return;
  }
  // The kind comes from the request and the item from the bag, so the two must agree: kind 5 needs
  // item 948.
  if (request.cardKind > kCardKinds || card->baseId != kFirstCard + request.cardKind - 1) return;
  const bool isForSelf = request.cardKind == kSpeedKind;
  Player* const target = isForSelf ? &player : findRival(player.world, request);
  // The target is settled before the card is consumed, so a card without a rival stays in the bag.
  if (!target) return void(refuse(player, "Không có đối thủ nào ở gần để dùng thẻ này."));
  consumeItem(player, *card);
  addState(*target, isForSelf ? buff::LightFooted : buff::Slowed, 5s);
}

void withdraw(Player& player, const WithdrawFromRaceRequest&) {
  if (player.hasState(State::Bike)) endRace(player);
  systemLine(player, "Bạn đã rút khỏi cuộc đua.");
}

void addGroomsOption(Dialog& dialog) {
  if (dialog.player.hasState(State::Bike)) {
    dialog.add("DeleteBikeRance", "Bỏ cuộc đua");
  } else {
    dialog.add("StartBikeGame", "Đua xe đạp");
  }
}

const Service kRace{
    on<RaceCardRequest>("race-card", playCard),
    on<JoinRaceRequest>("join-race", [](Player& player, const JoinRaceRequest&) { startRace(player); }),
    on<WithdrawFromRaceRequest>("withdraw-from-race", withdraw),
    onTalk(npc::Groom, addGroomsOption, 1),
    when(events::moved, passWaypoint),
    when(events::mapChanged,
         [](Player& player) {
           if (player.hasState(State::Bike)) endRace(player);
         }),
};

}  // namespace
}  // namespace realm
