/*
 * Checks the memory helpers: allocation with a signature in front of each block, raw byte
 * operations, a reusable buffer, a stack made of chunks, and a manager with size classes. Several
 * tests depend on the exact layout, such as bytes in front of a block or the distance between two
 * blocks, so a change of the layout has to be followed here.
 */
#include "core/memory/Memory.h"

#include <gtest/gtest.h>

#include <cstring>

#include "core/memory/KMemStack.h"
#include "core/unused/KMemClass.h"
#include "core/unused/KMemManager.h"
#include "engine/test/TestApp.h"

namespace {

TEST(Memory, OnlyItsOwnBlocksAreFreed) {
  void* const block = g_MemAlloc(100);
  uint32_t signature;
  // The signature sits in the four bytes directly in front of the block; freeing recognizes its
  // own blocks by it.
  std::memcpy(&signature, static_cast<char*>(block) - 4, 4);
  EXPECT_EQ(signature, 0x499602D2u);
  EXPECT_EQ(reinterpret_cast<uintptr_t>(block) % alignof(std::max_align_t), 0u);
  g_MemZero(block, 100);
  EXPECT_EQ(g_MemFree(block), nullptr);

  // The bytes in front of foreign + 8 are zeros and not the signature, so the pointer comes back
  // unchanged and nothing is freed.
  char foreign[16] = {};
  EXPECT_EQ(g_MemFree(foreign + 8), foreign + 8);
  EXPECT_EQ(g_MemFree(nullptr), nullptr);

  char* const first = static_cast<char*>(g_MemAlloc(1));
  g_MemAlloc(1);
  // Frees by signature, newest block first, so the one allocated by the line above goes and
  // "first" remains. The 7 matches no block.
  g_MemFreeSign(signature);  // the newest
  g_MemFreeSign(7);
  // This takes the address where the block's header begins, 24 bytes before the usable memory.
  EXPECT_EQ(g_MemFreeSec(first - 24), nullptr);  // a remaining block would be reported as a leak
}

TEST(Memory, RawBytes) {
  uint8_t bytes[9] = {1, 2, 3, 4, 5, 6, 7, 8, 9};
  // The key is applied from its lowest byte: 1, 2, 3, 4. The first four bytes cancel to 0, the
  // next become 5^1, 6^2, 7^3 = 4 and 8^4 = 12 (octal 14). The ninth is beyond the length and
  // stays 9 (octal 11).
  g_MemXore(bytes, 8, 0x04030201);
  EXPECT_EQ(std::memcmp(bytes, "\0\0\0\0\4\4\4\14\11", 9), 0);
  // Just the low byte 0x34 of the value is used, and the third byte keeps its 0.
  g_MemFill(bytes, 2, 0x1234);
  EXPECT_TRUE(g_MemComp(bytes, "\x34\x34\0", 3));
  EXPECT_FALSE(g_MemComp(bytes, "\x34\x35", 2));
}

TEST(KMemClass, KeepsABufferOfTheSameSize) {
  KMemClass memory;
  char* const buffer = static_cast<char*>(memory.Alloc(10));
  memory.Fill(7);
  EXPECT_EQ(memory.Alloc(10), buffer);
  EXPECT_EQ(buffer[9], 7);
  memory.Alloc(20);
  EXPECT_EQ(memory.size(), 20u);
  memory.Free();
  // With no buffer left, zeroing must do nothing.
  memory.Zero();
  EXPECT_EQ(memory.size(), 0u);
}

TEST(KMemStack, GrowsByChunks) {
  KMemStack stack;
  EXPECT_EQ(stack.GetStackSize(), 0);
  // A single request of this size gets a chunk exactly as large.
  char* const large = static_cast<char*>(stack.Push(70'000));
  EXPECT_EQ(stack.GetChunkSize(), 70'000);
  std::memset(large, 1, 70'000);
  char* const small = static_cast<char*>(stack.Push(10));
  // Pushes follow each other without padding, hence 70,000 + 10 + 10 below.
  EXPECT_EQ(stack.Push(10), small + 10);
  EXPECT_EQ(stack.GetStackSize(), 70'020);
  EXPECT_EQ(stack.Push(-1), nullptr);

  stack.Init(16);
  // With chunks of 16 bytes each push fills one. The 251st fails until the chunks are freed.
  for (int i = 0; i < 250; ++i) EXPECT_NE(stack.Push(16), nullptr);
  EXPECT_EQ(stack.Push(16), nullptr);
  stack.FreeAllChunks();
  EXPECT_NE(stack.Push(16), nullptr);
}

TEST(KMemManager, UsesTheNextLargerSizeClass) {
  KMemManager manager;
  // Each distance is the size class plus 32 bytes: 15 goes into 16 (48), but 16 already into 32
  // (64), and 512 into 1024 (1056). 1024 itself still fits the last class.
  const struct Case {
    size_t size;
    ptrdiff_t distance;  // to the next block of that class
  } cases[] = {{15, 48}, {16, 64}, {511, 544}, {512, 1056}, {1024, 1056}};
  for (const auto& c : cases) {
    char* const first = static_cast<char*>(manager.Malloc(c.size));
    char* const second = static_cast<char*>(manager.Malloc(c.size));
    std::memset(first, 1, c.size);
    EXPECT_EQ(second - first, c.distance) << c.size;
    manager.Free(first);
    // A freed block is the next one handed out for its class.
    EXPECT_EQ(manager.Malloc(c.size), first);
  }
  char* const large = static_cast<char*>(manager.Calloc(1025));
  EXPECT_EQ(large[1024], 0);
  manager.Free(large);
  manager.Free(nullptr);
}

TEST(KMemManager, ReportsADamagedBlock) {
  const engine::TestApp app;
  KMemManager manager;
  for (const size_t size : {10, 1024, 5000}) {
    char* const block = static_cast<char*>(manager.Malloc(size));
    // Writes one byte after the requested size. Free has to notice it, show a message and keep the
    // block out of use, for small, class-sized and large blocks alike.
    block[size] = 1;
    manager.Free(block);
    EXPECT_NE(manager.Malloc(size), block);
  }
  EXPECT_EQ(app.boxes, std::vector<std::string>(3, "Memory Corrupted"));
}

}  // namespace
