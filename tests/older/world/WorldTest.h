#pragma once
//   TEST_F(WorldTest, AnswersPings) {
//     feed(ServerPing{.serverTime = 5});
//     EXPECT_EQ(sent.size(), 1u);
//   }
#include <gtest/gtest.h>

#include "core/Singleton.h"
#include "core/StorageFolder.h"
#include "engine/test/TestApp.h"
#include "older/world/Recording.h"
#include "older/world/messages/OlderDispatch.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/Globals.h"
#include "protocol/older/SendOlder.h"

// The older world without nodes, connection or data files; write those that a test needs into `folder`.
class WorldTest : public testing::Test {
 public:
  WorldTest() {
    redirectOlder([this](std::string_view bytes) {
      sent.emplace_back(bytes);
      return true;
    });
    g_pCoreShell = &shell;
  }
  ~WorldTest() override {
    g_pCoreShell = nullptr;
    redirectOlder({});
    shell.SetCallDataChangedNofify(nullptr);
    strCoreInfo.clear();
    resetSingletons();
  }

  // Hands a message to the world as if the server had sent it.
  template <class Record>
  void feed(const Record& record, std::string_view rest = {}) {
    feedBytes(olderBytes(record, rest));
  }
  void feedBytes(std::string_view bytes) {
    eachMessage({bytes.data(), bytes.size()}, [this](const Message& message) {
      shell.NetMsgCallbackFunc(message);
      return true;
    });
  }
  // What was sent since the last call.
  std::vector<std::string> newlySent() { return std::exchange(sent, {}); }
  void tick(int ticks = 1) {
    while (ticks-- > 0) shell.Breathe();
  }

  TestApp test;
  StorageFolder folder;
  KCoreShell shell;
  RecordingClient client{shell};
  RecordingLayer layer;
  std::vector<std::string> sent;  // to the server, oldest first
};
