// Street stalls, and the peddler: a bot who keeps one beside the storekeeper.
#include "model/States.h"
#include "protocol/Trade.h"
#include "sandbox/realm/world/Items.h"
#include "sandbox/realm/world/Maps.h"
#include "sandbox/realm/world/Notices.h"
#include "sandbox/realm/world/Npcs.h"
#include "sandbox/realm/world/States.h"
#include "sandbox/realm/world/Travel.h"

namespace realm {
namespace {

// Lets players sell from their own bags. The owner opens a stall and sends goods with prices, then
// others view it and buy; each step needs the one before. They share kStall, which holds the goods
// as shown and who has seen them, while the items themselves stay in the owner's bag until sold.
// When the owner's items change, goods that no longer match are taken off. The peddler's customers
// use the same view and buy, but his stall is stocked by code.
constexpr size_t kItemsPerMessage = 20;

struct Stall {
  std::map<uint32_t, StallItem> goods;  // by item id, as they were when they were put up
  // Buying is refused to anyone not in here. closeStall empties it, so a stall set up anew must be
  // looked at again first.
  std::set<uint32_t> visitors;          // who have seen these goods
};
constexpr Unsaved<Stall> kStall;

// The client repeats the request after its goods list; that one gets no answer.
void openStall(Player& player, const OpenStallRequest&) {
  if (player.hasState(State::Stall)) return;
  const bool allowed = player.map == kTown && player.isAlive();
  // The answer says whether it failed: 0 when the stall is opened, 1 when it isn't.
  player.send(OpenStallAnswer{.value = !allowed});
  if (allowed) addState(player, State::Stall);
}

void setGoods(Player& player, const StallGoodsList& list, const Message& message) {
  auto& goods = kStall.of(player).goods;
  // Goods are put up in one go; to change them the owner must clear the stall and open it again.
  if (!player.hasState(State::Stall) || !goods.empty()) return;
  for (const StallPrice& entry : message.list<StallPrice>(sizeof list, list.count))
    if (const _Object* item = findItem(player, entry.itemId);
        item && item->location.isInBag() && !item->locked && !isMoney(item->baseId))
      goods[+entry.itemId] = {*item, entry.price, entry.column, entry.row};
}

// Tells the visitors but not the owner, which is left to the caller.
void takeOff(Stall& stall, World& world, uint32_t itemId) {
  stall.goods.erase(itemId);
  for (const uint32_t id : stall.visitors)
    if (Player* const visitor = world.findPlayer(id)) visitor->send(StallItemGone{.value = itemId});
}

// Buyers must get what they were shown.
void takeOffChanged(Player& player) {
  Stall& stall = kStall.of(player);
  // Runs over a copy, because takeOff erases from stall.goods; that way `shown` also stays valid
  // for the notice.
  for (const auto& [id, shown] : std::map(stall.goods))
    if (const _Object* const item = findItem(player, id);
        !item || !item->location.isInBag() || !isUnchanged(*item, shown.item)) {
      takeOff(stall, player.world, id);
      player.send(StallItemGone{.value = id});
      notice(player, shown.item.name.text() + " đã thay đổi nên không còn được bày bán.");
    }
}

void closeStall(Player& player) {
  kStall.of(player) = {};
  removeState(player, State::Stall);
}

void clearStall(Player& player, const ClearStallRequest&) { closeStall(player); }

void view(Player& player, const ViewStallRequest& request) {
  if (const Player* const owner = player.world.findPlayer(request.value);
      owner && !kStall.of(*owner).goods.empty()) {
    kStall.of(*owner).visitors.insert(player.id);
    std::vector<StallItem> goods;
    for (const auto& [id, entry] : kStall.of(*owner).goods) goods.push_back(entry);
    // 45 goods go out as 20, 20 and 5, each message with its own count.
    for (size_t first = 0; first < goods.size(); first += kItemsPerMessage) {
      const auto part = std::span(goods).subspan(first, std::min(kItemsPerMessage, goods.size() - first));
      player.send(MessageBuilder(stAddObjectSellListUserCmd{.count = static_cast<uint16_t>(part.size())})
                      .addAll(part));
    }
  }
  // Sent for an empty or missing stall too, so the request still gets an answer.
  player.send(StallLoaded{});
}

// With the habit, the peddler has four rows of gear, with an expensive sword among them.
void fillStall(Player& peddler) {
  if (!peddler.world.habits.fullPeople || !peddler.isBot || !peddler.hasState(State::Stall)) return;
  constexpr uint8_t kColumns = 7;
  constexpr size_t kMost = 25;
  auto& goods = kStall.of(peddler).goods;
  for (uint32_t baseId = item::IronSword; goods.size() < kMost && baseId <= item::DragonBoots; ++baseId) {
    if (!findItemRow(peddler.world, baseId) || findInBag(peddler, baseId)) continue;
    giveItem(peddler, baseId);
    const _Object* const item = findInBag(peddler, baseId);
    if (!item) return;
    // Looks for the first free place, row by row. With the six goods of stockPeddler in places 0
    // to 5, the first found is 6, column 6 of row 0; next, 7 % 7 = 0 and 7 / 7 = 1 give column 0
    // of row 1.
    uint8_t place = 0;
    const auto isTaken = [&place](const auto& entry) {
      return entry.second.column == place % kColumns && entry.second.row == place / kColumns;
    };
    while (std::ranges::any_of(goods, isTaken)) ++place;
    goods[+item->thisId] = {*item, baseId == item::DragonSword ? 1'250'000 : 100 * baseId,
                            static_cast<uint8_t>(place % kColumns), static_cast<uint8_t>(place / kColumns)};
  }
}

// At the start, and again what has been sold.
void stockPeddler(Player& peddler) {
  constexpr struct {
    uint32_t baseId, count, price;
  } kGoods[] = {{item::SteelBlade, 1, 380}, {item::JadeRing, 1, 560},      {item::MediumHpPotion, 20, 400},
                {item::Ginseng, 10, 130},   {item::DragonBelt, 1, 17'050}, {item::RawJade, 8, 200}};
  for (uint8_t column = 0; const auto& [baseId, count, price] : kGoods) {
    // What is still in the bag isn't given again, so only sold goods are replaced; the new items
    // get entries under their own ids.
    if (!findInBag(peddler, baseId)) giveItem(peddler, baseId, count);
    const _Object& item = *findInBag(peddler, baseId);
    kStall.of(peddler).goods[+item.thisId] = {item, price, column++, 0};
  }
}

bool buy(Player& player, const StallBuyRequest& request) {
  Player* const owner = player.world.findPlayer(request.ownerId);
  _Object* const item = owner && owner != &player ? findItem(*owner, request.itemId) : nullptr;
  if (!item || !kStall.of(*owner).goods.contains(+request.itemId))
    return refuse(player, "Món hàng này không còn nữa.");
  Stall& stall = kStall.of(*owner);
  // His window may show the goods and prices of before the stall was set up anew.
  if (!stall.visitors.contains(player.id)) return refuse(player, "Sạp đã bày lại hàng, hãy mở ra xem lại.");
  // A copy, since takeOff erases the entry and its price and name are needed afterwards.
  const StallItem entry = stall.goods[+request.itemId];
  // Tested before anything changes hands, as the owner is paid last.
  if (!hasRoomFor(*owner, {.baseId = item::Silver, .count = entry.price}))
    return refuse(player, owner->name() + " không mang thêm được tiền nữa.");
  const bool hasSilver =
      countItem(player, item::Silver) >= entry.price || refuse(player, "Bạn không đủ bạc.");
  // The goods go to the buyer before he pays, so a failed giveItem costs him nothing.
  if (!hasSilver || !giveItem(player, *item)) {
    view(player, {.value = owner->id});  // his window has taken it out
    return false;
  }
  pay(player, entry.price);
  // Must come before removeItem; otherwise takeOffChanged could report the sold goods to the owner
  // as changed.
  takeOff(stall, player.world, request.itemId);
  removeItem(*owner, *item);
  earn(*owner, entry.price);
  systemLine(*owner, player.name() + " đã mua " + entry.item.name.text() + " của bạn.");
  if (owner->isBot) owner->after(0ms, stockPeddler);
  return true;
}

void addPeddler(World& world) {
  Account& account = world.accounts.named("bot HàngRong");
  if (account.characters.empty()) {
    account.digest = "none";
    createCharacter(world, account, {.name = "HàngRong", .level = 64, .face = 5, .hairStyle = 5},
                    Preset::Walker);
  }
  const Npc& storekeeper = *findNpcOfKind(world, npc::Storekeeper);
  // Worked out at each start, also for a peddler who already exists: the walkable cell nearest to
  // 4 further in x and 1 in y.
  const Cell cell = mapOf(storekeeper).nearestWalkable({storekeeper.cell.x + 4, storekeeper.cell.y + 1});
  Character& character = account.characters.front();
  character.map = kTown;
  character.x = cell.x;
  character.y = cell.y;
  Player& peddler = world.enter(character, nullptr);
  addState(peddler, State::Stall);
  stockPeddler(peddler);
}

// A change of map ends the stall, since openStall allows one in kTown alone.
const Service kStalls{
    on<OpenStallRequest>("open-stall", openStall),
    on<StallGoodsList>("stall-goods", setGoods),
    on<ClearStallRequest>("clear-stall", clearStall),
    on<ViewStallRequest>("view-stall", view),
    on<StallBuyRequest>("stall-buy", buy),
    when(events::started, addPeddler),
    when(events::mapChanged, closeStall),
    when(events::everySecond, fillStall),
    when(events::itemsChanged, takeOffChanged),
};

}  // namespace
}  // namespace realm
