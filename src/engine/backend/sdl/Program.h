#pragma once
#include <functional>
#include <memory>

#include "engine/backend/Assembly.h"
#include "engine/backend/sdl/Input.h"

namespace engine {

class Label;

namespace sdl {

// The whole program in its window, one frame after the other.
class Program {
 public:
  explicit Program(Application&);
  ~Program();
  static Program* running();  // null: none

  bool frame();  // waits until it is due; false: the program has ended
  void take(const SDL_Event&);
  int exitCode() const { return m_exitCode; }
  void setRendering(bool);  // off: frames are laid out and can be touched, but no pixels are made
  Window& window() { return *m_window; }

 private:
  bool start();
  void takeEvents();
  void takeWindowEvent(const SDL_WindowEvent&);
  void sleepInBackground();
  void showStatistics();

  Application& m_application;
  Window* m_window = nullptr;
  std::unique_ptr<Input> m_input;
  std::unique_ptr<Assembly> m_assembly;
  RefPtr<Label> m_statistics;
  int m_exitCode = 1;
  bool m_background = false, m_minimized = false, m_renders = true;
};

}  // namespace sdl
}  // namespace engine
