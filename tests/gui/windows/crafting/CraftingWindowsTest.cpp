/*
 * Plays both the user and the server against the workshop window, the crafting box and the prize
 * wheel. The fixture gives the player items by feeding server messages, opens a window and taps
 * widgets by name or visible text; the requests collected in sent are then compared as bytes. Time
 * passes in wait(), which also filters sent, so checks after a delay see crafting messages and not
 * background traffic. Many tests turn on a request still under way: whether another may follow
 * depends on a result message, on a change to the item in the box, or on whether the server still
 * answers pings.
 */
#include "engine/widget/Finder.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/windows/crafting/ZELGuiCowrybox.h"
#include "gui/windows/crafting/ZELGuiMakeTo.h"
#include "gui/windows/crafting/ZELGuiNpcMake.h"
#include "model/items/ItemRequests.h"
#include "protocol/Countries.h"
#include "res/tables/ZELTableManager.h"
#include "scene/entities/ZELMainPlayer.h"
#include "support/GameTest.h"

namespace {

// In the expected requests these ids appear as little-endian hex: 11 is 0b000000, 501 is f5010000,
// 507 is fb010000 and box 50 is 32000000.
constexpr uint32_t kBlade = 11, kOre = 501, kWood = 507, kStarStone = 681, kBoxId = 50;

class CraftingWindows : public GameTest {
 protected:
  static ZELGameGuiManager& gui() { return *ZELGameGuiManager::getInstance(); }

