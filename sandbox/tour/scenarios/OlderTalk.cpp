// Talk, tasks and their rewards in the older game.
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

constexpr char kElder[] = "Trưởng làng";

void talk(Player& player) {
  older::enterWorld(player);
  older::visit(player, "elder", kElder);
  player.checkpoint("question", "Kể chuyện trấn này");
  player.tap("Thăm thợ rèn");
  player.checkpoint("task offered", "Xin nhận việc");
  player.tap("Xin nhận việc");
  player.checkpoint("talk", "trông cậy vào ngươi");
}

const Scenario kTalk{610, "older-talk", {{.play = talk, .game = Game::Older}}};

}  // namespace
}  // namespace tour
