/*
 * Keeps one TCP connection for a client and reads it on a detached thread that outlives any single
 * connection. The reading loop takes a shared copy of the current connection, polls it, passes
 * what arrives to ReadCompleted and reports the state, while other threads start, stop and write.
 * Because a socket closes only when its last holder lets go, a descriptor number can't be reused
 * under a thread that is still polling or sending. In simulations no thread runs, and readAll
 * performs the same reading steps.
 */
#include "net/CSocketClient.h"

#include <fcntl.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/time.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <thread>
#include <vector>

#include "engine/base/Async.h"

std::atomic<int> m_bIsGameSevConnecting{0};

namespace {

using std::chrono::milliseconds;

// Both the longest poll and the sleep while there is nothing to poll, so an idle loop looks at
// m_bBreak about every 30 ms.
constexpr milliseconds kPollPause{30};
constexpr int kConnectSeconds = 5;
constexpr int kSendWaitMs = 150, kMaxSendWaitMs = 1999;
enum ErrorStatus { kTryAgain = 1, kConnectionLost, kOtherError };

std::function<int(const std::string&, uint16_t)> g_openSimulated;
std::vector<CSocketClient*> g_readBySimulation;

template <class Value>
void setOption(int descriptor, int level, int option, const Value& value) {
  setsockopt(descriptor, level, option, &value, sizeof value);
}

}  // namespace

CSocketClient::CSocketClient(size_t maxFreeBuffers, size_t bufferSize, int alwaysRead)
    : CSocketClient({}, 0, maxFreeBuffers, bufferSize, alwaysRead) {}

CSocketClient::CSocketClient(const std::string& host, uint16_t port, size_t maxFreeBuffers, size_t bufferSize,
                             int alwaysRead)
    : Allocator(bufferSize, maxFreeBuffers), m_Host(host), m_nPort(port), m_nAlwaysRead(alwaysRead) {}

CSocketClient::~CSocketClient() { EndThreads(); }

// ---- The reading thread

int CSocketClient::Start() {
  if (!engine::areThreadsAllowed()) {
    // Registered once however often Start is called; readAll then does the thread's work.
    if (std::ranges::count(g_readBySimulation, this) == 0) g_readBySimulation.push_back(this);
    return 0;
  }
  {
    const std::lock_guard guard(m_ThreadsLock);
    // Counted before the thread exists, so that EndThreads can't see zero and let the object go
    // while the thread is just starting.
    ++m_nThreads;
  }
  const int error = CThread::Start();
  if (error) {
    const std::lock_guard guard(m_ThreadsLock);
    --m_nThreads;
  }
  return error;
}

void CSocketClient::setBreakTheead(bool endsLoop) { m_bBreak = endsLoop; }

void CSocketClient::Run() {
  {
    std::unique_lock guard(m_ThreadsLock);
    // m_ReadingConnection has no lock, so only one thread may be in the loop below.
    m_ThreadsChanged.wait(guard, [this] { return !m_bReading; });
    m_bReading = true;
  }
  while (!m_bBreak)
    if (ReadOnce(std::chrono::microseconds(kPollPause).count()) == Reading::Closed)
      std::this_thread::sleep_for(kPollPause);
  const std::lock_guard guard(m_ThreadsLock);
  m_bReading = false;
  --m_nThreads;
  m_ThreadsChanged.notify_all();  // the object may be gone as soon as the lock is free
}

CSocketClient::Reading CSocketClient::ReadOnce(int microseconds) {
  // The copy keeps the descriptor open for the poll and the recv even if another thread stops the
  // connection meanwhile.
  m_ReadingConnection = m_nAlwaysRead || !m_bIsGameSevConnecting ? GetConnection() : nullptr;
  Reading result = Reading::Closed;
  if (m_ReadingConnection) {
    const int ready = _wait(m_ReadingConnection, 0, microseconds, true);
    if (ready > 0) {
      CIOBuffer* buffer = Allocate();
      if (OnRead(buffer)) result = Reading::Something;
      buffer->Release();
      PumpIncoming();
    } else if (ready == 0 || errno == EINTR) {
      result = Reading::Nothing;
    } else {
      Report(&CSocketClient::OnStopConnections);
    }
  }
  m_ReadingConnection.reset();
  return result;
}

