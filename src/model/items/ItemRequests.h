#pragma once
// The item requests that several windows send. Each returns false if nothing went out.
#include <map>

#include "model/items/ItemStore.h"
#include "net/Awaited.h"
#include "protocol/Items.h"
#include "protocol/Send.h"

bool sendMoveItem(uint32_t thisId, stObjectLocation to);
bool sendArrangement(const BagArrangeRequest&, const ItemStore&);
// Where items were sent, by `thisId`, as long as the server's answer may still come.
std::map<uint32_t, stObjectLocation> recentMoves();
const Awaited* answerToMove(uint32_t thisId);  // null: it is here; not open: the server has ignored the move
void moveAnswered(uint32_t thisId);
void forgetMoves();  // the server has refused something, perhaps a move

inline bool sendDestroyItem(uint32_t thisId) { return sendMoveItem(thisId, {LocationType::None, 0, 0, 0}); }
inline bool sendMoveUnits(uint32_t thisId, uint32_t count, stObjectLocation to) {
  return send(stSplitObjectPropertyUserCmd{.thisId = thisId, .count = count, .to = to});
}
inline bool sendUseItem(uint32_t thisId) { return send(UseItemRequest{.thisId = thisId}); }
inline bool sendSellItem(uint32_t thisId) { return send(SellItemRequest{.thisId = thisId}); }
