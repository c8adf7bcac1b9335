#pragma once
#include <atomic>
#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <string>

#include "net/CIOBuffer.h"
#include "net/CSocket.h"
#include "net/CThread.h"

// 1 while the older game has a connection to its game server. Connections without always-read pause
// meanwhile.
extern std::atomic<int> m_bIsGameSevConnecting;

// A TCP client (IPv4) with a reading thread. It can connect and disconnect any number of times while the
// thread keeps running. The owner's thread calls the public functions; the reading thread calls the virtual
// ones.
class CSocketClient : public CThread, public CIOBuffer::Allocator {
 public:
  CSocketClient(size_t maxFreeBuffers, size_t bufferSize, int alwaysRead);
  CSocketClient(const std::string& host, uint16_t port, size_t maxFreeBuffers, size_t bufferSize,
                int alwaysRead);
  ~CSocketClient() override;

  int Start();  // starts the reading thread; a second one waits until the first has ended
  void setBreakTheead(bool endsLoop);  // true ends the reading thread

  void Connect(const std::string& host, uint16_t port);  // only stores the address
  bool StartConnections();  // blocks up to 5 s; false if already open or if connecting fails
  void StopConnections();   // what still arrives from this connection is dropped
  void InitiateShutdown();
  void WaitForShutdownToComplete(int keepOpen);

  // Returns false if not everything was sent. A partial write would corrupt the stream, so it stops the
  // connection. Waits up to about 2 s for buffer space. Any thread, one at a time.
  bool Write(CIOBuffer*);
  bool Write(const char* data, size_t length);

  void ReleaseBuffers() { Flush(); }
  bool WaitAndVerifyCipher() { return true; }

  // For simulations, in which no threads run (engine/base/Async.h). `open` replaces the system's connecting:
  // it returns a descriptor, or -1. `readAll` takes what has arrived for any client, in place of the reading
  // threads.
  static void simulate(std::function<int(const std::string& host, uint16_t port)> open);
  static void readAll();

 protected:
  void Run() override;
  bool deletesItself() const override { return false; }
  virtual int CreateConnectionSocket(const std::string& host, uint16_t port);  // a descriptor; -1: failed

  // OnStartConnections is called after connecting and after each chunk. OnStopConnections is called after a
  // stop and on each poll of a connection that the peer has closed. Both run under a lock and must return
  // quickly.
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
  void StopReading();  // stops the connection being read, never a newer one

  // Waits until the reading threads have stopped using the object; returns false on timeout. A subclass that
  // can be deleted must call EndThreads first in its destructor, because the threads call its overrides.
  bool WaitForThreads(int milliseconds);
  void EndThreads();

 private:
  // Closes the socket, without a reset, when the last thread releases it.
  struct Descriptor {
    explicit Descriptor(int number) : number(number) {}
    ~Descriptor() { CSocket(number).Close(); }
    const int number;
  };
  using Connection = std::shared_ptr<const Descriptor>;

  enum class Reading { Closed, Nothing, Something };
  Reading ReadOnce(int microseconds);  // waits that long for something to arrive

  Connection GetConnection() const;
  void Stop(const Connection&);
  bool OnRead(CIOBuffer*);
  void Report(void (CSocketClient::*what)());
  static int _wait(const Connection&, int seconds, int microseconds, bool forRead);
  static int _get_error_status();

  Connection m_Connection;                    // null while closed
  Connection m_ReadingConnection;             // used by the reading thread only
  mutable CCriticalSection m_ConnectionLock;  // guards m_Connection and m_nState
  CCriticalSection m_StartLock;
  std::string m_Host;
  uint16_t m_nPort = 0;
  int m_nState = 0;  // 1 stopped, 2 started, 0 neither yet
  const int m_nAlwaysRead;
  std::atomic<bool> m_bBreak{false};

  std::mutex m_ThreadsLock;
  std::condition_variable m_ThreadsChanged;
  int m_nThreads = 0;  // threads that have started and not finished
  bool m_bReading = false;
};
