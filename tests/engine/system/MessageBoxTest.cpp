/*
 * Opens message boxes in a test app and checks their queue, their input and their size. The boxes
 * live in the overlay, above the scenes, where shown() and the tests look up their label and
 * button. Time is advanced with run(), because a box that has only just appeared ignores presses
 * and keys.
 */
#include "engine/widget/MessageBox.h"

#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/test/TestApp.h"

namespace engine {
namespace {

std::string shown() {  // the text of the open box
  const Label* text = app().scenes.overlay().find<Label>(-1);
  return text ? text->text() : "";
}

TEST(MessageBox, SeveralAreQueuedAboveEveryScene) {
  TestApp test;
  app().scenes.replace(make<Scene>());
  int pressed = 0;
  const RefPtr<Scene> below = make<Scene>();
  Button* button = below->add(Button::create(), {500, 300});
  // Big enough to lie under the tap at {5, 5}, so pressed stays 0 only because the open box keeps
  // the tap from it. The same tap counts once no box is left.
  button->setSize({2000, 2000});
  button->whenClicked([&] { ++pressed; });
  showMessageBox("Sai mật khẩu!", "Lỗi");
  showMessageBox("second", "");
  test.frame();
  // The scene changes while the first box is open, and the box must survive that.
  app().scenes.replace(below);
  test.run(0.5f);
  EXPECT_EQ(shown(), "Sai mật khẩu!");
  test.tap({5, 5});  // outside the box
  EXPECT_EQ(pressed, 0);
  EXPECT_TRUE(test.tap(*app().scenes.overlay().find<Button>(-1)));
  test.run(0.5f);
  EXPECT_EQ(shown(), "second");
  EXPECT_TRUE(closeMessageBox());
  EXPECT_FALSE(isMessageBoxOpen());
  // With nothing open, closing reports false.
  EXPECT_FALSE(closeMessageBox());
  test.frame();
  test.tap({5, 5});
  EXPECT_EQ(pressed, 1);
}

TEST(MessageBox, TypingGoesOnAfterItsButton) {
  TestApp test;
  app().scenes.replace(make<Scene>());
  test.frame();
  TextField* const field = app().scenes.running()->add(TextField::create(), {0, 0});
  field->setSize({100, 30});
  field->beginEditing();
  showMessageBox("Sai mật khẩu!", "");
  test.run(0.5f);
  EXPECT_TRUE(test.tap(*app().scenes.overlay().find<Button>(-1)));
  EXPECT_FALSE(isMessageBoxOpen());
  // The field began editing before the box opened and must still receive the text without being
  // tapped again.
  test.type("minh");
  EXPECT_EQ(field->text(), "minh");
}

TEST(MessageBox, AKeyClosesOnlyTheOneThatHasBeenRead) {
  TestApp test;
  app().scenes.replace(make<Scene>());
  for (const char* const text : {"first", "second"}) showMessageBox(text, "");
  test.run(1);
  // The first Return closes "first", open for 1 s. The second comes when "second" has been open
  // for 0.2 s and is ignored. After about 0.9 s, the Return below the loop closes it.
  for (int i = 0; i < 2; ++i) {
    test.pressReturn();
    test.run(0.2f);
    EXPECT_EQ(shown(), "second");
  }
  test.run(0.5f);
  test.pressReturn();
  EXPECT_FALSE(isMessageBoxOpen());
}

TEST(MessageBox, APressThatWasMeantForTheGameClosesNoneUnread) {
  TestApp test;
  app().scenes.replace(make<Scene>());
  test.frame();
  test.tap({5, 5});
  test.run(0.5f);
  showMessageBox("Bạn đã bị mời ra khỏi máy chủ.", "");
  test.frame();
  // Holds the button itself, because the tap at the end closes the box that it belongs to.
  const RefPtr<Button> button = app().scenes.overlay().find<Button>(-1);
  // Hits the button, but only one frame after the box appeared, so it must not count.
  test.press(button->toWorld({9, 9}));
  test.lift();
  EXPECT_TRUE(isMessageBoxOpen());
  test.tap(*button.get());
  EXPECT_FALSE(isMessageBoxOpen());
}

TEST(MessageBox, ALongTextStaysOnTheScreen) {
  TestApp test;
  std::string text;
  // Used as both text and title, so neither may push the button off the screen or stick out of the
  // box.
  for (int i = 0; i < 400; ++i) text += "Máy chủ không phản hồi. ";
  showMessageBox(text, text);
  test.frame();
  const auto* button = app().scenes.overlay().find<Button>(-1);
  EXPECT_GT(button->toWorld({0, 0}).y, 20);
  EXPECT_LT(button->parent()->box().height, app().screen.visibleSize().height);
  for (const Node* part : button->parent()->children())
    EXPECT_LE(part->box().width, button->parent()->size().width);
}

}  // namespace
}  // namespace engine
