#pragma once
// The one door of the layer. It names the services; who uses one includes its header, or engine.h for all.
// Nothing throws: what can fail answers null, false, an empty text or an empty optional, and a null handed in
// does nothing. Everything runs on the main thread but what is marked "any thread".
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

  // In the next frame, in order, never inside the call; what posts itself runs once a frame. Any thread.
  void later(std::function<void()>);
  // After this frame. Then web requests and sounds end unanswered, the scene leaves the stage, nodes die
  // while every service can still be called, and the settings are written. Threads of the client must have
  // ended by the time its last node has.
  void quit(int exitCode = 0);
};

App& app();         // not for objects that are built before main
bool hasApp();      // false before the program starts and after it ends
void setApp(App*);  // by those who build one

class Application {  // derived once by the client
 public:
  virtual ~Application() = default;
  virtual bool launched() = 0;  // the window is there; false: the program ends
  // No frames run between these two: sockets and workers go on, posted functions wait, touches are cancelled.
  // A minimised window is no background; only drawing stops.
  virtual void toBackground() {}
  virtual void toForeground() {}
};
int runApplication(Application&);

}  // namespace engine
