/*
 * Runs magic effects in a test world and checks how they move, sort, spawn others, animate, sound
 * and end, along with the helpers for directions, sprite names, spawn patterns and light colors. A
 * test fills in `record`, start() writes and loads the table and creates an effect, and run()
 * advances it in frames of 1/64 s. Loaded records are kept, so a loop that changes them resets the
 * property manager before the next start(). EffectHost connects effects to the world: its
 * callbacks find the target entity and report camera shakes and sounds.
 */
#include "render/RenderTest.h"
#include "render/effects/Directions.h"
#include "render/effects/EffectHost.h"
#include "render/effects/EffectLight.h"
#include "render/effects/EffectSprite.h"
#include "render/effects/SpawnPatterns.h"
#include "render/effects/ZELMagicEffect.h"
#include "sandbox/data/PackWriter.h"

namespace {

constexpr int kMagic = 1, kChild = 2, kEntityId = 7;
constexpr float kStep = 1 / 64.f;  // exact in floats

class MagicEffectTest : public RenderTest {
 protected:
  MagicEffectTest() {
    records[kChild].name.set("child");
    // Longer than any run here, so spawned children are still there to be counted.
    records[kChild].lifeMs = 60'000;
    entity = world->add(make<Node>(), {500, -300});
    EffectHost& host = EffectHost::get();
    host.findEntity =
        host.findCharacter = [this](int id) { return id == kEntityId ? entity.get() : nullptr; };
    host.isEntity = [this](const Node& node) { return &node == entity; };
  }

  // The first call loads the records.
  WeakPtr<ZELMagicEffect> start(Vec2 from = {}, Vec2 to = {}, Node* parent = nullptr, int serverLifeMs = 0,
                                int kind = kMagic) {
    data.write("datas/magic/0000.pro", tableFile(records));
    EXPECT_TRUE(ZELPropertyManager::getInstance()->loadMagicProperty());
    auto* effect =
        ZELMagicEffect::create(kind, from, to, kEntityId, kEntityId, -1, -1, -1, false, serverLifeMs);
    (parent ? parent : world)->addChild(effect);
    // Held weakly by the tests, so they see null once the effect has ended.
    return effect;
  }
  void run(float seconds) {
    // Rounds to whole frames: 1.9 s would be 121.6 and runs as 122.
    for (int i = 0; i < std::lround(seconds / kStep); ++i) data.app.frame(kStep);
  }
  std::vector<Node*> children() const {
    auto all = world->children();
    std::erase_if(all, [](Node* node) {
      const auto* effect = dynamic_cast<ZELMagicEffect*>(node);
      return !effect || effect->magicId() != kChild;
    });
    return all;
  }
  void useSprite(int frames, int endMode) {
    addGroup("magic3", 5, 1, frames);
    record.sprite.set("5");
    record.directionCount = 1;
    record.frameDelayMs = 100;
    record.animEndMode = endMode;
  }

  std::vector<MagicDataPropertyLayout> records{3};
  // Refers to an element of records, so it must be declared after records, and records must not be
  // resized.
  MagicDataPropertyLayout& record = [this]() -> auto& {
    records[kMagic].name.set("magic");
    return records[kMagic];
  }();
  RefPtr<Node> entity;
};

}  // namespace

TEST(EffectDirections, CountClockwiseWithTheVerticalDoubled) {
  // Direction 0 is up. With the vertical doubled, (10, -2) acts as (10, -4), about 22 degrees
  // below the right. That is still nearest to 2 in steps of 45 degrees, but to 5 in steps of 22.5.
  struct Case {
    float dx, dy;
    int of8, of16;
  } const cases[] = {{0, 1, 0, 0},    {2, 1, 1, 2},   {0, 0, 2, 4},  {10, -2, 2, 5},  {0, -1, 4, 8},
                     {-2, -1, 5, 10}, {-1, 0, 6, 12}, {-1, 9, 0, 0}, {-10, 13, 0, 15}};
  for (const Case& c : cases) {
    EXPECT_EQ(directionOf8(c.dx, c.dy), c.of8) << c.dx << "," << c.dy;
    EXPECT_EQ(directionOf16(c.dx, c.dy), c.of16) << c.dx << "," << c.dy;
  }
}

