#pragma once
#include <deque>
#include <string>

#include "model/chat/ChatMessage.h"

// What the windows leave to those of the next scene if the client reconnects by itself; see `singleton`. Any
// other entry begins without it.
struct KeptForReconnect {
  std::string chatDraft;  // typed, but not sent
  std::string privatePartner;
  std::deque<ChatMessage> chatLines;
  bool wasSelling = false;              // the player's stall was open
  bool hasPostponedExperience = false;  // of the time that he was away
};
