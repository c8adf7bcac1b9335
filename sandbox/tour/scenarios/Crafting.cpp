// Crafting at the townspeople, the four pages of the make-to box, and the treasure wheel.
#include <algorithm>

#include "gui/ZELGameGuiManager.h"
#include "gui/items/PlayerItems.h"
#include "gui/windows/crafting/ZELGuiNpcMake.h"
#include "model/items/ItemUtil.h"
#include "res/tables/ZELTableManager.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Steps.h"

namespace tour {
namespace {

namespace item = realm::item;

// The id must exist in the item table, as the result is used at once. Taking the name from the
// table keeps the taps in step with what the windows display.
std::string nameOf(uint32_t baseId) { return GetObjectBase(baseId)->name.text(); }
// Counts what lies in the bags. A blade in the make-to box is left out, which is how inlayAndLock
// can tell that it has come back.
uint32_t owned(uint32_t baseId) { return countInBags(ownedItems(), baseId); }
// The receiver is fixed in the text, so the scenario has to run as this character. It does not
// wait for the item; a caller that needs it at once, such as remakeBlade, waits by itself.
void give(Player& player, uint32_t baseId, int count) {
  player.tell(textf("give LạcHà %u %d", baseId, count));
}

// The blade that the scenario makes and then improves, wherever it lies.
_Object blade() {
  for (const auto& [id, item] : ownedItems())
    if (item.baseId == item::SteelBlade) return item;
  // With no blade an empty object is returned, so a polled condition can read its fields without a
  // test of its own. The result is a copy, and the conditions call blade() again to see changes.
  return {};
}

// Counts entries, not pieces: a stack of 12 hides in the box adds one. putIn and takeOut rely on
// that when they wait for a difference of one.
int itemsInBox() {
  return static_cast<int>(std::ranges::count_if(
      ownedItems(), [](const auto& entry) { return entry.second.location.type == LocationType::MakeToBox; }));
}

void openAt(Player& player, uint32_t npcId, const std::string& option) {
  // The total is read before the character is moved, because the map could finish loading before
  // the wait starts. With 2 maps loaded so far, the wait below is for the third.
  const int loaded = player.count("map-loaded");
  player.tell(textf("near LạcHà %u", npcId));
  player.waitFor("map-loaded", loaded + 1);
  talkTo(player, ZELTableManager::getInstance()->getNpcBase(npcId)->name.text());
  player.scrollTo(option);
  player.tap(option);
  player.see("Ng.liệu");
}

// ---- Making

void forge(Player& player) {
  // Both amounts are noted before anything is made, so the check at the end compares differences
  // and does not depend on what the character started with.
  const uint32_t ore = owned(item::IronOre), silver = silverInBags(ownedItems());
  give(player, 731, 1);
  openAt(player, realm::npc::Smith, "Rèn trang bị");
  player.tap("Tất cả");
  player.tap("Vũ khí (");
  player.tap("Xem");
  player.checkpoint("tooltip of a product", "Loại hình trang bị");
  player.tap("__craft_item_tip__");
  player.tap("Đao thép");
  // The three taps put in three pieces of ore, the same three that the final check misses from the
  // bag.
  for (int unit = 0; unit < 3; ++unit) player.tap("plus-0");
  player.checkpoint("materials and chances", "Xanh lam: 6");
  player.tap("make");
  player.see("effect-19-103");
  // Places the picture between the effect that starts the work and the one that ends it. Without
  // the pause the bar would hardly have moved.
  player.input.wait(0.8f);
  player.picture("the bar runs");
  player.checkpoint("result of crafting", "effect-19-100");
  // The product, the ore and the silver are polled together, as they need not change at the same
  // moment. The price is 158, of which 8 is tax: from 1000 silver, 842 must remain.
  player.checkSoon("the blade is made and paid for", [&] {
    return owned(item::SteelBlade) == 1 && owned(item::IronOre) == ore - 3 &&
           silverInBags(ownedItems()) == silver - 158;  // 150 and the tax
  });
  player.tap("close");
}

// Compares with the earlier count, so a character who already owns some of the product passes as
// well. Exactly one piece must be added.
void makeConsumable(Player& player, uint32_t npcId, const std::string& option, const std::string& group,
                    uint32_t product) {
  const uint32_t before = owned(product);
  openAt(player, npcId, option);
  player.tap(group);
  player.tap(nameOf(product));
  player.tap("plus-0");
  player.picture(option);
  player.tap("make");
  player.checkSoon(nameOf(product) + " is made", [&] { return owned(product) == before + 1; });
  player.tap("close");
}

// In the open window.
void workOnBlade(Player& player, const std::string& option, const std::function<bool()>& changed) {
  // The plus sign selects the row of the owned blade, whose label goes on with its level. forge
  // taps the bare name, which is that of the product.
  player.tap("Vũ khí (");
  player.scrollTo("Đao thép +");
  player.tap("Đao thép +");
  // The tip is not there each time, so it is tapped away only if it shows; otherwise it could
  // cover the button tapped next.
  if (player.sees("__craft_item_tip__")) player.tap("__craft_item_tip__");
  player.tap("plus-0");
  player.picture(option);
  player.tap("make");
  player.checkSoon(option + ": the blade has changed", changed);
  player.tap("close");
}

void changeBlade(Player& player, const std::string& option, const std::function<bool()>& changed) {
  openAt(player, realm::npc::Jeweler, option);
  workOnBlade(player, option, changed);
}

// No script function offers these make types.
void remakeBlade(Player& player, uint8_t type, const std::string& title) {
  // Takes the first stone that the make type accepts, so the type must have at least one
  // candidate.
  const uint32_t stone = modifyStoneCandidates(type).front(), silver = silverInBags(ownedItems());
  give(player, stone, 5);
  // The window is opened directly, without the walk of openAt, so the stones have to be waited
  // for. The test is for exactly 5, which means the bag must hold none before. The first remake
  // leaves none, so the second may even use the same stone.
  player.waitUntil("the stones have arrived", [&] { return owned(stone) == 5; });
  ZELGameGuiManager::getInstance()->AddNpcMake(type)->LoadData({"type[104]", title}, false);
  // Success is read from the payment, five stones and 500,000 silver, and not from the blade
  // itself.
  workOnBlade(player, title,
              [&] { return owned(stone) == 0 && silverInBags(ownedItems()) == silver - 500'000; });
}

// ---- The make-to box

void putIn(Player& player, uint32_t baseId) {
  const int before = itemsInBox();
  player.tap(nameOf(baseId));
  player.tap("Đưa vào chế tạo");
  player.waitUntil("the item is in the box", [&] { return itemsInBox() == before + 1; });
}

void takeOut(Player& player, int slot) {
  const int before = itemsInBox();
  player.tap(textf("box-slot-%d", slot));
  player.tap("Tháo ra");
  player.waitUntil("the item has left the box", [&] { return itemsInBox() == before - 1; });
}

// 12 is no multiple of 5, so the first factor is refused. The next tap switches to a factor that
// fits: by 3 the 12 hides give 4, the number checked at the end.
void compose(Player& player) {
  putIn(player, item::Hide);
  player.tap("compose-factor");
  player.checkpoint("12 hides can't be composed by 5", "phải là bội số");
  player.tap("compose-factor");
  player.tapWhenEnabled("Thực hiện");
  player.checkpoint("composing", "effect-31-50");
  takeOut(player, 0);
  // The hides were taken out first because both lookups search the bags. The count is tested
  // before the pointer is used, so an empty bag fails the check instead of reading through null.
  player.check("12 hides became 4 of the next level",
               owned(item::Hide) == 4 && findInBags(ownedItems(), item::Hide)->upgradeLevel == 1);
}

void addStars(Player& player) {
  player.tap("Thăng sao");
  putIn(player, item::StarStone);
  putIn(player, item::SteelBlade);
  player.checkpoint("star upgrade", "Tỷ lệ thành công 50%");
  player.tapWhenEnabled("Thực hiện");
  player.checkSoon("the blade has a star", [] { return blade().upgradeLevel == 1; });
  player.tap("star-target");
  player.scrollTo("Đến 3 sao");
  player.picture("choosing the target");
  player.tap("Đến 3 sao");
  player.tap("Tự động tăng sao");
  player.checkpoint("the automatic upgrade stops at its target", "đã đạt mức tự động");
  player.check("the blade has three stars", blade().upgradeLevel == 3);
  // The blade stays in the box, in slot 0, and this removes what lies beside it. inlayAndLock goes
  // on with that blade without putting it in again.
  takeOut(player, 1);
}

// Needs the socket that makeAndUpgrade had opened before the box was used; the gem goes into
// gems[0], the same place. The last taps repeat takeOut by hand to get a checkpoint on the tooltip
// in between.
void inlayAndLock(Player& player) {
  player.tap("Khảm hồn");
  putIn(player, ItemId::SoulGem);
  putIn(player, ItemId::FixingStone);
  player.picture("soul inlay");
  player.tapWhenEnabled("Thực hiện");
  player.checkSoon("the socket is filled", [] { return blade().gems[0] == ItemId::SoulGem; });
  takeOut(player, 2);

  player.tap("Khóa T.bị");
  putIn(player, ItemId::LockStone);
  player.tapWhenEnabled("Thực hiện");
  player.checkpoint("soul lock", "effect-31-53");
  player.check("the blade is locked", blade().locked != 0);
  player.tap("box-slot-0");
  player.checkpoint("tooltip of an item in the box", "Tháo ra");
  player.tap("Tháo ra");
  player.checkSoon("the blade is back in the bag", [] { return owned(item::SteelBlade) == 1; });
}

// The pages are worked through in one open window. compose leaves the box empty, and from addStars
// on the blade lies in it until inlayAndLock takes it out.
void useBox(Player& player) {
  player.tap("AddMakeTo1");
  player.tap("Sử dụng");
  player.see("Thực hiện");
  player.checkpoint("make-to box and bag", "arrange");
  compose(player);
  addStars(player);
  inlayAndLock(player);
}

void makeAndUpgrade(Player& player) {
  player.tell("freeze on");
  give(player, ItemId::CraftingStone, 1);
  forge(player);
  changeBlade(player, "Đục lỗ trang bị", [] { return blade().gems[0] == _Object::kOpenSocket; });
  useBox(player);
}

// ---- The second launch

void spinWheel(Player& player) {
  player.tell("freeze on");  // so that the wheel stops at a known prize
  const uint32_t boxes = owned(ItemId::TreasureChest);
  player.tap("Bag");
  player.tap(nameOf(ItemId::TreasureChest));
  player.tap("Sử dụng");
  player.tap("prize-7");
  player.checkpoint("tooltip of a prize", "Thăng sao trang bị tím");
  player.tapAt({20, 300});
  // Asks for the next chest to be opened once the prize is taken. That is why open-treasure is
  // awaited with a total of 2 below, with no second use of the item.
  player.tap("open-next");
  player.tap("Quay");
  // Closing is tried while the wheel turns and must not cost the prize: the next lines still
  // expect the wheel to stop and offer it.
  player.tap("Đóng");
  player.waitUntil("the wheel has stopped", [&] { return player.isEnabled("take-prize"); });
  player.picture("treasure wheel");
  player.tap("take-prize");
  player.checkSoon("the prize is in the bag", [] { return owned(ItemId::PerfectStarStone) == 1; });
  player.waitFor("open-treasure", 2);
  player.waitUntil("the next wheel is shown", [&] { return player.isEnabled("Quay"); });
  player.tap("Đóng");
  player.waitFor("close-treasure", 2);
  // The second wheel was opened but closed without a spin, so one chest is gone and not two.
  player.check("only the box that was spun is used up", owned(ItemId::TreasureChest) == boxes - 1);
}

void modifyAndSpin(Player& player) {
  changeBlade(player, "Tẩy luyện", [] { return blade().attrs[0] != 0; });
  // The level is copied after the first change and before the second, so the next check measures
  // just the rise made by this step.
  const int level = blade().needLevel;
  changeBlade(player, "Tăng cấp trang bị", [&] { return blade().needLevel > level; });
  remakeBlade(player, MakeType::EquipMake, "Tái tạo");
  remakeBlade(player, MakeType::EquipZsMake, "Tái tạo chuyển sinh");
  makeConsumable(player, realm::npc::Cook, "Nấu ăn", "Luộc (", item::RiceCake);
  makeConsumable(player, realm::npc::Apothecary, "Luyện thuốc", "Dược phẩm (", item::SmallHpPotion);
  spinWheel(player);
}

// The second launch works on the blade that the first one made, as modifyAndSpin does not forge
// its own. The two must therefore stay in this order.
const Scenario kCrafting{
    463,
    "crafting",
    {inGame(makeAndUpgrade, {.window = k16By10}), inGame(modifyAndSpin, {.preset = "", .window = k21By9})}};

}  // namespace
}  // namespace tour
