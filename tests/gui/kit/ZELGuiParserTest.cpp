/*
 * Writes small picture packs and XML layouts into a temporary data folder, parses them and checks
 * the nodes that result. Layout rectangles count from the upper left of a 1024 x 768 area while
 * nodes count from the lower left, so an item's y becomes 768 - top - height. The tests look
 * elements up by id and then read their boxes, sprites or hit results. read() has to run first, as
 * it writes the pictures before the layout that names them.
 */
#include "gui/kit/ZELGuiParser.h"

#include <gtest/gtest.h>

#include "res/DataFolder.h"
#include "res/SamplePictures.h"
#include "res/sprites/ZELPakManager.h"
#include "sandbox/data/GrpWriter.h"

namespace {

struct GuiParser : testing::Test {
  DataFolder data;
  std::unique_ptr<ZELGuiParser> layout;

  // The manager is shared by the whole program, so it is dropped before the next test brings its
  // own folder.
  ~GuiParser() override { ZELPakManager::destroyInstance(); }

  // Frames 0, 1 and 2 of group 1 of "ui\main" are 40, 41 and 42 wide.
  void read(const std::string& items) {
    GrpWriter group;
    for (const int width : {40, 41, 42}) group.frame(sample::plain(width, 20, kWhite), kRuns5551);
    data.write("data/ui/main/00001.grp", group.file());
    layout = ZELGuiParser::create(
        data.write("a.xml", "<gui><dialog><controls>" + items + "</controls></dialog></gui>"));
    ASSERT_TRUE(layout);
  }
  Node* node(int id) { return layout->getElement(id)->node; }
};

TEST_F(GuiParser, RefusesWhatIsNoLayout) {
  EXPECT_FALSE(ZELGuiParser::create("missing.xml"));
  // Empty and unclosed text, a wrong root and a root without a dialog are refused. In the last one
  // the second dialog has controls, but only the first is looked at.
  for (const char* text : {"", "<gui><dialog><controls>", "<a><dialog><controls/></dialog></a>", "<gui/>",
                           "<gui><dialog/><dialog><controls/></dialog></gui>"})
    EXPECT_FALSE(ZELGuiParser::createFromText(text)) << text;
}

TEST_F(GuiParser, PlacesTextsFromTheUpperLeft) {
  read(R"(<item id="1" type="Static" rect="100,50,200,40">not shown</item>
          <item id="2" type="EditBox" rect="10,700,120,30"/>
          <item id="3" type="Slider" rect="1,2,3,4,5"/>
          <item id="4" type="Table" rect="1,2,3,4"/>
          <item type="Static"/><item id="-1" type="Static"/>
          <item id="5" type="Static"/><item id="5" type="ComboBox"/>)");
  EXPECT_EQ(layout->getRootNode()->size(), (Size{1024, 768}));
  // 768 - 50 - 40 = 678; for the edit box, 768 - 700 - 30 = 38.
  EXPECT_EQ(layout->getText(1)->position(), (Vec2{100, 678}));
  EXPECT_EQ(layout->getText(1)->text(), "");
  EXPECT_EQ(layout->getTextField(2)->box(), (Rect{10, 38, 120, 30}));
  EXPECT_EQ(layout->getTextField(2)->placeholder(), "Nhập...");
  EXPECT_EQ(layout->getElement(3)->rect, Rect{}) << "five numbers are no rectangle";
  EXPECT_EQ(static_cast<Label*>(node(3))->text(), "Slider");
  // A lookup of the wrong type, of an unknown id or of -1 gives null. The Table does have an
  // element, but one without a node.
  EXPECT_FALSE(layout->getText(3) || layout->getTextField(1) || layout->getText(9) || layout->getElement(-1));
  EXPECT_FALSE(node(4));
  EXPECT_EQ(layout->getElement(5)->type, "ComboBox");
  // Ids 1, 2 and 3 give a node each and id 5 gives two, though a lookup of 5 finds the later item.
  // Items without an id or with -1 add none.
  EXPECT_EQ(layout->getRootNode()->children().size(), 5u) << "both nodes of id 5 stay";
}

TEST_F(GuiParser, CutsScalesAndPlacesPictures) {
  // 2 x 1 pixels that belong at (30, 40) from the upper left.
  data.write("data/own/001/00000.tga", std::vector<uint8_t>{0, 0, 2, 0,  0,    0, 0, 0, 30,  0, 40, 0, 2,
                                                            0, 1, 0, 32, 0x28, 9, 9, 9, 255, 9, 9,  9, 255});
  read(R"(<item id="1" type="Image" rect="5,8,30,60" pack="data\ui\main.grp" group="1" frame="1" scale="2"/>
          <item id="2" type="Button" pack="data/own.gl" group="1" frame="0"/>
          <item id="3" type="Image" pack="ui\main" group="1"/>
          <item id="4" type="Button" pack="ui\main" group="2" frame="0"/>)");
  // The frame is 41 x 20: its width is cut to 30 and its height stays 20, and then scale 2 makes
  // 60 x 40. The rectangle's own height of 60 sets the position: 768 - 8 - 60 = 700.
  EXPECT_EQ(node(1)->box(), (Rect{5, 700, 60, 40})) << "cut to 30, but never larger than it is";
  // Without a rectangle the picture's own offset places it: 768 - 40 - 1 = 727.
  EXPECT_EQ(node(2)->box(), (Rect{30, 727, 2, 1}));
  EXPECT_EQ(layout->checkButtonHit({31, 727.5f}), 2) << "where it is seen";
  // An image that names no frame and a button whose group does not exist get no node.
  EXPECT_FALSE(node(3) || node(4));
}

TEST_F(GuiParser, ShowsButtonsPressedOrHidden) {
  read(R"(<item id="8" type="Button" rect="100,748,40,20" pack="ui\main" group="1" frame="0"/>
          <item id="7" type="Button" rect="120,748,40,20" pack="ui\main" group="1" frame="0"/>)");
  const ZELGuiParser::Element& button = *layout->getElement(8);
  const auto shown = [&] {
    return std::pair(button.normalSprite->isVisible(), button.pressedSprite->isVisible());
  };
  // The width of 42 shows that the pressed picture is frame 2, not frame 1.
  EXPECT_EQ(button.pressedSprite->box(), (Rect{100, 0, 42, 20}));
  EXPECT_EQ(shown(), std::pair(true, false));
  EXPECT_EQ(layout->checkButtonHit({99, 10}), -1);
  // Both buttons cover x = 130, and 8, which comes first in the layout, is the one hit. Once it is
  // hidden, the press falls through to 7.
  EXPECT_EQ(layout->checkButtonHit({130, 10}), 8);

  layout->setButtonState(8, true);
  EXPECT_EQ(shown(), std::pair(false, true));
  layout->setElementVisible(8, false);
  EXPECT_EQ(shown(), std::pair(false, false));
  EXPECT_EQ(layout->checkButtonHit({130, 10}), 7);

  layout->setButtonState(8, true);
  layout->setVisible(false);
  // Hiding the whole layout releases its buttons, so the normal sprite is the one switched on
  // again although the root hides both.
  EXPECT_EQ(shown(), std::pair(true, false));
  EXPECT_FALSE(layout->getRootNode()->isVisible());
}

}  // namespace
