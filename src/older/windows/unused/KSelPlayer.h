#pragma once
#include "older/windows/login/KuiSelPlayer_new.h"

// Another scene of the account's characters, which leads straight to the plain game.
// KuiSelPlayer_new is the one that people see.
class KSelPlayer : public KuiSelPlayer_new {
 public:
  static Scene* scene();
  void mainDelCallback() override { toStart(); }  // it deletes nothing, but begins anew

 protected:
  const Look& look() const override;
  const char* leaves() const override { return "\\spr\\Ui3\\loginui\\uidonghua\\yezi.spr"; }
  bool EnterGame() override;
  const char* refusalOf(const GameServerNotice&) const override;
};
