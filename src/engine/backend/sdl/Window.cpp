/*
 * Keeps the window's size and pace and converts between its coordinates and the application's
 * points. Three sizes are involved: SDL's window size, the pixels drawn (m_pixels, renewed by
 * resized) and the visible size in points, which is the design size if one is set. On dense
 * screens the first two differ, so toPoints and toWindow go through all three. makeGraphics hands
 * out the drawing object but keeps a pointer to it for later calls. waitForFrame follows a
 * schedule of due times, while countFrame measures what was reached.
 */
#include "engine/backend/sdl/Window.h"

#include <chrono>
#include <clocale>
#include <cstring>
#include <thread>

#include "engine/base/Text.h"

namespace engine::sdl {
namespace {

constexpr float kDesignHeight = 603.2f;
constexpr Size kSmallest{1072, 603};                // 16:9, one pixel per point
constexpr float kWidest = 2.4f, kNarrowest = 1.6f;  // screens sold as 21:9 have up to 43:18
constexpr float kLowestRate = 30, kHighestRate = 120;
constexpr float kCountFor = 0.5f;  // seconds over which the frame rate is measured

bool isOffscreen() { return !std::strcmp(SDL_GetCurrentVideoDriver(), "offscreen"); }

// The largest size that fits the desktop, in steps that keep pictures sharp. The design keeps the shape of
// the first window, so that is the screen's: then it fills the full screen.
Size firstSize() {
  SDL_Rect desktop{}, screen{};
  // The order matters: the driver has a name only once SDL's video is initialized. A nonzero
  // result from SDL is a failure, and then, as off screen, the smallest size is used.
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) || isOffscreen() || SDL_GetDisplayUsableBounds(0, &desktop) ||
      SDL_GetDisplayBounds(0, &screen))
    return kSmallest;
  const float shape =
      std::clamp(static_cast<float>(screen.w) / static_cast<float>(screen.h), kNarrowest, kWidest);
  // Only one side grows beyond kSmallest: a 2560x1080 screen (2.37) gives 1429x603, and one at the
  // narrowest shape, 1.6, gives 1072x670.
  const Size least{std::max(kSmallest.width, std::round(kSmallest.height * shape)),
                   std::max(kSmallest.height, std::round(kSmallest.width / shape))};
  const Size free{static_cast<float>(desktop.w) * 0.95f, static_cast<float>(desktop.h) * 0.9f};  // title bar
  const float most = std::min(free.width / least.width, free.height / least.height);
  // With 1920x1080 all usable, 1824x972 are free and the least size is 1072x603, so `most` is
  // about 1.61 and the window gets 1.5 times the least size.
  for (const float factor : {3.f, 2.f, 1.5f})
    if (factor <= most) return least * factor;
  // Between 1 and 1.5 the least size is kept. Below 1 it shrinks to fit the desktop, even if that
  // blurs.
  return least * std::min(1.f, most);
}

// A steady clock doesn't jump when the time of day is set, which would upset the schedule in
// waitForFrame.
int64_t steadyMicros() {
  using namespace std::chrono;
  return duration_cast<microseconds>(steady_clock::now().time_since_epoch()).count();
}

}  // namespace

Window::Window(const std::string& title)
    : m_window(std::make_shared<GlWindow>(title.c_str(), firstSize(),
                                          SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI)) {
  if (!*this) return;
  SDL_SetWindowMinimumSize(handle(), static_cast<int>(kSmallest.width / 2),
                           static_cast<int>(kSmallest.height / 2));
  // Waiting for the screen would stop the game behind other windows, where some desktops show a picture only
  // once a second. waitForFrame keeps the rate.
  SDL_GL_SetSwapInterval(0);
  m_pixels = m_window->pixels();
}

std::unique_ptr<Graphics> Window::makeGraphics() {
  auto graphics = std::make_unique<WindowGraphics>(m_window);
  // The caller owns the graphics and this pointer only borrows them, so they must live as long as
  // the window is asked to use them.
  m_graphics = graphics.get();
  return graphics;
}

void Window::setDesignSize(Size size) {
  // A size without area is ignored and the former one stays, since visibleSize is used as a
  // divisor for the shape.
  if (size.width > 0 && size.height > 0) m_design = size;
}

Size Window::visibleSize() const {
  if (m_design != Size{}) return m_design;
  // The height is fixed and the width follows the window: 1920x1080 pixels show about 1072.4 by
  // 603.2 points.
  return {m_pixels.width / m_pixels.height * kDesignHeight, kDesignHeight};
}

Rect Window::safeArea() const { return {0, 0, visibleSize().width, visibleSize().height}; }

void Window::setFrameRate(float perSecond) { m_rate = std::clamp(perSecond, kLowestRate, kHighestRate); }

