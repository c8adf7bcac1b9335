#include <gtest/gtest.h>

#include "older/windows/OlderGame.h"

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
  EXPECT_EQ(world().dialog(slot::kChat), chat);
  EXPECT_FALSE(world().isOpen(slot::kChat));
  EXPECT_EQ(nOpenUiState, 0);
}

}  // namespace
