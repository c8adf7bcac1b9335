#pragma once
// An arena for many small objects: allocation is cheap, and everything is freed at once.
#include <array>

class KMemStack {
 public:
  KMemStack() = default;
  ~KMemStack() { FreeAllChunks(); }
  KMemStack(const KMemStack&) = delete;
  KMemStack& operator=(const KMemStack&) = delete;

  void Init(int chunkSize);  // frees everything
  void* Push(int n);         // not aligned; null if no further chunk can be allocated
  bool AllocNewChunk();
  void Free(void*) {}  // single allocations are never freed
  void FreeAllChunks();
  int GetChunkSize() const { return m_chunkSize; }
  int GetStackSize() const;  // bytes in all chunks, without the unused part of the last

 private:
  std::array<char*, 250> m_chunks{};
  int m_used = 0;      // of the last chunk
  int m_capacity = 0;  // of the last chunk
  int m_count = 0;
  int m_chunkSize = 65'536;
};
