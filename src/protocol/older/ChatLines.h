#pragma once
// Chat. Lines aren't terminated.
#include "protocol/older/OlderMessage.h"

#pragma pack(push, 1)
struct ChannelNamed {  // server → client; the answer to AskChannel
  static constexpr ToClient kId{250};
  static constexpr uint8_t kKind = 4;
  static constexpr uint8_t kSubKind = 34;
  uint8_t id;
  uint16_t length;
  uint8_t kind, subKind;
  FixedText<32> name;
  uint32_t channel;
  uint8_t cost;  // 0: free
};

inline constexpr uint32_t kPrivateChannel = 0xFFFFFFFF;

struct OwnLineSent {  // server → client; a byte with the line's length and the line follow. In a private line
                      // the receiver's name, 64 bytes, stands before them
  static constexpr ToClient kId{251};
  static constexpr uint8_t kKind = 34;
  uint8_t id;
  uint16_t length;
  uint8_t kind;
  uint8_t unused[4];
  uint8_t flag;
  uint32_t channel;
};
struct ChannelLine {  // server → client; the line follows
  static constexpr ToClient kId{251};
  static constexpr uint8_t kKind = 33;
  uint8_t id;
  uint16_t length;
  uint8_t kind;
  uint8_t unused[2];
  uint32_t value;
  FixedText<64> sender;
  uint32_t channel;
  uint32_t link;  // the item that it names
  uint8_t size;
};
struct PrivateLine {  // server → client; the line follows
  static constexpr ToClient kId{251};
  static constexpr uint8_t kKind = 32;
  uint8_t id;
  uint16_t length;
  uint8_t kind;
  uint8_t unused[6];
  FixedText<64> sender;
  uint32_t link;
  uint8_t size;
};

// ---- client → server
struct ChannelRequest {  // what the two below have in common
  static constexpr ToServer kId{250};
  static constexpr uint8_t kKind = 4;
  static constexpr uint8_t kAsk = 33, kSubscribe = 36;
  uint8_t id;
  uint16_t length;
  uint8_t kind, subKind;
};
struct AskChannel {
  static constexpr ToServer kId{250};
  static constexpr uint8_t kKind = 4;
  uint8_t id;
  uint16_t length;
  uint8_t kind, subKind;  // 33
  FixedText<32> name;
};
struct SubscribeChannel {
  static constexpr ToServer kId{250};
  static constexpr uint8_t kKind = 4;
  uint8_t id;
  uint16_t length;
  uint8_t kind, subKind;  // 36
  uint32_t channel, on;
};
struct SayInChannel {  // the line follows
  static constexpr ToServer kId{251};
  static constexpr uint8_t kKind = 33;
  uint8_t id;
  uint16_t length;
  uint8_t kind;
  uint16_t inner;    // all from here on
  int32_t speaker;   // -1
  uint8_t isPlayer;  // 1
  uint32_t channel, link;
  uint8_t cost;
  uint8_t size;
};
struct SayPrivately {  // the line follows
  static constexpr ToServer kId{251};
  static constexpr uint8_t kKind = 32;
  uint8_t id;
  uint16_t length;
  uint8_t kind;
  uint16_t inner;   // all from here on
  int32_t speaker;  // -1
  FixedText<64> receiver;
  uint32_t link;
  uint8_t size;
};
#pragma pack(pop)
static_assert(sizeof(ChannelNamed) == 42 && sizeof(OwnLineSent) == 13 && sizeof(ChannelLine) == 83 &&
              sizeof(PrivateLine) == 79 && sizeof(AskChannel) == 37 && sizeof(SubscribeChannel) == 13 &&
              sizeof(SayInChannel) == 21 && sizeof(SayPrivately) == 79);
