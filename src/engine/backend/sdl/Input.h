#pragma once
#include <optional>
#include <vector>

#include "engine/backend/sdl/Window.h"
#include "engine/system/Keyboard.h"

namespace engine::sdl {

// The desktop's keyboard with its input methods.
class SdlKeyboard : public Keyboard {
 public:
  explicit SdlKeyboard(const Window& window) : m_window(window) { SDL_StopTextInput(); }
  void copy(const std::string&) override;

 protected:
  void show(Rect) override;
  void hide() override;

 private:
  const Window& m_window;
};

// Passes SDL's mouse, touch, wheel and key events on to the client.
class Input {
 public:
  explicit Input(Window& window) : m_window(window) {}
  void take(const SDL_Event&);
  void cancelFingers();  // on entering the background, where no release events arrive

 private:
  struct Finger {
    SDL_TouchID device;
    SDL_FingerID id;
    bool operator==(const Finger&) const = default;
  };
  void press(Finger, Vec2 inWindow);
  void drag(Finger, Vec2 inWindow);
  void lift(Finger);
  void pressKey(const SDL_KeyboardEvent&);

  Window& m_window;
  std::vector<std::optional<Finger>> m_fingers;  // indexed by the touch id that the client sees
};

}  // namespace engine::sdl
