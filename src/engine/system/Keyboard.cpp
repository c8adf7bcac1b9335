/*
 * Keeps one receiver at a time; a late close by a former one must not hide its successor's
 * keyboard.
 */
#include "engine/system/Keyboard.h"

namespace engine {

void Keyboard::open(Typing* typing, Rect where) {
  m_typing = typing;
  show(where);
}

void Keyboard::close(Typing* typing) {
  if (typing != m_typing) return;
  m_typing = nullptr;
  hide();
}

}  // namespace engine
