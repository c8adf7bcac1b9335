#pragma once
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

// The main player's name; empty outside the game.
inline std::string ownName() {
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  return player ? player->m_name : "";
}