void CSocketClient::simulate(std::function<int(const std::string&, uint16_t)> open) {
  g_openSimulated = std::move(open);
}

void CSocketClient::readAll() {
  std::erase_if(g_readBySimulation, [](const CSocketClient* client) { return client->m_bBreak.load(); });
  for (CSocketClient* const client : g_readBySimulation)
    while (client->ReadOnce(0) == Reading::Something) {
    }
}

bool CSocketClient::WaitForThreads(int milliseconds) {
  std::unique_lock guard(m_ThreadsLock);
  return m_ThreadsChanged.wait_for(guard, std::chrono::milliseconds(milliseconds),
                                   [this] { return m_nThreads == 0; });
}

void CSocketClient::EndThreads() {
  m_bBreak = true;
  std::erase(g_readBySimulation, this);
  std::unique_lock guard(m_ThreadsLock);
  // Detached threads can't be joined, so the count tells when the last one has left the object.
  m_ThreadsChanged.wait(guard, [this] { return m_nThreads == 0; });
}

// Returns false if the peer has closed the connection.
bool CSocketClient::OnRead(CIOBuffer* buffer) {
  buffer->SetupReceive();
  const auto window = buffer->GetWindow();
  const ssize_t length = recv(m_ReadingConnection->number, window.data(), window.size(), 0);
  if (length > 0) {
    buffer->Use(static_cast<size_t>(length));
    ReadCompleted(buffer);
    Report(&CSocketClient::OnStartConnections);
    return true;
  }
  if (length < 0 && _get_error_status() == kTryAgain) return true;
  Report(&CSocketClient::OnStopConnections);
  return false;
}

void CSocketClient::Report(void (CSocketClient::*what)()) {
  const CCriticalSection::Owner owner(m_ConnectionLock);
  // After a stop or a reconnect, the connection just read is no longer the current one, and its
  // late result must not pass for the state of the new one.
  if (m_ReadingConnection == m_Connection) (this->*what)();
}

bool CSocketClient::IsReadingCurrent() const {
  const CCriticalSection::Owner owner(m_ConnectionLock);
  return m_ReadingConnection == m_Connection;
}

void CSocketClient::StopReading() { Stop(m_ReadingConnection); }

// ---- Start and stop

CSocketClient::Connection CSocketClient::GetConnection() const {
  const CCriticalSection::Owner owner(m_ConnectionLock);
  return m_Connection;
}

void CSocketClient::Connect(const std::string& host, uint16_t port) {
  m_Host = host;
  m_nPort = port;
}

bool CSocketClient::StartConnections() {
  // Lets one caller connect at a time, while m_ConnectionLock stays free during the blocking
  // connect, so that reading, writing and stopping aren't held up.
  const CCriticalSection::Owner starting(m_StartLock);
  if (GetConnection()) return false;
  const int descriptor = CreateConnectionSocket(m_Host, m_nPort);
  if (descriptor == -1) return false;
  // Non-blocking only from here on: the connect had to block, while recv and send must return at
  // once and leave the waiting to _wait.
  fcntl(descriptor, F_SETFL, fcntl(descriptor, F_GETFL) | O_NONBLOCK);

  const CCriticalSection::Owner owner(m_ConnectionLock);
  m_Connection = std::make_shared<Descriptor>(descriptor);
  m_nState = 2;
  OnStartConnections();
  return true;
}

