// Requests whose numbers could easily change places.
#include "older/world/items/ItemRequests.h"
#include "older/world/items/OwnItemsTest.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/AutoPlaySettings.h"
#include "protocol/older/PlayerItems.h"

namespace {

// The numbers behind the first bytes.
std::vector<int> numbersOf(const std::string& bytes, size_t from) {
  std::vector<int> numbers((bytes.size() - from) / 4);
  std::memcpy(numbers.data(), bytes.data() + from, numbers.size() * 4);
  return numbers;
}

TEST_F(OwnItemsTest, RequestsHaveTheirNumbersInOrder) {
  const request::ChangeStoragePassword password{111, 222};
  const struct {
    std::function<void()> send;
    char id;
    size_t from;
    std::vector<int> numbers;
  } cases[] = {
      {[&] { ask(password); }, '\x7D', 1, {111, 222}},
      {[] { SendClientCmdSunyi(7, 10, 20, 300, 5); }, '\x9B', 1, {5, 10, 20, 7, 300}},
      {[] { SendClientOpenMarket(2, 3); }, '\x7F', 1, {3, 2}},
      {[] { SendClientCmdSkill(30, -1, 300); }, '\x4D', 1, {30, -1, 300}},
      {[] { SendClientCmdQueryLadder(37); }, '\x8A', 1, {37}},
      {[] { SendClientAddItem(4, 5, 6); }, '\xA4', 1, {0, 6, 4, 5}},
  };
  for (const auto& c : cases) {
    c.send();
    const std::vector<std::string> requests = newlySent();
    ASSERT_EQ(requests.size(), 1u) << &c - cases;
    EXPECT_EQ(requests[0][0], c.id) << &c - cases;
    EXPECT_EQ(numbersOf(requests[0], c.from), c.numbers) << &c - cases;
  }
  SendClientCmdQueryLadder(38);
  EXPECT_TRUE(sent.empty()) << "there are 37 rankings";
}

TEST_F(OwnItemsTest, OnlyDifferentItemsAreMadeIntoOne) {
  const std::array slots{put(potion(1), 0, 0), put(potion(1), 1, 0), put(potion(1), 2, 0)};
  const auto ids = [&](const std::vector<int>& chosen, int kind, int count) {
    ItemCounmd list;
    for (size_t i = 0; i < chosen.size(); ++i)
      list.items[i] = chosen[i] < 0 ? 0 : slots[static_cast<size_t>(chosen[i])];
    ask(request::CraftItem{list, kind, count});
    const std::vector<std::string> requests = newlySent();
    std::string found;
    for (const int id : requests.empty() ? std::vector<int>{} : numbersOf(requests[0], 1))
      for (size_t i = 0; i < slots.size(); ++i)
        if (id == static_cast<int>(Item[slots[i]].ServerId)) found += static_cast<char>('0' + i);
    return found;
  };
  EXPECT_EQ(ids({2, 0, 1}, request::CraftItem::Compound, 3), "201");
  EXPECT_EQ(ids({2, 0, 2}, request::CraftItem::Compound, 3), "");
  EXPECT_EQ(ids({2, 0, -1}, request::CraftItem::Compound, 3), "") << "three are needed";
  EXPECT_EQ(ids({2, 0, -1}, request::CraftItem::Distill, 2), "20");
  EXPECT_EQ(ids({2, 2, -1}, request::CraftItem::Distill, 2), "");
}

TEST_F(OwnItemsTest, AllTwentyFourPlacesOfAGiftAreSent) {
  const int slot = put(potion(1), 0, 0);
  KUiGiveInfo info{.callbackName = "OnGive", .callbackParam = "3"};
  info.items.back() = slot;
  ask(request::GiveItems{info});
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(numbersOf(sent[0], 1)[23], static_cast<int>(Item[slot].ServerId));
}

TEST_F(OwnItemsTest, AutomaticPlayTellsTheServerWhatItPicksUp) {
  AutoPickUp& pick = Player[1].m_AutoPick;
  pick = {.money = 1, .namedItems = 2, .coloredItems = 3, .other = 4, .coloredAndMoney = 5};
  SendClientAutoPlay(0, -1, 9);
  EXPECT_EQ(sent.back().substr(9), std::string("\0\x09\1\3\2\4\5\0\0\0\0\0", 12));
}

}  // namespace
