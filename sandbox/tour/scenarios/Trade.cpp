// Shops, storage, mail, stalls, and trade between players.
#include "protocol/Trade.h"

#include "engine/scene/Touches.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/items/PlayerItems.h"
#include "gui/windows/shops/ZELGuiNpcTrade.h"
#include "gui/windows/trade/ZELGuiShopDialog.h"
#include "model/items/ItemPrices.h"
#include "model/items/ItemUtil.h"
#include "model/shops/Storage.h"
#include "net/CGameState.h"
#include "protocol/Send.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Comparison.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

namespace item = realm::item;

constexpr char kSeller[] = "LạcHà", kBuyer[] = "MinhChâu";
// In copper: 1 đĩnh is 10,000 and 1 lượng is 100, so 1 đĩnh, 2 lượng and 5 đồng make 10,000 + 200
// + 5. The seller enters exactly these three amounts.
constexpr uint32_t kRingPrice = 10'205;

// The displayed name is also what the steps tap, since item nodes in the windows are found by it.
std::string nameOf(uint32_t baseId) { return GetObjectBase(baseId)->name.text(); }
// Counts the bags only. An item in the storage isn't included, so taking one out raises the count.
uint32_t owned(uint32_t baseId) { return countInBags(ownedItems(), baseId); }
uint32_t silver() { return silverInBags(ownedItems()); }

void tapNode(Player& player, const Node& node) {
  const Vec2 center = node.toWorld({node.size().width / 2, node.size().height / 2});
  player.input.wait(0.1f);  // only what was drawn can be touched
  // A window may not take presses yet although it is already drawn. The centre is worked out
  // before the waits, so the node has to be in its final place when this is called.
  player.waitUntil("its window takes presses", [&] { return !app().touches.ignores(center); });
  player.tapAt(center);
}

// The bag and the window beside it have nodes of the same names.
void tapIn(Player& player, const std::string& window, const std::string& name) {
  const Node* node = nullptr;
  // The window is looked up again at each poll, because it may not exist yet. The lambda leaves
  // its find in node, which is therefore set and shown once the wait has ended.
  player.waitUntil(name + " in " + window, [&] {
    Node* const parent = gameScene().child(window);
    node = parent ? parent->find(name) : nullptr;
    return node && node->isShown();
  });
  tapNode(player, *node);
}

// The bag has to be open already or be on its way; tapping the item brings up the card with the
// action.
void chooseInBag(Player& player, uint32_t baseId, const std::string& action) {
  tapIn(player, "bag", nameOf(baseId));
  player.tap(action);
}

// Enters one unit of a money prompt through the keypad. The prompt itself stays open, so several
// units can be entered in turn, and the caller confirms the whole sum afterwards.
void enterAmount(Player& player, const std::string& unit, const std::string& digits) {
  // The đĩnh field stands for the whole prompt here, whichever unit is wanted.
  player.waitUntil("a money prompt is open", [] { return gameScene().find("đĩnh") != nullptr; });
  tapNode(player, *gameScene().find(unit));
  player.see("display");
  // The braces turn the single character into a string, which is the name of the key.
  for (const char digit : digits) player.tap({digit});
  player.tap("Xác nhận");
  // Keypad and prompt both have a button "Xác nhận". Until the keypad is gone, the caller's next
  // tap could hit the wrong one.
  player.waitUntilGone("display");
}

void waitUntilPlaced(Player& player) {
  // The place is asked for once, so this must be called after the command that moves the
  // character. The reply ends with the cell, as in "... 42 56". The space in front of the first
  // number keeps a cell 2 56 from matching it.
  const std::string place = tellAbout(player, "where");
  player.waitUntil("the character stands at " + place, [&] {
    return gameScene().isMapShown() && place.ends_with(textf(" %.0f %.0f", ownCell().x, ownCell().y));
  });
  player.input.wait(0.5f);  // for the camera
}

