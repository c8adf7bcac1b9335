/*
 * Checks the chat menu's handling of touches and the width of marked chat text. The menu tests
 * show the menu as a window, press its keys by their Vietnamese labels and look at what was
 * reached or opened. The text tests compare widths, since a mark that draws nothing must add none.
 */
#include "older/windows/OlderWindowTest.h"
#include "older/windows/chat/KuiChatList.h"
#include "older/windows/chat/KuiFaceSelector.h"
#include "older/windows/kit/Markup.h"

namespace {

using ChatMenuTest = OlderWindowTest;

TEST_F(ChatMenuTest, TakesTouchesOnItsBarAndItsDisabledKeys) {
  int reached = 0;
  // Lies below the menu and counts each touch that gets through to it. The count must stay 0 for
  // the title bar and the disabled key.
  Layer* const map = make<Layer>();
  map->listen({.began = [&reached](const Touch&) {
    ++reached;
    return true;
  }});
  show(map);
  show(KuiChatList::Chat_ListBoxMenu(true, [] {}, [] {}));
  for (const char* const place : {"Thiết lập hộp thoại", "Tin vắng"}) {
    const Node* const found = find(place);
    ASSERT_TRUE(found) << place;
    test.tap(found->toWorld({found->size().width / 2, found->size().height / 2}));
    EXPECT_EQ(reached, 0) << place;
  }
  test.tap({5, 5});
  EXPECT_EQ(reached, 1) << "beside the menu the map is played";
}

TEST_F(ChatMenuTest, ADoubleClickOpensTheEmoticonsAndTheNextPressClosesThem) {
  app().pictures.add("ui/textbg_1.png", {40, 20, 32, true, std::vector<uint8_t>(40 * 20 * 4)});
  Node* const menu = KuiChatList::Chat_ListBoxMenu(true, [] {}, [] {});
  show(menu);
  // Taken once, before the selector opens, so that the later tap hits the same point with the
  // selector open.
  const Vec2 key = engine::centerOf(*find("Biểu cảm"));
  // Runs a frame first, so that the press before it has taken effect, and then looks among the
  // menu's direct children.
  const auto isOpen = [&] {
    test.frame();
    return std::ranges::any_of(menu->children(),
                               [](Node* node) { return dynamic_cast<KuiFaceSelector*>(node) != nullptr; });
  };
  test.doubleClick(key);
  EXPECT_TRUE(isOpen());
  test.tap(key);
  EXPECT_FALSE(isOpen());
}

TEST_F(ChatMenuTest, MarksThatDrawNothingKeepNoBlanksApart) {
  const auto widthOf = [](const char* text) {
    const RefPtr<RichText> line = RichText::create();
    AddMarkedText(*line, text);
    return line->size().width;
  };
  EXPECT_FLOAT_EQ(widthOf("hi (:98) (:99) <c=red> <c> [Hệ thống]"), widthOf("hi [Hệ thống]"));
  EXPECT_GT(widthOf("(:D)"), 0) << "a smiley that players type";
}

TEST_F(ChatMenuTest, EmoticonsAreAlsoFoundInAFolderWithADamagedName) {
  const auto widthOf = [](const char* text) {
    const RefPtr<RichText> line = RichText::create();
    AddMarkedText(*line, text);
    return line->size().width;
  };
  // Measured before the sprite exists as well, which shows that a failed search isn't remembered:
  // the same mark is 24 wide as soon as the picture is there.
  EXPECT_EQ(widthOf("(:07)"), 0);
  fakeSprite("\\spr\\ui3\\����\\07.spr", {24, 24});
  EXPECT_EQ(widthOf("(:07)"), 24);
}

}  // namespace
