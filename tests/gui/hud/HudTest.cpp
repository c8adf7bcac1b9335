/*
 * Runs the game's main HUD against a simulated game and checks what a player sees, what state the
 * HUD keeps and which bytes go to the server. Plain functions, such as the layout reader, the
 * combat power and the map tables, are called directly without a fixture. The other tests feed
 * server messages or call the HUD, let frames or seconds pass, and press a point or a shown name.
 * They then look at the screen texts, the nodes or the hex of the last sent message, so the order
 * of feeding, waiting and pressing is part of what is tested.
 */
#include "engine/scene/Touches.h"
#include "engine/widget/Finder.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/HudControls.h"
#include "gui/hud/HudLayout.h"
#include "gui/hud/ZELGuiMain.h"
#include "gui/hud/ZELGuiState.h"
#include "gui/hud/ZELGuiTarget.h"
#include "gui/hud/maps/MapPictures.h"
#include "gui/hud/maps/WorldMapData.h"
#include "model/character/ZELAccelKeyManager.h"
#include "protocol/Relive.h"
#include "protocol/Shortcuts.h"
#include "protocol/Skills.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "support/GameTest.h"
#include "support/TownGame.h"

namespace {

struct HudTest : GameTest {
  ZELGuiMain& hud() { return *scene().m_hud; }
};

// The factor is 1920 / 1024 = 1.875 for both axes, though the screen isn't as high as that ratio
// would give. Of the three entries only the last yields an element: the number is no object and
// the "Video" entry is dropped.
TEST(HudLayout, ScalesByTheScreenWidthAndSkipsWhatItCannotRead) {
  const auto elements = readHudLayout(
      R"({"elements": [3, {"type": "Video"},
          {"x": 100, "y": 8, "alignX": "right", "alignY": "Top", "scale": 2, "scaleX": 1, "zorder": "5"}]})",
      {1920, 1080});
  ASSERT_EQ(elements.size(), 1u);
  // Aligned to the right, x counts from that edge: 1920 - 100 * 1.875 = 1732.5. The y of 8 becomes
  // 8 * 1.875 = 15.
  EXPECT_EQ(elements[0].position, (Vec2{1732.5f, 15}));
  // scaleX overrides the common scale for x only: 1 * 1.875 across, and 2 * 1.875 = 3.75 upwards.
  EXPECT_EQ(elements[0].scale, (Vec2{1.875f, 3.75f}));
  // The zorder is a string here, so it counts as not given and z stays 0.
  EXPECT_EQ(elements[0].z, 0);
  EXPECT_TRUE(readHudLayout(R"({"elements": {}})", {1920, 1080}).empty());
}

TEST(HudLayout, TheLargerPartsStayApartAndOnTheScreenInEveryWindowShape) {
  // With the height fixed at 603.2 the widths are about 965, 1072 and 1407, so the narrowest
  // window is the tightest case for the parts along the edges.
  for (const float shape : {16 / 10.f, 16 / 9.f, 21 / 9.f}) {
    const Size screen{shape * 603.2f, 603.2f};
    TestGame game(screen);
    for (const uint32_t state : {1u, 2u, 3u, 4u, 5u}) game.player().addState(state);
    // The player is its own target, which brings up the target frame without another entity. The
    // states, the unread mail and the countdown line likewise make parts appear that would
    // otherwise not take up room.
    game.scene().m_targetFrame->setTargetEntity(&game.player());
    game.scene().m_hud->controls().mailNotice.showUnread(1);
    game.scene().m_hud->addTaskTimeMessage(1, "Hộ tống", 95);

    std::map<std::string, Rect> boxes;
    for (const char* name :
         {"PlayerInfoBg", "UI/operation/operation_frame_06.png", "TopTray", "AddMakeTo1", "Hộ tống",
          "AutoTrain", "ChucNangNgoi", "SkillBtn7", "FunctionTray", "miniChatBg", "MailNotice", "JoystickBg",
          "ExpBar_BgCenter", "UI/CommonUI/tab2_btn_P.png", "UI/CommonUI/tab2_btn_N.png",
          "QuestTrackerToggle"}) {
      game.test.frame();
      const Node* node = engine::findShown(name);
      ASSERT_TRUE(node) << name;
      boxes[name] = screenAreaOf(*node);
    }
    for (const auto& [state, icon] : game.scene().find<ZELGuiState>("ZELGuiState")->playerRow())
      boxes[textf("buff %u", state)] = screenAreaOf(*icon.holder);

    // The pair is copied, so shrinking this box leaves the map as it was. Each shrunk box is
    // compared with the full boxes of the others, which allows two parts to share up to 3 units of
    // clear edge.
    for (auto [name, box] : boxes) {
      box = {box.x + 3, box.y + 3, box.width - 6, box.height - 6};  // pictures have clear edges
      EXPECT_TRUE(box.x >= 0 && box.y >= 0 && box.x + box.width <= screen.width &&
                  box.y + box.height <= screen.height)
          << name << " at " << shape;
      for (const auto& [otherName, other] : boxes)
        EXPECT_FALSE(name != otherName && box.overlaps(other))
            << name << " and " << otherName << " at " << shape;
    }
  }
}

