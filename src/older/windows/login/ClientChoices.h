#pragma once
// What the player has chosen on the way into the older game, and what the account server said. Main thread.
#include <cstdint>

struct KClientChoices {
  int nServer = 0;           // its region, counted from 1; below 1: none chosen
  int nServerIndex = 0;      // in the region, counted from 0
  int nServerValue = 0;      // the server's map id
  char szAccount[32] = {};   // every bit inverted
  char szPassword[64] = {};  // its MD5 as text, likewise
  char szRoleName[64] = {};
  int nRole = 0;                 // its place in m_RoleList
  char szAddress[64] = {};       // of the account server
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
extern bool isthisVer;                         // the account server accepts the version of the data
