#pragma once
// The small map in the upper right corner, with the map's name and the player's position. Two quick taps open
// the world map.
#include "older/windows/maps/OlderMap.h"

class KuiMinMap : public Layer {
 public:
  static KuiMinMap* create(OlderMap::Hidden hidden) { return make<KuiMinMap>(hidden); }
  bool init(OlderMap::Hidden);
  void update(float) override;
  void setMapNameAndPoint(const std::string& name, const std::string& point);

  // Nothing calls this.
  Vec2 getcurPosition() const { return m_panel ? m_panel->position() : Vec2{}; }

 private:
  WeakPtr<Node> m_panel;
  WeakPtr<Label> m_name, m_place;
};
