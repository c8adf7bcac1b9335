/*
 * Carries one thing on the map through its ticks, its drawing and its removal. Activate counts
 * down the reservation, steps the picture and the life as the kind demands, and then places the
 * object in the scene. Draw and DrawInfo share m_Represent, which prepareDrawing refills from the
 * current picture. Remove takes the object out of the scene and its region before ObjSet frees the
 * slot, so nothing may use the record afterwards. Script calls go through one helper that sets the
 * globals a script reads.
 */
#include "older/world/objects/KObj.h"

#include <algorithm>
#include <cstring>

#include "core/Random.h"
#include "core/files/NameHash.h"
#include "core/script/KLuaScript.h"
#include "core/text/Strings.h"
#include "engine/base/Log.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/KRegion.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/objects/KObjSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/scripts/KScriptSet.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/sound/PathSounds.h"

namespace {

// Life runs on below zero for loot. With m_LifeTime at 0, the ticks see 0, -1 and so on, and the
// one that sees -53, the 54th, removes it.
constexpr int kStaysAfterLife = 53;  // ticks that loot stays when its life has ended
constexpr size_t kLongestName = 79;

// Classes 1 to 3 have fixed colours, higher ones use the colour stored in the object, and zero or
// less gives white.
engine::Color3B colorOf(const KObj& object) {
  switch (object.m_ColorClass) {
    case 1: return {100, 100, 255};
    case 2: return {255, 0, 255};
    case 3: return {255, 255, 0};
    default: return object.m_ColorClass > 0 ? object.m_NameColor : engine::Color3B{255, 255, 255};
  }
}

}  // namespace

// The position of a name is its ObjKind value, because KObjSet turns the index of a match straight
// into a kind. Both lists must change together.
const std::array<const char*, ObjKind::kCount> g_szObjKind{
    "MapObj", "Body", "Box", "Item", "Money", "LoopSound", "RandSound", "Light", "Door", "Trap", "Prop"};

KObj::KObj() = default;
KObj::~KObj() = default;

void KObj::Release() {
  // Resets the base part alone. m_Hidden and m_RegionNode belong to KObj and keep their values
  // until AddData sets them again.
  static_cast<ObjValues&>(*this) = {};
  m_Polygon.Clear();
}

void KObj::GetMpsPos(int* x, int* y) const {
  SubWorld->NewMap2Mps(m_RegionIdx, m_MapX, m_MapY, m_OffX, m_OffY, *x, *y);
}

// A negative state changes nothing. State 1 gives a box or prop its full life as open time; state
// 0 clears that time for a box but leaves it for a prop.
void KObj::SetState(int state, int playSound) {
  if (state < 0) return;
  m_State = state;
  if (state == 1 && (m_Kind == ObjKind::kBox || m_Kind == ObjKind::kProp)) m_OpenTime = m_LifeTime;
  if (state == 0 && m_Kind == ObjKind::kBox) m_OpenTime = 0;
  if (playSound) PlaySound();
}

void KObj::BoxOpen() {
  DoorOpen();
  m_OpenTime = m_LifeTime;
}

void KObj::BoxClose() {
  DoorClose();
  m_OpenTime = 0;
}

// The sound plays when the state really changes, so opening an open door is silent.
void KObj::DoorOpen() {
  if (m_State != 1) PlaySound();
  m_State = 1;
}

void KObj::DoorClose() {
  if (m_State != 0) PlaySound();
  m_State = 0;
}

// Directions run from 0 to 63. Both pictures turn together, so that an item faces the same way
// while falling and when lying.
int KObj::SetDir(int dir) {
  if (dir < 0 || dir > 63 || dir == m_Dir) return 0;
  m_Dir = dir;
  m_Image.SetCurDir64(dir);
  m_Image2.SetCurDir64(dir);
  return 1;
}

void KObj::SetImageDir(int dir) {
  m_Image.SetTotalDir(std::max(m_Image.m_nDirCount, 1));
  m_Image.SetCurDir(dir);
  // Scales the direction of the picture to the 64 steps of SetDir: 2 of 8 becomes 2 * 64 / 8 = 16.
  // The count is raised to at least 1 above because it is the divisor here.
  SetDir(m_Image.m_nDir * 64 / m_Image.m_nDirCount);
}

// An empty or overlong name keeps the former id, while a name without ".lua" sets it to 0, meaning
// no script. The leading dot is dropped and the letters are lowered before hashing, since the hash
// must match the one the script is looked up by.
void KObj::SetScriptFile(const char* name) {
  if (!name || !*name || std::strlen(name) > kLongestName) return;
  std::string path(*name == '.' ? name + 1 : name);
  g_StrLower(path.data());
  m_ScriptId = path.find(".lua") != std::string::npos ? nameHash(path) : 0;
}

// Uses the same lock as a reservation, so Activate ends both together when the time runs out. The
// 10800 ticks make ten minutes at 18 ticks a second.
void KObj::giveUp(uint32_t npcId) {
  constexpr int kTicks = 10800;
  m_PickLock = 1;
  m_PickLockOwner = m_GivenUpBy = npcId;
  m_PickLockTime = kTicks;
}

