/*
 * Reconnects to the server chosen before and then logs in with the kept account, using the login
 * scene's own steps once the connection stands.
 */
#include "older/windows/login/LoginAgain.h"

#include "older/windows/login/ClientChoices.h"
#include "older/windows/login/OlderLogin.h"
#include "older/world/shell/ClientValues.h"

Scene* LoginAgain::scene() { return sceneOf<LoginAgain>(); }

bool LoginAgain::init() {
  if (!Klogin::init()) return false;
  // Without a client no attempt starts, and update then behaves as in Klogin.
  if (!nAcclient) return true;
  olderLogin::closeAccountServer();
  say("Đang kết nối đến máy chủ");
  m_connecting.emplace(*nAcclient, m_ClientChoices.szAddress, olderLogin::kAccountPort);
  return true;
}

void LoginAgain::update(float seconds) {
  if (!m_connecting) return Klogin::update(seconds);
  const std::optional<bool> connected = m_connecting->connected();
  if (!connected) return;
  // From the next frame on, Klogin's update takes over.
  m_connecting.reset();
  if (!*connected) return toStart("G_TEXT_CANNOT_CONNECT");
  olderLogin::startReading(*nAcclient);
  m_bIsClientConnecting = 1;
  const olderLogin::KeptAccount account = olderLogin::GetAccountPassword();
  logIn(account.name, account.digest);
}

void LoginAgain::mianCancelCallback() {
  // Dropped first, so no result arrives after cancelling.
  m_connecting.reset();
  Klogin::mianCancelCallback();
}
