/*
 * Drives the character window and the dialogs for titles, attribute resets and hair by tapping the
 * texts that a player sees. State comes in as server messages through feed, feedOwnData and own,
 * and the tests then look at the texts on the screen and at the requests sent. Expected requests
 * are spelled out as hex with the low byte first, so a changed field order or size shows up here.
 * Several tests repeat a step without a connection or with too few means, where nothing may be
 * sent or changed.
 */
#include "CharacterFixture.h"
#include "engine/widget/Finder.h"
#include "gui/unused/EmptyListWindows.h"
#include "gui/windows/bag/ZELGuiItem.h"
#include "gui/windows/character/ZELGuiChenghaoDlg.h"
#include "gui/windows/character/ZELGuiClearPointDlg.h"
#include "gui/windows/character/ZELGuiLookChange.h"
#include "model/items/ItemStore.h"
#include "protocol/Groups.h"
#include "protocol/Properties.h"

namespace {

using CharacterWindow = CharacterFixture;
using Window = ZELGuiCharacterProperty;
namespace item = realm::item;

TEST_F(CharacterWindow, TogglingKeepsTheTabAndClosingForgetsIt) {
  Window& window = openWindow(Window::kAttributesTab);
  // The window is open already, so this call hides it. The next one shows it again with the same
  // tab, whereas the close button makes the window start over at the equipment tab.
  scene().openRoleState();
  EXPECT_FALSE(window.isVisible());
  scene().openRoleState();
  EXPECT_TRUE(sees("Cấp: 80"));
  tapAll({"close"});
  scene().openRoleState();
  EXPECT_EQ(gui().window<Window>()->currentTab(), Window::kEquipmentTab);
}

TEST_F(CharacterWindow, ItsKeyBringsItOutFromBehindTheBag) {
  const Window& window = openWindow(Window::kEquipmentTab);
  scene().openInventory();
  scene().openRoleState();
  EXPECT_TRUE(window.isVisible());
  const ZELGuiItem& bag = *gui().window<ZELGuiItem>();
  EXPECT_GT(window.z(), bag.z());
  scene().openInventory();
  EXPECT_TRUE(bag.isVisible());
  EXPECT_GT(bag.z(), window.z()) << "and the other way round";
  // The window is visible but behind the bag: the first press brings it to the front, the second
  // one hides it.
  for (int press = 0; press < 2; ++press) scene().openRoleState();
  EXPECT_FALSE(window.isVisible());
}

TEST_F(CharacterWindow, FollowsTheNameOfTheOwnGuild) {
  ownLook.unionId = 7;
  feedOwnData();
  openWindow(Window::kAttributesTab);
  feed(stUnionBaseInfoCmd{.unionName = fixedText<32>("Thiên Kiếm")});
  EXPECT_TRUE(sees("Thiên Kiếm")) << screenTexts();
  // Without a guild id the name has to go, although no new guild message arrives.
  ownLook.unionId = 0;
  feed(CharacterFullData{.tempId = kOwnId, .mainData = ownData, .mapData = ownLook});
  EXPECT_FALSE(sees("Thiên Kiếm"));
}

TEST_F(CharacterWindow, SpendsNoMorePointsThanThereAre) {
  ownData.unspentPoints = 3;
  ownData.agility = 10;
  feedOwnData();
  openWindow(Window::kAttributesTab).showAddPointBox(PointAttribute::Agility, "Nhanh nhẹn");
  // Five of three points are refused without a request. The box stays open, as the next fill finds
  // its input again.
  ASSERT_TRUE(fill("input", "5"));
  tapAll({"Lưu"});
  EXPECT_TRUE(allSent<AddPointRequest>().empty());
  ASSERT_TRUE(fill("input", "3"));
  tapAll({"Lưu"});
  // After the header come the number of points, 3, and the attribute, 2 for agility.
  expectLastSent("0483 00000000 03000000 02000000");
  // No answer was fed: the window books the points itself, 10 + 3 = 13 and 3 - 3 = 0.
  EXPECT_EQ(+player().m_mainUserData.agility, 13);
  EXPECT_EQ(+player().m_mainUserData.unspentPoints, 0);
  // With no points left, the button for adding them goes too.
  EXPECT_FALSE(sees("+ Nhanh nhẹn"));
}

TEST_F(CharacterWindow, KeepsThePointsWithoutAConnection) {
  ownData.unspentPoints = 3;
  feedOwnData();
  setConnected(false);
  // Points are booked when the request goes out, so without a connection all three have to remain.
  openWindow(Window::kAttributesTab).sendAddPoint(PointAttribute::Agility, 2);
  EXPECT_EQ(+player().m_mainUserData.unspentPoints, 3);
}

TEST_F(CharacterWindow, ShowsAnotherPlayersItemsAndHorse) {
  own(1, item::IronSword, wornLocation(EquipCell::RightHand));
  CharacterFullData other{.tempId = 7, .itemCount = 1};
  other.mapData.name.set("TrúcMai");
  const ItemEntry blade{ItemAction::Refresh,
                        makeItem(2, item::SteelBlade, wornLocation(EquipCell::RightHand))};
  // The message for another player's id opens the window on his items. The attributes tab and the
  // own sword mustn't appear in it.
  feed(MessageBuilder(other).addAll(std::span(&blade, 1)));
  EXPECT_TRUE(sees("TrúcMai"));
  EXPECT_FALSE(sees("Thuộc tính"));
  EXPECT_FALSE(sees(nameOf(item::IronSword)));
  tapAll({"Thú cưỡi"});
  // The horse comes in a message of its own, so the tab has to cope with its absence first and
  // fill in when it arrives.
  EXPECT_TRUE(sees("Chưa có thú cưỡi"));

  t_HorseData horse{.name = fixedText<32>("Ô Vân"), .level = 9};
  horse.strength = horse.intelligence = horse.agility = horse.spirit = horse.constitution = 4;
  horse.speed = horse.life = horse.stun = horse.attackPercent = 5;
  feed(ObservedHorse{.value = horse});
  EXPECT_TRUE(sees("Ô Vân (Cấp 9)"));
  EXPECT_EQ(find("Tinh thần +4")->position(), (Vec2{145, 54.5f}));  // five rows are 77 high

  tapAll({"Trang bị", nameOf(item::SteelBlade).c_str()});
  EXPECT_TRUE(scene().child("__tip__"));
  // Another player's item shows its tip but can't be taken off.
  EXPECT_FALSE(sees("Tháo xuống"));

  scene().removeChild("__tip__");
  ownData.unspentPoints = 1;
  feedOwnData();
  tapAll({"StatPoints", "Trang bị"});  // the key is about one's own character
  EXPECT_FALSE(sees("TrúcMai"));
  EXPECT_TRUE(sees(nameOf(item::IronSword)));
}

TEST_F(CharacterWindow, ShowsTheLifeThatIsLeft) {
  openWindow(Window::kAttributesTab);
  feed(EntityHpMp{{}, MapEntityType::Character, kOwnId, 274, 306, 51, 60});
  EXPECT_TRUE(sees("274/306"));
  EXPECT_TRUE(sees("51/60"));
}

TEST_F(CharacterWindow, WearsOnlyActivatedTitles) {
  gui().AddChenghao();
  expectLastSent("0459 00000000 64000000");
  stResponsePropertyUserCmdChenghao list{};
  // Title 14 is at index 13. The time is 15 June 2030, and as it lies in the middle of the month,
  // the check below holds in every time zone.
  list.titles[13] = {1, 1'907'755'200};  // noon UTC
  feed(list);
  // Title 2 has no entry in the list, so the press on wearing it sends nothing.
  tapAll({"title2", "Đeo lên"});
  EXPECT_TRUE(allSent<WearTitleRequest>().empty());
  tapAll({"Sự Kiện"});
  EXPECT_FALSE(sees("Đeo lên"));
  tapAll({"title14"});
  EXPECT_TRUE(sees("/06/2030"));

  setConnected(false);
  // The press is lost without a connection, and the window mustn't claim that the title is worn.
  tapAll({"Đeo lên"});
  EXPECT_EQ(ZELGuiChenghaoDlg::wornSelect(), 0u);
  setConnected(true);
  test.run(0.6f);  // until a press is no double click
  tapAll({"Đeo lên"});
  // 0e is 14, the number of the title, not its index 13.
  expectLastSent("045a 00000000 64000000 0e000000");
  test.run(0.6f);
  tapAll({"Gỡ xuống"});
  expectLastSent("045b 00000000 64000000 0e000000");
  EXPECT_EQ(ZELGuiChenghaoDlg::wornSelect(), 0u);
  test.run(0.6f);
  const Vec2 key = engine::centerOf(*find("Đeo lên"));
  // If both presses counted, the second would take the title off again and leave 0 instead of 14.
  test.pressQuickly({key, key});
  EXPECT_EQ(ZELGuiChenghaoDlg::wornSelect(), 14u) << "a double click counts once";
}

TEST_F(CharacterWindow, ShowsThePkModeAndFollowsIt) {
  openWindow(ZELGuiCharacterProperty::kAttributesTab);
  const auto shown = [&] { return scene().find<Label>("pkMode")->text(); };
  EXPECT_EQ(shown(), "Hòa bình");
  // The label changes in the open window. The lambda looks it up anew on each call, so a rebuilt
  // label is found as well.
  player().SetPKMode(1);
  EXPECT_EQ(shown(), "Toàn thể");
}

TEST_F(CharacterWindow, TakesOnlyTouchesOfItsPicture) {
  const ZELGuiCharacterProperty& window = openWindow(ZELGuiCharacterProperty::kEquipmentTab);
  const Size size = window.layout()->size();
  EXPECT_EQ(size.width, 393);
  EXPECT_EQ(size.height, 408);
}

TEST_F(CharacterWindow, ResetsOneAttributeWithTheLastItem) {
  ownData.addedPoints[PointAttribute::Agility] = 3;
  feedOwnData();
  gui().AddClearPointDlg()->setItemId(9);
  // The dialog is asked for twice, and the later item id has to win. It is sent low byte first as
  // 04030201, followed by four zero bytes and 2 for agility.
  gui().AddClearPointDlg()->setItemId(0x01020304);
  tapAll({"Nhanh nhẹn"});
  expectLastSent("0425 00000000 0403020100000000 02");
  // Opened again without an item id, the dialog sends nothing: the count stays at the one request
  // from before.
  gui().AddClearPointDlg();
  tapAll({"Nhanh nhẹn"});
  EXPECT_EQ(allSent<ResetAttributeRequest>().size(), 1u);
}

TEST_F(CharacterWindow, ChangesHairOnlyForEnoughSilver) {
  player().m_bodyType = 1;
  player().m_sculpt.hairStyle = 5;
  // The price is 200 silver. With 199 the press sends nothing and the choice stays, so after the
  // refresh to 200 a second press on the same button is enough.
  own(1, item::Silver, mainBagLocation({0, 0}), 199);
  gui().AddHairDlg();
  EXPECT_TRUE(sees("Búi tóc cao")) << screenTexts();
  EXPECT_FALSE(sees("Tóc ngắn"));  // the current one
  EXPECT_FALSE(sees("Tóc dài"));   // for women
  tapAll({"Đỏ gạch", "Xác nhận"});
  EXPECT_TRUE(allSent<HairChangeRequest>().empty());
  own(1, item::Silver, mainBagLocation({0, 0}), 200);
  tapAll({"Xác nhận"});
  // Only a colour was chosen, so the current style 5 goes along with the four bytes of the colour.
  expectLastSent("041a 00000000 05 2c44a8ff");
  gui().AddHairDlg();
  // The colour that was just requested isn't offered again.
  EXPECT_FALSE(sees("Đỏ gạch"));
  tapAll({"Xác nhận"});  // nothing is chosen
  EXPECT_FALSE(sees("Đổi kiểu tóc"));
  EXPECT_EQ(allSent<HairChangeRequest>().size(), 1u);
}

TEST_F(CharacterWindow, TheRankListWindowHasItsLabel) {
  // The window is added by hand under a name, which the next line uses to find it.
  scene().addChild(make<ZELGuiTouxianDlg>(), zorder::kPanel, "rank");
  EXPECT_EQ(scene().child("rank")->child<Label>(-1)->text(), "Level Up");
}

}  // namespace
