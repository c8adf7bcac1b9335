// The keys of the plain edition's HUD.
#include <gtest/gtest.h>

#include "older/windows/OlderGame.h"
#include "older/windows/chat/ChatBar.h"
#include "older/windows/game/Hud.h"

namespace {

constexpr char kIcon[] = "\\spr\\Ui\\技能图标\\icon_sk_ty_ap.spr";

struct Key {
  std::string name;
  Vec2 low, high;  // its corners on the screen
};

// Gathers the keys by going down from the given node. Nothing below a hidden node is looked at, so
// only keys that are shown get compared. A skill key needs only its name, another key must be a
// named Button, and the rest are merely passed through to their children.
void collect(const Node& node, std::vector<Key>& keys) {
  const bool isSkill = node.name().starts_with("skill-");
  if (!node.isVisible()) return;
  if (isSkill || (dynamic_cast<const Button*>(&node) && !node.name().empty())) {
    // Cuts 15% off each side, so that the empty corners of two round neighbours may overlap. A key
    // of 60 counts from 9 to 51.
    const float edge = isSkill ? 0.15f : 0;  // they are round
    const Size size = node.size();
    keys.push_back({node.name(), node.toWorld({size.width * edge, size.height * edge}),
                    node.toWorld({size.width * (1 - edge), size.height * (1 - edge)})});
  }
  // Stops here so that a button within the key isn't compared with the key itself.
  if (isSkill) return;
  for (const Node* const child : node.children()) collect(*child, keys);
}

class PlainHudTest : public testing::TestWithParam<float> {
 protected:
  // Built before world, which is taken from the layer this game creates; swapping the two members
  // would read it too early.
  OlderSampleGame game{{GetParam() * 603.2f, 603.2f}, true, [] { return make<KgameWorld>(); }};
  KgameWorld& world = OlderLayer::world();
};

TEST_P(PlainHudTest, EveryKeyCanBeSeenAndPressed) {
  constexpr int kSkillKeys = 8;
  for (int skill = 1; skill <= kSkillKeys; ++skill) world.setaauxiliaryskillInfo(skill, 0, 0, kIcon, false);
  world.hidechatCallback(nullptr);  // the keys of the windows instead of the chat's lines
  game.run(0.1f);
  std::vector<Key> keys;
  collect(world, keys);
  // Guards against a walk that finds few keys or none, for which the loops would have nothing to
  // refuse.
  EXPECT_GE(keys.size(), 30u);
  for (size_t i = 0; i < keys.size(); ++i) {
    const Key& key = keys[i];
    EXPECT_TRUE(key.low.x >= 0 && key.low.y >= 0 && key.high.x <= world.size().width &&
                key.high.y <= world.size().height)
        << key.name << " leaves the screen";
    // Looks only at earlier keys, so no key meets itself and no pair is reported twice.
    for (size_t j = 0; j < i; ++j) {
      const Key& other = keys[j];
      // The shared width, below zero when there is a gap. Edges that touch or overlap by up to 1
      // pass, which leaves room for rounding.
      const float across = std::min(key.high.x, other.high.x) - std::max(key.low.x, other.low.x);
      const float up = std::min(key.high.y, other.high.y) - std::max(key.low.y, other.low.y);
      EXPECT_FALSE(across > 1 && up > 1) << key.name << " covers " << other.name;
    }
  }
}
INSTANTIATE_TEST_SUITE_P(Screens, PlainHudTest, testing::Values(1.6f, 16 / 9.f, 7 / 3.f));

// Follows the limit on open windows: after the first callback another may open, after the second
// none may, and repeating the second lifts the limit again.
TEST(PlainHud, ChatCountsAmongTheOpenWindows) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, [] { return make<KgameWorld>(); });
  KgameWorld& world = OlderLayer::world();
  EXPECT_EQ(nOpenUiState, OpenUi::kNone);
  world.mItemsCallback(nullptr);
  EXPECT_TRUE(world.CanOpenUI());
  world.playerfunCallback(nullptr);
  EXPECT_FALSE(world.CanOpenUI());
  world.playerfunCallback(nullptr);
  EXPECT_TRUE(world.CanOpenUI());
}

}  // namespace
