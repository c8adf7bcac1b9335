#pragma once
#include "older/windows/chat/ChatBar.h"

extern int __isAutoAddTong;  // not 0: whoever applies to the own guild is accepted at once

// The edition's chat bar. Questions of other players wait until the player opens them with the message key.
class ChatBarVN : public ChatBar {
 public:
  using ChatBar::ChatBar;
  void build() override;
  void takeMessage(const KSystemMessage&, const KUiPlayerItem* asker) override;

 protected:
  std::string channelPicture(const std::string& name) const override;
  void channelTapped() override { toggleWindow(); }
  const char* ending() const override { return ".[U]"; }  // as its other clients write
  std::string privateStart() const override { return ": "; }
  bool sendCommand(std::string_view typed) override;  // "#gm? …", for game masters
  const char* gameHead() const override { return "G_MESSAGE_SYSTEM_TONGZHI_HEAD"; }

  KuiTalkDialog1::Answers answersTo(int) const override {
    return {.agree = "Btn_Agree", .refuse = "Btn_Refuse", .questionTop = panelSize::H / 2 + 30, .keysY = 50};
  }

  float passingTop(float height) const override;
  void showCount() override;
  bool opensQuestions() const override { return false; }
  bool windowCoversList() const override { return false; }
};
