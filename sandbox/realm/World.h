#pragma once
#include <list>
#include <map>

#include "sandbox/realm/Session.h"

namespace realm {

// What the login server hands over to the gateway. It is good once, for a minute.
struct Ticket {
  Account* account;
  DesKey key;
  Clock::time_point ends;
};

// All that handlers see. One thread runs them, so nothing here is locked.
struct World {
  Accounts accounts;
  uint16_t gatewayPort = 0;
  std::list<Session> sessions;
  std::map<std::pair<uint32_t, uint32_t>, Ticket> tickets;  // by the account's id and a secret number
};

}  // namespace realm
