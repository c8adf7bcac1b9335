#pragma once
#include "engine/engine.h"

// The colored field under an item. Equipment of a special quality has a thin frame along which two glowing
// streaks run.
class KuiEffect : public LayerColor {
 public:
  static KuiEffect* create(Size size, Color4B color, int quality = 0) {
    return make<KuiEffect>(size, color, quality);
  }
  bool init(Size, Color4B, int quality);

  void upItemColor(int quality);  // 0 or less: no frame; 1 purple, 2 gold, 3 platinum, 4 green
  void setDialogColor(Color4B color) {
    setColor(color.rgb());
    setOpacity(color.a);
  }
  void draw(engine::Painter&, const engine::Transform&) override;

 protected:
  void step(float dt) override;

 private:
  void drawStreak(engine::Painter&, const engine::Transform&, float head) const;

  int m_quality = 0;
  float m_way = 0;  // how far the first streak has come, in points; the other one is half a lap ahead
};
