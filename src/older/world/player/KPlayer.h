#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "core/memory/KNode.h"
#include "older/world/items/ItemNotes.h"
#include "older/world/items/KItemList.h"
#include "older/world/player/AutoPlaySettings.h"
#include "older/world/player/KPlayerFaction.h"
#include "older/world/player/KPlayerMenuState.h"
#include "older/world/player/KPlayerPK.h"
#include "older/world/player/KPlayerTask.h"
#include "older/world/player/KPlayerTeam.h"
#include "older/world/player/KPlayerTong.h"
#include "older/world/player/KPlayerValues.h"
#include "older/world/player/KTrade.h"
#include "older/world/player/PlayerOrders.h"
#include "older/world/player/StartedWays.h"
#include "older/world/shell/Deadline.h"
#include "older/world/shell/Globals.h"

class KNpc;
class KObj;
class Message;
struct KUiMsgParam;
struct OwnCharacter;
struct LevelReached;
struct AttributeChanged;
struct MoneyChanged;
struct XuChanged;
struct QuickItemChanged;
struct PLAYER_SCRIPTACTION_SYNC;
struct PLAYER_SELECTUI_COMMAND;
struct TeamApplication;
struct TradeStateChanged;
struct TradeRequested;

enum MOUSE_BUTTON { kLeftButton = 0, kRightButton = 1 };

enum class UIInfo : int { Options = 0, Talk = 2 };  // which window a choice comes from

// The attributes that the player spends points on, and what follows from them.
struct PlayerAttributes {
  int m_nAttributePoint = 0, m_nSkillPoint = 0;  // to spend
  int m_nStrength = 0, m_nDexterity = 0, m_nVitality = 0, m_nEnergy = 0, m_nLucky = 0;
  int m_nCurStrength = 0, m_nCurDexterity = 0, m_nCurVitality = 0, m_nCurEnergy = 0, m_nCurLucky = 0;
  int m_nLuckyAddPercent = 0;
  int m_nExpAddPercent = 0;
  int m_nExp = 0, m_nNextLevelExp = 48;
  int64_t m_nExpOfLevels = 0;  // earned for levels that were reached since the last m_nExp came
  uint32_t m_nLeadExp = 0, m_dwLeadNextExp = 0;
  int m_nLeadLevel = 1;
};

struct PlayerRanking {  // as the server sends it
  std::array<uint8_t, 112> m_RankHeader{};
  std::array<std::array<uint8_t, 132>, 10> m_RankEntry{};
};

struct PlayerStanding {  // what the character has reached, as the server sends it at its entry
  KPlayerTask m_cTask;
  KPlayerPK m_cPK;
  KPlayerRepute m_cRepute;
  KPlayerFuYuan m_cFuYuan;
  KPlayerReBorn m_cReBorn;
  KPlayerVip m_cVip;
  int m_nSyncValue1 = 0, m_nSyncValue2 = 0;
};

// What begins anew with each connection.
struct PlayerConnection {
  uint32_t m_dwPlayerID = 0;  // of the character's name, for scripts
  int m_nNpcIndex = 0;        // 1 to 499 once the character is known
  int m_nNetConnectIdx = -1;

  // Input
  int m_nLeftSkill = 0, m_nLeftListIdx = 0;
  int m_nRightSkill = 0, m_nRightListIdx = 0;
  std::array<int, 2> m_bMouseDown{};
  uint8_t m_bFindPathState = 0;
  int m_nSelectedNpc = 0, m_nSelectedObj = 0, m_nSelectedObj2 = 0;
  int m_nLastSelectNpc = 0;   // stays when the selection ends
  int m_nTickCount = 5;       // since the last move; a new one needs 5
  bool m_hasSatDown = false;  // as far as the server has been told
  PlayerOrders m_orders;
  StartedWays m_startedWays;
  uint8_t m_bImmedBuff = 0;

  KPlayerMenuState m_MenuState;
  KTrade m_Trade;

