#include "app/UpdateList.h"

#include <gtest/gtest.h>

namespace {

std::string read(const std::string& text) {  // "address|name=digest|...", or "refused"
  const auto list = UpdateList::read(engine::bytesOf(text));
  if (!list) return "refused";
  std::string all = list->address;
  for (const FileInfo& file : list->files) all += "|" + file.Name + "=" + file.MD5;
  return all;
}

TEST(UpdateList, AcceptsOnlyPathsInsideTheDataFolder) {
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
      {"<File Name='\\a' MD5='1'/>", "refused"},
      {"<File Name='/etc/a' MD5='1'/>", "refused"},
      {"<File Name='' MD5='1'/>", "refused"},
  };
  for (const Case& c : cases) EXPECT_EQ(read("<any>" + c.entries + "</any>"), c.read) << c.entries;
  EXPECT_EQ(read("\xEF\xBB\xBF<any><File Name='a' MD5='1'/></any>"), "|a=1");
  for (const char* text : {"", "text", "<any>", "<!-- note -->"}) EXPECT_EQ(read(text), "refused") << text;
}

}  // namespace
