// Any handler may remove its own window or scene, or end the program. The sanitizers detect most failures
// here.
#include <gtest/gtest.h>

#include <random>

#include "engine/engine.h"
#include "engine/test/TestApp.h"

using namespace engine;

namespace {

using Call = std::function<void()>;

// A layer with a callback for each hook. stays is 1 on stage and 0 off it, so entering or leaving
// twice in a row fails, and so does dying on stage.
struct Window : Layer {
  Call entered, exited, updated, visited, drawn;
  int stays = 0;
  static void record(const Call& hook) {
    // Calls a copy, so that the running function stays whole even if the call replaces the field
    // or ends the window.
    if (const Call call = hook) call();
  }
  ~Window() override { EXPECT_EQ(stays, 0); }
  void onEnter() override {
    EXPECT_EQ(++stays, 1);
    record(entered);
  }
  void onExit() override {
    EXPECT_EQ(--stays, 0);
    record(exited);
  }
  void update(float) override { record(updated); }
  void visit(Painter& painter, const Transform& toScreen) override {
    Layer::visit(painter, toScreen);
    // Drawing may already have removed the window, and then this handler is no longer due.
    if (onStage()) record(visited);
  }
  void draw(Painter&, const Transform&) override { record(drawn); }
};

constexpr Vec2 kAt{300, 300};

template <class T>
T* placed(Window& window, T* widget) {
  // Centred on kAt, the widget covers 200 to 400 both ways, so it takes in the press at kAt and
  // the drag to 330.
  widget->setSize({200, 200});
  widget->setAnchor({0.5f, 0.5f});
  return window.add(widget, kAt);
}

// Each adds a handler to the window, or two where several are possible.
const struct Handler {
  const char* name;
  std::function<void(Window&, const Call&)> install;
} kHandlers[] = {
    {"began",
     [](Window& w, const Call& c) {
       // Refuses the touch, so that the second listener is asked too, unless the first has removed
       // the window.
       for (int i = 0; i < 2; ++i) w.listen({.began = [c](const Touch&) { return c(), false; }});
     }},
    {"moved",
     [](Window& w, const Call& c) {
       // Without swallowing, both listeners follow the same touch, and the first may remove the
       // window before the second has its turn.
       for (int i = 0; i < 2; ++i)
         w.listen({.began = [](const Touch&) { return true; },
                   .moved = [c](const Touch&) { c(); },
                   .swallow = false});
     }},
    {"ended",
     [](Window& w, const Call& c) {
       for (int i = 0; i < 2; ++i)
         w.listen({.began = [](const Touch&) { return true; },
                   .ended = [c](const Touch&) { c(); },
                   .swallow = false});
     }},
    {"click", [](Window& w, const Call& c) { placed(w, Button::create())->whenClicked(c); }},
    {"check box",
     [](Window& w, const Call& c) { placed(w, CheckBox::create("", ""))->whenChanged([c](bool) { c(); }); }},
    {"slider",
     [](Window& w, const Call& c) { placed(w, Slider::create("", "", ""))->whenChanged([c](int) { c(); }); }},
    {"row that loses its finger",
     [](Window& w, const Call& c) {
       // Taller than the list, so the list can scroll. The drag then takes the finger from the
       // row, which hears of it as Cancelled.
       Panel* row = Panel::create({200, 500});
       placed(w, ListView::create({}))->append(row);
       row->whenTouched([c](TouchPhase phase, const Touch&) {
         if (phase == TouchPhase::Cancelled) c();
       });
     }},
    {"wheel", [](Window& w, const Call& c) { w.whenWheel([c](Vec2, float) { return c(), false; }); }},
    {"task",
     [](Window& w, const Call& c) {
       // With an interval of 0 both tasks are due in the same frame.
       for (const char* key : {"a", "b"}) w.tasks().every(0, key, [c](float) { c(); });
     }},
    {"event",
     [](Window& w, const Call& c) {
       for (int i = 0; i < 2; ++i) w.whenEvent("news", c);
     }},
    {"action",
     [](Window& w, const Call& c) {
       // The first call can cut off the rest of its own sequence as well as the other action.
       for (int i = 0; i < 2; ++i) w.run(act::sequence({act::call(c), act::call(c)}));
     }},
    {"update", [](Window& w, const Call& c) { w.updated = c, w.startUpdates(); }},
    {"onEnter", [](Window& w, const Call& c) { w.entered = c; }},
    {"onEnter of a part",
     [](Window& w, const Call& c) {
       for (int i = 0; i < 2; ++i) w.add(make<Window>(), {})->entered = c;
     }},
    {"onExit", [](Window& w, const Call& c) { w.exited = c; }},
    {"onExit of a part", [](Window& w, const Call& c) { w.add(make<Window>(), {})->exited = c; }},
    {"visit", [](Window& w, const Call& c) { w.visited = c; }},
    {"draw",
     [](Window& w, const Call& c) {
       w.drawn = c;
       // One part is drawn before the window and one after it, so the first call comes while the
       // window and the front part still wait for theirs.
       for (const int z : {-1, 1}) w.add(make<Window>(), {}, z)->drawn = c;
     }},
    {"field begins",
     [](Window& w, const Call& c) {
       placed(w, TextField::create())->whenEdited([c](FieldEvent event) {
         if (event == FieldEvent::Began) c();
       });
     }},
    {"field changes",
     [](Window& w, const Call& c) {
       placed(w, TextField::create())->whenEdited([c](FieldEvent event) {
         if (event == FieldEvent::Inserted) c();
       });
     }},
    {"field ends",
     [](Window& w, const Call& c) {
       placed(w, TextField::create())->whenEdited([c](FieldEvent event) {
         if (event == FieldEvent::Ended) c();
       });
     }},
    {"web reply", [](Window&, const Call& c) { app().http.send({}, [c](const HttpReply&) { c(); }); }},
    {"sound ends", [](Window&, const Call& c) { app().audio.whenFinished(app().audio.play("a.wav"), c); }},
    {"later", [](Window&, const Call& c) { app().later(c); }},
};

const struct Removal {
  const char* name;
  std::function<void(Window&)> act;
  // True where the window leaves the stage for good during the call, so that its handler must not
  // run again. In the other cases another call is allowed.
  bool closesAtOnce;
} kRemovals[] = {
    {"closes its window", [](Window& w) { w.removeFromParent(); }, true},
    {"empties the scene", [](Window&) { app().scenes.running()->removeChildren(); }, true},
    {"empties its window", [](Window& w) { w.removeChildren(); }, false},
    {"opens it anew", [](Window& w) { w.removeFromParent(), app().scenes.running()->addChild(&w); }, false},
    {"changes the scene", [](Window&) { app().scenes.replace(make<Scene>(), 0.1f); }, false},
    {"quits", [](Window&) { app().quit(3); }, false},
};

// Triggers every kind of window event, with a frame after each.
void play(TestApp& test, const WeakPtr<Window>& window, const bool& done) {
  // The first trigger does nothing, so that its frame alone sets off what needs no input, such as
  // updates and drawing.
  const Call triggers[] = {[] {},
                           [&] { test.press(kAt), test.drag(kAt + Vec2{0, 30}), test.lift(); },
                           [&] { test.wheel(kAt, 1); },
                           [&] { test.type("a"); },
                           [&] { test.pressReturn(); },
                           [&] { app().events.emit("news"); },
                           [&] { test.answer(0, {}), test.finish(0); },
                           [&] {
                             // Serves the onExit handlers, which nothing above sets off. The weak
                             // pointer is null if the window has gone in the meantime.
                             if (window && !done) window->removeFromParent();
                           }};
  for (const Call& trigger : triggers) {
    trigger();
    test.frame();
    // After a removal that quits, the app gets no more triggers.
    if (test.exitCode()) return;
  }
}

TEST(Removal, IsAllowedInEveryHandler) {
  for (const Handler& handler : kHandlers) {
    for (const Removal& removal : kRemovals) {
      SCOPED_TRACE(std::string(handler.name) + " " + removal.name);
      // Counted outside the block that holds the app, so that whatever a handler and its removal
      // leave behind shows up as a difference.
      const int before = Life::ownedObjects();
      bool done = false;
      int again = 0;
      {
        TestApp test;
        app().scenes.replace(make<Scene>());
        test.frame();
        auto* window = make<Window>();
        const WeakPtr<Window> watched = window;
        handler.install(*window, [&, window] {
          // done is set before the removal runs, because the removal may call this handler again,
          // as with onExit. Such calls are only counted and don't remove anything.
          if (std::exchange(done, true)) return void(++again);
          removal.act(*window);
          // The window must outlast the handler that removes it, so this touches it once more.
          window->setName("still alive");
        });
        app().scenes.running()->addChild(window);
        play(test, watched, done);
      }
      EXPECT_TRUE(done);
      EXPECT_EQ(removal.closesAtOnce ? again : 0, 0) << "what was removed isn't called again";
      EXPECT_EQ(Life::ownedObjects(), before);
    }
  }
}

// Hooks add, move and remove nodes at random. A node must be on stage exactly while it is in the scene.
TEST(Removal, HooksMayChangeTheTreeArbitrarily) {
  // The fixed seed gives the same sequence of numbers in each run, so a failure can be repeated.
  std::mt19937 dice(7);
  // Limits hooks that set off one another. At 0 the tree stands still, which the checks and the
  // cleanup rely on.
  int left = 0;  // changes that hooks may still make
  std::vector<RefPtr<Window>> nodes(8);
  Call change;
  TestApp test;
  auto* scene = make<Scene>();
  app().scenes.replace(scene);
  const auto fresh = [&] {
    auto* node = make<Window>();
    node->entered = node->exited = node->updated = node->drawn = [&] { change(); };
    node->startUpdates();
    node->tasks().every(0, "change", [&](float) { change(); });
    return node;
  };
  change = [&] {
    if (left == 0 || dice() % 2) return;
    --left;
    RefPtr<Window>& one = nodes[dice() % nodes.size()];
    Window* other = nodes[dice() % nodes.size()];
    switch (dice() % 7) {
      case 0: return one->removeFromParent();
      case 1: return one->removeChildren();
      case 2: return one->run(act::forever(act::call([&] { change(); })));
      // This window isn't in nodes, so only its place in the tree keeps it alive.
      case 3: return one->addChild(fresh());
      case 4: return scene->addChild(one);
      // For 5 and 6, puts one into other with a z from -1 to 1, unless one is other or lies above
      // it, which would close a circle.
      default:
        for (const Node* above = other; above; above = above->parent())
          if (above == one) return;
        other->addChild(one, static_cast<int>(dice() % 3) - 1);
    }
  };
  // Walks down from node, expecting the same state for all below it. A failed assertion leaves
  // only this lambda, so the loop over the rounds asks HasFailure().
  const std::function<void(Node&, bool)> check = [&](Node& node, bool staged) {
    ASSERT_EQ(node.onStage(), staged);
    if (auto* window = dynamic_cast<Window*>(&node)) {
      // staged counts as 1 or 0 here, so this also finds a window that was told of its stage
      // wrongly while onStage() is right.
      ASSERT_EQ(window->stays, staged);
    }
    for (Node* child : node.children()) check(*child, staged);
  };
  for (auto& node : nodes) node = fresh();
  for (int round = 0; round < 3000 && !HasFailure(); ++round) {
    left = 12;
    change();
    test.frame();
    left = 0;
    check(*scene, true);
    // Nodes outside the scene are checked from the top of their own tree; those with a parent are
    // reached through it.
    for (const auto& node : nodes)
      if (!node->parent()) check(*node.get(), false);
  }
  // nodes was declared before test and would outlive the app, so the windows are let go here.
  nodes.clear();
}

TEST(Removal, ANodeMayPutItselfInFrontWhileItIsDrawn) {
  int drawn = 0;
  TestApp test;
  auto* scene = make<Scene>();
  app().scenes.replace(scene);
  Window* window = scene->add(make<Window>(), {});
  window->drawn = [&] {
    // Adding it again puts it last among its equals, where the same pass could meet it once more.
    // The limit lets the test fail then instead of running forever.
    if (++drawn < 100) scene->addChild(window);
  };
  test.frame();
  EXPECT_EQ(drawn, 1);
}

}  // namespace