TEST(EffectSpriteName, NamesAPackAndAGroup) {
  // Group 0 stands for the base frame, and for no sprite if that is 0 too. Being a projectile does
  // not depend on having a sprite, as "nullobj" shows.
  struct Case {
    const char *text, *pack;
    int baseFrame, group;  // group -1: no sprite
    bool projectile;
  } const cases[] = {
      {"123", "", 0, 123, false},   {"fx\\123", "fx", 0, 123, false}, {"fx/4", "fx", 0, 4, false},
      {"Obj/3", "obj", 0, 3, true}, {"0", "", 6, 6, false},           {"0", "", 0, -1, false},
      {"92", "", 0, -1, false},     {"Null", "", 0, -1, false},       {"nullobj", "", 0, -1, true}};
  for (const Case& c : cases) {
    const auto name = EffectSpriteName::parse(c.text, c.baseFrame);
    EXPECT_EQ(name.pack, c.pack) << c.text;
    EXPECT_EQ(name.wanted ? name.group : -1, c.group) << c.text;
    EXPECT_EQ(name.projectile, c.projectile) << c.text;
  }
}

TEST_F(MagicEffectTest, WithoutARecordItLivesTwoSeconds) {
  const WeakPtr<Node> effect = world->add(ZELMagicEffect::create(999, {}, {}), {});
  run(1.9f);
  EXPECT_TRUE(effect);
  run(0.2f);
  EXPECT_FALSE(effect);
}

TEST_F(MagicEffectTest, AParabolaRisesAboveTheLineAndEndsOnTheTarget) {
  record.moveKind = 12;
  record.lifeMs = 2000;
  const auto effect = start({0, 0}, {300, -200});
  run(1);
  // Half of the straight line is at (150, -100), so the arc is about 108 above it.
  EXPECT_TRUE(isNear(effect->position(), {150, 8.2532f}));
  // Stops one frame before the end of the life, while there is still a position to read.
  run(1 - kStep);
  EXPECT_TRUE(isNear(effect->position(), {300, -200}, 6));
}

TEST_F(MagicEffectTest, AFallingEffectArrivesASecondBeforeItsEndAndExplodes) {
  record.moveKind = 4;
  record.lifeMs = 3000;
  record.speed = 100;
  record.acceleration = 50;
  record.angle.set("90");
  // This names no effect, so the alternative must be the one that goes off.
  record.explosionMagic.set("null");
  record.explosionMagicAlt.set("child");
  const auto effect = start({0, 0}, {640, -320});
  // It moves for 3 - 1 = 2 s and covers 100 * 2 + 50 * 2 * 2 / 2 = 300, so it starts 300 to the
  // right of the target.
  EXPECT_TRUE(isNear(effect->position(), {940, -320}));
  run(1.95f);
  EXPECT_TRUE(children().empty());
  run(0.1f);
  ASSERT_EQ(children().size(), 1u);
  EXPECT_TRUE(isNear(children()[0]->position(), {640, -320}));
  run(1);
  EXPECT_FALSE(effect);
  // The end of its life must not set off a second explosion.
  EXPECT_EQ(children().size(), 1u);
}

TEST_F(MagicEffectTest, AMissileChasesItsTarget) {
  record.moveKind = 6;
  record.explosionMagic.set("child");
  start({100, -300}, {0, 0});
  run(0.5f);
  entity->setPosition({300, -400});
  run(0.5f);
  ASSERT_EQ(children().size(), 1u);
  // The entity moved in mid-flight, and the missile ends 30 above its new place, not at the target
  // given to start().
  EXPECT_TRUE(isNear(children()[0]->position(), {300, -370}));
}

TEST_F(MagicEffectTest, AProjectileIgnoresTheRecordsMovement) {
  addGroup("obj", 1, 1, 1);
  record.sprite.set("obj/1");
  record.moveKind = 10;
  record.speed = 50;
  const auto effect = start({0, 0}, {0, -1000});
  run(0.5f);
  // That is 400 a second, where the record says 50.
  EXPECT_TRUE(isNear(effect->position(), {0, -200}));
  EXPECT_NEAR(effect->sprite()->rotation(), 90, 0.01);
}

TEST_F(MagicEffectTest, AFollowerReplacesItsOlderSelfAndEndsWithItsEntity) {
  record.followMode = record.lifeFromServer = 1;
  records[kChild].followMode = 1;
  EffectHost::get().isRiding = [](const Node&) { return true; };
  // The order counts: newer has to come after older to replace it.
  const auto older = start({}, {}, nullptr, -1), other = start({}, {}, nullptr, -1, kChild),
             newer = start({}, {}, nullptr, -1);
  run(3);
  EXPECT_FALSE(older);
  EXPECT_TRUE(other) << "of another kind";
  ASSERT_TRUE(newer);
  // The place is 20 above the entity, which the host reports as riding.
  EXPECT_EQ(newer->position(), (Vec2{500, -280}));
  entity->removeFromParent();
  run(kStep);
  EXPECT_FALSE(newer);
}

