#include "model/countries/CCountry.h"
#include "model/mounts/Companions.h"
#include "model/social/OwnTeam.h"
#include "model/social/SocialTies.h"
#include "protocol/Groups.h"
#include "protocol/Relations.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "support/GameTest.h"

namespace {

using PlayerTiesTest = GameTest;

TEST_F(PlayerTiesTest, GuildFriendsTeamAndHorseEndWithTheScene) {
  constexpr uint32_t kMai = 0x207;
  for (const bool reconnects : {false, true}) {
    feed(stUnionBaseInfoCmd{.unionName = fixedText<32>("Thiên Địa")});
    feed(stSeptBaseInfoCmd{.septName = fixedText<32>("Họ Lạc")});
    feed(stRelationStatusCmd{
        .name = fixedText<32>("Mai"), .type = RelationType::Friend, .status = RelationStatus::Accept});
    feed(stAddTeamMemberUserCmd{.teamId = 9, .member = {fixedText<32>("Mai"), false, kMai}});
    feed(HorseDataMessage{.kind = CompanionKind::Horse});
    enterMap("dongjiao", 28, 63);
    EXPECT_TRUE(player().social().guild.joined() && player().social().family.joined())
        << "on the next map, too";
    EXPECT_EQ(player().social().m_relations.size(), 1u);
    EXPECT_TRUE(player().team().FindMember(kMai));
    EXPECT_TRUE(player().companions().horse);

    enterAgain(reconnects);
    EXPECT_FALSE(player().social().guild.joined() || player().social().family.joined()) << reconnects;
    EXPECT_TRUE(player().social().m_relations.empty()) << reconnects;
    EXPECT_FALSE(player().team().FindMember(kMai)) << reconnects;
    EXPECT_FALSE(player().companions().horse) << reconnects;
  }
}

TEST_F(PlayerTiesTest, AWarGoesOnForTheSameCharacter) {
  feed(stSetCountryDareUserCmd{.countryId = 2, .state = 1});
  enterAgain(true);
  EXPECT_TRUE(CCountry::Singleton->IsCountryWarState());
  enterAgain(false);
  EXPECT_TRUE(CCountry::Singleton->IsCountryWarState()) << "logged in by hand";
  enterAgain(false, "Hoa");
  EXPECT_FALSE(CCountry::Singleton->IsCountryWarState());
}

}  // namespace
