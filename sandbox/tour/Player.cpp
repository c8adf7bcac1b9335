/*
 * Turns names of things on the screen into touches, and expected events into waits with a
 * deadline. Most steps rest on `waitUntil`, which asks a condition repeatedly and throws when
 * `patience` has run out; `holdsWithin` answers false instead. `tap` goes through `placeOf` and
 * `see`, so it too waits for its target. Commands to the realm take a separate path, through the
 * function given at construction.
 */
#include "sandbox/tour/Player.h"

#include <cstdio>

#include "core/text/OneLine.h"
#include "engine/engine.h"
#include "engine/scene/Touches.h"
#include "engine/widget/Finder.h"
#include "sandbox/realm/Realm.h"

namespace tour {
namespace {

constexpr float kSettleSeconds = 0.3f;  // boxes pop up, and figures appear a moment after their names
constexpr char kBoxButton[] = "Đồng ý";

// Only a failure waits so long, so a busy machine may be slow.
float usualPatience() {
  // A value that is no number gives 0, so that waits fail almost at once.
  const char* const own = std::getenv("TOUR_PATIENCE");
  return own ? std::strtof(own, nullptr) : 180;
}

// One line each, also if the name holds a key's text of two lines.
void report(const char* outcome, const std::string& name) {
  std::printf("%s%s\n", outcome, oneLine(name).c_str());
  std::fflush(stdout);
}

ScrollView* viewAround(Node* node) {
  for (; node; node = node->parent())
    if (auto* view = dynamic_cast<ScrollView*>(node->parent())) return view;
  return nullptr;
}

}  // namespace

Player::Player(engine::Tour& itsInput, fs::path itsData, const fs::path& itsHome)
    : Player(itsInput, std::move(itsData), itsHome,
             [itsHome](const std::string& command) { return realm::tell(itsHome, command); }) {}

Player::Player(engine::Tour& itsInput, fs::path itsData, fs::path itsHome, Command realm)
    : patience(usualPatience()),
      input(itsInput),
      data(std::move(itsData)),
      realmHome(std::move(itsHome)),
      m_realm(std::move(realm)),
      m_startMs(app().clock.steadyMs()) {}

void Player::checkpoint(const std::string& name, const std::string& what) {
  see(what);
  input.wait(kSettleSeconds);
  picture(name);
  report(kPassed, name);
}

void Player::picture(const std::string& name) { input.save(name); }

// Reports a failure but doesn't throw, so the launch goes on.
void Player::check(const std::string& name, bool holds) { report(holds ? kPassed : kFailed, name); }

void Player::checkSoon(const std::string& name, const std::function<bool()>& holds) {
  waitUntil(name, holds);
  report(kPassed, name);
}

void Player::note(const std::string& what) { report(kNoted, what); }

void Player::see(const std::string& what) {
  if (input.see(what, patience)) return;
  // `findShown` also finds what is covered or out of view, which tells the two failures apart.
  throw std::runtime_error((engine::findShown(what) ? "covered or out of view: " : "never seen: ") + what);
}

void Player::waitUntilGone(const std::string& what) {
  waitUntil("this is gone: " + what, [&] { return !engine::findShown(what); });
}

// The condition is asked before the clock, so one that holds already passes without a pause. One
// that waits by itself, as in `comeTo`, may overrun the deadline by a round.
void Player::waitUntil(const std::string& what, const std::function<bool()>& holds) {
  const float end = seconds() + patience;
  for (; !holds(); input.wait(0))
    if (seconds() > end) throw std::runtime_error("timed out waiting until " + what);
}

bool Player::holdsWithin(float wait, const std::function<bool()>& holds) {
  // With `wait` 1.5 and `lineSeconds` 2 the limit is 3.5 seconds; the slow line's share is added
  // only here, not in `waitUntil`.
  const float end = seconds() + wait + lineSeconds;
  while (!holds()) {
    if (seconds() >= end) return false;
    input.wait(0);
  }
  return true;
}

void Player::tap(const std::string& what) {
  // A window that slides or pops up would move away between press and release.
  Vec2 place = placeOf(what);
  // Two looks in a row must differ by less than 1 in x and y together. This comes first, as both
  // waits below ask about the settled point.
  waitUntil("this stands still: " + what, [&] {
    input.wait(0);
    const Vec2 before = std::exchange(place, placeOf(what));
    return std::abs(place.x - before.x) + std::abs(place.y - before.y) < 1;
  });
  // It must not count as the second half of a double click.
  waitUntil("a second click counts again", [&] { return !app().touches.isSecondClick(place); });
  waitUntil("a window that has opened by itself takes presses",
            [&] { return !app().touches.ignores(place); });
  if (!input.tap(what)) throw std::runtime_error("its window did not get the tap on " + what);
  input.wait(0);  // buttons may act a frame later
}

bool Player::isEnabled(const std::string& button) const {
  // False also when the text is not on the screen or belongs to no button, so `tapWhenEnabled`
  // waits for that as well.
  const Button* const found = engine::buttonAround(engine::findOnScreen(button));
  return found && found->isEnabled();
}

void Player::tapWhenEnabled(const std::string& button) {
  waitUntil("this is enabled: " + button, [&] { return isEnabled(button); });
  tap(button);
}

void Player::tapAt(Vec2 screenPoint) {
  input.press(screenPoint);
  input.lift();
  input.wait(0);
}

void Player::drag(Vec2 from, Vec2 to) {
  constexpr int kSteps = 6;
  input.press(from);
  for (int step = 1; step <= kSteps; ++step)
    input.drag(from + (to - from) * (static_cast<float>(step) / kSteps));
  input.lift();
}

Vec2 Player::placeOf(const std::string& what) {
  see(what);
  return engine::centerOf(*engine::findOnScreen(what));
}

void Player::scrollTo(const std::string& what) {
  waitUntil("the list has scrolled to " + what, [&] {
    if (sees(what)) return true;
    Node* const row = engine::findShown(what);
    if (const ScrollView* view = viewAround(row)) {
      const Vec2 center = engine::centerOf(*view);
      // One notch per round, then another look: with the list's center at y = 300, a row at 120
      // gives 1 and a row at 500 gives -1.
      input.wheel(center, engine::centerOf(*row).y < center.y ? 1 : -1);
    }
    return false;
  });
}

// The old text is erased only after the tap, since `field` may be that very text.
void Player::fill(const std::string& field, const std::string& text) {
  tap(field);
  input.eraseText();
  input.type(text);
}

void Player::closeBox() { tap(kBoxButton); }

int Player::count(const std::string& step) { return std::stoi(tell("count " + step)); }

void Player::waitFor(const std::string& step, int times) {
  waitUntil("the realm has counted " + step, [&] { return count(step) >= times; });
}

// Subtracted as whole milliseconds first, since a float would lose them in a large clock value.
float Player::seconds() const { return static_cast<float>(app().clock.steadyMs() - m_startMs) / 1000; }

fs::path Player::folder() const { return fs::path(app().files.writableFolder()).parent_path(); }

}  // namespace tour
