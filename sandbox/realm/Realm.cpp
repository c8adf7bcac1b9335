/*
 * Runs the game servers on one thread that waits in poll, accepts clients, lets the servers work
 * and executes commands from control connections. The constructor opens the ports, passes their
 * numbers to the servers and the web, fills the home folder and starts the thread last; stop wakes
 * and joins it. The control file in the home folder links the two sides: the realm writes its port
 * there, and tell reads it to connect.
 */
#include "sandbox/realm/Realm.h"

#include <poll.h>

#include <regex>

#include "login/ServerInfo.h"
#include "sandbox/realm/ServerLists.h"
#include "sandbox/realm/Service.h"

namespace realm {
namespace {

constexpr char kControlFile[] = "control";  // holds the port for commands while the realm runs
constexpr char kNotUnderstood[] = "? ";
constexpr size_t kMaxCommandLength = 1000;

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
      // Tries the login port and releases it on return, so that the constructor can then open it
      // at the held address. If this fails, the hold is dropped too and the next host is tried.
      const Listener isFree(kOlderLoginPort, host);
      return hold;
    } catch (const std::runtime_error&) {
      if (host == kLastHost) throw;
    }
  }
}

}  // namespace

// Members are initialized in the order of their declaration, which matters here: the older login
// takes its host from the hold, the older game takes its own from the login, and the web needs
// both login ports.
Realm::Realm(const Options& options)
    : m_options(options),
      m_clientFile(readFile(options.data / "packaged/client.ini")),
      m_settings(m_clientFile),
      m_servers(options.data, options.home),
      m_login(options.fixedPorts ? ServerInfo{}.port : 0),
      m_maintenanceLogin(options.fixedPorts ? ServerInfo{}.port + 1 : 0),
      m_olderHold(holdOlderAddress(options.fixedPorts)),
      m_olderLogin(kOlderLoginPort, m_olderHold.address().back()),
      m_olderGame(0, m_olderLogin.address().back()),
      m_web({options.data, options.fixedPorts ? portOf(m_settings.webAddress) : uint16_t{0}, m_login.port(),
             m_maintenanceLogin.port(), options.home / "update"},
            m_servers.faults) {
  m_servers.world.gatewayPort = m_gateway.port();
  m_servers.older.address = m_olderGame.address();
  m_servers.older.gamePort = m_olderGame.port();
  prepareHome();
  m_servers.start();
  m_thread = std::thread([this] { run(); });
}

void Realm::stop() {
  if (!m_thread.joinable()) return;
  // Must be set before the connection below, or the thread could wake, see no stop and wait again.
  m_stopping = true;
  Socket::to(m_control.port());  // wakes the thread
  m_thread.join();
  std::error_code ignored;
  fs::remove(m_options.home / kControlFile, ignored);
}

void Realm::prepareHome() {
  fs::remove_all(packaged());
  fs::create_directories(packaged());
  fs::copy(m_options.data / "packaged", packaged(), fs::copy_options::recursive);
  const std::regex address(R"(https://127\.0\.0\.1:\d+)");
  writeFile(packaged() / "client.ini",
            std::regex_replace(m_clientFile, address, "https://127.0.0.1:" + std::to_string(webPort())));
  trust(m_web.certificate());
  const fs::path olderList = m_options.home / "update" / kOlderServerList;
  fs::create_directories(olderList.parent_path());
  writeFile(olderList, olderServerList(m_servers.older.address));
  writeFile(m_options.home / kControlFile, std::to_string(m_control.port()) + "\n");
}

void Realm::trust(const std::string& certificate) const {
  writeFile(packaged() / m_settings.trust, certificate);
}

// ---- The one thread of login server, gateway, game and commands

void Realm::run() {
  while (!m_stopping) {
    waitForWork();
    acceptClients();
    m_servers.run();
    for (Connection& control : m_controls) serve(control);
    m_controls.remove_if([](const Connection& control) { return control.hasEnded(); });
  }
  m_servers.stop();
}

