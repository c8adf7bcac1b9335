/*
 * Builds the login scene and switches between its panels, while m_flow does the logging in and
 * calls back through the LoginView overrides to show text, remember an account or open the next
 * scene. Panels are opened through openPanel, which cancels a login under way and removes the
 * former panel; the login form's fields live outside the panel and are only hidden. m_turns grows
 * with the player's steps, so that a late server list can be told from a current one. The last
 * server and account name are kept in a singleton that outlives the scene, and a later login scene
 * starts from them.
 */
#include "login/ZELLoginScene.h"

#include "core/Singleton.h"
#include "core/text/Trim.h"
#include "gui/kit/Widgets.h"
#include "login/Backdrop.h"
#include "login/ZELCreateRoleScene.h"
#include "older/world/shell/CoreShell.h"
#include "render/sound/ZELSoundManager.h"
#include "res/sprites/ZELPakManager.h"
#include "scene/ZELGameScene.h"
#include "scene/connection/ZELAutoReconnect.h"

namespace {

constexpr float kFade = 0.5f;
constexpr float kPlateEnds = 64;  // both ends of the server's name plate together

// The player's last login here. A second client in the same folder may have remembered another one since.
struct LastLogin {
  // Empty until rememberAccount has run once; until then init falls back on the saved
  // configuration.
  std::optional<ServerInfo> server;
  // The name alone. The password is looked up again by this name in rememberedAccount.
  std::string account;
};

constexpr const char* kSheets[] = {"UI/CommonUI.plist",  "UI/UIcommon.plist",  "UI/UIcommon_01.plist",
                                   "UI/comm01.plist",    "UI/comm.plist",      "UI/denglu.plist",
                                   "UI/commzel-1.plist", "UI/zel_icons.plist", "UI/operation_2.plist"};

Vec2 statusPlace() { return {kit::screenCenter().x, 60}; }

}  // namespace

TextStyle ZELLoginScene::style(float size, Color3B color, float outline, Color3B outlineColor) {
  return {.size = size, .color = color, .outline = outline, .outlineColor = outlineColor, .font = kit::kFont};
}

// The area is 1.4 times as high as the text in one row. A name 20 high gets 28, which holds two
// rows only if the letters shrink to about 0.7 of their size. The height is read before setArea
// changes it.
void ZELLoginScene::fit(Label& name, float width) {
  constexpr float kSecondRow = 1.4f;  // small letters may use two rows
  name.setArea({width, name.size().height * kSecondRow}, Align::Center, Align::Center);
  name.setShrink(true);
}

ZELLoginScene* ZELLoginScene::createScene() { return make<ZELLoginScene>(); }

bool ZELLoginScene::init() {
  if (!Scene::init()) return false;
  startUpdates();
  ZELSoundManager::getInstance()->init();
  ZELSoundManager::getInstance()->playBackMusic("login.mp3");
  // The fade advances only through this task, which passes the elapsed time on to the sound
  // manager.
  tasks().every(0, "musicFade", [](float dt) { ZELSoundManager::getInstance()->update(dt); });
  startOlderCore();

  m_root = make<Layer>();
  addChild(m_root);
  addBackground();
  // The label has to exist before the steps below: openPanel clears and moves it, and
  // fetchServerList writes into it.
  m_status = m_root->add(Label::create("", style(22, kWhite, 1, kRed)), statusPlace(), 20);
  m_status->setArea({}, Align::Center);
  for (const char* sheet : kSheets) app().pictures.loadAtlas(sheet);

  checkForcedUpdate();
  const std::optional<ServerInfo>& former = singleton<LastLogin>().server;
  if (former) m_flow.server = *former;
  // A server from an earlier login in this process wins. loadServerConfig is then not even called,
  // so it can't overwrite m_flow.server.
  m_serverChosen = former || loadServerConfig(m_flow.server);
  showServer();
  // A reconnect needs a known server; without one it is ended and the player chooses from the
  // list. It begins after showServer because opening a panel calls cancelLogin on the same flow.
  if (ZELAutoReconnect& reconnect = *ZELAutoReconnect::getInstance(); reconnect.m_active && m_serverChosen) {
    m_flow.beginAutoReconnect();
  } else if (reconnect.m_active) {
    reconnect.finish();
  }
  return true;
}

void ZELLoginScene::update(float) { m_flow.update(); }

// Runs once per process, in the first login scene.
void ZELLoginScene::startOlderCore() {
  // The flag is set at the very end, so later login scenes leave the shell, its area size and its
  // callback as they are.
  if (nIsGaldInit) return;
  const Size screen = app().screen.visibleSize();
  g_pCoreShell = CoreGetShell();
  g_pCoreShell->SetRepresentAreaSize(static_cast<int>(screen.width), static_cast<int>(screen.height));
  g_pCoreShell->SetCallDataChangedNofify(&g_ClientCallback);
  nIsGaldInit = 1;
}

