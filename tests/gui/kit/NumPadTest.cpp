/*
 * Exercises the number pad as a code entry, as a bounded number entry and as an editor for text
 * fields and money boxes. Digits arrive from the pad's own keys, the keyboard, an input method or
 * appendDigit(), and all of them change the same entry. Confirming hands it to a callback, which
 * the fixture appends to told, so a missing, wrong or repeated call shows up in one string. Tests
 * that open more than one pad empty told with std::exchange in between.
 */
#include "gui/kit/MoneyFields.h"
#include "gui/kit/Widgets.h"
#include "gui/kit/ZELGuiNumPad.h"
#include "support/GameTest.h"

namespace {

struct NumPad : EmptySceneTest {
  void openForCode(const std::string& extra = "") {
    ZELGuiNumPad::show(
        "title", "hint", [this](const std::string& digits) { told += digits; }, 4, extra,
        [this] { told += "extra"; });
  }
  ZELGuiNumPad* openForNumber(uint32_t maximum, uint32_t initial = 0) {
    return ZELGuiNumPad::showNumber(
        "title", "hint", [this](uint32_t value) { told += std::to_string(value); }, maximum, initial, true);
  }

  std::string told;
};

// Deleting from an empty code does no harm, and the 9 is deleted, which leaves "01", two digits
// short. Seven more would make nine, so the last one, 8, is ignored. The leading zero stays
// because a code is kept as text.
TEST_F(NumPad, TakesACodeOfEnoughAndAtMostEightDigits) {
  openForCode();
  tapAll({"Xóa", "0", "1", "9", "Xóa", "Xác nhận"});
  EXPECT_TRUE(sees("Mã phải có ít nhất 4 chữ số"));
  tapAll({"2", "3", "4", "5", "6", "7", "8"});
  EXPECT_TRUE(sees("********"));
  EXPECT_FALSE(sees("Mã phải có"));
  tapAll({"Xác nhận"});
  EXPECT_EQ(told, "01234567");
  EXPECT_FALSE(sees("title"));
}

// Cancelling calls neither callback, while the extra key calls its own and closes the pad too.
TEST_F(NumPad, ClosesWithoutACode) {
  openForCode();
  tapAll({"1", "Hủy"});
  openForCode("Chưa đặt mã");
  tapAll({"Chưa đặt mã"});
  EXPECT_EQ(told, "extra");
  EXPECT_FALSE(sees("title"));
}

TEST_F(NumPad, KeepsANumberBetweenOneAndItsMaximum) {
  // A maximum of zero leaves no number to choose, so no pad opens and the result is null.
  EXPECT_FALSE(openForNumber(0));
  ZELGuiNumPad* const pad = openForNumber(150, 151);
  // The first digit replaces the initial number, so the entry is now 0, which may be shown but not
  // confirmed.
  pad->appendDigit(0);
  tapAll({"Xác nhận"});
  EXPECT_TRUE(sees("Hãy nhập số lớn hơn 0"));
  // 1 and 5 make 15; a 9 would make 159, above 150, so it is refused and 15 stays.
  tapAll({"1", "5", "9"});
  EXPECT_TRUE(sees("Tối đa 150"));
  tapAll({"Xác nhận"});
  EXPECT_EQ(std::exchange(told, ""), "15");
  openForNumber(150);
  // This key enters the maximum and confirms it in one press.
  tapAll({"Tối đa"});
  EXPECT_EQ(told, "150");
}

TEST_F(NumPad, TakesDigitsFromTheKeyboard) {
  openForNumber(500);
  // The x is ignored, which gives 129, and Backspace leaves 12.
  test.type("1x29");
  test.pressKey(engine::Key::Backspace);
  test.pressReturn();
  EXPECT_EQ(std::exchange(told, ""), "12");
  openForNumber(500);
  test.type("3");
  test.pressKey(engine::Key::Escape);
  test.frame();
  // Escape has closed the pad without telling a number, and later keys must not reach it.
  test.type("4");
  EXPECT_EQ(told, "");
  EXPECT_FALSE(sees("title"));
}

// Each composing text replaces the one before it, so the first three leave just 1. A tapped 3
// follows it, and the committed "45" takes the place of the composed one: 1345, not 134545.
TEST_F(NumPad, ShowsTheDigitsThatAnInputMethodComposes) {
  openForNumber(5000);
  const auto compose = [](const char* text) { app().keyboard.typing()->composing(text, 1); };
  for (const char* text : {"1", "12", "1"}) compose(text);
  EXPECT_TRUE(sees("1"));
  tapAll({"3"});
  for (const char* text : {"4", "45"}) compose(text);
  test.type("45");
  compose("");
  tapAll({"Xác nhận"});
  EXPECT_EQ(told, "1345");
}

TEST_F(NumPad, ADoubleClickOnItsKeyDoesNotHitWhatLiesBehind) {
  int clicks = 0;
  Panel* const behind = scene().add(Panel::create(kit::screenSize()), {});
  behind->whenClicked([&] { ++clicks; });
  openForNumber(500);
  const Node& key = *find("Hủy");
  const Vec2 at = key.toWorld(kit::centerOf(key));
  test.doubleClick(at);
  EXPECT_EQ(clicks, 0);
  test.tap(at);
  EXPECT_EQ(clicks, 1);
}

TEST_F(NumPad, RefusesANumberBeyond32Bits) {
  ZELGuiNumPad* const pad = openForNumber(UINT32_MAX);
  test.type("429496729");
  // 4294967296 is one more than 32 bits hold and would wrap to 0, so the digit is refused; a 5
  // just fits.
  pad->appendDigit(6);
  EXPECT_EQ(pad->currentValue(), 429496729u);
  pad->appendDigit(5);
  EXPECT_EQ(pad->currentValue(), UINT32_MAX);
}

TEST_F(NumPad, TheFirstDigitReplacesTheNumberThatItWasOpenedWith) {
  const struct {
    std::vector<const char*> keys;
    // The delete key edits the initial number instead of replacing it: 50 becomes 5, and then 3
    // makes 53.
    uint32_t value;
  } cases[] = {{{"8", "5"}, 85}, {{"0"}, 0}, {{"Xóa", "3"}, 53}, {{}, 50}};
  for (const auto& c : cases) {
    ZELGuiNumPad* const pad = openForNumber(5000, 50);
    for (const char* const key : c.keys) ASSERT_TRUE(tap(key));
    EXPECT_EQ(pad->currentValue(), c.value);
    pad->closeSelf();
  }
  openForNumber(5000, 50);
  // Composed digits replace the initial 50 as well, and "85" replaces "8".
  for (const char* text : {"8", "85"}) app().keyboard.typing()->composing(text, 1);
  tapAll({"Xác nhận"});
  EXPECT_EQ(told, "85");
}

TEST_F(NumPad, EditsAFieldWithinItsLengthAndDownToZero) {
  TextField& field = *scene().add(TextField::create(), {});
  field.setMaxLength(2);
  field.setText("123");
  // Two digits allow 99 at most, so the field's 123 is lowered to that. Deleting both digits
  // leaves 0, which a field accepts.
  EXPECT_EQ(ZELGuiNumPad::showForField(field, "", "")->currentValue(), 99u);
  tapAll({"Xóa", "Xóa", "Xác nhận"});
  EXPECT_EQ(field.text(), "0");
}

TEST_F(NumPad, TabGoesOnToTheNextBoxForMoney) {
  const kit::MoneyFields& fields = *scene().add(kit::MoneyFields::create(0), kit::screenCenter());
  test.frame();
  ASSERT_TRUE(test.tap(*scene().find<Panel>("đĩnh")));
  test.type("1");
  // Tab leaves the box worth 10000 each for the one worth 100 each: 1 * 10000 + 50 * 100 = 15000.
  test.pressKey(engine::Key::Tab);
  test.frame();
  test.type("50");
  EXPECT_EQ(fields.amount(), 15000u);
}

}  // namespace
