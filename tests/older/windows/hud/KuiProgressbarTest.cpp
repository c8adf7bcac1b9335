/*
 * Runs a progress bar against a scripted world clock. open() sets the clock to 100 before the bar
 * exists, and passTo() sets a later second and runs one frame in which the bar can notice it.
 * Requests collect in the shell's record, and the weak pointer tells whether the bar is gone.
 */
#include "older/windows/hud/KuiProgressbar.h"

#include "older/windows/OlderWindowTest.h"
#include "older/world/player/ServiceRequests.h"

namespace {

struct ProgressBarTest : OlderWindowTest {
  ProgressBarTest() {
    fakeSprite("\\Spr\\Ui3\\progressbar\\progressbar_back.spr", {200, 40});
    fakeSprite("\\Spr\\Ui3\\progressbar\\progressbar_bit.spr", {180, 10});
  }
  void open(const KUiJinDuTiaoInfo& info) {
    shell.answer<query::WorldSeconds>(100);
    show(bar = KuiProgressbar::create(info));
  }
  void passTo(int second) {
    shell.answer<query::WorldSeconds>(second);
    test.frame();
  }
  WeakPtr<KuiProgressbar> bar;
};

TEST_F(ProgressBarTest, ReportsOnceWhenItIsFull) {
  open({.title = "Đang đào", .id = 4, .seconds = 5});
  EXPECT_TRUE(find("Đang đào"));
  passTo(104);
  EXPECT_TRUE(shell.asked.empty());
  passTo(107);  // the clock may jump
  EXPECT_EQ(shell.asked.size(), 1u);
  EXPECT_EQ(shell.last<request::FinishProgress>().progress.id, 4);
  EXPECT_FALSE(bar);
}

TEST_F(ProgressBarTest, BeginsAgainWhenTheServerAsksForIt) {
  // The fourth text, "1", makes the bar repeat. It is full at 105 and starts over, so 109 sends
  // nothing and 110 completes the second round.
  open({.seconds = 5, .texts = {"", "", "", "1"}});
  passTo(105);
  passTo(109);
  EXPECT_EQ(shell.asked.size(), 1u);
  passTo(110);
  EXPECT_EQ(shell.asked.size(), 2u);
  EXPECT_TRUE(bar);
}

TEST_F(ProgressBarTest, IsCancelledByATouchAnywhere) {
  KCoreShell world;
  const RecordingClient client(world);
  open({.seconds = 5});
  test.tap({3, 3});
  world.SetCallDataChangedNofify(nullptr);
  EXPECT_FALSE(bar);
  EXPECT_EQ(client.texts, std::vector<std::string>{"Đã dừng giữa chừng."});
  // Far beyond the end at 105: a bar that had survived the touch would report now.
  passTo(200);
  EXPECT_TRUE(shell.asked.empty());
}

}  // namespace
