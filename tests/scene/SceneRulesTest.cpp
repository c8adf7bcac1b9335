/*
 * Checks rules of the scene that need no running game: plain values go in and the result is
 * compared. Tables of cases cover the player-fighting modes and the time budget for messages, the
 * latter against a clock moved by hand. The other tests build their input inline, as map text or
 * as bytes of a picture file.
 */
#include <gtest/gtest.h>

#include "scene/FrameRate.h"
#include "scene/MapPlaces.h"
#include "scene/MessageBudget.h"
#include "scene/PkRules.h"
#include "scene/ResourceWarmUp.h"
#include "scene/ZELTargetRing.h"

namespace {

// Being attackable and being an enemy are separate answers: in mode 5 an ally at war is an enemy
// but can't be attacked. Mode 256 must not be cut to a byte, since it would become 0, which spares
// the compatriot.
TEST(PkRules, EachModeSparesItsOwn) {
  const PlayerRelation compatriot{.ownCountry = 1, .country = 1}, foreigner{.ownCountry = 1, .country = 2};
  const PlayerRelation ally{.ownCountry = 1, .country = 2, .ofAllyCountry = true};
  const PlayerRelation allyAtWar{.ownCountry = 1, .country = 2, .ofAllyCountry = true, .allyAtWar = true};
  const struct {
    int mode;
    PlayerRelation other;
    bool attackable, enemy;
  } cases[] = {
      {0, compatriot, false, false},
      {0, foreigner, false, true},
      {0, allyAtWar, false, false},
      {1, {.inOwnParty = true}, true, true},
      {2, {.inOwnParty = true}, false, false},
      {2, {.inOwnUnion = true}, true, true},
      {3, {.inOwnUnion = true}, false, false},
      {4, {.inOwnSept = true}, false, false},
      {5, ally, true, true},
      {5, allyAtWar, false, true},
      {6, {.goodness = 180}, false, false},
      {6, {.goodness = 181}, true, true},
      {6, {.goodness = 0xFFFF}, false, false},  // -1
      {6, {.goodness = 0x10000}, true, true},   // a killer
      {6, {.ownCountry = 1}, false, false},
      {7, ally, false, true},
      {7, foreigner, true, true},
      {256, compatriot, true, true},
  };
  // The reference is needed for the failure text: &c - cases gives the index of the case.
  for (const auto& c : cases) {
    EXPECT_EQ(mayAttackPlayer(c.mode, c.other), c.attackable) << &c - cases;
    EXPECT_EQ(countsAsEnemy(c.mode, c.other), c.enemy) << &c - cases;
  }
}

TEST(FrameRate, FollowsLimitDisplayAndIdleness) {
  EXPECT_EQ(targetFrameRate(0.5f, 50), 60);
  EXPECT_EQ(targetFrameRate(0.5f, 90), 120);
  EXPECT_EQ(targetFrameRate(45, 144), 45);
  EXPECT_EQ(frameRateAfterIdling(120, 59999), 120);
  EXPECT_EQ(frameRateAfterIdling(120, 60000), 30);
}

TEST(MessageBudget, EndsAfterTwelveMillisecondsButNeverBeforeTheFirstMessage) {
  struct ManualClock : engine::Clock {
    int64_t steadyMicros() const override { return now; }
    int64_t now = 7'000'000;
  };
  // The budget is checked after a message, at 12,000 µs. With 11,999 µs each, one message leaves
  // time for a second, which ends it at 23,998; with 50,000 the first still runs.
  const struct {
    int waiting, microsEach, handled;
  } cases[] = {{100, 1000, 12}, {100, 11'999, 2}, {100, 50'000, 1}, {5, 1000, 5}, {0, 1000, 0}};
  for (const auto& c : cases) {
    ManualClock clock;
    int handled = 0;
    handleWithinBudget(clock, [&] {
      if (handled == c.waiting) return false;
      clock.now += c.microsEach;
      ++handled;
      return true;
    });
    EXPECT_EQ(handled, c.handled) << c.waiting << " of " << c.microsEach;
  }
}

TEST(LoadingShare, WeighsTilesAndPreloading) {
  EXPECT_EQ(loadingShare({}), 0);
  EXPECT_FLOAT_EQ(loadingShare({true, false, 100, 40, 20, 10}), 0.57f);
  EXPECT_FLOAT_EQ(loadingShare({.hasTerrain = true, .initialBuildPending = true}), 0.3f);
}

// Zone 3 occurs twice and the later name wins. The zone without an id and the exit without a y are
// dropped, and so is zone 4, because it belongs to a second map named "a".
TEST(MapPlaces, ReadsTheFirstEntryOfTheNameAndSkipsIncompleteElements) {
  const MapPlaces places = readMapPlaces(R"(<maps><map/>
    <map name="a"><zones><zone id="3" name="old"/><zone name="no id"/><zone id="3" name="new"/></zones>
      <exits><exit id="1" x="5" y="7" name="out"/><exit id="2" x="5"/></exits></map>
    <map name="a"><zones><zone id="4"/></zones></map></maps>)",
                                         "a");
  ASSERT_EQ(places.zones.size(), 1u);
  EXPECT_EQ(places.zones.at(3).name, "new");
  ASSERT_EQ(places.exits.size(), 1u);
  EXPECT_EQ(places.exits.at(1).y, 7);
  EXPECT_EQ(mapBaseName("data.old\\abc.map"), "abc");
  EXPECT_EQ(mapBaseName("data.old/abc"), "abc");
}

TEST(TargetRingFile, NeedsTwoWholePicturesOfOneSize) {
  // The explicit length keeps the zero bytes inside the literal. 15 bytes, the height and 8 bytes
  // of pixels make 24, the 0x18 that the header gives for both pictures.
  const auto picture = [](char height) {
    return std::string("PKM 10\0\0\0\4\0\4\0\4\0", 15) + height + std::string(8, '\0');
  };
  const std::string header = std::string(8, '\0') + std::string("\x18\0\0\0\x18\0\0\0", 8);
  const auto decodes = [](const std::string& file) {
    return decodeTargetRingFile(engine::bytesOf(file)).has_value();
  };
  EXPECT_TRUE(decodes(header + picture(4) + picture(4)));
  // A height of 3 leaves the length at 24 bytes, so the mismatch of sizes alone must fail here.
  EXPECT_FALSE(decodes(header + picture(4) + picture(3)));
  EXPECT_FALSE(decodes(header + picture(4)));
  EXPECT_FALSE(decodes(header.substr(1)));
}

}  // namespace
