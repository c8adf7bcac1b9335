// The server's lists that the NPC dialogue prints as pages.
#include <algorithm>

#include "gui/ZELGameGuiManager.h"
#include "gui/windows/npc/ZELGuiNpcDialog.h"
#include "model/countries/CCountry.h"
#include "model/items/MoneyText.h"
#include "protocol/Gifts.h"
#include "protocol/Send.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// A heading, then one numbered line for each row.
template <class Row, class Describe>
std::string numberedList(const char* heading, std::span<const Row> rows, const char* ifEmpty,
                         Describe describe) {
  // The heading must bring its own blank lines, since nothing is put between it and the rows.
  // Numbering starts at 1, so rows A and B give "1. A" and "2. B". With no rows, ifEmpty follows
  // the heading.
  std::string text = heading;
  int rank = 0;
  for (const Row& row : rows) text += std::to_string(++rank) + ". " + describe(row) + '\n';
  return rows.empty() ? text + ifEmpty : text;
}

std::string pairText(const std::string& left, const std::string& right) { return left + "   -   " + right; }

// What differs between the rankings of families and of guilds.
struct RankingPage {
  struct Scope {
    AwaitedView view;
    const char* heading;
  } country, world;
  // Stands directly before the prestige number, hence its trailing space: a family X with 120
  // prints as "X   -   Thanh danh 120".
  const char* measure;
  const char* ifEmpty;
};

constexpr RankingPage kFamilyRanking{
    {AwaitedView::CountryFamilyRanking, "Bảng xếp hạng Gia tộc trong nước:\n\n"},
    {AwaitedView::WorldFamilyRanking, "Bảng xếp hạng Gia tộc thế giới:\n\n"},
    "Thanh danh ",
    "(Chưa có gia tộc nào trong bảng xếp hạng)\n"};
constexpr RankingPage kGuildRanking{
    {AwaitedView::CountryGuildRanking, "Bảng xếp hạng Bang hội trong nước:\n\n"},
    {AwaitedView::WorldGuildRanking, "Bảng xếp hạng Bang hội thế giới:\n\n"},
    "Độ phồn vinh ",
    "(Chưa có bang hội nào trong bảng xếp hạng)\n"};

// Empty if this ranking isn't the awaited one.
std::string rankingText(const RankingPage& page, const Message& message, AwaitedView awaited) {
  const auto* ranking = message.as<CountryRanking>();
  if (!ranking) return {};
  // Kind 1 means the world ranking; any other value is taken as the country's.
  const RankingPage::Scope& scope = ranking->kind == 1 ? page.world : page.country;
  // Families and guilds arrive in the same message type, and nothing read here tells them apart.
  // Only the awaited view does, so a ranking handed to the wrong page ends here with an empty
  // text.
  if (scope.view != awaited) return {};
  // The rows lie directly behind the fixed part of the message, hence the offset of its size. The
  // other lists here are read in the same way.
  return numberedList(scope.heading, message.list<CountryRanking::Entry>(sizeof *ranking, ranking->count),
                      page.ifEmpty, [&](const CountryRanking::Entry& entry) {
                        return pairText(entry.name.text(), page.measure + std::to_string(entry.prestige));
                      });
}

}  // namespace

// For pages that are a single text. Pages with options of their own make these calls themselves,
// in the same order.
void ZELGuiNpcDialog::showListPage(const std::string& text) {
  BeginAddDialog();
  AddTalk(text);
  finishListPage();
}

// Must come last on a page: it puts the way back below the other options and clears awaitedView,
// so that a repeated reply no longer matches and can't replace what the player is reading.
void ZELGuiNpcDialog::finishListPage() {
  AddDialogItem("Quay lại", "MainDialog");
  awaitedView = AwaitedView::None;
}

// ---- Guilds and families

void ZELGuiNpcDialog::ShowSeptSort(const Message& ranking) {
  // A ranking that matches always has at least its heading, so an empty text can only mean that it
  // wasn't awaited. A ranking without rows is still shown.
  if (const std::string text = rankingText(kFamilyRanking, ranking, awaitedView); !text.empty())
    showListPage(text);
}

void ZELGuiNpcDialog::ShowUnionSort(const Message& ranking) {
  if (const std::string text = rankingText(kGuildRanking, ranking, awaitedView); !text.empty())
    showListPage(text);
}

