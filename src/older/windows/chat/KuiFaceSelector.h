#pragma once
#include <functional>

#include "engine/engine.h"
#include "gui/kit/PanelDrag.h"

// The emoticons to choose from. A touch beside them closes it.
class KuiFaceSelector : public Layer {
 public:
  static KuiFaceSelector* create(Vec2 at, const std::function<void(int face)>& chosen) {
    return make<KuiFaceSelector>(at, chosen);
  }
  bool init(Vec2 at, const std::function<void(int face)>& chosen);

 private:
  WeakPtr<Node> m_panel;
  PanelDrag m_drag;
};
