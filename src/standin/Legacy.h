#pragma once
// The older game layer and the older login. Neither can be entered yet.
#include <atomic>
#include <cstdint>

#include "engine/engine.h"

struct Klogin_f {
  static Scene* scene();  // the first scene of the older login
};

class KgameWorld : public Layer {
 public:
  void setUpChatChannel() { m_nTongNameCountdown = 90; }
  int m_nTongNameCountdown = 0;
};
extern KgameWorld* g_GameWorld;  // null while the older game isn't shown

struct KClientChoices {
  int nServer = 0;          // counted from 1; below 1: none chosen
  int nServerValue = 0;     // an additional value that the login sets for the server
  char szAccount[32] = {};  // every bit inverted
  char szRoleName[40] = {};
};
extern KClientChoices m_ClientChoices;

struct KRoleRecord {
  char szName[64];
  uint16_t nKind;
  uint16_t nLevel;
};
extern KRoleRecord m_RoleList[3];
extern uint16_t m_nNumRole;

extern int m_LeftTime, m_VipType, m_ExtPiont;  // the account's seconds left, type (1: points) and points
extern int m_bIsClientConnecting;              // 1 while the account server is connected
extern int m_bIsHasCheckedAutoPlay;
