#pragma once
#include <condition_variable>
#include <memory>
#include <mutex>

// Wakes threads that wait for something. Without manual reset each Set lets one Wait through.
class CEvent {
 public:
  CEvent(bool manualReset, bool initialState) : m_bManualReset(manualReset), m_bSignalled(initialState) {}

  bool CreateEvent();  // needed once before all below, which fail without it
  bool EnsureInitialized() const { return m_Sync != nullptr; }
  bool Set();
  bool Reset();
  bool Wait(int milliseconds);  // -1: for ever; false: the time is over

 private:
  struct Sync {
    std::mutex mutex;
    std::condition_variable changed;
  };
  const bool m_bManualReset;
  bool m_bSignalled;
  std::unique_ptr<Sync> m_Sync;
};
