/*
 * Wraps std::mutex, with a guard that locks on construction and unlocks on destruction, so early
 * returns and exceptions release the lock too.
 */
#pragma once
#include <mutex>

// A non-recursive lock.
class KCriticalSection {
 public:
  void Lock() { m_mutex.lock(); }
  void UnLock() { m_mutex.unlock(); }

 private:
  std::mutex m_mutex;
};

class KAutoCriticalSection {
 public:
  explicit KAutoCriticalSection(KCriticalSection& section) : m_section(section) { m_section.Lock(); }
  ~KAutoCriticalSection() { m_section.UnLock(); }
  KAutoCriticalSection(const KAutoCriticalSection&) = delete;

 private:
  KCriticalSection& m_section;
};
