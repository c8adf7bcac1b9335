#pragma once
// What "accinfo.ini" and the platform's password store remember of the player's last login.
#include <string>

#include "login/ServerInfo.h"

struct Account {
  std::string name, password;
  bool complete() const { return !name.empty() && !password.empty(); }
};

Account rememberedAccount();  // empty texts for what isn't known
void rememberAccount(const Account&);

bool loadServerConfig(ServerInfo&);  // false: none is remembered, the argument stays
void saveServerConfig(const ServerInfo&);
