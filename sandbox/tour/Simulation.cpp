/*
 * Plays a client and its realm by turns, so that a seed determines the game. Simulation::run
 * builds a SimulatedProgram and hands it to the Player as its input; the input methods that do
 * something pass the event to the test app and then run a frame. A frame lets the realm's servers
 * work, gives the client their bytes, moves the client on and answers its message boxes and web
 * requests. RealmClock derives the realm's time from the client's, so both follow the frames.
 */
#include "sandbox/tour/Simulation.h"

#include <sys/socket.h>

#include <algorithm>
#include <fstream>

#include "core/settings/Settings.h"
#include "engine/backend/image/Decode.h"
#include "engine/base/Async.h"
#include "engine/scene/Loop.h"
#include "engine/test/TestApp.h"
#include "engine/widget/MessageBox.h"
#include "login/ServerInfo.h"
#include "net/CSocketClient.h"
#include "sandbox/realm/GameServers.h"
#include "sandbox/realm/ServerLists.h"

namespace tour {
namespace {

constexpr int kAndroidVersion = 34;  // the update asks for it
constexpr float kHour = 3600;
constexpr int64_t kStart = 1'800'000'000'000;  // in January 2027
constexpr uint16_t kGateway = 7002, kOlderLogin = 56722, kOlderGame = 56723;
constexpr std::array<uint8_t, 4> kAddress{127, 0, 0, 1};

// The client's data is current, so the update finds nothing to fetch.
constexpr char kNoUpdate[] = R"(<Update><LinkDownload Name="https://127.0.0.1/files/"/></Update>)";

// Lags behind the client's clock while the realm makes up for a long frame of the client.
class RealmClock : public engine::Clock {
 public:
  int64_t wallMs() const override { return app().clock.wallMs() - behind / 1000; }
  int64_t steadyMs() const override { return steadyMicros() / 1000; }
  int64_t steadyMicros() const override { return app().clock.steadyMicros() - behind; }
  int64_t behind = 0;  // microseconds
};

class SimulatedProgram : public engine::Tour {
 public:
  explicit SimulatedProgram(const Simulation& its)
      : m_its(its), m_app(its.window, !its.pictures.empty(), its.player) {
    app().loop.setRendering(false);
    app().device.provide("getAndroidVersion", [](const std::string&) { return kAndroidVersion; });
    m_app.server = [](const HttpRequest& request) { return answerTo(request); };
    fs::copy(m_its.data / "packaged", m_app.packagedFolder(), kMissing);
    fs::copy(m_its.data / "update", app().files.writableFolder(), kMissing);
    realm::writeFile(fs::path(app().files.writableFolder()) / realm::kOlderServerList,
                     realm::olderServerList(kAddress));
    m_app.frame(kHour);  // no service must take the clock's beginning for a moment ago
    m_app.setWall(fs::exists(clockFile()) ? std::stoll(realm::readFile(clockFile())) : kStart);
    m_start = app().clock.steadyMicros();
    // The realm reads m_realmClock from here on, so this must precede startRealm, and the
    // destructor must put the machine's clock back before the member is gone.
    realm::Clock::source = &m_realmClock;
    startRealm();
    CSocketClient::simulate([this](const std::string&, uint16_t port) { return connect(port); });
  }
  ~SimulatedProgram() override {
    CSocketClient::simulate({});
    m_servers->stop();
    realm::Clock::source = &realm::Clock::machine;
  }

  bool frame() override {
    // The servers run first, so that the client can read what they send within the same frame.
    runServers();
    CSocketClient::readAll();
    const bool isOpened = hasNewWindow();
    // With 6 frames per drawing, the frames with m_frames at 0, 6 and 12 are drawn and those
    // between are not. A new window is drawn at once and leaves the count as it is.
    app().loop.setDrawing(isOpened || m_frames++ % m_its.framesPerDrawing == 0);
    m_app.frame(1.f / static_cast<float>(m_its.frameRate));
    for (; m_boxes < m_app.boxes.size(); ++m_boxes) engine::showMessageBox(m_app.boxes[m_boxes], "");
    // The size is read anew in each step, so a request that the client makes on getting an answer
    // is answered in this frame too.
    for (; m_answered < m_app.requests.size(); ++m_answered)
      m_app.answer(m_answered, answerTo(m_app.requests[m_answered]));
    if (m_its.watch) m_its.watch(m_app);
    return !m_app.exitCode();
  }

  uint32_t checksum() const { return m_checksum; }

