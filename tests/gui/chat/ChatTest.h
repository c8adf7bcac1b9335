#pragma once
#include "gui/ZELGameGuiManager.h"
#include "gui/chat/ZELGuiChat.h"
#include "gui/hud/minichat/MiniChat.h"
#include "support/GameTest.h"

// The game with a chat window, which is closed at first.
class ChatTest : public GameTest {
 protected:
  ChatTest() {
    open();
    chat().showPanel(false);
    sent.clear();
  }

  static ZELGuiChat& chat() { return *ZELGameGuiManager::getInstance()->window<ZELGuiChat>(); }
  static MiniChat& miniChat() { return *app().scenes.running()->find<MiniChat>("miniChatBg"); }
  static ListView& rows() { return *chat().find<ListView>("chatLines"); }
  static EditBox& input() { return *chat().find<EditBox>("chatInput"); }

  void open(uint32_t tab = ChatType::All) {
    ZELGameGuiManager::getInstance()->showChatPanel(true);
    EXPECT_TRUE(tap(textf("chatTab%u", tab)));
  }
  void receive(uint32_t channel, const std::string& sender, const std::string& text, uint32_t code = 0) {
    feed(buildChatLine({.type = channel, .code = code}, sender, text));
  }
  void write(const std::string& text) {
    input().setText(text);
    EXPECT_TRUE(tap("chatSend"));
  }
};
