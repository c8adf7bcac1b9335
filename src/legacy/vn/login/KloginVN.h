/*
 * Adapts Klogin through EditionScene by overriding its look and its loadSuccess step.
 */
#pragma once
#include "legacy/login/Klogin.h"
#include "legacy/vn/login/EditionScene.h"

class KloginVN : public EditionScene<Klogin> {
 public:
  static Scene* scene();
  void loadSuccess() override;

 protected:
  const Look& look() const override;
};
