#pragma once
#include "legacy/login/KuiSelPlayer_new.h"

class KuiSelPlayerVN : public KuiSelPlayer_new {
 public:
  static Scene* scene();
  void mainNewCallback() override;

 protected:
  const Look& look() const override;
  Scene* startScene() override;
  void onSuccess() override;
};
