#pragma once
#include "legacy/login/Klogin_f.h"

class Klogin_f_VN : public Klogin_f {
 public:
  static Scene* scene();

 protected:
  Scene* serverScene() override;
  Scene* startScene() override { return scene(); }
  void sayOutdated(const std::string& text) override;
};
