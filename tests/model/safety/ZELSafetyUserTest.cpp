/*
 * Checks how the lock on a character's things follows the reports of the server, how codes are
 * sent, and when a guarded action runs. Each test has its own app, server and safety object;
 * reports are built as raw bytes and given to the parser, and sent messages are read back at the
 * server. An action runs at once while no code is set; under a lock it asks for the code and waits
 * for a report that unlocks.
 */
#include "model/safety/ZELSafetyUser.h"

#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/test/TestApp.h"
#include "model/ModelHooks.h"
#include "net/GameServer.h"

namespace {

std::string report(char state, char flags) { return {'\x30', '\2', 0, 0, 0, 0, state, flags}; }

struct SafetyTest : testing::Test {
  TestApp player;
  GameServer server;
  ZELSafetyUser safety;

  void SetUp() override {
    app().scenes.replace(make<Scene>());
    player.frame();
  }
  bool reported(const std::string& message) {
    return safety.ParseSafetyMessage(reinterpret_cast<const stNullUserCmd*>(message.data()), message.size());
  }
  std::string sent(size_t length) {
    // The length counts the stamp, so 11 bytes heard leave 7 to compare.
    return server.heard(length).erase(2, 4);  // the time stamp
  }
};

TEST_F(SafetyTest, FollowsTheServer) {
  int changes = 0;
  const auto listening = app().events.on(ZELSafetyUser::kEventSafetyStateChanged, [&] { ++changes; });
  EXPECT_TRUE(safety.IsStateClose() && ZELSafetyUser::IsSavingBoxOption());
  // Seven bytes are one too few for a report, and the next message has 3 instead of 2 as its
  // second byte.
  EXPECT_FALSE(reported(report(0, 4).substr(0, 7)));
  EXPECT_FALSE(reported(std::string("\x30\3\0\0\0\0\0\4", 8)));
  EXPECT_TRUE(reported(report(0, 4)));
  EXPECT_FALSE(app().store.flag("safety_has_code_", false)) << "nobody is logged in";
  safety.accountName = "minh";
  EXPECT_TRUE(reported(report(0, 4)));
  EXPECT_TRUE(safety.IsStateSafetyOpen() && safety.IsSafeGoldStock() && !safety.IsSafe23Pack());
  EXPECT_TRUE(ZELSafetyUser::HasCodeHint("minh"));
  EXPECT_TRUE(reported(report(1, 7)));
  // In state 1 the gold stock is not guarded, although flags 7 include its bit 4.
  EXPECT_TRUE(safety.IsStateTmpClose() && !safety.IsSafeGoldStock());
  EXPECT_TRUE(reported(report('\xFF', 7)));
  EXPECT_FALSE(ZELSafetyUser::HasCodeHint("minh"));
  // The four accepted reports each raised the event, the two refused ones did not.
  EXPECT_EQ(changes, 4);
}

TEST_F(SafetyTest, SendsCodesAsNumbersAndTexts) {
  safety.loginId = 0x04030201;
  safety.SendSetSafety(0x0A0B0C0D, true);
  safety.SendDetail(7, 5);
  safety.SendChangePassword("0012", std::string(40, '9'));
  EXPECT_EQ(sent(11), std::string("\x30\1\x0D\x0C\x0B\x0A\1", 7));
  EXPECT_EQ(sent(11), std::string("\x30\4\7\0\0\0\5", 7));
  // 74 bytes are 2 for the type, 4 for the stamp, 4 for the id and 32 for each code. The 40 nines
  // are cut to 31 to leave room for the closing zero.
  EXPECT_EQ(sent(74), "\x30\5\1\2\3\4" + ("0012" + std::string(28, '\0')) + std::string(31, '9') + '\0');
}

TEST_F(SafetyTest, RunsAGuardedActionOnceTheServerHasUnlocked) {
  int runs = 0;
  int questions = 0;
  const ModelHooks before = modelHooks();
  modelHooks().askForCode = [&](const std::string&, const std::string&,
                                const ModelHooks::CodeEntered& entered) {
    ++questions;
    entered("042");
  };
  const auto ask = [&] { safety.RequestUnlock("rương", [&] { ++runs; }); };
  ask();
  EXPECT_EQ(runs, 1) << "no code is set";

  reported(report(0, 7));
  ask();
  // The code "042" is sent as a number, 42 or 0x2A, so its leading zero is lost.
  EXPECT_EQ(sent(10), std::string("\x30\3\x2A\0\0\0", 6));
  reported(report(0, 7));
  ask();
  EXPECT_EQ(questions, 1) << "one action waits already";
  reported(report(1, 7));
  // Only the first of the two requests ran; the one made while it waited was dropped.
  EXPECT_EQ(runs, 2);

  reported(report(0, 7));
  ask();
  player.run(7.8f);
  reported(report(1, 7));
  EXPECT_EQ(runs, 3) << "the action waits for 8 s";

  reported(report(0, 7));
  ask();
  player.run(8.1f);
  reported(report(1, 7));
  EXPECT_EQ(runs, 3) << "after 8 s the action is dropped";

  reported(report(0, 7));
  ask();
  player.run(5);
  reported(report(1, 7));
  reported(report(0, 7));
  ask();
  // A timer left from the first question would fire 3 s into the second one and drop its action.
  player.run(5);  // the time of the first question is over
  reported(report(1, 7));
  EXPECT_EQ(runs, 5) << "each action has its own 8 s";

  reported(report(0, 0));
  ask();
  safety.Reset();
  EXPECT_TRUE(safety.IsStateClose() && safety.protectFlags == 7) << "the next character's things are guarded";
  reported(report(1, 7));
  EXPECT_EQ(runs, 5) << "who left the game waits for nothing";
  // The hooks are shared, and askForCode refers to local variables of this test.
  modelHooks() = before;
}

}  // namespace
