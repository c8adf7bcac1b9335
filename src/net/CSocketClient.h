#pragma once
#include <atomic>
#include <condition_variable>
#include <memory>
#include <mutex>
#include <string>

#include "net/CIOBuffer.h"
#include "net/CSocket.h"
#include "net/CThread.h"

// Not 0 while the older login moves from the account server to a game server: connections without always-read
// rest meanwhile.
extern std::atomic<int> m_bIsGameSevConnecting;

// A TCP client (IPv4) with a thread that reads. It can be connected and stopped any number of times while the
// thread runs on. The owner's thread calls the public operations, the reading thread what subclasses
// override.
class CSocketClient : public CThread, public CIOBuffer::Allocator {
 public:
  CSocketClient(size_t maxFreeBuffers, size_t bufferSize, int alwaysRead);
  CSocketClient(const std::string& host, uint16_t port, size_t maxFreeBuffers, size_t bufferSize,
                int alwaysRead);
  ~CSocketClient() override;

  int Start();                         // the reading thread; a second one waits until the first has ended
  void setBreakTheead(bool endsLoop);  // true ends the reading thread for good

  void Connect(const std::string& host, uint16_t port);  // only notes them
  bool StartConnections();  // blocks up to 5 s; false: already open, or no connection to be had
  void StopConnections();   // what still arrives from this connection is dropped
  void InitiateShutdown();
  void WaitForShutdownToComplete(int keepOpen);

  // False: not all was sent. After a part of a buffer nothing else would make sense to the peer, so the
  // connection is then stopped. Waits about 2 s for room at most. Any thread, one at a time.
  bool Write(CIOBuffer*);
  bool Write(const char* data, size_t length);

  void ReleaseBuffers() { Flush(); }
  bool WaitAndVerifyCipher() { return true; }

 protected:
  void Run() override;
  virtual int CreateConnectionSocket(const std::string& host, uint16_t port);  // a descriptor; -1: failed

  // Connected, or still so: after a start and after each chunk. Not connected: after a stop and with each
  // look at a connection that the peer has closed. Both come under a lock: note it and return.
  virtual void OnStartConnections() {}
  virtual void OnStopConnections() {}
  virtual void OnShutdownInitiated() {}
  virtual void OnShutdownComplete() {}
  virtual void OnConnect() {}
  virtual void OnClose() {}
  virtual void ReadCompleted(CIOBuffer*) = 0;  // a chunk
  virtual void PumpIncoming() {}               // after each read
  virtual void OnWrite() {}
  virtual void OnError(const std::string&) {}

  // For ReadCompleted: false when the connection that the chunk came from has been stopped meanwhile.
  bool IsReadingCurrent() const;
  void StopReading();  // stops the connection that is being read, and no later one

  // Waits until the reading threads have let go of the object; false: some haven't in time. A subclass that
  // can be deleted calls EndThreads first in its destructor, since the threads call what it overrides.
  bool WaitForThreads(int milliseconds);
  void EndThreads();

 private:
  // Closes its descriptor, without a reset, when the last thread that uses it has let go.
  struct Descriptor {
    explicit Descriptor(int number) : number(number) {}
    ~Descriptor() { CSocket(number).Close(); }
    const int number;
  };
  using Line = std::shared_ptr<const Descriptor>;

  Line GetLine() const;
  void Stop(const Line&);
  bool OnRead(CIOBuffer*);
  void Report(void (CSocketClient::*what)());
  static int _wait(const Line&, int seconds, int microseconds, bool forRead);
  static int _get_error_status();

  Line m_Line;                          // null while closed
  Line m_ReadingLine;                   // the reading thread's own
  mutable CCriticalSection m_LineLock;  // guards m_Line and m_nState
  CCriticalSection m_StartLock;
  std::string m_Host;
  uint16_t m_nPort = 0;
  int m_nState = 0;  // 1 stopped, 2 started, 0 neither yet
  const int m_nAlwaysRead;
  std::atomic<bool> m_bBreak{false};

  std::mutex m_ThreadsLock;
  std::condition_variable m_ThreadsChanged;
  int m_nThreads = 0;  // started and not at rest yet
  bool m_bReading = false;
};
