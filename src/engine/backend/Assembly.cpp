#include "engine/backend/Assembly.h"

namespace engine {
namespace {
constexpr int kLastRounds = 16;
}

Assembly::Assembly(Platform platform)
    : m_platform(std::move(platform)),
      m_files(m_platform.packagedFolder, m_platform.writableFolder),
      m_store(m_files),
      m_passwords(std::move(m_platform.keyring)),
      m_fonts(makeFonts()),
      m_pictures(std::make_unique<Pictures>()),
      m_app{.screen = *m_platform.screen,
            .files = m_files,
            .store = m_store,
            .passwords = m_passwords,
            .http = *m_platform.http,
            .audio = *m_platform.audio,
            .device = *m_platform.device,
            .clock = *m_platform.clock,
            .pictures = *m_pictures,
            .scenes = m_scenes,
            .events = m_events,
            .loop = m_loop,
            .touches = m_touches,
            .keyboard = *m_platform.keyboard,
            .fonts = *m_fonts,
            .graphics = *m_platform.graphics} {
  setApp(&m_app);
}

// Destroys the nodes first, including those held by web or sound callbacks, while all services still exist.
// Then destroys the pictures, while the graphics backend still exists.
Assembly::~Assembly() {
  m_platform.http->close();
  m_platform.audio->close();
  m_app.widgetReleased = nullptr;
  // Destructors may post functions, open a popup or request a scene.
  for (int round = 0; round < kLastRounds; ++round) {
    Life::endFrame();
    const bool staged = m_scenes.clear(), posted = m_loop.dropPosted();
    if (!staged && !posted) break;
  }
  Life::endFrame();
  m_fonts = nullptr;
  m_pictures = nullptr;
  Life::endFrame();
  m_store.flush();
  setApp(nullptr);
}

}  // namespace engine
