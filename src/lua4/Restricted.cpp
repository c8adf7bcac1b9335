// Limits for untrusted scripts. The step limit stops a loop at the same point on every machine; the time
// limit catches slow work that isn't counted in steps, such as the host's own functions.
#include <algorithm>

#include "lua4/Libraries.h"

namespace lua4 {
namespace {

using Clock = std::chrono::steady_clock;

constexpr int64_t kHandlerSteps = 1000;  // lets the error handler report why the script was stopped

}  // namespace

void startRun(lua_State* L) {
  L->allowance = {L->limits.steps, Clock::now() + std::chrono::milliseconds(L->limits.milliseconds), false};
}

void spend(lua_State* L, size_t steps) {
  if (L->protectedCalls == 0) return;  // the host's own work
  Allowance& left = L->allowance;
  left.steps -= static_cast<int64_t>(steps);
  if (left.steps >= 0 && Clock::now() < left.deadline) return;
  if (!left.stopped) {
    startRun(L);
    left.steps = kHandlerSteps;
    left.stopped = true;
    const CollectorPause pause(L);  // collecting would take all of these steps
    deliverMessage(L, "script runs too long");
  }
  left.steps = -1;  // a script that catches the error fails again at its next step
  failCode(L, LUA_ERRRUN);
}

}  // namespace lua4

void lua_openrestricted(lua_State* L, const lua_Limits& limits) {
  lua4::openBaseLibrary(L);
  lua_strlibopen(L);
  lua_mathlibopen(L);
  lua4::openTimeFunctions(L);
  // Scripts call these too. They find no file, and go on.
  for (const char* name :
       {"appendto", "closefile", "debug", "dofile", "execute", "exit", "flush", "getenv", "openfile", "read",
        "readfrom", "remove", "rename", "seek", "setlocale", "tmpname", "write", "writeto"})
    lua_register(L, name, [](lua_State*) { return 0; });
  L->restricted = true;
  L->textOnly = !limits.precompiled;
  L->limits = limits;
  L->memoryLimit = static_cast<size_t>(limits.kilobytes) << 10;
  L->threshold = std::min(L->threshold, L->memoryLimit);
}
