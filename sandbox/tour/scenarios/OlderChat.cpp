// The chat of the older game, between two clients.
#include "core/text/Translate.h"
#include "legacy/game/KgameWorld.h"
#include "sandbox/tour/OlderSteps.h"
#include "world/items/KItem.h"
#include "world/shell/ClientValues.h"
#include "world/shell/Globals.h"

namespace tour {
namespace {

// As the key of an item's description does.
void linkFirstItem() {
  for (int slot = 1; slot < Item->kSize; ++slot) {
    if (!Item->isUsed(slot) || Item[slot].ServerId == 0) continue;
    const std::string name = translate(Item[slot].Name.c_str());
    g_GameWorld->setInputMsg("<" + name + ">");
    nlinkItemData = {.id = static_cast<int>(Item[slot].ServerId), .name = name, .value = 5};
    return;
  }
  throw std::runtime_error("the character has no item to link");
}

void speaks(Player& player) {
  player.waitFor("older-enter", 2);
  player.waitFor("older-channel", 32);  // both ask for eight channels and listen to them
  older::say(player, "Chào mọi người, đường này về đâu? (:05)");
  player.checkpoint("own line", "đường này về đâu");
  player.see("Về phía đông nhé");
  player.checkpoint("answer", "Về phía đông nhé");
  linkFirstItem();
  player.tap("send");
  player.waitFor("older-link-item", 1);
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
  player.see("<");  // the named item
  player.tap("<");
  player.waitFor("older-link-item", 1);
  player.input.wait(1);
  player.picture("named item");
  player.checkpoint("whispered line", "Cảm ơn huynh");
}

const Scenario kChat{610, "older-chat", {older::inTown(speaks), older::inTown(answers, "king", 2, true)}};

}  // namespace
}  // namespace tour