void KObj::Activate() {
  if (m_Index < 1) return;
  // The lock falls on the tick that brings the time to exactly 0. A lock whose time is already 0
  // is not counted and therefore stays.
  if (m_PickLock == 1 && m_PickLockTime > 0 && --m_PickLockTime == 0) {
    m_PickLock = 0;
    m_PickLockOwner = m_GivenUpBy = 0;
  }
  constexpr int kOnGround = SceneLayer::kGround | SceneLayer::kAbove;  // the name is above all
  int layers = SceneLayer::kObjects | SceneLayer::kAbove;
  switch (m_Kind) {
    case ObjKind::kMapObj:
    case ObjKind::kLight:
    case ObjKind::kProp:
      if (m_State == 0) m_Image.GetNextFrame(1);
      break;
    case ObjKind::kBody:
      m_Image.GetNextFrame(0);
      // A body has no extra time: a life of 3 ends on the third tick. The return is needed because
      // Remove clears the record, and going on would put a freed slot back into the scene.
      if (m_LifeTime-- <= 1) return Remove(0);
      layers = kOnGround;
      break;
    case ObjKind::kBox:
    case ObjKind::kDoor:
      // An open box or door plays its frames forwards and a closed one backwards, so closing
      // reverses the opening.
      if (m_State) {
        m_Image.GetNextFrame(0);
      } else {
        m_Image.GetPrevFrame(0);
      }
      break;
    case ObjKind::kItem:
      // A falling item is placed among the standing objects, and one that has landed goes to the
      // ground layer.
      layers = stepItem() ? SceneLayer::kObjects | SceneLayer::kAbove : kOnGround;
      if (m_LifeTime-- <= -kStaysAfterLife) return Remove(0);
      break;
    case ObjKind::kMoney:
      m_Image.GetNextFrame(1);
      if (m_LifeTime-- <= -kStaysAfterLife) return Remove(0);
      layers = kOnGround;
      break;
    default: break;  // sounds and traps
  }
  int x = 0, y = 0;
  GetMpsPos(&x, &y);
  g_ScenePlace->MoveObject(SceneObject::kObject, m_Index, x, y, 0, m_SceneLeaf, layers);
}

// An item falls once, then lies still and glints now and then. The tick that ends the fall still
// returns true, so the change of layer comes one tick later.
bool KObj::stepItem() {
  constexpr uint32_t kGlintChance = 40;  // one in so many ticks
  switch (m_DropState) {
    case DropState::Falls:
      if (!m_Image2.GetNextFrame(0) || m_Image2.CheckEnd()) m_DropState = DropState::Lies;
      return true;
    case DropState::Glints:
      m_Image.GetNextFrame(0);
      if (m_Image.CheckEnd()) m_DropState = DropState::Lies;
      return false;
    case DropState::Lies:
      // Glints on average once in 40 ticks of lying; otherwise the picture is held at its start.
      if (g_Random(kGlintChance) == 0) {
        m_DropState = DropState::Glints;
      } else {
        m_Image.SetDirStart();
      }
      return false;
  }
  return false;
}

bool KObj::prepareDrawing() {
  // Refuses free slots, pictures without frames or file, hidden objects and regions outside 0 to
  // kRing - 1, so that GetMpsPos is not asked about a region that does not exist.
  if (m_Index < 1 || m_Image.m_nFrameCount < 1 || !m_Image.hasFile() || m_Hidden || m_RegionIdx < 0 ||
      m_RegionIdx >= map::kRing)
    return false;
  int x = 0, y = 0;
  GetMpsPos(&x, &y);
  // The falling picture is drawn from m_Image2, though the test above looks at m_Image for every
  // kind.
  const KSprControl& image = m_Kind == ObjKind::kItem && m_DropState == DropState::Falls ? m_Image2 : m_Image;
  m_Represent.oPosition = {x, y, 0};
  m_Represent.Color[3] = 255;
  m_Represent.bRenderFlag = KRUImage::kCentered;
  m_Represent.szImage = image.m_szFile;
  m_Represent.nFrame = static_cast<int16_t>(image.m_nFrame);
  return true;
}

void KObj::Draw() {
  if ((m_Kind == ObjKind::kProp && m_State != 0) || !prepareDrawing()) return;
  gameLayer().getIniDataForGame(1, &m_Represent, DrawKind::Images, false, 0, 0, 0);
}

void KObj::DrawInfo() {
  if ((m_Kind != ObjKind::kItem && m_Kind != ObjKind::kMoney) || !prepareDrawing()) return;
  gameLayer().DrawPrimitives_obj(m_Index, m_Represent, colorOf(*this), m_Name.c_str());
}

