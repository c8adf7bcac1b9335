/*
 * Checks that the socket hook takes and answers messages off the main thread, while that thread
 * keeps writing the state the hook works with.
 */
#include <gtest/gtest.h>

#include "engine/test/TestApp.h"
#include "net/AppState.h"
#include "net/GameServer.h"
#include "net/Waiting.h"
#include "scene/connection/SocketHook.h"
#include "scene/connection/ZELAutoReconnect.h"
#include "scene/connection/ZELNetPing.h"

TEST(SocketHook, TakesMessagesWhileTheMainThreadGoesOn) {
  engine::TestApp test;
  GameServer server;
  publishToSocketHook({.playerId = 7});
  installSocketHook();
  bInBackground = true;

  server.say(std::string("\2\4\0\0\0\0", 6));    // a ping echo
  server.say(std::string("\2\2\0\0\0\0", 6));    // a time request
  server.say(std::string("\1\3\0\0\0\0\6", 7));  // logged in elsewhere
  EXPECT_TRUE(soon([] {
    publishToSocketHook({.playerId = 7});
    ZELNetPing::getInstance()->reset();
    return ZELAutoReconnect::getInstance()->m_kickedElsewhere.load();
  }));
  // Past the 6-byte head, the answer to the time request carries the published player id 7, lowest
  // byte first.
  EXPECT_EQ(server.heard(10).substr(6), std::string("\7\0\0\0", 4));
  // Zero, as the hook took all three messages itself.
  EXPECT_EQ(GetGameClient()->GetQueuedPackCount(), 0);

  bInBackground = false;
  removeSocketHook();
  resetSocketHook();
}
