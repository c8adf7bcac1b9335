/*
 * Builds the common ground of the login screens: a scaled backdrop, falling leaves, sprite keys,
 * message boxes and the way back to the start screen. init takes one of the Backdrop constants and
 * looks for the picture in an ini file first, then in the virtual skin(). The music handle lives
 * at file scope, so a tune started by one scene plays on in the next until stopMusic resets it.
 * Texts for the message box go through say, which keeps the newest so that sayAgain can show it
 * once more.
 */
#include "older/windows/login/LoginScene.h"

#include "core/Random.h"
#include "core/files/Paths.h"
#include "core/packs/Kgetinidata.h"
#include "core/settings/KIniFile.h"
#include "core/text/Strings.h"
#include "older/windows/login/Klogin_f.h"
#include "older/windows/login/KuiSelPlayer_new.h"
#include "older/windows/login/KuiWarnInfo.h"
#include "older/windows/login/OlderLogin.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/DisplayOptions.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr char kBackdrops[] = "\\ui\\ui3_800\\uinewlogin\\登陆过程背景窗口.ini";
constexpr char kLogo[] = "\\spr\\ui3\\logo_vn.png";
constexpr float kLeafSeconds = 0.1f;
constexpr int kBoxZ = 5, kBoxTag = 57;
constexpr int kTunes = 3, kNoTune = -1;
int tune = kNoTune;  // outlives the scene

// The picture that a section names; null: none, or it is missing.
Sprite* pictureOf(const KIniFile& file, const char* section) {
  char path[256] = "";
  int kind = 0;
  file.GetString(section, "Image", "", path, sizeof path);
  file.GetInteger(section, "ImgType", 0, &kind);
  // ImgType 0 takes frame 0 of a sprite file and 1 a plain picture; another number counts as no
  // picture. For the backdrop, init then falls back to the skin.
  if (!*path || kind < 0 || kind > 1) return nullptr;
  g_StrLower(path);
  if (kind == 0) {
    const std::string frame = sprFrame(path, 0);
    return frame.empty() ? nullptr : Sprite::create(frame);
  }
  Texture* const texture = _getinidata.getpicPath(path);
  return texture ? Sprite::create(texture) : nullptr;
}

void startMusic() {
  // If g_Random gives 1, the name ends in Music002.mp3. When the file doesn't exist, tune stays
  // kNoTune and the init of the next scene tries again.
  const std::string file = m_SDcardDirPath + textf("/Music/Music%03u.mp3", g_Random(kTunes) + 1);
  if (app().files.exists(file)) tune = app().audio.play(file, false, options->_musicVolume);
}

}  // namespace

bool LoginScene::init(const Backdrop& look) {
  if (!Layer::init()) return false;
  m_bIsPlayerInGame = 0;
  nisgetinfo = true;
  if (tune == kNoTune) startMusic();
  KIniFile file;
  file.Load(kBackdrops);
  Sprite* backdrop = pictureOf(file, look.section);
  if (!backdrop) backdrop = Sprite::create(skin().*look.picture);
  // Each axis has its own factor, so the picture fills a scene of another shape: 800 by 600 on
  // 1200 by 750 gives 1.5 and 1.25. The test keeps an empty picture from causing a division by
  // zero.
  if (const Size own = backdrop->size(); own.width > 0 && own.height > 0)
    backdrop->setScale(size().width / own.width, size().height / own.height);
  add(backdrop, middle(), -1);

  if (Sprite* const butterfly = pictureOf(file, "Login_Butterfly_2")) {
    butterfly->setAnchor({skin().butterflyAnchor, skin().butterflyAnchor});
    butterfly->setScale(0.8f);
    add(butterfly, {butterfly->size().width, size().height - butterfly->size().height}, 2);
  }
  if (Animation* const fall = sprAnimation(leaves(), kLeafSeconds)) {
    Sprite* const falling = Sprite::create(fall->frames().front());
    falling->play(fall);
    add(falling, middle() - Vec2{look.wide ? 0.f : 100.f, 0});  // behind the boxes, whose texts stay clear
  }
  listen({.began = [this](const Touch& touch) {
    touchedBeside(touch);
    return true;
  }});
  startUpdates();
  return true;
}

const char* LoginScene::leaves() const { return "\\Spr\\Ui3\\登入界面\\界面小动画\\叶子飘过.spr"; }

void LoginScene::addLogo() {
  Texture* const texture = _getinidata.getpicPath(kLogo);
  if (!texture) return;
  Sprite* const logo = Sprite::create(texture);
  const Size own = logo->size();
  logo->setScale(0.4f);
  logo->setOpacity(200);
  // The offsets come from the size read before scaling: 300 by 120 gives a position of width - 60
  // and 25.
  add(logo, {size().width - own.width / 6 - 10, own.height / 6 + 5}, 2);
}

// ---- Music

void LoginScene::stopMusic() { app().audio.stop(std::exchange(tune, kNoTune)); }

void LoginScene::updateMusicVolume() { app().audio.setVolume(tune, options->_musicVolume); }

// ---- Keys

Button* LoginScene::makeKey(const std::string& sprite, const std::string& name, std::function<void()> clicked,
                            int pressed) {
  // Without frame 0 there is no key at all; addMenu skips the null, so the row closes up instead
  // of showing a gap.
  const std::string normal = sprFrame(sprite, 0);
  if (normal.empty()) return nullptr;
  Button* const key = Button::create(normal, sprFrame(sprite, pressed), sprFrame(sprite, 1));
  key->setName(name);
  key->whenClicked(std::move(clicked));
  return key;
}

void LoginScene::addMenu(Node& to, const std::vector<Button*>& keys, Vec2 at, bool down, float gap) {
  std::vector<Node*> shown;
  for (Button* const key : keys)
    if (key) shown.push_back(key);
  engine::lineUp(shown, down, gap);
  for (Node* const key : shown) to.add(key, key->position() + at, 2);
}

// ---- Texts

void LoginScene::stopSaying() { removeChild(kBoxTag); }

void LoginScene::say(const std::string& text) {
  // Called from sayAgain, `text` refers to m_said itself, and the self-assignment leaves it
  // intact.
  m_said = text;
  stopSaying();
  const auto closed = [this](Node*) {
    if (m_cursorField) m_cursorField->beginEditing();
  };
  addChild(KuiWarnInfo::create(text, closed, KuiWarnInfo::ClosesOnTouch), kBoxZ, kBoxTag);
}

void LoginScene::sayKey(const char* key) { say(coreText(key)); }
void LoginScene::sayAgain() { say(m_said); }

// ---- Other scenes

void LoginScene::open(Scene* scene) { app().scenes.replace(scene); }

Scene* LoginScene::startScene() { return Klogin_f::scene(); }
Scene* LoginScene::characters() { return KuiSelPlayer_new::scene(); }

void LoginScene::toStart(const char* key) {
  // Only the digest is wiped; the account's name stays for the next login. The box is opened after
  // the scene change, through the device rather than say, because it must not belong to the scene
  // that is being replaced.
  olderLogin::ClearAccountPassword();
  olderLogin::closeAccountServer();
  olderLogin::closeGameServer();
  open(startScene());
  if (!*key) return;
  logLine(LogLevel::Info, "message", coreText(key));
  app().device.messageBox(coreText(key), coreText("G_TITLE_HELP"));
}
