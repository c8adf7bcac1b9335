#pragma once
// Rarely used members of a node, allocated on demand. Only for Node and Touches.
#include <map>
#include <optional>

#include "engine/scene/Events.h"
#include "engine/scene/Node.h"

namespace engine {

struct Node::Running {
  std::unique_ptr<Action::Step> step;
  int tag;
  uint64_t frame;  // in which it was started; it begins with the next one
  Action::Run run;
};

struct Node::Extras {
  std::unique_ptr<Tasks> tasks;
  std::vector<std::shared_ptr<Running>> actions;
  std::vector<std::shared_ptr<TouchListener>> listeners;
  std::function<bool(Vec2, float)> wheel;
  std::multimap<std::string, Listening> eventListeners;
  std::optional<std::pair<float, float>> drawnRange;
  std::map<std::string, RefPtr<Ref>> companions;
  std::vector<Key> keys;
  bool isMessage = false, interrupts = false;  // interrupts: the player hasn't caused it
  bool isNew = false, isUnexpected = false;    // until it is drawn: see Touches::markNew
  std::optional<int64_t> drawnMs;              // of the scene's children: when last
  int64_t takesPressesMs = 0;                  // from when on

  bool wantsInput() const { return !listeners.empty() || wheel || !keys.empty() || isMessage || isNew; }
};

}  // namespace engine
