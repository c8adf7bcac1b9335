#pragma once
#include "engine/scene/Sprite.h"

namespace engine {

// As large as its box; of a set size, the box stretches in nine parts. A missing picture is replaced by a
// plain one.
class CheckBox : public Widget {
 public:
  static CheckBox* create(const std::string& box, const std::string& mark);
  void setChecked(bool checked) { m_checked = checked; }  // silent, as every setter
  bool isChecked() const { return m_checked; }
  void whenChanged(std::function<void(bool checked)>);

  bool init(const std::string& box, const std::string& mark);
  void setSize(Size) override;
  void draw(Painter&, const Transform& toScreen) override;

 protected:
  void touched(TouchPhase, const Touch&) override;

 private:
  RefPtr<Sprite> m_box, m_mark;
  std::function<void(bool)> m_changed;
  bool m_checked = false;
};

}  // namespace engine
