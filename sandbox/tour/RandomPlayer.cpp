#include "sandbox/tour/RandomPlayer.h"

#include <cstdio>
#include <sstream>

#include "engine/scene/Touches.h"
#include "engine/widget/Finder.h"

namespace tour {
namespace {

constexpr unsigned kDefaultSeed = 1, kDefaultSteps = 50;
constexpr unsigned kStepsBetweenInspections = 25;
constexpr float kSecondClick = 0.12f, kDoubleClick = 0.35f, kImpatience = 0.35f, kAnswerSeconds = 0.5f;
constexpr const char* kTexts[] = {"0",       "7",    "4294967296", "-1",
                                  "TiểuMai", "%s%n", "<a>&|",      "Đường xa vạn dặm "};

unsigned setting(const char* name, unsigned usual) {
  const char* const own = std::getenv(name);
  return own ? static_cast<unsigned>(std::strtoul(own, nullptr, 10)) : usual;
}

std::vector<std::string> lines(const std::string& answer) {
  std::vector<std::string> all;
  std::istringstream text(answer);
  for (std::string line; std::getline(text, line, '\t');) all.push_back(line);
  return all;
}

// What the client sends by itself.
bool isRoutine(const std::string& step) {
  static const std::set<std::string> kRoutine{
      "ping",
      "offline-report",
      "time",
      "move",
      "map-loaded",
      "cast",
      "select",
      "older-ping",
      "older-walk",
      "older-run",
      "older-values",
      "older-cast",
      "older-ask-object",
      "older-ask-figure",
  };
  return kRoutine.contains(step);
}

// Numbers differ each time.
std::string withoutNumbers(std::string text) {
  std::erase_if(text, [](unsigned char c) { return std::isdigit(c); });
  return text;
}

}  // namespace

bool RandomGame::press(const std::string& what) const {
  const Node* const found = engine::findOnScreen(what);
  if (found) player.tapAt(engine::centerOf(*found));
  return found != nullptr;
}

bool RandomGame::canMove(const std::function<bool()>& hasMoved) const {
  constexpr int kTries = 12;
  const Size screen = app().screen.visibleSize();
  for (int i = 0; i < kTries; ++i) {
    const float angle = static_cast<float>(i) * 2.4f, radius = 70 + 10 * static_cast<float>(i);
    player.tapAt(Vec2{screen.width / 2, screen.height / 2} +
                 Vec2{std::cos(angle) * radius, std::sin(angle) * radius});
    if (player.holdsWithin(1.5f, [&] { return isPlaying() && hasMoved(); })) return true;
  }
  return !isPlaying();
}

RandomPlayer::Run RandomPlayer::run() {
  return {.seed = setting("TOUR_SEED", kDefaultSeed),
          .steps = setting("TOUR_STEPS", kDefaultSteps),
          .isChosen = std::getenv("TOUR_SEED") != nullptr};
}

std::string RandomPlayer::Run::text() const { return textf("TOUR_SEED=%u TOUR_STEPS=%u", seed, steps); }

RandomPlayer::RandomPlayer(Player& player, RandomGame& game, unsigned seed, bool onBadLine)
    : m_player(player), m_game(game), m_random(seed), m_onBadLine(onBadLine), m_comparison(player) {}

void RandomPlayer::play(unsigned steps) {
  m_player.tell("ledger");
  while (m_step < steps) {
    ++m_step;
    enter();
    m_game.keepRunning();
    unlessLineIsLost(&RandomPlayer::step);
    if (m_game.isPlaying() && !m_onBadLine) m_comparison.look(m_action);
    if (m_step % kStepsBetweenInspections == 0) unlessLineIsLost(&RandomPlayer::inspect);
  }
}

// Then the game may end in the middle of anything, and the client notices it later; the next step begins with
// a login.
void RandomPlayer::unlessLineIsLost(void (RandomPlayer::*action)()) {
  try {
    (this->*action)();
  } catch (const std::exception&) {
    constexpr float kNotices = 20;  // seconds
    if (!m_onBadLine || !m_player.holdsWithin(kNotices, [this] { return !m_game.isPlaying(); })) throw;
  }
}

void RandomPlayer::enter() {
  constexpr float kLogin = 120;  // seconds
  const float usual = std::exchange(m_player.patience, kLogin);
  if (!m_game.isPlaying()) m_game.enter();
  m_player.patience = usual;
}

void RandomPlayer::describe(const std::string& action) {
  m_action = textf("step %u, ", m_step) + action;
  std::fprintf(stderr, "%.1f s: %s\n", m_player.seconds(), m_action.c_str());
}

void RandomPlayer::report(const std::string& kind, const std::string& what, bool isFailure) {
  if (!m_reported.insert(withoutNumbers(kind + what.substr(0, what.find(':')))).second) return;
  const std::string line = textf("%s (step %u): ", kind.c_str(), m_step) + what;
  // A seed doesn't fix the realm's timing, so a short run among other tests only notes it.
  if (isFailure && run().isChosen)
    m_player.check(line, false);
  else
    m_player.note(line);
}

// ---- Playing

void RandomPlayer::step() {
  if (m_onBadLine && below(10) == 0) return disturbLine();
  const size_t choice = below(100);
  if (choice < 12) {
    const auto& occasions = m_game.occasions;
    const RandomGame::Occasion& occasion = occasions[below(occasions.size())];
    describe(occasion.name);
    occasion.begin();
  } else if (choice < 14) {
    describe("another character");
    m_game.changeCharacter();
  } else if (choice < 26) {
    doubleClick(control());
  } else if (choice < 34) {
    const Control pressed = control();
    describe("an impatient second press on " + labelOf(*pressed.node));
    m_player.tapAt(pressed.center);
    m_player.input.wait(kImpatience);
    m_player.tapAt(pressed.center);
  } else if (choice < 40) {
    const Control pressed = control();
    const char* const text = kTexts[below(std::size(kTexts))];
    describe("typing '" + std::string(text) + "' at once after " + labelOf(*pressed.node));
    m_player.tapAt(pressed.center);
    m_player.input.type(text);
    m_player.input.pressReturn();
  } else if (choice < 47) {
    const Control first = control(), second = control();
    describe(labelOf(*first.node) + ", and at once " + labelOf(*second.node));
    m_player.tapAt(first.center);
    m_player.tapAt(second.center);
  } else if (choice < 52) {
    const Vec2 at = anywhere();
    describe(textf("a tap at %.0f, %.0f", at.x, at.y));
    m_player.tapAt(at);
  } else if (choice < 58) {
    const Control from = control();
    const Vec2 to = anywhere();
    describe("dragging " + labelOf(*from.node) + textf(" to %.0f, %.0f", to.x, to.y));
    m_player.drag(from.center, to);
  } else if (choice < 61) {
    describe("the wheel");
    m_player.input.wheel(anywhere(), below(2) ? 3 : -3);
  } else {
    tapAndWatch(control());
  }
}

// Sometimes looks whether anything answers.
void RandomPlayer::tapAndWatch(const Control& control) {
  const std::string label = labelOf(*control.node);
  describe("a tap on " + label);
  const auto* const button = dynamic_cast<const Button*>(control.node);
  if (!button || !button->isEnabled() || below(4) != 0) return m_player.tapAt(control.center);

  const Node* const world = m_game.world();
  const Looks before = looksOfControls(world);
  m_player.input.wait(kAnswerSeconds);
  const Looks now = looksOfControls(world);
  requests();
  m_player.tapAt(control.center);
  const bool isTaken = app().touches.lastTaker() == control.node;
  m_player.input.wait(kAnswerSeconds);
  if (!isTaken || !m_game.isPlaying()) return;
  Looks after = looksOfControls(world);
  const auto changesAnyway = [&](const Node* node) {
    const auto found = before.find(node), next = now.find(node);
    return found == before.end() || next == now.end() || found->second != next->second;
  };
  const bool answers =
      after.size() != now.size() || std::ranges::any_of(after, [&](const auto& look) {
        const auto old = now.find(look.first);
        return old == now.end() || (old->second != look.second && !changesAnyway(look.first));
      });
  if (!answers && requests().empty()) report("no answer", label, false);
}

// The second click must not press what the first one has opened.
void RandomPlayer::doubleClick(const Control& control) {
  const std::string label = labelOf(*control.node);
  describe("a double click on " + label);
  const Node* const ground = m_game.ground();
  const std::string first = textAt(control.center, ground);
  const float start = m_player.seconds();
  m_player.tapAt(control.center);
  const WeakPtr<const Node> taker = app().touches.lastTaker();
  m_player.input.wait(kSecondClick);
  const std::string second = textAt(control.center, ground);
  requests();
  // A busy machine may be too slow, and a slow line may bring what the first press has sent only now.
  const bool isClear = m_player.seconds() - start < kDoubleClick && !m_onBadLine;
  m_player.tapAt(control.center);
  const bool isSameKey = taker && taker.get() == app().touches.lastTaker() &&
                         dynamic_cast<const Button*>(taker.get()) != nullptr;
  if (!isClear || isSameKey || second == first || second.empty() || label.find(second) != std::string::npos)
    return;
  m_player.input.wait(kAnswerSeconds);
  std::string steps;
  for (const std::string& step : requests()) steps += " " + step;
  if (!steps.empty())
    report("double click", label + ": then it pressed '" + second + "', which sent" + steps, true);
}

void RandomPlayer::disturbLine() {
  constexpr int kDelays[] = {0, 150, 400};  // milliseconds
  constexpr int kPause = 5000;
  const size_t choice = below(6);
  if (choice < 4) {
    const int delay = kDelays[below(std::size(kDelays))];
    describe(textf("the line takes %d ms", delay));
    m_player.tell("line " + std::to_string(delay));
  } else if (choice == 4) {
    describe("the line pauses");
    m_player.tell("line " + std::to_string(kPause));
    m_player.input.wait(kAnswerSeconds);
    m_player.tell("line 150");
  } else {
    describe("the line is cut");
    m_player.tell("drop");
  }
}

Vec2 RandomPlayer::anywhere() {
  const Size screen = app().screen.visibleSize();
  return {static_cast<float>(below(static_cast<size_t>(screen.width))),
          static_cast<float>(below(static_cast<size_t>(screen.height)))};
}

// Prefers what has just appeared, and the controls that are drawn last, as those of the front window are.
Control RandomPlayer::control() {
  constexpr unsigned kNew = 3;  // steps
  std::vector<Control> controls = controlsOnScreen(m_game.world());
  if (controls.empty()) return {app().scenes.running(), anywhere()};
  std::map<const Node*, unsigned> seen;
  std::vector<Control> appeared;
  for (const Control& control : controls) {
    const auto known = m_seenSince.find(control.node);
    seen[control.node] = known == m_seenSince.end() ? m_step : known->second;
    if (seen[control.node] + kNew > m_step) appeared.push_back(control);
  }
  m_seenSince = std::move(seen);
  if (!appeared.empty() && below(3) > 0) controls = appeared;
  return controls[std::max({below(controls.size()), below(controls.size()), below(controls.size())})];
}

// ---- Looking for what has gone wrong

std::vector<std::string> RandomPlayer::requests() {
  std::vector<std::string> steps = lines(m_player.tell("requests " + m_game.ownName()));
  std::erase_if(steps, isRoutine);
  return steps;
}

void RandomPlayer::inspect() {
  if (m_onBadLine) m_player.tell("line 0");
  enter();
  for (const std::string& difference : m_comparison.differences()) report("difference", difference, true);
  for (const std::string& note : lines(m_player.tell("ledger"))) {
    if (note.starts_with("twice "))
      report("paid twice", note, false);
    else if (note.starts_with("for nothing "))
      report("paid for nothing", note, false);
    else if (note.starts_with("unexplained "))
      report("goods", note, true);
    else
      std::fprintf(stderr, "ledger: %s\n", note.c_str());
  }
  inspectFreedom();
}

// Another player may ask something in between, or kill the monster first.
bool RandomPlayer::worksAtLast(bool (RandomGame::*ability)()) {
  constexpr int kTries = 3;
  for (int i = 0; i < kTries && m_game.isPlaying(); ++i) {
    if (i > 0) closeWindows(m_player);
    if ((m_game.*ability)()) return true;
  }
  return !m_game.isPlaying();
}

void RandomPlayer::inspectFreedom() {
  m_game.keepRunning();
  closeWindows(m_player);
  if (!m_game.isPlaying()) return;
  constexpr std::pair<const char*, bool (RandomGame::*)()> kAbilities[] = {{"revive", &RandomGame::canRevive},
                                                                           {"speak", &RandomGame::canSpeak},
                                                                           {"walk", &RandomGame::canWalk},
                                                                           {"fight", &RandomGame::canFight}};
  for (const auto& [name, works] : kAbilities) {
    const bool hasWorked = worksAtLast(works);
    if (const std::string wrong = m_game.wrongWords(); !wrong.empty()) report("chat", wrong, true);
    if (hasWorked || !m_game.isPlaying()) continue;
    m_player.picture(textf("can't %s", name));
    return report("stuck", std::string("the character can't ") + name, true);
  }
}

}  // namespace tour
