/*
 * Checks the team window and the strip of portraits with teams that the test makes up. For the
 * window, a recording shell answers its queries and keeps its requests; a test changes the shell's
 * lists, calls UpdateData and looks at what the next tap asks for. For the strip, the running game
 * is fed with messages about the team and its figures, and the visible parts are read from the
 * node tree.
 */
#include "older/windows/people/KuiTeam.h"

#include "older/windows/OlderGame.h"
#include "older/windows/OlderWindowTest.h"
#include "older/windows/kit/SprFrame.h"
#include "older/windows/people/KuiTeamInfo.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/TeamRequests.h"
#include "protocol/older/Figures.h"
#include "protocol/older/Teams.h"

namespace {

// A team that the test changes.
struct TeamShell : RecordingShell {
  // The answers read the fields at the time of the query, so a change to the lists shows at the
  // next one. They hold this, so the shell has to stay where it was built. The size of the team is
  // derived from members and can't disagree with it.
  TeamShell() {
    answer<query::Team>([this](const query::Team&) {
      return KUiPlayerTeam{.captain = captain, .members = static_cast<uint8_t>(members.size())};
    });
    answer<query::TeamMembers>([this](const query::TeamMembers&) { return members; });
    answer<query::PlayersToInvite>([this](const query::PlayersToInvite&) { return neighbors; });
  }
  std::vector<KUiPlayerItem> members, neighbors;
  // Not 0 while the player leads the team; 0 makes him an ordinary member.
  uint8_t captain = 1;
};

using KuiTeamTest = OlderWindowTest;

TEST_F(KuiTeamTest, ActsOnTheChosenMemberThoughTheListHasChanged) {
  TeamShell team;
  team.members = {{.name = "An", .id = 1}, {.name = "Mai", .id = 2}, {.name = "Sơn", .id = 3}};
  fakeSprite("\\Spr\\Ui3\\组队\\组队2.spr", {340, 230}, 1);
  for (const char* key : {"邀请加入", "踢出队伍", "队长移交", "刷新列表", "离开队伍", "关闭"})
    fakeSprite(std::string("\\Spr\\Ui3\\组队\\") + key + ".spr", {38, 18});
  KuiTeam* const window = KuiTeam::create();
  show(window);
  ASSERT_TRUE(find("Mai"));
  // Press and lift are kept apart so that the news arrives while the finger is down; the choice
  // has to survive the refreshed list.
  test.press(engine::centerOf(*find("Mai")));
  window->UpdateData(nullptr);  // news of the team
  test.frame();
  test.lift();
  test.frame();

  // Mai moves from the second row to the first and Sơn takes the second. A choice kept as a row
  // number would now kick id 3; the expected id 2 shows that it is kept by member.
  team.members.erase(team.members.begin());  // another stands in her row now
  window->UpdateData(nullptr);
  ASSERT_TRUE(tap("kick"));
  EXPECT_EQ(team.asked.size(), 1u);
  EXPECT_EQ(team.last<request::KickFromTeam>().npcId, 2u);

  // This time the chosen member herself goes, so the key must ask for nothing and the count stays
  // at 1, rather than fall on Sơn, who is now in the first row.
  team.members.erase(team.members.begin());
  window->UpdateData(nullptr);
  ASSERT_TRUE(tap("kick"));
  EXPECT_EQ(team.asked.size(), 1u) << "she has left";
}

TEST(KuiTeamInfoTest, ShowsMenAndWomen) {
  constexpr char kFolder[] = "\\spr\\Ui4\\������\\���Ԥ��\\";
  OlderSampleGame game;
  game.enter();
  game.meet({.id = 300, .isWoman = true});
  game.feedBytes(OlderTeam{.members = {300}}.message());
  // Counts how many of the pictures numbered 1 to count are on screen. The team is the player and
  // one woman, so each of the two kinds must show exactly once.
  const auto portraits = [&](const char* kind, int count) {
    int shown = 0;
    for (int i = 1; i <= count; ++i)
      shown += game.sees(sprFrame(kFolder + std::string(kind) + std::to_string(i) + ".spr", 0));
    return shown;
  };
  EXPECT_EQ(portraits("��", 24), 1);
  EXPECT_EQ(portraits("Ů", 11), 1);
}

TEST(KuiTeamInfoTest, LeavesOutWhatItDoesNotKnowOfAMember) {
  OlderSampleGame game;
  game.enter();
  game.feedBytes(OlderTeam{.members = {300}}.message());
  // Runs a frame first so that the strip can take in the latest message, then reads the first
  // three parts of one member's row. Row 0 is the player himself, row 1 the member with id 300.
  const auto shown = [&game](size_t member) {  // portrait, life, mana
    game.test.frame();
    const Node* const strip = game.world().dialog<KuiTeamInfo>(slot::kTeamStrip);
    const auto& parts = strip->children()[member]->children();
    return std::array{parts[0]->isVisible(), parts[1]->isVisible(), parts[2]->isVisible()};
  };
  EXPECT_EQ(shown(0), (std::array{true, true, true})) << "himself";
  EXPECT_EQ(shown(1), (std::array{false, false, false})) << "never seen";
  game.meet({.id = 300});
  EXPECT_EQ(shown(1), (std::array{true, true, false})) << "in sight";
  // The figure has been seen by now, so the portrait stays, while life and mana, which are no
  // longer known, must disappear.
  Npc[NpcSet->SearchID(300)].leaveRegion();
  EXPECT_EQ(shown(1), (std::array{true, false, false})) << "left behind on another map";
  game.feed(FigureGone{.npc = 300});
  EXPECT_EQ(shown(1), (std::array{true, false, false})) << "out of sight";
}

TEST_F(KuiTeamTest, HandsOverAndFoundsATeamForItsFirstGuest) {
  TeamShell team;
  team.members = {{.name = "Mai", .id = 2}};
  team.neighbors = {{.name = "Sơn", .id = 3}};
  fakeSprite("\\Spr\\Ui3\\组队\\组队2.spr", {340, 230}, 1);
  for (const char* key : {"邀请加入", "踢出队伍", "队长移交", "刷新列表", "离开队伍", "关闭"})
    fakeSprite(std::string("\\Spr\\Ui3\\组队\\") + key + ".spr", {38, 18});
  KuiTeam* const window = KuiTeam::create();
  show(window);
  test.tap(engine::centerOf(*find("Mai")));
  ASSERT_TRUE(tap("hand over"));
  EXPECT_EQ(team.last<request::MakeCaptain>().npcId, 2u);

  // Without members there is no team to invite into, so one tap has to send two requests, the
  // founding and the invitation. The list of requests is cleared first so that only these two are
  // counted.
  team.members.clear();
  window->UpdateData(nullptr);
  team.asked.clear();
  test.tap(engine::centerOf(*find("Sơn")));
  ASSERT_TRUE(tap("invite"));
  ASSERT_EQ(team.asked.size(), 2u);
  EXPECT_EQ(team.count<request::CreateTeam>(), 1u);
  EXPECT_EQ(team.last<request::InviteToTeam>().npcId, 3u);
}

TEST(TeamOfTheEdition, TheBoxFoundsATeamAndLeavesIt) {
  OlderSampleGame game;
  game.enter();
  game.world().mTeamCallback(nullptr);
  game.test.frame();
  // The shell is put in place after the window has opened, so the requests recorded are those of
  // the taps below.
  TeamShell team;
  team.members = {{.name = "Mai", .id = 2}};
  ASSERT_TRUE(game.tap("open team"));
  team.last<request::CreateTeam>();
  // Both the ticked box and the leave key first put a question. Until it is answered with "agree"
  // nothing is asked of the world, and the box must still be ticked because the player is still in
  // the team.
  for (const char* const key : {"open team", "leave"}) {
    team.asked.clear();
    ASSERT_TRUE(game.tap(key));
    game.run(0.6f);
    EXPECT_EQ(team.count<request::LeaveTeam>(), 0u) << key;
    EXPECT_TRUE(game.find("open team") &&
                dynamic_cast<engine::CheckBox*>(game.find("open team"))->isChecked());
    ASSERT_TRUE(game.tap("agree")) << game.screenTexts();
    EXPECT_EQ(team.count<request::LeaveTeam>(), 1u) << key;
    game.run(0.6f);
  }
  // Nobody has been chosen here, so the key answers with a message.
  ASSERT_TRUE(game.tap("kick"));
  EXPECT_TRUE(game.sees("Hãy chọn một người trước.")) << game.screenTexts();
  team.captain = 0;
  team.asked.clear();
  for (int i = 0; i < 2; ++i) ASSERT_TRUE(game.tap("open team"));
  EXPECT_EQ(team.count<request::LeaveTeam>(), 0u) << "a member who only tries the box stays";
  game.world().close(slot::kTeam);
}

}  // namespace
