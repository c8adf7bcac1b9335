/*
 * Checks when engine objects die. What make() returns counts as owned for the rest of the frame,
 * and an object that loses its last owner stays in memory until the frame ends, so it can still be
 * adopted. Box counts deaths in an int of the test, declared before the TestApp so that it
 * outlives the app's nodes. The tests step with frame() and compare that count with weak pointers
 * around it.
 */
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/test/TestApp.h"

using namespace engine;

namespace {

struct Box : Node {
  int* deaths = nullptr;
  std::function<void()> last;
  bool init(int& count) {
    deaths = &count;
    return Node::init();
  }
  ~Box() override {
    // Counts first, so that last sees this box among the dead.
    ++*deaths;
    if (last) last();
  }
};

Scene* show(TestApp& test) {
  auto* scene = make<Scene>();
  app().scenes.replace(scene);
  test.frame();
  return scene;
}

TEST(Life, UnownedObjectsLiveToTheEndOfTheFrame) {
  int deaths = 0;
  TestApp test;
  Scene* scene = show(test);
  auto* box = make<Box>(deaths);
  const WeakPtr<Box> watched = box;
  EXPECT_TRUE(watched) << "a new object counts as owned";
  scene->addChild(box);
  test.frame();
  EXPECT_TRUE(watched);
  box->removeFromParent();
  EXPECT_FALSE(watched) << "null as soon as nobody owns it";
  EXPECT_EQ(deaths, 0);
  scene->addChild(box);  // found a new owner in time
  test.frame();
  EXPECT_EQ(deaths, 0);
  EXPECT_TRUE(watched);
  box->removeFromParent();
  // Never gets an owner, so the frame ends it together with the removed box: two deaths.
  make<Box>(deaths);
  test.frame();
  EXPECT_EQ(deaths, 2);
  EXPECT_FALSE(watched);
}

TEST(Life, ChildrenAreDestroyedAfterTheirParentAndRetainedOnesAreDetached) {
  int deaths = 0;
  TestApp test;
  RefPtr<Box> kept = make<Box>(deaths);
  auto* parent = make<Box>(deaths);
  auto* child = make<Box>(deaths);
  parent->addChild(child);
  parent->addChild(kept);
  int deathsAtParentsEnd = -1;
  parent->last = [&] { deathsAtParentsEnd = deaths; };
  test.frame();
  // The parent had counted itself, so 1 means that its child was still alive.
  EXPECT_EQ(deathsAtParentsEnd, 1);
  EXPECT_EQ(deaths, 2);
  EXPECT_EQ(kept->parent(), nullptr);
}

TEST(Life, ADestructorMayCallBackIntoTheScene) {
  int deaths = 0;
  TestApp test;
  Scene* scene = show(test);
  auto* late = make<Box>(deaths);
  RefPtr<Box> keeper = late;
  auto* box = make<Box>(deaths);
  box->last = [&] {
    scene->addChild(make<Box>(deaths), 0, "new");
    scene->addChild(late);
    // From here on only the scene holds late.
    keeper = nullptr;
  };
  test.frame();
  test.frame();
  EXPECT_EQ(deaths, 1);
  EXPECT_NE(scene->child("new"), nullptr);
  EXPECT_EQ(late->parent(), scene);
}

TEST(Life, AnObjectWhoseInitFailsIsNull) {
  struct Never : Node {
    bool init() { return false; }
  };
  TestApp test;
  EXPECT_EQ(make<Never>(), nullptr);
  test.frame();
}

TEST(Life, NothingLeaksWhenTheAppEnds) {
  const int before = Life::ownedObjects();
  {
    TestApp test;
    Scene* scene = show(test);
    scene->addChild(make<Node>());
    RefPtr<Node> posted = make<Node>();
    // No frame follows, so the waiting callback holds the last reference to its node when the app
    // ends.
    app().later([posted] {});
    app().scenes.overlay().addChild(make<Node>());
  }
  EXPECT_EQ(Life::ownedObjects(), before);
}

}  // namespace
