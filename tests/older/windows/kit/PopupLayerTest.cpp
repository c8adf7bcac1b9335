/*
 * Builds a popup with a stretched panel, a title, a text and two tagged buttons, then taps one of
 * them. The callback must receive that very button, and the popup must be gone afterwards.
 */
#include "older/windows/unused/PopupLayer.h"

#include "older/windows/OlderWindowTest.h"

namespace {

TEST_F(OlderWindowTest, APopupTellsWhichButtonClosedIt) {
  EXPECT_FALSE(PopupLayer::create("\\popup.spr", true)) << "its picture is missing";
  fakeSprite("\\popup.spr", {200, 100});
  PopupLayer* const popup = PopupLayer::create("\\popup.spr", true);
  popup->setPanelSize({300, 200});
  popup->setTitle("News", 20);
  popup->setContentText("It rains", 16, 20, 120);
  popup->addButton("", "", "Stay", 1);
  popup->addButton("", "", "Leave", 2);
  for (const int tag : {1, 2})
    popup->getMenuButton()->child<Button>(tag)->setSize({80, 30});  // without pictures they have none
  int pressed = 0;
  popup->setCallbackFunc([&pressed](Node* button) { pressed = button->tag(); });
  show(popup);
  const Vec2 middle{app().screen.visibleSize().width / 2, app().screen.visibleSize().height / 2};
  // The panel is stretched to a height of 200, so its top is 100 above the middle and the title 35
  // below that, at +65. By the sprite's own height of 100 it would be at +15.
  EXPECT_EQ(popup->getLabelTitle()->position(), middle + (Vec2{0, 100 - 35})) << "of the stretched panel";
  EXPECT_TRUE(find("It rains"));
  ASSERT_TRUE(test.tap(*popup->getMenuButton()->child<Button>(2)));
  EXPECT_EQ(pressed, 2);
  EXPECT_FALSE(find("News"));
}

}  // namespace
