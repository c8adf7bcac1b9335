/*
 * Checks how one ZELPakManager turns a location (name, group, frame) into textures, sprites,
 * hitboxes and animations. The tests write groups with GrpWriter or pictures with tga() into a
 * data folder, ask the manager, and look at the result, at the keys in app().pictures and at the
 * manager's counters. Many pictures are dots whose width is their number, so a list of widths
 * tells which frames were chosen and in what order. The caches live as long as the fixture, so the
 * order of requests within a test matters.
 */
#include "res/sprites/ZELPakManager.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/scene/Loop.h"
#include "res/DataFolder.h"
#include "res/SamplePictures.h"
#include "res/sprites/ZELCharAnimComponent.h"
#include "sandbox/data/GrpWriter.h"

namespace {

using Location = stResourceLocation;

// A picture that is identified by its width.
engine::Pixels dot(int width) { return sample::plain(width, 1, {255, 255, 255}); }

int widthOf(const Texture* texture) { return texture ? static_cast<int>(texture->size().width) : 0; }
int widthOf(const Sprite* sprite) { return sprite ? widthOf(sprite->frame()->texture()) : 0; }

std::vector<int> widthsOf(const std::vector<RefPtr<Frame>>& frames) {
  std::vector<int> widths;
  widths.reserve(frames.size());
  for (const auto& frame : frames) widths.push_back(widthOf(frame->texture()));
  return widths;
}

// Both ends are included, so numbers(16, 20) has five entries.
std::vector<int> numbers(int first, int last) {
  std::vector<int> all;
  for (int i = first; i <= last; ++i) all.push_back(i);
  return all;
}

// An animation of dots, 1 to count wide.
std::vector<uint8_t> animationOf(int count, uint32_t delayMs = 100) {
  GrpWriter writer;
  writer.animation(delayMs);
  for (int i = 1; i <= count; ++i) writer.frame(dot(i));
  return writer.file();
}

std::vector<uint8_t> tga(const engine::Pixels& pixels, int x = 0, int y = 0) {
  std::vector<uint8_t> file{0, 0, 2, 0, 0, 0, 0, 0};
  // A negative origin is stored as two's complement, low byte first: -12 becomes F4 FF.
  for (const int value : {x, y, pixels.width, pixels.height})
    file.insert(file.end(), {static_cast<uint8_t>(value), static_cast<uint8_t>(value >> 8)});
  // 32 bits per pixel; 0x28 declares 8 bits of alpha and rows from top to bottom.
  file.insert(file.end(), {32, 0x28});
  // TGA stores blue first, so red and blue change places.
  for (size_t i = 0; i < pixels.rgba.size(); i += 4)
    file.insert(file.end(), {pixels.rgba[i + 2], pixels.rgba[i + 1], pixels.rgba[i], pixels.rgba[i + 3]});
  return file;
}

// Cached pictures must be destroyed before the app that they belong to.
struct SpriteFactory : ::testing::Test {
  DataFolder data;
  // Declared after data and therefore destroyed before it, which gives the order required above.
  ZELPakManager manager;
};

}  // namespace

// The group number is tried with five, four and three digits and bare, then as one pack; folders
// of single pictures come last. The order decides which file wins if several exist.
TEST_F(SpriteFactory, TriesThePathsOfALocationInOrder) {
  const Location x("x", 3, 7);
  EXPECT_EQ(ZELPakManager::getPossiblePaths(x),
            (std::vector<std::string>{"data\\x\\00003.grp", "data\\x\\0003.grp", "data\\x\\003.grp",
                                      "data\\x\\3.grp", "data\\x.pak", "data\\x\\003\\00007.tga",
                                      "data\\x\\0003\\0007.tga"}));
  for (const char* name : {"MAPS", "my/Terrain1", "xalpha"})
    EXPECT_EQ(ZELPakManager::getPossiblePaths({name, 3, 7}).size(), 5u) << name;

  // A leading data folder and the extension are dropped, with either kind of slash. A data folder
  // further inside, as in the second case, stays.
  const struct Case {
    const char *name, *folder;
  } cases[] = {{"data\\items\\icon.spr", "items\\icon"}, {"my\\data\\x", "my\\data\\x"}, {"data/abc", "abc"}};
  for (const auto& c : cases)
    EXPECT_EQ(ZELPakManager::getTexturePath({c.name, 3, 7}),
              "data\\" + std::string(c.folder) + "\\003\\00007.tga");

  // The location keeps its numbers in other fields too: with group and frame at -1 the path still
  // says 12 and 4. A null name counts as empty, which leaves two backslashes in a row.
  Location fallback(nullptr, 12, 4);
  fallback.group = fallback.frame = -1;
  EXPECT_EQ(ZELPakManager::getTexturePath(fallback), "data\\\\012\\00004.tga");
}

