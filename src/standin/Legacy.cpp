/*
 * Defines the globals of the older game layer and login, which start as null or zero, and makes a
 * login scene that shows one line of text.
 */
#include "standin/Legacy.h"

KgameWorld* g_GameWorld = nullptr;
KClientChoices m_ClientChoices;
KRoleRecord m_RoleList[3];
uint16_t m_nNumRole = 0;
int m_LeftTime = 0, m_VipType = 0, m_ExtPiont = 0;
int m_bIsClientConnecting = 0;
int m_bIsHasCheckedAutoPlay = 0;

Scene* Klogin_f::scene() {
  Scene* const scene = make<Scene>();
  const Size size = scene->size();
  scene->add(Label::create("Phiên bản cũ chưa có ở đây.", {.size = 18}), {size.width / 2, size.height / 2});
  return scene;
}
