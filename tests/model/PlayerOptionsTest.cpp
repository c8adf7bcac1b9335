/*
 * Checks that camera zooms convert to percentages and back without loss, and that options keep
 * their defaults until load reads the store.
 */
#include "model/PlayerOptions.h"

#include <gtest/gtest.h>

#include <bit>

#include "engine/engine.h"
#include "engine/test/TestApp.h"

namespace {

TEST(PlayerOptions, EveryZoomPercentSurvivesSaving) {
  const engine::TestApp test;
  for (int percent = 0; percent <= 100; ++percent) {
    option::setCameraPercent(percent);
    EXPECT_EQ(option::percentForZoom(option::cameraScale()), percent);
  }
  // The float nearest to 0.765; comparing the bits also catches a last digit that is rounded
  // otherwise.
  EXPECT_EQ(std::bit_cast<uint32_t>(option::zoomForPercent(53)), 0x3F43D70Au);
  EXPECT_EQ(option::percentForZoom(0.1f), 0);
  EXPECT_EQ(option::percentForZoom(1e30f), 100);
}

TEST(PlayerOptions, TakeTheStoredValuesOnlyWhenLoaded) {
  const engine::TestApp test;
  app().store.setNumber("opt_bgm_vol", 30);
  app().store.setFlag("opt_show_monster_name", false);
  PlayerOptions options;
  EXPECT_EQ(options._musicVolume, 0.5f);
  options.load();
  // The store holds whole percents, so 30 becomes 0.3.
  EXPECT_EQ(options._musicVolume, 0.3f);
  EXPECT_EQ(options._soundVolume, 1);
  EXPECT_TRUE(options._openSound);
  EXPECT_FALSE(options._showMonsterName);
}

}  // namespace
