/*
 * Keeps a circular doubly linked list inside an array, with slot 0 as both head and end, so
 * linking and unlinking need no search.
 */
#include "core/memory/KLinkArray.h"

#include <algorithm>

void KLinkArray::Init(int count) {
  m_nodes.assign(static_cast<size_t>(std::max(count, 0)), {});
  m_count = 0;
}

bool KLinkArray::IsLinked(int i) const {
  // A sole entry has 0 on both sides, like an unlinked slot; only the head tells them apart.
  return i != 0 && isSlot(i) && (m_nodes[i].previous || m_nodes[i].next || m_nodes[0].next == i);
}

void KLinkArray::Insert(int i) {
  if (i == 0 || !isSlot(i) || IsLinked(i)) return;
  m_nodes[i] = {0, m_nodes[0].next};
  m_nodes[m_nodes[0].next].previous = i;
  m_nodes[0].next = i;
  ++m_count;
}

void KLinkArray::Remove(int i) {
  if (!IsLinked(i)) return;
  m_nodes[m_nodes[i].previous].next = m_nodes[i].next;
  m_nodes[m_nodes[i].next].previous = m_nodes[i].previous;
  m_nodes[i] = {};
  --m_count;
}
