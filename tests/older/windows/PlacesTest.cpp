// Windows measure their panels: with a panel of any size, keys stand where the game's own pictures have room
// for them.
#include "older/windows/OlderWindowTest.h"
#include "older/windows/character/KuiRoleState.h"
#include "older/windows/crafting/CraftingFiles.h"
#include "older/windows/crafting/CraftingWindow.h"
#include "older/windows/items/KuiItem.h"
#include "older/windows/items/KuiItemEx.h"
#include "older/windows/items/KuiItemKuo.h"
#include "older/windows/items/KuigetMoney.h"
#include "older/windows/items/KuistoreBox.h"
#include "older/windows/kit/AmountBox.h"
#include "older/windows/kit/PanelPlace.h"
#include "older/windows/maps/KuiMaxMap.h"
#include "older/windows/options/KuiEscInfo.h"
#include "older/windows/people/KuiTeam.h"
#include "older/windows/shops/KuiDynamicShop.h"
#include "older/windows/shops/KuiShop.h"
#include "older/windows/talk/KuiTalkDialog1.h"
#include "older/windows/tasks/KuiTaskInfo.h"
#include "older/windows/trade/KuiGive.h"
#include "older/windows/trade/KuiPlayerShop.h"
#include "older/windows/trade/KuiPlayerTrade.h"
#include "older/windows/trade/KuiSellItem.h"
#include "older/windows/vn/character/KuiRoleStateVN.h"
#include "older/windows/vn/guild/GuildBoxes.h"
#include "older/windows/vn/items/KuistoreBoxVN.h"
#include "older/windows/vn/people/KuiFriendListVN.h"
#include "older/windows/vn/skills/KuiskillVN.h"

