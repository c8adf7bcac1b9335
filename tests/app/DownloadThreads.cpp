/*
 * Tests downloadFile against an UpdateService that offers named texts and can refuse, cut off or
 * never end a transfer. The tests compare the result, the state and the bytes left in the folder,
 * for new and for continued downloads. The last test needs no server: it sets the counters itself
 * and checks the text made from them.
 */
#include "app/UpdateService.h"
#include "engine/system/Folder.h"

namespace {

TEST(DownloadThreads, ReportsItsResult) {
  const engine::Folder folder;
  UpdateService service;
  const OnlineApp online(service);
  app().http.trust("own.pem");
  service.offer("a", "0123456789");
  service.offer("empty", "");
  service.offer("cut", "0123456789");
  service.cut("cut", {4});
  service.offer("busy", "0123456789");
  service.refuse("busy");
  // `before` is the file's content ahead of the call, `after` what must be there when it returns.
  // With `fresh` false, 0123 is continued to 0123456789, and a file that is already longer counts
  // as complete and stays as it is. The two rows for "cut" depend on their order: the first
  // transfer breaks off after 4 bytes, the second goes on from there.
  const struct Case {
    std::string name, before;
    bool fresh, result;
    int state;
    std::string after;
  } cases[] = {
      {"a", "", true, true, downloadFile::Done, "0123456789"},
      {"a", "old", true, true, downloadFile::Done, "0123456789"},
      {"a", "0123", false, true, downloadFile::Done, "0123456789"},
      {"a", "0123456789", false, true, downloadFile::WasComplete, "0123456789"},
      {"a", "0123456789more", false, true, downloadFile::WasComplete, "0123456789more"},
      {"cut", "", true, false, downloadFile::Broken, "0123"},
      {"cut", "0123", false, true, downloadFile::Done, "0123456789"},
      {"busy", "01234", false, false, downloadFile::NoSize, "01234"},
      {"empty", "", true, false, downloadFile::NoSize, ""},
      {"none/a", "", true, false, downloadFile::Incomplete, ""},
  };
  downloadFile& download = *downloadFile::GetInst(service.url(), folder.path());
  for (const Case& c : cases) {
    // "none/a" isn't written beforehand, so no file of that name is prepared for the download.
    if (c.state != downloadFile::Incomplete) folder.write(c.name, c.before);
    EXPECT_EQ(download.DownLoadFile(folder.path(), c.name, c.fresh), c.result) << c.name << c.before;
    EXPECT_EQ(download.downState, c.state) << c.name << c.before;
    EXPECT_EQ(folder.read(c.name), c.after) << c.name << c.before;
  }
}

TEST(DownloadThreads, ABusyServerCostsNothingThatHasArrived) {
  const engine::Folder folder;
  UpdateService service;
  const OnlineApp online(service);
  app().http.trust("own.pem");
  service.offer("a", "0123456789");
  service.refusesHead = true;  // so that GET meets the busy server
  service.refuse("a");
  folder.write("a", "01234");
  downloadFile& download = *downloadFile::GetInst(service.url(), folder.path());
  EXPECT_FALSE(download.DownLoadFile(folder.path(), "a", false));
  // The five bytes must survive the refusal, so that a later call can continue from them.
  EXPECT_EQ(folder.read("a"), "01234");
}

TEST(DownloadThreads, TakesNoMoreThanAnnounced) {
  const engine::Folder folder;
  UpdateService service;
  const OnlineApp online(service);
  app().http.trust("own.pem");
  const std::string text(10'000, 'x');
  service.offer("a", text);
  downloadFile& download = *downloadFile::GetInst(service.url(), folder.path());
  // The limit is inclusive: 10,000 bytes fail at 9,999 and pass at 10,000.
  EXPECT_FALSE(download.DownLoadFile(folder.path(), "a", true, 9'999)) << "a list that is too long";
  EXPECT_TRUE(download.DownLoadFile(folder.path(), "a", true, 10'000));
  service.neverEnd("a");
  EXPECT_FALSE(download.DownLoadFile(folder.path(), "a", true));
  // The call gave no limit, so the announced 10,000 bytes are the bound. With a limit of 50,000 in
  // the next call, that is the bound instead.
  EXPECT_LE(folder.read("a").size(), text.size());
  EXPECT_FALSE(download.DownLoadFile(folder.path(), "a", true, 50'000)) << "a list";
  EXPECT_LE(folder.read("a").size(), 50'000u);
}

TEST(Download, WritesSizesInRoundNumbers) {
  downloadFile& download = *downloadFile::GetInst("", "");
  // The unit changes at 1024, for both numbers separately. Halves go to the even number: 1536 /
  // 1024 = 1.5 and 2560 / 1024 = 2.5 both give 2 KB. A remote size of 0 or -1 gives the fixed text
  // 0m/0g, whatever has arrived.
  const struct Case {
    int64_t local;
    double remote;
    std::string text;
  } cases[] = {
      {0, 0, "0m/0g"},
      {5, -1, "0m/0g"},
      {1'023, 1'024, "1023 b / 1 KB  "},
      {1'536, 3'145'728, "2 KB / 3 MB  "},
      {2'560, 3'145'728, "2 KB / 3 MB  "},
      {0, 5'368'709'120, "0 b / 5 GB  "},
  };
  for (const Case& c : cases) {
    download.downloaded = c.local;
    download.remoteSize = c.remote;
    EXPECT_EQ(download.getCurFileSizeInfo(), c.text);
  }
  downloadFile::Replease();
}

}  // namespace
