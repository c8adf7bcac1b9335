#include "older/world/player/ChatRequests.h"

#include <cstddef>

#include "older/world/messages/Senders.h"
#include "older/world/shell/Calls.h"
#include "protocol/older/ChatLines.h"
#include "protocol/older/SendOlder.h"

namespace {

constexpr int kOwnSpeaker = -1;

// What a line says of its own length: all that follows its kind.
template <class Record>
uint16_t innerLength(const std::string& text) {
  return static_cast<uint16_t>(sizeof(Record) - offsetof(Record, inner) + text.size());
}

bool findChannel(const request::FindChannel& wanted) {
  return sendOlder(AskChannel{.subKind = ChannelRequest::kAsk, .name = fixedText<32>(wanted.name)});
}
bool listen(const request::ListenToChannel& wanted) {
  return sendOlder(
      SubscribeChannel{.subKind = ChannelRequest::kSubscribe, .channel = wanted.channel, .on = wanted.on});
}

bool say(const request::Say& said) {
  return sendOlder(SayInChannel{.inner = innerLength<SayInChannel>(said.text),
                                .speaker = kOwnSpeaker,
                                .isPlayer = 1,
                                .channel = said.channel,
                                .link = said.link,
                                .cost = said.cost,
                                .size = static_cast<uint8_t>(said.text.size())},
                   said.text);
}
bool sayTo(const request::SayTo& said) {
  return sendOlder(SayPrivately{.inner = innerLength<SayPrivately>(said.text),
                                .speaker = kOwnSpeaker,
                                .receiver = fixedText<64>(said.player),
                                .link = said.link,
                                .size = static_cast<uint8_t>(said.text.size())},
                   said.text);
}

void command(const request::GmCommand& typed) { SendClientCmdGMCommand(typed.text.c_str()); }

constexpr AskRow kRows[] = {on<findChannel>(), on<listen>(), on<say>(), on<sayTo>(), on<command>()};

}  // namespace

extern const std::span<const AskRow> kChatRequests = kRows;
