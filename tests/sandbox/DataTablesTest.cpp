// How the program that writes the sample data treats its sources and its folder.
#include <gtest/gtest.h>

#include "engine/system/Folder.h"
#include "sandbox/data/DataBundle.h"
#include "sandbox/data/TextTable.h"

namespace {

namespace fs = std::filesystem;

// A # inside quotes belongs to the text, a lone - is an empty name, and a field that isn't given
// is 0. Numbers may be hexadecimal, but a leading zero doesn't make them octal: 010 is 10.
// 4294967296 is one more than 32 bits can hold.
TEST(DataTables, ReadsLinesAndReportsWhereAnErrorIs) {
  const struct {
    const char *line, *result;
  } cases[] = {
      {R"(7 "Nón #1" # note)", "7|Nón #1|0"},
      {"0x10 - price=-3", "16||-3"},
      {"010 a", "10|a|0"},
      {"7", ":3: no name"},
      {"7 Nón lá", ":3: one word too many: lá"},
      {"7 a id=8", ":3: one word too many: id=8"},
      {R"(7 "Nón)", ":3: a quote is left open"},
      {"7a b", ":3: id is not a number: 7a"},
      {"4294967296 b", ":3: id is not a number: 4294967296"},
      {"7 a prize=3", ":3: unknown field prize"},
      {"7 Thường", ":3: name holds at most 7 bytes"},  // six letters, nine bytes
  };
  const engine::Folder folder;
  for (const auto& c : cases) {
    folder.write("table", std::string("# note\nid name\n") + c.line);
    std::string result;
    try {
      readTable(folder.path() + "table", [&](Line& line) {
        result = std::to_string(line.number("id")) + "|";
        // Eight bytes include the final zero, which leaves seven for the name.
        result += line.text<8>("name").text() + "|" + std::to_string(line.integer("price"));
      });
    } catch (const std::runtime_error& fault) {
      result = std::string(fault.what()).substr((folder.path() + "table").size());
    }
    EXPECT_EQ(result, c.result) << c.line;
  }
}

// Names that differ just in case are duplicates too. Of the three files added, two end up in packs
// and new.png stays on its own.
TEST(DataTables, PacksFilesByFolderAndRejectsDuplicates) {
  DataBundle bundle("../sandbox/data/tables/places.txt");
  bundle.add("effect/new.xml", "");
  bundle.add("new.png", "alone");
  bundle.add("\\Settings\\New.txt", "");
  EXPECT_THROW(bundle.add("effect/new.xml", ""), std::runtime_error);
  EXPECT_THROW(bundle.add("\\settings\\new.txt", ""), std::runtime_error);
  const FileSet files = bundle.files();
  EXPECT_EQ(files.size(), 3u);
  EXPECT_TRUE(files.contains("update/data/effect.pak") && files.contains("update/data/older.pck"));
  EXPECT_EQ(files.at("update/new.png"), "alone");
}

TEST(DataTables, RewritesOnlyWhatDiffersAndRemovesWhatIsLeftOver) {
  const engine::Folder folder;
  writeFolder(folder.path(), {{"a/same", "1"}, {"a/other", "2"}, {"gone", "3"}});
  // An hour back, so that rewriting the file would change its time noticeably.
  const auto before = fs::last_write_time(folder.path() + "a/same") - std::chrono::hours(1);
  fs::last_write_time(folder.path() + "a/same", before);
  // Leaves out "gone", which has to be deleted, and has an empty file, which has to be created
  // nonetheless.
  const FileSet now = {{"a/same", "1"}, {"a/other", "4"}, {"b/empty", ""}};
  writeFolder(folder.path(), now);
  EXPECT_EQ(readFolder(folder.path()), now);
  EXPECT_TRUE(fs::last_write_time(folder.path() + "a/same") == before);
}

}  // namespace
