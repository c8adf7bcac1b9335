#pragma once
#include <array>
#include <cstdint>

#include "core/settings/KIniFile.h"
#include "core/settings/KTabFile.h"
#include "core/settings/KTabFileCtrl.h"

inline bool __open_autoact = false;  // the own character plays by itself, as its `m_AutoFight`

struct AutoPickUp {  // what automatic play picks up
  int money = 0, namedItems = 0, coloredItems = 0, other = 0, coloredAndMoney = 0;
  bool withoutMedicine = false, onlyWithRoom = false;  // in the bag

  // Nothing calls this.
  bool any() const { return money || namedItems || coloredItems || other || coloredAndMoney; }
};

// What automatic play remembers; `KPlayer::Release` sets it back. Times are in ticks.
struct AutoPlayValues {
  uint8_t m_AutoSpareGold = 0;  // golden monsters leave it alone; sent to the server
  int m_nScroll = 0;            // not 0: it has used a scroll to leave
  int m_nAutoMoveCount = 0;     // on the way to the same place; see KNpcFindPath.cpp
  int m_nPickCount = 0;         // see KPlayer::PickUpObj
  int m_nBagFullCount = 0;      // items refused because the bag was full

  // For another automatic play (unused/AutoFight.cpp), though live code sets some of these back
  int m_nAutoOption = 0;                            // of the last request to switch it on or off
  int m_AutoAttackTicks = 0, m_AutoCheckCount = 0;  // on the current target
  int m_AutoTargetLife = 0;                         // when it was last looked at
  int m_AutoRoundCount = 0;                         // since the target was chosen
  std::array<int, 4> m_AutoPickTicks{};             // on the way to the current object
  int m_AutoLastTarget = 0;
  int m_AutoRouteIndex = 0;  // row that it walks to; 0: the nearest
  bool m_AutoRouteChosen = false, m_AutoRouteBack = false;
  int m_AutoRouteX = 0, m_AutoRouteY = 0;
  int m_nBuffTick = 0;
};

// Options that no window offers. The game can't change them, since only tests are linked with
// `KPlayer::setUnoffered`. Behind each is its number in `request::SetAutoPlay`.
struct UnofferedOptions {
  struct Buff {
    uint8_t enabled = 0;
    int skill = 0, kind = 0, value = 0, task = 0;
  };

  AutoPickUp m_AutoPick;           // 9 money, 12 colored, 14 named, 31 colored and money
  int m_AutoSearchRadius = 0;      // 3: of the first search for an enemy; 0: no limit
  int m_AutoRoundSeconds = 0;      // 6: how long it walks round something in vain; 0: always
  int m_AutoPause = 0;             // 20
  uint8_t m_cOwnAttackRadius = 0;  // the player chose how near it goes to strike
  uint8_t m_AutoRouteOn = 0;       // 7: it walks along the recorded route, there and back
  uint8_t m_cRecordRoute = 0;      // 8: walking appends to m_RecordedRoute
  uint8_t m_cAutoThrowKind = 0;    // sent with a request to throw an item away
  uint8_t m_cUseStack = 0;         // 26
  std::array<Buff, 4> m_Buff{};    // 21: skills that it casts on its own character
  int m_nCastPending = 0;          // not 0: it casts none of them
  int m_nUseLeftSkill = 0, m_nLeftSkillSetting = 0;  // 27
  std::array<int, 3> m_BuffState{};                  // 27
  int m_nFollowCaptain = 0;                          // 29
  uint8_t m_cTeamSwitch1 = 0, m_cTeamSwitch2 = 0;    // 10, 11
  int m_nPickLimit = 0;                              // 17; see KPlayer::PickUpObj
  int m_nFilterEquip1 = 0, m_nFilterEquip2 = 0;      // 4, 5: if one is 1, it throws new equipment away
  uint8_t m_cMinMagicCount = 0;                      // 4, 5: that has fewer attributes, 1 to 6

  // Whether applicants and invitations are accepted at once.
  bool acceptsTeamRequests() const { return m_cTeamSwitch1 == 1 && m_cTeamSwitch2 == 1; }
};

struct AutoPlayTables {
  KTabFile m_Route;  // row 1: the map; columns 2, 3: positions
  KTabFile m_CartRoute;
  KTabFile m_StackItems;  // column 1: parts of names
  KIniFile m_AutoSettings;
  KTabFile m_BuffTable;
  KTabFileCtrl m_RecordedRoute;  // map, x, y
};
