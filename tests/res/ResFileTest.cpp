/*
 * Writes archives and loose files into a DataFolder, then asks the resource loader for them by
 * name and compares the text it gives back. Lookups leave state behind: loaded indexes, open
 * archives and remembered misses, so the order of writing, looking up and resetting is what many
 * of these cases are about. The manifest is a singleton shared by the tests; where a case sets it,
 * that happens before the first lookup. contentsOf gives "(null)" for a name that can't be opened.
 */
#include "res/ResFile.h"

#include <gtest/gtest.h>

#include <future>

#include "res/DataFolder.h"
#include "res/archives/PackArchive.h"
#include "sandbox/data/PackWriter.h"

namespace {
using Names = std::vector<std::string>;

// The entry is stored plain and the index isn't enciphered, so with the default text the five
// bytes of "found" lie readable in the archive.
std::vector<uint8_t> packOf(const std::string& name, const std::string& text = "found") {
  return PackWriter().add(name, text).archive();
}
}  // namespace

// Entries may be stored with or without their leading folders, and the name asked for may differ
// in case, slashes and a "./data/" prefix. For example "maps/town/a.map" must be found in
// maps3.pak as "maps3\town\a.map", and in datas.pak as "maps7\town\a.map".
TEST(OpenResFile, FindsEverySpellingOfAnEntry) {
  const struct Case {
    const char *pack, *entry, *wanted;
  } cases[] = {{"maps", "data\\maps\\town\\a.map", "Maps/Town/A.map"},
               {"maps", "maps\\town\\a.map", "./data/maps/town/a.map"},
               {"maps", "town/A.map", "maps\\town\\a.map"},
               {"maps3", "maps3\\town\\a.map", "maps/town/a.map"},
               {"maps", "a.map", "maps/town/a.map"},
               {"datas", "maps\\town\\a.map", "maps/town/a.map"},
               {"datas", "maps7\\town\\a.map", "maps/town/a.map"},
               {"data", "data\\maps\\a.map", "maps/a.map"},
               {"maps1", "maps\\a.map", "maps/a.map"},
               {"maps25", "maps\\a.map", "maps/a.map"},
               {"maps/town", "maps\\town\\a.map", "maps/town/a.map"},
               {"maps/town", "town\\a.map", "maps/town\\a.map"}};
  for (const auto& c : cases) {
    // Made anew for each case, so that an archive of the case before can't answer for this one.
    const DataFolder data;
    PakManifest::getInstance().setFromFileList({std::string(c.pack) + ".pak"}, true);
    data.write("data/" + std::string(c.pack) + ".pak", packOf(c.entry));
    EXPECT_EQ(contentsOf(c.wanted), "found") << c.pack << " " << c.entry;
    EXPECT_TRUE(IsExistResFile(c.wanted));
    // Guards against matching too loosely: the folder and the archive are right, but no entry has
    // this file name.
    EXPECT_EQ(contentsOf("maps/town/b.map"), "(null)");
  }
}

// "a" exists in all three places, "b" in datas.pak and loose, "c" only loose, so each answer shows
// which place was asked first.
TEST(OpenResFile, TheFoldersOwnArchiveComesFirstAndLooseFilesLast) {
  const DataFolder data;
  PakManifest::getInstance().setFromFileList({"maps.pak", "datas.pak"}, true);
  data.write("data/maps.pak", packOf("maps\\a", "own"));
  data.write("data/datas.pak", PackWriter().add("maps\\a", "common").add("maps\\b", "common").archive());
  for (const char* name : {"a", "b", "c"}) data.write("data/Maps/" + std::string(name), "loose");
  data.write("data/single", "loose");
  EXPECT_EQ(contentsOf("maps/a"), "own");
  EXPECT_EQ(contentsOf("maps/b"), "common");
  // Written as "Maps/c" and asked for as "maps/C": loose files are found in any case too.
  EXPECT_EQ(contentsOf("maps/C"), "loose");
  EXPECT_EQ(contentsOf("single"), "loose");
  // A path with a drive must not be cut down to "maps/a", which does exist.
  EXPECT_EQ(contentsOf("c:\\maps\\a"), "(null)");

  uint32_t offset = 0;
  EXPECT_TRUE(GetResFileOffset("maps/a", &offset));
  EXPECT_EQ(offset, 36u) << "of the data, once it was opened";
  // A loose file has no place in an archive, so there is no offset to give, although the file
  // itself can be opened.
  EXPECT_FALSE(GetResFileOffset("maps/c", &offset));

  // The engine's own file access has to go through the same search: it gets the archive's
  // "common", not the loose file of that name.
  const auto read = engine::app().files.read("maps/b");
  ASSERT_TRUE(read);
  EXPECT_EQ(std::string(read->begin(), read->end()), "common");
}

