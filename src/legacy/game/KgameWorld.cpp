/*
 * Sets up the layer of the older game and makes it known to the rest of the program. init creates
 * the child layers from a table, publishes the object through g_GameWorld and setGameLayer, and
 * only then creates the parts and starts the updates. The destructor withdraws what init
 * published.
 */
#include "legacy/game/KgameWorld.h"

#include "legacy/draw/DirectDrawing.h"
#include "legacy/draw/SpriteFrames.h"
#include "net/CGameClient.h"
#include "world/shell/ClientValues.h"
#include "world/shell/CoreShell.h"
#include "world/shell/FrameClock.h"
#include "world/shell/Globals.h"

KgameWorld* g_GameWorld = nullptr;

namespace {

struct OwnLayer {
  Node* KgameWorld::*layer;
  int z, tag;
};
// Each entry names the member to fill, its drawing order and the tag. Negative z lies lowest, so
// the map is under everything else here.
constexpr OwnLayer kLayers[] = {
    {&KgameWorld::m_pMapLayer, -1, 2},       {&KgameWorld::m_pNpcOtherLayer, 0, 26},
    {&KgameWorld::m_pBigMapLayer, 1, 9},     {&KgameWorld::m_pObjectLayer, 2, 6},
    {&KgameWorld::m_pMissleLayer, 3, 3},     {&KgameWorld::m_pSpecialMissleLayer, 3, 49},
    {&KgameWorld::m_pNpcLayer, 3, 4},        {&KgameWorld::m_pBloodLayer, 3, 27},
    {&KgameWorld::m_pAboveHeadLayer, 4, 63}, {&KgameWorld::m_pRolePointLayer, 5, 8},
    {&KgameWorld::m_pChatBarLayer, 5, 11},
};

}  // namespace

Scene* KgameWorld::scene() {
  Scene* const scene = make<Scene>();
  scene->addChild(make<KgameWorld>());
  return scene;
}

bool KgameWorld::init() {
  if (!Layer::init()) return false;
  visibleSize = winsize = _pixeSize = size();
  origin = {};
  for (const OwnLayer& own : kLayers) {
    this->*own.layer = make<Node>();
    addChild(this->*own.layer, own.z, own.tag);
  }
  // Published before createParts, so that code run from there can already reach the layer.
  g_GameWorld = this;
  setGameLayer(this);
  IR_UpdateTime();
  createParts();
  startUpdates();
  return true;
}

KgameWorld::~KgameWorld() {
  m_bIsGameSevConnecting = 0;
  // If a newer layer has taken over, the globals belong to it, and an older one that dies later
  // must not clear them.
  if (g_GameWorld != this) return;
  g_GameWorld = nullptr;
  setGameLayer(nullptr);
}

void KgameWorld::createParts() {}
void KgameWorld::update(float) {}
void KgameWorld::draw(engine::Painter&, const engine::Transform&) {}
void KgameWorld::setDialogEnble(bool) {}
