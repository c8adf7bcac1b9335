/*
 * Plays a script against the real program and keeps pictures of it. runTour starts the program and
 * hands the script a Tour, whose gestures are turned into SDL events, given to the program with
 * take and followed by a frame, so that the script sees their effect when the call returns.
 * Positions come in the application's points and are converted by the window. Rendering may be off
 * between pictures, so save switches it on for its own frame. After the script, frames go on until
 * the program has ended.
 */
#include "engine/backend/sdl/Tour.h"

#include <SDL.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/backend/image/Decode.h"
#include "engine/backend/sdl/Program.h"
#include "engine/base/Log.h"
#include "engine/picture/Graphics.h"

namespace engine {
namespace {

// Whether the window is on a real screen. If not, only the frames that are saved are rendered.
bool isWatched() { return std::string_view(SDL_GetCurrentVideoDriver()) != "offscreen"; }

void setWindowSize(sdl::Window& window, Size size) {
  SDL_SetWindowSize(window.handle(), static_cast<int>(size.width), static_cast<int>(size.height));
}

// Sets the window's size before the application reads it.
class InWindow : public Application {
 public:
  InWindow(Application& inner, Size size) : m_inner(inner), m_size(size) {}
  bool launched() override {
    // A zero size, the default of runTour, leaves the window as the program created it.
    if (m_size != Size{}) {
      sdl::Window& window = sdl::Program::running()->window();
      setWindowSize(window, m_size);
      // Updates the pixel size at once. Without this the inner application would still read the
      // first size in launched.
      window.resized();
    }
    return m_inner.launched();
  }
  void toBackground() override { m_inner.toBackground(); }
  void toForeground() override { m_inner.toForeground(); }

 private:
  Application& m_inner;
  Size m_size;
};

// Its events go straight to the program. Where SDL 2 is a layer over SDL 3, SDL_PushEvent crashes with a text
// and changes what a wheel says.
class ProgramTour : public Tour {
 public:
  ProgramTour(sdl::Program& program, const std::string& folder) : m_program(program), m_folder(folder) {}
  void press(Vec2, int finger) override;
  void drag(Vec2, int finger) override;
  void lift(int finger) override;
  void wheel(Vec2, float notches) override;
  void type(const std::string&) override;
  void pressReturn() override;
  void eraseText() override;
  void resize(Size window) override;
  void save(const std::string& name) override;

 private:
  bool frame() override { return m_program.frame(); }
  void point(int kind, Vec2, int finger);
  void pressKey(SDL_Keycode, uint16_t held = 0);

