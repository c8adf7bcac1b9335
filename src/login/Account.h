#pragma once
// The player's last login, stored in "accinfo.ini" and the platform's password store.
#include <string>

#include "login/ServerInfo.h"

struct Account {
  std::string name, password;
  bool complete() const { return !name.empty() && !password.empty(); }
};

Account rememberedAccount();  // unknown values are empty
Account rememberedAccount(const std::string& name);
void rememberAccount(const Account&);

bool loadServerConfig(ServerInfo&);  // false if none is saved; the argument is then unchanged
void saveServerConfig(const ServerInfo&);
