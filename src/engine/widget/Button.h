#pragma once
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"

namespace engine {

// Its size is the normal picture's unless one was set. Color and opacity act on picture and title.
class Button : public Widget {
 public:
  static Button* create();  // of width 0; given a size, it is a touch area with children
  // If the normal picture is missing, it is a plain box that can be pressed, with its title or the picture's
  // name on it.
  static Button* create(const std::string& normal, const std::string& pressed = "",
                        const std::string& disabled = "");
  void setPlainLook(const std::string& name);  // that box, until there is a picture
  bool hasPicture() const { return m_normal.get(); }
  // "": none. Returns false and keeps the previous picture if one is missing.
  bool setPictures(const std::string& normal, const std::string& pressed = "",
                   const std::string& disabled = "");
  void setFrames(Frame* normal, Frame* pressed = nullptr,
                 Frame* disabled = nullptr);  // no normal one: the former stays
  void setSlices(bool on, Rect middle = {});
  void setFlip(bool x, bool y);
  void setTitle(const std::string& text, const TextStyle&);
  Label* title() const { return m_title; }               // null without one; change and move it freely
  void setPressZoom(float zoom) { m_pressZoom = zoom; }  // 0.05 at first, 0: none
  void setBright(bool bright) { m_bright = bright; }     // grayed or not, apart from enabled
  void setGrayWhenDisabled(bool gray) { m_grayWhenDisabled = gray; }  // true at first

  bool init();
  void removeChildren() override;  // all but the title
  Size size() const override;
  void setSize(Size) override;
  void draw(Painter&, const Transform& toScreen) override;
  void visit(Painter&, const Transform& toScreen) override;

 protected:
  void touched(TouchPhase, const Touch&) override;

 private:
  class Title;
  void show(Frame* normal, Frame* pressed, Frame* disabled);
  void centerTitle();

  RefPtr<Sprite> m_look;  // drawn by the button itself, so it is not among the children
  RefPtr<Frame> m_normal, m_pressed, m_disabled;
  RefPtr<Label> m_plainName;  // null: without a picture there is nothing to see
  WeakPtr<Label> m_title;
  Size m_setSize;
  Vec2 m_middle;  // where the title was last centered
  float m_pressZoom = 0.05f;
  bool m_grayWhenDisabled = true;
  bool m_bright = true, m_under = false;  // under: the touch that holds it is over it
};

void lineUp(const std::vector<Node*>&, bool down, float gap);  // a row or column centered on (0, 0)

}  // namespace engine
