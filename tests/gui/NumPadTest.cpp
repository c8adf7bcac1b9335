#include <gtest/gtest.h>

#include "gui/kit/ZELGuiNumPad.h"
#include "login/Player.h"

namespace {

struct NumPad : testing::Test {
  NumPad() {
    app().scenes.replace(make<Scene>());
    player.frame();
  }
  void open(const std::string& extra = "") {
    ZELGuiNumPad::show(
        "title", "hint", [this](const std::string& digits) { told += digits; }, 4, extra,
        [this] { told += "extra"; });
    player.frame();
  }
  void pressAll(std::initializer_list<const char*> keys) {
    for (const char* key : keys) EXPECT_TRUE(press(player, key)) << key;
  }

  std::string told;
  TestApp player;
};

TEST_F(NumPad, TakesACodeOfEnoughAndAtMostEightDigits) {
  open();
  pressAll({"Xóa", "0", "1", "9", "Xóa", "Xác nhận"});
  EXPECT_TRUE(seen("Mã phải có ít nhất 4 chữ số"));
  pressAll({"2", "3", "4", "5", "6", "7", "8"});
  EXPECT_TRUE(seen("********") && !seen("Mã phải có"));
  pressAll({"Xác nhận"});
  EXPECT_EQ(told, "01234567");
  EXPECT_FALSE(seen("title"));
}

TEST_F(NumPad, ClosesWithoutACode) {
  open();
  pressAll({"1", "Hủy"});
  open("Chưa đặt mã");
  pressAll({"Chưa đặt mã"});
  EXPECT_EQ(told, "extra");
  EXPECT_FALSE(seen("title"));
}

}  // namespace
