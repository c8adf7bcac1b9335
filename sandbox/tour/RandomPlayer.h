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

  // `onBadLine`: with delays, pauses and cuts.
  RandomPlayer(Player&, RandomGame&, unsigned seed, bool onBadLine = false);
  void play(unsigned steps);

 private:
  size_t below(size_t limit) { return m_random() % limit; }
  Vec2 anywhere();
  Control control();
  Control nextTo(const Control&);

  struct Answer {
    float pressed = 0;            // `Player::seconds` of the press
    const Node* taker = nullptr;  // only to compare: it may have gone
    bool isIgnored = false, isSeen = false;
    std::string requests;
    bool isAny() const { return !isIgnored && (isSeen || !requests.empty()); }
  };
  Answer pressAndWatch(Vec2, const Looks& earlier);
  bool answersSlowly(const Node&);
  std::optional<Looks> steadyLooks();

  void enter();
  void step();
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
  bool m_onBadLine;
  Comparison m_comparison;
  unsigned m_step = 0;
  std::map<const Node*, unsigned> m_seenSince;  // the step before which a control has appeared
  std::string m_action;
  std::set<std::string> m_reported;
};

}  // namespace tour
