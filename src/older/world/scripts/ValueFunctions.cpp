// Numbers, files and task values for scripts.
#include <algorithm>
#include <array>
#include <cstdlib>

#include "core/Global.h"
#include "core/Random.h"
#include "core/files/Paths.h"
#include "core/files/PlayerFiles.h"
#include "core/packs/KPakFile.h"
#include "core/settings/KIniFile.h"
#include "core/settings/KTabFile.h"
#include "core/text/ZrtStrings.h"
#include "engine/base/LocalTime.h"
#include "engine/base/Log.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/KPlayer.h"
#include "older/world/scripts/GameScriptFuns.h"
#include "older/world/shell/Globals.h"

namespace {

using script::number;
using script::result;
using script::text;

// ---- Bits and bytes of a number, counted from 1

int LuaGetBit(lua_State* state) {
  // Reads bits 1 to 31, and other positions give 0. For the value 5, bit 3 is 5 >> 2 & 1 = 1 and
  // bit 2 is 0.
  const auto value = static_cast<uint32_t>(number(state, 1));
  const int bit = number(state, 2);
  return result(state, bit >= 1 && bit <= 31 ? value >> (bit - 1) & 1 : 0);
}
// Only sets a bit and never clears one: 1 with bit 3 becomes 5. Bit 32 is the sign, so setting it
// in 0 gives -2147483648. Other positions return the number unchanged.
int LuaSetBit(lua_State* state) {
  auto value = static_cast<uint32_t>(number(state, 1));
  const int bit = number(state, 2);
  if (bit >= 1 && bit <= 32) value |= uint32_t{1} << (bit - 1);
  return result(state, static_cast<int>(value));
}
// Bytes 1 to 3 come back as 0 to 255, byte 4 as -128 to 127. For 4660, which is 0x1234, byte 2 is
// 18; for -16777216, byte 4 is -1.
int LuaGetByte(lua_State* state) {
  const int value = number(state, 1), byte = number(state, 2);
  if (byte < 1 || byte > 4) return result(state, 0);
  const int shifted = value >> (8 * (byte - 1));  // the highest one keeps its sign
  return result(state, byte == 4 ? shifted : shifted & 0xFF);
}
// Clears the byte, then puts in the low 8 bits of the third argument: 4660 (0x1234) with byte 1
// set to 255 gives 4863 (0x12FF). The mask keeps a larger argument from spilling into the next
// byte, so 256 stores 0.
int LuaSetByte(lua_State* state) {
  auto value = static_cast<uint32_t>(number(state, 1));
  const int byte = number(state, 2);
  if (byte >= 1 && byte <= 4) {
    const int shift = 8 * (byte - 1);
    value = (value & ~(uint32_t{0xFF} << shift)) | (static_cast<uint32_t>(number(state, 3)) & 0xFF) << shift;
  }
  return result(state, static_cast<int>(value));
}
int LuaMATH_GetBit(lua_State* state) {
  if (script::count(state) < 3) return result(state, 0);
  return result(state, ZRT_StringGetValue(number(state, 1), number(state, 2), number(state, 3)));
}

// ---- Task values

Global<std::array<int, 4000>> g_TempValue;  // until the client ends; shared by all scripts

// Has to hold before g_TempValue is indexed; the valid indexes are 0 to 3999.
bool isTemp(int index) { return index >= 0 && index < static_cast<int>(g_TempValue->size()); }
KPlayerTask& tasks() { return Player[1].m_cTask; }

// The index is the last argument, so any before it are ignored. An index out of range gives nil,
// which a script can tell from a stored 0.
int LuaGetTempTaskValue(lua_State* state) {
  const int index = number(state, script::count(state));
  if (isTemp(index)) return result(state, g_TempValue[static_cast<size_t>(index)]);
  lua_pushnil(state);
  return 1;
}
// Takes the last two arguments as index and value: with 7, 120, 5 it stores 5 at 120. With fewer
// than two, or an index out of range, nothing is stored.
int LuaSetTempTaskValue(lua_State* state) {
  const int last = script::count(state), index = number(state, last - 1);
  if (last >= 2 && isTemp(index)) g_TempValue[static_cast<size_t>(index)] = number(state, last);
  return 0;
}
int LuaGetTaskValue(lua_State* state) { return result(state, tasks().GetSaveVal(number(state, 1))); }
int LuaSetTaskValue(lua_State* state) {
  tasks().SetSaveVal(number(state, 1), number(state, 2));
  return 0;
}
// Sends the task's number to the server, then returns the value that the client holds for that
// same task.
int LuaGetDeathSkill(lua_State* state) {
  SendClientSetTaskVal(number(state, 1));
  return LuaGetTaskValue(state);
}
// Added as unsigned, because signed overflow is undefined. The sum wraps instead: 2147483647 plus
// 1 is stored as -2147483648.
int LuaAddTaskValue(lua_State* state) {
  const int task = number(state, 1);
  tasks().SetSaveVal(task, static_cast<int>(static_cast<uint32_t>(tasks().GetSaveVal(task)) +
                                            static_cast<uint32_t>(number(state, 2))));
  return 0;
}

// ---- Files

// The file that a script names. Never one of the player's: a script can tell the server what it has read.
const char* dataFile(lua_State* state) { return isPlayersFile(text(state, 1)) ? "" : text(state, 1); }

int LuaMessage(lua_State* state) {
  engine::logLine(engine::LogLevel::Info, "script", text(state, 1));
  return 0;
}

// Runs the file in the caller's own Lua state, so the functions and globals that it defines stay
// available to the caller. It runs only if the whole file could be read, and the script's name for
// it serves as the chunk name in Lua's error messages.
int LuaIncludeFile(lua_State* state) {
  KPakFile file;
  if (!file.Open(dataFile(state))) return 0;
  std::string code(file.Size(), '\0');
  if (file.Read(code.data(), code.size()) == code.size())
    lua_dobuffer(state, code.data(), code.size(), text(state, 1));
  return 0;
}

// Row and column may each be a number or a name. A cell that isn't found gives "", while a file
// that doesn't load gives no result at all. The table is loaded anew on each call.
int LuaGetTabFileInfo(lua_State* state) {
  KTabFile table;
  if (!table.Load(dataFile(state))) return 0;
  char cell[1024] = "";
  // The Lua type decides, not lua_isnumber, so a string of digits is still looked up as a name.
  const bool rowNumber = lua_type(state, 2) == LUA_TNUMBER, columnNumber = lua_type(state, 3) == LUA_TNUMBER;
  const int row = rowNumber ? number(state, 2) : table.FindRow(text(state, 2));
  if (columnNumber) {
    table.GetString(row, number(state, 3), "", cell, sizeof cell);
  } else {
    table.GetString(row, text(state, 3), "", cell, sizeof cell);
  }
  return result(state, cell);
}
// Gives two results even if the file doesn't load, then 0 and 0. The row of headings isn't
// counted, so a table with 11 rows gives 10.
int LuaGetTabRowAndCol(lua_State* state) {
  KTabFile table;
  const bool loaded = table.Load(dataFile(state));
  result(state, loaded ? table.GetHeight() - 1 : 0);
  return 1 + result(state, loaded ? table.GetWidth() : 0);
}
// Only tells whether the file loads: the table is dropped on return, so TabFile_UnLoad has nothing
// to release.
int LuaTabFile_Load(lua_State* state) {
  KTabFile table;
  return result(state, table.Load(dataFile(state)));
}
int LuaGetIniFileInfo(lua_State* state) {
  KIniFile file;
  if (!file.Load(dataFile(state))) return 0;
  // A fourth argument other than 0 asks for the value as text, otherwise it is read as an integer.
  // The defaults are "" and 0.
  if (number(state, 4)) {
    char value[1024] = "";
    file.GetString(text(state, 2), text(state, 3), "", value, sizeof value);
    return result(state, value);
  }
  int value = 0;
  file.GetInteger(text(state, 2), text(state, 3), 0, &value);
  return result(state, value);
}

// The first run of rows whose cell contains a text: its length, the table's width, its first and last row.
int LuaGetTaskAwardMatrix(lua_State* state) {
  // Rows start at 2, below the headings. If rows 4 to 6 of 8 match, the results are 3, the width,
  // 4 and 6. Without a match `first` ends past the last row, the second loop doesn't start, and
  // the results are 0, the width, 0 and 0. An empty search text is found in every cell, so the run
  // covers all the rows.
  KTabFile table;
  if (!table.Load(dataFile(state))) return 0;
  const auto matches = [&](int row) {
    char cell[128] = "";
    table.GetString(row, text(state, 2), "", cell, sizeof cell);
    return std::string_view(cell).find(text(state, 3)) != std::string_view::npos;
  };
  const int rows = table.GetHeight();
  int first = 2;
  while (first <= rows && !matches(first)) ++first;
  int end = first;
  while (end <= rows && matches(end)) ++end;
  const bool found = end > first;
  result(state, end - first);
  result(state, table.GetWidth());
  result(state, found ? first : 0);
  result(state, found ? end - 1 : 0);
  return 4;
}

// ---- Time, names and random numbers

int LuaGetLocalDate(lua_State* state) {
  return result(state, engine::localTime(std::time(nullptr), text(state, 1)).c_str());
}
// An empty or missing name gives 0 without being hashed.
int LuaFileName2Id(lua_State* state) {
  return result(state, *text(state, 1) ? g_FileName2Id(text(state, 1)) : 0);
}
int LuaGetRandomSeed(lua_State* state) { return result(state, g_GetRandomSeed()); }
// A negative limit is raised to 0 before the cast, which would turn -1 into 4294967295. The result
// goes back as a string.
int LuaGetRandomNum(lua_State* state) {
  return result(state,
                std::to_string(g_Random(static_cast<uint32_t>(std::max(number(state, 1), 0)))).c_str());
}
// The seed is at least 1: zero, negative and missing arguments all become 1.
int LuaSetRandomSeed(lua_State* state) {
  g_RandomSeed(static_cast<uint32_t>(std::max(number(state, 1), 1)));
  return 0;
}
// The two bounds may come in either order. The braces matter: this form of std::minmax returns
// copies, while the two-argument form would return references to temporaries. A negative bound
// gives no result, and equal bounds return that number without drawing one.
int LuaNewRandom(lua_State* state) {
  const auto [low, high] = std::minmax({number(state, 1), number(state, 2)});
  if (low < 0) return 0;
  return result(state,
                low == high ? low : RandomNum(static_cast<uint32_t>(low), static_cast<uint32_t>(high)));
}

// Several names lead to one function: SetDeathSkill is SetTask, IniFile_GetData is GetIniFileInfo,
// and TabFile_GetCell is GetTabFileInfo.
constexpr TLua_Funcs kRows[] = {
    {"GetTaskTemp", LuaGetTempTaskValue},
    {"SetTaskTemp", LuaSetTempTaskValue},
    {"print", LuaMessage},
    {"Mathematical", script::nothing},
    {"GetBit", LuaGetBit},
    {"GetByte", LuaGetByte},
    {"SetBit", LuaSetBit},
    {"SetByte", LuaSetByte},
    {"Include", LuaIncludeFile},
    {"IncludeLib", script::nothing},
    {"IL", script::nothing},
    {"GetTask", LuaGetTaskValue},
    {"SetTask", LuaSetTaskValue},
    {"SetDeathSkill", LuaSetTaskValue},
    {"GetDeathSkill", LuaGetDeathSkill},
    {"AddTask", LuaAddTaskValue},
    {"GetTabFileInfo", LuaGetTabFileInfo},
    {"GetIniFileInfo", LuaGetIniFileInfo},
    {"GetTabRowAndCol", LuaGetTabRowAndCol},
    {"IniFile_GetData", LuaGetIniFileInfo},
    {"TaskAwardMatrix", LuaGetTaskAwardMatrix},
    {"GetLocalDate", LuaGetLocalDate},
    {"FileName2Id", LuaFileName2Id},
    {"TabFile_Load", LuaTabFile_Load},
    {"TabFile_GetCell", LuaGetTabFileInfo},
    {"TabFile_GetRowCount", LuaGetTabRowAndCol},
    {"TabFile_UnLoad", script::nothing},
    {"GetRandomSeed", LuaGetRandomSeed},
    {"GetRandomNum", LuaGetRandomNum},
    {"NewRandom", LuaNewRandom},
    {"SetRandomSeed", LuaSetRandomSeed},
    {"MATH_GetBit", LuaMATH_GetBit},
};

}  // namespace

extern const std::span<const TLua_Funcs> kValueFunctions = kRows;
