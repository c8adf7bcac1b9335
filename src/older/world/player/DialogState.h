#pragma once
// The last dialog.
#include <string>

// 1: the server has asked for the answer to a question, and gets all answers from then on.
extern int g_bUISelIntelActiveWithServer;
extern int g_bUISpeakActiveWithServer;  // the same for the end of a talk
extern int g_bUISelLastSelCount;        // options of the last question

inline constexpr int kDialogScript = 10;  // of KNpc::m_StrInfo: the script that asks or talks

// The sprite of a character's action, by the number of its kind; "": none.
std::string npcActionSprite(int kind, int action);
inline constexpr int kFirstNpcRow = 2;  // in the table of characters: that of kind 0
