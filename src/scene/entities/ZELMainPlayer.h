#pragma once
// The player's own character, with what only its owner knows: data, items, skills, quests, mail, guild, team
// and mounts.
#include <memory>

#include "net/Awaited.h"
#include "protocol/MainData.h"
#include "protocol/Movement.h"
#include "scene/entities/CRoleSkill.h"
#include "scene/entities/ZELEntity.h"

class ItemMirror;
class MovePacer;
class ZELMailManager;
class ZELTask;
struct _Object;
struct Companions;
struct MovePace;
struct OwnTeam;
struct SkillRemoved;
struct SocialTies;
struct stAddObjectPropertyUserCmd;
struct stRefCountObjectPropertyUserCmd;
struct stSplitObjectPropertyUserCmd;
struct stSwapObjectPropertyUserCmd;

class ZELMainPlayer : public ZELEntity {
 public:
  static constexpr size_t kHotkeySkills = 8;

  static ZELMainPlayer* create();
  bool init();
  void update(float dt) override;

  bool IsMainRole() const override { return true; }
  bool isCharacter() const override { return true; }
  bool isAttackable() const override { return true; }
  bool shouldBlockPath() const override { return false; }
  bool PushCommand(const Message&) override;  // move answers, state lists and combat reports; handled at once
  void setEquipment(const t_MapUserSculpt&) override;
  void refreshAnimation() override;

  // ---- Character data
  void setMainUserData(const t_MainUserData&);
  uint32_t characterId() const;  // the lasting id, not the temp id; 0 before the data arrived
  void setLevel(int level) override { m_level = static_cast<uint32_t>(level); }
  uint32_t level() const { return m_level; }
  void setBodyInfo(int body);
  void reloadBodySprite(int body, int direction);
  int getSex() const { return m_bodyType == 1 ? 0 : 1; }  // 0 male, 1 female
  ZELTask& quests() { return *m_quests; }
  ZELMailManager& mail() { return *m_mail; }
  SocialTies& social() { return *m_social; }  // guild, family and relations
  OwnTeam& team() { return *m_team; }
  Companions& companions() { return *m_companions; }  // horse, pet and bodyguard
  bool isTeammate(const ZELEntity& other) const;
  bool wasStruckBy(const ZELEntity& attacker) const;  // within the last ten seconds

  void SetPKMode(int mode);  // a PkAttackMode; also tells the HUD
  int pkMode() const;
  static const char* getPkAttackModeName(int mode);
  static const char* getPkModeName(uint32_t state);  // nothing calls it

  void SetSavingBoxNum(int count) { m_savingBoxes = count; }
  int GetSavingBoxNum() const { return m_savingBoxes; }
  int GetRealSavingBoxNum() const { return m_savingBoxes; }

  // NPC scripts call these; they have no effect.
  void SellHorse() {}
  void ResetHorseOwnStatus() {}
  void SetPointNum(int) {}
  int GetPointNum() const { return 0; }

  // ---- Titles and offices
  std::string trimmedCaption() const;
  bool IsEmperor() const;
  bool IsKing() const;
  bool IsYuanshuai() const;
  bool IsZaixiang() const;
  bool IsDiplomat() const;
  bool IsCityLeader() const;
  bool IsCatcher() const;
  bool IsGen() const;
  bool IsArmyer() const;
  bool IsSeptLeader() const;

  // ---- Items. Pointers to them are valid until the next item message.
  const std::map<uint32_t, _Object>& items() const;  // by item id
  const _Object* findItem(uint32_t id) const;
  const _Object* getItemByLocation(uint32_t type, uint16_t x, uint16_t y) const;  // in any table
  void AddItem(const stAddObjectPropertyUserCmd&);
  void AddItem(const _Object&, int action);  // one entry of a list
  void RemoveItem(uint32_t id);
  void SwapItem(const stSwapObjectPropertyUserCmd&);
  void SplitItem(const stSplitObjectPropertyUserCmd&);
  void RefItemCount(const stRefCountObjectPropertyUserCmd&);
  void UpdateItemDurability(uint32_t id, uint32_t durability, uint32_t maximum);  // maximum 0: unchanged

  // ---- Riding
  void requestMount(bool ride);  // shows the wish at once; the server confirms it with setRiding
  void setRiding(bool) override;
  bool serverAcceptsRideSpeed() const override;

  // ---- Moving, and reporting it to the server
  bool mayWalk() const { return !isDeadOrDying() && !m_shopOpen; }  // a stall stays where it is
  float moveSpeedSafetyFactor() const override { return 1.06f; }
  bool canStartNextPathNode() override;
  void onPathNodeStarted(Vec2 point) override;
  void clearPath() override;
  void setWorldPosition(Vec2 point) override;
  void sendMovePacket(Vec2 point);
  void sendPendingMoves();
  void correctPosition(Vec2 point);  // by the server; a walk survives a small correction
  bool isSmallCorrection(Vec2 point) const;
  void discardPendingMoves();
  uint32_t moveIntervalMsFor(Vec2 point, uint32_t* gapOut = nullptr, int* cellsOut = nullptr) const;
  int maxOutstandingMoves() const;

