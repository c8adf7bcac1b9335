/*
 * Connects an NPC's Lua script with its dialogue window. Registration wraps a table row and the
 * dialogue in a closure; when the script calls it, a callback takes both from the stack and,
 * except for queries, reads the arguments into a Call. Procedures change the page or send
 * requests, option builders append options through addOption, and queries return a number. Calls
 * of procedures and option builders are charged to the dialogue's script budget before their
 * arguments are copied; queries aren't charged.
 */
#include "gui/windows/npc/NpcScriptFunctions.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <optional>

#include "core/script/KLuaScript.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/windows/npc/NpcOptions.h"
#include "gui/windows/npc/TalkText.h"
#include "gui/windows/npc/ZELGuiNpcDialog.h"
#include "model/mounts/CCartoonPet.h"
#include "model/mounts/CompanionTexts.h"
#include "protocol/NpcServices.h"
#include "protocol/Quests.h"
#include "protocol/Send.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// One call from the script.
struct Call {
  ZELGuiNpcDialog& dialog;
  // Runs parallel to isText and holds at most five entries, because readCall stops there.
  std::vector<OptionArgument> arguments;
  std::vector<bool> isText;  // or a number, which converts to text

  // Fails for nil, booleans and tables as well as for missing arguments. The size is compared
  // first because the range over isText would otherwise run past its end.
  bool hasTexts(size_t count) const {
    return arguments.size() >= count &&
           std::all_of(isText.begin(), isText.begin() + static_cast<int>(count), std::identity());
  }
  // A missing argument reads as empty, so a handler may ask for more than its neededTexts
  // guarantees: AddDialogItemEx needs two texts but reads three.
  std::string text(size_t index) const {
    return index < arguments.size() ? arguments[index].text : std::string();
  }
  int32_t number(size_t index) const { return index < arguments.size() ? arguments[index].number : 0; }
  // Of a text that begins with digits.
  uint32_t decimal(size_t index) const {
    // strtoul stops at the first character that isn't a digit and gives 0 if there are no digits:
    // "12abc" is 12, "abc" is 0.
    return static_cast<uint32_t>(std::strtoul(text(index).c_str(), nullptr, 10));
  }
};

// ---- The player's cartoon pets

// Several may have one name.
std::string nameAndLevel(const CCartoonPet& pet) {
  // The braces convert the level to the type that %u expects and wouldn't compile if that could
  // lose bits.
  return textf("%s, cấp %u", pet.record.name.text().c_str(), unsigned{pet.record.level});
}

// The script counts from 1 and the list from 0, so position 1 asks for GetAt(0). A position below
// 1, or one without a pet, adds nothing. The option stores the pet's id as decimal text, the form
// in which confirmSaleCartoonPet reads it.
void addSaleCartoonPet(Call& call) {
  const int32_t position = call.number(0);  // from 1
  if (const CCartoonPet* pet = position >= 1 ? GetCartoonPetList()->GetAt(position - 1) : nullptr)
    call.dialog.AddDialogItemEx(nameAndLevel(*pet), call.text(1), std::to_string(pet->id));
}

void confirmSaleCartoonPet(Call& call) {
  const CCartoonPet* pet = GetCartoonPetList()->GetCartoon(call.decimal(1));
  if (pet && pet->record.trainingSeconds > 0)
    call.dialog.AddTalk(nameAndLevel(*pet) + " còn " + Second2String(pet->record.trainingSeconds) +
                        " thời gian tu luyện");
  // Added whether or not the id was found, since the pet only supplies the note about its
  // remaining training time. The id goes on as the script's own text.
  call.dialog.AddActionItem(call.text(0), NpcAction::SellPet, {call.text(1)});
}

// ---- Functions without a result

void sendTaskCommand(Call& call) {
  // The table only guarantees the first text, so the other two arguments are counted here.
  if (call.arguments.size() < 3) return;
  // The script's order is word, id, step. The step keeps its low 8 bits, so 256 would be sent as
  // 0.
  send(QuestCommand{.id = static_cast<uint32_t>(call.number(1)),
                    .word = fixedText<16>(call.text(0)),
                    .step = static_cast<uint8_t>(call.number(2))});
}

// Sends the number only from 1 to `highest`: with 3 as the limit, "3" is sent and "4" is dropped,
// as is a text without digits, which reads as 0. Because the limit is a template argument, each
// use is a plain function that fits into the table.
template <class Request, uint32_t highest>
void sendChoice(Call& call) {
  const uint32_t choice = call.decimal(0);
  if (choice >= 1 && choice <= highest) send(Request{.value = choice});
}

void showSavingBox(Call& call) {
  call.dialog.close();
  ZELGameGuiManager::getInstance()->AddSavingBoxDlg();
}

// The window closes even if there is no player whose horse could be sold.
void sellHorse(Call& call) {
  if (ZELMainPlayer* player = ZELGameScene::getMainPlayer()) player->SellHorse();
  call.dialog.close();
}

