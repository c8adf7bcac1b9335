/*
 * Runs an application in its SDL window. start() builds the window, input and other platform parts
 * and gives most of them to the Assembly; runApplication() then calls frame() until it returns
 * false. Each frame waits until it is due, passes on SDL's events, sleeps if the program has gone
 * to the background, advances the loop and shows the picture. A null m_assembly marks a failed
 * start, on which frame() returns false at once.
 */
#include "engine/backend/sdl/Program.h"

#include <GLES2/gl2.h>
#include <malloc.h>
#include <unistd.h>

#include <csignal>

#include "engine/backend/curl/CurlHttp.h"
#include "engine/backend/device/DesktopDevice.h"
#include "engine/backend/image/Decode.h"
#include "engine/backend/sdl/LostDisplay.h"
#include "engine/backend/sdl/Places.h"
#include "engine/backend/secret/SecretKeyring.h"
#include "engine/backend/sound/SdlAudio.h"
#include "engine/base/LocalTime.h"
#include "engine/base/Log.h"
#include "engine/scene/Label.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"
#include "engine/system/WindowTitle.h"

namespace engine {
namespace sdl {
namespace {

Program* theProgram = nullptr;

constexpr int kStatisticsZ = 1'000'000;
constexpr unsigned kSecondsToEnd = 10;
constexpr char kNoWindow[] = "Không mở được cửa sổ trò chơi. Máy cần có OpenGL ES 2.\n";

// Left alone, the C library takes ever larger blocks from its heap, where the space of decoded pictures and
// music stays resident after they are freed.
void returnLargeBlocksToSystem() {
#ifdef __GLIBC__
  constexpr int kLargeBlock = 1 << 20, kMostUnusedAtHeapEnd = 2 << 20;
  // Blocks from 1 MiB up get a mapping of their own, which free() returns to the system: a picture
  // of 1024 x 1024 pixels at 4 bytes takes 4 MiB, for example. Setting the threshold also keeps
  // glibc from raising it by itself.
  mallopt(M_MMAP_THRESHOLD, kLargeBlock);
  mallopt(M_TRIM_THRESHOLD, kMostUnusedAtHeapEnd);
#endif
}

// When the X server ends, a graphics driver may never return from showing a picture, and the program couldn't
// end either.
void (*g_endSignal)(int) = nullptr;  // SDL's handler, which asks the program to quit

void endInTime(int signal) {
  // SIGALRM ends the process by default, even while the main thread is stuck in a driver. A
  // program that quits within the 10 seconds never gets it.
  alarm(kSecondsToEnd);
  g_endSignal(signal);
}

// Has to run after SDL has installed its handlers, so runApplication() calls it once the Program
// exists. Signals that are ignored or at their default are skipped, as they leave no handler for
// endInTime() to call.
void limitEnd() {
  for (const int signal : {SIGINT, SIGTERM}) {
    struct sigaction action{};
    if (sigaction(signal, nullptr, &action) != 0 || action.sa_handler == SIG_DFL ||
        action.sa_handler == SIG_IGN)
      continue;
    g_endSignal = action.sa_handler;
    action.sa_handler = endInTime;
    sigaction(signal, &action, nullptr);
  }
}

// For those who read a player's log.
void logStart(const std::string& program) {
  const std::string day = localTime(std::time(nullptr), "%Y-%m-%d");
  // Null without a current context, hence the substitute text below.
  const auto* const renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  logLine(LogLevel::Info, "engine",
          textf("%s %s, %s, %s, %s", program.c_str(), app().device.versionName().c_str(), day.c_str(),
                SDL_GetCurrentVideoDriver(), renderer ? renderer : "no renderer"));
}

}  // namespace

Program* Program::running() { return theProgram; }

Program::Program(Application& application) : m_application(application) {
  // Set before start(), because the application's launched() may already call setWindowTitle(),
  // which does nothing while running() is null.
  theProgram = this;
  // Also drops the Assembly if launched() returns false; the exit code then stays 1.
  if (!start()) m_assembly = nullptr;
}

// The label is released while the Assembly still exists, and running() keeps its answer until the
// Assembly has gone.
Program::~Program() {
  m_statistics = nullptr;
  m_assembly = nullptr;
  theProgram = nullptr;
}

bool Program::start() {
  returnLargeBlocksToSystem();
  // With both hints off, SDL doesn't repeat a finger as a mouse or a mouse as a finger, so Input
  // doesn't get one press twice.
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
  const Places places = findPlaces();
  SDL_SetHint(SDL_HINT_APP_NAME, places.program.c_str());
  auto window = std::make_unique<Window>(places.program);
  if (!*window) {
    // Copied at once, since later SDL calls may replace the message before the box shows it.
    const std::string problem = SDL_GetError();
    logLine(LogLevel::Error, "engine", "no window: " + problem);
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, places.program.c_str(), (kNoWindow + problem).c_str(),
                             nullptr);
    return false;
  }
  endWithDisplay(window->handle());
  // The Assembly takes over the window and the keyboard below, so this pointer and m_input's
  // references are valid only as long as m_assembly.
  m_window = window.get();
  auto keyboard = std::make_unique<SdlKeyboard>(*m_window);
  m_input = std::make_unique<Input>(*m_window, *keyboard);
  auto graphics = m_window->makeGraphics();
  m_assembly = std::make_unique<Assembly>(Platform{.packagedFolder = places.packaged,
                                                   .writableFolder = places.writable,
                                                   .clock = std::make_unique<Clock>(),
                                                   .graphics = std::move(graphics),
                                                   .screen = std::move(window),
                                                   .keyboard = std::move(keyboard),
                                                   .http = makeHttp(),
                                                   .audio = makeAudio(),
                                                   .device = makeDevice([this] { return frame(); }),
                                                   .keyring = makeKeyring(places.program)});
  logStart(places.program);
  return m_application.launched();
}

bool Program::frame() {
  if (!m_assembly) return false;
  Loop& loop = app().loop;
  // An exit requested during one frame is noticed here on the next call, before any waiting.
  if (const auto code = loop.exit()) {
    m_exitCode = *code;
    return false;
  }
  m_window->waitForFrame();
  takeEvents();
  if (m_background) sleepInBackground();
  // Taken after the wait and the events, so countFrame() gets the time of loop.frame() alone, in
  // seconds: 8000 microseconds become 0.008.
  const int64_t began = app().clock.steadyMicros();
  const float seconds = loop.measure();
  loop.frame(seconds);
  m_window->countFrame(seconds, static_cast<float>(app().clock.steadyMicros() - began) / 1e6f);
  showStatistics();
  if (!m_minimized && m_renders) m_window->show();
  return true;
}

void Program::setRendering(bool on) {
  m_renders = on;
  app().loop.setRendering(on);
}

void Program::takeEvents() {
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    take(event);
    // Leaves the rest of the queue to sleepInBackground(). If the return to the foreground were
    // already queued and read here, that method would wait for it in vain.
    if (m_background) return;
  }
  m_input->settle();
}

