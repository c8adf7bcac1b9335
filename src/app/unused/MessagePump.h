#pragma once
// A second message pump, with the handlers that only it uses. The pump that runs is in
// scene/GameSceneMessages.cpp. Each handler returns whether it recognizes the message. Main thread.
#include <cstdint>
#include <string>
#include <vector>

#include "net/Message.h"

void HandleCommand();  // handles all pending messages of `g_pClient`
void dispatchPumpMessage(const Message&);

// ---- Login and characters (LoginMessages.cpp)

struct CreateRoleManager {
  bool nameRefused = false;
};
CreateRoleManager& GetCreateRoleManager();
extern const char* g_pszLoginErrorMessage;   // of the last login message; null: no error
extern std::vector<uint8_t> g_JpegPassport;  // as last received

bool ParseLoginMessage(const Message&);
bool ParseSelectMessage(const Message&);

// ---- The map (MapMessages.cpp)

bool ParseMapScreenMessage(const Message&);
bool ParseMapDataMessage(const Message&);  // a MapBatch; false at a group of an unknown kind

// ---- The rest (MessagePump.cpp)

bool ParseTimerMessage(const Message&);
bool ParseDataMessage(const Message&);
bool ParseReliveMessage(const Message&);
bool ParseMailMessage(const Message&);
bool ParseGoldMessage(const Message&);
bool ParseStockBillMessage(const Message&);
bool ParseGiftMessage(const Message&);
bool ParseRecoSysMessage(const Message&);

// The client has no windows for these commands. These only return whether the message is recognized.
bool ParseQuizMessage(const Message&);
bool ParseTaskMessage(const Message&);
bool ParseAuctionMessage(const Message&);
bool ParseVoteMessage(const Message&);
inline bool ParseStockSceneMessage(const Message&) { return false; }
inline bool ParseMiniGameMessage(const Message&) { return false; }
inline bool ParseRenascenceMessage(const Message&) { return false; }
inline bool ParseLianzhanMessage(const Message&) { return false; }
inline bool ParseJingcaiMessage(const Message&) { return false; }
inline bool ParseXinFubenMessage(const Message&) { return false; }
inline bool ParseFujianMessage(const Message&) { return false; }

void showNotification(const std::string& text);  // the system's message box
