// Rankings, and the text input that a server script asks for.
#include "gui/ZELGameGuiManager.h"
#include "gui/windows/rankings/ZELGuiTaiMiaoTopDialog.h"
#include "gui/windows/rankings/ZELGuiTopDialog.h"
#include "protocol/Handlers.h"
#include "protocol/ScriptInput.h"
#include "protocol/Send.h"
#include "scene/handlers/Handlers.h"
#include "scene/handlers/OpenWindow.h"

namespace {

// Rows beyond this are ignored, whatever count the message states.
constexpr int kMaxRows = 100;
// One less than the 50 bytes of the text field in the answer, which leaves room for the ending
// zero.
constexpr int kMaxScriptInput = 49;  // bytes

// Writes a zero into the last byte of each field. A text that fills its field loses its last byte,
// but reading it can no longer run on into the next field.
template <size_t... N>
void endTexts(FixedText<N>&... texts) {
  ((texts.bytes[N - 1] = 0), ...);
}
// One overload for each row type, chosen by rowsOf. A new row type needs its own, naming each of
// its text fields.
void normalize(PlayerRankInfo& row) { endTexts(row.countryName, row.name, row.unionName); }
void normalize(FlowerAltarInfo& row) { endTexts(row.countryName, row.name, row.flowerText); }
void normalize(HeroAltarInfo& row) { endTexts(row.name, row.unionName); }
void normalize(LoongAltarInfo& row) {
  endTexts(row.countryName);
  row.reserved = 0;
}

template <class List>
auto rowsOf(const List& list, const Message& message) {
  // A count of -5 becomes 0 and one of 250 becomes 100 before the list is read.
  const auto received = message.list<typename List::Row>(sizeof list, std::clamp(+list.count, 0, kMaxRows));
  // The rows are copied because normalize changes them, while the received message is const.
  std::vector rows(received.begin(), received.end());
  for (auto& row : rows) normalize(row);
  return rows;
}

template <class Window>
void refresh(void (Window::*rebuild)()) {
  // The window class is deduced from the method pointer. If no such window is open, the new rows
  // simply wait in the ranks manager.
  if (Window* const window = openWindow<Window>()) (window->*rebuild)();
}

// Builds the handler for a ranking that replaces its list as a whole: clear, add each row, then
// rebuild the window. Without the clearing, a second reply would add its rows to those of the
// first.
template <class List, class Window>
Handler ranking(void (ZELRanksMgr::*clear)(), void (ZELRanksMgr::*add)(const typename List::Row&),
                void (Window::*rebuild)()) {
  return on<List>([=](const List& list, const Message& message) {
    (GetRanksMgr()->*clear)();
    for (const auto& row : rowsOf(list, message)) (GetRanksMgr()->*add)(row);
    refresh(rebuild);
  });
}

void takeDefenders(const DefenderRanking& list, const Message& message) {
  // Two lists are kept apart by this flag. Only the one that the message is for gets cleared,
  // filled and shown again.
  const bool today = list.today == 1;
  GetRanksMgr()->ClearHeroList(today);
  for (const HeroAltarInfo& row : rowsOf(list, message)) GetRanksMgr()->AddHeroInfo(row, today);
  refresh(today ? &ZELGuiTopDialog::RefreshReroListT : &ZELGuiTopDialog::RefreshReroListY);
}

using Ranks = ZELRanksMgr;
using Board = ZELGuiTopDialog;
const Handler kRankingHandlers[] = {
    ranking<TempleRanking>(&Ranks::ClearLoongPearlList, &Ranks::AddLoongPearlInfo,
                           &ZELGuiTaiMiaoTopDialog::RefreshLoongPearlList),
    ranking<CombatPowerRanking>(&Ranks::ClearZhanLiList, &Ranks::AddZhanLiInfo, &Board::RefreshZhanLiList),
    ranking<LevelRanking>(&Ranks::ClearLevelupList, &Ranks::AddLevelupInfo, &Board::RefreshLevelupList),
    ranking<TicketRanking>(&Ranks::ClearTicketupList, &Ranks::AddTicketupInfo, &Board::RefreshTicketupList),
    ranking<FlowerRanking>(&Ranks::ClearFlowerList, &Ranks::AddFlowerInfo, &Board::RefreshFlowerList),
    ranking<KillStreakRanking>(&Ranks::ClearLianZhanList, &Ranks::AddLianZhanInfo,
                               &Board::RefreshLianZhanList),
    on<DefenderRanking>(takeDefenders),
};

void askForText(const ScriptInput& request) {
  // The token is copied out of the request, as the player answers long after the message has been
  // handled. It goes back with the text, in the same record type.
  const auto answer = [token = request.token.text()](const std::string& text) {
    send(ScriptInput{.token = fixedText<200>(token), .text = fixedText<50>(text)});
  };
  // The field in use has to be noted before the input box opens, since the box may take over the
  // typing. The weak pointer turns null if that field is destroyed meanwhile.
  const WeakPtr<TextField> typed(dynamic_cast<TextField*>(app().keyboard.typing()));
  ZELGameGuiManager::getInstance()->AddInputBox(request.text.text(), answer, kMaxScriptInput);
  if (typed) typed->beginEditing();  // what the player is writing isn't the answer
}

const Handler kScriptHandlers[] = {on<ScriptInput>(askForText)};

}  // namespace

bool ParseLoongMessage(const Message& message) { return dispatch(kRankingHandlers, message); }

bool LuaMessage(const Message& message) { return dispatch(kScriptHandlers, message); }
