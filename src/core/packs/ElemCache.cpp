/*
 * Keeps recently used blocks within a byte budget. A list holds the entries, the latest used
 * first, and a map leads from pack and element to the place in the list; both change together with
 * the byte count, under one lock.
 */
#include "core/packs/ElemCache.h"

#include <utility>

namespace {
uint64_t keyOf(int32_t pack, int32_t element) {
  // Pack 2, element 5 gives 0x200000005. Without the unsigned cast, a negative element would
  // spread its sign into the pack's half.
  return uint64_t{static_cast<uint32_t>(pack)} << 32 | static_cast<uint32_t>(element);
}
}  // namespace

ElemCache::Block ElemCache::find(int32_t pack, int32_t element) {
  const std::lock_guard lock(m_mutex);
  const auto found = m_places.find(keyOf(pack, element));
  if (found == m_places.end()) return nullptr;
  // Splicing keeps iterators valid, so the places in the map stay right.
  m_entries.splice(m_entries.begin(), m_entries, found->second);
  return found->second->block;
}

void ElemCache::offer(int32_t pack, int32_t element, Block block) {
  const std::lock_guard lock(m_mutex);
  const uint64_t key = keyOf(pack, element);
  // A block above the whole budget would push out the other entries and then itself.
  if (block->size() > m_budget || m_places.contains(key)) return;
  // Counted before the move, after which `block` can't be relied on.
  m_bytes += block->size();
  m_entries.push_front({key, std::move(block)});
  m_places[key] = m_entries.begin();
  fitBudget();
}

void ElemCache::dropPack(int32_t pack) {
  const std::lock_guard lock(m_mutex);
  for (auto at = m_entries.begin(); at != m_entries.end();)
    at = at->key >> 32 == static_cast<uint32_t>(pack) ? drop(at) : std::next(at);
}

void ElemCache::clear() {
  const std::lock_guard lock(m_mutex);
  m_entries.clear();
  m_places.clear();
  m_bytes = 0;
}

void ElemCache::setBudget(size_t bytes) {
  const std::lock_guard lock(m_mutex);
  m_budget = bytes;
  fitBudget();
}

size_t ElemCache::budget() const {
  const std::lock_guard lock(m_mutex);
  return m_budget;
}

size_t ElemCache::bytes() const {
  const std::lock_guard lock(m_mutex);
  return m_bytes;
}

ElemCache::Entries::iterator ElemCache::drop(Entries::iterator entry) {
  m_bytes -= entry->block->size();
  m_places.erase(entry->key);
  return m_entries.erase(entry);
}

// Runs under the caller's lock and drops from the end, where the longest unused entries are.
void ElemCache::fitBudget() {
  while (m_bytes > m_budget && !m_entries.empty()) drop(std::prev(m_entries.end()));
}
