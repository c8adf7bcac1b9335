/*
 * Checks which relation one figure has to another: none, ally, enemy, self or someone to talk to.
 * Two figures are written straight into the global Npc array, and NpcSet is then asked by their
 * slots. Player[1] owns slot 10; a pair without that slot is judged by what the figures carry,
 * while a pair with it also depends on the duel, enmity and PK state in Player[1].m_cPK. That
 * state outlives a single question, so the last test clears or replaces each setting before it
 * goes on.
 */
#include "older/world/WorldTest.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/player/KPlayer.h"

namespace {

constexpr int kOwn = 10, kA = 1, kB = 2;

// The defaults make a standing player of camp 1 who may fight and has no PK flag, group or
// alliance, so a case names just what differs; -1 stands for no group.
struct Who {
  int kind = NpcKind::kPlayer, camp = 1;
  int fights = 1, pkFlag = 0, group = -1;
  int doing = Doing::kStand;
  int ally = -1;
};

class NpcRelationsTest : public WorldTest {
 public:
  NpcRelationsTest() { Player[1].m_nNpcIndex = kOwn; }
  static void put(int slot, const Who& who) {
    KNpc& npc = Npc[slot];
    // Clears what the previous case left in the slot, so it has to stand before the fields are
    // set.
    npc.Init();
    npc.m_Index = slot;
    // A duel or an enmity names its target by this ID and not by the slot: slot 2 is 1002.
    npc.m_ID = static_cast<uint32_t>(1000 + slot);
    npc.m_Kind = who.kind;
    npc.m_CurrentCamp = who.camp;
    npc.m_FightMode = static_cast<uint8_t>(who.fights);
    npc.m_PKFlag = static_cast<uint8_t>(who.pkFlag);
    npc.m_PKGroupId = who.group;
    npc.m_AllyGroupId = who.ally;
    npc.m_Doing = who.doing;
  }
  static int between(const Who& a, const Who& b) {
    put(kA, a);
    put(kB, b);
    return NpcSet->GetRelation(kA, kB);
  }
  static int ofOwn(const Who& own, const Who& other) {
    put(kOwn, own);
    put(kB, other);
    return NpcSet->GetRelation(kOwn, kB);
  }
};

TEST_F(NpcRelationsTest, TableHasEveryPairOfKindsAndCamps) {
  std::map<int, int> counts;
  for (int kind1 = 0; kind1 < 6; ++kind1)
    for (int kind2 = 0; kind2 < 6; ++kind2)
      for (int camp1 = 0; camp1 < 9; ++camp1)
        for (int camp2 = 0; camp2 < 9; ++camp2) ++counts[KNpcSet::GenOneRelation(kind1, kind2, camp1, camp2)];
  // 6 x 6 kinds times 9 x 9 camps give 2916 pairs, which is also the sum of the four counts. The
  // maps must be equal, so a fifth kind of result would fail as well.
  EXPECT_EQ(counts, (std::map<int, int>{{Relation::kNone, 1367},
                                        {Relation::kAlly, 103},
                                        {Relation::kEnemy, 555},
                                        {Relation::kDialog, 891}}));
}

TEST_F(NpcRelationsTest, OthersFollowTheirCampsAndFightModes) {
  constexpr int kMonster = NpcKind::kMonster, kPlayer = NpcKind::kPlayer;
  struct Case {
    Who a, b;
    int relation;
    const char* why;
  } const cases[] = {
      {{kMonster, 1}, {kMonster, 2}, Relation::kEnemy, "monsters of two camps"},
      {{kMonster, 1}, {kMonster, 1}, Relation::kAlly, "of one camp"},
      {{kMonster, 6}, {kPlayer, 1}, Relation::kNone, "a neutral monster"},
      {{kMonster, 1}, {kPlayer, 6}, Relation::kEnemy, "a neutral player isn't neutral to monsters"},
      {{NpcKind::kDialog, 6}, {kPlayer, 1}, Relation::kDialog, "someone to talk to"},
      {{kPlayer, 0}, {kMonster, 5}, Relation::kEnemy, "a player who fights"},
      {{kPlayer, 0, 0}, {kMonster, 5}, Relation::kNone, "one who doesn't"},
      {{kPlayer, 4, 1, 1}, {kPlayer, 4, 1, 1}, Relation::kEnemy, "both at war"},
      {{kPlayer, 4, 1, 1}, {kPlayer, 4, 1, 0}, Relation::kNone, "only one of them"},
      {{kPlayer, 1}, {kMonster, 5, 0, 0, -1, Doing::kDeath}, Relation::kNone, "a dying one"},
      {{NpcKind::kShow, 1}, {kPlayer, 1}, Relation::kNone, "an animal that decorates the map"},
  };
  for (const Case& c : cases) EXPECT_EQ(between(c.a, c.b), c.relation) << c.why;
  EXPECT_EQ(NpcSet->GetRelation(5, 5), Relation::kSelf);
  EXPECT_EQ(NpcSet->GetRelation(0, 5), Relation::kNone);
  EXPECT_EQ(NpcSet->GetRelation(5, 500), Relation::kNone);
}

TEST_F(NpcRelationsTest, TheOwnDuelsAndGroupsDecideFirst) {
  KPlayerPK& pk = Player[1].m_cPK;
  EXPECT_EQ(ofOwn({}, {}), Relation::kAlly);
  pk.m_nExerciseTarget = 1000 + kB;
  EXPECT_EQ(ofOwn({}, {}), Relation::kEnemy) << "a duel among friends";
  pk.m_nExerciseTarget = 0;
  pk.SetEnmityPKState(KPlayerPK::kCountDown, 1000 + kB, "");
  EXPECT_EQ(ofOwn({}, {}), Relation::kAlly) << "the fight hasn't begun";
  // The target passed now is 0, yet kB has to become the enemy, so the one named for the countdown
  // must still hold.
  pk.SetEnmityPKState(KPlayerPK::kFighting, 0, "");
  EXPECT_EQ(ofOwn({}, {}), Relation::kEnemy);
  EXPECT_EQ(ofOwn({}, {.doing = Doing::kDeath}), Relation::kNone) << "the dead are left alone";
  pk.SetEnmityPKState(KPlayerPK::kNoEnmity, 0, "");

  pk.SetNormalPKState(3, 0);
  const auto inGroup = [](int camp, int group) { return Who{.camp = camp, .pkFlag = 3, .group = group}; };
  EXPECT_EQ(ofOwn(inGroup(1, 7), inGroup(2, 7)), Relation::kNone) << "one group, two camps";
  EXPECT_EQ(ofOwn(inGroup(1, 7), inGroup(1, 8)), Relation::kEnemy) << "two groups";
  EXPECT_EQ(ofOwn(inGroup(1, 7), inGroup(1, -1)), Relation::kEnemy) << "one without a group";
  // The state of the player stays at 3 here, only the flags of both figures fall to 1, and with
  // that the groups lose their say.
  const auto fighter = [](int camp, int group) { return Who{.camp = camp, .pkFlag = 1, .group = group}; };
  EXPECT_EQ(ofOwn(fighter(1, 7), fighter(2, 7)), Relation::kEnemy) << "the camps decide";
  EXPECT_EQ(ofOwn(fighter(1, 7), fighter(1, 8)), Relation::kAlly);

  pk.SetNormalPKState(2, 0);
  EXPECT_EQ(ofOwn({}, {.camp = 2}), Relation::kEnemy);
  EXPECT_EQ(ofOwn({}, {.camp = 2, .fights = 0}), Relation::kNone);
  EXPECT_EQ(ofOwn({}, {}), Relation::kAlly) << "of one camp";
  pk.SetNormalPKState(0, 0);
  // One alliance outweighs two camps: 7 with 7 are allies although the camps are 1 and 2, while 7
  // with 8 are enemies.
  EXPECT_EQ(ofOwn({.pkFlag = 1, .ally = 7}, {.camp = 2, .pkFlag = 1, .ally = 7}), Relation::kAlly);
  EXPECT_EQ(ofOwn({.pkFlag = 1, .ally = 7}, {.camp = 2, .pkFlag = 1, .ally = 8}), Relation::kEnemy);

  // A killer is a foe for the player who fights back, but sees a foe in one who doesn't.
  const Who killer{.camp = 2, .pkFlag = 2};
  pk.SetNormalPKState(1, 0);
  EXPECT_EQ(ofOwn({}, killer), Relation::kEnemy);
}

}  // namespace
