#pragma once
#include "older/windows/login/LoadingPicture.h"

// The loading screen before the game. What the game server says meanwhile waits for the game.
class KTranSence : public Layer {
 public:
  template <class T = KTranSence>
  static Scene* scene() {
    Scene* const scene = make<Scene>();
    scene->addChild(make<T>());
    return scene;
  }
  bool init();

  void startload();
  void loadingCallBack();
  virtual void loadSuccess();

 private:
  LoadingPicture* m_picture = nullptr;
  int m_loaded = 0;
};
