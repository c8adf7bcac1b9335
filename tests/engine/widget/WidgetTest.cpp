/*
 * Checks widgets by acting as the player: a test puts them into a scene, then sends touches, keys
 * or wheel turns through TestApp and compares sizes, offsets and callbacks with values worked out
 * by hand. One fixture supplies the app, a scene and white pictures; a second, built on it, adds a
 * list of 200 by 200 with its lower left corner at 100, 100. Where touches are sent, a frame runs
 * between building and touching. As y grows upwards, a list showing its top has a negative offset.
 */
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/scene/Touches.h"
#include "engine/test/TestApp.h"
#include "engine/widget/Finder.h"

using namespace engine;

namespace {

// The fields are built in the order they are declared, test before scene, and only then does the
// constructor body hand the scene to the app. Keep test first.
class WidgetTest : public testing::Test {
 protected:
  WidgetTest() {
    app().scenes.replace(scene);
    for (const auto& [name, width, height] : std::vector<std::tuple<const char*, int, int>>{
             {"button", 80, 30}, {"bar", 200, 8}, {"thumb", 18, 18}, {"box", 18, 18}})
      app().pictures.add(name,
                         Pixels{width, height, 32, true, std::vector<uint8_t>(width * height * 4, 255)});
    test.frame();
  }
  Frame* picture(const std::string& name) { return Frame::create(app().pictures.texture(name)); }
  TestApp test;
  Scene* scene = make<Scene>();
};

TEST_F(WidgetTest, AButtonWithoutItsPictureCanBePressedAllTheSame) {
  EXPECT_EQ(Button::create()->size().width, 0) << "none was wanted";
  // Without a picture the widget must still have an area to touch: the tap below lands 20 to the
  // right of this position and 10 above it.
  Button* button = scene->add(Button::create("missing.png"), {300, 300});
  CheckBox* box = scene->add(CheckBox::create("missing.png", "missing.png"), {300, 200});
  int clicks = 0;
  button->whenClicked([&] { ++clicks; });
  test.frame();
  EXPECT_TRUE(test.tap(Vec2{320, 310}));
  EXPECT_EQ(clicks, 1);
  EXPECT_TRUE(test.tap(Vec2{305, 205}));
  EXPECT_TRUE(box->isChecked());
  button->setFrames(picture("button"));
  EXPECT_EQ(button->size(), (Size{80, 30}));
}

TEST_F(WidgetTest, AButtonKeepsItsPictureWhenTheNewOneIsMissing) {
  Button* button = Button::create();
  button->setFrames(picture("button"));
  EXPECT_EQ(button->size(), (Size{80, 30}));
  EXPECT_FALSE(button->setPictures("missing.png"));
  button->setFrames(app().pictures.frame("missing.png"));
  EXPECT_EQ(button->size(), (Size{80, 30}));
}

TEST_F(WidgetTest, AKeyClicksTheFrontmostButtonThatATouchWouldReach) {
  std::string heard;
  // Both buttons cover the same spot and take the same key, so only their order tells them apart:
  // the later one lies in front. The name is captured by value because it ends with its round of
  // the loop.
  for (const std::string name : {"behind", "before"}) {
    Button* button = scene->add(Button::create(), {300, 300});
    button->setSize({60, 40});
    button->setKeys({Key::Return});
    button->whenClicked([&heard, name] { heard += name; });
  }
  EditBox* field = scene->add(EditBox::create({200, 30}), {300, 100});
  test.frame();
  field->beginEditing();
  test.pressReturn();
  EXPECT_EQ(heard, "") << "it belongs to the field";
  // The first Return ended the editing, so this one is free to reach a button.
  test.pressReturn();
  EXPECT_EQ(heard, "before");
  // This layer takes the touches that would have reached the buttons, so the key must not get
  // through to them either.
  scene->add(LayerColor::create({0, 0, 0}), {})->listen({.began = [](const Touch&) { return true; }});
  test.run(1);
  test.pressReturn();
  EXPECT_EQ(heard, "before");
}

TEST_F(WidgetTest, AButtonsTitleFollowsItsLook) {
  Button* button = Button::create();
  button->setFrames(picture("button"));
  EXPECT_EQ(button->title(), nullptr);
  button->setTitle("Đồng ý", {.size = 16});
  EXPECT_EQ(button->title()->position(), (Vec2{40, 15}));
  // The title now sits 10 below the middle. At a width of 100 the middle is 50, 15, and keeping
  // that distance gives 50, 5.
  button->title()->setPosition({40, 5});
  button->setSize({100, 30});
  EXPECT_EQ(button->title()->position(), (Vec2{50, 5})) << "one that was moved keeps its distance";
  button->setTitle("Thôi", {.size = 16});
  EXPECT_EQ(button->children().size(), 1u);
}

// The brightest pixel of something white that was faded to half, on black.
TEST(FadedWidget, IsAsFaintInAllItsParts) {
  TestApp test({64, 64}, true);
  auto* scene = make<Scene>();
  app().scenes.replace(scene);
  const auto titled = [] {
    Button* button = Button::create();
    button->setTitle("I", {.size = 50});
    return button;
  };
  ScrollView* view = ScrollView::create({20, 20});
  view->setFill(kWhite);
  // RefPtr keeps both nodes alive when removeChildren() takes them out of the scene between
  // rounds.
  for (const RefPtr<Node>& node : std::vector<RefPtr<Node>>{titled(), view}) {
    for (const bool passes : {false, true}) {
      scene->removeChildren();
      scene->addChild(LayerColor::create({0, 0, 0}));
      scene->add(node.get(), {32, 32})->setOpacity(128);
      node->passOpacity(passes);
      test.frame();
      const Pixels picture = test.picture();
      int most = 0;
      // Steps through the red bytes, four apart. White at 128 over black gives about 128; a fade
      // applied twice would give about 64, and a part left out of it 255.
      for (size_t i = 0; i < picture.rgba.size(); i += 4) most = std::max<int>(most, picture.rgba[i]);
      EXPECT_NEAR(most, 128, 2) << passes;
    }
  }
}

TEST_F(WidgetTest, ALabelSubclassHasAFont) {
  struct Price : Label {};
  auto* price = make<Price>();
  price->setText("12");
  EXPECT_EQ(price->size(), Label::create("12")->size());
}

TEST_F(WidgetTest, AViewKeepsItsTopWhenItsSizeChanges) {
  ScrollView* view = ScrollView::create({100, 300});
  view->setInnerSize({100, 200});
  // The content keeps its height of 200, and showing its top in a view of 50 means 50 - 200 =
  // -150.
  view->setSize({100, 50});
  EXPECT_EQ(view->inner().size().height, 200);
  EXPECT_EQ(view->offset(), -150);
}

TEST_F(WidgetTest, NodesLineUpAroundTheMiddle) {
  std::vector<Node*> nodes;
  for (const float width : {20.f, 40.f, 60.f}) nodes.push_back(Panel::create({width, 10}));
  nodes[1]->setAnchor({0.5f, 0.5f});
  // Widths of 20, 40 and 60 with two gaps of 10 make 140, so the row begins at -70, and the next
  // boxes at -70 + 30 = -40 and -40 + 50 = 10. The second node's anchor must not shift its box.
  lineUp(nodes, false, 10);
  EXPECT_EQ(nodes[0]->box(), (Rect{-70, -5, 20, 10}));
  EXPECT_EQ(nodes[1]->box(), (Rect{-40, -5, 40, 10}));
  EXPECT_EQ(nodes[2]->box(), (Rect{10, -5, 60, 10}));
  lineUp(nodes, true, 5);
  EXPECT_EQ(nodes[0]->box(), (Rect{-10, 10, 20, 10})) << "the first is uppermost";
}

TEST_F(WidgetTest, ADoubleClickTicksABoxOnce) {
  CheckBox* const box = scene->add(CheckBox::create("box", "box"), {100, 100});
  box->setSize({18, 18});
  test.frame();
  // If both clicks counted, the second would untick the box again.
  test.doubleClick({100, 100});
  EXPECT_TRUE(box->isChecked());
  test.tap(*box);
  EXPECT_FALSE(box->isChecked()) << "after a pause";
}

TEST_F(WidgetTest, OnlyThePlayerRaisesEvents) {
  CheckBox* box = scene->add(CheckBox::create("box", "box"), {100, 100});
  Slider* slider = scene->add(Slider::create("bar", "bar", "thumb"), {300, 100});
  box->setSize({18, 18});
  slider->setSize({200, 8});
  std::string events;
  box->whenChanged([&](bool on) { events += on ? "on " : "off "; });
  slider->whenChanged([&](int percent) { events += std::to_string(percent) + " "; });
  // Changes made by code raise no event, and 170 is cut to 100. The box is ticked from here on, so
  // the later tap reports "off".
  box->setChecked(true);
  slider->setPercent(170);
  EXPECT_EQ(slider->percent(), 100);
  EXPECT_EQ(events, "");
  test.frame();
  test.tap(*box);
  // The bar is 200 wide around x = 300, so it begins at 200 and 250 means 25 percent. Drags still
  // count off the bar: y = 140 lies above it, and x = 900 is cut to 100.
  test.press({250, 100});
  test.drag({300, 140});
  test.drag({900, 100});
  test.lift();
  EXPECT_EQ(events, "off 25 50 100 ");
}

class ListTest : public WidgetTest {
 protected:
  ListTest() {
    list->setPosition({100, 100});
    scene->addChild(list);
  }
  // A row is 180 wide in a list of 200, so x from 280 to 300 is free for drags that must not start
  // on a row.
  Panel* row(float height = 50) {
    Panel* panel = Panel::create({180, height});
    panel->whenClicked([this, panel] { clicked = panel; });
    return panel;
  }
  ListView* list = ListView::create({200, 200});
  Panel* clicked = nullptr;
};

TEST_F(ListTest, ShowsItsTopAndPutsRowsBelowEachOther) {
  for (int i = 0; i < 10; ++i) list->append(row());
  EXPECT_EQ(list->inner().size().height, 500);
  // Showing the top 200 of 500 means 200 - 500 = -300; an offset of 0 is the bottom.
  EXPECT_EQ(list->offset(), -300);
  EXPECT_EQ(list->row(0)->toWorld({}), (Vec2{100, 250}));
  list->toBottom();
  // The offset plus the content's height tells where the content's top lies: 0 + 500 before, -30 +
  // 530 after, the same place.
  list->insert(0, row(30));
  EXPECT_EQ(list->offset(), -30) << "the top edge stays in place";
  list->setGap(10);
  list->setAcross(Align::End);
  // Ten rows of 50, one of 30 and ten gaps of 10 make 630. At the far end, a row of 180 starts at
  // 200 - 180 = 20.
  EXPECT_EQ(list->inner().size().height, 630);
  EXPECT_EQ(list->row(0)->position().x, 20);
  list->remove(0);
  list->remove(99);
  EXPECT_EQ(list->rows(), 10);
  EXPECT_EQ(list->row(10), nullptr);
}

TEST_F(ListTest, ToBottomWorksRightAfterAppend) {
  for (int i = 0; i < 6; ++i) {
    list->append(row());
    // No frame runs in between, so append() must have updated the content's height by the time
    // this is called.
    list->toBottom();
  }
  EXPECT_EQ(list->row(5)->toWorld({}), (Vec2{100, 100}));
}

TEST_F(ListTest, ScrollingCancelsThePress) {
  for (int i = 0; i < 10; ++i) list->append(row());
  test.frame();
  test.press({150, 270});
  test.drag({150, 275});
  test.lift();
  EXPECT_EQ(clicked, list->row(0)) << "a small move is still a click";
  clicked = nullptr;
  test.press({150, 270});
  // Moving 15 turns the press into a scroll, but the scroll counts from here: 335 - 285 = 50 makes
  // -250, where counting from the press would give -235.
  test.drag({150, 285});
  test.drag({150, 335});
  EXPECT_EQ(list->offset(), -250);
  test.frame();
  test.lift();
  EXPECT_EQ(clicked, nullptr);
  test.run(3);
  EXPECT_GT(list->offset(), -250) << "it rolls on";
  EXPECT_LE(list->offset(), 0);
}

TEST_F(ListTest, SpringsBackFromBeyondItsEnd) {
  for (int i = 0; i < 10; ++i) list->append(row());
  test.frame();
  // The list already shows its top, so this drag pulls it past -300 and the release lets it
  // return. Without bounce it stops at -300 during the drag itself.
  test.press({290, 200});
  test.drag({290, 100});
  EXPECT_LT(list->offset(), -300);
  test.lift();
  test.run(2);
  EXPECT_EQ(list->offset(), -300);
  list->setBounce(false);
  test.press({290, 200});
  test.drag({290, 100});
  EXPECT_EQ(list->offset(), -300);
}

TEST_F(ListTest, AShortListLeavesPressesAlone) {
  list->append(row(150));
  test.frame();
  // One row of 150 fits into 200, so there is nothing to scroll, and even a move of 70 stays a
  // press: y = 200 is still on the row, which reaches from 150 to 300.
  test.press({150, 270});
  test.drag({150, 200});
  test.lift();
  EXPECT_EQ(clicked, list->row(0));
}

TEST_F(ListTest, MayBeRefilledFromItsOwnRow) {
  // A clicked row runs this, and it clears the list, the very row whose click is being handled
  // included. The list and the touch must come through that in each round.
  std::function<void()> refill = [&] {
    list->clear();
    for (int i = 0; i < 5; ++i) {
      Panel* fresh = row();
      fresh->whenClicked(refill);
      list->append(fresh);
    }
  };
  refill();
  for (int i = 0; i < 3; ++i) {
    test.frame();
    EXPECT_TRUE(test.tap(*list->row(1)));
    EXPECT_EQ(list->rows(), 5);
  }
}

TEST_F(ListTest, RemovedOrResizedRowsMoveTheOthers) {
  for (int i = 0; i < 6; ++i) list->append(row());
  const WeakPtr<Node> first = list->row(0);
  first->removeFromParent();
  EXPECT_FALSE(first);
  EXPECT_EQ(list->rows(), 5);
  EXPECT_EQ(list->row(0)->toWorld({}).y, 250);
  // The row grows downwards by 30, so by the next frame the one below it has moved from 200 to
  // 170.
  list->row(0)->setSize({180, 80});
  test.frame();
  EXPECT_EQ(list->row(1)->toWorld({}).y, 170);
  list->append(list->row(0));
  EXPECT_EQ(list->rows(), 5);
}

TEST_F(ListTest, ANestedListKeepsItsTouch) {
  ListView* inside = ListView::create({180, 150});
  for (int i = 0; i < 10; ++i) inside->append(row());
  list->append(inside);
  list->append(row(400));
  test.frame();
  // Both lists begin at -350: 150 - 500 inside and 200 - 550 outside. The first move of 20 only
  // turns the press into a scroll; the other two add 40, to the inner list alone.
  test.press({150, 170});
  for (const float y : {190.f, 210.f, 230.f}) test.drag({150, y});
  EXPECT_EQ(inside->offset(), -350 + 40);
  EXPECT_EQ(list->offset(), -350);
}

TEST_F(ListTest, ATouchOnARowStopsInertialScrollingAndPressesNothing) {
  for (int i = 0; i < 100; ++i) list->append(row());
  test.frame();
  test.press({290, 150});
  test.drag({290, 200});
  test.frame();
  test.lift();
  test.frame();
  // The list is still rolling, so this touch halts it and its release must not count as a click.
  test.press({150, 200});
  const float offset = list->offset();
  test.frame();
  EXPECT_EQ(list->offset(), offset);
  test.lift();
  EXPECT_EQ(clicked, nullptr);
  test.run(0.2f);
  EXPECT_EQ(list->offset(), offset);
  test.press({150, 200});
  test.lift();
  EXPECT_NE(clicked, nullptr) << "the next tap chooses the row";
}

TEST_F(ListTest, ScrollsJustFarEnoughToShowARow) {
  for (int i = 0; i < 10; ++i) list->append(row());
  // The order matters, as each pair starts from the offset the last one left. Row 4 lies from 250
  // to 300 in the content, so -250 brings its lower edge to the view's; row 8 is already in view
  // at 0; row 5 ends at 250, and 200 - 250 gives -50.
  for (const auto& [shown, offset] : {std::pair{2, -300}, {4, -250}, {9, 0}, {8, 0}, {5, -50}, {0, -300}}) {
    list->scrollTo(*list->row(shown));
    EXPECT_EQ(list->offset(), offset) << shown;
  }
}

TEST_F(ListTest, TheWheelScrollsWhatIsUnderIt) {
  for (int i = 0; i < 10; ++i) list->append(row());
  test.frame();
  EXPECT_FALSE(test.wheel({500, 500}, 1));
  EXPECT_TRUE(test.wheel({150, 150}, 1));
  EXPECT_GT(list->offset(), -300);
  test.wheel({150, 150}, -9);
  EXPECT_EQ(list->offset(), -300);
  // The panel covers 100 to 200 both ways and blocks 150, 150, while at 250, 250 the list is still
  // open to the wheel.
  scene->add(Panel::create({100, 100}), {100, 100})->setTouchable(true);
  test.frame();
  EXPECT_FALSE(test.wheel({150, 150}, 1)) << "not through a window";
  EXPECT_TRUE(test.wheel({250, 250}, 1));
}

struct RightClickedRow : Panel, RightClickable {
  bool rightClicked() override { return ++clicks > 0; }
  int clicks = 0;
};

TEST_F(ListTest, ARightClickGoesToTheRowUnlessAWindowLiesAbove) {
  auto* const row = make<RightClickedRow>();
  row->setSize({200, 50});
  row->setTouchable(true);
  list->append(row);
  test.frame();
  EXPECT_TRUE(app().touches.rightClick({150, 290}));
  EXPECT_FALSE(app().touches.rightClick({500, 500}));
  // A layer that listens for the wheel counts as a window above the list, so the second right
  // click must leave the count at 1.
  scene->add(make<Layer>(), {})->whenWheel([](Vec2, float) { return true; });
  test.frame();
  app().touches.rightClick({150, 290});
  EXPECT_EQ(row->clicks, 1);
}

TEST_F(WidgetTest, EmptyingAWidgetKeepsItsOwnParts) {
  Button* button = scene->add(Button::create(), {});
  button->setTitle("title", {});
  button->addChild(make<Node>());
  // Only what was added from outside may go. The title stays, and so does the list's inner node
  // further down, which holds its rows.
  button->removeChildren();
  EXPECT_EQ(button->children(), Children{button->title()});

  ListView* list = scene->add(ListView::create({100, 100}), {});
  list->append(Panel::create({100, 20}));
  list->removeChildren();
  EXPECT_EQ(list->rows(), 0);
  EXPECT_EQ(list->inner().parent(), list);
}

TEST_F(WidgetTest, ALongListDrawsOnlyTheRowsNearItsView) {
  struct Row : Node {
    void draw(Painter&, const Transform&) override { drawn = true; }
    bool drawn = false;
  };
  ListView* list = scene->add(ListView::create({100, 100}), {});
  list->setGap(5);
  std::vector<Row*> rows;
  for (int i = 0; i < 500; ++i) {
    rows.push_back(make<Row>());
    rows.back()->setSize({100, 20});
    list->append(rows.back());
  }
  EXPECT_EQ(list->row(0)->position().y, 499 * 25);
  // Rows are 25 apart, so the lowest 100 show rows 499 to 496, the last of them from 75 to 95. The
  // limit of 6 leaves room for a row or two just outside the view.
  list->toBottom();
  test.frame();
  EXPECT_TRUE(rows[496]->drawn);
  EXPECT_LE(std::ranges::count_if(rows, &Row::drawn), 6);
}

TEST_F(WidgetTest, ARemovedListenerGetsNoMoreCalls) {
  int heard = 0;
  TouchListener* listener = scene->listen(
      {.began = [&](const Touch&) { return ++heard > 0; }, .ended = [&](const Touch&) { ++heard; }});
  scene->whenEvent("event", [&] { ++heard; });
  test.frame();
  // This press is the one call that counts. The listener is removed while the touch is still down,
  // so not even the matching end may reach it.
  test.press({10, 10});
  scene->unlisten(listener);
  scene->forgetEvent("event");
  test.lift();
  test.tap(Vec2{10, 10});
  app().events.emit("event");
  EXPECT_EQ(heard, 1);
}

TEST_F(WidgetTest, ALabelShrinksToAWidthInOneRow) {
  Label* label = Label::create("Từ chối lời mời kết bạn", {.size = 20});
  const Size full = label->size();
  label->shrinkToWidth(full.width + 1);
  EXPECT_EQ(label->size(), full);
  label->shrinkToWidth(full.width / 2);
  EXPECT_NEAR(label->size().width, full.width / 2, 0.01);
  EXPECT_EQ(label->rows(), 1);
}

TEST_F(WidgetTest, TheFinderSeesOnlyWhatIsOnTop) {
  Label* label = scene->add(Label::create("Hành trang"), {300, 300});
  label->setName("title");
  Panel* cover = scene->add(Panel::create({400, 400}), {100, 100});
  EXPECT_EQ(findOnScreen("Hành"), label) << "a panel without a fill hides nothing";
  EXPECT_EQ(findOnScreen("title"), label);
  cover->setFill({0, 0, 0, 160});
  EXPECT_EQ(findOnScreen("Hành"), nullptr);
  EXPECT_EQ(findShown("Hành"), label);
  label->setGlobalZ(1);
  EXPECT_EQ(findOnScreen("Hành"), label);
}

}  // namespace
