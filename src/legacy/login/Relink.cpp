// The message box's reconnect: logs the saved account in again and returns the player to the older game. The
// steps are account server, role list, ticket, game server.
#include <algorithm>
#include <memory>

#include "core/files/dataChecksum.h"
#include "core/settings/KIniFile.h"
#include "core/text/Format.h"
#include "legacy/game/KgameWorld.h"
#include "legacy/login/ClientChoices.h"
#include "legacy/login/KuiWarnInfo.h"
#include "login/Account.h"
#include "net/CGameClient.h"
#include "res/ciphers/DigestText.h"
#include "world/map/FaceBook_link.h"
#include "world/messages/OlderDispatch.h"
#include "world/shell/ClientValues.h"
#include "world/shell/Core.h"
#include "world/shell/CoreShell.h"
#include "world/shell/Globals.h"

namespace {

constexpr uint16_t kAccountPort = 56722;
constexpr int kMostTries = 10;
// Bits 16 to 23 of a reply's result hold its kind and the other bits its code: 0x50003 is kind 5
// with code 3.
constexpr uint32_t kKindBits = 0xFF0000, kLoginKind = 5 << 16;
constexpr size_t kMostRoles = std::size(m_RoleList);

void startReading(CGameClient& client) {
  client.setBreakTheead(false);
  client.Startup();
}

void stop(CGameClient& client) {
  client.Shutdown();
  client.setBufferEmpty();
  client.Cleanup(0);
}

template <class Record>
bool sendTo(CGameClient& client, const Record& record) {
  const std::string bytes = olderBytes(record);
  return client.SendPackToServer(bytes.data(), bytes.size());
}

// Cuts the text to N - 1 bytes and zeroes the rest, so the field stays terminated: a field of 64
// bytes takes 63 at most.
template <size_t N>
void copyText(char (&out)[N], std::string_view text) {
  std::memset(out, 0, N);
  std::memcpy(out, text.data(), std::min(text.size(), N - 1));
}

// The account name is stored with its bits inverted.
std::string chosenAccount() {
  // A stored 0xFF turns into the zero that ends the name. If no zero comes out, find() returns
  // npos and all 32 characters are kept.
  std::string name;
  for (const char c : m_ClientChoices.szAccount) name += static_cast<char>(~c);
  return name.substr(0, name.find('\0'));
}

// Code 1 is success and is handled by takeLogin() before this is called. Codes without a case read
// as a busy server.
const char* refusalOf(uint32_t code) {
  switch (code) {
    case 2: return "G_LOGIN_FAIL";
    case 3: return "G_LOGIN_INVALID_ACCOUNT";
    case 4: return "G_LOGIN_NO_ACCOUNT";
    case 5: return "G_LOGIN_TIMEOUT";
    case 10: return "G_TEXT_WRONG_VERSION";
    case 11: return "G_LOGIN_FREEZE";
    default: return "G_LOGIN_SERVER_BUSY";
  }
}

AccountLogin makeLogin() {
  AccountLogin login;
  // Fills the record with one byte taken from the clock, cut to 8 bits: second 2 gives 490 - 99 =
  // 391, so 135. It has to come before the fields are set, and whatever is not set below is sent
  // with this filler.
  std::memset(&login, static_cast<uint8_t>(app().clock.wallMs() / 1000 * 245 - 99), sizeof login);
  login.type = kLoginKind;
  login.version = 1;
  const Account account = rememberedAccount();
  copyText(login.account, account.name.empty() ? "accinfo" : account.name);
  // Clears the filler first, so that what the digest does not cover is zero.
  std::memset(login.password, 0, sizeof login.password);
  ZRT_StringToMD5String(login.password, account.password.c_str());
  login.region = m_ClientChoices.nServer;
  login.mapId = m_ClientChoices.nServerValue;
  return login;
}

}  // namespace

// ---- To the account server

void KuiWarnInfo::sendAccInfoToRelink() {
  // Counts before any check. With a world present the tenth call leaves it instead of connecting,
  // so at most nine calls get as far as a connection; without a world the tries go on.
  ++m_counter;
  m_counterLabel->setText(std::to_string(m_counter));
  if (m_counter >= kMostTries && g_GameWorld) return leaveWorld();
  if (m_ClientChoices.nServer < 1) return say(coreText("G_LOGIN_INVALID_SERVER"));
  connectAccount();
}

// Shows the count beside its maximum but does not compare the two here.
void KuiWarnInfoVN::sendAccInfoToRelink() {
  ++m_counter;
  char text[256];
  t_sprintf(text, coreText("WARM_INFO_RECONNECT").c_str(), m_counter, m_maxTries);
  m_counterLabel->setText(text);
  if (m_ClientChoices.nServer < 1) return say("Vui long thoat ra va chon lai may chu dang nhap");
  connectAccount();
}

// Starts a try only if no connection is pending and neither server is connected, so that two
// logins do not overlap.
void KuiWarnInfo::relinkAgain() {
  if (!m_connecting && !m_bIsClientConnecting && !m_bIsGameSevConnecting) sendAccInfoToRelink();
}

