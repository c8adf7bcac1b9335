#pragma once
// Rules that aren't a game's own: the services of both games use them.
#include <chrono>
#include <map>
#include <string>
#include <vector>

#include "sandbox/realm/State.h"

namespace realm {

// ---- What players ask each other

enum class Wish : uint8_t {
  Friend,
  TeamMember,
  JoinTeam,
  GuildMember,
  JoinGuild,
  FamilyMember,
  JoinFamily,
  Trade
};

// An answer counts only if that player was asked within the last minute, and once.
inline constexpr std::chrono::seconds kAnswerTime{60};
inline constexpr Unsaved<std::map<std::pair<Wish, uint32_t>, Clock::time_point>> kWishes;  // of who is asked

template <class AnyPlayer>
void rememberWish(Wish wish, const AnyPlayer& asker, const AnyPlayer& asked) {
  kWishes.of(asked)[{wish, asker.id}] = Clock::now() + kAnswerTime;
}
template <class AnyPlayer>
bool takeWish(Wish wish, const AnyPlayer& asker, const AnyPlayer& asked) {
  const auto found = kWishes.of(asked).extract({wish, asker.id});
  return found && Clock::now() < found.mapped();
}

std::string refusalOfBlocked(const std::string& name);  // for who is on that player's black list

// ---- Teams

// What each member gets of the experience for a kill; more in all with each companion.
std::vector<uint32_t> shareExperience(uint32_t amount, const std::vector<uint64_t>& weights);

// ---- Names and days

// Letters of any alphabet that can be seen, and nothing that looks like a blank at an end or twice.
bool isUsableName(std::string_view);

int64_t today();  // grows by one at midnight in Vietnam

}  // namespace realm
