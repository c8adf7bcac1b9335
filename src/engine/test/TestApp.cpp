/*
 * Runs the client inside a test, with a clock, sound, network and device that the test moves by
 * hand or looks into. The constructor builds these parts, keeps plain pointers to some of them and
 * hands the ownership to the Assembly. What the client plays, sends or shows is appended to the
 * public vectors of TestApp, and the test replies through finish() and answer() with an index into
 * them. The steady clock moves only in frame(), on which run() and the clicking helpers rest.
 */
#include "engine/test/TestApp.h"

#include <cmath>
#include <filesystem>
#include <map>
#include <mutex>

#include "engine/backend/Assembly.h"
#include "engine/backend/none/None.h"

namespace engine {
namespace {

// Both clocks derive from micros, so they advance together; wall holds only the distance between
// them. At the start the steady clock stands at 1000 ms.
class TestClock : public Clock {
 public:
  int64_t wallMs() const override { return wall + micros / 1000; }
  int64_t steadyMs() const override { return micros / 1000; }
  int64_t steadyMicros() const override { return micros; }
  std::atomic<int64_t> wall{1'700'000'000'000}, micros{1'000'000};
};

// A sound's id is its index in m_test.sounds. Stopped sounds stay in the list with playing off, so
// ids are not used twice and the test can still look at them.
class TestAudio : public Audio {
 public:
  explicit TestAudio(TestApp& test) : m_test(test) {}
  int play(const std::string& path, bool loop, float volume) override {
    m_test.sounds.push_back({path, loop, volume, true});
    return static_cast<int>(m_test.sounds.size()) - 1;
  }
  void stop(int id) override {
    if (Sound* sound = playing(id)) sound->playing = false;
  }
  void setVolume(int id, float volume) override {
    if (Sound* sound = playing(id)) sound->volume = volume;
  }
  void whenFinished(int id, std::function<void()> call) override {
    // For a sound that has already stopped, or after close(), the handler is dropped without being
    // called.
    if (playing(id) && !m_closed) m_finished[id] = std::move(call);
  }
  void preload(const std::string&, std::function<void(bool)> done) override {
    // The answer goes through app().later instead of being given here, so the caller isn't called
    // back while it is still inside preload().
    if (done) app().later([done = std::move(done), ok = m_test.hasSoundDevice] { done(ok); });
  }
  void unload(const std::string&) override {}
  void close() override {
    m_closed = true;
    m_finished.clear();
  }
  // Only a sound that is still playing can finish, so a second call does nothing, nor does a call
  // after stop(). The sound is marked as stopped and its handler taken out of the map before the
  // handler runs, because the handler may itself play sounds or register new handlers.
  void finish(int id) {
    if (!playing(id)) return;
    stop(id);
    const auto call = m_finished.extract(id);
    if (call && call.mapped()) call.mapped()();
  }

 private:
  // The pointer leads into a vector that play() lengthens, so use it at once and don't keep it.
  Sound* playing(int id) {
    const bool known = id >= 0 && id < static_cast<int>(m_test.sounds.size()) && m_test.sounds[id].playing;
    return known ? &m_test.sounds[id] : nullptr;
  }
  TestApp& m_test;
  std::map<int, std::function<void()>> m_finished;
  bool m_closed = false;
};

class TestHttp : public Http {
 public:
  explicit TestHttp(TestApp& test) : m_test(test) {}
  void send(HttpRequest request, std::function<void(const HttpReply&)> answer) override {
    if (m_closed) return;
    m_test.requests.push_back(std::move(request));
    // Keeps each answer at the index of its request, even if the test has emptied the list of
    // requests in between.
    answers.resize(m_test.requests.size());
    answers.back() = std::move(answer);
  }
  HttpReply fetch(const HttpRequest& request) override {
    // Without a server function the reply is a default one. The tag is the request's in either
    // case, whatever the server has put there.
    HttpReply reply = m_test.server ? m_test.server(request) : HttpReply{};
    reply.tag = request.tag;
    return reply;
  }
  void trust(const std::string&) override {}
  void close() override {
    m_closed = true;
    answers.clear();
    m_test.requests.clear();
  }
  std::vector<std::function<void(const HttpReply&)>> answers;

 private:
  TestApp& m_test;
  bool m_closed = false;
};

class TestDevice : public Device {
 public:
  explicit TestDevice(TestApp& test) : m_test(test) {}
  void messageBox(const std::string& text, const std::string&) override {
    // The lock lets several threads show boxes at once. messageBoxAndWait() returns at once too,
    // as nobody is there to close the box.
    std::lock_guard guard(m_lock);
    m_test.boxes.push_back(text);
  }
  void messageBoxAndWait(const std::string& text, const std::string& title) override {
    messageBox(text, title);
  }
  bool openUrl(const std::string& url) override {
    if (!url.starts_with("http://") && !url.starts_with("https://")) return false;
    m_test.urls.push_back(url);
    return true;
  }
  void keepScreenOn(bool) override {}
  std::string versionName() const override { return "1.0.0"; }