TEST_F(MagicEffectTest, OnItsEntityItKeepsItsBasePointAndTheEntitysOrder) {
  record.followMode = 2;
  entity->setGlobalZ(-5000);
  const auto effect = start({}, {}, entity);
  effect->setBasePoint({0, 130});
  run(0.1f);
  EXPECT_EQ(effect->position(), (Vec2{0, 130}));
  EXPECT_EQ(effect->globalZ(), -5000);
}

TEST_F(MagicEffectTest, SortsAmongTheEntitiesOfItsCell) {
  // Kinds 3 and 4 lie a quarter below and above kind 2. Floats near two million have steps of 1/8,
  // so these values are exact and can be compared with ==.
  for (const auto& [kind, z] : {std::pair{2, -1'993'729.5f},
                                {3, -1'993'729.75f},
                                {4, -1'993'729.25f},
                                {1, -2'880'000.f},
                                {7, -1.f}}) {
    *ZELPropertyManager::getInstance() = {};
    record.depthKind = kind;
    EXPECT_EQ(start({1000, -3200})->globalZ(), z) << kind;
  }
}

TEST_F(MagicEffectTest, SpawnersFireWhenTheirKindSays) {
  // The counts are totals up to that moment. Kind 12 takes its params as gaps, so it fires at 100,
  // 300 and 600 ms, twice in the first half. Kind 6 fires once early and once more by the end,
  // while kind 8 keeps firing throughout.
  struct Case {
    int kind, intervalMs;
    const char* params;
    size_t afterHalf, afterAll;  // of a life of 1 s
  } const cases[] = {{1, 300, "", 0, 1}, {2, 300, "", 1, 1}, {3, 0, "", 1, 1},
                     {4, 0, "", 0, 1},   {5, 0, "", 1, 1},   {6, 0, "", 1, 2},
                     {8, 0, "", 4, 9},   {10, 0, "", 0, 0},  {12, 0, "100,200,300", 2, 3},
                     {13, 0, "", 0, 0}};
  record.lifeMs = 1000;
  for (const Case& c : cases) {
    *ZELPropertyManager::getInstance() = {};
    world->removeChildren();
    record.spawners[1] = {fixedText<16>("child"), 23, c.kind, c.intervalMs, 0, fixedText<16>(c.params)};
    start();
    run(0.5f);
    EXPECT_EQ(children().size(), c.afterHalf) << c.kind;
    run(1);
    EXPECT_EQ(children().size(), c.afterAll) << c.kind;
  }
}

TEST_F(MagicEffectTest, PatternsPlaceTheirChildren) {
  const SpawnContext east{.launch = {0, 0}, .target = {400, 0}, .position = {100, 0}, .casterId = 1};
  // Entity 1 is the caster itself, so pattern 15 finds only the other two.
  EffectHost::get().allEntities = [] {
    return std::vector<EffectHost::EntityPlace>{{1, {200, 0}}, {2, {50, 0}}, {3, {300, 9}}};
  };
  // Patterns 5 and 21 fill 3 x 3 and 5 x 5 cells of 64 by 32 around the target, so their first
  // shots go to (400 - 64, 32) and (400 - 128, 64). The params of pattern 2 shift the target right
  // and down: 10,20 gives (410, -20). jitter is how far the first target may be off.
  struct Case {
    int pattern;
    const char* params;
    size_t count;
    Vec2 firstTarget;
    float jitter = 0.1f;
  } const cases[] = {{1, "", 8, {290, 20}, 5},
                     {4, "", 4, {400, 0}, 9},
                     {5, "", 9, {336, 32}, 18},
                     {21, "", 25, {272, 64}, 18},
                     {6, "", 1, {164, 0}},
                     {7, "", 2, {164, 0}},
                     {10, "", 5, {164, 0}},
                     {13, "", 8, {100, 32}},
                     {14, "", 3, {164, 32}},
                     {15, "", 2, {50, 0}},
                     {16, "", 1, {300, 9}},
                     {18, "", 1, {64, 32}},
                     {20, "", 1, {100, -32}},
                     {22, "5", 5, {164.26f, 32.13f}},
                     {22, "4", 4, {183.96f, 17.39f}},
                     {24, "3,0", 3, {400, 90.88f}},
                     {2, "10,20", 1, {410, -20}},
                     {26, "", 3, {100, 0}, 64.1f}};
  for (const Case& c : cases) {
    const auto shots = spawnShots(static_cast<SpawnPattern>(c.pattern), c.params, east);
    ASSERT_EQ(shots.size(), c.count) << c.pattern;
    EXPECT_TRUE(isNear(shots[0].to, c.firstTarget, c.jitter)) << c.pattern;
  }
}

