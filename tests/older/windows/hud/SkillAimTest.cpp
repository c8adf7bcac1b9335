/*
 * Drives the attack key of one skill with touches and checks which UseSkill messages leave the
 * game. The fixture enters the world, lays the skill on a key and keeps the middle of that key as
 * the point to touch. aim() presses and drags without lifting, so each test chooses how the touch
 * ends, and casts() then reads what was sent. The mode given to put() decides whether a cast comes
 * with the release or already during the press.
 */
#include <gtest/gtest.h>

#include "engine/scene/Touches.h"
#include "older/windows/OlderGame.h"
#include "older/windows/game/AttackKeys.h"
#include "older/windows/hud/KuiMyMenu.h"
#include "older/world/Recording.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KSkill.h"
#include "older/world/skills/KSkillManager.h"
#include "protocol/older/PlayerValues.h"

namespace {

constexpr int kFire = 11;

struct SkillAimTest : testing::Test {
  SkillAimTest() {
    game.enter({.skills = {{.skill = 1, .level = 1}, {.skill = kFire, .level = 3}}});
    game.run(3);
    keys().put(kFire, KuiMyMenu::OnRelease, 0, g_SkillManager->GetSkill(kFire, 1)->getIconPath(), false);
    game.run(0.1f);
    const Node& key = *keys().keys()[0].button;
    at = key.toWorld({key.size().width / 2, key.size().height / 2});
  }
  static AttackKeys& keys() { return *OlderLayer::world().m_attackKeys; }
  // Reads everything in game.sent, so the result grows over a test; clear game.sent first to count
  // only new casts. A message counts when it can be read as UseSkill and its command number also
  // matches.
  std::vector<UseSkill> casts() const {
    std::vector<UseSkill> found;
    for (const std::string& bytes : game.sent)
      if (const Message message(bytes.data(), bytes.size()); const auto* cast = message.as<UseSkill>())
        if (static_cast<ToServer>(message.command()) == UseSkill::kId) found.push_back(*cast);
    return found;
  }
  // Ends 54 to the right of the press with the finger still down.
  void aim() {
    game.test.press(at);
    game.test.drag(at + Vec2{20, 0});
    game.test.drag(at + Vec2{54, 0});
    game.run(0.2f);
  }

  OlderSampleGame game;
  Vec2 at;
};

TEST_F(SkillAimTest, CastsWhereTheSmallStickPoints) {
  aim();
  EXPECT_TRUE(casts().empty());
  // His place is taken before the lift, because the cast point is measured from where he stood
  // while aiming.
  int x = 0, y = 0;
  Player[1].npc().GetMpsPos(&x, &y);
  game.test.lift();
  game.run(0.1f);
  ASSERT_EQ(casts().size(), 1u);
  // A drag of 54 must reach nine tenths of the skill's radius: with a radius of 400 the target
  // would lie 360 to his right, give or take 4.
  const auto radius = static_cast<float>(g_SkillManager->GetSkill(kFire, 1)->getBackAttackRadius());
  EXPECT_NEAR(static_cast<float>(casts()[0].x - x), radius * 0.9f, 4) << "to the right of the character";
  EXPECT_NEAR(casts()[0].y, y, 90) << "on his line";
}

TEST_F(SkillAimTest, CastsNothingAfterACancelledTouch) {
  aim();
  app().touches.cancelAll();
  game.test.lift();
  game.run(0.2f);
  EXPECT_TRUE(casts().empty());
}

TEST_F(SkillAimTest, AHeldSkillEndsWithTheTouch) {
  keys().put(kFire, KuiMyMenu::WhileHeld, 0, g_SkillManager->GetSkill(kFire, 1)->getIconPath(), true);
  aim();
  // In this mode the cast goes out during aim(), before the lift. A further stroke is already
  // waiting in m_orders, and the long run after the lift would let it out if the lift didn't drop
  // it.
  ASSERT_EQ(casts().size(), 1u);
  ASSERT_TRUE(Player[1].m_orders.hasAny()) << "the next stroke waits for the end of this one";
  game.test.lift();
  game.run(4);
  EXPECT_EQ(casts().size(), 1u);
}

TEST_F(SkillAimTest, InTownAPressSaysOnceWhyNothingHappens) {
  RecordingClient client(game.shell);
  strCoreInfo["MSG_PK_ERROR_1"] = "Ở đây là nơi yên bình.";
  Player[1].npc().m_FightMode = 0;
  for (const int mode : {KuiMyMenu::AtOnce, KuiMyMenu::WhileHeld}) {
    keys().put(kFire, mode, 0, g_SkillManager->GetSkill(kFire, 1)->getIconPath(), true);
    client.texts.clear();
    game.test.press(at);
    game.run(1);
    game.test.lift();
    // The touch lasts through a whole run, so a held key that tries again must not repeat the
    // text.
    EXPECT_EQ(client.texts, std::vector<std::string>{"Ở đây là nơi yên bình."}) << mode;
  }
  client.texts.clear();
  game.sent.clear();
  // A skill that isn't aimed at enemies passes the client's check even in town, so one cast is
  // sent and no text appears. The key still has the WhileHeld mode from the last pass of the loop.
  dynamic_cast<KSkill&>(*g_SkillManager->GetSkill(kFire, 1)).TargetEnemy = 0;  // a blessing
  game.test.press(at);
  game.run(1);
  game.test.lift();
  EXPECT_EQ(client.texts, std::vector<std::string>{}) << "the server knows whether that is possible";
  EXPECT_EQ(casts().size(), 1u);
  // The recorder dies with this test body, before the game in the fixture does, so the shell gets
  // its usual callback back.
  game.shell.SetCallDataChangedNofify(&g_ClientCallback);
}

TEST_F(SkillAimTest, TheHeldKeyOfALostSkillSaysSoOnce) {
  RecordingClient client(game.shell);
  keys().put(kFire, KuiMyMenu::WhileHeld, 0, g_SkillManager->GetSkill(kFire, 1)->getIconPath(), true);
  game.feed(SkillLevelChanged{.skill = kFire, .level = 0});
  // Both fight modes must give the same text: that the skill is missing counts before the peace of
  // the town.
  for (const uint8_t fights : {1, 0}) {
    Player[1].npc().m_FightMode = fights;
    client.texts.clear();
    game.test.press(at);
    game.run(1);
    game.test.lift();
    EXPECT_EQ(client.texts, std::vector<std::string>{"Chưa học võ công này."}) << int{fights};
  }
  EXPECT_TRUE(casts().empty());
  game.shell.SetCallDataChangedNofify(&g_ClientCallback);
}

TEST_F(SkillAimTest, ItsKeyShowsHowLongItCoolsDown) {
  auto& fire = dynamic_cast<KSkill&>(*g_SkillManager->GetSkill(kFire, 1));
  fire.TimePerCast = 50;
  fire.TimePerCastOnHorse = 80;
  for (const bool rides : {false, true}) {
    Player[1].npc().m_HorseType = rides;
    // The next use is 36 ahead in both passes, yet the rate depends only on the full cooldown:
    // 1/50 on foot, 1/80 on horseback.
    OlderLayer::world().setSkillNextUseTime(SubWorld->m_dwCurrentTime + 36, kFire);
    EXPECT_FLOAT_EQ(keys().keys()[0].cooldownRate, 1 / (rides ? 80.f : 50.f)) << rides;
    game.test.frame();
    EXPECT_TRUE(keys().keys()[0].seconds->isVisible());
  }
  game.run(3);
  EXPECT_FALSE(keys().keys()[0].seconds->isVisible());
}

}  // namespace
