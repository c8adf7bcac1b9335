/*
 * Gives the plain character choice the edition's layout, its way to a new character and its next
 * scene.
 */
#pragma once
#include "older/windows/login/KuiSelPlayer_new.h"
#include "older/windows/vn/login/EditionScene.h"

class KuiSelPlayerVN : public EditionScene<KuiSelPlayer_new> {
 public:
  static Scene* scene();
  void mainNewCallback() override;

 protected:
  const Look& look() const override;
  void onSuccess() override;
};
