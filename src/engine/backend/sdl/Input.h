#pragma once
#include <functional>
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
  void take(const SDL_Event&);
  void settle();  // after the events of a frame
  void loseFocus() { m_unfocused = true; }

 protected:
  void show(Rect) override;
  void hide() override;

 private:
  void placeCandidates();
  void commit(const std::string& text);
  void compose(const std::string& text, int cursor);
  void enterComposed();
  void pressKey(const SDL_KeyboardEvent&);
  void pressWaitingKeys();

  const Window& m_window;
  Rect m_field;
  SDL_Rect m_place{};                            // of the field in the window
  std::string m_composed;                        // the input method's unfinished word
  std::string m_abandoned;                       // a word that the field has entered itself
  std::vector<std::function<void()>> m_waiting;  // keys pressed since, which act after the word
  bool m_composes = true;                        // an input method may be on
  bool m_unfocused = false;   // the window has lost the focus since the last unfinished word
  int m_keysWithoutText = 0;  // of this frame, still to come
  bool m_closed = false;      // no field has been opened since the last one was left
};

// Passes SDL's mouse, touch, wheel and key events on to the client.
class Input {
 public:
  Input(Window& window, SdlKeyboard& keyboard) : m_window(window), m_keyboard(keyboard) {}
  void take(const SDL_Event&);
  void settle() { m_keyboard.settle(); }  // after the events of a frame
  void loseFocus();                       // to another window, which gets the release events
  void cancelFingers();                   // on entering the background, where no release events arrive

 private:
  struct Finger {
    SDL_TouchID device;
    SDL_FingerID id;
    bool operator==(const Finger&) const = default;
  };
  bool isInPicture(Vec2 inWindow) const;  // not on the bars beside it
  void press(Finger, Vec2 inWindow);
  void drag(Finger, Vec2 inWindow);
  void lift(Finger);

  Window& m_window;
  SdlKeyboard& m_keyboard;
  std::vector<std::optional<Finger>> m_fingers;  // indexed by the touch id that the client sees
};

}  // namespace engine::sdl
