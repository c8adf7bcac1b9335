/*
 * Drives the kit's widgets with simulated taps, keys and frames and checks what a player would
 * notice: which callback ran, what is on screen and which node lies on top. The fixture puts a
 * listener on the bare scene that claims and counts every touch it receives, so mapTouches shows
 * whether a widget let a touch through. Callbacks record into local variables, and a WeakPtr to a
 * prompt or menu turns empty once it has gone. Several widgets change only with the next frame, so
 * test.frame() stands between opening a window and touching it.
 */
#include "engine/scene/Touches.h"
#include "engine/widget/Finder.h"
#include "gui/kit/Prompts.h"
#include "gui/kit/SelectableList.h"
#include "gui/kit/TabRow.h"
#include "gui/kit/Table.h"
#include "gui/kit/WindowFrame.h"
#include "gui/kit/ZOrder.h"
#include "gui/kit/unused/ZELGuiBaseDialog.h"
#include "support/GameTest.h"

namespace {

struct Kit : EmptySceneTest {
  Kit() {
    // The counter is raised before it is compared, so the result is true from the first touch on
    // and the listener claims it.
    scene().listen({.began = [this](const Touch&) { return ++mapTouches > 0; }});
  }
  int mapTouches = 0;
};

// The first frame has no dimmer, so a tap at its middle stops there while one at (2, 2) passes to
// the scene. The second keeps the default dimmer, which swallows that outside tap too and turns it
// into a close.
TEST_F(Kit, AFrameSwallowsTouchesOnItAndItsDimmerAll) {
  int closed = 0;
  Node* const window = scene().add(make<Layer>(), {});
  kit::addWindowFrame(*window, {.title = "Bảng", .dimmer = {}}, [&] { ++closed; });
  test.frame();
  test.tap(kit::screenCenter());
  EXPECT_EQ(mapTouches, 0);
  test.tap(Vec2{2, 2});
  EXPECT_EQ(mapTouches, 1);

  // The window node itself stays, and so do both counters: mapTouches has to remain 1 from here
  // on. The callback only counts, so the second frame is still there after "close" and the outside
  // tap can bring closed to 2.
  window->removeChildren();
  kit::addWindowFrame(*window, {.closeOnOutsideTap = true}, [&] { ++closed; });
  tapAll({"close"});
  test.tap(kit::screenCenter());
  test.tap(Vec2{2, 2});
  EXPECT_EQ(mapTouches, 1);
  EXPECT_EQ(closed, 2);
}

TEST_F(Kit, AButtonWithoutItsPictureCanStillBePressed) {
  bool pressed = false;
  kit::addButton(scene(), {.picture = "missing.png", .title = "Mở"}, {200, 200}, [&] { pressed = true; });
  tapAll({"Mở"});
  EXPECT_TRUE(pressed);
}

TEST_F(Kit, AFieldsBackgroundIsBrighterWhileItIsEdited) {
  // Editing adds 55 to an opacity of 100, giving 155. From 220 the same step would give 275, so it
  // stops at 255, the most a uint8_t holds. The old value must come back exactly, even after it
  // was capped.
  for (const auto& [before, editing] : {std::pair{220, 255}, {100, 155}}) {
    LayerColor* const background =
        kit::addFill(scene(), {0, 0, 0, static_cast<uint8_t>(before)}, {0, 0, 99, 30});
    TextField& field = *scene().add(TextField::create(), {});
    kit::setupInputField(field, background, {99, 30});
    field.beginEditing();
    EXPECT_EQ(background->opacity(), editing);
    field.endEditing();
    EXPECT_EQ(background->opacity(), before);
  }
}

// The callback's result decides whether the prompt closes. "T" is one byte long and is refused, so
// the prompt keeps its text and further typing is appended to it.
TEST_F(Kit, ATextPromptStaysUntilItsTextIsAccepted) {
  std::vector<std::string> texts;
  const WeakPtr<Layer> prompt =
      kit::showTextPrompt({.title = "Tên", .maxLength = 4}, [&](const std::string& text) {
        texts.push_back(text);
        return text.size() > 1;
      });
  test.type("T");
  tapAll({"Xác nhận"});
  EXPECT_TRUE(prompt);
  test.type("rường");
  test.pressReturn();
  // maxLength counts characters and not bytes: "Trườ" has four characters but takes seven bytes in
  // UTF-8. The rest of the typed word is dropped.
  EXPECT_EQ(texts, (std::vector<std::string>{"T", "Trườ"}));
  EXPECT_FALSE(prompt);
}

TEST_F(Kit, AMoneyPromptSumsItsUnitsIn64Bits) {
  uint64_t entered = 0;
  // 4294967295 is split into 429496 units of 10000 and a rest of 7295. Only the upper part is
  // replaced below, so the rest must survive.
  kit::showMoneyPrompt({.amount = 4294967295}, [&](uint64_t amount) { return (entered = amount) > 0; });
  test.frame();
  ASSERT_TRUE(test.tap(*scene().find<Panel>("đĩnh")));
  test.type("4294960");  // replaces the old number
  tapAll({"Xác nhận", "Xác nhận"});
  // The sum is 42949607295, beyond 32 bits. The ull suffix keeps the expected product from
  // overflowing as well.
  EXPECT_EQ(entered, 4294960ull * 10000 + 7295);
}

TEST_F(Kit, AMoneyPromptTakesDigitsAtOnce) {
  uint64_t entered = 0;
  const WeakPtr<Layer> prompt = kit::showMoneyPrompt({.amount = 70000}, [&](uint64_t amount) {
    entered = amount;
    return amount > 20000;
  });
  test.frame();
  // Return moves on from one box to the next and confirms after the last. The digits count as 1 *
  // 10000 + 20 * 100 + 3 = 12003, which the callback refuses because it is not above 20000.
  for (const char* const digits : {"1", "20", "3"}) {
    test.type(digits);
    test.pressReturn();
  }
  EXPECT_EQ(entered, 12003);
  ASSERT_TRUE(prompt);
  // After the refusal the first box is edited again and its old digit is replaced, so 2 * 10000 +
  // 20 * 100 + 3 makes 22003.
  test.type("2");
  tap("Xác nhận");
  EXPECT_EQ(entered, 22003);
  EXPECT_FALSE(prompt);
}

// Runs all four combinations of prompt type and focus, since the key takes another way when no
// field is being edited.
TEST_F(Kit, EscClosesAPromptWhetherOrNotItsFieldIsEdited) {
  for (const bool isEdited : {true, false})
    for (const bool isMoney : {true, false}) {
      const WeakPtr<Layer> prompt = isMoney
                                        ? kit::showMoneyPrompt({}, [](uint64_t) { return true; })
                                        : kit::showTextPrompt({}, [](const std::string&) { return true; });
      test.frame();
      ASSERT_TRUE(app().keyboard.typing());
      if (isEdited) {
        test.pressKey(engine::Key::Escape);
      } else {
        // The tap beside the prompt must leave it open but end the typing; the key then goes
        // through the touches and not through the keyboard.
        test.tap(Vec2{2, 2});
        app().touches.pressKey(engine::Key::Escape);
      }
      EXPECT_FALSE(prompt) << isEdited << isMoney;
    }
}

// The first entry is disabled by its third value, so its callback must not run and the menu stays.
// The second opens a question from within its own callback, after which neither menu nor question
// may be left in the scene.
TEST_F(Kit, AMenuEntryMayOpenAQuestion) {
  bool agreed = false;
  const std::vector<kit::MenuEntry> entries = {
      {"Khóa", [] { FAIL(); }, false},
      {"Rời bang", [&] { kit::showQuestion("Chắc chưa?", [&] { agreed = true; }); }}};
  const WeakPtr<Layer> menu = kit::showMenu("Bang", entries);
  tap("Khóa");
  EXPECT_TRUE(menu);
  tapAll({"Rời bang", "Đồng ý"});
  EXPECT_TRUE(agreed);
  EXPECT_TRUE(scene().children().empty());

  kit::showMenu("Bang", entries);
  test.frame();
  // A tap outside closes the menu, yet the scene's listener must not receive it.
  test.tap(Vec2{2, 2});
  EXPECT_TRUE(scene().children().empty());
  EXPECT_EQ(mapTouches, 0);
}

// The first click of the pair hides the window, so the second would land on the panel behind
// unless it is swallowed. A later single tap at the same place must get through again. Both a
// window directly in the scene and one inside another layer are tried.
TEST_F(Kit, ADoubleClickThatClosesAWindowDoesNotHitWhatLiesBehind) {
  int clicks = 0;
  Panel* const behind = scene().add(Panel::create(kit::screenSize()), {});
  behind->whenClicked([&] { ++clicks; });
  Node* const game = scene().add(make<Layer>(), {});
  for (Node* const parent : {static_cast<Node*>(&scene()), game}) {
    Node* const window = parent->add(make<Layer>(), {});
    kit::addWindowFrame(*window, {}, [window] { window->setVisible(false); });
    test.frame();
    const Node& key = *find("close");
    const Vec2 cross = key.toWorld(kit::centerOf(key));
    test.doubleClick(cross);
    EXPECT_EQ(clicks, 0);
    test.tap(cross);
    // Resets the count, so that the second parent starts from zero.
    EXPECT_EQ(std::exchange(clicks, 0), 1);
  }
}

// Windows lifted one after the other lie above the panel in the order of lifting. Once that panel
// is hidden, a window opened at zorder::next() must come above both, and their order must not
// change.
TEST_F(Kit, ALiftedWindowComesDownWithThoseBelowIt) {
  Node* const ranking = scene().add(make<Layer>(), {}, zorder::kPanel);
  Node* const lifted[] = {scene().add(make<Layer>(), {}), scene().add(make<Layer>(), {})};
  for (Node* window : lifted) zorder::lift(window);
  test.frame();
  EXPECT_GT(lifted[0]->z(), ranking->z());
  EXPECT_GT(lifted[1]->z(), lifted[0]->z());
  ranking->setVisible(false);
  test.frame();
  Node* const bag = scene().add(make<Layer>(), {}, zorder::next());
  EXPECT_GT(bag->z(), lifted[1]->z());
  EXPECT_GT(lifted[1]->z(), lifted[0]->z());
}

TEST_F(Kit, WindowsOpenAboveALiftedOne) {
  // Each of these named windows is already open when the chat is lifted above it; zorder::next()
  // must then exceed the chat's new order too.
  for (const auto& [name, z] : {std::pair{"menu", 950}, {"messageBox", zorder::kBox}}) {
    Node* const other = scene().add(make<Layer>(), {}, z);
    other->setName(name);
    Node* const chat = scene().add(make<Layer>(), {});
    zorder::lift(chat);
    test.frame();
    EXPECT_GT(zorder::next(), chat->z()) << name;
  }
}

TEST_F(Kit, TabsAndRowsReportOnlyThePlayersChoice) {
  std::vector<int> chosen;
  const auto record = [&](int index) { chosen.push_back(index); };
  auto* const tabs = scene().add(kit::TabRow::create({"Một", "Hai", "Ba"}, {}, record), {100, 500});
  auto* const list = scene().add(kit::SelectableList::create({200, 200}, {}, record), {100, 100});
  for (const char* name : {"Tề", "Sở"}) list->addRow(name);
  tapAll({"Ba", "Sở"});
  EXPECT_EQ(tabs->selected(), 2);
  EXPECT_EQ(list->selected(), 1);
  // Selecting a tab or clearing the rows from code changes the selection but must not call record,
  // so chosen keeps just the two tapped indices.
  tabs->select(0);
  list->clearRows();
  EXPECT_EQ(list->selected(), -1);
  EXPECT_EQ(chosen, (std::vector{2, 1}));
}

TEST_F(Kit, ALongTableHasNodesOnlyForTheRowsInView) {
  auto* const table = scene().add(kit::Table::create({400, 326}, {{"Tên"}}), {100, 100});
  table->setEmptyText("Không có dữ liệu");
  int chosen = -1;
  table->whenSelected([&](int row) { chosen = row; });
  EXPECT_TRUE(sees("Không có dữ liệu"));
  // Taken before any row exists, so the difference below counts what the 500 rows add.
  const int objectsWhenEmpty = test.liveObjects();

  std::vector<kit::TableRow> rows;
  rows.reserve(500);
  for (int i = 0; i < 500; ++i) rows.push_back({{textf("dòng %03d", i)}});
  table->setRows(rows);
  EXPECT_TRUE(sees("dòng 000") && sees("dòng 009"));
  EXPECT_FALSE(sees("Không có dữ liệu"));
  // With row 499 scrolled to, row 490 is still in view and can be tapped. Fewer than 40 new
  // objects for 500 rows shows that rows out of view have no nodes.
  table->scrollTo(499);
  tapAll({"dòng 490"});
  EXPECT_EQ(chosen, 490);
  EXPECT_LT(test.liveObjects() - objectsWhenEmpty, 40);

  // Setting fewer rows than the scroll position must bring the view back to the top, and the
  // selection of row 490 is dropped because that row no longer exists.
  rows.resize(2);
  table->setRows(rows);
  EXPECT_TRUE(sees("dòng 000") && sees("dòng 001"));
  EXPECT_EQ(table->selected(), -1);
}

TEST_F(Kit, ALongTextInATableTakesTwoRowsBeforeItsLettersGetSmall) {
  auto* const table = scene().add(kit::Table::create({400, 326}, {{"Tấn công", 0.25f}}), {100, 100});
  table->setRows({{{"Sở (Quyết chiến đến cùng)"}}});
  // The searched words are just a part of the label's text, which find() accepts.
  const auto* const label = dynamic_cast<const Label*>(find("Quyết chiến"));
  ASSERT_TRUE(label);
  EXPECT_EQ(label->rows(), 2);
}

TEST_F(Kit, ThePlainDialogIsOnlyHiddenByItsCloseButton) {
  auto* const dialog = scene().add(make<ZELGuiBaseDialog>(), {200, 200});
  Button* const close = dialog->child<Button>("close");
  EXPECT_EQ(close->position(), (Vec2{-20, -20})) << "it has no picture, so no size";
  // Without a size there would be nothing to hit, so the button is given one before the tap.
  close->setSize({20, 20});
  tapAll({"close"});
  EXPECT_FALSE(dialog->isVisible());
  dialog->Show();
  EXPECT_TRUE(sees("close"));
}

}  // namespace
