/*
 * Lets four threads read the same eight elements of one open pack. Elements have 2000 to 2007
 * bytes and the cache 7000, so at most three fit and others are evicted while they are in use. The
 * threads share the pack and the static cache; each has its own reference and buffer.
 */
#include <gtest/gtest.h>

#include <atomic>
#include <thread>

#include "core/StorageFolder.h"
#include "core/files/Paths.h"
#include "core/packs/XPackFile.h"
#include "sandbox/data/OldPackWriter.h"

namespace {

TEST(XPackFileThreads, ReadTheSameElementsWhileTheCacheIsTooSmall) {
  const StorageFolder folder;
  OldPackWriter writer;
  const auto content = [](int i) { return std::string(2000 + i, static_cast<char>('a' + i)); };
  for (int i = 0; i < 8; ++i)
    writer.add("\\" + std::to_string(i), content(i), i % 2 ? OldPackWriter::Nrv2b : 0);
  folder.write("a.pak", writer.bytes());
  XPackFile pack;
  ASSERT_TRUE(pack.Open((folder.path() + "a.pak").c_str(), 0));
  const size_t before = XPackFile::GetElemCacheBudget();
  XPackFile::SetElemCacheBudget(7000);

  std::atomic<int> wrong = 0;
  std::vector<std::thread> readers;
  readers.reserve(4);
  for (int reader = 0; reader < 4; ++reader)
    readers.emplace_back([&, reader] {
      for (int round = 0; round < 400; ++round) {
        // Reader 0 visits all elements in turn and reader 3 only 0 and 4, so the threads keep
        // meeting on the same ones.
        const int i = (round * (reader + 1)) % 8;
        XPackElemFileRef ref;
        std::string text(3000, '\0');
        if (!pack.XFindElemFile(g_FileName2Id(("\\" + std::to_string(i)).c_str()), ref)) ++wrong;
        // The buffer is larger than any element, so a single call must deliver all of it; a short
        // read leaves a different text.
        text.resize(pack.XElemFileRead(ref, text.data(), 3000));
        if (text != content(i)) ++wrong;
        if (reader == 3 && round % 50 == 0) XPackFile::ClearElemCache();
      }
    });
  for (std::thread& reader : readers) reader.join();
  EXPECT_EQ(wrong, 0);
  EXPECT_LE(XPackFile::GetElemCacheBytes(), 7000u);
  XPackFile::SetElemCacheBudget(before);
}

}  // namespace
