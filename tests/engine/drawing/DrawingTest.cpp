/*
 * Draws small scenes with real OpenGL and compares single pixels of the result with expected
 * colours. A test adds nodes to the fixture's scene and then calls expect, which draws a frame,
 * keeps it in picture and checks the listed spots. Scene and spot coordinates both count from the
 * lower left. Each further expect in a test sees the scene as it has been changed by then.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "engine/backend/gl/GlGraphics.h"
#include "engine/backend/image/Decode.h"
#include "engine/engine.h"
#include "engine/test/TestApp.h"

using namespace engine;

namespace {

constexpr Size kScreen{200, 100};
constexpr Color3B kBlue{0, 0, 255}, kBlack{0, 0, 0};

class DrawingTest : public testing::Test {
 protected:
  // An empty picture means that nothing could be drawn. The fatal assertion in SetUp makes
  // GoogleTest skip the test body, so that no spot is looked up in an empty picture.
  void SetUp() override {
    app().scenes.replace(scene);
    test.frame();
    ASSERT_FALSE(test.picture().rgba.empty()) << "no OpenGL here";
  }

  // Rows are stored from the top, so y is turned over: in a picture 100 high, y = 0 reads row 99.
  // There is no range check; spots must lie inside the picture.
  Color3B at(int x, int y) {  // from the lower left
    const uint8_t* rgba =
        &picture.rgba[(static_cast<size_t>(picture.height - 1 - y) * picture.width + x) * 4];
    return {rgba[0], rgba[1], rgba[2]};
  }
  struct Spot {
    int x, y;
    Color3B color;
    const char* why;
  };
  // Draws afresh on each call, so an empty list merely refreshes the picture. Channels may differ
  // by 3 to allow for rounding. After a failure the picture is saved under one fixed name, so a
  // later failing call in the same run replaces it.
  void expect(const std::vector<Spot>& spots) {
    test.frame();
    picture = test.picture();
    for (const auto& spot : spots) {
      const Color3B seen = at(spot.x, spot.y);
      const int away = std::max({std::abs(seen.r - spot.color.r), std::abs(seen.g - spot.color.g),
                                 std::abs(seen.b - spot.color.b)});
      EXPECT_LE(away, 3) << spot.why << " at " << spot.x << ", " << spot.y << ": " << int{seen.r} << " "
                         << int{seen.g} << " " << int{seen.b};
    }
    if (HasFailure()) {
      const std::string file = testing::TempDir() + "drawing.png";
      const auto bytes = image::encodePng(picture);
      std::ofstream(file, std::ios::binary).write(reinterpret_cast<const char*>(bytes.data()), bytes.size());
      std::printf("picture: %s\n", file.c_str());
    }
  }

  // Four colors: red and green above, blue and white below.
  Texture* quarters(int side = 20) {
    Pixels pixels{side, side, 32, true, {}};
    for (int y = 0; y < side; ++y) {
      for (int x = 0; x < side; ++x) {
        const bool right = x >= side / 2, below = y >= side / 2;
        const auto part = [](bool on) { return static_cast<uint8_t>(on ? 255 : 0); };
        // Upper left has right and below both false, so only red is set; upper right sets only
        // green, lower left only blue, and lower right all three, which is white.
        pixels.rgba.insert(pixels.rgba.end(), {part(right == below), part(right), part(below), 255});
      }
    }
    return Texture::create(pixels);
  }
  // The empty anchor places the sprite by its lower left corner. Sprites added without it are
  // placed by their centre, so one of 20 x 20 at 20, 20 covers 10 to 30.
  Sprite* plain(Rect r, Color3B color) {
    Sprite* sprite = scene->add(Sprite::plain({r.width, r.height}), {r.x, r.y});
    sprite->setAnchor({});
    sprite->setColor(color);
    return sprite;
  }

  // Declared before the scene, so the app exists first and the fixture gives up its scene while
  // the app is still there.
  TestApp test{kScreen, true};
  RefPtr<Scene> scene = make<Scene>();
  Pixels picture;
};

TEST_F(DrawingTest, PicturesAreDrawnUprightAndComplete) {
  Texture* texture = quarters();
  scene->add(Sprite::create(texture), {20, 20});
  Sprite* flipped = scene->add(Sprite::create(texture), {60, 20});
  flipped->setFlip(true, false);
  scene->add(Sprite::create(texture), {100, 20})->setRotation(90);
  // The same picture, stored rotated 90° clockwise in its texture; without unrotating, white would be red.
  scene->add(Sprite::create(Frame::create(texture, {0, 0, 20, 20}, {}, {}, true)), {140, 20});
  // Only the red quarter of a picture of 20 x 20 is kept. Its centre lies 5 to the right and 5
  // below that of the full picture, so it covers 180 to 190 across and 10 to 20 up.
  scene->add(Sprite::create(Frame::create(texture, {0, 0, 10, 10}, {5, -5}, {20, 20})), {180, 20});
  Sprite* sharp = scene->add(Sprite::create(quarters(2)), {20, 70});
  // Two pixels stretched to 20 would blend over a wide band if smoothed; without smoothing red
  // meets green right at x = 20.
  sharp->frame()->texture()->setSmooth(false);
  sharp->setSize({20, 20});
  expect({{11, 29, kRed, "upper left"},
          {29, 29, kGreen, "upper right"},
          {11, 11, kBlue, "lower left"},
          {29, 11, kWhite, "lower right"},
          {9, 20, kBlack, "outside"},
          {30, 20, kBlack, "outside"},
          {51, 29, kGreen, "flipped"},
          {69, 11, kBlue, "flipped"},
          {91, 29, kBlue, "turned"},
          {109, 29, kRed, "turned"},
          {131, 29, kGreen, "kept turned"},
          {149, 29, kWhite, "kept turned"},
          {149, 11, kBlue, "kept turned"},
          {131, 11, kRed, "kept turned"},
          {181, 19, kRed, "trimmed"},
          {179, 19, kBlack, "trimmed"},
          {181, 21, kBlack, "trimmed"},
          {18, 78, kRed, "sharp to its edge"},
          {21, 78, kGreen, "sharp to its edge"}});
}

TEST_F(DrawingTest, GlobalZComesBeforeTheTree) {
  plain({0, 0, 40, 40}, kRed)->setGlobalZ(1);
  plain({20, 0, 40, 40}, kGreen);
  // Near three million, neighbouring floats are 0.25 apart, so these two values differ by the
  // smallest possible step and the order must not be computed with less precision.
  plain({0, 20, 60, 5}, kBlue)->setGlobalZ(-3'000'000.25f);
  plain({0, 22, 60, 5}, kYellow)->setGlobalZ(-3'000'000);
  expect({{30, 10, kRed, "higher"}, {50, 10, kGreen, "later"}, {50, 23, kGreen, "above all that is lower"}});
  scene->removeChildren();
  plain({0, 0, 40, 5}, kBlue)->setGlobalZ(-3'000'000.25f);
  plain({0, 2, 40, 5}, kYellow)->setGlobalZ(-3'000'000);
  // Added last but as low as the blue one, so yellow still covers it at height 5.
  plain({0, 4, 40, 5}, kRed)->setGlobalZ(-3'000'000.25f);
  expect({{10, 1, kBlue, "alone"}, {10, 3, kYellow, "higher by a quarter"}, {10, 5, kYellow, "higher"}});
}

TEST_F(DrawingTest, BlendsAsAsked) {
  const Color3B gray{100, 100, 100}, warm{120, 60, 0};
  plain({0, 0, 200, 50}, gray);
  // Strips are 10 wide and probed in their middle. Half opacity gives 120 / 2 + 100 / 2 = 110 for
  // red, while adding at half opacity gives 60 + 100 = 160.
  const auto over = [&](float x, Blend blend, uint8_t opacity) {
    Sprite* sprite = plain({x, 0, 10, 50}, warm);
    sprite->setBlend(blend);
    sprite->setOpacity(opacity);
  };
  over(0, {}, 255);
  over(20, {}, 128);
  over(40, kAdd, 255);
  over(60, kAdd, 128);
  over(80, {Factor::One, Factor::One}, 255);
  // Red weighs itself: 120 * 120 / 255 + 100 * 135 / 255 is about 109.
  over(100, {Factor::SourceColor, Factor::OneMinusSourceColor}, 255);
  // These factors ignore alpha, so the strip can vanish only if its colour is scaled by the
  // opacity before blending.
  over(120, {Factor::One, Factor::One}, 0);
  expect({{5, 5, warm, "covers"},
          {25, 5, {110, 80, 50}, "half"},
          {45, 5, {220, 160, 100}, "adds"},
          {65, 5, {160, 130, 100}, "adds half"},
          {85, 5, {220, 160, 100}, "adds"},
          {105, 5, {109, 91, 100}, "by its own colour"},
          {125, 5, gray, "faded away"}});
}

TEST_F(DrawingTest, ClipsApplyAtAnyGlobalZAndNest) {
  Clip* box = scene->add(Clip::create({40, 40}), {10, 10});
  // The sprite is centred on the parent's origin and reaches 250 each way, so what limits it on
  // screen is the clip and not its own size.
  const auto fill = [](Node* parent, Color3B color) {
    Sprite* sprite = parent->add(Sprite::plain({500, 500}), {});
    sprite->setColor(color);
    return sprite;
  };
  // Global Z takes this sprite out of the tree's drawing order, yet the clip of its parent must
  // still hold.
  fill(box, kRed)->setGlobalZ(5);
  auto* round = make<Shapes>();
  round->disc({20, 20}, 20, kWhite);
  Clip* disc = scene->add(Clip::create(round), {60, 10});
  fill(disc, kRed);
  fill(disc, kGreen);
  // Covers 80 to 100 across. The spot 97, 48 lies inside it but about 25 from the disc's centre,
  // beyond the radius of 20, so it stays black: nested clips intersect.
  Clip* inner = disc->add(Clip::create({20, 40}), {20, 0});
  fill(inner, kBlue);
  Clip* turned = scene->add(Clip::create({20, 20}), {140, 10});
  // The square turns about its lower left corner and stands on its tip. The spot 130, 14 is within
  // its bounding box but outside the square, so clipping to the box would fail here.
  turned->setRotation(-45);
  fill(turned, kYellow);
  plain({0, 60, 10, 10}, kWhite);
  expect({{11, 11, kRed, "inside"},
          {9, 11, kBlack, "outside"},
          {49, 49, kRed, "inside"},
          {50, 49, kBlack, "outside"},
          {62, 12, kBlack, "round corner"},
          {65, 30, kGreen, "the upper of two pictures"},
          {85, 30, kBlue, "inner clip"},
          {97, 48, kBlack, "both clips"},
          {140, 30, kYellow, "turned"},
          {130, 14, kBlack, "turned"},
          {5, 65, kWhite, "after all clips"}});
  EXPECT_TRUE(box->showsAt({11, 11}));
  EXPECT_FALSE(box->showsAt({9, 11}));
  EXPECT_TRUE(disc->showsAt({80, 30}));
  EXPECT_FALSE(disc->showsAt({110, 30}));
}

TEST_F(DrawingTest, GaugesShowTheirPercentage) {
  // Each gauge is 20 wide and centred on x, so 25 percent of a bar is 5 pixels: the first shows 10
  // to 15.
  const auto gauge = [&](float x, float percent) {
    Gauge* one = scene->add(Gauge::create(Sprite::create(quarters())), {x, 50});
    one->setPercent(percent);
    return one;
  };
  gauge(20, 25);
  gauge(50, 25)->setBar({0, 0}, {0, 1});
  gauge(80, 25)->setBar({1, 0}, {1, 0});
  // 30 percent is 108 degrees clockwise from the top: the whole first quarter and 18 degrees of
  // the next. The spot 119, 48 lies at about 102 degrees and is just inside.
  gauge(110, 30)->setRadial();
  // Counter-clockwise, 80 percent leaves out the last 72 degrees, which lie to the right of the
  // top.
  gauge(140, 80)->setRadial(true);
  gauge(170, 0)->setRadial();
  expect({{11, 59, kRed, "from the left"},
          {16, 59, kBlack, "from the left"},
          {41, 41, kBlue, "from below"},
          {41, 46, kBlack, "from below"},
          {89, 59, kGreen, "from the right"},
          {84, 59, kBlack, "from the right"},
          {112, 58, kGreen, "first quarter"},
          {119, 48, kWhite, "a little more"},
          {112, 42, kBlack, "no more"},
          {108, 58, kBlack, "not yet"},
          {132, 58, kRed, "the other way"},
          {148, 42, kWhite, "the other way"},
          {142, 58, kBlack, "not yet"},
          {170, 50, kBlack, "nothing at 0"}});
}

TEST_F(DrawingTest, NineSliceKeepsItsCorners) {
  Sprite* sprite = scene->add(Sprite::create(quarters(30)), {50, 50});
  // The sprite covers 5 to 95. Its borders keep their 10 pixels and the middle 10 are stretched to
  // 70, so the colours, which change in the middle of the source, still meet at 50.
  sprite->setSlices(true, {10, 10, 10, 10});
  sprite->setSize({90, 90});
  expect({{6, 94, kRed, "corner"},
          {94, 94, kGreen, "corner"},
          {20, 60, kRed, "middle"},
          {80, 40, kWhite, "middle"}});
}

TEST_F(DrawingTest, CanvasesAreUprightAndKeepTheirAlpha) {
  auto* group = make<Node>();
  group->add(Sprite::create(quarters()), {10, 10});
  Sprite* pale = group->add(Sprite::plain({20, 20}), {30, 10});
  // Half-clear white over black must show as 128. If the alpha were applied again when the canvas
  // is drawn, it would be 64.
  pale->setOpacity(128);
  RefPtr<Canvas> canvas = Canvas::create({40, 20});
  canvas->draw(*group);
  scene->add(Sprite::create(canvas->texture()), {20, 50});
  // Released before any frame is drawn: the sprite has to keep the texture usable without its
  // canvas.
  canvas = nullptr;
  RefPtr<Canvas> filled = Canvas::create({20, 20});
  filled->clear({255, 0, 0, 128});
  scene->add(Sprite::create(filled->texture()), {100, 50});
  expect({{1, 59, kRed, "upper left"},
          {19, 41, kWhite, "lower right"},
          {1, 41, kBlue, "lower left"},
          {30, 50, {128, 128, 128}, "half clear"},
          {100, 50, {128, 0, 0}, "cleared to half red"}});
}

TEST_F(DrawingTest, MaterialsDrawWithTheirValues) {
  const RefPtr<Material> material = Material::create(
      "uniform float u_green;\nuniform sampler2D u_other;\nvoid main() {\n"
      "  gl_FragColor = vec4(texture2D(u_texture, v_uv).r, u_green, texture2D(u_other, v_uv).b, 1.0);\n}");
  ASSERT_TRUE(material);
  material->set("u_green", {0.2f});
  material->set("u_other", quarters());
  // The shader has no such name, and setting it must not disturb the others.
  material->set("u_unknown", {1, 2, 3});
  Sprite* own = scene->add(Sprite::create(quarters()), {20, 20});
  // Shares the frame but not the material, so it must stay red after the material is set on the
  // other sprite.
  scene->add(Sprite::create(own->frame()), {60, 20});
  expect({{51, 29, kRed, "without it"}});
  // Set only after a frame has been drawn without it, so the change has to reach a sprite that is
  // already on screen. Green is 0.2 * 255 = 51.
  own->setMaterial(material);
  expect({{11, 29, {255, 51, 0}, "upper left"},
          {29, 11, {255, 51, 255}, "lower right"},
          {51, 29, kRed, "without"}});
  EXPECT_FALSE(Material::create("void main() { nonsense }"));
}

TEST_F(DrawingTest, MaterialsOfOneProgramKeepTheirValuesApart) {
  for (const float x : {0.f, 20.f}) {
    Material* material =
        Material::create("uniform float u_red;\nvoid main() { gl_FragColor = vec4(u_red, 0, 1, 1); }");
    // Only the first material gets a value. Both are made from the same source, so if the value
    // stayed behind in a shared program, the second square would turn magenta instead of blue.
    if (x == 0) material->set("u_red", {1.f});
    plain({x, 0, 10, 10}, kWhite)->setMaterial(material);
  }
  expect({{5, 5, {255, 0, 255}, "set"}, {25, 5, kBlue, "never set"}});
}

TEST_F(DrawingTest, SmallPicturesShareADrawCallAndFreeTheirPageSpace) {
  const auto& graphics = dynamic_cast<gl::GlGraphics&>(app().graphics);
  // Lives in the overlay through all rounds, so its pixels must survive while the pictures around
  // it are freed and replaced.
  app().scenes.overlay().add(Sprite::create(quarters()), {50, 50});
  for (int round = 0; round < 5; ++round) {  // together they would fill more than a page
    const auto shade = static_cast<uint8_t>(50 * round);
    for (int i = 0; i < 20; ++i) {
      // Heights shrink with i at a different rate each round, down to 86 for the last picture of
      // round 4, so freed places do not simply fit the next round.
      Pixels gray{124, 124 - i * round / 2, 32, false, {}};
      gray.rgba.assign(static_cast<size_t>(gray.width) * gray.height * 4, shade);
      for (size_t at = 3; at < gray.rgba.size(); at += 4) gray.rgba[at] = 255;
      scene->add(Sprite::create(Texture::create(gray)), {5 + 10.f * i, 5})->setSize({10, 10});
    }
    expect({{0, 0, {shade, shade, shade}, "first"},
            {199, 9, {shade, shade, shade}, "last"},
            {41, 59, kRed, "stays"}});
    // One call for all 21 sprites requires that they lie on the same page, which works only if the
    // space of earlier rounds is used again.
    EXPECT_EQ(graphics.figures().calls, 1) << round;
    scene->removeChildren();
    test.frame();
  }
}

TEST_F(DrawingTest, ATextOfManySizesNeedsOneDrawCall) {
  const auto& graphics = dynamic_cast<gl::GlGraphics&>(app().graphics);
  const std::string text = "Nhiệm vụ hằng ngày: tiêu diệt 20 con sói. Lạc Hà đã rời khỏi tổ đội của bạn.";
  // 17 sizes, each with and without outline, give 34 labels whose letters must all fit on one page
  // for a single draw call.
  for (int size = 12; size <= 28; ++size)
    for (const float outline : {0.f, 1.f})
      scene->add(Label::create(text, {.size = static_cast<float>(size), .outline = outline}), {100, 50});
  test.frame();
  EXPECT_EQ(graphics.figures().calls, 1);
}

TEST_F(DrawingTest, EnlargedPicturesHaveNoDarkRim) {
  plain({0, 0, 200, 100}, kWhite);
  // The clear pixel is black underneath. Mixing colour and alpha separately would give half-clear
  // gray, about 191 over white; with colours scaled by alpha first, the mix stays white.
  const Pixels half{2, 1, 32, true, {255, 255, 255, 255, 0, 0, 0, 0}};
  scene->add(Sprite::create(Texture::create(half)), {50, 50})->setSize({40, 40});
  expect({{50, 50, kWhite, "between white and clear"}});
}

TEST_F(DrawingTest, ShapesFillTheirOutline) {
  auto* shapes = scene->add(make<Shapes>(), {});
  shapes->disc({100, 50}, 90, kYellow);
  // The disc reaches the spot at 20, 20, so that spot would be yellow if clear left anything
  // behind.
  shapes->clear();
  // The ring's width is centred on its radius, covering 13 to 17 from the centre, whereas the
  // frame below lies wholly inside its rectangle: 51 is green and 52 is already black.
  shapes->ring({20, 20}, 15, 4, kRed);
  shapes->frame({50, 10, 20, 20}, 2, kGreen);
  shapes->line({80, 10}, {80, 40}, 4, kBlue);
  // The outline is concave: 120, 35 lies between its two upper tips and must stay empty.
  shapes->polygon({{100, 10}, {140, 10}, {140, 50}, {120, 20}, {100, 50}}, kWhite, 4, kRed);
  expect({{35, 20, kRed, "ring"},
          {20, 20, kBlack, "inside the ring"},
          {51, 20, kGreen, "frame"},
          {52, 20, kBlack, "inside the frame"},
          {80, 25, kBlue, "line"},
          {135, 25, kWhite, "polygon"},
          {120, 35, kBlack, "its notch"},
          {120, 10, kRed, "its border"}});
}

TEST_F(DrawingTest, AThinFrameHasFourEqualSidesAtAnyScale) {
  auto* shapes = scene->add(make<Shapes>(), {0.3f, 0.6f});
  shapes->frame({10, 10, 41, 41}, 1, kWhite);
  // The thickness is rounded to whole pixels but is at least one: 1.49 gives 1 and 1.6 gives 2.
  for (const auto& [scale, pixels] : {std::pair{0.55f, 1}, {0.7f, 1}, {1.3f, 1}, {1.49f, 1}, {1.6f, 2}}) {
    shapes->setScale(scale);
    expect({});
    // The frame's centre is at 30.5, so this row and this column each cross two opposite sides.
    // Only pure white counts, so a side smeared over two pixels would lower the sum.
    const int middle = static_cast<int>(30 * scale);
    int across = 0, up = 0;
    for (int i = 0; i < 100; ++i) across += at(i, middle) == kWhite, up += at(middle, i) == kWhite;
    EXPECT_EQ(across, 2 * pixels) << scale;
    EXPECT_EQ(up, 2 * pixels) << scale;
  }
}

TEST_F(DrawingTest, TilesMeetWithoutASeam) {
  Pixels tile{32, 32, 32, false, std::vector<uint8_t>(32 * 32 * 4, 255)};
  auto* ground = make<Node>();
  for (int y = 0; y < 7; ++y)
    for (int x = 0; x < 10; ++x)
      ground->add(Sprite::create(Texture::create(tile)), {x * 32.f, y * 32.f})->setAnchor({});
  scene->addChild(ground);
  for (const float scale : {1.f, 0.73f, 1.377f}) {
    ground->setScale(scale);
    // The fractions put tile edges between pixels, where a gap or a softened edge would let the
    // black background through.
    ground->setPosition({-3.3f * scale, -7.7f * scale});
    test.frame();
    picture = test.picture();
    int dark = 0;
    // Counts every channel of the screen, which the tiles cover completely at all three scales.
    for (const uint8_t part : picture.rgba) dark += part < 252;
    EXPECT_EQ(dark, 0) << scale;
  }
}

}  // namespace
