#include "sandbox/realm/Realm.h"

#include <poll.h>

#include <regex>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "login/ServerInfo.h"
#include "sandbox/data/Scrambled.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderPlaces.h"
#include "sandbox/realm/older/OlderTalk.h"
#include "sandbox/realm/world/Notices.h"

namespace realm {
namespace {

constexpr char kControlFile[] = "control";  // holds the port for commands while the realm runs
constexpr char kNotUnderstood[] = "? ";
constexpr size_t kMaxCommandLength = 1000;
constexpr auto kSaveInterval = 15s, kWarningInterval = 60s;

// Returns false if the function threw.
bool logFailure(const std::function<void()>& function) {
  try {
    function();
    return true;
  } catch (const std::exception& problem) {
    engine::logLine(engine::LogLevel::Error, "realm", problem.what());
    return false;
  }
}

uint16_t portOf(const std::string& address) {
  return static_cast<uint16_t>(std::atoi(address.c_str() + address.rfind(':') + 1));
}

// The older client always connects to this port, so each realm on a machine needs an address of its own. It
// listens on the port before it as long as it lives, since another realm could take an address while the
// login is closed.
constexpr uint16_t kOlderLoginPort = 56722, kOlderHoldPort = kOlderLoginPort - 1;

// Realms for tests leave 127.0.0.1 to the others. The system may have given the port to an outgoing
// connection.
Listener holdOlderAddress(bool fixedPorts) {
  constexpr uint8_t kLastHost = 254;
  for (uint8_t host = fixedPorts ? 1 : 2;; ++host) {
    try {
      Listener hold(kOlderHoldPort, host);
      const Listener isFree(kOlderLoginPort, host);
      return hold;
    } catch (const std::runtime_error&) {
      if (host == kLastHost) throw;
    }
  }
}

}  // namespace

Realm::Realm(const Options& options)
    : m_options(options),
      m_clientFile(readFile(options.data / "packaged/client.ini")),
      m_settings(m_clientFile),
      m_login(options.fixedPorts ? ServerInfo{}.port : 0),
      m_maintenanceLogin(options.fixedPorts ? ServerInfo{}.port + 1 : 0),
      m_olderHold(holdOlderAddress(options.fixedPorts)),
      m_olderLogin(kOlderLoginPort, m_olderHold.address().back()),
      m_olderGame(0, m_olderLogin.address().back()),
      m_web({options.data, options.fixedPorts ? portOf(m_settings.webAddress) : uint16_t{0}, m_login.port(),
             m_maintenanceLogin.port(), options.home / "update"},
            m_faults),
      m_world{Accounts(options.home / "accounts.xml"), options.data, m_gateway.port()},
      m_older(m_world, options.home / "older-accounts.xml") {
  m_world.older = &m_older;
  m_older.address = m_olderGame.address();
  m_older.gamePort = m_olderGame.port();
  checkServices();
  prepareHome();
  writeOlderServerList();
  events::started(m_world);
  events::older::started(m_older);
  m_thread = std::thread([this] { run(); });
}

void Realm::stop() {
  if (!m_thread.joinable()) return;
  m_stopping = true;
  Socket::to(m_control.port());  // wakes the thread
  m_thread.join();
  std::error_code ignored;
  fs::remove(m_options.home / kControlFile, ignored);
}

void Realm::prepareHome() {
  fs::remove_all(packaged());
  fs::create_directories(packaged());
  for (const auto& entry : fs::directory_iterator(fs::absolute(m_options.data / "packaged")))
    fs::create_symlink(entry.path(), packaged() / entry.path().filename());
  const std::regex address(R"(https://127\.0\.0\.1:\d+)");
  writeFile(packaged() / "client.ini",
            std::regex_replace(m_clientFile, address, "https://127.0.0.1:" + std::to_string(webPort())));
  trust(m_web.certificate());
  writeFile(m_options.home / kControlFile, std::to_string(m_control.port()) + "\n");
}

void Realm::trust(const std::string& certificate) const {
  writeFile(packaged() / m_settings.trust, certificate);
}

// The older client reads it among the files of its update. Its addresses are scrambled.
void Realm::writeOlderServerList() const {
  constexpr std::pair<const char*, bool> kServers[] = {{"Trúc Xanh", true},    {"Hoa Sen", true},
                                                       {"Sông Hồng", true},    {"Đồng Tháp", true},
                                                       {"Hương Giang", false}, {"Ba Vì", true}};
  const auto& [a, b, c, d] = m_older.address;
  const std::string address = scrambled(engine::textf("%d.%d.%d.%d", a, b, c, d));
  std::string list =
      "[List]\r\nRegionCount=2\r\nRegion_0=Miền Bắc\r\n0_IsOpen=1\r\nRegion_1=Miền Nam\r\n1_IsOpen=1\r\n";
  for (int region = 0; region < 2; ++region) {
    list += engine::textf("[Region_%d]\r\nCount=%zu\r\n", region, std::size(kServers));
    for (int i = 0; const auto& [title, isOpen] : kServers) {
      list += engine::textf("%d_Title=%s\r\n%d_IsOpen=%d\r\n%d_Address=%s\r\n%d_mapid=%d\r\n", i, title, i,
                            isOpen, i, address.c_str(), i, kOlderTown);
      ++i;
    }
  }
  fs::create_directories(m_options.home / "update/update10");
  writeFile(m_options.home / "update/update10/Fsqarnivox.ini", list);
}

// ---- The one thread of login server, gateway, game and commands

void Realm::run() {
  Clock::time_point nextTick;
  while (!m_stopping) {
    waitForWork(m_world.timers.empty() ? nextTick : std::min(nextTick, m_world.timers.begin()->first));
    acceptClients();
    for (Session& session : m_world.sessions) serve(session);
    logFailure([&] { removeEnded(); });
    for (Connection& control : m_controls) serve(control);
    logFailure([&] { m_world.runTimers(); });
    if (Clock::now() >= nextTick) {
      nextTick = Clock::now() + World::kTick;
      logFailure([&] { tick(); });
    }
    if (m_world.mustSave) save();
  }
  logFailure([&] {
    while (!m_world.players.empty()) m_world.leave(m_world.players.back());
    m_older.leaveAll();
  });
  save();
}

// Each file by itself. What can't be written is tried again at the next interval.
void Realm::save() {
  m_world.mustSave = false;
  const bool newer = logFailure([&] { m_world.save(); }), older = logFailure([&] { m_older.save(); });
  const bool wasSaved = std::exchange(m_isSaved, newer && older);
  if (wasSaved && !m_isSaved) tellUnsaved();
}

void Realm::tellUnsaved() {
  constexpr char kWarning[] =
      "Máy chủ không lưu được dữ liệu, có thể ổ đĩa đã đầy. Những gì vừa đạt được có thể bị mất!";
  for (Player& player : m_world.players) notice(player, kWarning);
  for (OlderPlayer& player : m_older.players) tellOlder(player, kWarning);
}

void Realm::tick() {
  const auto every = [&](auto interval) { return m_ticks % (interval / World::kTick) == 0; };
  ++m_ticks;
  if (every(kSaveInterval) && (!m_world.sessions.empty() || !m_isSaved)) m_world.saveSoon();
  if (every(kWarningInterval) && !m_isSaved) tellUnsaved();
  events::tick(m_world);
  events::older::tick(m_older);
  if (every(1s)) {
    for (Player& player : m_world.players) events::everySecond(player);
    for (OlderPlayer& player : m_older.players) events::older::everySecond(player);
  }
}

void Realm::removeEnded() {
  m_controls.remove_if([](const Connection& control) { return control.hasEnded(); });
  for (Session& session : m_world.sessions) {
    if (session.connection.isOpen()) continue;
    if (!session.player && !session.olderPlayer) continue;
    if (session.player) m_world.leave(*session.player);
    if (session.olderPlayer) m_older.leave(*session.olderPlayer);
    m_world.saveSoon();
  }
  m_world.sessions.remove_if([](const Session& session) { return session.connection.hasEnded(); });
}

void Realm::waitForWork(Clock::time_point until) const {
  const Clock::time_point now = Clock::now();
  std::vector<pollfd> all;
  for (const Listener* listener :
       {&m_login, &m_maintenanceLogin, &m_gateway, &m_control, &m_olderLogin, &m_olderGame})
    all.push_back({listener->descriptor(), POLLIN});
  const auto watch = [&](const Connection& connection) {
    const bool due = connection.nextWrite() <= now;
    if (!due) until = std::min(until, connection.nextWrite());
    all.push_back({connection.descriptor(), static_cast<short>(due ? POLLIN | POLLOUT : POLLIN)});
  };
  for (const Session& session : m_world.sessions) watch(session.connection);
  for (const Connection& control : m_controls) watch(control);
  poll(all.data(), all.size(),
       static_cast<int>(std::chrono::ceil<std::chrono::milliseconds>(std::max(until, now) - now).count()));
}

void Realm::acceptClients() {
  for (const Listener* listener : {&m_login, &m_maintenanceLogin})
    while (Socket socket = listener->accept())
      m_world.sessions.emplace_back(std::move(socket), Stage::AtLoginServer, m_settings.connectionKey)
          .underMaintenance = listener == &m_maintenanceLogin || m_web.maintenance;
  while (Socket socket = m_gateway.accept())
    m_world.sessions.emplace_back(std::move(socket), Stage::AtGateway, m_settings.gatewayKey);
  while (Socket socket = m_olderLogin.accept())
    m_world.sessions.emplace_back(std::move(socket), Stage::OlderLogin, m_settings.connectionKey);
  while (Socket socket = m_olderGame.accept())
    m_world.sessions.emplace_back(std::move(socket), Stage::OlderTicket, m_settings.connectionKey);
  while (Socket socket = m_control.accept()) m_controls.emplace_back(std::move(socket));
}

void Realm::serve(Session& session) {
  session.connection.exchange();
  const bool succeeded = logFailure([&] {
    for (std::string message; !(message = session.take()).empty();)
      handleMessage(m_world, session, Message(message.data(), message.size()), m_faults);
  });
  if (!succeeded) session.connection.close();
}

// ---- The control connection: a line for each command, a line for each answer

void Realm::serve(Connection& control) {
  control.exchange();
  for (size_t end; (end = control.received.find('\n')) != std::string::npos;) {
    try {
      control.write(execute(control.received.substr(0, end)) + "\n");
    } catch (const std::exception& problem) {
      control.write(kNotUnderstood + std::string(problem.what()) + "\n");
    }
    control.received.erase(0, end + 1);
  }
  if (control.received.size() > kMaxCommandLength) control.close();
}

std::string tell(const fs::path& home, const std::string& command) {
  const fs::path file = home / kControlFile;
  const Socket socket = fs::exists(file) ? Socket::to(std::atoi(readFile(file).c_str())) : Socket();
  std::string question = command + "\n", answer;
  while (socket && !question.empty() && socket.write(question)) {
  }
  while (socket && !answer.ends_with('\n') && socket.read(answer)) {
  }
  if (!answer.ends_with('\n')) throw std::runtime_error("No realm runs in " + home.string());
  answer.pop_back();
  if (answer.starts_with(kNotUnderstood)) throw std::runtime_error('"' + command + '"' + answer);
  return answer;
}

}  // namespace realm
