// Treasure boxes. A box is used up when its wheel was spun; the golden one gives three times as much.
#include "protocol/Crafting.h"
#include "sandbox/realm/State.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Notices.h"

namespace realm {
namespace {

struct Prize {
  uint32_t baseId, count;
};
// The center, which the light never reaches, then the ring.
constexpr Prize kPrizes[stGetCowBoxInitCmd::kPrizes] = {
    {item::Fireworks, 3},       {item::IronOre, 10},
    {item::StarStone, 2},       {item::LargeHpPotion, 10},
    {ItemId::CraftingStone, 2}, {item::Silk, 8},
    {item::Dragonfly, 5},       {ItemId::PerfectStarStone, 1},
    {item::RawJade, 6},         {ItemId::FirstStarStone, 1},
    {ItemId::LockStone, 1},     {item::LargeMpPotion, 10},
    {item::GoldOre, 4},         {ItemId::FineStarStone, 2},
    {item::Crystal, 6},         {item::Rose, 9},
    {ItemId::FixingStone, 2}};
constexpr int kFrozenStopCell = 7;

struct OpenWheel {
  uint32_t boxId = 0;  // 0: none is open
  int stopCell = 0;    // kept until the prize is taken, so that nobody can draw another one
};
constexpr Saved<OpenWheel> kWheel{"treasure-wheel"};

_Object prizeAt(World& world, int cell, uint32_t boxId) {
  return makeItem(world, kPrizes[cell].baseId,
                  kPrizes[cell].count * (boxId == ItemId::TreasureChest2 ? 3 : 1));
}

void openBox(Player& player, const OpenTreasureBoxRequest& request) {
  if (request.baseId != ItemId::TreasureChest && request.baseId != ItemId::TreasureChest2) return;
  if (!findInBag(player, request.baseId)) return systemLine(player, "Bạn không còn rương báu loại này.");
  OpenWheel& wheel = kWheel.of(player);
  wheel.boxId = request.baseId;
  if (wheel.stopCell == 0)
    wheel.stopCell = player.world.isFrozen ? kFrozenStopCell : player.world.random(1, 16);
  stGetCowBoxInitCmd answer{.stopCell = wheel.stopCell, .boxBaseId = wheel.boxId};
  for (int cell = 0; cell < stGetCowBoxInitCmd::kPrizes; ++cell)
    answer.prizes[cell] = prizeAt(player.world, cell, wheel.boxId);
  player.send(answer);
}

void closeWheel(Player& player, const TreasureWheelClosed& closed) {
  OpenWheel& wheel = kWheel.of(player);
  const uint32_t boxId = std::exchange(wheel.boxId, 0);
  if (boxId == 0 || closed.neverSpun || !findInBag(player, boxId)) return;
  if (!giveItem(player, prizeAt(player.world, wheel.stopCell, boxId))) return;
  takeItem(player, boxId);
  wheel.stopCell = 0;
}

const Service kTreasureBox{
    on<OpenTreasureBoxRequest>("open-treasure", openBox),
    on<TreasureWheelClosed>("close-treasure", closeWheel),
};

}  // namespace
}  // namespace realm