void ZELGuiNpcDialog::ShowOccupierTongList(const Message& cities) {
  const auto* list = cities.as<HeldCities>();
  // A list that comes after the player has asked for something else no longer matches and is
  // dropped.
  if (!list || awaitedView != AwaitedView::HeldCities) return;
  showListPage(numberedList(
      "Danh sách thành đang bị Bang hội chiếm giữ:\n\n",
      cities.list<HeldCities::Row>(sizeof *list, list->count), "(Hiện chưa có thành nào bị chiếm giữ)\n",
      [](const HeldCities::Row& row) { return pairText(row.first.text(), row.second.text()); }));
}

void ZELGuiNpcDialog::ShowOccupierSeptList(const Message& territories) {
  const auto* list = territories.as<HeldTerritories>();
  if (!list || awaitedView != AwaitedView::HeldTerritories) return;
  const auto describe = [](const HeldTerritories::Row& row) {
    // Gives, for example, "Name(12,34)   -   Family", with the coordinates attached to the
    // territory.
    return pairText(textf("%s(%d,%d)", row.territory.text().c_str(), row.x, row.y), row.family.text());
  };
  showListPage(numberedList("Danh sách lãnh thổ đang bị Gia tộc chiếm giữ:\n\n",
                            territories.list<HeldTerritories::Row>(sizeof *list, list->count),
                            "(Hiện chưa có lãnh thổ nào bị chiếm giữ)\n", describe));
}

// ---- Armies

void ZELGuiNpcDialog::ShowCityArmyList(const Message& armies) {
  const auto* list = armies.as<stRtnArmyListUserCmd>();
  if (!list || awaitedView != AwaitedView::CityArmies) return;
  const auto rows = armies.list<stRtnArmyListUserCmd::Army>(sizeof *list, list->count);
  // Built by hand instead of through showListPage, because each army is an option to choose and
  // not a line of text.
  BeginAddDialog();
  AddTalk(rows.empty() ? "Danh sách quân đội trong thành:\n\n(Thành này chưa có quân đội nào)\n"
                       : "Danh sách quân đội trong thành:\n");
  for (const auto& army : rows) {
    const std::string label = textf("%s  (%s - Tướng quân: %s - Đội trưởng: %u)", army.name.text().c_str(),
                                    army.city.text().c_str(), army.general.text().c_str(), army.captains);
    // The army's id travels as the option's only parameter, so the label can change without
    // affecting which army is asked for.
    addVerbatimOption(label, NpcAction::ArmyDetail, {std::to_string(army.id)});
  }
  finishListPage();
}

void ZELGuiNpcDialog::ShowArmyDetail(const Message& army) {
  const auto* detail = army.as<ArmyDetail>();
  if (!detail || awaitedView != AwaitedView::ArmyDetail) return;
  std::string text =
      textf("Quân đội: %s\nThành: %s\nTướng quân: %s\n\nĐội trưởng:\n", detail->name.text().c_str(),
            detail->city.text().c_str(), detail->general.text().c_str());
  const auto captains = army.list<ArmyDetail::Captain>(sizeof *detail, detail->count);
  // Captains are indented under the heading that already ends the text above; with none, a note
  // takes their place.
  for (const ArmyDetail::Captain& captain : captains) text += "    " + captain.name.text() + '\n';
  if (captains.empty()) text += "    (Chưa có đội trưởng nào)\n";

  BeginAddDialog();
  AddTalk(text);
  // Added before finishListPage, so the way back to the armies stands above the one to the main
  // page.
  AddActionItem("Quay lại danh sách quân đội", NpcAction::ListArmies);
  finishListPage();
}

void ZELGuiNpcDialog::ShowGenInfo(const Message& rank) {
  const auto* general = rank.as<GeneralRank>();
  if (!general || awaitedView != AwaitedView::GeneralRank) return;
  const uint32_t needed = general->neededExperience;
  // Zero needed experience gives 0 percent instead of a division by zero. Multiplying by 100.0
  // keeps the sum in floating point, so large values can't overflow. The cast drops the fraction
  // and the cap holds at 100: 1 of 3 gives 33, and 250 of 200 gives 100.
  const auto percent =
      static_cast<uint32_t>(needed == 0 ? 0 : std::min(100.0, general->experience * 100.0 / needed));
  ZELGameGuiManager::getInstance()->AddNpcDialog();  // the option that asked has closed the window
  showListPage(textf("Cấp Tướng %u\n\nKinh nghiệm: %u/%u  (%u%%)", general->level, general->experience,
                     needed, percent));
}

// ---- The country

