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
using Children = std::vector<Node*>;

// A place in the tree that the screen shows. Anything may be removed from inside any handler or hook: what
// was removed isn't called again, and what nobody owns lives to the end of the frame. Building, measuring and
// refilling work off stage and hidden; what is started there begins when the node enters.
//
// A plain node has size 0. Nodes, layers, panels, scroll and list views stand by their lower-left corner;
// everything with a picture or text of its own by its centre. Children die after their parent's destructor.
class Node : public Ref {
 public:
  bool init() { return true; }  // the base's comes first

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
  void addChild(Node*, int z = 0, int tag = -1);  // one that has a parent moves here, its actions running
  void addChild(Node*, int z, const std::string& name);
  template <class T>
  T* add(T* child, Vec2 at, int z = 0) {  // addChild at a place; answers the child
    if (!child) return nullptr;
    child->setPosition(at);
    addChild(child, z);
    return child;
  }
  // Ends the running actions of the subtree. Tasks, updates, listeners, texts and scroll positions stay: they
  // rest off stage and go on when the node returns.
  void removeFromParent();
  virtual void removeChildren();  // a widget keeps its own parts, such as a button's title
  void removeChild(int tag);      // harmless when there is none
  void removeChild(const std::string& name);
  Node* parent() const { return m_parent; }
  Children children() const;  // a snapshot in drawing order, safe to walk
  template <class T = Node>
  T* child(int tag) const {  // first direct child of that mark and class, or null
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
  float globalZ() const { return m_globalZ; }
  // Orders drawing and touches across the whole scene; equal values stay in tree order. Holds for the subtree
  // too, but for nodes with one of their own; 0, once set, is its own.
  void setGlobalZ(float);
  bool onStage() const { return m_onStage; }  // under the running scene
  bool isVisible() const { return m_visible; }
  bool isShown() const;  // visible, with all its ancestors

  // Place, from the parent's lower-left corner. Position, scale and rotation reach the children, the size
  // doesn't.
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

  // Look, of this node alone ...
  Color3B color() const { return m_color; }
  virtual void setColor(Color3B color) { m_color = color; }  // multiplies the picture
  uint8_t opacity() const { return m_opacity; }
  virtual void setOpacity(uint8_t opacity) { m_opacity = opacity; }
  void passOpacity(bool on) { m_passesOpacity = on; }  // ... unless on: then opacity works on the subtree

  // Time and input. All of it belongs to the node and rests while it is off stage.
  void startUpdates(int order = 0);  // lower order first
  void stopUpdates();
  Tasks& tasks();
  void run(const Action&, int tag = -1);  // beside those that run already
  void stopAction(int tag);               // all of that tag
  virtual void stopActions();
  int runningActions() const;
  TouchListener* listen(TouchListener);  // one more; stays the node's, and its fields may change at any time
  void unlisten(TouchListener*);         // it hears nothing more, not even of a touch that it holds
  // Replaces the former. Amount < 0: rolled away from the player; true: taken. Asked in the order of touches,
  // but not under a touchable widget of another branch.
  void whenWheel(std::function<bool(Vec2 at, float amount)>);
  void whenEvent(const std::string& name, std::function<void()>);  // one more; heard on stage, hidden or not
  void forgetEvent(const std::string& name);                       // removes this node's listeners for it

  void attach(const std::string& name, Ref*);  // counted companions such as "CharAnimComp"; null lets go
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
  // What draw() multiplies its picture with: colour, and opacity with what ancestors pass on.
  Color4B shade() const;
  bool staysOnStage() const { return m_onStage && !m_leaving; }
  virtual void lost(Node& /*child*/) {}  // it was removed or moved away; for those who lay children out

  // Children whose box lies more than its own height above or below this range are not drawn.
  void setDrawnRange(float bottom, float top);

  // Time of the layer's own classes (played pictures, rolling lists): each frame on stage, with the actions.
  void setStepping(bool);
  virtual void step(float) {}

 private:
  friend class Loop;
  friend class Scenes;
  friend class Touches;
  struct Running;
  struct Extras;  // what few nodes have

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
  void letGo(Node*);  // takes it out of the list of children, no more
  void arrange();     // children into drawing order, gaps closed
  void inheritGlobalZ(float);
  void endOwnActions();
  void endActions();  // of the subtree
  void stepActions(float dt);

  Node* m_parent = nullptr;
  std::vector<Node*> m_children;  // owned; null: removed while somebody walks the list
  std::unique_ptr<Extras> m_extras;
  Vec2 m_position, m_anchor, m_scale{1, 1};
  Size m_size;
  float m_rotation = 0, m_cos = 1, m_sin = 0;
  float m_globalZ = 0, m_passed = 1;  // opacity that the ancestors pass on
  int m_z = 0, m_tag = -1, m_updateOrder = 0;
  uint32_t m_arrival = 0;  // grows with each addChild of the program
  uint16_t m_exits = 0;    // tells one stay on stage from the next
  uint16_t m_walked = 0;   // how many walk the list of children right now
  Color3B m_color;
  uint8_t m_opacity = 255;
  bool m_visible = true, m_onStage = false, m_ownGlobalZ = false, m_passesOpacity = false,
       m_anchorShifts = true;
  bool m_unsorted = false, m_updates = false, m_steps = false, m_entered = false, m_leaving = false;
  std::string m_name;
};

}  // namespace engine
