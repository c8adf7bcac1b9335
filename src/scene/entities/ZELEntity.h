#pragma once
// The base of everything that stands on the map. See README.md for which source file holds which topic.
#include <array>
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <unordered_map>
#include <variant>
#include <vector>

#include "engine/engine.h"
#include "model/EventNames.h"
#include "model/States.h"
#include "protocol/MapScreen.h"
#include "scene/entities/EntityAction.h"

class ZELMagicEffect;
class ZELMapLayer;
struct FigurePose;

// Cells are given as whole numbers in a Vec2. Directions are 0 to 7, clockwise from north.
class ZELEntity : public Node {
 public:
  // Children of these names set their own global z, so the scene only sets that of the entity itself.
  static constexpr char kHeadTextName[] = "head_text";
  static constexpr char kCoverGhostName[] = "cover_ghost";
  static constexpr char kChatBubbleName[] = "chat_bubble";

  bool init();
  void update(float dt) override;
  void visit(engine::Painter&, const engine::Transform& toScreen) override;
  void onExit() override;

  // ---- What differs between the kinds of entities
  virtual void setLevel(int) {}
  virtual bool IsMainRole() const { return false; }
  virtual bool IsMyPet() const { return false; }
  virtual bool PushCommand(const Message&) { return false; }  // a message about this entity; false: not taken
  virtual void setEquipment(const t_MapUserSculpt& sculpt) { m_sculpt = sculpt; }
  virtual bool isCharacter() const { return false; }  // any figure, NPCs too; for players see m_isCharacter
  virtual bool isAttackable() const { return false; }
  virtual bool hidesOnDeath() const { return false; }
  virtual bool usesEntityNameLabel() const { return true; }
  virtual void setRiding(bool riding) { m_riding = riding; }
  virtual void runLogic(long /*elapsedMs*/) {}
  virtual void setWorldPosition(Vec2 point);  // jumps there and ends the walk
  virtual void setAction(ZELEntityAction, int param = 0);
  virtual float moveSpeedSafetyFactor() const { return 1; }
  virtual bool serverAcceptsRideSpeed() const { return true; }
  virtual bool canStartNextPathNode() { return true; }
  virtual void clearPath();
  virtual void onPathNodeStarted(Vec2 /*point*/) {}
  virtual bool shouldBlockPath() const { return !m_dead; }
  virtual void refreshAnimation() {}
  virtual Rect getTouchBoundingBox() const;  // in the entity layer

  // ---- Identity
  void setEntityName(const std::string&);
  void setPlayerInfo(const t_MapUserData&);  // makes it a player's character
  void setGoodness(uint32_t);
  void updateHP(int hp, int maxHp);
  uint32_t goodness() const;
  uint32_t countryId() const;  // 0: none
  uint32_t unionId() const;
  uint32_t septId() const;
  uint32_t hairColor() const;  // 0xRRGGBB
  uint32_t mountId() const;    // an NPC id; 0: none
  bool holdsBow() const;
  bool isDeadOrDying() const { return m_dead || m_action == ZELEntityAction::Death; }

  // ---- Labels above the head
  static Color3B GetNameColorByGoodness(uint32_t goodness);
  void setNameColor(Color3B);
  void setVipLevel(int);
  int vipLevel() const { return m_vipLevel; }
  void refreshNameLabel();
  void refreshShopNameLabel();
  void refreshVipIcon();
  void refreshEmperorIcon();
  void refreshCountryWarFlag();
  bool checkShowCountryWarFlag() const;
  void updateLabelPositions();
  void setDetailLabelsVisible(bool);  // the guild and family lines