  // Values of the server that the windows show
  int m_nExtPoint = 0;
  uint32_t m_dwExtGameTime = 0;
  int m_nSyncMinValue4 = 0;
  uint8_t m_cNormalDataValue = 0;
  std::array<int, 2> m_nRoleValues{0, -1};
  int m_nChatLinkItem = 0;
  uint8_t m_cChestPwLock = 0;  // 1: the storage's password was entered
  Deadline m_leaves;           // the character was left to the server, which may now close the connection
};

// What lasts until the player leaves the game. Connecting again keeps it.
struct PlayerSession {
  uint32_t m_enteredAt = 0;            // ticks of the game's time; the time online counts from here
  std::array<int, 4> m_nAwardValue{};  // minutes online at which each award was last taken
  int m_bRunMode = 1;
  bool m_bIsHasCheckedAutoPlay = false;  // it starts by itself once in each session, if the player wants that
  bool m_pricesAreInXu = false;          // of his stall, as chosen last: its window closes whenever he walks
  ItemNotes m_itemNotes;
};

struct DialogOption {
  std::string function, parameter;
};

// The local player, `Player[1]`: all that its character, `Npc[m_nNpcIndex]`, doesn't hold.
class KPlayer : public PlayerAttributes,
                public PlayerStanding,
                public PlayerRanking,
                public PlayerConnection,
                public PlayerSession,
                public AutoPlayValues,
                public AutoPlayTables {
 public:
  KPlayer();
  ~KPlayer();
  KPlayer(const KPlayer&) = delete;
  KPlayer& operator=(const KPlayer&) = delete;

  // Identity
  int m_nPlayerIndex = 0;
  KIndexNode m_RegionNode;

  // Input
  Deadline m_lateWays;   // until then the server may still answer a way asked for before sitting down
  Deadline m_arranging;  // until the server is likely to have moved what lies in the bag
  struct ItemToUse {
    uint32_t id;
    std::string name;
  };
  std::vector<ItemToUse> m_itemsToUse;  // as soon as the bag is arranged
  bool m_throws = false;                // the server was asked to take an item away
  Deadline m_throwPause;                // until then it may still do so

  // Members
  KItemList m_ItemList;
  std::array<uint64_t, 3> m_nItemRef{};  // name ids of the quick items
  std::array<int, 5> m_nShopState{};     // the open shop first
  KPlayerTeam m_cTeam;
  KPlayerFaction m_cFaction;
  KPlayerTong m_cTong;
  std::array<DialogOption, 16> m_Select;
  int m_nSelectCount = 0;
  bool m_isQuestionLocal = false, m_isTalkLocal = false;  // of a local script: the server gets no answer

  // Values of the server that the windows show
  int m_nRoomInfo = 0;
  int m_nSyncMinValue1 = 0, m_nSyncMinValue2 = 0;
  uint8_t m_cSyncMinValue3 = 0;
  int m_nGuildKind = -1;
  int m_nSkillAttackRating = 0;  // of the skill that GetEchoDamage was last asked about
  int m_nChestPwState = 0;       // 0: the storage has no password
  bool isStorageLocked() const { return m_nChestPwState != 0 && m_cChestPwLock == 0; }

  // The record
  void Release();
  void removeItems();  // all, when the server will send them anew
  KNpc& npc() const;   // a spare record without a character
  bool hasNpc() const { return m_nNpcIndex > 0 && m_nNpcIndex < kNpcSlots; }
  void SyncCurPlayer(const OwnCharacter&);
  void Active();  // one tick
  void SetExtGameTime(uint32_t time) { m_dwExtGameTime = time; }
  static void ChatFriendOnLine(uint32_t, uint32_t) {}
  const UnofferedOptions& unoffered() const { return m_unoffered; }
  UnofferedOptions& setUnoffered();  // only for tests

  // Pointer, selection and movement. Points are those of the screen, y down.
  void FindSelectNpc(int x, int y, int relations);  // into m_nSelectedNpc
  int FindSelectObject(int x, int y);
  void Walk(int direction, int distance);
  void confirmStanding();               // after an interrupted sitting; a seller sits down again
  void setOff(bool run, int x, int y);  // at once; the server is told
  void goOnAfterwards();                // after a blow, or when the server puts the character back
  void setFindPathState(bool on, bool send);

  // Attributes and levels
  void ChangeCurStrength(int change);
  void ChangeCurDexterity(int change);
  void ChangeCurVitality(int change);
  void ChangeCurEngergy(int change);
  void SetNpcAttackRating();
  void SetBaseAttackRating();
  void SetNpcDefence();
  void SetBaseDefence();
  void SetNpcPhysicsDamage();
  void SetNpcDamageAttrib() { SetNpcPhysicsDamage(); }
  void SetFirstDamage();
  void SetBaseResistData();
  void SetBaseSpeedAndRadius();
  static void ApplyAddBaseAttribute(int kind, int points);
  int ApplyAddSkillLevel(int skill, int points);
  void UpdataCurData(int flag = 0, int = 0);  // the character's current values from the base ones
  void ReCalcEquip();
  void ReCalcState(int flag);
  void GetEchoDamage(int* min, int* max, int auxiliary);
  void s2cLevelUp(const LevelReached&);
  void s2cGetCurAttribute(const AttributeChanged&);
  void s2cSetExp(int experience);

  // Items, things on the ground, skill keys
  int ApplyUseItem(int item, ItemPos);  // 0: refused
  void useAfterArranging();
  void freeRefused();  // what the server has not taken away
  static int ApplyLockItem(int item, int value);
  int ApplyAutoMoveItem(int item, ItemPos, int value);
  int AutoAwayItem(uint32_t serverId, bool flag, int value);
  void ApplyCreateItemRef(int item, int value);
  static void ApplyRemoveItemRef(int reference);
  void s2cSyncRefItem(const QuickItemChanged&);
  void s2cSyncMoney(const MoneyChanged&);
  void s2cSyncXu(const XuChanged&);
  void PickUpObj(int object);
  void PickUpMoney(int object, int npc);
  void PickUpItem(int object, int npc);
  void ObjMouseClick(int object);
  void CheckObject(int object);
  void SetLeftSkill(int skill, bool writeFile);
  void SetRightSkill(int skill);
  void SetDefaultImmedSkill();
  void UpdateWeaponSkill();

  // Team
  static void ApplyTeamInfo(uint32_t npcId);
  void ApplySelfTeamInfo() const;
  void ApplyRoomInfo(int room);
  void ApplyCreateTeam() { m_cTeam.ApplyCreate(); }
  int ApplyTeamOpenClose(int open);
  void ApplyAddTeam(int npc);
  void AcceptTeamMember(uint32_t id);
  static void LeaveTeam();
  void TeamKickMember(uint32_t id) const;
  void ApplyTeamChangeCaptain(uint32_t id) const;
  void TeamInviteAdd(uint32_t id) const { m_cTeam.InviteAdd(id); }
  void s2cApplyAddTeam(const TeamApplication&);

  // Other players and people
  static void ApplyFactionData();
  static void ChatAddFriendNew(const char* name);
  static void ChatRepFriendNew(const char* name, bool accept);
  static void ChatEraseFriendNew(const char* name);
  static void ChatAddBlackList(const char* name, const char* note = nullptr);
  static void DialogNpc(int npc, int allowed);
  static void OpenBaiTan(uint32_t npcId);
  std::string GetFactionName() const { return m_cFaction.GetCurFactionName(); }

  // Trade
  bool CheckTrading() const { return m_MenuState.m_nState == MenuState::kTrading; }
  void TradeApplyOpen(const char* text, int length);
  static void TradeApplyClose();
  void TradeApplyStart(int npc);
  int TradeMoveMoney(int amount);
  void TradeDecision(int decision);  // 0 cancels, 1 confirms, 2 withdraws that
  void TradeApplyLock(bool lock);
  void s2cTradeChangeState(const TradeStateChanged&);
  void s2cTradeApplyStart(const TradeRequested&);
  void s2cTradeMoneySync(int amount);
  void s2cTradeDecision(int result);  // 1: done, 0: failed

  // Scripts; see scripts/KScriptSet.h. File names are in any case. What a function returns is a number.
  int ExecuteScriptC(const char* file, const char* function, const char* s1, const char* s2, int a, int b,
                     int c, int d, int e, int mark);
  int ExecuteScriptD(uint32_t id, const char* function, const char* s1, const char* s2, int a, int b, int c,
                     int d, int e, int mark);
  int ClientExeItemScript(const char* file, const char* function, int a, int b, const char* text);

  // Talk with characters
  void DoScriptAction(const PLAYER_SCRIPTACTION_SYNC&, const Message&);  // of a local script
  void OnScriptAction(const PLAYER_SCRIPTACTION_SYNC&, const Message&, bool isLocal = false);
  void OnSelectFromUI(PLAYER_SELECTUI_COMMAND, UIInfo);
  void ProcessPlayerSelectFromUI(int option);

  // Nothing calls these.
  void SetPlayerIndex(int index) { m_nPlayerIndex = index < 0 ? 0 : index; }
  int GetPlayerIndex() const { return m_nPlayerIndex; }
  bool ConformIdx(int npc) const { return npc != 0 && npc != m_nNpcIndex; }  // another character
  int GetExtPoint() const { return m_nExtPoint; }
  static void ProcessInputMsg(unsigned, unsigned, long) {}
  static int NetCommandPlayerTalk() { return 0; }
  static void SetChatCurChannel(int) {}
  static int DoScript(const char*) { return 1; }
  void OnButtonDown(int x, int y, int key, MOUSE_BUTTON);
  void OnButtonMove(int x, int y, int key, MOUSE_BUTTON);
  void OnButtonUp(int x, int y, MOUSE_BUTTON);
  void OnMouseMove(int x, int y);
  void ProcessMouse(int x, int y, int key, MOUSE_BUTTON);
  void DrawSelectInfo();
  void TurnLeft();
  void TurnRight();
  void TurnBack();
  int NewPlayerGetBaseAttribute(int series);
  void CalcCurLucky() { m_nCurLucky = m_nLucky; }
  void AddBaseLucky(int change) { m_nCurLucky = m_nLucky += change; }
  void ChangePlayerCamp(int camp);
  void DirectAddExp(int experience);
  void LevelUp();
  int LevelAddBaseLifeMax();
  int LevelAddBaseStaminaMax();
  int LevelAddBaseManaMax();
  void AddLeadExp(int experience);
  void ReSkillEnhance();
  int ThrowAwayItem();
  static int AutoChangeItem(int, ItemPos, ItemPos) { return 1; }
  void MoveSkill(ItemPos, ItemPos);
  static bool CheckThisItem(int value, const char* column);
  void SetShiquSkill(int skill);
  void TeamDropApplyOne(uint32_t id) { m_cTeam.DeleteOneFromApplyList(id); }
  void ApplyTeamDismiss() const;
  static void ApplySetPK(int state);
  void SendChat(const KUiMsgParam*, const char* text);
  static void ChatAddFriend(int value);
  static void ChatRefuseFriend(int value);
  int ExecuteScriptA(const char* file, const char* function, int number, const char* text, int mark);
  int ExecuteScriptB(uint32_t id, const char* function, int number, const char* text, int mark);
  int ExeNoBackScript(const char* file, const char* function, int a, int b, int c, int d);
  int ExeItemScriptA(const char* file, const char* function, const char* s1, const char* s2,
                     const std::array<int, 9>& numbers);
  int ExeItemScript(uint32_t id, const char* function, const char* s1, const char* s2,
                    const std::array<int, 9>& numbers);

 private:
  UnofferedOptions m_unoffered;

  void reachLevel();  // what follows from a new level
  bool playsByItself() const;
  bool mayPickUpAgain(KObj&, const char* tooOften);
  void noteFullBag(KObj&, const char* text);
  void pickUpItem(KObj&, bool collected);
};

inline KPlayer& player() { return Player[1]; }  // the local one
