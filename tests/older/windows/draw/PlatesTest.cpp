/*
 * Checks what is drawn around figures in a running sample game: names, life bars, damage numbers
 * and body parts. The tests change the figure's state directly or feed messages of the server,
 * call a drawing method of the world, and then read the labels and sprites it left in the layers.
 * Nodes are found there by the figure's index, so a plate has to be drawn before it can be
 * inspected. The last two tests drive BatchedPlates and BodyNodes, which they create themselves on
 * the world's layers.
 */
#include "older/windows/draw/Plates.h"

#include <gtest/gtest.h>

#include "older/windows/OlderGame.h"
#include "older/windows/draw/BatchLable.h"
#include "older/windows/draw/BodyNodes.h"
#include "older/windows/draw/DirectDrawing.h"
#include "older/windows/unused/BatchedPlates.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/map/CoreDraw.h"
#include "older/world/map/ScenePlace.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "protocol/older/Figures.h"

namespace {

struct PlatesTest : testing::Test {
  // The comma makes the game enter before the player's figure is looked up. It also relies on game
  // being declared before own, because members are initialized in the order of their declaration.
  PlatesTest() : own((game.enter(), Player[1].npc())) {}

  // All texts above the player, in the order of drawing.
  std::vector<std::string> texts() {
    world.DrawPrimitives_NpcOther(own.m_Index, own.m_Kind, false);
    std::vector<std::string> found;
    for (Node* node : world.m_pNpcOtherLayer->child(own.m_Index)->children())
      if (const auto* label = dynamic_cast<Label*>(node)) found.push_back(label->text());
    return found;
  }

  static const Label* nameOn(const Node& plate) {
    for (Node* node : plate.children())
      if (const auto* label = dynamic_cast<Label*>(node)) return label;
    return nullptr;
  }

  // Compares textures, not names, so it relies on a picture loaded twice sharing one texture. It
  // draws nothing itself: call texts() first, or it sees the plate of the previous drawing.
  bool shows(const std::string& picture) {
    const RefPtr<Sprite> wanted = Sprite::create(picture);
    for (Node* node : world.m_pNpcOtherLayer->child(own.m_Index)->children())
      if (const auto* sprite = dynamic_cast<Sprite*>(node))
        if (sprite->frame() && sprite->frame()->texture() == wanted->frame()->texture()) return true;
    return false;
  }

