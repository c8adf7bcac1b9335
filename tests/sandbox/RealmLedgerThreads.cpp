// What the realm notes of the players' goods.
#include <gtest/gtest.h>

#include "engine/system/Folder.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderLoot.h"

namespace realm {
namespace {

// Members are built in the order of their declaration, so start() links and starts both worlds
// before the account is looked up and the veteran enters without a session.
class RealmLedger : public testing::Test {
 protected:
  bool start() {
    base.older = &world;
    events::started(base);
    events::older::started(world);
    return base.isFrozen = true;
  }
  // The tests call this once beforehand and drop the answer, so that the next one holds just the
  // change under test.
  std::string notes() {
    Arguments words(base, "");
    runServiceCommand("ledger", words);
    return words.answer;
  }

  engine::Folder folder;
  World base{Accounts(folder.path() + "accounts.xml"), "../build/data"};
  OlderWorld world{base, folder.path() + "older-accounts.xml"};
  const bool hasStarted = start();
  Account& account = world.accounts.named("veteran");
  OlderPlayer& veteran = world.enter(account, account.characters.front(), nullptr);
};

TEST_F(RealmLedger, OnlyAReasonMakesGoodsVanish) {
  const auto changeDuring = [&](const char* step, const std::function<void()>& change) {
    notes();
    events::handling(base);
    change();
    // The step decides how a change is judged: a drunk potion is expected of older-use-item, while
    // the same loss in older-split is marked as unexplained.
    events::handled(base, {step});
    return notes();
  };
  const auto drink = [&] { olderBag::take(veteran, "potion_life", 1); };
  const auto drop = [&] { dropOwnItem(veteran, olderBag::of(veteran).back().id); };
  EXPECT_EQ(changeDuring("older-use-item", drink), "older-use-item: -1 potion_life\t");
  EXPECT_EQ(changeDuring("older-split", drink), "unexplained older-split: -1 potion_life\t");
  EXPECT_EQ(changeDuring("older-throw-item", drop), "") << "it lies on the ground";
  EXPECT_EQ(changeDuring("older-split", [&] { ++veteran.sheet.money; }),
            "unexplained older-split: +1 money\t");

  // Without handling and handled around it, the loss is put down to time.
  drink();
  EXPECT_EQ(notes(), "unexplained time: -1 potion_life\t");
}

TEST_F(RealmLedger, NotesWhatHasChangedJustBeforeAPlayerLeaves) {
  notes();
  // The points change before he leaves, so they are noted under time and not under older-enter,
  // the step in which he returns.
  veteran.character.freePoints += 5;
  world.leave(veteran);
  events::handling(base);
  world.enter(account, account.characters.front(), nullptr);
  events::handled(base, {"older-enter"});
  EXPECT_EQ(notes(), "time: +5 attribute points\t");
}

}  // namespace
}  // namespace realm
