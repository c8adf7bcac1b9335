/*
 * Adapts the base scene of characters by overriding its layout, its way into the game and its
 * refusal texts.
 */
#include "older/windows/unused/KSelPlayer.h"

#include "older/windows/login/ClientChoices.h"

Scene* KSelPlayer::scene() { return sceneOf<KSelPlayer>(); }

const KuiSelPlayer_new::Look& KSelPlayer::look() const {
  // Built from the base look at the first call and then shared by all instances.
  static const Look kLook = [this] {
    Look look = KuiSelPlayer_new::look();
    look.areas = {-310, -100, 90};
    look.names = {Vec2{190, 80}, {400, 80}, {590, 80}};
    look.showsAccount = false;
    return look;
  }();
  return kLook;
}

bool KSelPlayer::EnterGame() {
  if (isthisVer) return KuiSelPlayer_new::EnterGame();
  onBack("G_TEXT_WRONG_VERSION");
  return false;
}

const char* KSelPlayer::refusalOf(const GameServerNotice& notice) const {
  // An address with a nonzero part plus a nonzero port means a locked account; if either is
  // missing, the server counts as busy.
  const bool hasAddress = std::ranges::any_of(notice.address, [](uint8_t part) { return part != 0; });
  return hasAddress && notice.port != 0 ? "G_LOGIN_ACCOUNT_LOCKED" : "G_LOGIN_SERVER_BUSY";
}
