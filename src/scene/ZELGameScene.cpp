// Building the scene, its frame loop, and the way back to the login.
#include "scene/ZELGameScene.h"

#include <utility>

#include "core/Singleton.h"
#include "gui/KeptForNextEntry.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/ZELGuiMain.h"
#include "gui/hud/ZELGuiSysStatus.h"
#include "gui/hud/ZELGuiTarget.h"
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "gui/hud/maps/ZELGuiMiniMap.h"
#include "gui/items/ZELOneKeyEquip.h"
#include "gui/windows/quests/ZELGuiTaskList.h"
#include "gui/windows/social/SocialParts.h"
#include "gui/windows/trade/ZELGuiTrade.h"
#include "model/EventNames.h"
#include "model/ModelHooks.h"
#include "model/PlayerOptions.h"
#include "model/character/ZELAccelKeyManager.h"
#include "model/countries/CCountry.h"
#include "model/mounts/CCartoonPet.h"
#include "model/rankings/ZELRanksMgr.h"
#include "model/safety/ZELSafetyUser.h"
#include "net/Awaited.h"
#include "net/CGameClient.h"
#include "protocol/Login.h"
#include "protocol/Send.h"
#include "render/effects/EffectHost.h"
#include "render/map/ZELMapLayer.h"
#include "render/particles/CWeatherMgr.h"
#include "render/particles/ZELParticleSysManager.h"
#include "render/sound/ZELSoundManager.h"
#include "res/sprites/ZELPakManager.h"
#include "res/tables/ZELTableManager.h"
#include "scene/FrameRate.h"
#include "scene/ResourceWarmUp.h"
#include "scene/SceneSounds.h"
#include "scene/connection/ConnectionWatch.h"
#include "scene/connection/SocketHook.h"
#include "scene/connection/ZELAutoReconnect.h"
#include "scene/connection/ZELNetPing.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/paths/RoutePlanner.h"

