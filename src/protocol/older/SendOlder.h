#pragma once
// Sends messages of the older protocol to the older client's game server.
#include <functional>

#include "protocol/older/OlderMessage.h"

bool sendOlderBytes(std::string_view message);  // false: there is no connection, or it refused the message

bool canSendOlder();  // there is a connection

template <class Record>
bool sendOlder(const Record& record, std::string_view rest = {}) {
  return sendOlderBytes(olderBytes(record, rest));
}

// For tests: messages go to this function instead of the connection. An empty function ends that.
void redirectOlder(std::function<bool(std::string_view bytes)> sink);
