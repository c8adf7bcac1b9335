#pragma once
// Command 37: the player's own cartoon pets. Buying and selling are in NpcServices.h, the pets of other
// players in Adoption.h.
#include "protocol/ValueMessage.h"

namespace CartoonState {
enum : uint8_t { PutAway = 0, Following = 1, Waiting = 2, Adopted = 3 };  // the last two are training
}

#pragma pack(push, 1)

struct CartoonRecord {
  FixedText<32> name;
  uint32_t npcId;
  uint8_t unused36[36];
  uint8_t level;
  uint32_t exp, nextLevelExp;
  uint32_t drawableExp;  // earned in training, for the owner
  uint8_t state;         // a CartoonState
  FixedText<32> adopter;
  int32_t trainingSeconds;  // left
  uint32_t spirit, maxSpirit;
  uint8_t unused130[4];
  uint8_t autoRepair;  // 1: on
};
static_assert(sizeof(CartoonRecord) == 135 && offsetof(CartoonRecord, trainingSeconds) == 118);

// ---- Server → client

struct stAddCartoonCmd {  // a new or changed pet
  static constexpr MessageId kId{Command::Cartoon, 2};
  stNullUserCmd head;
  uint8_t flag;  // kept with the pet, not read
  uint32_t id;
  CartoonRecord record;
};

struct stRemoveCartoonCmd {
  static constexpr MessageId kId{Command::Cartoon, 3};
  stNullUserCmd head;
  uint32_t id;
};

struct stHpExpCartoonCmd {
  static constexpr MessageId kId{Command::Cartoon, 16};
  stNullUserCmd head;
  uint32_t id, spirit, exp;
};

using CartoonNotice = EmptyMessage<Command::Cartoon, 17>;  // has no effect

struct AdoptionOffer {  // a friend asks the player to adopt a pet
  static constexpr MessageId kId{Command::Cartoon, 18};
  stNullUserCmd head;
  uint32_t offerId;
  FixedText<32> friendName;
};

// ---- Client → server. The single value is the pet's id.

using CartoonFollowRequest = NumberMessage<Command::Cartoon, 4, true>;  // 0: call the follower back
using StartTrainingRequest = NumberMessage<Command::Cartoon, 5, true>;
using EndTrainingRequest = EmptyMessage<Command::Cartoon, 8, true>;
using DrawCartoonExpRequest = NumberMessage<Command::Cartoon, 9, true>;

struct RenameCartoonRequest {
  static constexpr MessageId kId{Command::Cartoon, 10};
  static constexpr bool kStamped = true;
  stNullUserCmd head;
  uint32_t id;
  FixedText<32> name;
};

struct BuyTrainingTimeRequest {
  static constexpr MessageId kId{Command::Cartoon, 15};
  static constexpr bool kStamped = true;
  static constexpr uint32_t kSecondsPerDong = 144;  // of gold
  stNullUserCmd head;
  uint32_t id, seconds;
};

struct AdoptionAnswer {
  static constexpr MessageId kId{Command::Cartoon, 19};
  static constexpr bool kStamped = true;
  stNullUserCmd head;
  uint32_t offerId;
  uint8_t accepted;
};

struct AutoRepairRequest {
  static constexpr MessageId kId{Command::Cartoon, 20};
  static constexpr bool kStamped = true;
  stNullUserCmd head;
  uint32_t id;
  uint8_t on;
};

#pragma pack(pop)
static_assert(sizeof(stAddCartoonCmd) == 146 && sizeof(stHpExpCartoonCmd) == 18 &&
              sizeof(AdoptionOffer) == 42 && sizeof(RenameCartoonRequest) == 42 &&
              sizeof(BuyTrainingTimeRequest) == 14 && sizeof(AdoptionAnswer) == 11 &&
              sizeof(AutoRepairRequest) == 11);
