#pragma once
#include "legacy/login/KuiNewPlayer.h"
#include "legacy/login/KuiSelNativePlace.h"

class KuiSelNativePlaceVN : public KuiSelNativePlace {
 public:
  static Scene* scene();

 protected:
  const char* noneChosen() const override { return "NativeError"; }
  Scene* startScene() override;
  Scene* nextScene() override;
};

// Men are of metal only, women of water only; the other series have both.
class KuiNewPlayerVN : public KuiNewPlayer {
 public:
  static Scene* scene();
  bool init();
  void mSellistCallBack(int series) override;

 protected:
  std::string checkedName() override;
  Scene* startScene() override;
  void onSuccess() override;
};
