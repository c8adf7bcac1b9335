/*
 * Plays quests through a simulated game: server messages about quests, variables, daily states and
 * guides are fed in, and the tracker and the journal are tapped, dragged or called directly. The
 * results are read back from the texts on screen, the requests sent to the server and the walking
 * goal stored in the scene. The tracker and the journal show the same quests, so a fed message can
 * change both while one of them is being touched. Several tests therefore check that presses and
 * scroll offsets survive such news. The rest follow a link from its text to a walk, a talk or a
 * flight.
 */
#include "engine/widget/Finder.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/maps/WorldMapData.h"
#include "gui/windows/quests/QuestActions.h"
#include "gui/windows/quests/ZELGuiTaskDialog.h"
#include "gui/windows/quests/ZELGuiTaskList.h"
#include "model/countries/CCountry.h"
#include "model/items/ItemStore.h"
#include "model/quests/DailyQuests.h"
#include "protocol/NpcDialog.h"
#include "protocol/Travel.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "support/GameTest.h"

namespace {

// The counter reads the variable "kill" of quest 5, so tests that count must add this text under
// id 5; the 10 is plain text. The order of the links matters: 40,52 is the hunting ground, and the
// second, 45,56, is where a full counter leads.
constexpr char kWolves[] =
    "<p><n>Giết sói</n> <n task=5 var=kill/> <n>/10</n></p>"
    R"(<p><a href="goto 40,52">Bãi</a></p><p><a href="goto 45,56">Làng</a></p>)";
// Walks that end near kElder talk to it, while kBoar is passed over even one cell from the goal.
constexpr uint32_t kElder = 5001, kBoar = 101;

class QuestWindows : public GameTest {
 protected:
  void addQuest(uint32_t id, const std::string& name, const std::string& text = "") {
    feed(MessageBuilder(stQuestInfoUserCmd{.id = id, .name = fixedText<68>(name)}).addText(text));
  }
  void setVariable(uint32_t id, const char* name, const char* value) {
    // The count of 1 announces the single entry that is appended behind it.
    feed(MessageBuilder(stQuestVarsUserCmd{.id = id, .count = 1})
             .add(QuestVariable{fixedText<32>(name), fixedText<128>(value)}));
  }
  ZELGuiTaskDialog& openJournal() {
    ZELGuiTaskDialog& journal = *ZELGameGuiManager::getInstance()->AddTaskDialog();
    journal.show();
    return journal;
  }
};

TEST_F(QuestWindows, TheTrackerListsQuestsByTheirIdAndStaysHiddenForThePlayer) {
  // The value has to be kept although no quest 9999 is known yet.
  setVariable(9999, "kill", "1");  // variables may arrive before their quest
  addQuest(9999, "Một");
  // The id decides the label: 9999 is listed as "[Chính]", 100000 as "[Phụ]", and 100001 is not
  // listed.
  addQuest(100000, "Hai");
  addQuest(100001, "Ba quá lớn");
  EXPECT_TRUE(sees("[Chính] Một")) << screenTexts();
  EXPECT_TRUE(sees("[Phụ] Hai"));
  EXPECT_FALSE(sees("Ba quá lớn"));

  ASSERT_TRUE(tap("QuestTrackerToggle"));
  // A quest that arrives after the player has put the tracker away must not bring it back. Half a
  // second leaves time for the change to finish.
  addQuest(1, "Bốn");
  test.run(0.5f);
  EXPECT_FALSE(sees("[Chính] Một"));
}

TEST_F(QuestWindows, TheTrackerShowsMainQuestsFirst) {
  // Main quests keep the order of their arrival, so 5 stays before 4, and 10001 comes after both
  // although it was fed first. The semicolon ends each title, so a search for a short number can't
  // match a longer one.
  for (const uint32_t id : {10001, 5, 10000, 4}) addQuest(id, "số " + std::to_string(id) + ";");
  const std::string texts = screenTexts();
  size_t last = 0;
  // Each title must be found further along in the screen's text than the one before.
  for (const char* title : {"[Chính] số 5;", "[Chính] số 4;", "[Phụ] số 10001;"}) {
    const size_t at = texts.find(title);
    ASSERT_NE(at, std::string::npos) << title << texts;
    EXPECT_GT(at, last) << title << texts;
    last = at;
  }
}

TEST_F(QuestWindows, TheTrackerScrollsToItsEndAndBack) {
  for (uint32_t id = 1; id <= 5; ++id) addQuest(id, "số " + std::to_string(id) + ";");
  test.run(0.5f);
  // The point is taken once and used for both drags, since the row itself moves away with the
  // list.
  const Vec2 middle = find("[Chính] số 2;")->toWorld({});
  // The finger moves in ten equal steps, 30 units each for a distance of 300, and the two seconds
  // afterwards let the list come to rest. A positive distance brings up the later rows.
  const auto drag = [&](float distance) {
    test.press(middle);
    for (int step = 1; step <= 10; ++step)
      test.drag(middle + Vec2{0, distance * static_cast<float>(step) / 10});
    test.lift();
    test.run(2);
  };
  // This makes sure that five quests don't fit, or the drags would prove nothing.
  EXPECT_FALSE(sees("[Chính] số 5;"));
  drag(300);
  EXPECT_TRUE(sees("[Chính] số 5;")) << screenTexts();
  EXPECT_FALSE(sees("[Chính] số 1;"));
  drag(-300);
  EXPECT_TRUE(sees("[Chính] số 1;")) << screenTexts();
}

TEST_F(QuestWindows, ShowingTheTrackerWhileItFadesOutKeepsItShown) {
  addQuest(1, "Một");
  // The second toggle comes before the first fade has advanced a frame. The end of that fade must
  // not hide the panel that is wanted again.
  scene().m_taskList->togglePanel();
  scene().m_taskList->togglePanel();
  test.run(0.5f);
  EXPECT_TRUE(sees("[Chính] Một"));
}

TEST_F(QuestWindows, AFullCounterOffersTheWalkToTheSecondLinkAndItsNpc) {
  enterMap("dongjiao", 45, 50);
  // Three columns and one row from the goal 45,56, which is still near enough for the talk.
  addNpc(2, kElder, 48, 57);
  addQuest(5, "Sói", kWolves);
  // With 9 of 10 the finishing button must not appear yet; the value 10 brings it.
  setVariable(5, "kill", "9");
  EXPECT_TRUE(sees("Giết sói 9/10")) << screenTexts();
  EXPECT_FALSE(sees("Hoàn thành"));

  setVariable(5, "kill", "10");
  ASSERT_TRUE(tap("Hoàn thành"));
  // The goal is the second link of the text, not the hunting ground at 40,52.
  EXPECT_EQ(scene().m_goalCellX, 45);
  EXPECT_EQ(scene().m_goalCellY, 56);
  // Time to walk the six cells from 45,50 to 45,56; the talk is requested without another tap.
  test.run(6);
  const auto talks = allSent<NpcTalkRequest>();
  ASSERT_EQ(talks.size(), 1u);
  // The unary plus hands over a value, as the macro would otherwise bind a reference to the
  // message's field.
  EXPECT_EQ(+talks[0].npcId, 2u);
}

TEST_F(QuestWindows, ProgressAndCompletionAreAnnounced) {
  // Text inside the variable's element stands before the value, so the value 3 gives "Đã giết:
  // 3/10". The start value 0 is not announced.
  addQuest(5, "Bầy sói", "<message><n task=5 var=kill>Đã giết: </n><n>/10</n></message>");
  setVariable(5, "kill", "0");
  EXPECT_FALSE(sees("Đã giết"));
  setVariable(5, "kill", "3");
  EXPECT_TRUE(sees("Đã giết: 3/10"));
  // Removal by the server without a request to abandon counts as completion and is announced with
  // the quest's name.
  feed(QuestRemoved{.id = 5});
  EXPECT_TRUE(sees("Hoàn thành nhiệm vụ: Bầy sói"));
  EXPECT_FALSE(sees("[Chính]"));
}

TEST_F(QuestWindows, TheClockOfAQuestEndsWithIt) {
  addQuest(5, "Hộ tống");
  // The clock is given in seconds and shown in minutes: 1800 / 60 = 30.
  setVariable(5, "clock", "1800");
  EXPECT_TRUE(sees("Hộ tống 30 phút"));
  feed(QuestRemoved{.id = 5});
  EXPECT_FALSE(sees("Hộ tống 30 phút"));
}

TEST_F(QuestWindows, TheTrackersDetailFollowsItsQuest) {
  addQuest(5, "Sói", "<p><n>Còn </n><n task=5 var=left>unused</n></p>");
  // A quest without text still opens its detail, with a placeholder in place of a description.
  addQuest(6, "Trống");
  ASSERT_TRUE(tap("[Chính] Trống"));
  EXPECT_TRUE(sees("Nhiệm vụ này không có phần mô tả."));
  test.run(0.5f);  // no double click
  // A second tap on the same row closes the detail.
  ASSERT_TRUE(tap("[Chính] Trống"));
  EXPECT_FALSE(sees("QuestDetailClose"));

  ASSERT_TRUE(tap("[Chính] Sói"));
  // The new value must reach the detail that is already open. Removing the quest then closes it.
  setVariable(5, "left", "bảy");
  EXPECT_TRUE(sees("bảy"));
  feed(QuestRemoved{.id = 5});
  EXPECT_FALSE(sees("QuestDetailClose"));
}

TEST_F(QuestWindows, PressesOutlastNewsOfTheQuest) {
  enterMap("dongjiao", 45, 50);
  addQuest(5, "Sói", kWolves);
  // The news arrives between press and lift, with time on both sides for the lists to be updated
  // under the finger. The lift must still count as a tap on what was pressed.
  const auto pressDuringNews = [&](const char* what, const char* kills) {
    test.press(engine::centerOf(*engine::findOnScreen(what)));
    test.run(0.05f);
    setVariable(5, "kill", kills);
    test.run(0.05f);
    test.lift();
    test.run(0.05f);
  };
  // The press opens the detail, and it already shows the count that came in meanwhile.
  pressDuringNews("[Chính] Sói", "3");
  EXPECT_TRUE(sees("QuestDetailClose"));
  EXPECT_TRUE(sees("Giết sói 3/10")) << screenTexts();
  pressDuringNews("Làng", "4");
  EXPECT_EQ(scene().m_goalCellX, 45);
  EXPECT_EQ(scene().m_goalCellY, 56);

  // The tracker is hidden first because its row contains "Sói" as well, and the next search must
  // find the journal's row.
  scene().m_taskList->hide();
  const ZELGuiTaskDialog& journal = openJournal();
  test.run(0.5f);
  pressDuringNews("Sói", "5");
  EXPECT_TRUE(sees("Giết sói 5/10")) << screenTexts();
  pressDuringNews("Bãi", "6");
  EXPECT_FALSE(journal.isVisible()) << "he is on his way";
}

TEST_F(QuestWindows, OnlyAWalkToWhoRewardsSaysThatNobodyIsThere) {
  enterMap("dongjiao", 45, 50);
  ZELGuiTaskList& tracker = *scene().m_taskList;
  // The distance adds both axes: 52 - 45 = 7 and 62 - 56 = 6.
  addNpc(2, kElder, 52, 62);  // 13 cells from the goal
  addNpc(3, kBoar, 46, 57);
  // An ordinary link says nothing when there is no one to talk to.
  tracker.gotoDetailLink(45, 56);  // the hunting ground
  test.run(3);
  EXPECT_FALSE(sees("Không thấy NPC trả nhiệm vụ ở đây")) << screenTexts();
  // The last argument marks a walk to whoever rewards the quest, and only this one reports that
  // nobody is there. The boar next to the goal doesn't count.
  tracker.gotoTaskLocation("<a href='goto 45,56'>", 0, true);
  test.run(1);
  EXPECT_TRUE(sees("Không thấy NPC trả nhiệm vụ ở đây")) << screenTexts();
  EXPECT_TRUE(allSent<NpcTalkRequest>().empty());
}

TEST_F(QuestWindows, AJournalLinkOnThisMapWalksToTheNpcAndTalks) {
  enterMap("dongjiao", 45, 50);
  // The map's name follows the "@". It equals the name in the link, so the link leads to a walk
  // and not to a flight.
  scene().m_mapDisplayName = "Sở@Đông Giao";
  addNpc(2, kElder, 48, 57);
  addQuest(5, "Gần", R"(<p><a href="goto 45,56">Đông Giao - Ông lão (45,56)</a></p>)");
  ZELGuiTaskDialog& journal = openJournal();
  journal.selectTask(5);
  ASSERT_TRUE(tap("Ông lão"));
  EXPECT_FALSE(journal.isVisible());
  test.run(6);
  EXPECT_EQ(allSent<NpcTalkRequest>().size(), 1u);
}

TEST_F(QuestWindows, ALinkToThePlayersOwnCellTalksAtOnce) {
  enterMap("dongjiao", 45, 56);
  addNpc(2, kElder, 45, 55);
  // There is no way to walk here, and yet the talk must follow, without a complaint that no path
  // was found. The tracker and the journal are tried in turn, so the requests add up to two.
  scene().m_taskList->gotoDetailLink(45, 56);
  test.run(1);
  EXPECT_EQ(allSent<NpcTalkRequest>().size(), 1u);
  openJournal().gotoLink(45, 56);
  test.run(1);
  EXPECT_EQ(allSent<NpcTalkRequest>().size(), 2u);
  EXPECT_FALSE(sees("Không tìm thấy đường"));
}

TEST_F(QuestWindows, ATapOnTheTrackerWalksTheCharacterOnlyBelowItsRowsOrWhileItIsHidden) {
  enterMap("dongjiao", 45, 50);
  addQuest(1, "Một");
  // The y axis points up, so subtracting 80 gives a point below the row.
  const Vec2 row = find("[Chính] Một")->toWorld({}), belowRows = row - Vec2{0, 80};
  const auto walksAfterTap = [&](Vec2 at) {
    const Vec2 start = player().getMapGrid();
    test.run(0.3f);
    test.tap(at);
    test.run(0.7f);
    return player().getMapGrid() != start;
  };
  EXPECT_FALSE(walksAfterTap(row));
  EXPECT_TRUE(walksAfterTap(belowRows));
  // With the panel hidden, the same point on the screen belongs to the ground again.
  scene().m_taskList->hidePanel();
  EXPECT_TRUE(walksAfterTap(row));
}

TEST_F(QuestWindows, TheJournalShowsCountersAndAbandonsAfterAsking) {
  addQuest(5, "Bầy sói", kWolves);
  setVariable(5, "kill", "3");
  ZELGuiTaskDialog& journal = openJournal();
  journal.selectTask(5);
  EXPECT_TRUE(sees("Giết sói 3/10")) << screenTexts();

  // The first tap only opens the question; the request leaves after "Đồng ý".
  ASSERT_TRUE(tap("Hủy nhiệm vụ"));
  EXPECT_TRUE(allSent<AbandonQuestRequest>().empty());
  ASSERT_TRUE(tap("Đồng ý"));
  // The last four bytes are quest id 5, lowest byte first.
  EXPECT_EQ(lastSentHex(), "17040000000005000000");
  feed(QuestRemoved{.id = 5});
  EXPECT_TRUE(sees("Chưa có nhiệm vụ nào"));
  // The removal answers the player's own request, so it must not be praised as a completion.
  EXPECT_FALSE(sees("Hoàn thành nhiệm vụ"));
}

TEST_F(QuestWindows, QuestsGivenUpQuicklyAreNotAnnouncedAsCompleted) {
  for (const uint32_t id : {5, 6}) addQuest(id, "Sói");
  // Both requests are under way before the first answer, so each id has to be remembered, not just
  // the latest.
  for (const uint32_t id : {5, 6}) abandonQuest(id);
  for (const uint32_t id : {5, 6}) feed(QuestRemoved{.id = id});
  EXPECT_FALSE(sees("Hoàn thành nhiệm vụ"));
  // The first removal used up the note that quest 5 was given up. Another one therefore counts as
  // completion, and since the quest is gone by now, its id stands in for its name.
  feed(QuestRemoved{.id = 5});
  EXPECT_TRUE(sees("Hoàn thành nhiệm vụ: Nhiệm vụ 5"));
}

TEST_F(QuestWindows, TheServersStatesLeaveTheDailyTextWhereItIs) {
  ZELGuiTaskDialog& journal = openJournal();
  ASSERT_TRUE(tap("Hàng ngày"));
  std::string guide;
  // Forty lines make the guide longer than its view, so that it can be scrolled.
  for (int line = 0; line < 40; ++line) guide += "<p><n>Dòng</n></p>";
  feed(MessageBuilder(QuestGuide{.id = static_cast<uint32_t>(journal.dailyQuestIdFor(0))}).addText(guide));
  // The text is only a leaf; climbing its parents leads to the view that scrolls it.
  Node* node = find("Dòng");
  while (!dynamic_cast<ScrollView*>(node)) node = node->parent();
  ScrollView& text = static_cast<ScrollView&>(*node);
  text.setOffset(text.offset() + 100);
  // The offset is read back, as the view may not take exactly the value it was given.
  const float before = text.offset();
  feed(MessageBuilder(QuestStates{.count = 1}).add(QuestStateEntry{20612, -1}));
  EXPECT_EQ(text.offset(), before);
}

TEST_F(QuestWindows, ADailyRowTakesTheHighestStatusAndAsksForItsOpenQuest) {
  constexpr int kEscortRow = 9;
  ZELGuiTaskDialog& journal = openJournal();
  ASSERT_TRUE(tap("Hàng ngày"));
  // Both ids belong to the escort row. The higher status, -1 of quest 21005, makes the row read as
  // completed, while the guide is requested for 21006, which is still open: 0x520e, sent as 0e52.
  feed(MessageBuilder(QuestStates{.count = 2})
           .add(QuestStateEntry{21005, -1})
           .add(QuestStateEntry{21006, -3}));
  journal.selectTask(ZELGuiTaskDialog::dailySelection(kEscortRow));
  EXPECT_EQ(lastSentHex(), "170b00000000000000000e520000");
  EXPECT_TRUE(sees("Cấp độ: 50   -   Đã hoàn thành")) << screenTexts();
  EXPECT_EQ(journal.dailyDoneCount(), 1);
}

TEST_F(QuestWindows, PressesOutlastTheAnswersForTheDailyTab) {
  ZELGuiTaskDialog& journal = openJournal();
  ASSERT_TRUE(tap("Hàng ngày"));
  // The states arrive while the finger is on row 1, and the lift must still select that row. The
  // guide request sent last shows which row was chosen.
  test.press(engine::centerOf(*engine::findOnScreen(g_dailyQuestRows[1].name)));
  feed(MessageBuilder(QuestStates{.count = 1}).add(QuestStateEntry{21005, -1}));
  test.lift();
  test.frame();
  EXPECT_EQ(static_cast<int>(allSent<QuestGuideRequest>().back().id), journal.dailyQuestIdFor(1));

  enterMap("dongjiao", 45, 50);
  // Sends the guide of the chosen row. The second call replaces the text while the link in it is
  // held down.
  const auto guide = [&] {
    feed(
        MessageBuilder(QuestGuide{.id = static_cast<uint32_t>(journal.dailyQuestIdFor(1))}).addText(kWolves));
  };
  guide();
  test.frame();
  test.press(engine::centerOf(*engine::findOnScreen("Bãi")));
  guide();
  test.frame();
  test.lift();
  EXPECT_FALSE(journal.isVisible()) << "he is on his way";
}

TEST_F(QuestWindows, AGuideIsAskedForOnceMoreAndKeptWhenItComesLate) {
  ZELGuiTaskDialog& journal = openJournal();
  ASSERT_TRUE(tap("Hàng ngày"));
  // No repetition yet after 2.5 seconds; by 7.5 seconds there is exactly one.
  test.run(2.5f);
  EXPECT_EQ(allSent<QuestGuideRequest>().size(), 1u);
  test.run(5);
  EXPECT_EQ(allSent<QuestGuideRequest>().size(), 2u);

  // The answer comes after both requests. It is kept, so opening the tab again shows it without a
  // third request.
  feed(MessageBuilder(QuestGuide{.id = 80040}).addText("<p><n>Từ máy chủ</n></p>"));
  journal.setActiveTab(ZELGuiTaskDialog::TabType::Daily);
  EXPECT_TRUE(sees("Từ máy chủ"));
  EXPECT_EQ(allSent<QuestGuideRequest>().size(), 2u);
}

TEST_F(QuestWindows, TheTrackersDetailStaysWhereItWasScrolledTo) {
  // The variable in the first line makes the detail change when "left" arrives; the forty lines
  // give it something to scroll.
  std::string text = "<p><n>Còn </n><n task=5 var=left>unused</n></p>";
  for (int line = 0; line < 40; ++line) text += "<p><n>Dòng</n></p>";
  // Both quests have the same long text, so a return to the top for quest 6 comes from the change
  // of quest and not from a shorter text.
  for (const uint32_t id : {5, 6}) addQuest(id, "số " + std::to_string(id), text);
  ASSERT_TRUE(tap("[Chính] số 5"));
  Node* node = find("Dòng");
  while (!dynamic_cast<ScrollView*>(node)) node = node->parent();
  ScrollView& view = static_cast<ScrollView&>(*node);
  // The top is measured, not assumed to be zero.
  const float top = view.offset();
  view.setOffset(top + 100);
  setVariable(5, "left", "bảy");
  EXPECT_EQ(view.offset(), top + 100);
  ASSERT_TRUE(tap("[Chính] số 6"));
  EXPECT_EQ(view.offset(), top);
}

TEST_F(QuestWindows, ListsStayWhereTheyWereScrolledTo) {
  const auto listAbove = [](Node* node) {
    while (!dynamic_cast<ListView*>(node)) node = node->parent();
    return static_cast<ListView*>(node);
  };
  for (uint32_t id = 1; id <= 20; ++id) addQuest(id, "Việc" + std::to_string(id), kWolves);
  // "Việc1" also begins the titles 10 to 19, but all of them are rows of the same list.
  ListView& tracked = *listAbove(find("[Chính] Việc1"));
  tracked.setOffset(tracked.offset() + 200);
  const float trackedAt = tracked.offset();
  ZELGuiTaskDialog& journal = openJournal();
  ListView& listed = *journal.find<ListView>("JournalList");
  listed.setOffset(listed.offset() + 150);
  const float listedAt = listed.offset();
  // Neither selecting a quest nor news of a counter may move the lists.
  journal.selectTask(9);
  setVariable(5, "kill", "4");
  EXPECT_EQ(tracked.offset(), trackedAt);
  EXPECT_EQ(listed.offset(), listedAt);
}

TEST_F(QuestWindows, TheTrackerOffersAFlightToAnotherMap) {
  enterMap("dongjiao", 45, 50);
  scene().m_mapDisplayName = "Sở@Đông Giao";
  // The first link has a cell but no text; the map's name stands only in the paragraph. A tap on
  // that paragraph and the call with the whole text must both end in the offer to fly.
  addQuest(5, "Xa", R"(<a href="goto 50,52"/><p><a href="goto 50,52">Thanh Khê - Tây Thi (50,52)</a></p>)");
  // The flight needs this charm in the bag.
  feed(stAddObjectPropertyUserCmd{
      .object = {
          .thisId = 77, .baseId = ItemId::FlyingCharm, .location = mainBagLocation({0, 0}), .count = 1}});
  scene().m_taskList->showTaskDetail(5);
  for (const bool byButton : {false, true}) {
    if (byButton) {
      scene().m_taskList->gotoTaskLocation(player().quests().GetTaskItByID(5)->text, 0, true);
    } else {
      ASSERT_TRUE(tap("Tây")) << screenTexts();
    }
    // A goal on another map must not set the character walking on this one.
    EXPECT_TRUE(player().isStandingStill());
    ASSERT_TRUE(tap("Đồng ý")) << screenTexts();
    test.run(0.4f);
  }
  EXPECT_EQ(allSent<FlyToRequest>().size(), 2u);

  // The player arrives at the link's cell, and the wish to talk has outlasted the change of map.
  enterMap("dongjiao", 50, 52);
  addNpc(2, kElder, 53, 53);  // they appear one by one
  test.run(0.2f);
  // The first elder is 3 + 1 = 4 cells away, this one 1 + 1 = 2. The talk must wait long enough
  // for the nearer one to appear.
  addNpc(3, kElder, 51, 53);
  test.run(0.5f);
  ASSERT_EQ(allSent<NpcTalkRequest>().size(), 1u);
  EXPECT_EQ(+allSent<NpcTalkRequest>().back().npcId, 3u);
}

TEST_F(QuestWindows, ALinkToThePresentMapMayHaveOtherCapitals) {
  scene().m_mapDisplayName = "Sở@Phượng Hoàng thành";
  EXPECT_FALSE(isAnotherMap("Phượng Hoàng Thành"));
  // Capitals don't matter, but the whole name does: a part of it names a different map.
  EXPECT_TRUE(isAnotherMap("Hoàng Thành"));
}

TEST_F(QuestWindows, OnlyAKnownMapOrAWholeParagraphNamesAnotherMap) {
  // The paragraph is split around its link, and an empty map means that none is named. "Thanh Khê"
  // is recognised behind a label, while "Thợ rèn" in the same position is not taken for a map.
  const struct {
    const char *before, *link, *map, *after = "";
  } cases[] = {
      {"", "Thung Lũng - Lan (1,2)", "Thung Lũng"},
      {"Thung Lũng - ", "Lan (1,2)", "Thung Lũng"},
      {"Trả nhiệm vụ: ", "Thợ rèn - Lão Lý (40,52)", ""},
      {"", "Trả nhiệm vụ: Thợ rèn - Lão Lý (40,52)", ""},
      {"NPC nhận: ", "Thanh Khê - Tây Thi (1,2)", "Thanh Khê"},
      {"NPC nhận: ", "Phượng Hoàng Thành - Lan (1,2)", "Phượng Hoàng Thành"},
      {"NPC nhận: ", "Biên Giới - Lan (1,2)", "Biên Giới"},
      {"Thanh Khê - Tây Thi ", "(1,2)", "Thanh Khê"},
      {"", "Thanh Khê", "Thanh Khê", " - Tây Thi (1,2)"},
      {"Sói xám - 10 con, ở ", "bãi cỏ (40,52)", ""},
  };
  for (const auto& c : cases) {
    // The link is the middle one of three pieces, hence index 1, even where the text around it is
    // empty.
    const QuestParagraph paragraph{{.text = c.before}, {.text = c.link, .isLink = true}, {.text = c.after}};
    EXPECT_EQ(mapMeantBy(paragraph[1], paragraph), c.map) << c.before << c.link;
  }
  // The scene's file name also identifies the map, so the 2 in the title doesn't make it a
  // different one.
  scene().m_mapFileName = "wushuangcheng-main";
  scene().m_mapDisplayName = "Sở@Vương Thành 2";
  EXPECT_FALSE(isAnotherMap("Vương Thành")) << "whatever its title says";
}

TEST_F(QuestWindows, AbroadPlacesBelongToTheCountryThatIsMeant) {
  const uint32_t own = player().countryId();
  auto& countries = CCountry::Singleton->m_countries;
  countries = {{.id = own, .name = fixedText<128>("Sở")},
               {.id = own + 1, .name = fixedText<128>("Tề")},
               {.id = own + 2, .name = fixedText<128>("Khu trung lập")}};
  // The country stands before the "@". Only "Tề" makes the place foreign; the player's own
  // country, the neutral zone and a title without a country don't.
  const struct {
    const char* title;
    bool isAnother;
  } cases[] = {{"Sở@Vương Thành", false},
               {"Tề@Vương Thành", true},
               {"Khu trung lập@Vương Thành", false},
               {"Vương Thành", false}};
  for (const auto& c : cases) {
    scene().m_mapDisplayName = c.title;
    EXPECT_EQ(isAnotherMap("Vương Thành"), c.isAnother) << c.title;
    // With the second argument set, the same name means the map where the player stands, whatever
    // its country.
    EXPECT_FALSE(isAnotherMap("Vương Thành", true)) << c.title << ": a spy's goal is here";
  }
  // The list belongs to a singleton, and the choices below are made with no countries in it.
  countries.clear();

  // On the world map, the present map is the one where the player stands.
  const auto choices = worldMapChoices(own, "wushuangcheng-main", "Tề@Vương Thành");
  // The prefix of the present map comes from its title; the entry after it has none.
  EXPECT_EQ(choices.front().scenePrefix, "Tề");
  EXPECT_EQ(choices[1].scenePrefix, "");
}

TEST_F(QuestWindows, ALinkToAnotherMapFliesWithAnItemFromTheBag) {
  scene().m_mapDisplayName = "Sở@Vương Thành";
  addQuest(5, "Xa", R"(<p><a href="goto 123,142">Thanh Khê - Tây Thi (123,142)</a></p>)");
  ZELGuiTaskDialog& journal = openJournal();
  journal.selectTask(5);
  ASSERT_TRUE(tap("Tây Thi"));
  // Without a flying item there is no question, and the journal stays open for the second tap.
  EXPECT_FALSE(sees("Đồng ý"));

  stAddObjectPropertyUserCmd added{};
  added.object.thisId = 77;
  added.object.baseId = 671;  // the bamboo dragonfly
  added.object.count = 1;
  added.object.location.type = LocationType::Bag;
  feed(added);
  ASSERT_TRUE(tap("Tây Thi"));
  EXPECT_TRUE(sees("tới\nThanh Khê (123,142)?")) << screenTexts();
  ASSERT_TRUE(tap("Đồng ý")) << screenTexts();
  ASSERT_EQ(sent.back().size(), 150u);
  // The coordinates 123 and 142 are 7b and 8e, and the item's id 77 is 4d, each in four bytes with
  // the lowest first. The 44 digits cover the 22 bytes before the scene name, and the round trip
  // through fromHex removes the spaces.
  EXPECT_EQ(lastSentHex().substr(0, 44), toHex(fromHex("044e 00000000 4d000000 7b000000 8e000000 01000000")));
  EXPECT_TRUE(allSent<FlyToRequest>().back().sceneName.view().ends_with("@Thanh Khê"));
  EXPECT_FALSE(journal.isVisible());
}

}  // namespace
