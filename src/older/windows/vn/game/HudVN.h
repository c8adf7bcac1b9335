/*
 * Gives the shared Hud its Vietnamese form by overriding its building and refreshing. The toolbar
 * switch is declared here without override, so a caller that holds a plain Hud has to cast to
 * HudVN first, as KgameWorldVN does.
 */
#pragma once
#include "older/windows/game/Hud.h"

class KuiStateSkillControlVN;
class KuiTopControlVN;

class HudVN : public Hud {
 public:
  using Hud::Hud;
  void build() override;
  float teamLeft() const override;  // beside the keys at the left edge
  void refresh(float seconds) override;
  void showMainSkill(const std::string& icon) override;
  void toggleToolbar();
  void showWaitingQuestions(size_t count);  // on the button that shows the next one

 private:
  void buildToolbar();
  void buildSides();
  void buildStick();
  void buildStatus();
  void refreshBars();
  void refreshSwitches();
  void showAutoPlay(bool runs);
  void showTarget();
  void refreshStatus();  // once a second

  // The status counter starts at a full second, so the once-a-second refresh is due from the
  // start.
  float m_sinceBars = 0, m_sinceStatus = 1;
  bool m_showsAutoPlay = false;
  int m_shownRun = -1, m_shownPk = -1, m_shownTrade = -1, m_shownTarget = 0;
  KuiTopControlVN* m_top = nullptr;
  KuiStateSkillControlVN* m_states = nullptr;
  Node* m_toolbar = nullptr;
  Button *m_hide = nullptr, *m_run = nullptr, *m_pk = nullptr, *m_trade = nullptr, *m_autoPlay = nullptr,
         *m_message = nullptr, *m_main = nullptr;
  Label *m_messageCount = nullptr, *m_status = nullptr, *m_experience = nullptr;
  Sprite* m_experienceBar = nullptr;
  engine::Gauge* m_battery = nullptr;
  // Weak, unlike the raw pointers above, so check it before use.
  WeakPtr<Node> m_mainIcon;
};
