// Frames of the older client in a crowded town.
#include "Bench.h"
#include "engine/LoveSwarm.h"
#include "older/windows/OlderGame.h"
#include "older/windows/items/KuiItem.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/items/ItemRequests.h"
#include "older/world/items/KItem.h"
#include "older/world/items/KItemSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "protocol/older/Figures.h"
#include "scene/WindowedGame.h"

namespace {

using bench::Gl;

constexpr int kRounds = 5, kWarmUpFrames = 240;
constexpr uint32_t kFirstId = 1000;
constexpr int kX = 54080, kY = 105500;             // where the player stands
constexpr int kPerRow = 20, kGap = 50, kRows = 5;  // map units; larger crowds share the same places
constexpr int kFramesPerWalk = 60, kWay = 110;     // longer than one can walk in that time

// The player stands in town with the HUD. Other players with differing looks, all on the screen, walk to and
// fro.
class OlderTown {
 public:
  // The warm-up is four whole walks of 60 frames, so that first-time loading and the figures'
  // appearance stay out of the later measurements.
  OlderTown(int figures, Gl gl)
      : m_gl(gl), m_figures(figures), m_game(SampleDataApp::kDefaultScreen, gl == Gl::With) {
    m_game.enter({.x = kX, .y = kY, .peaceful = true});
    for (int figure = 0; figure < figures; ++figure) add(figure);
    for (int i = 0; i < kWarmUpFrames; ++i) frame();
  }
  void frame() {
    // Spreads the commands evenly: each figure gets one every 60 frames. With 100 figures, frame 5
    // commands figures 5 and 65. Frames 0 to 59 send them out, frames 60 to 119 send them home,
    // and so on.
    for (int figure = m_frames % kFramesPerWalk; figure < m_figures; figure += kFramesPerWalk) {
      const bool outward = m_frames / kFramesPerWalk % 2 == 0;
      feed(FigureWalks{.npc = idOf(figure), .x = homeX(figure) + (outward ? kWay : 0), .y = homeY(figure)});
    }
    ++m_frames;
    m_game.test.frame();
    waitForScreen(m_gl);
  }
  // The first opening of the bag, with another picture in nearly every cell.
  double secondsToOpenBag() {
    // The first 22 cells go twice through the 11 kinds, with a different level the second time:
    // cells 0 and 11 are both of kind 0, but of levels 1 and 2. The last 8 cells hold stacks of 9.
    // Five columns make six rows.
    constexpr int kCells = 30, kKinds = 11;  // of equipment; the others are medicine and goods
    for (int i = 0; i < kCells; ++i) {
      const int slot =
          ItemSet->Create(i < 2 * kKinds ? ItemSource{.detail = i % kKinds, .series = 1, .level = 1 + i % 10}
                                         : ItemSource{.genre = 1, .level = 1 + i % 5, .stack = 9});
      // The slot number doubles as the server's id, which gives each item a distinct one.
      Item[slot].ServerId = static_cast<uint32_t>(slot);
      Player[1].m_ItemList.Add(slot, static_cast<int>(Place::Bag), i % 5, i / 5, 0, 0, 1, 1);
    }
    // Only the opening and the one frame after it are timed; creating the items is not.
    const double time = bench::seconds([&] {
      OlderLayer::world().mItemsCallback(nullptr);
      frame();
    });
    const auto* const bag = OlderLayer::world().dialog<KuiItem>(slot::kBag);
    // A bag that didn't open or lacks some of the 30 items makes the time meaningless, so the
    // result is negative.
    return bag && ask(query::Items{}).size() == kCells ? time : -1;
  }
  double medianFrameSeconds(int frames) {  // negative: the town isn't as described above
    std::vector<double> times(static_cast<size_t>(frames));
    // The checks come after the timed frames, so they cost no measured time and judge the town as
    // it was at the end.
    for (double& time : times) time = bench::seconds([&] { frame(); });
    const bool isShown = m_gl == Gl::Without || SDL_GL_GetCurrentWindow();
    return isShown && isTownWalking() ? bench::median(times) : -1;
  }