void Program::take(const SDL_Event& event) {
  switch (event.type) {
    case SDL_QUIT: app().quit(); break;
    case SDL_WINDOWEVENT: takeWindowEvent(event.window); break;
    case SDL_APP_DIDENTERBACKGROUND: m_background = true; break;
    default: m_input->take(event);
  }
}

void Program::takeWindowEvent(const SDL_WindowEvent& event) {
  switch (event.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED: m_window->resized(); break;
    // Losing the focus doesn't change whether the window can be seen, so this returns without
    // touching the loop's drawing.
    case SDL_WINDOWEVENT_FOCUS_LOST: m_input->loseFocus(); return;
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_HIDDEN: m_minimized = true; break;
    case SDL_WINDOWEVENT_SHOWN:
    case SDL_WINDOWEVENT_RESTORED: m_minimized = false; break;
    default: return;
  }
  app().loop.setDrawing(!m_minimized);  // frames keep their rate: parts of the game count them
}

// Runs no frames until the program is in the foreground again. Sockets and workers continue; posted functions
// wait.
void Program::sleepInBackground() {
  m_input->cancelFingers();
  m_application.toBackground();
  SDL_Event event;
  while (m_background && SDL_WaitEvent(&event)) {
    if (event.type == SDL_APP_DIDENTERFOREGROUND) m_background = false;
    // Window events still count, so that m_minimized is right on waking. Other events are dropped,
    // except those that end the sleep.
    if (event.type == SDL_WINDOWEVENT) takeWindowEvent(event.window);
    if (event.type != SDL_QUIT) continue;
    app().quit();
    // Quitting ends the sleep too. The current frame still runs to its end, and the next call of
    // frame() finds the exit.
    m_background = false;
  }
  m_application.toForeground();
  // frame() measures the elapsed time right after this, so the time asleep has to be skipped
  // first.
  app().loop.skipTime();
}

// The label exists only while the window has statistics to show: the first text creates it, later
// ones replace its text, and an empty one removes it.
void Program::showStatistics() {
  const std::string text = m_window->statistics();
  if (text.empty()) {
    if (m_statistics) m_statistics->removeFromParent();
    m_statistics = nullptr;
    return;
  }
  if (!m_statistics) {
    m_statistics = Label::create(text, {.size = 14, .outline = 1});
    m_statistics->setAnchor({});
    m_statistics->setPosition({6, 4});
    app().scenes.overlay().addChild(m_statistics, kStatisticsZ);
  }
  m_statistics->setText(text);
}

}  // namespace sdl

// An empty title keeps the present one. An icon that is empty, can't be read or isn't a valid PNG
// leaves the window's icon as it was.
void setWindowTitle(const std::string& title, const std::string& icon) {
  if (!sdl::Program::running()) return;
  sdl::Window& window = sdl::Program::running()->window();
  if (!title.empty()) window.setTitle(title);
  const auto file = icon.empty() ? std::nullopt : app().files.read(icon);
  if (const auto picture = file ? image::decodePng(*file) : std::nullopt) window.setIcon(*picture);
}

int runApplication(Application& application) {
  sdl::Program program(application);
  sdl::limitEnd();
  while (program.frame()) {
  }
  return program.exitCode();
}

}  // namespace engine
