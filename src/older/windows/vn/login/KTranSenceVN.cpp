/*
 * Makes the edition's loading scene, which gives way to the edition's game scene once loading has
 * succeeded.
 */
#include "older/windows/vn/login/KTranSenceVN.h"

#include "older/windows/game/EditionScenes.h"
#include "older/windows/vn/game/KgameWorldVN.h"

Scene* editionGameScene() { return KgameWorldVN::scene(); }

Scene* KTranSenceVN::scene() { return KTranSence::scene<KTranSenceVN>(); }

void KTranSenceVN::loadSuccess() { app().scenes.replace(editionGameScene()); }
