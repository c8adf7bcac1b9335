/*
 * Builds the layer that holds the whole game and drives it frame by frame. init() creates the
 * child layers, then the parts that work on them (loop, HUD, attack keys, touches, plates, chat),
 * and last the timers. After that update() handles messages, connection, HUD and ticks in a fixed
 * order, while draw() paints the scene and the map. Other code reaches the world through
 * g_GameWorld, and the flags nisgetinfo and m_bIsPlayerInGame decide how much of a frame runs.
 */
#include "older/windows/game/KgameWorld.h"

#include "core/files/KFile.h"
#include "net/AppState.h"
#include "net/CGameClient.h"
#include "older/windows/chat/ChatBar.h"
#include "older/windows/draw/BatchLable.h"
#include "older/windows/draw/DirectDrawing.h"
#include "older/windows/draw/Plates.h"
#include "older/windows/draw/RegionPictures.h"
#include "older/windows/draw/SpriteFrames.h"
#include "older/windows/game/AttackKeys.h"
#include "older/windows/game/GameLoop.h"
#include "older/windows/game/Hud.h"
#include "older/windows/game/PlainHud.h"
#include "older/windows/game/WorldTouches.h"
#include "older/windows/hud/Rocker.h"
#include "older/windows/items/KuiItemImmediaBox.h"
#include "older/windows/tasks/Kuitasktrace.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/TradeRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/DisplayOptions.h"
#include "older/world/shell/FrameClock.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"

// Owns nothing: init() sets it, and the destructor clears it if it still points to that world.
KgameWorld* g_GameWorld = nullptr;

namespace {

// A row names the member that receives the layer, so init() can create and store them all in one
// loop.
struct OwnLayer {
  Node* KgameWorld::* layer;
  int z, tag;
};
constexpr OwnLayer kLayers[] = {
    {&KgameWorld::m_pMapLayer, -1, 2},       {&KgameWorld::m_pNpcOtherLayer, 0, 26},
    {&KgameWorld::m_pBigMapLayer, 1, 9},     {&KgameWorld::m_pObjectLayer, 2, 6},
    {&KgameWorld::m_pMissleLayer, 3, 3},     {&KgameWorld::m_pSpecialMissleLayer, 3, 49},
    {&KgameWorld::m_pNpcLayer, 3, 4},        {&KgameWorld::m_pBloodLayer, 3, 27},
    {&KgameWorld::m_pAboveHeadLayer, 4, 63}, {&KgameWorld::m_pRolePointLayer, 5, 8},
    {&KgameWorld::m_pChatBarLayer, 5, 11},
};
// open() first removes the child with the slot's tag. A slot with tag 9, for example, would delete
// the big map's layer and leave m_pBigMapLayer pointing at nothing.
static_assert(std::ranges::none_of(kLayers,
                                   [](const OwnLayer& layer) {
                                     return std::ranges::count(slot::kAll, layer.tag, &DialogSlot::tag) > 0;
                                   }),
              "a dialog would replace a layer");

constexpr float kCancelSeconds = 3;  // until a trade without its window is canceled again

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
  // These have to exist before createParts(), which dereferences two of them for the plates.
  for (const OwnLayer& own : kLayers) {
    this->*own.layer = make<Node>();
    addChild(this->*own.layer, own.z, own.tag);
  }
  m_regionPictures = std::make_shared<RegionPictures>();
  g_GameWorld = this;
  setGameLayer(this);
  IR_UpdateTime();
  if (Kuitasktrace* const tracker = Kuitasktrace::create()) {
    tracker->setCurVisible(false);  // until a task is followed
    open(slot::kTaskTracker, tracker);
  }
  options->read();  // they may have been reset
  app().screen.setFrameRate(options->_LimitFPS);
  createParts();
  if (g_pCoreShell) scaleKgameWorld(1);  // tells it the screen's size
  tasks().every(1, "textures", [this](float) {
    m_regionPictures->dropUnused();
    spriteFrames->dropUnused();
    app().pictures.dropUnused();
  });
  tasks().every(1, "saves", [](float) {
    if (takeSaveFailure()) tellPlayer("Không lưu được thiết lập, có thể ổ đĩa đã đầy.");
  });
  // The timer keeps its own beat, so a trade ends at the first check that finds its window
  // missing. If the window goes one second after a check, that is two seconds later.
  tasks().every(kCancelSeconds, "trade", [this](float) {
    if (Player[1].CheckTrading() && !isOpen(slot::kTrade)) ask(request::CancelTrade{});
  });
  startUpdates();
  return true;
}

