#pragma once
// What the game server says about countries, and what it is asked. Their list comes with the login
// (LoginMessages.h).
#include <cstdint>

#include "net/Message.h"

#pragma pack(push, 1)

struct stTaxCountryUserCmd {  // client → server and back (22, 12)
  stNullUserCmd head;
  uint32_t countryId;
  uint8_t percent;
};

struct stFiskCountryUserCmd {  // client → server and back (22, 13): the treasury
  stNullUserCmd head;
  uint32_t countryId;
  uint64_t silver, supplies, materials;
};

struct stUpdateCountryStarCmd {  // server → client (22, 15)
  struct Stars {
    uint32_t countryId, stars;
  };
  stNullUserCmd head;
  uint32_t count;  // Stars that follow
};

struct stSetCountryDareUserCmd {  // server → client (22, 17): a war begins or ends
  stNullUserCmd head;
  uint32_t countryId;
  uint8_t state;  // 1: at war, 0: it is over
  uint8_t won;
};

struct stUpdateCountryKingUserCmd {  // server → client (22, 18)
  stNullUserCmd head;
  FixedText<32> name;
  uint8_t emperor;  // 1: he is
};

struct stCountryNoteCmd {  // server → client (22, 32); the text follows
  stNullUserCmd head;
};

struct CountryOfficer {  // server → client (22, 61 to 66), in the order below
  stNullUserCmd head;
  FixedText<32> name;
};
using stUpdateCountryCatcherUserCmd = CountryOfficer;
using stUpdateCountryCatchexUserCmd = CountryOfficer;
using stUpdateCountryCensorUserCmd = CountryOfficer;
using stUpdateCountryCensosUserCmd = CountryOfficer;
using stUpdateCountryYuanshuaiUserCmd = CountryOfficer;
using stUpdateCountryZaixiangUserCmd = CountryOfficer;

struct stRtnArmyListUserCmd {  // server → client (41, 6)
  struct Army {
    uint32_t id;
    FixedText<32> name, city, general;
    uint32_t captains;
  };
  stNullUserCmd head;
  uint32_t count;  // armies that follow
  uint8_t kind;    // 0: of the country, 1: of a city
};

struct stUpdateCountryAlly {  // server → client (45, 2)
  stNullUserCmd head;
  uint32_t countryId;  // 0: no ally
};

struct stRtnCountryAllyInfo {  // server → client (45, 5); asked for by a bare (45, 4)
  stNullUserCmd head;
  uint32_t countryId;
  uint32_t friendliness;
};

struct CountryRanking {  // server → client: of families, or of guilds
  struct Entry {
    FixedText<32> name;
    uint32_t prestige;
    uint32_t values[2];
  };
  stNullUserCmd head;
  uint8_t kind;    // 0: within the country, 1: in the world
  uint32_t count;  // entries that follow
};
using stRtnSeptSort = CountryRanking;
using stRtnUnionSort = CountryRanking;

#pragma pack(pop)
static_assert(sizeof(stTaxCountryUserCmd) == 11 && sizeof(stFiskCountryUserCmd) == 34);
static_assert(sizeof(stUpdateCountryStarCmd) == 10 && sizeof(stSetCountryDareUserCmd) == 12);
static_assert(sizeof(stUpdateCountryKingUserCmd) == 39 && sizeof(CountryOfficer) == 38);
static_assert(sizeof(stRtnArmyListUserCmd) == 11 && sizeof(stRtnArmyListUserCmd::Army) == 104);
static_assert(sizeof(CountryRanking) == 11 && sizeof(CountryRanking::Entry) == 44);