namespace {

constexpr int kEntityLayerZ = 10;  // in the world layer
constexpr int kTaskListZ = 2, kTargetFrameZ = 21, kStatusBarZ = 22, kTableErrorZ = 9999;
constexpr int kAfterEntities = 1;            // the order of updates
constexpr float kCharacterWaitSeconds = 60;  // a busy server takes its time
constexpr float kRefusalWaitSeconds = 5;     // the server may let the character in after all
constexpr float kLoginFadeSeconds = 0.5f;

// Set in init and cleared by the destructor of the same scene. The static getters and the model
// hooks go through it, so they must cope with null.
ZELGameScene* current = nullptr;
std::function<Scene*()> createLoginScene;

struct TableFile {
  bool (ZELTableManager::*load)(const std::string& path);
  const char* name;
  const char* errorPrefix;  // null: a failure is only logged
  // Tried only when the first name fails, for file systems that tell upper from lower case.
  const char* otherSpelling = nullptr;
};
constexpr TableFile kTables[] = {
    {&ZELTableManager::loadObjectBase, "objectbase.tbl", "ObjectBase: "},
    {&ZELTableManager::loadHairColor, "HairColour.tbl", nullptr},
    {&ZELTableManager::loadHeadList, "HeadListBase.tbl", nullptr},
    {&ZELTableManager::loadHairStyle, "hairstyle.tbl", "HairStyle: "},
    {&ZELTableManager::loadNpcBase, "npcbase.tbl", "NpcBase: "},
    {&ZELTableManager::loadSkillBase, "skillbase.tbl", "SkillBase: "},
    {&ZELTableManager::loadSkillLevelBase, "skilllevelbase.tbl", "SkillLevelBase: "},
    {&ZELTableManager::loadKnight, "knight.tbl", "Knight: ", "Knight.tbl"},
};

// Automatic play goes on only after an automatic reconnect. What the windows keep and the country's wars also
// wait for a player who logs in again by himself.
void forgetFormerCharacter(const std::string& name) {
  const ZELAutoReconnect& reconnect = *ZELAutoReconnect::getInstance();
  auto& kept = singleton<KeptForNextEntry>();
  const std::string owner = reconnect.fullNameOf(name);
  // The owner is the full name that the reconnect makes of the character's name, so the comparison
  // covers more than the bare name.
  const bool isAnother = kept.owner != owner;
  if (isAnother) {
    ZELOneKeyEquip::getInstance()->forgetCharacter();
    CCountry::Singleton->Reset();
    *ZELGuiAutoAttack::getInstance() = {};
    *GetRanksMgr() = {};
    ZELSoundManager::getInstance()->loadMapMusicInfo("");
    // Assigning a fresh value puts all other kept fields back to their defaults. It also records
    // the owner, so the next entry of the same character skips this block.
    kept = {.owner = owner};
  }
  // Another character goes on to the resets below even during an automatic reconnect. Only the
  // same character, brought back automatically, keeps his automatic play, postponed experience and
  // followed players.
  if (!isAnother && reconnect.m_active) return;
  ZELGuiAutoAttack::getInstance()->forgetCharacter();
  kept.hasPostponedExperience = false;
  kept.followed.clear();
  kept.huntsPlayers = false;
}

// The time that building figures may take in one frame.
void beginBuildBudget(bool loading) {
  ZELPakManager& sprites = *ZELPakManager::getInstance();
  const uint32_t budgetMs = ZELMapLayer::s_smoothMode ? 2 : 4;
  // The budget is 0 while the loading overlay is open, otherwise 2 ms in smooth mode and 4 ms
  // without it. The counters below start again at zero, so that time spent in one frame is not
  // charged to the next.
  sprites.charBuildBudgetMs = loading ? 0 : budgetMs;
  sprites.charBuildMicros = 0;
  sprites.charBuildCount = 0;
}

// While this holds, update counts the frame as user activity, so a long walk or fight without a
// touch does not lower the frame rate.
bool isBusy(const ZELMainPlayer& player) {
  return player.m_walking || isAttackAnimation(player.m_action) ||
         player.m_action == ZELEntityAction::RidingStrike || player.m_action == ZELEntityAction::RidingSpell;
}

}  // namespace

ZELGameScene* ZELGameScene::create(const std::string& characterName) {
  return make<ZELGameScene>(characterName);
}

ZELGameScene* ZELGameScene::getInstance() { return current; }

ZELMainPlayer* ZELGameScene::getMainPlayer() { return current ? current->m_mainPlayer : nullptr; }

void ZELGameScene::setLoginSceneFactory(std::function<Scene*()> factory) {
  createLoginScene = std::move(factory);
}

ZELGameScene::ZELGameScene()
    : m_connectionWatch(std::make_unique<ConnectionWatch>()),
      m_routes(std::make_unique<RoutePlanner>()),
      m_warmUp(std::make_unique<ResourceWarmUp>()),
      m_sounds(std::make_unique<SceneSounds>()) {}

ZELGameScene::~ZELGameScene() {
  // Scenes can overlap while one replaces another. A scene that is no longer the current one, or
  // whose init failed early, must not tear down the shared state that its successor uses.
  if (current != this) return;
  current = nullptr;
  removeSocketHook();
  stopMessageClock();
  m_sounds->stopAll();
  // Several of these functions capture the scene itself and would otherwise point to a destroyed
  // object.
  EffectHost::get() = {};
  ZELGameGuiManager::destroyInstance();
  ZELDestroyWeatherMgr();
  ZELParticleSysManager::destroyInstance();
  GetCartoonPetList()->Release();
  ZELSafetyUser::getInstance()->Reset();
}

