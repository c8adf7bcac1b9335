#pragma once
#include <memory>
#include <string>

#include "engine/base/App.h"
#include "engine/base/Clock.h"
#include "engine/picture/Font.h"
#include "engine/picture/Graphics.h"
#include "engine/scene/Events.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Touches.h"
#include "engine/system/Audio.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"
#include "engine/system/Http.h"
#include "engine/system/Keyboard.h"
#include "engine/system/Screen.h"
#include "engine/system/Store.h"

namespace engine {

// The services that differ between a real window and a test.
struct Platform {
  std::string packagedFolder, writableFolder;
  std::unique_ptr<Clock> clock;
  std::unique_ptr<Graphics> graphics;
  std::unique_ptr<Screen> screen;
  std::unique_ptr<Keyboard> keyboard;
  std::unique_ptr<Http> http;
  std::unique_ptr<Audio> audio;
  std::unique_ptr<Device> device;
  std::unique_ptr<Keyring> keyring;  // null: none
};

// An App with all its services; app() returns it while it lives.
class Assembly {
 public:
  explicit Assembly(Platform);
  ~Assembly();

 private:
  Platform m_platform;
  Files m_files;
  Store m_store;
  Passwords m_passwords;
  std::unique_ptr<Fonts> m_fonts;
  Events m_events;
  std::unique_ptr<Pictures> m_pictures;
  Loop m_loop;
  Touches m_touches;
  Scenes m_scenes;
  App m_app;
};

}  // namespace engine
