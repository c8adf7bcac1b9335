// The chat of the older game, between two clients.
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

void speaks(Player& player) {
  player.waitFor("older-enter", 2);
  player.waitFor("older-channel", 32);  // both ask for eight channels and listen to them
  older::say(player, "Chào mọi người, đường này về đâu? (:05)");
  player.checkpoint("own line", "đường này về đâu");
  player.see("Về phía đông nhé");
  player.checkpoint("answer", "Về phía đông nhé");
  older::say(player, "/ThiênVũ: Cảm ơn huynh");
  player.checkpoint("private line", "Cảm ơn huynh");
  player.tap("channel");
  player.checkpoint("chat window", "Về phía đông nhé");
  player.tap("mat");
  player.checkpoint("private lines", "Cảm ơn huynh");
}

void answers(Player& player) {
  player.see("đường này về đâu");
  player.checkpoint("line of the other", "đường này về đâu");
  older::say(player, "Về phía đông nhé");
  player.checkpoint("whispered line", "Cảm ơn huynh");
}

const Scenario kChat{610, "older-chat", {older::inTown(speaks), older::inTown(answers, "king", 2, true)}};

}  // namespace
}  // namespace tour