 private:
  TestApp& m_test;
  std::mutex m_lock;
};

std::string freshFolder() {
  std::string name = (std::filesystem::temp_directory_path() / "zelclient-XXXXXX").string();
  // mkdtemp replaces the X's in name with a unique ending and creates the folder. If that fails,
  // the path returned is one under which nothing can be created.
  return mkdtemp(name.data()) ? name + "/" : "/dev/null/";
}

}  // namespace

// The plain pointers lead to objects that the assembly owns, so they are valid only until it is
// destroyed.
struct TestApp::Inside {
  std::string folder;
  bool isTemporary = false;
  TestClock* clock = nullptr;
  TestAudio* audio = nullptr;
  TestHttp* http = nullptr;
  Graphics* graphics = nullptr;
  std::unique_ptr<Assembly> assembly;
};

TestApp::TestApp(Size window, bool pictures, const std::string& folder)
    : m_inside(std::make_unique<Inside>()) {
  m_inside->isTemporary = folder.empty();
  m_inside->folder = folder.empty() ? freshFolder() : folder + "/";
  auto clock = std::make_unique<TestClock>();
  auto audio = std::make_unique<TestAudio>(*this);
  auto http = std::make_unique<TestHttp>(*this);
  auto graphics = pictures ? makeOffscreenGraphics(window) : std::make_unique<Graphics>();
  // The pointers must be taken before the objects are moved into the Platform below.
  m_inside->clock = clock.get();
  m_inside->audio = audio.get();
  m_inside->http = http.get();
  m_inside->graphics = graphics.get();
  // This also creates the folder above it, if the caller has named one that doesn't exist.
  std::filesystem::create_directories(packagedFolder());
  m_inside->assembly = std::make_unique<Assembly>(Platform{.packagedFolder = packagedFolder(),
                                                           .writableFolder = m_inside->folder + "written/",
                                                           .clock = std::move(clock),
                                                           .graphics = std::move(graphics),
                                                           .screen = std::make_unique<NoneScreen>(window),
                                                           .keyboard = std::make_unique<Keyboard>(),
                                                           .http = std::move(http),
                                                           .audio = std::move(audio),
                                                           .device = std::make_unique<TestDevice>(*this),
                                                           .keyring = nullptr});
}

TestApp::~TestApp() {
  // The assembly goes first: its parts hold references to this TestApp and its vectors, which must
  // still exist, and the folder may be deleted only when nothing uses it any more.
  m_inside->assembly = nullptr;
  if (!m_inside->isTemporary) return;
  // With an error code remove_all doesn't throw on a failure, which in a destructor would end the
  // program.
  std::error_code ignored;
  std::filesystem::remove_all(m_inside->folder, ignored);
}

void TestApp::frame(float seconds) {
  // The clock moves before the loop runs, so the frame already sees the new time. A frame of 1/60
  // s adds 16667 microseconds.
  m_inside->clock->micros += std::llround(seconds * 1e6);
  app().loop.frame(seconds);
}

void TestApp::run(float seconds) {
  // The time is rounded to whole frames: 0.2 s are 12 frames, and less than half a frame is none.
  for (int left = static_cast<int>(std::lround(seconds * 60)); left > 0; --left) frame();
}

// Takes off what micros adds, so that wallMs() returns ms right now. Right after the start, wall
// becomes ms - 1000. The steady clock is not touched.
void TestApp::setWall(int64_t ms) { m_inside->clock->wall = ms - m_inside->clock->micros / 1000; }
void TestApp::press(Vec2 at, int finger) { app().touches.press(finger, at); }
void TestApp::drag(Vec2 at, int finger) { app().touches.drag(finger, at); }
void TestApp::lift(int finger) { app().touches.lift(finger); }

void TestApp::endDoubleClick(Vec2 at) {
  while (app().touches.isSecondClick(at) || app().touches.ignores(at)) frame();
}

// Only the first click goes through tap(), which waits until it counts as a new one. The second
// must use press() and lift(), because that waiting would tear the two apart.
void TestApp::doubleClick(Vec2 at) {
  tap(at);
  frame();
  press(at);
  lift();
}

void TestApp::pressQuickly(const std::vector<Vec2>& places) {
  run(0.5f);  // whatever was pressed before is over
  for (const Vec2 at : places) {
    press(at);
    lift();
    run(0.2f);
  }
}

bool TestApp::tap(Vec2 at) {
  endDoubleClick(at);
  const bool taken = app().touches.press(0, at);
  app().touches.lift(0);
  return taken;
}

// Presses the middle of the node. The touch may be taken by a descendant of the node, so the
// search climbs from the taker through its parents. It is done before lift(), as handlers that run
// then may destroy nodes.
bool TestApp::tap(const Node& node) {
  const Size size = node.size();
  const Vec2 middle = node.toWorld({size.width / 2, size.height / 2});
  endDoubleClick(middle);
  const bool taken = app().touches.press(0, middle);
  bool inside = false;
  for (const Node* taker = app().touches.lastTaker(); taker; taker = taker->parent())
    inside |= taker == &node;
  app().touches.lift(0);
  return taken && inside;
}

void TestApp::type(const std::string& text) {
  if (Typing* typing = app().keyboard.typing()) typing->typed(text);
}

void TestApp::pressKey(Key key, bool withShift) { app().touches.pressKey(key, withShift); }

void TestApp::pressReturn() { pressKey(Key::Return); }
bool TestApp::wheel(Vec2 at, float amount) { return app().touches.wheel(at, amount); }
std::optional<int> TestApp::exitCode() const { return app().loop.exit(); }

void TestApp::answer(size_t request, HttpReply reply) {
  if (request >= requests.size() || request >= m_inside->http->answers.size()) return;
  // A body longer than the request allows turns the reply into a default one; one of exactly that
  // length still passes.
  if (reply.body.size() > requests[request].mostInMemory) reply = {};
  reply.tag = requests[request].tag;
  // Taking the function out first makes a second answer to the same request do nothing. It also
  // keeps the function alive if it sends a request, which resizes the vector.
  if (const auto call = std::exchange(m_inside->http->answers[request], nullptr)) call(reply);
}

void TestApp::finish(size_t sound) { m_inside->audio->finish(static_cast<int>(sound)); }
int TestApp::liveObjects() const { return Life::ownedObjects(); }
Pixels TestApp::picture() { return m_inside->graphics->picture(); }
std::string TestApp::packagedFolder() const { return m_inside->folder + "packaged/"; }

}  // namespace engine
