#include "engine/widget/Tour.h"

#include "engine/base/App.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Node.h"
#include "engine/widget/Finder.h"

namespace engine {

bool Tour::shows(const std::string& what) const { return findOnScreen(what) != nullptr; }

bool Tour::see(const std::string& what, float seconds) {
  const int64_t end = app().clock.steadyMs() + static_cast<int64_t>(seconds * 1000);
  while (!app().loop.exit()) {
    if (shows(what)) return true;
    if (app().clock.steadyMs() >= end) break;
    frame();
  }
  logLine(LogLevel::Info, "tour", "never seen: " + what);
  return false;
}

bool Tour::tap(const std::string& what, float seconds) {
  if (!see(what, seconds)) return false;
  // The press may close the node's window.
  const RefPtr<Node> node = findOnScreen(what);
  press(centerOf(*node.get()));
  const bool taken = !node->onStage() || tookLastPress(*node.get());
  lift();
  // SDL may deliver the press a frame late, together with the release that closes the window.
  return taken || !node->onStage() || tookLastPress(*node.get());
}

void Tour::wait(float seconds) {
  const int64_t end = app().clock.steadyMs() + static_cast<int64_t>(seconds * 1000);
  do {
    if (!frame()) return;
  } while (app().clock.steadyMs() < end);
}

}  // namespace engine