  fs::path home() const {
    return m_its.home.empty() ? fs::path(m_app.packagedFolder()) / "../realm" : m_its.home;
  }

  // The next launch in the same home goes on from there.
  void keepTime() const { realm::writeFile(clockFile(), std::to_string(app().clock.wallMs())); }

  std::string tell(const std::string& command) {
    if (command == "restart") return restartRealm();
    try {
      return m_servers->execute(command);
    } catch (const std::exception& problem) {
      throw std::runtime_error('"' + command + "\": " + problem.what());
    }
  }

  void press(Vec2 at, int finger) override {
    // What a press hits depends on the last two pictures.
    for (int i = 0; i < 2 && m_its.framesPerDrawing > 1; ++i) draw();
    ++m_servers->world.presses;
    m_app.press(at, finger);
    frame();
  }
  void drag(Vec2 at, int finger) override {
    m_app.drag(at, finger);
    frame();
  }
  void lift(int finger) override {
    m_app.lift(finger);
    frame();
  }
  void wheel(Vec2 at, float notches) override {
    m_app.wheel(at, notches);
    frame();
  }
  void type(const std::string& text) override {
    ++m_servers->world.presses;
    m_app.type(text);
    frame();
  }
  void pressReturn() override { pressKey(engine::Key::Return); }
  void eraseText() override {
    m_app.pressKey(engine::Key::SelectAll);
    pressKey(engine::Key::Backspace);
  }
  void resize(Size) override {}  // there is no window

  void save(const std::string& name) override {
    if (m_its.pictures.empty()) return;
    // Rendering is on for this one frame only. draw() sets the frame count to 0, so the frame is
    // sure to be drawn.
    app().loop.setRendering(true);
    draw();
    app().loop.setRendering(false);
    const auto file = engine::image::encodePng(m_app.picture());
    fs::create_directories(m_its.pictures);
    std::ofstream out(m_its.pictures / textf("%03d %s.png", ++m_saved, name.c_str()), std::ios::binary);
    out.write(reinterpret_cast<const char*>(file.data()), static_cast<std::streamsize>(file.size()));
  }

 private:
  static constexpr auto kMissing = fs::copy_options::recursive | fs::copy_options::skip_existing;

  void startRealm() {
    fs::create_directories(home());
    realm::seedRandomBytes(m_its.seed);
    // The older game counts its figures from the time on. They get the same numbers again, so that what the
    // client has not forgotten means somebody else.
    m_realmClock.behind = app().clock.steadyMicros() - m_start;
    // Constructed while the realm's clock is set back to m_start. On a restart 90 seconds into the
    // game, behind is 90,000,000 and steadyMicros() gives m_start again; at the first start behind
    // is 0.
    m_servers.emplace(m_its.data, home());
    m_realmClock.behind = 0;
    m_servers->world.generator.seed(m_its.seed);
    m_servers->world.gatewayPort = kGateway;
    m_servers->older.address = kAddress;
    m_servers->older.gamePort = kOlderGame;
    m_servers->start();
    for (const std::string& command : m_its.commands) m_servers->execute(command);
  }

  std::string restartRealm() {
    // The servers must be gone before their folder is deleted. The client's files and clock stay,
    // so it still remembers what it knew of the former realm.
    m_servers->stop();
    m_servers.reset();
    fs::remove_all(home());
    startRealm();
    return "";
  }

  // Takes the realm through the time that one client frame covers, from the oldest round to the
  // present. At 60 frames a second left starts at 16,666 - 16,666 = 0, and the single run at the
  // end is enough; a slower client gets more runs, each with a later clock.
  void runServers() {
    constexpr int64_t kSecond = 1'000'000, kRound = kSecond / Simulation::kFrameRate;
    for (int64_t left = kSecond / m_its.frameRate - kRound; left > 0; left -= kRound) {
      m_realmClock.behind = left;
      m_servers->run();
    }
    m_realmClock.behind = 0;
    m_servers->run();
  }

  fs::path clockFile() const { return home() / "clock"; }

