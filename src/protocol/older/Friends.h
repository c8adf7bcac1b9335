#pragma once
// Friends, in the older messages of the server and in the newer family 252.
#include "protocol/older/PlayerValues.h"

#pragma pack(push, 1)

// ---- server → client

struct FriendApplies {
  static constexpr ToClient kId{124};
  uint8_t id;
  uint32_t npc;
  FixedText<64> name;
};
struct FriendAdded {
  static constexpr ToClient kId{125};
  uint8_t id;
  uint32_t values[2];
  FixedText<64> name;
};
struct FriendRefused {
  static constexpr ToClient kId{126};
  static constexpr size_t kMinimumSize = 3;
  uint8_t id;
  uint16_t textLength;  // of the name, and 2
  FixedText<64> name;
};
struct FriendOnline {
  static constexpr ToClient kId{131};
  uint8_t id;
  uint32_t values[2];
};

// The newer messages about friends, both ways. What follows depends on `action`.
namespace FriendAction {
inline constexpr uint8_t kApply = 0, kAnswer = 1, kErase = 3, kList = 5, kStates = 6, kBlock = 10;
}
struct FriendMessage {  // server → client
  static constexpr ToClient kId{252};
  static constexpr uint8_t kKind = 7;
  uint8_t id;
  uint16_t length;
  uint8_t kind;
  uint8_t action;
};
struct FriendNamed {  // follows for kApply and kAnswer
  uint8_t group;
  FixedText<64> name;
};

// ---- client → server
using AddOldFriend = SendValue<106>;
using RefuseOldFriend = SendValue<107>;

struct FriendOrder {  // what all of them have in common
  static constexpr ToServer kId{252};
  static constexpr uint8_t kKind = 7;
  static constexpr uint8_t kAskList = 4;  // an action
  uint8_t id;
  uint16_t length;
  uint8_t kind;
  uint8_t action;
};
struct AskFriends {  // for all lists
  static constexpr ToServer kId{252};
  static constexpr uint8_t kKind = 7;
  uint8_t id;
  uint16_t length;
  uint8_t kind;
  uint8_t action;  // kAskList
  uint8_t group;   // 255
  uint8_t wanted;  // 1
};
struct FriendRequest {  // kApply and kBlock; kAnswer with one more byte: 0 accepted, 1 refused, 2 without a
                        // name
  static constexpr ToServer kId{252};
  static constexpr uint8_t kKind = 7;
  uint8_t id;
  uint16_t length;
  uint8_t kind;
  uint8_t action;
  uint8_t group;  // 255
  FixedText<64> name;
};
struct EraseFriendRequest {
  static constexpr ToServer kId{252};
  static constexpr uint8_t kKind = 7;
  uint8_t id;
  uint16_t length;
  uint8_t kind;
  uint8_t action;
  FixedText<64> name;  // in TCVN3
};
#pragma pack(pop)
static_assert(sizeof(FriendApplies) == 69 && sizeof(FriendAdded) == 73 && sizeof(FriendRefused) == 67 &&
              sizeof(FriendOnline) == 9 && sizeof(FriendMessage) == 5 && sizeof(FriendNamed) == 65 &&
              sizeof(AskFriends) == 7 && sizeof(FriendRequest) == 70 && sizeof(EraseFriendRequest) == 69);
