#pragma once
#include "older/windows/kit/OlderDialog.h"

// Asks for the account's second password, which deleting a character needs. It is stored nowhere.
class SecondPassword : public OlderDialog {
 public:
  static SecondPassword* create(const std::string& role, std::function<void(const std::string&)> confirmed);
  bool init(const std::string& role, std::function<void(const std::string&)> confirmed);
};
