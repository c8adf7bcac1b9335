#pragma once
// What the client says to the login server and then to the gateway, and what they answer, up to the character
// list. Fields without a name are sent as zeros and not read.
#include <cstddef>
#include <cstdint>

#include "core/text/FixedText.h"
#include "net/Message.h"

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

struct stLoginHelloUserCmd {  // client → login server, client → gateway (1, 1): opens each connection
  static constexpr uint32_t kLoginServer = 1999, kGateway = 20161025;
  stNullUserCmd head;
  uint16_t reserved;
  uint32_t version;
};

struct stLoginRequestUserCmd {  // client → login server (1, 2)
  stNullUserCmd head;
  FixedText<48> account;
  FixedText<16> password;
  uint16_t reserved;
  uint16_t hundred;  // always 100
  uint8_t reserved2[20];
};

struct stLoginFailUserCmd {  // server → client (1, 3)
  stNullUserCmd head;
  uint8_t code;
};

struct stLoginAcceptUserCmd {  // login server → client (1, 4)
  stNullUserCmd head;
  uint32_t
      gatewayTicket[2];  // goes to the gateway with its halves swapped; the first one is the account's id
  FixedText<16> gatewayAddress;
  uint16_t gatewayPort;
  uint8_t keyArea[58];
  uint8_t keyOffset;  // from the key area on, where the 8 bytes of the gateway's DES key lie; also behind it
  uint8_t reserved[197];
};

struct stGatewayLoginUserCmd {  // client → gateway (1, 5)
  stNullUserCmd head;
  uint32_t gatewayTicket[2];  // second half first
  FixedText<48> account;
  FixedText<16> password;
};

struct stCountryInfoUserCmd {  // server → client (1, 12)
  struct Country {
    uint32_t id;
    uint8_t forNewCharacters;
    uint8_t open;
    FixedText<128> name;
  };
  stNullUserCmd head;
  uint16_t count;  // countries that follow
};

struct stCharListUserCmd {  // gateway → client (24, 1)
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
