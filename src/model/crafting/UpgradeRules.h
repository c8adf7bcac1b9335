#pragma once
// Whether the items in a make-to box allow an operation, and what it costs.
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "protocol/ItemRecord.h"

struct _ObjectBase;

enum class MakeToPage { Change, Up, KaChange, KaMake };  // compose, star upgrade, soul inlay, soul lock

inline constexpr int kBoxSlotCount = 5, kMaxStars = 15, kDefaultComposeFactor = 4;
inline constexpr uint32_t kFirstHighGearLevel = 40;  // from here on stars need better stones

struct UpgradeOffer {
  std::vector<_Object> items;                           // in the order of the slots
  std::function<const _ObjectBase*(uint32_t)> findRow;  // by base id; null: no such row
  uint64_t silver = UINT64_MAX;                         // that the player can spend
  int composeFactor = kDefaultComposeFactor;
  std::optional<int> autoStarTarget = {};  // set while the automatic upgrade runs
};

struct UpgradeVerdict {
  bool allowed = false;
  std::string refusal = {};          // empty for an empty box
  std::optional<int64_t> cost = {};  // these two are set if the check came far enough to know them
  std::optional<int> percent = {};
  bool toastRefusal = false;
};

UpgradeVerdict checkUpgrade(MakeToPage, const UpgradeOffer&);

int composePercent(int factor);  // 3, 4 or 5 items for one
int nextComposeFactor(int factor);
bool isUpgradeStone(uint32_t baseId);  // it leaves the first slot to the equipment

// The slot for an item that is put into the box; nothing if there is no room.
std::optional<int> slotForItem(MakeToPage, uint32_t baseId, const std::function<bool(int slot)>& isEmpty);

// For a server that sends no result: judges by the box's first item and its number of items.
struct BoxSnapshot {
  std::optional<_Object> first = {};
  size_t itemCount = 0;
  uint64_t units = 0;  // of all stacks
};
bool looksSuccessful(MakeToPage, const BoxSnapshot& before, const BoxSnapshot& after);
