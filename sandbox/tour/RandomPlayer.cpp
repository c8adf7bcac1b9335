#include "sandbox/tour/RandomPlayer.h"

#include "engine/widget/Finder.h"

namespace tour {
namespace {

constexpr unsigned kDefaultSeed = 1, kDefaultSteps = 50;
constexpr const char* kTexts[] = {"0",       "7",    "4294967296", "-1",
                                  "TiểuMai", "%s%n", "<a>&|",      "Đường xa vạn dặm "};

unsigned setting(const char* name, unsigned usual) {
  const char* const own = std::getenv(name);
  return own ? static_cast<unsigned>(std::strtoul(own, nullptr, 10)) : usual;
}

void collectControls(const Node& node, const Node* withoutControls, std::vector<Vec2>& places) {
  if (!node.isVisible() || &node == withoutControls) return;
  const Size screen = app().screen.visibleSize();
  if (dynamic_cast<const engine::Widget*>(&node) || !node.name().empty())
    if (const Vec2 center = engine::centerOf(node); Rect{0, 0, screen.width, screen.height}.contains(center))
      places.push_back(center);
  for (const Node* child : node.children()) collectControls(*child, withoutControls, places);
}

}  // namespace

RandomPlayer::Run RandomPlayer::run() {
  return {.seed = setting("TOUR_SEED", kDefaultSeed),
          .steps = setting("TOUR_STEPS", kDefaultSteps),
          .isChosen = std::getenv("TOUR_SEED") != nullptr};
}

std::string RandomPlayer::Run::text() const { return textf("TOUR_SEED=%u TOUR_STEPS=%u", seed, steps); }

void RandomPlayer::step() {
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

Vec2 RandomPlayer::anywhere() {
  const Size screen = app().screen.visibleSize();
  return {static_cast<float>(below(static_cast<size_t>(screen.width))),
          static_cast<float>(below(static_cast<size_t>(screen.height)))};
}

// Prefers the controls that are drawn last, as those of the front window are.
Vec2 RandomPlayer::onAControl() {
  std::vector<Vec2> places;
  if (const Node* const scene = app().scenes.running()) collectControls(*scene, m_withoutControls(), places);
  if (places.empty()) return anywhere();
  const size_t first = below(places.size()), second = below(places.size());
  return places[std::max(first, second)];
}

}  // namespace tour
