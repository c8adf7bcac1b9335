/*
 * Checks windows built from XML layouts: where controls land, what unreadable layouts give, and
 * how windows are raised, dragged, closed and ordered. ZELGuiDialog::create() takes a path, so
 * openDialog() wraps the items with layoutOf(), writes them to a file and adds the resulting
 * dialog to the running scene.
 */
#include "engine/scene/Touches.h"
#include "gui/kit/LayoutReader.h"
#include "gui/kit/Widgets.h"
#include "gui/kit/ZELGuiDialog.h"
#include "gui/kit/ZOrder.h"
#include "res/sprites/ZELPakManager.h"
#include "support/GameTest.h"

namespace {

using Dialog = EmptySceneTest;

std::string layoutOf(const std::string& items) {
  return R"(<gui><dialog rect="0,0,800,480"><controls>)" + items + "</controls></dialog></gui>";
}

ZELGuiDialog* openDialog(const std::string& items) {
  app().files.write("dialog.xml", engine::bytesOf(layoutOf(items)));
  return app().scenes.running()->add(ZELGuiDialog::create(app().files.writableFolder() + "dialog.xml"), {});
}

TEST_F(Dialog, PlacesItsItemsFromTheTopLeftAndSkipsBrokenOnes) {
  ZELGuiDialog& dialog = *openDialog(R"(
    <item id="1" type="Unknown" rect="0,0,9,9"/> <item id="2" type="Button"/> <item id="3" type="Button" rect="1,2,3"/>
    <item id="4" type="Button" rect="10,20,100,30,77">Mở</item>
    <item id="5" type="Static" rect="5,5,0,0" pack="nothing" group="1" frame="1">Tên</item>
    <item id="6" type="Image" rect="5,5,0,0" pack="items" group="0" frame="1"/>
    <item id="7" type="ListBox" rect="0,100,200,50"/> <item id="8" type="ItemCell" rect="0,0,40,40"/>)");
  // Of eight items, three are dropped: the unknown type, the one without a rect and the one with
  // three numbers. A fifth number, as in item 4, does no harm.
  EXPECT_EQ(dialog.layout()->children().size(), 5u);
  // Layout files count y from the top and nodes from the bottom: 480 - 20 - 30 = 430, and for the
  // list box 480 - 100 - 50 = 330.
  EXPECT_EQ(dialog.getButton(4)->box(), (Rect{10, 430, 100, 30}));
  EXPECT_EQ(dialog.getButton(4)->title()->text(), "Mở");
  EXPECT_EQ(dialog.getLabel(5)->size(), (Size{40, 40}));
  EXPECT_EQ(dialog.control<ScrollView>(7)->box(), (Rect{0, 330, 200, 50}));
  EXPECT_TRUE(dialog.getLayout(8)->isTouchable());
  // Control 5 exists but is a Static, so asking for it as a button gives null.
  EXPECT_FALSE(dialog.getButton(5));

  const Node& picture = *dialog.getControl(6)->child("picture");
  const Vec2 offset = ZELPakManager::getInstance()->getTextureOffset({"items", 0, 1});
  EXPECT_EQ(dialog.getControl(6)->size(), picture.size());
  EXPECT_EQ(picture.position(), (Vec2{offset.x, picture.size().height - offset.y}));
}

TEST_F(Dialog, HasNoLayoutIfTheFileIsNone) {
  for (const char* xml : {"", "<gui>", "<gui/>", "<dialog/>"}) EXPECT_FALSE(kit::parseLayout(xml)) << xml;
  // create() returns a dialog even when the file is missing, so it is layout() that has to be
  // checked.
  EXPECT_FALSE(ZELGuiDialog::create("gui/missing.xml")->layout());
}

TEST_F(Dialog, IsRaisedAndDraggedByItsLayoutOnly) {
  ZELGuiDialog& dialog = *openDialog("");
  test.frame();
  // The point lies outside the centred layout, so the touch passes through and the dialog keeps
  // its z.
  EXPECT_FALSE(test.tap(Vec2{5, 5}));
  EXPECT_EQ(dialog.z(), 0);
  EXPECT_FALSE(app().touches.rightClick({5, 5}));
  EXPECT_TRUE(app().touches.rightClick({300, 300})) << "it would use an item of the bag behind the window";
  test.run(1);
  test.press({300, 300});
  // The press alone raises the dialog, before any movement.
  EXPECT_EQ(dialog.z(), zorder::kCounterStart);
  test.drag({340, 280});
  test.lift();
  EXPECT_LT(dialog.layout()->position().distance(kit::screenCenter() + Vec2{40, -20}), 0.01f);
}

TEST_F(Dialog, PrefersButton10ToTheCloseBox) {
  const std::string closeBox = R"(<item type="CloseBox" rect="0,0,40,40"/>)";
  // The weak pointer turns null once the dialog is destroyed, which is how the test sees that it
  // closed. While button 10 exists, tapping the close box leaves the dialog open.
  WeakPtr<ZELGuiDialog> dialog =
      openDialog(closeBox + R"(<item id="10" type="Button" rect="99,0,60,40">Đóng</item>)");
  tapAll({"CloseBox"});
  EXPECT_TRUE(dialog);
  tapAll({"Đóng"});
  EXPECT_FALSE(dialog);
  dialog = openDialog(closeBox);
  tapAll({"CloseBox"});
  EXPECT_FALSE(dialog);
}

TEST_F(Dialog, KeepsItsOrderAndStaysUnderTheFixedBandsWhenTheCounterRunsOut) {
  Node* const hud = scene().add(make<Node>(), {}, zorder::kHud);
  Node* const panel = scene().add(make<Node>(), {}, zorder::atLeast(zorder::kLowPanel));
  Node* const first = scene().add(make<Node>(), {}, zorder::next());
  Node* const second = scene().add(make<Node>(), {}, zorder::next());
  Node* const fixed = scene().add(make<Node>(), {}, zorder::kPanel);
  // Enough raises to use up the counter. Afterwards first must still be above second, and both
  // must stay between the low panel and the fixed band.
  for (int i = 0; i < 20'000; ++i) zorder::raise(first);
  // Raising a node of a fixed band must not pull it into the counter's range, so its z stays
  // kPanel.
  zorder::raise(fixed);
  EXPECT_EQ(scene().children(), (std::vector{hud, panel, second, first, fixed}));
  EXPECT_EQ(fixed->z(), zorder::kPanel);
}

}  // namespace
