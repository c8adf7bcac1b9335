/*
 * Moves a monster and the player over a small map and checks where they are and what they are
 * doing. Commands come in through SendSerCommand or ProcNetCommand, and time passes by calling
 * Activate or ProcStatus on one figure, or tick() for the whole world. Places are compared in map
 * units, while the figure itself keeps region, cell and offset. Some tests also read what the
 * client sends as a result.
 */
#include "older/world/SmallMap.h"
#include "older/world/WorldTest.h"
#include "protocol/older/Teams.h"

namespace {

class KNpcMovementTest : public WorldTest {
 public:
  std::pair<int, int> placeOf(const KNpc& npc) const {
    int x = 0, y = 0;
    npc.GetMpsPos(&x, &y);
    return {x, y};
  }
  SmallMap map{folder};
  KNpc& wolf = SmallMap::place(2, NpcKind::kMonster, SmallMap::kX + 100, SmallMap::kY);
};

TEST_F(KNpcMovementTest, WalksToItsGoalAndStands) {
  wolf.SendSerCommand(NPCCMD::Walk, SmallMap::kX + 200, SmallMap::kY);
  for (int tick = 0; tick < 10; ++tick) wolf.Activate();
  // The walk starts at +100, so a place strictly between +120 and +190 shows that it neither
  // jumped to its goal nor stayed behind.
  const int half = placeOf(wolf).first;
  EXPECT_GT(half, SmallMap::kX + 120);
  EXPECT_LT(half, SmallMap::kX + 190);
  EXPECT_EQ(wolf.m_Dir, 48);
  for (int tick = 0; tick < 20; ++tick) wolf.Activate();
  EXPECT_NEAR(placeOf(wolf).first, SmallMap::kX + 200, 5);
  EXPECT_EQ(wolf.m_Doing, Doing::kStand);
}

TEST_F(KNpcMovementTest, OthersGoOnAfterAStrokeOrFlinch) {
  for (const bool dies : {false, true}) {
    wolf.ProcNetCommand(NPCCMD::Hurt, 8, SmallMap::kX + 100, SmallMap::kY);
    wolf.Activate();
    // The run arrives during the flinch of 8 frames and has to wait. Ten more ticks let it begin,
    // whereas a death throws it away; in both cases no command is left over.
    wolf.SendSerCommand(NPCCMD::Run, SmallMap::kX + 300, SmallMap::kY);
    wolf.Activate();
    EXPECT_EQ(wolf.m_Doing, Doing::kHurt);
    if (dies) wolf.ProcNetCommand(NPCCMD::Death);
    for (int tick = 0; tick < 10 && !dies; ++tick) wolf.Activate();
    EXPECT_EQ(wolf.m_Doing, dies ? Doing::kDeath : Doing::kRun);
    EXPECT_EQ(wolf.m_Command, NPCCMD::None);
    // Ends the run or the death, so that the next round can begin with a new flinch.
    wolf.ProcNetCommand(NPCCMD::Stand);
  }
}

TEST_F(KNpcMovementTest, NobodyActsTwiceInATickAtABorder) {
  constexpr int kBorder = 4 * map::kRegionWidth;
  for (const int way : {-1, 1}) {
    // Starts 3 before the border and makes one step of 10, which ends 7 beyond it; a second step
    // in the same tick would end at 17. Both ways are tried because the region entered may come
    // before or after the one left.
    wolf.SetPos(kBorder - way * 3, SmallMap::kY);
    wolf.m_SkipActivate = 0;  // as for all that the server has sent
    wolf.m_CurrentRunSpeed = 10;
    wolf.SendSerCommand(NPCCMD::Run, kBorder + way * 200, SmallMap::kY);
    wolf.m_SyncSignal = static_cast<int>(SubWorld->m_dwCurrentTime);
    // The whole world has to tick here, as Activate on the wolf alone could not visit it from two
    // regions.
    tick();
    EXPECT_EQ(placeOf(wolf).first, kBorder + way * 7) << way;
  }
}

TEST_F(KNpcMovementTest, AJumpRisesAndFalls) {
  wolf.m_CurrentJumpSpeed = 10;
  wolf.SendSerCommand(NPCCMD::Jump, SmallMap::kX + 200, SmallMap::kY);
  std::vector<int> heights;
  do {
    wolf.Activate();
    heights.push_back(wolf.m_Height);
  } while (wolf.m_Doing == Doing::kJump && heights.size() < 20);
  // 100 units at speed 10 take ten frames, and the heights are the same up and down. The bound of
  // 20 ends the loop if it doesn't land.
  EXPECT_EQ(heights, (std::vector{0, 5, 8, 11, 12, 12, 11, 8, 5, 0}));
}

TEST_F(KNpcMovementTest, PlacesAreRegionCellAndOffset) {
  ASSERT_EQ(wolf.SetPos(1200, 3100), 1);
  // 1200 = 2 * 512 + 5 * 32 + 16 and 3100 = 3 * 1024 + 0 * 32 + 28. The row is in the upper half
  // of the region id, the column in the lower, and offsets count 1024ths of a unit.
  EXPECT_EQ(wolf.m_RegionId, 3 << 16 | 2);
  EXPECT_EQ(std::pair(wolf.m_MapX, wolf.m_MapY), std::pair(5, 0));
  EXPECT_EQ(std::pair(wolf.m_OffX, wolf.m_OffY), std::pair(16 * 1024, 28 * 1024));
  EXPECT_EQ(placeOf(wolf), std::pair(1200, 3100));
  EXPECT_EQ(wolf.SetPos(50'000, 50'000), 0);  // no such region
  EXPECT_EQ(placeOf(wolf), std::pair(1200, 3100));
}

TEST_F(KNpcMovementTest, AJumpHasItsLongestWay) {
  wolf.m_CurrentJumpSpeed = 10;
  wolf.m_JumpFrames = 8;
  // Of the 300 asked for, 8 frames at speed 10 allow only 80, so the goal itself is moved nearer.
  ASSERT_EQ(wolf.NewJump(SmallMap::kX + 100 + 300, SmallMap::kY), 1);
  EXPECT_EQ(wolf.m_DesX, SmallMap::kX + 100 + 80);
  EXPECT_EQ(wolf.m_JumpFrameCount, 8);
}

TEST_F(KNpcMovementTest, WhoLeavesTheMapIsNoLongerThere) {
  constexpr int kEdge = SmallMap::kFirstRegion * map::kRegionWidth;
  ASSERT_EQ(wolf.SetPos(kEdge + 3, SmallMap::kY), 1);
  wolf.Goto(kEdge - 100, SmallMap::kY);
  for (int tick = 0; tick < 3; ++tick) wolf.ProcStatus();
  EXPECT_EQ(wolf.m_RegionIdx, -1);
}

TEST_F(KNpcMovementTest, LeavesItsCellToOthers) {
  const auto standsOn = [&](int x) {
    const auto [column, row] = SubWorld->getCellPos(x, SmallMap::kY);
    // Asks the region that the wolf is in at the time of the call, so the old place can be checked
    // after the walk only while that region stays the same.
    return SubWorld->region(wolf.m_RegionIdx).GetRef(column, row, MOVE_OBJ_KIND::Npc) != 0;
  };
  EXPECT_TRUE(standsOn(SmallMap::kX + 100));
  wolf.SendSerCommand(NPCCMD::Walk, SmallMap::kX + 200, SmallMap::kY);
  for (int tick = 0; tick < 30; ++tick) wolf.Activate();
  EXPECT_FALSE(standsOn(SmallMap::kX + 100));
  EXPECT_TRUE(standsOn(placeOf(wolf).first));
}

TEST_F(KNpcMovementTest, FightingOthersExhaustsTheRunner) {
  KNpc& player = Npc[SmallMap::kPlayer];
  player.m_CurrentRunSpeed = 10;
  player.m_CurrentWalkSpeed = 5;
  // Place and stamina are set anew, so the runs don't affect each other. Ten steps make 100 at the
  // run speed, or 50 at the walk speed when no stamina is left; only PK state 2 costs any, 18 in
  // ten steps.
  const auto runs = [&](int pkState, int stamina) {
    Player[1].m_cPK.SetNormalPKState(pkState, 0);
    player.SetPos(SmallMap::kX, SmallMap::kY);
    player.m_CurrentStamina = stamina;
    player.RunTo(SmallMap::kX + 250, SmallMap::kY);
    for (player.m_LoopTick = 1; player.m_LoopTick <= 10; ++player.m_LoopTick) player.ProcStatus();
    return std::pair(placeOf(player).first - SmallMap::kX, player.m_CurrentStamina);
  };
  EXPECT_EQ(runs(0, 100), std::pair(100, 100));
  EXPECT_EQ(runs(1, 100), std::pair(100, 100));
  EXPECT_EQ(runs(2, 100), std::pair(100, 82));
  EXPECT_EQ(runs(0, 0), std::pair(50, 0)) << "too tired to run";
}

TEST_F(KNpcMovementTest, ThePlayerDiesOnlyWhereOneFights) {
  KNpc& player = Npc[SmallMap::kPlayer];
  player.m_DeathFrames = 2;
  player.m_FightMode = 0;
  // Outside fight mode a death message leaves him with 1 life and no dying.
  player.ProcNetCommand(NPCCMD::Death);
  EXPECT_NE(player.m_Doing, Doing::kDeath);
  EXPECT_EQ(player.m_CurrentLife, 1);

  player.m_FightMode = 1;
  Player[1].m_cTeam.m_nFlag = 1;
  player.SetToolNoStateEffect(SmallMap::kPlayer, 30, 1, 500);
  player.ProcNetCommand(NPCCMD::Death);
  // Leaving the team is sent at once, but the PK mode is reset only after the death frames have
  // passed.
  EXPECT_EQ(newlySent(), std::vector<std::string>{olderBytes(LeaveTeam{})});
  for (int tick = 0; tick < 3; ++tick) player.Activate();
  EXPECT_FALSE(player.IsNpcStateExist(30)) << "its states end";
  EXPECT_EQ(newlySent(), std::vector<std::string>{olderBytes(SetPkMode{.value = 0})});
}

TEST_F(KNpcMovementTest, NobodyAimsAtTheDead) {
  // The wolf was placed in slot 2; 0 stands for no target.
  Npc[SmallMap::kPlayer].m_TargetNpc = 2;
  wolf.ProcNetCommand(NPCCMD::Death);
  EXPECT_EQ(Npc[SmallMap::kPlayer].m_TargetNpc, 0);
}

TEST_F(KNpcMovementTest, DiesWhereItStands) {
  wolf.m_DeathFrames = 6;
  wolf.SendSerCommand(NPCCMD::Run, SmallMap::kX + 300, SmallMap::kY);
  for (int tick = 0; tick < 3; ++tick) wolf.Activate();
  const auto place = placeOf(wolf);
  wolf.ProcNetCommand(NPCCMD::Death);
  // Four ticks are still within the 6 death frames, eight are past them.
  for (int tick = 0; tick < 4; ++tick) wolf.Activate();
  EXPECT_EQ(wolf.m_Doing, Doing::kDeath);
  EXPECT_EQ(placeOf(wolf), place);
  for (int tick = 0; tick < 4; ++tick) wolf.Activate();
  EXPECT_NE(wolf.m_Doing, Doing::kDeath);
}

}  // namespace
