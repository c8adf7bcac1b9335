/*
 * Turns a chosen menu entry into requests to the server, with a toast or a question where
 * something stands in the way. Wearing, taking off, carrying and changing bags all end in move
 * requests, while sales and discards go through unlessMore, which looks at the owned items again
 * just before it sends. A move to a free sub-bag cell is also watched until its answer is settled.
 * The menus call these functions with a Choice; useAtOnce builds one from a bare item.
 */
#include "gui/windows/bag/BagActions.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/items/PlayerItems.h"
#include "gui/items/ZELItemUseLogic.h"
#include "gui/windows/bag/BagDocking.h"
#include "gui/windows/bag/BagNeighbors.h"
#include "gui/windows/bag/BagQuestions.h"
#include "gui/windows/bag/ZELGuiPackage.h"
#include "model/items/BagRules.h"
#include "model/items/ItemRequests.h"
#include "model/items/ItemUtil.h"
#include "model/items/WearRules.h"
#include "res/tables/GameTables.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace bag {
namespace {

using Gui = ZELGameGuiManager;

constexpr char kNotConnected[] = "Chưa kết nối máy chủ!";

// True means that a move was sent, not that the item is worn. If placeToWear finds no place, the
// toast comes from here, so callers needn't report that case.
bool wear(const _Object& item, uint16_t cell) {
  const std::optional<stObjectLocation> place =
      placeToWear(itemsWithMoves(item.thisId), cell, kindOfItem(item.baseId));
  if (!place) Gui::showToast(kBothBoxSlotsTaken);
  return place && sendMoveItem(item.thisId, *place);
}

// A worn sub-bag must be empty before it comes off.
void takeOff(const _Object& item) {
  if (item.location.y == EquipCell::SubBag && Gui::hasItemsInSubPackage(item.thisId))
    Gui::showToast("Túi hành trang đang chứa vật phẩm, không thể tháo!");
  else
    ::moveToMainBag(item.thisId);
}

bool mayBeSold(const Choice& choice) {
  std::string refusal;
  if (Gui::canSellItem(choice.item, choice.row, refusal)) return true;
  Gui::showToast(refusal);
  return false;
}

// For the answer to a question about the item, which names its kind and count. Since then, automatic play may
// have picked up more, or the item has gone.
std::function<void()> unlessMore(const _Object& asked, bool (*send)(uint32_t thisId)) {
  // The item is captured by value, because the answer may come long after the menu has gone. Asked
  // about 5, it still sends if 3 are left, but with 8 it refuses, since the player agreed to only
  // 5.
  return [asked, send] {
    const _Object* const item = findSame(ownedItems(), asked);
    if (!item || item->count > asked.count)
      return Gui::showToast("Số lượng vật phẩm đã thay đổi, hãy chọn lại!");
    send(asked.thisId);
  };
}

// A locked item is refused before any question appears. The others are sent for destruction only
// through the answer, after the check in unlessMore.
void askToDiscard(const Choice& choice, QuestionLook look) {
  if (choice.item.locked) return Gui::showToast("Vật phẩm này đã bị linh hồn ràng buộc, không thể vứt bỏ!");
  showDiscardQuestion(discardQuestion(choice.item, choice.row->kind), choice.menuCenter, look,
                      unlessMore(choice.item, sendDestroyItem));
}

// The server doesn't answer a move that it refuses.
void reportIfMoveIsIgnored(uint32_t thisId) {
  // No record of the move means nothing is left to report, so the polling ends silently.
  const Awaited* const answer = answerToMove(thisId);
  if (!answer) return;
  if (!answer->isOpen()) return Gui::showToast("Máy chủ không nhận lệnh chuyển vật phẩm vào túi phụ!");
  // While the answer is open, this schedules itself again. The item's id in the task name keeps
  // the checks of different items apart.
  Gui::gameScene()->tasks().after(0, textf("__bag_move_check_%u__", thisId),
                                  [thisId] { reportIfMoveIsIgnored(thisId); });
}

}  // namespace

// A null item or one without a table row does nothing. No menu exists here, so its center stays
// zero, and a question raised by the action is given that point.
void useAtOnce(const _Object* item, void (*action)(const Choice&)) {
  if (const _ObjectBase* row = item ? GetObjectBase(item->baseId) : nullptr) action({*item, row, {}});
}

void carry(const Choice& choice) {
  sendMoveItem(choice.item.thisId, placeToCarry(itemsWithMoves(choice.item.thisId), choice.row->kind,
                                                static_cast<uint16_t>(choice.row->equipSlot)));
}

void split(const Choice& choice) { Gui::showSplitDialog(choice.item); }

// A result of zero or less means no stacks could be joined.
void merge(const Choice& choice) {
  if (Gui::stackSameItems(choice.item.baseId) <= 0) Gui::showToast("Không có chồng nào gộp được!");
}

