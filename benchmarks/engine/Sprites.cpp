// The CPU cost of many sprites, before anything reaches the GPU.
#include <random>
#include <vector>

#include "Bench.h"
#include "engine/engine.h"
#include "engine/picture/Queue.h"
#include "engine/test/TestApp.h"

using namespace engine;

namespace {

constexpr int kSide = 32, kDepths = 20, kRounds = 300;

// Sprites of four textures with random global z values, under one parent.
class Field : public Node {
 public:
  // Sprite i stays on the screen if i % oneShownIn is 0; the others move right by whole screens.
  // With 4, three of four are outside; with 1, none is.
  bool init(int count, int oneShownIn) {
    // The default seed is fixed, so each run gets the same field.
    std::minstd_rand random;
    const Size screen = app().screen.visibleSize();
    std::uniform_real_distribution<float> across(0, screen.width), up(0, screen.height);
    for (int i = 0; i < count; ++i) {
      const Pixels gray{kSide, kSide, 32, false, std::vector<uint8_t>(kSide * kSide * 4, 200)};
      Texture* texture = app().pictures.add("tile " + std::to_string(i % 4), gray);
      // The extra kSide keeps even a sprite from the left edge wholly outside.
      const Vec2 away{static_cast<float>(i % oneShownIn) * (screen.width + kSide), 0};
      Sprite* sprite = add(Sprite::create(texture), Vec2{across(random), up(random)} + away);
      // One of 20 depths, from 0 down to 19 * -1000.25 = -19004.75.
      sprite->setGlobalZ(static_cast<float>(random() % kDepths) * -1000.25f);
    }
    return true;
  }
  // Paints nothing itself, but keeps the painter whose queue frame() sorts afterwards.
  void draw(Painter& painter, const Transform&) override { m_painter = &painter; }

  // Without GL nothing sorts the draw commands, so that is done here.
  void frame(TestApp& test) {
    // Visible for its own frame only: two fields can share the overlay, and each would otherwise
    // pay for the other. It also has to be visible for draw() to set m_painter before the queue is
    // used.
    setVisible(true);
    test.frame();
    m_painter->queue().order();
    setVisible(false);
  }

 private:
  Painter* m_painter = nullptr;
};

Field* stage(int count, int oneShownIn) {
  Field* field = app().scenes.overlay().add(make<Field>(count, oneShownIn), {});
  field->setVisible(false);
  return field;
}

double allVisible() {
  TestApp test;
  Field* field = stage(5000, 1);
  std::vector<Rect> boxes;
  for (const Node* sprite : field->children()) boxes.push_back(sprite->box());
  std::vector<Vertex> vertices(boxes.size() * 4);
  // The yardstick writes four corners for each of 5,000 boxes, 20,000 vertices, into memory
  // allocated beforehand. A box at x 10 with width 32 gets corners at 10 and 42.
  const auto plainLoop = [&] {
    Vertex* to = vertices.data();
    for (const Rect& box : boxes)
      for (const Vec2 uv : {Vec2{0, 0}, {1, 0}, {0, 1}, {1, 1}})
        *to++ = {{box.x + box.width * uv.x, box.y + box.height * uv.y}, uv, {}};
  };
  return bench::ratio([&] { field->frame(test); }, plainLoop, kRounds);
}

double mostlyOffScreen() {
  TestApp test;
  // Of 4,260 sprites 1,065 are on the screen, about a fifth of the yardstick's 5,000. The limit of
  // 0.6 leaves the rest for passing over the 3,195 outside.
  Field *ground = stage(4260, 4), *all = stage(5000, 1);
  return bench::ratio([&] { ground->frame(test); }, [&] { all->frame(test); }, kRounds);
}

const bench::Row visible{"frame without GL, 5,000 visible sprites under 20 global z values", 25, allVisible};
const bench::Row culled{"frame without GL, 4,260 sprites, three quarters off screen", 0.6, mostlyOffScreen};

}  // namespace
