#pragma once
#include <string>

#include "lua4/State.h"

namespace lua4 {

void openBaseLibrary(lua_State*);                        // without dofile
void openTimeFunctions(lua_State*);                      // `date` and `clock`
void callAlert(lua_State*, const std::string& message);  // the global _ALERT, when it is a function

}  // namespace lua4
