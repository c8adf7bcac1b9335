/*
 * Runs CGameClient over loopback against a Peer while a second thread sends, connects or reads. A
 * test connects the client, lets the Peer accept, and then checks what nextMessage hands out or
 * whether the connection is still up. Loops that reuse a client stop it before they empty its
 * buffer, because bytes arriving after the emptying would show up in the next round.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <thread>

#include "Peer.h"
#include "Waiting.h"
#include "net/CGameClient.h"
#include "net/Connecting.h"

namespace {

// Each connection has its own cipher and its own letter, and sends until it is closed.
TEST(Connection, IsStoppedAndRestartedWhileMessagesArrive) {
  Peer peer;
  CGameClient client(4, 4, 524288, 8192, 0);
  client.Startup();
  // Both ends need the same key. The Peer's array holds 16 bytes, so the client's key must not be
  // longer.
  std::copy(client.m_RC5Key.begin(), client.m_RC5Key.end(), peer.rc5Key.begin());
  for (int round = 0; round < 30; ++round) {
    client.StopConnections();
    client.setBufferEmpty();
    const bool rc5 = round % 2 == 0;
    client.m_bRC5Recv = rc5;
    peer.writes = rc5 ? Peer::kRc5 : Peer::kPlain;
    ASSERT_TRUE(client.FsGameServerConnectTo("127.0.0.1", peer.port()));
    peer.accept();
    // The letters run from 'A' to '^', so a message left over from another round fails the
    // comparison. With 4 bytes of header, 100 bytes make a frame of 104, a multiple of 8, and get
    // no padding.
    const std::string message(100, static_cast<char>('A' + round));
    std::string wire;
    for (int i = 0; i < 3000; ++i) wire += Peer::frame(message);
    wire = peer.enciphered(wire);
    std::thread server([&] { peer.send(wire); });
    for (int i = 0; i < 20 + round * 7; ++i) ASSERT_EQ(nextMessage(client), message) << round << " " << i;
    // At most 223 of the 3000 messages have been taken by now. Stopping comes before join()
    // because the server thread may be blocked in a send, which fails once the connection is gone.
    client.StopConnections();
    server.join();
  }
}

// The hook answers on the reading thread while the main thread sends.
TEST(Connection, KeepsFramesOfTwoThreadsApart) {
  static CGameClient* answering;
  Peer peer;
  CGameClient client(4, 4, 524288, 8192, 0);
  client.m_bRC5Recv = client.m_bRC5Send = false;
  answering = &client;
  client.m_pfnPacketHook = [](const char* body, size_t length) {
    return answering->SendPackToServer(body, length);
  };
  client.Startup();
  ASSERT_TRUE(client.FsGameServerConnectTo("127.0.0.1", peer.port()));
  peer.accept();
  constexpr int kEach = 300;
  const std::string asked(100, 'h'), said(3996, 'm');
  std::thread main([&] {
    for (int i = 0; i < kEach; ++i) EXPECT_TRUE(client.SendPackToServer(said.data(), said.size()));
  });
  for (int i = 0; i < kEach; ++i) peer.send(Peer::frame(asked));
  int answers = 0;
  for (int i = 0; i < 2 * kEach; ++i) {
    const auto frame = peer.receive();
    ASSERT_TRUE(frame) << i;
    // Interleaved writes would produce a body that is neither of the two. The order is left open;
    // only the number of answers is fixed.
    ASSERT_TRUE(frame->body == asked || frame->body == said) << i;
    answers += frame->body == asked;
  }
  EXPECT_EQ(answers, kEach);
  main.join();
}

TEST(Connection, ReadsAgainAfterAShutdown) {
  Peer peer;
  CGameClient client(4, 4, 524288, 8192, 1);
  client.m_bRC5Recv = false;
  const auto threads = [] {
    return std::ranges::distance(std::filesystem::directory_iterator("/proc/self/task"),
                                 std::filesystem::directory_iterator());
  };
  const auto before = threads();
  for (int round = 0; round < 3; ++round) {
    client.setBreakTheead(false);
    ASSERT_TRUE(client.FsGameServerConnectTo("127.0.0.1", peer.port()));
    client.Startup();
    peer.accept();
    peer.send(Peer::frame("here"));
    EXPECT_EQ(nextMessage(client), "here");
    EXPECT_TRUE(client.Shutdown());
    client.setBufferEmpty();
  }
  // An ended thread of an earlier test may still have been counted before.
  EXPECT_TRUE(soon([&] { return threads() <= before; })) << "a thread stays behind";
}

TEST(Connection, StaysOpenOnlyIfTheCallerGotTheResult) {
  Peer server;
  CGameClient& client = *GetGameClient();
  {
    const Connecting forgotten(client, "127.0.0.1", server.port());
    server.accept();
    // Waits for the open connection without asking connected(), so that the destructor finds a
    // connection to drop.
    EXPECT_TRUE(soon([&] { return client.m_bConnected.load(); }));
  }
  ASSERT_TRUE(soon([&] { return !client.m_bConnected; }));
  {
    Connecting awaited(client, "127.0.0.1", server.port());
    EXPECT_TRUE(soon([&] { return awaited.connected() == true; }));
  }
  EXPECT_TRUE(client.m_bConnected);
  client.StopConnections();
}

TEST(Connection, ANewAttemptWaitsForAnAbandonedOne) {
  Peer former, chosen;
  CGameClient client(4, 4, 524288, 8192, 1);
  client.m_bRC5Recv = false;
  client.Startup();
  for (int round = 0; round < 20; ++round) {
    {
      // Destroyed at once, perhaps in the middle of connecting. If its attempt ended late, the
      // client could land at the former Peer; the message from the chosen one shows that it did
      // not.
      const Connecting abandoned(client, "127.0.0.1", former.port());
    }
    Connecting wanted(client, "127.0.0.1", chosen.port());
    ASSERT_TRUE(soon([&] { return wanted.connected().has_value(); }));
    ASSERT_EQ(wanted.connected(), true) << round;
    chosen.accept();
    chosen.send(Peer::frame("here"));
    EXPECT_EQ(nextMessage(client), "here");
    client.StopConnections();
    client.setBufferEmpty();
  }
}

TEST(Connection, MayBeDeletedWhileItReads) {
  Peer peer;
  for (int round = 0; round < 5; ++round) {
    auto client = std::make_unique<CGameClient>(4, 4, 524288, 8192, 1);
    client->Startup();
    ASSERT_TRUE(client->FsGameServerConnectTo("127.0.0.1", peer.port()));
    peer.accept();
    std::thread server([&] { peer.send(std::string(4 << 20, 'x')); });
    // The client goes while up to 4 MiB are still arriving and nothing has stopped it before, so
    // its destructor has to end the reading.
    client.reset();
    server.join();
  }
}

}  // namespace
