#pragma once
#include <mutex>

// A lock that its own thread can't take twice. It is taken through an Owner, which keeps it while it lives.
class CCriticalSection {
 public:
  class Owner {
   public:
    explicit Owner(CCriticalSection& section) : m_guard(section.m_mutex) {}

   private:
    std::lock_guard<std::mutex> m_guard;
  };

 private:
  std::mutex m_mutex;
};
