#pragma once
#include <climits>

#include "core/Global.h"
#include "older/world/map/Cells.h"
#include "older/world/player/AutoPlaySettings.h"
#include "older/world/shell/Deadline.h"

class KNpc;

namespace PickKind {  // what was found
inline constexpr int kColored = 2, kMoney = 3, kNamed = 5;
}

// Decides what a character does that is free for a command. The server drives most of them; the client drives
// the local player (PlayerAI.cpp) and the animals that only decorate the map. Automatic play is in autoplay/.
class KNpcAI {
 public:
  void Activate(int slot);

  int m_NpcIndex = 0;  // the one that is being processed
  int m_PickKind = 0;
  int m_AttackPause = 0, m_AttackCount = 0;

  // The local player
  static constexpr int kNearFriend = 47;  // map units; he goes no closer to somebody whom he follows
  void ProcessPlayer();
  void FollowPeople(int target);
  void FollowObject(int object);
  void loseFriend(int slot);  // somebody falls or goes out of sight: the local player stops following him
  void mainSkillattack(int slot, int which);  // 0: the left skill
  void mainPickItem(int slot);
  void Setscpos(int slot, int = 0, int = 0);
  void GotoWhere(int x, int y, int mode);
  void CommonActionWithPlayer();  // runs to a random place nearby
  void CommonActionWithPlayer(int slot, int rangeX, int rangeY);

  // Searching around a character
  int GetNearestCharacter(int relationMask, int slot, int kind, int maxDistance, int except = 0) const;
  int GetNearestObject(int slot, const AutoPickUp*, int* pickKind) const;
  // In one cell. `kind` 0: `value` is a mask of relations, 1: a template, 2: a server id.
  static int FindNpcAuto(const CellPlace&, int slot, unsigned value, int kind, int maxDistance);
  static int FindObjectAuto(const CellPlace&, int slot, const AutoPickUp*, int* pickKind);

  // Animals that only decorate the map
  int ProcessShowNpc();
  int KeepActiveRange();
  int IsPlayerCome() const;
  int DoShowFlee(int from);

  // Nothing calls these.
  void Activate_New(int slot);
  static bool AiCheckDistance(int x1, int y1, int x2, int y2, int limit);
  // Another automatic play (unused/AutoFight.cpp)
  void FollowCharacter(int slot, int radius, int, int seconds);
  int KeepActiveCharacter(int radius, int slot);
  int KeepActiveJiaoBen(int radius, int slot, int x, int y);
  void MoveJiaoBen(int slot);
  void MoveYaBiao(int slot);
  int AutoMovePickUp(int slot, int object, int x, int y, int pickKind, int radius);
  void FollowAttackCharacter(int enemy, int player, int, int seconds);
  // Characters that fight in a world without a server (unused/CombatAI.cpp)
  void ProcessAIType01() { fight(1); }
  void ProcessAIType02() { fight(2); }
  void ProcessAIType03() { fight(3); }
  void ProcessAIType04() { fight(4); }
  void ProcessAIType05() { fight(5); }
  void ProcessAIType06() { fight(6); }
  void ProcessLuXianAi();
  void ProcessChargedart();
  void ProcessCompanion();
  void Flee(int from);
  bool InEyeshot(int slot) const;
  void KeepAttackRange(int target, int distance);
  void CommonAction();
  void CommonActionCompanion(int owner);
  void ReMoveCommonAction(int slot);
  void FollowAttack(int target);
  void FollowAttackCompanion(int target, int maxDistance);
  void FollowChargedart(int owner);
  void FollowCompanion(int owner);
  int GetNearestNpc(int relationMask) const;
  int GetNpcNumber(int relationMask) const;
  static int GetNearestObj(int) { return 0; }
  void TriggerMapTrap();
  static void TriggerObjectTrap() {}
  static void SetCurpos(int slot, int x, int y);

 private:
  KNpc& own() const;

  int m_friend = 0;        // whom the local player follows; 0: nobody, or an enemy
  int m_seller = 0;        // to whose stall he is going
  Deadline m_hasPickedUp;  // just now
  struct Pursuit {         // of an enemy, by hand
    int target = 0, nearest = INT_MAX;
    int ticks = 0;  // since he last came nearer, or the enemy ran
    void goOn(int distance);
    bool hasBegun() const { return nearest != INT_MAX; }
  } m_pursuit;
  int chooseEnemy() const;
  bool attackInTime(KNpc& own, const KNpc& target);  // of another automatic play

  // Only for functions that nothing calls
  void fight(int type, bool onRoute = false);
  bool capture();
  bool pickUp(KNpc& own, int radius);
  void attackTarget(KNpc& own, int slot, int radius, int seconds);
};
extern Global<KNpcAI> NpcAI;
