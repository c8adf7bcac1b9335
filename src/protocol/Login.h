#pragma once
// The messages between the client and the login server, then the gateway, up to the character list. Unnamed
// fields are sent as zeros and not read.
#include <cstddef>
#include <cstdint>

#include "protocol/MessageId.h"

namespace MobileLogin {

#pragma pack(push, 1)
struct SelectUserInfo {  // a character
  uint32_t charId;       // 0: the slot is empty
  FixedText<33> name;
  uint16_t face;  // odd: male, even: female
  uint16_t level;
  uint8_t reserved[137];
  FixedText<133> countryName;
};
#pragma pack(pop)
static_assert(sizeof(SelectUserInfo) == 311);

}  // namespace MobileLogin

#pragma pack(push, 1)

struct stLoginHelloUserCmd {  // client → login server, client → gateway: opens each connection
  static constexpr MessageId kId{Command::Logon, 1};
  static constexpr uint32_t kLoginServer = 1999, kGateway = 20161025;
  stNullUserCmd head;
  uint16_t reserved;
  uint32_t version;
};

struct stLoginRequestUserCmd {  // client → login server
  static constexpr MessageId kId{Command::Logon, 2};
  stNullUserCmd head;
  FixedText<48> account;
  FixedText<16> password;
  uint16_t reserved;
  uint16_t hundred;  // always 100
  uint8_t reserved2[20];
};

struct stLoginFailUserCmd {  // server → client
  static constexpr MessageId kId{Command::Logon, 3};
  stNullUserCmd head;
  uint8_t code;
};

struct stLoginAcceptUserCmd {  // login server → client
  static constexpr MessageId kId{Command::Logon, 4};
  stNullUserCmd head;
  uint32_t
      gatewayTicket[2];  // goes to the gateway with its halves swapped; the first one is the account's id
  FixedText<16> gatewayAddress;
  uint16_t gatewayPort;
  uint8_t keyArea[58];
  uint8_t keyOffset;  // offset of the gateway's 8-byte DES key from the key area; may point past that area
  uint8_t reserved[197];
};

struct stGatewayLoginUserCmd {  // client → gateway
  static constexpr MessageId kId{Command::Logon, 5};
  stNullUserCmd head;
  uint32_t gatewayTicket[2];  // second half first
  FixedText<48> account;
  FixedText<16> password;
};

using LogoutRequest = EmptyMessage<Command::Logon, 10>;  // client → server

struct stCountryInfoUserCmd {  // server → client
  static constexpr MessageId kId{Command::Logon, 12};
  struct Country {
    uint32_t id;
    uint8_t forNewCharacters;
    uint8_t open;
    FixedText<128> name;
  };
  stNullUserCmd head;
  uint16_t count;  // countries that follow
};

struct stCharListUserCmd {  // gateway → client
  static constexpr MessageId kId{Command::Select, 1};
  stNullUserCmd head;
  MobileLogin::SelectUserInfo slots[2];
  uint16_t reserved;
};

#pragma pack(pop)
static_assert(sizeof(stLoginHelloUserCmd) == 12 && sizeof(stLoginRequestUserCmd) == 94);
static_assert(sizeof(stLoginFailUserCmd) == 7 && sizeof(stLoginAcceptUserCmd) == 288);
static_assert(offsetof(stLoginAcceptUserCmd, keyArea) == 32 &&
              offsetof(stLoginAcceptUserCmd, keyOffset) == 90);
static_assert(sizeof(stGatewayLoginUserCmd) == 78 && sizeof(stCountryInfoUserCmd) == 8);
static_assert(sizeof(stCountryInfoUserCmd::Country) == 134 && sizeof(stCharListUserCmd) == 630);
