#pragma once
#include <string>
#include <utility>
#include <vector>

#include "engine/engine.h"
#include "model/chat/ChatMessage.h"
#include "protocol/Chat.h"

struct _Object;

bool isSystemNotificationChatType(uint32_t type);
bool isPrivateChatType(uint32_t type);

// The chat window. The window manager keeps it and routes lines to it.
class ZELGuiChat : public Layer {
 public:
  using LinkNodes = std::vector<std::pair<Node*, uint32_t>>;  // the label of an item link and its object id

  // ---- Channels (ChatChannels.cpp)
  static std::string tabLabelForType(uint32_t type);  // empty if the channel has no tab
  static bool matchesTab(uint32_t type, uint32_t tabType);
  static std::string getChannelPrefix(uint32_t type);
  static Color4B getColorForType(uint32_t type, uint32_t code);
  static bool isPlayerChatType(uint32_t type);

  // ---- Texts (ChatContent.cpp)
  static std::string itemLinkDisplayName(const ChatItemLink&);
  // Appends text runs, faces and item links, and adds the links' labels to `linkNodes`.
  static void appendContentElements(RichText*, const std::string& text, Color3B color, float fontSize,
                                    const std::vector<ChatItemLink>& links, LinkNodes& linkNodes);

  // ---- The window
  static ZELGuiChat* create();
  void showPanel(bool show);
  void addMessage(const ChatMessage&);
  void beginPrivateChat(const std::string& name);
  uint32_t findSenderIDByName(const std::string& name) const;
  static void showItemDetail(const _Object* item, const std::string& owner);
  static void showPlayerNameMenu(const std::string& name, Vec2 position, uint32_t senderId);
  static void requestItemDetail(uint32_t objectId, const std::string& owner);
};
