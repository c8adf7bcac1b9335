#pragma once
// What the start of the program finds out and everybody reads. Main thread.
#include <atomic>
#include <cstdint>
#include <string>

#include "core/KTimer.h"
#include "engine/engine.h"
#include "net/AppState.h"

// Background and foreground
extern bool bSkipBreatheOnce;  // the older game layer then starts its clock anew instead of catching up
extern KTimer timerStart;      // that clock

// Screen
inline constexpr Size kBaseDesign{480, 320}, kMediumDesign{900, 540};
inline constexpr float curSalx = 0.58f;  // height by width of the two larger ones
inline constexpr Size kLargeDesign{1040, 1040 * curSalx}, kExtraDesign{1200, 1200 * curSalx};
extern float __scaleFactor;  // of the older layouts, chosen by the window's height
extern Size visibleSize, winsize, _pixeSize;
extern Vec2 origin;

// Files and texts; see also core/files/Paths.h, core/text/Translate.h, core/text/CXmlStream.h
extern std::string m_SDcardDirPathNoLine;                    // the storage folder without "/" at its end
extern std::string _language_FontPath, _language_FontPath2;  // of the interface
extern int __FontSize;

// The older client
struct KItemLink_Bak {
  int id = 0;
  std::string name;
  int value = 0;
};
extern KItemLink_Bak nlinkItemData;  // the item that its chat is about to show
extern uint32_t curMobileKey;        // by which servers of the older protocol know this client
extern int curMobileVer;             // this client's version for them
extern int _ui_store_model;
extern int __sound_model;
extern bool nisgetinfo;  // false: the start screen rests
