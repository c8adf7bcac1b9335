/*
 * Exercises four containers: a list that links nodes owned by others, a cache built on such nodes
 * that evicts what was used least recently, a list of plain indexes, and a list with a cursor. The
 * checks concentrate on order and on repeated calls, since inserting or removing the same thing
 * twice has to leave the links intact.
 */
#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <vector>

#include "core/memory/KCache.h"
#include "core/memory/KLinkArray.h"
#include "core/memory/KLinkStruct.h"
#include "core/memory/KNode.h"

namespace {

// Walks from head to tail. The cast holds because the tests put only KIndexNode objects into these
// lists.
std::vector<int> indexes(const KList& list) {
  std::vector<int> all;
  for (KNode* node = list.GetHead(); node; node = node->GetNext())
    all.push_back(static_cast<KIndexNode*>(node)->m_index);
  return all;
}

TEST(KList, InsertsAndRemovesNodesInOrder) {
  auto gone = std::make_unique<KIndexNode>();
  KIndexNode nodes[3];
  for (int i = 0; i < 3; ++i) nodes[i].m_index = i;
  {
    KList list;
    EXPECT_TRUE(list.IsEmpty());
    EXPECT_EQ(list.GetTail(), nullptr);
    list.AddTail(&nodes[0]);
    list.AddTail(&nodes[1]);
    list.AddHead(&nodes[2]);
    list.AddTail(gone.get());
    // Destroys a node that is still linked. Its destructor has to unlink it, or the walk below
    // would step into freed memory.
    gone.reset();
    EXPECT_EQ(indexes(list), (std::vector{2, 0, 1}));
    list.AddHead(&nodes[1]);  // moves
    list.AddHead(&nodes[1]);
    list.AddTail(&nodes[0]);
    EXPECT_EQ(indexes(list), (std::vector{1, 2, 0}));
    nodes[2].Remove();
    // Removing a node that is no longer linked does nothing.
    nodes[2].Remove();
    EXPECT_EQ(indexes(list), (std::vector{1, 0}));
    EXPECT_EQ(list.GetCount(), 2);
  }
  EXPECT_FALSE(nodes[0].IsLinked());  // the list is gone, its nodes live on
}

// Logs loads as "+name" and frees as "-name", so a test can compare what the cache did, in order.
class Cache : public KCache {
 public:
  // Must happen here: in the base destructor this class's FreeNode could no longer be reached by a
  // virtual call.
  ~Cache() override { Release(); }
  bool LoadNode(KCacheNode* node) override { return events += std::string("+") + node->GetName(), true; }
  void FreeNode(KCacheNode* node) override { events += std::string("-") + node->GetName(); }
  // Also empties the log, so each check sees just the events since the last one.
  std::string take() { return std::exchange(events, ""); }
  std::string events;
};

TEST(KCache, EvictsTheLeastRecentlyUsed) {
  Cache cache;
  testing::internal::CaptureStdout();
  cache.Init(2);
  EXPECT_EQ(testing::internal::GetCapturedStdout(), " KCache::Init(2) OK!!!..\n");
  KCacheNode* const a = cache.NewNode("a");
  cache.NewNode("b");
  EXPECT_EQ(cache.NewNode("a"), a);
  cache.NewNode("c");  // "a" was used since the last round: the cache grows
  EXPECT_EQ(cache.maximum(), 3);
  EXPECT_EQ(cache.take(), "+a+b+c");

  cache.Prepare();  // all were used
  EXPECT_EQ(cache.take(), "");
  EXPECT_EQ(cache.GetNode("a", a), a);  // now "b" is the least recently used
  cache.Prepare();                      // one more than its limit
  EXPECT_EQ(cache.take(), "-b");
  EXPECT_STREQ(cache.NewNode("d")->GetName(), "d");
  // "b" is freed a second time: Prepare freed its content but kept the node, and the node is now
  // reused for "d". FreeNode therefore has to cope with a node it has already freed.
  EXPECT_EQ(cache.take(), "-b+d");
  cache.ClearNode("c");
  // Clearing again, or clearing an unknown name, frees nothing, so "-c" is logged once.
  cache.ClearNode("c");
  cache.ClearNode("");
  EXPECT_EQ(cache.take(), "-c");
  EXPECT_EQ(cache.nodes().GetCount(), 2);
  // Names are cut to 79 characters.
  EXPECT_EQ(std::string(cache.NewNode(std::string(100, 'x').c_str())->GetName()).size(), 79u);
}

TEST(KLinkArray, TheLatestComesFirst) {
  KLinkArray list;
  // Valid indexes are 1 to 9. Index 0 stands for both ends: its next is the first entry, its
  // previous the last, and the chain 0, 5, 3, 0 is closed.
  list.Init(10);
  list.Insert(3);
  list.Insert(3);  // a single node has no neighbors but is still linked
  list.Insert(5);
  list.Insert(5);
  // Indexes outside the range are ignored by both calls and don't disturb the count.
  for (const int outside : {0, -1, 10}) list.Insert(outside), list.Remove(outside);
  EXPECT_EQ(list.GetCount(), 2);
  EXPECT_EQ(list.GetNext(0), 5);
  EXPECT_EQ(list.GetNext(5), 3);
  EXPECT_EQ(list.GetNext(3), 0);
  EXPECT_EQ(list.GetPrevious(0), 3);
  list.Remove(5);
  list.Remove(5);
  list.Remove(3);
  EXPECT_EQ(list.GetCount(), 0);
  EXPECT_EQ(list.GetNext(0), 0);
}

TEST(KLinkStructTest, RemovesAtItsCursor) {
  KLinkStruct<int> list;
  EXPECT_EQ(list.RemoveItem(), 0);
  for (int i = 0; i < 4; ++i) list.AddItem(i);
  // Moves the cursor to the end as a side effect, so each removal below first sets it again with
  // GetItem.
  const auto all = [&list] {
    std::string items;
    for (const int* item = list.GetFirst(); item; item = list.GetNext()) items += std::to_string(*item);
    return items;
  };
  EXPECT_EQ(all(), "0123");
  EXPECT_EQ(list.RemoveItem(), 0) << "the cursor is behind the last item";

  EXPECT_EQ(*list.GetItem(1), 1);
  // Each call returns 1 when it removed something. From "0123" with the cursor on 1, this takes
  // out 1 and then 2.
  EXPECT_EQ(list.RemoveItem() + list.RemoveItem(), 2) << "the second time the next one goes";
  EXPECT_EQ(all(), "03");
  EXPECT_EQ(*list.GetItem(1), 3);
  EXPECT_EQ(list.RemoveItem() + list.RemoveItem(), 2) << "then the one before the last";
  EXPECT_EQ(list.GetCount(), 0);
  EXPECT_EQ(list.GetItem(-1), nullptr);
}

}  // namespace
