/*
 * Gives scenarios the moves of a player: log in, enter the game, walk, tap figures and talk to
 * them. inGame packs the whole way from the login to the map into a Launch and then hands over to
 * the scenario's own function. The steps act through the Player, read the client's own objects to
 * learn where things are, and wait until its state shows that a step is done. A tap that misses
 * the map or falls off the screen throws.
 */
#include "sandbox/tour/Steps.h"

#include "engine/scene/Touches.h"
#include "gui/loading/ZELLoadingLayer.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Cells.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {
namespace {

void tapMapPoint(Player& player, Vec2 mapPoint, const std::string& what) {
  const Vec2 point = gameScene().m_entityLayer->toWorld(mapPoint);
  const Size screen = app().screen.visibleSize();
  if (!Rect{0, 0, screen.width, screen.height}.contains(point))
    throw std::runtime_error("off the screen: " + what);
  player.input.press(point);
  const bool onMap = app().touches.lastTaker() == &gameScene();
  // Lifted before the check below can throw, so that a tap that went elsewhere doesn't leave the
  // finger down for later steps.
  player.input.lift();
  if (!onMap) throw std::runtime_error("the map did not get the tap on " + what);
}

// Any action other than Stand counts, not only walking.
bool isWalking() { return gameScene().m_goalActive || mainPlayer().m_action != ZELEntityAction::Stand; }

}  // namespace

void chooseServer(Player& player, const std::string& name) {
  player.see(kServerList);
  player.tap(name);
  player.tap("Xác nhận");
  player.see(kChosenServer);
}

void fillForm(Player& player, const std::string& account, const std::string& password) {
  player.see(kChosenServer);
  player.tap("Tài khoản");
  player.see("Đăng nhập");
  if (!player.sees(account)) player.fill("Tài khoản", account);  // the last account is filled in
  player.fill("Mật khẩu", password);
}

void logIn(Player& player, const std::string& account) {
  chooseServer(player);
  fillForm(player, account);
  player.tap("Đăng nhập");
}

void enterGame(Player& player) {
  player.tap("Vào game");
  player.see(kInGame);
  // Over a dead connection the client first returns to the login, and then enters again.
  player.waitUntil("the map is shown",
                   [] { return ZELGameScene::getInstance() && gameScene().isMapShown(); });
  player.waitUntil("the loading overlay has faded out", [] {
    return std::ranges::none_of(gameScene().children(), [](const auto& child) {
      return dynamic_cast<const ZELLoadingLayer*>(&*child) != nullptr;
    });
  });
}

Launch inGame(void (*play)(Player&), const Start& start) {
  const std::string account = textf("player%d", start.player);
  Launch launch{.window = start.window, .player = start.player, .alongside = start.alongside};
  if (!start.preset.empty())
    launch.commands = {"character " + account + " " + start.name + " " + start.preset};
  // Captures by value, since this function's variables are gone by the time the launch is played.
  launch.play = [=](Player& player) {
    player.waitUntil("the login is shown",
                     [&] { return player.sees(kServerList) || player.sees(kChosenServer); });
    if (player.sees(kServerList)) chooseServer(player);
    fillForm(player, account);
    player.tap("Đăng nhập");
    enterGame(player);
    play(player);
  };
  return launch;
}

// Call this again after a frame rather than keep the reference: the client may return to the login
// and enter the game anew.
ZELGameScene& gameScene() {
  if (ZELGameScene* const scene = ZELGameScene::getInstance()) return *scene;
  throw std::runtime_error("the client is not in the game");
}

ZELMainPlayer& mainPlayer() {
  if (ZELMainPlayer* const player = gameScene().m_mainPlayer) return *player;
  throw std::runtime_error("the client has no character yet");
}

std::string tellAbout(Player& player, const std::string& command, const std::string& arguments) {
  return player.tell(command + " " + mainPlayer().m_name + " " + arguments);
}

Vec2 ownCell() { return cellOfPoint(mainPlayer().position()); }

ZELEntity& nearestFigure(Player& player, const std::string& name) {
  ZELEntity* nearest = nullptr;
  const auto distance = [](const ZELEntity* entity) {
    return stepsBetween(ownCell(), cellOfPoint(entity->position()));
  };
  // The search is repeated until a living figure has the name, and the nearest of that pass is
  // taken. At distances of 5, 3 and 3 the first of the two at 3 stays.
  player.waitUntil("the client knows of " + name, [&] {
    for (const auto& [key, entity] : gameScene().m_entities)
      if (entity->m_name == name && !entity->isDeadOrDying() &&
          (!nearest || distance(entity) < distance(nearest)))
        nearest = entity;
    return nearest != nullptr;
  });
  return *nearest;
}

void tapCell(Player& player, int x, int y) {
  tapMapPoint(player, pointOfCell(x, y), textf("cell %d, %d", x, y));
}

void walkTo(Player& player, int x, int y) {
  constexpr float kSetsOff = 1;  // seconds
  // Asked along with isWalking after the tap, as a character that is already on the cell need not
  // set off.
  const auto isThere = [&] { return ownCell() == cellOfPoint(pointOfCell(x, y)); };
  const bool isCovered = std::ranges::any_of(gameScene().m_entities, [&](const auto& entry) {
    return entry.second != &mainPlayer() && entry.second->getTouchBoundingBox().contains(pointOfCell(x, y));
  });
  if (!isCovered) tapCell(player, x, y);
  // A passer-by would take the tap, or has taken it.
  if (isCovered || !player.holdsWithin(kSetsOff, [&] { return isWalking() || isThere(); }))
    gameScene().gotoGrid(x, y, true);
  // Both conditions are needed: a character crossing the cell is there but still walking, and one
  // that hasn't set off stands, but elsewhere.
  player.waitUntil(textf("the character stands on %d, %d", x, y), [&] { return isThere() && !isWalking(); });
}

void tapFigure(Player& player, const std::string& name) {
  const Rect box = nearestFigure(player, name).getTouchBoundingBox();
  tapMapPoint(player, {box.x + box.width / 2, box.y + box.height / 2}, name);
}

void standBeside(Player& player, const std::string& name) {
  constexpr int kNear = 2;
  const Vec2 cell = cellOfPoint(nearestFigure(player, name).position());
  if (stepsBetween(ownCell(), cell) <= kNear) return;
  // Aims one cell further in x and y than the figure: for one on 20, 30 that is 21, 31. The
  // figure's cell was taken once, so one that moves off isn't followed.
  gameScene().gotoGrid(static_cast<int>(cell.x) + 1, static_cast<int>(cell.y) + 1, true);
  player.waitUntil("the character stands beside " + name,
                   [&] { return stepsBetween(ownCell(), cell) <= kNear && !isWalking(); });
}

void talkTo(Player& player, const std::string& npc) {
  standBeside(player, npc);
  tapFigure(player, npc);
  // Without this pause the next check could come before the tap has taken effect, and take a
  // character that hasn't set off for one that has arrived.
  player.input.wait(0);
  player.waitUntil("the character has reached " + npc, [] { return !isWalking(); });
}

}  // namespace tour
