/*
 * Writes table files out of row structs, loads them through the two managers and checks lookups,
 * error texts and times derived from the rows. A table file is a 32-bit count followed by the
 * rows, as tableFile makes it. The managers keep what they loaded, and misses are remembered too,
 * so a case that writes a file late depends on the order of its calls.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "res/DataFolder.h"
#include "res/tables/ZELPropertyManager.h"
#include "res/tables/ZELTableManager.h"
#include "sandbox/data/PackWriter.h"

namespace {
// Fields not given stay zero, which the lookups below treat as "none" in several places.
_SkillBase skill(uint32_t id, uint32_t level, uint32_t kind = 0, uint32_t magicId = 0) {
  _SkillBase s{};
  s.id = id, s.level = level, s.kind = kind, s.magicId = magicId;
  return s;
}

// `then` names the row that follows this one, in the second spawner. The first one names "null",
// for which there is no row, so the search must go past it.
MagicDataPropertyLayout magic(const char* name, int moveKind, int delay, int speed, const char* then = "") {
  MagicDataPropertyLayout m{};
  m.name.set(name);
  m.moveKind = moveKind, m.lifeMs = delay, m.speed = speed;
  m.spawners[0].kind = m.spawners[1].kind = 4;
  m.spawners[0].magic.set("null");
  m.spawners[1].magic.set(then);
  return m;
}
}  // namespace

TEST(Tables, LoadFromPacksAndLooseFiles) {
  const DataFolder data;
  PakManifest::getInstance().setFromFileList({"datas.pak"}, true);
  std::vector<_ObjectBase> objects(3);
  // Two rows with id 7, to see which one wins.
  objects[0].id = objects[2].id = 7, objects[1].id = 8;
  objects[0].name.set("Kiếm cũ"), objects[2].name.set("Kiếm mới");
  const std::vector<uint8_t> file = tableFile(objects);
  // The table is full of zero bytes, so its length is passed along; as a C string it would end
  // within the count.
  data.write("data/datas.pak", PackWriter()
                                   .add("datas\\tables\\objectbase.tbl",
                                        {reinterpret_cast<const char*>(file.data()), file.size()}, 1)
                                   .archive());
  ZELTableManager tables;
  ASSERT_TRUE(tables.loadObjectBase("datas/tables/ObjectBase.tbl")) << tables.m_strLastError;
  EXPECT_EQ(tables.getObjectBase(7)->name.text(), "Kiếm mới") << "the later row";
  EXPECT_TRUE(tables.getObjectBase(8));
  EXPECT_FALSE(tables.getObjectBase(9));

  std::vector<_HairStyle> hair(2);
  hair[0].id = 5, hair[1].id = 3;
  data.write("data/datas/tables/hairstyle.tbl", tableFile(hair));
  // Loading twice must replace the list and not append to it. It keeps the order of the file, 5
  // before 3.
  for (int time = 0; time < 2; ++time) ASSERT_TRUE(tables.loadHairStyle("datas/tables/hairstyle.tbl"));
  ASSERT_EQ(tables.hairStyleList.size(), 2u);
  EXPECT_EQ(tables.hairStyleList[0].id, 5u);
}

TEST(Tables, SkillsAndTitles) {
  const DataFolder data;
  ZELTableManager tables;
  // Rows of one skill are neither sorted nor together, so a level is found by id and level, not by
  // its place.
  data.write("data/t/levels", tableFile<_SkillBase>({skill(5, 3), skill(4, 1), skill(5, 1), skill(5, 2)}));
  ASSERT_TRUE(tables.loadSkillLevelBase("t/levels"));
  ASSERT_TRUE(tables.getSkillLevelBase(5, 3));
  EXPECT_EQ(tables.getSkillLevelBase(5, 3)->level, 3u);
  EXPECT_FALSE(tables.getSkillLevelBase(5, 4));
  // The rows leave their unnamed fields zero, and zero must not match them.
  EXPECT_FALSE(tables.getSkillLevelByUpItemID(0));

  _SkillBase forSwords = skill(7, 0, 0, 9);
  forSwords.weaponKinds.set("5,6");
  data.write("data/t/skills",
             tableFile<_SkillBase>({skill(1, 0, 0, 9), skill(2, 0, 2, 9), skill(3, 0, 4, 0xFFFFFFFF),
                                    skill(4, 0, 4, 8), skill(5, 0), forSwords}));
  ASSERT_TRUE(tables.loadSkillBase("t/skills"));
  const struct Case {
    uint32_t skill;
    // -1 stands for no magic: skill 2 because of its kind, 3 for an id of all ones, 5 for id 0,
    // and 6 because there is no such row. Skill 7 shows that a list of weapon kinds doesn't matter
    // here.
    int magic;
  } cases[] = {{1, 9}, {2, -1}, {3, -1}, {4, 8}, {5, -1}, {6, -1}, {7, 9}};
  for (const auto& c : cases) EXPECT_EQ(tables.getSkillMagicID(c.skill), c.magic) << c.skill;

  EXPECT_EQ(tables.getKnightName(5), "");
  std::vector<KnightTitle> titles(3);
  // Thresholds 10, 20 and 30 for "a", "b" and "c". The title is that of the highest threshold
  // reached: 19 still gives "a", 40 gives "c", and 5 gives none.
  for (int i = 0; i < 3; ++i)
    titles[i].title.set(std::string(1, 'a' + i)), titles[i].threshold = 10 * (i + 1);
  data.write("data/t/knight", tableFile(titles));
  ASSERT_TRUE(tables.loadKnight("t/knight"));
  const struct Title {
    uint32_t number;
    const char* title;
  } named[] = {{5, ""}, {10, "a"}, {19, "a"}, {25, "b"}, {40, "c"}};
  for (const auto& c : named) EXPECT_EQ(tables.getKnightName(c.number), c.title) << c.number;

  EXPECT_EQ(ZELTableManager::getCharTypeInfo(2)->className.text(), "Hiệp nữ");
  EXPECT_EQ(ZELTableManager::getCharTypeInfo(9)->hairPicture, 7u);
}

// The text tells apart a missing pack, a pack without the entry, a file too short for its count,
// and one too short for its rows.
TEST(Tables, SayWhyTheyCantBeLoaded) {
  const DataFolder data;
  ZELTableManager tables;
  EXPECT_FALSE(tables.loadHeadList("t/none"));
  EXPECT_EQ(tables.m_strLastError, "Cannot open: t/none");
  EXPECT_FALSE(tables.loadObjectBase("t/none"));
  EXPECT_EQ(tables.m_strLastError, "Fail: t/none NOT FOUND IN DIR!");
  // With the archive in place but no such entry, the message describes the archive itself: version
  // 9 is PackWriter's default, and its one file is "a".
  const std::string pack = data.write("data/datas.pak", PackWriter().add("a", "b").archive());
  EXPECT_FALSE(tables.loadObjectBase("t/none"));
  EXPECT_EQ(tables.m_strLastError, "Fail: t/none PAK IS AT " + pack +
                                       " BUT stream null.\n\nDIAG: Exists. Size=59.\n"
                                       "Magic=XPAK (Hex: 1262571608)\nVer=9 Files=1\n");

  data.write("data/t/npc", tableFile<_NpcBase>({{}, {}}));
  ASSERT_TRUE(tables.loadNpcBase("t/npc"));
  std::vector<uint8_t> cut = tableFile<_NpcBase>({{}, {}});
  // One byte less than the two rows the count promises. The message gives the count and the size
  // of a row.
  cut.pop_back();
  data.write("data/t/cut", cut);
  EXPECT_FALSE(tables.loadNpcBase("t/cut"));
  EXPECT_EQ(tables.m_strLastError, "Read data fail (NpcBase): 2 * 64");
  EXPECT_TRUE(tables.getNpcBase(0)) << "what was there stays";
  // Three bytes can't hold the 32-bit count, whereas a count of zero without rows, below, is a
  // valid table.
  data.write("data/t/short", "abc");
  EXPECT_FALSE(tables.loadKnight("t/short"));
  EXPECT_EQ(tables.m_strLastError, "Read count fail: t/short");
  data.write("data/t/empty", tableFile<KnightTitle>({}));
  EXPECT_TRUE(tables.loadKnight("t/empty"));
}

TEST(Properties, RowsOfAnySizeAndFilesOfTheirOwn) {
  const DataFolder data;
  // The count 3 in little-endian order, then rows of 500 bytes: zeros, 'b's and 'c's. A row's size
  // isn't stored and has to follow from the file's size, 1500 / 3.
  std::vector<uint8_t> table{3, 0, 0, 0};
  for (int i = 0; i < 3; ++i) {
    std::vector<uint8_t> row(500, static_cast<uint8_t>(i ? 'a' + i : 0));
    if (!i) row.assign(500, 0);
    table.insert(table.end(), row.begin(), row.end());
  }
  ZELPropertyManager properties;
  EXPECT_FALSE(properties.loadMagicProperty());
  EXPECT_EQ(properties.getMagicPropertyIDByName("bbb"), -1);
  data.write("data/datas/magic/0000.pro", table);
  // The failed load above left the file remembered as missing; without this the next one would
  // fail too.
  ForgetAllPacks();
  ASSERT_TRUE(properties.loadMagicProperty());
  const std::string longName(100, 'b');
  // Row 1 is 'b' throughout, so its name has no closing zero and must end with its field. The
  // empty name finds nothing, although row 0 has one.
  EXPECT_EQ(properties.getMagicPropertyIDByName(longName), 1);
  EXPECT_EQ(properties.getMagicPropertyIDByName(""), -1);
  // 'c' is 0x63, so any four bytes of this row read as this number.
  EXPECT_EQ(properties.getMagicProperty(2)->baseFrame, 0x63636363);
  EXPECT_EQ(properties.getMagicProperty(2)->frameDelayMs, 0) << "past the row's end";

  EXPECT_FALSE(properties.getMagicProperty(0)) << "an empty row";
  data.write("data/datas/magic/0000.pro", "");
  // Number 12 is past the table's three rows and comes from a file of its own. That file may be
  // shorter than the layout; here it holds just the name.
  data.write("data/datas/magic/0012.pro", "Sét");
  EXPECT_EQ(properties.getMagicProperty(12)->name.text(), "Sét");
  EXPECT_FALSE(properties.getMagicProperty(13));
  data.write("data/datas/magic/0013.pro", "late");
  EXPECT_FALSE(properties.getMagicProperty(13)) << "isn't looked for again";
}

// At distance 200 a speed of 400 takes 500 ms. A lifetime of 300 gives 300 instead, and a
// following row adds its own time: 500 + 100 for "then slow". "still" doesn't move and adds
// nothing.
TEST(Properties, TimeUntilTheImpact) {
  const DataFolder data;
  data.write(
      "data/datas/magic/0000.pro",
      tableFile<MagicDataPropertyLayout>(
          {magic("row 0", 2, 9, 0), magic("flight", 2, 0, 400), magic("late", 2, 300, 400),
           magic("then still", 2, 0, 400, "still"), magic("still", 0, 100, 0),
           magic("then slow", 2, 0, 400, "slow"), magic("slow", 2, 100, 0), magic("ring", 2, 10, 0, "ring"),
           magic("then row 0", 2, 50, 0, "row 0"), magic("forever", 3, 0, 1)}));
  ZELPropertyManager properties;
  ASSERT_TRUE(properties.loadMagicProperty());
  const struct Case {
    const char* name;
    int ms;
  } cases[] = {{"flight", 500},    {"late", 300}, {"then still", 500}, {"still", 0},
               {"then slow", 600}, {"ring", 40},  {"then row 0", 50}};
  for (const auto& c : cases) {
    const int id = properties.getMagicPropertyIDByName(c.name);
    EXPECT_EQ(properties.computeEffectImpactDelayMs(id, 200), c.ms) << c.name;
  }
  // Row 9 is "forever". At speed 1 this distance takes far more milliseconds than an int can hold,
  // and the result must not turn negative.
  EXPECT_GT(properties.computeEffectImpactDelayMs(9, 1e30f), 0);
  EXPECT_EQ(properties.computeEffectImpactDelayMs(99, 200), 0);
}

TEST(Properties, StatesAndModels) {
  const DataFolder data;
  std::vector<CharacterStateBase_t> states(4);
  // States 1 to 4 belong to skills 0, 10, 20 and 30.
  for (uint32_t i = 0; i < 4; ++i) states[i].id = i + 1, states[i].skillId = i * 10;
  std::vector<uint8_t> cut = tableFile(states);
  data.write("data/datas/tables/characterstatebase.tbl", tableFile(states));
  cut.pop_back();
  data.write("data/cut", cut);
  ZELPropertyManager properties;
  EXPECT_FALSE(properties.loadCharacterStateBase("data/cut"));
  // Three whole rows were in the cut file, but none of them is kept.
  EXPECT_FALSE(properties.getCharacterState(1));
  ASSERT_TRUE(properties.loadCharacterStateBase());
  std::vector<uint32_t> ids{99};
  // The 99 must be gone afterwards, as the list is refilled. The second skill, 0, means none,
  // though state 1 has that very number.
  properties.collectStateIDsForSkill(10, 0, ids);
  EXPECT_EQ(ids, std::vector<uint32_t>{2});
  properties.collectStateIDsForSkill(10, 30, ids);
  // The order of the ids isn't part of what is checked.
  std::sort(ids.begin(), ids.end());
  EXPECT_EQ(ids, (std::vector<uint32_t>{2, 4}));

  std::vector<uint8_t> model(404, 1);
  // Copies the string's closing zero as well, which makes the first four bytes a count of 5. The
  // 400 bytes behind it hold only two whole actions, so the count is cut down to that.
  std::copy_n("\5\0\0", 4, model.begin());
  data.write("data/datas/character/0007.pro", model);
  const CharacterDataProperty* property = properties.getCharacterProperty(7);
  EXPECT_EQ(property->usable, 2);
  EXPECT_TRUE(property->action(1));
  EXPECT_FALSE(property->action(2));
  // There is no file for number 8, yet a property comes back, one without actions.
  EXPECT_FALSE(properties.getCharacterProperty(8)->action(0));
}
