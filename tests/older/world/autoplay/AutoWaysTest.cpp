/*
 * Checks where automatic play goes and fights: around a point, along the graph of a map, on a
 * recorded route or on the spot, and what is left of its target and way when it is switched off.
 * MHMove turns the chosen way into run requests and MHAttack picks a target and uses the skill.
 * Both work with autoState, which holds the status and the current node, and with g_ScenePlaceVN,
 * whose graph and route come from LoadDataMap and LoadNode. The point to stay around is the
 * figure's origin, and it counts only if m_aroundPoint names the present map.
 */
#include "older/world/autoplay/AutoPlayTest.h"

#include "engine/base/App.h"
#include "older/world/Entry.h"
#include "older/world/autoplay/KScenePlaceCVN.h"
#include "older/world/map/FaceBook_link.h"
#include "older/world/unused/SetAutoPlay.h"
#include "protocol/older/Figures.h"

namespace {

TEST_F(AutoPlayTest, AroundAPointOfAnotherMapItFightsWhereItIs) {
  autoOptions->set(Auto::QuanhDiemCK, true);
  // The point is 5000 units away and belongs to map 99, so it has to be ignored, or the monster
  // nearby would be out of range.
  autoOptions->m_aroundPoint = {.map = 99, .x = SmallMap::kX + 5000, .y = SmallMap::kY};
  const int monster = addFigure(NpcKind::kMonster, 60);
  for (int frame = 0; frame < 40; ++frame) autoPlay->update();
  EXPECT_EQ(own.m_TargetNpc, monster);
}

// Whom it followed, the player hasn't chosen. He goes on fighting, though.
TEST_F(AutoPlayTest, WhenItEndsHeFollowsNobody) {
  const int companion = addFigure(NpcKind::kPlayer, 60), monster = addFigure(NpcKind::kMonster, 60);
  // In the same camp the companion is somebody to follow and not an enemy.
  Npc[companion].m_Camp = Npc[companion].m_CurrentCamp = own.m_CurrentCamp;
  for (const int target : {companion, monster}) {
    own.m_AutoFight = 1;
    // One update while it is on, so that the next one notices the end.
    autoPlay->update();
    own.m_AutoFight = 0;
    own.m_TargetNpc = target;
    autoPlay->update();
    EXPECT_EQ(own.m_TargetNpc, target == monster ? monster : 0);
  }
}

TEST_F(AutoPlayTest, WhenItEndsOnlyAWayThatThePlayerHasChosenGoesOn) {
  for (const ChosenBy chosen : {ChosenBy::Map, ChosenBy::AutoPlay}) {
    own.m_AutoFight = 1;
    // Both ways have the same goal; only who chose it differs, and that alone decides whether it
    // outlasts automatic play.
    ASSERT_TRUE(g_fp->goTo(SmallMap::kX + 700, SmallMap::kY, chosen));
    autoPlay->update();
    own.m_AutoFight = 0;
    autoPlay->update();
    EXPECT_EQ(g_fp->isFollowing(), chosen == ChosenBy::Map);
  }
}

TEST_F(AutoPlayTest, WithoutGettingNearerItGoesSomewhereElse) {
  // The same three numbers mean no progress. Four such calls are tolerated and the fifth reports
  // it.
  for (const bool lags : {false, false, false, false, true})
    EXPECT_EQ(g_ScenePlaceVN->IsLagMoving(1000, 2000, 1000), lags);
}

TEST_F(AutoPlayTest, FindsItsWayInTheGraph) {
  // After the first part come the nodes 0 to 3 and then the links between them. Node 3 has no
  // link, and the last link names a node 77 that doesn't exist and must be left out.
  folder.write("maps/CityMaps/City37.map", "5,6\n\n0,0\n100,0\n100,100\n900,900\n\n0,1\n1,2\n2,77\n");
  engine::app().files.setSearchPaths({folder.path()});
  ASSERT_TRUE(g_ScenePlaceVN->LoadDataMap(37));
  EXPECT_TRUE(g_ScenePlaceVN->Dijkstra(0, 2));
  EXPECT_FALSE(g_ScenePlaceVN->Dijkstra(0, 3));
  autoState->m_nCurNode = 0;
  g_ScenePlaceVN->GetNextNode(true);
  EXPECT_EQ(autoState->m_nCurNode, 1);
  // From 1 it goes on to 2. The link to 77 doesn't count, so the next call can only turn back to
  // 1.
  g_ScenePlaceVN->GetNextNode(true);
  g_ScenePlaceVN->GetNextNode(true);
  EXPECT_EQ(autoState->m_nCurNode, 1);  // a dead end: back again
  EXPECT_FALSE(g_ScenePlaceVN->LoadDataMap(999));
}

// The ranges are in map units, but players take them for steps.
TEST_F(AutoPlayTest, WithSmallRangesItFightsBesideItsPlace) {
  for (const Auto range : {Auto::PhamViMapEdit, Auto::FightNearEdit, Auto::KhoangCachTheoSauEdit})
    autoOptions->set(range, std::string("5"));
  g_ScenePlaceVN->LoadDataMap(SmallMap::kId);
  autoOptions->set(Auto::QuanhDiemCK, true);
  autoOptions->m_aroundPoint.map = SmallMap::kId;
  // The origin is 60 units to the left and the monster 60 to the right, so they are 120 apart.
  // Taken literally, a range of 5 would exclude it.
  own.m_OriginX = SmallMap::kX - 60;
  own.m_OriginY = SmallMap::kY;
  const int monster = addFigure(NpcKind::kMonster, 60);
  // The first call chooses the monster and the second uses the skill, without a run in between.
  for (int call = 0; call < 2; ++call) autoPlay->MHAttack();
  EXPECT_EQ(own.m_TargetNpc, monster);
  EXPECT_EQ(count(kSkill), 1) << "he needn't run into it";

  autoOptions->set(Auto::TheoSauDTCK, true);
  const int captain = addFigure(NpcKind::kPlayer, 60);
  feedBytes(OlderTeam{.captain = Npc[captain].m_ID, .members = {own.m_ID}}.message());
  sent.clear();
  autoPlay->MHMove();
  EXPECT_EQ(count(kRun), 0) << "he is beside his captain";
}

TEST_F(AutoPlayTest, AtItsPlaceItSitsDownOrCircles) {
  autoOptions->set(Auto::QuanhDiemCK, true);
  autoOptions->m_aroundPoint.map = SmallMap::kId;
  own.GetMpsPos(&own.m_OriginX, &own.m_OriginY);
  own.m_Doing = Doing::kStand;
  // On horseback he can't sit down. The counts add up: none after the first round, one after the
  // second.
  for (const uint8_t rides : {1, 0}) {
    own.m_RideHorse = rides;
    autoState->m_nStatus = AutoStatus::Free;
    autoPlay->MHMove();
    EXPECT_EQ(count(kSit), !rides);
  }
  autoOptions->set(Auto::QuayQuaiCK, true);
  // Offsets from the origin: four corners at 160, four at 92, then the middle. Each round puts him
  // on the corner just ordered, as the next order depends on his having arrived.
  constexpr POINT kPlaces[] = {{-160, 0}, {0, -160}, {160, 0}, {0, 160}, {-92, 0},
                               {0, -92},  {92, 0},   {0, 92},  {0, 0}};
  for (const POINT& place : kPlaces) {
    const int x = own.m_OriginX + static_cast<int>(place.x), y = own.m_OriginY + static_cast<int>(place.y);
    sent.clear();
    for (int call = 0; call < 3 && sent.empty(); ++call) autoPlay->MHMove();
    // The colons are needed because testing::Test has a member named Run, which would hide the
    // message.
    EXPECT_EQ(sent, std::vector<std::string>{olderBytes(::Run{.x = x, .y = y})});
    own.SetPos(x, y);
  }
  sent.clear();
  autoPlay->MHMove();
  EXPECT_EQ(count(kSit), 1);

  own.SetPos(own.m_OriginX + 400, own.m_OriginY);
  autoState->m_nStatus = AutoStatus::Chosen;  // after a fight
  autoState->m_nCurNodeStep = -1;
  sent.clear();
  for (int call = 0; call < 3 && sent.empty(); ++call) autoPlay->MHMove();
  EXPECT_EQ(sent, std::vector<std::string>{olderBytes(::Run{.x = own.m_OriginX, .y = own.m_OriginY})})
      << "first back to the point: a corner may lie in water";
}

// Without a target it follows the graph of the map, stays around its place, walks its route or stands still.
TEST_F(AutoPlayTest, GoesWhereItsWayOfMovingLeads) {
  struct Point {
    int x, y;
  };
  // The three goals lie 300 units from the player in different directions, so the run request
  // tells which way was followed.
  constexpr Point kNode{SmallMap::kX, SmallMap::kY - 300}, kPlace{SmallMap::kX + 300, SmallMap::kY},
      kRoute{SmallMap::kX - 300, SmallMap::kY};
  // The small map has the number 7, hence the file name. The second node is far off, so the first
  // is the one to begin with.
  folder.write("maps/CityMaps/City7.map", textf("5,6\n\n%d,%d\n9000,9000\n\n0,1\n", kNode.x, kNode.y));
  engine::app().files.setSearchPaths({folder.path()});
  ASSERT_TRUE(g_ScenePlaceVN->LoadDataMap(SmallMap::kId));
  g_ScenePlaceVN->LoadNode(textf("%d,%d", kRoute.x, kRoute.y));
  autoOptions->m_aroundPoint.map = SmallMap::kId;
  own.m_OriginX = kPlace.x;
  own.m_OriginY = kPlace.y;
  const std::pair<Auto, std::optional<Point>> cases[] = {{Auto::DCNgauNhienCK, std::nullopt},
                                                         {Auto::DanhBanDoCK, kNode},
                                                         {Auto::QuanhDiemCK, kPlace},
                                                         {Auto::DanhTheoToaDoCK, kRoute}};
  for (const auto& [way, goal] : cases) {
    // Nothing clears the way of the round before, so setting one has to displace the other.
    autoOptions->set(way, true);
    autoState->m_nCurNode = -1;
    sent.clear();
    for (int call = 0; call < 3; ++call) autoPlay->MHMove();  // it gives an order every third time
    std::vector<std::string> orders;
    if (goal) orders = {olderBytes(::Run{.x = goal->x, .y = goal->y})};
    EXPECT_EQ(sent, orders) << static_cast<int>(way);
  }
}

TEST_F(AutoPlayTest, GoesRoundItsRouteWithoutHunting) {
  const int places[] = {SmallMap::kX, SmallMap::kX + 300};
  g_ScenePlaceVN->LoadDataMap(SmallMap::kId);
  g_ScenePlaceVN->LoadNode(textf("%d,%d %d,%d", places[0], SmallMap::kY, places[1], SmallMap::kY));
  autoOptions->set(Auto::DanhTheoToaDoCK, true);
  autoOptions->set(Auto::FightNpcCK, false);
  for (const int at : {0, 1, 0}) {
    own.SetPos(places[at], SmallMap::kY);
    // MHAttack takes part because it shares autoState with MHMove: with hunting off it mustn't
    // disturb the walk to the other place.
    for (int call = 0; call < 6; ++call) {
      autoPlay->MHMove();
      autoPlay->MHAttack();
    }
    EXPECT_EQ(autoState->m_nCurNode, 1 - at);
  }
}

// The list of places may be one for another map, and this map may have no graph.
TEST_F(AutoPlayTest, FightsWhereItIsIfItsWayLeadsNowhere) {
  g_ScenePlaceVN->LoadDataMap(SmallMap::kId);
  // The only place of the route is far outside this map and no graph has been written, so neither
  // way has a goal.
  g_ScenePlaceVN->LoadNode("90000,90000");
  const int monster = addFigure(NpcKind::kMonster, 60);
  for (const Auto way : {Auto::DanhTheoToaDoCK, Auto::DanhBanDoCK}) {
    autoOptions->set(way, true);
    autoState->m_nStatus = AutoStatus::Going;  // after a captain who is gone
    own.m_TargetNpc = 0;
    for (int call = 0; call < 40; ++call) {
      autoPlay->MHMove();
      autoPlay->MHAttack();
    }
    EXPECT_EQ(own.m_TargetNpc, monster) << static_cast<int>(way);
  }
}

TEST_F(AutoPlayTest, SparesGoldenMonstersAndDoesNotFightBesideABoss) {
  autoOptions->set(Auto::OverTargetCK, true);
  const int golden = addFigure(NpcKind::kMonster, 60), plain = addFigure(NpcKind::kMonster, 300);
  // The golden one is nearer, 60 against 300. It is passed over for the plain one, but a boss
  // there keeps him from fighting at all.
  for (const int type : {GoldType::kLastYellow, GoldType::kBoss}) {
    Npc[golden].m_Gold.SetGoldCurrentType(type);
    Npc[golden].m_CurrentLife = 100;  // without a table, it has none
    *autoPlay = {};
    own.m_TargetNpc = 0;
    for (int call = 0; call < 20; ++call) autoPlay->MHAttack();
    EXPECT_EQ(own.m_TargetNpc, type == GoldType::kBoss ? 0 : plain);
  }
}

// Only to the point that it fights around, not to one of an earlier day.
TEST_F(AutoPlayTest, SearchesALongWayBackAfterSomeOrders) {
  autoOptions->m_aroundPoint.map = SmallMap::kId;
  g_ScenePlaceVN->LoadDataMap(SmallMap::kId);
  g_ScenePlaceVN->LoadNode(textf("%d,%d", SmallMap::kX + 700, SmallMap::kY));
  own.m_OriginX = SmallMap::kX + 700;
  own.m_OriginY = SmallMap::kY;
  const std::pair<Auto, int> cases[] = {{Auto::DanhTheoToaDoCK, 50}, {Auto::QuanhDiemCK, 22}};
  for (const auto& [way, expected] : cases) {
    *autoPlay = {};
    autoOptions->set(way, true);
    int calls = 0;
    // Each call puts him 20 units nearer, so he never seems stuck. The route runs into the 50
    // calls without a word. Around the point he speaks at call 22, still 960 units away (700 + 700
    // - 440).
    while (own.m_ChatText.empty() && calls < 50) {
      own.SetPos(SmallMap::kX - 700 + 20 * ++calls, SmallMap::kY);
      autoPlay->MHMove();
    }
    EXPECT_EQ(calls, expected);
  }
  EXPECT_NE(own.m_ChatText.find("tìm đường về vị trí cũ"), std::string::npos);
}

TEST_F(AutoPlayTest, RecordsItsRoute) {
  constexpr int kRecord = 8;
  ask(request::SetAutoPlay{kRecord, 1});
  // Entered between start and end, so that its presence in the file shows that ending the
  // recording saves it.
  Player[1].m_RecordedRoute.WriteInteger(1, 2, 4321);
  ask(request::SetAutoPlay{kRecord, 0});
  constexpr int kWalk = 7;
  Player[1].m_AutoRouteIndex = 5;
  ask(request::SetAutoPlay{kWalk, 1});
  EXPECT_EQ(Player[1].m_AutoRouteIndex, 0) << "it begins at the nearest point";
  // The file is named after the id of the player's name, which the fixture sets to "Lan".
  EXPECT_NE(folder.read(textf("vq50ai/%u_Pos.txt", g_FileName2Id("Lan"))).find("4321"), std::string::npos);
}

}  // namespace
