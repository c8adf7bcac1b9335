/*
 * Reads the same archives and loose files from five threads, the main one among them, and counts
 * wrong answers in one atomic that is checked after the threads have ended. Meanwhile the main
 * thread forgets the packs again and again, so lookups must stand a reload at any moment.
 */
#include <gtest/gtest.h>

#include <atomic>
#include <iterator>
#include <thread>

#include "res/DataFolder.h"
#include "res/unused/MemMapFileStream.h"
#include "sandbox/data/PackWriter.h"

TEST(ResFileThreads, OpenFilesWhileTheMainThreadDoes) {
  const DataFolder data;
  PakManifest::getInstance().setFromFileList({"maps.pak", "quests.pak"}, true);
  PackWriter writer;
  constexpr int kFiles = 40;
  // The length differs too, as the letters repeat: files 0 and 26 are both 'a's, but 3000 and 3026
  // bytes long.
  const auto text = [](int i) { return std::string(3000 + i, static_cast<char>('a' + i % 26)); };
  // i % 4 runs through plain, deflated, enciphered and both together.
  for (int i = 0; i < kFiles; ++i) writer.add("maps\\" + std::to_string(i), text(i), i % 4);
  data.write("data/maps.pak", writer.archive(true));
  std::ifstream zip("res/archives/by-zip.zip", std::ios::binary);
  // A zip archive under a pack's name, so both formats are read at once.
  data.write("data/quests.pak", std::string{std::istreambuf_iterator<char>(zip), {}});
  data.write("data/loose", "loose");

  std::atomic<int> wrong = 0;
  const auto work = [&](int first) {
    for (int round = 0; round < 3; ++round)
      for (int i = 0; i < kFiles; ++i) {
        const int file = (first + i) % kFiles;
        wrong += contentsOf("maps/" + std::to_string(file)) != text(file);
        wrong += contentsOf("quests/stored.txt") != "stored";
        wrong += contentsOf("loose") != "loose";
        wrong += IsExistResFile("maps/none");
        const MemMapFileStream mapped("data/loose");
        wrong += mapped.status != Stream::StreamOk;
      }
  };
  std::vector<std::thread> threads;
  threads.reserve(4);
  // Starting points 0, 7, 14 and 21 make the threads read different files at the same time.
  for (int i = 0; i < 4; ++i) threads.emplace_back(work, i * 7);
  work(3);
  for (int i = 0; i < 20; ++i) {
    ForgetAllPacks();  // an update has ended
    PakManifest::getInstance().rescanDataDirs();
    wrong += contentsOf("maps/1") != text(1);
  }
  // The threads use locals by reference, so they must end before the count is read and the folder
  // goes away.
  for (auto& thread : threads) thread.join();
  EXPECT_EQ(wrong, 0);
}
