#pragma once
// The client's shared connection, unencrypted, with the test as the server.
#include "net/CGameClient.h"
#include "net/Peer.h"

class GameServer : public Peer {
 public:
  GameServer() {
    GetGameClient()->m_bRC5Send = GetGameClient()->m_bRC5Recv = GetGameClient()->m_bDES = false;
    if (GetGameClient()->FsGameServerConnectTo("127.0.0.1", port())) accept();
  }
  ~GameServer() {
    GetGameClient()->StopConnections();
    GetGameClient()->setBufferEmpty();
    GetGameClient()->m_bRC5Send = GetGameClient()->m_bRC5Recv = true;
  }

  void say(const std::string& message) { send(frame(message)); }
  std::string heard(size_t length) {  // the next message, without its padding; "": none came
    const auto next = receive();
    return next ? next->body.substr(0, length) : "";
  }
};
