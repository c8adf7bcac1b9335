/*
 * Checks which entries of an update list are taken, which are skipped and which make the whole
 * list be refused. The helper read turns the outcome into one string, so that a case is just a
 * pair of texts. The table wraps its entries in a root element, while the checks after it pass
 * complete texts.
 */
#include "app/UpdateList.h"

#include <gtest/gtest.h>

namespace {

// An accepted list without address and files gives "", which is not the same as "refused".
std::string read(const std::string& text) {  // "address|name=digest|...", or "refused"
  const auto list = UpdateList::read(engine::bytesOf(text));
  if (!list) return "refused";
  std::string all = list->address;
  for (const FileInfo& file : list->files) all += "|" + file.Name + "=" + file.MD5;
  return all;
}

TEST(UpdateList, AcceptsOnlyPathsInsideTheDataFolder) {
  // An entry counts only with both Name and MD5 and directly below the root; otherwise it is
  // skipped. Backslashes become slashes. A part that is exactly ".." refuses the whole list, even
  // behind a good entry, while "a..b" is an ordinary name. Of several download addresses the last
  // one wins.
  const struct Case {
    std::string entries, read;
  } cases[] = {
      {"", ""},
      {"<File Name='a' MD5='1'/><File Name='b\\c/d' MD5='2'/>", "|a=1|b/c/d=2"},
      {"<File Name='a'/><File MD5='1'/><Other Name='a' MD5='1'/>", ""},
      {"<Group><File Name='a' MD5='1'/></Group>", ""},
      {"<LinkDownload Name='https://a/'/><LinkDownload Name='https://b/'/><LinkDownload/>", "https://b/"},
      {"<File Name='a..b/..c' MD5='1'/>", "|a..b/..c=1"},
      {"<File Name='a' MD5='1'/><File Name='..' MD5='1'/>", "refused"},
      {"<File Name='a\\..\\..\\b' MD5='1'/>", "refused"},
      {"<File Name='\\a' MD5='1'/>", "|/a=1"},
      {"<File Name='/etc/a' MD5='1'/>", "|/etc/a=1"},
      {"<File Name='' MD5='1'/>", "refused"},
      {"<File Name='a/..' MD5='1'/>", "refused"},
      // The player's own files are left out.
      {"<File Name='accinfo.ini' MD5='1'/><File Name='a' MD5='1'/>", "|a=1"},
      {"<File Name='x/./ACCINFO.ini/y' MD5='1'/><File Name='./Settings.TXT' MD5='1'/>",
       "|x/./ACCINFO.ini/y=1"},
      {"<File Name='accinfo.ini/x' MD5='1'/><File Name='accinfo.ini.new/x' MD5='1'/>", ""},
      {"<File Name='mb.tag' MD5='1'/><File Name='voice\\rec_1.m4a' MD5='1'/>", ""},
      {"<File Name='voicecache/a.m4a' MD5='1'/><File Name='vq50ai/Setting.ini' MD5='1'/>", ""},
      {"<File Name='vq50ai/autoset/1_set.ini' MD5='1'/><File Name='vq50ai/1_Pos.txt' MD5='1'/>", ""},
      {"<File Name='index_and_rank_datatmp.ini' MD5='1'/>", ""},
      {"<File Name='vq50ai/itemName.txt' MD5='1'/><File Name='voices.pak' MD5='1'/>",
       "|vq50ai/itemName.txt=1|voices.pak=1"},
  };
  for (const Case& c : cases) EXPECT_EQ(read("<any>" + c.entries + "</any>"), c.read) << c.entries;
  // A UTF-8 byte order mark may come before the root.
  EXPECT_EQ(read("\xEF\xBB\xBF<any><File Name='a' MD5='1'/></any>"), "|a=1");
  // The last text is well-formed and has a root, but it must not pass for an empty list, which
  // would mean that nothing needs updating.
  for (const char* text : {"", "text", "<any>", "<!-- note -->", "<HTML><body>maintenance</body></HTML>"})
    EXPECT_EQ(read(text), "refused") << text;
}

}  // namespace
