#pragma once
#include "engine/engine.h"

// A key that grows while it is pressed.
class RunScaleItem : public Button {
 public:
  static RunScaleItem* create(const std::string& normal, const std::string& pressed, float scale,
                              std::function<void()> clicked);
  void selected();
  void unselected();
  void bounce();  // once, after a click

 protected:
  void touched(TouchPhase, const Touch&) override;

 private:
  void growTo(float scale);
  float m_normalScale = 1, m_pressedScale = 1;
};
