#pragma once
// Sends requests to the game server.
#include <atomic>
#include <functional>

#include "protocol/MessageBuilder.h"

// Fills in the header and returns false if nothing went out. The time stamp is the message clock if the
// record has `kStamped = true`; otherwise it stays as the caller set it, normally 0.
bool send(const MessageBuilder& message);

template <class Record>
  requires requires(Record record) { record.head; }
bool send(const Record& record, MessageId id = Record::kId) {
  return send(MessageBuilder(record, id));
}

// Whether a request could go out now.
bool isConnected();

// The time stamp of requests: the wall clock in milliseconds since the tick base. The game scene sets the
// base at the server's first time request and resets it to 0 when it starts. Any thread.
uint32_t messageClock();
void setMessageClockBase(uint64_t wallMs);
void stopMessageClock();  // there is no game scene any more: the time stamp is 0

// For tests: requests go to this function instead of the game connection. An empty function ends that.
using RequestSink = std::function<bool(std::string_view bytes)>;
void redirectRequests(RequestSink sink);
