/*
 * Launches missiles on a small map and follows them tick by tick: how they move, what they hit,
 * which effects they show and when they end. Most cases call launch(), which writes a missile
 * table and a skill table, opens the map and casts the skill once to the right. Then tick() moves
 * the world on, at() tells how far the missile has come, and flying() lists those that are left.
 * Cases that launch repeatedly reset the singletons in between, so that the new tables are read.
 * Directions, sound files and the reuse of slots are checked apart from any flight.
 */
#include "core/UiSound.h"
#include "core/packs/KPakList.h"
#include "core/text/Strings.h"
#include "older/world/map/Directions.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/skills/KSkillSpecial.h"
#include "older/world/skills/SkillTest.h"
#include "older/world/sound/PathSounds.h"
#include "sandbox/data/OldPackWriter.h"

namespace {

struct SprinklingLayer : GameLayer {  // counts what is drawn
  SprinklingLayer() { setGameLayer(this); }
  // The layer is taken out again before it is destroyed, so no later drawing reaches a dead
  // object.
  ~SprinklingLayer() override { setGameLayer(nullptr); }
  void getIniDataForGame(int, const KRepresentUnit* first, DrawKind, bool, int, int, float) override {
    drawn.push_back(static_cast<const KRUImage*>(first)->szImage.text());
  }
  std::vector<std::string> drawn;
};

class KMissleTest : public SkillTest {
 public:
  // Opens the map and launches one missile to the right.
  KMissle& launch(const std::string& columns, const std::string& row,
                  const std::string& skillColumns = "IsMelee", const std::string& skillRow = "0") {
    // Both tables have to be in the folder before the map opens and the skill is cast, because the
    // cast relies on their values.
    missiles(columns, {row});
    skills("SkillStyle\tBaseSkill\tMisslesForm\tChildSkillNum\tChildSkillId\tTargetEnemy\t" + skillColumns,
           {"0\t1\t1\t1\t1\t1\t" + skillRow});
    map.emplace(folder);
    skill(1)->Cast(SmallMap::kPlayer, SmallMap::kX + 300, SmallMap::kY, 0, LauncherNpc);
    // If the cast launched nothing, at() throws here instead of handing out a bad reference.
    return *flying().at(0);
  }
  std::optional<SmallMap> map;
};

TEST_F(KMissleTest, DirectionsGoClockwiseFromDown) {
  // A circle has 64 steps: 0 is down, 16 left, 32 up and 48 right. Short vectors are coarse: the
  // diagonal is 56 for (100, 100), but 57 for (3, 3) and 0 for (1, 1). No direction at all gives
  // -1.
  struct {
    int x, y, direction;
  } const cases[] = {{0, 5, 0},      {-5, 0, 16},  {0, -5, 32},   {5, 0, 48},  {1, 1, 0}, {3, 3, 57},
                     {100, 100, 56}, {-30, 40, 7}, {30, -40, 39}, {7, -3, 43}, {0, 0, -1}};
  for (const auto& [x, y, direction] : cases) EXPECT_EQ(g_GetNewDirIndex(x, y), direction) << x << "," << y;
}

TEST_F(KMissleTest, ItsSoundsStayInTheStorageFolder) {
  const std::string storage = folder.path() + "storage/";
  m_SDcardDirPath = storage;
  m_SDcardDirPathNoLine = storage.substr(0, storage.size() - 1);
  const struct {
    std::string name, copied;  // "": nowhere
  } cases[] = {{"\\sound\\hit.wav", "storage/sound/hit.wav"},
               {"sound\\fly.wav", "storage/sound/fly.wav"},
               {"x\\..\\..\\.bashrc", ""},
               {"\\..\\new.desktop", ""},
               {"\\AccInfo.ini", ""},
               {"\\voice\\..\\settings.txt", ""}};
  OldPackWriter pack;
  for (const auto& c : cases) {
    // The pack gets its names in lower case and with a leading backslash, while the sounds are
    // later asked for as written in the table. Every name is in the pack, so a sound that isn't
    // copied was refused and not just missing.
    std::string element = c.name;
    g_StrLower(element.data());
    pack.add((element[0] == '\\' ? "" : "\\") + element, "from the pack");
  }
  folder.write("storage/data/a.pak", pack.bytes());
  folder.write("storage/package.ini", "[Package]\r\nPath=\\data\r\n0=a.pak\r\n");
  folder.write(".bashrc", "mine");
  KPakList packs;
  ASSERT_EQ(packs.Open("\\package.ini"), 1);
  __pSound = &app().audio;
  for (const auto& c : cases) playSoundFile(c.name);
  __pSound = nullptr;
  std::set<std::string> copied, expected;
  // The search covers the whole sandbox, not just the storage folder, and knows a copy by its
  // content. A file written to a wrong place therefore shows up as an extra entry.
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder.path()))
    if (entry.is_regular_file() &&
        folder.read(entry.path().lexically_relative(folder.path())) == "from the pack")
      copied.insert(entry.path().lexically_relative(folder.path()));
  for (const auto& c : cases)
    if (!c.copied.empty()) expected.insert(c.copied);
  EXPECT_EQ(copied, expected);
  EXPECT_EQ(folder.read(".bashrc"), "mine");
}