KgameWorld::~KgameWorld() {
  m_bIsGameSevConnecting = 0;
  // If another world has put itself into g_GameWorld by now, the place and the game layer are its
  // own and must be left alone.
  if (g_GameWorld != this) return;
  g_GameWorld = nullptr;
  // Its loader uses the app's files, and the app may be ending.
  if (g_ScenePlace.exists()) g_ScenePlace->ClosePlace();
  setGameLayer(nullptr);
}

void KgameWorld::update(float seconds) {
  IR_UpdateTime();
  // GameLoop clears this flag when the connection closes while the character is leaving. Nothing
  // else of the frame runs then.
  if (!nisgetinfo) return _quitGame(false);
  // Messages come before the watch, so that one which arrived in this frame counts before the
  // server is called silent. They can also change m_bIsPlayerInGame, which is therefore tested
  // afterwards. The ticks come last and work on what has just been received.
  m_loop->receive();
  m_loop->watch(seconds);
  if (m_bIsPlayerInGame) {
    m_hud->refresh(seconds);
    m_attackKeys->refresh();
  }
  m_loop->tick();
}

void KgameWorld::draw(engine::Painter& painter, const engine::Transform& toScreen) {
  if (bInBackground) return;
  if (g_batch_lable.exists()) BatchLable::GetInstance()->ClearAllSubLable();
  // Has to be a named local that lives to the end of the function: the two paint calls below are
  // not given the painter themselves.
  const DirectDrawing drawing(painter, toScreen);
  g_ScenePlace->Paint();
  g_ScenePlace->PaintMap(m_hud->mapCorner(), 0);
}

bool KgameWorld::isSteering() { return m_hud->m_pRocker && m_hud->m_pRocker->isTouched(); }

bool KgameWorld::isPlayerHere() { return m_touches->isPlayerHere(); }

// Stores nothing: true resets GameLoop's count of stale reports, false adds one, and the 181st in
// a row makes it reconnect.
void KgameWorld::setIsPaint(bool paint) { m_loop->noteReport(paint); }

// Only the children go. The layers themselves must stay, since the plates were built on two of
// them.
void KgameWorld::FreeAllSprite() {
  for (Node* layer : {m_pMapLayer, m_pObjectLayer, m_pNpcOtherLayer, m_pBloodLayer})
    if (layer) layer->removeChildren();
}

// The size reported does not depend on the factor: a world of 1000 by 600 is reported as that at
// any scale.
void KgameWorld::scaleKgameWorld(float factor) {
  __scaleFactor = factor;
  setScale(factor);
  if (g_pCoreShell)
    g_pCoreShell->SetRepresentAreaSize(static_cast<int>(visibleSize.width),
                                       static_cast<int>(visibleSize.height));
}

// The order matters: the attack keys take the HUD after it is built, so build() can't use them,
// the touches or the chat bar yet. The quick items open last, because opening a dialog updates the
// menus and the chat.
void KgameWorld::createParts() {
  m_loop = std::make_shared<GameLoop>(*this);
  m_hud = std::make_shared<PlainHud>(*this);
  m_hud->build();
  m_attackKeys = std::make_shared<AttackKeys>(*m_hud);
  m_touches = std::make_shared<WorldTouches>(*this);
  m_plates = std::make_shared<Plates>(*m_pNpcOtherLayer, *m_pBloodLayer);
  m_chatBar = std::make_shared<ChatBar>(*this);
  m_chatBar->build();
  open(slot::kQuickItems, KuiItemImmediaBox::create());
}
