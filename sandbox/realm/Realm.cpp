#include "sandbox/realm/Realm.h"

#include <poll.h>

#include <regex>

#include "engine/base/Log.h"
#include "login/ServerInfo.h"
#include "sandbox/realm/Subject.h"

namespace realm {
namespace {

using namespace std::chrono_literals;

constexpr char kControlFile[] = "control";  // holds the port for orders while the realm runs
constexpr char kNotUnderstood[] = "? ";
constexpr size_t kLongestOrder = 1000;

uint16_t portOf(const std::string& address) {
  return static_cast<uint16_t>(std::atoi(address.c_str() + address.rfind(':') + 1));
}

}  // namespace

Realm::Realm(const Options& options)
    : m_options(options),
      m_clientFile(readFile(options.data / "packaged/client.ini")),
      m_settings(m_clientFile),
      m_login(options.fixedPorts ? ServerInfo{}.port : 0),
      m_resting(options.fixedPorts ? ServerInfo{}.port + 1 : 0),
      m_web({options.data, options.fixedPorts ? portOf(m_settings.webAddress) : uint16_t{0}, m_login.port(),
             m_resting.port()},
            m_mischief),
      m_world{Accounts(options.home / "accounts.xml"), m_gateway.port()} {
  furnishHome();
  m_thread = std::thread([this] { run(); });
}

Realm::~Realm() {
  m_ending = true;
  Socket::to(m_control.port());  // wakes the thread
  m_thread.join();
  std::error_code ignored;
  fs::remove(m_options.home / kControlFile, ignored);
}

void Realm::furnishHome() {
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

// ---- The one thread of login server, gateway, game and orders

void Realm::run() {
  Clock::time_point nextSecond;
  while (!m_ending) {
    waitForWork();
    admitClients();
    for (Session& session : m_world.sessions) serve(session);
    for (Line& control : m_controls) serve(control);
    m_world.sessions.remove_if([](const Session& session) { return session.line.hasEnded(); });
    m_controls.remove_if([](const Line& line) { return line.hasEnded(); });
    if (Clock::now() < nextSecond) continue;
    nextSecond = Clock::now() + 1s;
    for (Session& session : m_world.sessions)
      if (session.stage == Stage::Playing) announce(&Subject::Parts::everySecond, m_world, session);
  }
}

void Realm::waitForWork() const {
  const Clock::time_point now = Clock::now();
  Clock::time_point until = now + 100ms;
  std::vector<pollfd> all;
  for (const Door* door : {&m_login, &m_resting, &m_gateway, &m_control})
    all.push_back({door->descriptor(), POLLIN});
  const auto watch = [&](const Line& line) {
    const bool due = line.nextWrite() <= now;
    if (!due) until = std::min(until, line.nextWrite());
    all.push_back({line.descriptor(), static_cast<short>(due ? POLLIN | POLLOUT : POLLIN)});
  };
  for (const Session& session : m_world.sessions) watch(session.line);
  for (const Line& control : m_controls) watch(control);
  poll(all.data(), all.size(),
       static_cast<int>(std::chrono::ceil<std::chrono::milliseconds>(until - now).count()));
}

void Realm::admitClients() {
  for (const Door* door : {&m_login, &m_resting})
    while (Socket socket = door->accept())
      m_world.sessions.emplace_back(std::move(socket), Stage::AtLoginServer, m_settings.connectionKey)
          .underMaintenance = door == &m_resting || m_web.maintenance;
  while (Socket socket = m_gateway.accept())
    m_world.sessions.emplace_back(std::move(socket), Stage::AtGateway, m_settings.gatewayKey);
  while (Socket socket = m_control.accept()) m_controls.emplace_back(std::move(socket));
}

void Realm::serve(Session& session) {
  session.line.exchange();
  try {
    for (std::string message; !(message = session.take()).empty();)
      dispatch(m_world, session, Message(message.data(), message.size()), m_mischief);
  } catch (const std::exception& problem) {
    engine::logLine(engine::LogLevel::Error, "realm", problem.what());
    session.line.close();
  }
}

// ---- The control connection: a line for each order, a line for each answer

void Realm::serve(Line& control) {
  control.exchange();
  for (size_t end; (end = control.received.find('\n')) != std::string::npos;) {
    try {
      control.write(obey(control.received.substr(0, end)) + "\n");
    } catch (const std::exception& problem) {
      control.write(kNotUnderstood + std::string(problem.what()) + "\n");
    }
    control.received.erase(0, end + 1);
  }
  if (control.received.size() > kLongestOrder) control.close();
}

std::string tell(const fs::path& home, const std::string& order) {
  const fs::path file = home / kControlFile;
  const Socket socket = fs::exists(file) ? Socket::to(std::atoi(readFile(file).c_str())) : Socket();
  std::string question = order + "\n", answer;
  while (socket && !question.empty() && socket.write(question)) {
  }
  while (socket && !answer.ends_with('\n') && socket.read(answer)) {
  }
  if (!answer.ends_with('\n')) throw std::runtime_error("No realm runs in " + home.string());
  answer.pop_back();
  if (answer.starts_with(kNotUnderstood)) throw std::runtime_error('"' + order + '"' + answer);
  return answer;
}

}  // namespace realm
