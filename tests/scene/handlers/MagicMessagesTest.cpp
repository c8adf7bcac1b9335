#include "scene/handlers/MagicMessages.h"

#include "scene/entities/EntityFixture.h"

namespace {

class MagicMessages : public EntityFixture {
 protected:
  static HitReport hitOn(const ZELEntity& defender, uint32_t attackerId, uint32_t hp, int damage,
                         HitKind kind = HitKind::Hit) {
    return {.defenderId = defender.m_tempId,
            .defenderKind = defender.m_isCharacter ? FighterKind::Character : FighterKind::Npc,
            .kind = kind,
            .attackerId = attackerId,
            .hp = hp,
            .damage = damage};
  }
};

TEST_F(MagicMessages, AHitTakesTheHpOnceAndShowsItsNumberLater) {
  ZELEntity& boar = npc(9, kBoar, 11, 10);
  boar.updateHP(1000, 1000);
  for (ZELEntity* defender : {&boar, static_cast<ZELEntity*>(&player())}) {
    feed(hitOn(*defender, 77, 970, 30));
    EXPECT_EQ(defender->m_hp, 970);
    EXPECT_EQ(defender->m_action, Hurt);
    test.run(0.3f);
    EXPECT_FALSE(shows(*defender, "30"));
    test.run(0.3f);
    EXPECT_TRUE(shows(*defender, "30"));
    EXPECT_EQ(defender->m_hp, 970);
    EXPECT_EQ(defender->m_action, Stand);
    test.run(1.5f);
    EXPECT_FALSE(shows(*defender, "30"));
  }
}

TEST_F(MagicMessages, AHitOnThePlayerTakesItsDamageWhateverHpItNames) {
  constexpr uint32_t kMonster = 77;
  constexpr int kMost = std::numeric_limits<int>::max();
  struct Case {
    uint32_t attackerId;
    HitKind kind;
    uint32_t hp;
    int damage, before, after;
  } const cases[] = {
      {kMonster, HitKind::Hit, 0, 30, 1000, 970},
      {kMonster, HitKind::SpellHit, 999, 30, 1000, 970},
      {kMonster, HitKind::HeavyHit, 0, kMost, 1000, 1},  // his death is told by another message
      {kMonster, HitKind::Hit, 50, 30, 0, 0},            // his HP isn't known yet
      {kMonster, HitKind::Hit, 50, -kMost, 1000, 1000},
      {kMonster, HitKind::Stagger, 50, 30, 1000, 1000},
      {0, HitKind::Hit, 50, 30, 1000, 1000},
  };
  for (const Case& c : cases) {
    player().m_hp = c.before;
    feed(hitOn(player(), c.attackerId, c.hp, c.damage, c.kind));
    EXPECT_EQ(player().m_hp, c.after) << c.before << " after " << c.damage;
  }
}

TEST_F(MagicMessages, AHitWaitsForItsEffectAndHoldsBackWhatFollows) {
  ZELEntity& boar = npc(9, kBoar, 11, 10);
  boar.updateHP(100, 100);
  scene().recordSkillImpactTime(kOwnId, app().clock.steadyMs() + 1000);
  feed(hitOn(boar, kOwnId, 5, 0, HitKind::Dodge));
  feed(ValuePop{.tempId = 9, .value = -12});
  test.run(0.9f);
  EXPECT_EQ(textsOf(boar).size(), 1u);
  test.run(0.1f);
  EXPECT_TRUE(shows(boar, "Né tránh"));
  EXPECT_TRUE(shows(boar, "12"));
  EXPECT_EQ(boar.m_hp, 100);
}

TEST_F(MagicMessages, AnAttackBetweenOthersLeavesTheMovementsOfTheirCasts) {
  const ZELEntity &archer = addCharacter(8, "An", 11, 10), &boar = npc(9, kBoar, 12, 10);
  stRTOtherMagicUserCmd attack{.attackerKind = FighterKind::Character, .attackerId = 8, .targetId = 9};
  EXPECT_TRUE(ConvertOtherMagicAttackCmd(attack));
  test.frame();
  EXPECT_EQ(archer.m_action, Stand);
  feed(SkillCast{.casterId = 8, .targetId = 9, .attackKind = AttackKind::Shot});
  feed(attack);
  EXPECT_EQ(archer.m_action, Shot);
  EXPECT_EQ(boar.m_action, Stand);

  feed(NpcPetData{.pet = {.tempId = 9, .ownerId = kOwnId, .kind = 3}});
  EXPECT_FALSE(ConvertOtherMagicAttackCmd(attack)) << "it is reported otherwise";
  attack.targetKind = FighterKind::Character;
  attack.targetId = kOwnId;
  EXPECT_FALSE(ConvertOtherMagicAttackCmd(attack));
}

TEST_F(MagicMessages, TheKindByteChoosesBetweenAnNpcAndACharacterOfOneId) {
  const ZELEntity &character = addCharacter(9, "Mai", 11, 10), &boar = npc(9, kBoar, 12, 10);
  feed(SkillCast{.casterId = 9,
                 .targetId = kOwnId,
                 .parties = CastParties::NpcAtPlayer,
                 .attackKind = AttackKind::Strike});
  EXPECT_EQ(boar.m_action, Strike);
  EXPECT_EQ(boar.m_direction, 6);
  EXPECT_EQ(character.m_action, Stand);
  feed(SkillCast{.casterId = 9, .parties = CastParties::PlayerAtNpc, .attackKind = AttackKind::Spell});
  EXPECT_EQ(character.m_action, Spell);
}

TEST_F(MagicMessages, TheDeadLieDownOrVanishUntilARecordBringsThemBack) {
  const ZELEntity &boar = npc(8, kBoar, 11, 10), &herb = npc(9, kHerb, 12, 10);
  feed(NpcDied{.tempId = 8});
  feed(NpcDied{.tempId = 9});
  EXPECT_EQ(boar.m_action, Death);
  EXPECT_FALSE(boar.shouldBlockPath());
  EXPECT_FALSE(herb.isVisible());

  for (const ZELEntity* revived : {&npc(8, kBoar, 11, 10), &npc(9, kHerb, 12, 10)}) {
    EXPECT_FALSE(revived->isDeadOrDying());
    EXPECT_TRUE(revived->isVisible());
  }
}

TEST_F(MagicMessages, ACorrectionStopsAnNpcOnlyIfItIsHeadedElsewhere) {
  ZELEntity& boar = npc(9, kBoar, 11, 10);
  boar.moveTo({12, 10}, Walk);
  feed(PositionCorrection{.tempId = 9, .x = 12, .y = 10, .direction = 5});
  EXPECT_TRUE(boar.m_walking);
  feed(PositionCorrection{.tempId = 9, .x = 14, .y = 10, .direction = 5});
  EXPECT_EQ(boar.position(), pointOfCell(14, 10));
  EXPECT_EQ(boar.m_direction, 5);
}

TEST_F(MagicMessages, OnlyKnownPkModesAreTaken) {
  feed(PkModeChange{.mode = PkAttackMode::Ally});
  feed(PkModeChange{.mode = static_cast<PkAttackMode>(8)});
  EXPECT_EQ(player().pkMode(), 7);
}

TEST_F(MagicMessages, ANewLevelIsAnnounced) {
  feed(LevelUp{.tempId = kOwnId});
  EXPECT_FALSE(sees("Chúc mừng bạn đã thăng lên cấp")) << "the old level";
  ownData.level = 81;
  feedOwnData();
  EXPECT_TRUE(sees("Chúc mừng bạn đã thăng lên cấp 81!")) << screenTexts();
}

TEST_F(MagicMessages, AMessageThatIsCutShortChangesNothing) {
  ZELEntity& boar = npc(9, kBoar, 11, 10);
  boar.updateHP(100, 100);
  for (ZELEntity* defender : {&boar, static_cast<ZELEntity*>(&player())}) {
    const int hp = defender->m_hp;
    const std::string whole = MessageBuilder(hitOn(*defender, 77, 5, 30)).bytes();
    for (size_t length = 0; length < whole.size(); ++length) {
      const std::vector<char> cut(whole.begin(), whole.begin() + static_cast<ptrdiff_t>(length));
      EXPECT_FALSE(ParseMagicMessage({cut.data(), length}));
      defender->PushCommand({cut.data(), length});
      test.frame();
    }
    EXPECT_EQ(defender->m_hp, hp);
  }
}

}  // namespace
