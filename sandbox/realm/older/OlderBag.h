#pragma once
// What characters of the older game own. The functions tell the player's client what they change, except for
// `wear`, `updateLook` and `setPlace`.
//
//   olderBag::give(player, "potion_life", {.count = 5});  // names: sandbox/data/tables/older_items.txt
//   if (olderBag::take(player, "ore", 2)) …
#include "core/text/FixedText.h"
#include "older/world/items/Places.h"
#include "protocol/older/PlayerItems.h"
#include "sandbox/realm/State.h"
#include "sandbox/realm/older/OlderEvents.h"

namespace realm {

struct OwnedItem {
  uint32_t id = 0;  // 1 to 65,535
  FixedText<24> name{};
  int32_t place = static_cast<int32_t>(Place::Bag), x = 0, y = 0;
  int32_t count = 1;
  int32_t level = 1, series = 0;
  int32_t grade = 0;  // 0 plain or blue, 1 to 6 purple
  // Of blue ones the levels, else the lines of their attributes; of an ore its attribute.
  int32_t magic[6] = {};
  int32_t enhancement = 0;
  int32_t durability = -1;  // -1: it never wears
  int32_t lockState = 0;
  int32_t bound = 0;
  int32_t seed = 1;
  int32_t price = 0, currency = 0;  // in the own stall
};
static_assert(sizeof(OwnedItem) == 108, "it is saved like this, see State.h");
inline constexpr int kXuCurrency = 2;  // other currencies stand for money

namespace olderBag {

inline constexpr int kMostPieces = 200;  // of a stack
inline constexpr Saved<bool> kHidesMask{"older-hides-mask"};

struct Quality {
  int count = 1;
  int level = 1, series = 0;
  int blue = 0;                                          // how many attributes are drawn, up to 6
  std::vector<std::pair<std::string, int>> purple = {};  // attributes and their levels
  int enhancement = 0;
  bool quiet = false;  // the client says nothing about it
};
// False, and nothing happens: there is no room. Throws if there is no such item.
bool give(OlderPlayer&, const std::string& name, const Quality& = {});
OwnedItem make(OlderPlayer&, const std::string& name, const Quality& = {});
void wear(OlderPlayer&, const std::string& name, Gear, const Quality& = {});  // in place of what is there
bool add(OlderPlayer&, OwnedItem, bool quiet = false, Place = Place::Bag);    // also onto a stack
bool canJoin(const OlderPlayer&, const OwnedItem&, const OwnedItem&);  // the same, and neither is for sale
uint32_t newId(OlderPlayer&, uint32_t whole = 0);                      // `whole`: what it is a part of

// When, where and for whom medicine helps, by its number. It isn't part of OwnedItem, which is saved as it
// is.
struct Limits {
  int32_t year = 0, month = 0, day = 0, hour = 0, minute = 0;  // when it ends; year 0: never
  int32_t map = 0;                                             // the only one it works on; 0: all
  int32_t level = 0;                                           // from which on he can't use it; 0: never
  bool operator==(const Limits&) const = default;
};
void limit(OlderPlayer&, uint32_t id, const Limits&);
const char* refusalOf(const OlderPlayer&, const OwnedItem&);  // by its limits; null: he can use it

std::vector<OwnedItem>& of(const OlderPlayer&);
OwnedItem* find(const OlderPlayer&, uint32_t id);  // null: he doesn't have it
// The same, but not what his open stall offers: it must stay as its buyers have seen it. He is told so.
OwnedItem* findFree(OlderPlayer&, uint32_t id);
OwnedItem* at(const OlderPlayer&, Place, int x, int y);  // what covers that cell

struct Size {
  int width = 1, height = 1;  // in cells
};
Size sizeOf(const OwnedItem&);
// Whether an item may lie there among the others, and the first cell where it may. It is not in its own way.
bool fits(const std::vector<OwnedItem>& items, const OwnedItem&, Place, int x, int y);
bool freeCell(const std::vector<OwnedItem>& items, const OwnedItem&, Place, int& x, int& y);

int countOf(const OlderPlayer&, const std::string& name);  // in the bag, without what the stall offers
bool take(OlderPlayer&, const std::string& name, int count);
void remove(OlderPlayer&, uint32_t id, int count = 0);  // 0: the whole stack
bool move(OlderPlayer&, uint32_t id, Place);            // to the first place there where it fits
bool isAstray(const OwnedItem&);       // in the hand or in a window, from where it may return to the bag
size_t freeCells(const OlderPlayer&);  // of the bag, once all that is astray has returned
// How many more pieces do him any good: who carries too much medicine can't use any of it.
int usefulPieces(const OlderPlayer&, const std::string& name);

void changed(OlderPlayer&, const OwnedItem&);  // tells the client its new values
void refuse(OlderPlayer&);                     // ends the client's request without a change
void sendMoney(OlderPlayer&);                  // money and Xu
bool pay(OlderPlayer&, int money);
void earn(OlderPlayer&, int money, int xu = 0);  // as much as the purse holds

ItemReceived recordOf(const OwnedItem&);                      // without its limits
ItemReceived recordOf(const OlderPlayer&, const OwnedItem&);  // as its owner is told of it
int maxDurability(const OwnedItem&);                          // -1: it never wears
int priceOf(const OwnedItem&);
int soldFor(const OwnedItem&);        // what townspeople pay for the whole stack
int repairPriceOf(const OwnedItem&);  // the same as in the client
const std::string& nameOf(const OlderWorld&, const std::string& name, int level = 1);  // as players see it
int objectRowOf(const OwnedItem&);  // while it lies on the ground
int nameColorOf(const OwnedItem&);  // there, see objnamecolor.ini
void updateLook(OlderPlayer&);      // after gear was put on or taken off; also his maxima

int bonusOf(const OlderPlayer&, const char* attribute);  // of all that he wears

// What gear and passive skills add to his maxima, which contain it. The client adds it to its own base values
// by itself.
struct GearBonus {
  int life = 0, mana = 0, stamina = 0;
};
const GearBonus& gearBonus(const OlderPlayer&);
const std::vector<int>& gearSpeed(const OlderPlayer&);  // per cent, of each attribute that makes him faster

// Puts it somewhere without telling the client, which does the same by itself.
inline void setPlace(OwnedItem& item, Place place, int x, int y) {
  item.place = static_cast<int32_t>(place);
  item.x = x;
  item.y = y;
}

}  // namespace olderBag

namespace events::older {

inline constinit Hook<const OlderPlayer&, Place, Place> keepsItem;        // true: it may not be moved
inline constinit Event<OlderPlayer&, const OwnedItem&, Place> itemMoved;  // by the player; from there
inline constinit Event<OlderPlayer&> tradeBegins;                         // for each of the two
inline constinit Event<OlderPlayer&, bool> tradeEnds;                     // whether it was done

}  // namespace events::older
}  // namespace realm