TEST_F(KMissleTest, FliesUntilItsLifeEnds) {
  KMissle& missile = launch("MoveKind\tLifeTime\tSpeed\tMissleHeight", "1\t5\t40\t9");
  tick(3);
  // The table asks for a speed of 40, but a tick moves it by 32 at most, so three ticks make 96.
  EXPECT_EQ(at(missile).x, 3 * 32);  // no missile is faster
  tick(4);
  EXPECT_TRUE(flying().empty());
}

TEST_F(KMissleTest, WithoutHeightItIsOnTheGround) {
  launch("MoveKind\tLifeTime\tSpeed", "1\t50\t10");
  tick(1);
  EXPECT_TRUE(flying().empty());
}

TEST_F(KMissleTest, ShowsWhereItHits) {
  KMissle& missile =
      launch("MoveKind\tLifeTime\tSpeed\tMissleHeight\tCollidRange\tDmgRange\tAnimFile4\tAnimFileInfo4",
             "1\t50\t10\t9\t1\t3\t\\hit.spr\t6,1");
  // The four monsters fill a block of two by two cells: slots 2 and 4 at 100, slots 3 and 5 at
  // 132, the latter pair of slots one row lower.
  for (int slot = 2; slot <= 5; ++slot)
    SmallMap::place(slot, NpcKind::kMonster, SmallMap::kX + 100 + 32 * (slot % 2),
                    SmallMap::kY + 32 * (slot / 4));
  // Four monsters are in reach, so the count of 2 below comes from this limit.
  missile.m_MaxHitCount = 2;
  tick(8);
  EXPECT_EQ(missile.m_Res.m_SpecialList.GetCount(), 2);
  EXPECT_EQ(missile.m_StartDir, 48);
}

// Its last effect would be a second burst beside the one at the character.
TEST_F(KMissleTest, BurstsOnce) {
  for (const bool showsHit : {true, false}) {
    launch(
        "MoveKind\tLifeTime\tSpeed\tMissleHeight\tCollidRange\tDmgRange\tColVanish\tAnimFile3\t"
        "AnimFileInfo3\tAnimFile4\tAnimFileInfo4",
        textf("1\t50\t10\t9\t1\t1\t1\t\\end.spr\t60,1\t%s\t60,1", showsHit ? "\\hit.spr" : ""));
    SmallMap::place(2, NpcKind::kMonster, SmallMap::kX + 100, SmallMap::kY).m_CurrentLife = 100;
    tick(12);
    // With a hit effect the missile is gone at once. Without one it stays for its own last
    // animation.
    EXPECT_EQ(flying().size(), showsHit ? 0u : 1u);
    resetSingletons();
  }
}

TEST_F(KMissleTest, HitsNoMoreThanItMay) {
  // The limit allows both monsters or just one. A height of 20 still hits but 21 passes over them,
  // and a monster without life isn't hit.
  const struct {
    int most, height, life;
    int hits;
  } cases[] = {{9, 9, 100, 2}, {1, 9, 100, 1}, {9, 20, 100, 2}, {9, 21, 100, 0}, {9, 9, 0, 0}};
  for (const auto& c : cases) {
    KMissle& missile =
        launch("MoveKind\tLifeTime\tSpeed\tMissleHeight\tCollidRange\tDmgRange\tAnimFile4\tAnimFileInfo4",
               textf("1\t50\t10\t%d\t1\t3\t\\hit.spr\t6,1", c.height));
    for (int slot = 2; slot <= 3; ++slot)
      SmallMap::place(slot, NpcKind::kMonster, SmallMap::kX + 100, SmallMap::kY + 32 * (slot - 2))
          .m_CurrentLife = c.life;
    missile.m_MaxHitCount = c.most;
    tick(8);
    EXPECT_EQ(missile.m_Res.m_SpecialList.GetCount(), c.hits) << &c - cases;
    resetSingletons();
  }
}

