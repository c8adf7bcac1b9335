/*
 * Keeps a queue of postponed actions in which a new order goes to the end, even when it replaces
 * an older one.
 */
#include "older/world/player/PlayerOrders.h"

#include "older/world/shell/Globals.h"
#include "older/world/skills/KSkillManager.h"

void PlayerOrders::give(int kind, Order order) {
  forget(kind);
  m_waiting.push_back({kind, std::move(order)});
}

void PlayerOrders::forget(int kind) {
  std::erase_if(m_waiting, [kind](const Waiting& waiting) {
    return waiting.kind == kind || (kind == kWay && waiting.kind == kStroke);
  });
}

void PlayerOrders::forgetAttacks() {
  std::erase_if(m_waiting, [](const Waiting& waiting) {
    // Kinds of 0 and below are no skill ids and aren't looked up.
    const ISkill* const skill = waiting.kind > 0 ? g_SkillManager->GetSkill(waiting.kind, 1) : nullptr;
    return waiting.kind == kStroke || (skill && skill->IsTargetEnemy());
  });
}

void PlayerOrders::carryOutNext() {
  if (m_waiting.empty()) return;
  // Taken out before it runs, because the order may itself give or forget orders and so change
  // m_waiting.
  Waiting next = std::move(m_waiting.front());
  m_waiting.erase(m_waiting.begin());
  // One that has to wait gives way to what the player has asked for since.
  if (!next.order() && m_waiting.empty()) m_waiting.push_back(std::move(next));
}
