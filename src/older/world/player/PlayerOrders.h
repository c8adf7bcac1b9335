#pragma once
// What the player asks of his character, who does it as soon as he is free: not in the middle of a stroke or
// a flinch. Orders wait in turn; one of the same kind replaces the earlier one.
#include <functional>
#include <vector>

class PlayerOrders {
 public:
  using Order = std::function<bool()>;  // false: not yet
  // A skill has its id. A new way also replaces the stroke of the attack key, which takes whom he has chosen.
  static constexpr int kWay = 0;  // where to go, whom to fight, what to fetch
  static constexpr int kStroke = -1;

  void give(int kind, Order);
  void forget(int kind);
  void forgetAttacks();  // he flees
  void forgetAll() { m_waiting.clear(); }
  bool hasAny() const { return !m_waiting.empty(); }
  void carryOutNext();  // the character is free

 private:
  struct Waiting {
    int kind;
    Order order;
  };
  std::vector<Waiting> m_waiting;  // the oldest first
};
