/*
 * Runs single steps of KNpcAI on one monster and checks its kind, its timer and the requests that
 * follow. The fixture ties it to an owner by name: he is called "Lan", and the monster holds the
 * id that g_FileName2Id makes of that name. The steps get no argument, so NpcAI's m_NpcIndex must
 * point to the monster first.
 */
#include "older/world/SmallMap.h"
#include "older/world/WorldTest.h"
#include "older/world/figures/KNpcAI.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/player/KPlayerSet.h"

namespace {

constexpr int kOwnerName = 6, kCart = 88, kCompanion = 99;

class CombatAITest : public WorldTest {
 public:
  CombatAITest() {
    owner.m_Name = "Lan";
    npc.m_IsRevive = static_cast<int>(g_FileName2Id("Lan"));
    NpcAI->m_NpcIndex = npc.m_Index;
  }
  // One that the set of characters knows.
  static KNpc& add(int kind) {
    constexpr int kWithoutTable = -2 * 65536 + 1;
    const int slot = NpcSet->AddServerNpcA(kWithoutTable, 0, SmallMap::kX, SmallMap::kY, 0);
    return SmallMap::place(slot, kind, SmallMap::kX, SmallMap::kY);
  }
  SmallMap map{folder};
  // The map is declared first because add() needs it, and members are built in this order.
  KNpc& owner = add(NpcKind::kPlayer);  // takes the place of the map's player
  KNpc& npc = add(NpcKind::kMonster);
};

TEST_F(CombatAITest, AWornDownMonsterBecomesACompanion) {
  folder.write("update10/gamesetting.ini", "[SYSTEM]\r\nZhuaBuRank=10\r\nLifeTime=900\r\n");
  npc.m_Level = 5;
  npc.SetstrInfo(kOwnerName, "Lan");
  // 50 is just level 5 times the 10 from the settings and isn't enough yet, 60 is.
  const std::pair<int, bool> cases[] = {{50, false}, {60, true}, {60, false}};  // the last one: he has one
  for (const auto& [value, caught] : cases) {
    npc.m_Kind = NpcKind::kMonster;
    npc.m_CatchValue = value;
    NpcAI->ProcessAIType01();
    EXPECT_EQ(npc.m_Kind == NpcKind::kCompanion, caught) << value;
  }
  EXPECT_EQ(npc.m_TimerSeconds, 900);
}

TEST_F(CombatAITest, CartsAndCompanionsWaitTwoMinutesForTheirOwner) {
  const auto secondsLeft = [&](const char* present, void (KNpcAI::*process)()) {
    // Another name is enough to make the owner absent, though his figure stays in its slot.
    owner.m_Name = present;
    ((*NpcAI).*process)();
    return npc.m_TimerSeconds;
  };
  npc.m_RankFF = kCart;
  EXPECT_EQ(secondsLeft("Lan", &KNpcAI::ProcessChargedart), -1);
  EXPECT_EQ(secondsLeft("", &KNpcAI::ProcessChargedart), 120);
  // A wait that is already running isn't started again at 120.
  npc.m_TimerSeconds = 50;
  EXPECT_EQ(secondsLeft("", &KNpcAI::ProcessChargedart), 50);
  EXPECT_EQ(secondsLeft("Lan", &KNpcAI::ProcessChargedart), -1);

  npc.m_RankFF = kCompanion;
  npc.m_TimerSeconds = 900;
  // The wait replaces the 900 seconds of its life, and they come back with the owner.
  EXPECT_EQ(secondsLeft("", &KNpcAI::ProcessCompanion), 120);
  EXPECT_EQ(secondsLeft("Lan", &KNpcAI::ProcessCompanion), 900);
}

TEST_F(CombatAITest, ACompanionKeepsNearItsOwner) {
  npc.m_RankFF = kCompanion;
  const struct {
    int distance;
    uint8_t fights;
    bool follows;
  } cases[] = {{900, 1, false}, {500, 1, true}, {200, 0, true}, {90, 0, false}};
  for (const auto& c : cases) {
    owner.m_FightMode = c.fights;
    npc.SetPos(SmallMap::kX + c.distance, SmallMap::kY);
    NpcAI->ProcessCompanion();
    EXPECT_EQ(!newlySent().empty(), c.follows) << c.distance;
  }
}

}  // namespace
