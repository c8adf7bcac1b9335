#include "engine/backend/Assembly.h"

namespace engine {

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

// Nodes go while everything that they may call is still there, then pictures while there is something to draw
// with.
Assembly::~Assembly() {
  m_scenes.clear();
  m_loop.dropPosted();
  Life::endFrame();
  m_platform.http = nullptr;  // no answers any more
  m_platform.audio = nullptr;
  m_loop.dropPosted();
  m_fonts = nullptr;
  m_pictures = nullptr;
  Life::endFrame();
  m_store.flush();
  setApp(nullptr);
}

}  // namespace engine
