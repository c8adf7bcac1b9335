#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "core/Global.h"
#include "core/memory/KNode.h"
#include "older/world/map/KIpotLeaf.h"
#include "older/world/skills/KMissleRes.h"

class KITabFile;
class KSkill;
struct CellPlace;

namespace MissleMove {  // m_MoveKind; others stay where they are
inline constexpr int kLine = 1, kCircle = 3, kSpiral = 4, kHoming = 5, kArc = 7, kStraight = 8, kReturn = 100;
}

// What the table of missiles gives to each missile of a kind. A skill may change it.
struct MissleSettings {
  int m_MoveKind = 0;
  int m_FollowKind = 0;    // 0: lets its target go at 31 map units
  int m_MissleHeight = 0;  // above the ground, in 1/1024 map units
  int m_Zspeed = 0, m_Zacc = 0;
  int m_LifeTime = 0;                     // ticks; in flight the tick at which it ends
  int m_Speed = 0;                        // map units a tick
  int m_CollidRange = 0, m_DmgRange = 0;  // cells
  int m_ColVanish = 0;                    // ends at its first hit
  int m_CanColFriend = 0, m_CanSlow = 0, m_IsRangeDmg = 0, m_AutoExplode = 0, m_DmgInterval = 0;
  int m_Param1 = 0, m_Param2 = 0, m_Param3 = 0;
  int m_RedLum = 255, m_GreenLum = 255, m_BlueLum = 255;
  uint16_t m_LightRadius = 50;  // 0: gives no light
};

struct KMissleTemplate : MissleSettings {  // a row of "\settings\Missles.txt"
  int m_Id = 0;                            // 0: no such row
  int m_ResponseSkill = 0;
  int m_MultiShow = 0;  // half of the missiles use the second set of states
  int m_ColFollowTarget = 0;
  std::string m_MissleName;
  MissleLoop loop;
  std::array<MissleStates, 2> states{};

  int GetInfoFromTabFile(KITabFile*, int row);  // 0: no such row

  // Nothing calls this.
  int GetInfoFromTabFile(int row);
};

class KMisslesLib {  // all templates, by their id
 public:
  static constexpr int kSize = 1000;
  void load(KITabFile&);
  const KMissleTemplate& operator[](int id) const;  // an empty one for a wrong id

  // Nothing calls this.
  int count() const;

 private:
  std::array<std::unique_ptr<KMissleTemplate>, kSize> m_templates;
};
extern Global<KMisslesLib> g_MisslesLib;

struct KLightInfo {
  int x = 0, y = 0, z = 0;
  uint32_t color = 0;  // ARGB
  int radius = 0;
};

struct TMissleForShow {  // where a missile that only shows an effect appears
  int x = 0, y = 0;
  int npc = 0;  // follows this character; 0: stays at the point
  int launcher = 0;
};

// What the cast decides.
struct MissleCast {
  int m_Launcher = 0;
  uint32_t m_LauncherId = 0;
  int m_ParentMissle = 0;  // 0: launched by the character itself
  int m_FollowTarget = 0;  // slot of a character; 0: none
  int m_ResponseSkill = 0, m_SkillLevel = 0;
  int m_EnChance = 0, m_Extra = 0;
  int m_RelationMask = 0;  // whom it hits
  int m_MaxHitCount = 0;   // of one hit; 0: no limit
  int m_MissRate = 0;
  int m_NoHitScan = 0, m_ModifyLifeTime = 0, m_TargetSelf = 0;
  int m_LauncherBound = 0;  // 1: starts only if the launcher hasn't moved; 2: and flies only so long
  int m_LauncherX = 0, m_LauncherY = 0;
  int m_FollowLauncher = 0;  // starts as far from the launcher as it was created
  int m_FlyEvent = 0, m_FlyEventTime = 0, m_CollideEvent = 0, m_VanishEvent = 0, m_StartEvent = 0;
  int m_MustBeHit = 0, m_ByMissle = 0, m_UseAR = 0, m_DoHurt = 0;
  int m_MaxShadowNum = 0, m_NeedShadow = 0, m_MagicFlag = 0;
  int m_StartFrame = 0;  // the age at which it begins to fly
  int m_LaunchTime = 0;  // world tick
  int m_LaunchX = 0, m_LaunchY = 0;
  int m_StartDir = 0, m_Dir = 0;  // of 64
  int m_DirX = 0, m_DirY = 0;     // the direction as a vector of length 1024
  int m_Generation = 0;           // how many missiles' events led to it
  int m_Straight = 0, m_ArriveTime = 0, m_EndTime = 0;
};

// A missile in flight, or an effect without flight. `Missle[slot]` holds them; `MissleSet` hands out the
// slots.
class KMissle : public MissleSettings, public MissleCast {
 public:
  KMissle();
  virtual ~KMissle();
  KMissle(const KMissle&) = delete;
  KMissle& operator=(const KMissle&) = delete;

  KIndexNode m_RegionNode;
  int m_SlotIndex = -1;  // -1: free
  eMissleStatus m_Status = MissleWaits;
  int m_SubWorldIdx = 0, m_RegionIdx = -1;
  int m_MapX = 0, m_MapY = 0;  // cell
  int m_OffX = 0, m_OffY = 0;  // in the cell, 1/1024 map units
  int m_Height = 0;            // map units
  int m_CurrentFrame = 0;      // age in ticks
  int m_VanishFrame = 0;
  int m_LastHitNpc = 0;
  int m_MoveCounter = 0, m_TurnFrame = 0, m_CircleDir = 0;
  bool m_OnlyShown = false;  // neither flies nor ages
  KMissleRes m_Res;
  SceneLeaf m_SceneNode;

  void take(const KMissleTemplate&);  // begins as a new missile of that kind
  void Release();
  int Remove();  // with its place in the region
  void GetMpsPos(int* x, int* y) const;

  // Flight
  int Activate();  // one tick; 0: it has ended
  int DoWait();
  void DoFly() { m_Status = MissleFlies; }
  int PrePareFly();  // 0: it mustn't start
  void OnFly();
  int CheckBeyondRegion(int dx, int dy);  // moves it; 0: off the map
  int FsCheckCollision();                 // -1: on the ground
  int CheckNearestCollision() const;
  int ProcessCollision();
  int ProcessCollision(int launcher, int region, int cellX, int cellY, int range, int relationMask);
  void DoCollision();
  void DoVanish();

  // Pictures
  void Paint();  // while a frame is drawn
  int CreateSpecialEffect(eMissleStatus, int x, int y, int z, int npc);
  static int CreateMissleForShow(const char* image, const char* info, const char* sound,
                                 const TMissleForShow*);

  // Nothing calls these.
  int Init(int = 0, int = 0, int = 0, int = 0, int = 0);
  void GetLightInfo(KLightInfo*) const;
  static int drawSpecial() { return 1; }
  static int ProcessDamage(int, int) { return 0; }
  static int GetOffsetAxis(int subWorld, int region, int cellX, int cellY, int dx, int dy, int& outRegion,
                           int& outCellX, int& outCellY);
  void OnCollision() {}
  void OnVanish() {}
  void OnWait() {}

 private:
  using Event = int (KSkill::*)(KMissle*) const;
  void callSkill(Event);
  void placeInScene();
  void move();
  void home();
  void circle();
  void vanishWithEffect();
  void goTo(const CellPlace&);
};
