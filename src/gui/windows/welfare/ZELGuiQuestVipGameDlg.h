/*
 * Declares a window that is built once in init and afterwards shown, hidden and refreshed. Its
 * node pointers stay null until then, so refresh needs a completed init.
 */
#pragma once
#include "engine/engine.h"
#include "gui/kit/Widgets.h"

// The player's VIP level with its privileges, and the daily reward.
class ZELGuiQuestVipGameDlg : public Layer {
 public:
  static ZELGuiQuestVipGameDlg* create() { return make<ZELGuiQuestVipGameDlg>(); }
  bool init();

  void show();
  void hide() { setVisible(false); }
  void toggle() { kit::toggleWindow(*this); }
  void refresh();
  void onClaimReward();
  static uint32_t currentVipPoint();  // 0 outside the game

 private:
  void buildPanel();
  void buildPrivilegeList();
  void buildRewardPanel();
  void showReward(int level);

  // Screen units for one design unit; buildPanel sets it before the other builders read it.
  float m_panelScale = 1;
  Node* m_root = nullptr;
  Label* m_levelLabel = nullptr;
  LayerColor* m_progressBar = nullptr;
  Node* m_progressLine = nullptr;
  Node* m_nextLevelLine = nullptr;
  Sprite* m_rewardIconFrame = nullptr;
  Label* m_rewardNameLabel = nullptr;
};
