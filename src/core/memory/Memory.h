#pragma once
// The allocator of the older runtime. Each block has a signature, so that foreign pointers are ignored. All
// blocks are linked in one list, newest first. Any thread.
#include <cstddef>
#include <cstdint>

void* g_MemAlloc(size_t n);         // null when memory runs out
void* g_MemFree(void* block);       // returns null if it was freed, else the pointer
void* g_MemFreeSec(void* header);   // the same, given the address of the block's header
void g_MemFreeSign(uint32_t sign);  // frees the newest block with that signature

void g_MemCopy(void* out, const void* from, size_t n);
void g_MemCopyMmx(void* out, const void* from, size_t n);
bool g_MemComp(const void* a, const void* b, size_t n);  // true: equal
void g_MemFill(void* out, size_t n, uint32_t value);     // uses the low byte of `value`
void g_MemZero(void* out, size_t n);
void g_MemXore(void* out, size_t n, uint32_t value);  // XORs each complete 32-bit word
