// A player who taps, drags and types at random. It fails only where the client crashes, leaks or hangs, or
// sends what the realm doesn't know. TOUR_SEED and TOUR_STEPS choose another or a longer run.
#include <random>

#include "engine/widget/Finder.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"

namespace tour {
namespace {

constexpr unsigned kDefaultSeed = 1, kDefaultSteps = 50;
constexpr char kQuitQuestion[] = "quit question";
constexpr const char* kTexts[] = {"0",       "7",    "4294967296", "-1",
                                  "TiểuMai", "%s%n", "<a>&|",      "Đường xa vạn dặm "};

unsigned setting(const char* name, unsigned usual) {
  const char* const own = std::getenv(name);
  return own ? static_cast<unsigned>(std::strtoul(own, nullptr, 10)) : usual;
}

class RandomPlayer {
 public:
  RandomPlayer(Player& player, unsigned seed) : m_player(player), m_random(seed) {}

  void step() {
    // Answering this question would end the run.
    if (Node* const question = engine::findShown(kQuitQuestion)) question->removeFromParent();
    const size_t choice = below(20);
    if (choice < 14) {
      m_player.tapAt(onAControl());
    } else if (choice < 16) {
      m_player.tapAt(anywhere());
    } else if (choice < 18) {
      const Vec2 from = onAControl();
      m_player.drag(from, anywhere());
    } else if (choice < 19) {
      const Vec2 at = anywhere();
      m_player.input.wheel(at, below(2) ? 3 : -3);
    } else {
      m_player.input.type(kTexts[below(std::size(kTexts))]);
      m_player.input.pressReturn();
    }
  }

 private:
  size_t below(size_t limit) { return m_random() % limit; }

  Vec2 anywhere() {
    const Size screen = app().screen.visibleSize();
    return {static_cast<float>(below(static_cast<size_t>(screen.width))),
            static_cast<float>(below(static_cast<size_t>(screen.height)))};
  }

  static void collectControls(const Node& node, std::vector<Vec2>& places) {
    if (!node.isVisible() || &node == gameScene().m_worldLayer) return;
    const Size screen = app().screen.visibleSize();
    if (dynamic_cast<const engine::Widget*>(&node) || !node.name().empty())
      if (const Vec2 center = engine::centerOf(node);
          Rect{0, 0, screen.width, screen.height}.contains(center))
        places.push_back(center);
    for (const Node* child : node.children()) collectControls(*child, places);
  }

  // Prefers the controls that are drawn last, as those of the front window are.
  Vec2 onAControl() {
    std::vector<Vec2> places;
    collectControls(gameScene(), places);
    if (places.empty()) return anywhere();
    const size_t first = below(places.size()), second = below(places.size());
    return places[std::max(first, second)];
  }

  Player& m_player;
  std::mt19937 m_random;
};

bool isPlaying() { return ZELGameScene::getInstance() && !gameScene().isLeaving(); }

template <unsigned character>
void playAtRandom(Player& player) {
  const unsigned seed = setting("TOUR_SEED", kDefaultSeed), steps = setting("TOUR_STEPS", kDefaultSteps);
  const std::string run = textf("TOUR_SEED=%u TOUR_STEPS=%u", seed, steps);
  player.check("begins with " + run, true);  // reported now, as a crash leaves no later chance
  RandomPlayer random(player, seed * 3 + character);
  for (unsigned i = 0; i < steps && isPlaying(); ++i) random.step();
  player.check("is still in the game after " + run, isPlaying());
}

std::vector<Launch> launches() {
  std::vector<Launch> all{inGame(playAtRandom<0>)};
  if (std::getenv("TOUR_SEED")) {
    all.push_back(inGame(playAtRandom<1>, {.name = "TânThủ", .preset = "beginner", .player = 2}));
    all.push_back(inGame(playAtRandom<2>, {.name = "QuốcVương", .preset = "king", .player = 3}));
  }
  return all;
}

const Scenario kRandomPlayer{950, "random-player", launches()};

}  // namespace
}  // namespace tour
