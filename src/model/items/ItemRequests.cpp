/*
 * Sends item moves and keeps a shared record of where each item was sent and whether the answer is
 * still awaited. An entry is made only after the request has gone out. It stays until the move is
 * answered or all moves are forgotten; `recentMoves` merely skips entries whose answer is no
 * longer open.
 */
#include "model/items/ItemRequests.h"

#include "core/Singleton.h"

namespace {

struct SentMove {
  stObjectLocation to;
  Awaited answer;
};
struct SentMoves {
  std::map<uint32_t, SentMove> byItem;
};

// There is one entry for each item: a second move replaces the target and starts the wait again.
void rememberMove(uint32_t thisId, stObjectLocation to) {
  SentMove& move = singleton<SentMoves>().byItem[thisId];
  move.to = to;
  move.answer.start();
}

}  // namespace

bool sendMoveItem(uint32_t thisId, stObjectLocation to) {
  if (!send(stSwapObjectPropertyUserCmd{.thisId = thisId, .to = to})) return false;
  rememberMove(thisId, to);
  return true;
}

bool sendArrangement(const BagArrangeRequest& request, const ItemStore& items) {
  if (!send(request)) return false;
  for (uint32_t i = 0; i < request.count; ++i) {
    const _Object* const item = findItem(items, request.thisIds[i]);
    // Items that already lie in their new place get no entry, nor do ids that the store doesn't
    // know.
    if (item && item->location != request.places[i]) rememberMove(item->thisId, request.places[i]);
  }
  return true;
}

void moveAnswered(uint32_t thisId) { singleton<SentMoves>().byItem.erase(thisId); }

void forgetMoves() { singleton<SentMoves>().byItem.clear(); }

std::map<uint32_t, stObjectLocation> recentMoves() {
  std::map<uint32_t, stObjectLocation> moves;
  for (const auto& [id, move] : singleton<SentMoves>().byItem)
    if (move.answer.isOpen()) moves[id] = move.to;
  return moves;
}

// The pointer leads into the map, so it is valid only until that item's entry is erased.
const Awaited* answerToMove(uint32_t thisId) {
  const auto& sent = singleton<SentMoves>().byItem;
  const auto move = sent.find(thisId);
  return move == sent.end() ? nullptr : &move->second.answer;
}
