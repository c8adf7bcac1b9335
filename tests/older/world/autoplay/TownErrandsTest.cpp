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

TEST_F(AutoPlayTest, WarnsOnceOnEachTripToTown) {
  struct Client : RecordingClient {
    using RecordingClient::RecordingClient;
    int take() { return static_cast<int>(std::exchange(texts, {}).size()); }
  } client(shell);
  autoOptions->set(Auto::TPLifeCK, true);
  const int scroll = addItem(ItemGenre::kTownPortal, 0);
  const auto play = [](int frames) {
    for (int i = 0; i < frames; ++i) autoPlay->MHRecover();
  };
  own.m_CurrentRunSpeed = own.m_CurrentWalkSpeed = 10;
  play(1);
  EXPECT_EQ(client.take(), 1);
  own.m_FightMode = 0;
  play(400);
  EXPECT_EQ(client.take(), 0);
  own.m_FightMode = 1;
  own.m_CurrentRunSpeed = own.m_CurrentWalkSpeed = 10;
  play(1);
  EXPECT_EQ(client.take(), 1) << "it came back without potions";

  Player[1].m_ItemList.Remove(scroll, 0, 0, false, -1);
  own.m_FightMode = 0;
  own.m_CurrentRunSpeed = own.m_CurrentWalkSpeed = 10;
  play(1);
  own.m_FightMode = 1;
  client.take();
  play(400);
  EXPECT_EQ(client.take(), 2) << "once also that it has no scroll";
}

