#pragma once
#include "engine/engine.h"

// The toolbar as a layer of its own, for a screen without the game layer. Only bag, options and hint answer.
// Toolbar.cpp has the edition's toolbar.
class KUiPlayerBar : public Layer {
 public:
  static KUiPlayerBar* create() { return make<KUiPlayerBar>(); }
  bool init();
  void mItemsCallback();
  void mOptionsCallback();

 private:
  void replace(int tag, Node* dialog);
};
