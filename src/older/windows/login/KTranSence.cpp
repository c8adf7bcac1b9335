#include "older/windows/login/KTranSence.h"

#include "older/windows/game/EditionScenes.h"
#include "older/windows/login/LoginScene.h"

namespace {

constexpr int kTotal = 3;
constexpr float kShown = 1, kStep = 0.1f;  // seconds

}  // namespace

bool KTranSence::init() {
  if (!Layer::init()) return false;
  m_picture = add(make<LoadingPicture>(), {});
  run(act::sequence({act::delay(kShown), act::call([this] { startload(); })}));
  return true;
}

// The pictures of the game are loaded when they are first shown, so there is little to wait for.
void KTranSence::startload() {
  tasks().every(kStep, "load", [this](float) { loadingCallBack(); });
}

void KTranSence::loadingCallBack() {
  ++m_loaded;
  m_picture->setPercent(std::min(100, m_loaded * 100 / kTotal));
  if (m_loaded < kTotal) return;
  tasks().cancel("load");
  LoginScene::stopMusic();
  loadSuccess();
}

void KTranSence::loadSuccess() { app().scenes.replace(editionGameScene()); }