void resetHorseOwnStatus(Call&) {
  if (ZELMainPlayer* player = ZELGameScene::getMainPlayer()) player->ResetHorseOwnStatus();
}

void addInputDialog(Call& call) {
  ZELGameGuiManager::getInstance()->AddInputBox(call.text(0).c_str(), call.number(1), nullptr);
}

struct Procedure {
  const char* name;
  size_t neededTexts;  // the call is ignored unless it begins with so many texts
  void (*run)(Call&);
};

// Lambdas without captures convert to function pointers, so the table can be a compile-time
// constant whose rows have lasting addresses. The script's AddDialog runs a function on the
// current page; the dialogue's own method of that name clears the page first.
constexpr Procedure kProcedures[] = {
    {"BeginAddDialog", 0, [](Call& call) { call.dialog.BeginAddDialog(); }},
    {"AddTalk", 1, [](Call& call) { call.dialog.AddTalk(call.text(0)); }},
    {"AddDialog", 1, [](Call& call) { call.dialog.ExecuteScriptAction(call.text(0)); }},
    {"CloseNpcDialog", 0, [](Call& call) { call.dialog.close(); }},
    {"AddCloseItem", 1, [](Call& call) { call.dialog.AddCloseItem(call.text(0)); }},
    {"AddButtonItem", 1, [](Call& call) { call.dialog.AddCloseItem(call.text(0)); }},
    {"AddDialogItem", 2, [](Call& call) { call.dialog.AddDialogItem(call.text(0), call.text(1)); }},
    {"AddDialogItemEx", 2,
     [](Call& call) { call.dialog.AddDialogItemEx(call.text(0), call.text(1), call.text(2)); }},
    {"AddSaleCartoonPetCmd", 1, addSaleCartoonPet},
    {"ConfirmSaleCartoonPet", 1, confirmSaleCartoonPet},
    {"ShowSavingBox", 0, showSavingBox},
    {"SellHorse", 0, sellHorse},
    {"ResetHorseOwnStatus", 0, resetHorseOwnStatus},
    {"AddInputDialog", 1, addInputDialog},
    {"SendTaskCmd", 1, sendTaskCommand},
    {"SendGoTrainUserCmd", 1, sendChoice<GoTrainingRequest, 9>},
    {"SendGoFubenUserCmd", 1, sendChoice<GoInstanceRequest, 3>},
    {"RequestGiftList", 0, [](Call&) { ZELGuiNpcDialog::RequestGiftList(); }},
};

// Scripts call these, but they have no effect.
constexpr const char* kIgnored[] = {"EndAddDialog",
                                    "EndDialog",
                                    "DestroyTong",
                                    "DestroySept",
                                    "DestroySchool",
                                    "AddSpringCmdItem",
                                    "ResetSavingBoxOwnNum",
                                    "AddeSaleHorseCmd",
                                    "PlaySound",
                                    "TaskDialog",
                                    "AddSeptGoToMaleItem",
                                    "AddSeptGoToFemaleItem",
                                    "AddSeptExitHotspringItem"};

// ---- Queries. `player` may be null.

template <int boxes, uint32_t level>
int canBuySavingBox(const ZELMainPlayer* player) {
  // Asks for the exact number of chests, so that they are bought in order: with <1, 40> a player
  // of level 40 who has one chest gets 1, with none or two 0. Lua treats the number 0 as true, so
  // a script has to compare the answer.
  return player && player->level() >= level && player->GetSavingBoxNum() == boxes;
}

int alwaysZero(const ZELMainPlayer*) { return 0; }

struct Query {
  const char* name;
  int (*answer)(const ZELMainPlayer* player);
};

// Without a player GetLevel answers 1, and the other queries that look at the player answer 0.
constexpr Query kQueries[] = {
    {"GetLevel", [](const ZELMainPlayer* player) { return player ? static_cast<int>(player->level()) : 1; }},
    {"GetSavingBoxNum", [](const ZELMainPlayer* player) { return player ? player->GetSavingBoxNum() : 0; }},
    {"GetRealSavingBoxNum",
     [](const ZELMainPlayer* player) { return player ? player->GetRealSavingBoxNum() : 0; }},
    {"IsCanBuyFirstSavingBox", canBuySavingBox<0, 20>},
    {"IsCanBuy2ndSavingBox", canBuySavingBox<1, 40>},
    {"IsCanBuy3rdSavingBox", canBuySavingBox<2, 80>},
    {"GetCartoonPetNum", [](const ZELMainPlayer*) { return GetCartoonPetList()->size(); }},
    {"GetMainSkillType", alwaysZero},
    {"IsHasHorse", alwaysZero},
    {"GetHorseID", alwaysZero},
    {"IsHaveNewMail", alwaysZero},
    {"IsAttackPop", alwaysZero},
};

