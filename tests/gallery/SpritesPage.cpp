// Sprite groups, written to files and read back like the client's own pictures.
#include <filesystem>
#include <fstream>

#include "Gallery.h"
#include "core/files/Paths.h"
#include "res/ResFile.h"
#include "res/sprites/ZELPakManager.h"
#include "sandbox/data/GrpWriter.h"

namespace {

using gallery::card, gallery::spread;

struct Stroke {  // round at both ends, y down
  Vec2 from, to;
  float radius;
  Color3B color;
};

// Lays the strokes over each other in list order, so later ones cover earlier ones. Where none
// reaches, the pixel stays fully clear. Each stroke needs a radius above 0, as the shading divides
// by it.
Pixels paint(Size size, const std::vector<Stroke>& strokes) {
  const int width = static_cast<int>(size.width), height = static_cast<int>(size.height);
  Pixels pixels{width, height, 32, true, std::vector<uint8_t>(static_cast<size_t>(width * height) * 4)};
  for (int i = 0; i < width * height; ++i) {
    const int column = i % width, row = i / width;
    const Vec2 at{static_cast<float>(column) + 0.5f, static_cast<float>(row) + 0.5f};
    uint8_t* rgba = &pixels.rgba[static_cast<size_t>(i) * 4];
    for (const Stroke& stroke : strokes) {
      const Vec2 way = stroke.to - stroke.from, there = at - stroke.from;
      // This is the square of the length, which is what the projection needs to give a part of
      // 0..1. A stroke whose ends are the same has 0 here and becomes a dot.
      const float length = way.x * way.x + way.y * way.y;
      const float part = length > 0 ? std::clamp((there.x * way.x + there.y * way.y) / length, 0.f, 1.f) : 0;
      // Fades over one pixel at the rim: with a radius of 5, a pixel 5.25 away from the line is
      // covered by 0.25.
      const float cover = std::clamp(stroke.radius - there.distance(way * part) + 0.5f, 0.f, 1.f);
      // Besides saving work, this keeps `all` above 0 for the division below.
      if (cover <= 0) continue;
      // From 1.1 on the center line down to 0.75 at the radius, which makes strokes look round.
      const float light = 1.1f - 0.35f * (there.distance(way * part) / stroke.radius);
      // What is already there counts only as far as the stroke lets it through. Colors are stored
      // without their alpha, hence the division by the joint alpha.
      const float below = static_cast<float>(rgba[3]) / 255 * (1 - cover), all = cover + below;
      const uint8_t color[] = {stroke.color.r, stroke.color.g, stroke.color.b};
      for (int k = 0; k < 3; ++k)
        rgba[k] = static_cast<uint8_t>(
            std::min((std::min(color[k] * light, 255.f) * cover + rgba[k] * below) / all, 255.f));
      rgba[3] = static_cast<uint8_t>(all * 255);
    }
  }
  return pixels;
}

constexpr float kPi = 3.14159265f;
constexpr int kSteps = 8, kDirections = 8;
constexpr Size kFigure{90, 120};

// One frame of a figure walking in that direction (0: toward the viewer). Each layer is a separate picture.
Pixels walker(const std::string& layer, int direction, int step) {
  const float turn = static_cast<float>(direction) * 2 * kPi / kDirections;
  // One full swing in kSteps frames, so step 8 would equal step 0 and the walk repeats without a
  // jump.
  const float swing = std::sin(static_cast<float>(step) * 2 * kPi / kSteps);
  // The body sinks when the legs are farthest apart, which happens twice in a cycle, at steps 2
  // and 6.
  const float bob = std::abs(swing) * 2;
  // Unit steps on the ground, with y halved as if seen from above at a slant. Direction 0 gives an
  // `ahead` of (0, 0.5), down toward the viewer; direction 2 gives (1, 0), to the right.
  const Vec2 ahead{std::sin(turn), std::cos(turn) * 0.5f}, aside{std::cos(turn), -std::sin(turn) * 0.5f};
  const Vec2 hip{45, 76 + bob}, neck{45, 50 + bob}, head = neck - Vec2{0, 13} + ahead * 2;
  // Shared by the body and the weapon, so that the spear stays in the hand although it is a
  // separate picture.
  const Vec2 hand = neck + aside * 17 + Vec2{0, 17} - ahead * swing * 5;
  if (layer == "hair") {  // a palm hat
    std::vector<Stroke> hat;
    // Seventeen straws fan out from one tip to 19.2 on either side, in two alternating shades.
    for (int i = -8; i <= 8; ++i)
      hat.push_back({head - Vec2{0, 19}, head + Vec2{static_cast<float>(i) * 2.4f, -4}, 1.8f,
                     i % 2 ? Color3B{0xe2, 0xc4, 0x7c} : Color3B{0xc9, 0xa4, 0x58}});
    return paint(kFigure, hat);
  }
  if (layer == "weapon")
    return paint(kFigure, {{hand - Vec2{0, 36}, hand + Vec2{0, 24}, 2, {0x8a, 0x5a, 0x2c}},
                           {hand - Vec2{0, 42}, hand - Vec2{0, 36}, 3.5f, {0xb8, 0xd8, 0xe8}}});
  const Color3B robe{0x2f, 0x7d, 0x6b}, skin{0xe8, 0xb8, 0x8c}, shoe{0x4a, 0x30, 0x22};
  std::vector<Stroke> body;
  for (const float side : {-1.f, 1.f}) {
    // The side also multiplies the swing, so one foot goes forward while the other goes back.
    const Vec2 foot = Vec2{45, 108} + aside * side * 6 + ahead * side * swing * 12;
    body.push_back({hip + aside * side * 4, foot, 5, {0x3b, 0x3a, 0x58}});
    body.push_back({foot, foot + ahead * 4, 4.5f, shoe});
  }
  // This arm swings against the other one, whose hand subtracts the swing. It comes before the
  // robe, which therefore covers its shoulder, while the other arm lies on top.
  body.push_back({neck + aside * -12, neck + aside * -15 + Vec2{0, 17} + ahead * swing * 5, 4, robe});
  body.push_back({neck + Vec2{0, 3}, hip, 12, robe});
  body.push_back({hip - Vec2{9, 3}, hip - Vec2{-9, 3}, 2, {0xd8, 0x9c, 0x3a}});
  body.push_back({neck + aside * 12, hand, 4, robe});
  body.push_back({hand, hand, 3.5f, skin});
  body.push_back({head, head, 11, skin});
  // Eyes are drawn for directions 0, 1, 2, 6 and 7. In direction 3, ahead.y is about -0.35, so the
  // face is turned away.
  if (ahead.y > -0.2f)
    for (const float side : {-1.f, 1.f}) {
      const Vec2 eye = head + Vec2{ahead.x * 7 + aside.x * side * 4, ahead.y * 6};
      body.push_back({eye, eye, 1.4f, {0x20, 0x18, 0x18}});
    }
  return paint(kFigure, body);
}

Pixels wheel(int step, Color3B color) {
  std::vector<Stroke> spokes;
  for (int i = 0; i < 6; ++i) {
    // Eight steps turn the wheel by one sixth, the distance between two spokes. As all spokes look
    // alike, the loop closes without a jump.
    const float turn = (static_cast<float>(i) + static_cast<float>(step) / 8) * kPi / 3;
    const Vec2 rim = Vec2{48, 48} + Vec2{std::cos(turn), std::sin(turn)} * 34;
    spokes.push_back({{48, 48}, rim, 3, {0xc9, 0x99, 0x3f}});
    spokes.push_back({rim, rim, 9, color});
  }
  spokes.push_back({{48, 48}, {48, 48}, 11, {0xf6, 0xde, 0x9c}});
  return paint({96, 96}, spokes);
}

// Sparks that fly apart; each frame is trimmed to a different size.
Pixels burst(int step, Color3B color) {
  // The tips go from 14 to 42 from the center while the sparks thin from 4 to 1.55, so even the
  // last step fits into the 48 on each side.
  const float far = 14 + 4 * static_cast<float>(step), thick = 4 - 0.35f * static_cast<float>(step);
  std::vector<Stroke> sparks;
  for (int i = 0; i < 10; ++i) {
    const float turn = static_cast<float>(i) * kPi / 5;
    const Vec2 way{std::cos(turn), std::sin(turn)};
    sparks.push_back({Vec2{48, 48} + way * (far * 0.6f), Vec2{48, 48} + way * far, thick, color});
  }
  return paint({96, 96}, sparks);
}

// A storage folder for as long as the page is being built.
class Storage {
 public:
  Storage() : m_before(m_SDcardDirPath) {
    // Not const, because mkdtemp writes the final letters over the X's in place.
    std::string name = (std::filesystem::temp_directory_path() / "gallery-XXXXXX").string();
    if (mkdtemp(name.data())) m_SDcardDirPath = name + "/";
    ForgetAllPacks();
  }
  ~Storage() {
    std::error_code ignored;
    // If no folder could be made, the path is still the earlier one, and that folder must not be
    // deleted.
    if (m_SDcardDirPath != m_before) std::filesystem::remove_all(m_SDcardDirPath, ignored);
    m_SDcardDirPath = m_before;
  }
  void write(const std::string& name, const GrpWriter& group) const {
    const std::filesystem::path path = m_SDcardDirPath + "data/" + name;
    std::filesystem::create_directories(path.parent_path());
    const std::vector<uint8_t> file = group.file();
    // The stream is a temporary, closed at the end of this statement, so the file is complete
    // before anyone reads it.
    std::ofstream(path, std::ios::binary)
        .write(reinterpret_cast<const char*>(file.data()), static_cast<std::streamsize>(file.size()));
  }

