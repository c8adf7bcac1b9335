#pragma once
#include <functional>
#include <utility>

#include "engine/engine.h"

namespace kit {

// For a window that news from the server rebuild at any time. While the player is pressing one of its parts,
// they must wait: otherwise the part goes away under the finger, and the click is lost.
class HeldParts {
 public:
  // `refresh` is called in the frame after the press if it had to wait.
  HeldParts(Node& window, std::function<void()> refresh) : m_window(window), m_refresh(std::move(refresh)) {}

  void watch(Widget& part) {
    part.whenTouched([this](TouchPhase phase, const Touch&) {
      m_isPressed = phase == TouchPhase::Began || phase == TouchPhase::Moved;
      if (!m_isPressed && std::exchange(m_waits, false)) m_window.tasks().after(0, "refresh", m_refresh);
    });
  }
  void watchLinks(ScrollView& text) {
    for (Node* const part : text.inner().children())
      if (auto* const link = dynamic_cast<Panel*>(part)) watch(*link);
  }
  bool postponeRefresh() { return m_waits = m_isPressed; }  // false: nothing is pressed
  void forget() { m_isPressed = false; }                    // the parts are built anew for another reason

 private:
  Node& m_window;
  std::function<void()> m_refresh;
  bool m_isPressed = false, m_waits = false;
};

}  // namespace kit
