#pragma once
// What the servers say about the countries of the game's world. Main thread.
#include <vector>

#include "login/LoginMessages.h"

class CCountry {
 public:
  static CCountry* const Singleton;

  void SetCountryList(const Message&);  // a stCountryInfoUserCmd with as many countries as it holds

  std::vector<stCountryInfoUserCmd::Country> m_countries;
};
