// People of the older game who ask for items.
#include "older/world/items/KItem.h"
#include "protocol/older/Windows.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderLoot.h"
#include "sandbox/realm/older/OlderTalk.h"

namespace realm {
namespace {

namespace bag = olderBag;

constexpr char kHerbs[] = "herbs";

bool isIn(Place place, const OwnedItem& item) { return item.place == static_cast<int>(place); }

// All but those named. The client empties its window by itself when that opens.
void takeBack(OlderPlayer& player, std::span<const uint32_t> named = {}) {
  const std::vector<OwnedItem> items = bag::of(player);
  for (const OwnedItem& item : items)
    if (isIn(Place::Give, item) && std::ranges::find(named, item.id) == named.end())
      returnToBag(player, item.id);
}

void ask(OlderPlayer& player) {
  takeBack(player);
  OpenGive request{.kind = 1};
  request.text.set("<c=green>Dược sư<c> cần thuốc cho người bệnh. Đặt vào đây những gì ngươi có thể cho.");
  request.title.set("Tặng thuốc");
  request.callback.set(kHerbs);
  player.send(request);
}

// The edition's client has moved the items into its window; the plain one has only locked them in the bag.
void take(OlderPlayer& player, const GiveItems& given) {
  std::array<uint32_t, std::size(GiveItems{}.items)> named{};
  std::memcpy(&named, given.items, sizeof named);
  takeBack(player, named);
  int reward = 0;
  for (const uint32_t id : named) {
    const OwnedItem* const item = bag::findFree(player, id);
    if (!item || !(isIn(Place::Give, *item) || isIn(Place::Bag, *item))) continue;
    const bool isMedicine = bag::recordOf(*item).genre == ItemGenre::kMedicine;
    const bool isGiven = given.kind && isMedicine && !item->lockState;
    if (given.kind && !isGiven)
      tellOlder(player, isMedicine ? "Vật phẩm đang khóa, không tặng được." : "Dược sư chỉ nhận thuốc.");
    if (isGiven) {
      reward += bag::soldFor(*item);
      bag::remove(player, id);
    } else if (isIn(Place::Give, *item)) {
      returnToBag(player, id);
    } else {
      player.send(ItemLocked{.lock = 0, .item = id});
    }
  }
  if (!reward) return bag::refuse(player);
  bag::earn(player, reward);
}

const Service kGifts{on<GiveItems>(Stage::OlderPlaying, "older-give-items", take)};
const OlderOffer kMedicine{olderTemplate::kHealer, "Tặng thuốc", ask};

}  // namespace
}  // namespace realm
