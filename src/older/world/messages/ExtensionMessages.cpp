// Chat and friend lists. The family of the guilds is in GuildMessages.cpp.
#include "older/world/figures/KNpc.h"
#include "older/world/messages/OlderDispatch.h"
#include "older/world/player/FriendStore.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/GameLayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/shell/PlayerTexts.h"
#include "older/world/shell/Records.h"
#include "protocol/older/ChatLines.h"
#include "protocol/older/Friends.h"

namespace {

const std::string& ownName() { return Player[1].npc().m_Name; }

void s2cExtend(const Message& message) {
  // Id 250 comes in variable length, so kind and subKind decide whether this is the channel
  // record. Anything else is dropped.
  const auto named = readRecord<ChannelNamed>(message);
  if (named && named->kind == ChannelNamed::kKind && named->subKind == ChannelNamed::kSubKind)
    gameLayer().NotifyChannelID(named->name.text().c_str(), named->channel, named->cost);
}

// ---- Chat

struct Line {
  std::string text;
  // The size given to lineAt is one byte, at most 255, so the cast to 16 bits loses nothing.
  uint16_t length() const { return static_cast<uint16_t>(text.size()); }
};
Line lineAt(const Message& message, size_t offset, uint8_t size) {
  // The offset is held to the message's size, so a text said to start behind the end is not read
  // from there.
  return {std::string(message.text(std::min(offset, message.size()), size))};
}

// Echo of a line that the own character has sent. Behind the record come the receiver (64 bytes,
// private lines only), one byte with the size and then the text.
void takeOwnLine(const OwnLineSent& sent, const Message& message) {
  constexpr size_t kReceiver = 64;
  const bool isPrivate = sent.channel == kPrivateChannel;
  // For a private line the size byte lies 64 bytes further back than for a channel line. A message
  // that ends before it is dropped.
  const size_t sizeAt = sizeof sent + (isPrivate ? kReceiver : 0);
  const auto* const size = message.at<std::array<uint8_t, 1>>(sizeAt);
  if (!size) return;
  const Line line = lineAt(message, sizeAt + 1, (*size)[0]);
  // Flag 1 does not drop the line: it still goes to the game layer, but with shown false.
  const bool shown = sent.flag != 1;
  if (isPrivate) {
    // Here the own name goes first, as the sender, and the other player second. For a PrivateLine
    // from somebody else it is the other way round.
    const std::string receiver(message.text(sizeof sent, kReceiver));
    gameLayer().MSNMessageArrival(ownName().c_str(), receiver.c_str(), line.text.c_str(), line.length(),
                                  shown, 0, false);
  } else {
    gameLayer().ChannelMessageArrival(sent.channel, ownName().c_str(), line.text.c_str(), line.length(),
                                      shown, 0, -1);
  }
}

void s2cExtendChat(const Message& message) {
  // The kind is read from byte 3, so at least four bytes must be there. Each branch then reads its
  // full record and gives up if there is none.
  if (message.size() < 4) return;
  const uint8_t kind = message.bytes()[3];
  if (kind == OwnLineSent::kKind) {
    if (const auto sent = readRecord<OwnLineSent>(message)) takeOwnLine(*sent, message);
  } else if (kind == ChannelLine::kKind) {
    const auto said = readRecord<ChannelLine>(message);
    if (!said) return;
    // The record carries the size itself, and the text begins right behind it.
    const Line line = lineAt(message, sizeof *said, said->size);
    gameLayer().ChannelMessageArrival(said->channel, said->sender.text().c_str(), line.text.c_str(),
                                      line.length(), true, said->link, static_cast<int>(said->value));
  } else if (kind == PrivateLine::kKind) {
    const auto said = readRecord<PrivateLine>(message);
    if (!said) return;
    const Line line = lineAt(message, sizeof *said, said->size);
    gameLayer().MSNMessageArrival(said->sender.text().c_str(), ownName().c_str(), line.text.c_str(),
                                  line.length(), true, said->link, false);
  }
}

// ---- Friends

constexpr size_t kTextsAt = 6;  // after FriendMessage and one byte

void takeApplication(const FriendNamed& applicant) {
  KUiPlayerItem asker;
  // One byte less than the array is copied, so the name never fills its last place.
  applicant.name.view().copy(asker.name, sizeof asker.name - 1);
  tellPlayer(coreText("MSG_CHAT_GET_FRIEND_APPLY", asker.name),
             {.kind = 4, .subKind = 11, .third = 3, .parameter = MessageStyle::kAnswered}, &asker);
}

// Both answers are told to the player, but only kAccepted also puts the other one on the list.
// Other values do nothing.
void takeAnswer(const FriendNamed& other, uint8_t answer) {
  constexpr uint8_t kAccepted = 0, kRefused = 1;
  KUiPlayerItem player;
  other.name.view().copy(player.name, sizeof player.name - 1);
  if (answer == kRefused) {
    tellPlayer(coreText("MSG_CHAT_REFUSE_FRIEND", player.name),
               {.kind = 4, .subKind = 1, .third = 1, .parameter = MessageStyle::kAnswered}, &player);
  } else if (answer == kAccepted) {
    tellPlayer(coreText("MSG_CHAT_ADD_FRIEND_SUCCESS", player.name),
               {.kind = 4, .subKind = 10, .third = 2, .parameter = MessageStyle::kAnswered}, &player);
    AddFriend(0, 0, player.name);
  }
}

// Texts that follow one another, each with its terminating zero. They end with the message.
class TextReader {
 public:
  // The reader only looks into the message and copies nothing, so it must not outlive it. An
  // offset behind the end leaves it empty.
  TextReader(const Message& message, size_t offset)
      : m_rest(reinterpret_cast<const char*>(message.bytes().data()), message.size()) {
    m_rest.remove_prefix(std::min(offset, m_rest.size()));
  }
  std::string text() {
    // Without a zero, find gives npos and the rest of the message is the text. From "ab", a zero
    // and "c" the first call returns "ab", the second "c" and later ones an empty text.
    const size_t end = std::min(m_rest.find('\0'), m_rest.size());
    std::string text(m_rest.substr(0, end));
    m_rest.remove_prefix(std::min(end + 1, m_rest.size()));
    return text;
  }
  int byte() {  // -1: the end
    if (m_rest.empty()) return -1;
    const int value = static_cast<uint8_t>(m_rest[0]);
    m_rest.remove_prefix(1);
    return value;
  }
  // Looks at the next byte without taking it, so that takeList can leave a group's mark for its
  // outer loop.
  int next() const { return m_rest.empty() ? -1 : static_cast<uint8_t>(m_rest[0]); }

