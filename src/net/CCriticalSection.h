#pragma once
#include <mutex>

// A non-recursive lock. An Owner holds it for its lifetime.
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
