// Thousands of moving sprites in the real window, and the same in LÖVE (swarm/main.lua).
#include <GLES2/gl2.h>

#include <chrono>
#include <cmath>
#include <vector>

#include "Bench.h"
#include "Child.h"
#include "engine/LoveSwarm.h"
#include "engine/backend/sdl/Program.h"
#include "engine/engine.h"

using namespace engine;

namespace {

constexpr int kCount = 5000, kSide = 64, kRounds = 80;

// Running total that countAsGl adds to. ownShare zeroes it before each frame, so there it holds
// the GL time of that one frame.
double secondsInGl = 0;

// Runs the call and adds its wall-clock time to secondsInGl. Calls must not nest, or the inner
// time would be counted twice.
template <class Call>
void countAsGl(Call call) {
  const auto start = std::chrono::steady_clock::now();
  call();
  secondsInGl += std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

// Each kind differs in its blue part, 0, 80, 160 or 240. The disc is partly transparent, and the
// corners are fully so: at (0, 0) the distance is about 44.5, so alpha is 0.
Texture* picture(int kind) {
  Pixels pixels{kSide, kSide, 32, true, {}};
  for (int y = 0; y < kSide; ++y) {
    for (int x = 0; x < kSide; ++x) {
      const bool inside = std::hypot(x - 31.5, y - 31.5) < 32;
      for (const int part : {x * 4, y * 4, kind * 80, inside ? 220 : 0})
        pixels.rgba.push_back(static_cast<uint8_t>(part));
    }
  }
  return Texture::create(std::move(pixels));
}

// Sprites are grouped by texture, which LÖVE needs in order to batch them.
class Swarm : public Scene {
 public:
  bool init() {
    if (!Scene::init()) return false;
    Texture* const pictures[] = {picture(0), picture(1), picture(2), picture(3)};
    const int width = static_cast<int>(size().width), height = static_cast<int>(size().height);
    for (int i = 0; i < kCount; ++i) {
      // Large primes scatter the starting places without a random generator, so that each run is
      // the same. On an 800 x 600 scene, sprite 1 starts at (719, 329). The products still fit an
      // int for 5,000 sprites.
      const Vec2 at{static_cast<float>(i * 7919 % width), static_cast<float>(i * 104729 % height)};
      // Both parts are at least 0.2, so no sprite rests, and update needs to wrap only at the far
      // edges.
      const Vec2 way{static_cast<float>(i % 7) * 0.37f + 0.2f, static_cast<float>(i % 5) * 0.41f + 0.2f};
      // The index i * 4 / kCount gives four runs of 1,250 sprites: 1249 still yields 0, 1250
      // yields 1.
      m_movers.push_back({add(Sprite::create(pictures[i * 4 / kCount]), at), way});
    }
    startUpdates();
    return true;
  }
  // The time step is ignored: each frame moves a sprite by the same amount, however long the frame
  // took.
  void update(float) override {
    const Size room = size();
    for (const auto& [sprite, way] : m_movers) {
      const Vec2 at = sprite->position() + way;
      sprite->setPosition({std::fmod(at.x, room.width), std::fmod(at.y, room.height)});
    }
  }

 private:
  std::vector<std::pair<Sprite*, Vec2>> m_movers;
};

class Show : private Application {
 public:
  Show() {
    // Must come before the program is built, so that it finds the scratch folder in the
    // environment from its start.
    setenv("XDG_DATA_HOME", m_files.path().c_str(), 1);
    m_program = std::make_unique<sdl::Program>(static_cast<Application&>(*this));
  }
  bool start() { return m_program->frame(); }
  void frame() {  // like the program's own frame, but without the frame rate limit
    app().loop.frame(1 / 60.f);
    countAsGl([&] {
      // Waiting for GL to finish keeps this frame's drawing from spilling into the next
      // measurement. Presenting and waiting both count as GL time.
      m_program->window().show();
      glFinish();
    });
  }

 private:
  bool launched() override {
    // Makes one design unit one pixel of the frame; againstLove hands the same frame size to
    // LoveSwarm.
    app().screen.setDesignSize(app().screen.frameSize());
    app().scenes.replace(make<Swarm>());
    return true;
  }
  // Declared before the program, and so destroyed after it: the folder outlasts its user.
  bench::Scratch m_files;
  std::unique_ptr<sdl::Program> m_program;
};

double againstLove() {
  Show show;
  if (!show.start()) return -1;
  bench::LoveSwarm love(app().screen.frameSize());
  const double ratio = bench::ratio([&] { show.frame(); }, [&] { love.frame(); }, kRounds);
  return love.hasAnswered() ? ratio : -1;
}

// The two minimums may come from different rounds. If the fastest frame takes 4 ms and the least
// time outside GL is 0.2 ms, the share is 0.05.
double ownShare() {
  Show show;
  if (!show.start()) return -1;
  double whole = 1e9, own = 1e9;
  for (int i = 0; i < kRounds; ++i) {
    secondsInGl = 0;
    const double seconds = bench::fastest([&] { show.frame(); }, 1);
    whole = std::min(whole, seconds);
    own = std::min(own, seconds - secondsInGl);
  }
  return own / whole;
}

const bench::Row love{"5,000 moving sprites in the real window, against the same in LOVE", 1.1, againstLove};
const bench::Row own{"5,000 moving sprites: our own share of the frame, without GL calls", 0.1, ownShare};

}  // namespace

// The linker routes the expensive GL calls through these wrappers (cmake/benchmarks.cmake); other GL calls
// count as our own time.
extern "C" {
// With the linker's wrapping, the __real_ names lead to the GL functions themselves. Calling
// glClear inside its wrapper would lead back to the wrapper instead.
decltype(glClear) __real_glClear;
decltype(glBufferData) __real_glBufferData;
decltype(glDrawElements) __real_glDrawElements;

void __wrap_glClear(GLbitfield what) {
  countAsGl([&] { __real_glClear(what); });
}
void __wrap_glBufferData(GLenum target, GLsizeiptr size, const void* data, GLenum usage) {
  countAsGl([&] { __real_glBufferData(target, size, data, usage); });
}
void __wrap_glDrawElements(GLenum mode, GLsizei count, GLenum type, const void* indices) {
  countAsGl([&] { __real_glDrawElements(mode, count, type, indices); });
}
}