void ZELGuiNpcDialog::ShowRevenue() {
  // Takes no message: the rate is read from the country model, which must be updated before this
  // is called. The treasury and ally pages depend on the model in the same way.
  if (awaitedView == AwaitedView::Tax)
    showListPage(textf("Thuế hiện tại: %u%%", CCountry::Singleton->m_taxRate));
}

void ZELGuiNpcDialog::ShowCountrySaveBox() {
  if (awaitedView != AwaitedView::Treasury) return;
  const CCountry::Treasury& treasury = CCountry::Singleton->m_treasury;
  // The two unit counts are padded on the right to two characters, so 5 takes as much room as 12.
  showListPage(textf("Kho quốc gia hiện tại:\n\nBạc: %s\n\nNguyên liệu: %-2s đơn vị\nVật tư: %-2s đơn vị\n",
                     Money2String(treasury.silver).c_str(), std::to_string(treasury.materials).c_str(),
                     std::to_string(treasury.supplies).c_str()));
}

void ZELGuiNpcDialog::RefreshAllyCountryInfo() {
  if (awaitedView != AwaitedView::Ally) return;
  awaitedView = AwaitedView::None;
  const CCountry& countries = *CCountry::Singleton;
  uint32_t ally = 0;
  const std::string name = countries.GetAllyCountry(ally) ? countries.nameOf(ally) : "";
  // Also reached when an ally is found but its name is empty.
  if (name.empty()) return showListPage("Nước ta chưa có đồng minh.\n");
  showListPage(
      textf("Đồng minh hiện tại: %s, độ hữu hảo là: %u", name.c_str(), countries.m_allyFriendliness));
}

// ---- Prize events

int ZELGuiNpcDialog::RequestGiftList() {
  // Only sends the request and returns 1 at once; it doesn't wait for the list.
  send(GiftListRequest{});
  return 1;
}

void ZELGuiNpcDialog::AddGiftListByCmd(const Message& events) {
  constexpr size_t kShownNameBytes = 31;
  const auto* list = events.as<stListGift>();
  // Unlike the lists above, the prize pages neither compare awaitedView nor call BeginAddDialog.
  // They add to the dialogue as it stands, so starting a new page is up to the caller.
  if (!list) return;
  const auto rows = events.list<stListGift::Event>(sizeof *list, list->count);
  AddTalk("Danh sách hoạt động:");
  // Names are cut to their first 31 bytes, so one of 40 loses its last 9. The event's id goes
  // along as the parameter, so the cut doesn't affect which event is opened.
  for (const stListGift::Event& event : rows)
    addVerbatimOption(std::string(textIn(event.name.view().substr(0, kShownNameBytes))),
                      NpcAction::GiftDetail, {std::to_string(event.id)});
  if (rows.empty()) AddTalk("Đóng");
  finishGiftPage();
}

void ZELGuiNpcDialog::AddGiftDetailByCmd(const Message& event) {
  const auto* detail = event.as<stDetailGift>();
  if (!detail) return;
  const std::string id = std::to_string(detail->id);
  // The description is the text that follows the fixed part of the message.
  AddTalk(event.text(sizeof *detail));
  // Both this option and the next carry the event's id, so the prize and the winners are asked for
  // by the same event. This page doesn't go through finishGiftPage, so awaitedView and
  // talkingNpcId keep their values.
  AddActionItem("Nhan giai thuong", NpcAction::GiftPrize, {id});
  AddActionItem("Xem danh sach trung giai", NpcAction::GiftWinners, {id});
  AddActionItem("Dong", NpcAction::Close);
}

void ZELGuiNpcDialog::AddWinnerListByCmd(const Message& winners) {
  const auto* list = winners.as<stWinnerGift>();
  if (!list) return;
  // Each winner takes up a fixed 32 bytes, so the names can be read as an array without
  // separators.
  const auto names = winners.list<FixedText<32>>(sizeof *list, list->count);
  AddTalk("Danh sách trúng giải:");
  for (const FixedText<32>& name : names) AddTalk(name.view());
  if (names.empty()) AddTalk("Tạm thời không có");
  finishGiftPage();
}

void ZELGuiNpcDialog::finishGiftPage() {
  AddCloseItem("Đóng");
  awaitedView = AwaitedView::None;
  // From here on the dialogue's partner is the player's own id, and actions that look up the NPC
  // by talkingNpcId search with that. Without a player the former id stays.
  if (const ZELMainPlayer* player = ZELGameScene::getMainPlayer()) talkingNpcId = player->m_tempId;
}
