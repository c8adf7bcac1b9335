/*
 * Plays one effect whose sprite has a single frame and one whose sprite is missing, and checks
 * that both nodes appear at first and are gone after a short run.
 */
#include <gtest/gtest.h>

#include "older/windows/OlderGame.h"

namespace {

TEST(KuiSkillSpecialTest, EveryEffectEnds) {
  OlderSampleGame game;
  game.enter();
  for (const std::string sprite :
       {"\\spr\\item\\equip\\ring1.spr", "\\spr\\missing.spr"}) {  // one frame; none
    OlderLayer::world().gotoWorldFarme(sprite.c_str(), 1, OlderEntry::kX, OlderEntry::kY, 0);
    EXPECT_TRUE(OlderLayer::world().find(sprite + "-1")) << sprite;
    game.run(0.5f);
    EXPECT_FALSE(OlderLayer::world().find(sprite + "-1")) << sprite;
  }
}

}  // namespace
