/*
 * Plays through the message boxes, questions, input boxes, selection list and bath timer as a
 * player would, and checks the answers, the packets sent and what stays on screen. Boxes from
 * AddMessageBox() show at once and replace each other, while askQuestion() keeps a queue of what
 * others ask and shows one at a time. A question ignores input that comes too soon after it
 * appears, so tap() is used to answer one and pressAtOnce() to show that a hasty press does
 * nothing. Time passes through test.run(), which drives time limits and delays.
 */
#include "engine/widget/Finder.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/kit/Prompts.h"
#include "gui/kit/Widgets.h"
#include "gui/kit/ZELGuiNumPad.h"
#include "gui/loading/ZELLoadingLayer.h"
#include "gui/popups/Question.h"
#include "gui/popups/ZELGuiInputBox.h"
#include "gui/popups/ZELGuiMessageBox.h"
#include "gui/popups/ZELGuiSelectDialog.h"
#include "gui/popups/ZELTimerDisplayMgr.h"
#include "model/States.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "support/GameTest.h"

namespace {

// Each button is a triple of text, number and key, joined by bars; the number is what a box's
// callback receives.
constexpr char kYesNo[] = "Đồng ý|1|Enter|Hủy|2|Esc";

struct Popups : GameTest {
  ZELGameGuiManager& gui = *ZELGameGuiManager::getInstance();
  // Presses and lifts with no frame in between. The button must exist, since the result of find()
  // is used unchecked.
  void pressAtOnce(const char* button) {
    test.press(engine::centerOf(*find(button)));
    test.lift();
  }
};

TEST(MessageBox, ReadsItsButtons) {
  using Buttons = std::vector<ZELGuiMessageBox::ButtonEntry>;
  constexpr auto kEnter = engine::Key::Return, kEsc = engine::Key::Escape;
  const std::vector kBoth{kEnter, kEsc};
  // A single button answers to both Return and Escape, while two buttons without keys get none.
  // Numbers are read leniently: " -7x" gives -7 and "x" gives 0. A button without a number is
  // dropped, and if none is left, an OK button with number 1 takes over.
  const std::pair<const char*, Buttons> cases[] = {{kYesNo, {{"Đồng ý", 1, {kEnter}}, {"Hủy", 2, {kEsc}}}},
                                                   {"a|1||b|2|", {{"a", 1}, {"b", 2}}},
                                                   {"a|1|", {{"a", 1, kBoth}}},
                                                   {"a| -7x", {{"a", -7, kBoth}}},
                                                   {"a|1||b", {{"a", 1, kBoth}}},
                                                   {"a|x", {{"a", 0, kBoth}}},
                                                   {"", {{"OK", 1, kBoth}}},
                                                   {"a", {{"OK", 1, kBoth}}}};
  for (const auto& [spec, buttons] : cases) EXPECT_EQ(ZELGuiMessageBox::parseButtons(spec), buttons) << spec;
}

TEST(MessageBox, ScalesWithTheScreenAndAlwaysFitsIt) {
  const SampleDataApp data({1280, 720});
  const Size button = kit::createCommonButton("")->size() * 0.7f;
  const Node* panel = ZELGuiMessageBox::create("x", kYesNo, true)->child("panel");
  EXPECT_NEAR(panel->size().width, 453.33, 0.01);
  EXPECT_NEAR(panel->size().height, 112 + button.height, 0.01);
  // 226.67 is the middle of the 453.33 wide panel. The last button starts 10.67 to its right, and
  // half its width is added because its position is its centre.
  EXPECT_NEAR(panel->children().back()->position().x, 226.67 + 10.67 + button.width / 2, 0.01);
  EXPECT_NEAR(panel->children().back()->position().y, 26.67 + button.height / 2, 0.01);

  std::string spec, text;
  // Twenty buttons and sixty lines ask for more room than there is. The width stops at 1253.33,
  // which is 26.67 less than the screen, and the last button must still end inside.
  for (int i = 0; i < 20; ++i) spec += "a|1||";
  for (int i = 0; i < 60; ++i) text += "dòng\n";
  panel = ZELGuiMessageBox::create(text, spec.c_str(), true)->child("panel");
  const Rect last = panel->children().back()->box();
  EXPECT_NEAR(panel->size().width, 1253.33, 0.01);
  EXPECT_LT(last.x + last.width, panel->size().width);
  EXPECT_LT(panel->size().height, 720);
}

TEST_F(Popups, ABoxMayOpenAnotherFromItsCallback) {
  std::vector<int> answers;
  // The next box replaces this one, and a replaced box must not call back.
  gui.AddMessageBox("bị thay", [](int) { FAIL(); });
  gui.AddMessageBox(
      "thứ nhất",
      [&](int first) {
        // The second box opens while the first is still handling its press, so closing the first
        // must not take the new one along. First comes 2 from "Hủy", then 1 from "OK".
        gui.AddMessageBox("thứ hai", [&](int second) { answers.push_back(second); });
        answers.push_back(first);
      },
      kYesNo);
  ASSERT_TRUE(tap("Hủy"));
  ASSERT_TRUE(tap("OK"));
  EXPECT_EQ(answers, (std::vector{2, 1}));
  EXPECT_FALSE(sees("messageBox"));
}

// An answered question gives the focus back to the chat line without a tap on it, and what was
// typed before stays. This holds for both kinds of question.
TEST_F(Popups, TypingGoesOnAfterAnAnswer) {
  gui.showChatPanel(true);
  EditBox& line = *scene().find<EditBox>("chatInput");
  line.beginEditing();
  test.type("hẹn ");
  askQuestion("Kết bạn?", [](bool) {}, kYesNo);
  ASSERT_TRUE(tap("Hủy"));
  test.type("ở ");
  kit::showQuestion("Chắc chưa?", {});
  ASSERT_TRUE(tap("Đồng ý"));
  test.type("bến");
  EXPECT_EQ(line.text(), "hẹn ở bến");
}

TEST_F(Popups, QuestionsOfOthersWaitForEachOther) {
  std::string answers;
  bool traded = false;
  const auto ask = [&](const char* text, QuestionTerms terms = {}) {
    const auto answer = [&, text](bool yes) { answers += std::string(text) + (yes ? "+ " : "- "); };
    askQuestion(text, answer, kYesNo, std::move(terms));
  };
  ask("Gia tộc?");
  ask("Tổ đội?", {.seconds = 10});
  // Once stillOpen returns false the question is withdrawn without an answer, so it never appears
  // in answers.
  ask("Giao dịch?", {.stillOpen = [&] { return !traded; }});
  ask("Kết bạn?");
  // The same question asked twice counts as one and is answered once.
  ask("Kết bạn?");
  gui.AddMessageBox("Mất mạng");  // takes the first question's place for a while
  EXPECT_FALSE(sees("Tổ đội?"));
  ASSERT_TRUE(tap("OK"));
  traded = true;
  test.run(1);
  ASSERT_TRUE(sees("Tổ đội?")) << "only this one has a time limit";
  ASSERT_TRUE(tap("Đồng ý"));
  // The question just answered has made room for another, which must not take this press.
  pressAtOnce("Đồng ý");  // a second time
  ASSERT_TRUE(sees("Kết bạn?")) << "the newest";
  ASSERT_TRUE(tap("Hủy"));
  test.run(0.5f);
  ASSERT_TRUE(sees("Gia tộc?"));
  // A question with a time limit goes ahead of one without, even if that one is already showing.
  ask("Vinh dự?", {.seconds = 10});
  ASSERT_TRUE(sees("Vinh dự?"));
  // When its ten seconds run out, a question is answered with no, and the one it pushed aside
  // returns.
  test.run(10);
  EXPECT_EQ(answers, "Tổ đội?+ Kết bạn?- Vinh dự?- ") << "nobody has answered";
  pressAtOnce("Đồng ý");  // too late
  ASSERT_TRUE(sees("Gia tộc?"));
  ASSERT_TRUE(tap("Đồng ý"));
  test.run(0.5f);
  EXPECT_FALSE(sees("messageBox"));
  EXPECT_EQ(answers, "Tổ đội?+ Kết bạn?- Vinh dự?- Gia tộc?+ ");
}

// Texts that differ only in the remaining seconds share a box, which shows the latest of them.
// Four messages thus make two boxes, and the count keeps its place before the greeting although
// its last text came later.
TEST_F(Popups, ACountOfTheServerIsOneBox) {
  for (const char* const text : {"Đợt 2, còn 10 giây", "Chào mừng", "Đợt 2, còn 9 giây", "Đợt 2, còn 8 giây"})
    showInBox(text);
  for (const char* const text : {"còn 8 giây", "Chào mừng"}) {
    EXPECT_TRUE(sees(text)) << screenTexts();
    ASSERT_TRUE(tap("OK"));
    test.run(0.5f);
  }
  EXPECT_FALSE(sees("messageBox"));
}

TEST_F(Popups, EscRefusesAQuestionAndReturnConfirmsThePromptBehindIt) {
  std::string answers, typed;
  const WeakPtr<Layer> prompt = kit::showTextPrompt({.title = "Đặt công cáo"}, [&](const std::string& text) {
    typed = text;
    return true;
  });
  test.frame();
  test.type("Thiên");
  const auto ask = [&] {
    askQuestion("Tổ đội?", [&](bool yes) { answers += yes ? '+' : '-'; }, kYesNo);
    test.frame();
  };
  ask();
  test.pressKey(engine::Key::Escape);
  EXPECT_TRUE(sees("Tổ đội?")) << "he can't have read it";
  test.run(0.6f);
  // After 0.6 seconds the question takes the key. It is refused, while the prompt behind it stays
  // open.
  test.pressKey(engine::Key::Escape);
  EXPECT_FALSE(sees("Tổ đội?"));
  ASSERT_TRUE(prompt);
  ask();
  test.run(0.6f);
  // With the question on top, typing still goes to the prompt, and Return confirms the prompt
  // instead of agreeing to something the player was not answering.
  test.type(" Long");
  test.pressReturn();
  EXPECT_EQ(typed, "Thiên Long");
  EXPECT_FALSE(prompt);
  test.run(0.6f);
  test.pressReturn();  // nothing is typed any more
  // Return is ignored even after the waiting time, so answers still holds just the first refusal.
  EXPECT_TRUE(sees("Tổ đội?"));
  EXPECT_EQ(answers, "-");
}

// Three refusals in a row must not silence the same question: it comes up a fourth time and can be
// accepted.
TEST_F(Popups, AQuestionIsShownHoweverOftenItWasRefused) {
  std::string answers;
  for (const char* const button : {"Hủy", "Hủy", "Hủy", "Đồng ý"}) {
    askQuestion("Cứu viện?", [&](bool yes) { answers += yes ? '+' : '-'; }, kYesNo);
    ASSERT_TRUE(tap(button));
    test.run(0.6f);
  }
  EXPECT_EQ(answers, "---+");
}

// It opens in the middle of the screen, where the player may be clicking to walk or to fight.
TEST_F(Popups, AQuestionOfAnotherTakesNoPressThatWasMeantForTheGround) {
  std::string answers;
  askQuestion("Tổ đội?", [&](bool yes) { answers += yes ? '+' : '-'; }, kYesNo);
  // Neither button nor Return counts right after the question opens, but these attempts must not
  // use it up: the tap below still gets its answer.
  for (const char* const key : {"Đồng ý", "Hủy"}) pressAtOnce(key);
  test.pressReturn();
  EXPECT_EQ(answers, "");
  ASSERT_TRUE(tap("Đồng ý"));
  EXPECT_EQ(answers, "+");
}

// The presses come about 0.4 and 0.6 seconds after the question opens. If the first is too early,
// it must not start the wait anew, or the second would be lost as well.
TEST_F(Popups, WhoPressesAQuestionTooEarlyNeedsOnlyOneMorePress) {
  bool agreed = false;
  askQuestion("Tổ đội?", [&](bool yes) { agreed = yes; }, kYesNo);
  const Vec2 yes = engine::centerOf(*find("Đồng ý"));
  test.run(0.4f);
  for (int i = 0; i < 2; ++i) {
    test.press(yes);
    test.lift();
    test.run(0.2f);
  }
  EXPECT_TRUE(agreed);
}

TEST_F(Popups, APressForAQuestionWhoseTimeIsUpDoesntReachWhatLiesBelow) {
  int presses = 0;
  engine::Panel* const below = scene().add(engine::Panel::create(kit::screenSize()), {});
  below->whenClicked([&] { ++presses; });
  askQuestion("Tổ đội?", [](bool) {}, kYesNo, {.seconds = 10});
  test.frame();
  const Vec2 yes = engine::centerOf(*find("Đồng ý"));
  // Stops shortly before the limit and then goes on frame by frame, so that the press falls right
  // after the question has vanished.
  test.run(9.9f);
  while (sees("Tổ đội?")) test.frame();
  const auto press = [&](Vec2 at) {
    test.press(at);
    test.lift();
    return presses;
  };
  // The place of the vanished button stays blocked for a moment, while a press beside it gets
  // through. After 0.2 seconds the same place is free again, which makes two presses in all.
  EXPECT_EQ(press(yes), 0);
  EXPECT_EQ(press({3, 3}), 1) << "beside it";
  test.run(0.2f);
  EXPECT_EQ(press(yes), 2);
}

TEST_F(Popups, AQuestionOfAnotherWaitsForTheMap) {
  int answers = 0;
  ZELLoadingLayer::show(&scene(), "Trấn");
  askQuestion("Tổ đội?", [&](bool) { ++answers; }, kYesNo, {.seconds = 10});
  // Longer than the limit of ten seconds, yet without an answer, since the question is held back
  // until the loading layer has gone.
  test.run(11);
  EXPECT_EQ(answers, 0) << "its time runs only while it can be read";
  scene().removeChild("loadingLayer");
  EXPECT_TRUE(sees("Tổ đội?"));
}

TEST_F(Popups, ABoxOpensAboveEveryWindowAndMayStayAfterAPress) {
  kit::addDimmer(*scene().add(make<Layer>(), {}, zorder::kWorldMap), 255);
  int presses = 0;
  ZELGuiMessageBox* const box = gui.AddMessageBox("Hồi sinh?", [&](int) { ++presses; });
  // With autoClose off the box survives its own button, so both presses reach the callback and
  // closeBox() has to remove it.
  box->autoClose = false;
  EXPECT_TRUE(tap("OK") && tap("OK"));
  EXPECT_EQ(presses, 2);
  box->closeBox();
  EXPECT_FALSE(sees("Hồi sinh?"));
}

// Whichever opened last must be on top: a box over an open pad, and then a pad over the money box.
// Tapping the "OK" and the 5 proves it, as a covered key could not be hit.
TEST_F(Popups, ABoxAndANumberPadOpenAboveEachOther) {
  ZELGuiNumPad::showNumber("Tách", "", {}, 9, 0, false);
  gui.AddMessageBox("Hồi sinh?");
  ASSERT_TRUE(tap("OK"));
  gui.AddMoneyInputBox("Quyên góp", ZELGuiMoneyInputBox::kGuildDonation);
  ASSERT_TRUE(tap("amount"));
  EXPECT_TRUE(tap("5"));
  EXPECT_TRUE(sees("Nhập số tiền"));
}

TEST_F(Popups, TheInputBoxTrimsItsTextAndIgnoresABlankOne) {
  std::vector<std::string> entered;
  // Spaces at both ends are cut but the two inside stay. A text of spaces alone closes the box
  // without calling back.
  for (const char* typed : {"  Lâm  Phong ", "   "}) {
    const WeakPtr<Node> box =
        gui.AddInputBox("Tên:", [&](const std::string& text) { entered.push_back(text); }, 31);
    ASSERT_TRUE(fill("Chạm để nhập...", typed) && tap("Xác nhận"));
    EXPECT_FALSE(box);
  }
  EXPECT_EQ(entered, std::vector<std::string>{"Lâm  Phong"});
  // Cancelling closes the box too and drops what was typed.
  const WeakPtr<Node> box = gui.AddInputBox("Tên:", [](const std::string&) { FAIL(); }, 31);
  test.type("An");
  ASSERT_TRUE(tap("Hủy"));
  EXPECT_FALSE(box);
}

TEST_F(Popups, TheMoneyBoxSendsOnlyAGuildDonation) {
  for (const int requestId : {111, ZELGuiMoneyInputBox::kGuildDonation}) {
    // Emptied so that the request which sends nothing cannot show the packet of an earlier one.
    sent.clear();
    const WeakPtr<Node> box = gui.AddMoneyInputBox("Bao nhiêu?", requestId);
    for (const char* target : {"amount", "2", "5", "0", "Xác nhận", "Xác nhận"})
      ASSERT_TRUE(tap(target)) << target;
    EXPECT_FALSE(box);
    // The amount fills the last four bytes, lowest first: 250 is fa000000.
    EXPECT_EQ(lastSentHex(), requestId == 111 ? "" : "151600000000fa000000");
  }
  gui.AddMoneyInputBox("Bao nhiêu?", ZELGuiMoneyInputBox::kGuildDonation);
  test.type("10.000");
  ASSERT_TRUE(tap("Xác nhận"));
  // The dot between the thousands is skipped, so 10000 is sent, 2710 in hexadecimal and 10270000
  // in this byte order.
  EXPECT_EQ(lastSentHex(), "15160000000010270000");
}

TEST_F(Popups, TheSelectionListSendsTheChosenMap) {
  const WeakPtr<Node> replaced = gui.AddSelectDlg(true);
  gui.AddSelectDlg(true)->AddListItem("Thanh", 7)->AddListItem("Nam", 9);
  EXPECT_FALSE(replaced);
  // Without a chosen map nothing is sent; the dialog asks for one and stays open.
  ASSERT_TRUE(tap("Di"));
  EXPECT_TRUE(sees("Vui long chon ban do"));
  ASSERT_TRUE(tap("Thanh") && tap("Nam") && tap("Di"));
  // The later tap wins, so the packet carries 9 and "Nam", 4e616d. The 250 zeros are 125 bytes,
  // which fill the name up to 128.
  EXPECT_EQ(lastSentHex(), "04240000000009000000010000004e616d" + std::string(250, '0'));
  EXPECT_FALSE(gui.window<ZELGuiSelectDialog>());
}

TEST_F(Popups, TheBathTimerRunsUntilItsEndOrUntilThePlayerLeaves) {
  ZELTimerDisplayMgr& timers = *ZELTimerDisplayMgr::getInstance();
  player().addState(State::Spa);
  // 90061900 ms are 25 hours, 1 minute and 1.9 seconds. The hours are shown without the full day
  // and the fraction is cut off, so the text reads 1, 1 and 1.
  EXPECT_TRUE(timers.addTimer(TIMER_SPA, 90'061'900));
  EXPECT_FALSE(timers.addTimer(TIMER_SPA, 0));
  test.frame();
  EXPECT_TRUE(sees("còn lại:1 Giờ1 Phút1 Giây")) << screenTexts();
  // Adding the same timer again sets a new end, here half a second away.
  timers.addTimer(TIMER_SPA, 500);
  test.run(0.6f);
  EXPECT_FALSE(sees("Thời gian tắm"));
  timers.addTimer(TIMER_SPA, 9000);
  test.frame();
  // Losing the state removes the timer at once, without waiting for a frame or for the nine
  // seconds to pass.
  player().removeState(State::Spa);
  EXPECT_FALSE(sees("Thời gian tắm"));
}

}  // namespace