  // ---- Skills
  const std::vector<std::unique_ptr<CRoleSkill>>& skills() const { return m_skills; }  // in order of arrival
  CRoleSkill* FindSkillByID(uint32_t skill) const;
  void AddSkill(const stAddUserSkillPropertyUserCmd&);
  void RemoveSkill(const SkillRemoved&);
  void RemoveAllSkill();
  bool OnSelectSkill(uint32_t skill, bool preferEnemyPlayers);  // the player's request; finds a target
  bool useSkill(uint32_t skill);                                // true: the request went out
  bool castSkillOnTarget(uint32_t skill, uint32_t targetId);    // leaves the repeated attack alone
  bool isSkillReady(uint32_t skill) const;
  uint32_t skillCooldownLeftMs(uint32_t skill) const;
  bool canPay(uint32_t skill) const;  // its mana
  uint32_t serverPaceGapMs(uint32_t skill) const;
  bool holdsWeaponFor(uint32_t skill) const;
  bool isInReach(const ZELEntity& target, uint32_t skill) const;
  bool canUseSkillWeapon(const _SkillBase*);  // warns the player when not
  uint32_t resolveFriendlySkillTargetID(const _SkillBase*) const;
  void setAttackTarget(uint32_t tempId);  // 0 also ends the repeated attack
  void breakOffAttack();                  // also one that waits for its cooldown

  // ---- Automatic training
  void setAutoTrainMode(bool on);
  bool isAutoTraining() const { return m_autoTraining; }
  void refreshAutoTrainEffect();
  void positionAutoTrainEffect();
  bool followTeamLeaderIfFar();
  void roamToFindMonster();
  uint32_t pickAutoAttackSkillID() const;
  void noteVainAttempt(const ZELEntity& target);
  bool hasGivenUp(const ZELEntity& target) const;  // after several of them

  t_MainUserData m_mainUserData{};
  std::array<uint32_t, kHotkeySkills> m_hotkeySkillIds{};  // 0: empty
  uint32_t m_attackTargetId = 0;
  uint32_t m_talkTargetId = 0;  // is spoken to, and cleared, once the character stands near it
  bool m_repeatAttack = false;  // keeps using m_repeatAttackSkill on the attack target
  uint32_t m_repeatAttackSkill = 0;

  // Nothing calls these.
  bool castSkillOnce(uint32_t skill);
  uint32_t serverMinGapMs(int cells) const;
  void UseSkillOnCharacter(ZELEntity*);

 protected:
  ZELMainPlayer();
  ~ZELMainPlayer() override;
  template <class T, class... A>
  friend T* engine::make(A&&...);

 private:
  struct MountRequest {
    bool pending = false, confirmed = false, wanted = false, before = false, mayRevert = false;
    int64_t sentMs = 0;
    Awaited answer = {};
  };
  struct SkillRequest {
    bool rememberIfBlocked = false, preferEnemyPlayers = false;
    uint32_t forcedTargetId = 0;
    uint32_t receiverId = 0;    // of a friendly skill; 0: the selected friend, else the player
    bool helpsOther = false;    // another player, who is the forced target
    bool isRepetition = false;  // by itself, after an attack that the player has begun
  };
  struct PendingSkill {
    uint32_t skill = 0;  // 0: none
    uint32_t deadlineMs = 0;
    SkillRequest request;
    uint32_t next = 0;  // a support skill that had waited before this one; 0: none
    SkillRequest nextRequest;
  };
  struct Approach {
    Vec2 targetCell{-1, -1}, ownCell{-1, -1};
    uint32_t startedMs = 0;
  };

  struct VainAttempts {
    uint32_t targetId = 0;
    int hp = 0;
    int attempts = 0;
  };

  void watchMountRequest();
  void storeCurrency(uint32_t baseId, uint32_t amount);
  void announceItems();

  MovePace movePace() const;
  void handleMoveAnswer(const CharacterMoves&);
  void handleOwnCast(const SkillCast&);
  void handleHit(const HitReport&);
  void handleLevelUp(const LevelUp&);

  bool mayUseSkill(uint32_t skill) const;
  void stopRepeatAttack();
  bool wouldBlowDelay(uint32_t skill) const;  // a plain attack now would postpone it
  bool useSkill(uint32_t skill, SkillRequest);
  bool selectEnemyTarget(bool preferEnemyPlayers);
  uint32_t blowFor(const ZELEntity& target, uint32_t skill) const;  // or the plain attack, which stands in
  uint32_t skillTargetId(const _SkillBase*, const SkillRequest&) const;
  void approachTarget(const ZELEntity& target, const _SkillBase&, uint32_t nowMs);
  void rememberPendingSkill(uint32_t skill, uint32_t nowMs, const SkillRequest&);
  void retryPendingSkill(uint32_t nowMs);
  void sendSkill(uint32_t skill, uint32_t targetId, const ZELEntity* target);
  void showOwnCast(const SkillCast&, int magicId);

  void talkWhenNear();
  void chooseTrainingTarget();
  uint32_t trainingSkill() const;
  bool trainsInPlace() const;
  bool mayTrainOn(const ZELEntity& target) const;
  ZELEntity* findTrainingTarget() const;
  void repeatAttack();

  uint32_t m_level = 1;
  int m_savingBoxes = 0;
  std::unique_ptr<ItemMirror> m_items;
  std::unique_ptr<ZELTask> m_quests;
  std::shared_ptr<ZELMailManager> m_mail;
  std::unique_ptr<SocialTies> m_social;
  std::unique_ptr<OwnTeam> m_team;
  std::unique_ptr<Companions> m_companions;
  std::unique_ptr<MovePacer> m_pacer;
  MountRequest m_mountRequest;

  std::vector<std::unique_ptr<CRoleSkill>> m_skills;
  std::unordered_map<uint32_t, uint32_t> m_castTimesMs;  // by skill
  std::optional<uint32_t> m_lastCastMs;
  PendingSkill m_pendingSkill;
  Approach m_approach;

  std::unordered_map<uint32_t, uint32_t> m_struckMs;  // when last, by the attacker's temp id
  bool m_autoTraining = false;
  Sprite* m_autoTrainSign = nullptr;
  uint32_t m_lastRoamMs = 0;
  VainAttempts m_vain;
  std::unordered_map<uint32_t, uint32_t> m_givenUpMs;  // when, by temp id
};