  sdl::Program& m_program;
  std::string m_folder;
  // lift is given no position, so it repeats the last one from here.
  Vec2 m_at[10];  // of each touch
  int m_saved = 0;
};

// ---- Input

void ProgramTour::point(int kind, Vec2 at, int finger) {
  // Also keeps the index within m_at: fingers 0 to 9 count, others are ignored.
  if (finger < 0 || finger >= static_cast<int>(std::size(m_at))) return;
  m_at[finger] = at;
  const Vec2 place = m_program.window().toWindow(at);
  SDL_Event event{};
  event.type = static_cast<uint32_t>(kind);
  if (kind == SDL_MOUSEMOTION) {
    event.motion.x = static_cast<int>(std::lround(place.x));
    event.motion.y = static_cast<int>(std::lround(place.y));
    event.motion.state = SDL_BUTTON_LMASK;
  } else if (kind == SDL_MOUSEBUTTONDOWN || kind == SDL_MOUSEBUTTONUP) {
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = static_cast<int>(std::lround(place.x));
    event.button.y = static_cast<int>(std::lround(place.y));
  } else {
    // SDL gives touches as fractions of the window, not in its units like the mouse: x = 268 in a
    // window 1072 wide becomes 0.25.
    int width = 1, height = 1;
    SDL_GetWindowSize(m_program.window().handle(), &width, &height);
    event.tfinger.touchId = 1;
    event.tfinger.fingerId = finger;
    event.tfinger.x = place.x / static_cast<float>(width);
    event.tfinger.y = place.y / static_cast<float>(height);
  }
  m_program.take(event);
  m_program.frame();
}

void ProgramTour::press(Vec2 at, int finger) {
  // Finger 0 is played as the left mouse button, the others as touches with their number as the
  // id.
  point(finger ? SDL_FINGERDOWN : SDL_MOUSEBUTTONDOWN, at, finger);
}
void ProgramTour::drag(Vec2 at, int finger) {
  point(finger ? SDL_FINGERMOTION : SDL_MOUSEMOTION, at, finger);
}

void ProgramTour::lift(int finger) {
  if (finger < 0 || finger >= static_cast<int>(std::size(m_at))) return;
  point(finger ? SDL_FINGERUP : SDL_MOUSEBUTTONUP, m_at[finger], finger);
}

void ProgramTour::wheel(Vec2 at, float notches) {
  const Vec2 place = m_program.window().toWindow(at);
  SDL_Event event{};
  event.type = SDL_MOUSEWHEEL;
  // The sign is turned: positive notches become a negative preciseY, which in SDL means towards
  // the user. The whole-number y stays 0.
  event.wheel.preciseY = -notches;
  event.wheel.mouseX = static_cast<int>(std::lround(place.x));
  event.wheel.mouseY = static_cast<int>(std::lround(place.y));
  m_program.take(event);
  m_program.frame();
}

void ProgramTour::type(const std::string& text) {
  for (std::string_view rest = text; !rest.empty();) {
    SDL_Event event{};
    event.type = SDL_TEXTINPUT;
    // An SDL text event holds 32 bytes with the final zero, so a part has at most 31 and 70 bytes
    // need at least three events. The zeroed event already supplies the terminator.
    const std::string_view part = cutText(rest, sizeof event.text.text - 1);
    // An empty part would leave the rest as it is, and the loop would not end.
    if (part.empty()) break;
    part.copy(event.text.text, part.size());
    rest.remove_prefix(part.size());
    m_program.take(event);
    m_program.frame();
  }
}

void ProgramTour::pressKey(SDL_Keycode key, uint16_t held) {
  // Press and release are both taken without a frame between them. The callers run the frame, so
  // they can combine several keys in one.
  for (const uint32_t kind : {SDL_KEYDOWN, SDL_KEYUP}) {
    SDL_Event event{};
    event.type = kind;
    event.key.keysym.sym = key;
    event.key.keysym.mod = held;
    m_program.take(event);
  }
}

void ProgramTour::pressReturn() {
  pressKey(SDLK_RETURN);
  m_program.frame();
}

void ProgramTour::eraseText() {
  // The order matters: Ctrl+A selects the whole text, then one Backspace deletes the selection.
  pressKey(SDLK_a, KMOD_LCTRL);
  pressKey(SDLK_BACKSPACE);
  m_program.frame();
}

void ProgramTour::resize(Size size) {
  setWindowSize(m_program.window(), size);
  m_program.frame();
}

// ---- Pictures

void ProgramTour::save(const std::string& name) {
  m_program.setRendering(true);
  m_program.frame();
  // The picture must be taken after the rendered frame and belongs to it, as no other frame runs
  // in between.
  const auto file = image::encodePng(app().graphics.picture());
  m_program.setRendering(isWatched());
  // A failure here needs no report of its own: without the folder the file can't be opened, which
  // is logged below.
  std::error_code ignored;
  std::filesystem::create_directories(m_folder, ignored);
  // The number rises with each call, so the files sort in the script's order: "001 start.png",
  // "002 menu.png". A failed write uses up its number too.
  const std::string path = textf("%s/%03d %s.png", m_folder.c_str(), ++m_saved, name.c_str());
  std::ofstream out(path, std::ios::binary);
  out.write(reinterpret_cast<const char*>(file.data()), static_cast<std::streamsize>(file.size()));
  // The flush brings out errors that buffering would hide, such as a full disk. A file that didn't
  // open ends here as well.
  if (!out.flush()) logLine(LogLevel::Error, "tour", "can't write " + path);
}

}  // namespace

int runTour(Application& application, const std::string& folder, const std::function<void(Tour&)>& script,
            Size window) {
  // The last 0 keeps a value that the environment already has. Both must be set before the program
  // starts SDL, which chooses its drivers then.
  setenv("SDL_VIDEODRIVER", "offscreen", 0);
  setenv("SDL_AUDIODRIVER", "dummy", 0);
  // Declared before the program, so that it is destroyed after it.
  InWindow sized(application, window);
  sdl::Program program(sized);
  if (!program.frame()) return program.exitCode();
  program.setRendering(isWatched());
  ProgramTour tour(program, folder);
  script(tour);
  // The script may have quit the application itself.
  if (!app().loop.exit()) app().quit();
  while (program.frame()) {
  }
  return program.exitCode();
}

}  // namespace engine
