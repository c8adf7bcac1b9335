// The character screen with the sandbox's layouts, tested through taps at three aspect ratios.
#include <random>
#include <sstream>

#include "Characters.h"
#include "Player.h"
#include "engine/backend/image/Decode.h"
#include "engine/widget/Finder.h"
#include "login/ZELCreateRoleScene.h"
#include "login/ZELLoginScene.h"
#include "model/safety/ZELSafetyUser.h"
#include "res/SamplePictures.h"
#include "sandbox/data/GrpWriter.h"
#include "scene/ZELGameScene.h"
#include "scene/connection/ZELAutoReconnect.h"

namespace {

using Texts = std::vector<std::string>;

// Taps take world positions, so the centre is converted from the node's own coordinates.
Vec2 middleOf(const Node& node) { return node.toWorld({node.size().width / 2, node.size().height / 2}); }

// Pictures are told apart by their width.
engine::Pixels dot(int width) { return sample::plain(width, 1, kWhite); }

// The height stays 603.2 and the width follows the ratio: 16/10 gives about 965, 16/9 about 1072
// and 21/9 about 1407. The constructor writes pictures whose widths tell which face, figure and
// direction is shown, so a test can check the screen without comparing pixels.
struct CharacterScene : CharacterTest, testing::WithParamInterface<float> {
  TestApp& player = data.app;
  WeakPtr<ZELCreateRoleScene> scene;

  CharacterScene() : CharacterTest({GetParam() * 603.2f, 603.2f}) {
    // The path is relative, so the tests must run in a folder beside sandbox.
    std::filesystem::copy("../sandbox/data/files/gui", data.path("gui"));
    for (const char* sheet : {"denglu", "UIcommon"}) writeBlankSheet(sheet);
    GrpWriter faces;
    // Face n is 100 + n wide, so picture(104) finds face 4.
    for (int face = 0; face <= 6; ++face) faces.frame(dot(100 + face), kRuns5551);
    data.write("data/interfaces/00033.grp", faces.file());
    writeFigure("login", 1, 1, 10);
    writeFigure("login", 2, 1, 20);
    writeFigure("body", 2, 2, 30);
    // Group 40 is the picture of the hair style Bím in the table that CharacterTest writes.
    writeFigure("hair", 40, 2, 40);
  }

  // With the names and sizes of the sandbox's pictures.
  void writeBlankSheet(const std::string& sheet) {
    std::ifstream table("../sandbox/pictures/tables/UI/" + sheet + ".txt");
    std::string frames;
    for (std::string row; std::getline(table, row);) {
      std::string name;
      int width = 0, height = 0;
      char by = 0;
      // A row holds a name and a size such as 120x40, with any one character between the numbers.
      // Rows that don't parse are skipped.
      if (!(std::istringstream(row) >> name >> width >> by >> height)) continue;
      // The frame covers a single pixel, but sourceSize keeps the size from the table, so that
      // nodes are laid out as with the sandbox's pictures.
      frames += textf(
          "<key>UI/%s/%s.png</key><dict><key>frame</key><string>{{0,0},{1,1}}</string>"
          "<key>sourceSize</key><string>{%d,%d}</string></dict>",
          sheet.c_str(), name.c_str(), width, height);
    }
    data.write("UI/" + sheet + ".plist",
               "<plist><dict><key>frames</key><dict>" + frames +
                   "</dict><key>metadata</key><dict><key>format</key><integer>2</integer>"
                   "</dict></dict></plist>");
    data.write("UI/" + sheet + ".png", engine::image::encodePng(dot(1)));
  }

  // Its width is `width` plus the direction.
  void writeFigure(const char* name, int group, int action, int width) {
    GrpWriter writer;
    for (int i = 0; i <= action; ++i) writer.animation(100);
    // Four frames in a row share a direction. Frames 16 to 19 are direction 4, which is 14 wide
    // for a figure written with 10.
    for (int i = 0; i < 32; ++i) writer.frame(dot(width + i / 4), kTiledRuns5551);
    data.write(textf("data/%s/%05d.grp", name, group), writer.file());
  }

