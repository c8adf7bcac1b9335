#pragma once
// Blocks of seven sizes, each between two guard words: who writes beside one is told when it is freed.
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
    uint64_t size;  // as asked for; 0 while free
    uint64_t guard;
  };
  struct Chunk {
    Chunk* next;
    Chunk* previous;
    int count;
    int stride;  // from block to block; of a single large block 0
  };
  Block* NewChunk(size_t size, int count);  // its first block
  void FreeChunk(Chunk*);

 private:
  Chunk m_head{&m_tail, nullptr, 0, 0}, m_tail{nullptr, &m_head, 0, 0};
  std::array<Block*, 7> m_free{};
};

extern KMemManager g_MemManager;
