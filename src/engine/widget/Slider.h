#pragma once
#include "engine/scene/Sprite.h"

namespace engine {

// As large as its bar; of a set size, bar and fill stretch in nine parts.
class Slider : public Widget {
 public:
  static Slider* create(const std::string& bar, const std::string& fill, const std::string& thumb);
  void setPercent(int);  // kept within 0..100; silent
  int percent() const { return m_percent; }
  void whenChanged(std::function<void(int percent)>);

  bool init(const std::string& bar, const std::string& fill, const std::string& thumb);
  void setSize(Size) override;
  void draw(Painter&, const Transform& toScreen) override;

 protected:
  void touched(TouchPhase, const Touch&) override;
  bool holdsAt(Vec2 world) const override;  // the thumb reaches over the bar

 private:
  RefPtr<Sprite> m_bar, m_fill, m_thumb;
  std::function<void(int)> m_changed;
  int m_percent = 0;
};

}  // namespace engine