TEST_F(SpriteFactory, FindsEachFrameOfAListWithItsPosition) {
  engine::Pixels whole = sample::gem(100, 80, 0);
  for (int i = 0; i < 100 * 80; ++i)  // 30 × 20 pixels at (5, 10) are visible
    if (i % 100 < 5 || i % 100 >= 35 || i / 100 < 10 || i / 100 >= 30)
      whole.rgba[static_cast<size_t>(i) * 4 + 3] = 0;
  data.write("data/icons/00002.grp", GrpWriter().frame(dot(1)).frame(dot(2)).frame(whole).file());

  Rect rect;
  Size size;
  // The texture holds just the visible part; rect says where that lies on the canvas, and size is
  // the canvas.
  Texture* third = manager.getTexture({"icons", 2, 2}, &rect, &size);
  EXPECT_EQ(widthOf(third), 30);
  EXPECT_EQ(rect, (Rect{5, 10, 30, 20}));
  EXPECT_EQ(size, (Size{100, 80}));
  EXPECT_EQ(manager.debugResolvedTextureKey({"icons", 2, 2}), "data\\icons\\00002.grp_2");
  EXPECT_EQ(widthOf(manager.getTexture({"icons", 2, 0})), 1);
  EXPECT_EQ(manager.getTexture({"icons", 2, 2}), third);
  EXPECT_EQ(manager.fileReads, 1u);

  // With true the sprite keeps the size of the canvas and shifts the picture within it. The offset
  // runs from centre to centre, with y pointing up: the part's centre is (20, 20), the canvas's is
  // (50, 40), so it is (20 - 50, 40 - 20) = (-30, 20).
  const Sprite* trimmed = manager.createSprite({"data/icons.gl", 2, 2}, true);
  ASSERT_TRUE(trimmed);
  EXPECT_EQ(trimmed->frame()->offset(), (Vec2{-30, 20}));
  EXPECT_EQ(trimmed->size(), (Size{100, 80}));
  EXPECT_EQ(manager.createSprite({"icons", 2, 2}, false)->size(), (Size{30, 20}));
  EXPECT_EQ(manager.getHitbox({"icons", 2, 2}), (Rect{5, 10, 30, 20}));
  EXPECT_EQ(manager.getHitbox({"icons", 2, 0}), (Rect{0, 0, 1, 1}));
  ASSERT_TRUE(manager.createSprite({"data/icons", 2, 2}));
  EXPECT_EQ(manager.getHitbox({"data/icons", 2, 2}), (Rect{5, 10, 30, 20})) << "decoded under another name";
  EXPECT_EQ(manager.getFrameOffset({"icons", 2, 2}), (Vec2{5, 10}));
}

// In a file with animations the frame number picks an animation, and the texture is its first
// picture: frame 1 is the gem, not the second dot. The gem's margin of 3 leaves 14 × 14 at (3, 3).
TEST_F(SpriteFactory, ShowsTheFirstPictureOfAnAnimationEachTime) {
  GrpWriter writer;
  writer.animation(50).frame(dot(1)).frame(dot(2)).animation(50).frame(sample::gem(20, 20, 3)).frame(dot(4));
  data.write("data/fx/00001.grp", writer.file());
  for (int time = 0; time < 2; ++time) {
    Rect rect;
    EXPECT_EQ(widthOf(manager.getTexture({"fx", 1, 1}, &rect)), 14);
    EXPECT_EQ(rect, (Rect{3, 3, 14, 14}));
    EXPECT_EQ(widthOf(manager.getTexture({"fx", 1, 0}, &rect)), 1);
    EXPECT_EQ(rect, (Rect{0, 0, 1, 1}));
    // Loaded all at once, their pictures are numbered consecutively; this must not clash with the animation
    // numbers.
    EXPECT_EQ(manager.loadGRPFromPak("data\\fx\\00001.grp", nullptr, -1).size(), 4u);
  }
  // Both numberings exist side by side: by animation and picture, and counted through the whole
  // file, where 3 is the last of four.
  EXPECT_TRUE(app().pictures.texture("data\\fx\\00001.grp_a1_f1"));
  EXPECT_TRUE(app().pictures.texture("data\\fx\\00001.grp_3"));
  EXPECT_EQ(manager.getGroupAnimCount({"fx", 1, 0}), 2);
  EXPECT_EQ(manager.getGroupAnimCount({"fx", 2, 0}), 0);
}

