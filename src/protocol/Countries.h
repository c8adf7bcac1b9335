#pragma once
// What the game server says about countries, and what it is asked. Their list comes with the login
// (Login.h).
#include <cstdint>

#include "protocol/ValueMessage.h"

#pragma pack(push, 1)

struct stTaxCountryUserCmd {  // client → server and back
  static constexpr MessageId kId{Command::Country, 12};
  stNullUserCmd head;
  uint32_t countryId;
  uint8_t percent;
};

struct stFiskCountryUserCmd {  // client → server and back: the treasury
  static constexpr MessageId kId{Command::Country, 13};
  stNullUserCmd head;
  uint32_t countryId;
  uint64_t silver, supplies, materials;
};

struct stUpdateCountryStarCmd {  // server → client
  static constexpr MessageId kId{Command::Country, 15};
  struct Stars {
    uint32_t countryId, stars;
  };
  stNullUserCmd head;
  uint32_t count;  // Stars that follow
};

// Server → client: a war begins or ends. Only for the players of both countries; it names each the enemy's.
struct stSetCountryDareUserCmd {
  static constexpr MessageId kId{Command::Country, 17};
  stNullUserCmd head;
  uint32_t countryId;
  uint8_t state;  // 1: at war, 0: it is over
  uint8_t won;    // by the receiver's country
};

struct stUpdateCountryKingUserCmd {  // server → client
  static constexpr MessageId kId{Command::Country, 18};
  stNullUserCmd head;
  FixedText<32> name;
  uint8_t emperor;  // 1: he is
};

struct stCountryNoteCmd {  // server → client; the text follows
  static constexpr MessageId kId{Command::Country, 32};
  stNullUserCmd head;
};

enum class CountryOffice : uint8_t { Catcher, Catchex, Censor, Censos, Yuanshuai, Zaixiang };

struct CountryOfficer {  // server → client; one id for each office
  static constexpr MessageId idFor(CountryOffice office) {
    return {Command::Country, static_cast<uint8_t>(61 + static_cast<int>(office))};
  }
  stNullUserCmd head;
  FixedText<32> name;
};
using stUpdateCountryCatcherUserCmd = CountryOfficer;
using stUpdateCountryCatchexUserCmd = CountryOfficer;
using stUpdateCountryCensorUserCmd = CountryOfficer;
using stUpdateCountryCensosUserCmd = CountryOfficer;
using stUpdateCountryYuanshuaiUserCmd = CountryOfficer;
using stUpdateCountryZaixiangUserCmd = CountryOfficer;

struct stRtnArmyListUserCmd {  // server → client
  static constexpr MessageId kId{Command::Army, 6};
  struct Army {
    uint32_t id;
    FixedText<32> name, city, general;
    uint32_t captains;
  };
  stNullUserCmd head;
  uint32_t count;  // armies that follow
  uint8_t kind;    // 0: of the country, 1: of a city
};

struct stUpdateCountryAlly {  // server → client
  static constexpr MessageId kId{Command::Ally, 2};
  stNullUserCmd head;
  uint32_t countryId;  // 0: no ally
};

using AllyInfoRequest = EmptyMessage<Command::Ally, 4>;  // client → server

