// The start: updating the data, and everything that can go wrong with that.
#include <map>

#include "sandbox/realm/Bytes.h"
#include "sandbox/tour/Steps.h"

namespace tour {
namespace {

constexpr char kNoServer[] = "Không kết nối được máy chủ cập nhật";
constexpr char kFailedFile[] = "Tải dữ liệu thất bại";
constexpr char kUnreadable[] = "Không xử lý được dữ liệu cập nhật";
constexpr char kNeighbor[] = "../outside.txt";  // what the realm's bad list names
// The realm answers this many file requests and then falls silent, so the next request, the 16th,
// is the one that hangs.
constexpr int kFilesBeforePause = 15;

using Files = std::map<fs::path, std::string>;

// Maps each path relative to the folder to the file's bytes, so that folders in different places
// can be compared. Directories themselves are left out, and a missing folder throws.
Files filesIn(const fs::path& folder) {
  Files all;
  for (const auto& entry : fs::recursive_directory_iterator(folder))
    if (entry.is_regular_file()) all[entry.path().lexically_relative(folder)] = realm::readFile(entry.path());
  return all;
}

int number(const Player& player, const char* kind) {
  return static_cast<int>(filesIn(player.data / kind).size());
}

// How many files the realm serves: the sample data, and its list of the older game's servers.
int served(const Player& player) { return number(player, "update") + 1; }

// How the player's folder compares with the files that the realm serves.
struct Stock {
  // Lacking files don't exist in the player's folder; wrong ones exist with other bytes.
  // Additional files in the folder are not counted.
  int lacking = 0, wrong = 0;
  bool operator==(const Stock&) const = default;
};
// Both counts are zero: everything served is there and right.
constexpr Stock kWhole;

// With changed set, the folder is compared with the state after the changed update instead of the
// first one.
Stock stock(const Player& player, bool changed = false) {
  Files wanted = changed ? filesIn(player.data / "changed") : Files();
  // merge() keeps entries that are already there. A file in both folders is thus expected in its
  // changed form, and the others come from the plain update.
  wanted.merge(filesIn(player.data / "update"));
  Stock found;
  for (const auto& [name, bytes] : wanted)
    if (!fs::exists(player.folder() / name))
      ++found.lacking;
    else if (realm::readFile(player.folder() / name) != bytes)
      ++found.wrong;
  return found;
}

// ---- All goes well

void firstStart(Player& player) {
  const int all = served(player);
  // The 16th request means that the first 15 files are through, so the percentage below stands
  // still while it is checked.
  player.waitFor("file", kFilesBeforePause + 1);
  // Integer division cuts the fraction off: with 40 files, 15 * 100 / 40 shows 37%.
  player.checkpoint("first start",
                    "Đang tải dữ liệu: " + std::to_string(kFilesBeforePause * 100 / all) + "%");
  player.tell("behave");
  player.see(kServerList);
  // As many requests as files means that none was asked for twice, and the comparison shows that
  // none is missing or damaged.
  player.check("each file is fetched once, and right",
               player.count("file") == all && stock(player) == kWhole);
  chooseServer(player);
}

void secondStart(Player& player) {
  player.checkpoint("second start", "Hoa Sen");
  player.check("nothing is fetched but the list", player.count("list") == 1 && player.count("file") == 0);
}

// The client has opened the old pack at its launch.
void changedPack(Player& player) {
  // Reaching the form means that the update is over, so the counts are final here.
  fillForm(player, "an");
  player.check("only what has changed is fetched",
               player.count("file") == number(player, "changed") && stock(player, true) == kWhole);
  player.tap("Đăng nhập");
  player.tap("Tạo mới");
  player.checkpoint("a changed pack, in the same run", "Tóc mùa xuân");
}

// The starts share one player folder and build on each other: the second needs the complete first
// update, and the third adds the changed files to it. "recount" lets each start count from zero.
const Scenario kUpdate{10,
                       "update",
                       {
                           {firstStart, {"file silent after " + std::to_string(kFilesBeforePause)}},
                           {secondStart, {"recount"}},
                           {changedPack, {"recount", "changed-update on"}},
                       },
                       Needs::Update};

// ---- The line breaks

void leaveEarly(Player& player) { player.waitFor("file", kFilesBeforePause + 1); }

// The first 15 files are kept from the start before. With 40 served, 25 requests remain, and the
// one download that is cut is resumed once.
void goOn(Player& player) {
  player.see(kServerList);
  player.check("after a restart the update goes on at the first unfinished file",
               player.count("file") == served(player) - kFilesBeforePause);
  player.check("a cut download goes on at its byte", player.count("resume") == 1 && stock(player) == kWhole);
}

void refused(Player& player) {
  player.checkpoint("update service refuses", kNoServer);
  player.check("the list is asked for three times", player.count("list") == 3);
}

// Relies on goOn() having completed the folder, which must still be whole afterwards.
void garbledList(Player& player) {
  player.checkpoint("update list is garbage", kUnreadable);
  player.check("no file suffers from a garbled list", stock(player) == kWhole);
}

// The list is cut once, so the second request has to bring it.
void cutList(Player& player) {
  player.see(kServerList);
  player.check("a list that is cut is asked for again", player.count("list") == 2);
}

// leaveEarly() exists for its leftovers: it ends while a file hangs, and the unfinished folder is
// what goOn() continues from.
const Scenario kBrokenLine{60,
                           "broken-update",
                           {
                               {leaveEarly, {"file silent after " + std::to_string(kFilesBeforePause)}},
                               {goOn, {"recount", "file cut after 2 times 1", "resume slow 500"}},
                               {refused, {"recount", "list refuse"}},
                               {garbledList, {"list garbage"}},
                               {cutList, {"recount", "list cut times 1"}},
                           },
                           Needs::Update};

// ---- The service can't be trusted

void untrusted(Player& player) {
  // The folder is still empty at this point, so every file of the sample data has to be lacking.
  // The served list counts in served() but not here.
  player.checkpoint("certificate isn't trusted", kNoServer);
  player.check("nothing is taken from such a server",
               player.count("list") == 0 && stock(player) == Stock{.lacking = number(player, "update")});
}

// Completes the folder for the starts that follow and puts a file of its own next to it, at the
// path that the bad list will name.
void install(Player& player) {
  player.see(kServerList);
  realm::writeFile(player.folder() / kNeighbor, "mine");
}

void pathsOutside(Player& player) {
  player.checkpoint("list names paths outside the folder", kUnreadable);
  const fs::path around = player.folder().parent_path();
  // Counts what lies beside the player's folder, less the folder itself. Exactly one entry, the
  // neighbour, may be left: none means a deletion, two mean that something was written.
  const auto besideFolder = std::distance(fs::directory_iterator(around), {}) - 1;
  player.check("nothing is written or deleted there",
               besideFolder == 1 && realm::readFile(player.folder() / kNeighbor) == "mine" &&
                   player.count("file") == 0 && stock(player) == kWhole);
}

// None of the changed files may exist afterwards, neither with the garbage nor in an older form;
// then they count as lacking and not as wrong. The count needs no reset, because pathsOutside()
// has fetched no file.
void wrongDigest(Player& player) {
  player.checkpoint("file doesn't match its digest", kFailedFile);
  player.check(
      "it is tried three times and not kept",
      player.count("file") == 3 && stock(player, true) == Stock{.lacking = number(player, "changed")});
}

// Still compares with the changed update, which stays in force after "behave". Only the garbled
// answers have ended.
void mended(Player& player) {
  player.see(kServerList);
  player.check("the next start mends it", stock(player, true) == kWhole);
}

// The order matters: untrusted() needs an empty folder, install() fills it, and the later starts
// check what happens to those files.
const Scenario kDishonest{61,
                          "unsafe-update",
                          {
                              {untrusted, {"untrusted on"}},
                              {install, {"behave"}},
                              {pathsOutside, {"recount", "list outside"}},
                              {wrongDigest, {"behave", "changed-update on", "file garbage"}},
                              {mended, {"behave"}},
                          },
                          Needs::Update};

}  // namespace
}  // namespace tour