TEST_F(SpriteFactory, ReloadsATextureThatTheEngineDropped) {
  data.write("data/icons/00002.grp", GrpWriter().frame(dot(1)).frame(dot(2)).file());
  ASSERT_TRUE(manager.getTexture({"icons", 2, 1}));
  // Nobody holds the texture, so the engine may let it go. The check below makes sure that it did;
  // otherwise the rest would merely test a cache hit.
  app().pictures.dropUnused();
  data.app.run(0.1f);
  ASSERT_FALSE(app().pictures.texture("data\\icons\\00002.grp_1"));
  Rect rect;
  EXPECT_EQ(widthOf(manager.getTexture({"icons", 2, 1}, &rect)), 2);
  EXPECT_EQ(rect.width, 2);
  EXPECT_EQ(manager.grpMetaStale, 1u);
  EXPECT_EQ(manager.fileReads, 1u) << "the file's bytes are still there";
}

TEST_F(SpriteFactory, RemembersWhatIsMissing) {
  data.write("data/maps/00001.grp", GrpWriter().frame(dot(1)).file());
  EXPECT_FALSE(manager.getTexture({"maps", 1, 5}));
  EXPECT_FALSE(manager.createAnimationSprite({"maps", 1, 6}, 0.1f));
  EXPECT_FALSE(manager.createMapObjectSprite({"maps", 1, 0})) << "a single frame doesn't move";
  EXPECT_EQ(widthOf(manager.getTexture({"maps", 1, 0})), 1) << "a missing frame takes no other with it";

  EXPECT_FALSE(manager.getTexture({"maps", 2, 0}));
  data.write("data/maps/00002.grp", GrpWriter().frame(dot(1)).frame(dot(2)).file());
  // Makes the new file visible to lookups, so the refusal below comes from the manager's own
  // memory.
  ForgetAllPacks();
  EXPECT_FALSE(manager.getTexture({"maps", 2, 1})) << "without its file the whole group is missing";
  EXPECT_FALSE(manager.createMapObjectSprite({"maps", 2, 1}));

  data.write("data/short.grp", "QDMV123456");
  EXPECT_TRUE(manager.loadGRPFromPak("data/short.grp", nullptr, 0).empty());
  data.write("data/short.grp", GrpWriter().frame(dot(1)).frame(dot(2)).file());
  // The same path with the other slash shares the remembered failure, although the file is good by
  // now.
  EXPECT_TRUE(manager.loadGRPFromPak("data\\short.grp", nullptr, 0).empty());
  EXPECT_EQ(manager.loadGRPFromPak("data/short.grp", nullptr, 1).size(), 1u)
      << "another frame reads it again";
}

TEST_F(SpriteFactory, CachesRecentlyUsedFiles) {
  // Tells whether the request had to read the disk. A repeated file is asked for another frame, so
  // that an already decoded frame can't answer.
  const auto read = [&](const char* name, int frame) {
    const uint64_t before = manager.fileReads;
    EXPECT_EQ(manager.loadGRPFromPak(name, nullptr, frame).size(), 1u);
    return manager.fileReads > before;
  };
  // Growing a file pads it with zeros behind the frames, which raises its cost in the cache but
  // leaves it readable.
  for (const char* name : {"a", "b", "c"})  // 15 MiB each
    std::filesystem::resize_file(
        data.write("data/" + std::string(name), GrpWriter().frame(dot(1)).frame(dot(2)).file()), 15 << 20);
  ZELPakManager::s_lowMemoryMode = true;
  EXPECT_TRUE(read("data/a", 0));
  EXPECT_TRUE(read("data/b", 0));
  EXPECT_FALSE(read("data/a", 1));
  // Two files fit the low limit but not three. This pushes out b, since a was used again in the
  // meantime.
  EXPECT_TRUE(read("data/c", 0));
  // The flag is static and would otherwise stay on for later tests.
  ZELPakManager::s_lowMemoryMode = false;
  EXPECT_TRUE(read("data/b", 1)) << "had to go";
  EXPECT_EQ(manager.fileCacheHits, 1u);
  EXPECT_EQ(manager.fileReadBytes, 60u << 20);
}

