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

std::vector<uint32_t> laidOut(const OlderPlayer& player) {
  std::vector<uint32_t> ids;
  for (const OwnedItem& item : bag::of(player))
    if (item.place == static_cast<int>(Place::Give)) ids.push_back(item.id);
  return ids;
}

void take(OlderPlayer& player, const GiveItems& given) {
  const bool accepts = given.kind != 0;
  std::array<uint32_t, std::size(GiveItems{}.items)> ids{};
  std::memcpy(ids.data(), given.items, sizeof ids);
  int reward = 0;
  for (const uint32_t id : laidOut(player)) {
    const OwnedItem& item = *bag::find(player, id);
    if (accepts && std::ranges::find(ids, id) != ids.end()) {
      reward += bag::priceOf(item) * item.count;
      bag::remove(player, id);
    } else {
      bag::move(player, id, Place::Bag);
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
