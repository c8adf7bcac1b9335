// The older game in its plain edition: the way in, and the windows of chat and people.
#include "legacy/game/KgameWorld.h"
#include "sandbox/tour/OlderSteps.h"
#include "world/shell/ClientValues.h"

namespace tour {
namespace {

// Names of keys: the sprites that they are made of.
constexpr char kLogIn[] = "\\spr\\Ui3\\loginui\\okbtn\\loginui_6_ok.spr";
constexpr char kOk[] = "\\spr\\Ui3\\loginui\\saverole\\ok_9_btn.spr",
               kCreate[] = "\\spr\\Ui3\\loginui\\saverole\\newrole_9_btn.spr",
               kErase[] = "\\spr\\Ui3\\loginui\\saverole\\delrole_9_btn.spr";
constexpr char kPartner[] = "TiểuMai";

void logIn(Player& player, const std::string& account, const std::string& password = "demo") {
  player.tap(older::kStart);
  player.tap("Miền Bắc");
  player.tap("Trúc Xanh");
  player.see(kLogIn);
  older::fillForm(player, account, password);
  player.tap(kLogIn);
  player.see(kErase);
}

void comesIn(Player& player) {
  player.checkpoint("plain start screen", "Số hiệu phiên bản: 1");
  player.tap(older::kStart);
  player.tap("Miền Bắc");
  player.checkpoint("regions", "Trúc Xanh");
  player.tap("Trúc Xanh");
  player.see(kLogIn);
  older::fillForm(player, "veteran", "sai");
  player.checkpoint("plain account", kLogIn);
  player.tap(kLogIn);
  player.checkpoint("plain wrong password", "không đúng");
  player.tap("không đúng");
  older::fillForm(player, "veteran", "demo");
  player.tap(kLogIn);
  player.checkpoint("plain characters", "PhongVân");
  player.tap(kCreate);
  player.checkpoint("plain birthplace", "Bến Sông");
  player.tap(kOk);
  player.see("role name");
  player.fill("role name", "HàPhương");
  player.checkpoint("plain new character", "role name");
  player.tap(kOk);
  player.checkpoint("in the world", "FPS");
}

void people(Player& player) {
  logIn(player, "veteran");
  player.checkpoint("two characters", "HàPhương");
  player.tap(kOk);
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
  player.waitFor("older-team-create", 1);
  player.tap(kPartner);
  player.tap("invite");
  player.waitFor("older-team-invite", 1);
  player.input.wait(1);
  player.checkpoint("plain team", kPartner);
  player.tap("close");
  older::tapFigure(player, kPartner);
  player.tap("chosen player");
  player.checkpoint("plain menu of a player", "Giao dịch");
}

const Scenario kPlain{603,
                      "older-plain",
                      {{.play = comesIn, .game = Game::OlderPlain, .currentData = true},
                       {.play = people, .game = Game::OlderPlain, .currentData = true}}};

}  // namespace
}  // namespace tour