TEST_F(SpriteFactory, ReadsSinglePictures) {
  data.write("data/ui/001/00007.tga", tga(sample::gem(20, 10, 2), -12, 40));
  data.write("data/ui/001/00008.tga", tga(dot(3), 5, 6));
  const Location seven("ui", 1, 7);
  EXPECT_EQ(manager.getTextureOffset(seven), (Vec2{-12, 40}));
  EXPECT_EQ(widthOf(manager.createSprite(seven)), 20);
  // The picture of 20 × 10 has a margin of 2, so 16 × 6 are visible; the sprite above keeps the
  // full width.
  EXPECT_EQ(manager.getHitbox(seven), (Rect{2, 2, 16, 6})) << "also when the picture is already there";
  EXPECT_EQ(manager.getHitbox({"ui", 1, 8}), (Rect{0, 0, 3, 1}));
  // A missing picture yields this fixed area instead of an empty one.
  EXPECT_EQ(manager.getHitbox({"ui", 1, 9}), (Rect{0, 0, 1024, 768}));
  EXPECT_EQ(manager.lastError, "File not found in pak: data\\ui\\001\\00009.tga");

  // Whatever its extension, a JPEG has no origin.
  data.write("data/ui/001/00010.tga", "\xff\xd8 is no place for numbers");
  EXPECT_EQ(manager.getTextureOffset({"ui", 1, 10}), Vec2{});
  EXPECT_FALSE(manager.createSprite({"ui", 1, 10}));
  EXPECT_FALSE(manager.loadTextureFromPak("data/ui/001/00010.tga"));
  EXPECT_EQ(manager.lastError, "Failed to parse image data from pak");
}

// Pictures are divided evenly among the directions: 40 / 8 = 5, so direction 3 has pictures 16 to
// 20. Direction 9 is out of range and counts as 0. Five pictures are too few for eight directions
// and stay together, as they do with 0 directions. Group 49 of interfaces loses its last picture,
// while group 2 and the similar name keep theirs.
TEST_F(SpriteFactory, CutsAnimationsIntoDirections) {
  const struct Case {
    const char* name;
    int group, count, directions, direction;
    std::vector<int> widths;
  } cases[] = {{"fx", 1, 40, 1, 0, numbers(1, 40)},       {"fx", 1, 40, 8, 3, numbers(16, 20)},
               {"fx", 1, 40, 8, 9, numbers(1, 5)},        {"fx", 2, 5, 8, 3, numbers(1, 5)},
               {"fx", 2, 5, 0, 0, numbers(1, 5)},         {"interfaces", 49, 5, 1, 0, numbers(1, 4)},
               {"interfaces", 2, 5, 1, 0, numbers(1, 5)}, {"interfaces9", 3, 5, 1, 0, numbers(1, 5)}};
  for (const auto& c : cases) {
    data.write(textf("data/%s/%05d.grp", c.name, c.group), animationOf(c.count));
    // The key names the direction whenever more than one was requested, even if the file was too
    // short to be cut.
    const std::string key = textf("anim_%s_%03d_00000", c.name, c.group) +
                            (c.directions > 1 ? textf("_d%d/8", c.direction < 8 ? c.direction : 0) : "");
    for (int time = 0; time < 2; ++time) {
      int count = 0;
      const Sprite* sprite =
          manager.createAnimationSprite({c.name, c.group, 0}, 0.1f, &count, c.directions, c.direction);
      EXPECT_EQ(widthOf(sprite), c.widths[0]) << key;
      EXPECT_EQ(count, static_cast<int>(c.widths.size())) << key;
      const Animation* animation = app().pictures.animation(key);
      ASSERT_TRUE(animation) << key;
      EXPECT_EQ(widthsOf(animation->frames()), c.widths) << key;
    }
  }
}

