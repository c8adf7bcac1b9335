/*
 * Keeps bytes in fixed-size buffers that return to a pool when their last reference is released.
 * Allocate hands out a free buffer or creates one, with one reference for the caller. Data is
 * appended behind the used part and removed from the front, while a separate window marks what a
 * socket still has to send or may fill. The pool and the ordered list lock themselves; the
 * contents and the reference count of a buffer have no lock, so its users must not touch them at
 * the same time.
 */
#include "net/CIOBuffer.h"

#include <algorithm>
#include <cstring>

CIOBuffer::CIOBuffer(Allocator& allocator, size_t capacity)
    : m_Allocator(allocator),
      m_nCapacity(capacity),
      m_Data(std::make_unique_for_overwrite<uint8_t[]>(capacity)) {
  // Leads from a node popped off the free list back to its buffer.
  m_Node.buffer = this;
  Empty();
}

void CIOBuffer::AddData(const char* data, size_t length) {
  AddData(reinterpret_cast<const unsigned char*>(data), length);
}

void CIOBuffer::AddData(const unsigned char* data, size_t length) {
  if (length == 0 || length > GetFree()) return;
  std::memcpy(m_Data.get() + m_nUsed, data, length);
  m_nUsed += length;
}

void CIOBuffer::AddData(unsigned char byte) { AddData(&byte, 1); }

void CIOBuffer::Empty() {
  m_nUsed = 0;
  SetupReceive();
}

void CIOBuffer::RemoveBuffer(size_t length) {
  if (length > m_nUsed) return;
  m_nUsed -= length;
  // The two ranges can overlap, which memmove allows and memcpy doesn't.
  std::memmove(m_Data.get(), m_Data.get() + length, m_nUsed);
}

CIOBuffer* CIOBuffer::SplitBuffer(size_t length) {
  CIOBuffer* first = AllocateNewBuffer();
  // If `length` is too large, the new buffer is returned empty and this one keeps its bytes. The
  // caller must release it in either case.
  if (length > m_nUsed) return first;
  first->AddData(m_Data.get(), length);
  RemoveBuffer(length);
  return first;
}

void CIOBuffer::Release() {
  if (m_nReferences == 0 || --m_nReferences > 0) return;
  m_nUsed = 0;
  m_nOperation = 0;
  m_nSequenceNumber = 0;
  // This may delete the buffer, so nothing may use its members afterwards.
  m_Allocator.Release(this);
}

// The window alone now remembers how much there is to send. Adding data before the sending is done
// would overwrite it from the front.
void CIOBuffer::SetupSend() {
  m_pWindow = m_Data.get();
  m_nWindow = static_cast<uint32_t>(m_nUsed);
  m_nUsed = 0;
}

void CIOBuffer::SetupReceive() {
  m_pWindow = m_Data.get() + m_nUsed;
  m_nWindow = static_cast<uint32_t>(GetFree());
}

void CIOBuffer::AdvanceWindow(size_t length) {
  // Limited to what is left, so the window can't move past its end or its size wrap around.
  const auto step = static_cast<uint32_t>(std::min<size_t>(length, m_nWindow));
  m_pWindow += step;
  m_nWindow -= step;
}

CIOBuffer::Allocator::Allocator(size_t bufferSize, size_t maxFreeBuffers)
    : m_nBufferSize(bufferSize), m_nMaxFreeBuffers(maxFreeBuffers) {}

// Only free buffers are deleted. Those in use refer to this pool, so they must be released before
// it goes.
CIOBuffer::Allocator::~Allocator() { Flush(); }

CIOBuffer* CIOBuffer::Allocator::Allocate() {
  const CCriticalSection::Owner owner(m_Lock);
  CIOBuffer* buffer = nullptr;
  if (auto* node = static_cast<PoolNode*>(m_FreeList.PopNode())) {
    buffer = node->buffer;
    // Release left the count at 0; a new buffer starts with 1 by itself.
    buffer->m_nReferences = 1;
  } else {
    buffer = new CIOBuffer(*this, m_nBufferSize);
    OnBufferCreated();
  }
  OnBufferAllocated();
  return buffer;
}

void CIOBuffer::Allocator::Release(CIOBuffer* buffer) {
  if (!buffer) return;
  const CCriticalSection::Owner owner(m_Lock);
  OnBufferReleased();
  buffer->m_Node.RemoveFromList();
  // With a limit of 256, a buffer released while 256 are free is deleted. A limit of 0 keeps them
  // all.
  if (m_nMaxFreeBuffers != 0 && m_FreeList.Count() >= m_nMaxFreeBuffers) {
    DestroyBuffer(buffer);
    return;
  }
  buffer->m_nReferences = 0;
  buffer->Empty();
  m_FreeList.PushNode(&buffer->m_Node);
}

void CIOBuffer::Allocator::Flush() {
  const CCriticalSection::Owner owner(m_Lock);
  while (auto* node = static_cast<PoolNode*>(m_FreeList.PopNode())) DestroyBuffer(node->buffer);
}

void CIOBuffer::Allocator::DestroyBuffer(CIOBuffer* buffer) { delete buffer; }

void CIOBuffer::InOrderBufferList::AddBuffer(CIOBuffer* buffer) {
  const CCriticalSection::Owner owner(m_Lock);
  m_Buffers[buffer->m_nSequenceNumber] = buffer;
}

CIOBuffer* CIOBuffer::InOrderBufferList::GetNext() {
  const CCriticalSection::Owner owner(m_Lock);
  return TakeNext();
}

// A buffer whose turn it is comes straight back without being stored. If number 1 arrives first,
// it is stored and null returned; number 0 is returned at once, and ProcessAndGetNext then yields
// number 1.
CIOBuffer* CIOBuffer::InOrderBufferList::GetNext(CIOBuffer* buffer) {
  const CCriticalSection::Owner owner(m_Lock);
  if (buffer->m_nSequenceNumber == m_nNext) return buffer;
  m_Buffers[buffer->m_nSequenceNumber] = buffer;
  return TakeNext();
}

CIOBuffer* CIOBuffer::InOrderBufferList::ProcessAndGetNext() {
  const CCriticalSection::Owner owner(m_Lock);
  ++m_nNext;
  return TakeNext();
}

void CIOBuffer::InOrderBufferList::ProcessBuffer() {
  const CCriticalSection::Owner owner(m_Lock);
  ++m_nNext;
}

// Doesn't advance m_nNext, so until the buffer taken has been reported as processed, another call
// finds nothing.
CIOBuffer* CIOBuffer::InOrderBufferList::TakeNext() {
  const auto found = m_Buffers.find(m_nNext);
  if (found == m_Buffers.end()) return nullptr;
  CIOBuffer* buffer = found->second;
  m_Buffers.erase(found);
  return buffer;
}
