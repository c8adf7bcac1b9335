/*
 * Works the window of the automatic play through its keys and checks what reaches the options, the
 * running state and the server. Each test starts with the player in the town and the window open.
 * Options are read back from autoOptions, in some tests after a fresh load, which shows that they
 * were stored. Tests of the running play set m_AutoFight themselves, as no server answers, and
 * then let time pass.
 */
#include "older/windows/autoplay/KuiAutoPlay.h"

#include <gtest/gtest.h>

#include "older/windows/OlderGame.h"
#include "older/world/autoplay/AutoPlay.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "protocol/older/Objects.h"
#include "protocol/older/Requests.h"

namespace {

struct KuiAutoPlayTest : testing::Test {
  KuiAutoPlayTest() {
    game.enter();
    Node* const key = make<Node>();
    // The first call opens the window. The same call later hides it and then shows it again, so
    // the pointer stays good for the whole test.
    dialog = OlderLayer::world().autoCallback(key, false);
  }
  OlderSampleGame game;
  Node* dialog;
};

// The ways to move exclude each other. Taking one off falls back to DCNgauNhienCK, and one that
// cannot work yet does not replace it.
TEST_F(KuiAutoPlayTest, OneWayToMoveIsAlwaysChosen) {
  ASSERT_TRUE(game.tap("Khác")) << game.screenTexts();
  ASSERT_TRUE(game.tap("DCNgauNhienCK"));
  EXPECT_TRUE(autoOptions->on(Auto::DCNgauNhienCK));
  ASSERT_TRUE(game.tap("QuanhDiemCK"));
  EXPECT_FALSE(autoOptions->on(Auto::DCNgauNhienCK));
  EXPECT_TRUE(game.sees("200/200  ["));
  ASSERT_TRUE(game.tap("QuanhDiemCK"));
  EXPECT_FALSE(autoOptions->on(Auto::QuanhDiemCK));
  EXPECT_TRUE(autoOptions->on(Auto::DCNgauNhienCK));
  ASSERT_TRUE(game.tap("DanhTheoToaDoCK"));
  EXPECT_TRUE(autoOptions->on(Auto::DCNgauNhienCK)) << "there is no list of places";
}

TEST_F(KuiAutoPlayTest, ASkillCanBeTakenOutAgain) {
  // Put straight into the first place, as if chosen earlier. Choosing in the window then has to
  // leave 0, which stands for no skill.
  autoOptions->m_stateSkills[0] = 20;
  ASSERT_TRUE(game.tap("Chiến đấu"));
  ASSERT_TRUE(game.tap("SelMagic0"));
  ASSERT_TRUE(game.tap("choose skill 0"));
  EXPECT_EQ(autoOptions->m_stateSkills[0], 0);
}

// Whoever has only chosen a main skill so far has the packaged settings for the rest.
TEST_F(KuiAutoPlayTest, ANewCharacterPicksUpLoot) { EXPECT_TRUE(autoOptions->on(Auto::AutoPickUpCK)); }

TEST_F(KuiAutoPlayTest, WhatIsChangedStaysWithoutClosing) {
  ASSERT_TRUE(game.tap("AIBanRacCK"));
  // The window goes away with its scene and its closing key is never pressed. What load() finds
  // must therefore have been stored at the tap.
  app().scenes.replace(make<Scene>());
  game.test.frame();
  autoOptions->load();
  EXPECT_TRUE(autoOptions->on(Auto::AIBanRacCK));
}

TEST_F(KuiAutoPlayTest, TheDefaultsComeBackOnceThePlayerAgrees) {
  ASSERT_TRUE(game.tap("AIBanRacCK"));
  // The check at the head of the second round is the one that proves the refusal changed nothing.
  for (const char* const answer : {"refuse", "agree"}) {
    EXPECT_TRUE(autoOptions->on(Auto::AIBanRacCK));
    ASSERT_TRUE(game.tap("Mặc định"));
    game.run(0.1f);
    ASSERT_TRUE(game.tap(answer)) << game.screenTexts();
    game.run(0.6f);
  }
  // Without loading again, defaults that were only set in memory would pass too.
  autoOptions->load();
  EXPECT_FALSE(autoOptions->on(Auto::AIBanRacCK));
}

TEST_F(KuiAutoPlayTest, ShownAgainItLiesAboveTheOpenWindows) {
  KgameWorld& world = OlderLayer::world();
  Node* const key = make<Node>();
  world.autoCallback(key, false);  // hidden
  world.playerfunCallback(nullptr);
  world.autoCallback(key, false);
  // Both searches go through this one list, so the later position is the one drawn on top.
  const auto drawn = world.children();  // the last one on top
  EXPECT_GT(std::ranges::find(drawn, dialog), std::ranges::find(drawn, world.dialog(slot::kChat)));
}

TEST_F(KuiAutoPlayTest, ThePasswordMayBeAsLongAsThatOfTheStorage) {
  ASSERT_TRUE(game.fill("AIPassRuongEdit", "1987654321")) << game.screenTexts();
  EXPECT_EQ(autoOptions->text(Auto::AIPassRuongEdit), "1987654321");
}

TEST_F(KuiAutoPlayTest, AChangedPasswordOfTheStorageIsOnlyReplacedByTyping) {
  // The field still shows the older text. Tapping it begins the typing, and that alone must not
  // write the shown text back over the new one.
  autoOptions->set(Auto::AIPassRuongEdit, std::string("87654321"));  // as the storage's window does
  ASSERT_TRUE(game.tap("AIPassRuongEdit"));
  EXPECT_EQ(autoOptions->text(Auto::AIPassRuongEdit), "87654321");
}

TEST_F(KuiAutoPlayTest, AChoiceOpensItsRows) {
  ASSERT_TRUE(game.tap("TPFullResposEdit")) << game.screenTexts();
  ASSERT_TRUE(game.tap("3"));
  EXPECT_EQ(autoOptions->text(Auto::TPFullResposEdit), "3");
}

TEST_F(KuiAutoPlayTest, APressBesideAnOpenListOnlyClosesIt) {
  const Node* const box = game.find("AIBanRacCK");
  ASSERT_TRUE(box) << game.screenTexts();
  // Taken before the list opens, because the presses below go to a point of the screen and not to
  // a node found by name.
  const Vec2 middle = box->toWorld({box->size().width / 2, box->size().height / 2});
  ASSERT_TRUE(game.tap("TPFullResposEdit"));
  // The first press only closes the list and leaves the box off. The second one, at the same
  // point, reaches the box and switches it on.
  for (const bool isChanged : {false, true}) {
    game.test.tap(middle);
    game.run(1);
    EXPECT_EQ(autoOptions->on(Auto::AIBanRacCK), isChanged);
  }
}

TEST_F(KuiAutoPlayTest, ClosingKeepsItAtWork) {
  Player[1].npc().m_AutoFight = 1;  // as the server answers
  ASSERT_TRUE(game.tap("Đóng lại"));
  EXPECT_FALSE(dialog->isVisible());
  // Set back after closing, so that what is counted below comes from the hidden window alone.
  autoState->g_RunningTimer = 0;
  game.run(1);
  EXPECT_GT(autoState->g_RunningTimer, 10u);
}

TEST_F(KuiAutoPlayTest, ItIsAsQuickAtEachFrameRate) {
  Player[1].npc().m_AutoFight = 1;
  ASSERT_TRUE(game.tap("Đóng lại"));
  // One second is cut into as many frames as the rate says, and must come to about 60 steps each
  // time. At 8 frames a second each frame is worth 7.5 steps and at 240 a quarter of one, so
  // fractions have to be carried over.
  for (const int rate : {8, 30, 60, 240}) {
    autoState->g_RunningTimer = 0;
    for (int frame = 0; frame < rate; ++frame) game.test.frame(1 / static_cast<float>(rate));
    EXPECT_NEAR(autoState->g_RunningTimer, 60, 1) << rate;
  }
}

// He has hit the key by mistake.
TEST_F(KuiAutoPlayTest, ASecondPressTakesTheFirstOneBack) {
  ASSERT_TRUE(game.tap("Đóng lại"));
  // No answer comes between the presses. The second one must therefore go by what was asked last
  // and not by what the figure shows, or it would ask for 1 again.
  for (int press = 0; press < 2; ++press) {
    game.world().startOpenAuto(nullptr);
    game.run(0.5f);
  }
  std::vector<int> modes;
  for (const SwitchAutoPlay& request : game.requests<SwitchAutoPlay>()) modes.push_back(int{request.mode});
  EXPECT_EQ(modes, (std::vector<int>{1, 0}));
}

TEST_F(KuiAutoPlayTest, LeftOpenItDoesItsErrandsAfterAMinute) {
  Player[1].npc().m_AutoFight = 1;
  Player[1].npc().m_FightMode = 0;
  ASSERT_TRUE(game.tap("AIFullAutoCK"));
  // Tells whether errands were done in the last second: the scene's number is set to -1, and only
  // work on the errands writes another one.
  const auto hasBegun = [&] {
    autoState->m_nLastSceneId = -1;
    game.run(1);
    return autoState->m_nLastSceneId != -1;
  };
  EXPECT_FALSE(hasBegun()) << "he still chooses";
  // A single frame longer than a minute ends the wait. The tap after it begins the wait anew.
  game.test.frame(61);
  EXPECT_TRUE(hasBegun());
  ASSERT_TRUE(game.tap("AIBuyLifeCK"));
  EXPECT_FALSE(hasBegun());
}

// Two items lie in the bag, 900 from a friend and 901 picked up by the automatic play itself. Only
// the second may be sold.
TEST_F(KuiAutoPlayTest, SellsWhatItHasFoundAndNothingOfThePlayers) {
  constexpr uint32_t kOwn = 900, kFound = 901;
  for (const char* errand : {"AIFullAutoCK", "AIBanRacCK"}) ASSERT_TRUE(game.tap(errand));
  ASSERT_TRUE(game.tap("Đóng lại"));
  game.feed(ItemReceived{.item = kOwn,  // a friend has given it to him
                         .level = 1,
                         .place = static_cast<uint32_t>(Place::Bag),
                         .durability = 50,
                         .stack = 1,
                         .inForce = 1});
  ASSERT_NE(Player[1].m_ItemList.SearchID(kOwn), 0);
  Player[1].npc().m_AutoFight = 1;
  // The sword lies 20 to the side of the player. Its first value carries the number under which
  // the item comes into the bag later, which is how the found item is known again.
  game.feed(ObjectShown{.object = 5000,
                        .kind = 1,
                        .x = OlderEntry::kX + 20,
                        .y = OlderEntry::kY,
                        .value1 = kFound,
                        .width = 1,
                        .height = 1},
            std::string("Kiếm") + '\0');
  game.run(1);
  ASSERT_FALSE(game.requests<PickUpObject>().empty());
  // The item's arrival and the object's disappearance come in one batch, as the answer to picking
  // it up.
  game.feedBytes(OlderItem{.id = kFound, .x = 1}.message() + olderBytes(ObjectGone{.object = 5000}));
  game.feed(OlderEntry::state(PlayerFlag::kPeaceful));  // he comes to the town
  Player[1].npc().m_AutoFight = 1;
  game.run(1);
  // Frees the way for another sale. Had the friend's gift been for sale, the next second would ask
  // for 900 as well.
  game.feed(ItemGone{.item = kFound});  // it sells one after the other
  game.run(1);
  std::vector<uint32_t> sold;
  for (const SellItem& request : game.requests<SellItem>()) sold.push_back(uint32_t{request.item});
  EXPECT_EQ(sold, std::vector<uint32_t>{kFound});
}

}  // namespace
