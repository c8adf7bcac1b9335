/*
 * Makes the account login, leads on to the character list after success and supplies the layout's
 * measures.
 */
#include "older/windows/vn/login/KloginVN.h"

#include "older/windows/vn/login/KuiSelPlayerVN.h"

Scene* KloginVN::scene() { return sceneOf<KloginVN>(); }
void KloginVN::loadSuccess() { open(KuiSelPlayerVN::scene()); }

const Klogin::Look& KloginVN::look() const {
  static constexpr Look kLook{.fields = 25, .keys = 70, .account = 30, .password = 30};
  return kLook;
}
