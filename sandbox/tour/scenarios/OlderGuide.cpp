// The plain edition of the older game: the pages of its guide, its world map and its guild windows.
#include "older/windows/game/KgameWorld.h"
#include "older/windows/guide/KuiCometoMap.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "sandbox/tour/OlderSteps.h"

namespace tour {
namespace {

// Plays one session in the plain edition: play enters the world, then reads the guide's pages,
// tries the world map and founds a guild, all as the same player. Each part ends by closing the
// window it worked in, so that the next part starts from the world itself. What is right is told
// by texts that must appear, except for the founding, which is read from the client's guild state.
void readGuide(Player& player) {
  player.tell("freeze on");
  player.waitUntilGone("loading...");
  g_GameWorld->huodongCallback(nullptr);
  player.checkpoint("awards for time online", "Quà mỗi giờ");
  player.tap("Btn_Event_EventAnnounce");
  player.checkpoint("events", "Bắt đầu 20:00");
  player.tap("join 2");
  player.checkpoint("no event is held", "chưa tổ chức sự kiện");
  player.tap("Btn_Event_WarReport");
  player.picture("no battle is reported");
  player.tap("Btn_Event_TopServer");
  player.checkpoint("rankings of the plain edition", "PhongVân");
  g_GameWorld->dialog<KuiCometoMap>(slot::kGuide)->showPage(1);
  player.checkpoint("maps by level", "Đông Giao");
  player.tap("close");
}

void readMaps(Player& player) {
  g_GameWorld->openMaxMap();
  // The letter after the digits makes this no valid number, so the key must bring the message
  // about bad input.
  player.fill("place", "12x");
  player.tap("go");
  player.see("Số nhập vào không hợp lệ");
  player.tapAt({536, 300});  // any touch closes the message
  player.waitUntilGone("Số nhập vào không hợp lệ");
  player.picture("world map of the plain edition");
  player.tap("close");
}

void foundGuild(Player& player) {
  g_GameWorld->OpenCreatTongSheet();
  // The name is still empty here, so confirming must bring the demand for one. The form stays open
  // after that, and the name and another camp go into the same form.
  player.tap("camp 2");
  player.tap("confirm");
  player.checkpoint("a guild needs a name", "Hãy nhập tên bang");
  player.fill("name", "Thanh Phong");
  player.tap("camp 3");
  player.tap("confirm");
  player.checkSoon("a guild is founded", [] { return ::Player[1].m_cTong.IsInTong(); });
  g_GameWorld->mFactionCallback(nullptr);
  player.see("close");
  player.picture("guild window of the plain edition");
  player.tap("close");
}

void play(Player& player) {
  older::enterWorld(player);
  readGuide(player);
  readMaps(player);
  foundGuild(player);
}

const Scenario kGuide{621, "older-guide", {{.play = play, .game = Game::OlderPlain}}};

}  // namespace
}  // namespace tour
