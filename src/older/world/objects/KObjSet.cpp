/*
 * Hands out the slots of Object_ and fills them from the tables in the settings. Objects enter
 * through ClientAdd, called directly or for the records of a region's file; it finds the region,
 * lets AddData fill a slot from the table row, and then applies the values of the single object.
 * Each slot from 1 up is in either the free or the used list, and the searches walk the used one.
 * Slot 0 is not handed out, so 0 can mean "nothing found" and end a walk.
 */
#include "older/world/objects/KObjSet.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>

#include "core/packs/KPakFile.h"
#include "core/settings/ListCount.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/KRegion.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/map/RegionData.h"
#include "older/world/objects/KObj.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"

namespace {

constexpr int kSlots = decltype(Object_)::Object::kSize;
constexpr int kFirstServerId = 1000;
constexpr int kReservedTicks = 100800;

// Columns of the table of objects. The second picture has the same ones from kFile2 on.
enum Column {
  // Names without a number continue from the one before: kScript is 4, kLife is 7 and kFrames2 is
  // 45.
  kName = 1,
  kKind = 3,
  kScript,
  kFile,
  kSound,
  kLife,
  kHeight = 9,
  kFrames = 22,
  kBar = 29,
  kFile2 = 44,
  kFrames2,
  kHidden = 52
};

// Returns at most 79 characters. The bounded length keeps the read inside the buffer even if no
// closing zero was written.
std::string cell(KTabFile& table, int row, int column) {
  char value[80];
  table.GetString(row, column, "", value, sizeof value);
  return {value, strnlen(value, sizeof value - 1)};
}

struct ObjSprite {
  std::string file;
  int frames = 1, firstFrame = 0, directions = 1, firstDirection = 0, interval = 0, centerX = 0, centerY = 0;
};

// Reads the file from its own column and then seven neighbouring ones, so the statements must stay
// in the order of the columns. From kFrames that is 22 to 28, just before kBar; from kFrames2 it
// is 45 to 51, just before kHidden. Empty cells take their value from absent.
ObjSprite spriteOf(KTabFile& table, int row, int fileColumn, int column, const ObjSprite& absent) {
  const auto next = [&](int missing) { return numberIn(table, row, column++, missing); };
  ObjSprite sprite{cell(table, row, fileColumn)};
  if (sprite.file.empty()) sprite.file = absent.file;
  sprite.frames = next(absent.frames);
  sprite.firstFrame = next(absent.firstFrame);
  sprite.directions = next(absent.directions);
  sprite.firstDirection = next(absent.firstDirection);
  sprite.interval = next(absent.interval);
  sprite.centerX = next(absent.centerX);
  sprite.centerY = next(absent.centerY);
  return sprite;
}

// The file and its counts come first, because the current frame and direction refer to them.
void show(KSprControl& image, const ObjSprite& sprite) {
  image.SetSprFile(sprite.file, sprite.frames, sprite.directions, sprite.interval);
  image.SetCurFrame(sprite.firstFrame);
  image.SetCurDir(sprite.firstDirection);
  image.SetCenterPos(sprite.centerX, sprite.centerY);
}

#pragma pack(push, 1)
// Read from the file byte for byte, so the packing and the order of fields are part of the format,
// including the unused bytes.
struct RegionObject {  // in a region's file; its name follows
  int32_t row;
  int16_t state;
  uint8_t unused1[2];
  int32_t x, y;
  uint8_t unused2[4];
  int8_t direction;
  uint8_t unused3;
  uint16_t nameLength;
};
#pragma pack(pop)
static_assert(sizeof(RegionObject) == 24);

}  // namespace

KObjSet::KObjSet() { Init(); }
KObjSet::~KObjSet() = default;

