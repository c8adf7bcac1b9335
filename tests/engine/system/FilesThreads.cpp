/*
 * Two threads read a packaged and a written file through one shared Files while the main thread
 * keeps replacing the written one. Each read must find whole content under any spelling.
 */
#include <gtest/gtest.h>

#include <atomic>
#include <thread>

#include "engine/system/Files.h"
#include "engine/system/Folder.h"

namespace engine {
namespace {

TEST(FilesThreads, TwoThreadsFindAFileInAnyLetterCaseWhileItIsReplaced) {
  Folder folder;
  folder.write("packaged/Data/One.TXT", "one");
  Files files(folder.path() + "packaged", folder.path() + "written");
  ASSERT_TRUE(files.write("Own/Two.txt", bytesOf("two 0")));
  std::atomic<int> wrong = 0;
  const auto read = [&](const std::string& one, const std::string& two) {
    // Every version from "two 0" to "two 29" passes, but an empty text, read while the file is
    // briefly absent, doesn't.
    for (int i = 0; i < 300; ++i)
      if (files.readText(one) != "one" || !files.readText(two).starts_with("two ")) ++wrong;
  };
  std::thread first(read, "data/one.txt", "own/TWO.txt"), second(read, "DATA\\ONE.txt", "OWN\\two.txt");
  for (int i = 0; i < 30; ++i) EXPECT_TRUE(files.write("own/two.txt", bytesOf("two " + std::to_string(i))));
  first.join();
  second.join();
  EXPECT_EQ(wrong, 0);
}

}  // namespace
}  // namespace engine