 private:
  std::string_view m_rest;
};

// After a leading 1 come the groups. Each is a header text followed by friends: the mark 2, a
// state byte and a name. A mark of 1 introduces another group; the first has none, hence the do
// loop.
void takeList(const Message& message) {
  constexpr int kGroup = 1, kFriend = 2;
  TextReader reader(message, kTextsAt);
  if (reader.byte() != 1) return;
  ++friendStore->changes;  // the lists may be empty
  do {
    const std::string header = reader.text();
    const size_t line = header.find('\n');
    // The list's name is what follows the line break: "a\nb" gives "b". A header without a break
    // gives an empty name.
    const std::string list = line == std::string::npos ? std::string() : header.substr(line + 1);
    while (reader.next() == kFriend) {
      reader.byte();
      // The state stands before the name in the message. It is read in a statement of its own,
      // because the order in which a call's arguments are evaluated is not fixed.
      const int state = reader.byte();
      AddList(list.c_str(), reader.text().c_str(), state);
    }
  } while (reader.byte() == kGroup);
}

void takeStates(const Message& message) {
  TextReader reader(message, sizeof(FriendMessage));
  const int state = reader.byte();
  // One state holds for all the names. An empty name ends the loop, and text() also returns one at
  // the end of the message, so it cannot run on.
  for (std::string name = reader.text(); !name.empty(); name = reader.text()) SyncState(name.c_str(), state);
}

void s2cExtendFriend(const FriendMessage& about, const Message& message) {
  if (about.kind != FriendMessage::kKind) return;
  // This may be null when the message is too short for a name, so the cases that use it test it
  // first.
  const auto* const named = message.at<FriendNamed>(sizeof about);
  switch (about.action) {
    case FriendAction::kApply:
      if (named) takeApplication(*named);
      return;
    case FriendAction::kAnswer: {
      const auto* const answer = message.at<std::array<uint8_t, 1>>(sizeof about + sizeof(FriendNamed));
      if (named && answer) takeAnswer(*named, (*answer)[0]);
      return;
    }
    case FriendAction::kErase: return EraseFriend(TextReader(message, sizeof about).text().c_str());
    case FriendAction::kList: return takeList(message);
    case FriendAction::kStates: return takeStates(message);
    default: return;
  }
}

constexpr OlderHandler kRows[] = {
    {.id = 250, .size = OlderHandler::kVariable, .handle = s2cExtend},
    {.id = 251, .size = OlderHandler::kVariable, .handle = s2cExtendChat},
    onOlder<FriendMessage, s2cExtendFriend>(),
};

}  // namespace

// A const at namespace scope is private to its file by default; extern makes the table visible to
// others.
extern const std::span<const OlderHandler> kExtensionMessages = kRows;
