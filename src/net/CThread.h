#pragma once
#include <pthread.h>

// A thread base class. When Run returns, the thread deletes the object, which then must be allocated with
// `new` and have no other owner. A class whose objects have one returns false from `deletesItself`.
class CThread {
 public:
  CThread() = default;
  virtual ~CThread();
  CThread(const CThread&) = delete;
  CThread& operator=(const CThread&) = delete;
  virtual void Run() = 0;
  virtual bool deletesItself() const { return true; }

  int Start();  // each call starts a new detached thread; returns 0 or the system's error code
  static void* ThreadFunction(void* object);
  void Terminate(bool destroyAttributes);  // does not stop the thread
  int Wait();                              // EINVAL once started: a detached thread can't be joined
  int Wait(unsigned long timeout);         // sleeps for `timeout` tenths of a millisecond; 0: like Wait()
  pthread_t GetHandle() const { return m_hThread; }
  void setAutoDelete(bool autoDelete) { m_bAutoDelete = autoDelete; }

 private:
  pthread_t m_hThread{};
  pthread_attr_t m_Attributes{};
  bool m_bHasAttributes = false;
  bool m_bAutoDelete = false;
};
