// A guild of the older game: seen by its master, who founds it, and the guide with its rankings.
#include "legacy/game/KgameWorld.h"
#include "sandbox/tour/OlderSteps.h"
#include "world/player/KPlayer.h"
#include "world/shell/Globals.h"

namespace tour {
namespace {

KPlayerTong& guild() { return ::Player[1].m_cTong; }

void lead(Player& player) {
  g_GameWorld->OpenCreatTongSheet();
  player.fill("name", "Hắc Phong Trại");
  player.tap("camp 1");
  player.checkpoint("founding a guild", "Chính phái");
  player.tap("confirm");
  player.waitUntil("a member", [] { return guild().IsInTong(); });

  g_GameWorld->mFactionCallback(nullptr);
  player.checkpoint("the guild", "Hắc Phong Trại");
  player.tap("savemoney");
  player.fill("bạc", "5000");
  player.tap("confirm");
  player.checkSoon("the fund", [] { return guild().m_nMoney == 5000; });
  player.tap("diary");
  player.fill("field", "Tối nay <c=red>20 giờ<c> họp bang!");
  player.picture("writing the announcement");
  player.tap("confirm");
  player.checkpoint("the announcement", "20 giờ");

  player.tell("older-join TiểuMai PhongVân");
  player.see("TiểuMai");
  player.tap("TiểuMai");
  player.tap("appoint");
  player.tap("choice 1");
  player.picture("a new rank");
  player.tap("confirm");
  player.checkpoint("the captain", "Đội trưởng");
}

void lookUp(Player& player) {
  g_GameWorld->huodongCallback(nullptr);
  player.checkpoint("rankings", "Cấp độ");
}

const Scenario kGuild{620, "older-guild", {older::inTown(lead), older::inTown(lookUp)}};

}  // namespace
}  // namespace tour
