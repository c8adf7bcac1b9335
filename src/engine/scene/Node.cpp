/*
 * Keeps the tree of nodes, puts them on and off stage, works out their transforms, draws them and
 * holds their actions and listeners. take and removeFromParent call followParent, which compares a
 * node with its parent and runs enterStage or exitStage; these list the node in the rosters of
 * app().loop or take it out. Hooks run in the middle of such changes, so parent and stage are read
 * again afterwards. While visit walks m_children, letGo only nulls a slot, and arrange closes the
 * gaps and sorts later.
 */
#include "engine/scene/Node.h"

#include <algorithm>
#include <numbers>
#include <utility>

#include "engine/base/App.h"
#include "engine/base/Log.h"
#include "engine/picture/Painter.h"
#include "engine/scene/Events.h"
#include "engine/scene/Extras.h"
#include "engine/scene/Loop.h"

namespace engine {

namespace {

uint32_t arrivals = 0;

// A node without a size may draw anywhere.
bool isNear(Rect box, std::pair<float, float> range) {
  // The margin is one own height on both sides: with the range 0 to 100, a box of height 20 counts
  // as near from y -40 to y 120.
  return box.height <= 0 || (box.y + 2 * box.height >= range.first && box.y - box.height <= range.second);
}

}  // namespace

Node::Node() = default;

Node::~Node() {
  for (Node* node : m_children) {
    if (!node) continue;
    node->m_parent = nullptr;
    Life::release(node);
  }
}

// ---- The tree

void Node::take(Node* child, int z) {
  if (!child) return;
  for (const Node* above = this; above; above = above->m_parent) {
    if (above != child) continue;
    logLine(LogLevel::Error, "engine", "a node can't become its own child: " + child->m_name);
    return;
  }
  // Taken before letGo gives up the old parent's share, which may be the last one.
  Life::retain(child);
  // letGo leaves m_onStage as it is, so a move between two parents on stage runs neither onExit
  // nor onEnter; followParent below acts only on a difference.
  if (child->m_parent) child->m_parent->letGo(child);
  child->m_parent = this;
  child->m_z = z;
  child->m_arrival = ++arrivals;
  // The new child has the latest arrival, so the order holds unless the last child has a higher z
  // or is a gap: after z 0, another 0 fits and -1 does not.
  if (!m_children.empty() && !(m_children.back() && m_children.back()->m_z <= z)) m_unsorted = true;
  m_children.push_back(child);
  if (!child->m_ownGlobalZ) child->inheritGlobalZ(m_globalZ);
  child->followParent();
  gained();
}

void Node::addChild(Node* child, int z, int tag) {
  if (!child) return;
  if (tag != -1) child->m_tag = tag;
  take(child, z);
}

void Node::addChild(Node* child, int z, const std::string& name) {
  if (!child) return;
  child->m_name = name;
  take(child, z);
}

void Node::letGo(Node* child) {
  const auto place = std::find(m_children.begin(), m_children.end(), child);
  if (place == m_children.end()) return;
  // A running visit goes by index, so the slot must stay; m_unsorted makes arrange remove it
  // afterwards.
  if (m_walked) {
    *place = nullptr;
    m_unsorted = true;
  } else {
    m_children.erase(place);
  }
  child->m_parent = nullptr;
  Life::release(child);
  lost(*child);
}

void Node::removeFromParent() {
  if (!m_parent) return;
  // An onExit that adds the node again, even to the same parent, changes its arrival, and the
  // removal must not undo that.
  const uint32_t arrival = m_arrival;
  if (m_onStage) exitStage();
  endActions();
  // An onExit may already have removed or moved it.
  if (m_parent && m_arrival == arrival) m_parent->letGo(this);
  // A move made by onExit finds the node still on stage and leaving, so it enters under its new
  // parent only here.
  followParent();
}

void Node::removeChildren() {
  for (Node* node : children())
    if (node->m_parent == this) node->removeFromParent();
}

void Node::removeChild(int tag) {
  if (Node* node = child(tag)) node->removeFromParent();
}

void Node::removeChild(const std::string& name) {
  if (Node* node = child(name)) node->removeFromParent();
}

Children Node::children() const {
  // Does nothing while the children are being walked; the copy below then leaves out the gaps and
  // is sorted itself.
  const_cast<Node*>(this)->arrange();
  Children all;
  all.reserve(m_children.size());
  for (Node* node : m_children)
    if (node) all.push_back(node);
  // The list itself is not changed while it is being iterated.
  if (m_unsorted) std::sort(all.begin(), all.end(), drawnBefore);
  return all;
}

void Node::arrange() {
  if (!m_unsorted || m_walked) return;
  m_unsorted = false;
  std::erase(m_children, nullptr);
  std::sort(m_children.begin(), m_children.end(), drawnBefore);
}

bool Node::drawnBefore(const Node* a, const Node* b) {
  return a->m_z != b->m_z ? a->m_z < b->m_z : a->m_arrival < b->m_arrival;
}

void Node::setZ(int z) {
  if (z == m_z) return;
  m_z = z;
  if (m_parent) m_parent->m_unsorted = true;
}

void Node::bringToFront() {
  m_arrival = ++arrivals;
  if (m_parent) m_parent->m_unsorted = true;
}

void Node::setGlobalZ(float z) {
  m_ownGlobalZ = true;
  if (z != m_globalZ) inheritGlobalZ(z);
}

void Node::inheritGlobalZ(float z) {
  m_globalZ = z;
  for (Node* node : m_children)
    if (node && !node->m_ownGlobalZ) node->inheritGlobalZ(z);
}

void Node::setVisible(bool visible) { m_visible = visible; }

bool Node::isShown() const {
  for (const Node* node = this; node; node = node->m_parent)
    if (!node->m_visible) return false;
  return true;
}

// Hooks may move any node, so every change to the tree ends with this call.
void Node::followParent() {
  // staysOnStage is false for a parent that is leaving, which makes the children leave during
  // exitStage and keeps those added by its onExit from entering. It is asked again after
  // exitStage, since onExit may have moved the node.
  const auto wanted = [this] { return m_parent && m_parent->staysOnStage(); };
  if (m_onStage && !wanted()) exitStage();
  if (!m_onStage && wanted()) enterStage();
}

void Node::enterStage() {
  m_onStage = true;
  Loop& loop = app().loop;
  if (m_updates) loop.updating.add(this, m_updateOrder);
  if (m_steps) loop.stepping.add(this);
  if (m_extras) {
    if (m_extras->tasks) m_extras->tasks->rest(false);
    if (!m_extras->actions.empty()) loop.acting.add(this);
  }
  for (Node* node : children()) node->followParent();
  // A child's onEnter may have taken this node off stage, or off and on again, in which case its
  // own onEnter has already run.
  if (m_onStage && !std::exchange(m_entered, true)) onEnter();
}

void Node::exitStage() {
  if (m_leaving) return;  // onExit may remove the node it belongs to
  m_leaving = true;
  if (std::exchange(m_entered, false)) onExit();
  for (Node* node : children()) node->followParent();
  // Comes before m_onStage is cleared, since endOwnActions takes the node out of loop.acting only
  // while it is on stage.
  endOwnActions();
  m_leaving = m_onStage = false;
  ++m_exits;
  Loop& loop = app().loop;
  if (m_updates) loop.updating.remove(this);
  if (m_steps) loop.stepping.remove(this);
  if (m_extras && m_extras->tasks) m_extras->tasks->rest(true);
}

// ---- Place

void Node::setRotation(float clockwiseDegrees) {
  if (clockwiseDegrees == m_rotation) return;
  m_rotation = clockwiseDegrees;
  // Exact at quarter turns, so that upright pictures stay on whole pixels.
  const float turn = std::remainder(clockwiseDegrees, 360.f);
  const float radians = turn * std::numbers::pi_v<float> / 180;
  // remainder gives -180 to 180, so 270 arrives as -90 and 540 as -180, hence the abs. A float pi
  // is inexact and would leave a tiny cosine at 90.
  m_cos = std::abs(turn) == 90 ? 0 : std::cos(radians);
  m_sin = std::abs(turn) == 180 ? 0 : std::sin(radians);
}

Transform Node::toParent() const {
  Vec2 pivot;
  if (m_anchor != Vec2{}) {
    const Size own = size();
    pivot = {m_anchor.x * own.width, m_anchor.y * own.height};
  }
  Transform t{m_cos * m_scale.x, -m_sin * m_scale.x, m_sin * m_scale.y, m_cos * m_scale.y, 0, 0};
  const Vec2 foot = m_anchorShifts ? m_position : m_position + pivot;
  // Chosen so that the pivot lands on foot. Size 100 by 50, anchor 0.5, position 200, 100 and
  // scale 2 give the pivot 50, 25 and the corner 100, 50; with m_anchorShifts off, foot is 250,
  // 125 and the corner 150, 75.
  t.x = foot.x - t.a * pivot.x - t.c * pivot.y;
  t.y = foot.y - t.b * pivot.x - t.d * pivot.y;
  return t;
}

Rect Node::box() const {
  const Size own = size();
  return toParent().apply(Rect{0, 0, own.width, own.height});
}

Vec2 Node::toWorld(Vec2 own) const {
  for (const Node* node = this; node; node = node->m_parent) own = node->toParent().apply(own);
  return own;
}

Vec2 Node::toOwn(Vec2 world) const {
  const Vec2 inParent = m_parent ? m_parent->toOwn(world) : world;
  return toParent().inverse().apply(inParent);
}

bool Node::covers(Vec2 world) const {
  const Size own = size();
  return Rect{0, 0, own.width, own.height}.contains(toOwn(world));
}

// ---- Look

Color4B Node::shade() const {
  // m_passed is what the parent wrote in its last visit: opacity 200 under 0.5 gives 100.
  return {m_color, m_passed == 1 ? m_opacity : static_cast<uint8_t>(std::lround(m_opacity * m_passed))};
}

void Node::visit(Painter& painter, const Transform& toScreen) {
  if (!m_visible) return;
  const Transform here = toScreen * toParent();
  arrange();
  // A rise in m_exits tells a node that was removed while being drawn from one that was off stage
  // from the start, which is still drawn.
  const uint16_t exits = m_exits;
  const auto present = [&] { return m_onStage || m_exits == exits; };  // any draw() may remove this node
  // Shared by both calls of showChildren: with z -2, -1, 0, 3 the first stops at index 2, draw()
  // runs, and the second goes on from there.
  size_t next = 0;
  const auto showChildren = [&](bool below) {
    const float passed = m_passesOpacity ? m_passed * m_opacity / 255 : m_passed;
    // Skips children added meanwhile: a child that moves itself to the front would be visited endlessly.
    for (const size_t end = m_children.size(); next < end && present(); ++next) {
      Node* node = m_children[next];
      if (!node) continue;
      if (below && node->m_z >= 0) return;
      if (m_extras && m_extras->drawnRange && !isNear(node->box(), *m_extras->drawnRange)) continue;
      node->m_passed = passed;
      node->visit(painter, here);
    }
  };
  ++m_walked;
  if (!m_children.empty()) showChildren(true);
  if (present()) draw(painter, here);
  if (m_extras && m_extras->wantsInput() && present()) painter.reach(*this, m_globalZ);
  if (next < m_children.size()) showChildren(false);
  --m_walked;
}

// ---- Time and input

Node::Extras& Node::extras() {
  if (!m_extras) m_extras = std::make_unique<Extras>();
  return *m_extras;
}

void Node::startUpdates(int order) {
  if (m_updates && order == m_updateOrder) return;
  // A Roster places a member when it is added and does not check for duplicates, so a new order
  // needs a removal first.
  stopUpdates();
  m_updates = true;
  m_updateOrder = order;
  if (m_onStage) app().loop.updating.add(this, order);
}

void Node::stopUpdates() {
  if (m_updates && m_onStage) app().loop.updating.remove(this);
  m_updates = false;
}

void Node::setStepping(bool on) {
  if (on == m_steps) return;
  m_steps = on;
  if (!m_onStage) return;
  if (on) {
    app().loop.stepping.add(this);
  } else {
    app().loop.stepping.remove(this);
  }
}

Tasks& Node::tasks() {
  auto& tasks = extras().tasks;
  if (!tasks) {
    tasks = std::make_unique<Tasks>();
    tasks->rest(!m_onStage);
  }
  return *tasks;
}

void Node::run(const Action& action, int tag) {
  // A node that will fade in must not show its children before the fade begins.
  if (action.fades() && m_opacity == 0) passOpacity(true);
  auto& actions = extras().actions;
  // Listed with the first action only, as a second entry would step the node twice per frame.
  if (actions.empty() && m_onStage) app().loop.acting.add(this);
  actions.push_back(
      std::make_shared<Running>(Running{action.start(), tag, app().loop.tasks()->frame, {*this}}));
}

void Node::stepActions(float dt) {
  // The copy shares ownership, so an action whose own step empties the list stays alive until that
  // step returns.
  const auto now = m_extras->actions;  // any of them may stop or start others
  const uint64_t frame = app().loop.tasks()->frame;
  for (const auto& running : now) {
    // An action started during this frame waits for the next one instead of getting a dt that
    // began before it.
    if (running->run.ended || running->frame == frame) continue;
    if (running->step->step(running->run, dt) >= 0) running->run.ended = true;
  }
  auto& actions = m_extras->actions;
  std::erase_if(actions, [](const auto& running) { return running->run.ended; });
  if (actions.empty() && m_onStage) app().loop.acting.remove(this);
}

void Node::stopAction(int tag) {
  if (!m_extras) return;
  for (const auto& running : m_extras->actions)
    if (running->tag == tag) running->run.ended = true;
}

void Node::stopActions() {
  if (!m_extras) return;
  for (const auto& running : m_extras->actions) running->run.ended = true;
}

void Node::endOwnActions() {
  if (!m_extras || m_extras->actions.empty()) return;
  for (const auto& running : std::exchange(m_extras->actions, {})) running->run.ended = true;
  if (m_onStage) app().loop.acting.remove(this);
}

void Node::endActions() {
  endOwnActions();
  for (Node* node : m_children)
    if (node) node->endActions();
}

int Node::runningActions() const {
  if (!m_extras) return 0;
  const auto& all = m_extras->actions;
  return static_cast<int>(
      std::count_if(all.begin(), all.end(), [](const auto& running) { return !running->run.ended; }));
}

TouchListener* Node::listen(TouchListener listener) {
  auto& listeners = extras().listeners;
  // Held by pointer, so the address returned stays valid while the vector grows.
  listeners.push_back(std::make_shared<TouchListener>(std::move(listener)));
  return listeners.back().get();
}

void Node::unlisten(TouchListener* listener) {
  auto& listeners = extras().listeners;
  const auto found = std::find_if(listeners.begin(), listeners.end(),
                                  [&](const auto& own) { return own.get() == listener; });
  if (found == listeners.end()) return;
  *listener = {};  // a touch in progress may still refer to it
  listeners.erase(found);
}

void Node::setDrawnRange(float bottom, float top) { extras().drawnRange = {bottom, top}; }

void Node::whenWheel(std::function<bool(Vec2, float)> handler) { extras().wheel = std::move(handler); }

void Node::setKeys(std::vector<Key> keys) { extras().keys = std::move(keys); }

void Node::whenEvent(const std::string& name, std::function<void()> handler) {
  if (!handler) return;
  // An event that comes while the node is off stage is dropped, not kept until it enters.
  extras().eventListeners.emplace(name, app().events.on(name, [this, handler = std::move(handler)] {
    if (m_onStage) handler();
  }));
}

void Node::forgetEvent(const std::string& name) { extras().eventListeners.erase(name); }

void Node::attach(const std::string& name, Ref* companion) {
  if (companion) {
    extras().companions[name] = companion;
  } else if (m_extras) {
    m_extras->companions.erase(name);
  }
}

Ref* Node::companion(const std::string& name) const {
  if (!m_extras) return nullptr;
  const auto found = m_extras->companions.find(name);
  return found == m_extras->companions.end() ? nullptr : found->second.get();
}

}  // namespace engine
