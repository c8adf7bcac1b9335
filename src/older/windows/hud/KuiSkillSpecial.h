#pragma once
#include "older/windows/kit/KuiShowSprite.h"
#include "older/world/looks/KRUImage.h"

// Plays a sprite once at a point of the map, or with a character, and goes. Nothing uses it.
class KuiSkillSpecial : public KuiShowSprite {
 public:
  // followed: a character's slot; 0: it stays at the point
  static KuiSkillSpecial* create(const std::string& path, MapPoint3 at, int followed, Callback ended = {});
  void update(float) override;

 private:
  void place();
  MapPoint3 m_at;
  int m_followed = 0;
};