// With keepSlot the object leaves the scene but keeps its record, region and slot. Otherwise the
// region comes first, because ObjSet->Remove resets m_RegionIdx and m_Index.
void KObj::Remove(int playSound, int keepSlot) {
  if (playSound && m_Kind == ObjKind::kMoney) PlaySound();
  gameLayer().ClearObjNode(2, m_Index);
  g_ScenePlace->RemoveObject(SceneObject::kObject, m_Index, m_SceneLeaf);
  if (m_Index < 1 || keepSlot) return;
  if (m_SubWorldIdx >= 0 && m_RegionIdx >= 0) SubWorld->region(m_RegionIdx).RemoveObj(m_Index);
  ObjSet->Remove(m_Index);
}

void KObj::PlaySound() const { playSoundFile(m_SoundFile); }

int KObj::GetSoundPan() const {
  int x = 0, y = 0, ownX = 0, ownY = 0;
  GetMpsPos(&x, &y);
  Player[1].npc().GetMpsPos(&ownX, &ownY);
  // Five steps for each unit of horizontal distance: an object 20 units to the right of the player
  // gives 100, and one to the left is negative.
  return 5 * (x - ownX);
}

namespace {

// Scripts read these globals.
KLuaScript* prepareScript(uint32_t id, int player, int object) {
  // The globals are set anew before each call, since one script can serve many objects and
  // players.
  KLuaScript* const script = g_GetScript(id);
  if (!script) return nullptr;
  const std::pair<const char*, double> values[] = {
      {"PlayerIndex", player}, {"PlayerId", Player[player].m_dwPlayerID}, {"ObjIndex", object}};
  for (const auto& [name, value] : values) {
    lua_pushnumber(script->state(), value);
    script->SetGlobalName(name);
  }
  return script;
}

}  // namespace

void KObj::ExecScript(int player, int a, int b) const {
  if (player < 0 || !m_ScriptId) return;
  KLuaScript* const script = prepareScript(m_ScriptId, player, m_Index);
  if (!script) return engine::logLine(engine::LogLevel::Info, "objects", "no script for " + m_Name);
  KNpc& npc = Player[player].npc();
  // Set before the call so that it already holds while the script runs. A failed call resets it to
  // 0; after a successful one it stays.
  npc.m_ActionScriptId = m_ScriptId;
  const int top = script->SafeCallBegin();
  if (!script->CallFunction("main", 0, "dd", a, b)) npc.m_ActionScriptId = 0;
  script->SafeCallEnd(top);
}

// Returns 1 for a negative player or no file, -1 for a player without a figure, and 0 when the
// script is missing, fails or returns no number. Otherwise the result is the script's number cut
// to an integer, so those values can also come from the script.
int KObj::ExecScriptFiled(int player, const char* file, const char* function, int a, int b, const char* text1,
                          const char* text2, int c) const {
  if (player < 0 || !file) return 1;
  if (Player[player].m_nNpcIndex < 0) return -1;
  KLuaScript* const script = prepareScript(nameHash(file), player, m_Index);
  if (!script) {
    engine::logLine(engine::LogLevel::Info, "objects", std::string("no script ") + file + " for " + function);
    return 0;
  }
  int result = 0;
  const int top = script->SafeCallBegin();
  if (script->CallFunction(function, 1, "ddssdd", a, b, text1, text2, c, 0)) {
    if (lua_isnumber(script->state(), -1)) result = static_cast<int>(lua_tonumber(script->state(), -1));
  } else {
    Player[player].npc().m_ActionScriptId = 0;
  }
  script->SafeCallEnd(top);
  return result;
}

// Lays a grid of cells around the centre of the polygon and rates each by its corners: 0 for none
// inside, 1 for two or more, and 2 to 5 for exactly one. The output must hold columns * rows
// bytes.
void KObj::PolygonChangeToBar(const KPolygon& polygon, int cellWidth, int cellHeight, int columns, int rows,
                              uint8_t* out) {
  if (!out || cellWidth < 1 || cellHeight < 1 || columns < 1 || rows < 1) return;
  POINT center;
  polygon.GetCenterPos(center);
  for (int i = 0; i < columns * rows; ++i) {
    // With 3 columns of width 32, the first cell starts at -1 * 32 - 16, which is 48 left of the
    // centre, so the middle cell lies right around it.
    const int64_t left = center.x + (i % columns - columns / 2) * cellWidth - cellWidth / 2;
    const int64_t top = center.y + (i / columns - rows / 2) * cellHeight - cellHeight / 2;
    int inside = 0;
    uint8_t corner = 0;  // the one inside
    for (uint8_t k = 0; k < 4; ++k) {
      // Corners count from the top left: k % 2 moves right and k / 2 moves down, so 3 is the
      // bottom right and is stored as 5.
      if (!polygon.IsPointInPolygon(left + k % 2 * cellWidth, top + k / 2 * cellHeight)) continue;
      ++inside;
      corner = k;
    }
    out[i] = inside == 0 ? 0 : inside == 1 ? static_cast<uint8_t>(corner + 2) : 1;
  }
  // The middle cell is set whatever the corners say, so a polygon smaller than a cell still leaves
  // a mark.
  out[rows / 2 * columns + columns / 2] = 1;
}
