// The older game in its plain edition: the way in, and the windows of chat and people.
#include "older/windows/game/KgameWorld.h"
#include "older/world/map/KScenePlaceC.h"
#include "older/world/player/KPlayerTeam.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Globals.h"
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

// Goes through the plain edition in two plays: from the start screen to a new character in the
// world, then from a fresh login to chat, team and trade. The second play expects to find
// HàPhương, the character that the first one creates, so their order matters. After most taps a
// checkpoint or a wait on the client's globals holds the next step back until the screen or the
// team has caught up.
constexpr char kPartner[] = "TiểuMai";

// The wrong password comes first, and its message is tapped away before the form is filled again
// with the right one.
void comesIn(Player& player) {
  player.checkpoint("plain start screen", older::kStart);
  player.tap(older::kStart);
  player.tap("Miền Bắc");
  player.checkpoint("regions", "Trúc Xanh");
  player.tap("Trúc Xanh");
  player.see(older::kLogIn);
  older::fillForm(player, "veteran", "sai");
  player.checkpoint("plain account", older::kLogIn);
  player.tap(older::kLogIn);
  player.checkpoint("plain wrong password", "không đúng");
  player.tap("không đúng");
  older::fillForm(player, "veteran", "demo");
  player.tap(older::kLogIn);
  player.checkpoint("plain characters", "PhongVân");
  player.tap(older::kCreate);
  player.checkpoint("plain birthplace", "Bến Sông");
  player.tap(older::kConfirm);
  player.see("role name");
  player.fill("role name", "HàPhương");
  player.checkpoint("plain new character", "role name");
  player.tap(older::kConfirm);
  // Being in the game isn't enough here: the scene must also report that it paints, or the picture
  // could be taken too early.
  player.waitUntil("the world is there", [] { return m_bIsPlayerInGame && g_ScenePlace->isPaint(); });
  player.input.wait(1);
  player.checkpoint("in the world", "trace");  // a key that only this edition has
}

void people(Player& player) {
  older::logIn(player, "veteran");
  player.checkpoint("two characters", "HàPhương");
  player.tap(older::kConfirm);
  player.waitUntil("the world is shown", [] { return m_bIsPlayerInGame && g_GameWorld; });
  player.tell("freeze on");
  player.checkpoint("plain world", "chat");
  older::say(player, "Chào mọi người");
  player.checkpoint("plain chat list", "Chào mọi người");
  player.tap("chat");
  player.checkpoint("plain chat window", "tatca");
  player.tap("\\ui\\common\\btn_close_3.spr");
  player.tap("trace");
  player.tap("team");
  player.checkpoint("plain team window", kPartner);
  player.tap(kPartner);
  player.tap("invite");
  // The count leaves out the own character: it is 1 with the partner and 2 once the other one has
  // joined.
  player.waitUntil("the partner has accepted", [] { return g_Team[0].m_nMemNum == 1; });
  player.checkpoint("plain team", kPartner);
  player.tap("LãngTử");
  player.tap("invite");
  player.waitUntil("another one has accepted", [] { return g_Team[0].m_nMemNum == 2; });
  player.tap("open team");
  // The same key closes and opens the team, so the closed state has to be seen before the second
  // tap. Otherwise the check after it could pass on the old open state.
  player.waitUntil("the team is closed", [] { return !g_Team[0].m_bOpen; });
  player.tap("open team");
  player.checkSoon("the team takes members again", [] { return g_Team[0].m_bOpen != 0; });
  player.tap("close");
  older::comeTo(player, kPartner);
  older::tapFigure(player, kPartner);
  player.tap("chosen player");
  player.checkpoint("plain menu of a player", "Giao dịch");
  player.tap("Giao dịch");
  player.checkpoint("plain trade", "Đối phương chưa khóa");
}

const Scenario kPlain{
    603,
    "older-plain",
    {{.play = comesIn, .game = Game::OlderPlain}, {.play = people, .game = Game::OlderPlain}}};

}  // namespace
}  // namespace tour