int KObjSet::Init() {
  m_FreeIdx.Init(kSlots);
  m_UseIdx.Init(kSlots);
  // Starts above 0, which keeps slot 0 out of circulation.
  for (int slot = kSlots - 1; slot > 0; --slot) m_FreeIdx.Insert(slot);
  const bool hasObjects = m_ObjData.Load("\\settings\\obj\\ObjData.txt");
  const bool hasMoney = m_MoneyObj.Load("\\settings\\obj\\MoneyObj.txt");
  // White comes first, so classes the colour file does not cover, or all of them if it does not
  // load, stay white.
  m_NameColorTable.fill({255, 255, 255});
  KIniFile colors;
  if (colors.Load("\\settings\\obj\\ObjNameColor.ini")) {
    const int count = listCount(colors, "List", "Count", static_cast<int>(m_NameColorTable.size()));
    for (int i = 0; i < count; ++i) {
      // The lambda holds its own copy of the section name. A missing part counts as 0, and the
      // cast keeps the low byte, so 256 would also become 0.
      const auto part = [&, section = std::to_string(i)](const char* key) {
        int value = 0;
        colors.GetInteger(section.c_str(), key, 0, &value);
        return static_cast<uint8_t>(value);
      };
      m_NameColorTable[static_cast<size_t>(i)] = {part("R"), part("G"), part("B")};
    }
  }
  m_ShowName = 0;
  // The colours are optional; without either table the result is 0.
  return hasObjects && hasMoney;
}

// Fills a slot but does not link it into the region; ClientAdd does that. Any refusal returns -1
// before the lists are touched, so no slot is lost.
int KObjSet::AddData(int row, int flag, int region, int cellX, int cellY, int offX, int offY) {
  const int slot = FindFree();
  if (row < 1 || row >= m_ObjData.GetHeight() || region < 0 || flag || !slot) return -1;
  KObj& object = Object_[slot];
  object.Release();
  const int line = row + 1;
  object.m_DataID = row;
  object.m_Kind = ObjKind::kMapObj;
  const std::string kind = cell(m_ObjData, line, kKind);
  // "LoopSound" is found by "Loop". "Box" has three letters, so its closing zero is compared as
  // well and "Boxes" does not match. Without any match the kind stays kMapObj.
  for (int i = 0; i < ObjKind::kCount; ++i) {  // four letters decide
    if (std::strncmp(kind.c_str(), g_szObjKind[static_cast<size_t>(i)], 4) != 0) continue;
    object.m_Kind = i;
    break;
  }
  object.m_Name = cell(m_ObjData, line, kName);
  object.m_ChangeName = cell(*g_ObjChangeName, line, 2);
  object.SetScriptFile(cell(m_ObjData, line, kScript).c_str());
  object.m_SoundFile = cell(m_ObjData, line, kSound);
  object.m_LifeTime = numberIn(m_ObjData, line, kLife);
  object.m_Column8 = numberIn(m_ObjData, line, 8, 1);
  object.m_Height = numberIn(m_ObjData, line, kHeight);
  object.m_Column16 = numberIn(m_ObjData, line, 16);
  for (int i = 0; i < 4; ++i)
    object.m_Column17To20[static_cast<size_t>(i)] = numberIn(m_ObjData, line, 17 + i, 255);
  object.m_Column21 = numberIn(m_ObjData, line, 21);
  // Fifteen cells, columns 29 to 43, which end right before kFile2.
  for (size_t i = 0; i < object.m_Bar.size(); ++i)
    object.m_Bar[i] = static_cast<uint8_t>(numberIn(m_ObjData, line, kBar + static_cast<int>(i)));

  const ObjSprite first = spriteOf(m_ObjData, line, kFile, kFrames, {});
  // The first picture serves as the default, so a row without a second one shows the same picture
  // while falling.
  const ObjSprite second = spriteOf(m_ObjData, line, kFile2, kFrames2, first);
  show(object.m_Image, first);
  show(object.m_Image2, second);
  // Scales to 64 directions: 3 of 8 gives 24. The test avoids a division by zero when the table
  // says 0 directions.
  object.SetDir(first.directions ? first.firstDirection * 64 / first.directions : 0);
  object.m_Hidden = numberIn(m_ObjData, line, kHidden) > 0;

  object.m_RegionNode.m_index = slot;
  object.m_Index = slot;
  object.m_SubWorldIdx = 0;
  object.m_RegionIdx = region;
  object.m_RegionID = SubWorld->region(region).m_RegionID;
  object.m_MapX = cellX;
  object.m_MapY = cellY;
  object.m_OffX = offX;
  object.m_OffY = offY;
  // The slot changes lists at the very end, once the record is complete.
  m_FreeIdx.Remove(slot);
  m_UseIdx.Insert(slot);
  return slot;
}

