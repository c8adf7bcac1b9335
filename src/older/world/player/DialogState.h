#pragma once
// The last dialog.
#include <string>

extern int g_bUISelIntelActiveWithServer;  // 1: the server wants the answer to the open question
extern int g_bUISpeakActiveWithServer;     // 1: it wants to know when the open talk ends
extern int g_bUISelLastSelCount;           // options of the last question

inline constexpr int kDialogScript = 10;  // of KNpc::m_StrInfo: the script that asks or talks

// The sprite of a character's action, by the number of its kind; "": none.
std::string npcActionSprite(int kind, int action);
inline constexpr int kFirstNpcRow = 2;  // in the table of characters: that of kind 0
