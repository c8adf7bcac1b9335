#include "Gallery.h"

namespace {

void build(Node& room) {
  gallery::note(room, "nine parts of one picture, at any size", {40, 500});
  float x = 40;
  for (const Size size : {Size{60, 60}, Size{140, 100}, Size{320, 180}, Size{40, 200}}) {
    Sprite* panel = room.add(Sprite::create("gallery/panel"), {x, 290});
    panel->setAnchor({});
    panel->setSlices(true, {28, 28, 40, 40});
    panel->setSize(size);
    x += size.width + 20;
  }
  gallery::note(room, "as it is, flipped, turned, stretched, tinted, pale", {40, 250});
  const std::function<void(Sprite&)> looks[] = {[](Sprite&) {},
                                                [](Sprite& one) { one.setFlip(true, false); },
                                                [](Sprite& one) { one.setFlip(false, true); },
                                                [](Sprite& one) { one.setRotation(30); },
                                                [](Sprite& one) {
                                                  one.setSize({80, 40});
                                                },
                                                [](Sprite& one) {
                                                  one.setColor({120, 200, 255});
                                                },
                                                [](Sprite& one) { one.setOpacity(110); },
                                                [](Sprite& one) { one.setScale(0.5f); },
                                                [](Sprite& one) { one.setScale(1.4f); }};
  x = 90;
  for (const auto& look : looks) {
    Sprite* flower = room.add(Sprite::create("gallery/flower"), {x, 180});
    look(*flower);
    x += 105;
  }
  gallery::note(room, "a frame turned in its sheet, a trimmed one, one that plays", {40, 90});
  Texture* texture = Sprite::create("gallery/flower")->frame()->texture();
  room.add(Sprite::create(Frame::create(texture, {0, 0, 80, 80}, {}, {}, true)), {90, 45});
  room.add(Sprite::create(Frame::create(texture, {20, 20, 40, 40}, {20, 0}, {80, 80})), {190, 45});
  std::vector<RefPtr<Frame>> frames;
  for (int i = 0; i < 8; ++i) {
    const float part = 10 * static_cast<float>(i + 1);
    frames.push_back(Frame::create(texture, {0, 0, part, 80}, {part / 2 - 40, 0}, {80, 80}));
  }
  room.add(Sprite::create(texture), {290, 45})->play(Animation::create(frames, 0.1f), {.thereAndBack = true});
}

const gallery::Page page{"Pictures", build};

}  // namespace
