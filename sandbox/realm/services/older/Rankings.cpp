// The rankings of the older game's guide, from all its characters and guilds.
#include "protocol/older/PlayerValues.h"
#include "protocol/older/Windows.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderGuilds.h"

namespace realm {
namespace {

// As in "\update10\Ui\排名ID.ini" of the sample data.
int64_t valueOf(uint32_t ranking, Character& character) {
  const OlderSheet& sheet = sheetOf(character);
  switch (ranking) {
    case 1: return character.level;
    // Widening the first term makes the sum 64 bits wide; two large amounts could overflow 32
    // bits.
    case 2: return int64_t{sheet.money} + sheet.storedMoney;
    case 3: return sheet.xu;
    // Any number without a case of its own ranks by reputation, so an unknown one still gets an
    // answer.
    default: return sheet.reputation;
  }
}

// Collects a value and a name for everybody, sorts, and sends as many as the answer has room for.
// Guild funds are handled here because valueOf knows only characters.
void rank(OlderPlayer& player, const AskRanking& question) {
  constexpr uint32_t kGuildFunds = 5;
  const uint32_t ranking = question.value;
  std::vector<std::pair<int64_t, std::string>> all;
  if (ranking == kGuildFunds) {
    for (const OlderGuild& guild : guildsOf(player.world)) all.emplace_back(guild.money, guild.name);
  } else {
    for (Character* const character : player.world.accounts.characters())
      all.emplace_back(valueOf(ranking, *character), character->name);
  }
  // The highest value comes first; equal values are ordered by name, backwards: B before A.
  std::ranges::sort(all, std::greater<>());
  RankingReceived answer{.ranking = static_cast<int32_t>(ranking)};
  for (size_t i = 0; i < std::min(all.size(), std::size(answer.entries)); ++i) {
    // The cap is applied after sorting, so 3,000,000,000 is shown as 2,147,483,647 but keeps its
    // rank.
    answer.entries[i].value = static_cast<int32_t>(std::min<int64_t>(all[i].first, INT32_MAX));
    answer.entries[i].name.set(all[i].second);
  }
  player.send(answer);
}

const Service kRankings{on<AskRanking>(Stage::OlderPlaying, "older-ranking", rank)};

}  // namespace
}  // namespace realm
