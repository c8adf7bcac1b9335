#pragma once
// The objects of the older world. Each is created at its first use; include its class's header to use it.
#include "core/Global.h"
#include "core/memory/Pool.h"

class KNpc;
class KNpcSet;
class KObj;
class KObjSet;
class KItem;
class KItemSet;
class KItemGenerator;
class KBuySell;
class KMissle;
class KMissleSet;
class KPlayer;
class KPlayerSet;
class KSubWorld;
class KSubWorldSet;
class KScenePlaceC;
class KSkillManager;
class FaceBook_link;

inline constexpr int kNpcSlots = 500;

// By slot. Valid slots begin at 1.
inline Global<Pool<KNpc, kNpcSlots>> Npc;
inline Global<Pool<KPlayer, 2>> Player;  // 1: the local player
inline Global<Pool<KItem, 1024>> Item;
inline Global<Pool<KObj, 256>> Object_;
inline Global<Pool<KMissle, 30000>> Missle;

inline Global<KNpcSet> NpcSet;
inline Global<KObjSet> ObjSet;
inline Global<KItemSet> ItemSet;
inline Global<KItemGenerator> ItemGen;
inline Global<KBuySell> BuySell;
inline Global<KMissleSet> MissleSet;
inline Global<KPlayerSet> PlayerSet;
inline Global<KSkillManager> g_SkillManager;

inline Global<KSubWorld> SubWorld;  // the current map
inline Global<KSubWorldSet> g_SubWorldSet;
inline Global<KScenePlaceC> g_ScenePlace;  // what of it is in view
inline Global<FaceBook_link> g_fp;         // finds a way and follows it
