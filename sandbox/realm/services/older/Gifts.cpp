// People of the older game who ask for items.
#include "protocol/older/Windows.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderTalk.h"

namespace realm {
namespace {

namespace bag = olderBag;

constexpr char kHerbs[] = "herbs";

void ask(OlderPlayer& player) {
  OpenGive request{.kind = 1};
  request.text.set("<c=green>Dược sư<c> cần thuốc cho người bệnh. Đặt vào đây những gì ngươi có thể cho.");
  request.title.set("Tặng thuốc");
  request.callback.set(kHerbs);
  player.send(request);
}

bool isIn(Place place, const OwnedItem& item) { return item.place == static_cast<int>(place); }

// The edition's client has moved the items into its window; the plain one has only locked them in the bag.
void take(OlderPlayer& player, const GiveItems& given) {
  std::array<uint32_t, std::size(GiveItems{}.items)> named{};
  std::memcpy(&named, given.items, sizeof named);
  for (const OwnedItem& item : bag::of(player))
    if (isIn(Place::Give, item) && std::ranges::find(named, item.id) == named.end())
      bag::move(player, item.id, Place::Bag);
  int reward = 0;
  for (const uint32_t id : named) {
    const OwnedItem* const item = bag::find(player, id);
    if (!item || !(isIn(Place::Give, *item) || isIn(Place::Bag, *item))) continue;
    if (given.kind) {
      reward += bag::priceOf(*item) * item->count;
      bag::remove(player, id);
    } else if (isIn(Place::Give, *item)) {
      bag::move(player, id, Place::Bag);
    } else {
      player.send(ItemLocked{.lock = 0, .item = id});
    }
  }
  if (!reward) return bag::refuse(player);
  player.sheet.money += reward;
  bag::sendMoney(player);
}

const Service kGifts{on<GiveItems>(Stage::OlderPlaying, "older-give-items", take)};
const OlderOffer kMedicine{olderTemplate::kHealer, "Tặng thuốc", ask};

}  // namespace
}  // namespace realm
