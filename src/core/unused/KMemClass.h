/*
 * Two owners of a heap buffer that differ in where it comes from and in reuse. The first uses
 * g_MemAlloc and g_MemFree and skips the allocation if the size is unchanged; the second makes a
 * new array at each call.
 */
#pragma once
// Classes that own one buffer each.
#include <cstddef>
#include <cstdint>
#include <memory>

#include "core/memory/Memory.h"

class KMemClass {
 public:
  KMemClass() = default;
  ~KMemClass() { Free(); }
  KMemClass(const KMemClass&) = delete;
  KMemClass& operator=(const KMemClass&) = delete;

  void* Alloc(uint32_t n) {  // keeps the current buffer if the size is the same; null if out of memory
    if (n == m_size && m_buffer) return m_buffer;
    // The old buffer goes first, so its contents are lost even if the allocation fails; the size
    // then stays 0, matching the null buffer.
    Free();
    m_buffer = g_MemAlloc(n);
    if (m_buffer) m_size = n;
    return m_buffer;
  }
  void Free() {
    g_MemFree(m_buffer);
    m_buffer = nullptr;
    m_size = 0;
  }
  void Zero() { Fill(0); }
  void Fill(uint32_t value) { g_MemFill(m_buffer, m_size, value); }

  void* buffer() const { return m_buffer; }
  uint32_t size() const { return m_size; }

 private:
  void* m_buffer = nullptr;
  uint32_t m_size = 0;
};

class KMemClass1 {
 public:
  void* Alloc(uint32_t n) {
    // The contents are uninitialized. The old array is released after the new one exists.
    m_buffer = std::make_unique_for_overwrite<char[]>(n);
    m_size = n;
    return m_buffer.get();
  }
  void Free() { m_buffer.reset(); }

  void* buffer() const { return m_buffer.get(); }
  uint32_t size() const { return m_size; }

 private:
  uint32_t m_size = 0;
  std::unique_ptr<char[]> m_buffer;
};
