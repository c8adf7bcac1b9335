// From received bytes to messages, compared with decryption alone.
#define OPENSSL_SUPPRESS_DEPRECATED
#include <openssl/des.h>

#include "Bench.h"
#include "tests/net/FedClient.h"

namespace {

constexpr int kMessages = 100000;

double measure() {
  DES_cblock key{0x13, 0x34, 0x57, 0x79, 0x9B, 0xBC, 0xDF, 0xF1};
  DES_key_schedule schedule;
  DES_set_key_unchecked(&key, &schedule);
  // Works in place on blocks of 8 bytes, so the size must be a multiple of 8. Each message has 4 +
  // 100 = 104 bytes, which is 13 blocks.
  const auto change = [&](std::string& bytes, int direction) {
    for (size_t at = 0; at < bytes.size(); at += sizeof key) {
      auto* block = reinterpret_cast<DES_cblock*>(&bytes[at]);
      DES_ecb_encrypt(block, block, &schedule, direction);
    }
  };
  std::string wire;
  // The explicit length 4 keeps the zero bytes of the header, which holds 100, the length expected
  // below.
  for (int i = 0; i < kMessages; ++i) wire += std::string("\x64\0\0\0", 4) + std::string(100, 'm');
  change(wire, DES_ENCRYPT);

  FedClient client;
  client.m_bDES = true;
  client.m_DESKey.assign(key, key + sizeof key);
  int taken = 0;
  std::string copy;
  const double ratio = bench::ratio(
      [&] {
        client.feed(wire);
        size_t length = 0;
        while (client.GetPackFromServer(length)) taken += length == 100;
      },
      [&] {
        // Decryption overwrites its input, so each round needs a new copy of the encrypted bytes.
        copy = wire;
        change(copy, DES_DECRYPT);
      });
  // Each round must yield all messages at their full length; a lost one would leave a remainder.
  return taken > 0 && taken % kMessages == 0 ? ratio : -1;
}

const bench::Row kRow{"100,000 messages from the wire", 2, measure};

}  // namespace