// The index can't rely on the key alone. "plumless" and "buckeroo" share one, so the names must be
// compared as well, while "Plumless" is the same name as "plumless" and, being added later,
// replaces it.
TEST(OpenResFile, NamesWithOneKeyAreStillTwoFiles) {
  const DataFolder data;
  ASSERT_EQ(packNameKey("plumless"), packNameKey("buckeroo"));
  data.write("data/maps.pak",
             PackWriter().add("plumless", "replaced").add("buckeroo", "b").add("Plumless", "p").archive());
  EXPECT_EQ(contentsOf("maps/plumless"), "p");
  EXPECT_EQ(contentsOf("maps/buckeroo"), "b");
}

// The second entry is named like the archive's own path without the leading slash. Once the
// archive is gone from the disk, a loader that looked for it as for any other resource would find
// that entry and need the archive again to read it.
TEST(OpenResFile, ADeletedArchiveIsNotSearchedForInsideItself) {
  const DataFolder data;
  const std::string path = data.path("data/datas.pak");
  data.write("data/datas.pak", PackWriter().add("maps\\a", "a").add(path.substr(1), "itself").archive());
  // Loads the index while the file still exists; the lookup after the removal then knows the entry
  // but can't open the archive.
  ASSERT_TRUE(IsExistResFile("maps/a"));
  std::filesystem::remove(path);
  // Another thread has no open file of its own yet.
  EXPECT_FALSE(std::async(std::launch::async, [] { return readResFile("maps/a"); }).get());
}

// The new archive holds "maps\b" where the old one had "maps\a". Reading the new file with the old
// index would give wrong bytes, so the index and the open file have to stay together until the
// packs are forgotten.
TEST(OpenResFile, AnArchiveThatAnUpdateHasReplacedIsReadOn) {
  const DataFolder data;
  data.write("data/maps.pak", packOf("maps\\a", "former"));
  EXPECT_TRUE(IsExistResFile("maps/a"));
  std::filesystem::remove(data.path("data/maps.pak"));
  data.write("data/maps.pak", PackWriter().add("maps\\b", "new").add("maps\\a", "new").archive());
  EXPECT_EQ(contentsOf("maps/a"), "former");
}

// Follows what is remembered after a miss, and for how long. A missing pack is forgotten by
// ResetFailedPackCache, a missing file in a loaded pack only by ForgetAllPacks, and a stream that
// is already open outlives both.
TEST(OpenResFile, MissingArchivesAreCachedUntilPacksAreReset) {
  DataFolder data;
  PakManifest::getInstance().setFromFileList({"maps.pak"}, true);
  // This miss is the one that counts: from here on maps.pak is taken as absent, even after it is
  // written below.
  EXPECT_EQ(contentsOf("maps/a"), "(null)");
  EXPECT_FALSE(PreloadPack("maps", true));
  data.write("data/maps.pak", packOf("maps\\a"));
  data.write("data/maps/b", "loose");
  EXPECT_EQ(contentsOf("maps/a"), "(null)");
  // The remembered miss is about the archive and doesn't hide loose files of the same folder.
  EXPECT_EQ(contentsOf("maps/b"), "loose");

  // A pack that the manifest doesn't list is found by scanning the folders, but scans are rate-limited.
  data.write("data/quests.pak", packOf("quests\\a"));
  EXPECT_EQ(contentsOf("quests/a"), "(null)") << "less than half a minute after the last look";
  // Moves the app's clock on by 31 seconds, past the half minute between two scans, so the next
  // unknown pack causes a new one.
  data.app.frame(31);
  data.write("data/tips.pak", packOf("tips\\a"));
  EXPECT_EQ(contentsOf("tips/a"), "found");
  EXPECT_EQ(contentsOf("quests/a"), "(null)") << "was looked for before";
  EXPECT_TRUE(PreloadPack("QUESTS", false));

  ResetFailedPackCache();
  EXPECT_EQ(contentsOf("quests/a"), "found");
  EXPECT_EQ(contentsOf("maps/a"), "found");
  // maps.pak is loaded by now, so this miss is remembered for the file and not for the pack. That
  // is why the reset below doesn't bring up the loose file.
  EXPECT_EQ(contentsOf("maps/late"), "(null)");
  data.write("data/maps/late", "late");
  ResetFailedPackCache();
  EXPECT_EQ(contentsOf("maps/late"), "(null)");

  // An update replaced the archive while a stream is open.
  const ResFile open(OpenResFile("maps/a"));
  std::filesystem::remove(data.path("data/maps.pak"));
  // "maps\0" comes first to move "maps\a" to another offset, so an old index used with the new
  // file would not read "updated".
  data.write("data/maps.pak", PackWriter().add("maps\\0", "first").add("maps\\a", "updated").archive());
  ForgetAllPacks();
  EXPECT_EQ(contentsOf("maps/a"), "updated");
  EXPECT_EQ(contentsOf("maps/late"), "late");
  // The stream was opened before the replacement and still reads the old archive's bytes.
  EXPECT_EQ(contentsOf(open.get()), "found");
}