  OlderSampleGame game{OlderSampleGame::kDefaultScreen, true};
  KgameWorld& world = OlderLayer::world();
  KNpc& own;
};

TEST_F(PlatesTest, TellStatesGuildAndTitle) {
  EXPECT_EQ(texts(), std::vector<std::string>{"LạcHà"});
  own.m_NormalState[NormalState::kConfusion].Time = own.m_NormalState[NormalState::kFear].Time = 5;
  PlayerState state = OlderEntry::state();
  state.guild = fixedText<64>("Trúc Lâm");
  state.guildFigure = 7;
  state.rank = 2;  // the edition shows none
  game.feed(state);
  // These words are set after the state was fed and still appear below, so they are looked up no
  // earlier than the drawing.
  strCoreInfo["STATE_RANDOM_MOVE"] = "sợ";
  strCoreInfo["STATE_CONFUSE"] = "loạn";
  strCoreInfo["TONG_FIGURE_ANCHORITE"] = "ẩn sĩ";
  EXPECT_EQ(texts(), (std::vector<std::string>{"LạcHà(sợ, loạn)", "Trúc Lâm [ẩn sĩ]"}));
}

// The first two rows stand on both sides of a limit: 200 of 500 is exactly 40% and still has the
// lowest picture, 201 has the next one. In the last row the PK flag decides, although life is
// again 200.
TEST_F(PlatesTest, BarsShowLifeAndPkMode) {
  const struct {
    int life;
    uint8_t flags;
    const char* picture;
  } cases[] = {{200, PlayerFlag::kPeaceful, "life_tusha"},
               {201, PlayerFlag::kPeaceful, "life_deathmatch"},
               {350, PlayerFlag::kPeaceful, "life_normal"},
               {200, PlayerFlag::kPk, "life_pk"}};
  for (const auto& c : cases) {
    game.feed(OlderEntry::state(c.flags));
    game.feed(OwnVitals{.life = c.life, .lifeMax = 500});
    // Called only to draw the plate anew; the texts are not needed.
    texts();
    EXPECT_TRUE(shows(std::string("ui/state/") + c.picture + ".png")) << c.life << " " << int{c.flags};
  }
}

TEST_F(PlatesTest, OthersHaveTheColorOfTheirCampUnlessAnEnemyHides) {
  constexpr uint32_t kMai = 200;
  game.meet({.id = kMai, .dx = 60});
  KNpc& mai = Npc[NpcSet->SearchID(kMai)];
  ASSERT_EQ(mai.m_Name, "Mai");
  mai.m_FightMode = own.m_FightMode = 1;
  mai.m_PKFlag = 2;
  Player[1].m_cPK.SetNormalPKState(2, 0);  // attacks players of other camps
  const struct {
    int camp;
    bool hides, isShown;
    Color3B color;
  } cases[] = {{1, false, true, {255, 168, 94}},
               {1, true, true, {255, 168, 94}},
               {2, false, true, {255, 146, 255}},
               {2, true, false, {}},
               {4, false, true, kRed}};
  for (const auto& c : cases) {
    // Both camps are set alike, so the result does not depend on which of them the drawing reads.
    mai.m_Camp = mai.m_CurrentCamp = c.camp;
    mai.m_NormalState[NormalState::kHidden].Time = c.hides ? 5 : 0;
    world.DrawPrimitives_NpcOther(mai.m_Index, mai.m_Kind, false);
    const Node& plate = *world.m_pNpcOtherLayer->child(mai.m_Index);
    EXPECT_EQ(plate.isVisible(), c.isShown) << &c - cases;
    // An invisible plate has no color to compare, so the empty color in that row is never used.
    if (c.isShown) EXPECT_EQ(nameOn(plate)->color(), c.color) << &c - cases;
  }
}

// Here the whole figure is drawn, and hiding removes the plate's node, while
// DrawPrimitives_NpcOther above only makes it invisible. The visible round comes first so that
// there is a plate to remove.
TEST_F(PlatesTest, WhoHidesTakesHisNameAlong) {
  constexpr uint32_t kMai = 200;
  game.meet({.id = kMai, .dx = 60});
  KNpc& mai = Npc[NpcSet->SearchID(kMai)];
  for (const int hides : {0, 5}) {
    mai.m_NormalState[NormalState::kHidden].Time = hides;
    CoreDrawGameObj(SceneObject::kNpc, mai.m_Index, 0, 0, SceneLayer::kAbove);
    EXPECT_EQ(world.m_pNpcOtherLayer->child(mai.m_Index) == nullptr, hides > 0);
  }
}

// The aura counts only for kind 0: with aura 7 that kind turns from white to gold, but kind 1
// stays green.
TEST(GoldColor, IsThatOfTheKind) {
  const std::tuple<int, int, Color3B> cases[] = {{0, 0, kWhite},         {0, 7, {234, 189, 11}},
                                                 {1, 7, kGreen},         {4, 0, {100, 100, 255}},
                                                 {5, 0, {234, 189, 11}}, {12, 0, {255, 62, 62}}};
  for (const auto& [kind, aura, color] : cases) EXPECT_EQ(goldColor(kind, aura), color) << kind;
}

TEST_F(PlatesTest, ShowsTheWholeDamageOfEachBlow) {
  // Draws one row and returns all numbers now above the player. A null damage also sets the last
  // argument, which ends the row. If the figure has no node for its numbers, the list is empty.
  const auto blow = [&](int row, const char* damage) {
    world.DrawPrimitives_NpcBlood(own.m_Index, row, damage, OlderEntry::kX, OlderEntry::kY, 90, !damage);
    std::vector<std::string> shown;
    if (const Node* const numbers = world.m_pBloodLayer->child(own.m_Index))
      for (Node* node : numbers->children()) shown.push_back(dynamic_cast<Label&>(*node).text());
    return shown;
  };
  using Shown = std::vector<std::string>;
  EXPECT_EQ(blow(0, "12345"), Shown{"12345"});
  EXPECT_EQ(blow(1, "8"), (Shown{"12345", "8"}));
  // A new blow in row 0 replaces the text there and leaves row 1 alone. Below, null clears just
  // its own row, and row -1 clears them all.
  EXPECT_EQ(blow(0, "678"), (Shown{"678", "8"}));
  EXPECT_EQ(blow(0, nullptr), Shown{"8"});
  EXPECT_EQ(blow(-1, nullptr), Shown{});
}

TEST_F(PlatesTest, OneLabelCanHoldAllTexts) {
  BatchLable& label = *BatchLable::GetInstance();
  label.InitializeWithTTF("", 14);
  EXPECT_EQ(label.DrawSubLable(100, 100, kWhite, ""), 0);
  // The returned number is the width of the text, so four letters must be twice as wide as two,
  // give or take one for rounding.
  const int half = label.DrawSubLable(100, 100, kWhite, "mm");
  EXPECT_GT(half, 7);
  EXPECT_NEAR(label.DrawSubLable(100, 100, kRed, "mmmm"), 2 * half, 1);
  BatchedPlates plates(*world.m_pNpcOtherLayer, *world.m_pBloodLayer);
  // Nothing is compared after this; drawing and a tenth of a second of play just have to get
  // through.
  plates.draw(own.m_Index);
  game.run(0.1f);
}

TEST_F(PlatesTest, BodiesCanBeNodes) {
  BodyNodes bodies(*world.m_pNpcLayer);
  // Creates the figure's node in the layer; without it there would be nothing to refer to in the
  // next line.
  world.MoveObject(4, own.m_Index, false, 100, 100, 0);
  Node& node = *world.m_pNpcLayer->child(own.m_Index);
  KRUImage image;
  image.bRenderFlag = KRUImage::kCentered;
  image.oPosition = {OlderEntry::kX, OlderEntry::kY, 0};
  image.szImage = "\\spr\\npcres\\man\\horse1_rst.spr";
  own.m_ShownState = 2;
  own.m_HorseType = -1;
  bodies.DrawPrimitives(own.m_Index, 0, &image, 4, 12, 5, false);
  // A part's node has the tag of the part plus one: part 12 is child 13, and the refused part 4
  // below would be child 5.
  ASSERT_TRUE(node.child(13));
  EXPECT_FALSE(node.child(13)->isVisible()) << "without a horse";
  own.m_HorseType = 0;
  bodies.DrawPrimitives(own.m_Index, 0, &image, 4, 12, 5, false);
  EXPECT_TRUE(node.child(13)->isVisible());
  EXPECT_EQ(node.child(13)->color(), (Color3B{50, 30, 40}));
  const Rect drawn = ccgetTxtData(image.szImage, 0, image.oPosition, image.bRenderFlag, false).rect();
  // The part's position is relative to the figure's node, so the sum of both must match direct
  // drawing, with the fraction of y cut off.
  EXPECT_EQ(node.position() + node.child(13)->position(), (Vec2{drawn.x, std::trunc(drawn.y)}));
  bodies.DrawPrimitives(own.m_Index, 0, &image, 2, 4, 5, false);  // no such part
  EXPECT_FALSE(node.child(5));
  world.setBuWeiHide(own.m_Index, false, 1);
  EXPECT_FALSE(node.child(13)->isVisible());

  bodies.DrawPrimitives_State(own.m_Index, 3, 0, &image, 1, false);
  bodies.DrawPrimitives_MenuState(own.m_Index, 3, 0, &image, false);
  // A state's picture and its menu picture are separate children, so removing one must leave the
  // other.
  bodies.removespriteByIdx(own.m_Index, 3);
  EXPECT_FALSE(node.child("state_3"));
  EXPECT_TRUE(node.child("state_3_menu"));
  bodies.removeMenuByIdx(own.m_Index, 3);
  EXPECT_FALSE(node.child("state_3_menu"));
}

}  // namespace
