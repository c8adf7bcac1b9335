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
void enter(Player& player) {
  player.tap(kConfirm);
  player.see("FPS");
}

Launch inTown(void (*play)(Player&), const std::string& account, int player, bool alongside) {
  return {.play =
              [=](Player& input) {
                logIn(input, account);
                enter(input);
                play(input);
              },
          .player = player,
          .alongside = alongside,
          .game = Game::Older,
          .currentData = true};
}

void say(Player& player, const std::string& line) {
  player.fill("chat line", line);
  player.tap("send");
}

}  // namespace tour::older
