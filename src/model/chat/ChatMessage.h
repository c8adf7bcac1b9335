#pragma once
// One line of chat. Its text is UTF-8 with three additions: the byte 0xFE is the next linked item, the code
// point U+F000 + n is face n, and a text that is one voice token announces a voice clip.
#include <cstdint>
#include <string>
#include <vector>

#include "engine/base.h"

struct ChatItemLink {
  uint32_t objectId = 0;
  uint32_t baseId = 0;
  std::string name;
  uint8_t attrByte = 0;
  uint16_t attrWord = 0;
};

// An item in a line that is still typed.
struct PendingChatItem {
  uint32_t objectId;
  std::string token;  // "[name]", as it stands in the line
};

// The name that the chat window has put by itself in front of what is typed on the private tab.
enum class OfferedName {
  None,        // or the player has chosen it
  Alone,       // it goes when he leaves the tab, unless something is typed behind it
  BeforeLine,  // the line was begun for another tab, and is again with it
};

struct ChatMessage {
  uint32_t type = 0;       // a ChatType
  uint32_t code = 0;       // the kind of a system line, or the sender's office or country
  uint32_t titleForm = 0;  // 2: the second form of the ruler's and the consort's title
  std::string senderName;  // of an own private line: the partner
  std::string text;
  Color4B color;
  std::string displayName;  // the author, who owns the linked items
  std::vector<ChatItemLink> links;
  uint32_t senderId = 0;
};

// The mark in front of a sender's name: a country or an office, never both.
struct ChatDisplayInfo {
  std::string countryName;
  Color3B countryColor{255, 0, 0};
  std::string officeTitle;
  Color3B officeColor;
};
