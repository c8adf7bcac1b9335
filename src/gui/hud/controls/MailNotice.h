#pragma once
#include "engine/engine.h"

// The letter with a red badge that is shown while there is unread mail. A tap opens the inbox.
class MailNotice {
 public:
  explicit MailNotice(Node& hud);
  void refreshMailNotify();  // from the player's mailbox
  void showUnread(int count);

 private:
  void buildMailNotifyButton(Node& hud);

  Node* m_container = nullptr;
  Label* m_count = nullptr;
};
