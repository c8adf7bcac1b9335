// The plain edition: each key of its HUD, and the window that it opens.
#include "older/windows/game/AttackKeys.h"
#include "older/windows/game/KgameWorld.h"
#include "older/world/figures/KNpc.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

// Taps the keys of the plain HUD and checks that the matching windows open, then rides, visits the
// system menu and leaves the game. The windows are listed in two tables because the second group
// of keys appears after a tap on the trace key; open works through either table in the same way.
// The last steps go back to the choice of characters, into the world again and out to the start
// screen.
KNpc& own() { return ::Player[1].npc(); }

// Holds the slot by reference, so a constexpr table of these needs slots with static storage.
struct Window {
  const char* key;
  const DialogSlot& slot;
};
constexpr Window kAlways[] = {{"guide", slot::kGuide},
                              {"arena", slot::kAutoPlay},
                              {"shop", slot::kMarket},
                              {"award", slot::kOwnStall},
                              {"upgrade", slot::kSmith},
                              {"main skills", slot::kLeftSkills},
                              {"other skills", slot::kRightSkills}};
constexpr Window kFunctions[] = {{"role", slot::kCharacter}, {"bag", slot::kBag},
                                 {"skills", slot::kSkills},  {"companion", slot::kCompanionBag},
                                 {"task", slot::kTasks},     {"team", slot::kTeam}};

// Works through the table in order, and leaves no window of an entry open when the next key is
// tapped.
void open(Player& player, std::span<const Window> windows) {
  for (const Window& window : windows) {
    player.tap(window.key);
    player.checkSoon(std::string(window.key) + " opens its window",
                     [&] { return g_GameWorld->isOpen(window.slot); });
    player.input.wait(0.5f);
    player.picture(window.key);
    // The bag is closed whichever window was opened, so it can't stay behind under the next one.
    // For the bag's own entry the same slot is closed twice.
    for (const DialogSlot* other : {&window.slot, &slot::kBag}) g_GameWorld->close(*other);
  }
}

void keys(Player& player) {
  older::enterWorld(player);
  player.tell("freeze on");
  player.checkSoon("learned skills are on the skill keys",
                   [] { return g_GameWorld->m_attackKeys->keys()[2].skill != 0; });
  open(player, kAlways);
  player.tap("trace");  // the other keys take the place of the chat's lines
  open(player, kFunctions);
  player.tap("horse");
  player.checkSoon("rides", [] { return own().m_RideHorse != 0; });
  player.tap("system");
  player.tap("\\spr\\ui3\\older\\system_options.spr");
  player.checkpoint("plain options", "ẩn tên nhân vật");
  player.tap("Đóng lại");
  player.picture("system menu");
  // This leaves the world, so the character has to be confirmed again and the function keys
  // brought up anew with trace before the system menu can be reached.
  player.tap("\\spr\\ui3\\older\\system_characters.spr");
  player.checkpoint("back at the choice of characters", "PhongVân");
  player.tap(older::kConfirm);
  player.tap("trace");
  player.tap("system");
  player.tap("\\spr\\ui3\\older\\system_quit.spr");
  player.see(older::kStart);
  // The wait for the start key above does the proving; this line puts the result on record.
  player.check("back at the login", true);
}

const Scenario kPlainKeys{622, "older-plain-hud", {{.play = keys, .game = Game::OlderPlain}}};

}  // namespace
}  // namespace tour