TEST_F(HudTest, KeysOfWhatANewPlayerLacksSaySo) {
  ASSERT_TRUE(tap("Doi_Trangbi"));
  EXPECT_TRUE(sees("trang Thay đồ"));
  ASSERT_TRUE(tap("AddMakeTo1"));
  EXPECT_TRUE(sees("để đeo Nguyệt Quang Bảo Hạp"));
}

// Shortcuts live in a singleton and the face belongs to the HUD, so both could leak from one
// character to the next. The lambdas look up the HUD on every call, because after startNextGame
// the scene has to be asked again.
TEST(HudLifetime, FaceSkillKeysAndShortcutListEndWithTheirCharacter) {
  TownGame game;
  const auto avatar = [&] { return game.scene().m_hud->find<Sprite>("Avatar")->frame()->pixels(); };
  const auto texture = [&] { return game.scene().m_hud->find<Sprite>("Avatar")->frame()->texture(); };
  game.feed(MessageBuilder(ShortcutList{.count = 1}).add(ShortcutEntry{112, kShortcutSkill, 13, 0}));
  // Proves that the key was filled in the first place; otherwise the check for an empty key after
  // the change of character would pass without meaning.
  ASSERT_FALSE(game.scene().m_hud->child("SkillBtn1")->children().empty());
  game.scene().m_hud->updateCharacterInfo("", 1, 4, 0);
  // Holding a reference keeps the first texture alive, so an equal address later means the same
  // texture and not a new one that was put in its place.
  const RefPtr<Texture> faceTexture = texture();
  const Rect face = avatar();

  game.startNextGame("MinhChâu");
  EXPECT_TRUE(ZELAccelKeyManager::getInstance()->entries().empty());
  EXPECT_TRUE(game.scene().m_hud->child("SkillBtn1")->children().empty());
  game.scene().m_hud->updateCharacterInfo("", 1, 4, 0);
  EXPECT_TRUE(texture() == faceTexture.get() && avatar() == face);
}

// The results match the sum of the four values divided by 18 and rounded down, with anything below
// 36 giving 0: 53 / 18 is 2 and 54 / 18 is 3, while 35 gives 0 and not 1.
TEST(CombatPower, IsZeroBelow36AndDoesNotOverflow) {
  t_MainUserData data{};
  for (const auto& [sum, power] : {std::pair{35u, 0}, {53u, 2}, {54u, 3}}) {
    data.defence = sum;
    EXPECT_EQ(ZELGuiMain::ComputeCombatPower(data), power) << sum;
  }
  // Four times 4,294,967,295 is 17,179,869,180, and a eighteenth of that is 954,437,176. A sum
  // kept in 32 bits would wrap and give a far smaller number.
  data.attackMax = data.magicAttackMax = data.defence = data.magicDefence = UINT32_MAX;
  EXPECT_EQ(ZELGuiMain::ComputeCombatPower(data), 954437176);
}

