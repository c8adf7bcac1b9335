#pragma once

// What a line in a channel costs the speaker. The server takes it; the client only says so.
struct ChatCost {
  bool allowed = true;
  const char* notice = nullptr;  // the key of a text about the amount; null: none
  int amount = 0;
  const char* refusal = nullptr;  // the key of what automatic play says when it may not speak
};
ChatCost IsHasCost(int kind, int money, int level, int mana, int maximum);
ChatCost ownChatCost(int kind);  // for the player as he is now
