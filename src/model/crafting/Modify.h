#pragma once
// The modes of the crafting window that change an owned item: modify, raise the level, open a socket.
#include "model/crafting/Formula.h"

// The type of the dialogue option that opened the window.
namespace MakeType {
enum : int {
  Gear = 5,
  Food = 6,
  Socket = 11,
  Drug = 34,
  FirstModify = 152,
  ChangeMaker = 154,
  AddMaker = 155,
  LastModify = 161,
  EquipMake = 162,
  EquipZsMake = 163,
  Level = 164,
};
}

constexpr bool isModifyGroupState(int type) {
  return type >= MakeType::FirstModify && type <= MakeType::LastModify;
}
constexpr bool isEquipMakeState(int type) { return type == MakeType::EquipMake; }
constexpr bool isEquipZsMakeState(int type) { return type == MakeType::EquipZsMake; }
constexpr bool isMakelvState(int type) { return type == MakeType::Level; }
constexpr bool isHoleMakeState(int type) { return type == MakeType::Socket; }
constexpr bool isModifyFamilyState(int type) {
  return type >= MakeType::FirstModify && type <= MakeType::Level;
}

struct SocketCounts {
  int open = 0, filled = 0;
  int total() const { return open + filled; }
};
SocketCounts countSockets(const _Object&);

// The chosen item, as far as prices and materials depend on it.
struct ModifyTarget {
  uint32_t thisId = 0;  // 0: none is chosen
  uint32_t kindFlags = 0;
  SocketCounts sockets = {};
  bool hasFormula = false;
  MaterialNeed extra = {};  // what raising the level takes besides the stones; id 0: nothing
};
ModifyTarget describeTarget(int type, const _Object&, const _ObjectBase* row);

std::vector<uint32_t> modifyStoneCandidates(int type);  // any one of these kinds will do
int modifyMaterialLevelForKind(int type, uint32_t kindFlags);
int modifyMaterialLevelFor(int type, const ModifyTarget&);
int modifyMaterialNeedFor(int type);
uint32_t modifyPriceFor(int type, const ModifyTarget&);  // no tax is added
uint8_t modifyCmdTypeFor(int type);

bool hasEnoughModifyMaterial(int type, const _Object& item, const ItemStore&);

// One row for each kind of stone, then the extra material. Choosing doesn't reduce `available`.
MaterialRows listStones(int type, const ModifyTarget&, const ItemStore&);
inline bool canChooseStone(const MaterialRow& row) {
  return row.chosen == 0 && row.available >= row.requiredCount;
}
// Choosing a stone clears the other stones. The extra material is chosen independently of them.
void chooseStone(int type, MaterialRows&, size_t index);
bool isModifyChoiceComplete(int type, const ModifyTarget&, const MaterialRows&);
