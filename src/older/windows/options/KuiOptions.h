#pragma once
#include "older/windows/kit/OlderDialog.h"

struct DisplayOptions;

// Volumes, frame rate, and what of the world is shown. Every change holds at once.
class KuiOptions : public OlderDialog {
 public:
  // full: with the keys that need a game (reset, stay online without the player, log out)
  static KuiOptions* create(bool full) { return make<KuiOptions>(full); }
  bool init(bool full);

 private:
  struct Level;
  static const std::array<Level, 4> kLevels;
  static void apply(float DisplayOptions::* value);
  void addLevels(bool inGame);
  void addSwitches();
  void addMemoryBox();
  void addKeys(bool full);
  void delConfigCallBackFunc();
  void btnUyThacBackFunc();
  void btnLogoutBackFunc();
};
