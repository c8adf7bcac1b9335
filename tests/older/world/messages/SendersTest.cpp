// Requests whose numbers could easily change places.
#include "older/world/items/ItemRequests.h"
#include "older/world/items/OwnItemsTest.h"
#include "older/world/items/StallRequests.h"
#include "older/world/messages/Senders.h"
#include "older/world/player/AutoPlaySettings.h"
#include "older/world/player/ChatRequests.h"
#include "older/world/player/GuildRequests.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/player/TeamRequests.h"
#include "older/world/player/TradeRequests.h"
#include "protocol/older/Friends.h"
#include "protocol/older/GuildRequests.h"
#include "protocol/older/ItemViews.h"
#include "protocol/older/PlayerItems.h"
#include "protocol/older/PlayerValues.h"
#include "protocol/older/Requests.h"
#include "protocol/older/Scripts.h"
#include "protocol/older/Teams.h"
#include "protocol/older/Trades.h"
#include "protocol/older/Windows.h"

namespace {

// The numbers behind the first bytes.
std::vector<int> numbersOf(const std::string& bytes, size_t from) {
  // Up to three bytes left over at the end are dropped. The bytes are copied because numbers
  // behind a one-byte id aren't aligned. The offset must not exceed the size, or the unsigned
  // difference wraps.
  std::vector<int> numbers((bytes.size() - from) / 4);
  std::memcpy(numbers.data(), bytes.data() + from, numbers.size() * 4);
  return numbers;
}

// The arguments of a call differ from one another, so two that change places show up. The order
// sent is often not the order of the parameters: SendClientCmdSunyi(7, 10, 20, 300, 5) sends 5,
// 10, 20, 7, 300, and SendClientAddItem(4, 5, 6) sends 0, 6, 4, 5.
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
    // newlySent also empties the list, so a request is not counted again in the next round or in
    // the check behind the loop.
    const std::vector<std::string> requests = newlySent();
    ASSERT_EQ(requests.size(), 1u) << &c - cases;
    EXPECT_EQ(requests[0][0], c.id) << &c - cases;
    EXPECT_EQ(numbersOf(requests[0], c.from), c.numbers) << &c - cases;
  }
  SendClientCmdQueryLadder(38);
  EXPECT_TRUE(sent.empty()) << "there are 37 rankings";
}

TEST_F(OwnItemsTest, EachRequestOfAWindowHasItsOwnMessage) {
  // Requests name a figure by its slot, here 2, while the server knows it by its id. The two
  // differ so that a slot sent in place of the id is noticed.
  Npc[2].m_ID = 300;
  const int item = put(potion(1), 0, 0);
  const auto friendly = [](uint8_t action) {
    return olderBytes(FriendRequest{.action = action, .group = 255, .name = fixedText<64>("Lan")});
  };
  const auto sentBy = [this](const auto& request) {
    ask(request);
    return newlySent();
  };
  // The requests are sent while this table is being built, from top to bottom; the loop below only
  // compares. What one request changes in the client is therefore still in force for those after
  // it.
  const std::pair<std::vector<std::string>, std::string> cases[] = {
      {sentBy(request::CreateTeam{}), olderBytes(CreateTeam{})},
      {sentBy(request::AddFriend{"Lan"}), friendly(FriendAction::kApply)},
      {sentBy(request::BlockPlayer{"Lan"}), friendly(FriendAction::kBlock)},
      {sentBy(request::RemoveFriend{"Lan"}),
       olderBytes(EraseFriendRequest{.action = FriendAction::kErase, .name = fixedText<64>("Lan")})},
      {sentBy(request::SetPkMode{2}), olderBytes(SetPkMode{.value = 2})},
      {sentBy(request::ViewGear{2}), olderBytes(AskEquipment{.npc = 300})},
      {sentBy(request::AskToTrade{2}), olderBytes(AskTrade{.value = 300})},
      {sentBy(request::AnswerTrade{300, true}), olderBytes(AnswerTradeRequest{.accept = 1, .npc = 300})},
      {sentBy(request::AskStallCount{300}), olderBytes(AskItemCount{.value = 300})},
      {sentBy(request::SetQuickItem{item, 2}),
       olderBytes(SetQuickItem{.item = Item[item].ServerId, .value = 2})},
      {sentBy(request::SetStoragePassword{111}), olderBytes(ResetStorageCode{.value = 111})},
      {sentBy(request::LockStorage{}), olderBytes(LockStorage{.value = 1})},
      {sentBy(request::LinkItem{{.id = 7, .name = "Lan"}}),
       olderBytes(LinkItem{.text = fixedText<64>("Lan"), .item = 7})},
      {sentBy(request::PlayOffline{}), olderBytes(PlayOffline{})},
      {sentBy(request::GmCommand{"who"}), olderBytes(GmCommand{.text = fixedText<128>("who")})},
      {sentBy(request::FinishProgress{{.id = 3}}), olderBytes(AnswerProgress{.request = 3})},
      {sentBy(request::FoundGuild{1, "Lan"}), olderBytes(FoundGuild{{}, 1, fixedText<64>("Lan")})},
      {sentBy(request::AnswerGuildApplicant{300, "Lan", true}), olderBytes(AnswerApplicant{{}, 300, 1})},
      {sentBy(request::AnswerGuildInvitation{300, "Lan", true}),
       olderBytes(AnswerGuildInvitation{{}, 300, 1})},
  };
  // Comparing the whole list also proves that exactly one message went out.
  for (const auto& [requests, bytes] : cases) EXPECT_EQ(requests, std::vector<std::string>{bytes});

  // Putting an item elsewhere takes two messages: the first lifts it from 0, 0 with 3, 1 as its
  // goal, and the second sets it down, with 3, 1 on both sides.
  const MoveItem intoHand{.from = {kBag, 0, 0}, .to = {kBag, 3, 1}},
      down{.from = {kBag, 3, 1}, .to = {kBag, 3, 1}};
  EXPECT_EQ(sentBy(request::PutItem{item, 3, 1}),
            (std::vector<std::string>{olderBytes(intoHand), olderBytes(down)}));
}

