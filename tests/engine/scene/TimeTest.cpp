// The timing of scenes, tasks, events and actions.
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/scene/Loop.h"
#include "engine/test/TestApp.h"

using namespace engine;

namespace {

// A scene whose hooks a test can fill in later. Each hook is checked first because calling an
// empty std::function throws. In these tests the update hook is used together with startUpdates().
struct Stage : Scene {
  std::function<void()> entered, exited, updated;
  void onEnter() override {
    if (entered) entered();
  }
  void onExit() override {
    if (exited) exited();
  }
  void update(float) override {
    if (updated) updated();
  }
};

// A request takes effect in a frame and not inside replace(), so running() is still null right
// after the first call.
TEST(Scenes, TheLastRequestOfAPassWins) {
  TestApp test;
  auto* first = make<Stage>();
  app().scenes.replace(first);
  EXPECT_EQ(app().scenes.running(), nullptr);
  test.frame();
  // Holding both scenes in RefPtr keeps b alive although it never goes on stage, so it can still
  // be asked at the end.
  const RefPtr<Scene> b = make<Scene>(), c = make<Scene>();
  Scene* duringExit = nullptr;
  // While the old scene leaves it must still count as the running one; code in onExit can rely on
  // that.
  first->exited = [&] { duringExit = app().scenes.running(); };
  first->startUpdates();
  // Two requests in one update: the second overwrites the first, and the scene that is being
  // updated stays the running one until its pass is over.
  first->updated = [&] {
    app().scenes.replace(b);
    app().scenes.replace(c);
    EXPECT_EQ(app().scenes.running(), first);
  };
  test.frame();
  EXPECT_EQ(duringExit, first);
  EXPECT_EQ(app().scenes.running(), c);
  EXPECT_FALSE(b->onStage());
}

TEST(Scenes, OnlyTheNewSceneRunsWhileItFadesIn) {
  TestApp test;
  auto* old = make<Stage>();
  app().scenes.replace(old);
  test.frame();
  int oldRuns = 0, newRuns = 0, touches = 0;
  old->updated = [&] { ++oldRuns; };
  old->startUpdates();
  auto* next = make<Stage>();
  next->updated = [&] { ++newRuns; };
  next->startUpdates();
  // The counter is raised before it is compared, so this claims the touch. The result of tap()
  // therefore tells whether the listener was reached at all.
  next->listen({.began = [&](const Touch&) { return ++touches > 0; }});
  app().scenes.replace(next, 0.5f);
  // At 60 frames a second 0.4 s are 24 updates. The fade lasts 0.5 s, so the tap after 0.4 s is
  // refused and the one after 0.6 s gets through.
  test.run(0.4f);
  EXPECT_EQ(oldRuns, 0);
  EXPECT_EQ(newRuns, 24);
  EXPECT_FALSE(test.tap(Vec2{10, 10}));
  test.run(0.2f);
  EXPECT_TRUE(test.tap(Vec2{10, 10}));
}

TEST(Scenes, ASceneReplacedBeforeItFadesInIsNeverShown) {
  TestApp test({16, 16}, true);
  // Starts a scene of one color, lets a quarter of a second pass and returns the picture's bytes,
  // of which the first is red and the second green.
  const auto show = [&](Color4B color, float fade) {
    auto* scene = make<Scene>();
    scene->addChild(LayerColor::create(color));
    app().scenes.replace(scene, fade);
    test.run(0.25f);
    return test.picture().rgba;
  };
  show(kRed, 0);
  EXPECT_NEAR(show(kGreen, 1)[0], 128, 8);
  // This replaces the green scene while red is still fading out. The red byte goes on falling,
  // from about 128 to 64, and a green byte of 0 proves that neither green nor white has been drawn
  // yet.
  const auto pixels = show(kWhite, 2);
  EXPECT_NEAR(pixels[0], 64, 8) << "the red one fades on";
  EXPECT_EQ(pixels[1], 0);
}

TEST(Frames, RunWhatWasPostedThenTasksThenUpdates) {
  TestApp test;
  auto* scene = make<Stage>();
  app().scenes.replace(scene);
  test.frame();
  std::string order;
  scene->updated = [&] { order += "u"; };
  scene->startUpdates();
  scene->tasks().after(0, "t", [&] { order += "t"; });
  // A std::function instead of a plain lambda, because it has to name itself. What is posted while
  // posted functions run waits for the next frame; otherwise this one would never let the frame go
  // on.
  std::function<void()> again = [&] {
    order += "p";
    app().later(again);
  };
  app().later(again);
  test.frame();
  EXPECT_EQ(order, "ptu");
  test.frame();
  // The second frame adds only "pu", since the task was scheduled with after() and is used up.
  EXPECT_EQ(order, "ptupu");
}

TEST(Frames, ANewSceneBeginsWithOneInterval) {
  TestApp test;
  struct Timed : Scene {
    float first = 0;
    void update(float dt) override {
      // Zero means that nothing has been recorded yet, so only the first interval is kept. The
      // frame of 3 seconds that brings the scene on stage must not reach it as a jump of 3
      // seconds.
      if (!first) first = dt;
    }
  };
  auto* scene = make<Timed>();
  scene->startUpdates();
  app().scenes.replace(scene);
  test.frame(3);
  EXPECT_FLOAT_EQ(scene->first, 1 / 60.f);
}

TEST(Tasks, KeepOneTaskPerKey) {
  TestApp test;
  Tasks tasks;
  std::string calls;
  tasks.after(0.1f, "a", [&] { calls += "1"; });
  // The same key replaces the waiting task. At 0.2 s the first one would have run already, at 0.3
  // s only the second does. Canceling an unknown key is harmless.
  tasks.after(0.3f, "a", [&] { calls += "2"; });
  test.run(0.2f);
  EXPECT_EQ(calls, "");
  EXPECT_TRUE(tasks.pending("a"));
  test.run(0.1f);
  EXPECT_EQ(calls, "2");
  EXPECT_FALSE(tasks.pending("a"));
  tasks.cancel("unknown");
}

TEST(Tasks, CanBePostponed) {
  TestApp test;
  Tasks tasks;
  int calls = 0;
  tasks.after(0.5f, "a", [&] { ++calls; });
  test.run(0.4f);
  // The delay counts from now and not from the former due time: 0.4 + 0.5 gives 0.9 s, so nothing
  // happens at 0.8 s. Once the task has run there is nothing to postpone and the result is false.
  EXPECT_TRUE(tasks.postpone("a", 0.5f));
  test.run(0.4f);
  EXPECT_EQ(calls, 0);
  test.run(0.1f);
  EXPECT_EQ(calls, 1);
  EXPECT_FALSE(tasks.postpone("a", 1));
}

TEST(Tasks, MayScheduleOrCancelThemselves) {
  TestApp test;
  Tasks tasks;
  int once = 0, often = 0;
  std::function<void()> again = [&] {
    // The key is given free before the function is called. Only so can the function schedule its
    // successor under the same key without losing it afterwards.
    EXPECT_FALSE(tasks.pending("once"));
    if (++once < 3) tasks.after(0, "once", again);
  };
  tasks.after(0, "once", again);
  tasks.every(0, "often", [&](float) {
    if (++often == 2) tasks.cancel("often");
  });
  test.frame();
  EXPECT_EQ(once, 1) << "a function that schedules itself runs once a frame";
  test.run(1);
  EXPECT_EQ(once, 3);
  EXPECT_EQ(often, 2);
}

TEST(Tasks, RepeatAtMostOncePerFrameWithTheElapsedTime) {
  TestApp test;
  Tasks tasks;
  std::vector<float> passed;
  tasks.every(0.1f, "a", [&](float dt) { passed.push_back(dt); });
  // One long frame makes one call that gets the whole 0.35 s, not three calls of 0.1 s. The next
  // 0.3 s add three more, which makes four.
  test.frame(0.35f);
  test.run(0.3f);
  ASSERT_EQ(passed.size(), 4u);
  EXPECT_FLOAT_EQ(passed[0], 0.35f);
  EXPECT_NEAR(passed[1], 0.1f, 1e-3);
}

TEST(Tasks, EndWithTheirOwnerEvenFromInside) {
  TestApp test;
  auto tasks = std::make_unique<Tasks>();
  int calls = 0;
  // Destroys the Tasks object while it is calling this very function. Task "b" is due in the same
  // frame but must not run any more, so the count stays at 1.
  tasks->after(0, "a", [&] {
    ++calls;
    tasks = nullptr;
  });
  tasks->after(0, "b", [&] { ++calls; });
  test.run(0.1f);
  EXPECT_EQ(calls, 1);
}

TEST(Events, ReachOnlyListenersAddedBeforeTheEvent) {
  TestApp test;
  std::string heard;
  Listening second, third;
  // The first emit drops the second listener before its turn and adds a third, which has to wait:
  // "1". The next emit calls the first and the third: "113". The comparison with "1" holds only in
  // the first call, so just one listener is added.
  const Listening first = app().events.on("e", [&] {
    heard += "1";
    second = {};
    if (heard == "1") third = app().events.on("e", [&] { heard += "3"; });
  });
  second = app().events.on("e", [&] { heard += "2"; });
  app().events.emit("e");
  EXPECT_EQ(heard, "1");
  app().events.emit("e");
  EXPECT_EQ(heard, "113");
  app().events.setEnabled(false);
  app().events.emit("e");
  EXPECT_EQ(heard, "113");
}

// Brings a scene with one node on stage before each test. The members are built in their order
// here, so the app comes first and goes last. The RefPtr keeps the node valid after an action has
// removed it from its parent.
class ActionTest : public testing::Test {
 protected:
  ActionTest() {
    app().scenes.replace(scene);
    scene->addChild(node);
    test.frame();
  }
  TestApp test;
  Scene* scene = make<Scene>();
  RefPtr<Node> node = make<Node>();
};

TEST_F(ActionTest, SequencesKeepTimeThatIsLeftOver) {
  int calls = 0;
  node->run(
      act::sequence({act::moveTo(0.25f, {10, 0}), act::call([&] { ++calls; }), act::moveBy(0.25f, {0, 8})}));
  // The first move uses 0.25 s of the frame and the call none. The 0.125 s left are half of the
  // second move, so y is 4 already.
  test.frame(0.375f);
  EXPECT_EQ(calls, 1);
  EXPECT_EQ(node->position(), (Vec2{10, 4}));
  test.frame(1);
  EXPECT_EQ(node->position(), (Vec2{10, 8}));
  EXPECT_EQ(node->runningActions(), 0);
}

TEST_F(ActionTest, RelativeMovesAddUp) {
  // Each relative move adds only its own change, so two at once end at 10 + 20 = 30. Easing alters
  // the pace, not the distance.
  node->run(act::moveBy(1, {10, 0}));
  node->run(act::easeInOut(act::moveBy(1, {20, 6})));
  test.run(1.1f);
  EXPECT_NEAR(node->position().x, 30, 1e-3);
  EXPECT_NEAR(node->position().y, 6, 1e-3);
}

TEST_F(ActionTest, EasingChangesTheProgress) {
  node->run(act::easeOut(act::moveTo(1, {100, 0})));
  test.frame(0.5f);
  // Half the time gives sin(45°) = 0.707 of the way. At the end the target is met exactly, without
  // a rounding rest.
  EXPECT_NEAR(node->position().x, 70.7f, 0.1);
  test.frame(0.5f);
  EXPECT_EQ(node->position().x, 100);
}

TEST_F(ActionTest, RepeatAndForeverCountRounds) {
  int thrice = 0, endless = 0;
  node->run(act::repeat(3, act::sequence({act::delay(0.1f), act::call([&] { ++thrice; })})));
  // A round that takes no time would never end within a frame, so it is made once per frame: 60
  // times in a second.
  node->run(act::forever(act::call([&] { ++endless; })));
  test.run(1);
  EXPECT_EQ(thrice, 3);
  EXPECT_EQ(endless, 60);
}

TEST_F(ActionTest, ACallMayStopRestartOrRemove) {
  int calls = 0;
  // The call stops the action it belongs to, and the move too, then starts another with the same
  // tag. The new one must survive the stop that came before it.
  node->run(act::call([&] {
              node->stopActions();
              node->run(act::sequence({act::delay(0.5f), act::call([&] { ++calls; }), act::removeSelf()}), 3);
            }),
            3);
  node->run(act::moveBy(1, {10, 0}));
  test.run(0.6f);
  EXPECT_EQ(calls, 1);
  EXPECT_EQ(node->parent(), nullptr);
}

TEST_F(ActionTest, AStoppedActionHasNoFurtherEffect) {
  int rounds = 0, after = 0;
  const Action count = act::call([&] {
    if (++rounds == 3) node->stopActions();
  });
  node->run(act::forever(act::sequence({act::delay(0.1f), count, act::call([&] { ++after; })})));
  // Five seconds would have room for 50 rounds. The third count stops the action in the middle of
  // its sequence, so the call behind it is made only twice.
  test.frame(5);  // a stall
  EXPECT_EQ(rounds, 3);
  EXPECT_EQ(after, 2);
  node->run(act::forever(act::delay(1e-6f)));  // must return, however short its round is
  node->run(act::sequence({act::removeSelf(), act::call([&] { after = 0; })}));
  test.frame();
  EXPECT_EQ(after, 0) << "a call right after removeSelf is made";
}

TEST_F(ActionTest, TintsStepByStepFromTheColorOfItsStart) {
  node->setColor({0, 200, 100});
  node->run(act::tintTo(1, {100, 0, 100}));
  test.run(0.5f);
  // Halfway from 0 to 100 and from 200 to 0. The tolerance leaves room for whole-number steps.
  EXPECT_NEAR(node->color().r, 50, 3);
  EXPECT_NEAR(node->color().g, 100, 4);
  test.run(1);
  EXPECT_EQ(node->color(), (Color3B{100, 0, 100}));
}

TEST_F(ActionTest, ChildrenStayHiddenUntilAFadeInBegins) {
  struct Seen : Node {
    // Starts below any opacity, so a 0 later proves that the child was drawn and stayed invisible,
    // while -1 would mean that it was never drawn.
    int most = -1;
    void draw(Painter&, const Transform&) override { most = std::max<int>(most, shade().a); }
  };
  Seen* child = node->add(make<Seen>(), {});
  node->setOpacity(0);
  node->run(act::sequence({act::delay(0.5f), act::easeOut(act::fadeTo(0.5f, 200))}));
  test.run(0.4f);
  EXPECT_EQ(child->most, 0);
  test.run(1);
  EXPECT_EQ(child->most, 200);
}

TEST_F(ActionTest, EmptyFunctionsDoNothing) {
  node->run(act::call({}));
  node->tasks().after(0, "once", {});
  node->tasks().every(0, "often", {});
  node->whenEvent("e", {});
  const Listening ear = app().events.on("e", {});
  app().later({});
  app().events.emit("e");
  test.frame();
  // A repeating task without a function isn't kept, so its key is not pending.
  EXPECT_FALSE(node->tasks().pending("often"));
}

TEST_F(ActionTest, StopByTag) {
  node->run(act::moveBy(1, {60, 0}), 1);
  node->run(act::moveBy(1, {0, 60}), 2);
  test.run(0.5f);
  // After half a second x stands at 30 and stays there, while the action with the other tag goes
  // on to 60.
  node->stopAction(1);
  EXPECT_EQ(node->runningActions(), 1);
  test.run(0.5f);
  EXPECT_NEAR(node->position().x, 30, 0.01);
  EXPECT_NEAR(node->position().y, 60, 0.01);
}

}  // namespace
