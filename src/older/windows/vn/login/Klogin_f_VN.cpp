/*
 * Makes the start screen, leads on to the server list and reports an outdated version by a fixed
 * text key, ignoring the text passed in.
 */
#include "older/windows/vn/login/Klogin_f_VN.h"

#include "older/windows/vn/login/KuiSelserverVN.h"

Scene* Klogin_f_VN::scene() { return sceneOf<Klogin_f_VN>(); }
Scene* Klogin_f_VN::serverScene() { return KuiSelserverVN::scene(); }
void Klogin_f_VN::sayOutdated(const std::string&) { sayKey("G_TEXT_WRONG_VERSION"); }
