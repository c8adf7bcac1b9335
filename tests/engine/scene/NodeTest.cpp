/*
 * Checks the tree of nodes: the order of drawing and updates, entering and leaving the stage,
 * pausing, coordinates and lookup. A Recorder writes a line to the fixture's trace in each hook
 * and then runs an optional callback, with which a test changes the tree in the middle of a pass.
 * told() joins the lines and empties the trace, so tests also call it just to drop what the setup
 * has recorded.
 */
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/test/TestApp.h"

using namespace engine;

namespace {

// Records the hooks that are called on it.
struct Recorder : Node {
  std::vector<std::string>* trace = nullptr;
  std::function<void()> entered, exited, drawn, updated;
  bool init(const std::string& name, std::vector<std::string>& lines) {
    setName(name);
    trace = &lines;
    return Node::init();
  }
  void record(const char* what, const std::function<void()>& more) {
    // Written before the callback runs, so that hooks set off by the callback come later in the
    // trace.
    trace->push_back(std::string(what) + name());
    if (more) more();
  }
  void onEnter() override {
    Node::onEnter();
    record("+", entered);
  }
  void onExit() override {
    record("-", exited);
    Node::onExit();
  }
  void update(float) override { record("u", updated); }
  void draw(Painter&, const Transform&) override { record("", drawn); }
};

class NodeTest : public testing::Test {
 protected:
  NodeTest() {
    app().scenes.replace(scene);
    test.frame();
  }
  Recorder* recorder(const std::string& name) { return make<Recorder>(name, trace); }
  std::string told() {
    std::string all;
    for (const auto& line : std::exchange(trace, {})) all += line + " ";
    return all;
  }
  // Declared before test and so destroyed after it, as recorders may still write here while the
  // app ends.
  std::vector<std::string> trace;
  TestApp test;
  Scene* scene = make<Scene>();
};

TEST_F(NodeTest, DrawsByZThenByOrderOfAdding) {
  auto* parent = recorder("p");
  scene->addChild(parent);
  // A negative z is drawn before the parent, the others after it. Equal ones keep the order of
  // adding: b before e, a before d.
  for (const auto& [name, z] :
       std::vector<std::pair<const char*, int>>{{"a", 2}, {"b", 0}, {"c", -1}, {"d", 2}, {"e", 0}})
    parent->addChild(recorder(name), z);
  told();
  test.frame();
  EXPECT_EQ(told(), "c p b e a d ");
  // a now ties with e at 0 and precedes it, because it was added first and setZ() doesn't change
  // that. bringToFront() below does, but only within the same z: a passes e, not d.
  parent->child("a")->setZ(0);
  parent->child("b")->setZ(5);
  test.frame();
  EXPECT_EQ(told(), "c p a e d b ");
  EXPECT_EQ(parent->children().front()->name(), "c");
  parent->child("a")->bringToFront();
  test.frame();
  EXPECT_EQ(told(), "c p e a d b ");
}

TEST_F(NodeTest, ChildrenEnterBeforeTheirParent) {
  auto* window = recorder("w");
  window->addChild(recorder("a"));
  EXPECT_FALSE(window->onStage());
  scene->addChild(window);
  EXPECT_TRUE(window->onStage());
  window->removeFromParent();
  // Leaving goes the other way round: the parent is told before its child.
  EXPECT_EQ(told(), "+a +w -w -a ");
}

TEST_F(NodeTest, CanBeRemovedInsideAnyHook) {
  for (const auto hook : {&Recorder::entered, &Recorder::exited, &Recorder::drawn, &Recorder::updated}) {
    // The references keep both nodes alive for the checks after their removal. The callback
    // captures plain pointers, since gone would otherwise own itself through it.
    RefPtr<Recorder> gone = recorder("g"), next = recorder("n");
    (gone.get()->*hook) = [this, gone = gone.get(), next = next.get()] {
      gone->removeFromParent();
      next->removeFromParent();
      scene->addChild(recorder("x"));
    };
    gone->startUpdates();
    next->startUpdates();
    scene->addChild(next);
    scene->addChild(gone);
    test.frame();
    // Sets off the exited hook, which the frame before has no reason to call.
    gone->removeFromParent();
    test.frame();
    EXPECT_EQ(gone->parent(), nullptr);
    scene->removeChildren();
    told();
    test.frame();
    EXPECT_EQ(told(), "");
  }
}

TEST_F(NodeTest, ARemovedNodeIsNotCalledAgainInTheSamePass) {
  auto* first = recorder("1");
  auto* second = recorder("2");
  scene->addChild(first);
  scene->addChild(second);
  first->startUpdates(0);
  second->startUpdates(1);
  // Runs at order 0, before the second node's turn at order 1. Its exit is recorded, but neither
  // its update nor its drawing follows.
  first->updated = [&] { second->removeFromParent(); };
  told();
  test.frame();
  EXPECT_EQ(told(), "u1 -2 1 ");
}

TEST_F(NodeTest, UpdatesRunByOrder) {
  for (const int order : {1, 0, 2, 0}) {
    auto* node = recorder(std::to_string(order));
    // It also keeps the names that draw() records out of the trace.
    node->setVisible(false);  // hidden ones too
    scene->addChild(node);
    node->startUpdates(order);
  }
  told();
  test.frame();
  EXPECT_EQ(told(), "u0 u0 u1 u2 ");
}

TEST_F(NodeTest, OffStageItIsPausedAndLosesOnlyItsActions) {
  auto* window = recorder("w");
  // Owns the window while it is out of the scene; the frames in between would end it otherwise.
  RefPtr<Node> kept = window;
  int ticks = 0, events = 0;
  scene->addChild(window);
  window->tasks().every(0, "tick", [&](float) { ++ticks; });
  window->whenEvent("money", [&] { ++events; });
  window->run(act::moveBy(1, {60, 0}));
  test.run(0.5f);
  // Half a second has 30 frames, with a tick in each, and covers half of the 60 units.
  EXPECT_EQ(ticks, 30);
  EXPECT_NEAR(window->position().x, 30, 0.1);
  window->removeFromParent();
  // This event is lost to the window, not kept for its return, so events ends at 1. The task goes
  // on from 30 to 60, while the move is gone and x stays at 30.
  app().events.emit("money");
  test.run(1);
  EXPECT_EQ(ticks, 30);
  EXPECT_EQ(events, 0);
  EXPECT_EQ(window->runningActions(), 0);
  scene->addChild(window);
  app().events.emit("money");
  test.run(0.5f);
  EXPECT_EQ(ticks, 60);
  EXPECT_EQ(events, 1);
  EXPECT_NEAR(window->position().x, 30, 0.1);
}

TEST_F(NodeTest, MovesToAnotherParentWithItsActionsRunning) {
  auto* from = make<Node>();
  auto* to = make<Node>();
  auto* ring = recorder("r");
  scene->addChild(from);
  scene->addChild(to);
  from->addChild(ring);
  ring->run(act::moveBy(1, {60, 0}));
  test.run(0.5f);
  told();
  // Changes the parent without leaving the stage, so no exit is recorded and the move runs on to
  // 60.
  to->addChild(ring);
  EXPECT_EQ(ring->parent(), to);
  EXPECT_TRUE(from->children().empty());
  test.run(0.5f);
  EXPECT_NEAR(ring->position().x, 60, 0.1);
  EXPECT_EQ(told().find('-'), std::string::npos);
}

TEST_F(NodeTest, NeverBecomesItsOwnDescendant) {
  auto* outer = make<Node>();
  auto* inner = make<Node>();
  scene->addChild(outer);
  outer->addChild(inner);
  // This call and the next would close a circle, so both must leave the tree as it is.
  inner->addChild(outer);
  outer->addChild(outer);
  EXPECT_EQ(outer->parent(), scene);
  EXPECT_EQ(inner->parent(), outer);
}

TEST_F(NodeTest, ConvertsPositionsUnderScaleAnchorAndRotation) {
  auto* parent = make<Node>();
  parent->setPosition({100, 50});
  parent->setScale(2);
  scene->addChild(parent);
  auto* box = make<Panel>();
  box->setSize({40, 20});
  box->setAnchor({0.5f, 0.5f});
  box->setPosition({10, 10});
  parent->addChild(box);
  // The anchor puts the corner at 10 - 20 = -10 and 10 - 10 = 0. In the world that is 100 - 10 * 2
  // = 80 and 50 + 0 * 2 = 50.
  EXPECT_EQ(box->box(), (Rect{-10, 0, 40, 20}));
  EXPECT_EQ(box->toWorld({0, 0}), (Vec2{80, 50}));
  EXPECT_EQ(box->toOwn({120, 70}), (Vec2{20, 10}));
  box->setRotation(90);  // clockwise: its left end points up
  // The middle of the left edge is 20 from the centre, doubled by the parent to 40, so it ends up
  // at 110. The box now reaches only 20 to either side of 120, which leaves out 150.
  const Vec2 corner = box->toWorld({0, 10});
  EXPECT_NEAR(corner.x, 120, 1e-3);
  EXPECT_NEAR(corner.y, 70 + 40, 1e-3);
  EXPECT_TRUE(box->covers({120, 108}));
  EXPECT_FALSE(box->covers({150, 70}));
  box->setScale(0);
  EXPECT_FALSE(box->covers({120, 70}));
}

TEST_F(NodeTest, ALayersAnchorIsOnlyItsPivot) {
  auto* layer = make<Layer>();
  EXPECT_EQ(layer->toWorld({0, 0}), (Vec2{0, 0}));
  // Scaling keeps the middle in place, though the anchor doesn't shift the layer's origin.
  layer->setScale(0.5f);
  EXPECT_EQ(layer->toWorld({layer->size().width / 2, 0}).x, layer->size().width / 2);
}

TEST_F(NodeTest, GlobalZComesFromTheParentUntilSet) {
  auto* parent = make<Node>();
  auto* plain = make<Node>();
  auto* own = make<Node>();
  // A 0 that was set must differ from no value at all, which would take the parent's.
  own->setGlobalZ(0);
  parent->setGlobalZ(-3'000'000.25f);
  parent->addChild(plain);
  parent->addChild(own);
  EXPECT_EQ(plain->globalZ(), -3'000'000.25f);
  EXPECT_EQ(own->globalZ(), 0);
}

TEST_F(NodeTest, FindsByTagNameAndClass) {
  auto* panel = Panel::create();
  panel->addChild(make<Node>(), 0, "row");
  panel->addChild(Panel::create(), 0, "row");
  scene->addChild(panel, 0, 7);
  // Skips the first "row", which isn't a Panel. child() looks only at direct children, while
  // find() goes deeper and returns the first match.
  EXPECT_EQ(panel->child<Panel>("row"), panel->children()[1]);
  EXPECT_EQ(scene->find<Panel>(7), panel);
  EXPECT_EQ(scene->child("row"), nullptr);
  EXPECT_EQ(scene->find("row"), panel->children()[0]);
}

}  // namespace
