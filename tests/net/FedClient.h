#pragma once
// The game connection without a network: the test feeds it the bytes that the reading thread would get.
#include <algorithm>
#include <string>
#include <string_view>

#include "net/CGameClient.h"

class FedClient : public CGameClient {
 public:
  FedClient() : CGameClient(2, 2, 524288, 8192, 0) { m_bRC5Recv = false; }  // unencrypted by default

  void feed(std::string_view wire) {
    while (!wire.empty()) {
      const std::string_view chunk = wire.substr(0, GetBufferSize());
      wire.remove_prefix(chunk.size());
      CIOBuffer* buffer = Allocate();
      buffer->AddData(chunk.data(), chunk.size());
      ReadCompleted(buffer);
      buffer->Release();
      PumpIncoming();
    }
  }

  std::string take() {  // "": none is ready
    size_t length = 0;
    const char* message = GetPackFromServer(length);
    return message ? std::string(message, length) : std::string();
  }
};