struct stRtnCountryAllyInfo {  // server → client
  static constexpr MessageId kId{Command::Ally, 5};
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

// ---- Lists that the NPC dialogue prints

using GeneralRankRequest = EmptyMessage<Command::Country, 36>;
struct GeneralRank {  // server → client
  static constexpr MessageId kId{Command::Country, 37};
  stNullUserCmd head;
  uint32_t level, experience, neededExperience;
};

using CountryOccupiersRequest = EmptyMessage<Command::Country, 55>;
using HeldCitiesRequest = EmptyMessage<Command::Country, 57>;
struct HeldCities {  // server → client; `count` rows follow
  static constexpr MessageId kId{Command::Country, 58};
  struct Row {
    FixedText<32> first, second;  // a city and its guild, printed in this order
  };
  stNullUserCmd head;
  uint16_t count;
};

using HeldTerritoriesRequest = EmptyMessage<Command::Country, 59>;
struct HeldTerritories {  // server → client; `count` rows follow
  static constexpr MessageId kId{Command::Country, 60};
  struct Row {
    uint32_t unused;
    FixedText<128> territory;
    uint16_t x, y;
    FixedText<32> family;
  };
  stNullUserCmd head;
  uint16_t count;
};

using ArmyListRequest = ByteMessage<Command::Army, 5>;      // 0: of the country, 1: of the city
using ArmyDetailRequest = NumberMessage<Command::Army, 7>;  // the army's id
struct ArmyDetail {                                         // server → client; `count` captains follow
  static constexpr MessageId kId{Command::Army, 8};
  struct Captain {
    FixedText<32> name;
    uint32_t unused;
  };
  stNullUserCmd head;
  FixedText<32> name, city, general;
  uint32_t count;
};

// ---- Client → server, from options of the NPC dialogue

using WarFieldListRequest = ByteMessage<Command::Country, 2>;   // 0: to travel there, 1: to declare war
using WarQueryRequest = ByteMessage<Command::Country, 6>;       // 0: schedule, 1: results, 2: statistics
using CountryInfoRequest = EmptyMessage<Command::Country, 33>;  // king, officers and notice
using CountryNoteRequest = ValueMessage<Command::Country, 32, FixedText<255>>;
using BetrayCountryRequest = EmptyMessage<Command::Country, 10>;
using ArmyLevelRequest = NumberMessage<Command::Country, 20>;
using SilencePlayerRequest = NameMessage<Command::Country, 21>;
using ImprisonPlayerRequest = NameMessage<Command::Country, 34>;
using DismissCityOfficerRequest = EmptyMessage<Command::Country, 39>;
struct OfficeAppointment {  // one id for each of the six offices; the name is sent empty
  static constexpr MessageId idFor(uint8_t office) {
    return {Command::Country, static_cast<uint8_t>(41 + 2 * office)};
  }
  stNullUserCmd head;
  FixedText<32> name;
};
using WeakCountriesRequest = EmptyMessage<Command::Country, 52>;
using LotteryRequest = EmptyMessage<Command::Country, 80>;

using GeneralCandidatesRequest = EmptyMessage<Command::Army, 2>;
using LeaveArmyRequest = EmptyMessage<Command::Army, 9>;
struct RecruitCaptainRequest {
  static constexpr MessageId kId{Command::Army, 12};
  stNullUserCmd head;
  FixedText<32> name;
  uint8_t unused[41];
};

using EndAllianceRequest = NumberMessage<Command::Ally, 3>;  // the ally's country id

#pragma pack(pop)
static_assert(sizeof(GeneralRank) == 18 && sizeof(HeldCities) == 8 && sizeof(HeldCities::Row) == 64);
static_assert(sizeof(HeldTerritories) == 8 && sizeof(HeldTerritories::Row) == 168);
static_assert(sizeof(ArmyDetail) == 106 && sizeof(ArmyDetail::Captain) == 36);
static_assert(sizeof(OfficeAppointment) == 38 && sizeof(RecruitCaptainRequest) == 79);
static_assert(sizeof(stTaxCountryUserCmd) == 11 && sizeof(stFiskCountryUserCmd) == 34);
static_assert(sizeof(stUpdateCountryStarCmd) == 10 && sizeof(stSetCountryDareUserCmd) == 12);
static_assert(sizeof(stUpdateCountryKingUserCmd) == 39 && sizeof(CountryOfficer) == 38);
static_assert(sizeof(stRtnArmyListUserCmd) == 11 && sizeof(stRtnArmyListUserCmd::Army) == 104);
static_assert(sizeof(CountryRanking) == 11 && sizeof(CountryRanking::Entry) == 44);
