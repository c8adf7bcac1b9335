// Nothing calls these functions but GetPlayerIndex: they are for scripts about the map, which the client
// doesn't run.
#include "core/files/NameHash.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/objects/KObj.h"
#include "older/world/player/KPlayer.h"
#include "older/world/scripts/GameScriptFuns.h"
#include "older/world/shell/Globals.h"

using script::number;
using script::result;
using script::text;

namespace {

// Gives -1 if the global is missing or isn't a number. lua_settop(-2) takes the value off again,
// so the caller's arguments and their count are as before.
int globalNumber(lua_State* state, const char* name) {
  lua_getglobal(state, name);
  const int value = lua_isnumber(state, -1) ? number(state, lua_gettop(state)) : -1;
  lua_settop(state, -2);
  return value;
}

}  // namespace

// 1 if the script's global PlayerIndex is 1 and that player has a figure, otherwise -1; callers
// test for less than 1.
int GetPlayerIndex(lua_State* state) {
  return globalNumber(state, "PlayerIndex") == 1 && Npc->isSlot(Player[1].m_nNpcIndex) ? 1 : -1;
}
// Being in range isn't enough: the object has to carry its own slot number too, or the result is
// -1.
int GetObjIndex(lua_State* state) {
  const int slot = globalNumber(state, "ObjIndex");
  return Object_->isSlot(slot) && Object_[slot].m_Index == slot ? slot : -1;
}
// Here 0 is the valid index, so a caller has to compare with -1 and not test for zero.
int GetSubWorldIndex(lua_State* state) {
  return globalNumber(state, "SubWorld") == 0 && SubWorld->m_nIndex == 0 ? 0 : -1;
}

// Without an argument the result is -1, and no search is made for map 0.
int LuaSubWorldIDToIndex(lua_State* state) {
  return result(state, script::count(state) ? g_SubWorldSet->SearchWorld(number(state, 1)) : -1);
}
int LuaIndexToSubWorldID(lua_State* state) {
  return result(state, script::count(state) ? g_SubWorldSet->SearchWorldRows(number(state, 1)) : -1);
}
// Only index 0 has a name. `found` may be the end of the map, so it is read only when `known`
// holds; otherwise the name is "".
int LuaSubWorldName(lua_State* state) {
  constexpr int kName = 13;
  const auto found = SubWorld->m_MapTexts.find(kName);
  const bool known = script::count(state) && number(state, 1) == 0 && found != SubWorld->m_MapTexts.end();
  return result(state, known ? found->second.c_str() : "");
}

// Arguments: the map's index, x, y, a value that isn't used, and the script that runs on that cell.
int LuaSetOrAddTrap(lua_State* state) {
  // 0 stands for no script, and such a call sets no trap. `region` starts at -1 and has to come
  // out of Mps2Map as 0 or more, so the position is converted before `valid` is decided. The
  // result tells whether SetTrap was called.
  const uint32_t trap = *text(state, 5) ? nameHash(text(state, 5)) : 0;
  const int x = number(state, 2), y = number(state, 3);
  int region = -1, cellX = 0, cellY = 0, offX = 0, offY = 0;
  SubWorld->Mps2Map(x, y, region, cellX, cellY, offX, offY);
  const bool valid = trap && number(state, 1) == 0 && region >= 0;
  if (valid) SubWorld->SetTrap(x, y, trap);
  return result(state, valid);
}

// Lists the stack from the bottom up. Tables, nil and other values without a text leave the last
// column empty.
void myPrintLuaStackA(lua_State* state) {
  for (int i = 1; i <= lua_gettop(state); ++i)
    std::printf("%d: %s %s\n", i, lua_typename(state, lua_type(state, i)), text(state, i));
}
