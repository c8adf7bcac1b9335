#pragma once
// What the player asks of his character, who does it as soon as he is free: not in the middle of a stroke or
// a flinch. Orders wait in turn; one of the same kind replaces the earlier one.
#include <functional>
#include <vector>

class PlayerOrders {
 public:
  using Order = std::function<bool()>;  // false: not yet
  // The kind of a skill is its id.
  static constexpr int kWay = 0;      // where to go, whom to fight, what to fetch. It also replaces a stroke
  static constexpr int kStroke = -1;  // of the attack key, at whom he has chosen by then

  void give(int kind, Order);
  void forget(int kind);
  void forgetAttacks();  // strokes, and skills aimed at enemies: he flees instead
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
