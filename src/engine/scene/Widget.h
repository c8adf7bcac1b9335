#pragma once
#include <optional>

#include "engine/scene/Node.h"

namespace engine {

// A node that can be pressed; the base of all nodes with a picture or text. Setting a handler replaces the
// previous one, even from inside itself; an empty one removes it. Buttons, check boxes, sliders, fields and
// views are touchable from the start, other widgets as soon as they have a handler. A widget holds one touch
// at a time, and only takes it inside all its clipping ancestors. Setters raise no events.
class Widget : public Node {
 public:
  void setTouchable(bool);  // overrules what follows from the handlers; on: stops touches even without one
  bool isTouchable() const;
  virtual void setEnabled(bool);
  bool isEnabled() const { return m_enabled; }  // a disabled one lets touches through
  // Began, then moved wherever the finger goes, then ended (inside) or cancelled (outside, or scrolling took
  // over).
  void whenTouched(std::function<void(TouchPhase, const Touch&)>);
  void whenClicked(std::function<void()>);  // lifted inside
  virtual void setTouchArea(Size);          // about its center; {}: its own size

 protected:
  Widget() { setAnchor({0.5f, 0.5f}); }
  void bornTouchable();                                   // for classes that are touchable by default
  virtual void touched(TouchPhase phase, const Touch&);   // calls the handlers
  virtual bool takesOver(const Touch&) { return false; }  // wants the touch that a widget inside it holds
  virtual bool scrolls() const { return false; }          // keeps its touch from the views around it
  virtual bool holdsAt(Vec2 world) const;                 // inside its touch area
  bool isPressed() const { return m_finger.has_value(); }

 private:
  friend class Touches;
  void hear();  // creates the listener once the widget is touchable
  bool begin(const Touch&);
  void move(const Touch&);
  void end(const Touch&, bool lifted);
  Widget* viewThatTakes(const Touch&) const;  // null: the touch stays here

  TouchListener* m_listener = nullptr;
  std::function<void(TouchPhase, const Touch&)> m_touched;
  std::function<void()> m_clicked;
  std::optional<bool> m_touchable;
  std::optional<int> m_finger;
  Size m_touchArea;
  bool m_enabled = true, m_bornTouchable = false;
};

}  // namespace engine
