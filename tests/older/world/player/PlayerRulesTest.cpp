/*
 * Checks how the client's own player takes in messages of the server and turns wishes of the
 * interface into requests. Entering the sample world comes first; a test then feeds messages or
 * asks for something, and compares the values of the player, his figure and his items, or the
 * bytes in sent and the texts in client.texts. Because sent keeps growing, it is cleared right
 * before a step whose requests are counted. Much of the state lies in globals such as Item,
 * friendStore and autoOptions, so the order of the steps within a test matters.
 */
#include <algorithm>

#include "older/world/SampleWorld.h"
#include "older/world/autoplay/AutoOptions.h"
#include "older/world/autoplay/AutoPlayRequests.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/KItem.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/player/DialogState.h"
#include "older/world/player/FriendStore.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/RoleRecords.h"
#include "older/world/player/ServiceRequests.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/skills/KSkillManager.h"
#include "older/world/unused/SetAutoPlay.h"
#include "protocol/older/Entry.h"
#include "protocol/older/Figures.h"
#include "protocol/older/PlayerItems.h"
#include "protocol/older/PlayerValues.h"
#include "protocol/older/Scripts.h"
#include "protocol/older/Teams.h"

namespace {

struct PlayerRulesTest : SampleWorldTest {
  PlayerRulesTest() { enter({.peaceful = true}); }
  // These two flags are globals outside the world. A question left open by one test would
  // otherwise still count as active in the next.
  ~PlayerRulesTest() override { g_bUISelIntelActiveWithServer = g_bUISpeakActiveWithServer = 0; }
  KPlayer& player = Player[1];

