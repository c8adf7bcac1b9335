/*
 * Opens a combo box in the running scene and chooses from its list with simulated fingers. The
 * constructor leaves the list open and draws a frame, so each test starts with its rows on screen
 * and "?" as the label.
 */
#include "older/windows/unused/ComboBox.h"

#include "older/windows/OlderWindowTest.h"

namespace {

struct ComboBoxTest : OlderWindowTest {
  ComboBoxTest() {
    box = ComboBox::create("?", {.size = 20});
    box->setComboBoxDataList({"one", "two", "three"});
    app().scenes.running()->add(box.get(), {20, 20});
    box->touchUpInside();
    test.frame();
  }
  // A finger that stays so long on a row.
  void press(const char* row, int milliseconds) {
    const RefPtr<Node> node = find(row);
    ASSERT_TRUE(node) << engine::textsOnScreen();
    const Vec2 at = engine::centerOf(*node);
    test.press(at);
    test.frame(static_cast<float>(milliseconds) / 1000);
    test.lift();
    test.frame();
  }
  // Weak, so the test doesn't keep the box alive; the scene it was added to has to.
  WeakPtr<ComboBox> box;
};

TEST_F(ComboBoxTest, AShortTapChooses) {
  // The limit lies between 140 and 151 milliseconds.
  press("two", 151);
  EXPECT_EQ(box->getLabel(), "?") << "too long";
  ASSERT_TRUE(find("two")) << "the list stays open";
  press("two", 140);
  EXPECT_EQ(box->getLabel(), "two");
  EXPECT_FALSE(find("three"));
}

TEST_F(ComboBoxTest, TwoFingersChooseNothing) {
  const RefPtr<Node> row = find("one");
  test.press(engine::centerOf(*row));
  // The second finger has index 1 and is lifted first.
  test.press(engine::centerOf(*row), 1);
  test.lift(1);
  test.lift();
  test.frame();
  EXPECT_EQ(box->getLabel(), "?");
  EXPECT_TRUE(find("one"));
}

TEST_F(ComboBoxTest, TheOpenListFollowsTheChoices) {
  box->clearDataList();
  box->setComboBoxDataFromContinuousInt(1, 5, 2);
  box->setComboBoxDataFromContinuousFloat(0, 1, 0.5f);
  // A step of 0 adds nothing, where a plain loop from 1 to 5 would not end.
  box->setComboBoxDataFromContinuousInt(1, 5, 0);
  EXPECT_EQ(box->items(), (std::vector<std::string>{"1", "3", "5", "0.000000", "0.500000", "1.000000"}));
  EXPECT_TRUE(find("0.500000"));
  EXPECT_FALSE(find("two"));
  press("5", 50);
  EXPECT_EQ(box->getLabel(), "5");
}

}  // namespace