int CSocketClient::CreateConnectionSocket(const std::string& host, uint16_t port) {
  if (g_openSimulated) return g_openSimulated(host, port);
  CSocket connecting(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0));
  if (connecting.Get() == -1) return -1;
  const timeval longest{kConnectSeconds, 0};  // the send timeout also limits the connect
  setOption(connecting.Get(), SOL_SOCKET, SO_RCVTIMEO, longest);
  setOption(connecting.Get(), SOL_SOCKET, SO_SNDTIMEO, longest);
  if (!connecting.Connect_(host, port)) return -1;
  setOption(connecting.Get(), IPPROTO_TCP, TCP_NODELAY, int{1});
  // Hands the descriptor over, as the destructor of `connecting` would otherwise close it; the
  // early returns rely on just that.
  return connecting.Detatch();
}

void CSocketClient::StopConnections() { Stop(GetConnection()); }

void CSocketClient::Stop(const Connection& connection) {
  const CCriticalSection::Owner owner(m_ConnectionLock);
  // A thread may hold a connection that has been replaced since; stopping it must leave the newer
  // one alone.
  if (!connection || connection != m_Connection) return;
  shutdown(connection->number, SHUT_RDWR);  // wakes the thread that reads it
  m_Connection.reset();
  m_nState = 1;
  OnStopConnections();
}

void CSocketClient::InitiateShutdown() {
  StopConnections();
  OnShutdownInitiated();
}

void CSocketClient::WaitForShutdownToComplete(int keepOpen) {
  if (keepOpen == 0) InitiateShutdown();
  // Frees only the thread's attributes; the reading thread goes on until m_bBreak is set.
  Terminate(true);
}

// ---- Sending

bool CSocketClient::Write(const char* data, size_t length) {
  if (!data || length == 0 || !GetConnection()) return false;
  CIOBuffer* buffer = Allocate();
  buffer->AddData(data, length);
  const bool sent = Write(buffer);
  buffer->Release();
  return sent;
}

bool CSocketClient::Write(CIOBuffer* buffer) {
  const Connection connection = GetConnection();
  if (!buffer || buffer->GetUsed() == 0 || !connection) return false;
  buffer->SetupSend();
  const size_t whole = buffer->GetWindow().size();
  // The limit covers the whole buffer: waits begin at 0, 150 and so on up to 1950, which makes 14
  // of 150 ms, or 2.1 s. Each counts in full even when the socket becomes writable sooner.
  for (int waited = 0; !buffer->GetWindow().empty();) {
    const auto window = buffer->GetWindow();
    // With MSG_NOSIGNAL a connection that is gone gives an error here instead of a SIGPIPE, which
    // by default ends the process.
    const ssize_t length = send(connection->number, window.data(), window.size(), MSG_NOSIGNAL);
    if (length >= 0) {
      buffer->AdvanceWindow(static_cast<size_t>(length));
    } else if (_get_error_status() == kTryAgain && waited <= kMaxSendWaitMs) {
      _wait(connection, 0, std::chrono::microseconds(milliseconds(kSendWaitMs)).count(), false);
      waited += kSendWaitMs;
    } else {
      // If nothing was sent, the stream is still intact, so the connection stays and the caller
      // may try again.
      if (window.size() < whole) Stop(connection);
      return false;
    }
  }
  return true;
}

// ---- System calls

// Returns a positive number if the socket is readable, writable or has an error, and 0 on timeout.
int CSocketClient::_wait(const Connection& connection, int seconds, int microseconds, bool forRead) {
  pollfd wanted{connection->number, static_cast<short>(forRead ? POLLIN : POLLOUT), 0};
  // Whole milliseconds only: 30000 microseconds give 30, and fewer than 1000 give 0, which returns
  // at once.
  return poll(&wanted, 1, seconds * 1000 + microseconds / 1000);
}

int CSocketClient::_get_error_status() {
  // Reads errno, so no other system call may come between the failed one and this.
  switch (errno) {
    case ENETRESET:
    case ECONNABORTED:
    case ECONNRESET:
    case ENOTCONN:
    case ETIMEDOUT: return kConnectionLost;
    case EINPROGRESS:
    case EAGAIN: return kTryAgain;
    default: return kOtherError;
  }
}
