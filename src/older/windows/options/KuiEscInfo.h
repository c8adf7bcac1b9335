#pragma once
#include "older/windows/kit/OlderDialog.h"

// The plain edition's menu: quit, another character, options, stay online without the player, back to the
// game.
class KuiEscInfo : public OlderDialog {
 public:
  static KuiEscInfo* create() { return make<KuiEscInfo>(); }
  bool init();

 private:
  void touchedBeside(const Touch&) override;
  void btnCallBackFunc(int tag);
};
