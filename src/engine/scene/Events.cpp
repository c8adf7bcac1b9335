/*
 * Calls the listeners of a named event, holding them by weak pointers only; each Listening owns
 * its callback, so destroying it ends the subscription without any call here.
 */
#include "engine/scene/Events.h"

#include <algorithm>

namespace engine {

struct Listening::Ear {
  std::function<void()> call;
};

Listening Events::on(const std::string& name, std::function<void()> call) {
  if (!call) return {};
  auto& subscribers = m_ears[name];
  // Ended subscriptions are removed only when their name gains a listener; until then emit skips
  // them.
  std::erase_if(subscribers, [](const auto& ear) { return ear.expired(); });
  Listening listening;
  listening.m_ear = std::make_shared<Listening::Ear>(Listening::Ear{std::move(call)});
  subscribers.push_back(listening.m_ear);
  return listening;
}

void Events::emit(const std::string& name) {
  if (!m_enabled) return;
  const auto found = m_ears.find(name);
  if (found == m_ears.end()) return;
  const auto now = found->second;  // a copy: listeners added during the event get only later ones
  // Locking one at a time skips listeners that an earlier one has ended, and keeps a callback
  // alive while it runs.
  for (const auto& listener : now)
    if (const auto ear = listener.lock()) ear->call();
}

}  // namespace engine
