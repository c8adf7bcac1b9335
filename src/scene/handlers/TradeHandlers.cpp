// Messages of the trade topic.
#include "gui/ZELGameGuiManager.h"
#include "gui/windows/npc/ZELGuiNpcDialog.h"
#include "gui/windows/shops/ZELGuiSavingBoxDialog.h"
#include "gui/windows/trade/TradeQuestion.h"
#include "gui/windows/trade/ZELGuiOthersShopDialog.h"
#include "gui/windows/trade/ZELGuiShopDialog.h"
#include "gui/windows/trade/ZELGuiTrade.h"
#include "net/CGameState.h"
#include "protocol/Handlers.h"
#include "protocol/NpcDialog.h"
#include "protocol/Shops.h"
#include "protocol/Trade.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/handlers/Handlers.h"
#include "scene/handlers/OpenWindow.h"

namespace {

void showNpcScript(const NpcScript& script, const Message& message) {
  ZELGameGuiManager* manager = ZELGameGuiManager::getInstance();
  // The flag is read and cleared before anything can return, so it applies to exactly one script,
  // even if that one opens no dialog.
  const bool forPortableShop = manager->IsPortableShopPending();
  manager->setPortableShopPending(false);
  ZELGuiNpcDialog* dialog = script.show ? manager->AddNpcDialog() : nullptr;
  if (!dialog) return;
  dialog->SetNpcScript(message.text(sizeof script));
  dialog->SetTalkingNpc(script.npcId);
  // Comes last, so the shop is opened from a dialog that already has its text and its speaker.
  if (forPortableShop) manager->OpenPortableShopFrom(dialog);
}

// A row for a message that only concerns one window, and is dropped if that window doesn't exist.
template <class Record, class Window, class Function>
Handler inWindow(Function function) {
  // The function is captured by value because the row outlives this call. Window must be spelled
  // out in the table, while Function is deduced.
  return on<Record>([function](const Record& record) {
    if (Window* const open = openWindow<Window>()) function(*open, record);
  });
}

void beginTrade(const stBeginTradeUserCmd& begin) {
  GetGameState().m_nTrade = CGameState::kTradeOpen;
  // A missing scene or player only skips the stop; the trade window opens all the same.
  if (ZELGameScene* const scene = ZELGameScene::getInstance(); scene && scene->m_mainPlayer)
    scene->leaveMoveGoal();  // the partner would be left behind
  ZELGameGuiManager::getInstance()->AddTrade()->BeginTrade(&begin);
}

// A server may send what one of the two does to both of them.
void showConfirmation(ZELGuiTrade& table, const TradeConfirmed& confirmed) {
  // With an own id of 7, a confirmation with value 7 is the player's own and is ignored, while 9
  // marks the partner as ready. Without a player the two can't be told apart, so nothing happens.
  const ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  if (player && confirmed.value != player->m_tempId) table.OtherCommitTrade();
}

void showOffer(ZELGuiTrade& table, const TradeOffer& offer) {
  // A copy, because the record is const and the location has to be rewritten. It ends with this
  // function, so the pointer is good only during InsertObject.
  _Object item = offer.item;
  // The item keeps its table number but gets the cell of the offer, in place of the one it has in
  // its owner's bag.
  item.location = {LocationType::TradeOffer, item.location.table, offer.column, offer.row};
  table.InsertObject(&item);
}

void showStallAnswer(ZELGuiShopDialog& stall, const OpenStallAnswer& answer) {
  // Zero means that the stall may open; every other value is treated as a refusal.
  if (answer.value == 0) {
    stall.OnMainRoleShopOpen();
  } else {
    stall.OnCannotSell();
  }
}

void showStallGoods(const stAddObjectSellListUserCmd& list, const Message& message) {
  const auto goods = message.list<StallItem>(sizeof list, list.count);
  // All or nothing: if 5 rows are announced and only 3 could be read, none is shown. An announced
  // count of 0 passes with an empty list.
  if (goods.size() == list.count) ZELGuiOthersShopDialog::ParseAddObjectListCmd(goods);
}

// The id doesn't tell whose stall the item was in, so both windows are asked, each only if it is
// open.
void removeStallItem(const StallItemGone& gone) {
  if (auto* const own = openWindow<ZELGuiShopDialog>()) own->OnTakenOffByServer(gone.value);
  if (auto* const others = openWindow<ZELGuiOthersShopDialog>()) others->RemoveItemByID(gone.value);
}

// The player keeps the number even while the storage window is closed. An open window is reset
// only after the number has been set.
void setChestCount(const StorageChestCount& chests) {
  if (ZELMainPlayer* const player = ZELGameScene::getMainPlayer()) player->SetSavingBoxNum(chests.value);
  if (auto* const storage = openWindow<ZELGuiSavingBoxDialog>()) storage->ResetContents();
}

using OthersStall = ZELGuiOthersShopDialog;

// Rows made with on run whether or not a window is open, so a cancelled trade reaches the static
// abandon in any case. Rows made with inWindow need their window.
const Handler kHandlers[] = {
    on<NpcScript>(showNpcScript),
    on<StorageChestCount>(setChestCount),

    on<TradeRequest>(askWhetherToTrade),
    on<stBeginTradeUserCmd>(beginTrade),
    inWindow<TradeConfirmed, ZELGuiTrade>(showConfirmation),
    on<TradeCancelled>([](const auto&) { ZELGuiTrade::abandon(); }),
    inWindow<TradeCompleted, ZELGuiTrade>([](ZELGuiTrade& table, const auto&) { table.FinalTrade(); }),
    inWindow<TradeOffer, ZELGuiTrade>(showOffer),
    inWindow<TradeWithdrawal, ZELGuiTrade>(
        [](ZELGuiTrade& table, const auto& gone) { table.DeleteObject(gone.itemId); }),

    inWindow<OpenStallAnswer, ZELGuiShopDialog>(showStallAnswer),
    on<stAddObjectSellUserCmd>(
        [](const stAddObjectSellUserCmd& added) { OthersStall::ParseAddObjectCmd(&added); }),
    on<stAddObjectSellListUserCmd>(showStallGoods),
    inWindow<StallLoaded, OthersStall>([](OthersStall& stall, const auto&) { stall.markLoaded(); }),
    on<StallItemGone>(removeStallItem),
};

}  // namespace

bool ParseTradeMessage(const Message& message) {
  dispatch(kHandlers, message);
  return true;  // no other parser is to get a message of this topic
}
