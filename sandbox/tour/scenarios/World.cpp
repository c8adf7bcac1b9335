// Walking through the world: the loading overlay, routes, the joystick, cover, a change of map, and other
// players.
#include "render/map/SurfWaves.h"
#include "render/map/ZELMapLayer.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Steps.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

constexpr char kTown[] = "fenghuangcheng-main";

// The count of loaded maps is read before the command goes out. A load that finishes at once still
// raises it above the old value, and an earlier load can't satisfy the wait.
void place(Player& player, int x, int y) {
  const int loaded = player.count("map-loaded");
  player.tell(textf("place LạcHà %s %d %d", kTown, x, y));
  player.waitFor("map-loaded", loaded + 1);
}

// Compares the character's cell as the client holds it with the end of the realm's answer. At cell
// 45,45 the answer has to end in " 45 45"; the leading space keeps "145 45" from passing as a
// match.
bool realmAgrees(Player& player) {
  return player.tell("where LạcHà").ends_with(textf(" %.0f %.0f", ownCell().x, ownCell().y));
}

// Searches subfolders too. A folder that doesn't exist yet sets the error code and gives an empty
// range, so the count is 0 and a caller that polls can go on waiting. The ending includes its dot.
ptrdiff_t countFiles(const Player& player, const char* folder, const char* ending) {
  std::error_code missing;
  return std::ranges::count_if(
      fs::recursive_directory_iterator(player.folder() / folder, missing),
      [&](const fs::directory_entry& entry) { return entry.path().extension() == ending; });
}

// The ghost is looked up afresh at each poll: it may not exist yet, or exist but be hidden, and
// both count as unseen. The picture is taken after the check, under the same name.
void seeGhost(Player& player, const std::string& name) {
  player.checkSoon(name, [] {
    const Node* ghost = mainPlayer().child(ZELEntity::kCoverGhostName);
    return ghost && ghost->isVisible();
  });
  player.picture(name);
}

void enter(Player& player) {
  chooseServer(player);
  fillForm(player, "an");
  player.tap("Đăng nhập");
  player.checkSoon("the pictures of the loading tips are fetched",
                   [&] { return countFiles(player, "loading_tips", ".jpg") == 3; });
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
  // The cell shown on screen can run ahead of the realm's, so the two are compared repeatedly
  // until they meet.
  player.checkSoon("the realm has followed every step", [&] { return realmAgrees(player); });

  place(player, 61, 59);
  tapCell(player, 67, 54);
  // Column 64 lies between the start at 61 and the goal at 67, so the picture is taken on the way,
  // before the arrival is checked.
  player.waitUntil("the character is on the bridge", [] { return ownCell().x >= 64; });
  player.picture("on the bridge");
  player.checkSoon("over the bridge", [] { return ownCell() == Vec2{67, 54}; });
  player.checkSoon("waves run down the river", [] { return gameScene().m_mapLayer->surf().waveCount() > 0; });
  player.checkSoon("sounds are played", [&] { return countFiles(player, "sndcache", ".wav") > 0; });

  place(player, 32, 64);
  walkTo(player, 29, 63);
  seeGhost(player, "behind a tree");
  place(player, 42, 44);
  walkTo(player, 38, 43);
  seeGhost(player, "behind a house");
}

void steer(Player& player) {
  place(player, 45, 55);
  const Vec2 stick = player.placeOf("JoystickKnob");
  player.input.press(stick);
  // The drag starts from the pressed point and goes 60 to the right. The stick stays held until
  // the character has gone from column 45 to at least 50; only then is it let go.
  player.input.drag(stick + Vec2{60, 0});
  player.waitUntil("the joystick has led east", [] { return ownCell().x >= 50; });
  player.input.lift();
  // Standing still on screen isn't enough: the realm must also have the character in the same
  // cell, or the two sides would have stopped at different places.
  player.checkSoon("letting go of the joystick stops the character",
                   [&] { return mainPlayer().isStandingStill() && realmAgrees(player); });
}

