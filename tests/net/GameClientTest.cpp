/*
 * Checks what CGameClient puts on the wire and what it makes of received bytes. The Connected and
 * GameClient tests use a real socket with a Peer at the other end, so they poll with soon() or
 * nextMessage() where timing matters; the Frames tests push bytes through FedClient on the test's
 * own thread and need no waiting. A frame sent by the client is a 4-byte header, whose low 24 bits
 * give the body's length, and a body filled up with zeros to make the whole a multiple of 8.
 */
#include "net/CGameClient.h"

#include <gtest/gtest.h>

#include "FedClient.h"
#include "Peer.h"
#include "Waiting.h"
#include "core/settings/Settings.h"

namespace {

// Connected and reading, without ciphers.
struct Connected : testing::Test {
  Connected() : client(2, 2, 524288, 8192, 0) {
    client.m_bRC5Recv = client.m_bRC5Send = false;
    client.Startup();
    EXPECT_TRUE(client.FsGameServerConnectTo("127.0.0.1", peer.port()));
    peer.accept();
  }
  // Declared before the client, so that it is listening when the client connects and outlives it.
  Peer peer;
  CGameClient client;
};

// A message of 6 bytes plus 4 of header makes 10, rounded up to 16: the body is 12, hence
// 0x8000000C. 8188 bytes fill a frame of 8192 exactly; one more is refused. size_t(-1) would wrap
// to 3 if 4 were added before the limit is checked.
TEST_F(Connected, PadsAndMarksWhatItSends) {
  const struct Case {
    size_t message, frame;
    uint32_t header;
  } cases[] = {{1, 8, 0x80000004},
               {4, 8, 0x80000004},
               {6, 16, 0x8000000C},
               {12, 16, 0x8000000C},
               {13, 24, 0x80000014},
               {78, 88, 0x80000054},
               {94, 104, 0x80000064},
               {8188, 8192, 0x80001FFC},
               {8189, 0, 0},
               {size_t(-1), 0, 0},
               {0, 0, 0}};
  const std::string bytes(8192, 'x');
  for (const auto& c : cases) {
    ASSERT_EQ(client.SendPackToServer(bytes.data(), c.message), c.frame > 0) << c.message;
    if (c.frame == 0) continue;
    const auto frame = peer.receive();
    ASSERT_TRUE(frame) << c.message;
    EXPECT_EQ(frame->header, c.header) << c.message;
    std::string padded = bytes.substr(0, c.message);
    padded.resize(c.frame - 4);
    EXPECT_EQ(frame->body, padded) << c.message;
  }
  EXPECT_FALSE(client.SendPackToServer(nullptr, 4));
}

// Login server: RC5 both ways. Gateway: DES for receiving; sending starts with RC5, then switches to DES.
TEST(GameClient, ChangesCiphersOnTheWayToTheGateway) {
  Settings settings;
  for (uint8_t i = 0; i < 16; ++i) settings.connectionKey[i] = i * 7 + 1;
  setSettings(settings);
  Peer peer;
  peer.rc5Key = settings.connectionKey;
  peer.desKey = {0x13, 0x34, 0x57, 0x79, 0x9B, 0xBC, 0xDF, 0xF1};
  CGameClient client(2, 2, 524288, 8192, 0);
  client.Startup();

  ASSERT_TRUE(client.FsGameServerConnectTo("127.0.0.1", peer.port()));
  peer.accept();
  peer.reads = peer.writes = Peer::kRc5;
  // The texts have 4, 12 or 28 bytes, so they fit their frames without padding and can be compared
  // as they are.
  const auto serverSends = [&](const std::string& text) {
    EXPECT_TRUE(client.SendMsg(text.data(), static_cast<int>(text.size())));
    const auto frame = peer.receive();
    EXPECT_EQ(frame ? frame->body : "", text);
  };
  const auto expectMessage = [&](const std::string& text) {
    peer.send(peer.enciphered(Peer::frame(text)));
    EXPECT_EQ(nextMessage(client), text);
  };
  serverSends("hello server");
  expectMessage("and you, too, welcome!!!....");

  client.StopConnections();
  client.setBufferEmpty();
  // The ciphers change while no connection is open. Sending stays with RC5 for now, as m_bRC5Send
  // is still true and peer.reads is still kRc5.
  client.m_DESKey.assign(peer.desKey.begin(), peer.desKey.end());
  client.m_bRC5Recv = false;
  client.m_bDES = true;
  ASSERT_TRUE(client.FsGameServerConnectTo("127.0.0.1", peer.port()));
  peer.accept();
  peer.writes = Peer::kDes;
  expectMessage("gate");  // the gateway sends first
  serverSends("hello gate!!");
  // Both ends switch between two messages: serverSends has already received the previous one, so
  // none is read with the wrong cipher.
  client.m_bRC5Send = false;
  peer.reads = Peer::kDes;
  serverSends("as agreed, another cipher...");
  expectMessage("yes.");
}

TEST(GameClient, SendsNothingUnencryptedWhenTheKeyIsMissing) {
  Peer peer;
  CGameClient client(2, 2, 524288, 8192, 0);
  // The connection must be open, or the refusals below would say nothing about the keys.
  ASSERT_TRUE(client.FsGameServerConnectTo("127.0.0.1", peer.port()));
  client.m_bRC5Send = false;
  client.m_bDES = true;
  EXPECT_FALSE(client.SendPackToServer("secret", 6));
  client.m_bRC5Send = true;
  client.m_RC5Key.clear();
  EXPECT_FALSE(client.SendPackToServer("secret", 6));
}

TEST_F(Connected, ReportsTheConnectionState) {
  EXPECT_TRUE(client.m_bConnected);
  EXPECT_FALSE(client.FsGameServerConnectTo("127.0.0.1", peer.port())) << "already open";
  peer.hangUp();
  EXPECT_TRUE(soon([&] { return !client.m_bConnected; }));
  client.StopConnections();
  EXPECT_TRUE(client.FsGameServerConnectTo("127.0.0.1", peer.port()));
  EXPECT_TRUE(client.m_bConnected);
  peer.accept();
  client.StopConnections();
  EXPECT_FALSE(client.m_bConnected);
  EXPECT_FALSE(peer.receive());
  peer.refuse();
  EXPECT_FALSE(client.FsGameServerConnectTo("127.0.0.1", peer.port()));
  EXPECT_FALSE(client.m_bConnected);
}

TEST_F(Connected, ClosesWhenAFrameCanNeverBeCompleted) {
  // The length becomes 0xFFFFFF, about 16 MB, while the client was built with 524288. The 600000
  // bytes behind it are already more than that, so waiting for the rest cannot help.
  std::string wire = Peer::frame("huge") + std::string(600000, 'x');
  wire[0] = wire[1] = wire[2] = '\xFF';
  peer.send(wire);
  EXPECT_TRUE(soon([&] { return !client.m_bConnected; }));
  EXPECT_FALSE(peer.receive());
  EXPECT_TRUE(client.FsGameServerConnectTo("127.0.0.1", peer.port())) << "it is closed on our side, too";
}

// ---- Frames

TEST(Frames, AreDeliveredWhenComplete) {
  FedClient client;
  client.m_bDES = true;
  Peer peer;
  peer.writes = Peer::kDes;
  peer.desKey = {1, 2, 3, 4, 5, 6, 7, 8};
  client.m_DESKey.assign(peer.desKey.begin(), peer.desKey.end());

  // The frames take 16, 8 and 8 bytes. The chunks end after 3, 8, 15 and 27 bytes: inside the
  // header, after a cipher block, one byte before the first frame is complete, and 3 bytes into
  // the last.
  const std::string wire =
      peer.enciphered(Peer::frame("twelve bytes") + Peer::frame("next") + Peer::frame("last"));
  client.feed(wire.substr(0, 3));
  client.feed(wire.substr(3, 5));
  client.feed(wire.substr(8, 7));
  EXPECT_EQ(client.take(), "");
  client.feed(wire.substr(15, 12));
  EXPECT_EQ(client.GetQueuedPackCount(), 2u);
  EXPECT_EQ(client.take(), "twelve bytes");
  EXPECT_EQ(client.take(), "next");
  EXPECT_EQ(client.take(), "");
  client.setBufferEmpty();  // also discards the incomplete last one
  client.feed(wire.substr(16, 8));
  EXPECT_EQ(client.take(), "next");
}

TEST(Frames, AreInflated) {
  const std::string long1(300000, 'a'), most(524284, 'b'), tooLong(524285, 'c');
  std::string broken = Peer::deflated("some text that is long enough");
  // Damages the compressed data, then fills it up to 4 more than a multiple of 8, so that the
  // frame adds no padding and the message can be compared exactly. It is delivered as it came,
  // while one that inflates beyond 524284 bytes is dropped.
  broken[8] ^= '\x55';
  while (broken.size() % 8 != 4) broken += '\0';
  const struct Case {
    std::string body, message;
  } cases[] = {{Peer::deflated("short"), "short"},
               {Peer::deflated(long1), long1},
               {Peer::deflated(most), most},
               {Peer::deflated(tooLong), ""},
               {Peer::deflated(std::string(100 << 20, 'd')), ""},
               {broken, broken}};
  FedClient client;
  for (const auto& c : cases) {
    client.feed(Peer::frame(c.body, Peer::kCompressed));
    EXPECT_TRUE(client.take() == c.message) << c.message.size();
    client.feed(Peer::frame("next"));
    EXPECT_EQ(client.take(), "next") << c.message.size();
  }
}

TEST(Frames, WithoutAMessageDoNotBlockLaterOnes) {
  FedClient client;
  const std::string empty(4, '\0');
  client.feed(empty + Peer::frame("afterwards..") + empty + Peer::frame("more"));
  // An empty message looks like the end of the queue, but only once.
  for (const char* expected : {"afterwards..", "", "more", ""}) EXPECT_EQ(client.take(), expected);
}

TEST(Frames, GoToTheHookFirst) {
  FedClient client;
  client.m_pfnPacketHook = [](const char* body, size_t length) { return length == 4 && body[0] == 'p'; };
  client.feed(Peer::frame("ping") + Peer::frame("chat") + Peer::frame("ping"));
  EXPECT_EQ(client.GetQueuedPackCount(), 1u);
  EXPECT_EQ(client.take(), "chat");
}

TEST(Frames, AreDroppedWhenTheQueueIsFull) {
  FedClient client;
  const std::string one = Peer::frame("full");
  // 200 batches of 1000 fill the queue to exactly 200000 without a loss. The next message is
  // dropped and raises the flag, which is cleared by reading it.
  std::string many;
  for (int i = 0; i < 1000; ++i) many += one;
  for (int i = 0; i < 200; ++i) client.feed(many);
  EXPECT_FALSE(client.ConsumeStreamOverflowFlag());
  client.feed(Peer::frame("lost"));
  EXPECT_EQ(client.GetQueuedPackCount(), 200000u);
  EXPECT_TRUE(client.ConsumeStreamOverflowFlag());
  EXPECT_FALSE(client.ConsumeStreamOverflowFlag());
  client.setBufferEmpty();
  EXPECT_EQ(client.take(), "");
}

// 200 KB that inflate to about 200 MB.
TEST(Frames, ThatInflateUseBoundedMemory) {
  FedClient client;
  const std::string bomb = Peer::frame(Peer::deflated(std::string(500000, 'b')), Peer::kCompressed);
  for (int i = 0; i < 400; ++i) client.feed(bomb);
  // Fewer than 300 messages of 500000 bytes are kept, so less than 150 MB. The later ones are
  // dropped, and the first is still whole.
  EXPECT_LT(client.GetQueuedPackCount(), 300u);
  EXPECT_TRUE(client.ConsumeStreamOverflowFlag());
  EXPECT_EQ(client.take().size(), 500000u);
}

TEST(Frames, StayReadableUntilTheNextIsTaken) {
  FedClient client;
  client.feed(Peer::frame("this"));
  size_t length = 0;
  // Uses the pointer directly, since take() would copy. It must outlast both new input and the
  // emptying of the queue.
  const char* message = client.GetPackFromServer(length);
  client.feed(Peer::frame("that"));
  client.setBufferEmpty();
  EXPECT_EQ(std::string(message, length), "this");
}

}  // namespace
