#include "sandbox/realm/Session.h"

#include "protocol/Login.h"
#include "sandbox/realm/Wire.h"

namespace realm {
namespace {

constexpr size_t kBlock = 8, kHeader = 4;
constexpr uint32_t kFromClient = 0x80000000;
constexpr size_t kLongestFrame = 8192;   // of a client
constexpr size_t kCompressedFrom = 512;  // bytes of a message
constexpr int kSlowPieces = 7;           // so that they end inside the cipher's blocks
constexpr stNullUserCmd kMeaningless{255, 255};

// The same each time, so that a test that fails by it fails again.
std::string noise(size_t size) {
  std::string bytes(size, '\0');
  for (size_t i = 0; i < size; ++i) bytes[i] = static_cast<char>(i * 167 + 13);
  return bytes;
}

}  // namespace

std::string Session::cipher(std::string bytes, bool encipher) const {
  return m_desKey ? wire::des(*m_desKey, std::move(bytes), encipher)
                  : wire::rc5(m_key, std::move(bytes), encipher);
}

// Frame by frame, since the cipher may change between two that came together.
std::string Session::take() {
  std::string& bytes = line.received;
  if (!line.isOpen() || bytes.size() < kBlock) return {};
  const size_t size = (wire::word(cipher(bytes.substr(0, kBlock), false), 0) ^ kFromClient) + kHeader;
  if (size % kBlock != 0 || size > kLongestFrame) line.close();
  if (!line.isOpen() || bytes.size() < size) return {};
  std::string message = cipher(bytes.substr(0, size), false).substr(kHeader);
  bytes.erase(0, size);
  return message;
}

void Session::sendBytes(const std::string& message) {
  const bool large = message.size() >= kCompressedFrom;
  const std::string bytes =
      cipher(large ? wire::frame(wire::deflated(message), wire::kCompressed) : wire::frame(message), true);
  switch (deed.kind) {
    case Deed::Cut:
      line.write(bytes.substr(0, bytes.size() / 2 + 1));
      line.close();
      break;
    case Deed::Garbage: line.write(cipher(noise(bytes.size()), true)); break;
    case Deed::Slow:
      for (int i = 0; i < kSlowPieces; ++i) {
        const size_t from = bytes.size() * i / kSlowPieces, to = bytes.size() * (i + 1) / kSlowPieces;
        line.write(bytes.substr(from, to - from),
                   Clock::now() + std::chrono::milliseconds(deed.number) * (i + 1) / kSlowPieces);
      }
      break;
    case Deed::Flood: {
      const std::string one = cipher(wire::frame(bytesOf(kMeaningless)), true);
      std::string all;
      for (; deed.number > 0; --deed.number) all += one;
      line.write(all + bytes);
      break;
    }
    default: line.write(bytes);
  }
}

void Session::refuse(uint8_t code) { send(stLoginFailUserCmd{{1, 3}, code}); }

void Session::turnAway(uint8_t code) {
  refuse(code);
  line.close();
}

}  // namespace realm
