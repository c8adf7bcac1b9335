// A guild of the older game: seen by its master, who founds it, and the guide with its rankings.
#include "legacy/game/KgameWorld.h"
#include "sandbox/tour/OlderSteps.h"
#include "world/player/KPlayer.h"
#include "world/shell/Globals.h"

namespace tour {
namespace {

void lead(Player& player) {
  g_GameWorld->OpenCreatTongSheet();
  player.fill("name", "Hắc Phong Trại");
  player.tap("camp 1");
  player.checkpoint("founding a guild", "Chính phái");
  player.tap("confirm");
  player.waitUntil("a member", [] { return ::Player[1].m_cTong.IsInTong(); });

  g_GameWorld->mFactionCallback(nullptr);
  player.checkpoint("the guild", "Hắc Phong Trại");
  player.tap("savemoney");
  player.see("Nhập số bạc");
  player.picture("paying into the fund");
}

void lookUp(Player& player) {
  g_GameWorld->huodongCallback(nullptr);
  player.checkpoint("rankings", "Cấp độ");
}

const Scenario kGuild{620, "older-guild", {older::inTown(lead), older::inTown(lookUp)}};

}  // namespace
}  // namespace tour
