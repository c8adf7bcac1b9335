// Things that a character of the older game owns: seen, worn, used, divided, protected, mended and made.
#include "older/world/figures/KNpc.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemList.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

// Takes one character through wearing, using, crafting, mending and moving items. The parts share
// one bag and must keep their order: goods protects the coat that gear took off, wornGear mends
// the saber that gear put on, and mask and largeGear each begin by closing the window of worn gear
// that the part before left open. Items are tapped by the path of their picture, and most results
// are read from the client's item list.
constexpr char kHero[] = "PhongVân";

KItemList& list() { return ::Player[1].m_ItemList; }
// "equip/saber" becomes \spr\item\equip\saber.spr. The same text names the picture to tap and is
// compared with an item's ImageFile, so both must keep this form.
std::string pictureOf(std::string item) {  // "equip/saber": the file below \spr\\item
  std::ranges::replace(item, '/', '\\');
  return "\\spr\\item\\" + item + ".spr";
}

// The first one with this picture; null: he has none.
const KItem* owned(const std::string& picture, Place place = Place::Bag) {
  // The list itself remembers how far the walk has come, as GetNextItem takes no argument; don't
  // start another walk inside this one. An entry with index 0 ends the walk just as null does.
  for (const ItemListEntry* entry = list().GetFirstItem(); entry && entry->nIdx; entry = list().GetNextItem())
    if (Place{entry->nPlace} == place && Item[entry->nIdx].ImageFile.text() == pictureOf(picture))
      return &Item[entry->nIdx];
  return nullptr;
}
// Counts stacks wherever they lie, not just in the bag. Sorting makes the result independent of
// their order: stacks of 6 and 4 give {4, 6}.
std::vector<int> stacksOf(const std::string& picture) {  // how many pieces each has, the smallest first
  std::vector<int> counts;
  for (const ItemListEntry* entry = list().GetFirstItem(); entry && entry->nIdx; entry = list().GetNextItem())
    if (Item[entry->nIdx].ImageFile.text() == pictureOf(picture))
      counts.push_back(Item[entry->nIdx].StackCount);
  std::ranges::sort(counts);
  return counts;
}

// The first tap opens the item's popup, the second takes a key in it, so the window that holds the
// item must be open already.
void choose(Player& player, const std::string& item, const char* key) {
  player.tap(pictureOf(item));
  player.tap(key);
}

void gear(Player& player) {
  player.tap("hanhtrang");
  player.checkpoint("bag", pictureOf("equip/saber"));
  player.tap(pictureOf("equip/saber"));
  player.checkpoint("popup of a saber", "use");
  player.tap("use");
  player.checkSoon("the saber is worn", [] { return owned("equip/saber", Place::Worn); });
  player.tap(pictureOf("equip/armor2"));
  player.checkpoint("purple armor beside the worn coat", "use");
  player.tap("use");
  player.checkSoon("the armor is worn", [] { return owned("equip/armor2", Place::Worn); });
  // Putting on the armor takes off the coat worn until then; goods needs it in the bag.
  player.checkSoon("the coat is in the bag", [] { return owned("equip/armor1"); });
  player.input.wait(1.5f);  // until the realm's next values
  // A reference here and a copy below: told keeps the realm's value while lifeMax follows the
  // field. If the realm said 500 and the client's own reckoning gave 480, the check would compare
  // 480 with 500 and fail.
  const int& lifeMax = ::Player[1].npc().m_CurrentLifeMax;
  const int told = lifeMax;
  ::Player[1].UpdataCurData();
  player.check("the client's largest life is the realm's", lifeMax == told);
  player.tap(pictureOf("equip/sword2"));
  player.checkpoint("gold sword", "Hoàng Long");
  player.tapAt({10, 10});
}

