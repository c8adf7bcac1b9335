// The keys beside the plain bag: what may leave it.
#include <gtest/gtest.h>

#include "engine/widget/Finder.h"
#include "older/windows/OlderGame.h"
#include "older/windows/OlderPictures.h"
#include "older/windows/items/ItemActions.h"
#include "older/windows/items/KuiBtnControl.h"
#include "older/windows/items/KuiItem.h"
#include "older/world/Recording.h"
#include "older/world/items/ItemLocks.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemSet.h"
#include "older/world/items/Places.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Globals.h"

namespace {

struct BagKeysTest : testing::Test, OlderGame {
  BagKeysTest() { fakeSprite("\\spr\\ui3\\older\\item_button.spr", {40, 60}); }
  // nOpenUiState is global; left set, it would make later tests believe that a window is open.
  ~BagKeysTest() override { nOpenUiState = 0; }
  // Whether the world is asked for something when that key is pressed for the item.
  bool asks(int openWindow, const char* key, const KItem& like) {
    // Works on a copy of the item with a size of one square and a server id, so callers set only
    // the property they test. New keys are built for each call and removed at its end, so calls
    // don't influence each other through them.
    nOpenUiState = openWindow;
    KItem item = like;
    item.Width = item.Height = 1;
    item.ServerId = 500;
    KUiItemdObject object;
    object.kind = UiObject::kItem;
    object.index = ItemSet->Add(&item);
    KuiBtnControl* const keys = KuiBtnControl::create({42, 300});
    app().scenes.running()->add(keys, {500, 100}, 100);
    keys->UpItemData(&object);
    test.frame();
    // Recording starts after the keys are built and drawn, so only the tap can fill it.
    const RecordingShell recorder;
    // A key that isn't offered is skipped, so a false result means either that the key is missing
    // or that it refused.
    if (Node* const button = keys->child(key)) test.tap(*button);
    keys->removeFromParent();
    return !recorder.asked.empty();
  }
};

TEST_F(BagKeysTest, SellOnlyWhatIsTheirsForGood) {
  // Each item differs from the plain one in a single property, so either of them alone must stop
  // the sale.
  KItem bound, rented;
  bound.Bound = 1;
  rented.ExpireYear = 2030;
  EXPECT_TRUE(asks(OpenUi::kShop, "Btn_Sell", {}));
  EXPECT_FALSE(asks(OpenUi::kShop, "Btn_Sell", bound));
  EXPECT_FALSE(asks(OpenUi::kShop, "Btn_Sell", rented));
}

TEST_F(BagKeysTest, SplitStacksBesideTheCraftingWindows) {
  KItem stones;
  stones.Genre = ItemGenre::kMine;
  stones.StackCount = 10;
  EXPECT_TRUE(asks(OpenUi::kCompound, "Btn_Split", stones));
}

TEST_F(BagKeysTest, SplitTheStackThatFillsOneSlotOfACraftingWindow) {
  // The text is set here because the test looks for it on the screen. strCoreInfo is shared by the
  // whole program and is therefore emptied at the end.
  strCoreInfo["Compount_SplitStack"] = "split it";
  nOpenUiState = OpenUi::kCrafting;
  KItem stones;
  stones.Genre = ItemGenre::kMine;
  stones.StackCount = 10;
  stones.Width = stones.Height = 1;
  stones.ServerId = 500;
  KUiItemdObject object;
  object.index = ItemSet->Add(&stones);
  KItemList& items = Player[1].m_ItemList;
  items.Init(1);
  items.Add(object.index, static_cast<int>(Place::Bag), 0, 0, 0, 0, 0, 1);
  items.setLock(object.index, ItemLock::kTaken);
  KuiBtnControl* const keys = KuiBtnControl::create({42, 300});
  app().scenes.running()->add(keys, {500, 100}, 100);
  keys->UpItemData(&object);
  test.frame();
  // For this stack of ten, the key shows the text about splitting. The choice must survive that:
  // the tap on Btn_Split below works on the same stack without another UpItemData().
  test.tap(*keys->child("Btn_PutInto"));
  test.frame();
  EXPECT_TRUE(engine::findOnScreen("split it"));
  const RecordingShell recorder;
  test.tap(*keys->child("Btn_Split"));
  EXPECT_EQ(recorder.count<request::SplitStack>(), 1) << "it is still chosen";
  strCoreInfo.clear();
}

TEST_F(BagKeysTest, ADoubleClickEndsWithoutARefusal) {
  strCoreInfo["Item_Miss_Error"] = "choose one";
  nOpenUiState = OpenUi::kGive;
  KItem potion;
  potion.Width = potion.Height = 1;
  KUiItemdObject object;
  object.index = ItemSet->Add(&potion);
  KuiBtnControl* const keys = KuiBtnControl::create({42, 300});
  app().scenes.running()->add(keys, {500, 100}, 100);
  keys->UpItemData(&object);
  test.frame();
  const Node& key = *keys->child("Btn_PutInto");
  // The first click puts the item in and leaves nothing chosen, so the second finds no item but
  // must stay silent. The separate tap further down meets the same empty choice and does get the
  // message.
  test.doubleClick(engine::centerOf(key));
  test.frame();
  EXPECT_FALSE(engine::findOnScreen("choose one")) << "the first half has laid it there";
  test.tap(key);
  test.frame();
  EXPECT_TRUE(engine::findOnScreen("choose one"));
  strCoreInfo.clear();
}

// This edition has no window for its password.
TEST_F(BagKeysTest, ALockedStorageIsTheServersAffair) {
  Player[1].m_nChestPwState = 1;
  Player[1].m_cChestPwLock = 0;
  EXPECT_TRUE(asks(OpenUi::kShop, "Btn_Sell", {}));
  EXPECT_TRUE(asks(OpenUi::kStorage, "Btn_Storage", {}));

  fakeSprite("\\spr\\Ui3\\道具\\道具面板3.spr", {208, 400});
  KuiItem* const bag = KuiItem::create();
  world().open(slot::kBag, bag);
  KItem potion;
  potion.Width = potion.Height = 1;
  KUiItemdObject object;
  object.kind = UiObject::kItem;
  object.index = ItemSet->Add(&potion);
  OlderCell* const cell = bag->grid().place(object);
  RecordingShell recorder;
  // The clock stands still, so the wait for an answer can't run out between the moves below.
  recorder.answer<query::WorldSeconds>(100);
  bag->grid().moved(*cell, 3, 3);
  EXPECT_EQ(recorder.count<request::PutItem>(), 1) << "items can be dragged to other places of the bag";
  bag->grid().moved(*cell, 4, 3);
  bag->grid().moved(*cell, 3, 3);
  // Three more or less equal drags give two requests: 3,3 and 4,3 go out, and the return to 3,3 is
  // held back.
  EXPECT_EQ(recorder.count<request::PutItem>(), 2) << "the first move there has no answer yet";
}

TEST_F(BagKeysTest, TheChatLineKeepsItsFirstItem) {
  KItem sword, ring;
  sword.Name = "Kiem";
  sword.ServerId = 500;
  ring.Name = "Nhan";
  ring.ServerId = 501;
  for (const KItem* item : {&sword, &ring}) {
    KItem own = *item;
    KUiItemdObject object;
    object.index = ItemSet->Add(&own);
    // The second call must change neither the line nor nlinkItemData. If only one of them followed
    // the ring, the line would name one item and the message would carry another.
    itemAction::link(object);
  }
  EXPECT_EQ(world().getchatInputText(), "<Kiem>");
  EXPECT_EQ(nlinkItemData.id, 500) << "what is sent is what the line names";
  // Global as well, so it is emptied for the tests that follow.
  nlinkItemData = {};
}

}  // namespace
