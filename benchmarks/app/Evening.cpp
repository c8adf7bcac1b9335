// A long evening: the whole client in its window, played against a realm by programs/player.cpp, and the
// older game by programs/older_player.cpp.
#include <algorithm>

#include "Bench.h"
#include "app/Machine.h"
#include "gui/loading/ZELLoadingLayer.h"

namespace {

// Told apart by address, not by text: they are template arguments below, and Session compares the
// pointer with kPlayer. An equal string from elsewhere would not match.
constexpr char kPlayer[] = BENCH_PROGRAMS "/bench_player",
               kOlderPlayer[] = BENCH_PROGRAMS "/bench_older_player";

struct Loading {  // seconds from the opening of the overlay; negative: the client never got there
  double tiles = -1, overlay = -1;
};

// The client has logged in and stands in town.
class Session {
 public:
  explicit Session(const char* program = kPlayer) {
    m_machine.installUpdate(program);
    m_player = &m_machine.start(program);
    // Only this player reports its loading, tiles first. Waiting for these lines from the older
    // one would read past its "waiting" and lose it.
    if (program == kPlayer)
      loading = {.tiles = m_player->hearNumber("tiles "), .overlay = m_player->hearNumber("overlay ")};
    m_playing = m_player->hear("waiting");
  }

  void playRound() {
    m_player->say("round");
    // The player says "waiting" again once the round is over. After one missed answer m_playing
    // stays false, and later rounds skip the wait instead of each sitting out the timeout.
    m_playing = m_playing && m_player->hear("waiting");
  }
  double residentMegabytes() const { return m_playing ? m_player->residentMegabytes() : -1; }

  Loading loading;

 private:
  bench::Machine m_machine;
  bench::Child* m_player;
  bool m_playing;
};

double memoryRatio(double own, double yardstick) {
  // Covers both signs of failure: -1 from a Session that lost its player, and 0 from a process
  // that has ended.
  if (own <= 0 || yardstick <= 0) return -1;
  bench::note(textf("%.1f MB against %.1f MB", own, yardstick));
  return own / yardstick;
}

template <const char* program>
double growth() {
  // Memory gained up to round 2 belongs to the yardstick; only later growth counts. From 200 MB,
  // 18 more rounds of 0.5 MB each give 209 / 200 = 1.045, just within the limit of 1.05.
  constexpr int kRounds = 20, kYardstickRound = 2;
  Session session(program);
  double early = -1;
  for (int round = 1; round <= kRounds; ++round) {
    session.playRound();
    if (round == kYardstickRound) early = session.residentMegabytes();
  }
  return memoryRatio(session.residentMegabytes(), early);
}

template <const char* program>
double townAgainstBareWindow() {
  // The Session is a temporary, so its player has been killed before the bare window starts.
  const double town = Session(program).residentMegabytes();
  bench::Machine machine;
  bench::Child& bare = machine.start(bench::kBare);
  return bare.hear("first picture") ? memoryRatio(town, bare.residentMegabytes()) : -1;
}

double overlay() {
  // Picks the run with the shortest overlay. A failed run has -1, less than any real time, so it
  // wins and fails the row: 3.1, -1, 3.0 gives -1.
  const Loading best =
      std::ranges::min({Session().loading, Session().loading, Session().loading}, {}, &Loading::overlay);
  if (best.overlay < 0) return -1;
  bench::note(
      textf("%.2f s: the tiles are built after %.2f s; the overlay then waits for the map's other textures",
            best.overlay, best.tiles));
  // 1 means that the overlay went as soon as its least time was over; 1.1 is a tenth longer.
  return best.overlay / ZELLoadingLayer::kMinShowSeconds;
}

const bench::Row evening{"resident memory after 20 rounds of an evening, against after 2", 1.05,
                         growth<kPlayer>};
const bench::Row olderEvening{
    "resident memory after 20 rounds of an evening in the older game, against after 2", 1.05,
    growth<kOlderPlayer>};
const bench::Row town{"resident memory in town, against a bare window", 3.4, townAgainstBareWindow<kPlayer>};
const bench::Row olderTown{"resident memory in the older town, against a bare window", 2.4,
                           townAgainstBareWindow<kOlderPlayer>};
const bench::Row loading{"the loading overlay on entering town, against its least time", 1.2, overlay};

}  // namespace