TEST_F(AutoPlayTest, ChoosesTheOptionsOfAnErrandOneByOne) {
  struct : RecordingLayer {
    bool CheckOpenUI(int) override { return true; }
  } askingLayer;
  g_bUISelLastSelCount = 3;
  g_bUISelIntelActiveWithServer = true;
  std::vector<std::string> answers;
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
    items.UnlockOperation();
    autoPlay->GetGroceries();
    return newlySent();
  };
  const std::vector<std::string> repair{olderBytes(RepairItem{.item = static_cast<uint32_t>(belt)})};
  EXPECT_EQ(shops(99), repair);
  const auto bought = shops(100);
  ASSERT_EQ(bought.size(), 1u);
  EXPECT_EQ(bought[0].substr(0, 2), "\x65\x10") << "a scroll to return with";
  addItem(ItemGenre::kTownPortal, 0);
  EXPECT_TRUE(shops(100).empty()) << "it has one";

  autoPlay->GetSaveMoney();
  EXPECT_EQ(newlySent(), std::vector<std::string>{olderBytes(StoreMoney{.amount = 15'000})});
  items.SetClient(8'000, 0, 0);
  client.texts.clear();
  autoPlay->GetSaveMoney();
  EXPECT_TRUE(newlySent().empty());
  EXPECT_TRUE(client.texts.empty());
}

TEST_F(AutoPlayTest, TakesMoneyOutOfALockedStorage) {
  autoOptions->set(Auto::AIRutTienCK, true);
  autoOptions->set(Auto::AIRutTienEdit, std::string("1"));
  Player[1].m_nChestPwState = 1;
  Player[1].m_ItemList.SetClient(0, 100'000, 0);
  const std::pair<const char*, int> cases[] = {
      {"4321", 4321}, {"2147483648", INT_MIN}, {"4294967295", -1}, {"9999999999", 1410065407}};
  for (const auto& [password, code] : cases) {
    *autoPlay = {};
    autoOptions->set(Auto::AIPassRuongEdit, std::string(password));
    sent.clear();
    autoPlay->GetSaveItems();
    ASSERT_EQ(sent.size(), 2u) << password;
    EXPECT_EQ(sent[0], olderBytes(UnlockStorage{.value = code})) << password;
  }
}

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
    for (int i = 0; i < 15; ++i) services += textf("%d,%d\n", x, SmallMap::kY);
    folder.write("maps/CityMaps/City7.map", services + textf("\n%d,%d\n\n", SmallMap::kX, SmallMap::kY));
    engine::app().files.setSearchPaths({folder.path()});
    EXPECT_TRUE(g_ScenePlaceVN->LoadDataMap(SmallMap::kId));
    g_ScenePlace->SetFocusPosition(SmallMap::kX, SmallMap::kY);
  }
  static constexpr int kQuestion = 21, kShop = 23;
  struct : RecordingLayer {
    bool CheckOpenUI(int tag) override {
      return (tag == kQuestion && asks) || tag == open || (tag == kShop && shopIsOpen);
    }
    void CloseOpenUI(int tag) override {  // merchants answer at once
      if (tag == kQuestion || tag == kShop) shopIsOpen = sells && tag == kQuestion;
    }
    bool isPlayerHere() override { return isHere; }
    bool asks = true, sells = true, shopIsOpen = false, isHere = true;
    int open = 0;  // another window
  } dialogs;
  using Purchases = std::vector<std::pair<int, int>>;  // goods and count
  Purchases purchases() {                              // since the last call
    Purchases bought;
    for (const std::string& bytes : newlySent())
      if (static_cast<uint8_t>(bytes[0]) == static_cast<uint8_t>(BuyItem::kId)) {
        BuyItem request;
        std::memcpy(&request, bytes.data(), sizeof request);
        bought.emplace_back(int{request.goods}, static_cast<int>(request.count));
      }
    return bought;
  }
  static constexpr int kAntidote = 2;  // its place outside the cities
  Purchases buysAllKinds(const char* blood, const char* mana, const char* antidotes) {
    for (const char* const key : {"BuyItem3", "BuyItem4"}) strCoreInfo[key] = "-";
    strCoreInfo["BuyItem5"] = "Giải độc";
    autoOptions->set(Auto::AIBuyGiaiDocCK, true);
    const std::pair<Auto, const char*> chosen[] = {
        {Auto::KindBlood, "Kim sang dược"}, {Auto::KindMana, "Ngưng thần đan"},
        {Auto::KindAntidote, "Giải độc"},   {Auto::AmountBlood, blood},
        {Auto::AmountMana, mana},           {Auto::AmountAntidote, antidotes}};
    for (const auto& [option, text] : chosen) autoOptions->set(option, std::string(text));
    for (int step = 0; step < 10; ++step) {
      autoPlay->MHMap();
      feed(PkValueChanged{});  // ends the lock
    }
    return purchases();
  }
};

// It leaves a piece that the server refuses, and tells of each one that it has taken.
TEST_F(TownErrandsTest, AsksPatientlyForEachPiece) {
  for (const Auto buys : {Auto::AIBuyLifeCK, Auto::AIBuyManaCK, Auto::AIXaPhuCK})
    autoOptions->set(buys, false);
  const struct {
    Auto errand;
    char request;
    const char* told;
  } cases[] = {
      {Auto::AIBanRacCK, olderBytes(SellItem{})[0], "Auto: Đã bán Đai lưng!"},
      {Auto::AICatDoCK, olderBytes(MoveItemByItself{})[0], "Auto: Đã chuyển Đai lưng vào rương chứa!"}};
  for (const auto& c : cases) {
    *autoPlay = {};
    ResetAuto();
    for (const auto& other : cases) autoOptions->set(other.errand, other.errand == c.errand);
    const int belts[] = {addItem(ItemGenre::kEquipment, EquipKind::kBelt),
                         addItem(ItemGenre::kEquipment, EquipKind::kBelt)};
    for (const int belt : belts) {
      Item[belt].Name = "Đai lưng";
      Player[1].m_itemNotes.set(Item[belt].ServerId, ItemNote::Loot);
    }
    const auto asks = [&](int seconds) {
      sent.clear();
      for (int step = 0; step < seconds * 10; ++step) {
        autoPlay->MHMap();
        test.frame(0.1f);
        feed(PkValueChanged{});  // ends the lock
      }
      return count(c.request);
    };
    client.texts.clear();
    EXPECT_EQ(asks(2), 1) << c.told;
    const bool isFirst = sent[0].find(static_cast<char>(belts[0])) != std::string::npos;
    EXPECT_EQ(asks(8), 3) << "the first one twice again, then the other one";
    EXPECT_TRUE(client.texts.empty()) << c.told;
    feed(ItemGone{.item = static_cast<uint32_t>(belts[isFirst ? 1 : 0])});
    EXPECT_EQ(asks(60), 0) << c.told;
    EXPECT_EQ(client.texts.front(), c.told);
    Player[1].m_ItemList.RemoveAll();
  }
}

// The player wants to be left alone in town.
TEST_F(TownErrandsTest, SellsNothingWithoutADestination) {
  autoOptions->set(Auto::AIBanRacCK, true);
  Player[1].m_itemNotes.set(Item[addItem(ItemGenre::kEquipment, EquipKind::kBelt)].ServerId, ItemNote::Loot);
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
  for (int step = 0; step < 5; ++step) autoPlay->MHMap();
  EXPECT_EQ(purchases().size(), 1u);
}

TEST_F(TownErrandsTest, TakesMoneyOnceBetweenTwoFights) {
  for (const Auto buys : {Auto::AIBuyLifeCK, Auto::AIBuyManaCK, Auto::AIXaPhuCK})
    autoOptions->set(buys, false);
  autoOptions->set(Auto::AIRutTienCK, true);
  autoOptions->set(Auto::AIRutTienEdit, std::string("1"));
  Player[1].m_ItemList.SetClient(0, 100'000, 0);
  const auto takes = [&] {
    sent.clear();
    ResetAuto();  // he comes to the town, or enters the game there
    for (int frame = 0; frame < 40; ++frame) autoPlay->update();
    return count(olderBytes(StoreMoney{})[0]);
  };
  EXPECT_EQ(takes(), 1);
  EXPECT_EQ(takes(), 0) << "the line was lost";
  autoOptions->set(Auto::AICatTienCK, true);
  Player[1].m_ItemList.SetClient(15'000, 100'000, 0);
  autoPlay->GetSaveMoney();
  autoOptions->set(Auto::AICatTienCK, false);
  EXPECT_EQ(takes(), 1) << "he has brought the rest back";
  own.m_FightMode = 1;
  autoPlay->update();
  own.m_FightMode = 0;
  EXPECT_EQ(takes(), 1);
}

TEST_F(TownErrandsTest, TakesWhatTheRepairsCostAsWell) {
  autoOptions->set(Auto::AIRutTienCK, true);
  autoOptions->set(Auto::AIRutTienEdit, std::string("1"));
  KItemList& items = Player[1].m_ItemList;
  for (const Gear gear : {Gear::Belt, Gear::Armor}) {
    const int item = addItem(ItemGenre::kEquipment, EquipKind::kBelt);
    items.m_EquipItem[static_cast<size_t>(gear)] = item;
    Item[item].Price = 40'000;
    Item[item].Durability = 75;
    Item[item].BaseAttrib[0] = {Attribute::kDurability, {100}};
  }
  // Two repairs cost 20,000, and he has 5,000.
  for (const auto& [repairs, amount] : {std::pair{false, 10'000}, {true, 30'000}}) {
    *autoPlay = {};
    autoOptions->set(Auto::AISuaDoCK, repairs);
    items.SetClient(5'000, 1'000'000, 0);
    sent.clear();
    autoPlay->GetSaveItems();
    ASSERT_EQ(sent.size(), 1u);
    StoreMoney request;
    std::memcpy(&request, sent[0].data(), sizeof request);
    EXPECT_EQ(int{request.amount}, amount);
  }
}

TEST_F(TownErrandsTest, AsksForTheWayOutAgainWhileItIsStillInTown) {
  dialogs.sells = false;
  for (const Auto buys : {Auto::AIBuyLifeCK, Auto::AIBuyManaCK}) autoOptions->set(buys, false);
  const auto asks = [&](int seconds) {
    sent.clear();
    for (int step = 0; step < seconds * 10; ++step) {
      autoPlay->MHMap();
      test.frame(0.1f);
    }
    return count(olderBytes(PLAYER_SELECTUI_COMMAND{})[0]);
  };
  EXPECT_EQ(asks(20), 1);
  EXPECT_EQ(asks(40), 0) << "the player may be reading the refusal";
  dialogs.isHere = false;
  EXPECT_EQ(asks(40), 1) << "nobody has answered";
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
    if (step == 5) feed(PkValueChanged{});  // ends the lock, as every message
    if (step < 5) EXPECT_LE(bought.size(), 1u);
  }
  EXPECT_EQ(bought, (std::vector<std::pair<int, int>>{{0, 29}, {1, 16}}));
}

TEST_F(TownErrandsTest, ThePotionsThatHeNeverDrinksLeaveRoomForTheOthers) {
  autoOptions->set(Auto::KindBlood, std::string("Kim sang dược"));
  autoOptions->set(Auto::KindMana, std::string("Ngưng thần đan"));
  autoOptions->set(Auto::AmountBlood, std::string("50"));
  autoOptions->set(Auto::AmountMana, std::string("50"));
  Item[addPotion(1, 25)].Name = "Ngưng thần đan";
  for (int step = 0; step < 10; ++step) autoPlay->MHMap();
  EXPECT_EQ(purchases(), (std::vector<std::pair<int, int>>{{0, 25}}));
}

TEST_F(TownErrandsTest, BuysFewAntidotesToo) {
  EXPECT_EQ(buysAllKinds("25", "25", "2"), (Purchases{{0, 25}, {1, 23}, {kAntidote, 2}}));
}

TEST_F(TownErrandsTest, AntidotesLeaveRoomForManaInAFullBag) {
  Item[addPotion(0, 40)].Name = "Kim sang dược";
  EXPECT_EQ(buysAllKinds("10", "10", "10"), (Purchases{{1, 5}, {kAntidote, 5}}));
}

TEST_F(TownErrandsTest, WhenItEndsOnItsWayHeGoesOnOnlyIfThePlayerHasSentHimElsewhere) {
  constexpr int kRight = SmallMap::kX + 500, kLeft = SmallMap::kX - 500;
  placeServices(kRight);
  for (const bool chooses : {false, true}) {
    own.m_AutoFight = 1;
    for (int frame = 0; frame < 20; ++frame) autoPlay->update();
    ASSERT_TRUE(g_fp->isFollowing());
    if (chooses) ASSERT_TRUE(g_fp->goTo(kLeft, SmallMap::kY));
    own.m_AutoFight = 0;
    autoPlay->update();
    EXPECT_EQ(g_fp->isFollowing(), chooses);
  }
}

// The player may have led him away before anybody has asked him something.
TEST_F(TownErrandsTest, GoesBackToWhoSaysNothing) {
  struct : RecordingLayer {
  } silence;
  placeServices(SmallMap::kX);
  for (int frame = 0; frame < 20; ++frame) autoPlay->update();
  ASSERT_FALSE(g_fp->isFollowing());
  own.SetPos(SmallMap::kX + 500, SmallMap::kY);
  g_ScenePlace->SetFocusPosition(SmallMap::kX + 500, SmallMap::kY);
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

TEST_F(TownErrandsTest, BuysWhatHeCanPay) {
  ItemTables tables(folder);
  tables["potion"].set(2, 2, {1, 0}).set(2, 7, {1, 1});
  tables.write();
  TableText goods, shops;
  goods.set(2, 1, {1, 0, 0, 0, 1, 100, 0, 0});
  shops.set(2, 1, {1});
  folder.write("settings/goods.txt", goods.text());
  folder.write("settings/buysell.txt", shops.text());
  Player[1].m_nShopState[0] = 0;
  Player[1].m_ItemList.SetClient(799, 0, 0);
  autoOptions->set(Auto::KindBlood, std::string("Kim sang dược"));  // ten
  for (int step = 0; step < 10; ++step) autoPlay->MHMap();
  EXPECT_EQ(purchases(), (std::vector<std::pair<int, int>>{{0, 7}}));
}

TEST_F(TownErrandsTest, AsksAgainIfThePlayerClosesTheShop) {
  dialogs.sells = false;
  for (int frame = 0; frame < 1000; ++frame) {
    autoPlay->update();
    test.frame(0.01f);
  }
  EXPECT_EQ(count(olderBytes(PLAYER_SELECTUI_COMMAND{})[0]), 2);
}

// Else it would come back at once, each time with a scroll.
TEST_F(TownErrandsTest, StaysWhileWhatHasSentItHomeIsMissing) {
  autoOptions->set(Auto::TPLifeCK, true);
  const auto told = [&] {
    return std::ranges::count_if(
        client.texts, [](const auto& text) { return text.find("Ở lại thành") != std::string::npos; });
  };
  const char answer = olderBytes(PLAYER_SELECTUI_COMMAND{})[0];
  const auto play = [&] {
    for (int frame = 0; frame < 600; ++frame) {
      autoPlay->update();
      test.frame(0.01f);
    }
  };
  autoPlay->update();
  sent.clear();
  play();
  EXPECT_EQ(count(answer), 1) << "it has asked the healer for his goods, but not the groom for a ride";
  EXPECT_TRUE(client.texts.back().find("hết bình sinh lực") != std::string::npos) << client.texts.back();
  play();
  EXPECT_EQ(told(), 1);
  autoState->m_nLastSceneId = 0;  // he has been in the field
  play();
  EXPECT_EQ(told(), 2) << "he is back, and still has none";
  own.m_AutoFight = 0;
  play();
  own.m_AutoFight = 1;
  dialogs.sells = true;  // as the healer answers
  play();
  EXPECT_EQ(told(), 3) << "who switches it on again wants to know why he stands there";
  EXPECT_EQ(count(answer), 3) << "it tries to buy again: he may have money now";
  dialogs.shopIsOpen = true;
  addPotion(0, 5);
  play();
  EXPECT_EQ(count(answer), 3) << "the player is buying something himself";
  dialogs.shopIsOpen = false;
  constexpr int kStorage = 16;
  dialogs.open = kStorage;
  play();
  EXPECT_EQ(count(answer), 3) << "or he is emptying his bag";
  dialogs.isHere = false;
  play();
  EXPECT_GT(count(answer), 3) << "he has gone and left the window open";
}

// What is left in the bag is the player's. Each further scroll would be in vain.
TEST_F(TownErrandsTest, HuntsOnWithABagThatStaysFull) {
  for (const Auto buys : {Auto::AIBuyLifeCK, Auto::AIBuyManaCK}) autoOptions->set(buys, false);
  autoOptions->set(Auto::TPFullResposCK, true);
  dialogs.sells = false;
  addItem(ItemGenre::kTownPortal, 0);
  KInventory& bag = Player[1].m_ItemList.m_Room[0];
  while (bag.HoldItem(99, 1, 1)) continue;
  const auto play = [&](bool inField) {
    own.m_FightMode = inField;
    own.m_CurrentRunSpeed = own.m_CurrentWalkSpeed = 10;
    sent.clear();
    client.texts.clear();
    for (int frame = 0; frame < 600; ++frame) {
      autoPlay->update();
      test.frame(0.01f);
    }
  };
  play(true);
  EXPECT_GT(count(kUse), 0);
  play(false);
  EXPECT_EQ(count(olderBytes(PLAYER_SELECTUI_COMMAND{})[0]), 1) << "asks for the ride";
  EXPECT_EQ(client.texts, std::vector<std::string>{"Auto: Hành trang vẫn đầy, sẽ không nhặt thêm đồ!"});
  play(true);
  EXPECT_EQ(count(kUse), 0);
  EXPECT_TRUE(client.texts.empty()) << client.texts.front();

  for (const bool isNewVisit : {false, true}) {
    Player[1].m_enteredAt += isNewVisit;
    ResetAuto();
    own.m_AutoFight = 0;  // each game server switches it off
    play(true);
    own.m_AutoFight = 1;
    play(true);
    EXPECT_EQ(count(kUse) > 0, isNewVisit);
  }
}

// With one free cell left, it would go to town for each thing that it finds.
TEST_F(TownErrandsTest, ComesBackWithAFullBagOnlyAfterSomeMinutes) {
  autoOptions->set(Auto::TPFullResposCK, true);
  addItem(ItemGenre::kTownPortal, 0);
  const auto goesHome = [&] {
    sent.clear();
    for (int frame = 0; frame < 600; ++frame) {
      autoPlay->update();
      test.frame(0.01f);
    }
    return count(kUse) > 0;
  };
  own.m_FightMode = false;
  goesHome();
  own.m_FightMode = true;
  KInventory& bag = Player[1].m_ItemList.m_Room[0];
  while (bag.HoldItem(99, 1, 1)) continue;
  EXPECT_FALSE(goesHome());
  test.frame(300);
  EXPECT_TRUE(goesHome());
}

TEST_F(TownErrandsTest, AnswersNoQuestionThatWasOpenBefore) {
  struct : RecordingLayer {
    bool CheckOpenUI(int tag) override { return tag == kQuestion && isAsked; }
    void CloseOpenUI(int tag) override { isAsked &= tag != kQuestion; }
    bool isAsked = true;
  } elder;
  autoPlay->MHMap();
  EXPECT_EQ(count(olderBytes(PLAYER_SELECTUI_COMMAND{})[0]), 0);
  EXPECT_FALSE(elder.isAsked);
}

TEST_F(TownErrandsTest, StaysAwayFromAnEnemyForSomeMinutes) {
  for (const Auto buys : {Auto::AIBuyLifeCK, Auto::AIBuyManaCK}) autoOptions->set(buys, false);
  dialogs.sells = false;
  autoOptions->set(Auto::SelfPK, std::string("Về thành"));
  Player[1].m_cPK.SetNormalPKState(1, 0);
  KNpc& enemy = Npc[addFigure(NpcKind::kPlayer, 60)];
  enemy.m_Camp = enemy.m_CurrentCamp = enemy.m_PKFlag = 2;
  enemy.m_FightMode = own.m_FightMode = 1;
  for (int call = 0; call < 3; ++call) autoPlay->AutoDefence();
  own.m_FightMode = 0;
  const char answer = olderBytes(PLAYER_SELECTUI_COMMAND{})[0];
  const auto asksForARide = [&] {
    for (int frame = 0; frame < 600; ++frame) {
      autoPlay->update();
      test.frame(0.01f);
    }
    return count(answer) > 0;
  };
  EXPECT_FALSE(asksForARide());
  EXPECT_TRUE(client.texts.back().find("tạm lánh kẻ địch") != std::string::npos) << client.texts.back();
  test.frame(300);
  EXPECT_TRUE(asksForARide());
}

TEST_F(TownErrandsTest, WaitsForThePlayerAndForHisStall) {
  const auto works = [&](bool isBeingSet) {
    sent.clear();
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
  addFigure(NpcKind::kMonster, 60);
  own.m_Doing = Doing::kDeath;
  for (const bool comesBack : {false, true}) {
    autoOptions->set(Auto::AIFullAutoCK, comesBack);
    for (int frame = 0; frame < 20; ++frame) autoPlay->update();
    EXPECT_TRUE(sent.empty()) << "the player has time to answer";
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
    const int revivals = play(Doing::kDeath, 8);
    own.m_AutoFight = 0;  // the revived figure isn't automatic at once
    play(Doing::kStand, 1);
    own.m_AutoFight = 1;
    play(Doing::kStand, 60);
    return revivals;
  };
  EXPECT_EQ(dies(), 1);
  EXPECT_EQ(dies(), 1);
  EXPECT_EQ(play(Doing::kDeath, 3600), 0) << "also after half an hour";
  layer.isHere = true;  // the player has revived him
  play(Doing::kStand, 1);
  layer.isHere = false;
  EXPECT_EQ(dies(), 1);
  EXPECT_EQ(dies(), 1);
  play(Doing::kStand, 1800);
  EXPECT_EQ(dies(), 1) << "it has gone well for half an hour";
}

TEST_F(AutoPlayTest, UsesTheScrollOnlyInTheFields) {
  addItem(ItemGenre::kTownPortal, 0);
  for (const uint8_t fights : {0, 1}) {
    own.m_FightMode = fights;
    ask(request::SetAutoPlay{2, 1});
    EXPECT_EQ(count(kUse), fights);
  }
}

}  // namespace