void travel(Player& player) {
  place(player, 74, 55);
  player.tap("AttackBtn");
  player.checkpoint("no foe in sight", "Không có mục tiêu");
  tapCell(player, 77, 55);
  player.checkSoon("the exit leads to the field",
                   [] { return gameScene().m_mapFileName == realm::kEastField; });
  nearestFigure(player, "Lợn rừng");
  player.checkpoint("in the field", "Đông Giao");
  // The entity list has to be rid of the figure that enter() found in town; a name left over from
  // the old map would fail this.
  player.check("the townspeople stayed behind",
               std::ranges::none_of(gameScene().m_entities,
                                    [](const auto& entry) { return entry.second->m_name == "Trưởng làng"; }));
  tapCell(player, 25, 63);  // from where it stands, the tracker covers the gate
  // Reaching column 25 isn't enough, since the character could still be walking there; the next
  // tap waits until it also stands still.
  player.waitUntil("the gate is in the open",
                   [] { return ownCell().x <= 25 && mainPlayer().isStandingStill(); });
  tapCell(player, 22, 63);
  player.checkpoint("back in town", "Phượng Hoàng thành");
}

void meetOthers(Player& player) {
  place(player, 45, 55);
  player.tell(textf("place BạchLiên %s 41 57", kTown));
  player.tell(textf("place HắcPhong %s 48 53", kTown));
  // Unlike place(), these commands aren't followed by a wait for a map, so the client is polled
  // until it shows both figures in the cells they were given.
  player.waitUntil("both are there", [&] {
    return nearestFigure(player, "BạchLiên").getMapGrid() == Vec2{41, 57} &&
           nearestFigure(player, "HắcPhong").getMapGrid() == Vec2{48, 53};
  });
  player.tell("country-war 2 begins");
  player.see("[Xích Hà] HắcPhong");
  player.see("Quốc Chiến");
  tapFigure(player, "BạchLiên");
  player.checkpoint("a guild member and a foreigner at war", "[Bang] ");
  player.tap("Theo sau");
  player.see("Đang theo sau ");
  // The walk begins at column 45 and she stands at 41, so column 42 is reached only after three
  // columns in her direction.
  player.checkSoon("follows her", [] { return ownCell().x <= 42; });
  player.tell("country-war 2 lost");
  player.waitUntilGone("Quốc Chiến");
}

void crowd(Player& player) {
  // Counts characters other than the player's own, leaving out those that the crowd limit hides.
  // They stay in the entity list, so the flag has to be tested.
  const auto shownPlayers = [] {
    return std::ranges::count_if(gameScene().m_entities, [](const auto& entry) {
      return entry.second->m_isCharacter && !entry.second->IsMainRole() && !entry.second->m_crowdHidden;
    });
  };
  place(player, 45, 54);
  player.tell("crowd 22");
  // At least 23 have to be visible before the setting changes; otherwise a count of 20 could just
  // mean that the crowd was still arriving.
  player.waitUntil("the crowd is there", [&] { return shownPlayers() > 22; });
  for (const char* button : {"Settings", "box Chế độ mượt", "Lưu thiết lập", "close"}) player.tap(button);
  player.checkSoon("smooth mode shows twenty other players", [&] { return shownPlayers() == 20; });
  player.picture("a crowd in smooth mode");
}

// The order matters: enter() has to bring up the map before anything can walk on it, and travel()
// returns to town before the others are met there.
void world(Player& player) {
  player.tell("freeze on");
  enter(player);
  walk(player);
  steer(player);
  travel(player);
  meetOthers(player);
  crowd(player);
}

// The character created here is the one that place() and realmAgrees() address by name, so the
// name has to agree in all three.
const Scenario kWorld{
    42, "world", {{.play = world, .commands = {"character an LạcHà veteran"}}}, Needs::Network};

}  // namespace
}  // namespace tour
