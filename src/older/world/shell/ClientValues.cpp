/*
 * Holds the single definition of each value that the header declares, so the whole client shares
 * one copy; __scaleFactor starts at 1, which changes no size.
 */
#include "older/world/shell/ClientValues.h"

bool bSkipBreatheOnce = false;
KTimer timerStart;

float __scaleFactor = 1;
Size visibleSize, winsize, _pixeSize;
Vec2 origin;

std::string m_SDcardDirPathNoLine;
std::string _language_FontPath, _language_FontPath2;
int __FontSize = 0;

KItemLink_Bak nlinkItemData;
uint32_t curMobileKey = 0;
int curMobileVer = 0;
int _ui_store_model = 0;
int __sound_model = 0;
bool nisgetinfo = false;
bool _clientOperation = false;
int nPlaceId = -1, nNativePlaceId = -1;
int m_bIsPlayerInGame = 0;
