// The keys of both editions' HUDs, on screens of 16:10, 16:9 and 21:9.
#include <gtest/gtest.h>

#include "older/windows/OlderGame.h"
#include "older/windows/chat/ChatBar.h"
#include "older/windows/game/Hud.h"
#include "older/world/shell/PlayerTexts.h"

namespace {

constexpr char kIcon[] = "\\spr\\Ui\\技能图标\\icon_sk_ty_ap.spr";

struct Key {
  std::string name;
  Vec2 low, high;  // its corners on the screen
};

// Walks the tree depth first and notes the box of each key. A hidden node returns before its
// children are visited, so the buttons of a closed window don't count. Skill keys are known by
// their name whatever their class; another node must be a Button with a name. An unnamed button is
// left out, but its children are still visited.
void collect(const Node& node, std::vector<Key>& keys) {
  const bool isSkill = node.name().starts_with("skill-");
  if (!node.isVisible()) return;
  if (isSkill || (dynamic_cast<const Button*>(&node) && !node.name().empty())) {
    // The square inside a circle begins at about 0.146 of its width, so 0.15 keeps the corners
    // within the round key: one 100 wide counts from 15 to 85.
    const float edge = isSkill ? 0.15f : 0;  // they are round
    const Size size = node.size();
    keys.push_back({node.name(), node.toWorld({size.width * edge, size.height * edge}),
                    node.toWorld({size.width * (1 - edge), size.height * (1 - edge)})});
  }
  // What lies inside a skill key belongs to it and would otherwise be reported as covering it.
  if (isSkill) return;
  for (const Node* const child : node.children()) collect(*child, keys);
}

using Edition = KgameWorld* (*)();
// The cast gives both lambdas the same return type; without it the second wouldn't convert to an
// Edition.
constexpr Edition kPlain = [] { return make<KgameWorld>(); },
                  kVietnamese = [] { return static_cast<KgameWorld*>(make<KgameWorldVN>()); };

class HudTest : public testing::TestWithParam<std::tuple<float, Edition>> {
 protected:
  // Must stay before world, which refers to the layer that this game puts up. The width follows
  // from the ratio: 1.6 gives 965.12 by 603.2.
  OlderSampleGame game{{std::get<0>(GetParam()) * 603.2f, 603.2f}, true, std::get<1>(GetParam())};
  KgameWorld& world = OlderLayer::world();
};

TEST_P(HudTest, EveryKeyCanBeSeenAndPressed) {
  constexpr int kSkillKeys = 8;
  for (int skill = 1; skill <= kSkillKeys; ++skill) world.setaauxiliaryskillInfo(skill, 0, 0, kIcon, false);
  world.hidechatCallback(nullptr);  // the plain edition has the keys of the windows instead
  game.run(0.1f);
  std::vector<Key> keys;
  collect(world, keys);
  // Without a least number the checks below would also pass on an empty screen.
  EXPECT_GE(keys.size(), 29u);
  for (size_t i = 0; i < keys.size(); ++i) {
    const Key& key = keys[i];
    EXPECT_TRUE(key.low.x >= 0 && key.low.y >= 0 && key.high.x <= world.size().width &&
                key.high.y <= world.size().height)
        << key.name << " leaves the screen";
    // Compares each pair once.
    for (size_t j = 0; j < i; ++j) {
      const Key& other = keys[j];
      // Negative if the keys lie apart. Keys from 0 to 50 and from 49.5 to 100 share 0.5, which is
      // allowed; only more than 1 in both directions is a cover.
      const float across = std::min(key.high.x, other.high.x) - std::max(key.low.x, other.low.x);
      const float up = std::min(key.high.y, other.high.y) - std::max(key.low.y, other.low.y);
      EXPECT_FALSE(across > 1 && up > 1) << key.name << " covers " << other.name;
    }
  }
}
// Three screens by two editions make six runs.
INSTANTIATE_TEST_SUITE_P(Screens, HudTest,
                         testing::Combine(testing::Values(1.6f, 16 / 9.f, 7 / 3.f),
                                          testing::Values(kPlain, kVietnamese)));

TEST(HudVN, ANoticeCoversTheToolbarsHint) {
  OlderSampleGame game;
  ASSERT_TRUE(game.tap("baodanh"));
  EXPECT_TRUE(game.sees("Tiếu Ngạo Giang Hồ Lục")) << game.screenTexts();
  showBox("Hết chỗ!");
  game.run(0.1f);
  // Both halves matter: the notice has to appear and the hint has to be gone from what can be
  // seen.
  EXPECT_TRUE(game.sees("Hết chỗ!") && !game.sees("Tiếu Ngạo Giang Hồ Lục")) << game.screenTexts();
}

TEST(HudVN, KeysThatCanDoNothingSayWhy) {
  OlderSampleGame game;
  game.enter();
  game.run(0.1f);
  for (const auto& [key, answer] : {std::pair{"giaotiep", "không có ai để hỏi"}, {"quick_1", "còn trống"}}) {
    ASSERT_TRUE(game.tap(key)) << game.screenTexts();
    game.run(1);
    EXPECT_TRUE(game.sees(answer)) << game.screenTexts();
  }
}

// The first window leaves room for another, the second doesn't, and the same callback called again
// makes room once more.
TEST(PlainHud, ChatCountsAmongTheOpenWindows) {
  OlderSampleGame game(OlderSampleGame::kDefaultScreen, false, kPlain);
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
