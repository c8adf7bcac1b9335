// The older chat. Channels come into being when a client asks for them by name.
#include "protocol/older/ChatLines.h"
#include "protocol/older/ItemViews.h"
#include "protocol/older/Login.h"
#include "protocol/older/Requests.h"
#include "sandbox/realm/CommonRules.h"
#include "sandbox/realm/Service.h"
#include "sandbox/realm/older/OlderBag.h"
#include "sandbox/realm/older/OlderFriends.h"
#include "sandbox/realm/older/OlderGuilds.h"
#include "sandbox/realm/older/OlderTalk.h"
#include "sandbox/realm/older/OlderTeams.h"
#include "sandbox/realm/older/OlderText.h"

namespace realm {
namespace {

constexpr char kNearby[] = "Nearby", kWorld[] = "World";
constexpr uint8_t kCostsMoney = 1;  // a ChannelNamed::cost
constexpr int kPrice = 10;          // the client says so, too

// Names are only added, never removed or moved, so an id that a client has been given keeps its
// meaning as long as the list lives.
struct Channels {
  // A channel's id is its place, from 1. Automatic play advertises in the first two.
  std::vector<std::string> names{kWorld, kNearby};
  // Finds the name or adds it: "World" is 1, "Nearby" is 2, and the first new name becomes 3.
  uint32_t idOf(const std::string& name) {
    const auto found = std::ranges::find(names, name);
    if (found != names.end()) return static_cast<uint32_t>(found - names.begin()) + 1;
    names.push_back(name);
    return static_cast<uint32_t>(names.size());
  }
  // An id that was never given out, 0 among them, yields an empty name instead of reading outside
  // the list.
  std::string nameOf(uint32_t id) const { return id >= 1 && id <= names.size() ? names[id - 1] : ""; }
};
// The channel names are shared by a world, while each player has a set of subscribed ids of his
// own.
constexpr Unsaved<Channels> kChannels;
constexpr Unsaved<std::set<uint32_t>> kSubscribed;

// Behind these the name has the number of the player's own group, or "NULL" if there is none.
constexpr std::string_view kTeam = "Team", kGuild = "Tong", kNoGroup = "NULL";
// Compared as whole names, unlike the team and guild channels, which are known by how their names
// begin.
constexpr const char* kOnlyHeard[] = {"System", "GM", "Gazette"};

// Returns the text to show the speaker, or nullptr if he may speak. The lack of a team or guild is
// tested before the subscription, so that he learns the more telling reason.
const char* refusalOf(OlderPlayer& speaker, uint32_t channel) {
  const std::string name = kChannels.of(speaker.world.base).nameOf(channel);
  if (std::ranges::count(kOnlyHeard, name) > 0) return "Không thể nói trên kênh này.";
  if (name.starts_with(kTeam) && teamNumber(speaker) < 0) return "Bạn chưa có tổ đội.";
  if (name.starts_with(kGuild) && !guildOf(speaker)) return "Bạn chưa có bang hội.";
  return kSubscribed.of(speaker).contains(channel) ? nullptr : "Kênh này chưa mở.";
}

// Who has left a group may still listen to its channel.
bool hears(OlderPlayer& listener, const OlderPlayer& speaker, uint32_t channel) {
  if (!kSubscribed.of(listener).contains(channel)) return false;
  const std::string name = kChannels.of(speaker.world.base).nameOf(channel);
  // Decided before the block list is asked: teammates hear each other in the team's channel even
  // if one has blocked the other.
  if (name.starts_with(kTeam)) return areTeammates(listener, speaker.id);
  if (hasBlocked(listener, speaker)) return false;
  if (name == kNearby) return listener.inSight.contains(speaker.id);
  // Channels that aren't a guild's are heard by whoever got this far. For a guild's, the speaker
  // must have one: otherwise two players without a guild would compare as equal.
  return !name.starts_with(kGuild) || (guildOf(speaker) && guildOf(speaker) == guildOf(listener));
}

void answerRequest(OlderPlayer& player, const ChannelRequest& request, const Message& message) {
  if (request.subKind == ChannelRequest::kAsk) {
    const auto question = readRecord<AskChannel>(message);
    if (!question) return;
    ChannelNamed answer{.subKind = ChannelNamed::kSubKind, .name = question->name};
    const std::string name = question->name.text();
    // A name that ends in "NULL" belongs to no group. It gets the private channel's id and stays
    // out of the list, so that players without a group don't end up sharing a channel.
    answer.channel = name.ends_with(kNoGroup) ? kPrivateChannel : kChannels.of(player.world.base).idOf(name);
    // Only tells the client of the cost. The money is taken in say(), line by line.
    if (name == kWorld) answer.cost = kCostsMoney;
    player.send(answer);
  } else if (const auto wish = readRecord<SubscribeChannel>(message)) {
    if (wish->on) {
      // The plus makes a temporary value of the record's field, since the set's functions take
      // references. Subscribing twice changes nothing.
      kSubscribed.of(player).insert(+wish->channel);
    } else {
      kSubscribed.of(player).erase(+wish->channel);
    }
  }
}

// Both limits are cut to what has arrived. If 20 bytes came and the text starts at 12, a claimed
// size of 30 yields 8 characters; a start beyond the end yields an empty text.
std::string lineOf(const Message& message, size_t at, size_t size) {
  const auto bytes = message.bytes();
  at = std::min(at, bytes.size());
  return {reinterpret_cast<const char*>(bytes.data()) + at, std::min(size, bytes.size() - at)};
}

// The speaker is passed over, as say() confirms his line to him with a record of its own.
void spread(OlderPlayer& speaker, uint32_t channel, uint32_t link, const std::string& text) {
  ChannelLine line{.channel = channel, .link = link, .size = static_cast<uint8_t>(text.size())};
  line.sender.set(speaker.name);
  for (OlderPlayer& other : speaker.world.players)
    if (other.id != speaker.id && hears(other, speaker, channel)) other.send(line, text);
}

void say(OlderPlayer& player, const SayInChannel& said, const Message& message) {
  const std::string text = lineOf(message, sizeof said, said.size);
  if (text.empty()) return;
  if (const char* const refusal = refusalOf(player, said.channel)) return tellOlder(player, refusal);
  // Payment comes after the other tests, so that nobody pays for an empty or refused line. For
  // other channels the first half is false and pay() isn't called.
  if (kChannels.of(player.world.base).nameOf(said.channel) == kWorld && !olderBag::pay(player, kPrice))
    return tellOlder(player, "Không đủ bạc để nói trên kênh này.");
  // The text follows the record with its length in one byte ahead of it.
  player.send(OwnLineSent{.channel = said.channel}, static_cast<char>(text.size()) + text);
  spread(player, said.channel, said.link, text);
}

void sayPrivately(OlderPlayer& player, const SayPrivately& said, const Message& message) {
  const std::string text = lineOf(message, sizeof said, said.size);
  // The name arrives as raw text of the client, so it is turned into UTF-8 before the accounts are
  // searched for whom it means.
  const std::string name =
      player.world.accounts.nameMeantBy(toUtf8(std::string(rawText(said.receiver.bytes))));
  OlderPlayer* const other = player.world.findPlayer(name);
  if (!other) return tellOlder(player, name + " không có trong trò chơi, tin chưa được gửi.");
  // Here the receiver's block list counts, not the sender's.
  if (hasBlocked(*other, player)) return tellOlder(player, refusalOfBlocked(other->name));
  PrivateLine line{.link = said.link, .size = said.size};
  line.sender.set(player.name);
  other->send(line, text);
}

// Shows an item that somebody has named in a line. Nothing but zeros: he has it no more.
void showItem(OlderPlayer& player, const LinkItem& request) {
  LinkedItem shown{};
  OlderPlayer* const owner = player.world.findPlayer(toUtf8(request.text.text()));
  if (const OwnedItem* const item =
          owner ? olderBag::find(*owner, static_cast<uint32_t>(request.item)) : nullptr) {
    const ItemReceived record = olderBag::recordOf(*item);
    // Copies everything ahead of the introduction in one go, so both records must have the same
    // layout up to that field.
    std::memcpy(static_cast<void*>(&shown), &record, offsetof(LinkedItem, introduction));
    // One byte less than the field holds, so that the zero at its end stays.
    std::ranges::copy(owner->name.substr(0, sizeof shown.owner - 1), shown.owner);
    shown.inForce = 1;
  }
  player.send(shown);
}

// older-speak NAME CHANNEL TEXT: as if that character, who may be a bot, had said it
void sayFor(Arguments& words) {
  // Goes straight to spread(): no subscription of the speaker is needed and nothing is paid.
  // Listeners are still chosen by hears(), so a team line reaches only his team.
  OlderPlayer& speaker = words.olderPlayer();
  const uint32_t channel = kChannels.of(words.world).idOf(words.word());
  spread(speaker, channel, 0, words.rest() + ".[U]");
}

const Service kChat{
    on<ChannelRequest>(Stage::OlderPlaying, "older-channel", answerRequest),
    on<SayInChannel>(Stage::OlderPlaying, "older-say", say),
    on<SayPrivately>(Stage::OlderPlaying, "older-whisper", sayPrivately),
    on<LinkItem>(Stage::OlderPlaying, "older-link-item", showItem),
    command("older-speak", sayFor),
};

}  // namespace
}  // namespace realm
