#pragma once
// The map of the whole world, which can be dragged inside its frame; an arrow shows where the player is.
// It takes him nowhere, despite its name.
#include "older/windows/kit/OlderDialog.h"

class KuiShowSprite;

class KuiMoveToMap : public OlderDialog {
 public:
  static KuiMoveToMap* create() { return make<KuiMoveToMap>(); }  // null without the world's picture
  bool init();
  void update(float) override;

 private:
  void placeArrow();

  WeakPtr<Sprite> m_world;
  WeakPtr<KuiShowSprite> m_arrow;
  PanelDrag m_drag;
  int m_map = -1;  // where the arrow points
};
