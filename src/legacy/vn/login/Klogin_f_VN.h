/*
 * Adapts Klogin_f through EditionScene, overriding the server scene and how an outdated version is
 * reported.
 */
#pragma once
#include "legacy/login/Klogin_f.h"
#include "legacy/vn/login/EditionScene.h"

class Klogin_f_VN : public EditionScene<Klogin_f> {
 public:
  static Scene* scene();

 protected:
  Scene* serverScene() override;
  void sayOutdated(const std::string& text) override;
};
