/*
 * Gives a random player moves that may fail without ending the launch: where `Player::tap` throws
 * over a missing target, these answer false or go on. `pressSoon` carries out one written press,
 * from finding the target to typing into it, and `happens` lets the realm change the situation in
 * between. Their waits go through `holdsWithin`, so a slow line gets its extra time.
 */
#include "sandbox/tour/RandomGame.h"

#include <cstdio>
#include <cstring>
#include <sstream>

#include "engine/scene/Touches.h"
#include "engine/widget/Finder.h"
#include "sandbox/tour/Controls.h"

namespace tour {

bool RandomGame::press(const std::string& what) const {
  const Node* const found = engine::findOnScreen(what);
  if (!found) return false;
  const Vec2 at = engine::centerOf(*found);
  player.holdsWithin(1, [at] { return !app().touches.ignores(at); });  // its window may have just opened
  player.tapAt(at);
  return true;
}

bool RandomGame::canMove(const std::function<bool()>& hasMoved) const {
  constexpr int kTries = 12;
  const Size screen = app().screen.visibleSize();
  for (int i = 0; i < kTries; ++i) {
    if (i > 0) closeWindows(player);  // the last tap may have met a merchant
    // Points on a widening spiral, 2.4 radians apart: the first 70 to the right, the twelfth at
    // 180, so one obstacle is unlikely to block them all.
    const float angle = static_cast<float>(i) * 2.4f, radius = 70 + 10 * static_cast<float>(i);
    player.tapAt(Vec2{screen.width / 2, screen.height / 2} +
                 Vec2{std::cos(angle) * radius, std::sin(angle) * radius});
    if (player.holdsWithin(1.5f, [&] { return isPlaying() && hasMoved(); })) return true;
  }
  return !isPlaying();
}

std::string RandomGame::named(std::string text) const {
  for (const auto& [word, own] : {std::pair{"NAME", name()}, std::pair{"OTHER", role.partner}})
    if (const size_t at = text.find(word); at != text.npos) text.replace(at, std::strlen(word), own);
  return text;
}

void RandomGame::happens(const std::string& command) {
  constexpr float kArrives = 8;  // seconds, on another map
  if (!isPlaying()) return;
  std::fprintf(stderr, "  %s\n", command.c_str());
  tryTo([&] { player.tell(named(command)); });
  // A change of map may need a moment to begin; without this pause the wait below could end at
  // once.
  player.input.wait(0.3f);
  player.holdsWithin(kArrives, [this] { return isPlaying(); });
}

const Node* RandomGame::find(const std::string& what, size_t) const { return engine::findOnScreen(what); }

bool RandomGame::pressSoon(const std::string& press, bool isHasty) {
  constexpr float kOpens = 1.5f;  // seconds
  if (press.front() == '+') {
    player.input.type(press.substr(1));
    return true;
  }
  // Drawn once, so that a `find` that chooses by it gets the same number in each look. `a|b=12`
  // means the first of a and b that is found, then 12 typed into it.
  const size_t equals = press.find('='), chance = below(1000);
  const std::string text = equals == press.npos ? "" : press.substr(equals + 1);
  const Node* found = nullptr;
  Vec2 at;
  const auto look = [&] {  // until it stands still, and takes presses if it has opened by itself
    const Node* const former = std::exchange(found, nullptr);
    std::istringstream names(press.substr(0, equals));
    for (std::string one; !found && isPlaying() && std::getline(names, one, '|');) found = find(one, chance);
    // The first look never suffices, as there is no former one to compare with.
    return found && std::exchange(at, engine::centerOf(*found)) == at && former && !app().touches.ignores(at);
  };
  if (!player.holdsWithin(kOpens, look)) {
    uncoverKeys();
    if (!player.holdsWithin(kOpens, look)) {
      std::fprintf(stderr, "  there is no %s\n", press.c_str());
      return false;
    }
  }
  std::fprintf(stderr, "  %s\n", press.c_str());
  player.tapAt(at);
  if (!text.empty()) {
    player.input.eraseText();
    player.input.type(text);
  } else if (isHasty && below(5) == 0) {
    // About one in five hasty presses is doubled after 0.05 to 0.4 seconds, at the same point,
    // whatever is there by then.
    player.input.wait(0.05f * static_cast<float>(1 + below(8)));
    player.tapAt(at);
  }
  player.input.wait(0.2f + 0.1f * static_cast<float>(below(5)));
  return true;
}

}  // namespace tour