// Puts the character near the NPC by command instead of walking, then waits for the map before
// tapping the figure, which has to be on screen.
void visit(Player& player, const std::string& npc, uint32_t npcId, const std::string& option) {
  tellAbout(player, "near", std::to_string(npcId));
  waitUntilPlaced(player);
  tapFigure(player, npc);
  player.tap(option);
}

// Checks that the step changes the purse and the count of one item by exactly these amounts.
void checkDeal(Player& player, const std::string& name, int64_t silverChange, uint32_t baseId,
               int64_t countChange, const std::function<void()>& step) {
  // The targets are fixed before the step runs, so all earlier deals must be settled by then.
  // Signed 64-bit numbers keep a negative change from wrapping: a purse of 1,000 and a change of
  // -420 give 580.
  const int64_t purse = silver() + silverChange, count = owned(baseId) + countChange;
  step();
  // Both values must fit at the same moment. A change of 0 is a condition too: that count must be
  // as before.
  player.checkSoon(name, [&] { return silver() == purse && owned(baseId) == count; });
}

// Adds up worn items only, as the button for repairing everything is expected to charge. Damaged
// items in the bag don't count.
uint32_t priceOfAllRepairs() {
  uint32_t price = 0;
  for (const auto& [id, worn] : ownedItems())
    if (worn.location.isWorn()) price += GetObjectRepairMoney(worn);
  return price;
}

// Needs a weapon in the right hand, because the result of the search is dereferenced without a
// test.
bool isSwordWhole() {
  const _Object& sword = *findWornItem(ownedItems(), EquipCell::RightHand);
  return sword.dur == sword.maxDur;
}

void chooseInPlayerMenu(Player& player, const std::string& name, const std::string& entry) {
  tapFigure(player, name);
  player.tap("Thông tin");
  player.tap(entry);
}

// Buys, sells and repairs in one visit, with the shop and the bag open side by side. Each deal
// starts from the purse that the last one left, so the order matters for the expected sums.
void useSmithy(Player& player) {
  visit(player, "Thợ rèn", realm::npc::Smith, "Mua bán và sửa chữa");
  player.checkpoint("shop beside the bag", "Lò rèn");
  checkDeal(player, "a blade is bought", -420, item::SteelBlade, 1, [&] {
    tapIn(player, "npcShop", nameOf(item::SteelBlade));
    player.checkpoint("buy card", "Không mua");
    player.tap("Mua");
  });
  // The price has to be taken before the sale, while the bow is still in the bag to be looked up.
  const uint32_t bowPrice = GetObjectSellMoneyByDur(*findInBags(ownedItems(), item::Bow));
  checkDeal(player, "a bow is sold", bowPrice, item::Bow, -1, [&] { chooseInBag(player, item::Bow, "Bán"); });
  chooseInBag(player, item::LargeMpPotion, "Bán");
  player.checkpoint("question before selling a valuable item", "Xác nhận bán?");
  player.tap("Bán");
  player.checkSoon("the potions are sold", [] { return owned(item::LargeMpPotion) == 0; });
  // The count of the potions can drop before the silver arrives. The next deal would then start
  // from a purse that is too low, so the client's sum is first compared with the one the realm
  // reports.
  player.waitUntil("they are paid for", [&] {
    return std::to_string(silver()) == player.tell(textf("owned LạcHà %u", item::Silver));
  });

  // The price is widened before the minus sign: negating an unsigned 300 would give 4,294,966,996.
  // The bow with a change of 0 only fills the item's place.
  checkDeal(player, "repairs cost what the tooltips say", -int64_t{priceOfAllRepairs()}, item::Bow, 0,
            [&] { player.tap("Sửa tất cả"); });
  player.checkSoon("the sword is whole", isSwordWhole);
  chooseInBag(player, item::BambooSword, "Sửa");
  // The first repair was the one for all worn items; this second one is for the sword in the bag.
  player.waitFor("repair", 2);
  tapIn(player, "npcShop", "close");
  tapIn(player, "bag", "close");
}