void ZELLoginScene::addBackground() {
  Sprite* const age = m_root->add(Sprite::create("18pkus.png"), {8, 8}, 5);
  age->setAnchor({0, 0});
  // Loaded here and not with kSheets, because init loads those only after the background, whose
  // picture is needed on the next line.
  app().pictures.loadAtlas("UI/commzel-0.plist");
  cover(*m_root->add(Sprite::create("UI/commzel-0/login11.png"), {573, 304}, 1));
  m_root->add(ZELPakManager::getInstance()->createAnimationSprite({"logo", 0, 4}, 0.15f), {0, 310}, 4);
}

// ---- Panels

Button* ZELLoginScene::addChoice(Node& parent, const Choice& choice) {
  // The action runs after the click has been handled, since it may open another panel and so
  // remove the very button that was clicked. The key is kept as a bare pointer, so it must be a
  // string literal or live as long as the button.
  return kit::addButton(
      parent,
      {.picture = choice.look.normal,
       .pressed = choice.look.pressed,
       .title = choice.label,
       .style = style(choice.textSize, choice.color)},
      choice.at,
      [this, key = choice.key, act = choice.act] { tasks().after(0, key, [this, act] { (this->*act)(); }); },
      2);
}

// Raising m_turns makes fetchServerList's pending answer stale, and cancelLogin stops what the
// flow is doing.
void ZELLoginScene::turnElsewhere() {
  ++m_turns;
  m_flow.cancelLogin();
}

// Clears the status and moves it back to its usual place, which the server list changes. Callers
// must therefore set their own text or position after this call, and showServerSelectedUI its
// flag.
Node* ZELLoginScene::openPanel(Vec2 at, int z) {
  turnElsewhere();
  closePanels();
  setStatus("");
  m_status->setPosition(statusPlace());
  m_showsChosenServer = false;
  m_panel = m_root->add(make<Node>(), at, z);
  return m_panel;
}

// The rows are plain pointers to buttons inside the panel, so they are forgotten together with it.
// The fields are only hidden and keep what was typed.
void ZELLoginScene::closePanels() {
  if (m_panel) m_panel->removeFromParent();
  if (m_fields) m_fields->setVisible(false);
  m_rows.clear();
}

void ZELLoginScene::showServerSelectedUI() {
  static constexpr Color3B kGray{180, 180, 180};
  static constexpr Choice kChoices[] = {
      {"Vào Game", 18, kGold, kRedButton, {0, -10}, "btn_enter_game", &Here::autoLogin},
      {"Chọn Server", 18, kSilver, kDarkButton, {0, -65}, "btn_change_server", &Here::fetchServerList},
      {"Tài khoản", 18, kGray, kDarkButton, {0, -120}, "btn_back_login", &Here::showLoginFormUI},
  };
  Node* const panel = openPanel({780, 380}, 30);
  const Sprite* const plate = panel->add(Sprite::create("UI/comm/common_frame_05.png"), {0, 60});
  Label* const name = panel->add(Label::create(m_flow.server.name, style(20, kGold)), {0, 60}, 1);
  // A missing plate picture can leave no positive width; the name then keeps its natural size. A
  // plate 300 wide gives the name 236.
  if (const float width = plate->size().width - kPlateEnds; width > 0) fit(*name, width);
  for (const Choice& choice : kChoices) addChoice(*panel, choice);
  // Set after openPanel, which resets it. showReconnect hides the panel only while this is true.
  m_showsChosenServer = true;
}

void ZELLoginScene::autoLogin() {
  const Account account = rememberedAccount();
  // Without both parts of an account there is nothing to send, so the player gets the form
  // instead.
  if (!account.complete()) {
    showLoginFormUI();
    return;
  }
  // Only the counter moves here: the panel stays open during the login, and a server list still on
  // its way is dropped.
  ++m_turns;
  setStatus("Đang tự động đăng nhập...");
  m_flow.doLoginWithCredentials(account);
}

// ---- Login form

void ZELLoginScene::showLoginFormUI() {
  static constexpr Look kEnterButton{"UI/UIcommon/Button_B4_1.png", "UI/UIcommon/Button_B4_2.png"};
  static constexpr Look kBackButton{"UI/UIcommon/Button_B3_3.png", "UI/UIcommon/Button_B3_3.png"};
  static constexpr Choice kChoices[] = {
      {"Đăng nhập", 16, kWhite, kEnterButton, {683, 244}, "btn_do_login", &Here::doLogin},
      {"Quay lại", 16, kWhite, kBackButton, {813, 244}, "btn_back_server_select", &Here::showServer},
  };
  Node* const panel = openPanel({0, 0}, 10);
  panel->add(Sprite::create("UI/zel_icons/logo.png"), {800, 480}, 1)->setScale(0.9f);
  // Must precede the calls below, which use m_password and m_account without a test.
  if (!m_fields) addFields();
  m_fields->setVisible(true);
  showPassword(false);
  for (const Choice& choice : kChoices) addChoice(*panel, choice)->setAnchor({0, 0.5f});
  // Fills in the remembered name only if the field is empty, so a name typed before the form was
  // hidden survives. Typing then starts in the first field that needs it: the account if it is
  // still empty, otherwise the password.
  if (m_account->text().empty()) m_account->setText(rememberedAccount().name);
  (m_account->text().empty() ? m_account : m_password)->beginEditing();
}

