// What the server hasn't told isn't shown.
#include "engine/widget/Finder.h"
#include "older/windows/OlderGame.h"
#include "older/world/Entry.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/items/ItemLines.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemSet.h"
#include "older/world/items/KSellItem.h"
#include "older/world/items/KViewItem.h"
#include "older/world/shell/Globals.h"
#include "protocol/older/ItemViews.h"

namespace {

// Copies the raw bytes of the record and fills them up with zeros to the length that a message
// needs. A size below that of the record would cut it off.
template <class Record>
std::string padded(const Record& record, size_t size) {
  std::string bytes(reinterpret_cast<const char*>(&record), sizeof record);
  bytes.resize(size);
  return bytes;
}

struct UnknownValuesTest : testing::Test {
  UnknownValuesTest() { game.enter(); }

  // Both editions' descriptions.
  static std::array<std::string, 2> textsOf(int slot) {
    // The first text comes from describe and the second from describeVN, each joined into one
    // string so that it can be searched as a whole.
    std::array<std::string, 2> texts;
    for (const ItemLine& line : describe(Item[slot], {.mode = ItemView::Own})) texts[0] += line.text + "\n";
    for (const ItemLine& line : describeVN(Item[slot], {.mode = ItemView::Own})) texts[1] += line.text + "\n";
    return texts;
  }
  static bool has(const std::string& text, const char* part) { return text.find(part) != std::string::npos; }

  OlderSampleGame game;
};

TEST_F(UnknownValuesTest, TheCurrencyOfAnOwnPrice) {
  // 0 and 77 are currencies that the client can't name: the price of 60 still shows, but with
  // neither unit.
  const struct {
    int currency;
    bool isMoney, isXu;
  } cases[] = {{0, false, false}, {1, true, false}, {2, false, true}, {77, false, false}};
  for (uint32_t id = 900; const auto& c : cases) {
    // Initializers run in order, so .x already sees the raised id: the first item is 901 at x = 1,
    // the last 904 at x = 4. Thus no case takes the id or the place of another.
    game.feed(ItemReceived{.item = ++id,
                           .place = static_cast<uint32_t>(Place::Bag),
                           .x = id - 900,
                           .durability = 50,
                           .stack = 1,
                           .stallCurrency = c.currency,
                           .inForce = 1,
                           .stallPrice = 60});
    for (const std::string& text : textsOf(ItemSet->SearchID(id))) {
      EXPECT_TRUE(has(text, "60")) << text;
      EXPECT_EQ(has(text, "lượng"), c.isMoney) << c.currency << text;
      EXPECT_EQ(has(text, "Xu"), c.isXu) << c.currency << text;
    }
  }
}

// An own item shows its durability and whether it is bound. The same two details must be absent
// for an item in a stall and for one worn by somebody else.
TEST_F(UnknownValuesTest, TheDurabilityOfWhatOthersSellAndWearAndWhetherItIsBound) {
  game.feedBytes(OlderItem{}.message());
  const auto own = textsOf(ItemSet->SearchID(OlderItem{}.id));
  for (const std::string& text : own) EXPECT_TRUE(has(text, "50/50")) << text;
  // Only the text of describe is held to this line here, while the loop below wants it absent from
  // both texts.
  EXPECT_TRUE(has(own[0], "Chưa khóa")) << own[0];

  game.meet({.id = 5});
  // One offered item follows the head of the message, and zeros fill the rest up to kSize.
  game.feed(StallShown{.owner = 5, .count = 1},
            padded(OfferedItem{.m_ID = 1, .Level = 1, .StackNum = 1, .uPrice = 70},
                   StallShown::kSize - sizeof(StallShown)));
  // The gear comes as 15 records of which only the first is filled, so the item turns up at
  // ItemIndex[0].
  game.feed(EquipmentShown{.owner = 5}, padded(WornItem{.item = 2, .level = 1}, 15 * sizeof(WornItem)));
  for (const int slot : {g_cSellItem->saleEntry(0).ItemIndex, g_cViewItem->ItemIndex[0]}) {
    // An index that isn't above 0 would mean that the message has produced no item.
    ASSERT_GT(slot, 0);
    for (const std::string& text : textsOf(slot)) {
      // The name has to be there, so that the missing details can't come from an empty
      // description.
      EXPECT_TRUE(has(text, "Thanh Phong kiếm")) << text;
      EXPECT_FALSE(has(text, "/50") || has(text, "Chưa khóa")) << text;
    }
  }
}

TEST_F(UnknownValuesTest, TheRebirthsOfOthers) {
  game.meet({.id = 300});
  KUiPlayerItem mai{.id = 300, .index = NpcSet->SearchID(300)};
  game.world().OpenViewStateDialog(&mai);
  game.test.frame();
  const auto* const number = dynamic_cast<const Label*>(engine::findShown("rebirths"));
  ASSERT_TRUE(number);
  // The label is there but holds a question mark, so an unknown number isn't passed off as 0.
  EXPECT_EQ(number->text(), " ? ");
}

TEST(UnknownValuesOfThePlainEdition, TheRebirthsOfOthers) {
  // The last argument chooses the edition by making its world, here a plain KgameWorld.
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  game.enter();
  game.meet({.id = 300});
  KUiPlayerItem mai{.id = 300, .index = NpcSet->SearchID(300)};
  game.world().OpenViewStateDialog(&mai);
  game.test.frame();
  // Her name is looked for first, so that the missing line isn't just the sign of a dialog that
  // never opened.
  EXPECT_TRUE(game.sees("Mai")) << game.screenTexts();
  EXPECT_FALSE(game.sees("Trùng sinh"));
}

TEST(UnknownValues, SomebodyWhoIsNotNearShowsOnlyHisGear) {
  for (const bool isPlain : {false, true}) {
    // Both branches are temporaries of the same type, so the game is built in place and is neither
    // copied nor moved.
    OlderSampleGame game =
        isPlain ? OlderSampleGame(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); })
                : OlderSampleGame();
    game.enter();
    // Nobody with the id 5 has been met, so the gear belongs to a figure that the world doesn't
    // hold.
    game.feed(EquipmentShown{.owner = 5}, padded(WornItem{.item = 2, .level = 1}, 15 * sizeof(WornItem)));
    game.test.frame();
    EXPECT_GT(g_cViewItem->ItemIndex[0], 0);
    const auto* const name = dynamic_cast<const Label*>(engine::findShown("name"));
    ASSERT_TRUE(name) << game.screenTexts();
    EXPECT_EQ(name->text(), "") << "not that of the player himself";
  }
}

}  // namespace
