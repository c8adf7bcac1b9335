// Entering the game and staying in it.
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

// Takes a client into the game, cuts its connection in several ways, and lets a second client take
// over its account. The functions give orders to the realm with tell, act through taps, and then
// compare the screen and the realm's message counts with what they expect. The counts add up until
// "recount", so an expected number depends on all the steps before it. The Scenario constants tie
// these functions to a number, a name and the characters they need.
constexpr char kReconnecting[] = "Đang tự động kết nối lại...";

// The client may leave the game and come back meanwhile.
void waitForMap(Player& player) {
  player.waitUntil("the map is shown", [] {
    // The scene is fetched anew at each poll, since a pointer taken before the wait could belong
    // to a scene that has been replaced.
    const ZELGameScene* const scene = ZELGameScene::getInstance();
    return scene && !scene->isLeaving() && scene->isMapShown();
  });
}

void reconnect(Player& player) {
  logIn(player, "an");
  player.tapAt(player.placeOf("Tên: LâmPhiVũ"));
  enterGame(player);
  player.checkpoint("entering the game", "LâmPhiVũ");
  player.waitFor("time", 1);
  player.check("the realm's question for the time is answered", player.count("playing") == 1);

  player.tell("ping silent");
  player.tell("freeze on");
  player.checkpoint("waiting for a silent server", "weak_net_spinner");
  player.tell("ping well");
  player.waitUntilGone("weak_net_spinner");

  // Both orders must come before the drop, because the client reconnects by itself at once. One
  // refusal makes the first attempt fail and the second succeed, hence "(lần 2)" below.
  player.tell("login refuse 6 times 1");
  player.tell("gateway slow 1000");
  player.tell("drop");
  player.see("Máy chủ đang giải phóng phiên cũ.");
  player.checkpoint("automatic reconnect", std::string(kReconnecting) + " (lần 2)");
  waitForMap(player);
  player.checkpoint("back in the game", "LâmPhiVũ");
  player.waitFor("playing", 1);
  // Logins: the first entry, the refused attempt and the accepted one make 3. The refused attempt
  // never reaches the gateway or the game, so those counts are 2.
  player.check("nothing was sent twice",
               player.count("login") == 3 && player.count("gateway") == 2 && player.count("enter") == 2);

  player.tell("login-listener closed");
  player.tell("drop");
  player.see("Không thể kết nối tới máy chủ.");
  player.tap("Hủy");
  player.checkpoint("reconnect is cancelled", "Đã hủy tự động kết nối lại.");
  player.closeBox();

  // Ends the faults above, such as the closed listener, and sets the counts back, so that
  // "map-loaded" 1 below means this entry.
  player.tell("behave");
  player.tell("recount");
  // More than the client's queue holds: it keeps up, or reconnects.
  player.tell("enter flood 250000 times 1");
  // The labels differ only in one capital: the first leads to the character list, the second into
  // the game.
  player.tap("Vào Game");
  player.tap("Vào game");
  player.waitFor("map-loaded", 1);
  waitForMap(player);
  gameScene().returnToLoginScene(false);
  player.see(kChosenServer);
  player.waitFor("logout", 1);
  player.check("the game outlasts a flood of messages, and leads back to the login",
               player.count("playing") == 0);
}

const Scenario kGame{
    40, "game", {{reconnect, {"character an TiêuPhongVân", "character an LâmPhiVũ"}}}, Needs::Network};

// Starts in the game with one map load already counted, so the two drops bring the count to 2 and
// 3.
void cutInFight(Player& player) {
  player.tell("freeze on");
  player.tell(textf("spawn LạcHà %u -1 2", realm::npc::BullKing));
  tapFigure(player, "Ngưu Ma Vương");
  player.waitFor("cast", 2);
  const Vec2 cell = ownCell();
  player.tell("drop");
  player.waitFor("map-loaded", 2);
  waitForMap(player);
  player.check("back on the same cell, without the old target",
               ownCell() == cell && !gameScene().getSelectedTarget());
  // Read after the return, so that casts from before the cut can't satisfy the wait below.
  const int casts = player.count("cast");
  tapFigure(player, "Ngưu Ma Vương");
  player.waitFor("cast", casts + 1);
  player.checkpoint("the fight goes on after a cut connection", "Ngưu Ma Vương");

  tellAbout(player, "mount", std::to_string(realm::npc::Horse));
  player.tap("LenNgua");
  player.waitUntil("he rides", [] { return mainPlayer().m_riding; });
  player.tell("drop");
  player.waitFor("map-loaded", 3);
  waitForMap(player);
  player.checkSoon("back on horseback", [] { return mainPlayer().m_riding; });
}

const Scenario kCutInFight{43, "cut-in-fight", {inGame(cutInFight)}};

// ---- Two clients at once

void drivenOut(Player& player) {
  logIn(player, "an");
  enterGame(player);
  player.checkpoint("logged in elsewhere", "Tài khoản của bạn vừa được đăng nhập ở nơi khác.");
  player.tap("Về đăng nhập");
  player.checkpoint("the box leads back to the login", kChosenServer);
}

void intruder(Player& player) {
  logIn(player, "binh");
  enterGame(player);
  // Both clients must be in the game first, or there would be no session for the later login to
  // end.
  player.waitFor("playing", 2);
  player.checkpoint("two clients at once", "TiêuPhongVân");

  gameScene().returnToLoginScene(false);
  fillForm(player, "an");
  player.tell("login refuse 6 times 1");
  player.tap("Đăng nhập");
  player.checkpoint("account is in use", "Tài khoản đang được sử dụng!");
  player.closeBox();
  player.tap("Đăng nhập");
  player.see("Tên: TiêuPhongVân");
  // Both clients share the realm's counts: one login by the other client, one as "binh", one
  // refused and one accepted make 4.
  player.check("only the player's own press ends the former session", player.count("login") == 4);
}

const Scenario kTwo{
    41,
    "second-login",
    {
        {.play = intruder, .commands = {"character an TiêuPhongVân", "character binh ĐườngBáVương"}},
        {.play = drivenOut, .player = 2, .alongside = true},
    }};

}  // namespace
}  // namespace tour
