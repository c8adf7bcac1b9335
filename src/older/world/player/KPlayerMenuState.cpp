/*
 * Loads a sprite name for each menu state that has a sign and returns it by state number.
 */
#include "older/world/player/KPlayerMenuState.h"

#include "core/settings/KTabFile.h"

int KPlayerMenuStateGraph::Init() {
  KTabFile table;
  if (!table.Load("\\settings\\npcres\\menustate.txt")) return 0;
  // State 0 keeps its empty name; state 1 is read from row 2.
  for (size_t state = 1; state < m_Sprites.size(); ++state) {
    char sprite[80] = "";
    table.GetString(static_cast<int>(state) + 1, 2, "", sprite, sizeof sprite);
    m_Sprites[state] = sprite;
  }
  return 1;
}

const std::string& KPlayerMenuStateGraph::GetStateSpr(int state) const {
  static const std::string kNone;
  return state >= 0 && state < MenuState::kCount ? m_Sprites[static_cast<size_t>(state)] : kNone;
}