void Realm::waitForWork() const {
  const Clock::time_point now = Clock::now();
  Clock::time_point until = m_servers.nextWork();
  std::vector<pollfd> all;
  for (const Listener* listener :
       {&m_login, &m_maintenanceLogin, &m_gateway, &m_control, &m_olderLogin, &m_olderGame})
    all.push_back({listener->descriptor(), POLLIN});
  const auto watch = [&](const Connection& connection) {
    // Asks for POLLOUT only when a write is due. A socket is nearly always writable, so asking
    // earlier would end the poll at once and keep the thread spinning.
    const bool due = connection.nextWrite() <= now;
    if (!due) until = std::min(until, connection.nextWrite());
    all.push_back({connection.descriptor(), static_cast<short>(due ? POLLIN | POLLOUT : POLLIN)});
  };
  for (const Session& session : m_servers.world.sessions) watch(session.connection);
  for (const Connection& control : m_controls) watch(control);
  // Rounds up, because 0.4 ms cut to 0 would make poll return before the work is due. The maximum
  // keeps the time from going negative, which poll takes as no limit.
  poll(all.data(), all.size(),
       static_cast<int>(std::chrono::ceil<std::chrono::milliseconds>(std::max(until, now) - now).count()));
}

void Realm::acceptClients() {
  const std::pair<const Listener*, Stage> listeners[] = {{&m_login, Stage::AtLoginServer},
                                                         {&m_maintenanceLogin, Stage::AtLoginServer},
                                                         {&m_gateway, Stage::AtGateway},
                                                         {&m_olderLogin, Stage::OlderLogin},
                                                         {&m_olderGame, Stage::OlderTicket}};
  // Each listener is emptied in one round. Clients of the maintenance port are always under
  // maintenance, those of the normal login only while it is switched on.
  for (const auto& [listener, stage] : listeners)
    while (Socket socket = listener->accept())
      m_servers.accept(std::move(socket), stage).underMaintenance =
          listener == &m_maintenanceLogin || (listener == &m_login && m_web.maintenance);
  while (Socket socket = m_control.accept()) m_controls.emplace_back(std::move(socket));
}

// ---- The control connection: a line for each command, a line for each answer

void Realm::serve(Connection& control) {
  control.exchange();
  for (size_t end; (end = control.received.find('\n')) != std::string::npos;) {
    try {
      control.write(execute(control.received.substr(0, end)) + "\n");
    } catch (const std::exception& problem) {
      // A web page could send commands below the head of its request.
      control.write(kNotUnderstood + std::string(problem.what()) + "\n");
      // The rest is dropped unread, so no later line of that request is executed.
      control.close();
      return control.received.clear();
    }
    control.received.erase(0, end + 1);
  }
  if (control.received.size() > kMaxCommandLength) control.close();
}

std::string Realm::execute(const std::string& line) {
  static const std::map<std::string, Listener::State> kStates = {
      {"open", Listener::Open}, {"closed", Listener::Closed}, {"stalled", Listener::Stalled}};
  // The lambdas below refer to these words, so the table is rebuilt on each call.
  Arguments words(m_servers.world, line);
  const std::map<std::string, std::function<void()>> commands = {
      {"behave",
       [&] {
         m_servers.faults.clear();
         m_web.maintenance = m_web.forcedUpdate = false;
         for (Listener* listener : {&m_login, &m_gateway, &m_olderLogin, &m_olderGame})
           listener->set(Listener::Open);
         trust(m_web.certificate());
       }},
      {"login-listener", [&] { m_login.set(words.choice(kStates)); }},
      {"gateway-listener", [&] { m_gateway.set(words.choice(kStates)); }},
      {"older-login-listener", [&] { m_olderLogin.set(words.choice(kStates)); }},
      {"older-game-listener", [&] { m_olderGame.set(words.choice(kStates)); }},
      {"maintenance", [&] { m_web.maintenance = words.onOrOff(); }},
      {"forced-update", [&] { m_web.forcedUpdate = words.onOrOff(); }},
      {"changed-update", [&] { m_web.changed = words.onOrOff(); }},
      {"untrusted", [&] { trust(words.onOrOff() ? Certificate().text() : m_web.certificate()); }},
  };
  const auto found = commands.find(words.word());
  // Names not in the table go to the game servers with the whole line.
  if (found == commands.end()) return m_servers.execute(line);
  found->second();
  return words.answer;
}

std::string tell(const fs::path& home, const std::string& command) {
  const fs::path file = home / kControlFile;
  // Without the file the socket is empty, both loops are skipped and the empty answer ends in the
  // exception below.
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
