/*
 * Feeds server messages to a client that has entered the sample world and checks how its table of
 * figures follows them. A message names a figure by the server's id, the table finds the slot for
 * it, and later messages and ticks change that slot until the figure dies, leaves or is no longer
 * mentioned. Further tests cover the player himself: corrections of his place, the view that goes
 * with him, and his following of another figure, for which the fixture plays the server's part and
 * returns his own movements to him.
 */
#include "older/world/figures/KNpcSet.h"

#include <deque>
#include <set>

#include "older/world/Recording.h"
#include "older/world/SampleWorld.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcAI.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/messages/FigurePlace.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/KPlayerMenuState.h"
#include "older/world/shell/DisplayOptions.h"
#include "protocol/older/Figures.h"

namespace {

// The server's id, not a slot in Npc. SearchID translates it and gives 0 when no slot holds it.
constexpr uint32_t kWolf = 500;

// A monster of the sample data beside the player.
FigureShown wolf(int x) {
  // The template number is in the upper half of templateAndLevel and the level, 10, in the lower.
  // A life of 1000 per mille is full.
  return {.camp = 5,
          .currentCamp = 5,
          .series = 2,
          .command = static_cast<uint8_t>(NPCCMD::Stand),
          .kind = NpcKind::kMonster,
          .x = x,
          .y = OlderEntry::kY,
          .npc = kWolf,
          .templateAndLevel = 1 << 16 | 10,
          .lifePermille = 1000};
}

class KNpcSetTest : public SampleWorldTest {
 public:
  KNpcSetTest() { enter(); }

