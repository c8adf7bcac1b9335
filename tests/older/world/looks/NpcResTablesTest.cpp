/*
 * Feeds small tab-separated tables and ini text to the lookup of how characters are drawn, then
 * asks for sprite files, the paint order of body parts, action numbers and state graphics. The
 * fixture's helpers put the files into the test's folder, and a test writes what it needs before
 * its first lookup. Most lookups go through the shared g_NpcResList. Two tests go on to draw a
 * KNpcRes made from it, to follow its effects and sounds over many frames.
 */
#include "older/world/looks/NpcResTables.h"

#include "core/UiSound.h"
#include "core/files/Paths.h"
#include "older/world/WorldTest.h"
#include "older/world/looks/KNpcRes.h"
#include "older/world/looks/KNpcResList.h"
#include "older/world/looks/NpcResFiles.h"
#include "older/world/shell/ClientValues.h"
#include "sandbox/data/OldPackWriter.h"

namespace {

class NpcResTablesTest : public WorldTest {
 public:
  // Takes a path as the game's constants spell it and makes it relative to the folder: backslashes
  // are turned round and one leading slash is dropped, so \settings\x.txt becomes settings/x.txt.
  void writeData(std::string name, const std::string& text) {
    std::ranges::replace(name, '\\', '/');
    folder.write(name.starts_with('/') ? name.substr(1) : name, text);
  }
  // An action's number is its place below the heading, from 0. Number 1 is therefore strike for
  // characters but walk for the others, and the expected numbers in the tests depend on this order
  // of rows.
  void writeActions() {
    writeData(npcres::kFolder + std::string(npcres::kCharacterActions), "Name\r\nstand\r\nstrike\r\n");
    writeData(npcres::kFolder + std::string(npcres::kNpcActions), "Name\r\nstand\r\nwalk\r\n");
    writeData(npcres::kStateGraphics,
              "No\tSprite\tPlace\tLoop\tFrom\tTo\tFrames\r\n1\t\\a.spr\tFoot\tLoop\t3\t7\t12\r\n");
    writeData("settings/npcres/menustate.txt", "State\tSprite\r\nteam\t\\t.spr\r\n");
  }
  // The cells of a row must follow the order of this heading. A row may end early: that of the
  // boar stops after the path and leaves its kind empty.
  void writeKinds(const std::string& rows) {
    writeData(npcres::kKinds, std::string("Type\t") + npcres::kKindColumn + "\t" + npcres::kPathColumn +
                                  "\t" + npcres::kPartsColumn + "\t" + npcres::kStyleOnFootColumn + "\t" +
                                  npcres::kSortColumn + "\tBody\r\n" + rows);
  }
};

// Gives an empty list if GetSort refuses. The 99s would show up in a comparison if GetSort left a
// slot unwritten; unused slots have to be -1.
std::vector<int> sorted(const CSortTable& table, int action, int direction, int frame, int count = 5) {
  std::vector<int> parts(static_cast<size_t>(count), 99);
  if (!table.GetSort(action, direction, frame, parts.data(), count)) parts.clear();
  return parts;
}

TEST_F(NpcResTablesTest, DrawsPartsInTheOrderOfDirectionOrFrame) {
  writeActions();
  std::string text = "[DEFAULT]\r\n";
  for (int i = 1; i <= 16; ++i) text += textf("Dir%d=0,1,2,3\r\n", i);
  // Keys count directions from 1 and the calls below from 0, so Dir2 is direction 1. In a Line the
  // first number is the frame and the rest are parts: Line1=4,3,2,1 gives 3, 2, 1 at frame 4,
  // whatever the direction. An action takes from [DEFAULT] each direction it doesn't list itself.
  text += "[stand]\r\nLine1=4,3,2,1\r\n[strike]\r\nDir2=0,2,1\r\nLine1=5,3\r\n";
  KIniFile file;
  file.LoadText(text);
  CActionName actions;
  ASSERT_TRUE(actions.Init(npcres::kCharacterActions));
  CSortTable table;
  ASSERT_TRUE(table.GetkTable(file, actions, 3));
  EXPECT_EQ(sorted(table, 0, 0, 0), (std::vector{1, 2, 3, -1, -1}));
  EXPECT_EQ(sorted(table, 0, 9, 4), (std::vector{3, 2, 1, -1, -1})) << "a line of its own for frame 4";
  EXPECT_EQ(sorted(table, 1, 1, 0), (std::vector{2, 1, -1, -1, -1})) << "an order of its own for direction 2";
  EXPECT_EQ(sorted(table, 1, 2, 0), (std::vector{1, 2, 3, -1, -1})) << "the usual one";
  EXPECT_EQ(sorted(table, 1, 2, 5), (std::vector{3, -1, -1, -1, -1}));
  EXPECT_TRUE(sorted(table, 0, 16, 0).empty());
  EXPECT_TRUE(sorted(table, -1, 0, 0).empty());
}

TEST_F(NpcResTablesTest, ShortOrdersAreRefusedOrFilledUp) {
  CActionName none;
  CSortTable table;
  KIniFile file;
  file.LoadText("[DEFAULT]\r\nDir1=0,1\r\n");
  EXPECT_FALSE(table.GetkTable(file, none, 3));
  EXPECT_TRUE(sorted(table, 0, 0, 0).empty());
  file.LoadText("[DEFAULT]\r\nDir1=0,1,2,3,4,5,6,7\r\n[a]\r\nDir1=0,3\r\n");
  writeData(npcres::kFolder + std::string("a.txt"), "Name\r\na\r\n");
  ASSERT_TRUE(none.Init("a.txt"));
  ASSERT_TRUE(table.GetkTable(file, none, 3));
  // Direction 15 would be Dir16, which neither section has. The table is accepted all the same,
  // and the gap reads as -1 in every slot.
  EXPECT_EQ(sorted(table, 0, 15, 0), (std::vector{-1, -1, -1, -1, -1}));
}

TEST_F(NpcResTablesTest, AnOrdinaryBodyIsOneSpriteForEachAction) {
  writeActions();
  writeKinds("boar\t\tspr\\boar\r\n");
  writeData(npcres::kOrdinarySprites, "Type\tstand\twalk\r\nboar\tst.spr\twlk\r\n");
  // Only stand has information here, and the first of its three numbers is the frame count. The
  // walk has to fall back on 16 frames.
  writeData(npcres::kOrdinaryInfo, "Type\tstand\twalk\r\nboar\t64,8,5\r\n");
  const KNpcResNode* const boar = g_NpcResList->AddNpcRes("boar");
  ASSERT_TRUE(boar);
  EXPECT_EQ(g_NpcResList->AddNpcRes("boar"), boar);
  const SpriteInfo* const stand = boar->sprite(6, 0, 0, 0);
  ASSERT_TRUE(stand);
  EXPECT_EQ(stand->file.text(), "\\spr\\boar\\st.spr");
  EXPECT_EQ(stand->frames, 64);
  EXPECT_EQ(boar->sprite(6, 1, 0, 0)->frames, 16) << "without information";
  // A shadow's file is the sprite's name with a b before the ending. It gets the ending even where
  // the table leaves it out, as with wlk.
  EXPECT_EQ(boar->shadows().GetFile(0)->file.text(), "\\spr\\boar\\stb.spr");
  EXPECT_EQ(boar->shadows().GetFile(1)->file.text(), "\\spr\\boar\\wlkb.spr");
  EXPECT_FALSE(boar->CheckPartExist(4));
  // An unknown type gives null, and its name is reported in a box.
  EXPECT_FALSE(g_NpcResList->AddNpcRes("wolf"));
  EXPECT_EQ(layer.boxes, std::vector<std::string>{"wolf"});
}

// One effect can take the place of another that hasn't ended.
TEST_F(NpcResTablesTest, AnEffectIsPlayedFromItsFirstFrameAndEnds) {
  // Stands in for the game's layer while it lives and notes which frames of the second effect are
  // drawn.
  struct Layer : GameLayer {
    Layer() { setGameLayer(this); }
    ~Layer() override { setGameLayer(nullptr); }
    void getIniDataForGame(int, const KRepresentUnit* first, DrawKind, bool, int, int, float) override {
      const auto* const image = static_cast<const KRUImage*>(first);
      if (image->szImage.text() == "\\short.spr") frames.push_back(image->nFrame);
    }
    std::vector<int> frames;
  } drawing;
  const SprPicture dot{1, 1, 0, 0, "\1\xFF\1"};
  folder.write("long.spr", sprFile(sprHeader(1, 1), "abc", std::vector(12, dot)));
  folder.write("short.spr", sprFile(sprHeader(1, 1), "abc", std::vector(4, dot)));
  writeActions();
  writeKinds("boar\t\tspr\\boar\r\n");
  writeData(npcres::kOrdinarySprites, "Type\tstand\twalk\r\nboar\tst.spr\twlk\r\n");
  KNpcRes body;
  ASSERT_TRUE(body.Init("boar", *g_NpcResList, 1));
  const auto draw = [&](int ticks) {
    while (ticks-- > 0) {
      tick();
      body.Draw(1, 0, 1, 0, 0);
    }
  };
  body.SetSpecialSpr("\\long.spr", 0);
  // Eight draws leave the effect of 12 pictures unfinished. The next eight are more than the short
  // one needs, so the exact list shows both that it doesn't go on from the frame count of the
  // first and that nothing of it is drawn after its end.
  draw(8);
  body.SetSpecialSpr("\\short.spr", 0);
  draw(8);
  EXPECT_EQ(drawing.frames, (std::vector{1, 2}));
}

TEST_F(NpcResTablesTest, ABlowIsHeardOnceHoweverOftenItIsDrawn) {
  constexpr int kTicks = 20, kPictures = 3;
  writeActions();
  writeKinds("boar\t\tspr\\boar\r\n");
  writeData(npcres::kOrdinarySprites, "Type\tstand\twalk\r\nboar\tst.spr\twlk\r\n");
  writeData(npcres::kOrdinarySounds, "Type\tstand\twalk\r\nboar\thit.wav\t\r\n");
  folder.write("sound/hit.wav", "x");
  KNpcRes body;
  ASSERT_TRUE(body.Init("boar", *g_NpcResList, 1));
  __pSound = &app().audio;
  m_SDcardDirPath = app().files.writableFolder();
  m_SDcardDirPathNoLine = m_SDcardDirPath.substr(0, m_SDcardDirPath.size() - 1);
  // Each of the 20 ticks is drawn three times, so one blow takes 60 draws but may add only one
  // sound. When the tick falls back from 19 to 0 a new blow begins, which must be heard again.
  for (int blow = 1; blow <= 2; ++blow) {
    for (int picture = 0; picture < kTicks * kPictures; ++picture)
      body.Draw(1, 0, kTicks, picture / kPictures, 0);
    EXPECT_EQ(test.sounds.size(), static_cast<size_t>(blow));
  }
  __pSound = nullptr;
}

TEST_F(NpcResTablesTest, APlayersPartsHaveTablesForStylesAndWeapons) {
  writeActions();
  writeKinds("MainMan\tSpecialNpc\tspr\\man\tparts.txt\tfoot.txt\torder.ini\tbody.txt\r\n");
  writeData("settings/npcres/parts.txt", "g\td\t1\r\n0\t\t\r\n1\t\tBody\r\n");
  writeData("settings/npcres/body.txt", std::string("Style\tstand\tstrike\t") + npcres::kSharedColumn +
                                            "\r\ncoat\ta.spr\t\t0\r\ngown\tb.spr\t\t1\r\n");
  writeData(std::string("settings/npcres/body") + npcres::kInfoEnding,
            "Style\tstand\tstrike\r\ncoat\t8,8\r\n");
  // Rows are weapons, columns are what the character does, and cells name an action. Doing 1 with
  // weapon 1 finds strike, which is action 1; with weapon 0 it finds a name that isn't in the list
  // of actions, hence -1.
  writeData("settings/npcres/foot.txt",
            "Weapon\tidle\thit\r\nfist\tstand\tnothing\r\nsword\tstand\tstrike\r\n");
  const KNpcResNode* const man = g_NpcResList->AddNpcRes("MainMan");
  ASSERT_TRUE(man);
  EXPECT_TRUE(man->CheckPartExist(4));
  EXPECT_EQ(man->sprite(4, 0, 0, 0)->file.text(), "\\spr\\man\\a.spr");
  EXPECT_EQ(man->sprite(4, 0, 1, 0)->file.text(), "\\spr\\npcres\\woman\\b.spr") << "the other sex's";
  EXPECT_EQ(man->GetActNo(1, 1, 0), 1);
  EXPECT_EQ(man->GetActNo(1, 0, 0), -1) << "no such action";
  EXPECT_EQ(man->GetActNo(1, 1, 1), -1) << "no table for riders";
}

TEST_F(NpcResTablesTest, StateGraphicsBeginAtOne) {
  writeActions();
  const CStateMagicTable& states = g_NpcResList->m_StateGraphics;
  EXPECT_EQ(states.GetInfo(1).file.text(), "\\a.spr");
  EXPECT_EQ(states.GetInfo(1).position, 2);
  EXPECT_EQ(states.GetInfo(1).behindTo, 7);
  // Number 2 has no row, and 0 and 501 lie outside the rows as well. All of them get an empty
  // record instead of a failure, and that record still counts one frame.
  for (int number : {0, 2, 501}) EXPECT_TRUE(states.GetInfo(number).file.empty()) << number;
  EXPECT_EQ(states.GetInfo(501).frames, 1);
}

// Missing backslashes are added but not doubled, and a leading .. doesn't lead out of the folder.
// An empty name stays empty, so that an empty cell doesn't turn into the path of a folder.
TEST(KNpcResNode, ComposesPaths) {
  EXPECT_EQ(KNpcResNode::ComposePathAndName("abc", "..\\x.spr"), "\\abc\\x.spr");
  EXPECT_EQ(KNpcResNode::ComposePathAndName("\\abc\\", "y.spr"), "\\abc\\y.spr");
  EXPECT_EQ(KNpcResNode::ComposePathAndName("", "y.spr"), "y.spr");
  EXPECT_EQ(KNpcResNode::ComposePathAndName("abc", ""), "");
}

}  // namespace
