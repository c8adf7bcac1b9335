/*
 * Runs complete updates against the local service and compares the files requested, the message on
 * the screen and the contents of the data folder. The usual course is to offer files, list them,
 * construct a StartedClient and run until the login opens or a message appears. The folder belongs
 * to the fixture and outlives the clients, so a second client in a test acts as the next start on
 * the same data. Since fetched() empties its record, an expectation covers only the requests since
 * the one before.
 */
#include <sys/file.h>

#include <algorithm>

#include "app/UpdateService.h"
#include "engine/system/Folder.h"
#include "res/DataFolder.h"
#include "res/tables/ZELPropertyManager.h"
#include "sandbox/data/PackWriter.h"

namespace {

std::string packWith(const std::string& name, const std::string& text) {
  const std::vector<uint8_t> bytes = PackWriter().add(name, text).archive();
  return {bytes.begin(), bytes.end()};
}

std::string firstLine(const std::string& text) { return text.substr(0, text.find('\n')); }

using Names = std::vector<std::string>;

struct UpdateThreads : testing::Test {
  engine::Folder folder;  // holds the data from one start to the next
  UpdateService service;
  // Ends in a slash because StartedClient cuts off the last character. It lies in folder, whose
  // read and write therefore name the files "storage/...".
  const std::string data = folder.path() + "storage/";
};

TEST_F(UpdateThreads, FetchesAllAtFirstAndThenOnlyWhatHasChanged) {
  const std::string old = packWith("datas\\a.txt", "old"), fresh = packWith("datas\\a.txt", "fresh");
  const std::string texts(100'000, 'x');
  service.offer("data/datas.pak", old);
  service.offer("ui/deep/texts.txt", texts);
  // The unknown element has to be skipped, and the backslashes of the second name must turn into
  // the folders ui/deep.
  service.list("<Note/>" + UpdateService::entry("data/datas.pak", old) +
               UpdateService::entry("ui\\deep\\texts.txt", texts));
  {
    StartedClient client(service, data);
    ASSERT_TRUE(client.until([&] { return client.inLogin(); }));
    EXPECT_EQ(service.fetched(), (Names{"install.xml", "data/datas.pak", "ui/deep/texts.txt"}));
    EXPECT_EQ(folder.read("storage/ui/deep/texts.txt"), texts);
    EXPECT_EQ(folder.read("storage/mb.tag"), "1");
    EXPECT_NE(folder.read("storage/data/paklist.ini").find("datas=1"), std::string::npos);
    EXPECT_EQ(contentsOf("datas\\a.txt"), "old");
  }
  {
    StartedClient client(service, data);
    ASSERT_TRUE(client.until([&] { return client.inLogin(); }));
    // The files on disk still have the digests of the list, so nothing but the list is fetched,
    // now the one for installed clients.
    EXPECT_EQ(service.fetched(), Names{"update.xml"});
  }
  service.offer("data/datas.pak", fresh);
  service.list(UpdateService::entry("data/datas.pak", fresh));
  // Without paklist.ini the client begins with install.xml again, although the data is there;
  // update.xml follows, and only the changed pack is loaded.
  std::filesystem::remove(data + "data/paklist.ini");
  StartedClient client(service, data);
  EXPECT_EQ(contentsOf("datas\\a.txt"), "old");  // so its archive is open when the update replaces it
  ASSERT_TRUE(client.until([&] { return client.inLogin(); }));
  EXPECT_EQ(service.fetched(), (Names{"install.xml", "update.xml", "data/datas.pak"}));
  EXPECT_EQ(contentsOf("datas\\a.txt"), "fresh");
}

// Also where an earlier start has read others.
TEST_F(UpdateThreads, ReloadsTheEarlyTablesAfterTheUpdate) {
  // The second start first finds the pack with state 5 on disk, and the update brings the one with
  // 6. If the table read early were kept, state 6 would be missing.
  for (const uint32_t id : {5, 6}) {
    const CharacterStateBase_t state{.id = id};
    // A table is a four-byte count, low byte first, followed by the raw structs. The explicit
    // length 4 is needed because the count contains zeros, which would end the string.
    const std::string table =
        std::string("\1\0\0\0", 4).append(reinterpret_cast<const char*>(&state), sizeof state);
    const std::string pack = packWith("datas\\tables\\characterstatebase.tbl", table);
    service.offer("data/datas.pak", pack);
    service.list(UpdateService::entry("data/datas.pak", pack));
    StartedClient client(service, data);
    ASSERT_TRUE(client.until([&] { return client.inLogin(); }));
    EXPECT_TRUE(ZELPropertyManager::getInstance()->getCharacterState(id)) << id;
  }
}

TEST_F(UpdateThreads, DownloadsFromTheAddressInTheList) {
  // The file is on offer only below mirror/, so a client that ignored the address in the list
  // would get a 404.
  service.offer("mirror/a.txt", "text");
  service.list("<LinkDownload Name='" + service.url() + "mirror/'/>" + UpdateService::entry("a.txt", "text"));
  StartedClient client(service, data);
  ASSERT_TRUE(client.until([&] { return client.inLogin(); }));
  EXPECT_EQ(folder.read("storage/a.txt"), "text");
}

TEST_F(UpdateThreads, ReportsFailuresWithoutDamagingFiles) {
  const std::string good = "good";
  service.offer("other.txt", "bad");
  service.offer("empty.txt", "");
  service.offer("broken.txt", good);
  // A hundred zeros: each of the next hundred transfers ends before its first byte, so the client
  // runs out of tries before the service runs out of cuts.
  service.cut("broken.txt", std::vector<size_t>(100));
  const std::string fine = UpdateService::entry("good.txt", good);
  service.offer("good.txt", good);
  // The messages are the texts that StartedClient packages. The first four lists fail on the
  // content: wrong bytes, no such file, an empty file and a transfer that never gets anywhere. The
  // rest fail on a path, on broken XML or on the certificate.
  const struct Case {
    std::string list, message;
    bool trusting = true;
  } cases[] = {
      {UpdateService::entry("other.txt", good), "refused"},
      {UpdateService::entry("nowhere.txt", good), "refused"},
      {UpdateService::entry("empty.txt", good), "refused"},
      {UpdateService::entry("broken.txt", good), "refused"},
      {UpdateService::entry("good.txt/inside.txt", good), "unreadable"},  // its folder is a file
      {fine + UpdateService::entry("../outside.txt", good), "unreadable"},
      {fine + UpdateService::entry("a/..\\../outside.txt", good), "unreadable"},
      {fine + UpdateService::entry(folder.path() + "outside.txt", good), "refused"},  // looked for inside
      {"<File", "unreadable"},
      {fine, "no server", false},
  };
  for (const Case& c : cases) {
    // Both files are written anew, so that damage done in one case can't show up in the next.
    folder.write("outside.txt", "mine");
    folder.write("storage/good.txt", good);
    service.list(c.list);
    StartedClient client(service, data, c.trusting);
    ASSERT_TRUE(client.until([&] { return !client.message().empty(); })) << c.list;
    EXPECT_EQ(firstLine(client.message()), c.message) << c.list;
    // The tap closes the box. The client then tries again by itself, and within 0.6 s the same
    // failure has to bring the same message back.
    client.test.tap({5, 5});
    client.test.frame();
    EXPECT_EQ(client.message(), "") << c.list;
    client.test.run(0.6f);
    EXPECT_EQ(firstLine(client.message()), c.message) << c.list;
    EXPECT_EQ(folder.read("outside.txt"), "mine") << c.list;
    EXPECT_EQ(folder.read("storage/good.txt"), good) << c.list;
  }
}

// Otherwise the player would be told to check the network.
TEST_F(UpdateThreads, NamesAFolderThatCannotBeWritten) {
  // An ordinary file has the name of the folder, so the folder can't be created.
  folder.write("taken", "");
  StartedClient client(service, folder.path() + "taken/");
  ASSERT_TRUE(client.until([&] { return !client.message().empty(); }));
  EXPECT_EQ(client.message(), "Không ghi được vào thư mục của trò chơi:\n" + folder.path() + "taken/");
}

TEST_F(UpdateThreads, SaysThatTheDiskIsTooSmallForAFile) {
  service.offer("large", "x");
  // 2^50 bytes, a pebibyte, is more than the disk has free. The shift needs size_t, as an int has
  // too few bits. The service sends none of it.
  service.announce("large", size_t{1} << 50);
  service.list(UpdateService::entry("large", "x"));
  StartedClient client(service, data);
  ASSERT_TRUE(client.until([&] { return !client.message().empty(); }));
  EXPECT_TRUE(client.message().starts_with("Ổ đĩa đã đầy")) << client.message();
}

TEST_F(UpdateThreads, LeavesThePlayersOwnFilesAlone) {
  folder.write("storage/accinfo.ini", "mine");
  folder.write("storage/voice/rec_1.m4a", "mine");
  service.offer("accinfo.ini", "another server");
  service.offer("good.txt", "good");
  // The protected name comes in two spellings, with a good file between them that must still
  // arrive. The recording isn't even on offer, so trying to fetch it would end in a message
  // instead of the login.
  service.list(
      UpdateService::entry("AccInfo.ini", "another server") + UpdateService::entry("good.txt", "good") +
      UpdateService::entry("accinfo.ini", "another server") + UpdateService::entry("voice/rec_1.m4a", "x"));
  StartedClient client(service, data);
  ASSERT_TRUE(client.until([&] { return client.inLogin(); }));
  EXPECT_EQ(service.fetched(), (Names{"install.xml", "good.txt"}));
  EXPECT_EQ(folder.read("storage/accinfo.ini"), "mine");
  EXPECT_EQ(folder.read("storage/voice/rec_1.m4a"), "mine");
}

// Whoever reads data finds a name in any letter case.
TEST_F(UpdateThreads, ANameInAnotherLetterCaseIsTheSameFile) {
  folder.write("storage/ui/texts.txt", "old");
  folder.write("storage/ui/same.txt", "same");
  // UI/Same.txt isn't offered: its digest matches ui/same.txt on disk, so it must not be requested
  // at all.
  service.offer("UI/Texts.txt", "new");
  service.list(UpdateService::entry("UI/Texts.txt", "new") + UpdateService::entry("UI/Same.txt", "same"));
  StartedClient client(service, data);
  ASSERT_TRUE(client.until([&] { return client.inLogin(); }));
  EXPECT_EQ(service.fetched(), (Names{"install.xml", "UI/Texts.txt"}));
  // The new file goes into the folder that exists, ui, but takes its own name from the list.
  EXPECT_EQ(folder.read("storage/ui/Texts.txt"), "new");
  EXPECT_FALSE(std::filesystem::exists(data + "UI"));
}

TEST_F(UpdateThreads, ResumesABrokenDownload) {
  const std::string first(50'000, 'a'), second = "second text";
  service.offer("first.bin", first);
  service.offer("second.txt", second);
  service.list(UpdateService::entry("first.bin", first) + UpdateService::entry("second.txt", second));
  service.cut("first.bin", {20'000});
  // The text has 11 bytes. Four transfers bring 2 bytes each, up to 8; the next four bring
  // nothing, and only then does the client give up. That uses up the cuts, so the next start gets
  // a complete answer.
  service.cut("second.txt", {2, 2, 2, 2, 0, 0, 0, 0});  // a transfer that has brought something isn't in vain
  {
    StartedClient client(service, data);
    EXPECT_TRUE(client.until([&] { return !client.message().empty(); }));
    EXPECT_EQ(service.fetched(),
              (Names{"install.xml", "first.bin", "first.bin from 20000", "second.txt", "second.txt from 2",
                     "second.txt from 4", "second.txt from 6", "second.txt from 8", "second.txt from 8",
                     "second.txt from 8", "second.txt from 8"}));
  }
  // The file that was completed is kept although the update as a whole has failed.
  EXPECT_EQ(folder.read("storage/first.bin"), first);
  StartedClient client(service, data);
  EXPECT_TRUE(client.until([&] { return client.inLogin(); }));
  // The 8 bytes from the last start are still there, so only the remaining 3 are requested, and
  // first.bin not at all.
  EXPECT_EQ(service.fetched(), (Names{"install.xml", "second.txt from 8"}));
  EXPECT_EQ(folder.read("storage/second.txt"), second);
}

TEST_F(UpdateThreads, AnySimpleServerOfFilesWillDo) {
  const std::string text(50'000, 'a');
  service.offer("a.bin", text);
  service.list(UpdateService::entry("a.bin", text));
  const struct Case {
    bool refusesHead, ignoresRanges;
    std::string resumed;
  } cases[] = {{true, false, "a.bin from 20000"}, {false, true, "a.bin"}, {true, true, "a.bin"}};
  for (const Case& c : cases) {
    service.refusesHead = c.refusesHead;
    service.ignoresRanges = c.ignoresRanges;
    // Only the first transfer breaks, after 20000 of 50000 bytes. Removing the data then makes
    // each case a first start.
    service.cut("a.bin", {20'000});
    std::filesystem::remove_all(data);
    StartedClient client(service, data);
    ASSERT_TRUE(client.until([&] { return client.inLogin(); })) << c.refusesHead << c.ignoresRanges;
    EXPECT_EQ(folder.read("storage/a.bin"), text);
    Names fetched{"install.xml", "a.bin", c.resumed};
    // The request to resume brings the whole file instead of the rest, which the client can't
    // append, so it asks once more without a range.
    if (c.ignoresRanges) fetched.push_back("a.bin");  // from the beginning
    EXPECT_EQ(service.fetched(), fetched);
  }
}

TEST_F(UpdateThreads, WaitsForAnotherClientThatUpdatesTheFolder) {
  service.offer("a.txt", "text");
  service.list(UpdateService::entry("a.txt", "text"));
  folder.write("storage/update.lock", "");
  engine::FileHandle other = engine::openOrdinaryFile(data + "update.lock", "ab");
  // Such a lock belongs to the opened file, not to the process, so the client is shut out as by
  // another program although it runs in this one.
  ASSERT_EQ(flock(fileno(other.get()), LOCK_EX), 0);
  {
    StartedClient client(service, data);
    const auto isLine = [](Node* node) {
      const auto* const label = dynamic_cast<Label*>(node);
      return label && label->text() == "Trò chơi đang được cập nhật ở một cửa sổ khác.";
    };
    ASSERT_TRUE(client.layer());
    // inLogin() is asked first because layer() is null once the login is open.
    EXPECT_TRUE(client.until(
        [&] { return client.inLogin() || std::ranges::any_of(client.layer()->children(), isLine); }));
    EXPECT_FALSE(client.inLogin());
  }  // it can be closed meanwhile
  StartedClient client(service, data);
  client.test.run(0.5f);
  // Not even the list may be requested before the lock is free.
  EXPECT_EQ(service.fetched(), Names{});
  // Closing the file releases the lock, and the waiting client has to go on by itself.
  other = nullptr;
  ASSERT_TRUE(client.until([&] { return client.inLogin(); }));
  EXPECT_EQ(folder.read("storage/a.txt"), "text");
}

TEST_F(UpdateThreads, LeavingDoesNotWaitForASilentServer) {
  service.silent = true;
  const auto before = std::chrono::steady_clock::now();
  {
    const StartedClient client(service, data);
    // Time for the client to send its request, so that it is really waiting when it is destroyed.
    // The measured time includes its start and its end.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
  }
  EXPECT_LT(std::chrono::steady_clock::now() - before, std::chrono::seconds(10));
  service.silent = false;
  // Nothing is on offer, so a request that is answered now gets a 404 and isn't recorded.
  EXPECT_EQ(service.fetched(), Names{});
}

TEST_F(UpdateThreads, RejectsOldAndroidVersions) {
  service.list("");
  StartedClient client(service, data);
  // Replaces the 33 that StartedClient has provided. The start is already over, but the version is
  // asked for later, during the update.
  app().device.provide("getAndroidVersion", [](const std::string&) { return 24; });
  ASSERT_TRUE(client.until([&] { return !client.message().empty(); }));
  client.test.tap({5, 5});
  client.test.frame();
  // Unlike the box after a failed download, this one must stay when the player taps beside the
  // button.
  EXPECT_NE(client.message(), "");
  EXPECT_FALSE(client.inLogin());
  Button* const leave = client.layer()->find<Button>("LimitGame");
  ASSERT_TRUE(leave);
  // tap wants a point on the screen, so the button's own {5, 5} is converted first.
  client.test.tap(leave->toWorld({5, 5}));
  EXPECT_TRUE(app().loop.exit().has_value());
}

}  // namespace
