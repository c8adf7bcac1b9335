#pragma once
#include "older/windows/kit/OlderDialog.h"
#include "older/world/shell/NoticeRecords.h"

// Three rewards to choose from. A touch beside them closes it without a choice.
class Kuilaotou : public OlderDialog {
 public:
  static Kuilaotou* create(const KUiReward& reward) { return make<Kuilaotou>(reward); }
  bool init(const KUiReward&);

 private:
  void touchedBeside(const Touch&) override { buttonCallBackFunc(); }
};
