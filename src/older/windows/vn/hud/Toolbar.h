#pragma once
#include <array>

#include "engine/engine.h"

class KgameWorldVN;

struct ToolbarKey {
  const char* name;                      // of its pictures: "x.png" and, pressed, "x2.png"
  void (KgameWorldVN::*pressed)(Node*);  // null: only the hint
  float scale = 0;                       // 0: as all
};
extern const std::array<ToolbarKey, 9> kToolbarKeys;

// Without an action it shows the hint over `owner`.
Button* makeToolbarKey(const ToolbarKey&, float scale, Node& owner);
void showToolbarHint(Node& owner);  // a line of text that fades out
