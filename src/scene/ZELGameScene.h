#pragma once
// The scene of the running game. See README.md for which file holds what. Main thread.
#include <array>
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/engine.h"

class ConnectionWatch;
class Message;
class ResourceWarmUp;
class RoutePlanner;
class SceneSounds;
class ZELEntity;
class ZELGameGuiManager;
class ZELGuiMain;
class ZELGuiMessageBox;
class ZELGuiMiniMap;
class ZELGuiTarget;
class ZELGuiTaskList;
class ZELLoadingLayer;
class ZELMainPlayer;
class ZELMapLayer;
class ZELNpc;
struct GridPoint;
struct MapBuildingData;
struct t_MainUserData;
struct t_MapNpcDataPos;
struct t_MapObjectData;
struct t_MapUserData;

enum class AutoTargetMode : int {
  Current = 0,  // as an argument: the scene's `m_autoTargetMode`; there: none
  Monsters = 1,
  Players = 2,
  MonstersOnly = 3,  // without the things that are gathered
};

// The names of the player's own guild and family; empty while unknown.
extern std::string g_myUnionName, g_mySeptName;

class ZELGameScene : public Scene {
 public:
  enum class Kind : uint32_t { Character = 0, Npc = 1, Item = 2, Building = 3 };
  static constexpr uint64_t entityKey(Kind kind, uint32_t tempId) {
    return static_cast<uint64_t>(kind) << 32 | tempId;
  }

  struct MapFunctionNpc {
    uint32_t id = 0;  // in the NPC table
    std::string name;
    uint32_t type = 0;
    float x = 0, y = 0;  // cell
  };
  struct ZoneInfo {
    std::string name;
    int minX = 0, minY = 0, maxX = 0, maxY = 0;  // cells; the maximum is one past the last
    bool empty() const { return minX >= maxX || minY >= maxY; }
  };
  struct ExitInfo {
    std::string name;
    int x = 0, y = 0;  // cell
  };

  // ---- Life cycle

  static ZELGameScene* createScene(const std::string& characterName) { return create(characterName); }
  static ZELGameScene* create(const std::string& characterName);
  static ZELGameScene* getInstance();     // null outside the game
  static ZELMainPlayer* getMainPlayer();  // null outside the game
  // Makes the scene that `returnToLoginScene` changes to. The application sets it.
  static void setLoginSceneFactory(std::function<Scene*()>);

  ZELGameScene();
  ~ZELGameScene() override;
  bool init(const std::string& characterName);
  void update(float dt) override;
  void returnToLoginScene(bool automatic);  // automatic: the login scene leads back into the game by itself
  bool isMapShown() const { return m_loadingShown && !m_loadingLayer; }  // the loading overlay has gone
  bool isLeaving() const { return m_leaving; }
  void noteUserActivity();  // restores the full frame rate

  // ---- Camera

  void setCameraScale(float scale);
  void centerCameraOn(Vec2 mapPoint);
  Vec2 screenToMap(Vec2 screenPoint) const;
  void ShakeCamera();

  // ---- Messages. The parsers return whether the message was handled.

  // Keeps a copy of a message that came before the game scene, which handles them first, in order.
  static void pushUnhandledPacket(const void* message, size_t length);
  static void forgetUnhandledPackets();  // a new login begins; they were meant for the former one
  void processPacket(const Message&);
  bool parseDataMessage(const Message&);
  bool parsePropertyMessage(const Message&);
  bool parseMapScreenMessage(const Message&);
  bool parseMoveMessage(const Message&);
  bool parseReliveMessage(const Message&);
  bool parseTaskMessage(const Message&);
  bool parseMailMessage(const Message&);
  uint64_t serverTimeNowSec() const;

  // ---- The map

  void InitMap(const Message& mapEntry);
  void loadMapZoneInfo(const std::string& baseName);
  void initZoneRects();
  void rebuildSceneSoundEmitters();
  void updateMapAmbientSound();
  std::vector<GridPoint> exitCells() const;  // the middle of each