// The values of the single object are laid over those of its table row. Returns the slot, or -1
// when the row, the place or the supply of slots does not allow it.
int KObjSet::ClientAdd(int worldId, int row, int state, int dir, int frame, int x, int y,
                       const KCObjItemInfo& info, uint32_t lockOwner) {
  if (row < 1 || row >= m_ObjData.GetHeight()) return -1;
  int region = -1, cellX = 0, cellY = 0, offX = 0, offY = 0;
  // A region that stays at -1 makes AddData refuse the object.
  SubWorld->Mps2Map(x, y, region, cellX, cellY, offX, offY);
  const int slot = AddData(row, 0, region, cellX, cellY, offX, offY);
  if (slot < 1) return -1;
  KObj& object = Object_[slot];
  object.SetWorldID(worldId);
  // A direction of 0 or more wins, and the frame is then ignored for the main picture. A negative
  // direction with no frame keeps what the table says.
  if (dir >= 0) {
    object.SetDir(dir);
  } else if (frame >= 1) {
    object.m_Image.SetCurFrame(frame);
  }
  // Must follow AddData, because opening copies m_LifeTime and the sound comes from the table row.
  object.SetState(state, info.playSound);
  if (object.m_Kind == ObjKind::kItem && info.dropped) {
    object.m_DropState = DropState::Falls;
    // A frame of 1 or more starts the fall part of the way through.
    if (frame >= 1) object.m_Image2.SetCurFrame(frame);
  }
  // The order differs from that of the fields: 0 and 1 are the two values, 2 the width and 3 the
  // height.
  object.m_ItemValue = info.values[0];
  object.m_ItemWidth = info.values[2];
  object.m_ItemHeight = info.values[3];
  object.m_ItemValue2 = info.values[1];
  object.m_ColorClass = info.colorClass;
  // A class outside the table takes the colour of entry 0.
  const bool isClass = info.colorClass >= 0 && info.colorClass < static_cast<int>(m_NameColorTable.size());
  object.m_NameColor = m_NameColorTable[isClass ? static_cast<size_t>(info.colorClass) : 0];
  object.m_PickLockOwner = lockOwner;
  object.m_PickLock = info.reserved;
  // KObj::Activate counts this down, and does so when the lock is exactly 1.
  object.m_PickLockTime = info.reserved ? kReservedTicks : 0;
  // Drops the other name that AddData read. A name that comes with the object replaces the one
  // from the table, and an empty one leaves it.
  object.m_ChangeName.clear();
  if (!info.name.empty()) object.m_Name = info.name;
  SubWorld->region(region).AddObj(slot);
  return slot;
}

// The first number of the 12-byte head is the count of records, but the bytes left also limit the
// loop, so a count that is too high ends with the data. Records read before a break stay, and the
// result is still 1.
int KObjSet::ClientAddRegionObj(KPakFile* file, unsigned size) {
  constexpr unsigned kHead = 12;
  if (!file || size < kHead) return 0;
  uint32_t head[3] = {};
  if (file->Read(head, kHead) != kHead) return 0;
  unsigned left = size - kHead;
  for (uint32_t i = 0; i < head[0] && left >= sizeof(RegionObject); ++i) {
    RegionObject record;
    if (file->Read(&record, sizeof record) != sizeof record) break;
    left -= sizeof record;
    // Compared before subtracting, since left is unsigned and would wrap around.
    if (record.nameLength > left) break;
    left -= record.nameLength;
    file->Seek(record.nameLength, SEEK_CUR);
    // World id 0 marks the object as known only here. Kinds that the server controls, such as
    // boxes and doors, are skipped, and so are rows with an unknown kind.
    if (CheckClientKind(GetDataIDKind(record.row)) == 1)
      ClientAdd(0, record.row, record.state, record.direction, 0, record.x, record.y, {});
  }
  return 1;
}

bool KObjSet::ClientLoadRegionObj(const char* folder, int column, int row) {
  if (!folder || !*folder) return false;
  KPakFile file;
  if (!file.Open(regionFile(folder, {column, row}, "Obj_C.dat").c_str())) return false;
  return ClientAddRegionObj(&file, static_cast<unsigned>(file.Size())) != 0;
}

void KObjSet::Remove(int slot) {
  // A slot that is not in use is left alone, so removing it twice does not put it into the free
  // list twice.
  if (!m_UseIdx.IsLinked(slot)) return;
  // The player's target is dropped first; otherwise it would point at whatever gets this slot
  // next.
  if (Player[1].hasNpc() && Player[1].npc().m_TargetObj == slot) Player[1].npc().m_TargetObj = 0;
  Object_[slot].Release();
  m_UseIdx.Remove(slot);
  m_FreeIdx.Insert(slot);
}

