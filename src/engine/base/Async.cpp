#include "engine/base/Async.h"

#include <atomic>
#include <utility>

namespace engine {
namespace {
std::atomic<bool> g_allowed = true;
}

void allowThreads(bool allowed) { g_allowed = allowed; }
bool areThreadsAllowed() { return g_allowed; }

std::future<void> runAsync(std::function<void()> function) {
  // Nobody asks the future for exceptions: one that got lost would leave its starter waiting.
  auto run = [function = std::move(function)]() noexcept { function(); };
  if (areThreadsAllowed()) return std::async(std::launch::async, std::move(run));
  run();
  std::promise<void> done;
  done.set_value();
  return done.get_future();
}

}  // namespace engine
