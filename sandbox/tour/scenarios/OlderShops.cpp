// The bag of the older game, its merchants and its market.
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

// Uses, buys, sells and gives away items, and compares what the client shows with what the server
// holds. The plays are split into two scenarios with a login each: one for the bag and the grocer,
// one for the market and the gift. Amounts are mostly checked as differences from a value read
// beforehand, with the client's item list on one side and the answers to tell on the other.
constexpr char kPotion[] = "\\spr\\item\\goods\\potion_life.spr",
               kMana[] = "\\spr\\item\\goods\\potion_mana.spr", kHat[] = "\\spr\\item\\equip\\helm1.spr";

int money() { return ::Player[1].m_ItemList.GetEquipmentMoney(); }
// The answer holds several numbers, and atoi stops after the first, which is the money carried. An
// answer that doesn't start with a number counts as 0.
int moneyOnServer(Player& player) { return std::atoi(player.tell("older-money PhongVân").c_str()); }

// Drags the potion aside, then drinks one and lets the server confirm that 9 are left. The bag has
// to be closed at the end, since shop goes on with a tap on a figure in the map.
void bag(Player& player) {
  player.tap("hanhtrang");
  player.checkpoint("bag", kPotion);
  player.drag(player.placeOf(kPotion), player.placeOf(kPotion) + engine::Vec2{174, 0});
  player.waitFor("older-drag-item", 2);
  older::wound(player, 10);  // a potion isn't used up at full life
  player.tap(kPotion);
  player.checkpoint("popup of a potion", "use");
  player.tap("use");
  player.checkSoon("one potion less", [&] { return player.tell("older-owned PhongVân potion_life") == "9"; });
  player.picture("one potion less");
  player.tap("\\ui\\common\\btn_close_3.spr");  // while the bag is open, taps on the map do nothing
}

void shop(Player& player) {
  player.tell("older-visit PhongVân grocer");
  older::tapFigure(player, "Chủ tạp hóa");
  player.tap("Mua bán");
  player.checkpoint("shop", "goods_0");
  // The base for both sums below. With 1000 at the start, the hat for 40 leaves 960, and selling
  // it for 10 gives 970, which is before - 30.
  const int before = moneyOnServer(player);
  player.tap("goods_9");  // a straw hat
  player.checkpoint("goods", "buy");
  player.tap("buy");
  player.checkpoint("how many", "confirm");
  player.tap("confirm");
  player.checkSoon("the hat is paid on both sides",
                   [&] { return moneyOnServer(player) == before - 40 && money() == before - 40; });
  player.tap(kHat);
  player.tap("sell");
  // Three things must hold at once: the hat is gone on the server, and the money agrees on the
  // server and in the client.
  player.checkSoon("the hat is sold", [&] {
    return player.tell("older-owned PhongVân straw_hat") == "0" && moneyOnServer(player) == before - 30 &&
           money() == before - 30;
  });
  player.picture("sold");
  player.tell("older-give PhongVân mask");
  player.tap("\\spr\\item\\equip\\mask1.spr");
  player.tap("sell");
  // Unlike the hat, the mask is sold after a question has been agreed to.
  player.checkpoint("a question before a mask is sold", "agree");
  player.tap("agree");
  player.checkSoon("the mask is sold", [&] { return player.tell("older-owned PhongVân mask") == "0"; });
}

// Buys two pieces at 6 Xu, so 12 are paid. The balance is compared with a fixed sum, 4000 - 12 =
// 3988, so nothing may be spent in Xu before this step.
void market(Player& player) {
  player.tap("kytrancac1");
  player.checkpoint("market", "1/2");
  player.tap("Vật liệu");
  player.tap("buy_2");  // ore
  player.checkpoint("how many at the market", "6 Xu");
  player.fill("1", "2");
  player.tap("confirm");
  player.checkSoon("two pieces of ore for 12 Xu", [&] {
    return player.tell("older-owned PhongVân ore") == "2" &&
           ::Player[1].m_ItemList.GetEquipmentXu() == 50 * 80 - 12;
  });
  player.tap("close");
}

void give(Player& player) {
  player.tell("older-visit PhongVân apothecary");
  older::tapFigure(player, "Dược sư");
  player.tap("Tặng thuốc");
  player.see("confirm");
  player.tap(kMana);
  player.tap("add_in");
  // The medicine has to be moved into the window before the gift is confirmed.
  player.waitFor("older-move-item", 1);
  player.picture("giving");
  player.tap("confirm");
  player.checkSoon("the medicine is given",
                   [&] { return player.tell("older-owned PhongVân potion_mana") == "0"; });
}

void play(Player& player) {
  older::enterWorld(player);
  bag(player);
  shop(player);
}
void playMore(Player& player) {
  older::enterWorld(player);
  market(player);
  give(player);
}

const Scenario kShops{630, "older-shops", {{.play = play, .game = Game::Older}}};
const Scenario kMarket{631, "older-market", {{.play = playMore, .game = Game::Older}}};

}  // namespace
}  // namespace tour