void goods(Player& player) {
  // Wounded first, so that the potion has something to heal. Nine left means one drunk from a
  // stack of ten.
  older::wound(player, 10);
  choose(player, "goods/potion_life", "use");
  player.checkSoon("a potion is used up", [] { return stacksOf("goods/potion_life") == std::vector{9}; });
  choose(player, "goods/bluestone", "separate");
  player.checkpoint("how many to take off the stack", "confirm");
  player.fill("1", "4");
  player.tap("confirm");
  // Four taken from a stack of ten leave six, hence {4, 6}; joining them below must give a single
  // stack of ten again.
  player.checkSoon("the stack is divided", [] { return stacksOf("goods/bluestone") == std::vector{4, 6}; });
  choose(player, "goods/bluestone", "join");
  player.checkSoon("the stacks are one again", [] { return stacksOf("goods/bluestone") == std::vector{10}; });
  choose(player, "equip/armor1", "dinh");
  // owned is used without asking for null, so the coat must be in the bag here and in the next
  // check.
  player.checkSoon("the coat is protected", [] { return owned("equip/armor1")->LockState != 0; });
  choose(player, "equip/armor1", "dinhthao");
  player.checkSoon("it is free again", [] { return owned("equip/armor1")->LockState == 0; });
  choose(player, "goods/potion_mana", "key_1");
  player.checkSoon("the potion has a quick key", [] { return ::Player[1].m_nItemRef[0] != 0; });
  choose(player, "equip/sword2", "ad");
  player.checkpoint("the chat line links the sword", "<Hoàng Long kiếm>");
  player.tell(textf("older-give %s box", kHero));
  // The box comes from the realm some time after the command; it can't be tapped before it is in
  // the bag.
  player.waitUntil("a gift box", [] { return owned("goods/box"); });
  choose(player, "goods/box", "use");
  player.checkSoon("it is opened", [] { return !owned("goods/box") && owned("goods/potion_both"); });
  choose(player, "goods/portal", "throw");
  player.checkSoon("the scroll lies on the ground", [] { return !owned("goods/portal"); });
  player.picture("after all that");
}

void crafting(Player& player) {
  player.tell(textf("older-craft %s compound", kHero));
  player.checkpoint("crafting", "Distill");
  for (const char* item : {"equip/ring1", "equip/amulet1", "equip/pendant1"}) choose(player, item, "add_in");
  player.checkpoint("three pieces to join", "Compound");
  player.tap("confirm");
  // The new piece has the ring's picture, so finding a ring proves nothing by itself; that the
  // amulet is gone shows that the pieces were joined.
  player.checkSoon("they became one", [] { return !owned("equip/amulet1") && owned("equip/ring1"); });
  for (const char* page : {"Distill", "Forge", "Enchase", "Atlas"}) {
    player.tap(page);
    player.picture(page);
  }
  player.tap("close");

  constexpr char kArrange[] = "ui/gameworld/UiItem/btn_sapxep1.png";
  // The bag may be open already, and then its key isn't needed; the arranging key in sight tells
  // which.
  if (!player.sees(kArrange)) player.tap("hanhtrang");
  player.tap(kArrange);
  ItemPos place;
  // Only the answer counts, that a free space of 3 by 4 cells exists; the place found isn't used
  // afterwards.
  player.checkSoon("the bag is arranged, with room for gear",
                   [&] { return list().SearchPosition(3, 4, &place); });

  player.tell(textf("older-craft %s forge 0", kHero));
  player.checkpoint("the smith's forge", "forge");
  player.tap("forge");
  // Exactly one stack of 17 must remain; the same number spread over two stacks would not match.
  player.checkSoon("the smith has used broken gear",
                   [] { return stacksOf("equip/brokenequip") == std::vector{17}; });
}