  // ---- The figure
  Sprite* bodySprite() const { return m_bodySprite; }  // null until it is built
  Vec2 getGroundAnchorLocal() const;                   // under the feet
  Vec2 getEffectLaunchPos(bool fromWeapon) const;
  void setCulled(bool);
  void setCoverGhostEnabled(bool);  // the half-transparent copy above roofs and trees; call it every frame
  void syncCoverGhost();
  void syncPartsToBody();
  void applyHairColor();
  uint32_t resolveHairPicID() const;  // 0: no hair is drawn
  static void applyWeaponColor(Sprite*, uint32_t itemId);
  static Vec2 pcDefaultCenter(Size canvas);
  static Vec2 partPosFromCanvas(Size canvas);
  // False leaves `group` = action and `directions` = 0.
  static bool resolveAniGroup(uint32_t propertyId, int action, int& group, int& directions);
  static std::span<const int> horseAniFallbacks(ZELEntityAction);
  static int getPartZOrder(int part, int direction, bool mounted);
  void stopAnimationAtLastFrame();
  int currentBodyFrame() const;  // -1 without a body
  float currentAnimTimeMs() const;

  // ---- Mounts
  bool IsRideFightHorse() const;  // also true on foot
  bool shouldShowHorseFootEffectOnRide() const;
  bool shouldShowHorseFootEffectAsPet(uint32_t ownerTempId) const;

  // ---- Actions and directions
  bool canChangeToAction(ZELEntityAction) const;
  bool isAttackAnimPlaying() const { return isAttackAnimation(m_action); }
  void setDirection(int);
  void turnToPosition(Vec2 point);
  int computeDir8To(Vec2 point) const;
  void updateDirectionToTarget();
  // While walking, the attack waits for the end of the step, at most half a second.
  void requestAttackAnimation(ZELEntityAction, int param, Vec2 point);
  void flushPendingAttackAnimation();
  void beginAttackHold();  // path orders are refused for a moment
  bool isAttackHoldActive() const;

  // ---- Walking
  void moveTo(Vec2 cell, ZELEntityAction);
  void moveTo(Vec2 cell, float /*seconds*/, ZELEntityAction action) { moveTo(cell, action); }
  void appendPathNode(Vec2 cell, ZELEntityAction);
  void setPath(const std::deque<Vec2>& cells);
  void addPathNode(Vec2 cell);  // appends without any check
  void clearQueuedPath() { m_pathQueue.clear(); }
  void noteMoveMessage();  // the server has just moved this entity
  bool isStandingStill() const { return !m_walking && m_pathQueue.empty(); }
  Vec2 getMapGrid() const;
  Vec2 getMoveSourceGrid() const;  // where the queued path ends
  float getMoveSpeed() const;      // pixels per second
  void beginMoveSegment();
  void updateMoveSpeedLevel(int frameCount);
  void applyMoveAnimationSpeed();
  void applyMoveAnimation(ZELEntityAction);
  void updateDynamicObstacle(Vec2 cell);
  void syncDynamicObstacle();
  void removeDynamicObstacle();

  // ---- States (model/States.h)
  struct StateTimer {
    int64_t endMs;
    uint32_t totalSeconds;
  };
  void addState(uint32_t state);
  void removeState(uint32_t state);
  bool hasState(uint32_t state) const { return m_states.contains(state); }
  bool hasServerState(uint32_t state) const { return m_serverStates.contains(state) || hasState(state); }
  const std::set<uint32_t>& states() const { return m_states; }
  void setStateDuration(uint32_t state, uint16_t duration);
  int getStateRemainSec(uint32_t state) const;  // -1 without a timer
  int getStateTotalSec(uint32_t state) const;
  void applyStateChange(uint32_t state, bool on);
  void applyTrackedStates(const std::function<bool(uint32_t state)>& has);
  void syncServerStates(const StateBitmap&);
  void syncServerStateList(std::span<const StateEntry>);
  void applyReturnedStateList(const Message&);
  void placeStateEffectAboveHead(uint32_t state, float height);

  // ---- Feedback
  using CombatEvent = std::variant<HitReport, ValuePop, SkillCast>;
  void queueCombatEvent(const CombatEvent&);  // shown in order; a hit waits until its effect has arrived
  void showDamageNumber(int damage, HitKind, StrikeLevel, bool attackerIsPlayer, uint32_t attackerId);
  void showHpMpPop(int64_t value, PopKind);
  void playLevelUpEffect();
  void showChatBubble(const std::string& text, Color3B, float seconds);
  void showEmotion(int emotion);

