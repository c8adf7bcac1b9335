#pragma once
#include <functional>
#include <optional>
#include <random>
#include <set>

#include "engine/engine.h"
#include "sandbox/tour/Comparison.h"
#include "sandbox/tour/Controls.h"

namespace tour {

struct RandomRole {
  std::vector<std::string> accounts;  // the first one begins; the others are for a change of character
  std::string partner;                // whom this one meets; may be a character of another client
};

// What the random player needs of each game.
class RandomGame {
 public:
  // Something to do that taps alone hardly ever lead to.
  struct Occasion {
    const char* name;
    std::function<void()> begin;
  };

  RandomGame(Player& user, RandomRole its, std::vector<Occasion> all)
      : occasions(std::move(all)), player(user), role(std::move(its)) {}
  virtual ~RandomGame() = default;
  void seed(unsigned number) { m_random.seed(number); }
  virtual bool isPlaying() const = 0;
  virtual const Node* world() const { return nullptr; }   // its children are no controls
  virtual const Node* ground() const { return world(); }  // holds what counts as one thing in a double click
  virtual void enter() = 0;                               // from wherever the client is
  virtual void keepRunning() {}                           // takes away what would end the program
  virtual void changeCharacter() = 0;                     // leaves; `enter` takes another one
  virtual std::string ownName() const = 0;                // as the realm's command `requests` takes it
  // What a character can always do once all windows are closed. Each returns whether it worked.
  virtual bool canRevive() = 0;  // or lives
  virtual bool canWalk() = 0;
  virtual bool canFight() = 0;
  virtual bool canSpeak() = 0;
  virtual std::string wrongWords() { return ""; }  // something in the chat that can't be right

  // Automatic play.
  virtual void beginHunt() {}                         // among monsters, with options chosen by chance
  virtual std::string actDuringHunt() { return ""; }  // something by hand; returns what went wrong
  virtual bool isAutomatic() const { return false; }  // it is on
  virtual bool isHunting() const { return false; }    // and there should be something to do
  virtual std::string deeds() const { return ""; }    // differs after each blow, thing and potion
  virtual Vec2 place() const { return {}; }
  virtual std::string words() const { return ""; }      // differs after each line that may tell why he rests
  virtual std::string situation() const { return ""; }  // for reports: options, place, target

  const std::vector<Occasion> occasions;

 protected:
  static constexpr float kAnswer = 20;  // seconds that a login may take before it is tried again
  // A step that the realm may refuse, or that the client prevents by going on by itself.
  void tryTo(const std::function<void()>& step) {
    constexpr float kPatience = 10;
    const float usual = std::exchange(player.patience, kPatience);
    try {
      step();
    } catch (const std::exception&) {
    }
    player.patience = usual;
  }
  const std::string& account() const { return role.accounts[m_account]; }
  void takeNextAccount() { m_account = (m_account + 1) % role.accounts.size(); }
  size_t below(size_t limit) { return m_random() % limit; }
  bool press(const std::string& what) const;  // false: it isn't on the screen
  // Taps around the middle of the screen. A first tap may only close something that has no key for it.
  bool canMove(const std::function<bool()>& hasMoved) const;

  Player& player;
  const RandomRole role;

 private:
  size_t m_account = 0;
  std::minstd_rand m_random;
};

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
  void disturbLine();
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
