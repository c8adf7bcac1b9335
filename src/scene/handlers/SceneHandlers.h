#pragma once
// What the handlers that are parts of the game scene share.
#include "protocol/Handlers.h"
#include "protocol/MapScreen.h"
#include "scene/ZELGameScene.h"

struct t_MainUserData;

using SceneHandler = HandlerOf<ZELGameScene>;

// The function takes (scene, record) or (scene, record, message).
template <class Record, class Function>
SceneHandler onScene(Function function, MessageId id = Record::kId) {
  return on<Record, ZELGameScene>(function, id);
}

ZELGameScene::Kind kindOf(MapEntityType);

// Registers the player's character and gives its numbers to it and to the HUD's gauges.
void applyOwnData(ZELGameScene&, const t_MainUserData&);

void applyHpMp(ZELGameScene&, const EntityHpMp&, bool withOthersMp);
