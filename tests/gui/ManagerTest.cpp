#include "gui/ZELGameGuiManager.h"
#include "gui/kit/Widgets.h"
#include "support/GameTest.h"

namespace {

using Manager = EmptySceneTest;
using Gui = ZELGameGuiManager;

struct Window : Layer {
  static Window* create() { return make<Window>(); }
};
constexpr WindowPlace kPlace{WindowParent::RunningScene};

TEST_F(Manager, ReopensAKeptWindowAndReleasesItAtTheEnd) {
  const WeakPtr<Window> window = Gui::getInstance()->openWindow<Window>(kPlace);
  EXPECT_EQ(window->z(), 300);
  window->removeFromParent();
  test.frame();
  EXPECT_EQ(Gui::getInstance()->openWindow<Window>(kPlace), window);
  EXPECT_EQ(Gui::getInstance()->openWindow<Window>(kPlace)->z(), 301);
  EXPECT_NE(Gui::getInstance()->openWindow<Window>({.slot = 1}), window);

  window->removeFromParent();
  Gui::destroyInstance();
  EXPECT_FALSE(window);
  EXPECT_FALSE(Gui::existingInstance());
  EXPECT_EQ(Gui::getNextZOrder(), 302) << "the counter outlives the manager";
}

TEST_F(Manager, ForgetsAWatchedWindowWhenItCloses) {
  Gui& gui = *Gui::getInstance();
  gui.replaceWindow<Window>(kPlace);
  Window* const second = gui.replaceWindow<Window>(kPlace);
  EXPECT_EQ(scene().children(), std::vector<Node*>{second});
  second->removeFromParent();
  EXPECT_FALSE(gui.window<Window>());
}

TEST_F(Manager, StopsWaitingForThePortableShopAfterFiveSeconds) {
  Gui::getInstance()->setPortableShopPending(true);
  test.run(4.9f);
  EXPECT_TRUE(Gui::getInstance()->IsPortableShopPending());
  test.run(0.2f);
  EXPECT_FALSE(Gui::getInstance()->IsPortableShopPending());
}

TEST_F(Manager, ShowsOnlyTheNewestToastAndRestartsItsTime) {
  const auto toast = [&] { return scene().child("__global_toast__"); };
  Gui::showToast("<only markup>");
  test.frame();
  EXPECT_FALSE(toast());

  Gui::showToast("một");
  Gui::showToast("[hai]", 0xFF0000);
  Gui::showToast("[hai]", 0);
  test.frame();
  EXPECT_EQ(toast()->child<Label>(1)->text(), "(hai)");
  EXPECT_EQ(toast()->child<Label>(1)->style().font, "fonts/font_do.fnt");
  test.run(3.3f);
  Gui::showToast(std::string(300, 'W'));
  test.run(2.9f);
  EXPECT_EQ(toast()->opacity(), 255);
  EXPECT_LT(toast()->size().width, kit::screenSize().width);
  test.run(0.7f);
  EXPECT_FALSE(toast());
}

TEST_F(Manager, PicksTheNoticeFontByColor) {
  const struct {
    unsigned color;
    std::string font;
    float size;
  } cases[] = {{0, "vang", 22},        {0xFFFF3C3C, "do", 22}, {0xB57777, "do", 22},  {0xB47777, "vang", 22},
               {0xC000C0, "vang", 24}, {0x4F4F4F, "den", 22},  {0x504F4F, "vang", 22}};
  for (const auto& c : cases) {
    float size = 0;
    EXPECT_EQ(Gui::getNotificationBMFont(c.color, size), "fonts/font_" + c.font + ".fnt") << c.color;
    EXPECT_EQ(size, c.size) << c.color;
  }
}

TEST_F(Manager, ScrollsOneSystemLineAcrossTheScreen) {
  Gui::AddServerSystemMessage("cũ");
  Gui::AddServerSystemMessage("<b>[mới]");
  ASSERT_EQ(scene().children().size(), 1u);
  const WeakPtr<Label> line = scene().child<Label>("__sys_msg_run__");
  EXPECT_EQ(line->text(), "(mới)");
  test.run(2);
  EXPECT_NEAR(line->box().x, kit::screenSize().width - 160, 3);
  test.run(15);
  EXPECT_FALSE(line);
}

TEST_F(Manager, WritesMoneyInItsUnits) {
  const std::pair<uint32_t, std::string> cases[] = {{0, "0"},
                                                    {100, "1 Lượng"},
                                                    {10000, "1 Đĩnh"},
                                                    {10005, "1 Đĩnh 5 Đồng"},
                                                    {1234567, "123 Đĩnh 45 Lượng 67 Đồng"}};
  for (const auto& [amount, text] : cases) EXPECT_EQ(Gui::createMoneyRichText(amount, "", 14)->text(), text);
}

TEST_F(Manager, CentersTwoButtonsInARow) {
  Button *const a = Button::create(), *const b = Button::create();
  a->setSize({100, 30});
  b->setSize({80, 30});
  Gui::placeTwoButtonRow(a, b, 300, 7);
  EXPECT_EQ(a->position(), (Vec2{103, 7}));
  EXPECT_EQ(b->position(), (Vec2{207, 7}));
  Gui::placeTwoButtonRow(a, b, 150, 7);
  EXPECT_EQ(a->position().x, 60);
  EXPECT_EQ(Gui::twoButtonRowMinWidth(a, nullptr), 134);
}

TEST_F(Manager, ScrollsATallItemTipAndLaysItOutAgain) {
  Node* const tooltip = Panel::create({200, 2000});
  const std::vector<Button*> buttons = {Gui::createCommonButton("Dùng"), nullptr,
                                        Gui::createCommonButton("Bán"), Gui::createCommonButton("Bỏ")};
  LayerColor* const panel = Gui::buildItemTipPanel(tooltip, buttons);
  const Rect button = buttons[0]->box();
  EXPECT_FLOAT_EQ(panel->size().height, 0.99f * kit::screenSize().height);
  EXPECT_FLOAT_EQ(panel->size().width, 220 + button.width);
  EXPECT_FLOAT_EQ(dynamic_cast<ScrollView&>(*tooltip->parent()->parent()).size().height,
                  panel->size().height - 20);

  const size_t children = panel->children().size();
  tooltip->setSize({200, 40});
  Gui::relayoutItemTipPanel(panel, tooltip, buttons, 24);
  EXPECT_EQ(panel->children().size(), children) << "one background, one border, no scroll view";
  EXPECT_EQ(tooltip->parent(), panel);
  EXPECT_NEAR(panel->size().height, 3 * button.height + 10, 0.01);
  EXPECT_NEAR(buttons[3]->box().y, 10, 0.01);
}

}  // namespace
