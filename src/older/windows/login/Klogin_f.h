#pragma once
#include "older/windows/login/LoginScene.h"

// The start screen of the older client. It starts the older world, and lets nobody in whose program is
// outdated.
class Klogin_f : public LoginScene {
 public:
  static Scene* scene();
  bool init();

  virtual void mianLoginCallback();   // start
  virtual void mianCancelCallback();  // options
  void closeOptionCallback();
  void accRegCallback();  // the web page where accounts are made
  void mExit();

 protected:
  virtual Scene* serverScene();
  virtual void sayOutdated(const std::string& text);
  void startWorld();

 private:
  WeakPtr<Node> m_keys;
};
