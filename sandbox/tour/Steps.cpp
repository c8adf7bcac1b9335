#include "sandbox/tour/Steps.h"

namespace tour {

void chooseServer(Player& player, const std::string& name) {
  player.see(kServerList);
  player.tap(name);
  player.tap("Xác nhận");
  player.see(kChosenServer);
}

void fillForm(Player& player, const std::string& account, const std::string& password) {
  player.see(kChosenServer);
  player.tap("Tài khoản");
  player.see("Đăng nhập");
  player.fill("Tài khoản", account);
  player.fill("Mật khẩu", password);
}

void logIn(Player& player, const std::string& account) {
  chooseServer(player);
  fillForm(player, account);
  player.tap("Đăng nhập");
}

void enterGame(Player& player) {
  player.tap("Vào game");
  player.see(kInGame);
}

}  // namespace tour
