#pragma once
#include "legacy/ui/kit/OlderDialog.h"
#include "world/shell/NoticeRecords.h"

// Three rewards to choose from. A touch beside them closes it without a choice.
class Kuilaotou : public OlderDialog {
 public:
  static Kuilaotou* create(const KUiReward& reward) { return make<Kuilaotou>(reward); }
  bool init(const KUiReward&);

 private:
  void touchedBeside(const Touch&) override { buttonCallBackFunc(); }
};