void wornGear(Player& player) {
  player.tap("nhanvat");
  player.checkpoint("worn gear", pictureOf("equip/saber"));
  // Kept as a number before the saber wears out, as the mark it must return to when mended.
  const int whole = owned("equip/saber", Place::Worn)->GetMaxDurability();
  player.tell(textf("older-wear-out %s saber", kHero));
  player.checkSoon("the saber is worn out",
                   [&] { return owned("equip/saber", Place::Worn)->Durability < whole; });
  // Both must be read before the tap, which changes the money and the durability. With 1000 in
  // hand and a price of 30, the check waits for 970 and for full durability together.
  const int money = list().GetEquipmentMoney(), price = owned("equip/saber", Place::Worn)->GetRepairPrice();
  choose(player, "equip/saber", "fix");
  player.checkSoon("it is mended, for the price that the client expects", [&] {
    return owned("equip/saber", Place::Worn)->Durability == whole &&
           list().GetEquipmentMoney() == money - price;
  });
  player.tap(pictureOf("equip/saber"));
  player.checkpoint("popup of worn gear", "remove");
  player.tap("remove");
  player.checkSoon("it is taken off", [] { return owned("equip/saber"); });
}

// The village's festival mask makes a wolf of its wearer.
void mask(Player& player) {
  // own is a reference and shows his present look, while body and armor are copies of the look
  // before the mask.
  const KNpc& own = ::Player[1].npc();
  const std::string body = own.m_ResType;
  const int armor = own.m_ArmorType;
  player.tell(textf("older-give %s mask", kHero));
  player.tap("close");  // the worn gear
  player.tap("hanhtrang");
  choose(player, "equip/mask1", "use");
  player.checkSoon("the mask gives him another look", [&] { return own.m_ResType != body; });
  player.picture("behind a mask");
  player.tap("\\ui\\common\\btn_close_3.spr");  // the bag
  player.tap("nhanvat");
  // Switches the mask's sight off and on without taking it off, so the old look must return and go
  // again before the mask is removed.
  player.tap("mask");
  player.checkSoon("a hidden mask isn't seen", [&] { return own.m_ResType == body; });
  player.tap("mask");
  player.checkSoon("it is seen again", [&] { return own.m_ResType != body; });
  choose(player, "equip/mask1", "remove");
  player.checkSoon("without it he looks as before",
                   [&] { return own.m_ResType == body && own.m_ArmorType == armor; });
}

// They take several cells of the bag.
void largeGear(Player& player) {
  for (const char* item : {"long_sword", "plate_armor"}) player.tell(textf("older-give %s %s", kHero, item));
  player.tap("close");  // the worn gear
  player.tap("hanhtrang");
  player.checkpoint("a long sword and plate armor", pictureOf("equip/long_sword"));
  // Looks the sword up anew at each call, from its picture to its ServerId and on to its entry in
  // the list, so calls before and after the drag can be compared.
  const auto position = [] {
    return list().entryOf(list().SearchID(owned("equip/long_sword")->ServerId))->position();
  };
  const ItemPos before = position();
  constexpr float kSquare = 58;
  // The finger starts 29 above the picture's place, half a square, and moves 58 to the right. A
  // sword in column 2 must end in column 3 of the same row, wherever it was held.
  const engine::Vec2 hilt = player.placeOf(pictureOf("equip/long_sword")) - engine::Vec2{0, kSquare / 2};
  player.drag(hilt, hilt + engine::Vec2{kSquare, 0});
  player.checkSoon("held by its hilt, the sword moves as far as the finger",
                   [&] { return position().nX == before.nX + 1 && position().nY == before.nY; });
  choose(player, "equip/plate_armor", "use");
  player.checkSoon("the armor is worn", [] { return owned("equip/plate_armor", Place::Worn); });
  player.tap("\\ui\\common\\btn_close_3.spr");  // the bag
  player.tap("nhanvat");
  player.picture("plate armor is worn");
}

void items(Player& player) {
  gear(player);
  goods(player);
  crafting(player);
  wornGear(player);
  mask(player);
  largeGear(player);
}

const Scenario kItems{640, "older-items", {older::inTown(items)}};

}  // namespace
}  // namespace tour
