#include "engine/scene/Touches.h"

#include <algorithm>

#include "engine/base/App.h"
#include "engine/picture/Painter.h"
#include "engine/scene/Extras.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Widget.h"

namespace engine {
namespace {

constexpr int kOverlayLayer = 2;

}  // namespace

void Touches::setOrder(const Painter& painter) {
  m_places.clear();
  for (const auto& reached : painter.reached())
    m_places.push_back({reached.node, reached.layer, reached.globalZ});
  const Node* scene = app().scenes.running();
  std::stable_sort(m_places.begin(), m_places.end(), [scene](const Place& a, const Place& b) {
    if (a.layer != b.layer) return a.layer < b.layer;
    const bool sceneA = a.node.get() == scene, sceneB = b.node.get() == scene;
    if (sceneA != sceneB) return sceneA;  // the scene itself is asked last of all
    return a.globalZ < b.globalZ;
  });
}

bool Touches::offer(Node& node, const Touch& touch, bool first, bool& swallowed) {
  bool taken = false;
  const auto& listeners = node.m_extras->listeners;
  for (size_t i = listeners.size(); i-- > 0 && !swallowed;) {  // the newest first
    TouchListener* listener = listeners[i].get();
    if (!listener->enabled || listener->first != first || !listener->began) continue;
    const auto began = listener->began;  // may be replaced by its own call
    if (!began(touch)) continue;
    taken = true;
    if (node.onStage()) m_held.push_back({touch, &node, listener});
    if (!m_lastTaker) m_lastTaker = &node;
    swallowed = listener->swallow;
  }
  return taken;
}

bool Touches::press(int finger, Vec2 at) {
  lift(finger);  // a finger that was lost comes down anew
  const Touch touch{finger, at, at, at};
  m_fingers.push_back(touch);
  m_lastTaker = nullptr;
  const auto places = m_places;
  bool taken = false, swallowed = false;
  for (const bool first : {true, false}) {
    for (size_t i = places.size(); i-- > 0 && !swallowed;) {
      Node* node = places[i].node;
      if (!node || !node->onStage() || !node->isShown()) continue;
      if (places[i].layer < kOverlayLayer && app().scenes.fading()) continue;
      taken |= offer(*node, touch, first, swallowed);
    }
  }
  return taken;
}

// Calls for every listener that holds the finger and whose node is still on stage.
template <class Call>
void Touches::tell(int finger, Call call) {
  std::vector<Held> now;
  for (const Held& held : m_held)
    if (held.touch.id == finger) now.push_back(held);
  for (const Held& held : now)
    if (held.node && held.node->onStage()) call(held);
}

void Touches::drag(int finger, Vec2 at) {
  const auto known = std::find_if(m_fingers.begin(), m_fingers.end(),
                                  [&](const Touch& touch) { return touch.id == finger; });
  if (known == m_fingers.end()) return;
  known->before = known->at;
  known->at = at;
  const Touch touch = *known;
  tell(finger, [&](const Held& held) {
    if (const auto moved = held.listener->moved) moved(touch);
  });
}

void Touches::lift(int finger) {
  const auto known = std::find_if(m_fingers.begin(), m_fingers.end(),
                                  [&](const Touch& touch) { return touch.id == finger; });
  if (known == m_fingers.end()) return;
  const Touch touch = *known;
  m_fingers.erase(known);
  std::vector<Held> now;
  for (const Held& held : m_held)
    if (held.touch.id == finger) now.push_back(held);
  std::erase_if(
      m_held, [&](const Held& held) { return held.touch.id == finger && held.node && held.node->onStage(); });
  for (const Held& held : now)
    if (held.node && held.node->onStage())
      if (const auto ended = held.listener->ended) ended(touch);
}

void Touches::cancelAll() {
  m_fingers.clear();
  for (const Held& held : std::exchange(m_held, {}))
    if (held.node)
      if (const auto cancelled = held.listener->cancelled) cancelled(held.touch);
}

bool Touches::wheel(Vec2 at, float amount) {
  const auto places = m_places;
  for (size_t i = places.size(); i-- > 0;) {
    Node* node = places[i].node;
    if (!node || !node->onStage() || !node->isShown() || !node->m_extras->wheel) continue;
    if (places[i].layer < kOverlayLayer && app().scenes.fading()) continue;
    const auto wheel = node->m_extras->wheel;
    if (wheel(at, amount)) return true;
  }
  return false;
}

void Touches::endFrame() {
  std::vector<Held> gone;
  std::erase_if(m_held, [&](const Held& held) {
    if (held.node && held.node->onStage()) return false;
    gone.push_back(held);
    return true;
  });
  for (const Held& held : gone)
    if (held.node)  // removed, but somebody keeps it
      if (const auto cancelled = held.listener->cancelled) cancelled(held.touch);
}

void Touches::handOver(const Touch& touch, Widget& from, Widget& to) {
  std::erase_if(m_held,
                [&](const Held& held) { return held.touch.id == touch.id && held.node.get() == &from; });
  if (to.m_listener && to.begin(touch)) m_held.push_back({touch, &to, to.m_listener});
}

}  // namespace engine
