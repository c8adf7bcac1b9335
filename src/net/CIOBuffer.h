#pragma once
#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <unordered_map>

#include "net/CCriticalSection.h"
#include "net/CNodeList.h"

// A pooled byte buffer, filled from the front. Not thread-safe.
class CIOBuffer {
 public:
  // The pool. Any thread.
  class Allocator {
   public:
    Allocator(size_t bufferSize, size_t maxFreeBuffers);  // maxFreeBuffers 0: no limit
    virtual ~Allocator();
    Allocator(const Allocator&) = delete;
    Allocator& operator=(const Allocator&) = delete;

    CIOBuffer* Allocate();     // never null; the caller must call Release on the buffer
    void Release(CIOBuffer*);  // called by a buffer when its last reference is released
    void Flush();              // deletes the free buffers
    size_t GetBufferSize() const { return m_nBufferSize; }

   protected:
    // Hooks for subclasses that keep statistics.
    virtual void OnBufferCreated() {}
    virtual void OnBufferAllocated() {}
    virtual void OnBufferReleased() {}
    static void DestroyBuffer(CIOBuffer*);

   private:
    const size_t m_nBufferSize;
    CNodeList m_FreeList;
    const size_t m_nMaxFreeBuffers;
    CCriticalSection m_Lock;
  };

  // Returns buffers in the order of their sequence numbers, whatever order they arrive in. Nothing uses it.
  class InOrderBufferList {
   public:
    explicit InOrderBufferList(CCriticalSection& lock) : m_Lock(lock) {}
    void AddBuffer(CIOBuffer*);
    CIOBuffer* GetNext();            // null if the next one hasn't arrived
    CIOBuffer* GetNext(CIOBuffer*);  // adds this buffer first
    CIOBuffer* ProcessAndGetNext();  // finishes the current buffer and returns the next
    void ProcessBuffer();
    void Reset() { m_nNext = 0; }

   private:
    CIOBuffer* TakeNext();
    std::unordered_map<uint64_t, CIOBuffer*> m_Buffers;
    uint64_t m_nNext = 0;
    CCriticalSection& m_Lock;
  };

  // Adds all of the data, or nothing if it doesn't fit.
  void AddData(const char* data, size_t length);
  void AddData(const unsigned char* data, size_t length);
  void AddData(unsigned char byte);

  void Empty();
  void RemoveBuffer(size_t length);       // from the front; does nothing if `length` is too large
  CIOBuffer* SplitBuffer(size_t length);  // moves the first bytes into a new buffer
  CIOBuffer* AllocateNewBuffer() const { return m_Allocator.Allocate(); }
  void AddRef() { ++m_nReferences; }
  void Release();

  uint8_t* GetData() { return m_Data.get(); }
  const uint8_t* GetData() const { return m_Data.get(); }
  size_t GetUsed() const { return m_nUsed; }
  size_t GetCapacity() const { return m_nCapacity; }
  size_t GetFree() const { return m_nCapacity - m_nUsed; }
  void Use(size_t length) { m_nUsed += length; }  // marks bytes written after the used part as used

  // The part that a socket sends from or receives into.
  std::span<uint8_t> GetWindow() const { return {m_pWindow, m_nWindow}; }
  void SetupSend();  // selects all used bytes for sending and resets the used count
  void SetupReceive();
  void AdvanceWindow(size_t length);

  uint64_t GetSequenceNumber() const { return m_nSequenceNumber; }
  void SetSequenceNumber(uint64_t number) { m_nSequenceNumber = number; }
  uint64_t GetOperation() const { return m_nOperation; }
  void SetOperation(uint64_t kind) { m_nOperation = kind; }

 private:
  struct PoolNode : CNodeList::Node {
    CIOBuffer* buffer = nullptr;
  };

  CIOBuffer(Allocator&, size_t capacity);
  ~CIOBuffer() = default;

  PoolNode m_Node;
  uint64_t m_nOperation = 0;
  uint64_t m_nSequenceNumber = 0;
  uint32_t m_nWindow = 0;
  uint8_t* m_pWindow = nullptr;
  Allocator& m_Allocator;
  uint64_t m_nReferences = 1;
  const size_t m_nCapacity;
  size_t m_nUsed = 0;
  const std::unique_ptr<uint8_t[]> m_Data;
};
