#include "sandbox/realm/Session.h"

#include <unistd.h>

#include <fstream>
#include <sstream>

#include "protocol/Login.h"
#include "sandbox/realm/Wire.h"

namespace realm {
namespace {

constexpr size_t kBlock = 8, kHeader = 4;
constexpr uint32_t kFromClient = 0x80000000;
constexpr size_t kMaxFrame = 8192;       // of a client
constexpr size_t kCompressedFrom = 512;  // bytes of a message
constexpr int kSlowPieces = 7;           // so that pieces end inside cipher blocks
constexpr stNullUserCmd kUnknownMessage{255, 255};

// The same bytes each time, so that a failing test can be repeated.
std::string garbage(size_t size) {
  std::string bytes(size, '\0');
  for (size_t i = 0; i < size; ++i) bytes[i] = static_cast<char>(i * 167 + 13);
  return bytes;
}

// With REALM_RECORD set, each connection's messages go to a file in that folder, for tools/fuzz-seeds.
void record(const Session& session, const std::string& message) {
  static const char* const folder = std::getenv("REALM_RECORD");
  if (!folder) return;
  std::ostringstream name;
  name << folder << '/' << (session.stage == Stage::OlderPlaying ? "older-" : "") << getpid() << '-'
       << &session;
  std::ofstream(name.str(), std::ios::binary | std::ios::app)
      << bytesOf(static_cast<uint32_t>(message.size())) << message;
}

}  // namespace

std::string Session::cipher(std::string bytes, bool encipher) const {
  return m_desKey ? wire::des(*m_desKey, std::move(bytes), encipher)
                  : wire::rc5(m_key, std::move(bytes), encipher);
}

// Frame by frame, since the cipher may change between two frames that arrived together.
std::string Session::take() {
  std::string& bytes = connection.received;
  if (!connection.isOpen() || bytes.size() < kBlock) return {};
  const size_t size = (wire::word(cipher(bytes.substr(0, kBlock), false), 0) ^ kFromClient) + kHeader;
  if (size % kBlock != 0 || size > kMaxFrame) connection.close();
  if (!connection.isOpen() || bytes.size() < size) return {};
  std::string message = cipher(bytes.substr(0, size), false).substr(kHeader);
  bytes.erase(0, size);
  return message;
}

// Numbers the kinds of messages in the order in which they come.
bool Session::isLeftOut(const std::string& message) {
  if (fault.kind != Fault::Without) return false;
  const std::string kind = message.substr(0, isOlder(stage) ? 1 : sizeof(MessageId));
  const auto known = std::ranges::find(fault.kinds, kind);
  const auto number = known - fault.kinds.begin();
  if (known == fault.kinds.end()) fault.kinds.push_back(kind);
  return number == fault.number;
}

void Session::sendBytes(const std::string& message) {
  if (isLeftOut(message)) return;
  if (stage == Stage::Playing || stage == Stage::OlderPlaying) record(*this, message);
  const bool large = message.size() >= kCompressedFrom;
  const std::string bytes =
      cipher(large ? wire::frame(wire::deflated(message), wire::kCompressed) : wire::frame(message), true);
  switch (fault.kind) {
    case Fault::Cut:
      connection.write(bytes.substr(0, bytes.size() / 2 + 1));
      connection.close();
      break;
    case Fault::Garbage: connection.write(cipher(garbage(bytes.size()), true)); break;
    case Fault::Slow:
      for (int i = 0; i < kSlowPieces; ++i) {
        const size_t from = bytes.size() * i / kSlowPieces, to = bytes.size() * (i + 1) / kSlowPieces;
        connection.write(bytes.substr(from, to - from),
                         Clock::now() + std::chrono::milliseconds(fault.number) * (i + 1) / kSlowPieces);
      }
      break;
    case Fault::Flood: {
      const std::string one = cipher(wire::frame(bytesOf(kUnknownMessage)), true);
      std::string all;
      for (; fault.number > 0; --fault.number) all += one;
      connection.write(all + bytes);
      break;
    }
    default: connection.write(bytes);
  }
}

void Session::refuse(uint8_t code) { send(stLoginFailUserCmd{.code = code}); }

void Session::reject(uint8_t code) {
  refuse(code);
  connection.close();
}

}  // namespace realm