  // In the scene or, as in the older game, in a layer of it. When a window was first drawn decides from when
  // on it takes presses.
  bool hasNewWindow() {
    // Compares the visible children with m_windows slot by slot, in the order of the walk. If A of
    // A, B, C vanishes, B stands in A's slot and counts as new, which costs only an extra drawing;
    // if C vanishes, the list just gets shorter.
    size_t count = 0;
    bool isNew = false;
    const auto look = [&](const Node& parent) {
      for (const Node* const child : parent.children()) {
        if (!child->isVisible()) continue;
        if (count == m_windows.size()) m_windows.emplace_back();
        auto& known = m_windows[count++];
        if (known.get() == child) continue;
        known = child;
        isNew = true;
      }
    };
    if (const Node* const scene = app().scenes.running()) {
      look(*scene);
      for (const Node* const child : scene->children())
        if (dynamic_cast<const Layer*>(child)) look(*child);
    }
    m_windows.resize(count);
    return isNew;
  }

  void draw() {
    m_frames = 0;
    frame();
  }

  void pressKey(engine::Key key) {
    ++m_servers->world.presses;
    m_app.pressKey(key);
    frame();
  }

  // Gives the client one end of a socket pair and the realm the other, so no port is opened.
  // Neither end blocks, since client and servers take turns and a blocking read would keep the
  // other side from writing. An unknown port or a failed pair returns -1.
  int connect(uint16_t port) {
    static const std::map<uint16_t, realm::Stage> kServers = {
        {static_cast<uint16_t>(ServerInfo{}.port), realm::Stage::AtLoginServer},
        {kGateway, realm::Stage::AtGateway},
        {kOlderLogin, realm::Stage::OlderLogin},
        {kOlderGame, realm::Stage::OlderTicket}};
    const auto server = kServers.find(port);
    int ends[2];
    if (server == kServers.end() ||
        socketpair(AF_UNIX, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0, ends) != 0)
      return -1;
    m_servers->accept(realm::Socket(ends[0]), server->second).connection.checksum = &m_checksum;
    return ends[1];
  }

  static HttpReply answerTo(const HttpRequest& request) {
    std::string body;
    if (request.url.ends_with(".xml")) body = kNoUpdate;
    if (request.url.ends_with("/game/mobile/"))
      body = realm::serverList({static_cast<uint16_t>(ServerInfo{}.port), 0});
    if (body.empty()) return {.status = 404};
    const engine::Bytes bytes = engine::bytesOf(body);
    HttpReply reply{.ok = true, .status = 200, .length = static_cast<int64_t>(body.size())};
    // A GET with a sink delivers its bytes there and fails if the sink returns false. Otherwise
    // the body travels in the reply.
    if (request.sink && request.method == "GET")
      reply.ok = request.sink(bytes);
    else
      reply.body.assign(bytes.begin(), bytes.end());
    return reply;
  }

  const Simulation& m_its;
  RealmClock m_realmClock;
  engine::TestApp m_app;
  std::optional<realm::GameServers> m_servers;
  int64_t m_start = 0;  // of the first realm; microseconds of the steady clock
  uint32_t m_checksum = 0;
  unsigned m_frames = 0;
  std::vector<engine::WeakPtr<const Node>> m_windows;  // that were there in the last frame
  size_t m_answered = 0, m_boxes = 0;
  int m_saved = 0;
};

}  // namespace

// "bag-splits,low-numbers" becomes "habit bag-splits on" and "habit low-numbers on". An empty
// string gives no commands, but a gap between two commas is looked up as a name like any other.
std::vector<std::string> habitCommands(const std::string& names) {
  std::vector<std::string> commands;
  std::istringstream list(names);
  for (std::string name; std::getline(list, name, ',');) {
    if (std::ranges::none_of(realm::kHabits, [&](const auto& habit) { return habit.first == name; })) {
      std::string problem = "There is no habit ";
      problem.append(name).append(". The realm has:");
      for (const auto& [known, isOn] : realm::kHabits) problem.append(" ").append(known);
      throw std::runtime_error(problem);
    }
    commands.emplace_back("habit ").append(name).append(" on");
  }
  return commands;
}

int Simulation::run(engine::Application& application, const std::function<void(Player&)>& play) const {
  engine::allowThreads(false);
  setSettings(Settings(realm::readFile(data / "packaged/client.ini")));
  SimulatedProgram program(*this);
  if (application.launched()) {
    Player player(program, data, program.home(),
                  [&](const std::string& command) { return program.tell(command); });
    play(player);
    // Once play has returned, the client is told to quit unless it already has an exit code. The
    // loop below then runs frames until the program reports its end.
    if (!app().loop.exit()) app().quit();
  }
  while (program.frame()) {
  }
  std::fprintf(stderr, "checksum of all bytes sent and received: %08x\n", program.checksum());
  program.keepTime();
  return app().loop.exit().value_or(1);
}

}  // namespace tour