void usePortableShop(Player& player) {
  player.tap("ShopDiDong");
  player.checkpoint("portable shop", "Tạp hóa");
  player.tap("Đạo cụ");
  // One purchase gives five charms for 250 in all, that is 50 each.
  checkDeal(player, "charms are bought", -250, item::Dragonfly, 5, [&] {
    tapIn(player, "portableShop", nameOf(item::Dragonfly));
    player.tap("Mua");
    player.checkpoint("a purchase in the portable shop", "Đã mua 5 Chuồn chuồn tre");
  });
  tapIn(player, "portableShop", "close");
}

void useStorage(Player& player) {
  visit(player, "Chủ tiền trang", realm::npc::Storekeeper, "Mở rương");
  chooseInBag(player, item::IronOre, "Cất vào rương");
  player.checkSoon("the ore is in the first free cell", [] {
    // Looks at one exact place, so ore in another cell fails the check. Null means that nothing
    // has arrived there yet, and the poll goes on.
    const _Object* const stored = findStoredItem(ownedItems(), 0, 3);
    return stored && stored->baseId == item::IronOre;
  });
  player.picture("storage beside the bag");
  // No silver moves, but the count of fans in the bags rises by one, since stored items aren't
  // part of it.
  checkDeal(player, "a fan is taken out", 0, item::Fan, 1, [&] {
    tapIn(player, "storage", nameOf(item::Fan));
    player.checkpoint("stored item", "Lấy ra");
    player.tap("Lấy ra");
  });
  player.tap("chest2");
  player.checkpoint("locked chest", "Rương chưa mở khoá");
  tapIn(player, "storage", "close");
  tapIn(player, "bag", "close");
  // The windows were closed, so the storekeeper is visited again for the other option. The chest
  // that was just shown as locked is the one this purchase is about.
  visit(player, "Chủ tiền trang", realm::npc::Storekeeper, "Mua thêm rương, giá 50 lượng");
  player.tap("Đồng ý mua");
  player.checkSoon("a second chest is bought", [] { return mainPlayer().GetSavingBoxNum() == 2; });
}

void buyAtStall(Player& player) {
  player.tapAt(player.placeOf("Gian hàng của HàngRong"));
  // The price of 17,050 is 1 đĩnh, 70 lượng and 50 đồng.
  checkDeal(player, "a belt is bought at the stall", -17'050, item::DragonBelt, 1, [&] {
    tapIn(player, "othersStall", nameOf(item::DragonBelt));
    player.checkpoint("goods of a stall", "Giá: ");
    player.tap("Mua");
    player.checkpoint("question before buying", "xác nhận mua chứ?");
    player.tap("Đồng ý");
  });
  player.tap("Đóng");
  // The second way to the stall goes through the player menu. The target is set directly here
  // rather than by a tap, and it is cleared at the end so that later steps don't start with it.
  gameScene().selectEntityAsTarget(&nearestFigure(player, "HàngRong"));
  player.tap("Thông tin");
  player.tap("Gian hàng");
  player.checkSoon("the player menu opens the stall too", [&] { return player.sees("othersStall"); });
  player.tap("Đóng");
  gameScene().unselectTarget();
}

