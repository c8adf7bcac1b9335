/*
 * Drives text fields with taps, typed text, keys and words composed by an input method, and checks
 * their text, focus and events. Keys go to app().keyboard.typing(), the field being edited, so a
 * test first taps a field or calls beginEditing(). The fixture puts one EditBox on a scene and
 * records its events as letters, so that a whole sequence can be compared as one string.
 */
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/scene/Touches.h"
#include "engine/system/Keyboard.h"
#include "engine/test/TestApp.h"
#include "engine/widget/Finder.h"

namespace engine {
namespace {

class FieldTest : public testing::Test {
 protected:
  void SetUp() override {
    app().scenes.replace(scene);
    field = scene->add(EditBox::create({200, 30}), {300, 300});
    // The event's number picks its letter, 0 for b up to 3 for d, so the string must follow the
    // order of FieldEvent.
    field->whenEdited([this](FieldEvent event) { events += "beid"[static_cast<int>(event)]; });
    test.frame();
  }
  // Needs a field that is being edited, since typing() is null otherwise.
  void key(Key key, bool shift = false) { app().keyboard.typing()->pressed(key, shift); }

  std::string events;  // b: began, e: ended, i: inserted, d: deleted
  // Declared before the scene and the field, so that it exists when they are made and is destroyed
  // after them.
  TestApp test;
  RefPtr<Scene> scene = make<Scene>();
  RefPtr<EditBox> field;
};

TEST_F(FieldTest, TakesWhatIsTypedAfterATap) {
  test.type("no");
  EXPECT_EQ(field->text(), "");
  EXPECT_TRUE(test.tap(*field.get()));
  test.type("Tiếng ");
  test.type("Việt");
  key(Key::Backspace);
  EXPECT_EQ(field->text(), "Tiếng Việ");
  test.pressReturn();
  EXPECT_FALSE(field->isEditing());
  test.type("no");
  EXPECT_EQ(field->text(), "Tiếng Việ");
  // The tap, two inputs, Backspace and Return. What was typed before and after the editing raises
  // nothing.
  EXPECT_EQ(events, "biide");
}

TEST_F(FieldTest, RaisesEventsForInputButNotForSetText) {
  field->setText("đầy");
  EXPECT_EQ(events, "");
  field->setMaxLength(3);
  field->enterText("12345");
  EXPECT_EQ(field->text(), "123");
  // Replacing the text with nothing counts as a deletion.
  field->enterText("");
  EXPECT_EQ(events, "id");
  field->setText("Lê Văn Tám");  // setText ignores the limit
  EXPECT_EQ(field->text(), "Lê Văn Tám");
}

TEST_F(FieldTest, TapsGoOnBehindASuggestedStart) {
  // After setText() the cursor goes where the tap is. After suggest() it stays behind the
  // suggestion, also on a second tap.
  for (const bool isSuggested : {false, true})
    for (const int taps : {1, 2}) {  // the first one opens it
      if (isSuggested)
        field->suggest("/An ");
      else
        field->setText("/An ");
      // The field is 200 wide around x = 300, so it begins at 200 and the tap lands just inside.
      for (int i = 0; i < taps; ++i) test.tap(Vec2{202, 300});  // in front of the text
      test.type("ơi");
      EXPECT_EQ(field->text(), isSuggested ? "/An ơi" : "ơi/An ") << taps;
      field->endEditing();
    }
  test.tap(Vec2{202, 300});
  test.type("x");
  EXPECT_EQ(field->text(), "x/An ơi") << "once the line has begun, he can click into it";
}

TEST_F(FieldTest, CountsLettersForItsMaximum) {
  field->setMaxLength(4);
  field->beginEditing();
  test.type("Nguyễn");
  EXPECT_EQ(field->text(), "Nguy");
  test.type("x");
  EXPECT_EQ(field->text(), "Nguy");
  key(Key::Backspace);
  test.type("e");
  test.type("\u0302");  // combines with the previous letter, so it fits
  test.type("\u0303");
  EXPECT_EQ(field->text(), "Nguễ");
  // The refused "x" raises no event. After the d of Backspace, the letter e and its two accents
  // raise an i each.
  EXPECT_EQ(events, "bidiii");
}

TEST_F(FieldTest, MovesSelectsAndReplacesWholeLetters) {
  // The accented letter consists of three code points, yet one step of the cursor passes it and
  // one Delete removes it.
  field->setText("Vie\u0323\u0302t");
  field->beginEditing();
  key(Key::Left);
  key(Key::Left);
  test.type("_");
  EXPECT_EQ(field->text(), "Vi_e\u0323\u0302t");
  key(Key::Delete);
  EXPECT_EQ(field->text(), "Vi_t");
  key(Key::Home);
  // With Shift, the two steps select "Vi", which the next input replaces.
  key(Key::Right, true);
  key(Key::Right, true);
  test.type("Xấ");
  EXPECT_EQ(field->text(), "Xấ_t");
  key(Key::SelectAll);
  key(Key::Cut);
  EXPECT_EQ(field->text(), "");
  // Must do nothing in an empty text.
  key(Key::Backspace);
  key(Key::Delete);
  EXPECT_EQ(field->text(), "");
}

// An input method shows a word while it is being composed, then commits it as a whole.
TEST_F(FieldTest, EntersAComposedWordWhole) {
  field->setText("xin ");
  field->beginEditing();
  // Each step replaces the one before. text() leaves the word out until type() commits it.
  for (const char* step : {"c", "ch", "cha", "chao", "chào"}) app().keyboard.typing()->composing(step, 1);
  test.frame();
  EXPECT_EQ(field->text(), "xin ");
  test.type("chào");
  EXPECT_EQ(field->text(), "xin chào");
  // The tap commits this word where it was being composed, before the cursor moves to the start.
  // Otherwise it would be lost or end up behind the "!".
  app().keyboard.typing()->composing(" bạn", 4);
  test.tap(field->toWorld({1, 1}));  // the cursor moves
  test.type("!");
  EXPECT_EQ(field->text(), "!xin chào bạn");
  app().keyboard.typing()->composing("Ơ", 1);
  test.tap(Vec2{900, 50});  // elsewhere: the last word isn't lost
  EXPECT_FALSE(field->isEditing());
  EXPECT_EQ(field->text(), "!Ơxin chào bạn");
}

TEST_F(FieldTest, WarnsWhileAnInputMethodComposesAPassword) {
  const auto warns = [] { return findOnScreen("tắt bộ gõ tiếng Việt") != nullptr; };
  field->beginEditing();
  // Only a password field warns, and the warning goes away once the word is committed.
  for (const bool password : {false, true}) {
    field->setPassword(password);
    app().keyboard.typing()->composing("pas", 3);
    EXPECT_EQ(warns(), password);
    test.type("pas");
    EXPECT_FALSE(warns());
  }
}

TEST_F(FieldTest, TakesOnlyWhatItsKindAllows) {
  const struct {
    EditBox::Input input;
    const char* text;
  } cases[] = {{EditBox::Any, "a1, .\u1EA5"}, {EditBox::Numeric, "1"}, {EditBox::Decimal, "1, ."}};
  for (const auto& c : cases) {
    field->setInput(c.input);
    field->setText("");
    field->beginEditing();
    // The composed word is filtered like typed text, so wholeText(), which includes it, shows
    // nothing that would be refused later.
    app().keyboard.typing()->composing("a1, .ấ", 6);
    EXPECT_EQ(field->wholeText(), c.text) << c.input;
    for (const char* key : {"a", "1", ",", " ", ".", "ấ"}) test.type(key);
    EXPECT_EQ(field->text(), c.text) << c.input;
  }
  // The field is still Decimal and holds "1, .". The tab and the last line break are dropped, the
  // one in the middle becomes a blank, and the x isn't allowed.
  test.type("\t1.5\n0x\r\n");
  EXPECT_EQ(field->text(), "1, .1.5 0");
  field->setInput(EditBox::Numeric);
  field->setText("");
  // The dot is dropped, not taken as a decimal sign.
  test.type("1.500");
  EXPECT_EQ(field->text(), "1500");
}

TEST_F(FieldTest, DropsWhatIsInvisibleAtTheEndsOfPastedText) {
  field->beginEditing();
  // The zero-width space inside the first text stays, while those at its ends go. The other texts
  // consist only of such characters and add nothing.
  for (const char* text : {"\uFEFFmật\u200Bkhẩu\u200B\n", "\u200B", "\uFEFF\r\n", "\u2068\u00A0"})
    test.type(text);
  EXPECT_EQ(field->text(), "mật\u200Bkhẩu");
}

TEST_F(FieldTest, ANewPasswordOrNumberReplacesTheFormerOne) {
  for (const bool isPassword : {true, false})
    for (const int taps : {1, 2}) {  // a double click does the same
      // Each round has to open the field anew, since it is the opening tap that prepares the old
      // text for being replaced.
      field->endEditing();
      field->setPassword(isPassword);
      field->setInput(isPassword ? EditBox::Any : EditBox::Numeric);
      field->setText("50");
      if (taps == 1)
        test.tap(*field.get());
      else
        test.doubleClick(centerOf(*field.get()));
      test.type("85");
      EXPECT_EQ(field->text(), "85") << isPassword << ' ' << taps;
    }
  field->endEditing();
  field->setPassword(true);
  // The field is already being edited when the tap comes, and still "85" is replaced as a whole.
  field->beginEditing();  // by itself, after a refusal
  test.run(1);
  test.tap(*field.get());
  test.type("7");
  EXPECT_EQ(field->text(), "7");
}

TEST_F(FieldTest, ASearchSeesTheUnfinishedWord) {
  field->setText("bình ");
  field->beginEditing();
  std::string seen;
  field->whenEdited([&](FieldEvent event) {
    if (event == FieldEvent::Composing) seen += field->wholeText() + ";";
  });
  // The empty last step withdraws the word and raises an event too, so that a search can return to
  // the plain text.
  for (const char* step : {"m", "má", "máu", ""}) app().keyboard.typing()->composing(step, 1);
  EXPECT_EQ(seen, "bình m;bình má;bình máu;bình ;");
}

TEST_F(FieldTest, EnterStartsARowInAMultiLineField) {
  field->setInput(EditBox::Lines);
  field->beginEditing();
  test.type("một");
  // Inserts a line break here instead of ending the editing.
  test.pressReturn();
  test.type("hai");
  EXPECT_EQ(field->text(), "một\nhai");
  // Up and Down change the row; End and Home stay within it.
  key(Key::Up);
  key(Key::End);
  test.type("!");
  key(Key::Down);
  key(Key::Home);
  test.type("?");
  EXPECT_EQ(field->text(), "một!\n?hai");
  EXPECT_TRUE(field->isEditing());
}

TEST_F(FieldTest, EditingEndsWhenHiddenRemovedOrAnotherFieldBegins) {
  EditBox* other = scene->add(EditBox::create({100, 30}), {300, 100});
  auto* window = make<Node>();
  scene->addChild(window);
  window->addChild(field);
  field->beginEditing();
  other->beginEditing();
  EXPECT_FALSE(field->isEditing());
  field->beginEditing();
  EXPECT_FALSE(other->isEditing());
  // The field itself stays visible. Hiding its parent is enough, and the next frame ends the
  // editing.
  window->setVisible(false);
  test.frame();
  EXPECT_FALSE(field->isEditing());
  window->setVisible(true);
  field->beginEditing();
  window->removeFromParent();
  EXPECT_FALSE(field->isEditing());
  EXPECT_EQ(app().keyboard.typing(), nullptr);
  field->beginEditing();  // deferred until it is on stage
  EXPECT_FALSE(field->isEditing());
  scene->addChild(field);
  EXPECT_TRUE(field->isEditing());
  // The three ends come from the other field, the hidden window and the removed window. The last b
  // is raised only when the field reaches the scene.
  EXPECT_EQ(events, "bebebeb");
}

TEST_F(FieldTest, AKeyThatBeginsEditingMayBeDoubleClicked) {
  Panel* const key = scene->add(Panel::create({50, 50}), {500, 100});
  key->whenClicked([this] {
    if (!app().touches.followsQuickly()) field->beginEditing();
  });
  test.frame();
  // The key lies outside the field, where a tap ends the editing, as the last lines show. The
  // second click mustn't undo what the first one began.
  test.doubleClick(centerOf(*key));
  test.type("5");
  EXPECT_EQ(field->text(), "5");
  test.run(0.5f);
  test.tap(Vec2{700, 500});
  EXPECT_FALSE(field->isEditing());
}

TEST_F(FieldTest, TakesItsTouchAreaForItsSizeWhenItHasNone) {
  TextField* bare = scene->add(TextField::create(), {500, 100});
  EXPECT_EQ(bare->size().width, 0);
  bare->setTouchArea({120, 30});
  EXPECT_EQ(bare->size(), (Size{120, 30}));
  test.frame();
  // The area of 120 x 30 around (500, 100) spans 440 to 560 and 85 to 115, so this is just inside
  // a corner.
  EXPECT_TRUE(test.tap(Vec2{445, 90}));
  EXPECT_TRUE(bare->isEditing());
  // A field with a size of its own keeps it, however large its touch area is.
  field->setTouchArea({400, 60});
  EXPECT_EQ(field->size(), (Size{200, 30}));
}

// Writes down the delegate's calls in their order, so that the test can compare them as one
// string.
struct Listener : EditBoxDelegate {
  void editBoxEditingDidBegin(EditBox*) override { heard += "begin "; }
  void editBoxTextChanged(EditBox*, const std::string& text) override { heard += text + " "; }
  void editBoxReturn(EditBox*) override { heard += "return "; }
  void editBoxEditingDidEnd(EditBox*) override { heard += "end "; }
  void editBoxEditingDidEndWithAction(EditBox* box, int action) override {
    heard += std::to_string(action) + " ";
    // Changes the text while the end of the editing is still being reported; this mustn't be heard
    // as an input.
    if (action == 3) box->setText("");  // sent
  }
  std::string heard;
};

TEST_F(FieldTest, NotifiesItsDelegateHowEditingEnded) {
  Listener listener;
  field->setDelegate(&listener);
  test.tap(*field.get());
  test.type("a");
  test.pressReturn();
  test.tap(*field.get());
  field->endEditing();
  // The field outlives this local listener, so it must let go of it first.
  field->setDelegate(nullptr);
  // Return gives action 3, then the end, then the return. endEditing() gives action 0 and no
  // return.
  EXPECT_EQ(listener.heard, "begin a 3 end return begin 0 end ");
  EXPECT_EQ(field->text(), "");
}

TEST_F(FieldTest, NeverKeepsTheKeyboardOffStage) {
  EditBox* next = scene->add(EditBox::create({200, 30}), {300, 100});
  field->beginEditing();
  field->whenEdited([&](FieldEvent) { next->removeFromParent(); });
  // Ends the editing of the first field, whose handler removes this one before it can begin.
  // Neither may hold the keyboard afterwards.
  next->beginEditing();
  EXPECT_EQ(app().keyboard.typing(), nullptr);

  field->whenEdited([&](FieldEvent) { field->beginEditing(); });  // a field that always takes the focus back
  field->beginEditing();
  // The removal raises an event whose handler asks for the keyboard again.
  field->removeFromParent();
  EXPECT_FALSE(field->isEditing());
  EXPECT_EQ(app().keyboard.typing(), nullptr);
}

TEST_F(FieldTest, CanBeRemovedInItsOwnHandlers) {
  // The field removes itself when it begins, when it takes the "x" and when it ends, one case per
  // round.
  for (const char wanted : std::string("bie")) {
    auto* own = EditBox::create({100, 30});
    scene->add(own, {300, 100});
    own->whenEdited([own, wanted](FieldEvent event) {
      if ("beid"[static_cast<int>(event)] == wanted) own->removeFromParent();
    });
    own->beginEditing();
    // The field may be gone from here on, so the test no longer uses its pointer.
    test.type("x");
    test.pressReturn();
    test.frame();
    EXPECT_EQ(app().keyboard.typing(), nullptr) << wanted;
  }
}

TEST_F(FieldTest, TabMovesThroughAFormAndReturnInTheLastFieldConfirmsIt) {
  Node* form = scene->add(make<Node>(), {});
  TextField* account = form->add(TextField::create(), {100, 200});
  // A hidden field between the two others, which Tab must skip.
  form->add(TextField::create(), {100, 150})->setVisible(false);
  TextField* password = form->add(TextField::create(), {100, 100});
  int confirmed = 0;
  password->whenConfirmed([&] { ++confirmed; });
  account->beginEditing();
  test.type("demo1");
  key(Key::Tab);
  test.type("demo");
  EXPECT_EQ(account->text(), "demo1");
  EXPECT_EQ(password->text(), "demo");
  // From the last field Tab returns to the first one.
  key(Key::Tab);
  EXPECT_TRUE(account->isEditing()) << "the field outside the form is skipped";
  // In a field that isn't the last, Return moves on without confirming; the next one confirms.
  key(Key::Return);
  EXPECT_EQ(confirmed, 0);
  key(Key::Return);
  EXPECT_EQ(confirmed, 1);
}

TEST_F(FieldTest, TabStaysInItsWindow) {
  Layer* const game = scene->add(make<Layer>(), {});
  TextField* fields[2];
  // Each field gets a layer of its own, like two windows of a game, so Tab finds no other field to
  // go to.
  for (TextField*& one : fields) one = game->add(make<Layer>(), {})->add(TextField::create(), {100, 100});
  fields[0]->beginEditing();
  key(Key::Tab);
  EXPECT_TRUE(fields[0]->isEditing());
}

TEST_F(FieldTest, TabScrollsToAFieldThatIsOutOfSight) {
  ScrollView* const page = scene->add(ScrollView::create({200, 100}), {});
  page->setInnerSize({200, 1000});
  // Shows the upper 100 of 1000 units, so the field at 950 is in sight and the one at 500 isn't.
  page->toTop();
  TextField* const first = page->inner().add(EditBox::create({100, 20}), {100, 950});
  TextField* const second = page->inner().add(EditBox::create({100, 20}), {100, 500});
  first->beginEditing();
  // Goes there and back, so the page must scroll both down and up.
  for (TextField* const next : {second, first}) {
    key(Key::Tab);
    EXPECT_TRUE(next->isEditing());
    const Rect place = screenAreaOf(*next);
    // The whole field must lie within the 100 units that the view shows.
    EXPECT_TRUE(place.y >= 0 && place.y + place.height <= 100) << place.y;
  }
}

}  // namespace
}  // namespace engine