// Only lines inside the map section count, so "early", "late" and the line behind a semicolon give
// 0. Reading "4x" yields 4, and the spaces and the carriage return do no harm.
TEST(MapImageTable, FindsAMapUnderTheFormsOfItsName) {
  const auto table =
      parseMapImageTable("early=9\n[ MAP ]\r\nXyz = 4x\nzero=0\nzero-main=5\n;c=1\n[other]\nlate=9");
  // Folder, letter case, the part from the dollar sign on and the extension don't matter, so
  // "maps\XYZ$3.map" finds Xyz. A "-main" ending may be on either side: "xyz-main" finds Xyz, and
  // "zero", whose own entry is 0, goes on to "zero-main" and gets 5.
  for (const auto& [name, id] :
       {std::pair{"maps\\XYZ$3.map", 4}, {"xyz-main", 4}, {"zero", 5}, {"early", 0}, {"late", 0}, {";c", 0}})
    EXPECT_EQ(findMapImageId(table, name), id) << name;
}

// A current map that the list knows adds nothing, whatever its letter case, so there are 6
// choices. The unknown "cave" makes it 7, and its name is split at the @ into scene prefix and
// display name.
TEST(WorldMapChoices, ListAnUnknownCurrentMapFirst) {
  EXPECT_EQ(worldMapChoices(2, "HUANGCHENG", "").size(), 6u);
  const auto choices = worldMapChoices(6, "cave", "Tống@Hang");
  ASSERT_EQ(choices.size(), 7u);
  EXPECT_EQ(choices.front().displayName, "Hang");
  EXPECT_EQ(choices.front().scenePrefix, "Tống");
  EXPECT_EQ(choices.back().fileKey, "");  // country 6 has no border map
}

TEST_F(HudTest, ShortcutListIgnoresCutMessagesAndMovesAReboundKeyToTheEnd) {
  ZELAccelKeyManager& keys = *ZELAccelKeyManager::getInstance();
  // Nine bytes of header hold the count of 3, followed by three entries of 13 bytes: key, type, id
  // and one more byte. The first has the key 0x131 and the id 700 (0x2bc).
  const std::string list = fromHex(
      "040c 00000000 0300 07  31010000 01000000 bc020000 ff  70000000 02000000 07000000 00"
      "71000000 06000000 01000000 00");
  // One byte short of what the count promises, so the whole message is ignored and the list still
  // counts as not loaded.
  keys.SetAttrib({list.data(), list.size() - 1});
  EXPECT_FALSE(keys.isLoaded());
  keys.SetAttrib({list.data(), list.size()});
  keys.SetKey('1', 255, 1, 701);
  keys.Save();
  // The entry with the key 0x131 is gone, and key 0x31 with its new id 701 (0x2bd) stands last.
  // The entry of type 6 isn't sent back, hence the count of 2.
  EXPECT_EQ(lastSentHex(), toHex(fromHex("040c 00000000 0200 07  70000000 02000000 07000000 00"
                                         "31000000 01000000 bd020000 ff")));
}

// 50 of 200 fills a quarter of the groove. A maximum of 0 must give a full bar and not a division
// by zero.
TEST_F(HudTest, ExperienceBarCoversItsShareOfTheGroove) {
  const float groove = hud().child("ExpBar_BgCenter")->box().width;
  hud().updateExp(50, 200);
  EXPECT_NEAR(hud().child("ExpBar")->box().width, groove / 4, 0.01);
  hud().updateExp(50, 0);  // at the highest level
  EXPECT_NEAR(hud().child("ExpBar")->box().width, groove, 0.01);
}

// Three separate limits are passed on the way out: at 3 units the stick hasn't started, at 6 it is
// active but still without power, and at 200 the power is capped at 1. The direction has length 1
// however far the finger is.
TEST_F(HudTest, JoystickHasAStartThresholdAndADeadZone) {
  const Vec2 center = hud().child("JoystickBg")->position();
  test.frame();
  test.press(center);
  test.drag(center + Vec2{3, 0});
  EXPECT_FALSE(hud().isJoystickActive());
  test.drag(center + Vec2{6, 0});
  EXPECT_TRUE(hud().isJoystickActive());
  EXPECT_EQ(hud().getJoystickPower(), 0);
  test.drag(center + Vec2{0, 200});
  EXPECT_EQ(hud().getJoystickPower(), 1);
  EXPECT_EQ(hud().getJoystickDir(), (Vec2{0, 1}));
  test.lift();
  EXPECT_FALSE(hud().isJoystickActive());
}

