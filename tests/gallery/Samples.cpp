/*
 * Computes the gallery's pictures pixel by pixel and adds them to the app's pictures, so that no
 * image files are needed. Most are made by draw() from two kinds of function: one tells how deep a
 * point lies inside a shape, the other which color a band has there. Grass tiles are filled in
 * directly instead. The digits also need a font description, which is served from memory through a
 * pack reader. drawSamples() runs it all and must come before anything asks for these names.
 */
#include "Samples.h"

#include "Gallery.h"

namespace gallery {
namespace {

constexpr Color4B kInk{0x0f, 0x0b, 0x08}, kGoldLight{0xf6, 0xde, 0x9c}, kGold{0xc9, 0x99, 0x3f},
    kGoldDark{0x86, 0x60, 0x2a}, kOff{0x5c, 0x55, 0x4a}, kClear{0, 0, 0, 0};

// Blends all four channels, alpha included. The share is clamped, so callers may pass values
// beyond 0..1: from 100 to 200, a share of 0.25 gives 125 and a share of 3 gives 200.
Color4B mix(Color4B from, Color4B to, float share) {
  share = std::clamp(share, 0.f, 1.f);
  const auto part = [&](uint8_t a, uint8_t b) {
    return static_cast<uint8_t>(std::lround(a + (b - a) * share));
  };
  return {part(from.r, to.r), part(from.g, to.g), part(from.b, to.b), part(from.a, to.a)};
}

using Paint = std::function<Color4B(Vec2)>;  // takes a position from the upper left, 0..1 on each axis

Paint plain(Color4B color) {
  return [=](Vec2) { return color; };
}
Paint down(Color4B top, Color4B bottom) {
  return [=](Vec2 at) { return mix(top, bottom, at.y); };
}
Paint gilt() {  // light falls from the upper left
  return [](Vec2 at) {
    // Runs from 0 at the upper left to 1 at the lower right; the upper right is at 0.35 / 1.35,
    // about 0.26. Dividing by the sum of the weights keeps it in range.
    const float way = (at.x * 0.35f + at.y) / 1.35f;
    return way < 0.5f ? mix(kGoldLight, kGold, way * 2) : mix(kGold, kGoldDark, way * 2 - 1);
  };
}

struct Band {
  float inset;  // where the band starts, measured from the shape's edge
  Paint paint;
};

// Draws nested bands in a shape; `depth` returns how far inside the shape a point is.
void draw(const std::string& name, Size size, const std::function<float(Vec2)>& depth,
          const std::vector<Band>& bands) {
  const int width = static_cast<int>(size.width), height = static_cast<int>(size.height);
  Pixels pixels{width, height, 32, true, {}};
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      // The middle of the pixel, so that shapes come out symmetric.
      const Vec2 at{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
      const Vec2 share{at.x / size.width, at.y / size.height};
      // Normalized to a distance, even where `depth` doesn't grow at a rate of 1.
      const float inside = depth(at);
      const float slope = Vec2{depth(at + Vec2{0.5f, 0}) - depth(at - Vec2{0.5f, 0}),
                               depth(at + Vec2{0, 0.5f}) - depth(at - Vec2{0, 0.5f})}
                              .length();
      // Share of the pixel that lies past the inset, for soft edges: 0.5 right on the line, and
      // 0.75 for a depth of 4.25 at an inset of 4 and a slope of 1. The floor of 0.7 prevents a
      // division by zero where the depth is flat, as in the middle of a disc.
      const auto past = [&](float inset) { return (inside - inset) / std::max(slope, 0.7f) + 0.5f; };
      Color4B color = bands[0].paint(share);
      color.a = static_cast<uint8_t>(color.a * std::clamp(past(bands[0].inset), 0.f, 1.f));
      for (size_t i = 1; i < bands.size(); ++i) {
        Color4B next = bands[i].paint(share);
        // A later band may raise the alpha but not lower it; otherwise a clear band would cut a
        // hole into those below.
        next.a = std::max(color.a, next.a);
        color = mix(color, next, past(bands[i].inset));
      }
      pixels.rgba.insert(pixels.rgba.end(), {color.r, color.g, color.b, color.a});
    }
  }
  app().pictures.add("gallery/" + name, pixels);
}

// A board: a rectangle whose corners are cut inwards by a quarter circle.
std::function<float(Vec2)> board(Size size, float radius) {
  return [=](Vec2 at) {
    // Folds the point into one corner, so one test serves all four. With a radius of 8, the point
    // (5, 5) is 7.07 from the corner, which gives a depth of -0.93: outside, though 5 from both
    // edges. A radius of 0 leaves a plain rectangle.
    const float x = std::min(at.x, size.width - at.x), y = std::min(at.y, size.height - at.y);
    return std::min({x, y, Vec2{x, y}.length() - radius});
  };
}
std::function<float(Vec2)> disc(Size size) {
  // Uses the width alone for the radius, so the size should be square.
  return [=](Vec2 at) { return size.width / 2 - (at - Vec2{size.width, size.height} / 2).length(); };
}

void drawButton(const std::string& name, Color4B top, Color4B bottom) {
  const Size size{96, 36};
  const auto shape = board(size, 5);
  draw(name, size, shape, {{0, plain(kInk)}, {1, gilt()}, {3, plain(kInk)}, {4, down(top, bottom)}});
  // When pressed, the gilding runs from dark to light and the face is darkened at the top, so the
  // button looks sunken.
  draw(name + "-pressed", size, shape,
       {{0, plain(kInk)},
        {1, down(kGoldDark, kGold)},
        {3, plain(kInk)},
        {4, down(mix(top, kInk, 0.35f), bottom)}});
}

void drawTiles() {
  constexpr int kSide = 64;
  constexpr Color4B kGrass{0x93, 0xa9, 0x5e}, kLight{0x99, 0xaf, 0x64}, kDark{0x8c, 0xa2, 0x57},
      kBlade{0x71, 0x8a, 0x45};
  for (uint32_t tile = 0; tile < 4; ++tile) {
    Pixels pixels{kSide, kSide, 32, false, {}};
    // A fixed seed for each tile (5, 82, 159, 236), so they look the same on every run.
    uint32_t seed = tile * 77 + 5;
    for (int i = 0; i < kSide * kSide; ++i)
      pixels.rgba.insert(pixels.rgba.end(), {kGrass.r, kGrass.g, kGrass.b, 255});
    const auto random = [&](int below) {
      // The unsigned product wraps around on overflow. Shifting by 8 drops the low bits, which
      // vary least in such a generator, and leaves 24 bits, so the int can't be negative.
      return static_cast<int>((seed = seed * 1664525 + 1013904223) >> 8) % below;
    };
    for (int mark = 0; mark < 60; ++mark) {  // inside the edges, so that all tiles meet
      const Color4B color = mark % 5 == 0 ? kBlade : mark % 2 ? kLight : kDark;
      // A mark is 12 by 2 pixels, or 2 by 5 for a blade. x is at most 48 and y at most 58, so
      // marks end by column 59 and row 62 and leave the outermost pixels plain.
      const int x = 3 + random(kSide - 18), y = 3 + random(kSide - 8), length = mark % 5 == 0 ? 2 : 12;
      for (int row = 0; row < (length == 2 ? 5 : 2); ++row)
        for (int column = 0; column < length; ++column) {
          uint8_t* pixel = &pixels.rgba[((y + row) * kSide + x + column) * 4];
          pixel[0] = color.r, pixel[1] = color.g, pixel[2] = color.b;
        }
    }
    app().pictures.add("gallery/tile-" + std::to_string(tile), pixels);
  }
}

// A bitmap font of seven-segment digits, like the damage numbers in a fight.
void drawDigits() {
  static constexpr Size kDigit{28, 40};
  // The bars have no thickness of their own: they are lines, and depth() rounds them out to a
  // radius of 5.
  static constexpr Rect kBars[] = {{7, 7, 14, 0},  {21, 7, 0, 13}, {21, 20, 0, 13}, {7, 33, 14, 0},
                                   {7, 20, 0, 13}, {7, 7, 0, 13},  {7, 20, 14, 0}};
  static constexpr std::string_view kLetters = "0123456789-";
  // Bit i lights kBars[i]. The last entry has only bit 6 set, which is the bar across the middle,
  // for the minus sign.
  static constexpr int kLit[] = {0x3f, 0x06, 0x5b, 0x4f, 0x66, 0x6d, 0x7d, 0x07, 0x7f, 0x6f, 0x40};
  const auto depth = [](Vec2 at) {
    // draw() also samples half a pixel to the right, which is x = 308 at the last column and would
    // give letter 11; the limit keeps it at 10.
    const size_t letter =
        std::min(static_cast<size_t>(std::max(at.x, 0.f) / kDigit.width), kLetters.size() - 1);
    // The bars of the 1 are at x = 21. Adding 7 to the point shows them at 14, in the middle of
    // the cell.
    at.x -= static_cast<float>(letter) * kDigit.width + (kLetters[letter] == '1' ? -7.f : 0.f);
    float nearest = 99;
    for (size_t i = 0; i < std::size(kBars); ++i) {
      const Rect& bar = kBars[i];
      const Vec2 on{std::clamp(at.x, bar.x, bar.x + bar.width), std::clamp(at.y, bar.y, bar.y + bar.height)};
      if (kLit[letter] >> i & 1) nearest = std::min(nearest, at.distance(on));
    }
    return 5 - nearest;
  };
  draw("digits.png", {kDigit.width * kLetters.size(), kDigit.height}, depth,
       {{0, plain(kInk)}, {2, down({255, 255, 255}, kGold)}});
  std::string font = "info size=36\ncommon lineHeight=40 base=36\npage id=0 file=\"digits.png\"\n";
  // The ids are character codes, so '0' is 48. Letters advance by 25 though they are 28 wide, so
  // neighbors overlap by 3.
  for (size_t i = 0; i < kLetters.size(); ++i)
    font += textf("char id=%d x=%zu y=0 width=28 height=40 xadvance=25\n", kLetters[i], i * 28);
  // The reader holds its own copy of the text, since it is called after this function has
  // returned. For other names it reports nothing found.
  app().files.setPackReader([font](const std::string& name) -> std::optional<std::vector<uint8_t>> {
    if (name != "gallery/digits.fnt") return std::nullopt;
    return std::vector<uint8_t>(font.begin(), font.end());
  });
}

}  // namespace

