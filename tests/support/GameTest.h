#pragma once
//   TEST_F(GameTest, ...) {              // or: using BagTest = GameTest;
//     feed(MailNotice{.count = 2});
//     ASSERT_TRUE(tap("BtnHomThu")) << screenTexts();
//     EXPECT_EQ(lastSentHex(), toHex(fromHex("2305 00000000")));
//   }
#include <gtest/gtest.h>

#include "support/TestGame.h"

class GameTest : public testing::Test, public TestGame {};

// The sample data and an empty running scene, for what needs no game.
class EmptySceneTest : public testing::Test, public SampleDataApp {
 public:
  EmptySceneTest() {
    app().scenes.replace(make<Scene>());
    test.frame();
  }
  Scene& scene() { return *app().scenes.running(); }
  void tapAll(std::initializer_list<const char*> targets) {
    for (const char* target : targets) ASSERT_TRUE(tap(target)) << target << " in " << screenTexts();
  }
};