 private:
  std::string m_before;
};

void build(Node& area) {
  // Declared before the manager and so destroyed after it. The folder is deleted on return;
  // whatever the sprites need from the files must be read by then.
  const Storage storage;
  ZELPakManager manager;

  const GrpKind kinds[] = {kRuns5551, kRuns4444, kDxt1, kDxt3};
  GrpWriter corners;
  for (int i = 0; i < 4; ++i) {
    // Frames 0 to 3 have their dot at the upper left, upper right, lower left and lower right.
    const Vec2 at{i % 2 ? 70.f : 26.f, i < 2 ? 26.f : 70.f};
    corners.frame(paint({96, 96}, {{at, at, 18, {0xc8, 0x3c, 0x34}}, {at, at, 9, {0xf6, 0xde, 0x9c}}}),
                  kinds[i]);
  }
  storage.write("gallery/00001.grp", corners);
  std::vector<gallery::Exhibit> papers;
  for (const char* caption : {"runs, 5551", "runs, 4444", "DXT1", "DXT3", "all four"}) {
    Panel* paper = LayerColor::create({0x3a, 0x30, 0x26}, {96, 96});
    // The papers so far give the index: the first four show one frame each, the fifth shows all.
    // All frames are placed at the same point, so the dots reach their corners only if trimming
    // kept the offsets.
    const int own = static_cast<int>(papers.size());
    for (int frame = 0; frame < 4; ++frame)
      if (own == 4 || own == frame) paper->add(manager.createSprite({"gallery", 1, frame}, true), {48, 48});
    papers.push_back({caption, paper});
  }
  spread(card(area, "Cut to what is seen, a picture stays in its place", {0, 0, 7, 4}), papers);

  GrpWriter wheels;
  wheels.animation(60);
  for (int step = 0; step < 8; ++step) wheels.frame(wheel(step, {0x6f, 0xb0, 0x4a}), kTiledRuns4444);
  storage.write("gallery map/00001.grp", wheels);
  const auto turning = [&] {
    return gallery::Exhibit{"", manager.createMapObjectSprite({"gallery map", 1, 0})};
  };
  spread(card(area, "Map objects turn in step", {7, 0, 5, 4}), {turning(), turning(), turning()});

  for (const char* layer : {"body", "hair", "weapon"}) {
    GrpWriter steps;
    steps.animation(100);
    // Direction by direction, so that step s of direction d is frame d * 8 + s. The three layers
    // share this order, which lets them walk together.
    for (int direction = 0; direction < kDirections; ++direction)
      for (int step = 0; step < kSteps; ++step) steps.frame(walker(layer, direction, step));
    storage.write(std::string(layer) + "/00001.grp", steps);
  }
  const auto figure = [&](int direction, float seconds, bool thereAndBack) {
    // Directions 3 to 5 face away from the viewer, so the spear goes behind the body there.
    const bool away = direction > 2 && direction < 6;
    auto* whole = make<Node>();
    whole->setScale(0.9f);
    for (const char* layer : {"body", "hair", "weapon"})
      whole->add(manager.createCharAnimationSprite({layer, 1, 0}, seconds, direction, 0, thereAndBack),
                 {0, 4}, layer[0] == 'w' && away ? -1 : 0);
    return whole;
  };
  std::vector<gallery::Exhibit> ways(kDirections);
  for (int direction = 0; direction < kDirections; ++direction)
    ways[direction].node = figure(direction, 0.1f, false);
  spread(card(area, "Body, hat and spear are animations of their own, in eight directions", {0, 4, 12, 4}),
         ways);
  spread(card(area, "One animation at its paces", {0, 8, 7, 4}),
         {{"0.05 seconds a step", figure(1, 0.05f, false)},
          {"0.1", figure(1, 0.1f, false)},
          {"0.2", figure(1, 0.2f, false)},
          {"there and back", figure(1, 0.1f, true)}});

  const Color3B glows[] = {{0xf0, 0x70, 0x30}, {0x58, 0xb0, 0xf0}, {0xf6, 0xde, 0x6c}};
  GrpWriter bursts;
  for (uint32_t delayMs = 20; const Color3B color : glows) {
    // Raised before use, so the three animations get 50, 80 and 110 ms, as the captions say.
    bursts.animation(delayMs += 30);
    for (int step = 0; step < kSteps; ++step) bursts.frame(burst(step, color));
  }
  storage.write("magic/00001.grp", bursts);
  const auto effect = [&](int number) { return manager.createAnimationSprite({"magic", 1, number}, 0.15f); };
  spread(card(area, "Effects of one file, at the file's own pace", {7, 8, 5, 4}),
         {{"50 ms", effect(0)}, {"80 ms", effect(1)}, {"110 ms", effect(2)}});
}

const gallery::Page page{"Sprite groups", build};

}  // namespace
