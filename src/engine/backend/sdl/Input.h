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

// Mouse, fingers, wheel and keys, as they come from SDL, to the client.
class Input {
 public:
  explicit Input(Window& window) : m_window(window) {}
  void take(const SDL_Event&);
  void cancelFingers();  // the program goes to the background, where it won't hear them lift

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
  std::vector<std::optional<Finger>> m_fingers;  // by the number that the client knows them by
};

}  // namespace engine::sdl
