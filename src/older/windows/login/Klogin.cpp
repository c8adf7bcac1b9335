/*
 * Shows the login box and takes an account through the login up to its list of characters. A press
 * of the key checks the input, keeps the account with the digest of its password, and connects or
 * reuses the open connection. From there update drives everything: it waits for the connection,
 * sends the login, and hands the replies to AcceptNetMsg, which goes by m_step. The step runs from
 * Ready over LoginSent and WaitsForRoles to HasRoles, and failures lead back to Ready. Idle means
 * that a change of scene, a repeat or the end is already on its way.
 */
#include "older/windows/login/Klogin.h"

#include "core/settings/KIniFile.h"
#include "core/text/Trim.h"
#include "older/windows/login/ClientChoices.h"
#include "older/windows/login/KuiSelPlayer_new.h"
#include "older/windows/login/OlderLogin.h"
#include "older/world/map/MapModel.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr char kBox[] = "\\ui\\login\\loginbox.spr";
constexpr char kVersionFile[] = "\\Settings\\Ver\\Xfsvervq.ini", kVersion[] = "CilentVer";
constexpr int kAccount = 1000, kPassword = 999;  // tags
constexpr size_t kLongest = 16;
constexpr float kPatience = 60;  // seconds for the server's answer
constexpr float kEndsAfter = 2, kRepeatsAfter = 3;

// True for an empty text as well; the check of the length has to catch that one.
bool isAllowed(const std::string& text) {
  return std::ranges::all_of(text, [](char c) {
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
  });
}

// Empty if the file can't be loaded, which later fails the login; "0.1" is the default for a file
// without the entry.
std::string dataVersion() {
  KIniFile file;
  char version[32] = "";
  if (file.Load(kVersionFile)) file.GetString(kVersion, "ver", "0.1", version, sizeof version);
  return version;
}

}  // namespace

Scene* Klogin::scene() { return sceneOf<Klogin>(); }

Scene* Klogin::again() {
  Scene* const scene = make<Scene>();
  Klogin* const login = make<Klogin>();
  scene->addChild(login);
  // Allows five more attempts, three seconds apart, while the server still holds the account as in
  // use.
  login->m_repeats = 5;
  login->logInAgain();
  return scene;
}

const Klogin::Look& Klogin::look() const {
  static constexpr Look kLook{.fields = 20, .keys = 75, .account = 16, .password = 16};
  return kLook;
}

bool Klogin::init() {
  if (!LoginScene::init(kFirst)) return false;
  KIniFile file;
  // Set first, so that 1 also holds when the file is missing.
  _mapRefModel = 1;
  if (file.Load(kVersionFile)) file.GetInteger(kVersion, "mapRefModel", 1, &_mapRefModel);
  _clientOperation = false;
  m_step = Ready;
  addLogo();
  const std::string frame = sprFrame(kBox, 0);
  if (frame.empty()) return true;  // without the box there is no input

  const Vec2 box = middle() - Vec2{0, 50};
  add(Sprite::create(frame), box, 2);
  // The account of this run comes first, and the general one is taken if its name or password
  // isn't remembered.
  const Account last = rememberedAccount(olderLogin::GetAccountPassword().name);
  const Account known = last.complete() ? last : rememberedAccount();  // perhaps that of another client
  EditBox* const account = addField(box + Vec2{look().fields, 38}, kAccount, look().account, known.name);
  account->selectOnDoubleClick();
  EditBox* const password =
      addField(box + Vec2{look().fields, 0}, kPassword, look().password, known.password);
  password->setPassword(true);
  password->whenConfirmed([this] { mianLoginCallback(); });
  // What was filled in, not typed. The callback below compares with it.
  m_kept = known.password;
  account->whenEdited([this, account, password](FieldEvent event) {
    const bool isTyped = event == FieldEvent::Inserted || event == FieldEvent::Deleted;
    // A new name replaces a password that is still the filled-in one with that remembered for the
    // new name. A password typed by the player differs from m_kept and stays.
    if (isTyped && password->text() == m_kept)  // it belongs to the former account
      password->setText(m_kept = rememberedAccount(account->text()).password);
  });
  m_cursorField = known.name.empty() ? account : password;
  m_cursorField->beginEditing();  // Return also takes the remembered password
  Button* const logIn = makeKey(skin().logIn, "log in", [this] { mianLoginCallback(); });
  Button* const cancel = makeKey(skin().cancelLogin, "cancel", [this] { mianCancelCallback(); });
  if (logIn) add(logIn, box + Vec2{-look().keys, -80}, 2);
  if (cancel) add(cancel, box + Vec2{look().keys, -80}, 2);
  return true;
}

