/*
 * Declares a variant of KuiSelPlayer_new that overrides creating, the layout and what follows
 * success.
 */
#pragma once
#include "legacy/login/KuiSelPlayer_new.h"
#include "legacy/vn/login/EditionScene.h"

class KuiSelPlayerVN : public EditionScene<KuiSelPlayer_new> {
 public:
  static Scene* scene();
  void mainNewCallback() override;

 protected:
  const Look& look() const override;
  void onSuccess() override;
};
