/*
 * Works out what the social pages show: the order of relations, grades, amounts, and short texts
 * for rankings, terms and honor stars. The functions keep no state of their own. Only
 * applyRelationStatus() changes something, the map it is given, and listedRelations() reads such a
 * map; the others turn single values or a message into a result.
 */
#include "model/social/SocialRules.h"

#include <algorithm>
#include <charconv>
#include <cstdio>

#include "core/text/Trim.h"
#include "model/social/GroupTraits.h"
#include "protocol/Countries.h"

void applyRelationStatus(Relations& relations, const stRelationStatusCmd& status) {
  stRelation& entry = relations[status.name.text()];
  // Worked out before the entry is replaced, since a status other than Online or Offline keeps the
  // presence known so far.
  const bool online =
      status.status == RelationStatus::Online || (status.status != RelationStatus::Offline && entry.online);
  entry = {.name = status.name,
           .type = status.type,
           .intimacy = status.intimacy,
           .extra1 = status.extra1,
           .online = online,
           .extra2 = status.extra2,
           .knightScore = status.knightScore,
           .countryId = status.countryId,
           .unionName = status.unionName};
}

std::vector<const stRelation*> listedRelations(const Relations& relations, RelationType type) {
  std::vector<const stRelation*> listed;
  for (const auto& [name, relation] : relations)
    if (relation.type == type || (type == RelationType::Friend && relation.type == RelationType::Spouse))
      listed.push_back(&relation);
  // false sorts before true, so a spouse comes first even when offline, then the others online,
  // then those offline. The map's name order survives within each group because the sort is
  // stable.
  std::ranges::stable_sort(listed, {}, [](const stRelation* relation) {
    return std::pair(relation->type != RelationType::Spouse, !relation->online);
  });
  return listed;
}

std::string getConnGrade(RelationType type, uint16_t intimacy) {
  constexpr struct {
    uint16_t from;
    const char *marriage, *friendship;
  } kGrades[] = {{3300, "Thần tiên quyến lữ", "Sinh tử chi giao"},
                 {1500, "Vĩnh kết đồng tâm", "Mạc nghịch chi giao"},
                 {180, "Bách niên hảo hợp", "Quân tử chi giao"},
                 {0, "Nhất kiến chung tình", "Điểm đầu chi giao"}};
  if (type != RelationType::Spouse && type != RelationType::Friend) return {};
  // The bounds fall and the last is 0, so a row is always found. A friend with 200 misses 3300 and
  // 1500, reaches 180 and gets "Quân tử chi giao(2000)".
  const auto* grade = std::ranges::find_if(kGrades, [&](const auto& row) { return intimacy >= row.from; });
  return (type == RelationType::Spouse ? grade->marriage : grade->friendship) +
         ("(" + std::to_string(intimacy * 10) + ")");
}

std::optional<uint32_t> donationAmount(std::string text) {
  // Separators go wherever they stand: "10.000" becomes 10000, and "1.5" becomes 15.
  std::erase_if(text, [](char letter) { return letter == '.' || letter == ',' || letter == ' '; });
  uint32_t amount = 0;
  if (std::from_chars(text.data(), text.data() + text.size(), amount).ec == std::errc::result_out_of_range)
    return std::nullopt;
  return amount;
}

std::string groupRankingText(GroupKind kind, const Message& message) {
  constexpr uint32_t kMaxRows = 10;
  const auto* ranking = message.as<CountryRanking>();
  if (!ranking) return {};
  const GroupTraits& traits = traitsOf(kind);
  std::string text = ranking->kind == 1 ? traits.worldRanking : traits.countryRanking;
  int rank = 0;
  // The rows follow the header directly, and at most ten are read, whatever count the message
  // states. The plus hands std::min a value instead of a reference to the record's field.
  for (const auto& row :
       message.list<CountryRanking::Entry>(sizeof *ranking, std::min(+ranking->count, kMaxRows)))
    text += std::to_string(++rank) + ". " + row.name.text() + " (" + traits.standing + " " +
            std::to_string(row.prestige) + ")\n";
  return text;
}

std::string adoptionTermText(uint32_t seconds) {
  char text[32];
  // 3725 gives "01:02:05". Hours aren't split into days, so 90000 gives "25:00:00".
  std::snprintf(text, sizeof text, "%02u:%02u:%02u", seconds / 3600, seconds / 60 % 60, seconds % 60);
  return text;
}

HonorStars honorStars(uint32_t stars) {
  constexpr uint32_t kStarsPerColor = 9, kMostStars = 36;
  constexpr Color3B kColors[] = {{255, 255, 255}, {0, 86, 234}, {255, 222, 3}, {0, 255, 137}};
  if (stars == 0) return {"", kColors[0]};
  // Zero has returned already, as the subtraction would wrap. 10 stars give step 9, the second
  // color with one star; 36 or more give step 35, the last color with nine.
  const uint32_t step = std::min(stars, kMostStars) - 1;
  HonorStars shown{"", kColors[step / kStarsPerColor]};
  for (uint32_t i = 0; i <= step % kStarsPerColor; ++i) shown.text += "★";
  return shown;
}

bool isRulerCaption(std::string_view trimmedCaption) {
  constexpr std::string_view kTitles[] = {"Quốc vương", "Nữ vương", "Hoàng đế", "Nữ hoàng"};
  // Only the ending counts, so other words may stand before the title, but a trailing blank would
  // prevent a match.
  return std::ranges::any_of(kTitles,
                             [&](std::string_view title) { return trimmedCaption.ends_with(title); });
}
