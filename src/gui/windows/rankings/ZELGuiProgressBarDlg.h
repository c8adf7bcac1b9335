#pragma once
#include "gui/ZELGameGuiManager.h"

// Times the work on the Imperial Temple. Only when the time runs out is the server told.
class ZELGuiProgressBarDlg : public Layer {
 public:
  static ZELGuiProgressBarDlg* create(ZEL_PROGRESSBAR_TYPE type) { return make<ZELGuiProgressBarDlg>(type); }
  bool init(ZEL_PROGRESSBAR_TYPE type) { return Layer::init() && initWithType(type); }

  void StartCountDown(float seconds);
  void ShutDown();  // cancels and hides
  static void shutDownAll();
  void hide() { setVisible(false); }
  void update(float dt) override;

 private:
  bool initWithType(ZEL_PROGRESSBAR_TYPE);
  void refreshBar();
  void OnTimeUp() const;

  ZEL_PROGRESSBAR_TYPE m_barType = PROGRESSBAR_DISMANTLE;
  float m_remaining = 0, m_total = 0;  // seconds
  bool m_running = false;
  LayerColor* m_barFill = nullptr;
  Label* m_timeLabel = nullptr;
};
