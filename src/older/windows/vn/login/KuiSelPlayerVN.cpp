/*
 * Shows the account's characters in the edition's layout and leads on to the birthplace for a new
 * one or to the next scene after success.
 */
#include "older/windows/vn/login/KuiSelPlayerVN.h"

#include "older/windows/login/ClientChoices.h"
#include "older/windows/login/KTranSence.h"
#include "older/windows/vn/login/KuiNewPlayerVN.h"

Scene* KuiSelPlayerVN::scene() { return sceneOf<KuiSelPlayerVN>(); }
void KuiSelPlayerVN::onSuccess() { open(KTranSence::scene()); }

void KuiSelPlayerVN::mainNewCallback() {
  // With the list full the key does nothing.
  if (m_nNumRole < std::size(m_RoleList)) open(KuiSelNativePlaceVN::scene());
}

// The first character stands in the middle.
const KuiSelPlayer_new::Look& KuiSelPlayerVN::look() const {
  // Built once, on the first call, as a copy of the plain look, so fields not set here keep their
  // plain values.
  static const Look kLook = [this] {
    Look look = KuiSelPlayer_new::look();
    look.box = "\\ui\\selplayer\\selplayerbox.spr";
    look.enter = "\\ui\\common\\btn_confirm_1.spr";
    look.create = "\\ui\\selplayer\\btn_creplayer.spr";
    look.erase = "\\ui\\selplayer\\btn_delplayer.spr";
    look.cancel = "\\ui\\common\\btn_cancel_1.spr";
    look.keys = {343, 35};
    look.gap = 6;
    look.area = {200, 450};
    look.areaY = -205;
    // With areas 200 wide these span -100 to 100 in the middle, -320 to -120 on the left and 120
    // to 320 on the right.
    look.areas = {-100, -320, 120};
    look.picture = {-300, -30};
    look.names = {Vec2{360, 70}, {140, 70}, {590, 70}};
    look.showsAccount = false;
    return look;
  }();
  return kLook;
}
