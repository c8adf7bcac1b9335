#pragma once
// Guilds ("union") and families ("sept"), and the towns and NPCs that they hold.
#include "protocol/ValueMessage.h"

// ---- Client → server, from options of the NPC dialogue

using GuildWarRequest = EmptyMessage<Command::Union, 17>;
using GuildWarChoiceRequest = ByteMessage<Command::Union, 19>;  // 0 or 1
using GuildRankingRequest = ByteMessage<Command::Union, 20>;    // 0: within the country, 1: in the world
using GuildFundsQuery = EmptyMessage<Command::Union, 23>;
using GuildGiveUpCityRequest = EmptyMessage<Command::Union, 26>;
using DismissCityLordRequest = EmptyMessage<Command::Union, 32>;

using FamilyRankingRequest = ByteMessage<Command::Sept, 18>;  // as GuildRankingRequest
using FamilyExperienceRequest = EmptyMessage<Command::Sept, 29>;

using AttackTownRequest = NumberMessage<Command::Dare, 6>;
using TownTaxRequest = EmptyMessage<Command::Dare, 7>;

using NpcProtectionFeeRequest = NumberMessage<Command::NpcDare, 2>;  // the NPC's type id

#pragma pack(push, 1)
struct NpcClaimRequest {
  static constexpr MessageId kId{Command::NpcDare, 3};
  stNullUserCmd head;
  uint8_t kind;  // 0 or 1
  uint32_t npcTypeId;
};
#pragma pack(pop)
static_assert(sizeof(NpcClaimRequest) == 11);
