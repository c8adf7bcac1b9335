#pragma once
// Blocks of the older runtime. Each carries a signature, so that a pointer from elsewhere is left alone, and
// all of them hang in one list, the newest first. Any thread.
#include <cstddef>
#include <cstdint>

void* g_MemAlloc(size_t n);         // null when memory runs out
void* g_MemFree(void* block);       // null once it is freed; else the pointer, untouched
void* g_MemFreeSec(void* header);   // the same by the address of the block's header
void g_MemFreeSign(uint32_t sign);  // the newest block of that signature

void g_MemCopy(void* out, const void* from, size_t n);
void g_MemCopyMmx(void* out, const void* from, size_t n);
bool g_MemComp(const void* a, const void* b, size_t n);  // true: equal
void g_MemFill(void* out, size_t n, uint32_t value);     // with its low byte
void g_MemZero(void* out, size_t n);
void g_MemXore(void* out, size_t n, uint32_t value);  // each whole 32-bit word
