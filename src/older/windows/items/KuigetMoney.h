#pragma once
#include "older/windows/kit/OlderDialog.h"

// Asks how much money goes into the storage or comes out of it.
class KuigetMoney : public OlderDialog {
 public:
  static constexpr int kWithdraw = 0, kStore = 1;
  static KuigetMoney* create(int direction) { return make<KuigetMoney>(direction); }
  bool init(int direction);
  void getmoneyCallBackFunc();

 private:
  void cancel() { buttonCallBackFunc(); }
  int m_direction = 0;
  WeakPtr<EditBox> m_amount;
};
