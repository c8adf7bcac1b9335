/*
 * Checks reading and decoding of sprite files: a header, a palette of three bytes per colour, a
 * table of frames, and frames packed as runs. A run is a pixel count and an alpha value, followed
 * by one palette index per pixel unless the alpha is 0. The tests build files with the sandbox's
 * writer, damage some of them, and compare the decoded RGBA bytes. Faulty frames must stay within
 * their size, and faulty files must give no header.
 */
#include "core/packs/SprFile.h"

#include <gtest/gtest.h>

#include <cstring>
#include <filesystem>

#include "core/StorageFolder.h"
#include "engine/picture/Picture.h"
#include "sandbox/data/OldPackWriter.h"

namespace {

using namespace std::string_literals;

// Opens a sprite from the storage folder and decodes single frames of it. Check the header before
// calling frame(), which dereferences it.
struct Sprite {
  SprFrameEntry* table = nullptr;  // filled while the header is read
  // Has to stay below "table": members are initialized in this order, so the null above would
  // otherwise overwrite the pointer that SprGetHeader stores.
  SprHeaderPtr header;

  explicit Sprite(const char* name) : header(SprGetHeader(name, table)) {}
  std::optional<engine::Pixels> frame(int index, bool limitAlpha = false) const {
    // Frame data starts right behind the table, and the entries' offsets count from there.
    const auto* frames = reinterpret_cast<const uint8_t*>(table + header->frames);
    return decodeSprFrame(*header, reinterpret_cast<const SprFrame*>(frames + table[index].offset),
                          table[index].length, limitAlpha);
  }
};

std::vector<uint8_t> bytes(const std::string& text) { return {text.begin(), text.end()}; }

TEST(SprFile, FramesRoundTrip) {
  const StorageFolder folder;
  std::string palette, colors, alphas, expected;
  for (int i = 0; i < 256; ++i)
    palette += {static_cast<char>(i), static_cast<char>(255 - i), static_cast<char>(i / 2)};
  for (int i = 0; i < 40 * 30; ++i) {
    // 37 is odd, so 256 pixels in a row use all 256 colours and a misplaced pixel shows.
    const auto color = static_cast<uint8_t>(i * 37);
    // 600 opaque pixels come first, then blocks of 100 with alpha 140, 210, 0, 70, 140 and 210.
    // This gives runs longer than a count byte can hold as well as transparent ones.
    const auto alpha = static_cast<uint8_t>(i < 600 ? 255 : i / 100 % 4 * 70);
    colors += static_cast<char>(color);
    alphas += static_cast<char>(alpha);
    // Runs of alpha 0 store no colours, so such pixels come back as four zeros.
    expected += alpha ? palette.substr(color * 3, 3) + static_cast<char>(alpha) : std::string(4, '\0');
  }
  SprHeader header = sprHeader(50, 60);
  header.interval = 70;
  folder.write(
      "a.spr",
      sprFile(header, palette, {{1, 1, 3, 4, "\0\0\x01\x80\x02"s}, {40, 30, 0, 0, sprRuns(colors, alphas)}}));
  const Sprite sprite("\\a.spr");
  ASSERT_TRUE(sprite.header && sprite.table);
  EXPECT_EQ(sprite.header->pack, kSprNoPack);
  EXPECT_EQ(sprite.header->interval, 70);
  // Colour 2 of the palette is 2, 255 - 2 = 0xFD and 2 / 2 = 1.
  EXPECT_EQ(sprite.frame(0)->rgba, bytes("\x02\xFD\x01\x80"));  // an empty run draws nothing
  const auto pixels = sprite.frame(1);
  ASSERT_TRUE(pixels);
  EXPECT_EQ(pixels->width, 40);
  EXPECT_EQ(pixels->height, 30);
  EXPECT_EQ(pixels->rgba, bytes(expected));
}

TEST(SprFile, AlphaIsLimitedByBrightness) {
  const StorageFolder folder;
  folder.write("a.spr",
               sprFile(sprHeader(3, 1), "\xFF\x80\0\x40\x20\0"s, {{3, 1, 0, 0, "\2\x80\0\1\1\xFF\1"s}}));
  // Alpha can't exceed the colour's brightest channel, and the channels are then scaled by it.
  // Colour FF 80 00 keeps alpha 80 and becomes 80 40 00. Colour 40 20 00 is limited to alpha 40
  // and becomes 10 08 00, whether its run says 80 or FF.
  EXPECT_EQ(Sprite("\\a.spr").frame(0, true)->rgba, bytes("\x80\x40\0\x80\x10\x08\0\x40\x10\x08\0\x40"s));
}

TEST(SprFile, FaultyFramesStayInTheirBounds) {
  const StorageFolder folder;
  const struct Case {
    const char* what;
    uint16_t width, height;
    std::string runs, rgba;
  } cases[] = {
      {"more pixels than the frame has", 1, 1, "\3\xFF\0\0\0\2\xFF\0\0"s, "abc\xFF"},
      {"more transparent ones", 1, 1, "\xFF\0"s, "\0\0\0\0"s},
      {"fewer", 2, 1, "\1\xFF\0"s, "abc\xFF\0\0\0\0"s},
      {"a run that the file cuts", 2, 1, "\2\xFF\0"s, "abc\xFF\0\0\0\0"s},
      {"a colour that the palette lacks", 1, 1, "\1\x80\x09"s, "\0\0\0\x80"s},
      {"no pixels", 0, 9, "", ""},
      {"too many", 0xFFFF, 0xFFFF, "\1\xFF\0"s, ""},
  };
  for (const auto& c : cases) {
    folder.write("a.spr", sprFile(sprHeader(9, 9), "abc", {{c.width, c.height, 0, 0, c.runs}}));
    const Sprite sprite("\\a.spr");
    ASSERT_TRUE(sprite.header) << c.what;
    const auto pixels = sprite.frame(0);
    // No pixels at all and an empty result count as the same here.
    EXPECT_EQ(pixels ? pixels->rgba : bytes(""), bytes(c.rgba)) << c.what;
  }
}

TEST(SprFile, RejectsInvalidFiles) {
  const StorageFolder folder;
  const std::string good = sprFile(sprHeader(1, 1), std::string(256 * 3, 'x'), {{1, 1, 0, 0, "\1\xFF\0"s}});
  // The nine extra bytes supply data for the 257th colour, so the file is refused for its count
  // and not for being short.
  std::string colors = good + std::string(9, '\0'), frames = good;
  // Counts are stored low byte first: 256 is 00 01, and a low byte of 1 makes 257. Below, the high
  // byte turns 1 frame into 257.
  colors[14] = 1;  // 257
  frames[13] = 1;  // 257
  const struct Case {
    const char* what;
    std::string file;
    bool isSprite;
  } cases[] = {{"good", good, true},
               {"257 colors", colors, false},
               {"a frame table behind the end", frames, false},
               {"cut in the palette", good.substr(0, 100), false},
               {"cut in the header", good.substr(0, 31), false},
               {"another signature", "SPX" + good.substr(3), false},
               {"empty", "", false}};
  for (const auto& c : cases) {
    folder.write("a.spr", c.file);
    EXPECT_EQ(Sprite("\\a.spr").header != nullptr, c.isSprite) << c.what;
  }
  folder.write("a.spr", good);
  // The start of the file is still a valid sprite, so its size alone can be the reason for
  // refusing it.
  std::filesystem::resize_file(folder.path() + "a.spr", (uintmax_t{1} << 32) + 31);
  EXPECT_FALSE(Sprite("\\a.spr").header) << "its size doesn't fit into 32 bits";
  EXPECT_FALSE(Sprite("\\none.spr").header);
  EXPECT_FALSE(Sprite(nullptr).header);

  // A frame outside the file is dropped; a truncated one keeps what is there.
  std::string far = good, cut = good;
  // The first table entry follows the 32-byte header and the palette. It starts with a 4-byte
  // offset, then the length.
  const size_t entry = 32 + 256 * 3;
  // The highest byte of the offset, which moves the frame far behind the end of the file.
  far[entry + 3] = '\x7F';
  // The low byte of the length: 255 bytes are claimed where 3 are left, enough for the one pixel.
  cut[entry + 4] = '\xFF';
  folder.write("far.spr", far);
  folder.write("cut.spr", cut);
  EXPECT_FALSE(Sprite("\\far.spr").frame(0));
  EXPECT_EQ(Sprite("\\cut.spr").frame(0)->rgba, bytes("xxx\xFF"));
}

}  // namespace
