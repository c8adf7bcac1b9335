#pragma once
// A least-recently-used cache of unpacked elements, shared by all older packs. Any thread.
#include <cstddef>
#include <cstdint>
#include <list>
#include <memory>
#include <mutex>
#include <unordered_map>
#include <vector>

class ElemCache {
 public:
  using Block = std::shared_ptr<const std::vector<uint8_t>>;

  Block find(int32_t pack, int32_t element);  // null if not cached
  void offer(int32_t pack, int32_t element, Block);
  void dropPack(int32_t pack);
  void clear();
  void setBudget(size_t bytes);
  size_t budget() const;
  size_t bytes() const;

 private:
  struct Entry {
    uint64_t key;
    Block block;
  };
  using Entries = std::list<Entry>;  // most recently used first

  Entries::iterator drop(Entries::iterator);
  void fitBudget();

  mutable std::mutex m_mutex;
  Entries m_entries;
  std::unordered_map<uint64_t, Entries::iterator> m_places;
  size_t m_bytes = 0, m_budget = 48u << 20;
};
