// Arbitrary bytes as the decrypted stream. The first byte sets the size of the chunks in which it arrives.
#include "net/FedClient.h"
#include "net/Message.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (size == 0) return 0;
  static FedClient client;
  client.setBufferEmpty();
  std::string_view wire(reinterpret_cast<const char*>(data + 1), size - 1);
  const size_t chunk = size_t{data[0]} * 32 + 1;
  while (!wire.empty()) {
    client.feed(wire.substr(0, chunk));
    wire.remove_prefix(std::min(chunk, wire.size()));
  }
  const size_t frames = size / 4 + 1;  // an empty one has four bytes
  size_t length = 0;
  for (size_t i = 0; i < frames; ++i) {
    const char* bytes = client.GetPackFromServer(length);
    const Message message(bytes, length);
    if (message.as<stNullUserCmd>()) message.text(sizeof(stNullUserCmd));
  }
  if (client.GetPackFromServer(length)) __builtin_trap();  // more messages than bytes could hold
  return 0;
}
