/*
 * Hands out blocks from free lists, one list for each size class, and refills an empty list by
 * cutting up a new chunk. Requests above 1024 bytes get a chunk of their own. Chunks hang in a
 * doubly linked list between two sentinels, which lets the destructor release everything,
 * including blocks still in use. Nothing here locks.
 */
#include "core/unused/KMemManager.h"

#include <algorithm>
#include <cstring>

#include "core/memory/Memory.h"
#include "engine/system/Device.h"

KMemManager g_MemManager;

namespace {

constexpr size_t kSizes[] = {16, 32, 64, 128, 256, 512, 1024};
constexpr size_t kLargest = 1024, kChunkBytes = 16'384;
constexpr uint64_t kGuard = 0xDEADBEEF, kEndGuard = 0xFEEBDAED, kOwnChunk = ~0ull;

using Block = KMemManager::Block;

char* bytesOf(Block* block) { return reinterpret_cast<char*>(block + 1); }
Block* blockOf(void* bytes) { return static_cast<Block*>(bytes) - 1; }

void* take(Block* block, uint64_t sizeClass, size_t n) {
  *block = {{sizeClass}, n, kGuard};
  // The end guard follows the requested bytes, not the class size, so writing even one byte too
  // many damages it. That place may be unaligned, hence memcpy.
  std::memcpy(bytesOf(block) + n, &kEndGuard, sizeof kEndGuard);
  return bytesOf(block);
}

bool isWhole(Block* block) {
  if (block->guard != kGuard) return false;  // then its size can't be trusted either
  uint64_t end;
  std::memcpy(&end, bytesOf(block) + block->size, sizeof end);
  return end == kEndGuard;
}

}  // namespace

KMemManager::~KMemManager() {
  while (m_head.next != &m_tail) FreeChunk(m_head.next);
}

KMemManager::Block* KMemManager::NewChunk(size_t size, int count) {
  const size_t stride = sizeof(Block) + size + sizeof kEndGuard;
  auto* const chunk = static_cast<Chunk*>(g_MemAlloc(sizeof(Chunk) + stride * count));
  if (!chunk) return nullptr;
  *chunk = {&m_tail, m_tail.previous, count, count > 1 ? static_cast<int>(stride) : 0};
  chunk->previous->next = m_tail.previous = chunk;
  return reinterpret_cast<Block*>(chunk + 1);
}

// The sentinels give every chunk two neighbours, so no end of the list needs a special case.
void KMemManager::FreeChunk(Chunk* chunk) {
  chunk->previous->next = chunk->next;
  chunk->next->previous = chunk->previous;
  g_MemFree(chunk);
}

void* KMemManager::Malloc(size_t n) {
  if (n > kLargest) {
    Block* const block = NewChunk(n, 1);
    return block ? take(block, kOwnChunk, n) : nullptr;
  }
  // 16 bytes go to the class of 32, 100 to that of 128. 1024 stays in the last class, which it
  // fills exactly.
  size_t sizeClass = 0;  // the first that is larger than n
  while (kSizes[sizeClass] <= n && kSizes[sizeClass] < kLargest) ++sizeClass;
  Block*& free = m_free[sizeClass];
  if (!free) {
    const int count = static_cast<int>(kChunkBytes / kSizes[sizeClass]);
    char* const first = reinterpret_cast<char*>(NewChunk(kSizes[sizeClass], count));
    if (!first) return nullptr;
    const int stride = (reinterpret_cast<Chunk*>(first) - 1)->stride;
    // Runs backwards so that the list starts with the block at the lowest address. A chunk holds
    // 1024 blocks of 16 bytes, or 16 blocks of 1024.
    for (int i = count; i-- > 0;) {
      auto* const block = reinterpret_cast<Block*>(first + static_cast<ptrdiff_t>(i) * stride);
      *block = {{.next = free}, 0, kGuard};
      free = block;
    }
  }
  Block* const block = free;
  // Must come before take(), which overwrites `next` with the size class, as they share a union.
  free = block->next;
  return take(block, sizeClass, n);
}

void* KMemManager::Calloc(size_t n) {
  void* const bytes = Malloc(n);
  if (bytes) std::memset(bytes, 0, n);
  return bytes;
}

void KMemManager::Free(void* bytes) {
  if (!bytes) return;
  Block* const block = blockOf(bytes);
  if (!isWhole(block)) {
    engine::app().device.messageBox("Memory Corrupted", "Free");
    return;
  }
  const uint64_t sizeClass = block->sizeClass;
  block->size = 0;
  if (sizeClass == kOwnChunk) {
    // A large block is the first in its chunk, so the chunk's header lies directly before it.
    FreeChunk(reinterpret_cast<Chunk*>(block) - 1);
  } else if (sizeClass < m_free.size()) {
    block->next = m_free[sizeClass];
    m_free[sizeClass] = block;
  }
}