// The mail goes to the character's own name, so one client can test both sending and receiving.
// What leaves with the mail comes back when the goods are collected, and the purse ends where it
// began.
void useMail(Player& player) {
  player.tap("MailNotice");
  player.tap("Hệ thống (Có V.phẩm)");
  player.checkpoint("inbox", "Xin nhận chút lộ phí");
  player.tap("Soạn thư");
  player.fill("recipient", kSeller);
  player.fill("body", "Gửi cho chính mình, để dành.");
  player.tap("itemSlot");
  player.checkpoint("item picker", "Chọn vật phẩm đính kèm");
  player.tap(nameOf(item::RiceCake) + " x12");
  player.tap("silverSlot");
  enterAmount(player, "lượng", "7");
  // Confirms the money prompt; the keypad's own confirmation has already been given in
  // enterAmount().
  player.tap("Xác nhận");
  player.checkpoint("composer", "7 lượng");
  // 7 lượng are 700 copper, and all 12 rice cakes go along.
  checkDeal(player, "the mail takes item and silver", -700, item::RiceCake, -12, [&] { player.tap("Gửi"); });
  tapIn(player, "composer", "close");
  player.tap("LạcHà (Có V.phẩm)");
  player.see("để dành");
  checkDeal(player, "the goods are collected", 700, item::RiceCake, 12, [&] { player.tap("Nhận hàng"); });
  // The caption tells the state of the mail: with goods it says so, and once they are collected it
  // shows the days left instead. Finding it under this text means that nothing is attached any
  // more.
  player.tap("LạcHà 7 ngày");
  player.see("để dành");
  player.tap("Xóa");
  player.waitUntilGone("LạcHà 7 ngày");
  player.tap("TiểuMai (Có V.phẩm)");
  player.see("nhân sâm, gửi huynh");
  player.tap("Quay lại");
  player.tap("Trả lại");
  player.checkSoon("a mail goes back to its sender", [&] { return !player.sees("TiểuMai (Có V.phẩm)"); });
  tapIn(player, "inbox", "close");
}

// Closes a first trade by hand, then cuts the connection during a second one that the other side
// has started. It has to stay the last step of shops(), since the connection is gone afterwards.
void loseConnectionInTrade(Player& player) {
  player.tell("place LạcHà fenghuangcheng-main start");
  waitUntilPlaced(player);
  chooseInPlayerMenu(player, realm::kPartnerName, "Giao dịch");
  player.checkpoint("trade with the partner", "ownSilver");
  tapIn(player, "trade", "close");
  // The cancelled trade has to be over before the stall is opened from the bag.
  player.waitFor("trade-cancel", 1);
  player.tap("Bag");
  player.tap("ownStall");
  player.checkpoint("empty stall beside the bag", "Chạm vật phẩm để hủy bỏ");
  tapIn(player, "stall", "close");

  player.tell("trade LạcHà");
  player.tap("Chấp nhận");
  player.tap("ownSilver");
  player.checkpoint("silver prompt", "Đang có: ");
  player.tell("drop");
  // Three things must end together: the trade in the game state, the open money prompt and the
  // trade window below it.
  player.checkSoon("a cut connection ends the trade", [&] {
    return GetGameState().m_nTrade == CGameState::kNoTrade && !player.sees("Đang có: ") &&
           !player.sees("ownSilver");
  });
}

// All steps share one character's purse and bags, and each helper closes its windows so that the
// next finds a clear screen.
void shops(Player& player) {
  player.tell("freeze on");
  useSmithy(player);
  usePortableShop(player);
  useStorage(player);
  buyAtStall(player);
  useMail(player);
  loseConnectionInTrade(player);
}

