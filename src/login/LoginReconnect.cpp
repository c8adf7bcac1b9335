// The automatic reconnect of LoginFlow.
#include "core/Random.h"
#include "engine/engine.h"
#include "login/LoginFlow.h"
#include "login/LoginTasks.h"
#include "protocol/Characters.h"
#include "scene/connection/ZELAutoReconnect.h"

namespace {

constexpr char kWorking[] = "Mất kết nối tới máy chủ.\nĐang tự động kết nối lại...";
constexpr float kFirstDelay = 0.5f;

}  // namespace

// Starts a cycle: reconnectAfter() schedules runReconnectAttempt(), which performs an ordinary
// login, and a failure comes back through retryReconnect(). It ends in enterGameAfterReconnect()
// or abortReconnect().
void LoginFlow::beginAutoReconnect() {
  const ZELAutoReconnect& state = *ZELAutoReconnect::getInstance();
  m_reconnecting = true;
  m_retryReason.clear();
  m_view.showReconnect(kWorking);
  logLogin("[RECONNECT] bat dau tu dong ket noi lai, nhan vat='" + state.m_character + "'");
  const float delay = state.getRetryDelaySec();
  // A delay of zero or less still gives a first attempt, after half a second.
  reconnectAfter(delay > 0 ? delay : kFirstDelay);
}

void LoginFlow::reconnectAfter(float seconds) {
  constexpr uint32_t kSteps = 1000;
  // With a delaySpread of 0.5, a draw of 500 gives a share of 0.5 and turns 4 s into 4 * 1.25 = 5
  // s.
  const float share = static_cast<float>(RandomNum(0, kSteps)) / kSteps;
  schedule(task::kReconnect, seconds * (1 + delaySpread * share), [this] { runReconnectAttempt(); });
}

void LoginFlow::runReconnectAttempt() {
  const Account account = m_view.rememberedAccount();
  if (!account.complete()) {
    abortReconnect("Không tìm thấy tài khoản đã lưu, vui lòng đăng nhập lại.");
    return;
  }
  const uint32_t attempt = ++ZELAutoReconnect::getInstance()->m_attempt;
  logLogin(textf("[RECONNECT] lan thu %u", attempt));
  m_view.showReconnect(textf("%s (lần %u)", kWorking, attempt));
  // Set before the login starts, so the time limit includes the connect delay.
  m_attemptStart = now();
  doLoginWithCredentials(account);
}

void LoginFlow::retryReconnect(const std::string& reason) {
  // One attempt can fail in several ways. Once the next one is scheduled, further reports are
  // ignored; during an attempt its task has already left the map.
  if (!m_reconnecting || m_tasks.contains(task::kReconnect)) return;
  dropConnection();
  m_attemptStart.reset();
  const ZELAutoReconnect& state = *ZELAutoReconnect::getInstance();
  const float delay = state.getRetryDelaySec();
  logLogin(textf("[RECONNECT] lan %u hong (%s), thu lai sau %.1fs", state.m_attempt, reason.c_str(), delay));
  if (delay < 0) {
    abortReconnect("Không thể kết nối lại tới máy chủ.\nVui lòng kiểm tra mạng rồi bấm \"Vào Game\".");
    return;
  }
  m_retryReason = reason;
  // Differs from any positive countdown, so showCountdown() below shows the text at once.
  m_retrySeconds = 0;
  reconnectAfter(delay);
  showCountdown();
}

void LoginFlow::showCountdown() {
  const auto next = m_tasks.find(task::kReconnect);
  // Without a scheduled task an attempt is running, and its own text stays on the screen.
  if (m_retryReason.empty() || next == m_tasks.end()) return;
  // Rounds up: 2500 ms left show as 3 and 1 ms as 1. The text is replaced only when this number
  // changes.
  const int64_t seconds = (next->second.due - now() + 999) / 1000;
  if (seconds == m_retrySeconds) return;
  m_retrySeconds = seconds;
  m_view.showReconnect(
      textf("%s\nThử kết nối lại sau %d giây...", m_retryReason.c_str(), static_cast<int>(seconds)));
}

void LoginFlow::abortReconnect(const std::string& reason) {
  logLogin("[RECONNECT] dung tu dong ket noi lai: " + reason);
  m_reconnecting = false;
  m_attemptStart.reset();
  ZELAutoReconnect::getInstance()->finish();
  m_tasks.erase(task::kReconnect);
  m_view.hideReconnect();
  // Callers that pass no reason either go on using the connection, as received() does, or close it
  // themselves.
  if (reason.empty()) return;
  cancelLogin();
  m_view.setStatus(reason);
  m_view.showBox(reason);
}

bool LoginFlow::enterGameAfterReconnect(const stCharListUserCmd& list) {
  const std::string name = ZELAutoReconnect::getInstance()->m_character;
  // An empty name matches nothing, so the caller falls back on the character list.
  for (uint32_t i = 0; i < std::size(list.slots) && !name.empty(); ++i) {
    if (list.slots[i].charId == 0 || list.slots[i].name.view() != name) continue;
    logLogin(textf("[RECONNECT] vao lai game: nhan vat '%s' o %u", name.c_str(), i));
    auto choice = withId(stSelectCharUserCmd{});
    choice.index = i;  // the slot index, even if earlier slots are empty
    m_connection.send(choice);
    m_attemptStart.reset();
    m_reconnecting = false;
    m_leaving = true;
    ZELAutoReconnect::getInstance()->rememberCharacter(name);
    m_view.enterGame(name);  // the new game scene asks whether this is a reconnect, so finish comes after it
    ZELAutoReconnect::getInstance()->finish();
    return true;
  }
  return false;
}
