#pragma once
#include "older/windows/login/LoginScene.h"

// The loading screen before the game. The world already gets the game server's messages.
class KTranSence : public Layer {
 public:
  static Scene* scene();
  bool init();
  void update(float) override;

  void startload();
  void loadingCallBack();
  virtual void loadSuccess();

 private:
  WeakPtr<Label> m_percent;
  WeakPtr<Gauge> m_bar;
  int m_loaded = 0;
};
