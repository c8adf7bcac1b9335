#pragma once
// An allocator with seven block sizes. Each block has a guard word at both ends, so an overrun is reported
// when the block is freed.
#include <array>
#include <cstddef>
#include <cstdint>

class KMemManager {
 public:
  KMemManager() = default;
  ~KMemManager();
  KMemManager(const KMemManager&) = delete;
  KMemManager& operator=(const KMemManager&) = delete;

  void* Malloc(size_t n);  // null when memory runs out
  void* Calloc(size_t n);
  void Free(void*);  // a damaged block is reported and never used again

  struct Block {
    union {
      uint64_t sizeClass;  // while in use
      Block* next;         // while free
    };
    uint64_t size;  // the requested size; 0 while free
    uint64_t guard;
  };
  struct Chunk {
    Chunk* next;
    Chunk* previous;
    int count;
    int stride;  // distance between blocks; 0 for a single large block
  };
  Block* NewChunk(size_t size, int count);  // returns the chunk's first block
  void FreeChunk(Chunk*);

 private:
  Chunk m_head{&m_tail, nullptr, 0, 0}, m_tail{nullptr, &m_head, 0, 0};
  std::array<Block*, 7> m_free{};
};

extern KMemManager g_MemManager;
