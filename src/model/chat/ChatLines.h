#pragma once
// Reading the chat lines that the server sends, and the rules about them that need no window.
#include <optional>
#include <string_view>

#include "model/chat/ChatMessage.h"
#include "net/Message.h"

struct _Object;

// Without color and display name. Null if the message is shorter than its fixed part.
std::optional<ChatMessage> readChatLine(const Message&);

// Of a line that no player wrote: battle reports, country affairs, experience and loot. They appear in the
// HUD's mini chat, but not in the chat window.
bool isMiniChatOnlyMessage(uint32_t channel, uint32_t kind, std::string_view text);

// A link to one of the player's items. Without the item it holds only the id.
ChatItemLink makeItemLink(uint32_t objectId, const _Object* item);