  // ---- Entities

  ZELEntity* findEntity(Kind, uint32_t tempId) const;
  ZELEntity* FindCharacterByID(uint32_t tempId) const;  // a character, else an NPC, else a ground item
  ZELNpc* FindNpcByID(uint32_t tempId) const;
  ZELEntity* FindCharacterByName(std::string_view name) const;  // a player's
  bool isMainPlayer(uint32_t tempId) const;

  ZELMainPlayer& ensureMainPlayer();
  void registerMainPlayerEntity();
  bool AddMainCharacter(const t_MainUserData&);
  // Creates or updates a character. `withStates`: the record's state bitmap is valid.
  ZELEntity* AddCharacter(const t_MapUserData&, bool* isNew = nullptr, bool withStates = true);
  ZELNpc* AddNpc(const t_MapNpcDataPos&);  // the record takes effect in the NPC's next logic step
  ZELNpc* findOrCreateNpc(uint32_t tempId);
  bool AddItem(const t_MapObjectData&, bool drop);
  void AddBuild(const MapBuildingData&) {}

  // True if something was removed. The player's own character never is, but gives true.
  bool RemoveCharacter(uint32_t tempId);
  bool RemoveNpc(uint32_t tempId) { return removeEntity(Kind::Npc, tempId); }
  bool RemoveItem(uint32_t tempId) { return removeEntity(Kind::Item, tempId); }
  bool RemoveBuild(uint32_t tempId) { return removeEntity(Kind::Building, tempId); }
  bool removeEntity(Kind, uint32_t tempId);
  void removeAllOtherEntities();
  void unregisterEntity(ZELEntity*);  // for the entity's destructor

  void applyServerRideStateToMainPlayer(bool riding);
  void placeMainPlayer(uint32_t cellX, uint32_t cellY);  // a jump ordered by the server; ends the move goal
  void applyCrowdLimitOnSpawn(ZELEntity*);
  void recordSkillImpactTime(uint32_t casterId, int64_t timeMs) { m_skillImpactTimes[casterId] = timeMs; }
  void refreshAllNameLabels();
  void UpdateCountryWarFlag();

  // Empty until the name has arrived; the first call for an id asks the server.
  std::string getUnionNameByID(uint32_t id);
  std::string getSeptNameByID(uint32_t id);
  void setUnionNameByID(uint32_t id, const std::string& name);
  void setSeptNameByID(uint32_t id, const std::string& name);

  // ---- Targets

  ZELEntity* getSelectedTarget() const;
  bool isFallenFriend(const ZELEntity&) const;  // a dead teammate who was selected to be revived
  void selectEntityAsTarget(ZELEntity*);
  void unselectTarget();
  void onMainAttackFailed(ZELEntity*);
  bool isCanAttackPlayer(const ZELEntity*) const;
  bool isEnemyPlayer(const ZELEntity*) const;
  bool isEnemyOutsideMode(const ZELEntity*) const;  // the PK mode spares him, but the server may not
  bool isSpared(const ZELEntity&) const;            // a player who may not be attacked, or the own pet
  std::vector<ZELEntity*> collectAutoTargets(AutoTargetMode = AutoTargetMode::Current) const;  // best first
  ZELEntity* findBestAutoTarget(AutoTargetMode = AutoTargetMode::Current) const;
  ZELEntity* pickNextAutoTarget(AutoTargetMode = AutoTargetMode::Current) const;
  // Whom the PK mode allows to attack, or who has just struck the player; no teammate.
  ZELEntity* findBestEnemyPlayer() const;

  // ---- Walking

