#include "Gallery.h"

namespace {

void build(Node& room) {
  gallery::note(room, "bars from the left, right, middle and from below", {40, 500});
  const std::pair<Vec2, Vec2> ways[] = {
      {{0, 0}, {1, 0}}, {{1, 0}, {1, 0}}, {{0.5f, 0}, {1, 0}}, {{0, 0}, {0, 1}}};
  float x = 130;
  for (const auto& [from, direction] : ways) {
    for (int i = 0; i < 4; ++i) {
      const Vec2 at{x, 470 - 30.f * static_cast<float>(i)};
      for (const char* picture : {"gallery/bar", "gallery/bar-fill"}) {
        Sprite* bar = Sprite::create(picture);
        bar->setSlices(true, {10, 5, 40, 6});
        bar->setSize({180, 20});
        if (bar->frame() && std::string(picture) == "gallery/bar") {
          room.add(bar, at);
          continue;
        }
        Gauge* gauge = room.add(Gauge::create(bar), at);
        gauge->setBar(from, direction);
        gauge->setPercent(25.f * static_cast<float>(i + 1) - 10);
      }
    }
    x += 230;
  }

  gallery::note(room, "radial, both ways; a cool-down inside a round clip", {40, 330});
  x = 80;
  for (const float percent : {0.f, 10.f, 35.f, 50.f, 80.f, 100.f}) {
    for (const bool reversed : {false, true}) {
      Gauge* gauge = room.add(Gauge::create(Sprite::create("gallery/coin")), {x, reversed ? 205.f : 285.f});
      gauge->setRadial(reversed);
      gauge->setPercent(percent);
    }
    x += 80;
  }
  auto* round = make<Shapes>();
  round->disc({44, 44}, 44, kWhite, 64);
  Clip* key = room.add(Clip::create(round), {590, 200});
  Sprite* flower = key->add(Sprite::create("gallery/flower"), {44, 44});
  flower->setScale(1.4f);
  Sprite* shade = Sprite::plain({100, 100});
  shade->setColor({0, 0, 0});
  shade->setOpacity(160);
  Gauge* cooling = key->add(Gauge::create(shade), {44, 44});
  cooling->setRadial();
  cooling->setPercent(65);
  auto* edge = make<Shapes>();
  edge->ring({44, 44}, 44, 3, {0xc9, 0x99, 0x3f}, 64);
  room.add(edge, {590, 200});

  gallery::note(room, "clips: a box, a turned box, a picture's shape, one in the other", {40, 150});
  const auto stripes = [](Node& clip) {
    Sprite* ground = clip.add(Sprite::plain({400, 400}), {0, 0});
    ground->setColor({0x3d, 0x80, 0x64});
    auto* lines = make<Shapes>();
    for (int i = -20; i < 40; ++i)
      lines->line({static_cast<float>(i) * 14, -60}, {static_cast<float>(i) * 14 + 120, 180}, 7,
                  i % 2 ? Color4B{0xb6, 0x41, 0x2c} : Color4B{0xc9, 0x99, 0x3f});
    clip.addChild(lines);
  };
  stripes(*room.add(Clip::create({120, 90}), {60, 40}));
  Clip* turned = room.add(Clip::create({90, 90}), {290, 25});
  turned->setRotation(-45);
  stripes(*turned);
  Sprite* mask = Sprite::create("gallery/flower");
  mask->setAnchor({});
  mask->setScale(1.2f);
  stripes(*room.add(Clip::create(mask), {400, 35}));
  auto* disc = make<Shapes>();
  disc->disc({50, 50}, 50, kWhite, 64);
  Clip* outer = room.add(Clip::create(disc), {560, 35});
  stripes(*outer->add(Clip::create({60, 100}), {40, 0}));
}

const gallery::Page page{"Gauges and clips", build};

}  // namespace
