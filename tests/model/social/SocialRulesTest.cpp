/*
 * Checks the rules behind relations, families and guilds: grades, the order of lists, ranks,
 * donations, stars and ranking texts. Some tests run a table of cases through one function. The
 * list and member tests send a series of changes first, because the order and the online state
 * depend on what came before.
 */
#include "model/social/SocialRules.h"

#include <gtest/gtest.h>

#include "model/text/Vietnamese.h"
#include "protocol/Countries.h"
#include "protocol/MessageBuilder.h"

namespace {

TEST(SocialRules, GradesFollowTheIntimacy) {
  using enum RelationType;
  const struct {
    RelationType type;
    uint16_t intimacy;
    const char* text;
  } cases[] = {{Friend, 179, "Điểm đầu chi giao(1790)"},   {Friend, 180, "Quân tử chi giao(1800)"},
               {Friend, 1499, "Quân tử chi giao(14990)"},  {Spouse, 1500, "Vĩnh kết đồng tâm(15000)"},
               {Spouse, 3299, "Vĩnh kết đồng tâm(32990)"}, {Spouse, 65535, "Thần tiên quyến lữ(655350)"},
               {Friend, 3300, "Sinh tử chi giao(33000)"},  {Enemy, 200, ""}};
  // The text shows ten times the intimacy, so 65535 reads 655350, which no longer fits 16 bits. A
  // friend's grade changes between 179 and 180, and an enemy has none.
  for (const auto& c : cases) EXPECT_EQ(getConnGrade(c.type, c.intimacy), c.text);
}

TEST(SocialRules, FriendsBeginWithTheSpouseAndThenThoseOnline) {
  Relations relations;
  const auto add = [&](const char* name, RelationType type, RelationStatus status) {
    applyRelationStatus(relations, {.name = fixedText<32>(name), .type = type, .status = status});
  };
  add("A", RelationType::Friend, RelationStatus::Accept);
  add("Bo", RelationType::Friend, RelationStatus::Online);
  add("Bo", RelationType::Friend, RelationStatus::Update);  // stays online
  add("B", RelationType::Friend, RelationStatus::Online);
  add("C", RelationType::Enemy, RelationStatus::Online);
  add("Z", RelationType::Spouse, RelationStatus::Offline);
  std::string order;
  for (const stRelation* relation : listedRelations(relations, RelationType::Friend))
    order += relation->name.text() + " ";
  // Z leads as the spouse although offline. B stands before Bo by name although it was added
  // later, A comes last because it is not online, and the enemy C is left out.
  EXPECT_EQ(order, "Z B Bo A ");
}

TEST(SocialRules, MembersAreOrderedByFamilyAndLeaveOutThePlayer) {
  Group guild{GroupKind::Guild};
  for (const GroupMember& member :
       {GroupMember{"A", "", "Lê"}, {"B", "", "Bùi"}, {"C", "", ""}, {"D", "", "Bùi"}, {"Me", ""}})
    guild.applyChange(MemberChange::Online, member);
  std::string order;
  for (const GroupMember* member : guild.membersBeside("Me")) order += member->name;
  // C has no family and comes first; B and D share one and are ordered by name, before the family
  // of A.
  EXPECT_EQ(order, "CBDA");
}

TEST(SocialRules, AMemberStaysOnlineUntilToldOtherwise) {
  Group family{GroupKind::Family, {.name = "Họ Lê", .leader = "An"}};
  // Each call changes the same member, so a step builds on the one before it: Updated meets the
  // member once online and once away, and must keep either state.
  const auto after = [&](MemberChange change) {
    family.applyChange(change, {.name = "An"});
    const auto member = family.members.find("An");
    return member == family.members.end() ? "gone" : member->second.online ? "online" : "away";
  };
  const std::pair<MemberChange, std::string> steps[] = {{MemberChange::Online, "online"},
                                                        {MemberChange::Updated, "online"},
                                                        {MemberChange::Offline, "away"},
                                                        {MemberChange::Updated, "away"},
                                                        {MemberChange::Removed, "gone"}};
  for (const auto& [change, state] : steps) EXPECT_EQ(after(change), state);
  // An was removed by the last step, so the rank comes from the group's leader name and not from
  // its members.
  EXPECT_EQ(family.rankLabel("An"), "Tộc Trưởng");
  EXPECT_EQ(family.rankLabel("Bo"), "");
}

TEST(SocialRules, ADonationMustFitTheRequest) {
  const struct {
    const char* text;
    std::optional<uint32_t> amount;
  } cases[] = {{"1500", 1500},    {" 12 lượng", 12}, {"10.000", 10000}, {"10,000 000", 10000000},
               {"x5", 0},         {"-5", 0},         {"", 0},           {"4294967295", 4294967295},
               {"4294967297", {}}};
  // Spaces, dots and commas between digits are skipped, and a text that starts with another sign
  // gives 0. 4294967297 would wrap to 1 in 32 bits, so it gives no amount at all.
  for (const auto& c : cases) EXPECT_EQ(donationAmount(c.text), c.amount) << c.text;
}

TEST(SocialRules, StarsChangeColorEveryNine) {
  constexpr Color3B kPlain{255, 255, 255}, kBlue{0, 86, 234}, kGold{255, 222, 3}, kGreen{0, 255, 137};
  const struct {
    uint32_t stars;
    size_t shown;
    Color3B color;
  } cases[] = {{0, 0, kPlain},  {9, 9, kPlain},  {10, 1, kBlue},  {22, 4, kGold},
               {28, 1, kGreen}, {35, 8, kGreen}, {36, 9, kGreen}, {200, 9, kGreen}};
  for (const auto& c : cases) {
    // A star takes more than one byte, so the size is compared in whole stars. 22 is two full
    // nines and 4 more, which shows 4 in the third color; from 36 on it stays at nine green ones.
    EXPECT_EQ(honorStars(c.stars).text.size(), c.shown * std::string("★").size()) << c.stars;
    EXPECT_TRUE(honorStars(c.stars).color == c.color) << c.stars;
  }
}

TEST(SocialRules, ARankingLineHasAtMostTenRows) {
  MessageBuilder ranking(CountryRanking{.kind = 1, .count = 50}, kFamilyMessages.ranking);
  // The header claims 50 rows but none follow, so only the title is written.
  EXPECT_EQ(groupRankingText(GroupKind::Family, ranking.message()), "BXH Gia tộc thế giới:\n");
  for (uint32_t i = 0; i < 12; ++i) ranking.add(CountryRanking::Entry{fixedText<32>("Lê"), 100 - i});
  // The tenth entry has i = 9 and so the value 91; the two after it are left out.
  EXPECT_TRUE(groupRankingText(GroupKind::Family, ranking.message()).ends_with("\n10. Lê (Thanh danh 91)\n"));
}

// 360125 s are 100 hours, 2 minutes and 5 seconds; the hours are not turned into days.
TEST(SocialRules, TermsKeepTheirHours) { EXPECT_EQ(adoptionTermText(360'125), "100:02:05"); }

TEST(SocialRules, NamesWithADotBelowAreComposed) {
  EXPECT_EQ(zeltext::composeNFC("Vie\u0302\u0323t Đa\u0306\u0323ng"), "Việt Đặng");
}

}  // namespace