namespace {

using namespace panelSize;

// Gives a window's own create, with its arguments fixed at compile time, the plain signature that
// Case::open needs. The derived pointer becomes a Node* on return. Rows whose arguments are built
// from braces use a lambda without captures instead, which turns into the same kind of pointer.
template <class Window, auto... kArguments>
Node* create() {
  return Window::create(kArguments...);
}

// One row of the table: which window to open, which picture gives it its size, and which node must
// stand where.
struct Case {
  const char* panel;  // its picture
  Node* (*open)();
  // Also faked as a picture. In the row of KuiTalkDialog1 it is no path at all, and only its use
  // as the node's name matters there.
  const char* what;  // a sprite that stands on it
  // Written in terms of the panel's width and height, and worked out only when a size is known.
  // For {W / 2 + 70, 21}, a panel 260 wide gives x = 200 and one 420 wide gives x = 280.
  PanelPlace at;
  // A row without a fifth value looks for its node by the sprite's path. The default reads the
  // member above, so this one has to stay behind it.
  const char* name = what;  // of its node
};

// A window may have several rows, one for each key that is checked. Such rows repeat the panel's
// path, which does no harm because every panel gets the same size within one run.
const Case kCases[] = {
    {"\\spr\\ui3\\UiGetStrings\\UiGetStrings.spr",
     []() -> Node* { return AmountBox::create({}, {}); },
     "\\spr\\ui3\\UiGetStrings\\huybo.spr",
     {W / 2 + 70, 21},
     "cancel"},
    {"\\spr\\ui3\\older\\market.spr",
     create<KuiDynamicShop, 0>,
     "\\spr\\ui3\\older\\market_arrow.spr",
     {W / 2 + 155, 51},
     "next"},
    {"\\spr\\Ui3\\系统\\系统2.spr",
     create<KuiEscInfo>,
     "\\spr\\ui3\\older\\system_quit.spr",
     {W / 2, H - 15}},
    {"\\spr\\Ui3\\系统\\系统2.spr",
     create<KuiEscInfo>,
     "\\spr\\ui3\\older\\system_offline.spr",
     {W / 2, H - 130}},
    {"\\ui\\friend\\friendBg.spr", create<KuiFriendListVN>, "\\ui\\friend\\btn_soden.spr", {W / 2, H - 79}},
    {"\\Spr\\Ui3\\储物箱\\取钱2.spr",
     create<KuigetMoney, 0>,
     "\\ui\\task\\btn_cancel_small.spr",
     {W / 2 + 32, 14}},
    {"\\spr\\ui3\\older\\give.spr",
     []() -> Node* { return KuiGive_New::create({}, 0); },
     "\\spr\\ui3\\older\\give_ok.spr",
     {W / 2 - 38, 45},
     "confirm"},
    {"\\spr\\Ui3\\道具\\道具面板3.spr",
     create<KuiItem>,
     "\\spr\\Ui3\\主界面\\图标\\快捷栏.spr",
     {W / 2 + 56, 113}},
    {"\\spr\\ui3\\older\\companion.spr",
     create<KuiItemEx>,
     "\\spr\\ui3\\older\\companion_tidy.spr",
     {W + 20, H / 2 - 15}},
    {"\\spr\\ui3\\older\\box.spr", create<KuiItemKuo>, "\\spr\\ui3\\older\\box_3.spr", {155, H - 47}},
    {"\\spr\\Ui3\\activityguide\\activityguideui.spr",
     create<KuiMaxMap>,
     "\\spr\\Ui3\\activityguide\\closebutton.spr",
     {W / 2, 13},
     "close"},
    {"\\spr\\Ui3\\activityguide\\activityguideui.spr",
     create<KuiMaxMap>,
     "\\spr\\Ui3\\activityguide\\closebutton.spr",
     {W / 2 + 100, H - 19},
     "place"},
    {"\\spr\\ui3\\UiPlayerShop\\UiPlayerShop.spr",
     []() -> Node* { return KuiPlayerShop::create({.name = "Mai"}); },
     "\\ui\\item\\btn_close_big.spr",
     {W / 2, 20}},
    {"\\spr\\ui3\\older\\trade.spr",
     []() -> Node* { return KuiPlayerTrade::create({.name = "Mai"}); },
     "\\spr\\ui3\\older\\trade_lock.spr",
     {W / 2 - 140, 20},
     "lock"},
    {"\\spr\\ui3\\older\\role.spr",
     create<KuiRoleState>,
     "\\spr\\ui3\\older\\role_add.spr",
     {W - 45, H / 2 + 33},
     "add points"},
    {"\\ui\\rolestate\\rolestate.spr",
     create<KuiRoleStateVN>,
     "\\ui\\common\\btn_close_4.spr",
     {W / 2, 24},
     "close"},
    {"\\spr\\ui3\\older\\stall.spr",
     create<KuiSellItem>,
     "\\spr\\ui3\\older\\stall_price.spr",
     {W / 2 - 3, 113},
     "price"},
    {"\\spr\\ui3\\older\\shop.spr",
     create<KuiShop, 0>,
     "\\spr\\ui3\\older\\shop_next.spr",
     {W / 2 + 50, 70},
     "next"},
    {"\\ui\\skill\\skillbox.spr", create<KuiskillVN>, "\\ui\\item\\btn_close_big.spr", {W / 2, 17}, "close"},
    {"\\spr\\ui3\\older\\store.spr",
     create<KuistoreBox>,
     "\\spr\\ui3\\older\\store_box.spr",
     {W / 2 + 65, 75}},
    {"\\ui\\store\\storebox.spr", create<KuistoreBoxVN>, "\\ui\\item\\btn_close_big.spr", {W / 2, 20}},
    {"\\update10\\spr\\ui3\\uitalkdialog\\main_talk.spr",
     []() -> Node* { return KuiTalkDialog1::create("?", KuiTalkDialog1::TradeRequest, 1, "", {}); },
     "refuse",
     {W / 2 + 70, 40}},
    {KuiTaskInfo::plainStyle().panel,
     create<KuiTaskInfo>,
     KuiTaskInfo::plainStyle().close,
     {W / 2 - 9, 13},
     "close"},
    {"\\Spr\\Ui3\\组队\\组队2.spr",  // its keys are placed by their lower left corners
     create<KuiTeam>,
     "\\Spr\\Ui3\\组队\\踢出队伍.spr",
     {W / 2 + 20, 153},
     "kick"},
    {"\\ui\\tong\\tongdiary\\diarybox.spr",
     create<KuiTongDiaryVN>,
     "\\ui\\tong\\tongdiary\\btn_save.spr",
     {W / 2 - 70, 12},
     "confirm"},
    {craftingFile::kPanel, create<KuiWenGamgItem>, craftingFile::kAtlasTab, {340, H - 33}, "Atlas"},
};

// The parameter is the size given to all panels, so each size is a test of its own with a new
// scene and a new world behind it.
class PlacesTest : public OlderWindowTest, public testing::WithParamInterface<Size> {};

// Fakes the pictures of all rows first, then opens the windows one by one and compares the
// position of the named node with the row's place.
TEST_P(PlacesTest, FollowTheSizeOfThePanel) {
  const Size panel = GetParam();
  for (const Case& c : kCases) {
    fakeSprite(c.panel, panel);
    // The key's size stays the same while the panel's varies, so that a key which moves can only
    // have followed the panel.
    fakeSprite(c.what, {40, 20});
  }
  for (const Case& c : kCases) {
    // The reference keeps the window alive after it has left the scene at the end of the round.
    const RefPtr<Node> window = c.open();
    // A failed assertion in show() ends only show() itself. The loop goes on to the search, and it
    // is the assertion there that ends the test.
    show(window.get());
    const Node* const found = find(c.name);
    // Has to end the test, because the node is used right after it. A wrong position is only
    // noted, so the other rows are still checked.
    ASSERT_TRUE(found) << c.what;
    EXPECT_EQ(found->position(), c.at.on(panel)) << c.what;
    // Names such as "close", "next" and "confirm" occur in several windows, and the search covers
    // the whole screen. A window left behind could answer for the next row.
    window->removeFromParent();
  }
}
// The sizes differ in width and in height. A key set at a fixed number where its row names W or H
// can match one of them at most.
INSTANTIATE_TEST_SUITE_P(Panels, PlacesTest, testing::Values(Size{260, 300}, Size{420, 440}));

}  // namespace