  // Walks to a cell; false if no route was found or the player may not walk. `newGoal`: replaces the present
  // route, gives up what the player was about to do, and keeps planning until the cell is reached. Otherwise
  // the route is appended to the present one.
  bool gotoGrid(int x, int y, bool newGoal);
  bool gotoGridAndCallNpc(int x, int y);  // and talks to the nearest function NPC on arrival
  void callNpcAfterFlight(int x, int y);  // the same on the next map, if the player lands there
  bool isGoingTo(int x, int y) const;     // false once the player does something else
  void walkToAndTalk(const ZELNpc&);
  bool isOnTheWayToTalk() const;             // or sets off when the touch on the townsperson ends
  bool talkToFunctionNpcNear(int x, int y);  // or else to one near the player; false: there is none
  void dropMoveGoal();                       // the queued path stays
  void leaveMoveGoal();                      // ends the walk, and the talk at its end
  bool isPlayerSteering() const;             // to a goal, after somebody, or with the stick
  void startFollowEntity(ZELEntity*);
  void stopFollow(const std::string& toast = {});
  void loseLeader(const std::string& toast = {});  // the following ends by itself
  ZELNpc* findFunctionNpcNear(int x, int y) const;

  // ---- Windows

  void openGuiByID(int id);  // the ids of the HUD's buttons, 200 to 211
  void openInventory();
  void openRoleState();
  void showReliveDialog(bool arrestChoice);
  void showWeakNetSpinner();
  void hideWeakNetSpinner();

  // ---- State that entities and windows read

  std::string m_characterName;
  ZELMainPlayer* m_mainPlayer = nullptr;
  // By `entityKey`. The entity layer owns the entities.
  std::map<uint64_t, ZELEntity*> m_entities;
  std::map<uint32_t, int64_t> m_skillImpactTimes;  // by the caster's temp id; steady clock
  std::array<uint32_t, 12> m_hotkeySkillIds{};

  Node* m_worldLayer = nullptr;  // moved and scaled by the camera
  ZELMapLayer* m_mapLayer = nullptr;
  Layer* m_entityLayer = nullptr;
  float m_cameraScale = 1;

  ZELGameGuiManager* m_guiManager = nullptr;  // null once the scene is being left
  ZELGuiMain* m_hud = nullptr;
  ZELGuiMiniMap* m_miniMap = nullptr;
  ZELGuiTarget* m_targetFrame = nullptr;
  ZELGuiTaskList* m_taskList = nullptr;

  std::string m_mapFileName, m_mapDisplayName, m_mapCountryNames;
  int m_mapWidthCells = 0, m_mapHeightCells = 0;
  std::vector<MapFunctionNpc> m_functionNpcs;
  std::map<int, ZoneInfo> m_zones;
  std::map<int, ExitInfo> m_exits;
  uint32_t m_serverCellX = 500, m_serverCellY = 500;  // where the server last placed the player
  bool m_worldInitialized = false;

  bool m_goalActive = false;
  int m_goalCellX = 0, m_goalCellY = 0;
  std::vector<Vec2> m_goalPreviewPath;  // cells of the whole route, the start included
  uint32_t m_followTargetId = 0;        // 0: not following
  bool m_callNpcPending = false;
  AutoTargetMode m_autoTargetMode = AutoTargetMode::Current;

  uint64_t m_untoldExperience = 0;                       // of kills in the same moment
  uint64_t m_tickBaseMs = 0;                             // see `messageClock`
  uint64_t m_serverTimeSec = 0, m_serverTimeSyncMs = 0;  // the last time sync, and when it came

  // Nothing calls these.
  void updateWeather(float) {}
  int AddPet(uint32_t, uint32_t) { return 0; }  // pets arrive as NPCs
  int RemovePet(const Message&) { return 0; }
  int joystickStepCount() const;
  void sendMoveMessage(uint16_t x, uint16_t y, uint8_t direction, uint8_t speed);
  void closeInventoryCallback(Node*) {}
  void closeRoleStateCallback(Node*) {}

 private:
  struct stZELRequestUnionSeptName {
    uint32_t id;
    bool sept;
  };
  struct FollowPlan {  // the last one made
    Vec2 target{-1, -1}, own{-1, -1};
    int64_t timeMs = 0;
  };

