#include "legacy/game/KgameWorld.h"

#include "net/CSocketClient.h"

KgameWorld* g_GameWorld = nullptr;

bool KgameWorld::init() {
  if (!Layer::init()) return false;
  g_GameWorld = this;
  setGameLayer(this);
  return true;
}

KgameWorld::~KgameWorld() {
  m_bIsGameSevConnecting = 0;
  if (g_GameWorld != this) return;
  g_GameWorld = nullptr;
  setGameLayer(nullptr);
}
