#pragma once
#include "legacy/ui/kit/OlderDialog.h"

struct KUiJinDuTiaoInfo {  // what the server wants to be waited for
  std::string title;
  int id = 0;
  int seconds = 0;                     // below 1: 10
  std::array<std::string, 4> texts{};  // go back to the server; the last one is "1" to begin again each time
};
using nJinDuClient = KUiJinDuTiaoInfo;  // `Request::FinishProgress` sends it back

// A bar that fills and then reports to the server. A touch anywhere cancels it.
class KuiProgressbar : public OlderDialog {
 public:
  static KuiProgressbar* create(const KUiJinDuTiaoInfo& info) { return make<KuiProgressbar>(info); }
  bool init(const KUiJinDuTiaoInfo&);
  void addDialogData() override;
  void update(float) override;

 private:
  void touchedBeside(const Touch&) override { buttonCallBackFunc(); }

  nJinDuClient m_info;
  WeakPtr<Sprite> m_bar;
  int m_start = 0;  // seconds of the world's clock
};
