// A precompiled chunk must be rejected or be safe to run.
#include "lua4/fuzz/Sandbox.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  Sandbox box;
  box.L->textOnly = false;
  if (size == 0 || data[0] != 27) return 0;
  if (lua_compilebuffer(box.L, reinterpret_cast<const char*>(data), size, "=fuzz")) return 0;
  box.run();
  return 0;
}
