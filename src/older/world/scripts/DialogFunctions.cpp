// Questions, talk and news of our own scripts. They reach the player like those of the server's scripts.
#include <cstring>

#include "older/world/figures/KNpc.h"
#include "older/world/player/DialogState.h"
#include "older/world/player/KPlayer.h"
#include "older/world/scripts/GameScriptFuns.h"
#include "older/world/scripts/KScriptSet.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/NoticeRecords.h"
#include "protocol/older/Scripts.h"

namespace {

using script::number;
using script::text;

constexpr size_t kLongestContent = 4095, kLongestCallback = 31;
constexpr int kMostOptions = 16;

// The four bytes of the number as they lie in memory, not its digits.
std::string bytesOf(int32_t value) { return {reinterpret_cast<const char*>(&value), sizeof value}; }

void show(PLAYER_SCRIPTACTION_SYNC action, const std::string& content) {
  // The action is a copy, so callers leave dataLength out. It has to be set before olderBytes
  // packs the action together with the content.
  action.dataLength = static_cast<int32_t>(content.size());
  const std::string bytes = olderBytes(action, content);
  player().DoScriptAction(action, {bytes.data(), bytes.size()});
}

// A text, or the number of one in the string table.
struct MainText {
  // Neither a number nor a string leaves `valid` false, and the functions below then show nothing.
  bool valid = false, isNumber = false;
  std::string content;
};
MainText mainText(lua_State* state, int index) {
  // The type of the value decides, not its look: the string "12" is a text, the number 12 an entry
  // of the table.
  if (lua_type(state, index) == LUA_TNUMBER) return {true, true, bytesOf(number(state, index))};
  if (!script::isText(state, index)) return {};
  return {true, false, std::string(engine::cutText(text(state, index), kLongestContent))};
}

// The functions that the player's answers call are those of this script.
void answersGoTo(const lua_State* state) {
  // If no loaded script runs in this state, the name set earlier stays.
  if (const KLuaScript* const script = g_GetScript(state))
    player().npc().SetstrInfo(kDialogScript, script->scriptName());
}

// ---- Questions

// "Shown/callback" or "Shown/#callback(parameter)"; without a callback "main" is called.
struct Option {
  std::string shown;
  DialogOption callback;
};
Option optionOf(std::string_view text) {
  // The search backwards starts at "/#" if there is one: "Give 10/10/#give(5)" has it at 10, so
  // "Give 10/10" is shown. Without "/#" it starts at the end, and the last slash divides: "Yes/ok"
  // shows "Yes" and calls "ok".
  const size_t slash = text.rfind('/', text.find("/#"));  // others belong to the words: "10/10"
  if (slash == std::string_view::npos) return {std::string(text), {"main", ""}};
  Option option{std::string(text.substr(0, slash)), {std::string(text.substr(slash + 1)), ""}};
  // For "Buy/#buy(3)" this replaces the function "#buy(3)" set above by "buy" and gives the
  // parameter "3".
  const size_t mark = text.find('#', slash);
  if (mark != std::string_view::npos)
    script::ExtractChars(text.substr(mark + 1), '(', ')', &option.callback.function,
                         &option.callback.parameter, 0);
  // The minimum makes resize only shorten; with the bare limit it would fill short names up with
  // zero bytes.
  option.callback.function.resize(std::min(option.callback.function.size(), kLongestCallback));
  option.callback.parameter.resize(std::min(option.callback.parameter.size(), kLongestCallback));
  return option;
}

// All questions end here. The callbacks stay with the player in m_Select and only the shown words
// go into the content, so the position of an option is what links the two. A question that isn't
// valid returns before anything is changed, and the answers to an earlier one remain.
void askPlayer(lua_State* state, const MainText& question, const std::vector<std::string>& options,
               bool withPicture, const char* picture = "") {
  if (!question.valid) return;
  answersGoTo(state);
  std::string content = question.content;
  int count = 0;
  for (const std::string& text : options) {
    if (count == kMostOptions) break;
    const Option option = optionOf(text);
    // The 1 is for the "|" before each option. With 4090 bytes used, an option of 4 still fits
    // (4095) and one of 5 doesn't. The loop ends there instead of trying shorter ones, so the
    // options shown are the first ones, without gaps.
    if (content.size() + 1 + option.shown.size() > kLongestContent)
      break;  // those that don't fit are left out
    content += "|" + option.shown;
    player().m_Select[static_cast<size_t>(count++)] = option.callback;
  }
  player().m_nSelectCount = count;
  show({.kind = ScriptActionKind::kQuestion,
        .count = static_cast<uint8_t>(count),
        .isResource = question.isNumber,
        .hasPicture = withPicture,
        .picture = fixedText<128>(picture)},
       content);
}

// Reads up to `most` entries beginning with `from`: from 2 with 16 allowed, the last is 17 or the
// end of the table. A count of 0 or less gives an empty list.
std::vector<std::string> entries(lua_State* state, int table, int from, int most) {
  std::vector<std::string> texts;
  const int last = std::min(lua_getn(state, table), from + most - 1);
  for (int i = from; i <= last; ++i) {
    lua_rawgeti(state, table, i);
    texts.emplace_back(text(state, -1));
    // Takes the entry off the stack again. The text was copied before, since Lua owns the
    // characters and may free them once the value is gone.
    lua_settop(state, -2);
  }
  return texts;
}

// Arguments: the text, the number of options, and the options as arguments or in a table.
int say(lua_State* state, bool withPicture) {
  const int arguments = script::count(state);
  if (arguments < 2) return 0;
  int count = number(state, 2);
  if (lua_type(state, 2) != LUA_TNUMBER) {
    // With a picture, the second argument may also be a text with "|" in it. Its leading digits
    // are then the number of options: "3|x" gives 3.
    if (!withPicture || !std::strchr(text(state, 2), '|')) return 0;
    count = std::atoi(text(state, 2));
  }
  std::vector<std::string> options;
  if (arguments >= 3 && lua_istable(state, 3)) {
    options = entries(state, 3, 1, std::min(count, kMostOptions));
  } else {
    // With options announced, the third argument has to be a text, or nothing is shown. With a
    // count of 0 the question stands alone.
    if (count > 0 && (arguments < 3 || !script::isText(state, 3))) return 0;
    // The announced count and the arguments that are there both limit this: with 3 announced and
    // only 2 passed, 2 are taken.
    for (int i = 3; i <= arguments && i < 3 + std::min(count, kMostOptions); ++i)
      options.emplace_back(text(state, i));
  }
  askPlayer(state, mainText(state, 1), options, withPicture);
  return 0;
}

int LuaSayUI(lua_State* state) { return say(state, false); }
int LuaSayNew(lua_State* state) { return say(state, true); }

int LuaCreateNewSayEx(lua_State* state) {
  // There is no count here; the table's length decides, up to kMostOptions.
  if (script::count(state) >= 2 && lua_istable(state, 2))
    askPlayer(state, mainText(state, 1), entries(state, 2, 1, kMostOptions), true);
  return 0;
}

int LuaCreateTaskSay(lua_State* state) {
  if (!lua_istable(state, 1) || lua_getn(state, 1) < 1) return 0;
  // Entry 1 is the question, so the options begin at 2. They are read first; then the question is
  // pushed and lies on top, where -1 finds it. It may stay there, as Lua drops what a function
  // leaves when it returns 0 results.
  const std::vector<std::string> options = entries(state, 1, 2, kMostOptions);
  lua_rawgeti(state, 1, 1);
  askPlayer(state, mainText(state, -1), options, true);
  return 0;
}

int LuaCreateSprSay(lua_State* state) {
  // Entry 1 is the picture, 2 the question, and options follow from 3. The length of at least 2
  // also guarantees that picture[0] exists.
  if (!lua_istable(state, 1) || lua_getn(state, 1) < 2) return 0;
  const std::vector<std::string> options = entries(state, 1, 3, kMostOptions);
  const std::vector<std::string> picture = entries(state, 1, 1, 1);
  lua_rawgeti(state, 1, 2);
  askPlayer(state, mainText(state, -1), options, true, picture[0].c_str());
  return 0;
}

// ---- Talk: the number of pages, the function to call at the end, the pages

int LuaTalkUI(lua_State* state) {
  const int arguments = script::count(state);
  if (arguments < 3 || !lua_isnumber(state, 1)) return 0;
  // No more pages than were passed: with 4 arguments, a wish for 5 becomes 2.
  const int wanted = std::min(number(state, 1), arguments - 2);
  // The first page decides for all of them. Numbers go out as digits here, not as four bytes:
  // pages 101 and 102 become "101|102|".
  const bool isNumber = lua_type(state, 3) == LUA_TNUMBER;
  std::string content;
  int pages = 0;
  for (; pages < wanted; ++pages) {
    const std::string page =
        (isNumber ? std::to_string(number(state, 3 + pages)) : std::string(text(state, 3 + pages))) + "|";
    // A page that doesn't fit ends the talk early; `pages` then counts only those in the content.
    if (content.size() + page.size() > kLongestContent) break;
    content += page;
  }
  answersGoTo(state);
  const std::string callback = script::isText(state, 2) ? text(state, 2) : "";
  if (!callback.empty()) {  // else a question that is open keeps its answers
    // The function to call at the end is kept as the only answer, in the place where questions
    // keep theirs.
    player().m_nSelectCount = 1;
    player().m_Select[0].function = callback.substr(0, kLongestCallback);
  }
  show({.kind = ScriptActionKind::kTalk,
        .count = static_cast<uint8_t>(pages),
        .isResource = isNumber,
        .lastPage = !callback.empty()},
       content);
  return 0;
}

// ---- News

int addNews(lua_State* state, uint8_t kind, const std::string& behind = {}) {
  const MainText news = mainText(state, 1);
  if (news.valid)
    show({.kind = ScriptActionKind::kNews, .count = kind, .isResource = news.isNumber},
         news.content + behind);
  return 0;
}

int LuaAddGlobalNews(lua_State* state) { return addNews(state, 0); }
int LuaAddSysNews(lua_State* state) { return addNews(state, 3); }

int LuaAddGlobalCountNews(lua_State* state) {
  if (script::count(state) < 2) return 0;
  // A count below 1, or one that isn't a number, becomes 1.
  return addNews(state, 1, bytesOf(std::max(number(state, 2), 1)));
}

int LuaAddGlobalTimeNews(lua_State* state) {
  if (script::count(state) < 6) return 0;
  // Arguments 2 to 6 are year, month, day, hour and minute, each cut to 16 bits.
  const auto part = [&](int index) { return static_cast<uint16_t>(number(state, index)); };
  const SYSTEMTIME until{
      .year = part(2), .month = part(3), .day = part(4), .hour = part(5), .minute = part(6)};
  return addNews(state, 2, {reinterpret_cast<const char*>(&until), sizeof until});
}

int LuaSendMessageInfo(lua_State* state) {
  const MainText line = mainText(state, 1);
  if (line.valid)
    show({.kind = ScriptActionKind::kLine, .count = 1, .isResource = line.isNumber}, line.content);
  return 0;
}

int LuaPlayMusic(lua_State* state) {
  // Only a text will do here; a number is ignored, though mainText would take it.
  if (script::isText(state, 1))
    show({.kind = ScriptActionKind::kMusic, .count = 1}, mainText(state, 1).content);
  return 0;
}

constexpr TLua_Funcs kWorldRows[] = {
    {"AddLocalNews", LuaAddGlobalNews},
    {"AddSysNews", LuaAddSysNews},
    {"AddLoaclTimeNews", LuaAddGlobalTimeNews},  // as scripts write it
    {"AddLocalCountNews", LuaAddGlobalCountNews},
};

// Several names may lead to one function: "Describe" is the same as "SayNew", and "AddLocalNews"
// the same as "AddGlobalNews".
constexpr TLua_Funcs kRows[] = {
    {"Say", LuaSayUI},
    {"SayNew", LuaSayNew},
    {"Describe", LuaSayNew},
    {"CreateTaskSay", LuaCreateTaskSay},
    {"CreateNewSayEx", LuaCreateNewSayEx},
    {"CreateSprSay", LuaCreateSprSay},
    {"Talk", LuaTalkUI},
    {"PutMessage", LuaSendMessageInfo},
    {"AddGlobalNews", LuaAddGlobalNews},
    {"AddGlobalTimeNews", LuaAddGlobalTimeNews},
    {"AddGlobalCountNews", LuaAddGlobalCountNews},
    {"AddLocalNews", LuaAddGlobalNews},
    {"AddSysNews", LuaAddSysNews},
    {"AddLocalTimeNews", LuaAddGlobalTimeNews},
    {"AddLocalCountNews", LuaAddGlobalCountNews},
    {"PlayMusic", LuaPlayMusic},
};

}  // namespace