TEST_F(OwnItemsTest, OnlyDifferentItemsAreMadeIntoOne) {
  const std::array slots{put(potion(1), 0, 0), put(potion(1), 1, 0), put(potion(1), 2, 0)};
  // Asks for crafting with the potions at the chosen indexes, where -1 leaves a place empty, and
  // turns the ids sent back into those indexes. "201" thus means that the third, first and second
  // potion went out in this order, and an empty result that no request was sent or none of the
  // potions was in it.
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
  // The third place repeats the first. The potions are of one kind, so it is the same slot twice
  // that is refused, not the same sort of item.
  EXPECT_EQ(ids({2, 0, 2}, request::CraftItem::Compound, 3), "");
  EXPECT_EQ(ids({2, 0, -1}, request::CraftItem::Compound, 3), "") << "three are needed";
  EXPECT_EQ(ids({2, 0, -1}, request::CraftItem::Distill, 2), "20");
  EXPECT_EQ(ids({2, 2, -1}, request::CraftItem::Distill, 2), "");
}

TEST_F(OwnItemsTest, AllTwentyFourPlacesOfAGiftAreSent) {
  const int slot = put(potion(1), 0, 0);
  KUiGiveInfo info{.callbackName = "OnGive", .callbackParam = "3"};
  // The last place is number 23 counted from 0, in bytes 93 to 96 of the message. A list cut short
  // would lose just this one.
  info.items.back() = slot;
  ask(request::GiveItems{info});
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(numbersOf(sent[0], 1)[23], static_cast<int>(Item[slot].ServerId));
}

TEST_F(OwnItemsTest, AutomaticPlayTellsTheServerWhatItPicksUp) {
  // This is a reference into the player's own settings, which SendClientAutoPlay reads when it is
  // called.
  AutoPickUp& pick = Player[1].setUnoffered().m_AutoPick;
  pick = {.money = 1, .namedItems = 2, .coloredItems = 3, .other = 4, .coloredAndMoney = 5};
  SendClientAutoPlay(0, -1, 9);
  // Behind the 9 from the call come money 1, colored 3, named 2, other 4, and colored with money
  // 5. Colored items go before named ones, unlike in the list above.
  EXPECT_EQ(sent.back().substr(9), std::string("\0\x09\1\3\2\4\5\0\0\0\0\0", 12));
}

}  // namespace
