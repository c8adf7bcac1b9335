#pragma once
// Client → server: requests that only an NPC's dialogue sends. The server answers with chat lines, items or a
// change of map.
#include "protocol/ValueMessage.h"

using MoreExperienceRequest = EmptyMessage<Command::Property, 38>;
using GoTrainingRequest = NumberMessage<Command::Property, 40>;  // 1 to 9
using GoInstanceRequest = NumberMessage<Command::Property, 51>;  // 1 to 3

using FreeGiftRequest = ByteMessage<Command::Trade, 24>;  // 0: gold; else the kind of item
using FreeGoldQuery = EmptyMessage<Command::Trade, 26>;

using MarriageRequest = ByteMessage<Command::Relation, 4>;

using FoundSchoolRequest = EmptyMessage<Command::School, 3>;
using MasterTributeRequest = ByteMessage<Command::School, 13>;      // 0: query, 1: collect
using ApprenticeTributeRequest = ByteMessage<Command::School, 14>;  // 0: query, 2: pay

using GoldExchangeQuery = EmptyMessage<Command::Gold, 8>;

#pragma pack(push, 1)
struct CompetitionRequest {
  static constexpr MessageId kId{Command::Competition, 2};
  stNullUserCmd head;
  uint32_t value = 100;
  uint8_t unused;
};
#pragma pack(pop)
static_assert(sizeof(CompetitionRequest) == 11);

using BuyCartoonPetRequest = NumberMessage<Command::Cartoon, 1, true>;  // the kind of pet
using SellCartoonPetRequest = NumberMessage<Command::Cartoon, 14>;      // the pet's id

using DragonSpiritRequest = EmptyMessage<Command::Spirit, 1>;
using TigerSpiritRequest = EmptyMessage<Command::Spirit, 2>;

using PrisonReleaseRequest = EmptyMessage<Command::Prison, 1>;
using LeavePrisonRequest = EmptyMessage<Command::Prison, 4>;

using ReferrerRewardRequest = ByteMessage<Command::Referral, 2>;  // 0: query
using ReferredRewardRequest = ByteMessage<Command::Referral, 3>;  // 0: query

using ReturnTempleBricksRequest = EmptyMessage<Command::Ranking, 3>;

using EnterMaleHotSpringRequest = EmptyMessage<Command::HotSpring, 1>;
using EnterFemaleHotSpringRequest = EmptyMessage<Command::HotSpring, 2>;
using LeaveHotSpringRequest = EmptyMessage<Command::HotSpring, 4>;

using RebirthRequest = EmptyMessage<Command::Rebirth, 1>;
using HorseTrainingRequest = NumberMessage<Command::HorseTraining, 1>;  // the grade: 0, 1, 2 or 4

using OpenInstanceRequest = NumberMessage<Command::Instance, 1>;
using EnterInstanceRequest = NumberMessage<Command::Instance, 2>;
using LeaveInstanceRequest = EmptyMessage<Command::Instance, 3>;

using JoinRaceRequest = EmptyMessage<Command::Race, 1>;
using WithdrawFromRaceRequest = EmptyMessage<Command::Race, 2>;
using NextRaceRequest = NumberMessage<Command::Race, 3>;
