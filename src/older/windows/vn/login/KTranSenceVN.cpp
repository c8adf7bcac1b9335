#include "older/windows/vn/login/KTranSenceVN.h"

#include "older/windows/game/EditionScenes.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/windows/vn/login/EditionScene.h"

Scene* editionGameScene() { return KgameWorldVN::scene(); }

Scene* KTranSenceVN::scene() { return KTranSence::scene<KTranSenceVN>(editionStartScene); }

void KTranSenceVN::loadSuccess() { app().scenes.replace(editionGameScene()); }
