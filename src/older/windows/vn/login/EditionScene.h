#pragma once
#include "older/windows/login/LoginScene.h"

Scene* editionStartScene();
Scene* editionCharacters();
extern const LoginSkin kEditionSkin;

// A scene of the plain login in the edition's look. It leads back to the edition's start screen.
template <class Plain>
class EditionScene : public Plain {
 protected:
  Scene* startScene() override { return editionStartScene(); }
  Scene* characters() override { return editionCharacters(); }
  const LoginSkin& skin() const override { return kEditionSkin; }
};
