#pragma once
#include <optional>
#include <random>
#include <set>

#include "engine/engine.h"
#include "sandbox/tour/Comparison.h"
#include "sandbox/tour/Controls.h"
#include "sandbox/tour/RandomGame.h"

namespace tour {

struct RandomLine {
  bool isBad = false;  // with changing delays, pauses, cuts and requests without an answer
  int delayMs = 0;
};

// Plays as people do: double clicks, impatient second presses, words typed at once, windows over windows,
// another character. Every now and then it looks whether something has gone wrong.
class RandomPlayer {
 public:
  // TOUR_SEED and TOUR_STEPS choose another or a longer run.
  struct Run {
    unsigned seed, steps;
    bool isChosen;  // by TOUR_SEED
    std::string text() const;
  };
  static Run run();

  RandomPlayer(Player&, RandomGame&, unsigned seed, RandomLine = {});
  void play(unsigned steps);
  // Also leaves automatic play alone for up to an hour. For a simulated clock.
  void playFor(float seconds);
  int failures() const { return m_failures; }  // that have been reported

 private:
  size_t below(size_t limit) { return m_random() % limit; }
  float answerSeconds() const;
  Vec2 anywhere();
  Control control();
  Control nextTo(const Control&);

  struct Answer {
    float pressed = 0;            // `Player::seconds` of the press
    const Node* taker = nullptr;  // only to compare: it may have gone
    bool isIgnored = false, isSeen = false;
    std::set<const Node*> changed, answers;  // all that looks different now; without what changes anyway
    std::string requests;
    std::string atOnce;  // of these, what the press itself has sent
    bool isAny() const { return !isIgnored && (isSeen || !requests.empty()); }
  };
  Answer pressAndWatch(Vec2, const Looks& earlier);
  bool answersSlowly(const Node&, const Answer& quick);
  std::optional<Looks> steadyLooks();

  void act(void (RandomPlayer::*choose)());
  void enter();
  void step();
  void stepOrHunt();
  void hunt();
  void tapAndWatch(const Control&);
  void pressTwice(const Control& first, const Control& next);
  void watchGear(bool isAlone);
  void pauseLine(float waits);
  void disturbLine();
  void answerAll();  // from now on
  void inspect();
  void unlessLineIsLost(void (RandomPlayer::*action)());
  void inspectFreedom();
  bool worksAtLast(bool (RandomGame::*ability)());
  std::vector<std::string> requests();

  void describe(const std::string& action);
  void report(const std::string& kind, const std::string& what, bool isFailure);

  Player& m_player;
  RandomGame& m_game;
  std::mt19937 m_random;
  const RandomLine m_line;
  Comparison m_comparison;
  unsigned m_step = 0;
  float m_end = 0;     // of `playFor`, as `Player::seconds`; 0: it plays in real time
  float m_hunted = 0;  // seconds of automatic play
  struct Belongings {
    std::string owner;
    std::map<uint32_t, std::string> things;
    bool isAutomatic = false;  // automatic play was on
  };
  Belongings m_gear;
  std::set<uint32_t> m_found;  // gear that it may sell
  struct Seen {
    WeakPtr<const Node> control;
    unsigned since = 0;  // the step before which it has appeared
  };
  std::map<const Node*, Seen> m_seen;
  std::string m_action;
  std::set<std::string> m_asked;  // the kinds of requests until now
  std::set<std::string> m_reported;
  int m_failures = 0;
};

}  // namespace tour
