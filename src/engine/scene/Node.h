#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include "engine/scene/Action.h"
#include "engine/scene/Tasks.h"
#include "engine/scene/Touch.h"

namespace engine {

class Node;
class Painter;
enum class Key;
using Children = std::vector<Node*>;

// A node of the scene graph. It is "on stage" while it is part of the running scene. Any node may be removed
// from inside any handler or hook: a removed node is not called again, and one without an owner lives until
// the end of the frame. A node can be built, measured and refilled while it is hidden or off stage; actions
// and tasks started there begin when it enters.
// A plain node has size 0. Nodes, layers, panels, scroll views and list views are positioned by their
// lower-left corner, everything with its own picture or text by its center. Children are destroyed after
// their parent's destructor.
class Node : public Ref {
 public:
  bool init() { return true; }  // a derived init calls the base's first

  // Hooks to override. Call the base first in onEnter, last in onExit. Children enter before their parent and
  // leave after it; each onEnter has one onExit. What is added while the tree is drawn shows in this frame or
  // the next.
  virtual void onEnter() {}  // came on stage; at once when the parent is there
  virtual void onExit() {}
  virtual void update(float) {}  // each frame on stage, hidden or not, after startUpdates()
  virtual void draw(Painter&, const Transform&) {}  // own picture, to the screen; once per drawn frame
  virtual void visit(Painter&, const Transform& toScreen);  // children z < 0, draw(), the others
  virtual void setVisible(bool);  // false hides the subtree; its updates and actions go on

  // Tree. The parent owns its children. Higher z later, equal z in order of adding, z below 0 under the
  // parent's own picture. Tags and names needn't be unique.
  // a node that has a parent is moved here and keeps its actions
  void addChild(Node*, int z = 0, int tag = -1);
  void addChild(Node*, int z, const std::string& name);
  template <class T>
  T* add(T* child, Vec2 at, int z = 0) {  // addChild at a position; returns the child
    if (!child) return nullptr;
    child->setPosition(at);
    addChild(child, z);
    return child;
  }
  // Ends the running actions of the subtree. Tasks, updates, listeners, texts and scroll positions are kept:
  // they are paused while the node is not in the running scene.
  void removeFromParent();
  virtual void removeChildren();  // a widget keeps its own parts, such as a button's title
  void removeChild(int tag);      // harmless when there is none
  void removeChild(const std::string& name);
  Node* parent() const { return m_parent; }
  Children children() const;  // a snapshot in drawing order, safe to walk
  template <class T = Node>
  T* child(int tag) const {  // the first direct child with that tag and class, or null
    return first<T>([&](Node* node) { return node->m_tag == tag; });
  }
  template <class T = Node>
  T* child(const std::string& name) const {
    return first<T>([&](Node* node) { return node->m_name == name; });
  }
  template <class T = Node>
  T* find(int tag) {  // depth first, this node included
    return search<T>([&](Node* node) { return node->m_tag == tag; });
  }
  template <class T = Node>
  T* find(const std::string& name) {
    return search<T>([&](Node* node) { return node->m_name == name; });
  }
  int tag() const { return m_tag; }
  void setTag(int tag) { m_tag = tag; }
  const std::string& name() const { return m_name; }
  void setName(const std::string& name) { m_name = name; }
  int z() const { return m_z; }
  void setZ(int);
  void bringToFront();  // above the others with the same z, as if it had just been added
  float globalZ() const { return m_globalZ; }
  // Orders drawing and touches across the whole scene; equal values keep the tree order. Descendants inherit
  // it unless they have set their own, even 0.
  void setGlobalZ(float);
  bool onStage() const { return m_onStage; }  // under the running scene
  bool isVisible() const { return m_visible; }
  bool isShown() const;  // visible, with all its ancestors

  // Position, from the parent's lower-left corner. Position, scale and rotation apply to the children too;
  // the size does not.
  Vec2 position() const { return m_position; }
  void setPosition(Vec2 position) { m_position = position; }
  Vec2 anchor() const { return m_anchor; }  // 0..1; also the pivot of scale and rotation
  void setAnchor(Vec2 anchor) { m_anchor = anchor; }
  virtual Size size() const { return m_size; }  // own, unscaled
  virtual void setSize(Size size) { m_size = size; }
  float scaleX() const { return m_scale.x; }
  float scaleY() const { return m_scale.y; }
  void setScale(float scale) { m_scale = {scale, scale}; }
  void setScale(float x, float y) { m_scale = {x, y}; }
  float rotation() const { return m_rotation; }
  void setRotation(float clockwiseDegrees);
  Rect box() const;  // in the parent's space, with scale and anchor
  Vec2 toWorld(Vec2 own) const;
  Vec2 toOwn(Vec2 world) const;
  bool covers(Vec2 world) const;  // inside its size, under any scale and rotation

