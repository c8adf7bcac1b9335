#include "model/items/ItemRequests.h"

#include "core/Singleton.h"
#include "engine/engine.h"

namespace {

constexpr int64_t kLongestAnswerMs = 3000;

struct SentMoves {
  std::map<uint32_t, std::pair<stObjectLocation, int64_t>> byItem;  // where to, and when
};

}  // namespace

bool sendMoveItem(uint32_t thisId, stObjectLocation to) {
  if (!send(stSwapObjectPropertyUserCmd{.thisId = thisId, .to = to})) return false;
  singleton<SentMoves>().byItem[thisId] = {to, engine::app().clock.steadyMs()};
  return true;
}

void moveAnswered(uint32_t thisId) { singleton<SentMoves>().byItem.erase(thisId); }

void forgetMoves() { singleton<SentMoves>().byItem.clear(); }

std::map<uint32_t, stObjectLocation> recentMoves() {
  auto& sent = singleton<SentMoves>().byItem;
  const int64_t oldest = engine::app().clock.steadyMs() - kLongestAnswerMs;
  std::erase_if(sent, [oldest](const auto& move) { return move.second.second < oldest; });
  std::map<uint32_t, stObjectLocation> moves;
  for (const auto& [id, move] : sent) moves[id] = move.first;
  return moves;
}