void KuiWarnInfo::connectAccount() {
  g_fp->reSet(false);
  if (!nAcclient) return say(coreText("WARM_INFO_CONNECT_FAIL"));
  char scrambled[64] = "", address[64] = "";
  KIniFile file;
  if (file.Load("accinfo.ini")) file.GetString("info", "reginfoip", "", scrambled, sizeof scrambled);
  dataChecksum::SimplyDecrypt(address, scrambled);
  say(coreText("WARM_INFO_CONNECTING"));
  // update() reads this flag to choose which handler gets the outcome of the connection. It is set
  // before the attempt begins.
  m_toGameServer = false;
  m_connecting.emplace(*nAcclient, address, kAccountPort);
}

// Called by update() once the attempt has an outcome. Reading starts before the login is sent, so
// the client is ready for the reply.
void KuiWarnInfo::accountConnected(bool connected) {
  if (!connected) {
    coloseAccServer();
    return say(coreText("WARM_INFO_CONNECT_FAIL"));
  }
  startReading(*nAcclient);
  m_bIsClientConnecting = 1;
  loggingIn();
  // AcceptNetMsg() takes an AccountReply in this state only.
  m_relinkState = LoginSent;
  if (sendTo(*nAcclient, makeLogin())) return;
  coloseAccServer();
  say(coreText(sendFailedKey()));
}

void KuiWarnInfoVN::loggingIn() {
  m_bIsHasCheckedAutoPlay = 0;
  say(coreText("WARM_INFO_LOGIN"));
}

// Clearing the flag also ends the reading loop in update(), which tests it before each message, so
// a handler may close the connection in the middle of that loop.
void KuiWarnInfo::coloseAccServer() {
  m_bIsClientConnecting = 0;
  if (nAcclient) stop(*nAcclient);
}

// ---- Replies of the account server

void KuiWarnInfo::AcceptNetMsg(const Message& message) {
  // A reply counts only in the state that waits for it: login, then roles, then the game server.
  // One that comes early or twice is dropped without a message.
  const ToClient id{message.command()};
  if (m_relinkState == LoginSent && id == AccountReply::kId) {
    if (const auto* reply = message.as<AccountReply>()) takeLogin(*reply);
  } else if (m_relinkState == WaitsForRoles && id == RoleList::kId) {
    takeRoles(message);
  } else if (m_relinkState == RoleSent && id == GameServerNotice::kId) {
    if (const auto* notice = message.as<GameServerNotice>()) takeGameServer(*notice);
  }
}

void KuiWarnInfo::takeLogin(const AccountReply& reply) {
  // Replies of another kind, or too short to hold the fields read below, are ignored. The length
  // may be one less than the size of the record.
  if ((reply.result & kKindBits) != kLoginKind || reply.length < sizeof reply - 1) return;
  if (reply.version != 1) return say(coreText("G_TEXT_WRONG_VERSION"));
  const uint32_t code = reply.result & ~kKindBits;
  if (code == 1) {
    m_relinkState = WaitsForRoles;
    m_LeftTime = reply.leftTime;
    m_VipType = reply.vipType;
    m_ExtPiont = reply.extraPoints;
    return say(coreText("G_LOGIN_GET_ROLE"));
  }
  say(coreText(refusalOf(code)));
  m_relinkState = LoginRefused;
  coloseAccServer();
}

void KuiWarnInfo::takeRoles(const Message& message) {
  const auto* const list = message.as<RoleList>();
  if (!list) return;
  // Clamped to what m_RoleList holds: a count of 5 becomes 3, a negative one 0.
  const auto count = static_cast<size_t>(std::clamp<int>(list->count, 0, kMostRoles));
  m_nNumRole = 0;
  for (const RoleEntry& role : message.list<RoleEntry>(sizeof(RoleList), count)) {
    // The first empty name ends the list, so m_nNumRole counts just the records filled before it.
    if (rawText(role.name).empty()) break;
    KRoleRecord& record = m_RoleList[m_nNumRole++];
    copyText(record.szName, rawText(role.name));
    record.isWoman = role.isWoman;
    record.series = role.series;
    record.nLevel = role.level;
  }
  // The next update() sees this state and calls EnterGame().
  m_relinkState = HasRoles;
  say(coreText("G_LOGIN_GET_ROLE"));
}

void KuiWarnInfo::EnterGame() {
  if (!m_bIsClientConnecting || !nAcclient) return;
  KIniFile file;
  int index = 0;
  char name[64] = "";
  if (file.Load("accinfo.ini")) {
    file.GetInteger("info", "selno", 0, &index);
    file.GetString("info", "role", "", name, sizeof name);
  }
  // A role with the saved name wins over the saved number, as the order of the list may differ:
  // with selno 2 and the name found at 0, role 0 is taken. If no name matches, selno stands.
  for (int i = 0; i < m_nNumRole; ++i)
    if (rawText(m_RoleList[i].szName) == name) {
      index = i;
      break;
    }
  // Also covers an empty list, where no index is in range.
  if (index < 0 || index >= m_nNumRole) return;

  RoleChoice choice{};
  copyText(choice.name, rawText(m_RoleList[index].szName));
  sendTo(*nAcclient, choice);
  // Kept because takeGameServer() compares the role in the notice with it.
  copyText(m_ClientChoices.szRoleName, rawText(m_RoleList[index].szName));
  m_relinkState = RoleSent;
}

