#pragma once
#include <functional>
#include <string>

#include "engine/base/App.h"
#include "engine/base/Geometry.h"

namespace engine {

namespace sdl {
class Program;
}

// Plays the program through its real input. Every call lets real frames go by, and returns at once when the
// program has ended.
class Tour {
 public:
  Tour(sdl::Program& program, const std::string& folder) : m_program(program), m_folder(folder) {}
  // `what` is a text, a node's name or a picture's name; see widget/Finder.h.
  bool shows(const std::string& what) const;              // now; no frame goes by
  bool see(const std::string& what, float seconds = 10);  // false: never seen
  bool tap(const std::string& what,
           float seconds = 10);  // false: never seen, or its window did not get the tap
  void press(Vec2, int finger = 0);
  void drag(Vec2, int finger = 0);
  void lift(int finger = 0);
  void wheel(Vec2, float notches);  // above 0: towards the player
  void type(const std::string&);
  void pressReturn();
  void pressTab();
  void eraseText();  // of the field that is being edited
  void wait(float seconds);
  void resize(Size window);
  void save(const std::string& name);  // the picture on screen, as "007 name.png" in the tour's folder

 private:
  void point(int kind, Vec2, int finger);

  sdl::Program& m_program;
  std::string m_folder;
  Vec2 m_at[10];  // of each finger
  int m_saved = 0;
};

// In place of runApplication: the real program, on a screen that nobody sees (unless SDL_VIDEODRIVER names
// one), moved by SDL's events alone. Ends with the script; the program's exit code. `window`: its size in
// pixels from the start, when not the usual one.
int runTour(Application&, const std::string& folder, const std::function<void(Tour&)>& script,
            Size window = {});

}  // namespace engine