// The streams share one archive, so each has to keep its own position. Without that, the second
// read of "a" would go on wherever "c" or "b" had stopped. "c" is deflated and 10000 bytes long,
// to move the file a good way in between.
TEST(OpenResFile, StreamsOfOneArchiveCanBeReadAlternately) {
  const DataFolder data;
  PakManifest::getInstance().setFromFileList({"maps.pak"}, true);
  const std::string text(10000, 'c');
  data.write("data/maps.pak", PackWriter().add("a", "aaaaaa").add("b", "bbbbbb").add("c", text, 1).archive());
  // The entries have no folders, so "maps/x/a" is found by its last part alone.
  const ResFile a(OpenResFile("maps/x/a")), b(OpenResFile("maps/x/b"));
  char first[4] = {}, second[4] = {};
  EXPECT_TRUE(a->_read(first, 3));
  EXPECT_EQ(contentsOf("maps/x/c"), text);
  EXPECT_TRUE(b->_read(second, 3) && a->_read(first, 3));
  EXPECT_EQ(std::string(first) + second, "aaabbb");
}

TEST(OpenResFile, ReadsABigIndexOnce) {
  const DataFolder data;
  PakManifest::getInstance().setFromFileList({"maps.pak"}, true);
  PackWriter writer;
  // Each entry's text is its own number, so a mix-up of entries shows at once.
  for (int i = 0; i < 50000; ++i) writer.add("maps\\" + std::to_string(i), std::to_string(i));
  std::vector<uint8_t> archive = writer.archive();
  data.write("data/maps.pak", archive);
  EXPECT_EQ(contentsOf("maps/0"), "0");

  // Destroys the index on disk, so that reading it again would fail.
  uint32_t indexSize;
  // The header keeps the index's size at byte 12, and the index is the last part of the archive,
  // so that many bytes are cleared from the end. The entries' data stays as it was.
  std::memcpy(&indexSize, archive.data() + 12, 4);
  std::fill(archive.end() - indexSize, archive.end(), 0);
  // Opening with in and out overwrites the file in place instead of truncating it or making a new
  // one.
  std::fstream(data.path("data/maps.pak"), std::ios::binary | std::ios::in | std::ios::out)
      .write(reinterpret_cast<const char*>(archive.data()), static_cast<std::streamsize>(archive.size()));
  // None of these was asked for before, so only the index in memory can tell where they are.
  for (int i : {1, 777, 49999}) EXPECT_EQ(contentsOf("maps/" + std::to_string(i)), std::to_string(i));
}