bool ZELGameScene::init(const std::string& characterName) {
  if (!Scene::init()) return false;
  // Nothing of an earlier login may show.
  ZELGameGuiManager::destroyInstance();
  forgetFormerCharacter(characterName);
  ZELGuiTrade::abandon();
  ZELAccelKeyManager::getInstance()->Reset();
  GetCartoonPetList()->Release();
  g_myUnionName.clear();
  g_mySeptName.clear();
  setMessageClockBase(0);
  resetSocketHook();
  ZELPakManager::getInstance()->trimAnimationCache(0);  // the login's large animations go with the first map

  // Must come before the socket hook, the world and the windows are set up, because getInstance
  // and getMainPlayer give null until then.
  current = this;
  m_characterName = characterName;
  installSocketHook();
  ZELSoundManager::getInstance()->init();
  playerOptions().load();
  ZELSoundManager::getInstance()->refreshVolume();
  connectLowerLayers();
  loadTables();
  createWorld();
  createHud();

  whenEvent(events::kRefreshCountryNames, [this] { refreshAllNameLabels(); });
  // Skips an automatic play whose settings are not loaded yet.
  whenEvent(events::kSkillUpdated, [] {
    if (ZELGuiAutoAttack& autoPlay = *ZELGuiAutoAttack::getInstance(); autoPlay.isLoaded())
      autoPlay.SetConfig_Skill();
  });
  listen({.began = [this](const Touch& touch) { return onTouchBegan(touch); },
          .moved = [this](const Touch&) { noteUserActivity(); },
          .ended = [this](const Touch& touch) { onTouchEnded(touch); },
          .swallow = false});

  m_displayRefreshRate = app().device.ask<float>("getDeviceRefreshRate").value_or(0);
  m_lastActivityMs = app().clock.steadyMs();
  // Both rates start equal, so noteUserActivity has nothing to restore until idling has lowered
  // the current one.
  m_currentFps = m_targetFps = targetFrameRate(_LimitFPS, m_displayRefreshRate);
  app().screen.setFrameRate(m_currentFps);
  startUpdates(kAfterEntities);
  showLoadingScreen();
  return true;
}

// Gives the models and the effects their ways to the scene. The destructor takes the effects' away.
void ZELGameScene::connectLowerLayers() {
  // The destructor leaves the model hooks in place, so they look up the current scene at each call
  // instead of capturing this one.
  modelHooks().countryOfMap = [] { return current ? current->m_mapCountryNames : std::string(); };
  modelHooks().countryWarChanged = [] {
    constexpr float kClosingTuneSeconds = 20;
    constexpr char kTask[] = "musicAfterWar";
    if (!current) return;
    current->UpdateCountryWarFlag();
    // Each change of the war cancels the pending task. If a war ends and another begins 10 seconds
    // later, the first end no longer resets the music in the middle of the second war.
    current->tasks().cancel(kTask);
    if (!CCountry::Singleton->IsCountryWarState())
      current->tasks().after(kClosingTuneSeconds, kTask, [] { current->m_sounds->forgetMusicZone(); });
  };

  EffectHost& host = EffectHost::get();
  host.findEntity = [this](int tempId) -> Node* { return FindCharacterByID(static_cast<uint32_t>(tempId)); };
  host.findCharacter = host.findEntity;
  // Hands out copies of ids and positions, so the effects hold no pointers into the registry.
  host.allEntities = [this] {
    std::vector<EffectHost::EntityPlace> places;
    places.reserve(m_entities.size());
    for (const auto& [key, entity] : m_entities)
      places.push_back({static_cast<int>(entity->m_tempId), entity->position()});
    return places;
  };
  host.isEntity = [](const Node& node) { return dynamic_cast<const ZELEntity*>(&node) != nullptr; };
  host.isRiding = [](const Node& node) {
    const auto* const entity = dynamic_cast<const ZELEntity*>(&node);
    return entity && entity->m_riding;
  };
  host.shakeCamera = [this] { ShakeCamera(); };
  host.playMagicSound = [](const std::string& name, Vec2 at) {
    ZELSoundManager::getInstance()->playMagicSound(name, at);
  };
}

