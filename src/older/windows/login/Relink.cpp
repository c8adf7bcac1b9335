// The message box's reconnect: logs the session's account in again and returns the player to the older game.
// The steps are account server, role list, ticket, game server. "accinfo.ini" may hold another client's
// choices by now.
#include <algorithm>

#include "core/text/Format.h"
#include "older/windows/game/KgameWorld.h"
#include "older/windows/login/ClientChoices.h"
#include "older/windows/login/KuiWarnInfo.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr int kMostTries = 10;
constexpr float kPatience = 60;  // seconds for one attempt

// A server may take further attempts for somebody who guesses passwords, and lock the account.
bool isFinal(uint32_t code) {
  // Other refusals, such as TimedOut or InProgress, leave m_isRefusedForGood false, so relinkAgain
  // may try once more.
  return code == AccountReply::WrongPassword || code == AccountReply::NoAccount ||
         code == AccountReply::WrongVersion || code == AccountReply::Frozen;
}

}  // namespace

// ---- To the account server

void KuiWarnInfo::sendAccInfoToRelink() {
  ++m_counter;
  m_counterLabel->setText(std::to_string(m_counter));
  // The count goes up first: in a running world attempts 1 to 9 connect, and the tenth call leaves
  // the world instead. The reason is copied before leaveWorld, so the box shown afterwards doesn't
  // depend on this one's label.
  if (m_counter >= kMostTries && g_GameWorld) {
    const std::string reason = m_message->text();  // of the last attempt
    leaveWorld();
    return app().device.messageBox(reason, coreText("G_TITLE_HELP"));
  }
  if (m_ClientChoices.nServer < 1) return say(coreText("G_LOGIN_INVALID_SERVER"));
  connectAccount();
}

void KuiWarnInfoVN::sendAccInfoToRelink() {
  ++m_counter;
  char text[256];
  // Here m_maxTries only fills the text; this version has no branch that leaves the world.
  t_sprintf(text, coreText("WARM_INFO_RECONNECT").c_str(), m_counter, m_maxTries);
  m_counterLabel->setText(text);
  if (m_ClientChoices.nServer < 1) return say("Vui long thoat ra va chon lai may chu dang nhap");
  connectAccount();
}

void KuiWarnInfo::relinkAgain() {
  // A new attempt needs both connections down and none being made. After a refused login
  // coloseAccServer has cleared its flag, so only m_isRefusedForGood still stands in the way.
  if (!m_isRefusedForGood && !m_connecting && !m_bIsClientConnecting && !m_bIsGameSevConnecting)
    sendAccInfoToRelink();
}

void KuiWarnInfo::connectAccount() {
  g_fp->reSet(false);
  if (!nAcclient) return say(coreText("WARM_INFO_CONNECT_FAIL"));
  logLine(LogLevel::Info, "login", textf("connects again, attempt %d", m_counter));
  say(coreText("WARM_INFO_CONNECTING"));
  // Each attempt gets the full kPatience. The time begins to count once the connection stands,
  // since giveUpWaiting returns early while m_connecting is set.
  m_waited = 0;
  m_connecting.emplace(*nAcclient, m_ClientChoices.szAddress, olderLogin::kAccountPort);
}

void KuiWarnInfo::accountConnected(bool connected) {
  if (!connected) {
    coloseAccServer();
    return say(coreText("WARM_INFO_CONNECT_FAIL"));
  }
  olderLogin::startReading(*nAcclient);
  m_bIsClientConnecting = 1;
  loggingIn();
  // The state is set before sending, because AcceptNetMsg takes an AccountReply only in LoginSent.
  // If nothing could be sent, the connection is closed and no reply will be read.
  m_relinkState = LoginSent;
  const olderLogin::KeptAccount account = olderLogin::GetAccountPassword();
  if (olderLogin::logIn(account.name, account.digest)) return;
  coloseAccServer();
  say(coreText(sendFailedKey()));
}

void KuiWarnInfoVN::loggingIn() { say(coreText("WARM_INFO_LOGIN")); }

void KuiWarnInfo::coloseAccServer() { olderLogin::closeAccountServer(); }

// ---- Replies of the account server

void KuiWarnInfo::AcceptNetMsg(const Message& message) {
  const ToClient id{message.command()};
  if (m_relinkState == LoginSent && id == AccountReply::kId) {
    if (const auto* reply = message.as<AccountReply>()) takeLogin(*reply);
  } else if (m_relinkState == WaitsForRoles && id == RoleList::kId) {
    if (!olderLogin::ProcessRoleListResponse(message)) return;
    m_relinkState = HasRoles;
    say(coreText("G_LOGIN_GET_ROLE"));
  } else if (m_relinkState == RoleSent && id == GameServerNotice::kId) {
    if (const auto* notice = message.as<GameServerNotice>()) takeHandOver(m_handOver.begin(*notice), notice);
  }
}

