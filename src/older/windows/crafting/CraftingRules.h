#pragma once
// Which item goes into which slot of the crafting windows.
#include <array>
#include <optional>
#include <span>

class KItem;

enum class CraftingPage : int { Compound = 1, Distill = 5, Forge = 6, Enchase = 7, Atlas = 8 };
enum class CompoundMode : int { Refine = 2, GemStones = 3, Ores = 4 };

inline constexpr size_t kCraftingSlots = 16;
using CraftingSlots = std::array<int, kCraftingSlots>;  // items by their slots in `Item`; 0: empty

struct SlotRange {
  int first = 0, last = -1;  // `last` is included
  bool contains(int slot) const { return slot >= first && slot <= last; }
};
// Those whose items lie in the material room. Empty: the page has none.
SlotRange materialSlots(CraftingPage);

struct Placement {
  int slot = -1;                  // -1: refused
  const char* refusal = nullptr;  // the key of the reason; null: the player is told nothing
};
struct CraftingState {
  CraftingPage page = CraftingPage::Compound;
  CompoundMode mode = CompoundMode::Refine;
  CraftingSlots slots{};
  bool refusesSameMaterial = false;  // on the atlas page
};
Placement placementOf(const KItem&, const CraftingState&);

// The items to send, in order, without gaps among the materials. Nothing if a needed slot is empty.
std::optional<CraftingSlots> materialsToSend(const CraftingState&);
int filledSlots(const CraftingSlots&);