TEST_F(HudTest, DeathReleasesTheJoystick) {
  const Vec2 center = hud().child("JoystickBg")->position();
  test.frame();
  test.press(center);
  test.drag(center + Vec2{60, 0});
  ASSERT_TRUE(hud().isJoystickActive());
  // The finger is still down at this point, as the test never lifts it, so only the death can have
  // let go of the stick.
  feed(CharacterDied{.tempId = kOwnId});
  test.frame();
  EXPECT_FALSE(hud().isJoystickActive()) << "or the character walks off as soon as it is revived";
}

// Starting skill 13 also blocks the quick attack on the second key, for that attack's own 2
// seconds, while the third key stays free. After 2 of 8 seconds the first key has 6 / 8 = 75
// percent left.
TEST_F(HudTest, CooldownIsSharedWithQuickAttacksAndEndsWithItsKey) {
  const SkillKeys& keys = hud().controls().skillKeys;
  hud().updateHotkeys({{0, 2, 13}, {1, 2, 7}, {2, 2, 4}});  // cooldowns of 8, 2 and 6 seconds
  hud().startSkillCooldownByID(13);
  EXPECT_EQ(keys.cooldownPercent(1), 100);
  EXPECT_EQ(keys.cooldownPercent(2), 0);
  test.run(2);
  EXPECT_NEAR(keys.cooldownPercent(0), 75, 1);
  EXPECT_EQ(keys.cooldownPercent(1), 0);
  // A triple of key, kind and skill with zeros for the last two empties the key, and its cooldown
  // display has to go with it.
  hud().updateHotkeys({{0, 0, 0}});
  EXPECT_EQ(keys.cooldownPercent(0), 0);
  EXPECT_TRUE(hud().child("SkillBtn1")->children().empty());
}

// The cooldown belongs to the skill and not to the key. After 2 seconds on the first key the skill
// moves to the second, where 5.9 seconds more make 7.9 of 8, and another 0.2 end it.
TEST_F(HudTest, ASkillTakesItsCooldownAlongToAnotherKey) {
  const SkillKeys& keys = hud().controls().skillKeys;
  constexpr uint32_t kSword = 1;
  // The weapon, the learned skill and the mana are set up before the cast, because here the
  // cooldown starts from a real cast and not from a call to startSkillCooldownByID.
  ownLook.sculpt.rightHand = kSword;
  feed(CharacterData{.data = ownLook});
  feed(stAddUserSkillPropertyUserCmd{.skillId = 13, .level = 1});
  player().m_mp = player().m_maxMp = 100;
  hud().updateHotkeys({{0, 2, 13}});
  player().castSkillOnce(13);
  test.run(2);
  hud().updateHotkeys({{0, 0, 0}, {1, 2, 13}});
  test.run(5.9f);
  EXPECT_GT(keys.cooldownPercent(1), 0);
  test.run(0.2f);
  EXPECT_EQ(keys.cooldownPercent(1), 0);
}

// Skill 13 was never learned here, yet the first press reports the cooldown, so that check comes
// first. Once the 8 seconds are over the second press gets as far as the learned check, which also
// empties the key.
TEST_F(HudTest, AKeyRefusesDuringItsCooldownAndForgetsASkillThatIsNotLearned) {
  ZELGameGuiManager::getInstance()->showChatPanel(true);
  hud().updateHotkeys({{0, 2, 13}});
  hud().startSkillCooldownByID(13);
  hud().onButtonClicked(101);
  test.run(8.1f);
  EXPECT_TRUE(sees("Kỹ năng đang hồi chiêu!")) << screenTexts();
  hud().onButtonClicked(101);
  test.run(0.3f);
  EXPECT_TRUE(sees("Chưa học kỹ năng này!")) << screenTexts();
  EXPECT_TRUE(hud().child("SkillBtn1")->children().empty());
}

