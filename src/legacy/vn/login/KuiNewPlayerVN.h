#pragma once
#include "legacy/login/KuiNewPlayer.h"
#include "legacy/login/KuiSelNativePlace.h"
#include "legacy/vn/login/EditionScene.h"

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
