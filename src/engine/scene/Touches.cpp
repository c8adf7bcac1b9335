#include "engine/scene/Touches.h"

#include <algorithm>
#include <utility>

#include "engine/base/App.h"
#include "engine/base/Clock.h"
#include "engine/picture/Painter.h"
#include "engine/scene/Extras.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Widget.h"
#include "engine/system/Keyboard.h"

namespace engine {
namespace {

constexpr int kOverlayLayer = 2;
constexpr int64_t kDoubleClickMs = 400;  // between the two presses
constexpr float kDoubleClickReach = 20;
constexpr int kKeyFinger = -1;       // the touch of a key
constexpr int64_t kReadingMs = 500;  // until keys answer a message, and until an unexpected one takes presses
constexpr int64_t kSeeingMs = 150;   // until what has appeared, or closed, by itself has been seen
constexpr int64_t kAtOnceMs = 150;   // after a press: what appears by then was opened by it
constexpr int kOwnPictures = 2;      // the same in frames, for slow ones: some buttons act a frame later
constexpr int64_t kHiddenMs = 1000;  // what was hidden for less than this only blinks

bool isWithin(const Node* node, const Node* ancestor) {
  while (node && node != ancestor) node = node->parent();
  return node;
}

}  // namespace

void Touches::setOrder(const Painter& painter) {
  m_readMs = std::exchange(m_drawnMs, app().clock.steadyMs());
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
  if (const Node* const message = messageAbove(nullptr); message != m_message) {
    m_message = message;
    m_messageMs = m_drawnMs;
  }
  noteNewNodes();
}

void Touches::markNew(Node& node) { node.extras().isNew = true; }

void Touches::markUnexpected(Node& node) {
  markNew(node);
  node.extras().isUnexpected = node.extras().interrupts = true;
}

void Touches::markClosing(const Node& panel) {
  if (!panel.onStage()) return;
  const Vec2 from = panel.toWorld({}), to = panel.toWorld({panel.size().width, panel.size().height});
  m_closedPlace = {from.x, from.y, to.x - from.x, to.y - from.y};
  m_closedMs = app().clock.steadyMs();
}

void Touches::noteNewNodes() {
  const bool isOwn = m_ownPictures > 0 || !m_pressedMs || m_drawnMs - *m_pressedMs <= kAtOnceMs;
  m_ownPictures = std::max(m_ownPictures - 1, 0);
  const auto note = [&](Node::Extras& node) {
    node.isNew = false;
    const bool isUnexpected = std::exchange(node.isUnexpected, false);
    if (isUnexpected || !isOwn)
      node.takesPressesMs =
          std::max(node.takesPressesMs, m_drawnMs + (isUnexpected ? kReadingMs : kSeeingMs));
  };
  for (const Place& place : m_places)
    if (place.node && place.node->m_extras->isNew) note(*place.node->m_extras);
  const Scene* const scene = app().scenes.running();
  if (!scene) return;
  for (Node* const window : scene->m_children) {
    if (!window || !window->m_visible) continue;
    Node::Extras& extras = window->extras();
    const auto before = std::exchange(extras.drawnMs, m_drawnMs);
    const bool wasInLastPicture = before == m_readMs;  // however long ago that was
    if (!wasInLastPicture && (!before || m_drawnMs - *before > kHiddenMs)) note(extras);
  }
}

Node* Touches::reachable(const Place& place) {
  Node* node = place.node;
  if (!node || !node->onStage() || !node->isShown()) return nullptr;
  return place.layer < kOverlayLayer && app().scenes.fading() ? nullptr : node;
}

std::vector<Touch>::iterator Touches::find(int finger) {
  return std::find_if(m_fingers.begin(), m_fingers.end(), [&](const Touch& one) { return one.id == finger; });
}

// Also for a node that left the scene while claiming the touch: it is notified at the end of the frame.
void Touches::hold(const Touch& touch, Node& node, const TouchListener* listener) {
  const auto exits = static_cast<uint16_t>(node.onStage() ? node.m_exits : node.m_exits - 1);
  for (const auto& own : node.m_extras->listeners)
    if (own.get() == listener) m_held.push_back(std::make_shared<Held>(Held{touch, &node, own, exits}));
}

// Releases the touches that pass the test, one by one, because each handler may affect the others.
template <class Test>
bool Touches::finish(Test test, std::function<void(const Touch&)> TouchListener::* handler) {
  bool any = false;
  for (const auto& held : std::vector(m_held)) {
    if (!test(*held) || !std::erase(m_held, held) || !held->node) continue;
    any = true;
    if (const auto call = (*held->listener).*handler) call(held->touch);
  }
  return any;
}

bool Touches::offer(Node& node, const Touch& touch, bool first, bool& swallowed) {
  bool taken = false;
  const auto listeners = node.m_extras->listeners;  // a handler may add or remove some
  for (size_t i = listeners.size(); i-- > 0 && !swallowed && node.onStage();) {  // the newest first
    TouchListener* listener = listeners[i].get();
    if (!listener->enabled || listener->first != first || !listener->began) continue;
    const auto began = listener->began;  // may be replaced by its own call
    if (!began(touch)) continue;
    taken = true;
    hold(touch, node, listener);
    if (!m_lastTaker || listener->swallow) m_lastTaker = &node;
    swallowed = listener->swallow;
  }
  return taken;
}

void Touches::noteInput() { m_inputMs = app().clock.steadyMs(); }

std::optional<int64_t> Touches::idleMs() const {
  if (!m_inputMs) return {};
  return app().clock.steadyMs() - *m_inputMs;
}

bool Touches::press(int finger, Vec2 at) {
  noteInput();
  // A second press with the same id means that the first touch was lost, so cancel it.
  finish([&](const Held& held) { return held.touch.id == finger && held.isHeard(); },
         &TouchListener::cancelled);
  std::erase_if(m_fingers, [&](const Touch& one) { return one.id == finger; });
  const Touch touch{finger, at, at, at};
  m_fingers.push_back(touch);
  m_lastTaker = nullptr;
  if (ignores(at)) return true;
  m_ownPictures = kOwnPictures;
  m_pressedMs = app().clock.steadyMs();
  m_quickPresses = isSecondClick(at) ? m_quickPresses + 1 : 0;
  noteClick(at, false);
  const auto places = m_places;
  bool taken = false, swallowed = false;
  for (const bool first : {true, false})
    for (size_t i = places.size(); i-- > 0 && !swallowed;)
      if (Node* node = reachable(places[i])) taken |= offer(*node, touch, first, swallowed);
  return taken;
}

Node* Touches::thingAt(Vec2 at) const {
  const auto hears = [at](const Node& node, const TouchListener& listener) {
    if (!listener.began || !listener.enabled || listener.first) return false;
    const Node* const own = dynamic_cast<const Layer*>(&node) ? nullptr : &node;
    const Node* const area = listener.area ? listener.area : own;
    return area && area->isShown() && area->covers(at);
  };
  for (size_t i = m_places.size(); i-- > 0;) {
    Node* const node = reachable(m_places[i]);
    if (!node) continue;
    const auto* const widget = dynamic_cast<const Widget*>(node);
    if (widget && widget->isTouchable()) {
      if (widget->isEnabled() && widget->holdsAt(at)) return node;
    } else if (std::ranges::any_of(node->m_extras->listeners,
                                   [&](const auto& listener) { return hears(*node, *listener); })) {
      return node;
    }
  }
  return nullptr;
}

void Touches::noteClick(Vec2 at, bool isRight) {
  Node* const thing = thingAt(at);
  m_click = Click{at, app().clock.steadyMs(), thing, !thing, isRight, m_places};
}

void Touches::closePopup(const std::function<void()>& close, bool pressGoesOn) {
  close();
  if (!pressGoesOn)
    forgetPress();
  else if (m_click)
    noteClick(m_click->at, m_click->isRight);
}

// The next row of a dense list, for example: it was there all the time, and so was what the click has hit.
bool Touches::isOnNeighbor(Vec2 at) const {
  const Node* const hit = m_click->thing.get();
  const Node* const thing = thingAt(at);
  return hit && thing && thing != hit && thingAt(m_click->at) == hit &&
         std::ranges::any_of(m_click->places, [=](const Place& place) { return place.node.get() == thing; });
}

// A press waits while a frame takes long, such as one that loads a window's pictures. So the time in which it
// may have happened counts, not that of its arrival.
bool Touches::isSecondClick(Vec2 at) const {
  return m_click && m_readMs - m_click->ms < kDoubleClickMs &&
         m_click->at.distance(at) <= kDoubleClickReach && !isOnNeighbor(at);
}

bool Touches::isUnseen(Vec2 at) const {
  if (m_closedPlace.contains(at) && m_readMs < m_closedMs + kSeeingMs) return true;
  for (const Node* node = thingAt(at); node; node = node->parent())
    if (node->m_extras && m_readMs < node->m_extras->takesPressesMs) return true;
  return false;
}

bool Touches::ignores(Vec2 at) const {
  if (isUnseen(at)) return true;
  if (!isSecondClick(at)) return false;
  const Node* const thing = thingAt(at);
  return m_click->isGround ? thing != nullptr : !thing || thing != m_click->thing.get();
}

void Touches::drag(int finger, Vec2 at) {
  noteInput();
  const auto known = find(finger);
  if (known == m_fingers.end()) return;
  known->before = std::exchange(known->at, at);
  if (m_click && m_click->at == known->start && known->start.distance(at) > kDoubleClickReach)
    m_click.reset();  // it scrolls or drags
  const Touch touch = *known;
  for (const auto& held : std::vector(m_held)) {
    if (held->touch.id != finger || !held->isHeard()) continue;
    held->touch = touch;
    if (const auto moved = held->listener->moved) moved(touch);
  }
}

void Touches::lift(int finger) {
  noteInput();
  const auto known = find(finger);
  if (known == m_fingers.end()) return;
  m_fingers.erase(known);
  if (finish([&](const Held& held) { return held.touch.id == finger && held.isHeard(); },
             &TouchListener::ended))
    m_ownPictures = kOwnPictures;
}

void Touches::cancelAll() {
  m_fingers.clear();
  finish([](const Held& held) { return held.isHeard(); }, &TouchListener::cancelled);
}

bool Touches::cancelLeft() {
  return finish([](const Held& held) { return !held.isHeard(); }, &TouchListener::cancelled);
}

// Offers what isn't a touch to the nodes at that place, until one takes it.
template <class Offer>
bool Touches::ask(Vec2 at, Offer offer) {
  const Node* cover = nullptr;  // the widget a touch would hit; only it and its ancestors are asked
  const auto holdsCover = [&](const Node* node) {
    for (const Node* above = cover; above; above = above->parent())
      if (above == node) return true;
    return !cover;
  };
  const auto places = m_places;
  for (size_t i = places.size(); i-- > 0;) {
    Node* node = reachable(places[i]);
    if (!node || !holdsCover(node)) continue;
    if (offer(*node)) return true;
    const auto* widget = dynamic_cast<Widget*>(node);
    if (widget && widget->isTouchable() && widget->isEnabled() && widget->holdsAt(at)) cover = widget;
  }
  return false;
}

// ---- Keys

void Touches::addMessage(Node& box) { box.extras().isMessage = true; }

bool Touches::isOnMessage(Vec2 at) const {
  for (const Node* node = thingAt(at); node; node = node->parent())
    if (node->m_extras && (node->m_extras->isMessage || node->m_extras->interrupts)) return true;
  return false;
}

// Null: there is none, or the field lies in front of it.
const Node* Touches::messageAbove(const Node* field) const {
  for (size_t i = m_places.size(); i-- > 0;) {
    const Node* const node = reachable(m_places[i]);
    if (!node) continue;
    if (field && isWithin(node, field)) return nullptr;
    if (node->m_extras->isMessage) return node;
  }
  return nullptr;
}

void Touches::pressKey(Key key, bool withShift, bool isHeld) {
  noteInput();
  m_ownPictures = kOwnPictures;
  Typing* const typing = app().keyboard.typing();
  const Node* const front = messageAbove(dynamic_cast<const Node*>(typing));
  const bool isInterrupted = front && front->m_extras->interrupts;
  const bool isAnswer =
      key == Key::Escape || (key == Key::Return && !(typing && (isInterrupted || typing->takesReturn())));
  const Node* const message = isAnswer ? front : nullptr;
  const int64_t now = app().clock.steadyMs();
  // Like a press, a key may have waited for a long frame.
  const bool isUnread = message && (message != m_message || m_readMs - m_messageMs < kReadingMs);
  const bool isAgain = isAnswer && !message && now - m_answeredMs < kReadingMs;  // meant for the message
  Typing* const field = message || isAgain ? nullptr : typing;
  if (!isHeld) m_keyField = field;
  if (field) {
    if (field == m_keyField) field->pressed(key, withShift);
    return;
  }
  if (isHeld || isUnread || isAgain) return;
  const auto places = m_places;
  for (size_t i = places.size(); i-- > 0;) {
    Node* const node = reachable(places[i]);
    if (!node) continue;
    const Size size = node->size();
    const Vec2 middle = node->toWorld({size.width / 2, size.height / 2});
    const Node* const thing = std::ranges::count(node->m_extras->keys, key) ? thingAt(middle) : nullptr;
    if (thing && isWithin(node, thing)) {
      if (auto* const field = dynamic_cast<Typing*>(node)) return field->pressed(key, withShift);
      forgetPress();  // two quick keys are no double click
      press(kKeyFinger, middle);
      lift(kKeyFinger);
      forgetPress();
      if (message) m_answeredMs = now;
      return;
    }
    if (node == message) return;
  }
}

bool Touches::wheel(Vec2 at, float amount) {
  noteInput();
  return ask(at, [&](Node& node) {
    const auto wheel = node.m_extras->wheel;  // may be replaced by its own call
    return wheel && wheel(at, amount);
  });
}

bool Touches::rightClick(Vec2 at) {
  noteInput();
  // It uses or wears an item, and its cell may hold another one by now.
  if (ignores(at) || (isSecondClick(at) && m_click->isRight)) return true;
  m_ownPictures = kOwnPictures;
  noteClick(at, true);
  return ask(at, [&](Node& node) {
    auto* const taker = dynamic_cast<RightClickable*>(&node);
    if (taker && dynamic_cast<Widget&>(node).holdsAt(at) && taker->rightClicked()) return true;
    const auto wheel = node.m_extras->wheel;
    return wheel && wheel(at, 0);  // scrolls nothing; only asks whether the node covers the place
  });
}

void Touches::handOver(const Touch& touch, Widget& from, Widget& to) {
  std::erase_if(m_held, [&](const auto& held) {
    return held->touch.id == touch.id && held->listener.get() == from.m_listener;
  });
  if (to.m_listener && to.onStage() && to.begin(touch)) hold(touch, to, to.m_listener);
}

}  // namespace engine
