/*
 * Checks the catalogs of effects, emotions and faces, which are read from XML files in the data
 * folder. Each test writes its files before it asks for an instance, then looks up entries, among
 * them repeated, incomplete and malformed ones.
 */
#include "render/RenderTest.h"
#include "render/catalogs/ZELEffectManager.h"
#include "render/catalogs/ZELEmotionInfo.h"
#include "render/catalogs/ZELFaceInfo.h"

using CatalogsTest = RenderTest;

TEST_F(CatalogsTest, TheEffectFileAddsToTheBuiltInEntries) {
  data.write("datas/effect.xml", R"(<other><eff Name="Caiji1" FileName="x" Frame="3"/><eff Name="NoFile"/>
                                    <npc type="21" effect="Caiji1"/><npc type="x" effect="Caiji1"/></other>)");
  ZELEffectManager& effects = *ZELEffectManager::getInstance();
  EXPECT_EQ(effects.getEffect("PearlFrontcangku1")->offsetY, -230);
  EXPECT_EQ(effects.getEffect("Caiji1")->frame, 3);
  EXPECT_EQ(effects.getEffect("Caiji1")->group, 0);
  // An entry without a FileName is left out.
  EXPECT_FALSE(effects.getEffect("NoFile"));
  EXPECT_EQ(effects.effectNameForNpcType(21), "Caiji1");
  // The npc type "x" is not a number and must not end up as type 0.
  EXPECT_EQ(effects.effectNameForNpcType(0), "");
}

TEST_F(CatalogsTest, EmotionsAreFoundByKeyAndRepeatedIdsAreMerged) {
  data.write("datas/emotiondesc.xml", R"(<emotion><icon id="5" animation="9" desc1="a" desc2="b"/>
                                         <icon id="5" desc2="c"/><icon id="2147483647"/></emotion>)");
  const ZELEmotionInfo& info = *ZELEmotionInfo::getInstance();
  // The key is 1000 + id. The largest int has no room for that sum, so its icon is left out.
  EXPECT_EQ(info.getAnimation(1005), 5);
  EXPECT_EQ(info.getAnimation(5), 0);
  ASSERT_EQ(info.emotions().size(), 1u);
  EXPECT_EQ(info.emotions().at(1005).desc1, "a");
  // The repeated icon changes only what it gives: desc2 becomes "c" and desc1 stays.
  EXPECT_EQ(info.emotions().at(1005).desc2, "c");
}

TEST_F(CatalogsTest, FaceCodesBecomeCharactersAndBack) {
  data.write("datas/face.xml", R"(<faces><face id="1" pic="0"><esc>#1</esc><esc>#one</esc><esc>:D</esc></face>
    <face id="12" pic="-1"><esc>#12</esc></face><face id="4095" pic="0"><esc>#z</esc></face></faces>)");
  const ZELFaceInfo& faces = *ZELFaceInfo::getInstance();
  // The longest code wins, #12 over #1, and face 12 becomes the character U+F000 + 12. The literal
  // is split because the 3 would otherwise be read as part of the hex escape.
  EXPECT_EQ(faces.escToPicChar("a#123"),
            "a\xef\x80\x8c"
            "3");
  EXPECT_EQ(faces.escToPicChar("#z :D #x #"), "\xef\xbf\xbf :D #x #");
  // Whichever code was typed, the first one listed for the face comes back.
  EXPECT_EQ(faces.picCharToEsc(faces.escToPicChar("chào #one")), "chào #1");
  // A character without a face, a cut-off character and stray bytes all pass through unchanged.
  for (const char* text : {"\xef\x80\x82", "\xef\x80", "\x80\xff"}) EXPECT_EQ(faces.picCharToEsc(text), text);

  addGroup("icons", 2, 1, 2, 40, 32);
  // The picture of 40 x 32 shrinks to the height asked for and keeps its proportions, but it is
  // not enlarged.
  EXPECT_EQ(faces.createFaceNode(1, 16)->size(), (Size{20, 16}));
  EXPECT_EQ(faces.createFaceNode(1, 64)->size(), (Size{40, 32}));
  EXPECT_FALSE(faces.createFaceNode(12, 16));
}

TEST_F(CatalogsTest, BrokenFilesLeaveThemUsable) {
  for (const char* name : {"effect", "emotiondesc", "face"})
    data.write(textf("datas/%s.xml", name), "<a><b></a>");
  EXPECT_TRUE(ZELEffectManager::getInstance()->getEffect("Caiji1"));
  EXPECT_TRUE(ZELEmotionInfo::getInstance()->emotions().empty());
  EXPECT_EQ(ZELFaceInfo::getInstance()->escToPicChar("#1"), "#1");
}
