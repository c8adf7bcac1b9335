// The HUD of the older game: the stick, taps, the keys at its edges, the options; a lost connection; the end.
#include "legacy/game/KgameWorld.h"
#include "sandbox/tour/OlderSteps.h"
#include "world/figures/KNpc.h"
#include "world/map/KScenePlaceC.h"
#include "world/player/KPlayer.h"
#include "world/shell/ClientValues.h"
#include "world/shell/DisplayOptions.h"
#include "world/shell/Globals.h"

namespace tour {
namespace {

KPlayer& own() { return ::Player[1]; }

Vec2 where() {
  int x = 0, y = 0;
  own().npc().GetMpsPos(&x, &y);
  return {static_cast<float>(x), static_cast<float>(y)};
}

void walk(Player& player) {
  const Vec2 start = where(), stick{200, 150};
  player.input.press(stick);
  player.input.drag(stick + Vec2{30, 0});
  player.input.drag(stick + Vec2{70, 0});
  player.waitUntil("the stick walks", [start] { return where().x > start.x + 100; });
  player.picture("the stick is held");
  player.input.lift();
  const Vec2 stopped = where();
  constexpr int kTicksBetweenMoves = 5;
  player.waitUntil("he can be sent on", [] { return own().m_nTickCount >= kTicksBetweenMoves; });
  player.tapAt({230, 300});  // where nobody walks
  player.checkSoon("a tap walks", [stopped] { return where().x < stopped.x - 60; });
}

void useKeys(Player& player) {
  const int mode = own().m_bRunMode;
  player.tap("dichay");
  player.checkSoon("walks instead of running", [mode] { return own().m_bRunMode != mode; });
  player.tap("trangthai");
  player.see("pk-2");
  player.picture("ways to treat other players");
  player.tap("pk-1");
  player.waitUntilGone("pk-1");
  player.tap("ngoi");
  player.checkSoon("sits", [] { return own().npc().m_Doing == Doing::kSit; });
  player.picture("sitting");
  player.tap("ngoi");
  player.tap("baodanh");
  player.see("Đại hiệp có thể xem tại");
  player.tap("hide");
  player.waitUntilGone("nhanvat");
  player.tap("hide");
  player.see("nhanvat");
}

void changeOptions(Player& player) {
  player.tap("caidat");
  player.see("ẩn tên nhân vật");
  player.picture("options");
  player.tap("ẩn tên nhân vật");
  player.check("names are hidden", options->nIsHideName);
  player.tap("Đóng lại");
  player.waitUntilGone("ẩn tên nhân vật");
  player.picture("without names");
  player.tap("caidat");
  player.tap("ẩn tên nhân vật");
  player.tap("Đóng lại");
}

void useHud(Player& player) {
  player.tell("freeze on");  // a tap on the ground must not meet a passer-by
  useKeys(player);
  walk(player);
  changeOptions(player);
}

void reconnect(Player& player) {
  player.tell("drop");
  player.waitUntil("the connection is lost", [] { return !m_bIsPlayerInGame || !g_ScenePlace->isPaint(); });
  player.picture("connecting again");
  player.waitUntil("in the game again", [] { return m_bIsPlayerInGame && g_ScenePlace->isPaint(); });
  player.picture("in the game again");
  player.tap("caidat");
  player.tap("Đăng xuất");
  player.see(older::kStart);
  player.checkpoint("logged out", older::kStart);
}

const Scenario kHud{620, "older-hud", {older::inTown(useHud)}};
const Scenario kConnection{621, "older-connection", {older::inTown(reconnect)}};

}  // namespace
}  // namespace tour
