#pragma once
// The HUD's translucent box with the newest chat lines of one tab.
#include <deque>

#include "engine/engine.h"
#include "model/chat/ChatMessage.h"

class MiniChat : public LayerColor {
 public:
  struct MiniChatMessage {
    uint32_t type, code, titleForm;
    std::string senderName, text;
    std::vector<ChatItemLink> links;
    std::string displayName;
    RichText* node = nullptr;  // while the line is on screen
    float height = 0;
    int64_t arrivedMs = 0;
  };

  bool init();
  void addLine(MiniChatMessage);
  void updateMiniChat(float dt);  // shows new lines, at most five times a second
  void switchMiniChatTab(int index);
  void showMiniChatTabSettings();
  void closeMiniChatTabSettings();

  const std::deque<MiniChatMessage>& lines() const { return m_lines; }  // oldest first
  const std::vector<uint32_t>& tabs() const { return m_tabs; }

 private:
  struct TabLook {
    LayerColor* background;
    Label* label;
  };

  void loadMiniChatTabs();
  void saveMiniChatTabs() const;
  void setTabs(std::vector<uint32_t>);
  void buildMiniChatTabBar();
  void refreshMiniChatTabBar();
  void refreshMiniChatLabels();
  bool miniChatMessageVisible(const MiniChatMessage&) const;
  void layOut(MiniChatMessage&);
  void toggleEmotionPanel();

  std::deque<MiniChatMessage> m_lines;
  std::vector<uint32_t> m_tabs;  // channel types; never empty
  int m_activeTab = 0;
  Node* m_clip = nullptr;
  Node* m_tabBar = nullptr;
  std::vector<TabLook> m_tabLooks;
  bool m_dirty = false;
  float m_refreshDelay = 0;
  WeakPtr<Node> m_settings;
  WeakPtr<Node> m_emotions;
};
