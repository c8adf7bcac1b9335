/*
 * Lists the ids and sizes of the messages about windows, such as those for trade, shops, rankings
 * and equipment, and exports them as kWindowMessages. As in the other tables without `onOlder`
 * rows, an entry gives only an id and a size. The array may be called kRows in several files
 * because the unnamed namespace keeps it private.
 */
#include "world/messages/OlderDispatch.h"

namespace {

// Several messages that open something have size 1, such as 150 and 151: with the id counted in,
// as for GetProtocolSize, the id alone is the message. 179, 180 and 190 are equally long, 773, yet
// are told apart by their ids. 136, 170 and 172 vary in length.
constexpr OlderHandler kRows[] = {
    {.id = 135, .size = 6},                        // s2cTradeChangeState
    {.id = 136, .size = OlderHandler::kVariable},  // s2cNpcSetMenuState
    {.id = 137, .size = 5},                        // s2cTradeMoneySync
    {.id = 138, .size = 2},                        // s2cTradeDecision
    {.id = 142, .size = 5},                        // s2cTradePressOkSync
    {.id = 146, .size = 5},                        // OpenSaleBox
    {.id = 150, .size = 1},                        // OpenStoreBox
    {.id = 151, .size = 1},                        // OpenResetPass
    {.id = 152, .size = 153},                      // OpenStringUI
    {.id = 153, .size = 269},                      // GiftDT
    {.id = 156, .size = 9},                        // s2cTradeApplyStart
    {.id = 168, .size = 5},                        // OpenMarketBox
    {.id = 170, .size = OlderHandler::kVariable},  // s2cViewEquip
    {.id = 171, .size = 282},                      // LadderResult
    {.id = 172, .size = OlderHandler::kVariable},  // LadderList
    {.id = 177, .size = 1},                        // OpenTremble
    {.id = 179, .size = 773},                      // s2cViewSellItem
    {.id = 180, .size = 773},                      // s2cViewUpdateItem
    {.id = 181, .size = 9},                        // s2cGetCouunt
    {.id = 182, .size = 69},                       // s2cShopName
    {.id = 184, .size = 450},                      // SyncGive
    {.id = 186, .size = 1},                        // SyncPKValue
    {.id = 187, .size = 760},                      // SyncViewlianitem
    {.id = 188, .size = 1},                        // OpenWenGang
    {.id = 189, .size = 1},                        // Openstone
    {.id = 190, .size = 773},                      // s2cViewUpdateEquip
    {.id = 194, .size = 185},                      // s2copenjindutiao
    {.id = 196, .size = 2},                        // s2copenduanzhao
    {.id = 199, .size = 6},                        // s2copenvipdazao
    {.id = 202, .size = 25},                       // s2cplyerguzicallback
    {.id = 209, .size = 25},                       // s2cSyncSuperShop
    {.id = 210, .size = 525},                      // s2csyncitemshop
    {.id = 211, .size = 308},                      // s2citemdatashop
};

}  // namespace

// The length of the span follows the number of rows.
extern const std::span<const OlderHandler> kWindowMessages = kRows;
