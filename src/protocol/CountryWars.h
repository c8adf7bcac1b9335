#pragma once
// Wars between countries, armies, and challenges. The rest about countries is in Countries.h.
#include "protocol/ValueMessage.h"

#pragma pack(push, 1)

// ---- Client → server, each with a country id

using ChangeCountryRequest = NumberMessage<Command::Country, 1>;
using ChangeWarFieldRequest = NumberMessage<Command::Country, 4>;
using DeclareWarRequest = NumberMessage<Command::Country, 5>;
using CounterAttackRequest = NumberMessage<Command::Country, 31>;
struct AllianceRequest {
  static constexpr MessageId kId{Command::Ally, 1};
  stNullUserCmd head;
  uint32_t fromCountryId, countryId;  // the client leaves the first 0
  uint8_t answer;
};

// ---- Server → client. `count` rows follow each list.

struct WarFieldList {
  static constexpr MessageId kId{Command::Country, 3};
  struct Row {
    uint32_t countryId;
    uint8_t state;
  };
  stNullUserCmd head;
  uint32_t count;
  uint8_t toDeclareWar;  // as in the request
};

struct WarResultList {
  static constexpr MessageId kId{Command::Country, 7};
  struct Row {
    uint32_t time, attacker, defender;
    uint8_t result;  // 0: the attack won, 1: it failed, else a counter-attack
    FixedText<32> attackerNote, defenderNote;
  };
  stNullUserCmd head;
  uint32_t count;
};

struct WarStatisticsList {
  static constexpr MessageId kId{Command::Country, 8};
  struct Row {
    uint32_t countryId, warsWon, warsLost, raidsWon, raidsLost;
  };
  stNullUserCmd head;
  uint32_t count;
};

struct WarPlanList {
  static constexpr MessageId kId{Command::Country, 9};
  struct Row {
    uint32_t time;  // of the declaration; the battle is a day later
    uint32_t attacker, defender;
  };
  stNullUserCmd head;
  uint32_t count;
};

using CountryRefusal = NumberMessage<Command::Country, 29>;  // 0: closed to new characters, 1: closed to all

struct WeakCountries {  // a bitmap by country id follows; a weak country's bit is 0
  static constexpr MessageId kId{Command::Country, 53};
  static constexpr size_t kMinimumSize = 8;
  stNullUserCmd head;
};

// ---- Challenges and calls for help

struct ChallengeMessage {  // server → client
  static constexpr MessageId kId{Command::Dare, 1};
  stNullUserCmd head;
  uint8_t unused1[32];
  FixedText<32> challenger;
  uint8_t unused2[36];
  int32_t kind;  // 0: guild, 1: school, 2: family
};

struct HelpCall {  // server → client, and back with the answer
  static constexpr MessageId kId{Command::Dare, 10};
  static constexpr uint8_t kNo = 1, kYes = 2;
  stNullUserCmd head;
  uint32_t callerId;
  int8_t kind;  // 0: the king, 1: the guild master, 2: the head of the family
  uint8_t answer;
  uint8_t place[132];  // only the server reads it
};

// ---- Armies

struct CreateArmyRequest {
  static constexpr MessageId kId{Command::Army, 1};
  stNullUserCmd head;
  FixedText<9> name;
  FixedText<32> general;
};

struct GeneralCandidates {  // server → client
  static constexpr MessageId kId{Command::Army, 2};
  struct Row {
    uint32_t id;
    FixedText<32> name;
  };
  stNullUserCmd head;
  uint32_t count;
};

struct ArmyInvitation {  // server → client, and back with the answer
  static constexpr MessageId kId{Command::Army, 12};
  static constexpr uint8_t kYes = 1, kNo = 2;
  stNullUserCmd head;
  FixedText<32> name;
  FixedText<40> army;
  uint8_t answer;
};

#pragma pack(pop)
static_assert(sizeof(AllianceRequest) == 15 && sizeof(WarFieldList) == 11 &&
              sizeof(WarResultList::Row) == 77 && sizeof(ChallengeMessage) == 110 &&
              sizeof(HelpCall) == 144 && sizeof(CreateArmyRequest) == 47 && sizeof(ArmyInvitation) == 79);