  // Replaces the running scene, so a test may call it again with another list. The first character
  // gets face 1 and the second face 2; the tests find their figures as pictures 14 and 24.
  void open(const Texts& names = {}) {
    ZELCreateRoleScene::Characters characters;
    for (const std::string& name : names) {
      const auto number = static_cast<uint16_t>(characters.size() + 1);
      characters.push_back({.charId = static_cast<uint8_t>(name[0]),
                            .face = number,
                            .level = 36,
                            .countryName = {"Văn Lang"}});
      characters.back().name.set(name);
    }
    scene = ZELCreateRoleScene::createScene(characters, connection);
    app().scenes.replace(scene);
    player.run(0.3f);
  }
  void openPanel() {
    open();
    tap("Tạo mới");
  }
  // The fake connection only holds the message; the scene takes it during the frames that follow.
  void receive(const std::string& message) {
    connection.incoming.push_back(message);
    player.run(0.3f);
  }
  void tap(Vec2 at) {
    player.tap(at);
    player.run(0.1f);
  }
  void tap(const std::string& what) {  // a text, or the id of a picture of the panel
    const Node* const node = seen(what) ? seen(what) : scene->find(what);
    // ASSERT leaves only this function, so the test goes on without the tap.
    ASSERT_TRUE(node && node->isShown()) << what;
    EXPECT_TRUE(fits(*node)) << what;
    tap(middleOf(*node));
  }
  bool fits(const Node& node) {
    const Rect box = screenAreaOf(node);
    const Size screen = app().screen.visibleSize();
    return box.x >= 0 && box.y >= 0 && box.x + box.width <= screen.width &&
           box.y + box.height <= screen.height;
  }
  Sprite* picture(int width, Node* at = nullptr) {  // null: none of that width is seen
    if (!at) at = scene;
    // A hidden node hides its whole subtree, so pictures of a mode that is not shown are not
    // found.
    if (!at->isVisible()) return nullptr;
    auto* sprite = dynamic_cast<Sprite*>(at);
    if (sprite && sprite->size() == Size{static_cast<float>(width), 1}) return sprite;
    for (Node* child : at->children())
      if (Sprite* found = picture(width, child)) return found;
    return nullptr;
  }
  Texts buttons() {
    Texts shown;
    // The result follows the order of this list, not the places on the screen, so tests can
    // compare it with a fixed list.
    for (const char* text : {"Tạo mới", "Vào game", "Xóa", "Quay lại"})
      if (seen(text)) shown.emplace_back(text);
    return shown;
  }
  template <class Record>
  Record lastSent() {
    Record record{};
    // Only the length tells whether the last message is of the wanted kind. If it isn't, the test
    // fails and goes on with a record of zeros.
    if (connection.sent.empty() || connection.sent.back().size() != sizeof record) {
      ADD_FAILURE() << "not sent";
    } else {
      std::memcpy(&record, connection.sent.back().data(), sizeof record);
    }
    return record;
  }
};

// ---- Select mode

TEST_P(CharacterScene, OffersWhatTheListAllows) {
  open();
  EXPECT_EQ(buttons(), Texts{"Tạo mới"});
  EXPECT_TRUE(fits(*seen("Chưa có nhân vật. Vui lòng tạo mới.")));
  open({"An"});
  EXPECT_EQ(buttons(), (Texts{"Tạo mới", "Vào game", "Xóa"}));
  EXPECT_TRUE(seen("Chọn nhân vật để tiếp tục") && seen("Quốc gia: Văn Lang") && seen("Cấp độ: 36"));
  // A label is found by the start of its text, so "Tên: W" stands for the name of 32 letters. That
  // name must not be higher than a short one, which rules out a second line, and must end before
  // the delete button.
  open({"An", std::string(32, 'W')});
  EXPECT_EQ(buttons(), (Texts{"Vào game", "Xóa"}));
  EXPECT_TRUE(fits(*seen("Tên: An")) && fits(*seen("Tên: W")));
  EXPECT_LE(seen("Tên: W")->textSize().height, seen("Tên: An")->textSize().height);
  EXPECT_LT(screenAreaOf(*seen("Tên: W")).x + seen("Tên: W")->textSize().width,
            screenAreaOf(*seen("Xóa")->parent()).x);
  // After half a second both figures must still show direction 4: 10 + 4 and 20 + 4.
  player.run(0.5f);
  EXPECT_TRUE(picture(14) && picture(24)) << "a man and a woman keep facing the player";
  // With two characters there is no button for this, so the method is called directly to reach its
  // own check of the limit.
  scene->onCreateChar();
  EXPECT_TRUE(seen("Đã đạt giới hạn 2 nhân vật, không thể tạo thêm!") && seen("Tên: An"));
  // Code 13 tells the scene that the account has no characters, so it empties its list.
  receive(refusal(13));
  EXPECT_EQ(buttons(), Texts{"Tạo mới"});
  EXPECT_TRUE(seen("Chưa có nhân vật. Vui lòng tạo mới.") && !seen("Tên: An"));
}

TEST_P(CharacterScene, EntersWithTheTouchedCharacter) {
  open({"An", "Bình"});
  tap(middleOf(*picture(24)));
  const Vec2 other = middleOf(*seen("Xóa"));
  player.press(middleOf(*seen("Vào game")));
  // A second finger presses and lifts on the delete button while the first still holds the enter
  // button. Neither may act.
  player.press(other, 1);
  player.lift(1);
  EXPECT_TRUE(connection.sent.empty() && !seen("Xác nhận")) << "one finger at a time";
  player.drag({5, 5});
  player.lift();
  player.run(1);
  EXPECT_TRUE(connection.sent.empty()) << "sliding off takes the press back";
  tap("Vào game");
  player.run(1);
  // Adding 0 passes a copy of the number instead of a reference to the record's field.
  EXPECT_EQ(lastSent<stSelectCharUserCmd>().index + 0, 1u);
  EXPECT_TRUE(dynamic_cast<ZELGameScene*>(app().scenes.running()));
  EXPECT_EQ(ZELAutoReconnect::getInstance()->m_character, "Bình");
}

TEST_P(CharacterScene, DeletesOnlyUnderTheExactName) {
  open({"An", "Bình"});
  tap("Xóa");
  // The dialog lies over this button. That the tap did not enter the game shows further down,
  // where nothing has been sent.
  tap("Vào game");  // it is covered
  tap("Hủy");
  EXPECT_FALSE(seen("Xác nhận xóa nhân vật"));
  tap("Tên: Bình");
  tap("Xóa");
  const Vec2 field = middleOf(*seen("Nhập tên [Bình] để xóa:")) - Vec2{0, 50};
  tap(field);
  // The space at the end makes the name differ. The dialog has to stay open with the keyboard
  // active, so that the player can correct it.
  player.type("Bình ");
  tap("Đồng ý");
  EXPECT_EQ(player.boxes, Texts{"Tên nhân vật không khớp!"});
  EXPECT_TRUE(app().keyboard.typing());
  EXPECT_TRUE(connection.sent.empty());
  player.pressKey(engine::Key::Escape);
  player.frame();
  EXPECT_FALSE(seen("Xác nhận xóa nhân vật"));
  tap("Xóa");
  // The field takes the text without a tap and is empty again, or the name typed before the Escape
  // would spoil the match.
  player.type("Bình");
  player.pressReturn();
  player.run(0.1f);
  EXPECT_EQ(lastSent<stDeleteCharUserCmd>().index + 0, 1u);
  EXPECT_TRUE(seen("Đang xóa nhân vật...") && !seen("Đồng ý"));
}

TEST_P(CharacterScene, DeletesTheConfirmedCharacterDespiteASecondTouch) {
  open({"An", "Bình"});
  const Vec2 other = middleOf(*seen("Tên: Bình"));
  // An is the chosen one at first. The touch on Bình comes after the delete button was released
  // but before the next frame, and must not change whom the dialog asks about.
  player.press(middleOf(*seen("Xóa")));
  player.lift();
  player.press(other, 1);  // in the same frame
  player.lift(1);
  player.frame();
  tap(middleOf(*seen("Nhập tên [An] để xóa:")) - Vec2{0, 50});
  player.type("An");
  tap("Đồng ý");
  EXPECT_EQ(lastSent<stDeleteCharUserCmd>().index + 0, 0u);
  tap("Xóa");
  EXPECT_FALSE(seen("Đồng ý")) << "not before the gateway has answered";
}

TEST_P(CharacterScene, ANewCharacterBeginsAfterTheDeletion) {
  open({"An"});
  tap("Xóa");
  player.type("An");
  player.pressReturn();
  player.run(0.1f);
  // Đen is the hair colour shown on the create panel, so not seeing it means that the panel stayed
  // closed.
  tap("Tạo mới");
  EXPECT_FALSE(seen("Đen")) << "the answer would close the form";
  EXPECT_TRUE(seen("Đang xóa nhân vật..."));
  // Two empty slots answer the deletion. This ends the wait, and the panel may open again.
  receive(characterList("", ""));
  player.run(0.5f);
  tap("Tạo mới");
  EXPECT_TRUE(seen("Đen"));
}

TEST_P(CharacterScene, DeletesWithTheProtectionCode) {
  ZELSafetyUser::getInstance()->accountName = "minh";
  const auto openPad = [&] {
    open({"An", "Bình"});
    tap("Tên: Bình");
    scene->askProtectCode();
    player.frame();
  };
  openPad();
  tap(middleOf(*picture(14)) - Vec2{120, 0});  // the other character, beside the pad
  // The first confirmation comes without digits and must send nothing, so a single message goes
  // out, with 42.
  for (const char* key : {"Xác nhận", "4", "2", "Xác nhận"}) tap(key);
  EXPECT_EQ(connection.sent.size(), 1u);
  EXPECT_EQ(lastSent<stDeleteCharUserCmd>().code.text(), "42");
  EXPECT_EQ(lastSent<stDeleteCharUserCmd>().index + 0, 1u);
  openPad();
  tap("Chưa đặt mã");
  EXPECT_EQ(lastSent<stDeleteCharUserCmd>().code.text(), "");

  connection.sent.clear();
  // Once the account is marked as having a code, the button for going on without one must
  // disappear.
  ZELSafetyUser::SetCodeHint("minh", true);
  openPad();
  EXPECT_FALSE(seen("Chưa đặt mã"));
  tap("Hủy");
  tap("Xóa");
  EXPECT_TRUE(seen("Nhập tên [Bình]")) << "the screen responds again";
  openPad();
  // The second place now belongs to Dung, and a message names only the place, so the pad has to
  // close.
  receive(characterList("Cúc", "Dung"));
  EXPECT_FALSE(seen("Mã khóa bảo vệ")) << "it was asked for Bình";
  EXPECT_TRUE(connection.sent.empty());
}

TEST_P(CharacterScene, ANewListCancelsActionsOnTheOldOne) {
  open({"An", "Bình"});
  tap("Xóa");
  receive(characterList("An", "Cúc"));
  EXPECT_FALSE(seen("Đồng ý")) << "it would delete Cúc for the name of An";
  // This press begins on the old list. Lifting after the new one has arrived must not enter the
  // game with Dung.
  player.press(middleOf(*seen("Vào game")));
  receive(characterList("Dung", ""));
  player.lift();
  EXPECT_TRUE(connection.sent.empty());
  EXPECT_EQ(buttons(), (Texts{"Tạo mới", "Vào game", "Xóa"}));
  tap("Tạo mới");
  // The same rule for the panel: without it, the lift would open the colours, where Hồng is a row.
  player.press(middleOf(*seen("Đen")));
  receive(characterList("Dung", ""));
  player.lift();
  EXPECT_FALSE(seen("Hồng")) << "the panel has gone";
}

TEST_P(CharacterScene, ADoubleClickGoesBackOneStepOnly) {
  open({"An"});
  // Node 999 is the back arrow. The second click reaches the selection screen, where the arrow
  // would close the connection and leave for the login.
  for (const bool arrow : {true, false}) {
    tap("Tạo mới");
    player.doubleClick(middleOf(arrow ? *scene->find(999) : *seen("Quay lại")));
    player.run(1);
    ASSERT_TRUE(scene && connection.open && connection.sent.empty()) << arrow;
    EXPECT_EQ(buttons(), (Texts{"Tạo mới", "Vào game", "Xóa"}));
  }
}

TEST_P(CharacterScene, ReturnsToTheLogin) {
  openPanel();
  tap("Quay lại");
  EXPECT_EQ(buttons(), Texts{"Tạo mới"});
  tap("Tạo mới");
  EXPECT_TRUE(player.tap(*scene->find(999)));
  player.run(1);
  EXPECT_EQ(buttons(), Texts{"Tạo mới"}) << "the arrow also goes back one step";
  EXPECT_TRUE(connection.open);
  EXPECT_TRUE(player.tap(*scene->find(999)));
  player.run(1);
  EXPECT_FALSE(connection.open);
  EXPECT_TRUE(dynamic_cast<ZELLoginScene*>(app().scenes.running()));
}

// ---- Create mode

TEST_P(CharacterScene, CreatesWithEveryChoice) {
  open({"An"});
  const Vec2 hidden = middleOf(*picture(14));
  tap("Tạo mới");
  // The tap lands where An's figure stood and must not act on the selection behind the panel.
  tap(hidden);
  EXPECT_EQ(buttons(), (Texts{"Tạo mới", "Quay lại"}));
  EXPECT_TRUE(!seen("Tên: An") && picture(101) && picture(14));

  // Two steps to the left end at face 4, and touching the woman again must not reset it. Dài opens
  // the hair styles and Bím is chosen there; Đen and Hồng do the same for the colour. One turn
  // leads from direction 4 to 5, hence the widths 25, 35 and 45 below.
  for (const char* step : {"goitinh_nu", "Chon_avatar_left", "Chon_avatar_left", "goitinh_nu", "Dài", "Bím",
                           "Đen", "Hồng", "Chọn Quốc gia", "Âu Lạc", "doihuong_nv_left", "input_tennhanvat"})
    tap(step);
  player.type("Lan");
  EXPECT_TRUE(picture(104) && picture(25) && picture(35) && !picture(14));
  ASSERT_TRUE(picture(45));
  EXPECT_EQ(picture(45)->color(), (Color3B{220, 130, 170}));
  EXPECT_EQ(scene->find<Sprite>("goitinh_nu")->frame(),
            app().pictures.frame("UI/denglu/denglu_btn_nv_02.png"));
  // Six steps back from direction 5 wrap around: 5 - 6 is -1, which becomes 7, the last of the
  // eight directions.
  for (int i = 0; i < 6; ++i) tap("doihuong_nv_left_copy");
  EXPECT_TRUE(picture(27));

  tap("Tạo mới");
  EXPECT_EQ(lastSent<stCheckCharNameUserCmd>().name.text(), "Lan");
  receive(nameChecked("Lan", 1));
  EXPECT_EQ(player.boxes, Texts{"Tên nhân vật trùng lặp!"});
  EXPECT_TRUE(app().keyboard.typing());
  const Rect box = screenAreaOf(*scene->find("input_tennhanvat"));
  tap(Vec2{box.x + box.width + 20, box.y + 20});  // the dice
  tap("Tạo mới");
  const std::string name = lastSent<stCheckCharNameUserCmd>().name.text();
  EXPECT_GT(name.size(), 5u);
  // Result 0 makes the scene send the creation by itself, without another tap.
  receive(nameChecked(name, 0));
  const auto sent = lastSent<stCreateCharUserCmd>();
  // Bím has the id 260, or 0x104, and is sent as its low byte 4. The country 0x10104 is sent as
  // its low 16 bits, 0x104. The colour dc82aa is the 220, 130, 170 seen on the hair above.
  EXPECT_EQ(textf("%u %u %06x %x", sent.face, sent.hairStyle, sent.hairColour, sent.countryId),
            "4 4 dc82aa 104");
  receive(characterList("An", "Lan"));
  EXPECT_TRUE(seen("Tên: Lan") && !seen("Hồng"));
}

TEST_P(CharacterScene, TreatsADoubleTapAsOneAndLetsThePlayerLeave) {
  open({"An"});
  tap("Tạo mới");
  player.type("Lan");  // at once
  // The second tap on the create button comes before the name check is answered, so it must not
  // send another.
  for (const char* step : {"Chọn Quốc gia", "Âu Lạc", "Tạo mới", "Tạo mới"}) tap(step);
  EXPECT_EQ(connection.sent.size(), 1u);
  EXPECT_EQ(lastSent<stCheckCharNameUserCmd>().name.text(), "Lan");
  for (const char* step : {"Quay lại", "Vào game"}) tap(step);
  EXPECT_EQ(lastSent<stSelectCharUserCmd>().index + 0, 0u);
}

TEST_P(CharacterScene, ResetsTheGenderAndKeepsTheOtherChoices) {
  openPanel();
  for (const char* step : {"goitinh_nu", "Đen", "Bạc", "Chọn Quốc gia", "Văn Lang", "Quay lại", "Tạo mới"})
    tap(step);
  // The man is back with face 1 and Ngắn. Hiếm has the lower id, but its last column is 0, so it
  // is not offered for new characters.
  EXPECT_TRUE(picture(101) && seen("Ngắn") && seen("Bạc") && seen("Văn Lang"));
}

TEST_P(CharacterScene, KeepsThePanelClearOfTheButtons) {
  openPanel();
  const Node* const others[] = {scene->find(999), seen("Tạo mới")->parent(), seen("Quay lại")->parent()};
  for (const Node* part : scene->find("goitinh_nam")->parent()->children()) {
    EXPECT_TRUE(fits(*part)) << part->name();
    for (const Node* other : others)
      EXPECT_FALSE(screenAreaOf(*part).overlaps(screenAreaOf(*other))) << part->name();
  }
}

TEST_P(CharacterScene, AQuickPressCountsAfterOneThatOnlyClosedAList) {
  openPanel();
  const Vec2 hair = middleOf(*seen("Ngắn")), color = middleOf(*seen("Đen"));
  // This opens the hair styles. The first quick press only closes that list; the second has to
  // open the colours and must not be dropped as part of a double tap.
  tap(hair);
  player.pressQuickly({color, color});
  EXPECT_TRUE(seen("Bạc"));
}

TEST_P(CharacterScene, ScrollsAListThatIsHigherThanTheScreen) {
  openPanel();
  std::vector<stCountryInfoUserCmd::Country> countries;
  for (uint32_t id = 1; id <= 30; ++id) {
    countries.push_back({id, 1, 1});
    countries.back().name.set(textf("(%u)", id));
  }
  receive(countryList(countries));
  tap("Chọn Quốc gia");
  const Vec2 first = middleOf(*seen("(1)"));
  // A tap on the edge of the list must neither choose a row nor close it.
  tap(Vec2{first.x, app().screen.visibleSize().height - 6});  // its edge
  ASSERT_TRUE(seen("(1)"));
  EXPECT_TRUE(fits(*seen("(1)")) && !fits(*seen("(30)")));
  player.press({first.x, 20});
  // The finger moves up from 20 to 580 in steps of 20. Lifting it must not choose a row, or the
  // list would be closed before the tap on row 30.
  for (int y = 40; y < 600; y += 20) player.drag({first.x, static_cast<float>(y)});
  player.lift();
  tap("(30)");
  EXPECT_TRUE(seen("(30)") && !seen("(1)"));

  tap("(30)");
  EXPECT_TRUE(fits(*seen("(29)"))) << "it opens at the chosen row";
  tap("Quay lại");  // only closes it
  EXPECT_TRUE(seen("(30)") && !seen("(29)"));
}

// ---- Robustness

TEST_P(CharacterScene, WorksWithoutItsData) {
  std::filesystem::remove_all(data.path("data"));
  openPanel();
  // "Kiểu tóc 1" is the label that appears when there is no table to name the hair style.
  for (const char* step : {"goitinh_nu", "Chon_avatar_right", "doihuong_nv_left", "Kiểu tóc 1"}) tap(step);

  std::filesystem::remove(data.path("gui/create.json"));
  openPanel();
  tap("Tạo mới");
  EXPECT_EQ(player.boxes, Texts{"Vui lòng chọn một quốc gia!"});

  // Without layouts the names still appear, but no buttons. The two calls and the tap below only
  // have to return without a crash.
  std::filesystem::remove_all(data.path("gui"));
  open({"An"});
  EXPECT_TRUE(seen("Tên: An") && buttons().empty());
  scene->onCreateChar();
  scene->onConfirmCreate();
  tap(Vec2{500, 300});
}

TEST_P(CharacterScene, SurvivesAnyMessageInAnyModeWithoutLeaks) {
  const auto objectsAfterBarrage = [&] {
    open();
    // A fixed seed gives the same numbers on each run, so a failure can be repeated.
    std::mt19937 dice(1);
    for (const std::string& whole : {characterList("An", "Bình"), nameChecked("An", 0), refusal(13),
                                     countryList({{1, 1, 1, {"A"}}, {2, 1, 1, {"B"}}})}) {
      // The lengths rise one by one to 8 and then in growing steps: 10, 12, 14, 16, 19. Cuts near
      // the start are tried closely, later ones more sparsely.
      for (size_t length = 1; length < whole.size(); length += 1 + length / 8)
        connection.incoming.push_back(whole.substr(0, length));
      for (int round = 0; round < 12; ++round) {
        round % 2 ? scene->onCreateChar() : scene->onDeleteChar();
        player.tap(*scene->find("bg_select_quocgia"));
        std::string message = whole + std::string(dice() % 3 * 700, 'x');
        // The first two bytes stay, so the message keeps its kind. Round 0 changes nothing, round
        // 11 about eleven bytes in twelve.
        for (size_t i = 2; i < message.size(); ++i)
          if (dice() % 12 < static_cast<unsigned>(round)) message[i] = static_cast<char>(dice());
        connection.incoming.push_back(message);
        player.frame();
        if (Label* row = seen("B")) player.tap(middleOf(*row));
      }
    }
    EXPECT_TRUE(connection.incoming.empty());
    // Both counts are taken with a fresh scene, so a difference comes from objects that the
    // barrage left behind.
    open();
    return player.liveObjects();
  };
  const int objects = objectsAfterBarrage();  // includes the cached pictures
  EXPECT_EQ(objectsAfterBarrage(), objects);
}

INSTANTIATE_TEST_SUITE_P(Shapes, CharacterScene, testing::Values(16 / 10.f, 16 / 9.f, 21 / 9.f));

}  // namespace