void KObjSet::RemoveIfClientOnly(int slot) {
  if (CheckClientKind(Object_[slot].m_Kind) == 1) Remove(slot);
}

// Unlike AddData this compares the whole name, so a cell that matches in its first four letters
// alone gives -1 here.
int KObjSet::GetDataIDKind(int row) {
  if (row < 1 || row >= m_ObjData.GetHeight()) return -1;
  const std::string kind = cell(m_ObjData, row + 1, kKind);
  const auto found = std::find(g_szObjKind.begin(), g_szObjKind.end(), kind);
  return found == g_szObjKind.end() ? -1 : static_cast<int>(found - g_szObjKind.begin());
}

// 1 for kinds that exist on this side alone, 0 for the other valid kinds, and -1 for numbers that
// are no kind. Callers that want the first group must compare with 1, as -1 is true as well.
int KObjSet::CheckClientKind(int kind) {
  switch (kind) {
    case ObjKind::kMapObj:
    case ObjKind::kBody:
    case ObjKind::kLoopSound:
    case ObjKind::kRandSound:
    case ObjKind::kLight: return 1;
    default: return kind >= 0 && kind < ObjKind::kCount ? 0 : -1;
  }
}

int KObjSet::FindID(int worldId) const {
  // Objects made here all carry world id 0, so a small id must not be searched for or it would hit
  // the first of them.
  if (worldId < kFirstServerId) return 0;
  for (int slot = GetNextIdx(0); slot; slot = GetNextIdx(slot))
    if (Object_[slot].m_WorldID == worldId) return slot;
  return 0;
}

int KObjSet::FindName(const char* name) const {
  if (!name || !*name) return 0;
  for (int slot = GetNextIdx(0); slot; slot = GetNextIdx(slot))
    if (Object_[slot].m_Name == name) return slot;
  return 0;
}

// Finds the object nearest to the sight line through a point of the screen. The line is given by
// where that point lies at height 0 and at 120, and the distance is measured sideways at the
// object's own y.
int KObjSet::SearchObjAt(int screenX, int screenY, int maxDistance) const {
  constexpr int kPersonHeight = 120;
  const int sx = screenX - static_cast<int>(origin.x), sy = screenY - static_cast<int>(origin.y);
  int x0 = sx, y0 = sy, x1 = sx, y1 = sy;  // the same point of the screen, at two heights
  SubWorld->GetMpsByLocalPosition(x0, y0, 0);
  SubWorld->GetMpsByLocalPosition(x1, y1, kPersonHeight);
  const int dx = x0 - x1, dy = y0 - y1;
  // The distance must be strictly smaller, so one at exactly maxDistance is not taken, and of two
  // equally near the first in the list wins.
  int nearest = maxDistance, result = 0;
  for (int slot = GetNextIdx(0); slot; slot = GetNextIdx(slot)) {
    const KObj& object = Object_[slot];
    // Any result but 0 excludes the object, which leaves items, money, boxes, doors and props.
    if (object.m_RegionIdx < 0 || object.m_Kind == ObjKind::kTrap || CheckClientKind(object.m_Kind)) continue;
    int x = 0, y = 0;
    object.GetMpsPos(&x, &y);
    if (static_cast<int>(origin.y) + y < y0 || y0 < y - object.m_Height - 80) continue;
    // With x0 = 100, y0 = 200, dx = 10 and dy = 120, an object at y = 140 meets the line at 100 +
    // 60 * 10 / 120 = 105; if its x is 108, the distance is 3. A dy of 0 would divide by zero, so
    // the line then counts as upright.
    const int distance = std::abs(x0 + (dy ? (y0 - y) * dx / dy : 0) - x);
    if (distance >= nearest) continue;
    nearest = distance;
    result = slot;
  }
  return result;
}

uint32_t KObjSet::GetNameColor(int colorClass) const {
  const bool isClass = colorClass >= 0 && colorClass < static_cast<int>(m_NameColorTable.size());
  const engine::Color3B color = m_NameColorTable[isClass ? static_cast<size_t>(colorClass) : 0];
  // Red is the lowest byte: the parts 1, 2, 3 give 0x030201. The top byte stays 0.
  return color.r | static_cast<uint32_t>(color.g) << 8 | static_cast<uint32_t>(color.b) << 16;
}
