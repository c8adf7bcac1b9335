/*
 * Gives the plain account login the edition's look, measures and next scene.
 */
#pragma once
#include "older/windows/login/Klogin.h"
#include "older/windows/vn/login/EditionScene.h"

class KloginVN : public EditionScene<Klogin> {
 public:
  static Scene* scene();
  void loadSuccess() override;

 protected:
  const Look& look() const override;
};