TEST_F(MagicEffectTest, FrameEventsShakeAndSpawnInEveryLoop) {
  useSprite(4, 1);
  int shakes = 0;
  EffectHost::get().shakeCamera = [&] { ++shakes; };
  record.frameEvents[0] = {.action = 9, .trigger = 2};
  record.frameEvents[1] = {.action = 6, .trigger = 1, .magicId = kChild};
  start();
  // Four frames of 100 ms make a loop of 0.4 s, so this time reaches the shaking frame of two
  // loops.
  run(0.75f);
  EXPECT_EQ(shakes, 2);
  EXPECT_EQ(children().size(), 1u);
}

TEST_F(MagicEffectTest, TheEndModeDecidesWhatFollowsTheAnimation) {
  for (const int mode : {0, 1, 2, 4}) {
    *ZELPropertyManager::getInstance() = {};
    useSprite(3, mode);
    const auto effect = start();
    ASSERT_TRUE(effect->sprite());
    run(0.5f);
    // The animation is over after 0.3 s. Mode 2 ends the effect with it, while mode 4 only hides
    // the sprite.
    ASSERT_EQ(effect != nullptr, mode != 2) << mode;
    if (effect) EXPECT_EQ(effect->sprite()->isVisible(), mode != 4) << mode;
  }
}

TEST_F(MagicEffectTest, OneAnimationCanHoldAllDirections) {
  GrpWriter writer;
  writer.animation(100);
  // The width gives away the direction: 10 + direction, so 14 is down and 16 is left.
  for (int direction = 0; direction < 8; ++direction) writer.frame(sample::plain(10 + direction, 10, kRed));
  addGroup("magic", 5, writer);
  record.sprite.set("5");
  record.directionCount = 8;
  const auto effect = start({0, 0}, {0, -100});
  EXPECT_EQ(effect->sprite()->size().width, 14);
  effect->retargetSpriteDirection(6);
  EXPECT_EQ(effect->sprite()->size().width, 16);
  // Turning must not leave the old sprite beside the new one.
  EXPECT_EQ(effect->children().size(), 1u);
}

TEST_F(MagicEffectTest, AfterimagesOutliveTheEffectAtItsDepth) {
  useSprite(2, 1);
  record.characterEffect = 1;
  record.lifeMs = 250;
  // Without the entity, the world holds just the effect and what it leaves behind.
  entity->removeFromParent();
  // Stored as a number, because the effect itself is gone when the depth is compared.
  const float z = start({0, -640})->globalZ();
  run(1);
  ASSERT_EQ(world->children().size(), 2u);
  EXPECT_EQ(world->children()[0]->globalZ(), z);
  run(10);
  EXPECT_TRUE(world->children().empty());
}

TEST_F(MagicEffectTest, PlaysItsSoundOnceAtItsTime) {
  record.sound.set("boom");
  record.lifeMs = 2000;
  record.soundTimeMs = 500;
  // Mode 1 plays soundTimeMs before the end, 2000 - 500 = 1500 ms, and mode 2 the same time after
  // the start. Modes 3 and 4 play at the start and at the end.
  for (const auto& [mode, second] : {std::pair{1, 1.5f}, {2, 0.5f}, {3, 0.f}, {4, 2.f}}) {
    *ZELPropertyManager::getInstance() = {};
    record.soundMode = mode;
    std::vector<float> times;
    float now = 0;
    EffectHost::get().playMagicSound = [&](const std::string&, Vec2) { times.push_back(now); };
    // The clock moves on before each frame runs, so a sound made by start() itself is noted at 0
    // and a later one at the end of its frame.
    for (start(); now < 2.5f; run(kStep)) now += kStep;
    ASSERT_EQ(times.size(), 1u) << mode;
    EXPECT_NEAR(times[0], second, 1.5f * kStep) << mode;
  }
}

// The number holds alpha, red, green and blue from the top byte down. Alpha comes back at about an
// eighth: 255 gives 31 and 128 gives 15.
TEST(EffectLight, AnAlphaOfZeroCountsAsOpaque) {
  EXPECT_EQ(EffectLight::circleColor(0x00FF8000), Color4B(255, 128, 0, 31));
  EXPECT_EQ(EffectLight::circleColor(0x80FF8000).a, 15);
}