 private:
  static uint32_t idOf(int figure) { return kFirstId + static_cast<uint32_t>(figure); }
  // Columns run from -10 to 9 around the player, 50 units apart; rows, in homeY, from -2 to 2, 200
  // units apart. That makes 100 places: figure 123 stands where figure 23 does, 350 units to the
  // left and 200 above.
  static int homeX(int figure) { return kX + (figure % kPerRow - kPerRow / 2) * kGap; }
  static int homeY(int figure) { return kY + (figure / kPerRow % kRows - kRows / 2) * 4 * kGap; }
  template <class Record>
  void feed(const Record& record, std::string_view rest = {}) {  // without the frame of the game's own `feed`
    const std::string bytes = olderBytes(record, rest);
    m_game.shell.NetMsgCallbackFunc(Message(bytes.data(), bytes.size()));
  }
  void add(int figure) {
    // The sex goes into the upper 16 bits of templateAndLevel and 50 into the lower ones: -1 gives
    // -65486. Multiplying avoids shifting a negative number.
    const int look = figure % 3, sex = -1 - figure % 2;
    feed(FigureShown{.camp = 1,
                     .currentCamp = 1,
                     .command = static_cast<uint8_t>(NPCCMD::Stand),
                     .kind = NpcKind::kPlayer,
                     .x = homeX(figure),
                     .y = homeY(figure),
                     .npc = idOf(figure),
                     .templateAndLevel = sex * 0x10000 + 50,
                     .lifePermille = 1000},
         textf("HiệpKhách%03d", figure));
    // Sent after FigureShown, which introduces the id used here. Sex, helm, armor and weapon
    // repeat at different intervals, so 12 combinations appear before the looks start over.
    feed(PlayerState{.npc = idOf(figure),
                     .walkSpeed = 5,
                     .runSpeed = 10,
                     .helm = figure % 2,
                     .armor = look,
                     .weapon = 1 + figure % 4,
                     .horse = -1,
                     .flags = PlayerFlag::kPeaceful,
                     .allyGroup = -1,
                     .pkGroup = -1,
                     .guildFigure = -1});
  }
  // Guards against measuring a standing crowd: of 100 figures, at least 75 must be walking at this
  // moment.
  bool isTownWalking() const {
    int walking = 0;
    for (int figure = 0; figure < m_figures; ++figure)
      walking += Npc[NpcSet->SearchID(idOf(figure))].m_Doing == Doing::kWalk;
    return walking >= m_figures * 3 / 4;  // some have a tree in their way
  }

  const Gl m_gl;
  const int m_figures;
  int m_frames = 0;
  OlderSampleGame m_game;
};

// Builds a new town each time, but only its frames are timed, not the setup or the warm-up.
double secondsForFrame(int figures) { return OlderTown(figures, Gl::Without).medianFrameSeconds(200); }

// The 100 figures fill each place once and the 400 fill the same places four times, so the crowd
// grows without spreading over more ground.
double largerCrowd() {
  return bench::ratioOfMeasured([] { return secondsForFrame(400); }, [] { return secondsForFrame(100); },
                                kRounds);
}

// One town and one swarm serve all rounds. Sixty frames are one whole walk, in which each figure
// gets exactly one command.
double townAgainstLove() {
  OlderTown town(100, Gl::With);
  bench::LoveSwarm love(bench::WindowedGame::kWindow);
  return bench::ratioOfMeasured([&] { return town.medianFrameSeconds(60); },
                                [&] { return love.medianFrameSeconds(15); }, kRounds);
}

double bagAgainstTownFrame() {
  // Each measurement needs a new town, as only the first opening has to prepare the window and its
  // pictures.
  return bench::ratioOfMeasured([] { return OlderTown(100, Gl::Without).secondsToOpenBag(); },
                                [] { return OlderTown(100, Gl::With).medianFrameSeconds(60); }, 3);
}

const bench::Row bag{"the frame that opens the older full bag without GL, against a town frame", 1,
                     bagAgainstTownFrame};
const bench::Row town{"a frame of the older town with 100 walking figures, against LOVE's swarm", 0.3,
                      townAgainstLove};
const bench::Row crowd{"a frame of the older town without GL with 400 figures, against 100", 4.4,
                       largerCrowd};

}  // namespace
