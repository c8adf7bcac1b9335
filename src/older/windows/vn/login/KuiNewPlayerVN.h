#pragma once
#include "older/windows/login/KuiNewPlayer.h"
#include "older/windows/login/KuiSelNativePlace.h"
#include "older/windows/vn/login/EditionScene.h"

class KuiSelNativePlaceVN : public EditionScene<KuiSelNativePlace> {
 public:
  static Scene* scene();

 protected:
  const char* noneChosen() const override { return "NativeError"; }
  Scene* nextScene() override;
};

// Men are of metal only, women of water only; the other series have both.
class KuiNewPlayerVN : public EditionScene<KuiNewPlayer> {
 public:
  static Scene* scene();
  bool init();
  void mSellistCallBack(int series) override;

 protected:
  std::string checkedName() override;
  void onSuccess() override;
};