void ZELGameScene::loadTables() {
  ZELTableManager& tables = *ZELTableManager::getInstance();
  std::string errors;
  for (const TableFile& file : kTables) {
    const auto load = [&](const char* name) {
      // A missing second spelling counts as a failure without calling the loader, so the error
      // text of the first attempt is still there to be reported.
      return name && (tables.*file.load)(std::string("datas/tables/") + name);
    };
    if (load(file.name) || load(file.otherSpelling)) continue;
    logLine(LogLevel::Error, "tables", std::string(file.name) + ": " + tables.m_strLastError);
    // Tables without a prefix, those of hair colors and heads, reach only the log. The others are
    // gathered into one label, and the scene starts regardless.
    if (file.errorPrefix) errors += file.errorPrefix + tables.m_strLastError + "\n";
  }
  if (errors.empty()) return;
  add(Label::create(errors, {.size = 16, .color = kRed, .font = "Arial"}),
      {size().width / 2, size().height / 2}, kTableErrorZ);
}

void ZELGameScene::createWorld() {
  // The map and the entities share this parent, so the camera moves and scales both by changing
  // one node. It has to exist before the camera scale is set.
  m_worldLayer = add(make<Node>(), {});
  m_mapLayer = m_worldLayer->add(ZELMapLayer::create(), {});
  m_entityLayer = m_worldLayer->add(make<Layer>(), {}, kEntityLayerZ);
  setCameraScale(option::cameraScale());
  // The figure exists from here on, before the server has sent its data. That is why
  // giveUpWithoutCharacter asks m_mainDataReceived and not m_mainPlayer.
  ensureMainPlayer();
}

void ZELGameScene::createHud() {
  m_guiManager = ZELGameGuiManager::getInstance();
  m_hud = m_guiManager->AddMain();
  addChild(m_hud, zorder::kHud);
  m_guiManager->AddTeam();
  m_guiManager->AddBike();
  m_miniMap = m_guiManager->AddMiniMap();
  addChild(m_miniMap, zorder::kMiniMap);
  addChild(ZELGuiSysStatus::create(), kStatusBarZ);
  m_targetFrame = ZELGuiTarget::create();
  addChild(m_targetFrame, kTargetFrameZ);
  m_taskList = ZELGuiTaskList::create();
  addChild(m_taskList, kTaskListZ);
}

// ---- The frame

void ZELGameScene::update(float dt) {
  // After returnToLoginScene the scene still lives until the deferred change and its fade are
  // over. Its frames must do nothing more with the closed connection or the destroyed windows.
  if (m_leaving) return;
  beginBuildBudget(m_loadingOpen);
  ZELNetPing::getInstance()->update(dt);
  if (m_mainPlayer && isBusy(*m_mainPlayer)) noteUserActivity();
  updateFrameRate();
  trimAnimationCache(dt);

  updateCrowdLimit(dt);
  m_warmUp->warmEffectPacks(*m_mapLayer);
  updateLoadingScreen(dt);
  updateMoveGoal();
  updateFollow();
  updateGotoCallNpc();
  repathIfNextNodeBlocked();
  updateSceneSound(dt);
  sendNameRequest(dt);
  if (giveUpWithoutCharacter(dt)) return;

  // Messages are handled before the entities are updated, so what they change takes part in this
  // same frame.
  pumpMessages();
  updateNetworkStatus();
  // Asked again, because the scene may have begun to leave during the two calls above.
  if (m_leaving) return;
  updateReliveDialog();

  // Entities come first, so that culling, draw order and camera work with the positions of this
  // frame.
  updateEntities(dt);
  updateCullingAndDrawOrder();
  updateCameraAndHud();
  updateJoystick();
}

void ZELGameScene::noteUserActivity() {
  m_lastActivityMs = app().clock.steadyMs();
  // Raises the rate at once instead of in the next frame. At full rate this costs only a
  // comparison, so it may be called often.
  if (m_currentFps < m_targetFps) updateFrameRate();
}

