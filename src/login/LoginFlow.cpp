/*
 * Takes an account through two connections in turn: the login server, whose acceptance brings a
 * ticket, a key and an address, and the gateway, which answers with the character list. Nothing
 * blocks: delayed steps wait in m_tasks and the handler for a connection result in
 * m_whenConnected, and update() sees to both before it reads messages. Optional time stamps mark
 * what is being waited for, and timedOut() and watchLoginServer() compare them with the clock.
 * During an automatic reconnect, failures lead to retryReconnect() or abortReconnect(). Once
 * m_leaving is set, update() does nothing, because the next scene has the connection.
 */
#include "login/LoginFlow.h"

#include <algorithm>
#include <utility>

#include "core/settings/Settings.h"
#include "core/text/RawText.h"
#include "engine/engine.h"
#include "login/LoginTasks.h"
#include "model/countries/CCountry.h"
#include "model/safety/ZELSafetyUser.h"
#include "scene/connection/Refusal.h"
#include "scene/connection/ZELAutoReconnect.h"

using engine::textf;

namespace {

constexpr float kConnectDelay = 0.1f, kLoginDelay = 0.5f, kGatewayDelay = 0.5f;
constexpr int64_t kLoginServerMs = 15000, kGatewayMs = 20000, kClosedGatewayMs = 3000;
constexpr char kSilentLoginServer[] = "Máy chủ đăng nhập không phản hồi.";

}  // namespace

void logLogin(const std::string& line) { engine::logLine(engine::LogLevel::Info, "ZEL_NETLOGIN", line); }

LoginFlow::LoginFlow(const engine::Clock& clock, LoginConnection& connection, LoginView& view)
    : m_clock(clock), m_connection(connection), m_view(view) {}

// ---- Scheduled steps

void LoginFlow::schedule(const std::string& key, float seconds, std::function<void()> run) {
  // A new key creates an empty Task here, so at most one task per key is pending.
  Task& task = m_tasks[key];
  task.due = now() + static_cast<int64_t>(seconds * 1000);
  if (!task.run) task.run = std::move(run);  // a pending task keeps its function and only gets the new time
}

void LoginFlow::runDueTasks() {
  // The due keys are copied first because a running task may schedule or erase others, even the
  // entry that a loop over the map stands on.
  std::vector<std::pair<int64_t, std::string>> due;
  for (const auto& [key, task] : m_tasks)
    if (task.due <= now()) due.emplace_back(task.due, key);
  // Tasks run in order of their due time; equal times fall back on the order of the keys.
  std::sort(due.begin(), due.end());
  for (const auto& [time, key] : due) {
    // Taking the task out of the map before it runs keeps its function alive and lets it schedule
    // its own key again with a new function.
    const auto task = m_tasks.extract(key);  // an earlier task may have canceled it
    if (task) task.mapped().run();
  }
}

// Clears whatever would act on the closed connection. m_attemptStart stays, because
// doLoginWithCredentials() calls this just after runReconnectAttempt() has set it; whoever ends an
// attempt resets it separately. The resume and reconnect tasks also stay, as they start a login
// rather than continue one.
void LoginFlow::dropConnection() {
  for (const char* key : {task::kConnect, task::kLogin, task::kGateway}) m_tasks.erase(key);
  m_whenConnected = nullptr;
  m_requestSent.reset();
  m_gatewayWaitStart.reset();
  m_passedLoginServer = false;
  m_connection.stop();
}

// ---- The update check

void LoginFlow::finishUpdateCheck() {
  if (m_updateCheckState != kPending) return;
  m_updateCheckState = kPassed;
  if (m_pendingLogin.name.empty()) return;
  // The delay of 0 makes the login start from update() instead of inside this call, and until then
  // cancelLogin() can still remove it.
  schedule(task::kResume, 0,
           [this, login = std::exchange(m_pendingLogin, {})] { doLoginWithCredentials(login); });
}

void LoginFlow::forceUpdate() {
  // With an empty reason, abortReconnect() leaves the connection as it is, so cancelLogin() has to
  // follow.
  if (m_reconnecting) abortReconnect("");
  cancelLogin();
  m_updateCheckState = kForced;
  m_view.showForcedUpdateUI();
}

