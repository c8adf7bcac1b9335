/*
 * Defines the login's shared state, empty until the login scenes fill it.
 */
#include "older/windows/login/ClientChoices.h"

KClientChoices m_ClientChoices;
KRoleRecord m_RoleList[3];
uint16_t m_nNumRole = 0;
int m_LeftTime = 0, m_VipType = 0, m_ExtPiont = 0;
int m_bIsClientConnecting = 0;
bool isthisVer = false;