void KuiWarnInfoVN::EnterGame() {
  say(coreText("WARM_INFO_ENTER_GAME"));
  KuiWarnInfo::EnterGame();
}

// ---- To the game server

void KuiWarnInfo::takeGameServer(const GameServerNotice& notice) {
  const uint8_t* const at = notice.address;
  if (!notice.assigned) {
    const char* reason = "G_LOGIN_ACCOUNT_LOCKED";
    // Without an assigned server, address and port carry the reason. Only an address of four zeros
    // makes the port a reason: port 2 gives G_LOGIN_SERVER_OFF, while port 7, or any other
    // address, leaves the account as locked.
    if (at[0] == 0 && at[1] == 0 && at[2] == 0 && at[3] == 0) {
      if (notice.port == 1) reason = "G_LOGIN_ACCOUNT_LOGGED";
      if (notice.port == 2) reason = "G_LOGIN_SERVER_OFF";
      if (notice.port == 3) reason = "G_LOGIN_SERVER_BUSY";
    }
    coloseAccServer();
    return say(coreText(reason));
  }
  // The notice must name the role just chosen and the account of this login; otherwise its address
  // is not used.
  if (rawText(notice.role) != rawText(m_ClientChoices.szRoleName) ||
      rawText(notice.account) != chosenAccount()) {
    coloseAccServer();
    return say(coreText("G_TEXT_CANNOT_CONNECT"));
  }
  // Created at first use and kept in the global, so later reconnects use the same client.
  if (!g_pClient) g_pClient = new CGameClient(1024, 2, 0x80000, 1024, 1);
  // The ticket has to wait in the object, since it can be sent only after update() learns that the
  // connection stands.
  m_ticket = notice.ticket;
  m_toGameServer = true;
  m_connecting.emplace(*g_pClient, textf("%d.%d.%d.%d", at[0], at[1], at[2], at[3]), notice.port);
}

void KuiWarnInfo::gameServerConnected(bool connected) {
  if (!connected) {
    coloseAccServer();
    return say(coreText("G_TEXT_CANNOT_CONNECT"));
  }
  startReading(*g_pClient);
  m_bIsGameSevConnecting = 1;
  g_pClient->m_bConnected = true;
  // The account server is closed only after the ticket has gone out. If sending fails, the game
  // connection is taken down instead and its flag cleared, so that update() does not read from it.
  if (sendTo(*g_pClient, GameServerLogin{.ticket = m_ticket})) {
    coloseAccServer();
    m_relinkState = InGame;
    return say(coreText("WARM_INFO_ENTER_GAME"));
  }
  stop(*g_pClient);
  m_bIsGameSevConnecting = 0;
  say(coreText("G_TEXT_CANNOT_CONNECT"));
}

// Empties the queue of frames, each of which may hold several messages. A GameServerSwitch is held
// back from the core, and without a core shell the messages are read and dropped.
void KuiWarnInfo::pumpGameServer() {
  size_t length = 0;
  while (const char* frame = g_pClient->GetPackFromServer(length)) {
    eachMessage({frame, length}, [](const Message& message) {
      if (g_pCoreShell && ToClient{message.command()} != GameServerSwitch::kId)
        g_pCoreShell->NetMsgCallbackFunc(message);
      return true;
    });
  }
}

// Entering the game is tested before the mode, so it happens in other modes of the box too; the
// rest is for reconnecting only.
void KuiWarnInfo::update(float) {
  if (m_relinkState == HasRoles) EnterGame();
  if (m_mode != Relinks) return;

  if (m_connecting) {
    // Empty while the attempt is still running; after that true or false. The attempt is dropped
    // before the handler runs, so its outcome is delivered once.
    const std::optional<bool> connected = m_connecting->connected();
    if (!connected) return;
    m_connecting.reset();
    m_toGameServer ? gameServerConnected(*connected) : accountConnected(*connected);
  }
  size_t length = 0;
  // The conditions are tested again after each message, because its handler may have closed the
  // account server or begun the connection to the game server.
  while (!m_connecting && m_bIsClientConnecting && nAcclient) {
    const char* const bytes = nAcclient->GetPackFromServer(length);
    if (!bytes) break;
    AcceptNetMsg(Message(bytes, length));
  }
  // Runs before the box closes, so frames that have already arrived reach the core first.
  if (m_bIsGameSevConnecting && g_pClient) pumpGameServer();
  if (m_relinkState != InGame) return;
  if (g_GameWorld) g_GameWorld->setUpChatChannel();
  close();
}
