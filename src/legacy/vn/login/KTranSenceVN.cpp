/*
 * Puts a KTranSenceVN into a new scene and, on loadSuccess, replaces the current scene with the
 * game world's.
 */
#include "legacy/vn/login/KTranSenceVN.h"

#include "legacy/game/EditionScenes.h"
#include "legacy/vn/game/KgameWorldVN.h"

Scene* editionGameScene() { return KgameWorldVN::scene(); }

Scene* KTranSenceVN::scene() {
  Scene* const scene = make<Scene>();
  scene->addChild(make<KTranSenceVN>());
  return scene;
}

void KTranSenceVN::loadSuccess() { app().scenes.replace(editionGameScene()); }