// The order of the tests decides the action. Fireworks have their own request and come before the
// slot test; an item without a slot is used, even before its location is looked at; only then does
// being worn choose between taking off and wearing.
void wearTakeOffOrUse(const Choice& choice) {
  const _Object& item = choice.item;
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  const uint16_t cell = wearSlot(item, choice.row->kind);
  if (!isConnected()) return Gui::showToast(kNotConnected);
  if (choice.row->kind == ItemKind::Fireworks) {
    send(FireworksRequest{.thisId = item.thisId, .tempId = player ? player->m_tempId : 0});
    ZELItemUseLogic::showFireworks();
  } else if (cell == EquipCell::None) {
    ZELItemUseLogic::useItem(item);
  } else if (item.location.isWorn()) {
    takeOff(item);
  } else {
    wear(item, cell);
  }
}

// It opens beside the main bag, which would cover it as soon as an item there is tapped.
void openSubBag(const Choice& choice) {
  const std::vector<ZELGuiPackage*> open = collectOpenSubBagWindows();
  // A sub-bag has at most one window from here: if it is already open, that window is raised
  // instead of a second one being created.
  for (ZELGuiPackage* window : open)
    if (window->itemId() == choice.item.thisId) return Gui::raise(window);
  ZELGuiPackage* const window = ZELGuiPackage::create(choice.item.thisId);
  if (!window) return;
  Gui::attach(window);
  // The list was collected before this window was created, so it tells whether others were open.
  // The first sub-bag goes to the left of the main bag, and later ones to the right if they fit.
  moveOffBag(*window->layout(), !open.empty());
}

void takeOffBesideShop(const Choice& choice) { takeOff(choice.item); }

void moveToSubBag(const Choice& choice) {
  if (!playerItems()) return;
  const std::vector<ZELGuiPackage*> windows = collectOpenSubBagWindows();
  if (windows.empty()) return Gui::showToast("Bạn chưa mở hành trang phụ!");
  bool allWornOut = true;
  // Tries the open sub-bags in order and stops at the first that can take the item. Within one bag
  // a matching stack comes before a free cell, but a free cell in the first bag wins over a
  // matching stack in the second.
  for (const ZELGuiPackage* window : windows) {
    const uint32_t subBagId = window->itemId();
    // A bag is worn out only if it has a maximum durability and none left. With a maximum of 0 it
    // doesn't wear, and it isn't skipped.
    if (const _Object* subBag = findItem(ownedItems(), subBagId); subBag && subBag->maxDur && !subBag->dur)
      continue;
    allWornOut = false;
    const auto isThere = [&](const _Object& stack) {
      return stack.location.isInBag() && stack.location.table == subBagId;
    };
    if (joinStack(choice.item.thisId, isThere)) return;
    BagCell cell{};
    if (!Gui::findFreeContainerCell(subBagId, window->grid().columns, window->grid().rows, cell.x, cell.y))
      continue;
    // The search ends here even if the request couldn't be sent; only a sent move is watched.
    if (sendMoveItem(choice.item.thisId, bagLocation(LocationType::SubBag, subBagId, cell)))
      reportIfMoveIsIgnored(choice.item.thisId);
    return;
  }
  // The durability message needs every open bag to be worn out. With one worn out and one full,
  // the player is told that the bags are full.
  Gui::showToast(allWornOut ? "Độ bền túi hiện tại bằng 0, không thể chứa thêm vật phẩm."
                            : "Hành trang phụ đã đầy!");
}

void sell(const Choice& choice) {
  if (!mayBeSold(choice)) return;
  // Both paths use the same checked function, so a sale without a question also compares the count
  // before it is sent.
  const auto sendSale = unlessMore(choice.item, sendSellItem);
  if (needsSaleConfirm(choice.item, choice.row->kind))
    showSaleQuestion(nameWithCount(choice.item), choice.menuCenter, sendSale);
  else
    sendSale();
}

void discard(const Choice& choice) { askToDiscard(choice, QuestionLook::MainBag); }

void wearOrUseFromSubBag(const Choice& choice) {
  const uint16_t cell = wearSlot(choice.item, choice.row->kind);
  if (!isConnected()) {
    Gui::showToast(kNotConnected);
  } else if (cell == EquipCell::None) {
    // Unlike in the main bag, a failed use is reported here.
    if (!ZELItemUseLogic::useItem(choice.item)) Gui::showToast("Không dùng được vật phẩm này!");
  } else if (wear(choice.item, cell)) {
    Gui::showToast("Đang mặc trang bị...");
  }
}

// The leading colons are needed: inside this namespace the plain name finds this function, which
// takes a Choice and not an id.
void moveToMainBag(const Choice& choice) { ::moveToMainBag(choice.item.thisId); }

void sellFromSubBag(const Choice& choice) {
  if (!mayBeSold(choice)) return;
  const auto sendSale = unlessMore(choice.item, sendSellItem);
  // A null question means that the sale needs no confirmation.
  if (const char* question = subBagSaleQuestion(choice.item, choice.row->kind))
    showModalSaleQuestion(nameWithCount(choice.item) + "\n" + question, sendSale);
  else
    sendSale();
}

void discardFromSubBag(const Choice& choice) { askToDiscard(choice, QuestionLook::SubBag); }

}  // namespace bag
