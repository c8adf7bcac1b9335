#pragma once
// Chat lines and system notices.
#include <string>
#include <vector>

#include "protocol/MessageBuilder.h"

// The channel of a line. The server may send other values too.
struct ChatType {
  enum : uint32_t {
    All = 0,  // a tab, never a line
    PrivateFromServer = 1,
    Nearby = 2,
    Team = 3,
    Friends = 4,
    GameMaster = 5,
    System = 6,
    Guild = 7,
    Popup = 8,
    PrivateNotice = 9,
    Private = 10,
    OwnPrivate = 11,  // the echo of the player's own private line; the name is the partner's
    Country = 12,
    Area = 13,
    Family = 14,
    NpcSpeech = 23,
    Emotion = 24,
    StallAdvert = 25,
    World = 26,
    Automatic = 28,
    Battlefield = 29,
    SystemA = 30,
    SystemB = 31,
    SystemAlert = 32,
    Notice = 34,
  };
};

inline constexpr size_t kMaxChatLinks = 5;
inline constexpr size_t kMaxChatNameBytes = 31;
inline constexpr size_t kMaxChatTextBytes = 255;
inline constexpr char kChatLinkByte = '\xFE';  // in a text: the next linked item

#pragma pack(push, 1)
struct ChatLinkRecord {
  uint32_t baseId;
  uint32_t objectId;
  FixedText<32> name;
  uint8_t attrByte;
  uint16_t attrWord;
};

struct ChatRequest {  // client → server; `linkCount` ChatLinkRecords follow
  static constexpr MessageId kId{Command::Chat, 1};
  stNullUserCmd head;
  uint32_t type;
  uint32_t code;  // the emotion id on ChatType::Emotion
  uint32_t titleForm = 1;
  uint32_t unused18;
  uint32_t senderId;
  uint32_t unused26;
  uint8_t linkCount;
  FixedText<32> name;  // the private recipient, else the sender
  FixedText<256> text;
};

// Server → client. The sender's name and the text follow, each NUL-terminated, then `linkCount`
// ChatLinkRecords.
struct ChatLine {
  static constexpr MessageId kId{Command::Chat, 1};
  stNullUserCmd head;
  uint32_t type;
  uint32_t code;       // the kind of a system notice, the sender's office or country, or an emotion id
  uint32_t titleForm;  // 2: the second form of the ruler's and the consort's title
  uint32_t unused18;
  uint32_t senderId;
  uint32_t unused26;
  uint8_t linkCount;
};

struct ChatItemDetailRequest {  // client → server
  static constexpr MessageId kId{Command::Chat, 12};
  stNullUserCmd head;
  FixedText<32> owner;
  uint32_t objectId;
};
#pragma pack(pop)
static_assert(sizeof(ChatLinkRecord) == 43 && sizeof(ChatRequest) == 319);
static_assert(sizeof(ChatLine) == 31 && sizeof(ChatItemDetailRequest) == 42);

// A whole line as the server sends it.
inline MessageBuilder buildChatLine(ChatLine line, std::string_view sender, std::string_view text,
                                    const std::vector<ChatLinkRecord>& links = {}) {
  line.linkCount = static_cast<uint8_t>(links.size());
  return MessageBuilder(line).addText(sender).addText(text).addAll(links);
}