void KuiWarnInfo::takeLogin(const AccountReply& reply) {
  if ((reply.result & olderLogin::kKindBits) != olderLogin::kLoginKind || reply.length < sizeof reply - 1)
    return;
  // Without the kind bits only the code remains: 0x50003 gives 3. A successful login with another
  // protocol version is turned into WrongVersion, which isFinal counts as final.
  uint32_t code = reply.result & ~olderLogin::kKindBits;
  if (code == AccountReply::LoggedIn && reply.version != 1) code = AccountReply::WrongVersion;
  if (code == AccountReply::LoggedIn) {
    m_relinkState = WaitsForRoles;
    m_LeftTime = reply.leftTime;
    m_VipType = reply.vipType;
    m_ExtPiont = reply.extraPoints;
    return say(coreText("G_LOGIN_GET_ROLE"));
  }
  say(coreText(olderLogin::refusalOf(code, "G_LOGIN_SERVER_BUSY")));
  m_relinkState = LoginRefused;
  m_isRefusedForGood = isFinal(code);
  coloseAccServer();
}

void KuiWarnInfo::EnterGame() {
  if (!m_bIsClientConnecting || !nAcclient) return;
  int index = m_ClientChoices.nRole;  // a new character's name may come back in another code page
  // Counting down lets the lowest index win if a name occurs twice. Without a match nRole stays:
  // with two roles and nRole 1, the second one is entered.
  for (int i = m_nNumRole - 1; i >= 0; --i)
    if (rawText(m_RoleList[i].szName) == rawText(m_ClientChoices.szRoleName)) index = i;
  // Returning here keeps the state at HasRoles, so update calls this again each time until
  // giveUpWaiting ends the attempt.
  if (index < 0 || index >= m_nNumRole) return;

  olderLogin::enterWith(std::string(rawText(m_RoleList[index].szName)));
  m_relinkState = RoleSent;
}

void KuiWarnInfoVN::EnterGame() {
  say(coreText("WARM_INFO_ENTER_GAME"));
  KuiWarnInfo::EnterGame();
}

// ---- To the game server

const char* KuiWarnInfo::refusalOf(const GameServerNotice& notice) {
  // In a refusing notice the port holds the reason, but only if the address is all zero; with a
  // nonzero part the port isn't read as a reason.
  if (std::ranges::any_of(notice.address, [](uint8_t part) { return part != 0; }))
    return "G_LOGIN_ACCOUNT_LOCKED";
  switch (notice.port) {
    case GameServerNotice::LoggedIn: return "G_LOGIN_ACCOUNT_LOGGED";
    case GameServerNotice::ServerOff: return "G_LOGIN_SERVER_OFF";
    case GameServerNotice::ServerBusy: return "G_LOGIN_SERVER_BUSY";
    default: return "G_LOGIN_ACCOUNT_LOCKED";
  }
}

void KuiWarnInfo::takeHandOver(std::optional<olderLogin::HandOver::Result> result,
                               const GameServerNotice* notice) {
  using olderLogin::HandOver;
  // Null means that nothing is decided yet, which is the usual answer of HandOver::update.
  // `notice` is there only when the result comes straight from begin, the one step that can return
  // Refused.
  if (!result) return;
  if (*result == HandOver::Entered) {
    m_relinkState = InGame;
    if (g_GameWorld) g_GameWorld->enterAgain();
    return say(coreText("WARM_INFO_ENTER_GAME"));
  }
  // After NotSent the account connection stays open; giveUpWaiting closes it when the server hangs
  // up or the patience runs out.
  if (*result != HandOver::NotSent) coloseAccServer();
  say(coreText(*result == HandOver::Refused && notice ? refusalOf(*notice) : "G_TEXT_CANNOT_CONNECT"));
}

// A server that is silent or has hung up must not keep the next attempt from beginning.
void KuiWarnInfo::giveUpWaiting(float seconds) {
  if (m_connecting || m_handOver.isConnecting() || !m_bIsClientConnecting) return;
  // A lost connection ends the wait at once, without adding time. Otherwise the seconds add up:
  // with steps of 0.5 the 119th makes 59.5 and still waits, the 120th makes 60 and gives up.
  if (!olderLogin::isAccountServerLost() && (m_waited += seconds) < kPatience) return;
  coloseAccServer();
  m_handOver.giveUp();
  m_relinkState = Idle;
  say(coreText("WARM_INFO_CONNECT_FAIL"));
}

void KuiWarnInfo::update(float seconds) {
  // The role list arrives in the message loop further down, so the character is chosen on the
  // following update, outside that loop.
  if (m_relinkState == HasRoles) EnterGame();
  if (m_mode != Relinks) return;

  if (m_connecting) {
    const std::optional<bool> connected = m_connecting->connected();
    if (!connected) return;
    // Reset before accountConnected, since giveUpWaiting and relinkAgain take a set m_connecting
    // for an attempt that is still under way.
    m_connecting.reset();
    accountConnected(*connected);
  }
  takeHandOver(m_handOver.update());
  if (!m_connecting)
    olderLogin::eachAccountMessage([this](const Message& message) { AcceptNetMsg(message); });
  olderLogin::feedWorld();
  giveUpWaiting(seconds);
  if (m_relinkState != InGame) return;
  if (g_GameWorld) g_GameWorld->setUpChatChannel();
  // Closing comes last, so nothing in this method touches the box afterwards.
  close();
}
