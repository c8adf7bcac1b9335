/*
 * Builds a gallery page of gauges and clips: bars filled from four origins, radial gauges in both
 * turns, and one striped pattern cut by different clips. Small makers return loose nodes, and
 * build() passes them to spread(), which places them in a card. Each bar and coin is drawn twice,
 * a ground below and the gauge above, so the unfilled part can be seen.
 */
#include "Gallery.h"

namespace {

using gallery::card, gallery::spread;

Node* bars(Vec2 from, Vec2 direction) {
  const auto stretched = [](const char* picture) {
    Sprite* bar = Sprite::create(picture);
    bar->setSlices(true, {10, 5, 40, 6});
    bar->setSize({200, 20});
    return bar;
  };
  auto* all = make<Node>();
  float y = 30;
  for (const float percent : {25.f, 55.f, 90.f}) {
    all->add(stretched("gallery/bar"), {0, y});
    Gauge* gauge = all->add(Gauge::create(stretched("gallery/bar-fill")), {0, y});
    gauge->setBar(from, direction);
    gauge->setPercent(percent);
    y -= 30;
  }
  return all;
}

Node* coin(float percent, bool reversed) {
  Sprite* pale = Sprite::create("gallery/coin");
  // At an opacity of 36 out of 255 the whole coin stays faintly visible, so there is something to
  // see even at 0 percent.
  pale->setOpacity(36);
  Gauge* gauge = pale->add(Gauge::create(Sprite::create("gallery/coin")), {32, 32});
  gauge->setRadial(reversed);
  gauge->setPercent(percent);
  return pale;
}

Clip* round(float radius) {
  auto* disc = make<Shapes>();
  disc->disc({}, radius, kWhite, 64);
  return Clip::create(disc);
}

Node* coolingKey() {
  auto* all = make<Node>();
  Clip* key = all->add(round(44), {});
  key->add(Sprite::plain({100, 100}), {})->setColor({0x3d, 0x80, 0x64});
  key->add(Sprite::create("gallery/flower"), {})->setScale(1.4f);
  Sprite* shade = Sprite::plain({100, 100});
  shade->setColor({0, 0, 0});
  shade->setOpacity(160);
  Gauge* cooling = key->add(Gauge::create(shade), {});
  cooling->setRadial(true);
  cooling->setPercent(65);
  // The first run goes from 65 down to 0 in 4 seconds; the step of length 0 then jumps to 100, so
  // later rounds start full.
  cooling->run(act::forever(act::sequence({act::percentTo(4, 0), act::percentTo(0, 100)})));
  all->add(make<Shapes>(), {})->ring({}, 44, 4, {0xc9, 0x99, 0x3f}, 64);
  return all;
}

template <class T>
T* striped(T* clip) {
  clip->add(Sprite::plain({400, 400}), {})->setColor({0x3d, 0x80, 0x64});
  auto* lines = clip->add(make<Shapes>(), {});
  // The lines start every 14 from x = -280 to 266, so the pattern runs well past a box of 120 by
  // 90. For a negative odd i, i % 2 is -1, which still counts as true, so the colours go on
  // alternating across zero.
  for (int i = -20; i < 20; ++i)
    lines->line({static_cast<float>(i) * 14, -60}, {static_cast<float>(i) * 14 + 120, 180}, 7,
                i % 2 ? Color4B{0xb6, 0x41, 0x2c} : Color4B{0xc9, 0x99, 0x3f});
  return clip;
}

void build(Node& area) {
  spread(card(area, "Bars", {0, 0, 12, 4}), {{"from the left", bars({0, 0}, {1, 0})},
                                             {"from the right", bars({1, 0}, {1, 0})},
                                             {"from the middle", bars({0.5f, 0}, {1, 0})},
                                             {"from below", bars({0, 0}, {0, 1})}});
  for (const bool reversed : {false, true}) {
    std::vector<gallery::Exhibit> coins;
    for (const float percent : {0.f, 15.f, 50.f, 80.f, 100.f})
      coins.push_back({textf("%.0f %%", percent), coin(percent, reversed)});
    spread(card(area, reversed ? "Radial, reversed" : "Radial", {reversed ? 6 : 0, 4, 6, 4}), coins);
  }

  Clip* turned = striped(Clip::create({66, 66}));
  turned->setRotation(-45);
  Sprite* mask = Sprite::create("gallery/flower");
  mask->setScale(1.4f);
  Clip* outer = round(46);
  // The offset centres the box in the disc of radius 46: its sides at 50 lie outside and are cut
  // round, while its edges at 28 stay straight in the middle.
  outer->add(striped(Clip::create({100, 56})), {-50, -28});
  Panel* panel = striped(Panel::create({110, 60}));
  panel->setClipping(true);
  spread(card(area, "Clips", {0, 8, 12, 4}), {{"a box", striped(Clip::create({120, 90}))},
                                              {"a turned box", turned},
                                              {"a picture's shape", striped(Clip::create(mask, 0.5f))},
                                              {"a box in a disc", outer},
                                              {"a clipping panel", panel},
                                              {"a gauge in a disc", coolingKey()}});
}

const gallery::Page page{"Gauges and clips", build};

}  // namespace