EditBox* Klogin::addField(Vec2 at, int tag, int letters, const std::string& text) {
  EditBox* const field = EditBox::create({200, 24});
  field->setStyle({.size = 16, .font = _language_FontPath});
  field->setMaxLength(letters);
  field->setText(text);
  // The login callback finds the fields again by these tags.
  field->setTag(tag);
  field->setName(tag == kAccount ? "account" : "password");
  return add(field, at, 2);
}

// ---- Sending

void Klogin::mianLoginCallback() {
  if (m_connecting || m_step != Ready) return sayAgain();
  auto* const first = child<EditBox>(kAccount);
  auto* const second = child<EditBox>(kPassword);
  if (!first || !second) return sayKey("G_TEXT_ERROR");
  // Blanks around the account are forgiven; in the password they stay, and the check of the
  // characters refuses them.
  const std::string account(trimBlanks(first->text())), password = second->text();
  // Chosen before the checks: the account if it is empty or has a wrong character, else the
  // password.
  m_cursorField = account.empty() || !isAllowed(account) ? first : second;
  for (const std::string& text : {account, password})
    if (text.empty() || text.size() > kLongest) return sayKey("G_LOGIN_INVALID_MIN");
  if (!isAllowed(account + password)) return sayKey("G_LOGIN_INVALID_STRING");

  KIniFile file;
  if (file.Load("accinfo.ini", 1)) {
    file.WriteInteger("info", "map", m_ClientChoices.nServerValue);
    file.Save("accinfo.ini");
  }
  if (!nAcclient) return;
  if (m_ClientChoices.nServer < 1) return sayKey("G_LOGIN_INVALID_SERVER");
  // Kept until the server accepts them; only then are they remembered.
  m_typed = {account, password};
  logIn(account, olderLogin::digestOf(password));
}

void Klogin::logIn(const std::string& account, const std::string& digest) {
  m_nNumRole = 0;
  olderLogin::SetAccountPassword(account, digest);
  sayKey("WARM_INFO_LOGIN");
  // A connection that is still open is used at once. Otherwise update sends the login when the new
  // one stands.
  if (m_bIsClientConnecting && !olderLogin::isAccountServerLost()) return sendLogin();
  olderLogin::closeAccountServer();
  m_connecting.emplace(*nAcclient, m_ClientChoices.szAddress, olderLogin::kAccountPort);
}

void Klogin::logInAgain() {
  if (!nAcclient) return;
  olderLogin::closeAccountServer();
  const olderLogin::KeptAccount account = olderLogin::GetAccountPassword();
  // The kept digest is enough, so this works in a new scene where nothing was typed.
  logIn(account.name, account.digest);
}

void Klogin::sendLogin() {
  const olderLogin::KeptAccount account = olderLogin::GetAccountPassword();
  if (!olderLogin::logIn(account.name, account.digest)) return fail("G_TEXT_CANNOT_CONNECT");
  waitFor(LoginSent);
}

void Klogin::fail(const char* key) {
  olderLogin::closeAccountServer();
  // Ready again, so the player can press the key once more.
  m_step = Ready;
  sayKey(key);
}

void Klogin::waitFor(Step step) {
  m_step = step;
  m_waited = 0;
}

void Klogin::mianCancelCallback() {
  // Gives up an attempt to connect, so that update can't go on with it.
  m_connecting.reset();
  toStart();
}

// ---- Receiving

