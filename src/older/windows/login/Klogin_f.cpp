/*
 * Shows the start menu of the older client and decides whether the player may go on to the server
 * list. init() starts the world shell through startWorld(), then puts the keys into one node,
 * m_keys, which is hidden while the options are open. The start key compares the version number in
 * a settings file with the program's own and opens serverScene() if they are equal; otherwise the
 * player gets a message and the menu stays.
 */
#include "older/windows/login/Klogin_f.h"

#include "core/settings/KIniFile.h"
#include "core/text/Strings.h"
#include "older/windows/login/KuiSelserver.h"
#include "older/windows/login/KuiWarnInfo.h"
#include "older/windows/login/StartOptions.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/LanguageText.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr char kVersionFile[] = "\\settings\\ver\\xfsvervq.ini", kVersion[] = "CilentVer";
constexpr char kStart[] = "\\ui\\btn_start\\btn_start.spr", kOptions[] = "\\ui\\btn_start\\btn_setting.spr",
               kQuit[] = "\\ui\\btn_start\\btn_signout.spr";

}  // namespace

Scene* Klogin_f::scene() { return sceneOf<Klogin_f>(); }

bool Klogin_f::init() {
  stopMusic();  // the start screen begins another tune
  if (!LoginScene::init(kFirst)) return false;
  startWorld();

  m_keys = make<Node>();
  addChild(m_keys, 2);
  Button* const start = makeKey(kStart, "start", [this] { mianLoginCallback(); }, skin().startPressed);
  Button* const quit = makeKey(kQuit, "quit", [this] { mExit(); });
  // Only the pictures of start and quit are demanded. If either is missing there is no menu at
  // all, just a message that ends the program.
  if (start && quit) {
    addMenu(*m_keys,
            {start, makeKey(kOptions, "options", [this] { mianCancelCallback(); }),
             makeKey(skin().signUp, "sign up", [this] { accRegCallback(); }), quit},
            middle() - Vec2{0, 100}, true, skin().startGap);
  } else {
    addChild(KuiWarnInfoVN::ccMessageBox_new("Lỗi phiên bản không tương thích vui lòng báo BQT", "",
                                             KuiWarnInfo::EndsApp, 0, 0),
             5, 57);
  }
  addLogo();
  if (!skin().showsVersion) return true;
  add(Label::create(textf("Số hiệu phiên bản: %s", languageText("CLIENT_UI_PHIENBAN").c_str()),
                    {.size = 18, .color = kGreen, .outline = 1, .font = _language_FontPath}),
      {size().width / 2, size().height - 50}, 1);
  return true;
}

// Once; the world outlives the scene.
void Klogin_f::startWorld() {
  if (nIsGaldInit) return;
  g_pCoreShell = CoreGetShell();
  if (!g_pCoreShell) {
    app().device.messageBox("CoreGetShell trả về NULL chưa khởi tạo vui lòng báo BQT !", "Thong Bao");
    return;
  }
  g_pCoreShell->SetRepresentAreaSize(static_cast<int>(size().width), static_cast<int>(size().height));
  g_pCoreShell->SetCallDataChangedNofify(&g_ClientCallback);
  // Set last: without a shell the flag stays 0, so the next start screen tries again.
  nIsGaldInit = 1;
}

void Klogin_f::mianLoginCallback() {
  KIniFile file;
  int version = 0;
  if (!file.Load(kVersionFile)) return sayKey("G_TEXT_WRONG_VERSION");
  file.GetInteger(kVersion, "mobilever", 0, &version);
  // The numbers must be equal, so a program newer than the file is refused as well as an older
  // one.
  if (version == curMobileVer) return open(serverScene());
  char text[128] = "";
  file.GetString(kVersion, "mobileinfo", "", text, sizeof text);
  sayOutdated(text);
}

void Klogin_f::sayOutdated(const std::string& text) {
  say(text.empty() ? coreText("G_TEXT_WRONG_VERSION") : text);
}

Scene* Klogin_f::serverScene() { return KuiSelserver::scene(); }

// The keys come back when the dialog goes.
void Klogin_f::mianCancelCallback() {
  Node* const options = makeStartOptions([this](Node*) { closeOptionCallback(); });
  // The keys are hidden only once the options exist; otherwise the player would be left with
  // neither.
  if (!options) return;
  addChild(options, 5);
  m_keys->setVisible(false);
}

void Klogin_f::closeOptionCallback() {
  if (m_keys) m_keys->setVisible(true);
}

void Klogin_f::accRegCallback() {
  const std::string address = languageText("CLIENT_UI_URL_DANGKY");
  // The prefix also matches https. Other text, if there is some, is shown as a message instead.
  if (address.starts_with("http")) return void(app().device.openUrl(address));
  if (!address.empty()) say(address);  // how accounts are made where there is no such page
}

void Klogin_f::mExit() { app().quit(); }
