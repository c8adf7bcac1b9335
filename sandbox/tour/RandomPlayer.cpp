#include "sandbox/tour/RandomPlayer.h"

#include <cstdio>
#include <limits>
#include <sstream>

#include "engine/scene/Touches.h"
#include "engine/widget/Finder.h"

namespace tour {
namespace {

constexpr unsigned kDefaultSeed = 1, kDefaultSteps = 50;
constexpr unsigned kStepsBetweenInspections = 25;
constexpr float kDoubleClick = 0.35f, kImpatience = 0.35f;
constexpr float kAnswerSeconds = 0.4f;  // some keys only flash, for half a second
constexpr float kPause = 5;             // seconds without an answer
constexpr float kArrives = 3;           // the same, until what the server takes and puts elsewhere is there
// How messages begin that nothing is chosen: boxes, and lines of the chat.
constexpr const char *kNothingChosen = "Chưa chọn", *kChooseFirst = "Hãy chọn";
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

// What the client sends by itself, also in automatic play and after a revival.
bool isRoutine(const std::string& step) {
  static const std::set<std::string> kRoutine{
      "ping",           "offline-report",   "time",
      "move",           "map-loaded",       "cast",
      "select",         "pick-up",          "older-ping",
      "older-walk",     "older-run",        "older-values",
      "older-cast",     "older-ask-object", "older-ask-figure",
      "older-pick-up",  "older-pk-mode",    "mail-list",
      "team-positions",
  };
  return kRoutine.contains(step);
}

// What automatic play asks for, also on its errands in town, and the automatic star upgrade.
bool isOfAutomaticPlay(const std::string& step) {
  static const std::set<std::string> kAutomatic{
      "use-item",          "sit",
      "older-use-item",    "older-sit",
      "older-ride",        "older-talk",
      "older-answer",      "older-buy",
      "older-sell",        "older-repair",
      "older-move-item",   "older-unlock-storage",
      "older-store-money", "older-script",
      "older-team-create", "older-team-invite",
      "older-team-kick",   "older-team-accept",
      "older-team-answer", "older-say",
      "star-up",           "outfits",
  };
  return kAutomatic.contains(step);
}

// The client asks for these by itself, such as after an entry or when the guild's funds change. They change
// nothing.
bool isQuestion(const std::string& step) {
  return step == "older-task-value" || step == "older-channel" || step == "older-guild-info" ||
         step == "older-team";
}

// Sending these twice does no harm: they only ask for a list, or for what can happen only once.
bool isHarmlessTwice(const std::string& step) {
  static const std::set<std::string> kHarmless{
      "armies",
      "companion-data",
      "country-info",
      "delete-mail",
      "family-name",
      "family-vote",
      "guild-name",
      "guild-vote",
      "outfits",
      "quest-guide",
      "quest-states",
      "relive",
      "save-outfit",
      "shortcuts",
      "tax",
      "view-character",
      "waiting-pets",
      "older-aura",
      "older-auto-play",
      "older-clear-quick",
      "older-decide-trade",
      "older-entered",
      "older-lock-storage",
      "older-revive",
      "older-sit",
      "older-stall-name",
      "older-talk",
      "older-team-create",
      "older-team-invite",
      "older-team-leave",
  };
  return isRoutine(step) || isQuestion(step) || kHarmless.contains(step) || step.starts_with("rank-") ||
         step.ends_with("-ask-to-found");
}

std::string withoutHarmless(const std::string& requests) {
  std::istringstream steps(requests);
  std::string left;
  for (std::string step; steps >> step;)
    if (!isHarmlessTwice(step)) left += " " + step;
  return left;
}

// The client repeats these at a pace of its own, without waiting for the answer. A stall is opened with two
// requests, each of which also ends an offer to trade, and automatic play asks up to three times for the same
// item. Two kinds of potions that it buys may be the same one. What is new joins an equal stack, and so does
// what hasn't done so yet. Who can't trade now refuses each question. Automatic play answers a coachman's
// question again if it comes late.
bool isRepeated(const std::string& step) {
  static const std::set<std::string> kRepeated{"use-item",          "older-use-item",   "sit",
                                               "open-stall",        "older-open-stall", "older-move-item",
                                               "older-sell",        "older-repair",     "older-buy",
                                               "split-item",        "trade-answer",     "team-positions",
                                               "older-trade-close", "older-ride",       "older-answer"};
  return kRepeated.contains(step);
}

// Numbers differ each time.
std::string withoutNumbers(std::string text) {
  std::erase_if(text, [](unsigned char c) { return std::isdigit(c); });
  return text;
}

}  // namespace

RandomPlayer::Run RandomPlayer::run() {
  return {.seed = setting("TOUR_SEED", kDefaultSeed),
          .steps = setting("TOUR_STEPS", kDefaultSteps),
          .isChosen = std::getenv("TOUR_SEED") != nullptr};
}

std::string RandomPlayer::Run::text() const { return textf("TOUR_SEED=%u TOUR_STEPS=%u", seed, steps); }

RandomPlayer::RandomPlayer(Player& player, RandomGame& game, unsigned seed, RandomLine line)
    : m_player(player), m_game(game), m_random(seed), m_line(line), m_comparison(player) {
  game.seed(seed);
  if (line.delayMs > 0) player.tell(textf("line %d", line.delayMs));
  constexpr int kUsual = 500;  // milliseconds, for which all waits have room
  constexpr int kAnswers = 2;  // a new map is loaded first, and then its figures come
  player.lineSeconds = static_cast<float>(std::max(line.delayMs - kUsual, 0) * kAnswers) / 1000;
}

void RandomPlayer::play(unsigned steps) {
  m_player.tell("ledger");
  while (m_step < steps) act(&RandomPlayer::step);
}

void RandomPlayer::playFor(float seconds) {
  m_player.tell("ledger");
  m_end = m_player.seconds() + seconds;
  while (m_player.seconds() < m_end) act(&RandomPlayer::stepOrHunt);
}

void RandomPlayer::act(void (RandomPlayer::*choose)()) {
  ++m_step;
  enter();
  m_game.keepRunning();
  unlessLineIsLost(choose);
  watchGear(false);
  if (m_game.isPlaying() && !m_line.isBad) {
    m_comparison.look(m_action);
    // On a slow line the echoes of two pings are further apart than the silence that the client allows.
    if (m_game.isServerSilent())
      report("silence", "the client takes the server for silent", m_player.lineSeconds == 0);
  }
  if (m_step % kStepsBetweenInspections == 0) unlessLineIsLost(&RandomPlayer::inspect);
}

// Then the game may end in the middle of anything, and the client notices it later; the next step begins with
// a login.
void RandomPlayer::unlessLineIsLost(void (RandomPlayer::*action)()) {
  try {
    (this->*action)();
  } catch (const std::exception&) {
    constexpr float kNotices = 20;  // seconds
    if (!m_line.isBad || !m_player.holdsWithin(kNotices, [this] { return !m_game.isPlaying(); })) throw;
  }
}

void RandomPlayer::enter() {
  constexpr float kLogin = 120;  // seconds
  const float usual = std::exchange(m_player.patience, kLogin);
  if (!m_game.isPlaying()) {
    m_game.enter();
    m_gear = {};
  }
  m_player.patience = usual;
}

void RandomPlayer::describe(const std::string& action) {
  m_action = textf("step %u, ", m_step) + action;
  std::fprintf(stderr, "%.1f s: %s\n", m_player.seconds(), m_action.c_str());
}

void RandomPlayer::report(const std::string& kind, const std::string& what, bool isFailure) {
  if (!m_reported.insert(withoutNumbers(kind + what.substr(0, what.find(':')))).second) return;
  m_failures += isFailure;
  const std::string line = textf("%s (step %u): ", kind.c_str(), m_step) + what;
  // In real time a seed doesn't fix the realm's timing, so a short run among other tests only notes it.
  if (isFailure && (run().isChosen || m_end > 0))
    m_player.check(line, false);
  else
    m_player.note(line);
}

// ---- Playing

void RandomPlayer::stepOrHunt() {
  constexpr size_t kStepsBetweenHunts = 15;
  const float start = m_player.seconds();
  if (below(kStepsBetweenHunts) > 0 || m_hunted > start / 2) return step();  // half of the time
  closeWindows(m_player);
  if (m_game.isPlaying()) hunt();
  m_hunted += m_player.seconds() - start;
}

// As players do overnight, or while they look at something else.
void RandomPlayer::hunt() {
  constexpr float kMinutes[] = {1, 3, 10, 60};
  constexpr float kLongestIdle = 60;  // seconds
  const float minutes = kMinutes[std::min(below(std::size(kMinutes)), below(std::size(kMinutes)))];
  m_game.beginHunt();
  m_player.input.wait(kArrives);  // what the step before has asked for
  watchGear(false);
  describe(textf("automatic play for %.0f minutes: ", minutes) + m_game.situation());
  constexpr float kPauses[] = {5, 30, 90};  // between acts; after a long one it shows whether he goes on
  const bool isLeftAlone = below(3) == 0;
  std::string deeds, words, known;  // `known`: the words before his last deed
  Vec2 place;
  float since = m_player.seconds(), nextAct = since + kPauses[0];  // a slow line may still bring him there
  for (const float end = std::min(since + minutes * 60, m_end);
       m_player.seconds() < end && m_game.isPlaying();) {
    m_player.input.wait(1);
    watchGear(true);
    if (!isLeftAlone && m_player.seconds() >= nextAct) {
      answerAll();  // each act is only tried once
      if (const std::string wrong = m_game.actDuringHunt(); !wrong.empty())
        // On a slow line he acts on what has changed already.
        report("by hand", wrong + ": " + m_game.situation(), m_player.lineSeconds == 0);
      if (m_game.isPlaying()) deeds = m_game.deeds();  // his own are none of automatic play
      watchGear(false);
      since = m_player.seconds();
      nextAct = since + kPauses[below(std::size(kPauses))];
    }
    if (!m_game.canRevive() || !m_game.isPlaying()) return;
    const std::string before = std::exchange(words, m_game.words());
    const bool hasActed = std::exchange(deeds, m_game.deeds()) != deeds;
    if (hasActed) known = before;
    if (const bool hasMoved = std::exchange(place, m_game.place()) != place;
        hasActed || hasMoved || words != known || !m_game.isHunting())
      since = m_player.seconds();
    else if (m_player.seconds() - since > kLongestIdle)
      // Over a slow line, the answer to its last deed may come after it has said why.
      return report("idle", "automatic play does nothing and doesn't say why: " + m_game.situation(),
                    m_player.lineSeconds == 0);
  }
}

// Automatic play may only sell or throw away what it has found itself, and sell what the player had when he
// entered the game.
void RandomPlayer::watchGear(bool isAlone) {
  if (!m_game.isPlaying()) return;
  const Belongings before = std::exchange(m_gear, {m_game.name(), m_game.gear(), m_game.isAutomatic()});
  if (before.owner != m_gear.owner) {
    m_found.clear();
    for (const auto& [id, name] : m_gear.things) m_found.insert(id);
    return;
  }
  for (const auto& [id, name] : m_gear.things)
    if (!before.things.contains(id) && (before.isAutomatic || m_gear.isAutomatic)) m_found.insert(id);
  for (const auto& [id, name] : before.things) {
    if (!isAlone || m_gear.things.contains(id) || m_found.contains(id)) continue;
    const bool isBack =
        m_player.holdsWithin(kArrives, [&] { return !m_game.isPlaying() || m_game.gear().contains(id); });
    if (!isBack) report("gear", "gone without his doing: " + name + ", " + m_game.situation(), true);
  }
  // A new thing may get the number of one that is gone.
  std::erase_if(m_found, [this](uint32_t id) { return !m_gear.things.contains(id); });
}

float RandomPlayer::answerSeconds() const {
  return kAnswerSeconds + static_cast<float>(m_line.delayMs) / 1000;
}

void RandomPlayer::step() {
  if (m_line.isBad && below(10) == 0) return disturbLine();
  const size_t choice = below(100);
  if (choice < 20) {
    const auto& occasions = m_game.occasions;
    const RandomGame::Occasion& occasion = occasions[below(occasions.size())];
    describe(occasion.name);
    occasion.begin();
    if (m_line.isBad && below(2) == 0) pauseLine(kPause);
  } else if (choice < 22) {
    describe("another character");
    m_game.changeCharacter();
    m_gear = {};
  } else if (choice < 34) {
    const Control pressed = control();
    pressTwice(pressed, pressed);
  } else if (choice < 42) {
    const Control pressed = control();
    describe("an impatient second press on " + labelOf(*pressed.node));
    m_player.tapAt(pressed.center);
    m_player.input.wait(kImpatience);
    m_player.tapAt(pressed.center);
  } else if (choice < 48) {
    const Control pressed = control();
    const char* const text = kTexts[below(std::size(kTexts))];
    describe("typing '" + std::string(text) + "' at once after " + labelOf(*pressed.node));
    m_player.tapAt(pressed.center);
    m_player.input.type(text);
    m_player.input.pressReturn();
  } else if (choice < 55) {
    const Control first = control(), next = nextTo(first);
    if (below(2) == 0) return pressTwice(first, next);
    describe("a tap on " + labelOf(*first.node));  // which may open a menu or a description
    const WeakPtr<const Node> still = next.node;
    m_player.tapAt(first.center);
    m_player.input.wait(answerSeconds());
    if (still) pressTwice(next, next);
  } else if (choice < 60) {
    const Vec2 at = anywhere();
    describe(textf("a tap at %.0f, %.0f", at.x, at.y));
    m_player.tapAt(at);
  } else if (choice < 66) {
    const Control from = control();
    const Vec2 to = anywhere();
    describe("dragging " + labelOf(*from.node) + textf(" to %.0f, %.0f", to.x, to.y));
    m_player.drag(from.center, to);
  } else if (choice < 69) {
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

  const Looks earlier = looksOfControls(m_game.world());
  m_player.input.wait(answerSeconds());
  const Answer answer = pressAndWatch(control.center, earlier);
  if (answer.taker == control.node && m_game.isPlaying() && !answer.isAny())
    report("no answer", label, false);
}

// What differs from `earlier` before the press changes anyway, and is no answer, unless it then looks as it
// did earlier: the tab that had been open until the first of two presses, for example.
RandomPlayer::Answer RandomPlayer::pressAndWatch(Vec2 place, const Looks& earlier) {
  const Node* const world = m_game.world();
  const Looks now = looksOfControls(world);
  requests();
  Answer answer{.pressed = m_player.seconds(), .isIgnored = app().touches.ignores(place)};
  const auto listRequests = [&](bool isAtOnce) {
    for (const std::string& step : requests()) {
      answer.requests += " " + step;
      if (isAtOnce) answer.atOnce += " " + step;
    }
  };
  m_player.input.press(place);
  listRequests(false);
  m_player.input.lift();
  listRequests(true);
  m_player.input.wait(0);
  answer.taker = app().touches.lastTaker();
  m_player.input.wait(answerSeconds());
  listRequests(false);
  const Looks after = looksOfControls(world);
  const auto changesAnyway = [&](const Node* node) {
    const auto found = earlier.find(node), next = now.find(node);
    return found == earlier.end() || next == now.end() ||
           (found->second != next->second && found->second != after.at(node));
  };
  for (const auto& [node, look] : after) {
    const auto old = now.find(node);
    if (old != now.end() && old->second == look) continue;
    answer.changed.insert(node);
    if (old == now.end() || !changesAnyway(node)) answer.answers.insert(node);
  }
  answer.isSeen = after.size() != now.size() || !answer.answers.empty();
  return answer;
}

// At a person's speed. The second press must not hit what the first one has opened, and must not be lost on
// something that was there all the time and that the first one hasn't pressed.
void RandomPlayer::pressTwice(const Control& first, const Control& next) {
  const float pause = 0.03f + 0.01f * static_cast<float>(below(15));  // looking takes some time, too
  const std::string label = labelOf(*first.node), nextLabel = labelOf(*next.node);
  const bool isSamePlace = first.node == next.node;
  describe(isSamePlace ? "a double click on " + label : label + ", and quickly " + nextLabel);
  const Node* const ground = m_game.ground();
  const WeakPtr<const Node> wanted = next.node;
  const bool wasSeen = dynamic_cast<const Widget*>(next.node) && engine::isUncovered(*next.node);
  const std::string before = textAt(next.center, ground);
  const Looks earlier = looksOfControls(m_game.world());
  // The step before may have pressed there.
  m_player.holdsWithin(1, [&] {
    const auto& touches = app().touches;
    return !touches.isSecondClick(first.center) && !touches.ignores(first.center) &&
           !touches.ignores(next.center);
  });
  const float start = m_player.seconds();
  m_player.tapAt(first.center);
  const Node* const firstTaker = app().touches.lastTaker();
  const bool isKey = dynamic_cast<const Button*>(firstTaker) != nullptr;
  const bool isPressedOnce =
      (isKey || dynamic_cast<const CheckBox*>(firstTaker)) && !m_game.isForQuickPresses(*firstTaker);
  m_player.input.wait(pause);
  const std::string now = textAt(next.center, ground);
  const auto& touches = app().touches;
  // What has just appeared takes no press yet.
  const bool isNew = touches.ignores(next.center) && !touches.isSecondClick(next.center);
  const bool isUntouched = !isSamePlace && wasSeen && wanted && wanted.get() != firstTaker && now == before &&
                           !isNew && engine::isUncovered(*wanted.get());
  // By the next page, which nobody has read so soon, or by what lay behind its box.
  const bool isReplaced = !isSamePlace && (!wanted || !wanted->onStage() || !wanted->isShown());
  const std::string words = m_game.isPlaying() ? m_game.words() : "";
  const auto complains = [this] { return m_player.sees(kNothingChosen) || m_player.sees(kChooseFirst); };
  // The words that were pressed may be hidden for a moment.
  const bool hasComplained =
      complains() || label.find(kNothingChosen) != std::string::npos || !m_game.isPlaying();
  const Answer answer = pressAndWatch(next.center, earlier);
  // A slow line may bring what the first press has sent only now.
  if (m_line.isBad || m_line.delayMs > 0 || !m_game.isPlaying()) return;
  if (isUntouched) {
    // A window that has opened meanwhile takes the press rightly, and lists and fields show little.
    // During automatic play, its requests hide what the press has sent.
    const bool mayBeLost =
        !m_game.isAutomatic() &&
        (answer.isIgnored || (answer.taker == wanted.get() && dynamic_cast<const Button*>(wanted.get())));
    if (mayBeLost && !answer.isAny() && wanted && answersSlowly(*wanted.get(), answer))
      report("lost press", nextLabel + ", quickly after " + label, true);
    return;
  }
  const bool isQuick = answer.pressed - start < kDoubleClick;  // a busy machine may be too slow
  if (isSamePlace && isQuick && !answer.isIgnored && answer.taker == firstTaker) {
    // The press may only have brought an old line to view.
    const bool hasNewWords = m_player.sees(kNothingChosen) || m_game.words() != words;
    // Automatic play tells by itself that no potion is chosen.
    if (!hasComplained && complains() && hasNewWords && !m_game.isAutomatic())
      report("double click", label + ": its second half said that nothing is chosen", true);
    if (const std::string again = withoutHarmless(answer.atOnce); isPressedOnce && !again.empty())
      report("double click", label + ": its second half sent" + again, m_game.isDoubleClickOnePress());
  }
  const std::string sent = withoutHarmless(answer.requests);
  const bool isOpened = isSamePlace || !earlier.contains(answer.taker);
  // The client reacts to the answer to the first press by itself.
  if (isReplaced || answer.isIgnored || !isQuick || !isOpened || (isKey && answer.taker == firstTaker) ||
      now == before || now.empty() || label.find(now) != std::string::npos || sent.empty())
    return;
  report("double click", label + ": then it pressed '" + now + "', which sent" + sent, true);
}

// Some keys have nothing to do at the moment, and much changes without any key. Where both of two quick
// presses change the same text, as digits do, the second one has been taken.
bool RandomPlayer::answersSlowly(const Node& node, const Answer& quick) {
  const RefPtr<Node> kept = const_cast<Node*>(&node);
  constexpr int kPresses = 2;
  bool isSure = false;  // notices vanish by themselves, perhaps after each press
  for (int i = 0; i < kPresses; ++i) {
    const std::optional<Looks> steady = steadyLooks();
    if (!steady || !engine::isUncovered(node) || !requests().empty()) return false;  // or it was only late
    const Answer slow = pressAndWatch(engine::centerOf(node), *steady);
    const auto isCommon = [&](const Node* changed) { return quick.changed.contains(changed); };
    if (!slow.isAny() || std::ranges::any_of(slow.answers, isCommon)) return false;
    if (!engine::isUncovered(node)) return true;  // by what it has opened
    isSure |= !slow.answers.empty() || !slow.requests.empty();
  }
  return isSure;
}

// Of the controls that don't change by themselves; nothing if too much happens to tell.
std::optional<Looks> RandomPlayer::steadyLooks() {
  constexpr int kLooks = 4;
  const Looks first = looksOfControls(m_game.world());
  Looks steady = first;
  for (int i = 0; i < kLooks; ++i) {
    m_player.input.wait(answerSeconds());
    const Looks now = looksOfControls(m_game.world());
    if (now.size() != first.size()) return std::nullopt;
    std::erase_if(steady, [&](const auto& look) {
      const auto found = now.find(look.first);
      return found == now.end() || found->second != look.second;
    });
  }
  return steady;
}

// Stalls the connection for some seconds without a press. So whatever is sent meanwhile comes from the
// client.
void RandomPlayer::pauseLine(float waits) {
  m_player.tell(textf("line %.0f", kPause * 1000));
  m_player.input.wait(waits);
  m_player.tell("line 150");
}

void RandomPlayer::disturbLine() {
  // The client acts at once.
  static const std::set<std::string> kNeverAnswered{"add-points", "reset-attributes", "ride",
                                                    "wear-title", "remove-title",     "older-price",
                                                    "older-sit",  "older-store-money"};
  constexpr int kDelays[] = {0, 150, 400};  // milliseconds
  const size_t choice = below(8);
  if (choice < 4) {
    const int delay = kDelays[below(std::size(kDelays))];
    describe(textf("the line takes %d ms", delay));
    m_player.tell("line " + std::to_string(delay));
  } else if (choice == 4) {
    describe("the line pauses");
    pauseLine(answerSeconds());
  } else if (choice < 7) {
    describe("the next request of each kind gets no answer");
    for (const std::string& step : m_asked)
      if (!kNeverAnswered.contains(step)) m_player.tell(step + " silent times 1");
  } else {
    describe("the line is cut");
    m_player.tell("drop");
  }
}

void RandomPlayer::answerAll() {
  for (const std::string& step : m_asked) m_player.tell(step + " well");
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
  std::map<const Node*, Seen> seen;
  std::vector<Control> appeared;
  for (const Control& control : controls) {
    const auto known = m_seen.find(control.node);
    const bool isKnown = known != m_seen.end() && known->second.control;
    const unsigned since = isKnown ? known->second.since : m_step;
    seen[control.node] = {control.node, since};
    if (since + kNew > m_step) appeared.push_back(control);
  }
  m_seen = std::move(seen);
  if (!appeared.empty() && below(3) > 0) controls = appeared;
  return controls[std::max({below(controls.size()), below(controls.size()), below(controls.size())})];
}

// The nearest one beside it, or the same if there is no other.
Control RandomPlayer::nextTo(const Control& control) {
  Control nearest = control;
  float least = std::numeric_limits<float>::max();
  for (const Control& other : controlsOnScreen(m_game.world())) {
    const float distance = other.center.distance(control.center);
    if (distance >= least || other.node->covers(control.center) || control.node->covers(other.center) ||
        !engine::isUncovered(*other.node))
      continue;
    least = distance;
    nearest = other;
  }
  return nearest;
}

// ---- Looking for what has gone wrong

std::vector<std::string> RandomPlayer::requests() {
  std::vector<std::string> steps = lines(m_player.tell("requests " + m_game.ownName()));
  std::erase_if(steps, isRoutine);
  m_asked.insert(steps.begin(), steps.end());
  std::erase_if(steps, isQuestion);
  if (m_game.isPlaying() && m_game.isAutomatic()) std::erase_if(steps, isOfAutomaticPlay);
  return steps;
}

void RandomPlayer::inspect() {
  if (m_line.isBad) m_player.tell("line 0");
  answerAll();
  enter();
  for (const std::string& difference : m_comparison.differences()) report("difference", difference, true);
  constexpr std::string_view kAgain = "again ";
  for (const std::string& note : lines(m_player.tell("ledger"))) {
    const std::string again = note.starts_with(kAgain) ? note.substr(kAgain.size()) : "";
    if (isHarmlessTwice(again) || isRepeated(again)) continue;
    if (note.starts_with("twice "))
      report("paid twice", note, false);
    else if (note.starts_with("for nothing "))
      report("paid for nothing", note, false);
    else if (!again.empty())
      report("asked again", again, true);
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
