/*
 * Turns what the chat asks into packets for the server. Each `carryOut` fills one record from its
 * request and hands it to `sendOlder`, whose result it returns. The two that carry a spoken line
 * pass the text as a second argument, while a GM command goes through a sender of its own and
 * reports no result.
 */
#include "older/world/player/ChatRequests.h"

#include <cstddef>

#include "older/world/messages/Senders.h"
#include "protocol/older/ChatLines.h"
#include "protocol/older/SendOlder.h"

namespace {

constexpr int kOwnSpeaker = -1;

// What a line says of its own length: all that follows its kind.
template <class Record>
uint16_t innerLength(const std::string& text) {
  // Counts from `inner` itself to the end of the record, then adds the text. With `inner` at
  // offset 1 of a 20-byte record, a text of 5 bytes gives 20 - 1 + 5 = 24.
  return static_cast<uint16_t>(sizeof(Record) - offsetof(Record, inner) + text.size());
}

}  // namespace

bool request::carryOut(const FindChannel& wanted) {
  return sendOlder(AskChannel{.subKind = ChannelRequest::kAsk, .name = fixedText<32>(wanted.name)});
}
bool request::carryOut(const ListenToChannel& wanted) {
  return sendOlder(
      SubscribeChannel{.subKind = ChannelRequest::kSubscribe, .channel = wanted.channel, .on = wanted.on});
}

bool request::carryOut(const Say& said) {
  // `size` is a single byte, so a text must stay within 255 bytes for `size` and `inner` to agree.
  return sendOlder(SayInChannel{.inner = innerLength<SayInChannel>(said.text),
                                .speaker = kOwnSpeaker,
                                .isPlayer = 1,
                                .channel = said.channel,
                                .link = said.link,
                                .cost = said.cost,
                                .size = static_cast<uint8_t>(said.text.size())},
                   said.text);
}
bool request::carryOut(const SayTo& said) {
  return sendOlder(SayPrivately{.inner = innerLength<SayPrivately>(said.text),
                                .speaker = kOwnSpeaker,
                                .receiver = fixedText<64>(said.player),
                                .link = said.link,
                                .size = static_cast<uint8_t>(said.text.size())},
                   said.text);
}

void request::carryOut(const GmCommand& typed) { SendClientCmdGMCommand(typed.text.c_str()); }
