/*
 * Puts a header before each block that it takes from malloc and links it at the front of one list.
 * Freeing checks the signature, unlinks the header and returns the memory. One lock guards the
 * list; the copy, fill and compare helpers work without it.
 */
#include "core/memory/Memory.h"

#include <cstdlib>
#include <cstring>
#include <limits>
#include <mutex>

namespace {

constexpr uint32_t kSignature = 0x499602D2;

struct Header {  // directly precedes the address that is returned
  Header* next;
  Header* previous;
  uint32_t size;
  uint32_t signature;
};
// Rounded up so that the returned address keeps malloc's alignment: a 24-byte header with
// alignment 16 takes (24 + 15) & ~15 = 32 bytes. The spare 8 lie before the header.
constexpr size_t kFront = (sizeof(Header) + alignof(std::max_align_t) - 1) & ~(alignof(std::max_align_t) - 1);

struct Blocks {
  std::mutex lock;
  Header head{&tail, nullptr, 0, 0}, tail{nullptr, &head, 0, 0};
};
// Initialised at compile time, so constructors of other globals can already allocate.
constinit Blocks s_blocks;

void* addressOf(Header* header) { return header + 1; }
Header* headerOf(void* block) { return static_cast<Header*>(block) - 1; }

// The caller holds the lock, and the header must be linked, as its neighbours are written to.
void release(Header* header) {
  header->previous->next = header->next;
  header->next->previous = header->previous;
  header->next = header->previous = nullptr;
  header->size = 0;
  std::free(static_cast<char*>(addressOf(header)) - kFront);
}

}  // namespace

void* g_MemAlloc(size_t n) {
  // Keeps the sum from overflowing and the size within the header's 32 bits.
  if (n > std::numeric_limits<uint32_t>::max() - kFront) return nullptr;
  char* const memory = static_cast<char*>(std::malloc(kFront + n));
  if (!memory) return nullptr;
  const std::lock_guard lock(s_blocks.lock);
  Header* const header = headerOf(memory + kFront);
  *header = {s_blocks.head.next, &s_blocks.head, static_cast<uint32_t>(n), kSignature};
  header->next->previous = s_blocks.head.next = header;
  return addressOf(header);
}

void* g_MemFree(void* block) {
  if (!block) return nullptr;
  uint32_t signature;  // before a foreign pointer, these bytes may hold anything
  // The signature is the header's last field, so it ends right where the block starts.
  std::memcpy(&signature, static_cast<const char*>(block) - sizeof signature, sizeof signature);
  if (signature != kSignature) return block;
  const std::lock_guard lock(s_blocks.lock);
  release(headerOf(block));
  return nullptr;
}

void* g_MemFreeSec(void* header) {
  if (!header) return nullptr;
  void* const block = addressOf(static_cast<Header*>(header));
  return g_MemFree(block) ? header : nullptr;
}

void g_MemFreeSign(uint32_t sign) {
  const std::lock_guard lock(s_blocks.lock);
  Header* header = s_blocks.head.next;
  while (header != &s_blocks.tail && header->signature != sign) header = header->next;
  if (header != &s_blocks.tail) release(header);
}

void g_MemCopy(void* out, const void* from, size_t n) {
  if (n > 0) std::memcpy(out, from, n);
}
void g_MemCopyMmx(void* out, const void* from, size_t n) { g_MemCopy(out, from, n); }
bool g_MemComp(const void* a, const void* b, size_t n) { return n == 0 || std::memcmp(a, b, n) == 0; }
void g_MemFill(void* out, size_t n, uint32_t value) {
  if (n > 0) std::memset(out, static_cast<uint8_t>(value), n);
}
void g_MemZero(void* out, size_t n) { g_MemFill(out, n, 0); }

// Leaves an incomplete last word alone: for n = 10 only bytes 0 to 7 change. A second call with
// the same value restores the data.
void g_MemXore(void* out, size_t n, uint32_t value) {
  char* at = static_cast<char*>(out);
  for (size_t i = 0; i + sizeof value <= n; i += sizeof value) {
    uint32_t word;
    std::memcpy(&word, at + i, sizeof word);
    word ^= value;
    std::memcpy(at + i, &word, sizeof word);
  }
}
