#pragma once
// One line of the chat: its channel's icon, who said it, and the text. The strip over the chat bar and the
// chat window show the same.
#include <functional>
#include <string>

#include "engine/engine.h"

// What a line looks like. Other numbers look like messages of the game.
namespace ChatKind {
inline constexpr int kGame = -1, kWorld = 4, kCity = 5, kGuild = 6, kTeam = 7, kFaction = 8, kNearby = 10,
                     kPrivate = 13;
inline constexpr int kAnnouncement = 9;  // nobody to talk to
inline constexpr int kOther = 11;        // a channel without a look of its own
inline constexpr int kTeamAlone = 14;    // in the list of the team's lines
}  // namespace ChatKind

struct ShownLine {
  std::string name, text;  // as received
  int kind = ChatKind::kGame;
  bool own = false;   // of private lines
  uint32_t link = 0;  // the item that the marked runs show when they are tapped
  std::string owner;  // its owner
  std::function<void(const Touch&)> nameTapped = {};
};

// Whether the sender is one of the game's own, whose name contains the text of that key.
bool isSentBy(const std::string& sender, const char* key);
RichText* makeChatLine(const ShownLine&, float width);
void GoiChatItem(uint32_t link, const std::string& owner);  // shows the linked item
