// The way into the older game, in both editions.
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

void start(Player& player) {
  player.checkpoint("start screen", "Số hiệu phiên bản: 1");
  player.tap(older::kStart);
  player.checkpoint("servers", "Hoa Sen");
  player.tap("Trúc Xanh");
  player.see(older::kLogIn);
  older::fillForm(player, "veteran", "demo");
  player.checkpoint("account", older::kLogIn);
  player.tap(older::kLogIn);
  player.checkpoint("characters", "PhongVân");
  player.tap(older::kConfirm);
  player.checkpoint("loading", "loading...");
}

const Scenario kLogin{600, "older-login", {{.play = start, .game = Game::Older}}};

}  // namespace
}  // namespace tour
