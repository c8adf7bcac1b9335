/*
 * Follows pictures from the bytes of a file to the sprite on the screen: decoding, sheets that
 * name pieces of a picture, the store of textures, and sprites with their animations. The decoding
 * tests mostly compare bytes, which the helpers below make, damage or read from the fuzzer's
 * samples. Tests that need textures start a TestApp and reach its files, pictures and scenes
 * through app(). To drop textures they call dropUnused() and then run a frame.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "engine/backend/image/Decode.h"
#include "engine/engine.h"
#include "engine/picture/Atlas.h"
#include "engine/picture/CoveringPicture.h"
#include "engine/test/TestApp.h"

using namespace engine;

namespace {

// Makes neighbors differ in color and in alpha, so that swapped or lost pixels are noticed. The
// values wrap around at 256: pixel 40 has the shade 280 - 256 = 24.
Pixels chequered(int width, int height) {
  Pixels pixels{width, height, 32, true, {}};
  for (int i = 0; i < width * height; ++i) {
    const auto shade = static_cast<uint8_t>(i * 7);
    pixels.rgba.insert(pixels.rgba.end(),
                       {shade, static_cast<uint8_t>(255 - shade), 30, static_cast<uint8_t>(i)});
  }
  return pixels;
}

// Builds a TGA file from its 18-byte header and the data. `kind` is 2 for plain and 10 for packed
// pixels. In `order`, 0x20 stands for rows from the top and 0x10 for columns from the right. The
// origin is set to 333, 344, which must not move the picture.
std::vector<uint8_t> tga(int kind, int width, int height, int bits, int order, std::vector<uint8_t> data) {
  std::vector<uint8_t> file{0, 0, static_cast<uint8_t>(kind), 0, 0, 0, 0, 0, 77, 1, 88, 1};
  // Low byte first, as everywhere in TGA.
  for (const int value : {width, height})
    file.insert(file.end(), {static_cast<uint8_t>(value), static_cast<uint8_t>(value >> 8)});
  file.insert(file.end(), {static_cast<uint8_t>(bits), static_cast<uint8_t>(order)});
  file.insert(file.end(), data.begin(), data.end());
  return file;
}

// The path is relative, so the tests must run in the right folder. A file that can't be opened
// gives no bytes.
std::vector<uint8_t> saved(const std::string& name) {
  std::ifstream file("engine/fuzz/picture/" + name, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

std::vector<uint8_t> cut(std::vector<uint8_t> file) {
  file.resize(file.size() * 3 / 4);
  return file;
}

// Overwrites the last quarter but for its final 20 bytes, so the file keeps its length and its
// end.
std::vector<uint8_t> scrambled(std::vector<uint8_t> file) {
  for (size_t i = file.size() * 3 / 4; i + 20 < file.size(); ++i) file[i] = i % 2 ? 0xff : 0xd3;
  return file;
}

// Counts the log lines that `work` writes.
long logLines(const std::function<void()>& work) {
  testing::internal::CaptureStderr();
  work();
  const std::string log = testing::internal::GetCapturedStderr();
  return std::count(log.begin(), log.end(), '\n');
}

TEST(Picture, JpegIsReadInOneScanOrInMany) {
  for (const char* name : {"plain.jpg", "progressive.jpg"}) {
    const Pixels read = decodePicture(saved(name)).value_or(Pixels{});
    ASSERT_EQ(read.rgba.size(), 64u * 48 * 4) << name;
    EXPECT_FALSE(read.alpha);
    // JPEG is lossy, hence the tolerance. It has no alpha, which is filled in as 255.
    const int corner[] = {200, 40, 20, 255};
    for (int i = 0; i < 4; ++i) EXPECT_NEAR(read.rgba[i], corner[i], 4) << name;
  }
}

TEST(Picture, ADamagedJpegIsShownAsFarAsItGoes) {
  const auto plain = saved("plain.jpg");
  const Pixels whole = decodePicture(plain).value_or(Pixels{});
  // The first one lacks just the two bytes of the end marker.
  for (const auto& file : {std::vector(plain.begin(), plain.end() - 2), cut(plain), scrambled(plain)}) {
    const Pixels read = decodePicture(file).value_or(Pixels{});
    ASSERT_EQ(read.rgba.size(), whole.rgba.size());
    // Compares the first 8 of the 48 rows, which come before the damage in all three files.
    EXPECT_TRUE(std::equal(read.rgba.begin(), read.rgba.begin() + 64 * 4 * 8, whole.rgba.begin()));
  }
}

TEST(Picture, JpegIsOnlyAsLargeAsCoversItsPlace) {
  // A JPEG can be decoded at eighths of its size, and the smallest that covers the place is taken.
  // For a width of 33, 4/8 of 64 gives only 32, so 5/8 is used: 40 × 30. For 10 × 24 the height
  // decides: 4/8 of 48 is 24. A place larger than the picture doesn't enlarge it, and a PNG keeps
  // its size.
  const struct {
    const char* name;
    Size place;
    int width, height;
  } cases[] = {
      {"plain.jpg", {1000, 10}, 64, 48}, {"plain.jpg", {64, 48}, 64, 48},   {"plain.jpg", {33, 1}, 40, 30},
      {"plain.jpg", {10, 24}, 32, 24},   {"progressive.jpg", {1, 1}, 8, 6}, {"interlaced.png", {1, 1}, 17, 9},
  };
  for (const auto& c : cases) {
    const Pixels read = decodeCovering(saved(c.name), c.place).value_or(Pixels{});
    EXPECT_EQ(read.width, c.width) << c.name << " for " << c.place.width;
    EXPECT_EQ(read.height, c.height) << c.name << " for " << c.place.width;
    EXPECT_EQ(read.rgba.size(), static_cast<size_t>(c.width) * c.height * 4);
  }
}

TEST(Picture, InterlacedPngKeepsEveryPixel) {
  // The saved file holds the same picture that chequered(17, 9) makes.
  EXPECT_EQ(decodePicture(saved("interlaced.png")).value_or(Pixels{}).rgba, chequered(17, 9).rgba);
}

TEST(Picture, PngKeepsEveryPixel) {
  const Pixels made = chequered(17, 9);
  // PNG loses nothing, so the bytes must match exactly, including colors under a low alpha.
  const auto read = decodePicture(image::encodePng(made));
  ASSERT_TRUE(read);
  EXPECT_EQ(read->width, 17);
  EXPECT_EQ(read->bitsPerPixel, 32);
  EXPECT_TRUE(read->alpha);
  EXPECT_EQ(read->rgba, made.rgba);
}

TEST(Picture, TgaRespectsItsRowOrderAndIgnoresItsOrigin) {
  const std::vector<uint8_t> red{255, 0, 0, 255}, blue{0, 0, 255, 255};
  std::vector<uint8_t> redFirst = red, blueFirst = blue;
  redFirst.insert(redFirst.end(), blue.begin(), blue.end());
  blueFirst.insert(blueFirst.end(), red.begin(), red.end());
  // TGA stores blue first, so {0, 0, 255} is red and comes first in the data of each case. With
  // order 0 the first row is the lowest, which puts blue on top. In the packed file, 0 announces
  // one single pixel and 0x80 a run of one.
  struct Case {
    const char* what;
    std::vector<uint8_t> file, rgba;
  } const cases[] = {
      {"rows from the bottom", tga(2, 1, 2, 24, 0, {0, 0, 255, 255, 0, 0}), blueFirst},
      {"rows from the top", tga(2, 1, 2, 24, 0x20, {0, 0, 255, 255, 0, 0}), redFirst},
      {"columns from the right", tga(2, 2, 1, 24, 0x30, {0, 0, 255, 255, 0, 0}), blueFirst},
      {"a packed run and single pixels", tga(10, 2, 1, 32, 0x28, {0, 0, 0, 255, 255, 0x80, 255, 0, 0, 255}),
       redFirst},
  };
  for (const auto& c : cases) {
    const auto read = decodePicture(c.file);
    ASSERT_TRUE(read) << c.what;
    EXPECT_EQ(read->rgba, c.rgba) << c.what;
  }
}

TEST(Picture, BrokenOrOversizedFilesCountAsMissingAndAreLoggedOnce) {
  const auto png = image::encodePng(chequered(40, 40));
  const std::pair<std::string, std::vector<uint8_t>> cases[] = {
      {"nothing", {}},
      {"PNG, cut", cut(png)},
      {"PNG, scrambled", scrambled(png)},
      {"PNG, huge", saved("huge.png")},
      {"PNG, larger than its data", saved("claims-8000.png")},
      {"JPEG, a head alone", {0xff, 0xd8, 0xff, 0xe0, 0}},
      {"JPEG in many scans, cut", cut(saved("progressive.jpg"))},
      {"JPEG, larger than its data", saved("claims-8000.jpg")},
      {"TGA, cut", cut(saved("small.tga"))},
      {"TGA, huge", tga(2, 60000, 60000, 32, 0, {1, 2, 3})},
      {"TGA, larger than its data", tga(2, 8000, 8000, 32, 0, {1, 2, 3})}};
  TestApp test({64, 64}, true);  // which decodes every picture
  for (const auto& c : cases) {
    ASSERT_TRUE(app().files.write(test.packagedFolder() + c.first, c.second));
    // Asks for the same picture twice. The failure has to be remembered, or the second attempt
    // would log it again.
    const auto twice = [&] {
      for (int i = 0; i < 2; ++i) EXPECT_EQ(Sprite::create(c.first)->size(), Size{}) << c.first;
    };
    EXPECT_EQ(logLines(twice), 1) << c.first;
  }
}

// Wraps the frames into a whole sheet description whose picture is sheet.png.
std::string list(const std::string& frames, int format) {
  return "<?xml version=\"1.0\"?><plist version=\"1.0\"><dict><key>frames</key><dict>" + frames +
         "</dict><key>metadata</key><dict><key>format</key><integer>" + std::to_string(format) +
         "</integer><key>textureFileName</key><string>sheet.png</string></dict></dict></plist>";
}

TEST(Picture, AllSheetFormatsGiveTheSameFrames) {
  // The oldest way of writing a frame, with a key for each number. The negative original width
  // must be read as 30.
  const std::string first =
      "<key>a "
      "b.png</key><dict><key>x</key><integer>2</integer><key>y</key><integer>4</integer><key>width</key>"
      "<integer>10</integer><key>height</key><real>20</real><key>offsetX</key><real>1</real><key>offsetY</"
      "key>"
      "<real>-3</real><key>originalWidth</key><integer>-30</integer><key>originalHeight</key><integer>40</"
      "integer>"
      "</dict>";
  const std::string second =
      "<key>a b.png</key><dict><key>frame</key><string>{{2,4},{10,20}}</string><key>offset</key><string>{1, "
      "-3}"
      "</string><key>rotated</key><true/><key>sourceSize</key><string>{30,40}</string></dict>";
  // The same frame under other key names, with an alias that must become a second piece.
  const std::string third =
      "<key>a b.png</key><dict><key>aliases</key><array><string>other</string></array><key>textureRect</key>"
      "<string>{{2,4},{10,20}}</string><key>spriteOffset</key><string>{1,-3}</string><key>textureRotated</"
      "key>"
      "<true/><key>spriteSourceSize</key><string>{30,40}</string></dict>";
  struct Case {
    const std::string& frames;
    int format;
    bool turned;
    size_t names;
  } const cases[] = {{first, 0, false, 1}, {first, 1, false, 1}, {second, 2, true, 1}, {third, 3, true, 2}};
  for (const auto& c : cases) {
    const auto atlas = readAtlas(bytesOf(list(c.frames, c.format)));
    ASSERT_TRUE(atlas) << c.format;
    EXPECT_EQ(atlas->picture, "sheet.png");
    ASSERT_EQ(atlas->pieces.size(), c.names) << c.format;
    const auto& piece = atlas->pieces[0];
    EXPECT_EQ(piece.name, "a b.png");
    EXPECT_EQ(piece.pixels, (Rect{2, 4, 10, 20})) << c.format;
    EXPECT_EQ(piece.offset, (Vec2{1, -3})) << c.format;
    EXPECT_EQ(piece.whole, (Size{30, 40})) << c.format;
    EXPECT_EQ(piece.turned, c.turned) << c.format;
    // The alias comes after the frame's own name.
    EXPECT_EQ(atlas->pieces.back().name, c.names == 2 ? "other" : "a b.png");
  }
  EXPECT_FALSE(readAtlas(bytesOf("<plist><dict><key>frames</key></dict></plist>")));
  EXPECT_FALSE(readAtlas(bytesOf("no list at all")));
}

TEST(Picture, AFrameNameLoadsItsSheetAndReloadsItAfterADrop) {
  TestApp test;
  // The folder in a frame's name leads to its sheet: "UI/x/a b.png" is looked up in UI/x.plist,
  // whose picture lies beside it as UI/sheet.png.
  const std::string frames =
      "<key>UI/x/a b.png</key><dict><key>frame</key><string>{{2,4},{10,20}}</string></dict>";
  const std::string folder = test.packagedFolder() + "UI/";
  app().files.makeFolder(folder);
  app().files.write(folder + "x.plist", bytesOf(list(frames, 2)));
  // Ends within the first frame, so it can't be read.
  app().files.write(folder + "cut.plist", bytesOf(list(frames, 2).substr(0, 150)));
  app().files.write(folder + "sheet.png", image::encodePng(chequered(32, 32)));
  Pictures& pictures = app().pictures;
  EXPECT_EQ(Sprite::create("UI/x/a b.png")->size(), (Size{10, 20}));
  // Nothing holds the sprite, so after a frame its texture is unused and can be dropped. The same
  // name must then load everything again.
  test.frame();
  pictures.dropUnused();
  test.frame();
  EXPECT_FALSE(pictures.texture("UI/sheet.png"));
  EXPECT_EQ(Sprite::create("UI/x/a b.png")->size(), (Size{10, 20}));

  // A name without a sheet is no error and logs nothing. A sheet that is asked for directly and
  // fails is logged, but once for two attempts: `||` makes the second because the first returns
  // false.
  EXPECT_EQ(logLines([&] { EXPECT_FALSE(pictures.frame("UI/loose/b.png")); }), 0);
  for (const char* name : {"UI/none.plist", "UI/cut.plist"})
    EXPECT_EQ(logLines([&] { EXPECT_FALSE(pictures.loadAtlas(name) || pictures.loadAtlas(name)); }), 1)
        << name;
}

TEST(Picture, DropsOnlyUnusedTextures) {
  TestApp test;
  app().pictures.dropUnused();
  test.frame();
  // Measured after a first drop, so that textures of the app itself don't count.
  const size_t before = app().pictures.bytes();
  const RefPtr<Texture> kept = app().pictures.add("kept", chequered(8, 8));
  app().pictures.add("shown", chequered(8, 8));
  app().pictures.add("left", chequered(8, 8));
  // Of the three textures, one is held by a pointer, one by this sprite and one by nothing but the
  // store.
  const RefPtr<Sprite> sprite = Sprite::create("shown");
  app().pictures.dropUnused();
  test.frame();
  EXPECT_EQ(app().pictures.texture("kept"), kept.get());
  EXPECT_TRUE(app().pictures.texture("shown"));
  EXPECT_FALSE(app().pictures.texture("left"));
  // Two textures of 8 × 8 pixels with 4 bytes each are left: 512 bytes.
  EXPECT_EQ(app().pictures.bytes() - before, 2u * 8 * 8 * 4);
}

TEST(Sprite, TakesTheSizeOfItsFrameUntilOneIsSet) {
  TestApp test;
  Texture* texture = app().pictures.add("t", chequered(16, 8));
  const RefPtr<Sprite> sprite = Sprite::create("t");
  EXPECT_EQ(sprite->size(), (Size{16, 8}));
  // The frame shows 4 × 4 pixels of a whole that measures 10 × 12, and the sprite takes the size
  // of the whole.
  sprite->setFrame(Frame::create(texture, {0, 0, 4, 4}, {}, {10, 12}));
  EXPECT_EQ(sprite->size(), (Size{10, 12}));
  sprite->setSize({50, 60});
  EXPECT_TRUE(sprite->setPicture("t"));
  EXPECT_EQ(sprite->size(), (Size{50, 60}));
  EXPECT_FALSE(sprite->setPicture("missing"));
  // A picture that can't be found leaves the old one in place.
  EXPECT_EQ(sprite->frame()->texture(), texture);
  // An empty size undoes setSize(), so the sprite follows its frame again.
  sprite->setSize({});
  EXPECT_EQ(sprite->size(), (Size{16, 8}));
  EXPECT_EQ(Sprite::create("missing")->size(), Size{});
  EXPECT_EQ(Sprite::plain({3, 4})->size(), (Size{3, 4}));
}

TEST(Sprite, PlaysItsAnimation) {
  TestApp test;
  Texture* texture = app().pictures.add("t", chequered(8, 8));
  std::vector<RefPtr<Frame>> frames(4);
  // The frames differ only in width. The test tells them apart by their addresses.
  for (int i = 0; i < 4; ++i) frames[i] = Frame::create(texture, {0, 0, 1.f + i, 1});
  const RefPtr<Animation> animation = Animation::create(frames, 0.1f);
  auto* scene = make<Scene>();
  app().scenes.replace(scene);
  test.frame();
  // Each digit is the index of the frame shown, "-" a frame from outside the animation. There and
  // back, the last frame isn't repeated at the turn: 0 1 2 3 2 1 0. Starting at 0.2 s with 0.1 s a
  // frame begins at frame 2. Played once, it stays on its final frame, unless `restore` brings
  // back the picture from before.
  struct Case {
    Play how;
    std::string shown;  // the frame at each tenth of a second
  } cases[] = {{{}, "012301230"},
               {{.thereAndBack = true}, "012321012"},
               {{.from = 0.2f}, "230123012"},
               {{.forever = false}, "012333333"},
               {{.forever = false, .thereAndBack = true}, "012321000"},
               {{.forever = false, .restore = true}, "0123-----"}};
  for (auto& c : cases) {
    auto* sprite = Sprite::create(texture);
    scene->addChild(sprite);
    int done = 0;
    c.how.done = [&] { ++done; };
    sprite->play(animation, c.how);
    std::string shown;
    // Half a step ahead, so that each look falls into the middle of a frame and not on the moment
    // of change.
    test.frame(0.05f);
    for (size_t i = 0; i < c.shown.size(); ++i) {
      const auto* at = std::find(frames.data(), frames.data() + 4, sprite->frame());
      shown += at == frames.data() + 4 ? '-' : static_cast<char>('0' + (at - frames.data()));
      test.frame(0.1f);
    }
    EXPECT_EQ(shown, c.shown);
    // An endless animation never reports that it is done; the others do so exactly once.
    EXPECT_EQ(done, c.how.forever ? 0 : 1);
    sprite->removeFromParent();
  }
}

}  // namespace
