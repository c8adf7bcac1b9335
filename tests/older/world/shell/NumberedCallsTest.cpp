// The numbers lead to the same functions as the records of the windows.
#include "older/world/items/OwnItemsTest.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/Meridians.h"
#include "older/world/player/RoleRecords.h"
#include "protocol/older/PlayerItems.h"
#include "protocol/older/Requests.h"
#include "protocol/older/Windows.h"

namespace {

using Sent = std::vector<std::string>;

template <class Record>
uintptr_t addressOf(Record& record) {
  // The numbered calls take records as plain integers. The reference isn't const, so a temporary
  // can't be passed by mistake; the record must outlive the call.
  return reinterpret_cast<uintptr_t>(&record);
}

TEST_F(OwnItemsTest, NumberedRequestsReadTheirArguments) {
  const int slot = put(potion(5), 2, 1);
  KUiObjAtRegion object{.kind = UiObject::kItem, .index = slot, .x = 2, .y = 1};
  const uint32_t id = Item[slot].ServerId;
  // The two values don't always keep their order: for 65 the values 7 and 3 are sent as {3, 7}.
  const struct {
    unsigned code;
    uintptr_t parameter;
    int value, value2;
    Sent sent;
  } cases[] = {
      {24, addressOf(object), 0, 0, {olderBytes(SellItem{.item = id, .one = 1})}},
      {53, addressOf(object), 4, 0, {olderBytes(SplitItem{.item = id, .count = 4})}},
      {60, addressOf(object), 70, 2, {olderBytes(SetStallPrice{.item = id, .price = 70, .currency = 2})}},
      {65, 0, 7, 3, {olderBytes(SystemShop{.values = {3, 7}})}},
      {5, 1, -1, 0, {}},  // no money to move
      {11, 0, 0, 0, {}},  // no such number
  };
  for (const auto& c : cases) {
    // The rows use the same item, and no answer from the server comes between them. Opening the
    // lock keeps one request from blocking the next.
    items().UnlockOperation();
    // The result is 1 even for a number that doesn't exist, so only the bytes sent tell the rows
    // apart.
    EXPECT_EQ(shell.OperationRequest(c.code, c.parameter, c.value, c.value2, nullptr), 1) << c.code;
    EXPECT_EQ(newlySent(), c.sent) << c.code;
  }
}

TEST_F(OwnItemsTest, NumberedQueriesFillTheCallersRecord) {
  constexpr unsigned kBag = 14, kStorage = 15, kAttributes = 8;
  for (int x = 0; x < 3; ++x) put(potion(1), x, 0);
  // With address 0 nothing is filled in; the call just counts.
  EXPECT_EQ(shell.GetGameData(kBag, 0, 0, 0), 3);
  EXPECT_EQ(shell.GetGameData(kStorage, 0, 0, 0), 1) << "its money";
  KUiObjAtPlace found[3]{};
  // Here 2 is the room in the array, so two of the three items are written.
  EXPECT_EQ(shell.GetGameData(kBag, addressOf(found), 2, 0), 2);
  EXPECT_EQ(found[1].x, 1);
  EXPECT_EQ(found[2].kind, UiObject::kNone) << "there was room for two";
  npc().m_Level = 33;
  KUiAttributeInfo attributes;
  EXPECT_EQ(shell.GetGameData(kAttributes, addressOf(attributes), 0, 0), 0);
  EXPECT_EQ(attributes.level, 33);
}

TEST_F(OwnItemsTest, MeridiansAreCollectedInOneRecord) {
  constexpr unsigned kMeridian = 66;
  constexpr int kComplete = 2;
  // One record serves all the calls, so the row of meridian 1 must still be there after meridian 2
  // is asked for.
  KUiMeridianInfo collected;
  for (const int meridian : {1, 2, 9}) {  // there is no ninth one
    // Meridians count from 1, so the first one is kept in kFirstMeridianTask itself.
    Player[1].m_cTask.SetSaveVal(kFirstMeridianTask + meridian - 1, kComplete);
    EXPECT_EQ(shell.GetGameData(kMeridian, addressOf(collected), meridian, 0), 0);
  }
  EXPECT_EQ(collected.rows[1].state, kComplete);
  EXPECT_EQ(collected.rows[2].state, kComplete);
}

}  // namespace
