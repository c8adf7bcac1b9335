/*
 * Puts two items into a menu in the game world and taps them with check boxes switched on, then
 * off, then with the menu disabled. Both items are built alike by addKey() and differ in name and
 * place alone.
 */
#include "older/windows/unused/MenuVN.h"

#include <gtest/gtest.h>

#include "older/windows/OlderGame.h"

namespace {

struct MenuVNTest : testing::Test, OlderGame {
  MenuItemVN* addKey(const char* name, float x) {
    MenuItemVN* const key = MenuItemVN::create("", "");
    key->setName(name);
    key->setSize({40, 40});
    key->setPosition({x, 300});
    // Collects the names in the order of the clicks, so one string shows both which callbacks ran
    // and which didn't.
    key->whenClicked([this, name] { pressed += name; });
    return key;
  }
  std::string pressed;
};

TEST_F(MenuVNTest, OnlyABoxChangesItsState) {
  MenuItemVN *const box = addKey("box", 500), *const key = addKey("key", 560);
  MenuVN* const menu = MenuVN::createWithArray({box, key, nullptr});
  world().addChild(menu, 50);
  menu->setCheckBoxes(true);
  test.frame();
  test.tap(*box);
  test.tap(*key);
  EXPECT_TRUE(box->isSelected());
  EXPECT_FALSE(key->isSelected());
  // The box was tapped first but changed its state instead of calling its callback.
  EXPECT_EQ(pressed, "key");

  menu->setCheckBoxes(false);
  test.tap(*box);
  EXPECT_EQ(pressed, "keybox");
  menu->setEnabled(false);
  test.tap(*key);
  EXPECT_EQ(pressed, "keybox");
}

}  // namespace
