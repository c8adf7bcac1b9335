// Friends, blocked players and a team in the older game, with the characters that the realm plays.
#include "older/world/player/FriendStore.h"
#include "older/world/player/KPlayerTeam.h"
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

constexpr char kPartner[] = "TiểuMai";

void people(Player& player) {
  player.tell("freeze on");
  player.tap("banghuu");
  player.checkpoint("no friends yet", "\\ui\\friend\\btn_haohuu.spr");
  player.tap("\\ui\\common\\btn_close_2.spr");

  player.tap("todoi");
  player.checkpoint("team window", kPartner);  // newcomers can only choose newcomers
  player.tap(kPartner);
  player.tap("invite");
  player.waitUntil("the partner has accepted", [] { return g_Team[0].m_nMemNum == 1; });
  player.checkpoint("the partner is in the team", kPartner);
  player.tap("close");

  older::comeTo(player, kPartner);
  older::tapFigure(player, kPartner);
  player.tap("chosen player");
  player.checkpoint("what can be done with a player", "haohuu");
  player.tap("haohuu");
  player.waitFor("older-friends", 1);
  player.tap("banghuu");
  player.checkpoint("a friend", kPartner);
  player.tap(kPartner);
  player.tap("\\ui\\common\\btn_del_1.spr");
  player.checkpoint("a question before a friend is removed", "agree");
  player.tap("agree");
  player.checkSoon("the friend is removed", [] { return friendStore->m_brothers.empty(); });

  player.tap("\\ui\\common\\btn_close_2.spr");
  // A slow realm may have removed the partner for a moment, and the choice with it.
  older::tapFigure(player, kPartner);
  player.tap("chosen player");
  player.tap("blacklist");
  player.tap("banghuu");
  player.tap("\\ui\\friend\\btn_soden.spr");
  player.checkSoon("somebody is blocked", [] { return friendStore->m_blackList.size() == 1; });
  player.tap(kPartner);
  player.checkpoint("a blocked player", kPartner);
  player.tap("\\ui\\common\\btn_del_1.spr");
  player.checkSoon("nobody is blocked", [] { return friendStore->m_blackList.empty(); });
}

const Scenario kPeople{611, "older-people", {older::inTown(people, "beginner")}};

}  // namespace
}  // namespace tour
