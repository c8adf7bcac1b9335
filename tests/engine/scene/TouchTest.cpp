/*
 * Checks which node gets a touch and in which order, and which presses are ignored because they
 * look like the second half of a double click or hit something that has only just appeared. The
 * squares of the fixture write into one shared trace: their name, then b for a press, m for a
 * move, e for a release or c for a cancel. A test acts on the scene, runs a frame so that the
 * touch order is up to date, sends touches and compares the trace with the expected text. Reading
 * the trace also empties it.
 */
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/scene/Touches.h"
#include "engine/test/TestApp.h"

using namespace engine;

namespace {

// The trace is declared first and so outlives the app and the scene, whose handlers write into it.
// The scene is running before a test begins.
class TouchTest : public testing::Test {
 protected:
  TouchTest() {
    app().scenes.replace(scene);
    test.frame();
  }
  // A square that records its name when it is pressed.
  Panel* square(const std::string& name, Node* parent, int z = 0, Vec2 at = {100, 100}) {
    // At the default place a square covers 100 to 200 in both directions, so {150, 150} is its
    // middle.
    Panel* panel = Panel::create({100, 100});
    panel->setName(name);
    parent->addChild(panel, z);
    panel->setPosition(at);
    // The phase is the index into the four letters, so this relies on the enum's values being 0 to
    // 3 in that order. The index binds before the plus, so a single letter is added to the name.
    panel->whenTouched(
        [this, name](TouchPhase phase, const Touch&) { trace += name + "bmec"[static_cast<int>(phase)]; });
    return panel;
  }
  // Hands out the trace and leaves it empty, so the next check sees only what came after this one.
  std::string told() { return std::exchange(trace, {}); }
  bool tapMiddle() {
    // Without a frame the tap would still go by the order of the former picture.
    test.frame();
    return test.tap(Vec2{150, 150});
  }
  std::string trace;
  TestApp test;
  Scene* scene = make<Scene>();
};

TEST_F(TouchTest, OrderFollowsTheLastDrawnFrame) {
  Panel* a = square("a", scene, 1);
  Panel* b = square("b", scene, 0);
  tapMiddle();
  EXPECT_EQ(told(), "abae");
  // The global z outweighs the z among siblings: b now comes before a, though a has the higher
  // one.
  b->setGlobalZ(1);
  tapMiddle();
  EXPECT_EQ(told(), "bbbe");
  b->setVisible(false);
  tapMiddle();
  EXPECT_EQ(told(), "abae");
  a->setOpacity(0);  // a transparent one counts
  EXPECT_TRUE(tapMiddle());
  a->removeFromParent();
  // Nothing is left to hit: a is gone and b is still hidden.
  EXPECT_FALSE(tapMiddle());
}

TEST_F(TouchTest, ChildrenComeBeforeTheirParentUnlessTheirZIsNegative) {
  Panel* window = square("w", scene);
  // Placed at the window's origin with the same size, the child covers it fully, so only the order
  // decides who gets the tap.
  square("c", window, 0, {0, 0});
  tapMiddle();
  EXPECT_EQ(told(), "cbce");
  window->child("c")->setZ(-1);
  tapMiddle();
  EXPECT_EQ(told(), "wbwe");
}

TEST_F(TouchTest, TheNewestListenerOfANodeComesFirstAndTheSceneLast) {
  std::string order;
  const auto note = [&](const char* name) {
    // Notes the name and declines the touch, so that the next listener is asked as well and the
    // trace shows the whole order.
    return [&order, name](const Touch&) { return order += name, false; };
  };
  scene->listen({.began = note("s")});
  auto* layer = make<Layer>();
  // Even far below zero the layer is asked before the scene's own listener, which was added first.
  layer->setGlobalZ(-5);
  scene->addChild(layer);
  layer->listen({.began = note("1")});
  layer->listen({.began = note("2")});
  layer->listen({.began = note("f"), .first = true});
  test.frame();
  test.tap(Vec2{5, 5});
  EXPECT_EQ(order, "f21s");
}

TEST_F(TouchTest, WithoutSwallowingTheNextIsAskedToo) {
  int below = 0;
  scene->listen({.began = [&](const Touch&) { return ++below > 0; }});
  auto* layer = make<Layer>();
  scene->addChild(layer);
  // Claims the touch but lets others have it too. The flags are changed later through the returned
  // pointer and count from the next touch on.
  TouchListener* listener = layer->listen({.began = [](const Touch&) { return true; }, .swallow = false});
  test.frame();
  EXPECT_TRUE(test.tap(Vec2{5, 5}));
  EXPECT_EQ(below, 1);
  listener->swallow = true;
  test.tap(Vec2{5, 5});
  EXPECT_EQ(below, 1);
  listener->enabled = false;
  test.tap(Vec2{5, 5});
  EXPECT_EQ(below, 2);
}

TEST_F(TouchTest, AClaimedTouchStaysUntilItsNodeLeaves) {
  RefPtr<Panel> a = square("a", scene);
  test.frame();
  test.press({150, 150});
  // Hiding the square or dragging far outside doesn't end its claim; the move still arrives.
  // Leaving the stage does, and the cancel follows in the next frame. The RefPtr is what keeps the
  // square alive to receive it.
  a->setVisible(false);
  test.drag({500, 500});
  EXPECT_EQ(told(), "abam");
  a->removeFromParent();
  test.drag({510, 500});
  EXPECT_EQ(told(), "") << "off stage it gets no more events";
  test.frame();
  EXPECT_EQ(told(), "ac") << "but a retained node gets the cancel event";
  test.lift();
  EXPECT_EQ(told(), "");
}

TEST_F(TouchTest, ARetainedWindowClosedDuringATouchCanBePressedAgain) {
  RefPtr<Panel> a = square("a", scene);
  bool closes = true;
  a->whenTouched([&](TouchPhase phase, const Touch&) {
    trace += "bmec"[static_cast<int>(phase)];
    // True only for the first event, so the window closes itself at the press and not again later.
    // The handler set here takes the place of the square's own, which is why the trace has no
    // names.
    if (std::exchange(closes, false)) a->removeFromParent();
  });
  tapMiddle();
  test.frame();
  EXPECT_EQ(told(), "bc");
  scene->addChild(a);
  test.frame();
  test.press({150, 150});
  a->removeFromParent();
  scene->addChild(a);  // back at once, but that touch is gone
  test.lift();
  test.frame();
  EXPECT_EQ(told(), "bc");
  tapMiddle();
  EXPECT_EQ(told(), "be");
}

// Three nodes claim one touch. The topmost is told of the release first and removes the others.
// The retained one gets a cancel instead of its release; the one that died with its window must
// not be called, so no "!" appears.
TEST_F(TouchTest, ANodeRemovedByAnotherListenerOfTheTouchIsCanceledIfStillAlive) {
  const RefPtr<Panel> kept = square("k", scene);
  Panel* window = square("w", scene, 1, {400, 400});
  Panel* dying = scene->add(Panel::create(), {}, 2);
  const auto claim = [](const Touch&) { return true; };
  dying->listen({.began = claim, .cancelled = [&](const Touch&) { trace += "!"; }, .swallow = false});
  window->addChild(dying);
  auto* top = scene->add(make<Node>(), {}, 3);
  top->listen({.began = claim,
               .ended = [&](const Touch&) { kept->removeFromParent(), window->removeFromParent(); },
               .swallow = false});
  tapMiddle();
  test.frame();
  EXPECT_EQ(told(), "kbkc");
}

TEST_F(TouchTest, AReleaseOutsideIsNotAClick) {
  int clicks = 0;
  Panel* a = square("a", scene);
  a->whenClicked([&] { ++clicks; });
  test.frame();
  test.press({150, 150});
  // The square ends at x = 200, so the finger has left it. The release then arrives as a cancel
  // and no click is made.
  test.drag({250, 150});
  test.lift();
  EXPECT_EQ(told(), "abamac");
  EXPECT_EQ(clicks, 0);
  tapMiddle();
  EXPECT_EQ(clicks, 1);
}

TEST_F(TouchTest, EachTouchIsDispatchedSeparately) {
  square("a", scene);
  square("b", scene, -1);
  test.frame();
  test.press({150, 150}, 0);
  test.press({150, 150}, 1);  // `a` already holds a touch, and still covers `b`
  // The second finger was neither given to `a` again nor passed on to `b`, so lifting it leaves no
  // trace.
  test.lift(1);
  test.lift(0);
  EXPECT_EQ(told(), "abae");
  square("c", scene, 0, {300, 100});
  test.frame();
  test.press({150, 150}, 0);
  test.press({350, 150}, 1);
  test.lift(0);
  test.lift(1);
  EXPECT_EQ(told(), "abcbaece");
}

TEST_F(TouchTest, DisabledWidgetsLetTouchesThrough) {
  Panel* a = square("a", scene, 1);
  square("b", scene);
  a->setEnabled(false);
  tapMiddle();
  EXPECT_EQ(told(), "bbbe");
  a->setEnabled(true);
  // Disabled or not touchable, either one is enough for `b` below to get the touch.
  a->setTouchable(false);
  tapMiddle();
  EXPECT_EQ(told(), "bbbe");
}

TEST_F(TouchTest, OnlyWhatAClipShowsIsPressed) {
  Panel* window = Panel::create({100, 100});
  window->setPosition({100, 100});
  window->setClipping(true);
  scene->addChild(window);
  // The child covers 150 to 250 and the window only 100 to 200. {220, 170} lies on the clipped
  // part, {170, 170} on the visible one.
  square("a", window, 0, {50, 50});
  test.frame();
  EXPECT_FALSE(test.tap(Vec2{220, 170}));
  EXPECT_TRUE(test.tap(Vec2{170, 170}));
  window->setClipping(false);
  EXPECT_TRUE(test.tap(Vec2{220, 170})) << "children count outside their parent's box too";
}

TEST_F(TouchTest, AHandlerMayReplaceItselfRemoveItsWindowOrRefillIt) {
  Panel* window = square("w", scene);
  for (int i = 0; i < 3; ++i) {
    Panel* row = square("r", window, i, {0, 0});
    row->whenClicked([this, window, row] {
      // The handler clears itself, its row and its window while it is still running, then uses
      // what it captured. Function and nodes must therefore last until it returns. The row with
      // the highest z is the one that is hit.
      row->whenClicked({});
      window->removeChildren();
      window->removeFromParent();
      window->addChild(make<Node>());
      trace += "!";
    });
  }
  tapMiddle();
  EXPECT_EQ(told(), "rbre!");
  test.frame();
}

TEST_F(TouchTest, BackgroundCancelsAll) {
  square("a", scene);
  test.frame();
  test.press({150, 150});
  // The cancel arrives at once, without a frame, and the release that follows belongs to nobody.
  app().touches.cancelAll();
  test.lift();
  EXPECT_EQ(told(), "abac");
}

TEST_F(TouchTest, TheClickSoundComesBeforeTheHandler) {
  Panel* a = square("a", scene);
  // Called after the finger is lifted but before the square hears of it, hence "a~" between "ab"
  // and "ae".
  app().widgetReleased = [&](Widget& widget) { trace += widget.name() + "~"; };
  tapMiddle();
  EXPECT_EQ(told(), "aba~ae");
  a->setTouchArea({10, 10});
  test.frame();
  EXPECT_FALSE(test.tap(Vec2{110, 150}));
}

// What the first press of a double click changes, and whether the second one counts.
TEST_F(TouchTest, TheSecondHalfOfADoubleClickHitsNothingElse) {
  // Hides the fixture's method of the same name, which is why the call inside needs `this`.
  const auto square = [&](const char* name, int z) { return this->square(name, scene, z); };
  struct Case {
    const char* change;
    std::function<void(Panel& key)> act;
    const char* heard;
  } const cases[] = {
      {"nothing", [](Panel&) {}, "kbkekbke"},
      {"a new text or place", [](Panel& key) { key.setPosition({110, 100}); }, "kbkekbke"},
      {"a window opens", [&](Panel&) { square("w", 2); }, "kbke"},
      {"the key goes", [](Panel& key) { key.removeFromParent(); }, "kbke"},
      {"the key is hidden", [](Panel& key) { key.setVisible(false); }, "kbke"},
      {"the key is built anew", [&](Panel& key) { key.removeFromParent(), square("n", 1); }, "kbke"},
      {"the key waits for an answer", [](Panel& key) { key.setEnabled(false); }, "kbke"},
  };
  for (const auto& c : cases) {
    scene->removeChildren();
    // Lies below the key. If an ignored second press fell through, "gbge" would show up in the
    // trace.
    square("g", 0);
    // Retained, because some cases remove the key and the reference passed to them must stay
    // valid.
    const RefPtr<Panel> key = square("k", 1);
    test.frame();
    test.endDoubleClick({150, 150});
    told();
    test.press({150, 150});
    test.lift();
    c.act(*key.get());
    test.frame();
    // Five units beside the first press, as a hand moves. The key that was shifted by 10 covers
    // 110 to 210 and is still hit.
    test.press({155, 150});
    test.lift();
    EXPECT_EQ(told(), c.heard) << c.change;
    test.run(0.5f);
    test.press({155, 150});
    test.lift();
    EXPECT_NE(told(), "") << c.change << ": a later press counts";
  }
}

// How long a new window ignores presses. Before it opens, a key has been pressed elsewhere.
TEST_F(TouchTest, KnowsSinceWhenThePlayerIsIdle) {
  // Before the first input there is no value at all, which is not the same as an idle time of 0.
  // The wheel and the keys count as input too.
  EXPECT_FALSE(app().touches.idleMs());
  test.run(1);
  app().touches.wheel({150, 150}, 1);
  test.run(2);
  EXPECT_NEAR(*app().touches.idleMs(), 2000, 50);
  app().touches.pressKey(Key::Escape);
  EXPECT_EQ(app().touches.idleMs(), 0);
}

TEST_F(TouchTest, WhatAppearsByItselfTakesNoPressUntilThePlayerCanHaveSeenIt) {
  constexpr Vec2 kWindow{300, 100};
  Layer* layer = nullptr;
  // Each case opens something a given time after a press elsewhere. The last number is how many
  // seconds presses on it are ignored: none after 0.1 s, but 0.15 s if it comes 0.4 s after the
  // press.
  const struct {
    const char* what;
    float afterPress;  // seconds
    std::function<void()> open;
    float waits;
  } cases[] = {
      {"the player opens it", 0, [&] { square("w", scene, 1, kWindow); }, 0},
      {"the answer comes at once", 0.1f, [&] { square("w", scene, 1, kWindow); }, 0},
      {"the answer comes late", 0.4f, [&] { square("w", scene, 1, kWindow); }, 0.15f},
      {"a new row of an open window", 0.4f, [&] { square("w", layer, 1, kWindow); }, 0},
      {"a new page of an open window", 0.4f,
       [&] {
         square("w", layer, 1, kWindow);
         // Without this call the same square in the same layer takes presses at once, as the case
         // before shows. Marking the layer makes its content count as new.
         app().touches.markNew(*layer);
       },
       0.15f},
      {"a question of others, while he presses something else", 0,
       [&] { app().touches.markUnexpected(*square("w", scene, 1, kWindow)); }, 0.5f},
      {"a window that blinks", 0.4f,
       [&] {
         Panel* const window = square("w", scene, 1, kWindow);
         // The window has been shown for a second before it blinks, so when it comes back it needs
         // no further wait.
         test.run(1);
         window->setVisible(false);
         test.run(0.5f);
         window->setVisible(true);
       },
       0},
  };
  for (const auto& c : cases) {
    scene->removeChildren();
    layer = scene->add(make<Layer>(), {});
    square("k", layer);
    test.run(1);
    test.press({150, 150});
    test.lift();
    test.run(c.afterPress);
    c.open();
    float waited = 0;
    // Presses once per frame until the trace shows that one was accepted, for a second at most. An
    // accepted press in the very first frame already gives 1/60 s, which the tolerance of 0.05
    // covers.
    for (told(); trace.empty() && waited < 1; waited += 1 / 60.f) {
      test.frame();
      test.press(kWindow + Vec2{50, 50});
      test.lift();
    }
    EXPECT_NEAR(waited, c.waits, 0.05f) << c.what;
  }
}

TEST_F(TouchTest, AQuickPressOnTheNextSmallRowCounts) {
  const auto row = [&](const char* name, float y) {
    Panel* const panel = scene->add(Panel::create({100, 16}), {100, y});
    // Writes "half" if the press counts as the second of a double click. The rows are 16 high and
    // their middles 16 apart, so a press on the neighbor has to count as a new one.
    panel->whenClicked([this, name] { trace += app().touches.followsQuickly() ? "half " : name; });
    return panel;
  };
  constexpr Vec2 kFirst{150, 108}, kSecond{150, 124};
  const RefPtr<Panel> first = row("first ", 100);
  row("second ", 116);
  test.pressQuickly({kFirst, kSecond, kFirst});
  EXPECT_EQ(told(), "first second first ");

  // Now the first press changes what is on screen, so the quick one after it is dropped even
  // though the second row itself hasn't moved.
  first->whenClicked([&] { first->removeFromParent(); });
  test.pressQuickly({kFirst, kSecond});
  EXPECT_EQ(told(), "") << "the rows may have moved";
}

// A popup that takes the presses of the whole screen closes at a press beside it. In the cases, `a` opens it.
TEST_F(TouchTest, APressThatOnlyClosesAPopupBeginsNoDoubleClick) {
  constexpr Vec2 kA{50, 50}, kB{250, 50};
  for (const bool goesOn : {false, true}) {
    const auto open = [&] {
      Layer* const popup = scene->add(make<Layer>(), {}, 5);
      popup->listen({.began =
                         [=](const Touch&) {
                           // The popup is closed by the function passed in. With goesOn the press
                           // is declined here, so it reaches what lies below; otherwise it is used
                           // up.
                           app().touches.closePopup([=] { popup->removeFromParent(); }, goesOn);
                           return !goesOn;
                         },
                     .area = popup});
    };
    const struct {
      std::vector<Vec2> presses;
      const char *heard, *heardIfItGoesOn;
    } cases[] = {
        {{kA, kA}, "a", "a"},
        {{kA, kB}, "a", "ab"},
        {{kA, kB, kB}, "ab", "abB"},
        {{kA, kB, kB, kB}, "abB", "abBB"},
    };
    // With presses on a, b, b the second one closes the popup. If it is used up, the third is a
    // first press for b and gives "ab"; if it goes on, b has already been pressed and the third
    // gives "abB".
    for (const auto& c : cases) {
      scene->removeChildren();
      const auto key = [&](Vec2 middle, char first, char second) {
        Panel* const key = scene->add(Panel::create({100, 100}), middle - Vec2{50, 50});
        key->whenClicked([=, this] {
          trace += app().touches.followsQuickly() ? second : first;
          if (first == 'a') open();
        });
      };
      key(kA, 'a', 'A');
      key(kB, 'b', 'B');
      test.pressQuickly(c.presses);
      EXPECT_EQ(told(), goesOn ? c.heardIfItGoesOn : c.heard) << c.presses.size();
    }
  }
}

TEST_F(TouchTest, TwoQuickSwipesBothCount) {
  square("first", scene);
  test.frame();
  test.press({150, 150});
  // The drag of 40 makes this a swipe and not the first half of a double click. So the next press
  // counts at once, although a new square lies there.
  test.drag({150, 190});
  test.lift();
  scene->removeChildren();
  square("next", scene);  // another row lies there by now
  test.frame();
  told();
  test.press({150, 150});
  EXPECT_EQ(told(), "nextb");
}

TEST_F(TouchTest, APressThatWaitedForALongFrameIsStillTheSecondHalf) {
  const RefPtr<Panel> key = square("k", scene);
  test.frame();
  test.press({150, 150});
  test.lift();
  key->removeFromParent();
  square("n", scene);
  test.frame();
  // The time of one long frame is no pause of the player. Elsewhere a press half a second later
  // counts, but here the new square still gets nothing.
  test.frame(0.7f);
  test.press({150, 150});
  test.lift();
  EXPECT_EQ(told(), "kbke");
}

TEST_F(TouchTest, AfterAStandstillWhatWasShownBeforeTakesPressesAtOnce) {
  square("k", scene);
  test.run(1);
  test.press({150, 150});
  test.lift();
  test.run(1);
  told();
  // The square had been seen long before the stall, so it must not be treated as something that
  // has just appeared.
  test.frame(2);
  test.frame();
  test.press({150, 150});
  EXPECT_EQ(told(), "kb");
}

TEST_F(TouchTest, QuickTapsOnTheGroundAllCount) {
  int taps = 0;
  scene->listen({.began = [&](const Touch&) { return ++taps > 0; }});
  auto* hud = scene->add(make<Layer>(), {});
  hud->listen({.began = [](const Touch&) { return false; }});
  const auto tap = [&](Vec2 at) {
    test.frame();
    test.press(at);
    test.lift();
  };
  tap({5, 5});
  // The tap in the same place after this must still count, and so must the one three units beside
  // it.
  hud->removeFromParent();  // layers without a part there change nothing
  tap({5, 5});
  tap({8, 5});
  EXPECT_EQ(taps, 3);
  auto* window = scene->add(make<Layer>(), {});
  Panel* const board = window->add(Panel::create({50, 50}), {});
  window->listen({.began = [](const Touch&) { return true; }, .area = board});
  // The window takes this tap because the board covers the point, so the count stays at 3. The
  // next tap is far from there and counts although the window has just gone.
  tap({5, 5});
  window->removeFromParent();
  tap({300, 5});
  EXPECT_EQ(taps, 4);
}

}  // namespace
