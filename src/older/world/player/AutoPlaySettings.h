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

// The settings and counters of automatic play that `KPlayer::Release` sets back. `request::SetAutoPlay`
// stores the settings; the number behind each is its code there.
struct AutoPlayValues {
  struct Buff {
    uint8_t enabled = 0;
    int skill = 0, kind = 0, value = 0, task = 0;
  };

  // In use
  int m_nAutoMoveCount = 0;     // ticks on the way to the same place; see KNpcFindPath.cpp
  uint8_t m_AutoSpareGold = 0;  // 28: golden monsters leave it alone; sent to the server, as the next one
  AutoPickUp m_AutoPick;        // 9 money, 12 colored, 14 named, 31 colored and money

  // Fighting, for figures/AutoFight.cpp, which nothing reaches. What plays is in autoplay/ and has its
  // settings in AutoOptions.h. Times are in ticks.
  int m_AutoSearchRadius = 0;                       // 3: of the first search for an enemy; 0: no limit
  int m_AutoRoundSeconds = 0;                       // 6: how long it walks round something in vain; 0: always
  int m_AutoPause = 0;                              // 20
  int m_nAutoOption = 0;                            // of the last request to switch it on or off
  int m_AutoAttackTicks = 0, m_AutoCheckCount = 0;  // on the current target
  int m_AutoTargetLife = 0;                         // when it was last looked at
  int m_AutoRoundCount = 0;                         // since the target was chosen
  std::array<int, 4> m_AutoPickTicks{};             // on the way to the current object
  int m_AutoLastTarget = 0;
  uint8_t m_cOwnAttackRadius = 0;  // the player chose how near it goes to strike

  // The recorded route, which it walks there and back
  uint8_t m_AutoRouteOn = 0;  // 7
  int m_AutoRouteIndex = 0;   // row that it walks to; 0: the nearest
  bool m_AutoRouteChosen = false, m_AutoRouteBack = false;
  int m_AutoRouteX = 0, m_AutoRouteY = 0;
  uint8_t m_cRecordRoute = 0;  // 8: walking appends to m_RecordedRoute

  // Potions, states and things in the bag
  uint8_t m_cAutoThrowKind = 0;  // sent with a request to throw an item away
  uint8_t m_cUseStack = 0;       // 26
  int m_nScroll = 0;             // 2; not 0: it no longer follows anyone
  int m_nBuffTick = 0;
  std::array<Buff, 4> m_Buff{};                      // 21: skills that it casts on its own character
  int m_nUseLeftSkill = 0, m_nLeftSkillSetting = 0;  // 27
  std::array<int, 3> m_BuffState{};                  // 27
  int m_nCastPending = 0;

  // Teams
  int m_nFollowCaptain = 0;                        // 29
  uint8_t m_cTeamSwitch1 = 0, m_cTeamSwitch2 = 0;  // 10, 11; both: accepts applicants and invitations

  // Which things it picks up
  int m_nPickCount = 0, m_nPickLimit = 0;        // 17; see KPlayer::PickUpObj
  int m_nBagFullCount = 0;                       // items refused because the bag was full
  int m_nFilterEquip1 = 0, m_nFilterEquip2 = 0;  // 4, 5: if one is 1, it throws new equipment away
  uint8_t m_cMinMagicCount = 0;                  // 4, 5: that has fewer attributes, 1 to 6
};

struct AutoPlayTables {
  KTabFile m_Route;  // row 1: the map; columns 2, 3: positions
  KTabFile m_CartRoute;
  KTabFile m_StackItems;  // column 1: parts of names
  KIniFile m_AutoSettings;
  KTabFile m_BuffTable;
  KTabFileCtrl m_RecordedRoute;  // map, x, y
};