// A waiting login is in m_pendingLogin before the check has passed and inside the resume task
// afterwards, so both are cleared.
void LoginFlow::forgetPendingLogin() {
  m_pendingLogin = {};
  m_tasks.erase(task::kResume);
}

void LoginFlow::cancelLogin() {
  forgetPendingLogin();
  dropConnection();
}

// ---- To the login server

std::string LoginFlow::serverAddress() const {
  return server.ip.empty() ? settings().serverAddress : server.ip;
}

void LoginFlow::doLoginWithCredentials(const Account& account) {
  if (m_updateCheckState == kPending) {
    m_view.setStatus("Đang kiểm tra phiên bản...");
    // A later login replaces an earlier one that is still waiting; finishUpdateCheck() starts it.
    m_pendingLogin = account;
    return;
  }
  if (m_updateCheckState == kForced) {
    m_view.showForcedUpdateUI();
    return;
  }
  // While a connect task is pending, the previous login has already been dropped. Dropping again
  // would erase that task, whereas schedule() below only postpones it.
  if (!m_tasks.contains(task::kConnect)) dropConnection();  // ends any previous login
  ZELSafetyUser::getInstance()->accountName = account.name;
  m_view.setStatus("Đang kết nối tới Máy Chủ...");
  // Checked before the cast, which would turn 70000 into 4464. Ports outside 1 to 65535 give way
  // to the default of ServerInfo.
  const bool hasPort = server.port > 0 && server.port <= UINT16_MAX;
  const auto port = static_cast<uint16_t>(hasPort ? server.port : ServerInfo{}.port);
  const std::string address = serverAddress();
  ZELAutoReconnect::getInstance()->m_login = textf("%s\n%s:%d", account.name.c_str(), address.c_str(), port);
  schedule(task::kConnect, kConnectDelay,
           [this, account, address, port] { connectToLoginServer(account, address, port); });
}

void LoginFlow::showUnreachable(const std::string& status) {
  m_view.setStatus(status);
  if (!m_reconnecting) m_view.resumeTyping();
}

void LoginFlow::connectToLoginServer(const Account& account, const std::string& address, uint16_t port) {
  m_login = account;
  m_connection.connectToLoginServer(address, port);
  // update() calls this once the result is known. Outside a reconnect, retryReconnect() returns at
  // once, so the failure branch needs no check of its own.
  m_whenConnected = [this](bool connected) {
    if (!connected) {
      showUnreachable("Không thể kết nối tới Máy Chủ! Hãy quay lại \"Chọn Server\" để xem danh sách mới.");
      retryReconnect("Không thể kết nối tới máy chủ.");
      return;
    }
    auto hello = withId(stLoginHelloUserCmd{});
    hello.version = stLoginHelloUserCmd::kLoginServer;
    m_connection.send(hello);
    // The request follows the hello after half a second, and the wait for an answer counts from
    // the request. dropConnection() erases this task, so it can't send on a later connection.
    schedule(task::kLogin, kLoginDelay, [this] {
      auto request = withId(stLoginRequestUserCmd{});
      setRawText(request.account.bytes, m_login.name);
      setRawText(request.password.bytes, m_login.password);
      request.hundred = 100;
      m_connection.send(request);
      m_requestSent = now();
    });
  };
}

// ---- Every frame

void LoginFlow::update() {
  if (m_leaving) return;
  if (m_whenConnected) {
    const auto connected = m_connection.connected();
    // While connecting, due tasks, time limits and messages all wait for a later frame.
    if (!connected) return;
    // The handler is moved out before it runs: on failure it can reach dropConnection(), which
    // clears m_whenConnected and would destroy the function that is running.
    std::exchange(m_whenConnected, nullptr)(*connected);
  }
  runDueTasks();
  showCountdown();
  // A task may just have started a new connection, whose result must come before any message is
  // read.
  if (m_whenConnected || timedOut()) return;
  // Handling a message can hand the connection to the next scene, and the messages after it must
  // then stay unread here.
  while (!m_leaving) {
    const Message message = m_connection.take();
    if (message.size() == 0) break;
    handle(message);
  }
  // Comes after the messages, so that an answer received just before the server hung up still
  // counts.
  watchLoginServer();
}

