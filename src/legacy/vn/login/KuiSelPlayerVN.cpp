/*
 * Leads from the character choice to the creation scenes or, on success, to the transition scene,
 * and changes some values of the base layout.
 */
#include "legacy/vn/login/KuiSelPlayerVN.h"

#include "legacy/login/ClientChoices.h"
#include "legacy/login/KTranSence.h"
#include "legacy/vn/login/Klogin_f_VN.h"
#include "legacy/vn/login/KuiNewPlayerVN.h"

Scene* KuiSelPlayerVN::scene() { return sceneOf<KuiSelPlayerVN>(); }
Scene* KuiSelPlayerVN::startScene() { return Klogin_f_VN::scene(); }
void KuiSelPlayerVN::onSuccess() { open(KTranSence::scene()); }

void KuiSelPlayerVN::mainNewCallback() {
  if (m_nNumRole < std::size(m_RoleList)) open(KuiSelNativePlaceVN::scene());
}

// The first character stands in the middle.
const KuiSelPlayer_new::Look& KuiSelPlayerVN::look() const {
  static const Look kLook = [this] {
    // Runs once; later calls share the result. The qualified base call matters, as a plain look()
    // would re-enter this initialization.
    Look look = KuiSelPlayer_new::look();
    look.keys = {343, 35};
    look.gap = 6;
    look.areas = {-100, -320, 120};
    look.names = {Vec2{360, 70}, {140, 70}, {590, 70}};
    look.showsAccount = false;
    return look;
  }();
  return kLook;
}
