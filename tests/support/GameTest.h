#pragma once
//   TEST_F(GameTest, ...) {              // or: using BagTest = GameTest;
//     feed(MailNotice{.count = 2});
//     ASSERT_TRUE(tap("BtnHomThu")) << screenTexts();
//     EXPECT_EQ(lastSentHex(), toHex(fromHex("2305 00000000")));
//   }
#include <gtest/gtest.h>

#include "support/TestGame.h"

class GameTest : public testing::Test, public TestGame {};
