/*
 * A base for shared objects whose count starts at zero: without an AddRef first, Release does
 * nothing.
 */
#pragma once
#include <atomic>
#include <cstdint>

// Reference-counted: deletes itself on the last release.
class CClientFactory {
 public:
  virtual ~CClientFactory() = default;
  void AddRef() { ++m_nReferences; }
  void Release() {
    if (m_nReferences > 0 && --m_nReferences == 0) delete this;
  }

 private:
  std::atomic<uint64_t> m_nReferences{0};

 protected:
  uint64_t m_Reserved[4]{};
};
