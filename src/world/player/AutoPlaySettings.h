#pragma once
#include <array>
#include <cstdint>

#include "core/settings/KIniFile.h"
#include "core/settings/KTabFile.h"
#include "core/settings/KTabFileCtrl.h"

inline bool __open_autoact = false;  // automatic play is switched on

// The settings and counters of automatic play that `KPlayer::Release` sets back. `Request::SetAutoPlay`
// stores the settings; the number behind each is its code there.
struct AutoPlayValues {
  struct Buff {
    uint8_t enabled = 0;
    int skill = 0, kind = 0, value = 0, task = 0;
  };

  int m_nBuffTick = 0;
  int m_nAuto3 = 0, m_nAuto4 = 0, m_nAuto5 = 0, m_nAuto6 = 0, m_nAuto20 = 0, m_nAuto31 = 0;
  uint8_t m_cAutoLevel = 0;  // 4, 5
  uint8_t m_cAuto9 = 0, m_cAuto12 = 0, m_cAuto14 = 0, m_cAuto28 = 0;
  uint8_t m_cAutoThrowKind = 0;               // sent with a request to throw an item away
  uint8_t m_cRouteRow = 0, m_cRouteRow2 = 0;  // 7: the row of the route that it walks to
  uint8_t m_cRecordRoute = 0;                 // 8: walking appends to m_RecordedRoute
  int m_nRouteValue = 0;
  uint8_t m_cUseStack = 0;                           // 26
  int m_nFollowCaptain = 0;                          // 29
  uint8_t m_cTeamSwitch1 = 0, m_cTeamSwitch2 = 0;    // 10, 11; both: accepts applicants and invitations
  int m_nPickCount = 0, m_nPickLimit = 0;            // 17; see KPlayer::PickUpObj
  int m_nBagFullCount = 0;                           // items refused because the bag was full
  std::array<Buff, 4> m_Buff{};                      // 21: skills that it casts on its own character
  int m_nUseLeftSkill = 0, m_nLeftSkillSetting = 0;  // 27
  std::array<int, 3> m_BuffState{};                  // 27
  int m_nScroll = 0;                                 // 2; not 0: it no longer follows anyone
  int m_nCastPending = 0;
  uint8_t m_cOwnAttackRadius = 0;  // the player chose how near it goes to strike
  int m_nAutoMoveCount = 0;        // steps on the way to the same place

  // Which things it picks up
  int m_nMinMagicCount = 0;                          // 1 to 6: throws away equipment with fewer attributes
  uint8_t m_cFilterEquip1 = 0, m_cFilterEquip2 = 0;  // one of them is 1: m_PickFilter decides
  uint8_t m_cOwnRoute = 0;                           // walks the recorded route
};

struct AutoPlayTables {
  KTabFile m_Route;  // row 1: the map; columns 2, 3: positions
  KTabFile m_CartRoute;
  KTabFile m_PickFilter;  // 16 rows: part of a description, least value
  KTabFile m_StackItems;  // column 1: parts of names
  KIniFile m_AutoSettings;
  KTabFile m_BuffTable;
  KTabFileCtrl m_RecordedRoute;  // map, x, y
};
