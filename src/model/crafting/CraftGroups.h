#pragma once
// The categories under which the crafting window lists items.
#include <cstdint>
#include <span>

#include "model/items/IdSet.h"

struct _ObjectBase;

struct CraftGroup {
  int id;
  const char* name;
  IdSet makeKeys;
};
inline constexpr int kOtherGroup = -1;

std::span<const CraftGroup> craftGroups();  // in the order of the list; kOtherGroup is the last
uint32_t makeKeyOf(const _ObjectBase&);
int getGroupIdForMakeType(uint32_t makeKey);
const char* getGroupName(int groupId);
