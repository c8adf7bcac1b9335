#pragma once
// Plays the local player's character by the chosen options. Its dialog calls `update` for each frame, hidden
// or not. The steps are in files of their own: AutoRecovery, AutoPickUp, AutoAttack, AutoPatrol, AutoTeam and
// AutoErrands.
#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "core/Global.h"
#include "older/world/autoplay/AskedItems.h"
#include "older/world/autoplay/AutoLasting.h"
#include "older/world/autoplay/AutoOptions.h"
#include "older/world/autoplay/AutoState.h"
#include "older/world/shell/Deadline.h"
#include "older/world/shell/Globals.h"

class KItem;
class KNpc;
class KObj;

struct KBadObj {  // things that it tried to pick up, oldest first
  static constexpr size_t kCount = 60;
  std::array<int, kCount> ids{}, worlds{};
  void Reset() { *this = {}; }
  void Push(int itemId, int worldId);
};

class AutoPlay {
 public:
  void update(bool isBeingSet = false);  // whether the player looks at its options
  static void setAutoPlay(int isOn);     // switches it off if it is on, else on
  static int OpenAutoPlay();             // whether it is on
  static bool isWanted();                // the same, but what the player has just asked for counts already

  // Recovery: each frame
  void MHRecover();
  void CastStateSkill();
  int UseTDP(bool use);  // back to town; 1: on the way
  // How many are missing: 1 life, 2 mana, 3 antidotes. 4: whether it has a scroll.
  int NeedNum(int kind) const;
  void CheckInventory();
  void DoSkillBuff();
  void DoNgaMiBuff();
  static int GetNextSkill(int kind, int after);  // 0 states, 1 attacks, 2 auras; 0: no more

  // Picking up: each frame
  void MHCollect();
  void SearchObj(int radius);
  int CheckObj(const KObj&, int x, int y);        // how far it is; 0: not wanted
  int FilterItems();                              // of what it has picked up
  int KeepTheItem(int item, int sellMode) const;  // why it is kept; 0: it isn't
  int ThrowItem(int item);
  static bool IsInBlackList(const char* name);
  static bool IsInRedList(const char* name, int series);
  static int CheckItemAttrib(const KItem*);

  // Fighting
  void MHAttack();
  void AutoDefence();
  static int DefenceMode();  // 0 none, 1 strikes back, 2 returns to town
  static int GetConquerVal(int series, int other);
  void SetActiveSkill();
  void ProcessAttack();
  int SearchNearestNpc(int x, int y, int range);
  bool IsLagTarget(int npc);
  void RefreshNpcs();

  // Moving
  void MHMove();
  void MHBasic();
  void MHUtil();

  // The team and the chat
  void MHParty();
  void InviteAll();
  static void ReplyInvite(int answer);
  void ChatNham();

  // Errands in town
  void MHMap();
  int SellItems();
  static bool IsInSellList(const char* name);
  void GetSaveItems();
  void GetSaveMoney();
  void GetGroceries();
  void GetPharmacy();
  void GetReputation();
  void GetDriver();
  static int IDNeed(const std::string& name);  // its place in the shop; -1 no such potion, -2 not sold here

  // Nothing calls these.
  static int CheckReady() { return 1; }
  int UseTHP(bool use);  // from town to where it fights
  int CheckThanHanhPhu(bool check);
  static void MHQuest() {}
  static bool IsNpcInRange(int x, int y);  // of its point or route

 private:
  static constexpr int kPause = 150;         // frames without another warning
  static constexpr int kArrived = 63;        // map units: so near, he is there
  static constexpr int kAroundCaptain = 75;  // map units beyond his distance to him, in which he fights

  // Returns to town, and stays there while the reason lasts: the next frames have to warn of it again.
  void warn(const std::string& text);
  static void tell(const std::string& text);
  void drinkPotions();
  void drink(bool life, int percent);
  static void endFetching();
  void take(int object);
  bool checkDoubleExperience();
  void checkStock();
  bool castBuff();
  void castAura();
  void healWithSkill();

  bool staysAroundPoint() const;
  bool isLeftAlone(const KNpc&) const;
  void approach(KNpc& own, KNpc& target, int distance);
  void strike(KNpc& own, const KNpc& target, int slot);
  void mountForFight();
  void mountForWay();
  static void limitRadius(KNpc& own);

  bool followCaptain();
  void arrived(bool aroundPoint);
  void walkBack();

  void work(int service, void (AutoPlay::*errand)());
  bool asksForGoods(int service);
  bool talk(int service);
  bool isOpen(int dialog);
  void finish(uint8_t& pending);

  // Recovery
  int m_pause = 0;        // frames until the next warning
  std::string m_missing;  // in town: what would send it back there
  Deadline m_lifePause, m_manaPause, m_antidotePause;
  Deadline m_doubleExperiencePause;
  Deadline m_fullBagPause, m_noAntidotePause;  // it hunts on even with a full bag, and without antidotes

  // Picking up
  KBadObj m_bad;
  int64_t m_badSince = Deadline::now();
  bool m_filters = false;
  uint32_t m_searchCalls = 0;
  int m_attempts = 0;

  // Fighting
  struct Seen {  // a monster around
    uint32_t id = 0;
    int gold = 0, life = 0, x = 0, y = 0;
  };
  struct Lag {  // a monster or an enemy that can't be hurt now
    uint32_t id = 0;
    int life = 0, countdown = 0;
  };
  std::array<Seen, kNpcSlots> m_seen{};
  std::array<Lag, 3> m_lags{};
  uint32_t m_lastTargetId = 0, m_watchedId = 0;
  int m_lastTargetLife = 0, m_seenLife = 0, m_watchedCalls = 0;
  int m_hits = 0, m_moves = 0, m_playerTargetCalls = 0;
  uint32_t m_defenceCalls = 0;

  // Moving
  uint32_t m_moveCalls = 0;

  // The team and the chat
  std::vector<uint32_t> m_invited;  // of the players around
  struct Member {
    int id = 0;
    AutoLasting absent;
  };

  struct Lasting {  // begins again when automatic play does
    AutoLasting dead, smallTeam, silent, closedDialog;
    AutoLasting ready;  // in town, with all errands done
    std::array<Member, 7> members{};
  } m_lasting;

  struct Errands {
    int step = 0;  // of the current one; 0: on the way
    uint8_t sell = 0, store = 0, deposit = 0, grocer = 0, pharmacist = 0, reputation = 0, driver = 0;
    bool driverFound = false;
    AskedItems asked;  // of the current one
  } m_errands;
  struct {
    int count = 0;  // in a row, without the player
    bool isDead = false;
    Deadline inARow;  // until then, another one counts as well
  } m_deaths;
  bool m_runs = false;
  bool m_isBeingSet = false;  // see update
};
inline Global<AutoPlay> autoPlay;
