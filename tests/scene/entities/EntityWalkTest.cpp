/*
 * Checks how figures get from cell to cell: how long steps take, how moves, records and
 * corrections from the server change a walk, and how walking gives way to attacks and goes with
 * mounts. The tests start a move by a call or a message, let frames pass and compare the place
 * reached with the target cell.
 */
#include "protocol/Movement.h"
#include "res/tables/ZELPropertyManager.h"
#include "scene/entities/EntityFixture.h"

namespace {

class EntityWalk : public EntityFixture {
 protected:
  // Goes on in frames of 0.01 s and gives up after 10 s, so a figure that never arrives fails the
  // check and does not hang the test.
  float secondsUntilStanding(const ZELEntity& entity) {
    float seconds = 0;
    for (; entity.m_walking && seconds < 10; seconds += 0.01f) test.frame(0.01f);
    return seconds;
  }
};

TEST_F(EntityWalk, AStepTakesEquallyLongInEveryDirection) {
  ZELNpc& boar = npc(9, kBoar, 12, 12);
  for (const auto& [cell, direction] : {std::pair{Vec2{13, 12}, 2}, {{13, 11}, 0}, {{12, 12}, 5}}) {
    boar.moveTo(cell, Walk);
    EXPECT_EQ(boar.m_direction, direction);
    EXPECT_NEAR(secondsUntilStanding(boar), 0.64f, 0.02f);
    EXPECT_EQ(boar.position(), pointOfCell(cell));
    EXPECT_EQ(boar.m_action, Walk) << "the next step may follow at once";
    test.run(0.1f);
    EXPECT_EQ(boar.m_action, Stand);
  }
  // The tiny sideways remainder must not change how long the step takes.
  boar.setPosition(pointOfCell(60, 12) + Vec2{0.001f, 0});  // turned just before the end of a step
  boar.moveTo({60, 13}, Walk);
  EXPECT_NEAR(secondsUntilStanding(boar), 0.64f, 0.02f);
}

TEST_F(EntityWalk, ABlowRightAfterAStepIsShownWhateverThePriorityOfWalking) {
  ZELNpc& boar = npc(9, kBoar, 12, 12);
  auto& model = const_cast<CharacterDataProperty&>(
      *ZELPropertyManager::getInstance()->getCharacterProperty(boar.npcPicture()));
  int32_t& priority = model.actions[animationIndexOf(Walk)].priority;
  // Walking gets the priority of a strike, so priority alone would not let the blow through. The
  // boar has just arrived and its action is still Walk when the message comes.
  const int32_t usual = std::exchange(priority, model.actions[animationIndexOf(Strike)].priority);
  boar.moveTo({13, 12}, Walk);
  secondsUntilStanding(boar);
  feed(SkillCast{.casterId = 9, .parties = CastParties::NpcAtPlayer, .attackKind = AttackKind::Strike});
  EXPECT_EQ(boar.m_action, Strike);
  priority = usual;  // other tests use the same model
}

TEST_F(EntityWalk, SlowStepsAndStepsByRecordAreNotCutShort) {
  ZELNpc& boar = npc(9, kBoar, 12, 12);
  boar.m_moveSpeed = 2000;
  feed(NpcMoves{.tempId = 9, .kind = MoveKind::Walk, .x = 13, .y = 12});
  test.run(3);
  EXPECT_EQ(boar.position(), pointOfCell(13, 12));

  addNpc(9, kBoar, 15, 12);  // long after the last move message
  EXPECT_TRUE(boar.m_walking);
  test.run(4.1f);
  EXPECT_EQ(boar.position(), pointOfCell(15, 12));
}

TEST_F(EntityWalk, OthersArriveAlsoAfterSlowFramesAndDuringABlow) {
  const ZELEntity& other = addCharacter(7, "An", 10, 12);
  for (uint16_t x = 11; x <= 13; ++x)
    feed(CharacterMoves{.tempId = 7, .kind = MoveKind::Run, .x = x, .y = 12});
  // All three moves arrive before the first frame, and the 12 long frames give 6 s to walk them.
  for (int frame = 0; frame < 12; ++frame) test.frame(0.5f);
  EXPECT_EQ(other.position(), pointOfCell(13, 12));

  scene().FindCharacterByID(7)->requestAttackAnimation(Strike, 4, pointOfCell(13, 14));
  ASSERT_TRUE(other.isAttackHoldActive());
  feed(CharacterMoves{.tempId = 7, .kind = MoveKind::Run, .x = 14, .y = 12});
  test.run(2);
  EXPECT_EQ(other.position(), pointOfCell(14, 12));
}

TEST_F(EntityWalk, ARecordSetsTheDirectionEvenWhenItMovesTheFigure) {
  constexpr int kSouthWest = 5;
  ZELNpc& boar = npc(9, kBoar, 12, 12);
  t_MapNpcDataPos record{};
  record.tempId = 9;
  record.npcId = kBoar;
  // The step goes east, yet the record says south-west, and the record must win at the end.
  record.direction = kSouthWest;
  record.x = 13;
  record.y = 12;
  boar.SetAttrib(record);
  test.run(1);
  EXPECT_EQ(boar.position(), pointOfCell(13, 12));
  EXPECT_EQ(boar.m_direction, kSouthWest);
}

TEST_F(EntityWalk, WhoIsFarBehindTheServerGoesStraightToItsPlace) {
  ZELNpc& boar = npc(9, kBoar, 12, 12);
  boar.moveTo({13, 20}, Walk);
  // World y falls as the row grows. The smallest y seen must be that of the target, so the figure
  // neither overshoots nor makes a detour.
  float lowest = 0;
  while (boar.m_walking) {
    test.frame(0.05f);
    lowest = std::min(lowest, boar.position().y);
    EXPECT_LE(boar.position().x, pointOfCell(13, 20).x);
  }
  EXPECT_EQ(lowest, pointOfCell(13, 20).y);
}

TEST_F(EntityWalk, WhoIsKnownButHasNoPlaceOrBeginsANewLifeIsPlacedThere) {
  t_MapUserData look{};
  look.tempId = 7;
  feed(CharacterData{.data = look});
  // The character is known but was not placed yet, so it appears at the target at once, without a
  // frame.
  feed(CharacterMoves{.tempId = 7, .kind = MoveKind::Run, .x = 60, .y = 40});
  EXPECT_EQ(scene().FindCharacterByID(7)->getMapGrid(), (Vec2{60, 40}));

  const ZELNpc& boar = npc(9, kBoar, 12, 12);
  feed(NpcDied{.tempId = 9});
  npc(9, kBoar, 30, 12);
  EXPECT_EQ(boar.getMapGrid(), (Vec2{30, 12}));
  EXPECT_FALSE(boar.isDeadOrDying());
}

TEST_F(EntityWalk, ReportsEachStepWithItsTargetCell) {
  test.setWall(0x11223344);
  player().moveTo({12, 8}, Run);
  // The wall time stands in the message lowest byte first, and so do the target's x and y, 12 and
  // 8, as 0c00 and 0800.
  EXPECT_EQ(lastSentHex(), toHex(fromHex("0602 44332211 4d4f5645 01 02 0c00 0800")));
}

TEST_F(EntityWalk, APathThatHadToWaitForTheServerIsFinished) {
  std::deque<Vec2> path;
  for (float x = 11; x <= 50; ++x) path.push_back({x, 10});
  player().setPath(path);
  bool waited = false;
  // Forty cells in at most 45 s. Since no answer comes, the walk pauses with cells still queued,
  // and must then go on by itself.
  for (int frame = 0; frame < 900 && !player().isStandingStill(); ++frame) {  // no move is ever answered
    test.frame(0.05f);
    waited |= !player().m_walking && !player().m_pathQueue.empty();
  }
  EXPECT_TRUE(waited);
  EXPECT_EQ(player().getMapGrid(), (Vec2{50, 10}));
}

TEST_F(EntityWalk, ASmallCorrectionKeepsTheWalkAndALargeOneEndsIt) {
  player().setPath({{12, 10}, {14, 10}});
  // Two cells back, from 10 to 8, keeps the path; three, from 8 to 5, drops it.
  feed(CharacterMoves{.tempId = kOwnId, .kind = MoveKind::Placed, .x = 8, .y = 10});
  EXPECT_EQ(player().getMapGrid(), (Vec2{8, 10}));
  EXPECT_TRUE(player().m_walking);

  feed(CharacterMoves{.tempId = kOwnId, .kind = MoveKind::Placed, .x = 5, .y = 10});
  EXPECT_EQ(player().position(), pointOfCell(5, 10));
  EXPECT_TRUE(player().isStandingStill());
}

TEST_F(EntityWalk, AnAttackWaitsForTheEndOfTheStepAndThenHoldsThePlace) {
  player().setPath({{11, 10}, {12, 10}});
  // The strike begins only on cell 11, when the step is over, and the rest of the path to 12 is
  // given up.
  player().requestAttackAnimation(Strike, 4, pointOfCell(11, 12));
  EXPECT_EQ(player().m_action, Run);
  secondsUntilStanding(player());
  EXPECT_EQ(player().getMapGrid(), (Vec2{11, 10}));
  EXPECT_EQ(player().m_action, Strike);
  EXPECT_EQ(player().m_direction, 4);

  player().moveTo({12, 10}, Run);
  EXPECT_FALSE(player().m_walking);
  test.run(0.85f);
  EXPECT_EQ(player().m_action, Stand);
  player().moveTo({12, 10}, Run);
  EXPECT_TRUE(player().m_walking);
}

TEST_F(EntityWalk, RidingIsShownAtOnceButIsFastOnlyWhenConfirmed) {
  const float onFoot = player().getMoveSpeed();
  player().requestMount(true);
  test.run(1);
  player().setRiding(false);  // was on its way before the request
  EXPECT_TRUE(player().m_riding);
  EXPECT_EQ(player().getMoveSpeed(), onFoot);
  player().setRiding(true);
  EXPECT_FLOAT_EQ(player().getMoveSpeed(), onFoot * 1.5f);
}

TEST_F(EntityWalk, AnUnansweredMountRequestIsTakenBack) {
  player().requestMount(true);
  test.run(2.9f);
  EXPECT_TRUE(player().m_riding);
  test.run(0.2f);
  EXPECT_FALSE(player().m_riding);

  player().requestMount(true);
  // Without ping answers the silence says nothing about the request, so it is not taken back after
  // 3 s as above.
  serverAnswersPings = false;
  test.run(5);
  EXPECT_TRUE(player().m_riding) << "another request would end it";
}

}  // namespace