extern const std::span<const TLua_Funcs> kDialogFunctions = kRows;
extern const std::span<const TLua_Funcs> WorldScriptFuns = kWorldRows;

int LuaAddNote(lua_State* state) {
  const MainText note = mainText(state, 1);
  // A zero byte parts the text from the number: "abc" makes 3 + 1 + 4 = 8 bytes. Without a second
  // argument the number is 0.
  if (note.valid)
    show({.kind = ScriptActionKind::kAction, .count = 1, .isResource = note.isNumber},
         note.content + '\0' + bytesOf(number(state, 2)));
  return 0;
}

// "buy(3)" in mode 0 gives "buy" and "3"; "a(b)c" gives "ac" and "b". Without `open` in the text,
// `inner` keeps what it held. `out` is cleared before the text is read, so the text must not be a
// view of it.
int script::ExtractChars(std::string_view text, char open, char close, std::string* out, std::string* inner,
                         int mode) {
  out->clear();
  if (mode) {
    *out = mode == 1 ? text.substr(0, text.find(open)) : text;
    return static_cast<int>(out->size());
  }
  bool inside = false;
  for (const char letter : text) {
    if (letter == open) {
      inside = true;
      inner->clear();
    } else if (letter == close) {
      inside = false;
    } else {
      *(inside ? inner : out) += letter;
    }
  }
  return static_cast<int>(out->size());
}