void Window::setClearColor(Color4B color) {
  if (m_graphics) m_graphics->setClearColor(color);
}

// SDL's desktop flag contains the bit of the ordinary full screen, so either kind counts.
bool Window::isFullScreen() const { return SDL_GetWindowFlags(handle()) & SDL_WINDOW_FULLSCREEN_DESKTOP; }

void Window::setFullScreen(bool on) {
  if (on != isFullScreen()) SDL_SetWindowFullscreen(handle(), on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

void Window::setTitle(const std::string& title) {
  std::setlocale(LC_CTYPE, "C.UTF-8");  // SDL converts the title by the program's locale
  SDL_SetWindowTitle(handle(), title.c_str());
  std::setlocale(LC_CTYPE, "C");
}

void Window::setIcon(const Pixels& picture) {
  // The surface only borrows these bytes, so they must stay alive until it is freed below.
  auto rgba = picture.rgba;
  SDL_Surface* const surface = SDL_CreateRGBSurfaceWithFormatFrom(
      rgba.data(), picture.width, picture.height, 32, picture.width * 4, SDL_PIXELFORMAT_RGBA32);
  if (surface) SDL_SetWindowIcon(handle(), surface);
  SDL_FreeSurface(surface);
}

void Window::resized() {
  const Size pixels = m_window->pixels();
  // A window can be without pixels, for example while minimized. Keeping the last size avoids
  // dividing by zero in visibleSize and the conversions.
  if (pixels.width < 1 || pixels.height < 1) return;
  m_pixels = pixels;
  if (!m_graphics) return;
  m_graphics->setSize(pixels);
  // The offscreen driver's surface can't be resized.
  if (isOffscreen()) m_graphics->drawAside();
}

Vec2 Window::windowSize() const {
  int width = 0, height = 0;
  SDL_GetWindowSize(handle(), &width, &height);
  // At least 1, because toPoints divides by it.
  return {static_cast<float>(std::max(width, 1)), static_cast<float>(std::max(height, 1))};
}

Vec2 Window::toPoints(Vec2 at) const {
  const Fit fit = fitWhole(m_pixels, visibleSize());
  const Vec2 window = windowSize();
  // SDL counts y from the top, pixels here from the bottom. In a window of 1072x603 units with
  // 2144x1206 pixels, (268, 0) becomes pixel (536, 1206). Then the corner and scale of the fitted
  // picture are taken off.
  const Vec2 pixel{at.x / window.x * m_pixels.width, (1 - at.y / window.y) * m_pixels.height};
  return (pixel - fit.corner) / fit.scale;
}

Vec2 Window::toWindow(Vec2 point) const {
  const Fit fit = fitWhole(m_pixels, visibleSize());
  // The steps of toPoints in reverse. Both must use the same fit, or a converted point wouldn't
  // come back to its place.
  const Vec2 window = windowSize(), pixel = point * fit.scale + fit.corner;
  return {pixel.x / m_pixels.width * window.x, (1 - pixel.y / m_pixels.height) * window.y};
}

// ---- Frames

void Window::show() { SDL_GL_SwapWindow(handle()); }

void Window::waitForFrame() {
  const auto interval = static_cast<int64_t>(1e6f / m_rate);
  const int64_t now = steadyMicros();
  // The schedule advances from the last due time, not from now, so a sleep that lasted too long
  // shortens the next one and the average rate holds.
  m_due += interval;
  // At 60 per second, a delay of up to 16.7 ms is still made up. After a longer one the schedule
  // restarts from now, as it normally does on the first call, where m_due is 0.
  if (m_due < now - interval) m_due = now;  // fell behind: don't catch up
  if (m_due > now) std::this_thread::sleep_for(std::chrono::microseconds(m_due - now));
}

void Window::countFrame(float seconds, float busySeconds) {
  m_countedSeconds += seconds;
  m_countedBusy += busySeconds;
  ++m_counted;
  if (m_countedSeconds < kCountFor) return;
  m_measuredRate = static_cast<float>(m_counted) / m_countedSeconds;
  // Despite its name this is in seconds per frame: 0.15 busy seconds in 30 frames give 0.005,
  // which statistics shows as 5.0 ms.
  m_busyShare = m_countedBusy / static_cast<float>(m_counted);
  m_countedSeconds = m_countedBusy = 0;
  m_counted = 0;
}

std::string Window::statistics() const {
  if (!m_statistics || !m_graphics) return "";
  const auto figures = m_graphics->figures();
  return textf("%.0f/s  %.1f ms  %d calls  %d quads", m_measuredRate, m_busyShare * 1000, figures.calls,
               figures.quads);
}

}  // namespace engine::sdl
