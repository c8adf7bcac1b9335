/*
 * Builds an event from a flag, a mutex and a condition variable; until CreateEvent has made the
 * last two, the other calls return false.
 */
#include "net/unused/CEvent.h"

#include <chrono>

bool CEvent::CreateEvent() {
  if (!m_Sync) m_Sync = std::make_unique<Sync>();
  return true;
}

bool CEvent::Set() {
  if (!m_Sync) return false;
  const std::lock_guard guard(m_Sync->mutex);
  m_bSignalled = true;
  m_Sync->changed.notify_all();
  return true;
}

bool CEvent::Reset() {
  if (!m_Sync) return false;
  const std::lock_guard guard(m_Sync->mutex);
  m_bSignalled = false;
  return true;
}

bool CEvent::Wait(int milliseconds) {
  if (!m_Sync) return false;
  std::unique_lock guard(m_Sync->mutex);
  const auto signalled = [this] { return m_bSignalled; };
  if (milliseconds == -1) {
    m_Sync->changed.wait(guard, signalled);
  } else if (!m_Sync->changed.wait_for(guard, std::chrono::milliseconds(milliseconds), signalled)) {
    return false;
  }
  // Still under the lock, so the first waiter to wake takes the signal and the others, woken by
  // the same notify_all, wait on.
  if (!m_bManualReset) m_bSignalled = false;
  return true;
}
