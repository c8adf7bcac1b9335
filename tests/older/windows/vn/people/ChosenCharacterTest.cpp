/*
 * Follows the panel that shows the chosen character and the menu that a tap on it opens.
 * Neighbours arrive as server messages through appear(), which returns their slot; choose(),
 * LockSomeoneAction() or the player's own m_TargetNpc then brings one onto the panel, where
 * shows() reads the name. The menu's keys are judged by the packets in `sent`, by the requests a
 * RecordingShell notes, or by the state of Player[1].
 */
#include <gtest/gtest.h>

#include "engine/widget/Finder.h"
#include "net/CSocketClient.h"
#include "older/windows/OlderGame.h"
#include "older/world/Recording.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/TeamRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Globals.h"
#include "protocol/older/Figures.h"

namespace {

struct ChosenCharacterTest : testing::Test, OlderSampleGame {
  ChosenCharacterTest() { enter({.peaceful = true}); }

  // Feeds the messages first, as the world gives out the slot while it handles them. The server's
  // id, such as 300, and the slot are different numbers: packets carry the id, choose() and
  // m_TargetNpc take the slot.
  int appear(const OlderNeighbor& neighbor) {  // the slot
    meet(neighbor);
    return NpcSet->SearchID(neighbor.id);
  }
  void choose(int npc) { world().OpenSelNpcDialog(npc, -1); }
  // Compares whole texts of the panel's direct children, so it is false both when the panel is
  // hidden and when another name stands there.
  bool shows(const std::string& name) {
    const Node* const shown = find("chosen player");
    return shown && std::ranges::any_of(shown->children(), [&](Node* node) {
             const auto* const label = dynamic_cast<Label*>(node);
             return label && label->text() == name;
           });
  }
  // Draws a frame first, so that a menu opened or closed by the last tap is up to date. Null means
  // that the menu has no such key now.
  Button* key(const std::string& name) {  // the bar above has keys of the same names
    test.frame();
    return world().dialog(slot::kChosenCharacter)->find<Button>(name);
  }
  // Lists the keys in the fixed order below, each followed by a space, so the expected strings
  // need that order and the space at their end.
  std::string offered() {
    std::string found;
    for (const char* name : {"tanngau", "haohuu", "todoi", "theosau", "cuusat", "vaobang", "blacklist"})
      if (key(name)) found += std::string(name) + " ";
    return found;
  }
};

TEST_F(ChosenCharacterTest, IsShownUntilItLeaves) {
  const int mai = appear({.id = 300, .name = "Mai"}), lan = appear({.id = 301, .name = "Lan"});
  choose(mai);
  EXPECT_TRUE(shows("Mai"));
  shell.LockSomeoneAction(lan);
  EXPECT_TRUE(shows("Lan"));
  shell.LockSomeoneAction(0);  // the player walks on
  EXPECT_TRUE(shows("Lan"));
  feed(FigureGone{.npc = 301, .leavesRegion = 1});
  // The rest depends on this: with the slot taken anew, a panel that remembered the slot alone
  // would now show Hoa.
  ASSERT_EQ(appear({.id = 302, .name = "Hoa"}), lan) << "she takes the slot";
  EXPECT_FALSE(sees("chosen player"));
  choose(mai);
  EXPECT_TRUE(shows("Mai"));
  feed(FigureGone{.npc = 300, .leavesRegion = 1});
  EXPECT_FALSE(sees("chosen player"));
}

// Automatic play fights one monster after the other.
TEST_F(ChosenCharacterTest, ATappedPlayerStaysDuringAutomaticPlay) {
  const int mai = appear({.id = 300, .name = "Mai"}), lan = appear({.id = 301, .name = "Lan"});
  Player[1].npc().m_AutoFight = 1;
  choose(mai);
  // Stands for automatic play picking its own target after the tap.
  Player[1].npc().m_TargetNpc = lan;
  test.frame();
  EXPECT_TRUE(shows("Mai"));
}

// As when it follows its captain or strikes back.
TEST_F(ChosenCharacterTest, APlayerWhomAutomaticPlayHasChosenMakesRoomForItsNextTarget) {
  const int mai = appear({.id = 300, .name = "Mai"}), lan = appear({.id = 301, .name = "Lan"});
  Player[1].npc().m_AutoFight = 1;
  for (const int target : {mai, lan}) {
    Player[1].npc().m_TargetNpc = target;
    test.frame();
    test.frame();
    EXPECT_TRUE(shows(target == mai ? "Mai" : "Lan"));
  }
  // An open menu holds the panel on Lan, though the target changes to Mai below.
  ASSERT_TRUE(tap("chosen player"));
  Player[1].npc().m_TargetNpc = mai;
  test.frame();
  EXPECT_TRUE(shows("Lan") && key("haohuu")) << "her menu is open";
}

TEST_F(ChosenCharacterTest, ATownspersonWhoIsTappedIsShownInPlaceOfTheFormerOne) {
  const int mai = appear({.id = 300, .name = "Mai"});
  Player[1].npc().m_TargetNpc = mai;  // he follows her
  choose(mai);
  KNpc& elder = Npc[appear({.id = 301, .name = "Lan", .dx = 60, .dy = 60})];
  elder.m_Kind = NpcKind::kDialog;
  run(1);
  // GetMpsPos gives a place on the map, which the next call turns into one on the screen, in the
  // same two variables. That y counts from the top and touches count from the bottom, hence the
  // subtraction in the tap.
  int x = 0, y = 0;
  elder.GetMpsPos(&x, &y);
  SubWorld->GetLocalPositionByMps(x, y, 0);
  m_bIsGameSevConnecting = 1;
  test.tap({static_cast<float>(x), visibleSize.height - static_cast<float>(y)});
  m_bIsGameSevConnecting = 0;
  run(0.1f);
  EXPECT_TRUE(shows("Lan"));
}

TEST_F(ChosenCharacterTest, AnEnmityIsDeclaredOnceThePlayerAgrees) {
  Player[1].npc().m_FightMode = 1;
  // In the second round the player leaves while the question is open. Agreeing then must send
  // nothing and say that she is gone.
  for (const bool stays : {true, false}) {
    const uint32_t id = stays ? 300 : 301;
    choose(appear({.id = id, .name = "Mai"}));
    ASSERT_TRUE(tap("chosen player") && test.tap(*key("cuusat"))) << screenTexts();
    run(0.6f);
    EXPECT_TRUE(sees("Truy sát Mai?")) << screenTexts();
    sent.clear();
    if (!stays) feed(FigureGone{.npc = id, .leavesRegion = 1});
    ASSERT_TRUE(tap("agree"));
    // The bool serves as the expected number: 1 if she stayed, otherwise 0.
    EXPECT_EQ(requests<DeclareEnmity>().size(), stays);
    EXPECT_EQ(sees("không còn ở gần"), !stays) << screenTexts();
    run(1);
  }
}

TEST_F(ChosenCharacterTest, ASellerStaysWithHisGoods) {
  choose(appear({.id = 300}));
  Player[1].npc().m_IsStall = 1;
  ASSERT_TRUE(tap("chosen player"));
  ASSERT_TRUE(test.tap(*key("theosau")));
  // Following would have set this to her slot.
  EXPECT_EQ(Player[1].npc().m_TargetNpc, 0);
}

TEST_F(ChosenCharacterTest, OffersWhatIsPossibleNow) {
  const std::string otherTeam = OlderTeam{.captain = 900, .members = {OlderEntry::kOwnId}}.message();
  constexpr int kFar = 900, kOfficer = static_cast<int>(TongFigure::Manager);
  const struct {
    std::string message;  // arrives first
    OlderNeighbor other;
    const char* offered;
  } cases[] = {
      {"", {}, "tanngau haohuu todoi theosau cuusat blacklist "},
      {otherTeam, {}, "tanngau haohuu theosau cuusat blacklist "},
      {"", {.guild = "Thanh Long", .guildFigure = 0}, "tanngau haohuu theosau cuusat blacklist "},
      {"",
       {.guild = "Thanh Long", .guildFigure = kOfficer},
       "tanngau haohuu theosau cuusat vaobang blacklist "},
      {"", {.dx = kFar, .dy = kFar}, "tanngau blacklist "},
      {OlderGuild{}.message(), {}, "tanngau haohuu theosau cuusat blacklist "},
      {OlderGuild{.figure = TongFigure::Manager}.message(),
       {},
       "tanngau haohuu theosau cuusat vaobang blacklist "},
  };
  uint32_t id = 300;
  for (const auto& c : cases) {
    feedBytes(c.message);
    OlderNeighbor other = c.other;
    // A new id for each row, 301 to 307, makes each neighbour a new figure instead of a change to
    // the last one.
    other.id = ++id;
    choose(appear(other));
    ASSERT_TRUE(tap("chosen player"));
    EXPECT_EQ(offered(), c.offered) << &c - cases;
  }
}

TEST_F(ChosenCharacterTest, ASecondTapClosesItsMenu) {
  choose(appear({}));
  for (const bool opens : {true, false, true}) {
    ASSERT_TRUE(tap("chosen player"));
    EXPECT_EQ(key("haohuu") != nullptr, opens);
    run(1);  // else the next tap is the second half of a double click, which does nothing
  }
}

TEST_F(ChosenCharacterTest, ItsMenuClosesOnceAnotherOneIsChosen) {
  const int mai = appear({.id = 300}), lan = appear({.id = 301});
  choose(mai);
  ASSERT_TRUE(tap("chosen player"));
  ASSERT_TRUE(key("haohuu"));
  shell.LockSomeoneAction(lan);
  run(0.1f);
  EXPECT_FALSE(key("haohuu"));
}

TEST_F(ChosenCharacterTest, ATouchBetweenTwoKeysOfItsMenuDoesNothing) {
  choose(appear({}));
  ASSERT_TRUE(tap("chosen player"));
  // The middle between the two centres lies in the gap between the keys.
  const Vec2 upper = engine::centerOf(*key("haohuu")), lower = engine::centerOf(*key("todoi"));
  sent.clear();
  EXPECT_TRUE(test.tap((upper + lower) * 0.5f));
  run(0.5f);
  EXPECT_TRUE(key("haohuu"));
  EXPECT_TRUE(sent.empty()) << "the character has gone there";
}

TEST_F(ChosenCharacterTest, ADoubleClickOnAKeyDoesNotReachTheGround) {
  const int mai = appear({.id = 300});
  choose(mai);
  // The first click opens the menu, so the second must not count as the tap that closes it.
  test.doubleClick(engine::centerOf(*find("chosen player")));
  ASSERT_TRUE(key("theosau")) << "its second half has closed the menu";
  const Vec2 follow = engine::centerOf(*key("theosau"));
  sent.clear();
  test.doubleClick(follow);
  // The first click has done its work, and the second, which comes when the menu may be gone, has
  // sent no walk.
  EXPECT_EQ(Player[1].npc().m_TargetNpc, mai);
  EXPECT_TRUE(sent.empty()) << "the character has gone there";
}

TEST_F(ChosenCharacterTest, AsksForWhatItsKeysSay) {
  const std::pair<const char*, const std::type_info&> cases[] = {{"haohuu", typeid(request::AddFriend)},
                                                                 {"cuusat", typeid(request::DeclareEnmity)},
                                                                 {"blacklist", typeid(request::BlockPlayer)}};
  // With true, the world still answers queries, which the panel and its menu need, while requests
  // are noted and not carried out.
  const RecordingShell recorder(true);
  choose(appear({.id = 300}));
  const auto press = [this](const char* name) {
    // Opens the menu anew for each key. If the key before had left it open, this tap would close
    // it and key() would find nothing.
    return tap("chosen player") && key(name) && test.tap(*key(name));
  };
  for (const auto& [name, request] : cases) {
    ASSERT_TRUE(press(name)) << name;
    ASSERT_FALSE(recorder.asked.empty()) << name;
    EXPECT_TRUE(recorder.asked.back().type() == request) << name;
  }
  ASSERT_TRUE(press("todoi"));
  // last() accepts nothing but the newest request, so the invitation must have come after the
  // founding counted below.
  EXPECT_EQ(recorder.last<request::InviteToTeam>().npcId, 300u);
  EXPECT_EQ(recorder.count<request::CreateTeam>(), 1u) << "the team is founded first";
}

}  // namespace
