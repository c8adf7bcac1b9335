#pragma once
#include <array>
#include <functional>

#include "engine/engine.h"

namespace kit {

// Three boxes for đĩnh, lượng and đồng, named after their units. A tap on one opens the number pad. Tab and
// Return move on to the next one. The row is placed by its center.
class MoneyFields : public Node {
 public:
  using Digits = std::array<int, 3>;  // how many each box takes

  static MoneyFields* create(uint32_t amount = 0, Digits digits = {9, 9, 9}, float unitSize = 15);
  bool init(uint32_t amount, Digits digits, float unitSize);
  void onExit() override;
  uint64_t amount() const;                                   // in đồng
  void beginEditing();                                       // the first box takes digits from the keyboard
  void whenConfirmed(std::function<void()> handler);         // Return in the last box
  void whenCancelled(const std::function<void()>& handler);  // Esc in any of them
  void whenChanged(std::function<void()> handler) { m_changed = std::move(handler); }

 private:
  std::array<EditBox*, 3> m_fields{};
  std::function<void()> m_changed;
  WeakPtr<Node> m_pad;
};

}  // namespace kit
