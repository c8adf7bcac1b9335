#pragma once
#include <map>

#include "older/world/shell/CoreShell.h"
#include "sandbox/tour/Player.h"

namespace tour {

// Automatic play of the older game, for the random player.
class OlderHunt : private IClientCallback {
 public:
  ~OlderHunt() override;
  using Below = std::function<size_t(size_t)>;  // a random number below the given one

  explicit OlderHunt(Player& player) : m_player(player) {}
  void begin(const Below&);       // where he stands, with options chosen by chance
  std::string act(const Below&);  // something by hand meanwhile; returns what went wrong
  static bool isOn();
  static bool hasWork();  // in town, or where no monster is, there may be nothing to do
  static std::map<uint32_t, std::string> gear();  // wherever he keeps it
  static std::string deeds();
  int lines() const { return m_lines; }  // that may tell why he rests
  static std::string situation();

 private:
  void CoreDataChanged(const std::any& notice) override;

  std::string changeOptions(const Below&);
  std::string pressAttack(const Below&);
  std::string fightByHand(const Below&);
  std::string pressKey(const Below&, uint32_t monster);
  std::string throwAway(const Below&);
  std::string pickUp(const Below&);
  std::string meetEnemy(const Below&);
  std::string sell(const Below&);
  std::string answerQuestion(const Below&);
  void switchTo(bool automatic);

  Player& m_player;
  int m_lines = 0;
};

}  // namespace tour
