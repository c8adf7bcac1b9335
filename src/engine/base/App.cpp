/*
 * Keeps the one pointer to the running App; app() logs and aborts while none is set, which
 * hasApp() lets callers check first.
 */
#include "engine/base/App.h"

#include <cstdlib>

#include "engine/base/Log.h"

namespace engine {
namespace {

App* g_app = nullptr;

}  // namespace

App& app() {
  if (!g_app) {
    logLine(LogLevel::Error, "engine", "app() was called before the program started or after it ended");
    std::abort();
  }
  return *g_app;
}

bool hasApp() { return g_app != nullptr; }
void setApp(App* next) { g_app = next; }

}  // namespace engine
