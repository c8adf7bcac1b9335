#pragma once
// Logging in to the older game. The account server sends the character list, then a game server's address
// with a ticket. Texts may be unterminated and are in the server's code page.
#include <array>
#include <cstddef>
#include <cstdint>

#include "core/text/RawText.h"
#include "protocol/older/OlderMessage.h"

using GameServerTicket = std::array<uint8_t, 16>;

#pragma pack(push, 1)
struct AccountLogin {  // client → account server
  static constexpr ToServer kId{65};
  uint8_t id;
  uint16_t length;
  uint32_t type;  // bits 16 to 23: 5
  uint8_t filler[4];
  char account[32];
  char password[33];  // its MD5, 32 upper-case hexadecimal digits
  uint8_t moreFiller[59];
  int32_t region;
  int32_t mapId;
  uint32_t version;  // 1
};

struct AccountReply {  // account server → client
  static constexpr ToClient kId{65};
  enum Result : uint32_t {
    LoggedIn = 1,
    Failed = 2,
    WrongPassword = 3,
    NoAccount = 4,
    TimedOut = 5,
    InProgress = 7,
    WrongAddress = 8,
    WrongVersion = 10,
    Frozen = 11
  };
  uint8_t id;
  uint16_t length;
  uint32_t result;  // bits 16 to 23: 5
  uint8_t unused[4];
  char account[32];  // both as in the login, else the reply is ignored
  char password[33];
  uint8_t moreUnused[31];
  int32_t leftTime, vipType, extraPoints;  // seconds; 1: pays with points
  char dataVersion[16];                    // the data that the server accepts, such as "0.1"
  int32_t region;                          // to which that applies; 0: all
  uint8_t evenMoreUnused[4];
  uint32_t version;  // 1: the program is accepted
};

struct RoleList {  // account server → client; RoleEntry follow
  static constexpr ToClient kId{55};
  uint8_t id;
  uint8_t unused[13];
  int8_t count;
};
struct RoleEntry {
  char name[64];
  uint8_t isWoman, series, level;
};

struct NewRole {  // client → account server; the name and a zero byte follow
  static constexpr ToServer kId{69};
  uint8_t id;
  uint32_t size;  // of what follows `region`
  uint8_t unused[5];
  int32_t region;
  uint8_t isWoman, series;
  uint16_t homeCity;
};
struct RoleCreated {  // account server → client; a GameServerNotice follows by itself
  static constexpr ToClient kId{157};
  uint8_t id;
  char name[64];
  uint8_t succeeded;
};

struct DeleteRole {  // client → account server; there is no answer
  static constexpr ToServer kId{58};
  uint8_t id;
  char account[32];
  char secondPassword[64];
  char name[64];
};

struct RoleChoice {  // client → account server
  static constexpr ToServer kId{108};
  uint8_t id;
  char name[64];
};

struct GameServerNotice {  // account server → client
  static constexpr ToClient kId{52};
  uint8_t id;
  GameServerTicket ticket;
  char role[64];
  char account[96];
  enum Refusal : uint16_t { LoggedIn = 1, ServerOff = 2, ServerBusy = 3 };
  uint8_t assigned;
  uint8_t address[4];
  uint16_t port;  // if no server was assigned and the address is 0: the reason
};

struct GameServerLogin {  // client → game server
  static constexpr ToServer kId{66};
  uint8_t id;
  GameServerTicket ticket;
};

struct GameServerSwitch {  // game server → client: log in there with this ticket
  static constexpr ToClient kId{53};
  uint8_t id;
  GameServerTicket ticket;
  uint8_t address[4];
  uint16_t port;
};
#pragma pack(pop)
static_assert(sizeof(AccountLogin) == 147 && sizeof(AccountReply) == 147);
static_assert(offsetof(AccountReply, leftTime) == 107 && offsetof(AccountReply, dataVersion) == 119);
static_assert(sizeof(NewRole) == 18 && sizeof(RoleCreated) == 66 && sizeof(DeleteRole) == 161);
static_assert(sizeof(RoleList) == 15 && sizeof(RoleEntry) == 67 && sizeof(RoleChoice) == 65);
static_assert(sizeof(GameServerNotice) == 184 && sizeof(GameServerLogin) == 17 &&
              sizeof(GameServerSwitch) == 23);
