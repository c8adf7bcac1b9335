#pragma once
// Finds the handler of each message from the older client's game server.
#include <functional>
#include <span>

#include "core/Global.h"
#include "protocol/older/OlderMessage.h"

// The size of a message with its id; -1 if a 16-bit length follows the id, 0 for an unknown id. Ids below 65
// and above 254 are never looked up; for them the result is -1 too.
int olderSizeOf(uint8_t id);

// Cuts a frame into its messages. What follows an unknown id, or a message that doesn't lie whole in the
// frame, is dropped. An order to switch servers is the last message of its frame. `take` returns false to
// stop.
void eachMessage(const Message& frame, const std::function<bool(const Message&)>& take);

class KProtocolProcess {
 public:
  void ProcessNetMsg(const Message&);  // one whole message
};
extern Global<KProtocolProcess> g_ProtocolProcess;

// The tables, by subject.
extern const std::span<const OlderHandler> kFigureMessages;     // characters and monsters in sight
extern const std::span<const OlderHandler> kFigureCommands;     // what they do
extern const std::span<const OlderHandler> kObjectMessages;     // things on the ground
extern const std::span<const OlderHandler> kOwnMessages;        // the own character's values and skills
extern const std::span<const OlderHandler> kItemMessages;       // the player's items
extern const std::span<const OlderHandler> kSocialMessages;     // team, friends, PK, guild
extern const std::span<const OlderHandler> kTextMessages;       // texts by number
extern const std::span<const OlderHandler> kExtensionMessages;  // chat, friend lists
extern const std::span<const OlderHandler> kOlderGuildMessages;
extern const std::span<const OlderHandler> kSessionMessages;  // entry, pings, end
extern const std::span<const OlderHandler> kWindowMessages;   // what opens or fills a window
