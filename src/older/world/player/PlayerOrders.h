#pragma once
// What the player asks of his character, who does it as soon as he is free: not in the middle of a stroke or
// a flinch. Orders wait in turn; one of the same kind replaces the earlier one.
#include <functional>
#include <vector>

class PlayerOrders {
 public:
  using Order = std::function<bool()>;  // false: not yet
  // The kind of an order to cast a skill is the skill's id. The others:
  static constexpr int kWay = 0;      // to walk, fight or pick up something; also replaces a waiting kStroke
  static constexpr int kStroke = -1;  // the attack key: hits the target that is selected when its turn comes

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
