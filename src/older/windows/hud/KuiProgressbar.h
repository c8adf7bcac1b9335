#pragma once
#include "older/windows/kit/OlderDialog.h"
#include "older/world/shell/NoticeRecords.h"

// A bar that fills and then reports to the server. A touch anywhere cancels it.
class KuiProgressbar : public OlderDialog {
 public:
  static KuiProgressbar* create(const KUiJinDuTiaoInfo& info) { return make<KuiProgressbar>(info); }
  bool init(const KUiJinDuTiaoInfo&);
  void addDialogData() override;
  void update(float) override;

 private:
  void touchedBeside(const Touch&) override;

  nJinDuClient m_info;
  WeakPtr<Sprite> m_bar;
  int m_start = 0;  // seconds of the world's clock
};
