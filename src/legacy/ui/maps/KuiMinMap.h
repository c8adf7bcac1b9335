#pragma once
// The small map in the upper right corner, with the map's name and the player's position. Two quick taps open
// the world map.
#include "legacy/ui/maps/OlderMap.h"

class KuiMinMap : public Layer {
 public:
  static KuiMinMap* create() { return make<KuiMinMap>(); }
  bool init();
  void update(float) override;
  Vec2 getcurPosition() const { return m_panel ? m_panel->position() : Vec2{}; }

 private:
  WeakPtr<Node> m_panel;
  WeakPtr<Label> m_name, m_place;
};
