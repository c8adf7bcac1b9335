// The bag, its item menu and a sub-bag.
#include <algorithm>

#include "gui/items/PlayerItems.h"
#include "model/items/ItemUtil.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Steps.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

namespace item = realm::item;

std::string nameOf(uint32_t baseId) { return GetObjectBase(baseId)->name.text(); }

int stacksOf(uint32_t baseId) {
  return static_cast<int>(
      std::ranges::count_if(ownedItems(), [&](const auto& entry) { return entry.second.baseId == baseId; }));
}

void choose(Player& player, uint32_t baseId, const std::string& action) {
  player.tap(nameOf(baseId));
  player.tap(action);
}

void wearSword(Player& player) {
  player.tap(nameOf(item::BambooSword));
  player.checkpoint("item menu", "Mặc");
  player.tap("Mặc");
  player.checkSoon("the sword is worn", [] {
    const _Object* weapon = findWornItem(ownedItems(), EquipCell::RightHand);
    return weapon && weapon->baseId == item::BambooSword;
  });
  player.checkSoon("the figure holds it",
                   [] { return mainPlayer().m_sculpt.rightHand == item::BambooSword; });
  player.tap(nameOf(item::DragonSword));
  player.checkpoint("tooltip of starred set gear with sockets", "Có khảm 2");
  player.tap("Mặc");
  player.see(nameOf(item::BambooSword));
}

void handleStacks(Player& player) {
  const uint32_t potions = countInBags(ownedItems(), item::LargeHpPotion);
  player.tell("hp LạcHà 99999");
  choose(player, item::LargeHpPotion, "Sử dụng");
  player.see("Sinh lực đang đầy.");
  player.tell("hp LạcHà 100");
  choose(player, item::LargeHpPotion, "Sử dụng");
  player.checkSoon("a potion is drunk",
                   [&] { return countInBags(ownedItems(), item::LargeHpPotion) == potions - 1; });

  choose(player, item::IronOre, "Tách");
  player.tap("8");
  player.checkpoint("splitting a stack", "Nhập số muốn tách ra (1 - 29)");
  player.tap("Xác nhận");
  player.checkSoon("the stack is split", [] { return stacksOf(item::IronOre) == 2; });
  choose(player, item::IronOre, "Gộp");
  player.checkSoon("the stacks are merged", [] {
    return stacksOf(item::IronOre) == 1 && countInBags(ownedItems(), item::IronOre) == 30;
  });
  player.tell(textf("stack LạcHà %u 2", item::IronOre));
  player.checkSoon("an obtained stack is merged without a tap", [] {
    return stacksOf(item::IronOre) == 1 && countInBags(ownedItems(), item::IronOre) == 32;
  });

  choose(player, item::Mushroom, "Vứt bỏ");
  player.checkpoint("question before discarding", "Món sẽ MẤT HẲN!");
  player.tap("Vứt bỏ");
  player.checkSoon("the item is gone", [] { return stacksOf(item::Mushroom) == 0; });
}

void arrange(Player& player) {
  player.tap("arrange");
  player.checkSoon("the best gear comes first", [] {
    return findInBags(ownedItems(), item::BambooSword)->location == mainBagLocation({0, 0});
  });
  player.picture("arranged bag");
}

void useSubBag(Player& player) {
  const auto isInSubBag = [] { return findInBags(ownedItems(), item::RiceCake)->location.table != 0; };
  choose(player, item::SmallBag, "Mở");
  choose(player, item::RiceCake, "Chuyển");
  player.checkSoon("the item lies in the sub-bag", isInSubBag);
  player.picture("sub-bag");
  player.tap(nameOf(item::RiceCake));
  player.checkpoint("menu of the sub-bag", "S.dụng");
  player.tap("Chuyển");
  player.checkSoon("the item is back in the main bag", [&] { return !isInSubBag(); });
}

void bag(Player& player) {
  player.tap("Bag");
  player.checkpoint("bag", nameOf(item::BambooSword));
  wearSword(player);
  handleStacks(player);
  arrange(player);
  useSubBag(player);
}

void wide(Player& player) {
  player.tap("Bag");
  choose(player, item::SmallBag, "Mở");
  player.checkpoint("bag and sub-bag on a wide screen", "UI/res/hanhtrang_4_3.png");
}

const Scenario kBag{
    80, "bag", {inGame(bag, {.window = k16By10}), inGame(wide, {.preset = "", .window = k21By9})}};

}  // namespace
}  // namespace tour
