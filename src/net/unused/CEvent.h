#pragma once
#include <condition_variable>
#include <memory>
#include <mutex>

// An event that threads can wait for. Without manual reset, each Set releases one Wait.
class CEvent {
 public:
  CEvent(bool manualReset, bool initialState) : m_bManualReset(manualReset), m_bSignalled(initialState) {}

  bool CreateEvent();  // call it once first; the functions below fail without it
  bool EnsureInitialized() const { return m_Sync != nullptr; }
  bool Set();
  bool Reset();
  bool Wait(int milliseconds);  // -1: no time limit; false on timeout

 private:
  struct Sync {
    std::mutex mutex;
    std::condition_variable changed;
  };
  const bool m_bManualReset;
  bool m_bSignalled;
  std::unique_ptr<Sync> m_Sync;
};