  // ---- Sounds
  void updateSound();
  void refreshGroundSoundFx();
  void playFootstepSound();
  void playActionSound(ZELEntityAction);
  uint32_t getAttackSound() const;
  uint32_t getHitSound() const;
  void playHitSoundFrom(const ZELEntity* attacker);
  void updateHorseSound();

  // ---- Set by the server's messages
  uint32_t m_tempId = 0;
  std::string m_name;  // write it with setEntityName; name() is the node's
  uint32_t m_faceId = 0;
  uint32_t m_bodyType = 0;  // of characters also the sex: bit 0 male, bit 1 female
  int32_t m_hp = 1, m_maxHp = 1, m_mp = 1, m_maxMp = 1;
  int64_t m_exp = 0, m_expMax = 1;
  float m_moveSpeed = 640;     // milliseconds per cell at speed level 1
  uint16_t m_attackSpeed = 0;  // percent of the time between attacks; 0 counts as 100
  bool m_crowdHidden = false;
  bool m_awaitingFirstRefresh = false;  // the figure is to be rebuilt as soon as there is time

  // ---- For others to read; they change through the functions above
  bool m_isCharacter = false;  // a player's character, the own one included
  t_MapUserData m_userData{};
  t_MapUserSculpt m_sculpt{};
  int m_direction = 0;
  ZELEntityAction m_action = ZELEntityAction::Stand;
  bool m_walking = false;        // a step is under way
  Vec2 m_stepTarget;             // its end, in pixels
  std::deque<Vec2> m_pathQueue;  // the points after it
  bool m_dead = false, m_riding = false, m_shopOpen = false, m_culled = false;
  bool m_state578On = false;  // in the spa
  bool m_state333On = false;  // on the race bike
  bool m_state105On = false;  // seated

  // Nothing calls these.
  void setSprite(const std::string&) {}
  void setUnionName(const std::string&);
  const Label* nameLabel() const { return m_nameLabel; }
  static int getAniActionID(ZELEntityAction, bool riding, int overrideId);
  static bool isAnyAttackAction(ZELEntityAction action) { return isAttackAction(action); }
  void logMoveSpeedDebug() const {}
  void clearAllStates();

 protected:
  // Tags of the engine actions that end a pose.
  static constexpr int kTimedActionTag = 1337, kHurtPoseTag = 1338, kAttackPoseTag = 1339;

  ZELEntity();
  ~ZELEntity() override;
  template <class T, class... A>
  friend T* engine::make(A&&...);

  bool isPlayerFigure() const { return m_isCharacter || IsMainRole(); }
  bool isMounted() const { return m_riding && mountId() != 0; }
  int speedLevel() const;
  float bodyTop() const;
  void holdPose(ZELEntityAction, int tag);  // then it stands, unless the action has changed
  void takeHit(const HitReport&);           // as the defender: the new HP and the hurt pose
  void enterDeath();
  void leaveDeath();

  // Building the figure: what the player's character and the others share.
  struct Phase {
    float elapsedMs = 0;
    int index = 0;
    bool reverse = false;
  };
  struct Phases {
    Phase mount, body;
  };
  enum class Owner { MainPlayer, Other };
  static bool isBuildBudgetSpent();
  Phases removeParts();  // returns where their animations were
  bool buildSpecialBody(const Phase& body);
  bool buildSpaAnimation(int frameIndex, float elapsedMs);
  bool buildBikeAnimation(int frameIndex, float elapsedMs);
  void buildMount(const FigurePose&);
  void buildCharacterLayers(const FigurePose&, Owner);
  Sprite* createHorseFootEffect(int group, int frame, int directionCount, float frameDelay, int z);
  void finishParts(const Phases&);

  uint32_t m_animSoundId = 0;   // the body's picture, which is also the id of its properties and sounds
  uint32_t m_horseSoundId = 0;  // the mount's
  int m_actionParam = 0;        // of a timed action: the attack kind
  bool m_startsOver = false;    // the next figure to be built shows an action from its beginning
  Sprite *m_horseSprite = nullptr, *m_horseOverlaySprite = nullptr;
  Sprite *m_bodySprite = nullptr, *m_bodyOverlaySprite = nullptr, *m_hairSprite = nullptr;
  Sprite *m_leftWeaponSprite = nullptr, *m_leftWeaponOverlaySprite = nullptr;
  Sprite *m_rightWeaponSprite = nullptr, *m_rightWeaponOverlaySprite = nullptr;
  Label* m_nameLabel = nullptr;
  LayerColor *m_hpBarBack = nullptr, *m_hpBarFill = nullptr;
  std::set<uint32_t> m_states;

