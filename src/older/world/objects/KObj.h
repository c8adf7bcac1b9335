#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "core/KPolygon.h"
#include "core/memory/KNode.h"
#include "engine/base/Geometry.h"
#include "older/world/looks/KRUImage.h"
#include "older/world/looks/KSprControl.h"
#include "older/world/map/KIpotLeaf.h"

namespace ObjKind {
inline constexpr int kMapObj = 0, kBody = 1, kBox = 2, kItem = 3, kMoney = 4, kLoopSound = 5, kRandSound = 6,
                     kLight = 7, kDoor = 8, kTrap = 9, kProp = 10, kCount = 11;
}
extern const std::array<const char*, ObjKind::kCount> g_szObjKind;  // their names in the tables

enum class DropState : int { Lies = 0, Falls = 1, Glints = 2 };

// What a free record has.
struct ObjValues {
  int m_WorldID = -1;  // on the server; 0: known only here
  int m_DataID = -1;   // row of its template
  int m_Kind = 0;
  int m_Index = 0;  // its slot; 0: free
  int m_RegionID = -1;
  int m_SubWorldIdx = 0, m_RegionIdx = -1;
  int m_MapX = 0, m_MapY = 0, m_OffX = 0, m_OffY = 0;
  int m_PickLock = 0, m_PickLockTime = 0;  // reserved for one character, in ticks
  uint32_t m_PickLockOwner = 0;            // its id
  uint32_t m_GivenUpBy = 0;                // the character that no longer tries to pick it up
  int m_Dir = 0;
  int m_State = 0;                     // box, door: 1 open; trap: 2 gone off
  int m_LifeTime = 0, m_OpenTime = 0;  // ticks
  std::array<int, 2> m_TrapTarget{};
  std::string m_Name, m_ChangeName;
  uint32_t m_ScriptId = 0;
  int m_ColorClass = 0;
  int m_ItemValue = 0, m_ItemWidth = 0, m_ItemHeight = 0, m_ItemValue2 = 0;
  SharedText m_SoundFile;
  KSprControl m_Image, m_Image2;  // the second one shows how an item falls
  DropState m_DropState = DropState::Lies;
  KRUImage m_Represent;
  SceneLeaf m_SceneLeaf;
  int m_Height = 0;
  int m_Column8 = 1, m_Column16 = 0, m_Column21 = 0;  // of the table of objects; nothing reads them
  std::array<int, 4> m_Column17To20{};
  engine::Color3B m_NameColor{255, 255, 255};
  std::array<uint8_t, 15> m_Bar{};
  bool m_NodeCleared = false;
};

// Something that lies on the map. `Object_[slot]` holds them; `ObjSet` hands out the slots.
class KObj : public ObjValues {
 public:
  KObj();
  ~KObj();
  KObj(const KObj&) = delete;
  KObj& operator=(const KObj&) = delete;

  KIndexNode m_RegionNode;
  KPolygon m_Polygon;
  int m_Hidden = 0;  // never drawn

  void Release();
  void SetWorldID(int id) { m_WorldID = id > 0 ? id : 0; }
  int GetKind() const { return m_Kind; }
  void giveUp(uint32_t npcId);  // automatic play of that character leaves it alone for ten minutes
  bool isGivenUpBy(uint32_t npcId) const { return m_GivenUpBy && m_GivenUpBy == npcId; }
  void GetMpsPos(int* x, int* y) const;

  void SetState(int state, int playSound);
  int SetDir(int dir);  // 1: changed
  void SetScriptFile(const char* name);

  void Activate();  // one tick
  void Draw();      // while a frame is drawn
  void DrawInfo();  // its name
  void Remove(int playSound, int keepSlot = 0);

  void PlaySound() const;

  // Nothing calls these.
  void SetIndex(int index) { m_Index = index > 0 ? index : 0; }
  void SetLifeTime(int ticks) { m_LifeTime = ticks > 0 ? ticks : 0; }
  void BoxOpen();
  void BoxClose();
  void DoorOpen();
  void DoorClose();
  void SetImageDir(int dir);
  int GetSoundPan() const;
  static int GetSoundVolume() { return 0; }
  static void PlayLoopSound() {}
  static void PlayRandSound() {}
  void ExecScript(int player, int a = 0, int b = 0) const;
  int ExecScriptFiled(int player, const char* file, const char* function, int a, int b, const char* text1,
                      const char* text2, int c) const;
  static void CastSkill(int, int = 0) {}
  static void DrawBorder() {}
  static void PolygonChangeToBar(const KPolygon&, int cellWidth, int cellHeight, int columns, int rows,
                                 uint8_t* out);

 private:
  bool stepItem();  // true: it falls
  bool prepareDrawing();
};
