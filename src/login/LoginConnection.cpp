#include "login/LoginConnection.h"

#include "core/settings/Settings.h"
#include "net/CGameClient.h"
#include "net/Connecting.h"
#include "scene/ZELGameScene.h"

namespace {

// An abandoned connection attempt has to end before the next one can begin.
class GameConnection : public LoginConnection {
 public:
  void connectToLoginServer(const std::string& address, uint16_t port) override {
    stop();
    ZELGameScene::forgetUnhandledPackets();
    m_next = Target{address, port, {}};
    proceed();
  }

  void connectToGateway(const std::string& address, uint16_t port, const DesKey& key) override {
    stop();
    m_next = Target{address, port, key};
    proceed();
  }

  std::optional<bool> connected() override { return proceed(); }

  bool isOpen() const override { return GetGameClient()->m_bConnected; }

  void stop() override {
    m_next.reset();
    if (m_attempt) m_attempt->giveUp();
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
    std::optional<DesKey> key;  // only for a gateway
  };

  // Once an attempt has ended: begins the next one, or returns the result.
  std::optional<bool> proceed() {
    const std::optional<bool> result = m_attempt ? m_attempt->connected() : false;
    if (!result) return {};
    m_attempt.reset();
    if (!m_next) return result;
    begin(*m_next);
    m_next.reset();
    return {};
  }

  void begin(const Target& target) {
    CGameClient& client = *GetGameClient();
    const auto& rc5Key = target.key ? settings().gatewayKey : settings().connectionKey;
    client.m_RC5Key.assign(rc5Key.begin(), rc5Key.end());
    if (target.key) client.m_DESKey.assign(target.key->begin(), target.key->end());
    // A gateway may send first, so its key is used for receiving from the start.
    client.m_bDES = target.key.has_value();
    client.m_bRC5Recv = !target.key;
    client.m_bRC5Send = true;
    m_attempt.emplace(client, target.address, target.port);
  }

  std::optional<Connecting> m_attempt;
  std::optional<Target> m_next;
};

}  // namespace

LoginConnection& gameConnection() {
  static GameConnection connection;
  return connection;
}
