// A country's honor, tax, treasury and lottery, its king's punishments, and leaving it.
#include "protocol/Countries.h"

#include "protocol/CountryWars.h"
#include "sandbox/realm/world/Countries.h"
#include "sandbox/realm/world/Court.h"
#include "sandbox/realm/world/Groups.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Relations.h"
#include "sandbox/realm/world/Stats.h"
#include "sandbox/realm/world/Talk.h"
#include "sandbox/realm/world/Travel.h"

namespace realm {
namespace {

// Answers what the client asks about countries and lets players change theirs. Tax and treasury
// are plain answers with fixed figures, and the king's punishments are turned down. Both ways out
// of a country, betray and changeCountry, take the same path: mayLeave looks for obstacles, then
// the price is paid, then moveToCountry does the move. That order matters, as a refused player
// must not lose money and moveToCountry itself checks nothing. The official's dialog offers the
// options that lead to these requests.
constexpr GroupKind kGroupKinds[] = {GroupKind::Guild, GroupKind::Family};
constexpr uint32_t kGoldForChange = 200'000;  // 20 đĩnh
// Being in country 6 counts as having no nationality. Such a player can't betray, and by default
// joins another country for free.
constexpr uint32_t kNeutralCountry = 6, kLotteryPrice = 100;
constexpr int kBetrayalOption = 6;  // of the script function AddWarOperator

void sendStars(Player& player) {
  // The number of stars falls as the id rises: id 1 gives 4 - 1 = 3 stars, id 2 gives 2. Countries
  // closed to new characters get no row.
  std::vector<stUpdateCountryStarCmd::Stars> rows;
  for (const Country& country : kCountries)
    if (country.forNewCharacters) rows.push_back({country.id, 4 - country.id});
  player.send(listOf(stUpdateCountryStarCmd{}, rows));
}

void sendTax(Player& player, const stTaxCountryUserCmd& request) {
  player.send(stTaxCountryUserCmd{.countryId = request.countryId, .percent = kTaxPercent});
}

void sendTreasury(Player& player, const stFiskCountryUserCmd& request) {
  // The figures are the same for each country, and no payment in these handlers changes them.
  player.send(stFiskCountryUserCmd{
      .countryId = request.countryId, .silver = 5'000'000'000, .supplies = 18'400, .materials = 72'500});
}

void drawLot(Player& player, const LotteryRequest&) {
  constexpr uint32_t kPrizes[] = {item::LargeHpPotion, item::LargeMpPotion, item::TownScroll, item::Rose,
                                  item::StarStone};
  // Room is checked before the payment, so that nobody pays for a prize that doesn't fit into the
  // bag.
  if (freeBagCells(player).empty()) return void(refuse(player, "Hành trang đã đầy."));
  if (!pay(player, kLotteryPrice)) return;
  notice(player, "Bạn đã rút được một phần thưởng.");
  // The bounds are indices into kPrizes, here 0 to 5 - 1 = 4, and follow the array when prizes are
  // added.
  giveItem(player, kPrizes[player.world.random(0, static_cast<int>(std::size(kPrizes)) - 1)]);
}

// Tells the player the first obstacle found and returns false, or returns true without a word. It
// changes nothing, so it can be called ahead of the payment.
bool mayLeave(Player& player) {
  if (isKing(player)) return refuse(player, "Quốc vương không thể rời bỏ quốc gia.");
  if (!player.character.title.empty()) return refuse(player, "Quan viên không thể rời bỏ quốc gia.");
  for (const GroupKind kind : kGroupKinds) {
    const Group* const group = groupOf(player.world, kind, player.name());
    // An ordinary member passes, since moveToCountry takes it out of the group. A leader has to
    // disband first, or the group would lose its head in the move.
    if (group && group->leader() == player.name())
      return refuse(player, "Hãy giải tán " + nounOf(kind) + " của bạn trước.");
  }
  return true;
}

// Of all ties, only friendships last.
void moveToCountry(Player& player, const Country& country) {
  // The player leads none of these groups, as mayLeave has made sure, so removing it as a member
  // is enough.
  for (const GroupKind kind : kGroupKinds)
    if (Group* const group = groupOf(player.world, kind, player.name()))
      removeMember(player.world, *group, player.name(), false);
  player.character.country = country.id;
  characterChanged(player);
  // Raised after the new country is stored, so that listeners who read it from the character find
  // the new one.
  events::countryChanged(player);
  updateInRelations(player);
  teleportToTown(player);
  systemLine(player, std::string("Bạn đã gia nhập ") + country.name + ".");
}

// It costs a tenth of the silver.
void betray(Player& player, const BetrayCountryRequest&) {
  if (player.character.country == kNeutralCountry) return void(refuse(player, "Bạn không có quốc tịch."));
  // The division rounds down: 1234 silver cost 123, and less than 10 cost nothing.
  if (!mayLeave(player) || !pay(player, countItem(player, item::Silver) / 10)) return;
  // The result is used without a test, so kNeutralCountry has to remain an id that findCountry
  // knows.
  moveToCountry(player, *findCountry(kNeutralCountry));
  systemLine(player, "Người không có quốc tịch được gia nhập một nước khác mà không mất vàng.");
}

// A country admits nobody while it is at war. Who has none joins free of charge.
void changeCountry(Player& player, const ChangeCountryRequest& request) {
  // No rival found and a rival at war get the same refusal, before anything is checked or paid.
  const Country* const country = rivalOf(player, request.value);
  if (!country || kCountriesAtWar.of(player.world).contains(country->id))
    return player.send(CountryRefusal{.value = 1});
  // The habit costlyJoining ends the free joining, so that players without a country pay like the
  // others.
  const bool isFree = player.character.country == kNeutralCountry && !player.world.habits.costlyJoining;
  // For who joins free of charge, pay isn't even called. The price is in gold, unlike that of
  // betrayal, which is in silver.
  if (mayLeave(player) && (isFree || pay(player, kGoldForChange, item::Gold)))
    moveToCountry(player, *country);
}

// Without the orders' names, because of which the client would only show the line in passing.
void refusePunishment(Player& king, const auto&) {
  if (checkKing(king)) refuse(king, "Máy chủ này chưa có hình phạt nào.");
}

// An option names a script function, and a number after the text tells apart several uses of the
// same one, as with the three lists of AddQuestOccupierList.
void addOfficialOptions(Dialog& dialog) {
  dialog.add("AddChangeCountry", dialog.player.character.country == kNeutralCountry
                                     ? "Gia nhập một nước, không mất vàng"
                                     : "Chuyển quốc gia");
  dialog.add("AddWarOperator", "Phản quốc: mất 1/10 số bạc, phải rời bang hội và gia tộc", kBetrayalOption);
  dialog.add("AddChouJiang", "Rút thăm trúng thưởng, mỗi lần 1 lượng");
  dialog.page("Quốc khố và lãnh thổ", [&] {
    dialog.say("Muốn xem sổ sách nào?");
    dialog.add("AddQueryRevenue", "Xem thuế");
    dialog.add("AddCountryBoxGuard", "Xem quốc khố");
    dialog.add("AddQuestOccupierList", "Thành bị chiếm giữ", 1);
    dialog.add("AddQuestOccupierList", "Lãnh thổ bị chiếm giữ", 2);
    dialog.add("AddQuestOccupierList", "Bang đứng đầu các nước", 3);
  });
  dialog.page("Việc của Quốc vương", [&] {
    dialog.say("Chỉ Quốc vương mới được hạ những lệnh này.");
    dialog.add("AddChoiceWarField", "Phát động quốc chiến");
    dialog.add("AntiDareCountry", "Xin phản công");
    dialog.add("KingStopOneTalk", "Cấm ngôn");
    dialog.add("AddImmureDlg", "Giam giữ");
  });
}

const Service kCountryService{
    on<stTaxCountryUserCmd>("tax", sendTax),
    on<stFiskCountryUserCmd>("treasury", sendTreasury),
    on<LotteryRequest>("lottery", drawLot),
    on<BetrayCountryRequest>("betray", betray),
    on<ChangeCountryRequest>("change-country", changeCountry),
    on<SilencePlayerRequest>("silence", refusePunishment<SilencePlayerRequest>),
    on<ImprisonPlayerRequest>("imprison", refusePunishment<ImprisonPlayerRequest>),
    when(events::entered, sendStars),
    onTalk(npc::Official, addOfficialOptions),
};

}  // namespace
}  // namespace realm
