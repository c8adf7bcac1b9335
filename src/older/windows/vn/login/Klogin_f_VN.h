/*
 * Gives the plain start screen the edition's look, server list and message about an outdated
 * version.
 */
#pragma once
#include "older/windows/login/Klogin_f.h"
#include "older/windows/vn/login/EditionScene.h"

class Klogin_f_VN : public EditionScene<Klogin_f> {
 public:
  static Scene* scene();

 protected:
  Scene* serverScene() override;
  void sayOutdated(const std::string& text) override;
};
