#pragma once
#include <functional>
#include <map>
#include <random>

#include "engine/engine.h"
#include "sandbox/tour/Player.h"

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
  virtual void logIn() = 0;                               // the same, but only until `entryKey` is shown
  virtual const char* entryKey() const = 0;               // enters with the chosen character
  virtual void keepRunning() {}                           // takes away what would end the program
  virtual void changeCharacter() = 0;                     // leaves; `enter` takes another one
  virtual std::string name() const = 0;                   // his own
  virtual std::string ownName() const { return name(); }  // as the realm's command `requests` takes it
  virtual bool isServerSilent() const = 0;                // so long that the client shows a spinner
  // What a character can always do once all windows are closed. Each returns whether it worked.
  virtual bool canRevive() = 0;  // or lives
  virtual bool canWalk() = 0;
  virtual bool canFight() = 0;
  virtual bool canSpeak() = 0;
  virtual std::string wrongWords() { return ""; }               // something in the chat that can't be right
  virtual bool isDoubleClickOnePress() const { return false; }  // except where `isForQuickPresses`
  virtual bool isForQuickPresses(const Node& key) const = 0;    // each press of a double click on it counts
  virtual std::map<uint32_t, std::string> gear() const = 0;     // all that he owns, by its number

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
  bool breaksOff = false;  // he leaves most of them in the middle

 protected:
  bool isEnough() { return breaksOff && below(3) == 0; }  // asked after each press of an occasion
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

  // For the tables of occasions, whose texts say NAME for the own character and OTHER for the partner.
  std::string named(std::string text) const;
  void happens(const std::string& command);  // in the realm, which may refuse it
  // Waits for one of "a|b", as `Player::tap` takes them, and taps it, in haste now and then. "field=text":
  // typed there, "+text": typed behind what the field in use has. False: nothing of it has appeared.
  bool pressSoon(const std::string& press, bool isHasty = true);
  virtual const Node* find(const std::string& what, size_t chance) const;  // `chance` chooses among several
  virtual void uncoverKeys() {}  // which may be hidden, or covered by a description

  // Taps around the middle of the screen. A first tap may only close something that has no key for it.
  bool canMove(const std::function<bool()>& hasMoved) const;

  Player& player;
  const RandomRole role;

 private:
  size_t m_account = 0;
  std::minstd_rand m_random;
};

}  // namespace tour
