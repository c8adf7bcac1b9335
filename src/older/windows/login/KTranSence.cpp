#include "older/windows/login/KTranSence.h"

#include "older/windows/game/EditionScenes.h"
#include "older/windows/login/LoginScene.h"
#include "older/windows/login/OlderLogin.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Notices.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr char kPicture[] = "transence.png";
constexpr int kTotal = 3;
constexpr float kShown = 1, kStep = 0.1f;  // seconds

}  // namespace

void sayEntryRefused() {  // the server wants another program than this one
  app().device.messageBox(coreText("G_TEXT_WRONG_VERSION"), coreText("G_TITLE_HELP"));
}

KTranSence::~KTranSence() {
  if (&gameLayer() == this) setGameLayer(nullptr);
}

bool KTranSence::init() {
  if (!Layer::init()) return false;
  setGameLayer(this);
  const Vec2 middle{size().width / 2, size().height / 2};
  Sprite* const ground = Sprite::create(kPicture);
  if (ground->size().width > 0) ground->setScale(size().width / ground->size().width);
  add(ground, middle);
  const Vec2 at{middle.x, size().height / 4 - 50};
  Sprite* const strip = Sprite::create("loadingStart.png");
  const float stretch = strip->size().width > 0 ? size().width / strip->size().width : 1;
  strip->setScale(stretch, 2);
  add(strip, at, 1);
  const float below = at.y - strip->size().height - 12;  // the strip is drawn twice as high
  const TextStyle letters{.size = 15, .outline = 1, .font = _language_FontPath};
  add(Label::create("loading...", letters), {middle.x, below}, 1);
  m_percent = add(Label::create("%0", letters), {middle.x + 60, below}, 1);
  m_bar = Gauge::create(Sprite::create("loadingEnd.png"));
  m_bar->setAnchor({0.5f, 0.5f});
  m_bar->setScale(stretch, 2);
  m_bar->setPercent(1);
  add(m_bar.get(), at, 2);
  run(act::sequence({act::delay(kShown), act::call([this] { startload(); })}));
  startUpdates();
  return true;
}

// The pictures of the game are loaded when they are first shown, so there is little to wait for.
void KTranSence::startload() {
  tasks().every(kStep, "load", [this](float) { loadingCallBack(); });
}

void KTranSence::loadingCallBack() {
  ++m_loaded;
  const int percent = std::min(100, m_loaded * 100 / kTotal);
  m_percent->setText(textf("%%%d", percent));
  m_bar->setPercent(static_cast<float>(percent));
}

// The server may turn the player away before there is a game to return from.
void KTranSence::CoreDataChangedCallback(int code, const std::any&) {
  if (code != notice::EntryRefused::kCode) return;
  m_isRefused = true;
  sayEntryRefused();
}
void KTranSence::KickOutGame() {
  m_isRefused = true;
  app().device.messageBox(coreText("G_TEXT_KICK_OUT"), coreText("G_TITLE_HELP"));
}

void KTranSence::leave() {
  stopUpdates();
  olderLogin::ClearAccountPassword();
  olderLogin::closeAccountServer();
  olderLogin::closeGameServer();
  g_ReleaseCore();
  app().scenes.replace(m_startScene());
}

void KTranSence::update(float) {
  olderLogin::feedWorld();
  if (m_isRefused) return leave();
  if (m_loaded < kTotal) return;
  m_loaded = 0;
  stopUpdates();
  LoginScene::stopMusic();
  loadSuccess();
}

void KTranSence::loadSuccess() { app().scenes.replace(editionGameScene()); }