  // The number includes the captain. GetInfo fails without a team, which counts as 0 here.
  int members() {
    KUiPlayerTeam team;
    return player.m_cTeam.GetInfo(&team) ? team.members : 0;
  }
  // Builds the head of a question with two answers. The text follows it as data, split by bars
  // into the question and its answers, and dataLength has to match its size in bytes, not in
  // letters.
  static PLAYER_SCRIPTACTION_SYNC question(uint8_t answered, std::string_view data) {
    return {.kind = ScriptActionKind::kQuestion,
            .count = 2,
            .answered = answered,
            .dataLength = static_cast<int32_t>(data.size())};
  }
  // This hides the free function of the same name, which is why queries and requests in this
  // fixture are written with ::ask.
  void ask(uint8_t answered, std::string_view data) { feed(question(answered, data), data); }
};

TEST_F(PlayerRulesTest, PkValueHasBounds) {
  // Values outside 0 to 10 are moved to the nearer end: 15 becomes 10 and -3 becomes 0.
  feed(PkValueChanged{.value = 15});
  EXPECT_EQ(player.m_cPK.GetPKValue(), 10);
  feed(PkValueChanged{.value = -3});
  EXPECT_EQ(player.m_cPK.GetPKValue(), 0);
}

// Windows measure with it how soon a key is pressed again.
TEST_F(PlayerRulesTest, TheWorldsClockCountsSeconds) {
  const auto seconds = [] { return ::ask(query::WorldSeconds{}); };
  const int before = seconds();
  // The clock advances with the main loop, 18 ticks to a second, so 36 ticks are 2 seconds.
  for (int tick = 0; tick < 36; ++tick) g_SubWorldSet->MainLoop();
  EXPECT_EQ(seconds(), before + 2);
}

TEST_F(PlayerRulesTest, ThePkValueOutlivesAnotherEntry) {
  feed(PkValueChanged{.value = 5});
  // Entering again keeps the value. It is closing the world that resets it, as the last test
  // shows.
  enter();
  EXPECT_EQ(player.m_cPK.GetPKValue(), 5);
}

TEST_F(PlayerRulesTest, AVeryLargeSumIsThereFromTheEntryOn) {
  // The sum needs more than 31 bits. It is cut to 2147483647, since a plain conversion to int
  // would make it negative.
  feed(OwnCharacter{.npc = OlderEntry::kOwnId, .level = 20, .xu = 3'000'000'000});
  EXPECT_EQ(player.m_ItemList.GetXuAmount(), INT32_MAX);
}

TEST_F(PlayerRulesTest, WhatTheFigureHasMayComeBeforeTheCharacter) {
  meet({.id = 300, .name = "Mai"});
  // At this point 300 is still somebody else's figure. The values must be kept with the figure, so
  // that they are there once the next message makes it the player's own.
  feed(PlayerState{.npc = 300, .companionBag = 1, .boxes = 3});
  feed(OwnCharacter{.npc = 300, .level = 20});
  EXPECT_EQ(player.npc().m_ExBoxId, 3);
  EXPECT_EQ(player.npc().m_ExItemId, 1);
}

TEST_F(PlayerRulesTest, AFightIsDeclaredWhereOneFights) {
  meet({.id = 300, .name = "Mai"});
  for (const uint8_t fights : {0, 1}) {
    player.npc().m_FightMode = fights;
    sent.clear();
    // The opponent is given by name and has to be found among the figures, since the message
    // carries his id. In peace nothing is sent.
    player.m_cPK.ApplyEnmityPK("Mai");
    EXPECT_EQ(sent,
              fights ? std::vector{olderBytes(DeclareEnmity{.value = 300})} : std::vector<std::string>{});
  }
}

TEST_F(PlayerRulesTest, AHorseHelpsOnlyItsRider) {
  constexpr int kSlot = 9, kLifeMax = 85;
  Item[kSlot].InForce = 1;
  Item[kSlot].DetailType = EquipKind::kHorse;
  Item[kSlot].MagicAttrib[0] = {kLifeMax, {100}};
  // The horse is put on directly, without a message, so the recalculation that follows gives the
  // life on foot, with the horse worn but not ridden.
  player.m_ItemList.m_EquipItem[static_cast<size_t>(Gear::Horse)] = kSlot;
  feed(RecomputeValues{});
  const int onFoot = player.npc().m_CurrentLifeMax;
  for (const int horse : {1, -1}) {
    // No recalculation is asked for here: mounting and dismounting must bring it about themselves.
    // A negative horse means that he is on foot, and the 100 life go again.
    feed(PlayerState{.npc = OlderEntry::kOwnId, .horse = horse});
    EXPECT_EQ(player.npc().m_CurrentLifeMax, onFoot + (horse > 0 ? 100 : 0));
  }
}

TEST_F(PlayerRulesTest, TeamFollowsTheServer) {
  // The player leads and 200 follows, which makes two. One joins and 200 leaves, so there are two
  // again before the lead passes to 201.
  feedBytes(OlderTeam{OlderEntry::kOwnId, {200}}.message());
  EXPECT_TRUE(player.m_cTeam.isCaptain());
  EXPECT_EQ(members(), 2);
  feed(TeamMemberAdded{.level = 5, .npc = 201, .name = fixedText<64>("TiểuMai")});
  EXPECT_EQ(members(), 3);
  feed(TeamMemberLeft{.value = 200});
  EXPECT_EQ(members(), 2);
  feed(TeamCaptainChanged{.captain = 201, .oldCaptain = OlderEntry::kOwnId});
  EXPECT_FALSE(player.m_cTeam.isCaptain());
  // When the one who leaves is the player himself, the whole team is gone for him, not just one
  // member.
  feed(TeamMemberLeft{.value = OlderEntry::kOwnId});
  EXPECT_EQ(members(), 0);
}

TEST_F(PlayerRulesTest, OnlyTheCaptainInvitesAndKicks) {
  feedBytes(OlderTeam{200, {OlderEntry::kOwnId}}.message());
  sent.clear();
  // As a member of another's team the player may not invite, so the request ends here. Without any
  // team it would be remembered instead, as the next test shows.
  player.TeamInviteAdd(300);
  EXPECT_TRUE(sent.empty());
}

TEST_F(PlayerRulesTest, WhoIsInvitedFirstIsAskedWhenTheTeamIsThere) {
  for (const uint32_t id : {300u, 301u}) meet({.id = id});
  // There is no team yet, so the invitations wait. The second wish for 300 must not lead to a
  // second message.
  for (const uint32_t id : {300u, 301u, 300u}) player.TeamInviteAdd(id);
  feed(TeamCreated{.value = 7});
  // Clearing after the creation shows that the invitations go out on the opening, not before it.
  sent.clear();
  feed(TeamOpened{.value = 1});
  for (const uint32_t id : {300u, 301u})
    EXPECT_EQ(std::ranges::count(sent, olderBytes(InviteToTeam{.value = id})), 1) << id;
  sent.clear();
  // The waiting list is used up by the first opening. If it were kept, the guests would be invited
  // anew whenever the team opens.
  feed(TeamOpened{.value = 1});
  EXPECT_TRUE(sent.empty());
}

TEST_F(PlayerRulesTest, MembersAreNotInvitedAgain) {
  for (const uint32_t id : {300u, 301u}) meet({.id = id});
  const auto guests = [&] { return ::ask(query::PlayersToInvite{}).size(); };
  EXPECT_EQ(guests(), 2u);
  // One of the two figures nearby is now in the team and drops out of the list, so 301 remains.
  feedBytes(OlderTeam{OlderEntry::kOwnId, {300}}.message());
  EXPECT_EQ(guests(), 1u);
}

TEST_F(PlayerRulesTest, ValuesGoWhereTheyBelong) {
  feed(OwnVitals{.life = 1, .stamina = 2, .mana = 3, .lifeMax = 500, .staminaMax = 200, .manaMax = 300});
  const KNpc& own = player.npc();
  EXPECT_EQ((std::array{own.m_CurrentLife, own.m_CurrentStamina, own.m_CurrentMana}), (std::array{1, 2, 3}));
  feed(SkillLevelChanged{.skill = 1, .level = 1, .pointsLeft = 9});
  EXPECT_EQ(player.m_nSkillPoint, 9);
  // The eight values go into consecutive task values in the order of the message: 5 into 3501, and
  // so on up to 12 in 3508.
  feed(MeridiansChanged{.values = {5, 6, 7, 8, 9, 10, 11, 12}});
  EXPECT_EQ(player.m_cTask.GetSaveVal(3501), 5);
  EXPECT_EQ(player.m_cTask.GetSaveVal(3508), 12);
  feed(RankingEntryReceived{.header = {'T'}, .entry = {2}, .index = 1});
  EXPECT_EQ(::ask(query::BattleReport{}).title.text(), "T");
  EXPECT_EQ(::ask(query::BattleTopEntry{1}).side, 2);
  feed(StoragePassword{.unlocked = 0, .hasPassword = 1});
  EXPECT_EQ(player.m_nChestPwState, 1);
  EXPECT_EQ(player.m_cChestPwLock, 0);
}

TEST_F(PlayerRulesTest, AnswersGoToWhoAsked) {
  constexpr std::string_view kQuestion = "Đi đâu?|Về nhà|Ra đồng";
  const std::string answer = olderBytes(PLAYER_SELECTUI_COMMAND{.option = 1});
  const auto sentAnswers = [&] {
    sent.clear();
    ::ask(request::ChooseAnswer{1});
    return std::ranges::count(sent, answer);
  };
  // Nothing has been marked as answered by the server so far, so the choice stays in the client.
  ask(0, kQuestion);
  EXPECT_EQ(sentAnswers(), 0);
  for (const uint8_t answered : {1, 0}) {  // some servers mark only their first question
    ask(answered, kQuestion);
    EXPECT_EQ(sentAnswers(), 1) << +answered;
  }
  const PLAYER_SCRIPTACTION_SYNC own = question(0, kQuestion);  // of a script of the client
  const std::string bytes = olderBytes(own, kQuestion);
  // Given to the player directly instead of being fed, the question does not count as the
  // server's. Its answer must not be sent, even after marked questions.
  player.DoScriptAction(own, {bytes.data(), bytes.size()});
  EXPECT_EQ(sentAnswers(), 0);
  // A local question must not undo what was learned about the server: its next unmarked one is
  // answered to it again.
  ask(0, kQuestion);
  EXPECT_EQ(sentAnswers(), 1);
  g_bUISpeakActiveWithServer = 1;
  ::ask(request::CloseAnswers{});
  // Closing without a choice still tells the server, with option 0, while a question of its is
  // active.
  EXPECT_EQ(sent.back(), olderBytes(PLAYER_SELECTUI_COMMAND{.option = 0}));
}

TEST_F(PlayerRulesTest, WhoHasMountedMeanwhileIsToldWhyHeDoesNotSitDown) {
  for (const bool mounts : {false, true}) {
    ::ask(request::SwitchPosture{request::SwitchPosture::Sit});
    // The order is already waiting when he mounts. So the check has to be made when the order is
    // carried out; one made at the key press would let the second round through.
    player.npc().m_RideHorse = mounts;
    sent.clear();
    client.texts.clear();
    player.m_orders.carryOutNext();
    EXPECT_EQ(sent.empty(), mounts);
    EXPECT_EQ(client.texts.size(), mounts) << "he is told why";
    // He stands up again, so that the next round begins from the same posture.
    player.npc().SendSerCommand(NPCCMD::Stand);
  }
}

// The request only toggles, and on a slow line people press again.
TEST_F(PlayerRulesTest, TheHorsesKeyWaitsForTheAnswer) {
  // Presses the key the given number of times without any answer in between, and returns how many
  // requests went out.
  const auto requests = [&](int presses) {
    sent.clear();
    while (presses--) ::ask(request::SwitchPosture{request::SwitchPosture::Ride});
    return sent.size();
  };
  EXPECT_EQ(requests(2), 2u) << "without a horse, the server says so each time";
  // With something in the horse's place the first press blocks the second. Two toggles would
  // cancel each other out.
  player.m_ItemList.m_EquipItem[static_cast<size_t>(Gear::Horse)] = 5;
  EXPECT_EQ(requests(2), 1u);
  // The changed riding state is the answer that was awaited. It frees the key for one more
  // request.
  player.npc().m_RideHorse = 1;
  EXPECT_EQ(requests(2), 1u);
}

TEST_F(PlayerRulesTest, ANewLevelBringsPointsAndLife) {
  feed(LevelReached{.level = 21,
                    .attributePoints = 10,
                    .skillPoints = 3,
                    .lifeMax = 600,
                    .staminaMax = 210,
                    .manaMax = 350});
  EXPECT_EQ(player.npc().m_Level, 21);
  EXPECT_EQ(player.m_nAttributePoint, 10);
  EXPECT_EQ(player.m_nSkillPoint, 3);
  // The message sets the base value, and the current one has to follow without a separate
  // recalculation.
  EXPECT_EQ(player.npc().m_CurrentLifeMax, 600);
}

TEST_F(PlayerRulesTest, StatesOutliveANewCalculation) {
  constexpr int kSkill = 1, kTicks = 500, kAttackRating = 56;
  feed(RecomputeValues{});
  const int rating = player.npc().m_CurrentAttackRating;
  // The attribute travels as its raw bytes behind the message, so the layout of StateAttribute is
  // part of what is tested.
  const StateAttribute more{kAttackRating, {50, 0, 0}};
  feed(OwnStateEffect{.skill = kSkill, .level = 1, .time = kTicks},
       {reinterpret_cast<const char*>(&more), sizeof more});
  EXPECT_EQ(player.npc().m_CurrentAttackRating, rating + 50);
  // A recalculation starts again from the base values. The 50 of the running state must be put
  // back exactly once, neither lost nor doubled, and its remaining time stays 500.
  feed(RecomputeValues{});
  EXPECT_EQ(player.npc().m_CurrentAttackRating, rating + 50);
  EXPECT_EQ(player.npc().GetSkillLeftTime(kSkill), kTicks);
}

TEST_F(PlayerRulesTest, PointsAreSpentOneRequestAtATime) {
  sent.clear();
  player.ApplyAddBaseAttribute(0, 3);
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0], olderBytes(SpendAttribute{.kind = 0, .points = 3}));
  // An unknown kind, no points at all and more than 250 points are each refused here, so the count
  // of messages stays at 1.
  player.ApplyAddBaseAttribute(4, 3);
  player.ApplyAddBaseAttribute(0, 0);
  player.ApplyAddBaseAttribute(0, 255);
  EXPECT_EQ(sent.size(), 1u);
  EXPECT_EQ(player.ApplyAddSkillLevel(1, 3), 0);  // two points are left
  KSkillList& skills = player.npc().m_SkillList;
  KSkillList::Entry& skill = skills.m_Skills[static_cast<size_t>(skills.FindSame(1))];
  // One level below the highest there is room for one more: a step of 2 is refused whole and not
  // cut down to 1, while a step of 1 goes through.
  skill.nLevel = KSkillManager::kMaxLevel - 1;
  EXPECT_EQ(player.ApplyAddSkillLevel(1, 2), 0) << "that is above the highest level";
  EXPECT_EQ(player.ApplyAddSkillLevel(1, 1), 1);
}

TEST_F(PlayerRulesTest, AnotherPlayersSheetShowsNothingOfOurs) {
  feed(ReBornChanged{.rank = {.value = 2, .values = {10, 20, 30, 40}}});
  meet({.id = 300});
  // Id 0 asks for the player himself. For 300 the rebirths must read 0 and not repeat the player's
  // own value.
  const auto rebornOf = [&](uint32_t npc) { return ::ask(query::Role{npc}).reborn; };
  EXPECT_NE(rebornOf(0), 0);
  EXPECT_EQ(rebornOf(300), 0);
}

// Automatic play filters new equipment by how many attributes it has, and by those that the player has
// chosen.
TEST_F(PlayerRulesTest, OnlyUnwantedEquipmentIsThrownAway) {
  player.npc().m_AutoFight = 1;
  __open_autoact = true;
  autoOptions->load();
  ItemReceived ring{
      .item = 900, .detail = EquipKind::kRing, .level = 3, .place = static_cast<uint32_t>(Place::Bag)};
  // Two magic levels give the ring two attributes, which the limits of 3 and 2 below are measured
  // against.
  ring.magicLevels[0] = ring.magicLevels[1] = 3;
  feed(ring);
  // This is a copy, so the attribute read from it stays the same whatever later happens to that
  // slot of Item.
  const KItem made = Item[player.m_ItemList.SearchID(ring.item)];
  ASSERT_EQ(made.GetMagicCount(), 2);
  const KMagicAttrib& has = made.MagicAttrib[0];

  const auto choose = [&](int isOn, int least) { ::ask(request::SetAutoPlay{4, isOn, least}); };
  const auto isThrownAway = [&] {
    // A further ring needs its own id and a free cell. The column runs from 0 to 4, and the row
    // grows when it returns to 0.
    ++ring.item;
    ring.x = (ring.x + 1) % 5;
    ring.y += ring.x == 0;
    sent.clear();
    feed(ring);
    return std::ranges::any_of(sent, [](const std::string& bytes) {
      return static_cast<uint8_t>(bytes[0]) == static_cast<uint8_t>(ThrowItem::kId);
    });
  };
  EXPECT_FALSE(isThrownAway());
  // At least 3 attributes are wanted and the ring has 2, so it goes. Switched off, the same limit
  // has no effect.
  choose(1, 3);
  EXPECT_TRUE(isThrownAway());
  choose(0, 3);
  EXPECT_FALSE(isThrownAway());
  choose(1, 2);
  EXPECT_FALSE(isThrownAway()) << "no attribute is chosen";
  AttributeFilter& chosen = autoOptions->m_attributeFilter.at(0);
  // The limit is inclusive: a ring with exactly the least value is kept. One more than it has, and
  // it is thrown away although it has enough attributes.
  chosen = {.attribute = static_cast<uint8_t>(has.Type), .least = has.Value[0]};
  EXPECT_FALSE(isThrownAway());
  ++chosen.least;
  EXPECT_TRUE(isThrownAway());
}

TEST_F(PlayerRulesTest, NothingIsLeftForTheNextCharacter) {
  friendStore->m_blackList = {{.name = "An"}};
  player.m_cTask.SetSaveVal(TaskValue::kBattlePoints, 5);
  player.m_cPK.SetPKValue(3);
  player.m_bIsHasCheckedAutoPlay = true;
  // Closing the world ends the character's stay. Lists, task values and flags live longer than the
  // world itself, so they have to be emptied explicitly.
  g_SubWorldSet->Close();
  EXPECT_TRUE(friendStore->m_blackList.empty());
  EXPECT_EQ(player.m_cTask.GetSaveVal(TaskValue::kBattlePoints), 0);
  EXPECT_EQ(player.m_cPK.GetPKValue(), 0);
  EXPECT_FALSE(player.m_bIsHasCheckedAutoPlay);
}

}  // namespace
