// What a cast takes from the player, and when the next one is allowed.
#include "older/world/items/KItem.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/skills/KThiefSkill.h"
#include "older/world/skills/SkillTest.h"

namespace {

struct CastTest : SkillTest {
  static constexpr int kSkill = 3, kMonster = 2;  // the first two skills are plain attacks

  CastTest() {
    // The rows are skills 1 to 6. Skill 3 costs 30 mana and pauses for 20 on foot or 50 on a
    // horse. Skills 4 and 5 differ in EqtLimit, and skill 6 has a HorseLimit.
    skills(
        "SkillStyle\tTargetEnemy\tCostValue\tTimePerCast\tTimePerCastOnHorse\tAttackRadius\tEqtLimit\tHorseLi"
        "mit",
        {"0", "0", "0\t1\t30\t20\t50\t200\t-2\t0", "0\t1\t0\t0\t0\t200\t-1\t0", "0\t1\t0\t0\t0\t200\t0\t0",
         "0\t1\t0\t0\t0\t200\t-2\t2"});
    map.emplace(folder);
    // At 50 units the monster is well within the attack radius of 200, so distance never decides a
    // cast here.
    SmallMap::place(kMonster, NpcKind::kMonster, SmallMap::kX + 50, SmallMap::kY);
    player.m_SkillList.m_nOwnerNpc = SmallMap::kPlayer;
    player.m_HorseType = 0;
    SubWorld->m_dwCurrentTime = 1000;
  }
  // Whether the player strikes the monster with that skill.
  bool casts(int id) {
    player.DoStand();
    // Add returns the place in the list, which is what SetActiveSkill takes, not the number of the
    // skill.
    player.SetActiveSkill(player.m_SkillList.Add(id, 1));
    return castsAgain();
  }
  bool castsAgain() {
    // Standing first makes the check below meaningful: any other state must come from the new
    // cast.
    player.DoStand();
    // With -1 as the first value, the second one is the slot of a character and not a position.
    player.DoSkill(-1, kMonster);
    return player.m_Doing != Doing::kStand;
  }
  // It is filled in the constructor body, after the skill table has been written.
  std::optional<SmallMap> map;
  KNpc& player = Npc[SmallMap::kPlayer];
};

TEST_F(SkillTest, AJumpAtACharacterEndsBesideIt) {
  constexpr int kJump = 3, kWolf = 2;
  // The jump is the third row, since the first two numbers belong to the plain attacks.
  skills("SkillStyle\tMisslesForm\tTargetEnemy\tAttackRadius\tEqtLimit",
         {"0\t0\t0\t0\t0", "0\t0\t0\t0\t0", "1\t9\t1\t200\t-2"});
  const SmallMap map(folder);
  SmallMap::place(kWolf, NpcKind::kMonster, SmallMap::kX + 60, SmallMap::kY);
  KNpc& player = Npc[SmallMap::kPlayer];
  player.m_SkillList.m_nOwnerNpc = SmallMap::kPlayer;
  player.m_HorseType = 0;
  player.m_CurrentMana = 500;
  player.m_CurrentJumpSpeed = 10;
  player.m_JumpFrames = 20;
  player.SetActiveSkill(player.m_SkillList.Add(kJump, 1));
  player.DoSkill(-1, kWolf);
  EXPECT_EQ(player.m_Doing, Doing::kJump);
  EXPECT_NEAR(player.m_DesX, SmallMap::kX + 60, 5);
}

TEST_F(CastTest, ACastCostsManaAndTime) {
  player.m_CurrentMana = 100;
  EXPECT_TRUE(casts(kSkill));
  EXPECT_EQ(player.m_CurrentMana, 70);
  // The cast at 1000 blocks the next one until 1000 + 20. At 1019 it is refused and costs nothing;
  // at 1020 it goes through.
  SubWorld->m_dwCurrentTime = 1019;
  EXPECT_FALSE(castsAgain());
  EXPECT_EQ(player.m_CurrentMana, 70);
  SubWorld->m_dwCurrentTime = 1020;
  EXPECT_TRUE(castsAgain());
  EXPECT_EQ(player.m_CurrentMana, 40);

  player.m_CurrentMana = 30;  // one more must be left
  SubWorld->m_dwCurrentTime = 1100;
  EXPECT_FALSE(castsAgain());
  player.m_CurrentMana = 31;
  EXPECT_TRUE(castsAgain());
  EXPECT_EQ(player.m_CurrentMana, 1);
}

TEST_F(CastTest, OnAHorseTheNextCastComesLater) {
  player.m_CurrentMana = 500;
  player.m_HorseType = 1;
  EXPECT_TRUE(casts(kSkill));
  SubWorld->m_dwCurrentTime = 1049;
  EXPECT_FALSE(castsAgain());
  // On a horse the other pause counts: 1000 + 50.
  SubWorld->m_dwCurrentTime = 1050;
  EXPECT_TRUE(castsAgain());
}

TEST_F(CastTest, SomeSkillsNeedAWeaponOrAHorse) {
  EXPECT_TRUE(casts(4)) << "for bare hands";
  EXPECT_FALSE(casts(5)) << "for a sword";
  EXPECT_FALSE(casts(6)) << "for riders";
  player.m_RideHorse = 1;
  EXPECT_TRUE(casts(6));
}

TEST_F(CastTest, FullManaStrengthensASkill) {
  const int index = player.m_SkillList.Add(kSkill, 1);
  player.m_ManaToSkillEnhance = 10;
  player.m_CurrentManaMax = 100;
  for (const int mana : {99, 100}) {
    player.m_CurrentMana = mana;
    // The bonus of the round before is cleared, so that each round shows its own: none at 99 of
    // 100 mana, 10 at full mana.
    player.m_SkillList.SetSkillEnChance(kSkill, 0);
    player.ReSkillEnhance(kSkill, 1);
    EXPECT_EQ(player.m_SkillList.entry(index).nEnChance, mana == 100 ? 10 : 0);
  }
}

TEST_F(CastTest, AWeaponNeedsStrengthOrDexterity) {
  constexpr int kSlot = 9;
  KPlayer& own = Player[1];
  own.m_ItemList.m_PlayerIdx = 1;
  own.m_ItemList.m_EquipItem[static_cast<size_t>(Gear::Weapon)] = kSlot;
  own.m_nLeftSkill = kSkill;
  skill(kSkill)->SkillSettings::IsPhysical = 1;
  own.m_nCurStrength = 50;
  own.m_nCurDexterity = 100;
  Item[kSlot].BaseAttrib[1].Value[0] = 5;
  const std::pair<int, int> cases[] = {{EquipKind::kMelee, 15}, {EquipKind::kRange, 25}};
  // Both weapons start from a damage of 5. Melee adds 10 for a strength of 50, range adds 20 for a
  // dexterity of 100, which gives 15 and 25.
  for (const auto& [kind, most] : cases) {
    Item[kSlot].DetailType = kind;
    own.SetNpcPhysicsDamage();
    EXPECT_EQ(player.m_PhysicsDamage.Value[2], most);
  }
}

TEST_F(CastTest, NobodyStrikesInPeace) {
  player.m_CurrentMana = 500;
  player.m_FightMode = 0;
  EXPECT_FALSE(casts(kSkill));
  EXPECT_EQ(player.m_CurrentMana, 500);
}

TEST_F(CastTest, NewcomersAreNotRobbed) {
  const KThiefSkill robbery;  // reaches 50 map units
  const std::pair<int, bool> cases[] = {{0, false}, {1, true}, {6, false}};
  for (const auto& [camp, allowed] : cases) {
    Npc[kMonster].m_Camp = camp;
    // CanCastSkill takes both by reference and may change them, so each round starts with fresh
    // values.
    int x = -1, y = kMonster;
    EXPECT_EQ(robbery.CanCastSkill(SmallMap::kPlayer, x, y), allowed) << camp;
  }
}

}  // namespace
