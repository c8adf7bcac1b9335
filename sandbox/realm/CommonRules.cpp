/*
 * Stateless helpers that word a refusal, divide the experience for a kill, check names and number
 * the days.
 */
#include "sandbox/realm/CommonRules.h"

#include <algorithm>
#include <ctime>
#include <numeric>

#include "core/text/OneLine.h"

namespace realm {

std::string refusalOfBlocked(const std::string& name) { return name + " không nhận lời của bạn."; }

// An amount of 100 with weights 1 and 3 grows to 120 for two members and is split into 30 and 90.
std::vector<uint32_t> shareExperience(uint32_t amount, const std::vector<uint64_t>& weights) {
  constexpr uint64_t kBonusPercent = 20;  // for each companion
  std::vector<uint32_t> shares;
  shares.reserve(weights.size());
  const uint64_t all = std::accumulate(weights.begin(), weights.end(), uint64_t{0});
  const uint64_t total = amount * (100 + kBonusPercent * (weights.size() - 1)) / 100;
  // Division rounds down and all weights may be zero, so every member gets at least 1.
  for (const uint64_t weight : weights)
    shares.push_back(static_cast<uint32_t>(std::max<uint64_t>(all ? total * weight / all : 0, 1)));
  return shares;
}

bool isUsableName(std::string_view name) {
  // UTF-8 continuation bytes are skipped, so a two-byte letter counts once.
  const auto beginsLetter = [](unsigned char byte) { return (byte & 0xC0) != 0x80; };
  return std::ranges::count_if(name, beginsLetter) >= 2 && !name.starts_with(' ') && !name.ends_with(' ') &&
         oneLine(name) == name;
}

int64_t today() {
  // Moves the change of day to 17:00 UTC, which is midnight at UTC+7.
  constexpr int64_t kAheadOfUtc = 7 * 3600, kDay = 24 * 3600;
  return (Clock::wallSeconds() + kAheadOfUtc) / kDay;
}

}  // namespace realm
