#include "net/CThread.h"

#include <cerrno>
#include <chrono>
#include <thread>

CThread::~CThread() { Terminate(true); }

int CThread::Start() {
  if (!m_bHasAttributes) {
    if (const int error = pthread_attr_init(&m_Attributes)) return error;
    m_bHasAttributes = true;
  }
  pthread_attr_setdetachstate(&m_Attributes, PTHREAD_CREATE_DETACHED);
  // A short Run may delete the object before this call returns, so no member is used afterwards.
  return pthread_create(&m_hThread, &m_Attributes, ThreadFunction, this);
}

void* CThread::ThreadFunction(void* object) {
  auto* thread = static_cast<CThread*>(object);
  const bool deletesItself = thread->deletesItself();  // after Run its owner may have deleted it
  try {
    thread->Run();
    if (deletesItself) delete thread;
  } catch (...) {  // ends this thread, not the game
  }
  return nullptr;
}

void CThread::Terminate(bool destroyAttributes) {
  if (!destroyAttributes || !m_bHasAttributes) return;
  pthread_attr_destroy(&m_Attributes);
  m_bHasAttributes = false;
}

int CThread::Wait() { return m_hThread ? EINVAL : 0; }

int CThread::Wait(unsigned long timeout) {
  if (timeout == 0) return Wait();
  std::this_thread::sleep_for(std::chrono::microseconds(100) * timeout);
  return 0;
}