void Klogin::update(float seconds) {
  if (m_connecting) {
    const std::optional<bool> connected = m_connecting->connected();
    // Still trying. The 60 seconds begin with the sending, not here.
    if (!connected) return;
    m_connecting.reset();
    if (!*connected) return fail("G_TEXT_CANNOT_CONNECT");
    // Reading starts before the login is sent, so the reply finds a reader.
    olderLogin::startReading(*nAcclient);
    m_bIsClientConnecting = 1;
    return sendLogin();
  }
  if (m_step == Idle) return;
  const bool isLost = olderLogin::isAccountServerLost();  // before its last messages are read
  olderLogin::eachAccountMessage([this](const Message& message) { AcceptNetMsg(message); });
  // The scene changes here, after all messages have been handled, and not in the middle of reading
  // them. Idle keeps it from happening twice.
  if (m_step == HasRoles) {
    m_step = Idle;
    return loadSuccess();
  }
  // In the other steps no answer is awaited, so neither a loss nor the time matters.
  if (m_step != LoginSent && m_step != WaitsForRoles) return;
  if (isLost) return fail("G_TEXT_CANNOT_CONNECT");
  if ((m_waited += seconds) >= kPatience) fail("G_LOGIN_TIMEOUT");
}

void Klogin::AcceptNetMsg(const Message& message) {
  // Asked before the login's reply, so the message that moves the step to WaitsForRoles isn't
  // itself tried as a list of characters.
  if (m_step == WaitsForRoles && olderLogin::ProcessRoleListResponse(message)) m_step = HasRoles;
  if (m_step != LoginSent || ToClient{message.command()} != AccountReply::kId) return;
  if (const auto* const reply = message.as<AccountReply>()) ProcessAccountLoginResponse(*reply);
}

void Klogin::ProcessAccountLoginResponse(const AccountReply& reply) {
  // Without the kind bits the result can be compared with the plain codes.
  const uint32_t result = reply.result & ~olderLogin::kKindBits;
  // Handled before the check of the account for that reason. With version 1 the player may try
  // again; otherwise the client shows a box and ends.
  if (result == AccountReply::WrongVersion) {  // it may come without the account
    m_step = Ready;
    if (reply.version == 1) return sayKey("G_TEXT_WRONG_VERSION");
    app().device.messageBox(coreText("G_TEXT_WRONG_VERSION"), "Canh Bao");
    return endSoon();
  }
  if (!olderLogin::isForThisLogin(reply)) return;
  logLine(LogLevel::Info, "login", textf("answer of the account server: %u", result));
  const std::string version = dataVersion();
  // True if the reply's version concerns the chosen region: region 0 stands for all. With region 2
  // in the reply and region 1 chosen nothing is compared, and having a data version is enough.
  const bool everyRegion = reply.region == 0 || reply.region == m_ClientChoices.nServer;
  isthisVer = !version.empty() && (!everyRegion || !*reply.dataVersion ||  // it names none: any will do
                                   std::atof(reply.dataVersion) == std::atof(version.c_str()));
  // The count goes down just for this result. When it is used up, the result is shown as a refusal
  // like the others.
  if (result == AccountReply::InProgress && m_repeats-- > 0) {  // the server hasn't yet freed the account
    // Keeps update from reading or timing out in the pause, and a press of the key from starting a
    // second login.
    m_step = Idle;
    return tasks().after(kRepeatsAfter, "log in again", [this] { logInAgain(); });
  }
  if (result != AccountReply::LoggedIn) {
    m_step = Ready;
    return sayKey(olderLogin::refusalOf(result, "G_LOGIN_FAIL"));
  }
  // Even an accepted login ends here without a data version or with a reply version other than 1.
  if (version.empty() || reply.version != 1) {
    sayKey("G_TEXT_WRONG_VERSION");
    return endSoon();
  }
  // Empty after logInAgain in a new scene, where there is nothing new to remember.
  if (m_typed.complete()) rememberAccount(m_typed);
  m_LeftTime = reply.leftTime;
  m_VipType = reply.vipType;
  m_ExtPiont = reply.extraPoints;
  sayKey("G_LOGIN_GET_ROLE");
  // The list of characters gets its own 60 seconds.
  waitFor(WaitsForRoles);
}

void Klogin::endSoon() {
  // Stops update from handling messages while the text can be read for two seconds.
  m_step = Idle;
  tasks().after(kEndsAfter, "quit", [] { app().quit(); });
}

void Klogin::loadSuccess() { open(KuiSelPlayer_new::scene()); }
