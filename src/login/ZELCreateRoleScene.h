#pragma once
#include <vector>

#include "engine/engine.h"
#include "login/LoginMessages.h"

// Chooses a character of the account.
class ZELCreateRoleScene : public Scene {
 public:
  using Characters = std::vector<MobileLogin::SelectUserInfo>;
  static ZELCreateRoleScene* createScene(const Characters& characters) {
    return make<ZELCreateRoleScene>(characters);
  }
  bool init(const Characters& characters) {
    m_characters = characters;
    return Scene::init();
  }

 private:
  Characters m_characters;
};
