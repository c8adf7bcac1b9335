#pragma once
// The one door of the layer. It names the services; who uses one includes its header, or engine.h for all.
#include <functional>
#include <string>
#include <string_view>

namespace engine {

class Audio;
class Clock;
class Device;
class Events;
class Files;
class Fonts;
class Graphics;
class Http;
class Keyboard;
class Loop;
class Passwords;
class Pictures;
class Scenes;
class Screen;
class Store;
class Touches;
class Widget;

struct App {
  Screen& screen;
  Files& files;
  Store& store;
  Passwords& passwords;
  Http& http;
  Audio& audio;
  Device& device;
  Clock& clock;
  Pictures& pictures;
  Scenes& scenes;
  Events& events;

  // Between the layer's own classes; client code needs none of them.
  Loop& loop;
  Touches& touches;
  Keyboard& keyboard;
  Fonts& fonts;
  Graphics& graphics;

  std::function<void(Widget&)> widgetReleased = {};  // before the widget's own handlers: the click sound
  std::function<std::string(std::string_view)> repairText = {};  // for bytes that aren't UTF-8
  std::string font = {};                                         // of every text that names none

  void later(std::function<void()>);  // in the next frame, in order, never inside the call; any thread
  void quit(int exitCode = 0);        // after this frame
};

App& app();
bool hasApp();      // false before the program starts and after it ends
void setApp(App*);  // by those who build one

class Application {  // derived once by the client
 public:
  virtual ~Application() = default;
  virtual bool launched() = 0;
  virtual void toBackground() {}
  virtual void toForeground() {}
};
int runApplication(Application&);

}  // namespace engine
