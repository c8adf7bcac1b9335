#include "older/windows/login/KTranSence.h"

#include "older/windows/game/EditionScenes.h"
#include "older/windows/login/Klogin_f.h"
#include "older/windows/login/OlderLogin.h"
#include "older/world/shell/ClientValues.h"

namespace {

constexpr char kPicture[] = "transence.png";
constexpr int kTotal = 3;
constexpr float kShown = 1, kStep = 0.1f;  // seconds

}  // namespace

Scene* KTranSence::scene() {
  Scene* const scene = make<Scene>();
  scene->addChild(make<KTranSence>());
  return scene;
}

bool KTranSence::init() {
  if (!Layer::init()) return false;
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

void KTranSence::update(float) {
  if (!nisgetinfo) return app().quit();  // the game server has refused the login
  olderLogin::feedWorld();
  if (m_loaded < kTotal) return;
  m_loaded = 0;
  stopUpdates();
  Klogin_f::stopMusic();
  loadSuccess();
}

void KTranSence::loadSuccess() { app().scenes.replace(editionGameScene()); }
