#pragma once
#include "engine/engine.h"

// The character that the player has chosen: portrait, name, level and life. A tap opens what can be done with
// him.
class KuiPlayerSelFunVN : public Layer {
 public:
  // Null: there is no such character. `isTapped`: by the player; else it is only the target.
  static KuiPlayerSelFunVN* create(int npc, bool isTapped) { return make<KuiPlayerSelFunVN>(npc, isTapped); }
  bool init(int npc, bool isTapped);
  void update(float) override;
  void PlayerItemTurn(bool shows);

  // Nothing calls these.
  // What the menu has no keys for.
  void playerItemSellCallback();                            // looks at the character's stall
  void playerItemTeamCallback() { PlayerItemTurn(false); }  // teams are joined by invitation

 private:
  struct Action;
  static const Action kActions[];
  void show(int npc);

  int m_npc = 0;
  int m_target = 0;  // of the player's character: a new one is shown
  bool m_isTapped = false;
  uint32_t m_id = 0;  // of the character in that slot: another one may take its place
  WeakPtr<Node> m_panel, m_menu;
  WeakPtr<Sprite> m_portrait, m_life;
  WeakPtr<Label> m_name, m_level, m_lifeText;
  std::string m_picture;
};
