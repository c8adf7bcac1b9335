#pragma once
#include "older/windows/login/LoginScene.h"
#include "older/world/shell/GameLayer.h"

// The loading screen before the game. The world already gets the game server's messages.
class KTranSence : public Layer, public GameLayer {
 public:
  template <class T = KTranSence>
  static Scene* scene(Scene* (*startScene)()) {  // where a refused player returns to
    Scene* const scene = make<Scene>();
    T* const layer = make<T>();
    layer->m_startScene = startScene;
    scene->addChild(layer);
    return scene;
  }
  ~KTranSence() override;
  bool init();
  void update(float) override;

  void startload();
  void loadingCallBack();
  virtual void loadSuccess();

 private:
  void CoreDataChangedCallback(int code, const std::any& notice) override;
  void KickOutGame() override;
  void leave();

  Scene* (*m_startScene)() = nullptr;
  WeakPtr<Label> m_percent;
  WeakPtr<Gauge> m_bar;
  int m_loaded = 0;
  bool m_isRefused = false;
};

void sayEntryRefused();  // in a box that outlives the scene
