#pragma once
#include <string>
#include <vector>

#include "engine/engine.h"

// A row of buttons above the mini chat, one for each saved equipment set. A tap puts the set on.
class DressupRow {
 public:
  struct Outfit {
    int index;  // of the set
    std::string name;
    bool worn;
    bool operator==(const Outfit&) const = default;
  };

  explicit DressupRow(Node& hud);
  void toggleDressupRow();
  void rebuildDressupRow();  // from the player's sets
  void refreshIfShown();     // rebuilds it only after a change, since a press ends with its button
  void showOutfits(const std::vector<Outfit>&);

 private:
  Node& m_hud;
  Node* m_row;
  std::vector<Outfit> m_shown;
};