  // Color and opacity apply to this node only.
  Color3B color() const { return m_color; }
  virtual void setColor(Color3B color) { m_color = color; }  // multiplies the picture
  uint8_t opacity() const { return m_opacity; }
  virtual void setOpacity(uint8_t opacity) { m_opacity = opacity; }
  void passOpacity(bool on) { m_passesOpacity = on; }  // on: the opacity applies to the subtree too

  // Timers and input. They belong to the node and are paused while it is not in the running scene.
  void startUpdates(int order = 0);  // lower order first
  void stopUpdates();
  Tasks& tasks();
  void run(const Action&, int tag = -1);  // beside those that run already
  void stopAction(int tag);               // all of that tag
  virtual void stopActions();
  int runningActions() const;
  // adds a listener; the node owns it, and its fields may be changed at any time
  TouchListener* listen(TouchListener);
  void unlisten(TouchListener*);  // it gets no more calls, not even for a touch that it holds
  // Replaces the wheel handler. Negative amounts scroll up. Return true to consume the event. A right click
  // calls it, too, with the amount 0, to ask whether the node covers the place. Handlers are asked in the
  // order of touches, but not under a touchable widget of another branch.
  void whenWheel(std::function<bool(Vec2 at, float amount)>);
  // Return and Esc that nobody types click this node's middle if a touch would reach it; a text field answers
  // them as if it were edited. See Touches::pressKey.
  void setKeys(std::vector<Key>);
  // adds a listener; called while on stage, hidden or not
  void whenEvent(const std::string& name, std::function<void()>);
  void forgetEvent(const std::string& name);  // removes this node's listeners for it

  // keeps an object, such as "CharAnimComp", with the node; null releases it
  void attach(const std::string& name, Ref*);
  template <class T>
  T* attached(const std::string& name) const {
    return dynamic_cast<T*>(companion(name));
  }

  // Whether this node lets its children be seen at a place: clips say no outside their shape.
  virtual bool showsAt(Vec2 /*world*/) const { return true; }

 protected:
  Node();
  ~Node() override;
  template <class T, class... A>
  friend T* make(A&&...);

  void setAnchorShifts(bool on) { m_anchorShifts = on; }  // off: the anchor is the pivot alone
  Transform toParent() const;
  // What draw() multiplies its picture with: color, and opacity with what ancestors pass on.
  Color4B shade() const;
  bool staysOnStage() const { return m_onStage && !m_leaving; }
  virtual void gained() {}               // a child was added
  virtual void lost(Node& /*child*/) {}  // a child was removed or moved away; for layout classes

  // Children whose box lies more than its own height above or below this range are not drawn.
  void setDrawnRange(float bottom, float top);

  // For the engine's own animations and scrolling: `step` is called each frame on stage, after the actions.
  void setStepping(bool);
  virtual void step(float) {}

 private:
  friend class Loop;
  friend class Scenes;
  friend class Touches;
  struct Running;
  struct Extras;  // rarely used members

  template <class T, class Test>
  T* first(Test test) const {
    for (Node* node : m_children)
      if (node && test(node))
        if (T* found = dynamic_cast<T*>(node)) return found;
    return nullptr;
  }
  template <class T, class Test>
  T* search(Test test) {
    if (test(this))
      if (T* found = dynamic_cast<T*>(this)) return found;
    for (Node* node : m_children)
      if (node)
        if (T* found = node->search<T>(test)) return found;
    return nullptr;
  }

  Extras& extras();
  Ref* companion(const std::string& name) const;
  void enterStage();
  void exitStage();
  void followParent();  // on stage or off
  void take(Node*, int z);
  static bool drawnBefore(const Node*, const Node*);
  void letGo(Node*);  // only takes it out of the list of children
  void arrange();     // children into drawing order, gaps closed
  void inheritGlobalZ(float);
  void endOwnActions();
  void endActions();  // of the subtree
  void stepActions(float dt);

  Node* m_parent = nullptr;
  std::vector<Node*> m_children;  // owned; null: removed during an iteration
  std::unique_ptr<Extras> m_extras;
  Vec2 m_position, m_anchor, m_scale{1, 1};
  Size m_size;
  float m_rotation = 0, m_cos = 1, m_sin = 0;
  float m_globalZ = 0, m_passed = 1;  // opacity that the ancestors pass on
  int m_z = 0, m_tag = -1, m_updateOrder = 0;
  uint32_t m_arrival = 0;  // sequence number of the addChild or bringToFront call
  uint16_t m_exits = 0;    // how often it has left the stage
  uint16_t m_walked = 0;   // the number of running iterations over the children
  Color3B m_color;
  uint8_t m_opacity = 255;
  bool m_visible = true, m_onStage = false, m_ownGlobalZ = false, m_passesOpacity = false,
       m_anchorShifts = true;
  bool m_unsorted = false, m_updates = false, m_steps = false, m_entered = false, m_leaving = false;
  std::string m_name;
};

}  // namespace engine