// Repeats the main windows at the shape of the seller's screen, 21:9. The seller calls it after
// the trade, so the repairs are priced from what is worn at that time.
void showOnWideScreen(Player& player) {
  visit(player, "Thợ kim hoàn", realm::npc::Jeweler, "Mua bán và sửa chữa");
  player.checkpoint("shop on a wide screen", "Tiệm kim hoàn");
  checkDeal(player, "the jeweler's repairs are paid", -int64_t{priceOfAllRepairs()}, item::Bow, 0,
            [&] { player.tap("Sửa tất cả"); });
  player.checkSoon("the jeweler has repaired the sword", isSwordWhole);
  tapIn(player, "npcShop", "close");
  tapIn(player, "bag", "close");
  player.tap("ShopDiDong");
  player.checkpoint("portable shop on a wide screen", "Tạp hóa");
  tapIn(player, "portableShop", "close");
  visit(player, "Chủ tiền trang", realm::npc::Storekeeper, "Mở rương");
  player.checkpoint("storage on a wide screen", "chest1");
  tapIn(player, "storage", "close");
  tapIn(player, "bag", "close");
  // The stall is reached through the player menu here, which needs the figure close enough to be
  // tapped.
  standBeside(player, "HàngRong");
  chooseInPlayerMenu(player, "HàngRong", "Gian hàng");
  player.checkpoint("a stall on a wide screen", nameOf(item::DragonBelt));
  player.tap("Đóng");

  visit(player, "Dịch sứ", realm::npc::Postman, "Gửi thư");
  player.fill("recipient", kSeller);
  player.fill("body", "Nhờ dịch sứ chuyển giúp.");
  player.picture("composer on a wide screen");
  player.tap("Gửi");
  player.waitFor("send-mail", 1);
  tapIn(player, "composer", "close");
  player.tap("Nhận thư");  // the dialogue has stayed open
  // This mail carries no goods, so its row shows the days left from the start.
  player.tap("LạcHà 7 ngày");
  player.checkpoint("inbox on a wide screen", "chuyển giúp");
}

// No dialogue option opens the shop in this mode.
void repairForGold(Player& player) {
  // The silver price of all repairs is converted to gold, and exactly that much is handed over.
  // With 2 gold owned and a price of 3 there are 5 before the repair and 2 again after it.
  const uint32_t gold = owned(item::Gold), price = RepairMoney2RepairGold(priceOfAllRepairs());
  player.tell(textf("give %s %u %u", kBuyer, item::Gold, price));
  // The repair must not be asked for before the gold is in the bag, or it couldn't be paid.
  player.waitUntil("the gold has arrived", [&] { return owned(item::Gold) == gold + price; });
  ZELGameGuiManager::getInstance()->AddNpcTrade(
      static_cast<unsigned>(ZELGuiNpcTrade::Mode::GoldRepairRequest));
  player.tap("Sửa tất cả");
  player.checkSoon("repairs are paid in gold", [&] { return isSwordWhole() && owned(item::Gold) == gold; });
}

// ---- Two clients

void seller(Player& player) {
  player.tell("freeze on");
  // The buyer hands over a bouquet when its client is ready. This works only if the seller owns
  // none at the start.
  player.waitUntil("the buyer's signal", [] { return owned(item::Bouquet) == 1; });
  // Sends the request as a message instead of tapping through the menu. Both sides are named by
  // the temporary ids that their figures have in the scene.
  send(TradeRequest{.askerId = mainPlayer().m_tempId, .askedId = nearestFigure(player, kBuyer).m_tempId});
  // The silver is the buyer's 3 đĩnh. The bow is offered and taken back, so it mustn't appear in
  // the result.
  checkDeal(player, "the seller's bag and purse add up", 30'000, item::BambooSword, -1, [&] {
    player.see("ownSilver");
    chooseInBag(player, item::Bow, "Giao dịch");
    chooseInBag(player, item::BambooSword, "Giao dịch");
    tapIn(player, "trade", nameOf(item::Bow));
    player.checkpoint("offered item", "Lấy lại");
    player.tap("Lấy lại");
    // The seller confirms second. This text shows that the buyer has confirmed, which happens only
    // after the bow has left the table.
    player.checkpoint("trade beside the bag", "Đã xác nhận");
    player.tapWhenEnabled("Xác nhận");
  });
  // No further waiting is needed, as checkDeal() has already seen the trade settled.
  player.check("the seller has the buyer's wood and the own bow",
               owned(item::Bow) == 1 && owned(item::Wood) == 24);

  // The trade window must be closed before the bag is opened for the stall.
  player.waitUntilGone("ownSilver");
  gameScene().openInventory();
  player.tap("ownStall");
  chooseInBag(player, item::JadeRing, "Bày bán");
  // The three entries add up to kRingPrice, which the sale below and the buyer's purchase both
  // expect.
  enterAmount(player, "đĩnh", "1");
  enterAmount(player, "lượng", "2");
  enterAmount(player, "đồng", "5");
  player.checkpoint("price prompt", "Vui lòng nhập giá ");
  player.tap("Xác nhận");
  player.checkpoint("own stall beside the bag", "Chạm vật phẩm để hủy bỏ");
  // The step only opens the stall with its advert. The check then waits for the other client to
  // buy the ring.
  checkDeal(player, "the ring is sold at the stall", kRingPrice, item::JadeRing, -1, [&] {
    player.tap("stallAction");
    player.fill("input", "Nhẫn ngọc giá rẻ đây");
    player.checkpoint("advert prompt", "Nhập lời rao bán");
    player.tap("Xác nhận");
  });
  player.picture("selling");
  // Opening the shop with the player's own id brings up the stall as its owner sees it, with the
  // button to clear it.
  ZELGuiShopDialog::OnOpenShop(mainPlayer().m_tempId);
  player.tap("Dọn sạp");
  player.tap("Đồng ý");
  player.waitFor("clear-stall", 1);
  tapIn(player, "stall", "close");
  tapIn(player, "bag", "close");
  showOnWideScreen(player);
  checkAgreement(player);
}

