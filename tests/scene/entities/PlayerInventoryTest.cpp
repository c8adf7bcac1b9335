/*
 * Checks how the player's items react to adding, removing, swapping and splitting, and what
 * follows for the update event and the silver amount. Items enter through own and are looked up by
 * id or by place. The event is raised in a frame, so tests that count it must run one first.
 */
#include "scene/entities/EntityFixture.h"

namespace {

class PlayerInventory : public EntityFixture {
 protected:
  static stObjectLocation cell(uint16_t x, uint32_t type = LocationType::Bag) { return {type, 0, x, 0}; }
  void own(uint32_t id, uint32_t baseId, uint32_t count, stObjectLocation at, uint8_t locked = 0) {
    player().AddItem(
        _Object{.thisId = id, .baseId = baseId, .location = at, .count = count, .locked = locked},
        ItemAction::Refresh);
  }
  // An item that is gone counts as 0, the same as an empty one.
  uint32_t countOf(uint32_t id) { return player().findItem(id) ? player().findItem(id)->count : 0; }
};

TEST_F(PlayerInventory, ABurstOfChangesRaisesOneEvent) {
  int raised = 0;
  const Listening listening = app().events.on(events::kItemUpdated, [&] { ++raised; });
  for (uint16_t id = 1; id <= 20; ++id) own(id, kOre, 1, cell(id));
  test.frame();
  EXPECT_EQ(raised, 1);

  player().RemoveItem(99);
  test.frame();
  EXPECT_EQ(raised, 1);

  app().events.setEnabled(false);
  // A change made while events are off is not lost: it is raised in the first frame after they are
  // on again.
  player().RemoveItem(3);
  test.frame();
  app().events.setEnabled(true);
  test.frame();
  EXPECT_EQ(raised, 2);
}

TEST_F(PlayerInventory, TheSilverItemRulesTheSilverAmount) {
  const auto silver = [this] { return uint32_t{player().m_mainUserData.silver}; };
  own(1, kSilver, 500, cell(0));
  EXPECT_EQ(silver(), 500u);
  player().RefItemCount({.thisId = 1, .count = 420});
  feedOwnData();  // says 0
  EXPECT_EQ(silver(), 420u);
  player().RemoveItem(1);
  EXPECT_EQ(silver(), 0u);
}

TEST_F(PlayerInventory, AMovedItemTradesPlacesAcrossBothBagTypes) {
  own(1, kSword, 1, cell(0, LocationType::Worn));
  own(2, kOre, 1, cell(3, LocationType::SubBag));
  // The ore lies in the SubBag at 3 and the sword goes to the Bag at 3. Both types name the same
  // place, so the ore has to move to the sword's old one.
  player().SwapItem({.thisId = 1, .to = cell(3)});
  EXPECT_EQ(player().getItemByLocation(LocationType::Bag, 3, 0), player().findItem(1));
  EXPECT_EQ(player().getItemByLocation(LocationType::Worn, 0, 0), player().findItem(2));
}

TEST_F(PlayerInventory, SplittingMovesAtMostWhatIsThereAndFillsAtMostAStack) {
  own(1, kOre, 20, cell(0), 1);
  const uint32_t stack = ZELTableManager::getInstance()->getObjectBase(kOre)->maxCount;
  own(2, kOre, stack - 2, cell(1));
  // Five leave the source, but only two fit on the target. The lock of the source passes to the
  // target.
  player().SplitItem({.thisId = 1, .newId = 2, .count = 5});
  EXPECT_EQ(countOf(1), 15u);
  EXPECT_EQ(countOf(2), stack);
  EXPECT_EQ(+player().findItem(2)->locked, 1);

  player().SplitItem({.thisId = 1, .newId = 1, .count = 15});
  EXPECT_EQ(countOf(1), 15u);

  // Asking for 99 moves the 15 that are left, and the emptied source disappears.
  player().SplitItem({.thisId = 1, .newId = 3, .count = 99, .to = cell(4)});
  EXPECT_FALSE(player().findItem(1));
  EXPECT_EQ(countOf(3), 15u);
  EXPECT_EQ(player().getItemByLocation(LocationType::Bag, 4, 0), player().findItem(3));
}

}  // namespace
