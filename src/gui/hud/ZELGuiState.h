#pragma once
// The icons of the player's and the target's buffs and debuffs, each with its remaining time.
#include <map>
#include <string>

#include "engine/engine.h"

class ZELEntity;

class ZELGuiState : public Layer {
 public:
  struct StateIcon {
    Node* holder;
    Label* time;
    Gauge* sweep;  // grows as the state runs out
  };
  using StateRow = std::map<uint32_t, StateIcon>;  // by state id

  static ZELGuiState* create() { return make<ZELGuiState>(); }
  bool init();
  void onEnter() override;

  void updateStateIcons();
  void updateTargetStateIcons();
  const StateRow& playerRow() const { return m_playerRow; }
  const StateRow& targetRow() const { return m_targetRow; }
  static std::string formatRemain(int seconds);
  static float playerRowBottom();  // on the screen; what lies below must stay clear of it

 private:
  void onStateUpdated();
  // `anchor` is the upper left corner. `perLine` and `maxCount` of 0 mean no limit.
  void rebuildRow(StateRow&, const ZELEntity&, Vec2 anchor, int perLine, int maxCount, bool playerRow);
  StateIcon createIcon(int32_t iconFrame);
  static void refreshRowLabels(const StateRow&, const ZELEntity&);
  static void clearRow(StateRow&);

  StateRow m_playerRow, m_targetRow;
  uint32_t m_targetId = 0;
};