// The counterpart of seller(): it gives the signal, accepts the trade, pays and later buys the
// ring. The amounts mirror the seller's with the sign reversed.
void buyer(Player& player) {
  // The result isn't used; the seller's figure just has to be found before the signal goes out.
  nearestFigure(player, kSeller);
  player.tell("give LạcHà " + std::to_string(item::Bouquet));  // the signal that this client is ready
  checkDeal(player, "the buyer's bag and purse add up", -30'000, item::BambooSword, 1, [&] {
    player.checkpoint("question whether to trade", "muốn giao dịch với bạn");
    player.tap("Chấp nhận");
    chooseInBag(player, item::Wood, "Giao dịch");
    tapIn(player, "bag", "silver");
    // 3 đĩnh are the 30,000 by which the purse has to shrink.
    enterAmount(player, "đĩnh", "3");
    player.tap("Xác nhận");
    // Waits for the final offer, with the sword on the table and the bow gone. Confirming sooner
    // would accept goods that the seller is still changing.
    player.waitUntil("the bow is taken back", [] {
      Node* const table = gameScene().child("trade");
      return table && table->find(nameOf(item::BambooSword)) && !table->find(nameOf(item::Bow));
    });
    // The money prompt has a button of the same name, so it must be gone before the trade is
    // confirmed.
    player.waitUntilGone("Đang có: ");
    player.tapWhenEnabled("Xác nhận");
  });
  player.check("the buyer's wood is gone", owned(item::Wood) == 0);

  // The stall can be opened only after the seller has set it up, and that takes place in the other
  // client.
  player.waitFor("stall-goods", 1);
  ZELGuiShopDialog::OnOpenShop(nearestFigure(player, kSeller).m_tempId);
  checkDeal(player, "the ring is bought at the stall", -int64_t{kRingPrice}, item::JadeRing, 1, [&] {
    tapIn(player, "othersStall", nameOf(item::JadeRing));
    player.tap("Mua");
    player.tap("Đồng ý");
  });
  // The seller clears the stall after the sale, and this client's window has to follow by itself.
  // The node must still exist then, hidden rather than removed.
  player.checkSoon("the window closes with the stall",
                   [] { return !gameScene().child("othersStall")->isVisible(); });
  repairForGold(player);
  checkAgreement(player);
}

const Scenario kShops{410, "shops", {inGame(shops, {.window = k16By10})}};
// The two clients depend on each other's signals and therefore run at the same time, in windows of
// different shapes.
const Scenario kTrade{411,
                      "trade",
                      {inGame(seller, {.name = kSeller, .window = k21By9}),
                       inGame(buyer, {.name = kBuyer, .window = k16By10, .player = 2, .alongside = true})}};

}  // namespace
}  // namespace tour