// A slow server may still answer, so silence only changes the status. A server that has just started may hang
// up for a while, so from its second attempt on, a reconnect always waits until the time limit.
void LoginFlow::watchLoginServer() {
  if (!m_requestSent || (m_reconnecting && ZELAutoReconnect::getInstance()->m_attempt > 1)) return;
  if (!m_connection.isOpen()) {
    const char* const closed = "Máy chủ đăng nhập đã đóng kết nối.";
    logLogin("[LOGIN] may chu dang nhap dong ket noi");
    m_requestSent.reset();
    if (m_reconnecting) return retryReconnect(closed);
    showUnreachable(closed);
  } else if (!m_reconnecting && now() - *m_requestSent >= kLoginServerMs) {
    logLogin("[LOGIN] may chu dang nhap khong phan hoi");
    m_view.setStatus(kSilentLoginServer);
    // Without the reset, the status would be set again in every frame.
    m_requestSent.reset();
  }
}

bool LoginFlow::timedOut() {
  // Covers a reconnect from the start of the attempt until the login server accepts, including the
  // time spent connecting.
  if (m_attemptStart && now() - *m_attemptStart >= kLoginServerMs) {
    retryReconnect(kSilentLoginServer);
    return true;
  }
  if (!m_gatewayWaitStart) return false;
  const int64_t waited = now() - *m_gatewayWaitStart;
  // The wait begins at acceptance, when isOpen() still describes the login server's connection.
  // The gateway connect is only started 0.5 s later, so the 3 s keep a hang-up by the login server
  // from counting as one by the gateway.
  if (m_reconnecting && waited >= kClosedGatewayMs && !m_connection.isOpen()) {
    retryReconnect("Cổng vào game đã đóng kết nối.");
    return true;
  }
  if (waited < kGatewayMs) return false;
  if (m_reconnecting) {
    retryReconnect("Cổng vào game không phản hồi.");
    return true;
  }
  logLogin("[LOGIN] HET GIO cho cong vao game tra loi -> cat ket noi");
  dropConnection();
  m_view.showLoginFormUI();
  const char* const silent = "Máy chủ không phản hồi. Vui lòng đăng nhập lại.";
  m_view.setStatus(silent);
  m_view.showBox(silent);
  return true;
}

void LoginFlow::handle(const Message& message) {
  if (message.size() < sizeof(stNullUserCmd)) {
    logLogin(textf("[LOGIN] BO GOI qua ngan: len=%zu", message.size()));
    return;
  }
  logLogin(textf("[LOGIN] nhan goi cmd=%u param=%u len=%zu", message.command(), message.parameter(),
                 message.size()));
  const MessageId id = idOf(message);
  if (id == stCountryInfoUserCmd::kId) {
    CCountry::Singleton->SetCountryList(message);
  } else if (id == stLoginAcceptUserCmd::kId) {
    const auto* record = message.as<stLoginAcceptUserCmd>();
    if (!record) return;
    // The record itself tells where in keyArea the key starts. If no key can be read there, the
    // gateway can't be used and the login ends like a refusal.
    const size_t keyOffset = offsetof(stLoginAcceptUserCmd, keyArea) + record->keyOffset;
    if (const auto* key = message.at<LoginConnection::DesKey>(keyOffset)) {
      accepted(*record, *key);
    } else {
      refused(0);
    }
  } else if (id == stLoginFailUserCmd::kId) {
    if (const auto* record = message.as<stLoginFailUserCmd>()) refused(record->code);
  } else if (id == stCharListUserCmd::kId) {
    if (const auto* record = message.as<stCharListUserCmd>()) received(*record);
  } else if (id.command != Command::Logon) {
    // Other commands are kept for the game scene, while Logon messages not handled above are
    // dropped.
    m_view.keepForGame(message);
  }
}

