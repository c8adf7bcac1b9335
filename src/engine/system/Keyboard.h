#pragma once
#include <string>

#include "engine/base/Geometry.h"

namespace engine {

enum class Key {
  Return,
  Backspace,
  Delete,
  Left,
  Right,
  Up,
  Down,
  Home,
  End,
  Escape,
  Tab,
  SelectAll,
  Copy,
  Cut
};

// The receiver of keyboard input: a text field that is being edited.
class Typing {
 public:
  virtual ~Typing() = default;
  virtual void typed(const std::string& text) = 0;                  // whole letters; pasted text too
  virtual void composing(const std::string& text, int cursor) = 0;  // not entered yet; "": nothing any more
  virtual void pressed(Key, bool withShift) = 0;
  // Whether Return belongs to the text although a message that the player has caused lies in front.
  virtual bool takesReturn() const { return false; }
};

// The keyboard of the desktop or the screen.
class Keyboard {
 public:
  virtual ~Keyboard() = default;
  // One at a time: it takes over from the former. Where: the field, in points.
  void open(Typing*, Rect where);
  void close(Typing*);  // ignored unless it is the current receiver
  Typing* typing() const { return m_typing; }
  virtual void copy(const std::string&) {}  // to the clipboard

 protected:
  virtual void show(Rect) {}
  virtual void hide() {}

 private:
  Typing* m_typing = nullptr;
};

}  // namespace engine