TEST_F(HudTest, TheNextTargetRequestNamesThePreviousTarget) {
  const Vec2 here = player().getMapGrid();
  // Character 7 stands one row below the player's row number plus zero and 8 stands two, so 7 is
  // the nearer one and is chosen first.
  for (const uint16_t id : {uint16_t{7}, uint16_t{8}})
    addCharacter(id, textf("Lan%d", id), static_cast<uint16_t>(here.x + 1),
                 static_cast<uint16_t>(here.y + id - 6));
  hud().onButtonClicked(301);
  // The request holds the new target, then a flag and the previous one. Without a previous target
  // the flag is 0 and the id ffffffff; the second request sets the flag and names 7.
  EXPECT_EQ(lastSentHex(), toHex(fromHex("041b 00000000 01 07000000 00 ffffffff")));
  hud().onButtonClicked(301);
  EXPECT_EQ(lastSentHex(), toHex(fromHex("041b 00000000 01 08000000 01 07000000")));
}

// Taking the box off means two moves, and the content goes first: the medicine to the first bag
// cell, then the box to the cell beside it. With too few free cells neither is sent, so the box
// never comes off halfway.
TEST_F(HudTest, TheBoxIsTakenOffOnlyIfItsContentFitsIntoTheBag) {
  const auto add = [&](uint32_t id, uint32_t baseId, stObjectLocation location) {
    _Object item{};
    item.thisId = id;
    item.baseId = baseId;
    item.count = 1;
    item.location = location;
    feed(stAddObjectPropertyUserCmd{.object = item});
  };
  const auto takeOff = [&] {
    sent.clear();
    ASSERT_TRUE(tap("AddMakeTo1"));
    ASSERT_TRUE(tap("Tháo ra"));
  };
  constexpr uint32_t kMedicine = 578;
  add(1, 689, {LocationType::Worn, 0, 0, 12});
  add(2, kMedicine, {LocationType::MakeToBox, 1, 0, 0});
  takeOff();
  EXPECT_EQ(sent, (std::vector{fromHex("0403 00000000 02000000 01000000 00000000 0000 0000"),
                               fromHex("0403 00000000 01000000 01000000 00000000 0100 0000")}));

  test.run(4);  // the server has ignored these
  // The main bag has 7 columns and 6 rows. Filling cells 1 to 41 leaves only cell 0, for example
  // cell 41 is column 6 in row 5, so one cell is free where two are needed.
  for (uint16_t cell = 1; cell < 42; ++cell)
    add(10 + cell, kMedicine,
        {LocationType::Bag, 0, static_cast<uint16_t>(cell % 7), static_cast<uint16_t>(cell / 7)});
  takeOff();
  EXPECT_TRUE(sent.empty());
  EXPECT_TRUE(sees("Cần 2 ô trống trong hành trang chính để tháo bảo hạp (đang có 1)!")) << screenTexts();
}

// The name has to be on the screen when this is called, since the found node is used without a
// check.
Vec2 middleOf(const char* shown) {
  const Rect area = screenAreaOf(*engine::findShown(shown));
  return {area.x + area.width / 2, area.y + area.height / 2};
}

TEST_F(HudTest, ADoubleClickOnAKeyThatSwitchesSomethingSwitchesOnce) {
  const Vec2 middle = middleOf("AutoTrain");
  test.doubleClick(middle);
  EXPECT_TRUE(player().isAutoTraining());
  // Half a second separates the next tap from the double click, so it counts as a press of its own
  // and switches back.
  test.run(0.5f);
  test.tap(middle);
  EXPECT_FALSE(player().isAutoTraining());
}