 private:
  struct PendingAttack {
    ZELEntityAction action;
    int param;
    Vec2 point;
    int64_t deadlineMs;
  };
  struct QueuedEvent {
    CombatEvent event;
    int64_t queuedMs;
  };
  struct StepSounds {
    int first = 0, count = 0;
  };

  std::array<Sprite*, 9> parts() const;
  int buildBody(const FigurePose&, Owner);
  void buildHair(const FigurePose&, int bodyState, Owner);
  void buildWeapons(int bodyState, const FigurePose&);
  Sprite* addLayer(const char* group, uint32_t picture, int state, const FigurePose&, int part);

  void createLabels();
  void createShopLabel();
  void addHeadNode(Node*, int z);
  Color3B currentNameColor() const;
  void refreshUnionLabel();
  void refreshHpBar();

  bool refusesPathOrders() const;
  void face(int direction);
  void startStep(Vec2 point);
  void startQueuedStep();
  void stopWalking();
  void advanceWalk(float dt);
  void finishStep();
  void standAfterPause();
  void updateMovement(float dt);
  void startActionSound();

  void applyDeathState(bool on);
  void applyStallState(bool on);
  void announceStates();
  ZELMagicEffect* addStateEffect(uint32_t magicId);
  void showReplacedEffect(int magicId);
  void liftHeadEffects(float lift);

  void updateCombatEvents();
  void showCombatEvent(const HitReport&);
  void showCombatEvent(const ValuePop&);
  void showCombatEvent(const SkillCast&);
  void floatUp(Node*, float height = 100);

  // Labels
  Color3B m_nameColour;
  Label *m_titleLabel = nullptr, *m_unionLabel = nullptr, *m_countryWarLabel = nullptr;
  Sprite *m_vipIcon = nullptr, *m_emperorIcon = nullptr, *m_emotionSprite = nullptr;
  int m_vipLevel = 0, m_shownVipLevel = 0;
  Node *m_chatBubble = nullptr, *m_chatBubbleContent = nullptr, *m_shopNode = nullptr,
       *m_coverGhost = nullptr;
  LayerColor *m_chatBubbleBack = nullptr, *m_shopBack = nullptr;
  Label* m_shopLabel = nullptr;

  // Walking. Times are those of the steady clock; 0: not set.
  ZELEntityAction m_moveAction = ZELEntityAction::Run;
  Vec2 m_velocity;
  int m_speedLevel = 0;  // from the model's step length; 0: from the action
  uint32_t m_speedLevelKey = 0;
  int64_t m_idleSinceMs = 0, m_lastMoveMessageMs = 0, m_stepDueMs = 0, m_attackHoldUntilMs = 0;
  std::optional<PendingAttack> m_pendingAttack;
  std::optional<Vec2> m_obstacleCell;
  WeakPtr<ZELMapLayer> m_obstacleLayer;  // on which that cell is blocked

  // States and feedback
  std::set<uint32_t> m_serverStates;
  std::map<uint32_t, StateTimer> m_stateTimers;
  std::unordered_map<uint32_t, std::vector<RefPtr<ZELMagicEffect>>> m_stateEffects;
  std::deque<QueuedEvent> m_combatEvents;

  // Sounds
  int m_soundCellX = -1, m_soundCellY = -1, m_groundTileType = -1;
  int m_lastBodyFrame = -1, m_lastHorseFrame = -1;
  StepSounds m_walkStepSounds, m_runStepSounds;
  int64_t m_lastFootstepMs = 0, m_lastHorseSoundMs = 0, m_nextIdleSoundMs = 0;
  std::array<int64_t, 21> m_lastActionSoundMs{};  // by action
};
