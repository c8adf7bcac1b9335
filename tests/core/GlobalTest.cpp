/*
 * Covers objects created at first use, a pool with numbered slots and texts stored once.
 * resetSingletons clears the globals between tests, after which the next access fills them anew.
 */
#include "core/Global.h"

#include <gtest/gtest.h>

#include "core/memory/Pool.h"
#include "core/text/SharedText.h"

namespace {

struct Record {
  int value = 1;
};
Global<Record> record{[](Record& it) { it.value = 5; }};
Global<Pool<Record, 4>> records;

TEST(Global, IsFilledAtItsFirstUseAndAfterEachReset) {
  EXPECT_FALSE(record.exists());
  EXPECT_EQ(record->value, 5);
  record->value = 9;
  resetSingletons();
  EXPECT_FALSE(record.exists());
  EXPECT_EQ(record->value, 5);
  resetSingletons();
}

TEST(Pool, KeepsWrongSlotsApartFromRealOnes) {
  records[3].value = 3;
  // Slots 0 and 4 are wrong too: a pool of 4 uses 1 to 3, and writes to wrong slots must not reach
  // those.
  for (const int wrong : {-1, 0, 4, 1 << 30}) records[wrong].value = 99;
  EXPECT_EQ(records[3].value, 3);
  EXPECT_EQ(records[1].value, 1);
  EXPECT_TRUE(records->isUsed(3) && !records->isUsed(2) && !records->isUsed(4));
  records->release(3);
  EXPECT_EQ(records[3].value, 1);
  resetSingletons();
}

TEST(SharedText, KeepsEachTextOnce) {
  const SharedText a("\\spr\\a.spr"), b(std::string("\\spr\\a.spr")), none;
  EXPECT_EQ(a.c_str(), b.c_str());
  EXPECT_TRUE(a == b && a != none);
  EXPECT_STREQ(none.c_str(), "");
  // It holds no more than a pointer on a 64-bit system.
  EXPECT_EQ(sizeof a, 8u);
}

}  // namespace
