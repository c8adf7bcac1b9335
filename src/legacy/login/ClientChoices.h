#pragma once
// What the player has chosen on the way into the older game, and what the account server said. Main thread.
#include <cstdint>

struct KClientChoices {
  int nServer = 0;          // counted from 1; below 1: none chosen
  int nServerValue = 0;     // an additional value that the login sets for the server
  char szAccount[32] = {};  // every bit inverted
  char szRoleName[64] = {};
  char szServerTitle[128] = {};  // as the list of servers names it
};
extern KClientChoices m_ClientChoices;

struct KRoleRecord {
  char szName[64];
  uint8_t isWoman, series;
  uint16_t nLevel;
};
extern KRoleRecord m_RoleList[3];
extern uint16_t m_nNumRole;

extern int m_LeftTime, m_VipType, m_ExtPiont;  // the account's seconds left, type (1: points) and points
extern int m_bIsClientConnecting;              // 1 while the account server is connected
extern int m_bIsHasCheckedAutoPlay;