  // The server sends him along each way that he asks for, later on a slow line. Returns what he does, and
  // where, in the last ticks.
  std::set<std::tuple<int, int, int>> follow(const KNpc& other, size_t delay,
                                             const std::function<void(int)>& atTick = {}) {
    // Only the ticks after the 150th are recorded. A set with a single entry therefore means that
    // he neither moved nor changed what he was doing in the whole second half.
    constexpr int kArrived = 150, kTicks = 300;
    KNpc& own = Player[1].npc();
    // Puts him back at the start, so that callers can try several delays one after another.
    feed(FigureMovedTo{.npc = own.m_ID, .x = OlderEntry::kX, .y = OlderEntry::kY});
    own.m_TargetNpc = other.m_Index;
    // One empty entry for each tick of delay: what he sends in tick i comes back in tick i +
    // delay.
    std::deque<std::vector<std::string>> onTheWay(delay);
    std::set<std::tuple<int, int, int>> seen;
    for (int i = 0; i < kTicks; ++i) {
      if (atTick) atTick(i);
      // 300 ticks are more than the 130 after which a silent figure has left the map in the test
      // of forgetting, so the other one is refreshed all the time.
      stampRefresh(Npc[other.m_Index]);
      tick();
      int x = 0, y = 0;
      own.GetMpsPos(&x, &y);
      if (i > kArrived) seen.emplace(own.m_Doing, x, y);
      // Must come before the front is read: with a delay of 0 the queue is empty until now.
      onTheWay.push_back(newlySent());
      for (const std::string& bytes : onTheWay.front()) {
        Walk way;  // a run begins with the same fields
        // Shorter messages can't be a walk or a run, and copying from them would read past their
        // end.
        if (bytes.size() < sizeof way) continue;
        std::memcpy(&way, bytes.data(), sizeof way);
        if (ToServer{way.id} == Walk::kId) feed(FigureWalks{.npc = own.m_ID, .x = way.x, .y = way.y});
        if (ToServer{way.id} == Run::kId) feed(FigureRuns{.npc = own.m_ID, .x = way.x, .y = way.y});
      }
      onTheWay.pop_front();
    }
    return seen;
  }
};

TEST_F(KNpcSetTest, AFigureAppearsActsDiesAndIsForgotten) {
  // The feeding order matters: the slot exists only once this message has been handled, and npc
  // below refers to that slot to the end of the test.
  feed(wolf(OlderEntry::kX + 100), "Sói xám");
  const int slot = NpcSet->SearchID(kWolf);
  ASSERT_GT(slot, 0);
  const KNpc& npc = Npc[slot];
  EXPECT_EQ(npc.m_Level, 10);
  EXPECT_GT(npc.m_CurrentLifeMax, 100);
  EXPECT_EQ(NpcSet->GetRelation(Player[1].m_nNpcIndex, slot), Relation::kEnemy);
  EXPECT_EQ(NpcSet->GetDistance(Player[1].m_nNpcIndex, slot), 100);

  feed(FigureWalks{.npc = kWolf, .x = OlderEntry::kX + 200, .y = OlderEntry::kY});
  tick(10);
  EXPECT_EQ(npc.m_Doing, Doing::kWalk);
  EXPECT_GT(NpcSet->GetDistance(Player[1].m_nNpcIndex, slot), 120);

  const int life = npc.m_CurrentLife;
  // Gives no life, and the death follows directly. The two together must show the loss once, as a
  // single number equal to all the life it had.
  feed(FigureState{
      .npc = kWolf, .x = OlderEntry::kX + 200, .y = OlderEntry::kY, .lifeMax = npc.m_CurrentLifeMax});
  feed(FigureDies{.npc = kWolf});
  EXPECT_EQ(npc.m_CurrentLife, 0);
  EXPECT_EQ(npc.m_Blood[0].value, life);
  EXPECT_EQ(npc.m_Blood[1].value, 0) << "one number for the last blow";
  tick(60);
  EXPECT_EQ(NpcSet->SearchID(kWolf), 0);
}

TEST_F(KNpcSetTest, ABlowMovesItAlsoIfItsLifeIsToldAfterwards) {
  constexpr int kBefore = OlderEntry::kX + 50, kAfter = kBefore + 60;
  feed(wolf(kBefore));
  const KNpc& npc = Npc[NpcSet->SearchID(kWolf)];
  // The blow carries the new place and the state after it still the old one. Twelve ticks outlast
  // the 8 frames of the flinch, so a pull back to the old place would show.
  feed(FigureHurt{.npc = kWolf, .frames = 8, .x = kAfter, .y = OlderEntry::kY});
  feed(FigureState{
      .npc = kWolf, .x = kBefore, .y = OlderEntry::kY, .lifePermille = 500, .lifeMax = npc.m_CurrentLifeMax});
  tick(12);
  int x = 0, y = 0;
  npc.GetMpsPos(&x, &y);
  EXPECT_NEAR(x, kAfter, 8);
}

TEST_F(KNpcSetTest, StrikesAndStandsAgain) {
  feed(wolf(OlderEntry::kX + 50));
  const int slot = NpcSet->SearchID(kWolf);
  tick(3);
  // With an x of -1 there is no place to aim at, and y carries the id of the figure that is
  // struck.
  feed(FigureUsesSkill{.npc = kWolf, .skill = 1, .level = 1, .x = -1, .y = OlderEntry::kOwnId});
  tick(2);
  EXPECT_EQ(Npc[slot].m_Doing, Doing::kAttack);
  tick(40);
  EXPECT_EQ(Npc[slot].m_Doing, Doing::kStand);
}

TEST_F(KNpcSetTest, ForgetsWhomTheServerNoLongerMentions) {
  FigureShown elder = wolf(OlderEntry::kX + 100);  // monsters go on without the server
  elder.kind = NpcKind::kDialog;
  feed(elder);
  const int slot = NpcSet->SearchID(kWolf);
  ASSERT_GT(slot, 0);
  // It goes in two steps: after 130 ticks it is off the map, and after 1030 its id is free as
  // well. The player isn't mentioned either in that time, but stays.
  tick(130);
  EXPECT_EQ(Npc[slot].m_RegionIdx, -1) << "no longer shown";
  tick(900);
  EXPECT_EQ(NpcSet->SearchID(kWolf), 0);
  EXPECT_TRUE(Player[1].hasNpc());
}

TEST_F(KNpcSetTest, OthersLeaveOrStandUpAgain) {
  const std::pair<uint32_t, bool> cases[] = {{0, false}, {1, false}, {2, true}};
  for (const auto& [kind, stays] : cases) {
    // Shown again in each round, since the round before may have removed it.
    feed(wolf(OlderEntry::kX + 50));
    feed(FigureRevives{.npc = kWolf, .kind = kind});
    EXPECT_EQ(NpcSet->SearchID(kWolf) != 0, stays) << kind;
  }
}

TEST_F(KNpcSetTest, TheServerCorrectsOnlyALargeError) {
  const auto placeAfter = [&](int distance) {
    // The distance is measured from the entry point. The first correction, of 255, is ignored and
    // leaves him there, so the next one is really 256 off, the smallest error that moves him.
    feed(FigureStands{.npc = OlderEntry::kOwnId, .x = OlderEntry::kX + distance, .y = OlderEntry::kY});
    int x = 0, y = 0;
    Player[1].npc().GetMpsPos(&x, &y);
    return x - OlderEntry::kX;
  };
  EXPECT_EQ(placeAfter(255), 0);
  EXPECT_EQ(placeAfter(256), 256);
  constexpr int kOutOfView = 1500;  // he has walked on during a long pause of the line
  // Notes a way as begun by himself. Even so the large correction has to apply, and the walk that
  // comes afterwards with the same goal has to be carried out and not passed over.
  Player[1].m_startedWays.add(NPCCMD::Walk, OlderEntry::kX, OlderEntry::kY);
  EXPECT_EQ(placeAfter(kOutOfView), kOutOfView);
  feed(FigureWalks{.npc = OlderEntry::kOwnId, .x = OlderEntry::kX, .y = OlderEntry::kY});
  tick(5);
  EXPECT_EQ(Player[1].npc().m_Doing, Doing::kWalk) << "the server has heard of that way only now";
  // Cleared first, so that a command found below could come only from the teleport message.
  Player[1].npc().m_Command = NPCCMD::None;
  feed(FigureTeleports{.npc = OlderEntry::kOwnId, .x = OlderEntry::kX, .y = OlderEntry::kY});
  EXPECT_EQ(Player[1].npc().m_Command, NPCCMD::None) << "his own skill has moved him already";
}

TEST_F(KNpcSetTest, TheViewGoesAlongAtOnceWhenTheServerMovesHim) {
  const auto isInView = [](int map, int x, int y) {
    int shownMap = 0, shownX = 0, shownY = 0;
    g_ScenePlace->GetSceneFocus(shownMap, shownX, shownY);
    return std::tuple(shownMap, shownX, shownY) == std::tuple(map, x, y);
  };
  constexpr int kX = OlderEntry::kX + 1500, kY = OlderEntry::kY + 1100, kField = 2;
  // No tick follows before the check, so the message itself has to move the view. The second case
  // does the same for entering another map, 20 units further on so that the old focus can't pass
  // for the new one.
  feed(FigureMovedTo{.npc = OlderEntry::kOwnId, .x = kX, .y = kY});
  EXPECT_TRUE(isInView(OlderEntry::kMap, kX, kY));
  enter({.map = kField, .x = kX + 20, .y = kY});
  EXPECT_TRUE(isInView(kField, kX + 20, kY));
}

TEST_F(KNpcSetTest, WhoFollowsAFriendStandsStillBesideHer) {
  meet({.dx = 300});
  const KNpc& own = Player[1].npc();
  const KNpc& other = Npc[NpcSet->SearchName("Mai", NpcKind::kPlayer)];
  // With a delay his own ways come back after he has gone on, and could send him to and fro. One
  // entry in the set shows that he doesn't swing, and the distance that he did arrive.
  for (const size_t delay : {0, 1, 3, 8}) {
    EXPECT_EQ(follow(other, delay).size(), 1u) << delay;
    EXPECT_EQ(own.m_Doing, Doing::kStand) << delay;
    EXPECT_LT(NpcSet->GetDistance(own.m_Index, other.m_Index), 48) << delay;
  }
}

TEST_F(KNpcSetTest, WhoRunsOutOfManaOnTheWayToAnEnemyPlayerStandsStill) {
  constexpr int kSpell = 10, kOnTheWay = 20;
  meet({.dx = 400});
  KNpc& own = Player[1].npc();
  KNpc& other = Npc[NpcSet->SearchName("Mai", NpcKind::kPlayer)];
  // Fight mode for both, different camps and the killing mode together make her someone he may
  // attack.
  own.m_FightMode = other.m_FightMode = 1;
  own.m_CurrentCamp = 1;
  other.m_CurrentCamp = 2;
  Player[1].m_cPK.SetNormalPKState(PkMode::kKill, 0);
  // Add returns the place in the skill list, and that place is what SetActiveSkill takes.
  own.SetActiveSkill(own.m_SkillList.Add(kSpell, 1));
  for (const size_t delay : {0, 1, 3, 8}) {
    // Set before each tick, so mana that comes back by itself can't help him: from tick 20 on he
    // has 1. He began 400 away and must stop over 200 short of her instead of walking up to her.
    const auto spendMana = [&own](int tick) { own.m_CurrentMana = tick < kOnTheWay ? 100 : 1; };
    EXPECT_EQ(follow(other, delay, spendMana).size(), 1u) << delay;
    EXPECT_EQ(own.m_Doing, Doing::kStand) << delay;
    EXPECT_GT(NpcSet->GetDistance(own.m_Index, other.m_Index), 200) << delay;
  }
}

// Both have fallen together, and he has returned to town first.
TEST_F(KNpcSetTest, AFriendWhoHasRisenOutOfSightStandsAgain) {
  meet({.dx = 100});
  // The reference stays with the slot, not with the person. The check of the name further down
  // makes sure that she got the same slot again; otherwise the last two lines would look at
  // someone else.
  KNpc& other = Npc[NpcSet->SearchName("Mai", NpcKind::kPlayer)];
  // Belongs to her first appearance and must be gone after the second, like the death.
  other.SetMenuState(MenuState::kTeamOpen);
  feed(FigureDies{.npc = other.m_ID});
  ASSERT_EQ(other.m_Doing, Doing::kDeath);
  constexpr int kField = 2;
  enter({.map = kField});
  meet({.dx = 100});
  ASSERT_EQ(other.m_Name, "Mai");
  EXPECT_EQ(other.m_Doing, Doing::kStand);
  EXPECT_EQ(other.GetMenuState(), MenuState::kNone);
}

// He would run on to where she was seen last, which may be in a gate.
TEST_F(KNpcSetTest, WhoLosesAFriendStopsAndIsTold) {
  for (const bool dies : {false, true}) {
    meet({.dx = 200});
    const int slot = NpcSet->SearchName("Mai", NpcKind::kPlayer);
    KNpc& own = Player[1].npc();
    own.m_TargetNpc = slot;
    // Lets the following begin. The texts and messages of that beginning are then thrown away, so
    // that only those of the stop are compared.
    NpcAI->Activate(own.m_Index);
    client.texts.clear();
    newlySent();
    if (dies) {
      feed(FigureDies{.npc = Npc[slot].m_ID});
    } else {
      feed(FigureGone{.npc = Npc[slot].m_ID});
    }
    NpcAI->Activate(own.m_Index);
    EXPECT_EQ(client.texts, std::vector<std::string>{dies ? "Người bạn theo đã gục ngã, dừng theo sau."
                                                          : "Đã mất dấu, dừng theo sau."});
    // No tick has passed, so he is still at the entry point. A run to the very place where he
    // stands ends the way that the server knows of.
    EXPECT_EQ(newlySent(), std::vector{olderBytes(::Run{.x = OlderEntry::kX, .y = OlderEntry::kY})});
  }
}

// While a blow holds him, nothing has noticed yet that he no longer follows her.
TEST_F(KNpcSetTest, WhoHasJustChosenAnEnemyKeepsHimWhenHisFriendFalls) {
  meet({.dx = 200});
  feed(wolf(OlderEntry::kX + 300), "Sói xám");
  const KNpc& other = Npc[NpcSet->SearchName("Mai", NpcKind::kPlayer)];
  KNpc& own = Player[1].npc();
  own.m_TargetNpc = other.m_Index;
  NpcAI->Activate(own.m_Index);
  // Activate isn't called again after this change, so the following is still on record when she
  // dies. The target has to be compared with her before it is cleared.
  const int enemy = own.m_TargetNpc = NpcSet->SearchID(kWolf);
  client.texts.clear();
  feed(FigureDies{.npc = other.m_ID});
  EXPECT_EQ(own.m_TargetNpc, enemy);
  EXPECT_TRUE(client.texts.empty());
}

TEST_F(KNpcSetTest, KnowsWhoFightsWhom) {
  const struct {
    uint8_t flags;
    int pkFlag, fights;
  } cases[] = {{PlayerFlag::kPeaceful, 0, 0},
               {PlayerFlag::kPeaceful | PlayerFlag::kFightMode, 0, 1},
               {PlayerFlag::kPk | PlayerFlag::kFightMode, 1, 1},
               {PlayerFlag::kFightMode, 2, 1}};
  const KNpc& own = Player[1].npc();
  // PK flag and fight mode are read separately: peaceful gives 0, the PK bit 1, and neither of
  // them 2. The number printed on failure is the row of the table.
  for (const auto& c : cases) {
    feed(PlayerState{.npc = OlderEntry::kOwnId, .horse = -1, .flags = c.flags, .allyGroup = 5, .pkGroup = 6});
    EXPECT_EQ(own.m_PKFlag, c.pkFlag) << &c - cases;
    EXPECT_EQ(own.m_FightMode, c.fights) << &c - cases;
  }
  EXPECT_EQ(own.m_AllyGroupId, 5);
  EXPECT_EQ(own.m_PKGroupId, 6);
}

TEST_F(KNpcSetTest, ShowsWhatHoldsACharacter) {
  feed(wolf(OlderEntry::kX + 50));
  const KNpc& npc = Npc[NpcSet->SearchID(kWolf)];
  // The order is that of the bits in the message: bit 0 is the freeze, bit 4 the hiding. Sorting
  // this list would break the test.
  constexpr int kStates[] = {NormalState::kFreeze, NormalState::kPoison, NormalState::kConfusion,
                             NormalState::kStun, NormalState::kHidden};
  for (size_t bit = 0; bit < std::size(kStates); ++bit) {
    feed(FigureState{.npc = kWolf,
                     .x = OlderEntry::kX + 50,
                     .y = OlderEntry::kY,
                     .doing = Doing::kStand,
                     .states = static_cast<uint8_t>(1 << bit),
                     .lifeMax = 100});
    // Every state is looked at after each message, because a bit that is no longer set must also
    // end the state begun by the message before.
    for (const int state : kStates)
      EXPECT_EQ(npc.m_NormalState[static_cast<size_t>(state)].Time > 0, state == kStates[bit])
          << bit << state;
  }
}

TEST_F(KNpcSetTest, FindsCharactersByNameAndOnTheScreen) {
  feed(wolf(OlderEntry::kX + 100));
  FigureState state{.npc = kWolf,
                    .x = OlderEntry::kX + 100,
                    .y = OlderEntry::kY,
                    .currentCamp = 5,
                    .doing = Doing::kStand,
                    .lifePermille = 500,
                    .lifeMax = 200};
  state.name.set("Sói xám");
  feed(state);
  const int slot = NpcSet->SearchID(kWolf);
  EXPECT_EQ(NpcSet->SearchName("Sói xám", -1), slot);
  // 500 per mille of 200.
  EXPECT_EQ(Npc[slot].m_CurrentLife, 100);
  EXPECT_EQ(Npc[slot].m_CurrentLifeMax, 200);

  int x = OlderEntry::kX + 100, y = OlderEntry::kY;
  // Changes x and y in place from map to screen coordinates, which the search expects. The point
  // 10 above the feet lies on the body.
  SubWorld->GetLocalPositionByMps(x, y, 0);
  EXPECT_EQ(NpcSet->SearchNpcAt(x, y - 10, Relation::kEnemy, 40), slot);
  EXPECT_EQ(NpcSet->SearchNpcAt(x, y - 10, Relation::kAlly, 40), 0);
}

// The options hide bodies alone: the player goes by names, life and signs.
TEST_F(KNpcSetTest, TouchesFindWhoseBodyIsHidden) {
  feed(wolf(OlderEntry::kX + 100));
  KNpc& npc = Npc[NpcSet->SearchID(kWolf)];
  int x = OlderEntry::kX + 100, y = OlderEntry::kY;
  SubWorld->GetLocalPositionByMps(x, y, 0);
  for (const bool hides : {false, true}) {
    options->nIsHidePlayer = options->nIsHideNpc = hides;
    for (const int kind : {NpcKind::kMonster, NpcKind::kPlayer, NpcKind::kDialog}) {
      // Changed directly in the slot, so the same figure at the same place is tried as all three
      // kinds, with bodies shown and hidden.
      npc.m_Kind = kind;
      EXPECT_GT(NpcSet->SearchNpcAt(x, y - 10, Relation::kAll, 40), 0) << hides << kind;
    }
  }
}

}  // namespace
