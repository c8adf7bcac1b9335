#pragma once
#include "net/Connecting.h"
#include "older/windows/login/Klogin.h"

// Leads from the game back to the choice of characters: it connects to the same server and logs the session's
// account in. If that is refused, the player can type another one.
class LoginAgain : public Klogin {
 public:
  static Scene* scene();
  bool init();
  void update(float) override;
  void mianCancelCallback() override;

 private:
  std::optional<Connecting> m_connecting;
};
