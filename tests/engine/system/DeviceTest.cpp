/*
 * Checks which addresses the desktop device hands to the browser, which questions it answers and
 * how its message boxes open or block. A script put first in PATH plays the browser and writes
 * down how it was started. For the message boxes, the callback given to makeDevice runs the frames
 * while the device waits.
 */
#include <fcntl.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <thread>

#include "engine/backend/device/DesktopDevice.h"
#include "engine/engine.h"
#include "engine/system/Folder.h"
#include "engine/test/TestApp.h"
#include "engine/widget/MessageBox.h"

namespace engine {
namespace {

TEST(Device, PassesAWebAddressToTheBrowserAsOneArgument) {
  const Folder folder;
  constexpr int kConnection = 77;
  // The script writes "ours" if descriptor 77 is open in it, then the number of its arguments
  // directly followed by the first one. An address split by a shell at & or ; would change that
  // line.
  folder.write("xdg-open",
               "#!/bin/sh\n[ -e /proc/$$/fd/77 ] && echo ours >> \"$0.out\"\n"
               "echo \"$#$1\" >> \"$0.out\"\n");
  std::filesystem::permissions(folder.path() + "xdg-open", std::filesystem::perms::owner_all);
  const char* const path = getenv("PATH");
  // Copied because setenv may invalidate the pointer that getenv returned.
  const std::string former = path ? path : "";
  setenv("PATH", (folder.path() + ":" + former).c_str(), 1);
  // A descriptor made by dup2 stays open across exec, so the script inherits it unless the device
  // prevents that.
  ASSERT_EQ(dup2(STDERR_FILENO, kConnection), kConnection);
  const auto device = makeDevice({});
  const struct Case {
    std::string url;
    bool opens;
  } cases[] = {{"file:///etc/passwd", false},
               {"--help", false},
               {"http:x", false},
               {"", false},
               {"javascript:alert(1)", false},
               {"http://a.vn/\nb", false},
               {"HTTPS://a.vn/?b=$(id)&c;d", true}};
  for (const auto& c : cases) EXPECT_EQ(device->openUrl(c.url), c.opens) << c.url;
  // Polls for up to 500 * 10 ms = 5 s, because the script writes from its own process.
  for (int i = 0; i < 500 && folder.read("xdg-open.out").empty(); ++i) usleep(10'000);
  EXPECT_EQ(folder.read("xdg-open.out"), "1HTTPS://a.vn/?b=$(id)&c;d\n");
#ifndef ZEL_EMULATED  // the emulator doesn't report that a program can't be started
  // With PATH reduced to this folder and the script removed, there is no xdg-open to start.
  setenv("PATH", folder.path().c_str(), 1);
  std::filesystem::remove(folder.path() + "xdg-open");
  EXPECT_FALSE(device->openUrl("https://a.vn"));
#endif
  setenv("PATH", former.c_str(), 1);
  close(kConnection);
}

TEST(Device, ProvidesTheMethodsThatTheGameCalls) {
  const auto device = makeDevice({});
  EXPECT_GT(device->ask<int>("getAndroidVersion"), 24);
  EXPECT_TRUE(device->ask<float>("getDeviceRefreshRate"));
  EXPECT_GE(device->ask<float>("getBatteryLevel"), -1);
  EXPECT_TRUE(isdigit(device->ask<std::string>("getVersionCode")->at(0)));
  EXPECT_EQ(device->ask<std::string>("getStoragePath"), "");
  EXPECT_EQ(device->ask<std::string>("getInstallerPackage"), "");
  EXPECT_FALSE(device->ask<int>("getNothing"));
  device->provide("getAndroidVersion", [](const std::string&) { return 24; });
  EXPECT_EQ(device->ask<int>("getAndroidVersion"), 24);
}

TEST(Device, MessageBoxesOpenFromAnyThreadOrBlock) {
  TestApp test;
  int frames = 0;
  const auto device = makeDevice([&] {
    test.frame();
    if (++frames % 5 == 0) closeMessageBox();
    return true;
  });
  // The thread is joined before the check, yet the box appears only with the next frame, on the
  // main thread.
  std::thread([&] { device->messageBox("a", "b"); }).join();
  EXPECT_FALSE(isMessageBoxOpen());
  test.frame();
  EXPECT_TRUE(isMessageBoxOpen());
  device->messageBoxAndWait("failed to Init", "Init Error");
  EXPECT_FALSE(isMessageBoxOpen());
  // The wait covers both boxes: the callback closes "a" in frame 5 and the awaited one in frame
  // 10.
  EXPECT_EQ(frames, 10);

  // A callback that returns false must end the wait, although nothing closes the box.
  const auto ending = makeDevice([] { return false; });
  ending->messageBoxAndWait("the program ends", "");
}

}  // namespace
}  // namespace engine