void ZELGameScene::updateFrameRate() {
  m_targetFps = targetFrameRate(_LimitFPS, m_displayRefreshRate);
  const float rate = frameRateAfterIdling(m_targetFps, app().clock.steadyMs() - m_lastActivityMs);
  // Stores the new rate and compares it with the old one, so the screen is told only of a change.
  // The target is worked out anew each frame, which lets a changed limit take effect while
  // playing.
  if (std::exchange(m_currentFps, rate) != rate) app().screen.setFrameRate(rate);
}

void ZELGameScene::trimAnimationCache(float dt) {
  // Smooth mode trims twice as often, every 30 seconds instead of 60, which leaves less to drop at
  // one time.
  const float intervalSeconds = ZELMapLayer::s_smoothMode ? 30 : 60;
  const uint64_t framesToKeep = ZELPakManager::s_lowMemoryMode ? 1000 : 1500;
  m_cacheTrimElapsed += dt;
  if (m_cacheTrimElapsed < intervalSeconds) return;
  m_cacheTrimElapsed = 0;
  ZELPakManager& sprites = *ZELPakManager::getInstance();
  const uint64_t framesBefore = sprites.animFramesTotal;
  sprites.trimAnimationCache(framesToKeep);
  // Pictures can only have lost their last user if frames were dropped, so the sweep is skipped
  // when the total has not gone down.
  if (sprites.animFramesTotal < framesBefore) app().pictures.dropUnused();
}

bool ZELGameScene::giveUpWithoutCharacter(float dt) {
  if (m_mainDataReceived) return false;
  m_noMainPlayerElapsed += dt;
  // A refusal code of 0 or more takes this branch once 5 seconds have passed. Both outcomes return
  // from here, so the 60 second limit below does not apply while the refusal stands.
  if (ZELAutoReconnect::getInstance()->m_entryRefusal >= 0 && m_noMainPlayerElapsed >= kRefusalWaitSeconds) {
    if (!isMessageBoxOpen()) handleConnectionLoss();  // the server may leave the connection open
    // True only if handling the loss has already started the way back; otherwise the frame goes
    // on, for instance behind an open message box.
    return m_leaving;
  }
  if (m_noMainPlayerElapsed < kCharacterWaitSeconds) return false;
  // If a reconnect can start, the player goes back without a message, since the login scene will
  // lead him in again.
  const bool triesAgain = ZELAutoReconnect::getInstance()->canStart();
  if (!triesAgain)
    app().device.messageBox(
        "Không nhận được dữ liệu nhân vật từ máy chủ.\nMáy chủ cảnh (ScenesServer) không phản hồi - vui lòng "
        "đăng nhập lại.",
        "Thông báo");
  returnToLoginScene(triesAgain);
  return true;
}

void ZELGameScene::returnToLoginScene(bool automatic) {
  // Several paths can ask for the return, even within one frame. Only the first call gets through,
  // so the logout is sent and the scene replaced once.
  if (std::exchange(m_leaving, true)) return;
  if (isMapShown() && m_taskList) m_taskList->keepForNextEntry();
  social::keepBegunNotice();
  noteUserActivity();  // the login gets the full frame rate
  // The request has to go out before StopConnections ends the connection that carries it.
  if (isConnected()) send(LogoutRequest{});
  removeSocketHook();
  CGameClient& client = *GetGameClient();
  client.StopConnections();
  client.setBufferEmpty();
  client.m_bConnected = false;
  Awaited::reached(app().clock.steadyMs());
  // Deferred, because the caller may be a window or the scene's own update, which must not be
  // destroyed while it runs. The function captures only the flag and checks the current scene,
  // which may have gone by then.
  app().later([automatic] {
    if (current) current->m_guiManager = nullptr;
    ZELGameGuiManager::destroyInstance();
    if (automatic) ZELAutoReconnect::getInstance()->start();
    ZELNetPing::getInstance()->reset();
    // Without a factory an empty scene takes over.
    app().scenes.replace(createLoginScene ? createLoginScene() : make<Scene>(), kLoginFadeSeconds);
  });
}
