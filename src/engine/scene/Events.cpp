#include "engine/scene/Events.h"

#include <algorithm>

namespace engine {

struct Listening::Ear {
  std::function<void()> call;
};

Listening Events::on(const std::string& name, std::function<void()> call) {
  if (!call) return {};
  auto& ears = m_ears[name];
  std::erase_if(ears, [](const auto& ear) { return ear.expired(); });
  Listening listening;
  listening.m_ear = std::make_shared<Listening::Ear>(Listening::Ear{std::move(call)});
  ears.push_back(listening.m_ear);
  return listening;
}

void Events::emit(const std::string& name) {
  if (!m_enabled) return;
  const auto found = m_ears.find(name);
  if (found == m_ears.end()) return;
  const auto now = found->second;  // who comes during the event waits for the next one
  for (const auto& listener : now)
    if (const auto ear = listener.lock()) ear->call();
}

}  // namespace engine
