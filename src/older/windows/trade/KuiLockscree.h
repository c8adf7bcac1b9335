#pragma once
#include "older/windows/kit/OlderDialog.h"

// Covers the screen, invisibly, while the player keeps a stall. Whoever opens it closes the stall when it
// ends.
class KuiLockscree : public OlderDialog {
 public:
  static KuiLockscree* create() { return make<KuiLockscree>(); }
  bool init();
  void tuoguanCallBackFunc();  // the stall goes on while the player is offline

 protected:
  ~KuiLockscree() override;
};