  void connectLowerLayers();
  void createWorld();
  void createHud();
  void loadTables();
  void updateFrameRate();
  void trimAnimationCache(float dt);
  bool giveUpWithoutCharacter(float dt);
  void updateEntities(float dt);
  void updateCullingAndDrawOrder();
  void updateCameraAndHud();
  void updateCrowdLimit(float dt);
  void updateLoadingScreen(float dt);
  void showLoadingScreen();
  void updateSceneSound(float dt);
  void sendNameRequest(float dt);

  void pumpMessages();
  void parseTimeMessage(const Message&);
  void updateNetworkStatus();
  void handleConnectionLoss();
  void showLossDialog();
  void updateReliveDialog();
  bool isMessageBoxOpen() const;
  void enterInRegistry(Kind, ZELEntity&);
  void dropFromRegistry(const ZELEntity*);
  ZELNpc* addFigure(Kind, uint32_t tempId);
  void takeOffMap(ZELEntity&);
  void appendDebugText(const std::string& text, bool replace);

  bool onTouchBegan(const Touch&);
  void onTouchEnded(const Touch&);
  void onEntityTapped(ZELEntity&);
  void showAsTarget(ZELEntity&);
  void updateTargetSelection();

  void updateJoystick();
  void updateMoveGoal();
  void updateFollow();
  void updateGotoCallNpc();
  void repathIfNextNodeBlocked();

  std::unique_ptr<ConnectionWatch> m_connectionWatch;
  std::unique_ptr<RoutePlanner> m_routes;
  std::unique_ptr<ResourceWarmUp> m_warmUp;
  std::unique_ptr<SceneSounds> m_sounds;
  bool m_leaving = false;

  // The same entries as `m_entities`, for look-ups that take no longer in a crowd.
  std::unordered_map<uint64_t, ZELEntity*> m_entityIndex;

  int64_t m_lastActivityMs = 0;
  float m_currentFps = 60, m_targetFps = 60, m_displayRefreshRate = 60;
  float m_cacheTrimElapsed = 0;
  bool m_mainDataReceived = false;
  float m_noMainPlayerElapsed = 0;
  bool m_offlineExpAsked = false;

  WeakPtr<ZELLoadingLayer> m_loadingLayer;
  bool m_loadingShown = false, m_loadingOpen = false;
  float m_loadingElapsed = 0;
  WeakPtr<Node> m_weakNetSpinner;
  WeakPtr<ZELGuiMessageBox> m_reliveDialog;
  bool m_awaitingRelive = false, m_arrestChoice = false;

  float m_crowdElapsed = 0;
  bool m_crowdLimitActive = false;
  size_t m_crowdShownCount = 0;

  std::map<uint32_t, std::string> m_unionNames, m_septNames;
  std::set<uint32_t> m_requestedUnionNames, m_requestedSeptNames;
  std::deque<stZELRequestUnionSeptName> m_nameRequests;
  float m_nameRequestElapsed = 0;

  WeakPtr<ZELEntity> m_tapped;  // by the first of several quick presses
  uint32_t m_fallenFriendId = 0;
  int m_touchId = -1;  // of the last finger; the others only rest on the screen
  bool m_touchTookTarget = false;
  uint32_t m_touchedNpcId = 0;        // that the touch chose to speak to
  uint32_t m_foughtBeforeLootId = 0;  // whom the player fights again at the end of the way; 0: nobody

  int m_joystickSector = -1;  // -1: the stick is idle
  Vec2 m_goalLastCell;        // where the player stood at the last plan
  int m_goalRetries = 0;
  int64_t m_lastRepathMs = 0, m_lastGoalRepathMs = 0;
  FollowPlan m_followPlan;
  int m_callNpcCellX = 0, m_callNpcCellY = 0;
  bool m_callNpcOnNextMap = false;
};
