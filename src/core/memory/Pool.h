#pragma once
#include <algorithm>
#include <cstddef>
#include <memory>
#include <vector>

// Numbered records of the older world: slots 1 to N - 1, each created when it is first used. Slot 0 and any
// number outside lead to one spare record, so that a wrong number from the server does no harm. Nothing
// should be kept in the spare record.
template <class T, size_t N>
class Pool {
 public:
  static constexpr int kSize = static_cast<int>(N);
  static constexpr bool isSlot(int index) { return index > 0 && index < kSize; }

  T& operator[](int index) {
    std::unique_ptr<T>& record = isSlot(index) ? slot(static_cast<size_t>(index)) : m_spare;
    if (!record) record = std::make_unique<T>();
    return *record;
  }

  bool isUsed(int index) const {
    return isSlot(index) && static_cast<size_t>(index) < m_slots.size() &&
           m_slots[static_cast<size_t>(index)];
  }
  void release(int index) {  // the next use of the slot gets a new record
    if (isUsed(index)) m_slots[static_cast<size_t>(index)].reset();
  }

 private:
  std::unique_ptr<T>& slot(size_t index) {
    if (index >= m_slots.size()) m_slots.resize(std::min(N, std::max(index + 1, m_slots.size() * 2)));
    return m_slots[index];
  }

  std::vector<std::unique_ptr<T>> m_slots;
  std::unique_ptr<T> m_spare;
};
