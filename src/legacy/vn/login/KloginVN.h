#pragma once
#include "legacy/login/Klogin.h"

class KloginVN : public Klogin {
 public:
  static Scene* scene();
  void loadSuccess() override;

 protected:
  const Look& look() const override;
  Scene* startScene() override;
};