// Runs once per scene. The fields hang on m_root at 11, just above the form's panel at 10, so that
// removing the panel leaves them alive.
void ZELLoginScene::addFields() {
  m_fields = make<Node>();
  m_root->addChild(m_fields, 11);
  m_account = addField("Tài khoản", {700, 340}, {672, 330, 278, 50}, {680, 330}, 48);
  m_account->selectOnDoubleClick();
  m_password = addField("Mật khẩu", {700, 300}, {672, 278, 278, 51}, {680, 290}, 32);
  m_password->whenConfirmed([this] { doLogin(); });

  Sprite* const eye = Sprite::create("view.png");
  // Without the picture there is no toggle at all; m_eye stays null, which showPassword allows
  // for, and the password stays hidden.
  if (!eye->frame()) return;
  Panel* const toggle = m_fields->add(Panel::create({56, 40}), {880, 289.5f}, 3);
  toggle->setAnchor({0, 0});
  m_eye = toggle->add(eye, {28, 20});
  toggle->whenClicked([this] {
    showPassword(!m_passwordShown);
    m_password->beginEditing();                                 // the click has ended it
    app().keyboard.typing()->pressed(engine::Key::End, false);  // typing goes on
  });
}

// Both the touch area and the field are placed by their lower left corners. The area is larger
// than the field's 160 by 30, so a tap on the frame around the field starts typing too.
TextField* ZELLoginScene::addField(const char* hint, Vec2 at, Rect area, Vec2 headerAt, int maxLength) {
  Panel* const around = m_fields->add(Panel::create({area.width, area.height}), {area.x, area.y});
  around->setAnchor({0, 0});
  m_fields->add(Sprite::create("UI/denglu/Header_C15.png"), headerAt, 1)->setAnchor({0, 0});
  TextField* const field = m_fields->add(TextField::create(style(20)), at, 2);
  field->setAnchor({0, 0});
  field->setSize({160, 30});
  field->setName(hint);
  field->setPlaceholder(hint, style(20, kSilver));
  field->setMaxLength(maxLength);
  around->whenClicked([field] { field->beginEditing(); });
  return field;
}

void ZELLoginScene::showPassword(bool shown) {
  m_passwordShown = shown;
  // Every opening of the form passes through here with false, so a password shown earlier is
  // hidden again.
  m_password->setPassword(!shown);
  if (m_eye) m_eye->setPicture(shown ? "hide.png" : "view.png");
}

void ZELLoginScene::doLogin() {
  ++m_turns;
  // Blanks around the name are dropped, so a name of blanks alone counts as empty. The password is
  // taken exactly as typed, blanks included.
  const Account account{std::string(trimBlanks(m_account->text())), m_password->text()};
  if (account.name.empty()) {
    setStatus("Vui lòng nhập Tài khoản!");
    m_account->beginEditing();
  } else if (account.password.empty()) {
    setStatus("Vui lòng nhập Mật khẩu!");
    m_password->beginEditing();
  } else {
    m_flow.doLoginWithCredentials(account);
  }
}

void ZELLoginScene::showServer() {
  if (m_serverChosen) {
    showServerSelectedUI();
  } else {
    fetchServerList();
  }
}

// ---- What the flow shows and asks

void ZELLoginScene::setStatus(const std::string& text) { m_status->setText(text); }

void ZELLoginScene::showBox(const std::string& text) {
  app().device.messageBox(text, "Thông báo");
  resumeTyping();
}

void ZELLoginScene::resumeTyping() {
  // Typing resumes only while the form is visible, and in the password field even if the account
  // was being typed.
  if (m_fields && m_fields->isVisible()) m_password->beginEditing();
}

Account ZELLoginScene::rememberedAccount() {
  // Asks first for the account this process used last, so that a second client's login doesn't
  // replace it here. If that one is incomplete, as before the first login, the general one is
  // taken. The :: is needed to reach the free functions, which this method's name hides.
  const Account own = ::rememberedAccount(singleton<LastLogin>().account);
  return own.complete() ? own : ::rememberedAccount();
}

void ZELLoginScene::rememberAccount(const Account& account) {
  ::rememberAccount(account);
  // Keeps the server along with the name, so that the next login scene returns to the same pair.
  singleton<LastLogin>() = {m_flow.server, account.name};
}

void ZELLoginScene::openCharacters(const std::vector<MobileLogin::SelectUserInfo>& characters) {
  app().scenes.replace(ZELCreateRoleScene::createScene(characters), kFade);
}

void ZELLoginScene::enterGame(const std::string& characterName) {
  // If the game scene can't be created, the login scene simply stays.
  if (Scene* const game = ZELGameScene::createScene(characterName)) app().scenes.replace(game, kFade);
}

void ZELLoginScene::keepForGame(const Message& message) {
  // A static call, so messages can be handed over before any game scene exists.
  ZELGameScene::pushUnhandledPacket(message.bytes().data(), message.size());
}
