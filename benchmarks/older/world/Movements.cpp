// Messages about moving figures of the older game: their cost may hardly grow with the number of figures.
#include <filesystem>

#include "Bench.h"
#include "core/Singleton.h"
#include "core/StorageFolder.h"
#include "core/packs/KPakList.h"
#include "engine/test/TestApp.h"
#include "older/world/Entry.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/messages/OlderDispatch.h"
#include "older/world/shell/Core.h"
#include "older/world/shell/CoreShell.h"
#include "older/world/shell/Globals.h"
#include "protocol/older/SendOlder.h"

namespace {

constexpr int kMessages = 10000, kMany = 400, kFew = 25;

// Sets up the older world, places the figures and returns the seconds for handling the prepared
// messages, or -1 if the figures didn't appear. It runs several times in one process, so it must
// clean up the global state at its end.
double movements(int figures) {
  TestApp test;
  StorageFolder folder;
  std::filesystem::create_directory_symlink(std::string(ZEL_SAMPLE_DATA) + "/update/data",
                                            folder.path() + "data");
  KPakList packs;
  packs.Open("\\data\\older.ini");
  g_InitCore();
  redirectOlder([](std::string_view) { return true; });
  double seconds = -1;
  {
    // This block ends the shell's life before the singletons are reset below.
    KCoreShell shell;
    // A stream may hold many messages; eachMessage splits it and hands them over one by one.
    const auto feed = [&](std::string_view stream) {
      eachMessage({stream.data(), stream.size()}, [&](const Message& message) {
        shell.NetMsgCallbackFunc(message);
        return true;
      });
    };
    for (const std::string& bytes : OlderEntry{.peaceful = true}.messages()) feed(bytes);

    constexpr uint32_t kFirstId = 1000;
    constexpr int kMan = -1, kStep = 32, kInRow = 20;
    // Rows of 20, 32 units apart, so 400 figures form a square. `step` shifts a figure by a few
    // units to the right.
    const auto placeOf = [](int figure, int step) {
      return std::pair(OlderEntry::kX + (figure % kInRow - kInRow / 2) * kStep + step,
                       OlderEntry::kY + (figure / kInRow - kInRow / 2) * kStep);
    };
    for (int i = 0; i < figures; ++i) {
      const auto [x, y] = placeOf(i, 0);
      feed(olderBytes(
          FigureShown{.camp = 1,
                      .currentCamp = 1,
                      .command = static_cast<uint8_t>(NPCCMD::Stand),
                      .kind = NpcKind::kPlayer,
                      .x = x,
                      .y = y,
                      .npc = kFirstId + static_cast<uint32_t>(i),
                      .templateAndLevel = static_cast<int32_t>(static_cast<uint32_t>(kMan) << 16) + 1,
                      .lifePermille = 1000},
          "Khách" + std::to_string(i)));
    }
    std::string stream;
    // Both crowds get 10,000 messages in turn: 25 for each of 400 figures, or 400 for each of 25.
    // Neither 400 nor 25 is a multiple of 7, so a figure's target changes with each of its
    // messages. Building the stream isn't timed.
    for (int i = 0; i < kMessages; ++i) {
      const auto [x, y] = placeOf(i % figures, i % 7);
      stream += olderBytes(FigureWalks{.npc = kFirstId + static_cast<uint32_t>(i % figures), .x = x, .y = y});
    }
    // The figures are added in order, so the last one's id, 1399 for 400 figures, is the one
    // looked for.
    if (NpcSet->SearchID(kFirstId + static_cast<uint32_t>(figures) - 1))
      seconds = bench::fastest([&] { feed(stream); }, 5);
  }
  redirectOlder({});
  strCoreInfo.clear();
  resetSingletons();
  return seconds;
}

// If the cost of a message didn't depend on the crowd, the ratio would be about 1.
const bench::Row kRow{"10,000 movements of 400 figures against 25", 1.5, [] {
                        return bench::ratioOfMeasured([] { return movements(kMany); },
                                                      [] { return movements(kFew); }, 3);
                      }};

}  // namespace