void drawSamples() {
  const Paint lacquer = down({0x33, 0x28, 0x20}, {0x21, 0x1a, 0x14});
  draw("panel", {96, 96}, board({96, 96}, 8),
       {{0, plain(kInk)},
        {1, gilt()},
        {4, plain(kInk)},
        {5, lacquer},
        {9, plain({0x6a, 0x50, 0x28})},
        {10, lacquer}});
  drawButton("button", {0xc3, 0x4a, 0x33}, {0x8e, 0x2b, 0x1d});
  drawButton("jade", {0x4f, 0x97, 0x79}, {0x2a, 0x5f, 0x4a});
  draw("button-disabled", {96, 36}, board({96, 36}, 5),
       {{0, plain(kInk)}, {1, plain(kOff)}, {3, plain(kInk)}, {4, plain({0x35, 0x30, 0x2a})}});
  const auto flat = [](Size size) { return board(size, 0); };
  draw("field", {60, 36}, flat({60, 36}),
       {{0, plain(kGoldDark)}, {1, down({0x12, 0x0e, 0x0a}, {0x24, 0x1c, 0x15})}});
  draw("box", {22, 22}, flat({22, 22}), {{0, plain(kInk)}, {1, gilt()}, {3, plain({0x12, 0x0e, 0x0a})}});
  draw("mark", {22, 22}, disc({22, 22}), {{5, plain(kGoldLight)}, {6, plain({0x7c, 0xbb, 0x9c})}});
  draw("bar", {60, 16}, flat({60, 16}), {{0, plain(kInk)}, {1, gilt()}, {3, down(kInk, {0x2e, 0x25, 0x1c})}});
  // Clear up to 3, where the trough of "bar" begins, so that the fill leaves the frame of the bar
  // visible.
  draw("bar-fill", {60, 16}, flat({60, 16}),
       {{0, plain(kClear)},
        {3, [](Vec2 at) { return at.y < 0.5f ? Color4B{0xd8, 0x43, 0x2f} : Color4B{0xa8, 0x2a, 0x1e}; }}});
  draw("knob", {24, 24}, disc({24, 24}), {{1, plain(kInk)}, {2, gilt()}, {6, plain({0xb6, 0x41, 0x2c})}});
  draw("cell", {46, 46}, flat({46, 46}),
       {{0, plain(kInk)}, {1, plain({0x5e, 0x4a, 0x34})}, {2, plain(kInk)}, {3, lacquer}});
  draw("coin", {64, 64}, disc({64, 64}),
       {{1, plain(kInk)}, {3, gilt()}, {10, plain(kGoldDark)}, {12, down(kGoldLight, kGold)}});
  draw("mask", {96, 96}, disc({96, 96}), {{1, plain({255, 255, 255})}});
  const auto pennant = [](Vec2 at) {  // asymmetric, so that flips and rotations show
    // The cloth is a triangle: its upper and lower edges close in by 0.3 for each unit to the
    // right and meet near x = 77. Taking the larger depth joins it with the pole.
    const float cloth = std::min({at.x - 14, at.y - 6 - (at.x - 14) * 0.3f, 44 - at.y - (at.x - 14) * 0.3f});
    return std::max(cloth, std::min({at.x - 10, 18 - at.x, at.y - 2, 78 - at.y}));
  };
  draw("flag", {80, 80}, pennant,
       {{0, plain(kInk)}, {1, gilt()}, {4.5f, down({0xe0, 0x5a, 0x40}, {0x70, 0x1c, 0x12})}});
  const auto petals = [](Vec2 at) {
    const Vec2 from = at - Vec2{40, 40};
    // The edge swings between 14 and 34 from the center, five times around. This isn't a true
    // distance, so it relies on draw() dividing by the slope.
    return 24 + 10 * std::cos(std::atan2(from.y, from.x) * 5) - from.length();
  };
  draw(
      "flower", {80, 80}, petals,
      {{0, plain(kInk)}, {2, down({0xf4, 0xb8, 0xb0}, {0xd9, 0x6d, 0x6a})}, {17, plain({0xff, 0xe2, 0x8c})}});
  drawTiles();
  drawDigits();
}

}  // namespace gallery
