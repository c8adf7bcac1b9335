#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/picture/Picture.h"
#include "engine/system/Http.h"
#include "engine/system/Keyboard.h"

namespace engine {

class Node;

struct Sound {
  std::string path;
  bool loop;
  float volume;
  bool playing;
};

// The client without a screen: while it lives, app() returns this one; each test creates its own. The test
// controls clocks, touches and keys. Pictures are decoded only for their size unless `pictures` is on. Nodes
// are destroyed with it, so declare before it whatever their handlers and destructors write to. As in the
// client, a node can be touched once a frame has drawn it. Files and settings are in a temporary folder, or
// in `folder`, which stays; the device returns what `provide` has given it.
class TestApp {
 public:
  explicit TestApp(Size window = {1072.36f, 603.2f}, bool pictures = false, const std::string& folder = "");
  ~TestApp();
  void frame(float seconds = 1 / 60.f);  // one whole frame; both clocks move along
  void run(float seconds);               // frames of 1/60 s
  void setWall(int64_t ms);
  void press(Vec2, int finger = 0);
  void drag(Vec2, int finger = 0);
  void lift(int finger = 0);
  bool tap(Vec2);  // never the second half of a double click
  void doubleClick(Vec2);
  void pressQuickly(const std::vector<Vec2>&);  // one after the other, 0.2 seconds apart
  bool tap(const Node&);                        // false: nobody took it, or something else lay above
  void endDoubleClick(Vec2);                    // until a press there counts as a new one
  bool wheel(Vec2, float amount);               // false: nobody took it
  void type(const std::string&);                // into the field that is being edited
  void pressKey(Key, bool withShift = false);
  void pressReturn();
  std::optional<int> exitCode() const;  // once the client has asked to quit
  std::vector<std::string> boxes;       // texts of the message boxes shown
  std::vector<Sound> sounds;            // by id
  bool hasSoundDevice = true;           // without one, nothing can be preloaded
  void finish(size_t sound);            // it has come to its natural end
  std::vector<HttpRequest> requests;
  void answer(size_t request, HttpReply);
  std::function<HttpReply(const HttpRequest&)> server = {};  // answers fetch, on the asking thread
  std::vector<std::string> urls;                             // opened in the browser
  int liveObjects() const;                                   // counted objects that have an owner
  Pixels picture();                                          // of the last frame, when `pictures` is on
  std::string packagedFolder() const;                        // write here what comes with the program

 private:
  struct Inside;
  std::unique_ptr<Inside> m_inside;
};

}  // namespace engine

using engine::TestApp;
