#pragma once
#include "engine/engine.h"

// Three buttons beside the PK key, one for each way to treat other players. A touch beside them closes it.
class KuiSelPKStateVN : public Layer {
 public:
  static KuiSelPKStateVN* create(Vec2 at) { return make<KuiSelPKStateVN>(at); }  // at: the lower left corner
  bool init(Vec2 at);

 private:
  void mainPkSwitchCallback(int mode);
};
