#include "older/windows/kit/OlderDialog.h"

#include "older/windows/OlderWindowTest.h"

namespace {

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

}  // namespace
