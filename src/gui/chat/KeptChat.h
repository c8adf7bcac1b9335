#pragma once
#include <deque>
#include <string>

#include "model/chat/ChatMessage.h"

// What the chat window held when it was destroyed. It outlasts a reconnect; see `singleton`.
struct KeptChat {
  std::string draft;  // typed, but not sent
  std::string privatePartner;
  std::deque<ChatMessage> messages;
};