// Two ways to list an archive: by path into a list, with the attributes file handed out
// separately, and by pack name into a set, for packs that are already loaded.
TEST(SearchFileInPack, ListsWithoutTheAttributes) {
  const DataFolder data;
  PakManifest::getInstance().setFromFileList({"maps.pak"}, true);
  data.write(
      "data/maps.pak",
      PackWriter().add("maps\\b", "12345").add("maps\\Attributes.GHD", "1").add("maps\\A", "").archive());
  std::vector<stFileInfo> list;
  stFileInfo attributes;
  ASSERT_TRUE(searchFileInPack(data.path("data/maps.pak"), list, &attributes));
  ASSERT_EQ(list.size(), 2u);
  // Names come in lower case, without the folder and sorted, although "b" was added first. Its
  // data therefore still has the first place, offset 36.
  EXPECT_EQ(list[0].name, "a");
  EXPECT_EQ(list[1].name, "b");
  EXPECT_EQ(list[1].offset, 36u);
  EXPECT_EQ(list[1].length, 5u);
  EXPECT_EQ(attributes.length, 1u);

  std::set<std::string> names;
  // This form doesn't load the pack by itself, so it fails until PreloadPack has run.
  EXPECT_FALSE(searchFileInPack("maps", names));
  EXPECT_TRUE(PreloadPack("maps", true));
  // The filter keeps the names it returns true for. The attributes file is not set apart here and
  // shows up like any other.
  EXPECT_TRUE(searchFileInPack("MAPS", names, [](const std::string& name) { return name != "b"; }));
  EXPECT_EQ(names, (std::set<std::string>{"a", "attributes.ghd"}));
  EXPECT_EQ(GetFileNameTitle("data\\x.y/maps.1.pak"), "maps.1");
  EXPECT_EQ(dumpDatasPakFiles(), "datas.pak not in sPacks!");
}

// Pack names lose case, blanks, the extension and one leading "data/", but "/data/maps.pak" keeps
// its folder because of the slash in front. The file form is empty when the given name has no
// ".pak" or nothing before it.
TEST(PakManifest, NamesInAnyForm) {
  const struct Case {
    const char *given, *pack, *file;
  } cases[] = {{" Data\\Maps.PAK\r\n", "maps", "maps"},
               {"/data/maps.pak", "data/maps", "data/maps"},
               {"data/maps/town.pak", "maps/town", "maps/town"},
               {"maps", "maps", ""},
               {".pak", ".pak", ""},
               {"data/", "data/", ""},
               {"data/.pak", "data/", ""}};
  for (const auto& c : cases) {
    EXPECT_EQ(PakManifest::normalizePackName(c.given), c.pack) << c.given;
    EXPECT_EQ(PakManifest::normalizeFileName(c.given), c.file) << c.given;
  }
}

TEST(PakManifest, SavesAndLoadsAndKeepsWhatOthersWrote) {
  const DataFolder data;
  PakManifest manifest;
  // An empty manifest rules nothing out.
  EXPECT_TRUE(manifest.canTryPack("anything", false));
  const std::string path = data.write("data/paklist.ini",
                                      "[PakList]\nCount=1\n[list]\naccinfo=host\n; note\n[PAKS]\n"
                                      "; maps9=1\n  Maps1 = 0\nquests\n");
  EXPECT_FALSE(manifest.loadFromIni(path + "x"));
  EXPECT_TRUE(manifest.loadFromIni(path));
  EXPECT_EQ(manifest.size(), 2u);
  EXPECT_TRUE(manifest.canTryPack("Data/maps.pak", true));
  EXPECT_FALSE(manifest.canTryPack("maps", false));
  // The line is commented out with a semicolon, so maps9 isn't listed.
  EXPECT_FALSE(manifest.canTryPack("maps9", true));

  data.write("data/town/Inner.pak", "");
  data.write("data/town/deep/deeper.pak", "");
  data.write("data/effects.pak", "");
  // Finds effects and town/inner, but not deeper.pak, which is two folders down. Scanning again
  // adds nothing, so the count is of new packs.
  EXPECT_EQ(manifest.scanDir(data.path("data//")), 2);
  EXPECT_EQ(manifest.rescanDataDirs(), 0);
  manifest.setFromFileList({"data/tips.txt"}, true);
  EXPECT_EQ(manifest.size(), 4u);

  // Saved twice to show that saving is stable: the foreign [list] section with its note is carried
  // over once and not repeated.
  for (int time = 0; time < 2; ++time) {
    ASSERT_TRUE(manifest.save());
    std::ifstream file(path);
    const std::string text{std::istreambuf_iterator<char>(file), {}};
    EXPECT_EQ(text.substr(text.find("[PakList]")),
              "[PakList]\nCount=4\n\n[Paks]\neffects=1\nmaps1=1\nquests=1\ntown/inner=1\n\n"
              "[list]\naccinfo=host\n; note\n");
  }
  PakManifest again;
  again.initDefault();
  EXPECT_TRUE(again.isReady());
  EXPECT_TRUE(again.hasPack("town\\inner"));
}
