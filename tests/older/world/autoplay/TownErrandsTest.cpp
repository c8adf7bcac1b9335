/*
 * Checks the errands of automatic play in town and what sends it there. In the field MHRecover
 * decides whether to warn or to use the scroll; in town MHMap goes on by one step a call:
 * repairing, selling, storing, taking money, buying, and asking for the way out. Questions and
 * shops are played by a RecordingLayer. A request about items locks the list until the server
 * sends something, so tests feed a PkValueChanged where the next step shall go ahead. ResetAuto
 * and a fresh autoPlay make it forget what it has already tried, as on a new visit.
 */
#include "older/world/autoplay/AutoPlayTest.h"

#include "engine/base/App.h"
#include "older/world/autoplay/KScenePlaceCVN.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/player/DialogState.h"
#include "older/world/unused/SetAutoPlay.h"
#include "protocol/older/Figures.h"
#include "protocol/older/Requests.h"
#include "protocol/older/Scripts.h"

namespace {

TEST_F(AutoPlayTest, WarnsInTheFieldAndSeldomWithoutAScroll) {
  constexpr int kFiveMinutes = 18'000;  // frames
  autoOptions->set(Auto::TPLifeCK, true);
  const auto warnings = [&](int frames) {
    client.texts.clear();
    own.m_CurrentRunSpeed = own.m_CurrentWalkSpeed = 10;
    for (int i = 0; i < frames; ++i) autoPlay->MHRecover();
    return client.texts.size();
  };
  // The clock doesn't move here: the time between warnings is counted in calls. The first one
  // warns at once, and the next warning comes only after all 18,000.
  EXPECT_EQ(warnings(kFiveMinutes), 1u);
  EXPECT_EQ(warnings(1), 1u);
  own.m_FightMode = 0;
  EXPECT_EQ(warnings(400), 0u);
  own.m_FightMode = 1;
  addItem(ItemGenre::kTownPortal, 0);
  EXPECT_EQ(warnings(1), 1u) << "it came back without potions";
  EXPECT_EQ(count(kUse), 1);
}

TEST_F(AutoPlayTest, ChoosesTheOptionsOfAnErrandOneByOne) {
  struct : RecordingLayer {
    bool CheckOpenUI(int) override { return true; }
  } askingLayer;
  // As if the server had just asked a question with three answers.
  g_bUISelLastSelCount = 3;
  g_bUISelIntelActiveWithServer = true;
  std::vector<std::string> answers;
  // Each call gives the answer after the last one: option 0, then 1.
  for (int option = 0; option < 2; ++option) {
    autoPlay->GetReputation();
    answers.push_back(olderBytes(PLAYER_SELECTUI_COMMAND{.option = option}));
  }
  EXPECT_EQ(sent, answers);
}

TEST_F(AutoPlayTest, GoesHomeForWornGearOnly) {
  autoOptions->set(Auto::TPDmgEqEdit, std::string("50"));
  addItem(ItemGenre::kTownPortal, 0);
  const int belt = addItem(ItemGenre::kEquipment, EquipKind::kBelt);
  Player[1].m_ItemList.m_EquipItem[static_cast<size_t>(Gear::Belt)] = belt;
  const struct {
    int durability, most;
    bool returns;
  } cases[] = {{50, 50, false}, {30, 30, false}, {51, 100, false}, {50, 100, true}};
  // Two things must hold: some durability is lost, and what is left is at most 50 %. So 30 of 30
  // is whole though below the limit, 51 of 100 is still enough, and 50 of 100 goes home.
  for (const auto& [durability, most, returns] : cases) {
    *autoPlay = {};
    sent.clear();
    Item[belt].Durability = durability;
    Item[belt].BaseAttrib[0] = {Attribute::kDurability, {most}};
    autoPlay->MHRecover();
    EXPECT_EQ(count(kUse), returns) << durability << "/" << most;
  }
}

TEST_F(AutoPlayTest, InTownItRepairsBuysAndSaves) {
  struct : RecordingLayer {
    bool CheckOpenUI(int) override { return true; }
  } openShop;
  autoOptions->set(Auto::AISuaDoCK, true);
  autoOptions->set(Auto::AIMuaTDPCK, true);
  autoOptions->set(Auto::AICatTienCK, true);  // keeps 10,000
  KItemList& items = Player[1].m_ItemList;
  items.SetClient(25'000, 0, 0);
  const int belt = addItem(ItemGenre::kEquipment, EquipKind::kBelt);
  items.m_EquipItem[static_cast<size_t>(Gear::Belt)] = belt;
  Item[belt].BaseAttrib[0] = {Attribute::kDurability, {100}};
  const auto shops = [&](int durability) {
    Item[belt].Durability = durability;
    // The request before has locked the list. Without this the next errand would be put off and
    // nothing would be sent.
    items.UnlockOperation();
    autoPlay->GetGroceries();
    return newlySent();
  };
  const std::vector<std::string> repair{olderBytes(RepairItem{.item = static_cast<uint32_t>(belt)})};
  // One point lost is enough for a repair, and it comes before the purchase of a scroll.
  EXPECT_EQ(shops(99), repair);
  const auto bought = shops(100);
  ASSERT_EQ(bought.size(), 1u);
  EXPECT_EQ(bought[0].substr(0, 2), "\x65\x10") << "a scroll to return with";
  addItem(ItemGenre::kTownPortal, 0);
  EXPECT_TRUE(shops(100).empty()) << "it has one";

  autoPlay->GetSaveMoney();
  // 25,000 less the 10,000 that it keeps.
  EXPECT_EQ(newlySent(), std::vector<std::string>{olderBytes(StoreMoney{.amount = 15'000})});
  items.SetClient(8'000, 0, 0);
  client.texts.clear();
  autoPlay->GetSaveMoney();
  EXPECT_TRUE(newlySent().empty());
  EXPECT_TRUE(client.texts.empty());

  // He stays in town until his belt is repaired, and "Rút tiền" adds to what he has.
  own.m_FightMode = 0;
  Item[belt].Durability = 4;
  Item[belt].Price = 80'000;
  // The belt has lost 96 of 100. At its price of 80,000 the repair costs about 76,800, so he may
  // not put away anything of 25,000, though that is more than the 10,000 he keeps. With 90,000 he
  // can.
  for (const auto& [money, deposits] : {std::pair{25'000, 0u}, {90'000, 1u}}) {
    items.SetClient(money, 0, 0);
    autoPlay->MHRecover();
    autoPlay->GetSaveMoney();
    EXPECT_EQ(newlySent().size(), deposits) << money;
  }
}

// The same player in town, with a healer, a groom and the other services at his feet and the
// errands for life, mana and the ride switched on. A test that wants fewer switches them off.
struct TownErrandsTest : AutoPlayTest {
  TownErrandsTest() {
    own.m_FightMode = 0;
    g_bUISelLastSelCount = 3;
    g_bUISelIntelActiveWithServer = true;
    for (const Auto option : {Auto::AIFullAutoCK, Auto::AIBuyLifeCK, Auto::AIBuyManaCK, Auto::AIXaPhuCK})
      autoOptions->set(option, true);
    placeServices(SmallMap::kX);
  }
  void placeServices(int x) {  // all of them there; he stands in the middle
    std::string services;
    // One line for each service, then an empty line, one node, and no links.
    for (int i = 0; i < 15; ++i) services += textf("%d,%d\n", x, SmallMap::kY);
    folder.write("maps/CityMaps/City7.map", services + textf("\n%d,%d\n\n", SmallMap::kX, SmallMap::kY));
    engine::app().files.setSearchPaths({folder.path()});
    EXPECT_TRUE(g_ScenePlaceVN->LoadDataMap(SmallMap::kId));
    // The focus belongs to the player's position: a test that moves him moves both.
    g_ScenePlace->SetFocusPosition(SmallMap::kX, SmallMap::kY);
  }
  static constexpr int kQuestion = 21, kShop = 23;
  const char kAnswer = olderBytes(PLAYER_SELECTUI_COMMAND{})[0];  // first byte of the request
  // Stands for merchants. Choosing an answer closes the question, and that opens the shop if
  // `sells` is set; closing the shop shuts it. Other windows change nothing. With `asks` off no
  // question appears, and with `sells` off the answer leads to nothing.
  struct : RecordingLayer {
    bool CheckOpenUI(int tag) override { return (tag == kQuestion && asks) || (tag == kShop && shopIsOpen); }
    void CloseOpenUI(int tag) override {  // merchants answer at once
      if (tag == kQuestion || tag == kShop) shopIsOpen = sells && tag == kQuestion;
    }
    bool asks = true, sells = true, shopIsOpen = false;
  } dialogs;
  using Purchases = std::vector<std::pair<int, int>>;  // goods and count
  Purchases purchases() {                              // since the last call
    Purchases bought;
    for (const std::string& bytes : newlySent())
      if (static_cast<uint8_t>(bytes[0]) == static_cast<uint8_t>(BuyItem::kId)) {
        BuyItem request;
        // Copied because the bytes of a string needn't be aligned for the struct.
        std::memcpy(&request, bytes.data(), sizeof request);
        bought.emplace_back(int{request.goods}, static_cast<int>(request.count));
      }
    return bought;
  }
  // Twenty updates of 0.05 seconds make a second. Since the lock ends after each, a test that is
  // about the lock calls MHMap itself.
  void play(int seconds) {
    for (int frame = 0; frame < seconds * 20; ++frame) {
      autoPlay->update();
      test.frame(0.05f);
      feed(PkValueChanged{});  // ends the lock
    }
  }
  // A use request stands for the scroll, so the test has to put one into the bag first.
  bool goesHome() {  // within a second
    sent.clear();
    own.m_CurrentRunSpeed = own.m_CurrentWalkSpeed = 10;
    play(1);
    return count(kUse) > 0;
  }
  // Gives the potion a price and puts it into the first shop, which is the one open. Without these
  // tables money doesn't limit a purchase, which is why other tests buy with an empty purse.
  void sellPotionsFor100() {
    ItemTables tables(folder);
    tables["potion"].set(2, 2, {1, 0}).set(2, 7, {1, 1});
    tables.write();
    TableText goods, shops;
    goods.set(2, 1, {1, 0, 0, 0, 1, 100, 0, 0});
    shops.set(2, 1, {1});
    folder.write("settings/goods.txt", goods.text());
    folder.write("settings/buysell.txt", shops.text());
    Player[1].m_nShopState[0] = 0;
  }
  static constexpr int kAntidote = 2;  // its place outside the cities
  Purchases buysAllKinds(const char* blood, const char* mana, const char* antidotes) {
    // Two texts that no option here asks for; the antidote is the fifth choice.
    for (const char* const key : {"BuyItem3", "BuyItem4"}) strCoreInfo[key] = "-";
    strCoreInfo["BuyItem5"] = "Giải độc";
    autoOptions->set(Auto::AIBuyGiaiDocCK, true);
    const std::pair<Auto, const char*> chosen[] = {
        {Auto::KindBlood, "Kim sang dược"}, {Auto::KindMana, "Ngưng thần đan"},
        {Auto::KindAntidote, "Giải độc"},   {Auto::AmountBlood, blood},
        {Auto::AmountMana, mana},           {Auto::AmountAntidote, antidotes}};
    for (const auto& [option, text] : chosen) autoOptions->set(option, std::string(text));
    // Ten steps are enough for the way to the merchant, his question and three purchases.
    for (int step = 0; step < 10; ++step) {
      autoPlay->MHMap();
      feed(PkValueChanged{});  // ends the lock
    }
    return purchases();
  }
};

// It leaves a piece that the server refuses.
TEST_F(TownErrandsTest, AsksOnceForEachPiece) {
  for (const Auto buys : {Auto::AIBuyLifeCK, Auto::AIBuyManaCK, Auto::AIXaPhuCK})
    autoOptions->set(buys, false);
  const struct {
    Auto errand;
    char request;
    std::vector<std::string> told;
  } cases[] = {
      {Auto::AIBanRacCK, olderBytes(SellItem{})[0], {}},
      {Auto::AICatDoCK, olderBytes(MoveItemByItself{})[0], {2, "Auto: Đã chuyển Đai lưng vào rương chứa!"}}};
  for (const auto& c : cases) {
    *autoPlay = {};
    ResetAuto();
    // One errand at a time, so that the requests of the other can't mix in.
    for (const auto& other : cases) autoOptions->set(other.errand, other.errand == c.errand);
    for (int i = 0; i < 2; ++i) {
      const int belt = addItem(ItemGenre::kEquipment, EquipKind::kBelt);
      Item[belt].Name = "Đai lưng";
      Player[1].m_itemNotes.set(Item[belt].ServerId, ItemNote::Loot);
    }
    client.texts.clear();
    sent.clear();
    // Nothing leaves the bag because the server never agrees. The first belt is asked for, then
    // the second, and in the last three seconds neither again.
    for (const int asked : {1, 2, 2}) {
      play(3);
      EXPECT_EQ(count(c.request), asked);
    }
    EXPECT_EQ(client.texts, c.told);
    // Empties the bag for the next case, which also lets addItem begin again with slot 10.
    Player[1].m_ItemList.RemoveAll();
  }
}

// The player wants to be left alone in town.
TEST_F(TownErrandsTest, SellsNothingWithoutADestination) {
  autoOptions->set(Auto::AIBanRacCK, true);
  Player[1].m_itemNotes.set(Item[addItem(ItemGenre::kEquipment, EquipKind::kBelt)].ServerId, ItemNote::Loot);
  // The counts add up: nothing in the first round, one sale in the second.
  for (const auto& [destination, sold] : {std::pair{"Không", 0}, {"Tự chọn", 1}}) {
    autoOptions->set(Auto::XaPhu, std::string(destination));
    autoPlay->MHMap();
    EXPECT_EQ(count(olderBytes(SellItem{})[0]), sold) << destination;
  }
}

TEST_F(TownErrandsTest, AMerchantMayOpenHisShopWithoutAQuestion) {
  autoOptions->set(Auto::KindBlood, std::string("Kim sang dược"));
  dialogs.asks = false;
  autoPlay->MHMap();
  dialogs.shopIsOpen = true;
  // Only the potion for life has been chosen, so one purchase is all there is to do.
  for (int step = 0; step < 5; ++step) autoPlay->MHMap();
  EXPECT_EQ(purchases().size(), 1u);
}

TEST_F(TownErrandsTest, SaysNowAndThenWhatIsMissingAlsoWithoutMerchants) {
  autoOptions->set(Auto::TPLifeCK, true);
  // Far from the player, so no merchant can be reached and no errand gets done.
  placeServices(0);
  play(70);
  EXPECT_EQ(client.texts, std::vector<std::string>(2, "Auto: Hết bình sinh lực còn 0 bình tự phù !"));
}

TEST_F(TownErrandsTest, TakesMoneyOnceOnEachVisitIfHeHasTooLittle) {
  for (const Auto buys : {Auto::AIBuyLifeCK, Auto::AIBuyManaCK, Auto::AIXaPhuCK})
    autoOptions->set(buys, false);
  autoOptions->set(Auto::AIRutTienCK, true);
  // Counted in ten thousands: "1" asks for the 10,000 below.
  autoOptions->set(Auto::AIRutTienEdit, std::string("1"));
  const int belt = addItem(ItemGenre::kEquipment, EquipKind::kBelt);
  Player[1].m_ItemList.m_EquipItem[static_cast<size_t>(Gear::Belt)] = belt;
  Item[belt].Price = 80'000;
  Item[belt].BaseAttrib[0] = {Attribute::kDurability, {100}};
  const struct {
    int money, durability;
    // Takes money if he has less than that sum or less than the repair costs. A quarter of the
    // durability at a price of 80,000 is 20,000, more than his 15,000; with a whole belt the same
    // 15,000 are enough.
    bool takes;
  } cases[] = {{5'000, 100, true}, {15'000, 100, false}, {15'000, 75, true}};  // the repair costs 20,000
  for (const auto& c : cases) {
    Item[belt].Durability = c.durability;
    Player[1].m_ItemList.SetClient(c.money, 1'000'000, 0);
    ResetAuto();
    sent.clear();
    play(10);
    const std::string request = olderBytes(StoreMoney{.takesOut = 1, .amount = 10'000});
    // The whole list is compared, so ten seconds may bring one withdrawal and no second.
    EXPECT_EQ(sent, c.takes ? std::vector{request} : std::vector<std::string>{}) << &c - cases;
  }
}

TEST_F(TownErrandsTest, TakesMoneyOutOfALockedStorage) {
  autoOptions->set(Auto::AIRutTienCK, true);
  Player[1].m_nChestPwState = 1;
  const std::pair<const char*, int> cases[] = {
      {"4321", 4321}, {"2147483648", INT_MIN}, {"4294967295", -1}, {"9999999999", 1410065407}};
  for (const auto& [password, code] : cases) {
    autoOptions->set(Auto::AIPassRuongEdit, std::string(password));
    Player[1].m_ItemList.SetClient(0, 100'000, 0);
    *autoPlay = {};
    ResetAuto();
    sent.clear();
    autoPlay->MHMap();
    // The unlocking has to come first, then the money.
    ASSERT_EQ(sent.size(), 2u) << password;
    EXPECT_EQ(sent[0], olderBytes(UnlockStorage{.value = code})) << password;
  }
}

TEST_F(TownErrandsTest, UnlocksTheStorageOnceAlsoIfItTakesNoMoney) {
  for (const Auto buys : {Auto::AIBuyLifeCK, Auto::AIBuyManaCK, Auto::AIXaPhuCK})
    autoOptions->set(buys, false);
  autoOptions->set(Auto::AICatDoCK, true);
  autoOptions->set(Auto::AIPassRuongEdit, std::string("4321"));
  Player[1].m_nChestPwState = 1;
  for (int belts = 0; belts < 2; ++belts) addItem(ItemGenre::kEquipment, EquipKind::kBelt);
  play(10);
  // No message changes the state of the storage, so it stays locked as far as he can see. It must
  // remember that it has sent the code: one unlocking and two belts.
  ASSERT_EQ(sent.size(), 3u);
  EXPECT_EQ(sent[0], olderBytes(UnlockStorage{.value = 4321}));
  EXPECT_EQ(count(olderBytes(MoveItemByItself{})[0]), 2);
}

TEST_F(TownErrandsTest, AsksForTheWayOutAgainWhileItIsStillInTown) {
  dialogs.sells = false;
  for (const Auto buys : {Auto::AIBuyLifeCK, Auto::AIBuyManaCK}) autoOptions->set(buys, false);
  // The count goes on over all three rounds: one question after 14 and 28 seconds, the second by
  // 42.
  for (const int asked : {1, 1, 2}) {
    play(14);
    EXPECT_EQ(count(kAnswer), asked);
  }
}

// The answer to the first purchase comes late.
TEST_F(TownErrandsTest, BuysNoMorePotionsThanCanBeUsed) {
  autoOptions->set(Auto::KindBlood, std::string("Kim sang dược"));
  autoOptions->set(Auto::KindMana, std::string("Ngưng thần đan"));
  autoOptions->set(Auto::AmountBlood, std::string("999"));  // as many as he can carry
  autoOptions->set(Auto::AmountMana, std::string("30"));
  addPotion(4, 5);
  std::vector<std::pair<int, int>> bought;
  for (int step = 0; step < 10; ++step) {
    autoPlay->MHMap();
    std::ranges::copy(purchases(), std::back_inserter(bought));
    // Until this message one purchase at most may go out, because the bag doesn't show yet what
    // has been bought. The second follows from the steps after it.
    if (step == 5) feed(PkValueChanged{});  // ends the lock, as every message
    if (step < 5) EXPECT_LE(bought.size(), 1u);
  }
  // He can carry 50 potions. Five antidotes, 28 and 16 make 49: the 999 may not crowd out the
  // mana.
  EXPECT_EQ(bought, (std::vector<std::pair<int, int>>{{0, 28}, {1, 16}}));
}

TEST_F(TownErrandsTest, ThePotionsThatHeNeverDrinksLeaveRoomForTheOthers) {
  autoOptions->set(Auto::KindBlood, std::string("Kim sang dược"));
  autoOptions->set(Auto::KindMana, std::string("Ngưng thần đan"));
  autoOptions->set(Auto::AmountBlood, std::string("50"));
  autoOptions->set(Auto::AmountMana, std::string("50"));
  Item[addPotion(1, 25)].Name = "Ngưng thần đan";
  for (int step = 0; step < 10; ++step) autoPlay->MHMap();
  // Each sort may fill half of the 50 places. Mana already has its 25, so the rest goes to life.
  EXPECT_EQ(purchases(), (std::vector<std::pair<int, int>>{{0, 25}}));
}

TEST_F(TownErrandsTest, BuysFewAntidotesToo) {
  // 49 in all. The wish for two antidotes shrinks with the others but isn't lost.
  EXPECT_EQ(buysAllKinds("25", "25", "2"), (Purchases{{0, 24}, {1, 24}, {kAntidote, 1}}));
}

// What he lacks may need the last free cell, and gets a share of what he can still carry.
TEST_F(TownErrandsTest, BuysFirstWhatHeLacks) {
  const std::pair<int, Purchases> cases[] = {
      {5, {{1, 10}, {kAntidote, 10}, {0, 5}}}, {40, {{1, 6}, {kAntidote, 4}}}, {45, {{1, 5}}}};
  for (const auto& [carried, bought] : cases) {
    *autoPlay = {};
    ResetAuto();
    test.frame(4);  // it no longer waits for what it has bought
    Player[1].m_ItemList.RemoveAll();
    Item[addPotion(0, carried)].Name = "Kim sang dược";
    EXPECT_EQ(buysAllKinds("10", "10", "10"), bought) << carried;
  }
}

// Without any for mana, he would stay in town.
TEST_F(TownErrandsTest, TheLastPlaceIsForASortThatHeLacks) {
  const int others = addPotion(0, 49);
  // The 49 can be drunk for life, so the one free place goes to mana.
  EXPECT_EQ(buysAllKinds("50", "20", "0"), (Purchases{{1, 1}}));
  // Expired potions still take up their 49 places but are no help any more. Now he lacks both
  // sorts, and life comes first.
  Item[others].ExpireYear = 2000;
  *autoPlay = {};
  ResetAuto();
  test.frame(4);  // it no longer waits for what it has bought
  EXPECT_EQ(buysAllKinds("50", "20", "0"), (Purchases{{0, 1}})) << "he lacks both";
}

TEST_F(TownErrandsTest, WhenItEndsOnItsWayHeGoesOnOnlyIfThePlayerHasSentHimElsewhere) {
  constexpr int kRight = SmallMap::kX + 500, kLeft = SmallMap::kX - 500;
  placeServices(kRight);
  for (const bool chooses : {false, true}) {
    own.m_AutoFight = 1;
    // Long enough for it to set out for the merchants, 500 units to the right.
    for (int frame = 0; frame < 20; ++frame) autoPlay->update();
    ASSERT_TRUE(g_fp->isFollowing());
    // The player's own way replaces that of the errand, so the end of automatic play has no claim
    // on it.
    if (chooses) ASSERT_TRUE(g_fp->goTo(kLeft, SmallMap::kY));
    own.m_AutoFight = 0;
    autoPlay->update();
    EXPECT_EQ(g_fp->isFollowing(), chooses);
  }
}

// The player may have led him away before anybody has asked him something.
TEST_F(TownErrandsTest, GoesBackToWhoSaysNothing) {
  // Shows neither a question nor a shop, so the merchant seems not to have heard him.
  struct : RecordingLayer {
  } silence;
  placeServices(SmallMap::kX);
  for (int frame = 0; frame < 20; ++frame) autoPlay->update();
  // The merchants are where he stands, so it needs no way to them yet.
  ASSERT_FALSE(g_fp->isFollowing());
  own.SetPos(SmallMap::kX + 500, SmallMap::kY);
  g_ScenePlace->SetFocusPosition(SmallMap::kX + 500, SmallMap::kY);
  // Six seconds of silence, after which it sets out for the merchant again.
  for (int frame = 0; frame < 600; ++frame) {
    autoPlay->update();
    test.frame(0.01f);
  }
  EXPECT_TRUE(g_fp->isFollowing());
}

TEST_F(TownErrandsTest, BuysNothingWhileNoKindIsChosen) {
  addPotion(1, 51);
  for (int step = 0; step < 10; ++step) autoPlay->MHMap();
  EXPECT_TRUE(purchases().empty());
}

// The ride may cost some money, too.
TEST_F(TownErrandsTest, BuysHalfOfWhatHeCanPay) {
  sellPotionsFor100();
  Player[1].m_ItemList.SetClient(799, 0, 0);
  autoOptions->set(Auto::KindBlood, std::string("Kim sang dược"));  // ten
  for (int step = 0; step < 10; ++step) autoPlay->MHMap();
  // 799 pays for seven at 100 each. Half of seven, rounded up, is four, which leaves 399.
  EXPECT_EQ(purchases(), (std::vector<std::pair<int, int>>{{0, 4}}));
}

TEST_F(TownErrandsTest, AsksAgainIfThePlayerClosesTheShop) {
  dialogs.sells = false;
  // Ten seconds during which no shop stays open: it answers the question a second time.
  for (int frame = 0; frame < 1000; ++frame) {
    autoPlay->update();
    test.frame(0.01f);
  }
  EXPECT_EQ(count(kAnswer), 2);
}

// Else it would come back at once, each time with a scroll.
TEST_F(TownErrandsTest, StaysWhileWhatHasSentItHomeIsMissing) {
  autoOptions->set(Auto::TPLifeCK, true);
  autoOptions->set(Auto::KindBlood, std::string("Kim sang dược"));
  sellPotionsFor100();
  play(25);
  EXPECT_EQ(count(kAnswer), 1) << "it has asked the healer for his goods, but not the groom for a ride";
  EXPECT_TRUE(client.texts.empty());
  play(10);
  EXPECT_EQ(count(kAnswer), 2) << "it tries to buy again: he may have money now";
  EXPECT_EQ(client.texts, std::vector<std::string>{"Auto: Hết bình sinh lực còn 0 bình tự phù !"});
  Player[1].m_ItemList.SetClient(1'000, 0, 0);
  play(30);
  // 1,000 pays for ten, and half of them is five.
  EXPECT_EQ(purchases(), (Purchases{{0, 5}}));
  addPotion(0, 5);
  play(10);
  // purchases() has emptied the list, so this answer is a new one: with the potions in his bag he
  // may ask for the ride.
  EXPECT_EQ(count(kAnswer), 1);
}

// What is left in the bag is the player's, and the next trip would bring as much as there are free cells.
TEST_F(TownErrandsTest, HuntsOnWithABagThatStaysFull) {
  autoOptions->set(Auto::TPFullResposCK, true);
  addItem(ItemGenre::kTownPortal, 0);
  // One pile of each sort, so that a lack of potions can't be what sends him home.
  for (const int detail : {0, 1, 4}) addPotion(detail, 5);
  KInventory& bag = Player[1].m_ItemList.m_Room[0];
  // The room that he leaves town with sets how long he stays out: with five free cells five
  // minutes, with none half an hour.
  for (const auto& [freeCells, minutes] : {std::pair{5, 5}, {0, 30}}) {
    while (bag.GetFreeRoomCount(1, 1) > freeCells) bag.HoldItem(99, 1, 1);
    own.m_FightMode = 0;
    // One second in town lets it see how many cells are free before he leaves.
    play(1);
    own.m_FightMode = 1;
    while (bag.HoldItem(99, 1, 1)) continue;
    // Five seconds short of the time. The check itself plays one more second, which still isn't
    // enough.
    test.frame(static_cast<float>(minutes * 60 - 5));
    EXPECT_FALSE(goesHome()) << freeCells;
    test.frame(5);
    EXPECT_TRUE(goesHome()) << freeCells;
  }
}

TEST_F(TownErrandsTest, HuntsOnWithoutAnAntidoteThatNobodySells) {
  for (const Auto option : {Auto::TDUseGiaiDocCK, Auto::AIBuyGiaiDocCK}) autoOptions->set(option, true);
  autoOptions->set(Auto::KindAntidote, std::string("Giải độc"));
  addItem(ItemGenre::kTownPortal, 0);
  play(25);
  EXPECT_EQ(count(kAnswer), 2) << "to the healer, and to the groom";
  own.m_FightMode = 1;
  // Together with the second that each check plays, the time out passes half an hour only after
  // the next minute.
  test.frame(29 * 60);
  EXPECT_FALSE(goesHome());
  test.frame(60);
  EXPECT_TRUE(goesHome());

  own.m_FightMode = 0;
  // This time he leaves town with an antidote, so the failed purchase no longer counts.
  const int antidote = addPotion(4, 1);
  Item[antidote].Name = "Giải độc";
  play(1);
  own.m_FightMode = 1;
  EXPECT_FALSE(goesHome());
  // As if he had drunk the last one.
  Item[antidote].StackCount = 0;
  EXPECT_TRUE(goesHome()) << "it could buy one last time";

  own.m_FightMode = 0;
  autoOptions->set(Auto::AIBuyGiaiDocCK, false);
  play(1);
  own.m_FightMode = 1;
  autoOptions->set(Auto::AIBuyGiaiDocCK, true);
  EXPECT_TRUE(goesHome()) << "the player has just chosen to buy them";
}

TEST_F(TownErrandsTest, HuntsWithoutManaPotionsWhileHeCanCarryNoMore) {
  autoOptions->set(Auto::TPManaCK, true);
  addItem(ItemGenre::kTownPortal, 0);
  // Fifty potions for life fill what he can carry, so there is no place for mana and a trip home
  // would bring nothing.
  const int others = addPotion(0, 50);
  play(25);
  EXPECT_EQ(count(kAnswer), 2) << "to the healer, and to the groom";
  own.m_FightMode = 1;
  EXPECT_FALSE(goesHome());
  for (const int carried : {49, 51}) {
    *autoPlay = {};
    Item[others].StackCount = carried;
    EXPECT_TRUE(goesHome()) << carried;
  }
}

TEST_F(TownErrandsTest, AnswersNoQuestionThatWasOpenBefore) {
  struct : RecordingLayer {
    bool CheckOpenUI(int tag) override { return tag == kQuestion && isAsked; }
    // Once closed, the question stays closed. Other windows don't touch it.
    void CloseOpenUI(int tag) override { isAsked &= tag != kQuestion; }
    bool isAsked = true;
  } elder;
  // It hasn't spoken to anybody yet, so this question is somebody else's: it closes it instead of
  // choosing an answer.
  autoPlay->MHMap();
  EXPECT_EQ(count(kAnswer), 0);
  EXPECT_FALSE(elder.isAsked);
}

TEST_F(TownErrandsTest, WaitsForThePlayerAndForHisStall) {
  const auto works = [&](bool isBeingSet) {
    sent.clear();
    // The last check shows that seventeen updates are enough for a request, so silence in the
    // others means waiting.
    for (int frame = 0; frame < 17; ++frame) autoPlay->update(isBeingSet);
    return !sent.empty();
  };
  own.m_IsStall = 1;
  EXPECT_FALSE(works(false));
  own.m_IsStall = 0;
  EXPECT_FALSE(works(true)) << "he still chooses what it shall buy";
  EXPECT_TRUE(works(false));
}

TEST_F(AutoPlayTest, ReturnsToTownAfterDeathIfItKnowsTheWayBack) {
  // A target within reach, which a dead figure must leave alone.
  addFigure(NpcKind::kMonster, 60);
  own.m_Doing = Doing::kDeath;
  for (const bool comesBack : {false, true}) {
    autoOptions->set(Auto::AIFullAutoCK, comesBack);
    for (int frame = 0; frame < 20; ++frame) autoPlay->update();
    EXPECT_TRUE(sent.empty()) << "the player has time to answer";
    // The wait is measured by the clock. The twenty updates before took no time, and six seconds
    // are more than enough.
    test.frame(6);
    autoPlay->update();
    EXPECT_EQ(sent.size(), comesBack ? 1u : 0u);
  }
}

// Whoever has killed him may still be there.
TEST_F(AutoPlayTest, AfterTheThirdDeathInARowHeLiesThere) {
  struct : RecordingLayer {
    bool isPlayerHere() override { return isHere; }
    bool isHere = false;
  } layer;
  autoOptions->set(Auto::AIFullAutoCK, true);
  // One update a second, and the number of revivals that it asked for meanwhile.
  const auto play = [&](int doing, int seconds) {
    own.m_Doing = doing;
    sent.clear();
    for (int second = 0; second < seconds; ++second) {
      autoPlay->update();
      test.frame(1);
    }
    return count(olderBytes(Revive{})[0]);
  };
  const auto dies = [&] {
    // Eight seconds, so that the wait before a revival is over.
    const int revivals = play(Doing::kDeath, 8);
    own.m_AutoFight = 0;  // the revived figure isn't automatic at once
    play(Doing::kStand, 1);
    own.m_AutoFight = 1;
    // A minute alive isn't enough to break the row: the next death still counts as following the
    // last.
    play(Doing::kStand, 60);
    return revivals;
  };
  EXPECT_EQ(dies(), 1);
  EXPECT_EQ(dies(), 1);
  EXPECT_EQ(play(Doing::kDeath, 3600), 0) << "also after half an hour";
  layer.isHere = true;  // the player has revived him
  // One update has to see the player there. That ends the row, and two more deaths are forgiven.
  play(Doing::kStand, 1);
  layer.isHere = false;
  EXPECT_EQ(dies(), 1);
  EXPECT_EQ(dies(), 1);
  // Half an hour without a death ends the row as well; otherwise the next death would be the
  // third.
  play(Doing::kStand, 1800);
  EXPECT_EQ(dies(), 1) << "it has gone well for half an hour";
}

TEST_F(AutoPlayTest, UsesTheScrollOnlyInTheFields) {
  addItem(ItemGenre::kTownPortal, 0);
  for (const uint8_t fights : {0, 1}) {
    // In town the request is made but no scroll is used. The count isn't cleared, so the second
    // round has to add exactly one.
    own.m_FightMode = fights;
    ask(request::SetAutoPlay{2, 1});
    EXPECT_EQ(count(kUse), fights);
  }
}

}  // namespace
