#pragma once
#include <functional>
#include <utility>

#include "engine/engine.h"

namespace kit {

// For a window that news from the server rebuild at any time. While the player is pressing one of its parts,
// they must wait: otherwise the part goes away under the finger, and the click is lost.
class HeldParts {
 public:
  // `refresh` is called again in each frame until the part is released.
  HeldParts(Node& window, std::function<void()> refresh) : m_window(window), m_refresh(std::move(refresh)) {}

  void watch(Widget& part) {
    part.whenTouched([this, &part](TouchPhase phase, const Touch&) {
      m_pressed = phase == TouchPhase::Began || phase == TouchPhase::Moved ? &part : nullptr;
    });
  }
  void watchLinks(ScrollView& text) {
    for (Node* const part : text.inner().children())
      if (auto* const link = dynamic_cast<Panel*>(part)) watch(*link);
  }
  bool postponeRefresh() {  // false: nothing is pressed
    if (!m_pressed) return false;
    m_window.tasks().after(0, "refresh", m_refresh);
    return true;
  }

 private:
  Node& m_window;
  std::function<void()> m_refresh;
  WeakPtr<Widget> m_pressed;  // another click may have removed it
};

}  // namespace kit
