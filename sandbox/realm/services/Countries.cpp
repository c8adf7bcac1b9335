// A country's court, notice, tax and treasury, who holds its land, and changing one's country.
#include "protocol/Countries.h"

#include "protocol/CountryWars.h"
#include "sandbox/realm/world/Countries.h"
#include "sandbox/realm/world/Court.h"
#include "sandbox/realm/world/Groups.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Maps.h"
#include "sandbox/realm/world/Stats.h"
#include "sandbox/realm/world/Talk.h"
#include "sandbox/realm/world/Travel.h"

namespace realm {
namespace {

constexpr uint8_t kTaxPercent = 5, kFirstOfficerParameter = 61;
constexpr uint32_t kGoldForChange = 200'000;  // 20 đĩnh
constexpr const char* kOfficers[] = {"ThiếtSơn", "LãngTử", "ThuCúc", "AnDương", "HùngAnh", "VănMinh"};
constexpr char kDefaultKing[] = "LongĐế", kDefaultNote[] = "Toàn dân đồng lòng, giữ yên bờ cõi.";

constexpr Saved<std::map<uint32_t, std::string>> kNotes{"country-notes"};  // by country

// Several prepared characters may be kings of one country. Each sees itself, and the others see the newest.
std::string kingOf(const Player& player) {
  if (isKing(player)) return player.name();
  const Character* newest = nullptr;
  for (const Character* each : player.world.accounts.characters())
    if (each->country == player.character.country && each->title.ends_with("Quốc vương") &&
        (!newest || each->id > newest->id))
      newest = each;
  return newest ? newest->name : kDefaultKing;
}

void sendNote(Player& player) {
  const std::string& note =
      kNotes.of(player.world).try_emplace(player.character.country, kDefaultNote).first->second;
  player.send(CountryNoteRequest{.value = fixedText<255>(note)});  // the answer has the request's layout
}

void sendStars(Player& player) {
  std::vector<stUpdateCountryStarCmd::Stars> rows;
  for (const Country& country : kCountries)
    if (country.forNewCharacters) rows.push_back({country.id, 4 - country.id});
  player.send(listOf(stUpdateCountryStarCmd{}, rows));
}

void sendCourt(Player& player, const CountryInfoRequest&) {
  player.send(stUpdateCountryKingUserCmd{.name = fixedText<32>(kingOf(player))});
  for (uint8_t parameter = kFirstOfficerParameter; const char* name : kOfficers)
    player.send(MessageBuilder(CountryOfficer{.name = fixedText<32>(name)}, {Command::Country, parameter++}));
  sendNote(player);
}

void setNote(Player& king, const CountryNoteRequest& request) {
  if (!checkKing(king)) return;
  kNotes.of(king.world)[king.character.country] = request.value.text();
  for (Player& player : king.world.players)
    if (player.character.country == king.character.country) sendNote(player);
}

void sendTax(Player& player, const stTaxCountryUserCmd& request) {
  player.send(stTaxCountryUserCmd{.countryId = request.countryId, .percent = kTaxPercent});
}

void sendTreasury(Player& player, const stFiskCountryUserCmd& request) {
  player.send(stFiskCountryUserCmd{
      .countryId = request.countryId, .silver = 5'000'000'000, .supplies = 18'400, .materials = 72'500});
}

void sendHeldCities(Player& player) {
  std::vector<HeldCities::Row> rows;
  const auto guild = std::ranges::find(allGroups(player.world), GroupKind::Guild, &Group::kind);
  if (guild != allGroups(player.world).end())
    rows.push_back({fixedText<32>(findMap(player.world, kTown)->displayName), fixedText<32>(guild->name)});
  player.send(listOf(HeldCities{}, rows));
}

void sendHeldTerritories(Player& player, const HeldTerritoriesRequest&) {
  constexpr const char* kFields[] = {kEastField, kSouthField};
  std::vector<HeldTerritories::Row> rows;
  for (const Group& group : allGroups(player.world)) {
    if (group.kind != GroupKind::Family || rows.size() == std::size(kFields)) continue;
    const Map& map = *findMap(player.world, kFields[rows.size()]);
    rows.push_back({.territory = fixedText<128>(map.displayName),
                    .x = static_cast<uint16_t>(map.width / 2),
                    .y = static_cast<uint16_t>(map.height / 2),
                    .family = fixedText<32>(group.name)});
  }
  player.send(listOf(HeldTerritories{}, rows));
}

bool changeCountry(Player& player, const ChangeCountryRequest& request) {
  const Country* const country = findCountry(request.value);
  if (!country || !country->forNewCharacters || country->id == player.character.country) {
    player.send(CountryRefusal{.value = 1});
    return false;
  }
  if (isKing(player)) return refuse(player, "Quốc vương không thể rời bỏ quốc gia.");
  if (!pay(player, kGoldForChange, item::Gold)) return false;
  player.character.country = country->id;
  characterChanged(player);
  teleportToTown(player);
  systemLine(player, std::string("Bạn đã gia nhập ") + country->name + ".");
  return true;
}

// The realm confirms the order and punishes nobody.
template <class Request>
auto punishment(const char* what) {
  return [what](Player& king, const Request& request) {
    if (!checkKing(king)) return;
    if (!king.world.findPlayer(request.value.view()))
      return systemLine(king, "Người chơi này không trực tuyến.");
    systemLine(king, std::string("Đã ra lệnh ") + what + " " + request.value.text() + ".");
  };
}

void addOfficialOptions(Dialog& dialog) {
  dialog.add("AddChangeCountry", "Chuyển quốc gia");
  dialog.page("Quốc khố và lãnh thổ", [&] {
    dialog.say("Ngươi muốn xem sổ sách nào?");
    dialog.add("AddQueryRevenue", "Xem thuế");
    dialog.add("AddCountryBoxGuard", "Xem quốc khố");
    dialog.add("AddQuestOccupierList", "Thành bị chiếm giữ", 1);
    dialog.add("AddQuestOccupierList", "Lãnh thổ bị chiếm giữ", 2);
  });
  dialog.page("Việc của Quốc vương", [&] {
    dialog.say("Chỉ Quốc vương mới được hạ những lệnh này.");
    dialog.add("AddChoiceWarField", "Phát động quốc chiến");
    dialog.add("AntiDareCountry", "Xin phản công");
    dialog.add("AddRequestAllyCountry", "Đề nghị liên minh");
    dialog.add("KingStopOneTalk", "Cấm ngôn");
    dialog.add("AddImmureDlg", "Giam giữ");
  });
}

const Service kCountryService{
    on<CountryInfoRequest>("country-info", sendCourt),
    on<CountryNoteRequest>("country-note", setNote),
    on<stTaxCountryUserCmd>("tax", sendTax),
    on<stFiskCountryUserCmd>("treasury", sendTreasury),
    on<HeldCitiesRequest>("held-cities",
                          [](Player& player, const HeldCitiesRequest&) { sendHeldCities(player); }),
    on<HeldTerritoriesRequest>("held-territories", sendHeldTerritories),
    on<ChangeCountryRequest>("change-country", changeCountry),
    on<SilencePlayerRequest>("silence", punishment<SilencePlayerRequest>("cấm ngôn")),
    on<ImprisonPlayerRequest>("imprison", punishment<ImprisonPlayerRequest>("giam giữ")),
    when(events::entered, sendStars),
    onTalk(npc::Official, addOfficialOptions),
};

}  // namespace
}  // namespace realm
