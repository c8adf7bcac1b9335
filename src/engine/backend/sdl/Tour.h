#pragma once
#include <functional>
#include <string>

#include "engine/base/App.h"
#include "engine/base/Geometry.h"

namespace engine {

namespace sdl {
class Program;
}

// Drives the program through its real input. Every call runs real frames, and returns at once if the program
// has ended.
class Tour {
 public:
  Tour(sdl::Program& program, const std::string& folder) : m_program(program), m_folder(folder) {}
  // `what` is a text, a node's name or a picture's name; see widget/Finder.h.
  bool shows(const std::string& what) const;              // checks now, without running a frame
  bool see(const std::string& what, float seconds = 10);  // false: never seen
  bool tap(const std::string& what,
           float seconds = 10);  // false: never seen, or its window did not get the tap
  void press(Vec2, int finger = 0);
  void drag(Vec2, int finger = 0);
  void lift(int finger = 0);
  void wheel(Vec2, float notches);  // positive: scrolls down
  void type(const std::string&);
  void pressReturn();
  void pressTab();
  void eraseText();  // of the field that is being edited
  void wait(float seconds);
  void resize(Size window);
  void save(const std::string& name);  // saves a screenshot as "007 name.png" in the tour's folder

 private:
  void point(int kind, Vec2, int finger);

  sdl::Program& m_program;
  std::string m_folder;
  Vec2 m_at[10];  // of each touch
  int m_saved = 0;
};

// Replaces runApplication: runs the real program in an offscreen window (unless SDL_VIDEODRIVER is set),
// driven only by SDL events. Ends when the script ends and returns the program's exit code. `window`
// overrides the initial size in pixels.
int runTour(Application&, const std::string& folder, const std::function<void(Tour&)>& script,
            Size window = {});

}  // namespace engine
