#pragma once
// Experience for the time spent offline, and the daily VIP reward.
#include "protocol/ValueMessage.h"

inline constexpr int kOfflineExpOptions = 3;  // the first is free, the others cost gold

using OfflineExpRequest = EmptyMessage<Command::OfflineExp, 1>;
using OfflineExpClaim = ByteMessage<Command::OfflineExp, 3>;  // the option
using VipRewardRequest = EmptyMessage<Command::Country, 79>;

#pragma pack(push, 1)
struct stOfflineExpInfoCmd {  // server → client
  static constexpr MessageId kId{Command::OfflineExp, 2};
  stNullUserCmd head;
  uint32_t minutes;
  uint32_t maxMinutes;                   // 0: not shown
  uint8_t sealed;                        // the character is at its level cap and can't collect
  uint32_t percent[kOfflineExpOptions];  // 0: a paid option is not offered
  uint32_t price[kOfflineExpOptions];
  uint64_t experience[kOfflineExpOptions];
};
#pragma pack(pop)
static_assert(sizeof(stOfflineExpInfoCmd) == 63);
