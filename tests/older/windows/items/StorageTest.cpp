#include "older/windows/OlderGame.h"
#include "older/windows/OlderWindowTest.h"
#include "older/windows/items/KuiItem.h"
#include "older/windows/items/KuistoreBox.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/Places.h"
#include "older/world/player/ServiceRequests.h"

namespace {

constexpr char kPanel[] = "\\spr\\ui3\\older\\store.spr", kTake[] = "\\spr\\ui3\\older\\store_take.spr",
               kBag[] = "\\spr\\Ui3\\道具\\道具面板3.spr", kCloseBag[] = "\\spr\\Ui3\\道具\\道具－关闭.spr",
               kUnknownItem[] = "\\spr\\others\\问号.spr";

void fakePictures() {
  fakeSprite(kPanel, {210, 370});
  fakeSprite(kBag, {210, 400});
  fakeSprite(kUnknownItem, {26, 26});
  for (const char* key : {kTake, kCloseBag}) fakeSprite(key, {36, 30});
}

// Keys act once in three seconds.
TEST_F(OlderWindowTest, WhoTakesASecondItemTooSoonIsToldToWait) {
  fakePictures();
  strCoreInfo["Item_To_Many_Interact_Error"] = "Wait";
  const RecordingLayer layer;
  shell.answer<query::Items>(std::vector{KUiObjAtPlace{UiObject::kItem, 7, 0, 0, 1, 1},
                                         KUiObjAtPlace{UiObject::kItem, 9, 1, 0, 1, 1}});
  KuistoreBox* const storage = KuistoreBox::create();
  show(storage);
  const auto takeAt = [&](int second, int column) {
    shell.answer<query::WorldSeconds>(second);
    test.tap(storage->panel().toWorld({24.f + 28 * static_cast<float>(column) + 14, 370 - 72 - 14}));
    test.tap(*find(kTake));
    return shell.count<request::MoveItem>();
  };
  EXPECT_EQ(takeAt(100, 0), 1u);
  EXPECT_EQ(takeAt(101, 1), 1u);
  EXPECT_EQ(layer.boxes, std::vector<std::string>{"Wait"});
  EXPECT_EQ(takeAt(103, 1), 2u);
  EXPECT_EQ(shell.last<request::MoveItem>().item.index, 9);
}

struct OpenStorageTest : testing::Test, OlderGame {};

// It covers the key that would open the bag again.
TEST_F(OpenStorageTest, ClosesWithTheBag) {
  fakePictures();
  world().openStorebox();
  test.frame();
  ASSERT_TRUE(world().isOpen(slot::kBag));
  ASSERT_TRUE(world().isOpen(slot::kStorage));
  test.tap(*engine::findOnScreen(kCloseBag));
  EXPECT_FALSE(world().isOpen(slot::kStorage));
}

}  // namespace
