#pragma once
// Values that are determined at startup and shared by the whole client. Main thread.
#include <atomic>
#include <cstdint>
#include <string>

#include "core/KTimer.h"
#include "engine/base.h"
#include "net/AppState.h"

// Background and foreground
extern bool bSkipBreatheOnce;  // makes the older game layer restart its clock instead of catching up
extern KTimer timerStart;      // that clock

// Screen
extern float __scaleFactor;  // of the older layouts, chosen by the window's height; nothing reads it
extern Size visibleSize, winsize, _pixeSize;
extern Vec2 origin;

// Files and texts; see also core/files/Paths.h, core/text/Translate.h, core/text/CXmlStream.h
extern std::string m_SDcardDirPathNoLine;  // the storage folder without a trailing "/"
extern std::string _language_FontPath;     // of the interface
extern std::string _language_FontPath2;    // nothing reads it
extern int __FontSize;

// The older client
struct KItemLink_Bak {
  int id = 0;
  std::string name;
  int value = 0;
};
extern KItemLink_Bak nlinkItemData;  // the item that the older chat is about to show
extern uint32_t curMobileKey;        // identifies this client to servers of the older protocol
extern int curMobileVer;             // the client version sent to them
extern int _ui_store_model;
extern int __sound_model;
extern bool nisgetinfo;               // false: the start screen is paused, and the game ends
extern bool _clientOperation;         // the player has taken over from automatic play
extern int m_bIsPlayerInGame;         // 1 once the server has sent the own character
extern int nPlaceId, nNativePlaceId;  // of a new character's home; -1: none chosen
