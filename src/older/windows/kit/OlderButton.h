#pragma once
#include "core/UiSound.h"
#include "engine/engine.h"

// A key of a window: it clicks, and its title is yellow while it is held down.
//
//   OlderButton* const key = panel().add(OlderButton::create("ui/textbg_1.png", "ui/textbg_2.png"), at);
//   key->whenClicked([this] { confirm(); });
class OlderButton : public Button {
 public:
  // The frames of a sprite, after that of the resting key.
  struct Frames {
    int pressed = 1, disabled = -1;  // -1: a disabled key is gray
  };
  static OlderButton* create();
  static OlderButton* create(const std::string& normal, const std::string& pressed = "",
                             const std::string& disabled = "");
  // Named like its sprite.
  static OlderButton* ofSprite(const std::string& sprite, Frames);

  void setSound(int sound) { m_sound = sound; }  // in place of the click; a number for UiSoundPlay_Ui
  // For arrows and others that are pressed quickly on purpose. On all other keys the second half of a double
  // click does nothing: it would undo the first half, or find nothing chosen any more.
  void setRepeated() { m_isRepeated = true; }
  bool isRepeated() const { return m_isRepeated; }

 protected:
  void touched(engine::TouchPhase, const Touch&) override;

 private:
  engine::Color3B m_titleColor;
  int m_sound = kClickSound;
  bool m_isRepeated = false, m_isSecondHalf = false;
};
