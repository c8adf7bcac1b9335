/*
 * Hands out consecutive pieces of large chunks. Push opens a new chunk when the last one can't
 * hold the request, and the rest of the old one stays unused.
 */
#include "core/memory/KMemStack.h"

#include <algorithm>
#include <climits>

#include "core/memory/Memory.h"

void KMemStack::Init(int chunkSize) {
  FreeAllChunks();
  m_chunkSize = std::max(chunkSize, 0);
}

void* KMemStack::Push(int n) {
  if (n < 0) return nullptr;
  // A request above the chunk size raises it for later chunks too: Push(100000) turns 65536 into
  // 100000.
  m_chunkSize = std::max(m_chunkSize, n);
  if ((m_count == 0 || n > m_capacity - m_used) && !AllocNewChunk()) return nullptr;
  char* const address = m_chunks[m_count - 1] + m_used;
  m_used += n;
  return address;
}

bool KMemStack::AllocNewChunk() {
  if (m_count == static_cast<int>(m_chunks.size())) return false;
  char* const chunk = static_cast<char*>(g_MemAlloc(m_chunkSize));
  if (!chunk) return false;
  m_chunks[m_count++] = chunk;
  m_capacity = m_chunkSize;
  m_used = 0;
  return true;
}

void KMemStack::FreeAllChunks() {
  while (m_count > 0) g_MemFree(m_chunks[--m_count]);
  m_used = m_capacity = 0;
}

int KMemStack::GetStackSize() const {
  if (m_count == 0) return 0;
  // Summed in 64 bits, as many large chunks can exceed an int.
  return static_cast<int>(std::min<int64_t>(m_used + int64_t{m_chunkSize} * (m_count - 1), INT_MAX));
}
