/*
 * Checks that dialogs can be closed by their key, by a touch beside them and by Esc while a field
 * is in use. A closed dialog is recognized by a WeakPtr that has turned empty or by a key that
 * can't be found any more. The first test also looks at what lies behind, which must not feel the
 * second half of a double click.
 */
#include "older/windows/kit/OlderDialog.h"

#include "older/windows/OlderWindowTest.h"
#include "older/windows/guild/KuiTongCreateSheet.h"
#include "older/windows/items/KuigetMoney.h"
#include "older/windows/kit/AmountBox.h"
#include "older/windows/login/SecondPassword.h"
#include "older/windows/options/KuiEscInfo.h"
#include "older/windows/vn/guild/GuildBoxes.h"
#include "older/windows/vn/items/ChestPasswords.h"

namespace {

// The key sits in the middle of the 200 x 100 dialog, and init succeeds only if both the dialog
// and the key do.
struct Closable : OlderDialog {
  bool init() {
    return OlderDialog::init({.size = {200, 100}}) &&
           addButton("\\close.spr", {100, 50}, [this] { buttonCallBackFunc(); });
  }
};

TEST_F(OlderWindowTest, ADoubleClickOnTheClosingKeyDoesNotHitWhatLiesBehind) {
  fakeSprite("\\close.spr", {80, 20});
  const Vec2 middle{app().screen.visibleSize().width / 2, app().screen.visibleSize().height / 2};
  int behind = 0;
  // It has the size and the place of the closing key, so the second click would land on it as soon
  // as the dialog is gone.
  Button* const key = app().scenes.running()->add(Button::create(), middle);
  key->setSize({80, 20});
  key->whenClicked([&behind] { ++behind; });
  show(make<Closable>());
  test.doubleClick(middle);
  EXPECT_FALSE(find("\\close.spr"));
  EXPECT_EQ(behind, 0);
  test.tap(middle);
  EXPECT_EQ(behind, 1) << "a later click";
}

TEST_F(OlderWindowTest, AWindowWithoutItsPicturesCanBeClosed) {
  // Neither of its two sprites is registered, so there is no picture to take a size from, and the
  // key must still take a tap.
  struct Unseen : OlderDialog {
    bool init() {
      if (!OlderDialog::init({.panel = "\\panel.spr"})) return false;
      addButton("\\unseen_close.spr", {700, 300}, [this] { buttonCallBackFunc(); });
      return true;
    }
  };
  show(make<Unseen>());
  ASSERT_TRUE(tap("\\unseen_close.spr"));
  EXPECT_FALSE(find("\\unseen_close.spr"));

  const WeakPtr<Node> menu = KuiEscInfo::create();
  show(menu.get());
  test.tap(Vec2{5, 5});
  EXPECT_FALSE(menu) << "a touch beside it closes the menu, too";
}

// Esc counts as no answer: the callback of AmountBox gets an empty one, and that of SecondPassword
// must not run at all.
TEST_F(OlderWindowTest, EscWhileTypingClosesAQuestion) {
  // The window is made by a function, because its panel has to be registered before it is created.
  struct Case {
    const char* panel;
    std::function<Node*()> open;
  } const cases[] = {
      {"\\spr\\ui3\\UiGetStrings\\UiGetStrings.spr",
       [] { return AmountBox::create({}, [](const AmountBox::Answer& answer) { EXPECT_FALSE(answer); }); }},
      {"\\Spr\\Ui3\\储物箱\\取钱2.spr", [] { return KuigetMoney::create(KuigetMoney::kStore); }},
      {"\\ui\\chestlock\\changelockchest.spr", [] { return KuiChangeLockChestVN::create(); }},
      {"\\update10\\spr\\ui3\\uitalkdialog\\main_talk.spr",
       [] { return SecondPassword::create("Lan", [](const std::string&) { FAIL(); }); }},
      {"\\ui\\tong\\tongchangetitle\\changetitlebox.spr",
       [] { return KuiTongNameVN::create(KuiTongNameVN::Men, {}); }},
      {"\\sheet.spr",
       [] {
         return KuiTongCreateSheet::create({.panel = "\\sheet.spr",
                                            .fieldSize = {90, 24},
                                            .camps = {"", "", ""},
                                            .confirm = "",
                                            .cancel = ""});
       }},
  };
  for (const Case& c : cases) {
    fakeSprite(c.panel, {300, 200});
    const WeakPtr<Node> question = c.open();
    show(question.get());
    test.frame();
    // Without a field in use the key would test only the plain way of closing.
    ASSERT_TRUE(app().keyboard.typing()) << c.panel;
    test.pressKey(engine::Key::Escape);
    EXPECT_FALSE(question) << c.panel;
    // A fresh scene for each case, so that nothing of one question is left for the next.
    app().scenes.replace(make<Scene>());
    test.frame();
  }
}

}  // namespace
