// Any text must be rejected or compile to valid code that terminates.
#include <cstdlib>

#include "lua4/fuzz/Sandbox.h"

namespace {

void checkCode(const lua4::Prototype& p) {
  std::vector<int16_t> heights;
  int most = 0;
  if (!lua4::stackHeights(p, &heights, &most) || most > p.stackSize) std::abort();
  for (const lua4::Prototype* inner : p.functions) checkCode(*inner);
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  Sandbox box;
  if (lua_compilebuffer(box.L, reinterpret_cast<const char*>(data), size, "=fuzz")) return 0;
  checkCode(*box.L->top[-1].function->prototype);
  box.run();
  return 0;
}