// The second click of a pair must not close what the first has just opened. It is tried on the
// stall key in the bag and on the key for faces in the chat.
TEST_F(HudTest, ADoubleClickOnAKeyThatOpensSomethingLeavesItOpen) {
  scene().openInventory();
  test.frame();
  test.doubleClick(middleOf("ownStall"));
  EXPECT_TRUE(sees("Bày bán")) << screenTexts();
  ZELGameGuiManager::getInstance()->showChatPanel(true);
  test.run(0.5f);
  test.doubleClick(middleOf("chatFaces"));
  EXPECT_TRUE(sees("face10")) << screenTexts();
}

// The presses fall at about 0, 0.3 and 0.6 seconds. The second comes too early and is dropped; the
// third counts, which shows that a dropped press doesn't start the wait anew.
TEST_F(HudTest, SitRequestsAreHalfASecondApart) {
  for (const float pause : {0.3f, 0.3f, 0.f}) {
    ASSERT_TRUE(tap("ChucNangNgoi"));
    test.run(pause);
  }
  EXPECT_EQ(std::ranges::count(sent, fromHex("0621 00000000")), 2);
}

TEST_F(HudTest, ThePlateKeepsAPressFromTheMapButNotFromAKeyBeneathIt) {
  Node& plate = *hud().child("PlayerInfoBg");
  const Vec2 at = engine::centerOf(plate);
  test.tap(at);
  EXPECT_EQ(app().touches.lastTaker(), &hud());
  bool isPressed = false;
  // The plate is raised above the new key, so the press meets the plate first and has to be passed
  // on to the key beneath it.
  plate.setZ(1);
  Button* const key = hud().add(Button::create(), at);
  key->setSize({20, 20});
  key->whenClicked([&] { isPressed = true; });
  test.frame();
  test.tap(at);
  EXPECT_TRUE(isPressed);
}

TEST_F(HudTest, PkListSendsTheChosenModeAndCloses) {
  ASSERT_TRUE(tap("PkMode"));
  ASSERT_TRUE(tap("Toàn thể"));
  EXPECT_EQ(lastSentHex(), "12140000000001");
  EXPECT_FALSE(hud().child("__pkmodelist__"));
}

// The press that closes the list is used up by that and sends nothing, even on top of another key.
// With two quick presses the second one reaches the sit key, hence one message fewer than presses.
TEST_F(HudTest, APressBesideThePkListOnlyClosesItAndTheNextOneCounts) {
  const Vec2 key = engine::centerOf(*engine::findShown("ChucNangNgoi"));
  for (const size_t presses : {1u, 2u}) {
    ASSERT_TRUE(tap("PkMode"));
    sent.clear();
    test.pressQuickly(std::vector(presses, key));
    EXPECT_FALSE(hud().child("__pkmodelist__"));
    EXPECT_EQ(sent.size(), presses - 1);
  }
}

TEST_F(HudTest, CountdownLineRestartsAndRunsOut) {
  // 3725 seconds are 3600 + 2 * 60 + 5. A second message with the same id 7 replaces both text and
  // time instead of adding a line.
  hud().addTaskTimeMessage(7, "Cũ", 3725);
  EXPECT_TRUE(sees("Cũ 1 giờ 2 phút 5 giây"));
  hud().addTaskTimeMessage(7, "Mới", 2);
  EXPECT_TRUE(sees("Mới 2 giây"));
  EXPECT_FALSE(sees("Cũ"));
  test.run(2.1f);
  EXPECT_FALSE(sees("Mới"));
}

TEST_F(HudTest, CenterMessagesWaitFiveSecondsAndKeepTheLastThree) {
  const Node& lines = *hud().child("CenterMessages");
  // Shown at the very start, this adds no line, although it would last 60 seconds.
  hud().showScreenCenterMessage("sớm", kRed, 60);
  EXPECT_TRUE(lines.children().empty());
  test.run(5.2f);
  // Four messages for three places push out "a", so "[b]" is in front. Its square brackets come
  // out as round ones.
  for (const char* text : {"a", "[b]", "c", "d"}) hud().showScreenCenterMessage(text, kRed, 1);
  ASSERT_EQ(lines.children().size(), 3u);
  EXPECT_EQ(dynamic_cast<Label&>(*lines.children().front()).text(), "(b)");
}

}  // namespace