// The file's delay replaces 0.15 and 0.25 seconds but not 0.2, which counts as the caller's
// choice. A delay of 0 or 600 ms in the file is ignored, while 500 ms is still accepted.
TEST_F(SpriteFactory, TheFilesDelayOverridesDefaultDelays) {
  const struct Case {
    float asked;
    uint32_t fileMs;
    float delay;
  } cases[] = {
      {0.15f, 80, 0.08f}, {0.25f, 500, 0.5f}, {0.2f, 80, 0.2f}, {0.15f, 600, 0.15f}, {0.15f, 0, 0.15f}};
  // Each case has its own group, as the key of an animation doesn't contain the delay.
  for (int i = 0; const auto& c : cases) {
    data.write(textf("data/fx/%05d.grp", ++i), animationOf(2, c.fileMs));
    manager.createAnimationSprite({"fx", i, 0}, c.asked);
    const Animation* animation = app().pictures.animation(textf("anim_fx_%03d_00000", i));
    ASSERT_TRUE(animation);
    EXPECT_FLOAT_EQ(animation->secondsPerFrame(), c.delay) << c.asked << " " << c.fileMs;
  }
}

TEST_F(SpriteFactory, AnimatesSequencesAndStripsOfPictures) {
  int count = 0;
  // Three pictures of 10 × 1 at x = 0, 5 and 10 and y = 2. Measured from (0, 0) they reach to (20,
  // 3).
  for (int i = 0; i < 3; ++i) data.write(textf("data/login/0002/%04d.tga", i), tga(dot(10), i * 5, 2));
  Sprite* sequence = manager.createAnimationSprite({"data/login.gl", 2, 1}, 0.1f, &count);
  ASSERT_TRUE(sequence);
  EXPECT_EQ(count, 3);
  EXPECT_EQ(sequence->size(), (Size{20, 3})) << "as large as all of them together";
  // From centre to centre with y pointing up: the first picture's centre is (5, 2.5), that of the
  // whole is (10, 1.5).
  EXPECT_EQ(sequence->frame()->offset(), (Vec2{-5, -1}));

  // A wide picture is cut into squares of its height: 256 / 64 = 4.
  data.write("data/strip/003/00001.tga", tga(sample::gem(256, 64, 0)));
  const Sprite* strip = manager.createAnimationSprite({"strip", 3, 1}, 0.1f, &count);
  ASSERT_TRUE(strip);
  EXPECT_EQ(count, 4);
  EXPECT_EQ(strip->size(), (Size{64, 64}));

  // A single square gives a sprite and a count of 1, but no animation is registered for it.
  data.write("data/one/003/00001.tga", tga(sample::gem(64, 64, 0)));
  for (int time = 0; time < 2; ++time) {
    EXPECT_TRUE(manager.createAnimationSprite({"one", 3, 1}, 0.1f, &count));
    EXPECT_EQ(count, 1);
  }
  EXPECT_FALSE(app().pictures.animation("anim_one_003_00001"));
  EXPECT_FALSE(manager.createAnimationSprite({"none", 3, 1}, 0.1f, &count));
  EXPECT_EQ(count, 0);
}

// Trees that join in rounds 0, 19, 38 and 57 must show the same picture, so the phase can't depend
// on when a sprite was created.
TEST_F(SpriteFactory, MapObjectsOfOneKindAnimateInSync) {
  data.write("data/maps/00001.grp", animationOf(5));
  auto* scene = make<Scene>();
  app().scenes.replace(scene);
  std::vector<Sprite*> trees;
  std::set<int> seen;
  for (int i = 0; i < 60; ++i) {
    if (i % 19 == 0) {
      trees.push_back(scene->add(manager.createMapObjectSprite({"maps", 1, 0}), {}));
      app().loop.frame(0.13f);  // a long frame, though the clock stands still, as after loading a map
    }
    data.app.frame(0.017f);
    for (const Sprite* tree : trees) EXPECT_EQ(widthOf(tree), widthOf(trees[0])) << i;
    seen.insert(widthOf(trees[0]));
  }
  // Trees that stood still would agree as well, hence all five pictures must have been seen.
  EXPECT_EQ(seen.size(), 5u);
}

