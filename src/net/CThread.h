#pragma once
#include <pthread.h>

// A thread with a body of its own. When Run returns, the thread deletes the object: it must come from `new`
// and belong to nobody else, or Run must never return.
class CThread {
 public:
  CThread() = default;
  virtual ~CThread();
  CThread(const CThread&) = delete;
  CThread& operator=(const CThread&) = delete;
  virtual void Run() = 0;

  int Start();  // a new, detached thread with each call; 0 or the system's error
  static void* ThreadFunction(void* object);
  void Terminate(bool destroyAttributes);  // stops nothing
  int Wait();                              // EINVAL once started: a detached thread can't be joined
  int Wait(unsigned long timeout);         // pauses for that many tenths of a millisecond; 0: as above
  pthread_t GetHandle() const { return m_hThread; }
  void setAutoDelete(bool autoDelete) { m_bAutoDelete = autoDelete; }

 private:
  pthread_t m_hThread{};
  pthread_attr_t m_Attributes{};
  bool m_bHasAttributes = false;
  bool m_bAutoDelete = false;
};
