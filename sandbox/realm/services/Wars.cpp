// Wars between countries, calls for help, and the scroll that finds enemies. No battle is ever fought.
#include "protocol/Countries.h"
#include "protocol/CountryWars.h"
#include "protocol/Travel.h"
#include "sandbox/realm/world/Countries.h"
#include "sandbox/realm/world/Court.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Stats.h"
#include "sandbox/realm/world/Talk.h"
#include "sandbox/realm/world/Travel.h"

namespace realm {
namespace {

// Answers questions about wars with lists and refuses the orders to fight. A country's state of
// war is set here by command alone, kept for the world and told to everyone. A call for help is
// noted with each player of the caller's country, and his answer uses up that note before it can
// move him. The scroll offers maps and enemies in one list; a flight to an enemy is rewritten into
// one to his map and cell and then requested again.
constexpr uint32_t kStrongestCountry = 1;

constexpr char kNoWars[] = "Máy chủ này chưa có chiến tranh.";

constexpr Unsaved<std::set<uint32_t>> kCallers;  // of a player: whose calls for help are open

// ---- Lists

void sendWarFields(Player& player, const WarFieldListRequest& request) {
  std::vector<WarFieldList::Row> rows;
  for (const Country& country : kCountries)
    if (rivalOf(player, country.id)) rows.push_back({country.id, 0});  // closed
  // The request's value goes back with the list.
  player.send(listOf(WarFieldList{.toDeclareWar = request.value}, rows));
}

// With the habit, there have been some.
void sendWarList(Player& player, const WarQueryRequest& request) {
  constexpr const char* kNotes[] = {"", "Thắng lớn!", "Quân ta đã giữ vững thành trì"};
  constexpr uint32_t kDay = 24 * 3600;
  std::vector<WarPlanList::Row> plans;
  std::vector<WarResultList::Row> results;
  std::vector<WarStatisticsList::Row> statistics;
  // Twelve invented wars with the habit, otherwise none, and then the lists go out empty.
  for (uint32_t i = 0; i < (player.world.habits.fullPeople ? 12 : 0); ++i) {
    // The defender is the next country in a circle of three, so nobody fights himself: 1 against
    // 2, 2 against 3, 3 against 1.
    const uint32_t attacker = 1 + i % 3, defender = 1 + (i + 1) % 3;
    // One war a day, going back from now.
    const uint32_t time = static_cast<uint32_t>(Clock::wallSeconds()) - i * kDay;
    plans.push_back({time, attacker, defender});
    // The first note changes with every row and the second with every third, so the rows show
    // different pairs: row 4 has notes 1 and 1, row 5 has 2 and 1.
    results.push_back({time, attacker, defender, static_cast<uint8_t>(i % 3), fixedText<32>(kNotes[i % 3]),
                       fixedText<32>(kNotes[i / 3 % 3])});
    statistics.push_back({attacker, 10 * i, i, 100 + i, i * i});
  }
  // All three lists are built, but one is sent: 0 asks for plans, 1 for results, any other value
  // for statistics.
  if (request.value == 0)
    player.send(listOf(WarPlanList{}, plans));
  else if (request.value == 1)
    player.send(listOf(WarResultList{}, results));
  else
    player.send(listOf(WarStatisticsList{}, statistics));
}

void sendWeakCountries(Player& player, const WeakCountriesRequest&) {
  // A mask with one bit for each country id: 1 << 1 = 2. In 16 bits the id can be 15 at most.
  player.send(MessageBuilder(WeakCountries{}).add(uint16_t{1 << kStrongestCountry}));
}

// ---- Orders

void declareWar(Player& king, const DeclareWarRequest& request) {
  // Refused only if the order has a target; nothing about the country changes either way.
  if (targetOfOrder(king, request.value)) refuse(king, kNoWars);
}

void counterAttack(Player& king, const CounterAttackRequest& request) {
  if (targetOfOrder(king, request.value)) refuse(king, kNoWars);
}

void goToWarField(Player& player, const ChangeWarFieldRequest&) {
  refuse(player, "Máy chủ này chưa có chiến trường.");
}

// country-war COUNTRY begins|won|lost
void setWarByCommand(Arguments& words) {
  const auto country = static_cast<uint32_t>(words.number());
  auto war =
      words.choice<stSetCountryDareUserCmd>({{"begins", {.state = 1}}, {"won", {.won = 1}}, {"lost", {}}});
  war.countryId = country;
  // Only "begins" sets the state. Both "won" and "lost" end the war, and the message alone tells
  // them apart. Repeating a command does no harm, as the countries are a set.
  if (war.state != 0)
    kCountriesAtWar.of(words.world).insert(country);
  else
    kCountriesAtWar.of(words.world).erase(country);
  words.world.sendToAll(war);
}

// ---- Calls for help

// call-for-help NAME
void callByCommand(Arguments& words) {
  const Player& caller = words.player();
  for (Player& player : words.world.players) {
    if (player.character.country != caller.character.country) continue;
    // Noted before the call is sent, since answerCall accepts no caller who isn't in the set. The
    // caller is of his own country and so gets the call too.
    kCallers.of(player).insert(caller.id);
    player.send(HelpCall{.callerId = caller.id});
  }
}

void answerCall(Player& player, const HelpCall& reply) {
  const Player* const caller = player.world.findPlayer(reply.callerId);
  // Erasing comes first, so a no closes the call as well, and a second answer or one to a call
  // never made is ignored.
  if (!kCallers.of(player).erase(+reply.callerId) || reply.answer != HelpCall::kYes) return;
  if (!caller) return void(refuse(player, "Người cần trợ giúp đã rời game."));
  // One cell beside the caller: from (10, 20) it makes (11, 20).
  teleport(player, mapOf(*caller), {caller->cell.x + 1, caller->cell.y});
}

// ---- The scroll. It lists the maps, and as enemies the players of other countries.

void offerDestinations(Player& player, _Object& scroll) {
  std::vector<ScrollMapName> rows;
  for (const auto& [key, map] : mapsOf(player.world)) rows.push_back(fixedText<128>(map.displayName));
  for (const Player& other : player.world.players)
    if (other.character.country != player.character.country)
      rows.push_back(fixedText<128>(other.name() + "," + std::to_string(other.cell.x) + "," +
                                    std::to_string(other.cell.y)));
  player.send(listOf(stScroll2MapPropertyUserCmd{.scrollId = scroll.thisId}, rows));
}

// An enemy's name stands where the travel service expects a map's.
bool flyToEnemy(Player& player, const FlyToRequest& request) {
  const Player* const enemy = player.world.findPlayer(request.sceneName.view());
  // A map of the same name goes before the player. False leaves the request to the travel service.
  if (!enemy || findMap(player.world, request.sceneName.view())) return false;
  FlyToRequest flight = request;
  flight.sceneName.set(enemy->map);
  flight.x = enemy->cell.x;  // he has moved since the list was sent
  flight.y = enemy->cell.y;
  // The new request comes through here again, but now it names a map, so it is let through and
  // doesn't go round in circles.
  player.request(flight);
  return true;
}

void addGeneralOptions(Dialog& dialog) {
  dialog.page("Việc chiến sự", [&] {
    dialog.say("Biết địch biết ta, trăm trận trăm thắng.");
    dialog.add("AddCountryWarQuery", "Tra cứu quốc chiến");
    dialog.add("AddChangeWarField", "Tới chiến trường");
    dialog.add("AddShowCountryWeak3", "Các nước yếu nhất");
  });
}

const Service kWars{
    on<WarFieldListRequest>("war-fields", sendWarFields),
    on<WarQueryRequest>("war-query", sendWarList),
    on<WeakCountriesRequest>("weak-countries", sendWeakCountries),
    on<DeclareWarRequest>("declare-war", declareWar),
    on<CounterAttackRequest>("counter-attack", counterAttack),
    on<ChangeWarFieldRequest>("war-field", goToWarField),
    on<HelpCall>("help-answer", answerCall),
    onUse(ItemId::FlyingCharm2, offerDestinations),
    intercept<FlyToRequest>(flyToEnemy),
    onTalk(npc::General, addGeneralOptions),
    command("country-war", setWarByCommand),
    command("call-for-help", callByCommand),
    command("country",
            [](Arguments& words) {
              Player& player = words.player();
              player.character.country = static_cast<uint32_t>(words.number());
              characterChanged(player);
            }),
};

}  // namespace
}  // namespace realm