// ---- From the script to a row of a table. The dialogue and the row are the closure's upvalues, which Lua
// puts on the stack behind the arguments.

// Toward zero, keeping the low 32 bits.
int32_t truncated(double number) {
  // Lies below 2^63, about 9.22e18, because converting a larger double to int64_t is undefined.
  // NaN fails the comparison and gives 0 too. -3.7 becomes -3, and 4294967295 becomes -1, from
  // which a cast to uint32_t gets the original number back.
  constexpr double kLargest = 9e18;
  return std::abs(number) < kLargest ? static_cast<int32_t>(static_cast<int64_t>(number)) : 0;
}

// Takes whatever is on top, so the order of calls matters: first the row, which was pushed last,
// then the dialogue. Only after both are gone does lua_gettop count just the script's arguments.
template <class Upvalue>
Upvalue& popUpvalue(lua_State* state) {
  auto* upvalue = static_cast<Upvalue*>(lua_touserdata(state, -1));
  lua_pop(state, 1);
  return *upvalue;
}

// Nothing if the script has used up its budget.
std::optional<Call> readCall(lua_State* state) {
  constexpr int kMostArguments = 5;
  Call call{popUpvalue<ZELGuiNpcDialog>(state)};
  const int count = std::min(lua_gettop(state), kMostArguments);
  size_t bytes = 0;
  // Only strings are charged by length; a number or another value adds nothing to the fixed cost
  // of the call.
  for (int index = 1; index <= count; ++index)
    if (lua_type(state, index) == LUA_TSTRING) bytes += lua_strlen(state, index);
  // Comes before the copies below, so a refused call doesn't spend memory on its texts.
  if (!call.dialog.admitScriptCall(bytes)) return std::nullopt;

  for (int index = 1; index <= count; ++index) {
    const int32_t number = truncated(lua_tonumber(state, index));  // first: lua_tostring changes the value
    // Null for anything but strings and numbers. Such an argument is kept as an empty text with
    // isText false, so the later ones keep their positions.
    const char* text = lua_tostring(state, index);
    call.arguments.push_back({text ? text : "", number});
    call.isText.push_back(text != nullptr);
  }
  return call;
}

int callProcedure(lua_State* state) {
  const auto& procedure = popUpvalue<const Procedure>(state);
  std::optional<Call> call = readCall(state);
  // With a spent budget or too few texts the call does nothing and the script simply goes on.
  if (call && call->hasTexts(procedure.neededTexts)) procedure.run(*call);
  return 0;
}

int callOptionBuilder(lua_State* state) {
  const auto& builder = popUpvalue<const OptionBuilder>(state);
  const std::optional<Call> call = readCall(state);
  // hasTexts(1) also guarantees that there is an argument to cut off with subspan(1).
  if (call && call->hasTexts(1))
    addOption(call->dialog, builder, call->text(0), std::span(call->arguments).subspan(1));
  return 0;
}

// Takes off only the row. The dialogue may stay on the stack, because Lua takes the one result
// from the top.
int callQuery(lua_State* state) {
  lua_pushnumber(state, popUpvalue<const Query>(state).answer(ZELGameScene::getMainPlayer()));
  return 1;
}

// Passes over the text once and doesn't look at the joined ends again: "aabb" without "ab" is
// "ab".
std::string without(std::string_view text, std::string_view word) {
  std::string result;
  for (size_t at; (at = text.find(word)) != std::string_view::npos; text.remove_prefix(at + word.size()))
    result.append(text.substr(0, at));
  return result.append(text);
}

}  // namespace

void registerNpcScriptFunctions(KLuaScript& script, ZELGuiNpcDialog& dialog) {
  lua_State* state = script.state();
  // The order of the two pushes is the reverse of the one in which the callbacks pop them. The
  // const that is cast away for Lua comes back with popUpvalue's type.
  const auto add = [&](std::string_view name, lua_CFunction function, const void* row) {
    lua_pushuserdata(state, &dialog);
    lua_pushuserdata(state, const_cast<void*>(row));
    lua_pushcclosure(state, function, 2);
    lua_setglobal(state, std::string(name).c_str());
  };
  for (const Procedure& procedure : kProcedures) add(procedure.name, callProcedure, &procedure);
  for (const Query& query : kQueries) add(query.name, callQuery, &query);
  for (const OptionBuilder& builder : optionBuilders())
    if (!(builder.flags & OptionBuilder::kNotInScripts)) add(builder.name, callOptionBuilder, &builder);
  // Calling a name that isn't registered would be an error in Lua and would end the run, so these
  // get a function that returns nothing.
  for (const char* name : kIgnored) script.RegisterFunction(name, [](lua_State*) { return 0; });
}

std::string withoutMethodPrefixes(std::string_view script) {
  // The globals registered above belong to no object, so "this:AddTalk(x)" has to become
  // "AddTalk(x)" before the source is loaded.
  return without(without(script, "this:"), "dlg:");
}
