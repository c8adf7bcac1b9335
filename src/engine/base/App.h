#pragma once
// The entry point of the engine. It only declares the services; include a service's header, or engine.h for
// all. Nothing throws: a failure returns null, false, an empty text or an empty optional, and a null argument
// is ignored. Everything runs on the main thread unless it is marked "any thread".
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

  // Internal to the engine.
  Loop& loop;
  Touches& touches;
  Keyboard& keyboard;
  Fonts& fonts;
  Graphics& graphics;

  std::function<void(Widget&)> widgetReleased = {};  // before the widget's own handlers: the click sound
  std::function<std::string(std::string_view)> repairText = {};  // for bytes that aren't UTF-8
  std::string font = {};                                         // the default font

  // Runs the function in the next frame, in order, never inside this call. Any thread.
  void later(std::function<void()>);
  // Quits after this frame: web requests and sounds are cancelled without callbacks, the scene exits, nodes
  // are destroyed while all services still work, and the settings are written. The client's threads must have
  // ended by the time its last node is destroyed.
  void quit(int exitCode = 0);
};

App& app();         // not for objects that are built before main
bool hasApp();      // false before the program starts and after it ends
void setApp(App*);  // called by whoever builds the App

class Application {  // derived once by the client
 public:
  virtual ~Application() = default;
  virtual bool launched() = 0;  // the window exists; return false to end the program
  // No frames run between these two: sockets and workers go on, posted functions wait, touches are cancelled.
  // Minimizing the window does not count as background; it only stops drawing.
  virtual void toBackground() {}
  virtual void toForeground() {}
};
int runApplication(Application&);

}  // namespace engine
