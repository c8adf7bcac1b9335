/*
 * Carries a login from the account server to the game server without drawing anything. logIn sends
 * the name and digest, ProcessRoleListResponse fills m_RoleList, enterWith names the character,
 * and HandOver takes the ticket from the server's notice to the game server. The functions share
 * the two client objects, a flag for each connection and m_ClientChoices; the read loops run only
 * while their flag is set. Callers poll: eachAccountMessage, feedWorld and HandOver::update return
 * at once when there is nothing to do.
 */
#include "older/windows/login/OlderLogin.h"

#include <algorithm>

#include "core/settings/KIniFile.h"
#include "older/windows/login/ClientChoices.h"
#include "older/world/messages/OlderDispatch.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"
#include "res/Names.h"
#include "res/ciphers/DigestText.h"

namespace olderLogin {
namespace {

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

template <size_t N>
void keepInverted(char (&out)[N], const std::string& text) {
  setRawText(out, text);
  // The whole array is inverted, not just the text, so the terminating zero is kept as 0xFF: "ab"
  // becomes 9E 9D FF.
  for (char& c : out) c = static_cast<char>(~c);
}

template <size_t N>
std::string inverted(const char (&kept)[N]) {
  std::string text;
  for (const char c : kept) text += static_cast<char>(~c);
  // All N characters are turned back first and the text is then cut at the first zero. Without a
  // zero, find gives npos and the whole array is the text.
  return text.substr(0, text.find('\0'));
}

// Many servers find an account in any letter case, and answer with their own.
bool isSameAccount(std::string_view a, std::string_view b) {
  return lowered(std::string(a)) == lowered(std::string(b));
}

bool isKnown(const Message& message) {
  const ToClient id{message.command()};
  return id == GameServerNotice::kId || id == RoleList::kId || id == AccountReply::kId ||
         id == RoleCreated::kId;
}

}  // namespace

// ---- The account server

void startReading(CGameClient& client) {
  client.setBreakTheead(false);
  client.Startup();
}

void closeAccountServer() {
  // Clearing the flag also ends a running eachAccountMessage loop, and keeps isAccountServerLost
  // from reporting a connection that this side closed.
  m_bIsClientConnecting = 0;
  if (nAcclient) stop(*nAcclient);
}

bool isAccountServerLost() { return m_bIsClientConnecting && nAcclient && !nAcclient->m_bConnected; }

void eachAccountMessage(const std::function<void(const Message&)>& take) {
  size_t length = 0;
  // Both conditions are tested anew for each message, because `take` may close the account server,
  // as the reconnect does on a refused login.
  while (m_bIsClientConnecting && nAcclient) {
    const char* const bytes = nAcclient->GetPackFromServer(length);
    if (!bytes) return;
    if (const Message message(bytes, length); isKnown(message)) take(message);
  }
}

void SetAccountPassword(const std::string& account, const std::string& digest) {
  keepInverted(m_ClientChoices.szAccount, account);
  keepInverted(m_ClientChoices.szPassword, digest);
}
KeptAccount GetAccountPassword() {
  return {inverted(m_ClientChoices.szAccount), inverted(m_ClientChoices.szPassword)};
}
void ClearAccountPassword() { SetAccountPassword(GetAccountPassword().name, ""); }

std::string digestOf(const std::string& password) {
  char digest[33] = "";
  ZRT_StringToMD5String(digest, password.c_str());
  return digest;
}

bool logIn(const std::string& account, const std::string& digest) {
  AccountLogin login;
  // Fills the whole record, so bytes that no line below sets carry this value instead of zero: at
  // 2000 ms it is 2 * 245 - 99 = 391, cut to 135. It has to come before the assignments, which it
  // would otherwise overwrite.
  std::memset(&login, static_cast<uint8_t>(app().clock.wallMs() / 1000 * 245 - 99), sizeof login);
  login.type = kLoginKind;
  login.version = 1;
  setRawText(login.account, account);
  setRawText(login.password, digest);
  login.region = m_ClientChoices.nServer;
  login.mapId = m_ClientChoices.nServerValue;
  return nAcclient && sendTo(*nAcclient, login);
}

bool isForThisLogin(const AccountReply& reply) {
  const KeptAccount kept = GetAccountPassword();
  // The kind sits in bits 16 to 23, so 0x50001 passes as kind 0x50000. Comparing the digest as
  // well rejects a reply to an attempt with another password.
  return (reply.result & kKindBits) == kLoginKind && reply.length >= sizeof reply - 1 &&
         isSameAccount(rawText(reply.account), kept.name) && rawText(reply.password) == kept.digest;
}

// The reconnect takes the kind bits off the result before it asks; with them still set, its code
// would not be the one that it compares elsewhere.
const char* refusalOf(uint32_t result, const char* other) {
  switch (result) {
    case AccountReply::Failed: return "G_LOGIN_FAIL";
    case AccountReply::WrongPassword: return "G_LOGIN_INVALID_ACCOUNT";
    case AccountReply::NoAccount: return "G_LOGIN_NO_ACCOUNT";
    case AccountReply::TimedOut: return "G_LOGIN_TIMEOUT";
    case AccountReply::InProgress: return "G_LOGIN_NO_IN_PROGRESS";
    case AccountReply::WrongAddress: return "G_LOGIN_INVALID_IP";
    case AccountReply::WrongVersion: return "G_TEXT_WRONG_VERSION";
    case AccountReply::Frozen: return "G_LOGIN_FREEZE";
    default: return other;
  }
}

bool ProcessRoleListResponse(const Message& message) {
  const auto* const list = message.as<RoleList>();
  if (!list || ToClient{message.command()} != RoleList::kId) return false;
  constexpr int kMost = std::size(m_RoleList);
  // The server's count is not taken as it is: a negative one becomes 0 and one beyond m_RoleList
  // becomes the array's size, so the loop can't write past the end.
  const auto count = static_cast<size_t>(std::clamp<int>(list->count, 0, kMost));
  m_nNumRole = 0;
  for (const RoleEntry& role : message.list<RoleEntry>(sizeof(RoleList), count)) {
    // An empty name ends the list, even if the count promised more. An empty list still returns
    // true, with m_nNumRole at 0.
    if (rawText(role.name).empty()) break;
    KRoleRecord& record = m_RoleList[m_nNumRole++];
    setRawText(record.szName, rawText(role.name));
    record.isWoman = role.isWoman;
    record.series = role.series;
    record.nLevel = role.level;
  }
  return true;
}

bool enterWith(const std::string& role) {
  RoleChoice choice{};
  setRawText(choice.name, role);
  // szRoleName changes only after the choice was sent; HandOver::begin later compares the server's
  // notice with it.
  if (!m_bIsClientConnecting || !nAcclient || !sendTo(*nAcclient, choice)) return false;
  logLine(LogLevel::Info, "login", "enters with " + role);
  setRawText(m_ClientChoices.szRoleName, role);
  return true;
}

void rememberRole(int role) {
  // `role` must be a valid index of m_RoleList, as it isn't checked here. The choice in memory is
  // set even if the file can't be loaded; the reconnect uses it when no name matches.
  m_ClientChoices.nRole = role;
  KIniFile file;
  if (!file.Load("accinfo.ini", 1)) return;
  file.WriteInteger("info", "selno", role);
  file.WriteString("info", "role", std::string(rawText(m_RoleList[role].szName)).c_str());
  file.Save("accinfo.ini");
}

// ---- The game server

void closeGameServer() {
  m_bIsGameSevConnecting = m_bIsPlayerInGame = 0;
  if (g_pClient) stop(*g_pClient);
}

void feedWorld() {
  size_t length = 0;
  while (m_bIsGameSevConnecting && g_pClient) {
    const char* const frame = g_pClient->GetPackFromServer(length);
    if (!frame) return;
    eachMessage({frame, length}, [](const Message& message) {
      if (g_pCoreShell && ToClient{message.command()} != GameServerSwitch::kId)
        g_pCoreShell->NetMsgCallbackFunc(message);
      return true;
    });
  }
}

std::optional<HandOver::Result> HandOver::begin(const GameServerNotice& notice, bool isNewRole) {
  if (!notice.assigned) return Refused;
  // For a new character the name isn't compared, since the server may have corrected it; the
  // account must match in both cases.
  if ((!isNewRole && rawText(notice.role) != rawText(m_ClientChoices.szRoleName)) ||
      !isSameAccount(rawText(notice.account), GetAccountPassword().name))
    return ForAnother;
  if (*notice.role) setRawText(m_ClientChoices.szRoleName, rawText(notice.role));  // a reconnect looks for it
  if (!g_pClient) g_pClient = new CGameClient(1024, 2, 0x80000, 1024, 1);
  g_pClient->StopConnections();  // an open one can't be connected again
  g_pClient->setBufferEmpty();
  m_ticket = notice.ticket;
  const uint8_t* const at = notice.address;
  const std::string address = textf("%d.%d.%d.%d", at[0], at[1], at[2], at[3]);
  logLine(LogLevel::Info, "login", textf("connects to the game server %s:%d", address.c_str(), notice.port));
  m_connecting.emplace(*g_pClient, address, notice.port);
  return std::nullopt;
}

std::optional<HandOver::Result> HandOver::update() {
  const std::optional<bool> connected = m_connecting ? m_connecting->connected() : std::nullopt;
  if (!connected) return std::nullopt;
  // Reset before the result is handled, so each attempt reports once and later calls return
  // nullopt until the next begin.
  m_connecting.reset();
  if (!*connected) return Unreachable;
  startReading(*g_pClient);
  m_bIsGameSevConnecting = 1;
  g_pClient->m_bConnected = true;
  // The account server is closed only once the ticket is on its way. If sending fails, the game
  // connection is undone and the account connection stays open for the caller to deal with.
  if (sendTo(*g_pClient, GameServerLogin{.ticket = m_ticket})) {
    closeAccountServer();
    return Entered;
  }
  stop(*g_pClient);
  m_bIsGameSevConnecting = 0;
  return NotSent;
}

}  // namespace olderLogin