TEST_F(SpriteFactory, EvictsTheLeastRecentlyUsedAnimations) {
  const auto key = [](int group) { return textf("anim_fx_%03d_00000", group); };
  for (int group = 1; group <= 4; ++group) {
    data.write(textf("data/fx/%05d.grp", group), animationOf(10));
    manager.createAnimationSprite({"fx", group, 0}, 0.1f);
  }
  // Using group 1 again makes group 2 the oldest; the order is now 2, 3, 4, 1.
  manager.createAnimationSprite({"fx", 1, 0}, 0.1f);
  // Exactly at the limit nothing goes. With 25, whole animations are dropped: without group 2
  // there are still 30 frames, without group 3 there are 20.
  manager.trimAnimationCache(40);
  EXPECT_EQ(manager.animFramesTotal, 40u);
  manager.trimAnimationCache(25);
  EXPECT_EQ(manager.animFramesTotal, 20u);
  for (const auto& [group, stays] : {std::pair(1, true), {2, false}, {3, false}, {4, true}})
    EXPECT_EQ(app().pictures.animation(key(group)) != nullptr, stays) << group;

  data.app.frame();
  const int before = data.app.liveObjects();
  const engine::Pixels square = sample::gem(4, 4, 0);
  data.write("data/one/00001.grp", GrpWriter().frame(square).frame(square).file());
  for (int frame : {0, 1}) manager.createAnimationSprite({"one", 1, frame}, 0.1f);
  data.app.frame();
  const int kept = data.app.liveObjects();
  EXPECT_EQ(kept, before + 4) << "two frames and their textures";
  manager.trimSingleFrameCache(1);
  data.app.frame();
  EXPECT_EQ(data.app.liveObjects(), kept - 1) << "the older frame; its texture is the engine's";
}

// With 0 directions the number of pictures decides: glow's 40 give 5 for a direction and magic's
// 16 give 2, while glow's 20 stay together. Body's 20 are split nonetheless, 20 / 8 = 2, so
// direction 1 has pictures 3 and 4. Fewer than eight stay together, and direction 9 counts as 0.
TEST_F(SpriteFactory, BuildsAllDirectionsOfACharacterAtOnce) {
  const struct Case {
    const char* name;
    int count, directions, direction;
    std::vector<int> widths;
  } cases[] = {{"body", 64, 8, 2, numbers(17, 24)}, {"body", 64, 8, 9, numbers(1, 8)},
               {"body", 20, 0, 1, numbers(3, 4)},   {"pattern/npc", 7, 0, 0, numbers(1, 7)},
               {"glow", 20, 0, 0, numbers(1, 20)},  {"glow", 40, 0, 1, numbers(6, 10)},
               {"glow", 5, 8, 0, numbers(1, 5)},    {"magic", 16, 0, 7, numbers(15, 16)}};
  for (int group = 0; const auto& c : cases) {
    data.write(textf("data/%s/%05d.grp", c.name, ++group), animationOf(c.count));
    const Sprite* sprite =
        manager.createCharAnimationSprite({c.name, group, 0}, 0.1f, c.direction, c.directions, false);
    ASSERT_TRUE(sprite) << c.name << c.count;
    const auto* steps = sprite->attached<ZELCharAnimComponent>("CharAnimComp");
    ASSERT_TRUE(steps);
    EXPECT_EQ(widthsOf(steps->frames), c.widths) << c.name << c.count;
    EXPECT_EQ(widthOf(sprite), c.widths[0]);
  }
  EXPECT_EQ(manager.animMissCount, std::size(cases));
  EXPECT_EQ(manager.animMissSamples.size(), 3u);
  EXPECT_EQ(manager.charBuildCount, std::size(cases));

  // Group 1 has 64 pictures, 8 for a direction, so direction 5 starts with 5 * 8 + 1 = 41. It was
  // built along with direction 2.
  const Sprite* turned = manager.createCharAnimationSprite({"body", 1, 0}, 0.1f, 5, 8, false);
  EXPECT_EQ(widthOf(turned), 41);
  EXPECT_EQ(manager.charAnimHits, 1u);
  EXPECT_EQ(manager.charBuildCount, std::size(cases)) << "nothing had to be built";
  EXPECT_FALSE(manager.createCharAnimationSprite({"body", 99, 0}, 0.1f, 5, 8, false));
}

