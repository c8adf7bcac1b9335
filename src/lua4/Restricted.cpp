#include <algorithm>

#include "lua4/Libraries.h"

void lua_openrestricted(lua_State* L, long steps, int kilobytes) {
  lua4::openBaseLibrary(L);
  lua_strlibopen(L);
  lua_mathlibopen(L);
  L->textOnly = true;
  L->steps = L->stepLimit = steps;
  L->memoryLimit = static_cast<size_t>(kilobytes) << 10;
  L->threshold = std::min(L->threshold, L->memoryLimit);
}