void LoginFlow::refused(uint8_t code) {
  logLogin(textf("[LOGIN] may chu bao that bai, ma loi=%u (da qua may chu dang nhap=%d)", code,
                 m_passedLoginServer));
  // After the login server has accepted, this code is no failure: the player goes on to the
  // character scene with an empty list, over the same connection. Before that, it is treated as a
  // refusal and brings back the form.
  if (code == Refusal::kNoCharacters && m_passedLoginServer) {
    if (m_reconnecting) abortReconnect("");
    m_leaving = true;
    m_view.openCharacters({});
    return;
  }
  const Refusal refusal = Refusal::of(code);
  const std::string text = refusal.shown("Đăng nhập thất bại!");
  if (m_reconnecting && refusal.retried) {
    // A negative delay means that no further attempt is due. Aborting here shows the server's own
    // reason instead of the general text of retryReconnect().
    if (ZELAutoReconnect::getInstance()->getRetryDelaySec() < 0) return abortReconnect(text);
    retryReconnect(code == Refusal::kSessionInUse ? "Máy chủ đang giải phóng phiên cũ." : text);
    return;
  }
  if (m_reconnecting) abortReconnect("");
  dropConnection();
  if (code == Refusal::kWrongPassword || code == Refusal::kNoCharacters) m_view.showLoginFormUI();
  m_view.setStatus(text);
  m_view.showBox(text);
}

// ---- To the gateway

void LoginFlow::accepted(const stLoginAcceptUserCmd& record, const LoginConnection::DesKey& key) {
  logLogin("[LOGIN] may chu dang nhap bao THANH CONG, bat dau cho cong vao game");
  // From here on the gateway's time limit applies instead of the one for the attempt.
  m_attemptStart.reset();
  m_requestSent.reset();
  m_passedLoginServer = true;
  m_gatewayWaitStart = now();
  m_view.setStatus("Đăng nhập Thành Công!");
  if (m_login.complete()) m_view.rememberAccount(m_login);  // a server may send this without a request
  ZELSafetyUser::getInstance()->loginId = record.gatewayTicket[0];
  // The record and the key are copied into the task, because the message they lie in is only valid
  // until the next take().
  schedule(task::kGateway, kGatewayDelay, [this, record, key] { connectToGateway(record, key); });
}

// If the gateway's address is 127.0.0.1 or 192.168.x.x, the login server's address is used instead.
std::string LoginFlow::gatewayAddress(const std::string& given) const {
  return given == "127.0.0.1" || given.starts_with("192.168.") ? serverAddress() : given;
}

void LoginFlow::connectToGateway(const stLoginAcceptUserCmd& record, const LoginConnection::DesKey& key) {
  m_connection.connectToGateway(gatewayAddress(record.gatewayAddress.text()), record.gatewayPort, key);
  m_whenConnected = [this, first = record.gatewayTicket[0],
                     second = record.gatewayTicket[1]](bool connected) {
    if (!connected) {
      // Also ends the wait for the character list, which would otherwise be reported as a timeout
      // later.
      dropConnection();
      showUnreachable("Lỗi kết nối máy chủ trò chơi!");
      retryReconnect("Không thể kết nối tới cổng vào game.");
      return;
    }
    auto hello = withId(stLoginHelloUserCmd{});
    hello.version = stLoginHelloUserCmd::kGateway;
    m_connection.send(hello);
    auto login = withId(stGatewayLoginUserCmd{});
    // The two ticket values go back in the opposite order to the one they came in.
    login.gatewayTicket[0] = second;
    login.gatewayTicket[1] = first;
    setRawText(login.account.bytes, m_login.name);
    setRawText(login.password.bytes, m_login.password);
    m_connection.send(login);
    // Must follow both messages above, which still go out with RC5.
    m_connection.sendWithGatewayKey();
  };
}

void LoginFlow::received(const stCharListUserCmd& list) {
  m_gatewayWaitStart.reset();
  if (m_reconnecting) {
    if (enterGameAfterReconnect(list)) return;
    // The character wasn't found, so the reconnect ends but the connection stays, and the player
    // chooses from the list below.
    abortReconnect("");
  }
  std::vector<MobileLogin::SelectUserInfo> characters;
  // Empty slots are left out, so positions can shift: characters in slots 0 and 2 become entries 0
  // and 1.
  for (const auto& slot : list.slots)
    if (slot.charId != 0) characters.push_back(slot);
  m_leaving = true;
  m_view.openCharacters(characters);
}
