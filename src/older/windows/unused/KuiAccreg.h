#pragma once
#include "older/windows/kit/OlderDialog.h"
#include "older/windows/unused/AccountRegistration.h"

// Makes a new account. Its server is named in "data/paklist.ini".
class KuiAccreg : public OlderDialog {
 public:
  static KuiAccreg* create() { return make<KuiAccreg>(); }
  bool init();
  void update(float) override;
  void mianLoginCallback();

 private:
  void say(const std::string& text);

  std::array<WeakPtr<EditBox>, 3> m_fields;  // account, password, second password
  std::optional<AccountRegistration> m_attempt;
};