// Sixteen pictures make two for each of eight directions. Direction 3 has numbers 6 and 7, which
// are 7 and 8 wide, and the origin in the TGA header becomes the frame's offset unchanged.
TEST_F(SpriteFactory, BuildsCharactersFromSinglePictures) {
  for (int i = 0; i < 16; ++i) data.write(textf("data/hair/002/00001/%05d.tga", i), tga(dot(i + 1), i, -i));
  const Sprite* sprite = manager.createCharAnimationSprite({"hair", 2, 1}, 0.1f, 3, 0, false);
  ASSERT_TRUE(sprite);
  EXPECT_EQ(widthsOf(sprite->attached<ZELCharAnimComponent>("CharAnimComp")->frames), numbers(7, 8));
  EXPECT_EQ(sprite->frame()->offset(), (Vec2{6, -6}));
  EXPECT_FALSE(app().pictures.texture("data\\hair\\002\\00001\\00000.tga")) << "another direction's";
}

TEST_F(SpriteFactory, CharactersAnimateWhileTheyAreOnStage) {
  data.write("data/body/00001.grp", animationOf(4));
  auto* scene = make<Scene>();
  app().scenes.replace(scene);
  Sprite* sprite = scene->add(manager.createCharAnimationSprite({"body", 1, 0}, 0.1f, 0, 1, false), {});
  // Two steps of 0.1 s fit into 0.25 s, so the third picture is on show.
  data.app.run(0.25f);
  EXPECT_EQ(widthOf(sprite), 3);
  sprite->attached<ZELCharAnimComponent>("CharAnimComp")->holdLast = true;
  data.app.run(1);
  EXPECT_EQ(widthOf(sprite), 4);
}

// Going back and forth doesn't repeat the pictures at the ends, and it takes precedence over
// holdLast, as the case with two frames shows.
TEST_F(SpriteFactory, AnimationsLoopBounceOrStop) {
  const struct Case {
    const char* what;
    size_t frames;
    bool pingPong, holdLast;
    std::vector<int> indices;
  } cases[] = {{"round", 4, false, false, {0, 1, 2, 3, 0, 1}},
               {"there and back", 4, true, false, {0, 1, 2, 3, 2, 1, 0, 1}},
               {"stops", 4, false, true, {0, 1, 2, 3, 3, 3}},
               {"one frame alone", 1, true, false, {0, 0, 0}},
               {"two", 2, true, true, {0, 1, 0, 1, 0}}};
  const RefPtr<Frame> frame = Frame::create(Texture::create(dot(1)));
  for (const auto& c : cases) {
    auto* steps = make<ZELCharAnimComponent>();
    steps->frames.assign(c.frames, frame);
    steps->frameDurationMs = 100;
    steps->pingPong = c.pingPong;
    steps->holdLast = c.holdLast;
    std::vector<int> indices{steps->index};
    // Half a step ahead, so that the rounds of 0.1 s below each cross one boundary and rounding
    // can't shift them.
    steps->update(0.05f);
    while (indices.size() < c.indices.size()) {
      steps->update(0.1f);
      indices.push_back(steps->index);
    }
    EXPECT_EQ(indices, c.indices) << c.what;
  }

  auto* steps = make<ZELCharAnimComponent>();
  steps->frames.assign(4, frame);
  steps->frameDurationMs = 128;
  steps->update(0.128f);
  EXPECT_EQ(steps->index, 0) << "only past the time";
  // The time would be enough for seven steps of 128 ms, but one update makes a single step and
  // drops the surplus.
  steps->update(1.01f);
  EXPECT_EQ(steps->index, 1) << "a stall is one step";
  EXPECT_LT(steps->elapsedMs, 128);
  steps->frameDurationMs = 0;
  steps->update(5);
  EXPECT_EQ(steps->index, 1);
}

// Times are added up by file name without the folder: 10 + 10 + 20 = 40 ms in 3 calls. The largest
// sums come first, the list ends after the requested two, and taking the report clears it.
TEST_F(SpriteFactory, ReportsTheSlowestDecoders) {
  EXPECT_EQ(manager.takeTopDecoders(2), "");
  for (const uint64_t ms : {10, 10, 20}) manager.noteDecode("data\\a\\00001.grp#0", ms);
  manager.noteDecode("data/b/x.grp#2", 90);
  manager.noteDecode("quick", 1);
  EXPECT_EQ(manager.takeTopDecoders(2), "?:x.grp#2 x1=90ms, ?:00001.grp#0 x3=40ms");
  EXPECT_EQ(manager.takeTopDecoders(2), "");
}
