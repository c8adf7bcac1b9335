#pragma once
// Memory for many small things that go together: pushing is cheap, only all of it can be freed.
#include <array>

class KMemStack {
 public:
  KMemStack() = default;
  ~KMemStack() { FreeAllChunks(); }
  KMemStack(const KMemStack&) = delete;
  KMemStack& operator=(const KMemStack&) = delete;

  void Init(int chunkSize);  // frees everything
  void* Push(int n);         // any address; null when no further chunk can be had
  bool AllocNewChunk();
  void Free(void*) {}  // single pushes are never returned
  void FreeAllChunks();
  int GetChunkSize() const { return m_chunkSize; }
  int GetStackSize() const;  // of all chunks, the last as far as it is used

 private:
  std::array<char*, 250> m_chunks{};
  int m_used = 0;      // of the last chunk
  int m_capacity = 0;  // of the last chunk
  int m_count = 0;
  int m_chunkSize = 65'536;
};