TEST_F(KMissleTest, FollowsItsTarget) {
  KMissle& missile = launch("MoveKind\tLifeTime\tSpeed\tMissleHeight\tFollowKind", "5\t200\t10\t30\t1");
  SmallMap::place(2, NpcKind::kMonster, SmallMap::kX, SmallMap::kY + 200);
  // The skill was cast at a place to the right, so the target below is set by hand; only following
  // it can bring y past 100.
  missile.m_FollowTarget = 2;
  tick(30);
  EXPECT_GT(at(missile).y, 100);
}

TEST_F(KMissleTest, ReturnsInTheMiddleOfItsFlight) {
  KMissle& missile = launch("MoveKind\tLifeTime\tSpeed\tMissleHeight", "100\t20\t10\t30");
  // A direction of 1024 is a full step, so each tick covers the whole speed of 10.
  missile.m_DirX = 1024;
  missile.m_DirY = 0;
  tick(10);
  EXPECT_EQ(at(missile).x, 100);
  tick(8);
  // It turned after 10 of its 20 ticks at 100, and 8 ticks back leave 100 - 80 = 20.
  EXPECT_EQ(at(missile).x, 20);
}

TEST_F(KMissleTest, CirclesItsLauncher) {
  KMissle& missile = launch("MoveKind\tLifeTime\tSpeed\tMissleHeight\tParam1", "3\t200\t10\t30\t1");
  for (int turn = 0; turn < 70; ++turn) {
    tick();
    const POINT p = at(missile);
    // It is checked after every tick, so a single jump off the circle of about 60 fails with the
    // number of the turn.
    ASSERT_NEAR(std::hypot(p.x, p.y), 60, 8) << turn;
  }
}

TEST_F(KMissleTest, EndsWithItsLauncher) {
  launch("MoveKind\tLifeTime\tSpeed\tMissleHeight", "1\t50\t10\t9");
  Npc[SmallMap::kPlayer].m_ID = 9;  // another character has its slot
  tick(1);
  EXPECT_TRUE(flying().empty());
}

TEST_F(KMissleTest, TheFrameFollowsDirectionAndFlight) {
  SprinklingLayer drawing;
  KMissle& missile = launch("MoveKind\tLifeTime\tSpeed\tMissleHeight\tAnimFile2\tAnimFileInfo2",
                            "1\t8\t10\t9\t\\fly.spr\t64,8");
  tick(2);
  missile.Paint();
  EXPECT_EQ(drawing.drawn, std::vector<std::string>{"\\fly.spr"});
}

// It only shows an effect, and must neither fly nor stay for ever.
TEST_F(KMissleTest, AnEffectEndsByItself) {
  launch("MoveKind\tLifeTime\tSpeed\tMissleHeight", "1\t1\t10\t9");
  const TMissleForShow show{.npc = SmallMap::kPlayer, .launcher = SmallMap::kPlayer};
  tick(3);
  // The launched missile must be gone first, so that the one counted below can only be the effect.
  EXPECT_TRUE(flying().empty());
  ASSERT_EQ(KMissle::CreateMissleForShow("\\steal.spr", "5,1,2", "", &show), 1);
  // Without a picture there is nothing to show, and 0 says that no missile was made.
  EXPECT_EQ(KMissle::CreateMissleForShow("", "5,1,2", "", &show), 0);
  tick(5);
  ASSERT_EQ(flying().size(), 1u);
  flying()[0]->Paint();
  tick(8);
  EXPECT_TRUE(flying().empty());
}

TEST_F(KMissleTest, SlotsAreHandedOutAgain) {
  SmallMap map(folder);
  const auto add = [] { return MissleSet->Add(0, SmallMap::kX, SmallMap::kY); };
  EXPECT_EQ(add(), 1);
  EXPECT_EQ(add(), 2);
  EXPECT_EQ(add(), 3);
  // The missile is removed first and its slot is then given back to the set; the next Add takes
  // slot 2 again before going on to 4.
  Missle[2].Remove();
  MissleSet->Remove(2);
  EXPECT_EQ(add(), 2);
  EXPECT_EQ(MissleSet->Add(0, 0, 0), -1);  // off the map
}

}  // namespace
