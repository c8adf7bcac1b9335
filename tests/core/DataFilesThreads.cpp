/*
 * Four threads load, read and save data files at the same time, with their own KIniFile and
 * KTabFile objects, and add what they read to one atomic sum. A wrong or lost value in one round
 * changes the total.
 */
#include <gtest/gtest.h>

#include <array>
#include <atomic>
#include <thread>

#include "core/StorageFolder.h"
#include "core/settings/KIniFile.h"
#include "core/settings/KTabFile.h"
#include "core/settings/Settings.h"
#include "engine/test/TestApp.h"

namespace {

// Data is read on worker threads while the game runs; each has its own objects.
TEST(DataFiles, AreReadOnSeveralThreads) {
  const engine::TestApp app;
  std::ofstream(app.packagedFolder() + "client.ini") << "[Packs]\npassword=12345678abcdef\n";
  const StorageFolder storage;
  storage.write("settings/a.ini", "[S]\nx=1\n");
  storage.write("settings/a.txt", "a\tb\n1\t2\n");
  std::array<std::thread, 4> threads;
  std::atomic<int> right = 0;
  for (int i = 0; i < 4; ++i)
    threads[i] = std::thread([&right, i] {
      for (int round = 0; round < 20; ++round) {
        KIniFile ini;
        KTabFile table;
        int x = 0, b = 0;
        ini.Load("\\Settings\\a.ini");
        ini.GetInteger("S", "x", 0, &x);
        table.Load("\\Settings\\a.txt");
        table.GetInteger(2, "b", 0, &b);
        // A round adds 17: x is 1, b in row 2 (below the headings) is 2, and the password has 14
        // characters.
        right += x + b + static_cast<int>(settings().packPassword.size());
        // The thread's number is in the name, so no two threads write the same file.
        ini.Save(("\\settings\\" + std::to_string(i) + ".ini").c_str());
      }
    });
  for (std::thread& thread : threads) thread.join();
  EXPECT_EQ(right, 4 * 20 * 17);
}

}  // namespace
