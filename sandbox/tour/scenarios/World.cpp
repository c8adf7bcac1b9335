// Walking through the world: the loading overlay, routes, the joystick, cover, and a change of map.
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

constexpr char kTown[] = "fenghuangcheng-main";

void place(Player& player, int x, int y) {
  const int loaded = player.count("map-loaded");
  player.tell(textf("place LạcHà %s %d %d", kTown, x, y));
  player.waitFor("map-loaded", loaded + 1);
}

bool realmAgrees(Player& player) {
  return player.tell("where LạcHà").ends_with(textf(" %.0f %.0f", ownCell().x, ownCell().y));
}

void enter(Player& player) {
  chooseServer(player);
  fillForm(player, "an");
  player.tap("Đăng nhập");
  player.tap("Vào game");
  player.checkpoint("loading overlay", "%");
  player.waitUntil("the map is shown", [] { return gameScene().isMapShown(); });
  nearestFigure(player, "Trưởng làng");
  player.checkpoint("standing in town", "Phượng Hoàng thành");
}

void walk(Player& player) {
  place(player, 45, 50);
  walkTo(player, 45, 45);  // the well is in the way
  player.checkpoint("round the well", "45,45");
  player.checkSoon("the realm has followed every step", [&] { return realmAgrees(player); });

  place(player, 61, 59);
  tapCell(player, 67, 54);
  player.waitUntil("the character is on the bridge", [] { return ownCell().x >= 64; });
  player.picture("on the bridge");
  player.checkSoon("over the bridge", [] { return ownCell() == Vec2{67, 54}; });

  place(player, 32, 64);
  walkTo(player, 29, 63);
  player.picture("behind a tree");
  place(player, 42, 44);
  walkTo(player, 38, 43);
  player.picture("behind a house");
}

void steer(Player& player) {
  place(player, 45, 55);
  const Vec2 stick = player.placeOf("JoystickKnob");
  player.input.press(stick);
  player.input.drag(stick + Vec2{60, 0});
  player.waitUntil("the joystick has led east", [] { return ownCell().x >= 50; });
  player.input.lift();
  player.checkSoon("letting go of the joystick stops the character",
                   [&] { return mainPlayer().isStandingStill() && realmAgrees(player); });
}

void travel(Player& player) {
  place(player, 74, 55);
  tapCell(player, 77, 55);
  player.checkSoon("the exit leads to the field",
                   [] { return gameScene().m_mapFileName == realm::kEastField; });
  nearestFigure(player, "Lợn rừng");
  player.checkpoint("in the field", "Đông Giao");
  player.check("the townspeople stayed behind", !gameScene().FindCharacterByName("Trưởng làng"));
  tapCell(player, 22, 63);
  player.checkpoint("back in town", "Phượng Hoàng thành");
}

void world(Player& player) {
  player.tell("freeze on");
  enter(player);
  walk(player);
  steer(player);
  travel(player);
}

const Scenario kWorld{
    42, "world", {{.play = world, .commands = {"character an LạcHà veteran"}, .currentData = true}}};

}  // namespace
}  // namespace tour
