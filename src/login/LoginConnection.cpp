#include "login/LoginConnection.h"

#include <memory>
#include <mutex>
#include <thread>
#include <utility>

#include "core/Settings.h"
#include "net/CGameClient.h"

namespace {

// Connecting takes up to 5 s, so a thread of its own does it. An attempt that nobody waits for any more
// closes what it has opened; only then does the next one begin.
struct Attempt {
  std::mutex lock;
  bool wanted = true;
  std::optional<bool> connected;
};

class GameConnection : public LoginConnection {
 public:
  void connectToLoginServer(const std::string& address, uint16_t port) override {
    stop();
    m_next = Target{address, port, {}};
    connected();
  }

  void connectToGateway(const std::string& address, uint16_t port, const DesKey& key) override {
    stop();
    m_next = Target{address, port, key};
    connected();
  }

  std::optional<bool> connected() override {
    std::optional<bool> result;
    if (m_attempt) {
      const std::lock_guard guard(m_attempt->lock);
      result = m_attempt->connected;
      if (!result) return {};
      if (!m_attempt->wanted) result.reset();
    }
    m_attempt.reset();
    if (m_next) begin(*std::exchange(m_next, {}));
    return result;
  }

  bool isOpen() const override { return GetGameClient()->m_bConnected; }

  void stop() override {
    m_next.reset();
    if (m_attempt) {
      const std::lock_guard guard(m_attempt->lock);
      m_attempt->wanted = false;
    }
    GetGameClient()->StopConnections();
    GetGameClient()->setBufferEmpty();
  }

  bool send(const void* record, size_t length) override {
    return GetGameClient()->SendPackToServer(record, length);
  }

  void sendWithGatewayKey() override { GetGameClient()->m_bRC5Send = false; }

  Message take() override {
    if (m_attempt) return {nullptr, 0};
    size_t length = 0;
    const char* const message = GetGameClient()->GetPackFromServer(length);
    return {message, length};
  }

 private:
  struct Target {
    std::string address;
    uint16_t port;
    std::optional<DesKey> key;  // of a gateway
  };

  void begin(const Target& target) {
    CGameClient& client = *GetGameClient();
    const auto& rc5Key = target.key ? settings().gatewayKey : settings().connectionKey;
    client.m_RC5Key.assign(rc5Key.begin(), rc5Key.end());
    if (target.key) client.m_DESKey.assign(target.key->begin(), target.key->end());
    // A gateway may speak first, so its bytes are read with its own key from the start.
    client.m_bDES = target.key.has_value();
    client.m_bRC5Recv = !target.key;
    client.m_bRC5Send = true;

    m_attempt = std::make_shared<Attempt>();
    std::thread([&client, attempt = m_attempt, target] {
      const bool connected = client.FsGameServerConnectTo(target.address, target.port);
      const std::lock_guard guard(attempt->lock);
      attempt->connected = connected;
      if (attempt->wanted || !connected) return;
      client.StopConnections();
      client.setBufferEmpty();
    }).detach();
  }

  std::shared_ptr<Attempt> m_attempt;  // null: none runs
  std::optional<Target> m_next;
};

}  // namespace

LoginConnection& gameConnection() {
  static GameConnection connection;
  return connection;
}
