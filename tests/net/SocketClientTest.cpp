/*
 * Tests CSocketClient against a Peer, and then the event, the buffers and the lists on one thread
 * without a socket. Client overrides the callbacks to count stops and received bytes. The tests
 * call Connect with the address and then StartConnections; the one that reads also calls Start()
 * in between.
 */
#include "net/CSocketClient.h"

#include <gtest/gtest.h>

#include <thread>

#include "Peer.h"
#include "Waiting.h"
#include "net/unused/CEvent.h"

namespace {

using namespace std::chrono_literals;

struct Client : CSocketClient {
  explicit Client(size_t bufferSize = 64, int alwaysRead = 0) : CSocketClient(2, bufferSize, alwaysRead) {}
  // Ends the threads while this class still exists: once the base destructor runs, the overrides
  // and counters are gone, though a reading thread might still use them.
  ~Client() override { EndThreads(); }
  void OnStopConnections() override { ++stops; }
  void ReadCompleted(CIOBuffer* buffer) override {
    read += static_cast<int>(buffer->GetUsed());
    buffer->Empty();
  }
  std::atomic<int> stops{0}, read{0};
};

TEST(SocketClient, ReportsAStopOnlyWhenItWasOpen) {
  Peer peer;
  Client client;
  client.StopConnections();
  EXPECT_EQ(client.stops, 0);
  client.Connect("127.0.0.1", peer.port());
  ASSERT_TRUE(client.StartConnections());
  client.StopConnections();
  client.StopConnections();
  EXPECT_EQ(client.stops, 1);
}

// The peer reads nothing. A partly sent buffer would corrupt the stream, so the connection is stopped.
TEST(SocketClient, GivesUpOnAPeerThatReadsNothing) {
  Peer peer;
  Client client(64 << 20);
  client.Connect("127.0.0.1", peer.port());
  ASSERT_TRUE(client.StartConnections());
  peer.accept();
  // 64 MiB are more than the sockets hold, so Write cannot finish. It must wait at least 1.5 s for
  // space, but not hang.
  const std::string much(64 << 20, 'x');
  const auto start = std::chrono::steady_clock::now();
  EXPECT_FALSE(client.Write(much.data(), much.size()));
  const auto lasted = std::chrono::steady_clock::now() - start;
  EXPECT_GE(lasted, 1500ms);
  EXPECT_LE(lasted, 10s);
  EXPECT_EQ(client.stops, 1);
  EXPECT_FALSE(client.Write("next", 4));
}

TEST(SocketClient, WaitsForSendBufferSpace) {
  Peer peer;
  Client client(16 << 20);
  client.Connect("127.0.0.1", peer.port());
  ASSERT_TRUE(client.StartConnections());
  peer.accept();
  // The body of 0xFFFFF4 bytes still fits the 24 bits of the length, and the frame stays 8 bytes
  // below the client's buffer size. The 300 ms before the Peer reads are well within the time that
  // Write waits in the test above.
  std::string frame = Peer::frame(std::string((16 << 20) - 12, 'x'));
  std::thread late([&] {
    std::this_thread::sleep_for(300ms);
    const auto got = peer.receive();
    EXPECT_TRUE(got && got->body.back() == 'x');
  });
  EXPECT_TRUE(client.Write(frame.data(), frame.size()));
  late.join();
}

TEST(SocketClient, PausesWhileTheOlderLoginChangesServers) {
  Peer peer;
  Client resting, reading(64, 1);
  m_bIsGameSevConnecting = 1;
  for (Client* client : {&resting, &reading}) {
    client->Connect("127.0.0.1", peer.port());
    ASSERT_EQ(client->Start(), 0);
    ASSERT_TRUE(client->StartConnections());
    peer.accept();
    // Accepting the second client closes the Peer's end of the first, but by then these 3 bytes
    // are on their way to the first client's socket and can still be read later.
    peer.send("abc");
    if (client == &resting) std::this_thread::sleep_for(100ms);
    if (client == &reading) EXPECT_TRUE(soon([&] { return reading.read == 3; }));
    if (client == &resting) EXPECT_EQ(resting.read, 0);
  }
  m_bIsGameSevConnecting = 0;
  EXPECT_TRUE(soon([&] { return resting.read == 3; }));
}

TEST(Event, ReleasesOneWaiterUnlessManualReset) {
  const struct Case {
    bool manual, second;
  } cases[] = {{false, false}, {true, true}};
  for (const auto& c : cases) {
    CEvent event(c.manual, false);
    EXPECT_FALSE(event.Set()) << "not created yet";
    ASSERT_TRUE(event.CreateEvent());
    EXPECT_FALSE(event.Wait(20));
    EXPECT_TRUE(event.Set());
    EXPECT_TRUE(event.Wait(-1));
    // The first Wait uses up the signal of an automatic event; a manual one stays set until
    // Reset().
    EXPECT_EQ(event.Wait(0), c.second);
    event.Reset();
    EXPECT_FALSE(event.Wait(0));
  }
}

TEST(Buffers, TakeAllOrNothing) {
  CIOBuffer::Allocator pool(8192, 1);
  CIOBuffer* buffer = pool.Allocate();
  const std::string bytes(8000, 'x');
  buffer->AddData(bytes.data(), 8000);
  // 8193 bytes would not fit into 8192, so none of the 193 are added. Then 191 and 'y' fill the
  // buffer, and 'z' is ignored.
  buffer->AddData(bytes.data(), 193);
  EXPECT_EQ(buffer->GetUsed(), 8000u);
  buffer->AddData(bytes.data(), 191);
  buffer->AddData('y');
  buffer->AddData('z');
  EXPECT_EQ(buffer->GetUsed(), 8192u);

  // The new buffer gets the first 8191 bytes and the old one keeps 'y', moved to its start. Both
  // need their own Release().
  CIOBuffer* first = buffer->SplitBuffer(8191);
  EXPECT_EQ(first->GetUsed(), 8191u);
  ASSERT_EQ(buffer->GetUsed(), 1u);
  EXPECT_EQ(buffer->GetData()[0], 'y');
  buffer->RemoveBuffer(2);
  EXPECT_EQ(buffer->GetUsed(), 1u);
  buffer->Release();
  first->Release();
}

TEST(Buffers, ComeBackToTheirPool) {
  struct Counting : CIOBuffer::Allocator {
    using Allocator::Allocator;
    void OnBufferCreated() override { ++created; }
    int created = 0;
  };
  const struct Case {
    // Two buffers are created in the first round. If the pool keeps only one, the second round
    // creates another, 3 in all; 0 sets no limit, so both are reused.
    size_t mostFree;
    int createdInTheEnd;
  } cases[] = {{1, 3}, {0, 2}};
  for (const auto& c : cases) {
    Counting pool(16, c.mostFree);
    for (int round = 0; round < 2; ++round) {
      CIOBuffer *one = pool.Allocate(), *two = pool.Allocate();
      EXPECT_EQ(one->GetUsed() + two->GetUsed(), 0u);
      one->AddData('x');
      one->AddRef();
      one->Release();
      EXPECT_EQ(one->GetUsed(), 1u) << "it still has an owner";
      one->Release();
      two->Release();
    }
    EXPECT_EQ(pool.created, c.createdInTheEnd) << c.mostFree;
  }
}

TEST(Buffers, ComeInTheOrderOfTheirNumbers) {
  CIOBuffer::Allocator pool(16, 0);
  CCriticalSection lock;
  CIOBuffer::InOrderBufferList list(lock);
  CIOBuffer* buffers[3];
  for (uint64_t i = 0; i < 3; ++i) (buffers[i] = pool.Allocate())->SetSequenceNumber(i);
  list.AddBuffer(buffers[2]);
  // Number 1 is kept waiting, since 0 is still missing; it comes out once 0 is processed.
  EXPECT_EQ(list.GetNext(buffers[1]), nullptr);
  EXPECT_EQ(list.GetNext(buffers[0]), buffers[0]);
  EXPECT_EQ(list.ProcessAndGetNext(), buffers[1]);
  list.ProcessBuffer();
  EXPECT_EQ(list.GetNext(), buffers[2]);
  EXPECT_EQ(list.GetNext(), nullptr);
  for (CIOBuffer* buffer : buffers) buffer->Release();
}

TEST(NodeList, RemovesNodesAtAnyPosition) {
  CNodeList list;
  CNodeList::Node a, b, c;
  for (auto* node : {&a, &b, &c}) list.PushNode(node);
  {
    // Leaves the list by its own destructor; otherwise the list would keep a pointer to a dead
    // object.
    CNodeList::Node passing;
    list.PushNode(&passing);
  }
  list.RemoveNode(&b);
  list.RemoveNode(&b);
  EXPECT_EQ(list.Count(), 2u);
  EXPECT_EQ(list.PopNode(), &c);
  EXPECT_EQ(list.PopNode(), &a);
  EXPECT_EQ(list.PopNode(), nullptr);
  EXPECT_EQ(list.Count(), 0u);
}

}  // namespace
