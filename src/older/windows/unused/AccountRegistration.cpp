/*
 * Sends one registration request over TCP and turns the beginning of the answer into a Result. The
 * constructor builds the text on the caller's thread and starts askServer() on another with its
 * own copies, so the two share nothing but the future, which result() polls. One deadline, set at
 * the start, goes through connecting, sending and receiving, so a slow step leaves less time for
 * the next.
 */
#include "older/windows/unused/AccountRegistration.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <utility>

#include "older/windows/login/OlderLogin.h"

namespace {

using Clock = std::chrono::steady_clock;
using Result = AccountRegistration::Result;

constexpr std::chrono::seconds kPatience{5};  // for everything together
constexpr size_t kAnswer = 7;                 // bytes that tell the result

class Socket {
 public:
  // Nonblocking, so that all waiting happens in waitFor() under the deadline. If no socket can be
  // made, the number is -1, connect() fails on it and the result is Unreachable.
  Socket() : m_number(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0)) {}
  ~Socket() {
    // Lingering for 0 seconds makes close() reset the connection at once and discard what is still
    // unsent.
    const linger atOnce{1, 0};
    setsockopt(m_number, SOL_SOCKET, SO_LINGER, &atOnce, sizeof atOnce);
    close(m_number);
  }
  Socket(const Socket&) = delete;
  int number() const { return m_number; }

  bool waitFor(short event, Clock::time_point end) const {
    // Rounded up, so that 0.3 ms left become 1 ms and not a poll without waiting. An error of
    // poll() counts as not ready. A positive answer may also mean a broken connection, so callers
    // still check the outcome.
    const auto left = std::chrono::ceil<std::chrono::milliseconds>(end - Clock::now()).count();
    pollfd wanted{m_number, event, 0};
    return left > 0 && poll(&wanted, 1, static_cast<int>(left)) > 0;
  }

 private:
  const int m_number;
};

bool connectTo(const Socket& socket, const std::string& host, uint16_t port, Clock::time_point end) {
  sockaddr_in place{.sin_family = AF_INET, .sin_port = htons(port)};
  // Takes only an IPv4 address in dotted form; a host name fails here, as nothing is looked up.
  if (inet_pton(AF_INET, host.c_str(), &place.sin_addr) != 1) return false;
  if (connect(socket.number(), reinterpret_cast<const sockaddr*>(&place), sizeof place) == 0) return true;
  int error = 0;
  socklen_t size = sizeof error;
  // EINPROGRESS is the normal case for a nonblocking socket. Being writable only means that the
  // attempt is over; SO_ERROR tells whether it worked, with 0 for connected.
  return errno == EINPROGRESS && socket.waitFor(POLLOUT, end) &&
         getsockopt(socket.number(), SOL_SOCKET, SO_ERROR, &error, &size) == 0 && error == 0;
}

Result askServer(const std::string& host, uint16_t port, const std::string& text) {
  const Clock::time_point end = Clock::now() + kPatience;
  const Socket socket;
  if (!connectTo(socket, host, port, end)) return Result::Unreachable;
  if (!socket.waitFor(POLLOUT, end)) return Result::Silent;
  // One call has to take the whole text; a part of it counts as NotSent. MSG_NOSIGNAL turns a
  // closed connection into an error instead of a SIGPIPE.
  if (send(socket.number(), text.data(), text.size(), MSG_NOSIGNAL) != static_cast<ssize_t>(text.size()))
    return Result::NotSent;
  std::string answer;
  // TCP may split the answer: after "ACK" there are 3 bytes and the loop reads on. Running out of
  // time is treated like a connection closed by the other side.
  while (answer.size() < kAnswer) {
    char block[256];
    const ssize_t got = socket.waitFor(POLLIN, end) ? recv(socket.number(), block, sizeof block, 0) : 0;
    if (got <= 0) return Result::Failed;
    answer.append(block, static_cast<size_t>(got));
  }
  constexpr std::pair<const char*, Result> kAnswers[] = {
      {"ACK MSG", Result::Registered}, {"YCK MSG", Result::Exists}, {"IGNORED", Result::Refused}};
  // Only the beginning counts. Each text has kAnswer characters; a longer one could be compared
  // before it has fully arrived.
  for (const auto& [beginning, result] : kAnswers)
    if (answer.starts_with(beginning)) return result;
  return Result::Unclear;
}

}  // namespace

AccountRegistration::AccountRegistration(std::string host, uint16_t port, const std::string& account,
                                         const std::string& password, const std::string& secondPassword)
    : m_result(std::async(std::launch::async, askServer, std::move(host), port,
                          request(account, password, secondPassword))) {}

std::optional<AccountRegistration::Result> AccountRegistration::result() {
  // get() empties the future, so later calls return nothing. valid() has to be asked first, as
  // waiting on an empty future is undefined.
  if (!m_result.valid() || m_result.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
    return std::nullopt;
  return m_result.get();
}

// No space follows "SEND MSG": account abc gives "SEND MSGabc", then the two digests and "ENDMSG",
// parted by spaces.
std::string AccountRegistration::request(const std::string& account, const std::string& password,
                                         const std::string& secondPassword) {
  return "SEND MSG" + account + " " + olderLogin::digestOf(password) + " " +
         olderLogin::digestOf(secondPassword) + " ENDMSG ";
}
