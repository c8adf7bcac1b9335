// Countries, their wars and alliances, calls for help, and armies.
#include "core/text/Translate.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/popups/Question.h"
#include "gui/windows/country/CountryChoice.h"
#include "gui/windows/country/ZELGuiCountryWarQuery.h"
#include "gui/windows/country/ZELGuiCreateArmy.h"
#include "gui/windows/crafting/ZELGuiNpcMake.h"
#include "gui/windows/npc/ZELGuiNpcDialog.h"
#include "gui/windows/social/ZELGuiWorldConn.h"
#include "model/countries/CCountry.h"
#include "protocol/CountryWars.h"
#include "protocol/Handlers.h"
#include "protocol/Send.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/handlers/Handlers.h"

namespace {

CCountry& countries() { return *CCountry::Singleton; }

// Calls a member of the window, if that exists.
template <class Window, class... P, class... A>
void tell(void (Window::*member)(P...), const A&... arguments) {
  // If the window is closed, the call is simply dropped, so data that must outlast the window has
  // to be stored elsewhere first. The parameters and arguments are separate packs so that an
  // argument may convert to the parameter's type.
  if (Window* const window = windows().window<Window>()) (window->*member)(arguments...);
}

void countryDataChanged() { tell(&ZELGuiWorldConn::OnCountryDataChanged); }

// The window reads the whole message itself.
template <class Record, class Window>
Handler passTo(void (Window::*member)(const Message&)) {
  // `Record` only selects the message; its fields aren't used here.
  return on<Record>([member](const Record&, const Message& message) { tell(member, message); });
}

// ---- Countries

Handler officer(CountryOffice office, void (CCountry::*appoint)(const CountryOfficer*)) {
  // One record type serves six offices. The office gives the handler its message id, and `appoint`
  // names the setter that stores the officer, so both must be changed together in the table.
  const auto handle = [appoint](const CountryOfficer& record) {
    (countries().*appoint)(&record);
    countryDataChanged();
  };
  return on<CountryOfficer>(handle, CountryOfficer::idFor(office));
}

void takeWarFields(const WarFieldList& list, const Message& message) {
  // The argument tells the two uses of this window apart: 1 for declaring war, 0 otherwise. The
  // list goes only to the one it was sent for.
  if (auto* const window = windows().window<ZELGuiChangeWarField>(list.toDeclareWar ? 1 : 0))
    window->RefreshWarField(message);
}

// The country page asks about the player's own country, all others about that of the map. An answer that
// names neither counts for both.
void takeTax(const stTaxCountryUserCmd& tax) {
  // Say the map belongs to country 3 and the player to 5. An answer for 3 sets only `m_taxRate`,
  // one for 5 only `m_rewardShare`, and one for 7 sets both. If map and player share a country,
  // its answer sets both as well.
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  const bool ofMap = tax.countryId == countries().countryOfMap();
  // Before there is a main player, no answer counts as his, so `m_taxRate` is set in any case.
  const bool ofPlayer = player && tax.countryId == player->countryId();
  // Kept from before the assignment, so that the crafting window counts its materials again only
  // if the rate really changed.
  const uint32_t formerRate = countries().m_taxRate;
  if (ofMap || !ofPlayer) countries().m_taxRate = tax.percent;
  if (ofPlayer || !ofMap) countries().m_rewardShare = tax.percent;
  countryDataChanged();
  tell(&ZELGuiNpcDialog::ShowRevenue);
  if (countries().m_taxRate != formerRate) tell(&ZELGuiNpcMake::countMaterialsAgain);
}

void takeTreasury(const stFiskCountryUserCmd& treasury) {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  const bool ofPlayer = player && treasury.countryId == player->countryId();
  // Unlike a tax answer, a treasury that belongs to neither country is dropped, and the stored one
  // stays.
  if (!ofPlayer && treasury.countryId != countries().countryOfMap()) return;
  countries().SetObject(&treasury);
  tell(&ZELGuiNpcDialog::ShowCountrySaveBox);
}

void takeKing(const stUpdateCountryKingUserCmd& king) {
  countries().SetKing(&king);
  countryDataChanged();
  // The scene isn't tested here; `ParseCountryMessage` dispatches only when there is one. The king
  // is stored first so that the labels are rebuilt from the new data.
  ZELGameScene::getInstance()->refreshAllNameLabels();
}

void takeNote(const stCountryNoteCmd&, const Message& message) {
  countries().SetNote(message);
  countryDataChanged();
}

// Values other than 0 and 1 show nothing.
void showRefusal(const CountryRefusal& refusal) {
  if (refusal.value == 1) windows().AddMessageBox("Quốc gia này tạm thời không thể vào!");
  if (refusal.value == 0) windows().AddMessageBox("Quốc gia này tạm thời không thể đăng ký!");
}

// After the head comes a bitmap indexed by country id, in which a set bit means that the country
// is not weak. A country whose byte lies beyond the message counts as weak, as does one whose id
// is above `kHighestId`.
void showWeakCountries(const WeakCountries& head, const Message& message) {
  // Limits how far the bitmap is read: id 9999 lies in byte 1249 after the head.
  constexpr uint32_t kHighestId = 9999;
  std::vector<std::string> weak;
  for (const CCountry::Country& country : countries().m_countries) {
    const uint32_t id = country.id;
    // Neutral regions that share the unknown id aren't real countries and would otherwise be
    // listed.
    if (id == CCountry::kUnknownCountry && CCountry::isNeutralRegion(country.name.view())) continue;
    const uint8_t* const bits = id <= kHighestId ? message.at<uint8_t>(sizeof head + id / 8) : nullptr;
    // For id 10 this is bit 2 of byte 1: 10 / 8 is 1 and 10 % 8 is 2. The shift binds tighter than
    // the `&`, so the bit is moved down before it is tested.
    if (!bits || !(*bits >> id % 8 & 1)) weak.push_back(countries().nameOf(id));
  }
  if (weak.empty()) {
    windows().AddMessageBox("Hiện tại không có quốc gia yếu!");
    return;
  }
  constexpr size_t kMost = 3;
  std::string names;
  // The names keep the order of `m_countries`; with five weak countries the first three are named.
  for (size_t i = 0; i < std::min(weak.size(), kMost); ++i) names += (i == 0 ? "" : ", ") + weak[i];
  windows().AddMessageBox("Quốc gia yếu nhất hiện tại: " + names);
}

// `passTo` is for messages that only a window needs, while the `on` entries mostly update
// `CCountry` first. An entry made with `passTo` has no effect while its window is closed.
const Handler kCountryHandlers[] = {
    on<WarFieldList>(takeWarFields),
    passTo<WarResultList>(&ZELGuiCountryWarQuery::SetWarResultList),
    passTo<WarStatisticsList>(&ZELGuiCountryWarQuery::SetWarStatList),
    passTo<WarPlanList>(&ZELGuiCountryWarQuery::SetWarPlanList),
    on<stTaxCountryUserCmd>(takeTax),
    on<stFiskCountryUserCmd>(takeTreasury),
    on<stUpdateCountryStarCmd>([](const stUpdateCountryStarCmd&, const Message& message) {
      countries().UpdateCountryStarList(message);
    }),
    on<stSetCountryDareUserCmd>(
        [](const stSetCountryDareUserCmd& war) { countries().UpdateCountryWarFlag(&war); }),
    on<stUpdateCountryKingUserCmd>(takeKing),
    on<CountryRefusal>(showRefusal),
    on<stCountryNoteCmd>(takeNote),
    passTo<GeneralRank>(&ZELGuiNpcDialog::ShowGenInfo),
    on<WeakCountries>(showWeakCountries),
    passTo<HeldCities>(&ZELGuiNpcDialog::ShowOccupierTongList),
    passTo<HeldTerritories>(&ZELGuiNpcDialog::ShowOccupierSeptList),
    officer(CountryOffice::Catcher, &CCountry::SetCatcher),
    officer(CountryOffice::Catchex, &CCountry::SetCatchex),
    officer(CountryOffice::Censor, &CCountry::SetCensor),
    officer(CountryOffice::Censos, &CCountry::SetCensos),
    officer(CountryOffice::Yuanshuai, &CCountry::SetYuanshuai),
    officer(CountryOffice::Zaixiang, &CCountry::SetZaixiang),
};

// ---- Challenges and calls for help

// The record goes back to the server with the answer in it.
template <class Record>
void askAndReturn(const std::string& question, const char* buttons, const Record& record) {
  // The record is captured by value, because the player answers after the handler has returned.
  // The reply is a second copy, since the captured one is const inside the lambda.
  const auto answer = [record](bool accepted) {
    Record reply = record;
    reply.answer = accepted ? Record::kYes : Record::kNo;
    send(reply);
  };
  askQuestion(question, answer, buttons);
}

// The message has no field for an answer, so the player isn't asked.
void logChallenge(const ChallengeMessage& challenge) {
  constexpr const char* kQuestions[] = {"[%s] Bang Hội phát động khiêu chiến, có chấp nhận không?",
                                        "[%s] Môn Phái phát động khiêu chiến, có chấp nhận không?",
                                        "[%s] Gia Tộc phát động khiêu chiến, có chấp nhận không?"};
  // Kinds 0 to 2 index the table; others are ignored. Each text needs exactly one `%s`, as it
  // serves as the format for the challenger's name.
  if (challenge.kind < 0 || challenge.kind >= std::ssize(kQuestions)) return;
  logLine(LogLevel::Debug, "challenge",
          textf(kQuestions[challenge.kind], challenge.challenger.text().c_str()));
}

void askForHelp(const HelpCall& call) {
  constexpr const char* kQuestions[] = {"Quốc vương cần sự trợ giúp của bạn, có đến ngay không?",
                                        "Bang chủ cần sự trợ giúp của bạn, có đến ngay không?",
                                        "Tộc trưởng cần sự trợ giúp của bạn, có đến ngay không?"};
  // The caller doesn't get his own call. The main player is tested first, so the scene is used
  // only after that test has passed.
  if (!ZELGameScene::getMainPlayer() || ZELGameScene::getInstance()->isMainPlayer(call.callerId)) return;
  if (call.kind >= 0 && call.kind < std::ssize(kQuestions))
    askAndReturn(kQuestions[call.kind], "Đồng ý|1|Enter|Hủy|2|Esc", call);
}

const Handler kDareHandlers[] = {on<ChallengeMessage>(logChallenge), on<HelpCall>(askForHelp)};

// ---- Alliances

// The protocol has no reply to this message, so the king isn't asked.
void logAllianceOffer(const AllianceRequest& offer) {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  // Only a king with `countryId` 0 in the offer gets as far as the log.
  if (!player || !player->IsKing() || offer.countryId != 0) return;
  logLine(LogLevel::Debug, "country",
          textf("%s muốn thiết lập liên minh với quốc gia ta, có đồng ý không?",
                countries().nameOf(offer.fromCountryId).c_str()));
}

// The names of allies have a color of their own.
void takeAlly(const stUpdateCountryAlly& ally) {
  countries().SetAllyCountry(&ally);
  // This must follow `SetAllyCountry`, or the labels would keep the colors of the former allies.
  ZELGameScene::getInstance()->refreshAllNameLabels();
}

void takeAllyInfo(const stRtnCountryAllyInfo& info) {
  countries().SetAllyCountryInfo(&info);
  ZELGameScene::getInstance()->refreshAllNameLabels();
  tell(&ZELGuiNpcDialog::RefreshAllyCountryInfo);
}

const Handler kAllyHandlers[] = {
    on<AllianceRequest>(logAllianceOffer),
    on<stUpdateCountryAlly>(takeAlly),
    on<stRtnCountryAllyInfo>(takeAllyInfo),
};

// ---- Armies

void takeArmies(const stRtnArmyListUserCmd& list, const Message& message) {
  // Kind 1 goes straight to the NPC dialog and isn't stored. Kind 0 is kept in `CCountry`, so it
  // is there even if no window is open; other kinds do nothing.
  if (list.kind == 1) tell(&ZELGuiNpcDialog::ShowCityArmyList, message);
  if (list.kind != 0) return;
  countries().SetCountryArmyList(message);
  countryDataChanged();
}

void askToJoinArmy(const ArmyInvitation& invitation) {
  // The army's name is translated before it is put into the question, but the invitation goes back
  // with the name as it came.
  askAndReturn(textf("Mời bạn gia nhập quân đội %s, bạn có đồng ý không?",
                     translate(invitation.army.text().c_str()).c_str()),
               "Đồng ý|1|Enter|Từ chối|2|Esc", invitation);
}

const Handler kArmyHandlers[] = {
    passTo<GeneralCandidates>(&ZELGuiCreateArmy::SetGenList),
    on<stRtnArmyListUserCmd>(takeArmies),
    passTo<ArmyDetail>(&ZELGuiNpcDialog::ShowArmyDetail),
    on<ArmyInvitation>(askToJoinArmy),
};

}  // namespace

bool ParseCountryMessage(const Message& message) {
  // `takeKing` relies on this test of the scene. Without a scene the result is false and no
  // handler runs.
  return ZELGameScene::getInstance() && dispatch(kCountryHandlers, message);
}

// No test of the scene is needed here: `askForHelp` makes its own.
bool ParseDareMessage(const Message& message) { return dispatch(kDareHandlers, message); }

bool ParseArmyMessage(const Message& message) { return dispatch(kArmyHandlers, message); }

bool ParseALLYMessage(const Message& message) {
  // `takeAlly` and `takeAllyInfo` use the scene without testing it, so the test has to come first.
  return ZELGameScene::getInstance() && dispatch(kAllyHandlers, message);
}
