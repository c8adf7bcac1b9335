#include "sandbox/tour/OlderSteps.h"

namespace tour::older {

void chooseServer(Player& player) {
  player.tap(kStart);
  player.tap("Trúc Xanh");
  player.see(kLogIn);
}

void fillForm(Player& player, const std::string& account, const std::string& password) {
  player.fill("account", account);
  player.fill("password", password);
}

void logIn(Player& player, const std::string& account, const std::string& password) {
  chooseServer(player);
  fillForm(player, account, password);
  player.tap(kLogIn);
  player.see(kErase);
}

}  // namespace tour::older
