/*
 * Checks which windows of the game may be open together and what closing them resets. The first
 * tests put plain nodes into the world's slots and look at isOpen, nOpenUiState and the questions
 * about walking and opening. The later ones press the callbacks of real windows, where a second
 * press closes a window, brings it to the front or leaves it, depending on the window and on what
 * covers it.
 */
#include <gtest/gtest.h>

#include "older/windows/OlderGame.h"
#include "older/windows/kit/OlderDialog.h"

namespace {

struct DialogsTest : testing::Test, OlderGame {
  Node* show(const DialogSlot& slot) {
    Node* const dialog = make<Node>();
    world().open(slot, dialog);
    return dialog;
  }
};

TEST_F(DialogsTest, ReplaceAndCloseEachOther) {
  show(slot::kQuestion);
  show(slot::kBag);
  // The order matters: opening the storage closes a bag that is already open, while a bag opened
  // after the storage, as in the next test, stays beside it.
  show(slot::kStorage);
  EXPECT_FALSE(world().isOpen(slot::kQuestion) || world().isOpen(slot::kBag));
  Node* const second = show(slot::kStorage);
  EXPECT_EQ(world().dialog(slot::kStorage), second);
  EXPECT_EQ(nOpenUiState, OpenUi::kStorage);

  show(slot::kTrade);
  EXPECT_FALSE(world().isOpen(slot::kStorage)) << "a trade closes what is in its way";
  world().open(slot::kTrade, nullptr);
  EXPECT_TRUE(world().isOpen(slot::kTrade)) << "a window without its picture replaces nothing";
}

TEST_F(DialogsTest, LeaveNothingBehindHoweverTheyClose) {
  show(slot::kStorage);
  show(slot::kBag);
  EXPECT_TRUE(world().blocksWalking());
  EXPECT_FALSE(world().CanOpenUI());
  // Removes the node without going through close(), and the open state must be reset all the same.
  // The bag is still open then: it blocks walking but doesn't keep other windows from opening.
  world().dialog(slot::kStorage)->removeFromParent();
  EXPECT_EQ(nOpenUiState, 0);
  EXPECT_TRUE(world().CanOpenUI());
  world().CloseOpenUI(slot::kBag.tag);
  EXPECT_FALSE(world().blocksWalking());
}

TEST_F(DialogsTest, KeptOnesAreOnlyHidden) {
  Node* const chat = show(slot::kChat);
  EXPECT_EQ(nOpenUiState, OpenUi::kChat);
  world().close(slot::kChat);
  // The same node is still in its slot after closing, so the slot being filled doesn't mean that
  // the window is open; ask isOpen for that.
  EXPECT_EQ(world().dialog(slot::kChat), chat);
  EXPECT_FALSE(world().isOpen(slot::kChat));
  EXPECT_EQ(nOpenUiState, 0);
}

TEST(DialogKeys, CloseTheirWindowOrBringItBackFromBehindAnother) {
  OlderSampleGame game;
  game.enter({.peaceful = true});
  KgameWorld& world = game.world();
  struct Case {
    void (KgameWorld::*press)(Node*);
    const DialogSlot& slot;
  } const keys[] = {{&KgameWorld::mFactionCallback, slot::kGuild},
                    {&KgameWorld::mFriendCallback, slot::kFriends},
                    {&KgameWorld::mTaskCallback, slot::kTasks},
                    {&KgameWorld::caveCallback, slot::kTravel},
                    {&KgameWorld::maxmapCallBackFunc, slot::kWorldMap}};
  for (const auto& [press, slot] : keys) {
    for (const bool isHidden : {true, false}) {
      (world.*press)(nullptr);
      world.mSkillsCallback(nullptr);
      const Node& own = world.dialog<OlderDialog>(slot)->panel();
      Node& skills = world.dialog<OlderDialog>(slot::kSkills)->panel();
      // Half of both widths is the distance at which the panels only touch: for widths of 400 and
      // 300 that is 350. At distance 0 the skills cover the window.
      const float beside = (own.size().width + skills.size().width) / 2;
      skills.setPosition(own.position() + Vec2{isHidden ? 0 : beside, 0});
      (world.*press)(nullptr);
      EXPECT_EQ(world.isOpen(slot), isHidden) << slot.tag;
      // The press before only brought the covered window to the front, so it takes another one to
      // close it.
      if (isHidden) (world.*press)(nullptr);
      EXPECT_FALSE(world.isOpen(slot)) << slot.tag << " was in front";
      // The skills have to be closed too, so that their callback opens them again in the next
      // round.
      world.close(slot::kSkills);
    }
  }
}

TEST(DialogKeys, DontBeginTheirWindowAnewInThePlainEdition) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter({.peaceful = true});
  KgameWorld& world = game.world();
  world.mTaskCallback(nullptr);
  EXPECT_TRUE(world.isOpen(slot::kTasks));
  world.mTaskCallback(nullptr);
  EXPECT_FALSE(world.isOpen(slot::kTasks));
  world.mRoleStatusCallback(nullptr);
  const Node* const character = world.dialog(slot::kCharacter);
  ASSERT_TRUE(character);
  world.mRoleStatusCallback(nullptr);
  // The same node shows that the second press neither closed the window nor built a new one, which
  // would lose the points.
  EXPECT_EQ(world.dialog(slot::kCharacter), character) << "typed points stay";
}

}  // namespace
