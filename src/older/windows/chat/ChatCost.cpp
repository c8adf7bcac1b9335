/*
 * Decides whether the player can afford to speak in a channel of a given cost kind, and with which
 * text to tell him. The rule works on plain numbers, and a second function feeds it the player's
 * own; neither takes anything away.
 */
#include "older/windows/chat/ChatCost.h"

#include <algorithm>

#include "older/world/player/PlayerRequests.h"
#include "older/world/player/RoleRecords.h"
#include "older/world/shell/CoreShell.h"

ChatCost IsHasCost(int kind, int money, int level, int mana, int maximum) {
  constexpr int kMoney = 1, kFewestMoney = 10;
  constexpr struct {
    int kind, level, share, of;  // the mana: share / of the maximum
  } kRows[] = {{2, 10, 1, 2}, {3, 0, 1, 10}, {4, 20, 4, 5}};
  if (kind == kMoney) {
    if (money < kFewestMoney) return {false, "CHAT_ERROR_REQUIRE_MONEY", kFewestMoney, "Chat_Money_Error"};
    return {true, "CHAT_REQUIRE_MONEY", kFewestMoney};
  }
  for (const auto& row : kRows) {
    if (row.kind != kind) continue;
    // Multiplied before dividing, then rounded down: of a maximum of 105, kind 4 takes 420 / 5 =
    // 84.
    const int cost = row.share * maximum / row.of;
    if (level < row.level) return {false, "CHAT_ERROR_REQUIRE_LEVEL", row.level, "Chat_Level_Error"};
    if (mana < cost) return {false, "CHAT_ERROR_REQUIRE_MANA", cost, "Chat_Mana_Error"};
    return {true, cost > 0 ? "CHAT_REQUIRE_MANA" : nullptr, cost};
  }
  // Kinds without a rule get the defaults of `ChatCost`.
  return {};
}

ChatCost ownChatCost(int kind) {
  const KUiAttributeInfo attributes = ask(query::Attributes{});
  const KUiRuntimeInfo runtime = ask(query::Runtime{});
  return IsHasCost(kind, attributes.money, attributes.level, std::max(runtime.mana, 0),
                   std::max(runtime.manaMax, 0));
}