  // The same message adds an item or replaces it. A second call with a known thisId changes its
  // count, place or stars, which is how the tests play the server's updates.
  void own(const _Object& item) { feed(stAddObjectPropertyUserCmd{.object = item}); }
  // The column is thisId % 7 in row 0, so ids 1 to 6 take columns 1 to 6 and id 7 takes column 0.
  // Ids that differ by 7 would share a cell.
  static _Object inBag(uint32_t thisId, uint32_t baseId, uint32_t count = 1, uint8_t level = 0) {
    return {.thisId = thisId,
            .baseId = baseId,
            .location = mainBagLocation({static_cast<int>(thisId % 7), 0}),
            .count = count,
            .upgradeLevel = level};
  }
  static _Object inBox(uint32_t thisId, uint32_t baseId, uint16_t slot, uint32_t count = 1) {
    return {.thisId = thisId,
            .baseId = baseId,
            .location = {LocationType::MakeToBox, kBoxId, 0, slot},
            .count = count};
  }
  // The remaining uses travel in dur, so feeding the box again with a lower number plays the
  // server counting down.
  static _Object box(uint16_t uses) {
    return {.thisId = kBoxId,
            .baseId = ItemId::MakeToBox,
            .location = wornLocation(EquipCell::MakeToBox, 1),
            .count = 1,
            .dur = uses};
  }
  // Steps through frames of 0.02 s, then keeps only messages whose id begins with 04 or 33, apart
  // from 0453. wait(0) runs no frame and just filters, which makes lastSentHex() meaningful after
  // background traffic.
  void wait(float seconds) {
    for (float passed = 0; passed < seconds; passed += 0.02f) test.frame(0.02f);
    // The scene asks for the time, the mail and the like by itself.
    std::erase_if(sent, [](const std::string& bytes) {
      const std::string id = toHex(bytes.substr(0, 2));
      return id == "0453" || !(id.starts_with("04") || id.starts_with("33"));
    });
  }
  void tapAll(std::initializer_list<const char*> targets) {
    for (const char* target : targets) ASSERT_TRUE(tap(target)) << target << " in " << screenTexts();
  }
  // Silver is item 6 here, so a repeated call refills the same stack instead of adding one.
  // Clearing sent comes last because opening the window can itself send a tax request.
  void openWorkshop(uint8_t type, const std::string& list, uint32_t silver = 1'000'000) {
    own(inBag(6, ItemId::Silver, silver));
    gui().AddNpcMake(type)->LoadData({list, "Lò"}, false);
    sent.clear();
  }
  // Builds the window directly, so that a test can hold it and call its methods. The box number 1
  // given to create() comes back as the last byte of the compose and star requests.
  ZELGuiMakeTo* openBox(uint16_t uses) {
    own(box(uses));
    ZELGuiMakeTo* const window = ZELGuiMakeTo::create(box(uses), 1);
    ZELGameGuiManager::attach(window);
    sent.clear();
    return window;
  }
  // The last tap already sends the first request, so callers start counting at 1. The returned
  // blade is a copy, to be given new stars and fed again with own().
  _Object startAutomaticUpgrade() {  // of a blade with 11 stars, to 13
    own(inBag(6, ItemId::Silver, 50'000));
    _Object blade = inBox(1, kBlade, 0);
    blade.upgradeLevel = 11;
    own(blade);
    own(inBox(2, kStarStone, 1, 20));
    openBox(9);
    tapAll({"Thăng sao", "star-target", "Đến 13 sao", "Tự động tăng sao"});
    return blade;
  }
  // The way through bytes and back removes the spaces that set the fields apart, leaving the form
  // that toHex() gives.
  static std::string hex(const char* text) { return toHex(fromHex(text)); }
};

TEST_F(CraftingWindows, SendsWhatWasChosenWhenTheBarIsFull) {
  own(inBag(1, kOre, 5, 1));
  openWorkshop(MakeType::Gear, "id[11,1]");
  EXPECT_FALSE(sees("Kiếm sắt"));  // each group is closed at first
  // The last two taps come after "make", while the bar is running. They must not change the
  // request, which still names blade 11 and 3 pieces of ore.
  tapAll({"Vũ khí (2)", "plus-0", "plus-0", "plus-0", "make", "minus-0", "Kiếm sắt"});
  feed(stResponsePropertyUserCmd{.kind = MakeKind::Craft, .result = MakeResult::Failure});  // too early
  EXPECT_TRUE(sent.empty());
  wait(1.7f);
  ASSERT_EQ(sent.size(), 1u);
  // After the id and the stamp come the formula 11, the number of material entries 1, and the
  // entry itself: item 501 at level 1, 3 pieces. erase(4, 8) cuts the four stamp bytes that follow
  // the two of the id.
  EXPECT_EQ(lastSentHex().erase(4, 8),
            hex("0409 0b000000 01000000 f5010000 01 03"));  // without the time stamp
  EXPECT_FALSE(sees("effect-19-104"));
  // Handwritten bytes also pin down the layout on the wire, which a message built from the struct
  // would not do.
  feedBytes(fromHex("0481 00000000 0200 01"));
  EXPECT_TRUE(sees("effect-19-104"));
  wait(1.2f);
  EXPECT_FALSE(sees("effect-19-104"));
}

TEST_F(CraftingWindows, NothingIsMadeWithoutSilver) {
  own(inBag(1, kOre, 3));
  // One silver short of the price of 150.
  openWorkshop(MakeType::Food, "id[11]", 149);
  tapAll({"plus-0", "make"});
  wait(2);
  EXPECT_TRUE(sent.empty());
  own(inBag(6, ItemId::Silver, 150));
  // Only "make" is tapped again: the amount chosen before the refusal must still stand.
  tapAll({"make"});
  wait(2);
  EXPECT_EQ(allSent<stMakeObjectPropertyUserCmd>().size(), 1u);
}

TEST_F(CraftingWindows, NothingIsMadeTwiceWhileTheLinePauses) {
  own(inBag(1, kOre, 3));
  openWorkshop(MakeType::Food, "id[11]");
  tapAll({"plus-0", "make"});
  // Gives the earlier request time to go out, chooses the material afresh and tries once more. The
  // result is the total sent so far, so 1 means that the new attempt was held back.
  const auto requestsAfterAnother = [&] {
    wait(5);
    tapAll({"minus-0", "plus-0"});
    // A plain tap, since the button may refuse while an answer is outstanding, and tapAll() would
    // count that as a failure.
    tap("make");
    wait(2);
    return allSent<stMakeObjectPropertyUserCmd>().size();
  };
  serverAnswersPings = false;
  EXPECT_EQ(requestsAfterAnother(), 1u);
  serverAnswersPings = true;  // it has ignored the request
  EXPECT_EQ(requestsAfterAnother(), 2u);
}

TEST_F(CraftingWindows, EachModeSendsItsRequest) {
  // The lock makes the gear eligible, and the filled and the open socket together give the "2/6"
  // looked for in mode 11.
  _Object gear = inBag(7, kBlade);
  gear.locked = 1;
  gear.gems[0] = 5;
  gear.gems[1] = _Object::kOpenSocket;
  // Wood is owned at level 0 and at level 4, so the requests also show which stack a mode takes:
  // 154 uses one piece of level 4, 156 two pieces of level 0.
  for (const _Object& item : {gear, inBag(1, ItemId::CraftingStone, 1, 2), inBag(2, kWood, 5),
                              inBag(3, kWood, 1, 4), inBag(4, 1317, 5), inBag(5, 1376, 5)})
    own(item);
  // Each request ends with a material's base id, level and count; a7020000 02 01 is one piece of
  // item 679 at level 2. The four bytes after the message id stay zero here, so nothing has to be
  // cut out before comparing.
  const struct {
    uint8_t type;
    const char *price, *request;
  } cases[] = {{11, "4000", "0417 00000000 07000000 a7020000 02 01"},
               {154, "10000", "042d 00000000 02 07000000 fb010000 04 01"},
               {156, "10000", "042d 00000000 04 07000000 fb010000 00 02"},
               {162, "500000", "042e 00000000 01 07000000 25050000 00 05"},
               {163, "500000", "042f 00000000 01 07000000 60050000 00 05"},
               {164, "400000", "0430 00000000 07000000 01000000 fb010000 00 05"}};
  for (const auto& c : cases) {
    openWorkshop(c.type, "id[11]");
    tapAll({"Vũ khí (1)", c.type == 11 ? "(lỗ 2/6)" : "Đao thép +0"});
    if (c.type == 11) tapAll({"__craft_item_tip__"});
    EXPECT_TRUE(sees(c.price));
    tapAll({"plus-0", "make"});
    wait(1.7f);
    EXPECT_EQ(lastSentHex(), hex(c.request));
  }
}

TEST_F(CraftingWindows, GearAboveLevel160IsRaisedWithStonesAndItsExtraMaterial) {
  constexpr uint32_t kHighBlade = 60'000;
  auto& rows = ZELTableManager::getInstance()->objects;
  // A copy of the row, so inserting the new entry below cannot disturb what is being copied.
  _ObjectBase row = rows.at(kBlade);
  row.id = kHighBlade;
  row.reqLevel = 170;
  row.materials.set("10,507,0,1,501,1,2");
  rows[kHighBlade] = row;
  _Object gear = inBag(7, kHighBlade);
  gear.starGrade = 1;  // admits it like a lock
  for (const _Object& item : {gear, inBag(1, kWood, 5), inBag(2, kOre, 2, 1), inBag(3, kHighBlade)})
    own(item);
  openWorkshop(MakeType::Level, "id[60000]");
  tapAll({"Vũ khí (1)", "Đao thép +0", "plus-0"});
  ZELGuiNpcMake& window = *gui().window<ZELGuiNpcMake>();
  // The stones alone are not enough. The button stays disabled until the extra material is chosen
  // too.
  EXPECT_FALSE(window.find<Button>("make")->isEnabled());

  // Climbs from the amount button to the list around it. The button has to lie inside a
  // ScrollView, for the loop has no other end.
  Node* list = window.find("plus-0");
  while (!dynamic_cast<ScrollView*>(list)) list = list->parent();
  // Brings "plus-5", the row of the extra material, to where it can be tapped.
  static_cast<ScrollView*>(list)->toBottom();
  tapAll({"plus-5", "make"});
  wait(1.7f);
  // Two entries follow the gear: 5 pieces of item 507 at level 0, and 2 of item 501 at level 1 as
  // the table row demands. The gear is item 7, although item 3 has the same base id.
  EXPECT_EQ(lastSentHex(), hex("0430 00000000 07000000 02000000 fb010000 00 05 f5010000 01 02"));
}

TEST_F(CraftingWindows, GroupsStayOpenOverAReloadAndTheFilterHidesWhatCannotBeMade) {
  own(inBag(1, kOre, 2));  // enough for the sword, not for the blade
  openWorkshop(MakeType::Gear, "id[11,1]");
  EXPECT_FALSE(sees("Kiếm sắt"));
  // The number counts the formulas shown, so it is 1 while the filter hides the blade and 2 once
  // "Tất cả" is chosen.
  tapAll({"Vũ khí (1)"});
  // The empty data of a reload leaves the formulas of the first call in place.
  gui().window<ZELGuiNpcMake>()->LoadData({}, true);
  EXPECT_TRUE(sees("Kiếm sắt"));
  EXPECT_FALSE(sees("Đao thép"));
  EXPECT_TRUE(sees("150")) << "the first formula is chosen although it is hidden";
  tapAll({"Tất cả"});
  EXPECT_TRUE(sees("Đao thép"));
  tapAll({"Vũ khí (2)"});
  EXPECT_FALSE(sees("Đao thép"));
}

TEST_F(CraftingWindows, StonesLeaveTheFirstSlotToEquipment) {
  // On the first tab a stone may go into slot 0. After the switch to "Thăng sao" the same call
  // must pick slot 1, seen in the last two bytes.
  ZELGuiMakeTo* const window = openBox(5);
  window->TransferItemIn(inBag(1, ItemId::FineStarStone));
  EXPECT_EQ(lastSentHex(), hex("0403 00000000 01000000 0b000000 32000000 0000 0000"));
  tapAll({"Thăng sao"});
  window->TransferItemIn(inBag(1, ItemId::FineStarStone));
  EXPECT_EQ(lastSentHex(), hex("0403 00000000 01000000 0b000000 32000000 0000 0100"));
  // Fills slots 1 to 4 and leaves slot 0 free, so a request now could only mean that the stone
  // took the place of the equipment.
  for (uint16_t slot = 1; slot < 5; ++slot) own(inBox(10 + slot, kStarStone, slot));
  sent.clear();
  window->TransferItemIn(inBag(1, ItemId::FineStarStone));
  EXPECT_TRUE(sent.empty());
}

TEST_F(CraftingWindows, OneBoxIsOpenAtATimeAndTheBagBesideItFillsIt) {
  own(box(5));
  own(inBag(7, kBlade));  // in the bag's first column
  // Box 51 is opened first and must give way to box 50, whose id 32000000 the move request then
  // carries.
  ZELGuiMakeTo::open({.thisId = kBoxId + 1, .dur = 5}, 0);
  ZELGuiMakeTo::open(box(5), 1);
  tapAll({"Khóa T.bị", "Đao thép", "Đưa vào chế tạo", "Hợp thành"});
  wait(0);
  EXPECT_EQ(lastSentHex(), hex("0403 00000000 07000000 0b000000 32000000 0000 0000"));
}

TEST_F(CraftingWindows, ComposeSendsFactorAndBox) {
  own(inBag(6, ItemId::Silver, 1000));
  // 10 pieces fit a factor of 5 but not one of 4, so composing needs the tap on "compose-factor"
  // first.
  own(inBox(1, kOre, 0, 10));
  openBox(5);
  tapAll({"compose-factor", "Thực hiện"});
  EXPECT_EQ(lastSentHex(), hex("040b 00000000 05 01"));
  // The emptied slot is the only sign of the outcome. After a short delay it has to count as a
  // failure and show the effect.
  feed(stRemoveObjectPropertyUserCmd{.thisId = 1});
  wait(0.6f);  // no result comes, and the slot is empty
  EXPECT_TRUE(sees("effect-31-55"));
}

TEST_F(CraftingWindows, ASecondClickDoesNotComposeTheResultAgain) {
  own(inBag(6, ItemId::Silver, 1000));
  // 25 pieces at a factor of 5 leave 5, again a full set. Nothing but the wait for the result
  // keeps a second click from composing them.
  own(inBox(1, kOre, 0, 25));
  openBox(5);
  tapAll({"compose-factor", "Thực hiện"});
  own(inBox(1, kOre, 0, 5));  // the result, which could be composed as well
  tap("Thực hiện");
  feed(stResponsePropertyUserCmd{.kind = MakeKind::Compose});
  // Still too early: even after the result message, a short pause must pass before the next
  // request.
  tap("Thực hiện");
  EXPECT_EQ(allSent<ComposeRequest>().size(), 1u);
  wait(0.6f);
  tapAll({"Thực hiện"});
  EXPECT_EQ(allSent<ComposeRequest>().size(), 2u);
}

TEST_F(CraftingWindows, TheBoxSaysWhyItRefusesItsContent) {
  openBox(5);
  own(inBox(1, kOre, 0, 10));  // not a multiple of 4
  EXPECT_TRUE(sees("phải là bội số"));
}

TEST_F(CraftingWindows, AutomaticUpgradeEndsWhenTheBoxIsUsedUp) {
  own(inBag(6, ItemId::Silver, 50'000));
  own(inBox(1, kBlade, 0));
  own(inBox(2, kStarStone, 1, 20));
  openBox(2);
  tapAll({"Thăng sao", "Tự động tăng sao"});
  // The start sent the first request. The round with 1 use left leads to the second, and the round
  // with 0 ends the run, which makes two in all.
  for (const uint16_t uses : {1, 0}) {
    own(box(uses));
    feed(stResponsePropertyUserCmd{.kind = MakeKind::StarUp});
    wait(0.45f);
  }
  wait(2);
  EXPECT_EQ(allSent<StarUpRequest>().size(), 2u);
  EXPECT_EQ(lastSentHex(), hex("040a 00000000 01"));
  EXPECT_TRUE(sees("Số lần sử dụng đã hết"));
  EXPECT_TRUE(sees("Tự động tăng sao"));
}

TEST_F(CraftingWindows, AutomaticUpgradeStopsAtTheChosenStar) {
  _Object blade = startAutomaticUpgrade();
  // The requests follow the stars: one at the start, one after 12, one after the failed attempt
  // that stays at 12, and none after 13.
  for (const uint8_t stars : {12, 12, 13}) {  // the second attempt fails
    blade.upgradeLevel = stars;
    own(blade);
    feed(stResponsePropertyUserCmd{.kind = MakeKind::StarUp});
    wait(0.45f);
  }
  wait(1);
  EXPECT_EQ(allSent<StarUpRequest>().size(), 3u);
  EXPECT_TRUE(sees("Sao hiện tại đã đạt mức tự động tăng sao!"));
  tapAll({"Thực hiện"});
  EXPECT_EQ(allSent<StarUpRequest>().size(), 4u) << "by hand, he may go on";
}

TEST_F(CraftingWindows, ADoubleClickStartsTheAutomaticUpgrade) {
  startAutomaticUpgrade();
  tapAll({"Dừng tăng sao"});
  // The label turns from start to stop under the pointer, so the second click must not end what
  // the first began.
  test.doubleClick(engine::centerOf(*find("Tự động tăng sao")));
  EXPECT_TRUE(sees("Dừng tăng sao"));
}

TEST_F(CraftingWindows, AutomaticUpgradeWaitsForASlowAnswer) {
  _Object blade = startAutomaticUpgrade();
  wait(2);
  EXPECT_FALSE(sees("effect-31-55")) << "nothing has failed";
  // Stopping and starting again must not send a second request while the first one is unanswered.
  tapAll({"Dừng tăng sao", "Tự động tăng sao"});
  EXPECT_EQ(allSent<StarUpRequest>().size(), 1u);

  blade.upgradeLevel = 12;  // of a server that sends no result
  own(blade);
  // With no result message, the changed blade itself has to serve as the answer, and the run goes
  // on after a short delay.
  wait(0.6f);
  EXPECT_EQ(allSent<StarUpRequest>().size(), 2u);
  wait(2);
  blade.upgradeLevel = 13;
  own(blade);
  feed(stResponsePropertyUserCmd{.kind = MakeKind::StarUp});
  wait(4);
  EXPECT_EQ(allSent<StarUpRequest>().size(), 2u);
}

TEST_F(CraftingWindows, NothingIsPaidTwiceWhileTheLinePauses) {
  own(inBag(6, ItemId::Silver, 1000));
  own(inBox(1, kOre, 0, 20));
  ZELGuiMakeTo* const window = openBox(5);
  tapAll({"Thực hiện"});
  serverAnswersPings = false;
  wait(5);
  tap("Thực hiện");
  EXPECT_FALSE(sees("effect-31-55")) << "nothing has failed";
  EXPECT_EQ(allSent<ComposeRequest>().size(), 1u);
  // The wait for an answer outlives the window: closing and reopening the box must not allow a
  // second payment.
  window->close();
  ZELGuiMakeTo::open(box(5), 1);
  tap("Thực hiện");
  EXPECT_EQ(allSent<ComposeRequest>().size(), 1u);

  serverAnswersPings = true;  // it has ignored the request
  wait(5);
  EXPECT_FALSE(sees("effect-31-55"));
  tap("Thực hiện");
  EXPECT_EQ(allSent<ComposeRequest>().size(), 2u);
}

TEST_F(CraftingWindows, AnItemTakenOutJustBeforeIsNoResult) {
  own(inBox(3, kStarStone, 2, 5));
  // The move is requested before the upgrade begins, and its confirmation arrives during it. A
  // change in the box that belongs to this move must not set off the next attempt.
  sendMoveItem(3, mainBagLocation({5, 5}));
  startAutomaticUpgrade();
  feed(stSwapObjectPropertyUserCmd{.thisId = 3, .to = mainBagLocation({5, 5})});
  wait(1);
  EXPECT_EQ(allSent<StarUpRequest>().size(), 1u);
}

TEST_F(CraftingWindows, AutomaticUpgradeEndsWithoutAnAnswer) {
  startAutomaticUpgrade();
  serverAnswersPings = false;
  wait(5);
  EXPECT_EQ(allSent<StarUpRequest>().size(), 1u);
  // While the pings go unanswered the run stays on without sending. Once they are answered and
  // still no result comes, it ends by itself.
  EXPECT_TRUE(sees("Dừng tăng sao"));
  serverAnswersPings = true;
  wait(5);
  EXPECT_EQ(allSent<StarUpRequest>().size(), 1u);
  EXPECT_TRUE(sees("Tự động tăng sao"));
}

TEST_F(CraftingWindows, TheWindowClosesWhenItsBoxIsTakenOff) {
  const WeakPtr<ZELGuiMakeTo> window = openBox(5);
  own(inBox(1, kOre, 0));
  EXPECT_TRUE(window->parent());
  feed(stSwapObjectPropertyUserCmd{.thisId = kBoxId, .to = mainBagLocation({0, 3})});
  wait(0);
  EXPECT_TRUE(ZELGuiMakeTo::openWindows().empty());
}

TEST_F(CraftingWindows, LockedGearIsListedAsSoonAsItIsTakenOff) {
  _Object blade = inBag(7, kBlade);
  blade.locked = 1;
  blade.location = wornLocation(EquipCell::RightHand);
  own(blade);
  openWorkshop(154, "id[11]");
  EXPECT_TRUE(sees("Hãy tháo trang bị đã khóa"));
  // No reload follows: the open window has to update its list from the item message alone, in both
  // directions.
  feed(stSwapObjectPropertyUserCmd{.thisId = 7, .to = mainBagLocation({0, 3})});
  tapAll({"Vũ khí (1)", "Đao thép +0"});
  EXPECT_TRUE(sees("10000"));
  feed(stSwapObjectPropertyUserCmd{.thisId = 7, .to = blade.location});
  EXPECT_TRUE(sees("Hãy tháo trang bị đã khóa"));
}

TEST_F(CraftingWindows, ThePriceOfCraftingIncludesTheTax) {
  // openWorkshop() is not used here because it would clear the tax request that is counted next.
  gui().AddNpcMake(MakeType::Gear)->LoadData({"id[11]", "Lò"}, false);
  EXPECT_EQ(allSent<stTaxCountryUserCmd>().size(), 1u);
  EXPECT_TRUE(sees("150"));
  // 150 plus 10 percent is 165. The later 40 percent would give 210, but that message names a
  // country and must leave the price alone.
  feed(stTaxCountryUserCmd{.percent = 10});
  EXPECT_TRUE(sees("165"));
  feed(stTaxCountryUserCmd{.countryId = player().countryId(), .percent = 40});  // for the country page
  EXPECT_TRUE(sees("165"));

  // The tax message arrives between press and lift. Its refresh must not replace the pressed row,
  // or the lift would open nothing.
  test.press(engine::centerOf(*engine::findOnScreen("Vũ khí (1)")));
  feed(stTaxCountryUserCmd{.percent = 10});  // answers each opening
  test.lift();
  test.frame();
  EXPECT_TRUE(sees("Đao thép")) << "the press has opened the group";
}

TEST_F(CraftingWindows, TheWheelStopsOnTheServersCell) {
  for (const auto& [stopCell, prize] : {std::pair{0, "prize-1"}, {9, "prize-9"}, {17, "prize-16"}}) {
    feed(stGetCowBoxInitCmd{.stopCell = stopCell, .boxBaseId = 963});
    // If this second message were accepted, the marker would land on the cell for 3 instead. Each
    // round therefore also depends on "take-prize" closing the wheel before the next one starts.
    feed(stGetCowBoxInitCmd{.stopCell = 3});  // ignored while the wheel is open
    ZELGuiCowrybox* const wheel = gui().window<ZELGuiCowrybox>();
    ASSERT_TRUE(wheel);
    sent.clear();
    // "Đóng" is tapped while the wheel turns and must neither close it nor send anything.
    tapAll({"Quay", "Đóng"});
    wait(3.5f);
    EXPECT_TRUE(sent.empty());
    EXPECT_EQ(wheel->find("marker")->position(), wheel->find(prize)->position());
    tapAll({"take-prize"});
    EXPECT_EQ(lastSentHex(), hex("3303 00000000 00"));
  }
}

TEST_F(CraftingWindows, ClosingTheWheelCanOpenTheNextBox) {
  // One byte short of the full message: it must be dropped without opening a window.
  feedBytes(MessageBuilder(stGetCowBoxInitCmd{}).bytes().substr(0, sizeof(stGetCowBoxInitCmd) - 1));
  EXPECT_FALSE(gui().window<ZELGuiCowrybox>());
  feed(stGetCowBoxInitCmd{.boxBaseId = 963});
  tapAll({"open-next"});
  sent.clear();
  ZELGuiCowrybox* const wheel = gui().window<ZELGuiCowrybox>();
  wheel->close();
  // The second close must not send the pair again. The first message takes the prize with the flag
  // 01, and the second opens the next box, where c3030000 is 963.
  wheel->close();
  ASSERT_EQ(sent.size(), 2u);
  EXPECT_EQ(toHex(sent[0]), hex("3303 00000000 01"));
  EXPECT_EQ(toHex(sent[1]), hex("3301 00000000 c3030000 00000000 01"));
}

}  // namespace
