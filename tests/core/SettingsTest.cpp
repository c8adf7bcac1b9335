/*
 * Checks how the client's settings are read from INI text: keys, numbers, lists and tables of 64
 * words per row. A line that can't be read keeps its default and is reported on stderr by name, so
 * the tests capture stderr around the constructor. The last test checks the global accessor, which
 * reads the file once per process and therefore needs a process of its own.
 */
#include "core/settings/Settings.h"

#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

#include "core/settings/DesTable.h"
#include "engine/test/TestApp.h"

namespace {

std::string sandboxFile() {  // tests run in the folder tests/
  std::stringstream text;
  text << std::ifstream("../sandbox/client.ini").rdbuf();
  return text.str();
}

TEST(Settings, TheSandboxFileIsReadWhole) {
  testing::internal::CaptureStderr();
  const Settings read(sandboxFile());
  // Silence means that no line of the file was refused.
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
  EXPECT_EQ(read.updateAddress, "https://127.0.0.1:8443/updatemobile/");
  EXPECT_EQ(read.connectionKey[0], 0x53);
  EXPECT_EQ(read.gatewayKey[15], 0x55);
  EXPECT_EQ(read.clientKey, 20'250'117u);
  EXPECT_EQ(read.packPassword.size(), 14u);
  EXPECT_EQ(read.swappedPlaces[6], (std::array<uint8_t, 2>{19, 27}));
  EXPECT_EQ(read.longestKey, 10);
  EXPECT_EQ(read.connectionTable, kPublishedDesTable);
}

TEST(Settings, ALineThatCantBeReadKeepsTheDefaultAndIsNotShown) {
  testing::internal::CaptureStderr();
  // Each refused line breaks one rule: keys with characters that aren't hex digits, a mask above
  // 255, a list that names 12 twice, and a row with 511 digits. Row 3 has the required 512, which
  // is 64 words of 8 digits.
  const Settings read(
      "[Connection]\nkey=000102030405060708090A0B0C0D0E0F\ngatewayKey=5ECRE7\nclientKey=5ECRE7\n"
      "[Texts]\nlengthMask=256\nswappedPlaces=0,1,2,3,4,5,6,7,8,9,10,11,12,12\n[PackDataTable]\n3=" +
      std::string(512, 'a') + "\n4=" + std::string(511, 'a') + "\n");
  const std::string log = testing::internal::GetCapturedStderr();
  for (const char* name : {"gatewayKey", "clientKey", "lengthMask", "swappedPlaces", "[PackDataTable] 4"})
    EXPECT_NE(log.find(name), std::string::npos) << name;
  EXPECT_EQ(log.find("5ECRE7"), std::string::npos);
  // Without a readable value of its own, the gateway key takes over the connection key.
  EXPECT_EQ(read.gatewayKey, read.connectionKey);
  EXPECT_EQ(read.gatewayKey[15], 15);
  EXPECT_EQ(read.lengthMask, 0);
  EXPECT_EQ(read.packDataTable[3][63], 0xAAAAAAAA);
  EXPECT_EQ(read.packDataTable[4], kPublishedDesTable[4]);
}

TEST(Settings, ATableMayHaveBlanksBetweenItsWords) {
  std::string row;
  // A blank follows each word, the last one too. The "xx" added to row 3 below is what makes that
  // row unreadable.
  for (int word = 0; word < 64; ++word) row += engine::textf("%08X ", word);
  const Settings read("[ConnectionTable]\n2=" + row + "\n3=" + row + "xx\n");
  EXPECT_EQ(read.connectionTable[2][63], 63u);
  EXPECT_EQ(read.unreadable, std::vector<std::string>{"[ConnectionTable] 3"});
}

// The app must exist first, since it provides the packaged folder, and the file must be written
// before settings() is called for the first time.
bool firstUseReadsTheFile() {
  const engine::TestApp app;
  std::ofstream(app.packagedFolder() + "client.ini") << "[Packs]\npassword=12345678abcdef\n";
  return settings().packPassword == "12345678abcdef";
}

TEST(Settings, ComeFromThePackagedFolder) {
#ifdef ZEL_EMULATED
  GTEST_SKIP() << "A program can't restart itself in the emulator.";
#endif
  GTEST_FLAG_SET(death_test_style, "threadsafe");  // they are read once, so this needs a new process
  // The child process reports its result through the exit code. The app inside the function is
  // already destroyed by the time _Exit ends the process.
  EXPECT_EXIT(std::_Exit(firstUseReadsTheFile() ? 0 : 1), testing::ExitedWithCode(0), "");
}

}  // namespace
