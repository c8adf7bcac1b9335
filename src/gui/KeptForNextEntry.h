#pragma once
#include <cstdint>
#include <deque>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "model/chat/ChatMessage.h"
#include "protocol/ItemRecord.h"

struct StallEntry {  // in the player's own stall
  _Object item;
  uint32_t price;
};

struct BegunLetter {  // not sent yet
  std::string recipient, text;
  _Object item{};  // all zero: none
  uint32_t silver = 0;
};

struct SentLetter {
  BegunLetter letter;
  uint32_t ownSilver;  // what the player had then
  int64_t sentMs;
  int64_t arrivedMs = 0;  // when the server is known to have it; 0: not yet
};

struct BegunNotice {  // not sent
  std::string group;  // whose notice it is
  std::string text;
};

struct TrackerState {
  bool isFolded, showsTeam;
};

// What the windows leave to those of the next scene if the same character enters again; see `singleton`. The
// entry of another one empties it.
struct KeptForNextEntry {
  std::string owner;      // the character with his account and server
  std::string chatDraft;  // typed, but not sent
  std::vector<PendingChatItem> chatItems;
  std::string privatePartner;
  OfferedName offeredName = OfferedName::None;
  int chatTab = 0;
  bool areItemKeysShown = false;  // in place of the HUD's function buttons
  bool areTopKeysFolded = false;
  std::optional<TrackerState> tracker;  // of quests
  std::deque<ChatMessage> chatLines;
  std::vector<BegunLetter> letters;    // the one to go on with first is the last
  std::deque<SentLetter> sentLetters;  // that may not have arrived
  BegunNotice notice;
  std::vector<StallEntry> stallGoods;
  std::map<uint32_t, uint32_t> stallPrices;  // by item id
  std::string stallAdvert;
  bool wasSelling = false;  // the player's stall was open
  bool wasTrading = false;
  bool hasLeftThingsInBox = false;      // in the open make-to box
  std::string followed;                 // the name of whom the player walked after
  bool huntsPlayers = false;            // automatic play looks for them before it looks for monsters
  bool hasPostponedExperience = false;  // of the time that he was away
};
