// The client with a player in front of it, every frame rendered. It logs in to the realm of REALM_HOME, says
// how long the loading overlay stayed, and then plays a round for each line of its input.
#include <cstdio>
#include <iostream>
#include <map>

#include "app/GameApplication.h"
#include "engine/backend/sdl/Program.h"
#include "engine/backend/sdl/Tour.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/loading/ZELLoadingLayer.h"
#include "sandbox/realm/world/Ids.h"
#include "sandbox/tour/Steps.h"
#include "scene/ResourceWarmUp.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "support/EveryWindow.h"

namespace {

using namespace tour;

const std::string kAccount = "evening", kName = "LạcHà";

void say(const std::string& line) {
  std::puts(line.c_str());
  std::fflush(stdout);
}

bool isAskedForRound() {
  say("waiting");
  std::string line;
  return !std::getline(std::cin, line).fail();
}

const ZELLoadingLayer* loadingOverlay() {
  if (const ZELGameScene* scene = ZELGameScene::getInstance())
    for (const Node* child : scene->children())
      if (const auto* overlay = dynamic_cast<const ZELLoadingLayer*>(child)) return overlay;
  return nullptr;
}

// Seconds from the start of the frame that opens the overlay and reads the map: until the tiles around the
// view are built, and until the overlay begins to fade.
void reportLoading(Player& player) {
  float opened = player.seconds();
  player.waitUntil("the overlay opens", [&] {
    if (!loadingOverlay()) opened = player.seconds();
    return loadingOverlay() != nullptr;
  });
  player.waitUntil("the map is drawn", [] { return isMapDrawn(gameScene().m_mapLayer->loadProgress()); });
  say(textf("tiles %f", player.seconds() - opened));
  player.waitUntil("the overlay closes", [] { return !loadingOverlay() || loadingOverlay()->isClosing(); });
  say(textf("overlay %f", player.seconds() - opened));
}

void enterTown(Player& player) {
  constexpr float kSecondsInTown = 3;
  player.tell("character " + kAccount + " " + kName + " veteran");
  logIn(player, kAccount);
  player.tap("Vào game");
  reportLoading(player);
  player.input.wait(kSecondsInTown);
}

void travel(Player& player, const char* map, const std::string& place) {
  player.tell("place " + kName + " " + map + " " + place);
  player.waitUntil("the map changes", [&] { return gameScene().m_mapFileName == map; });
  player.input.wait(0.5f);
}

void fight(Player& player) {
  player.tell("hp " + kName + " 100000 100000");
  const auto id = static_cast<uint32_t>(
      std::stoul(player.tell(textf("spawn %s %u 2 0", kName.c_str(), realm::npc::Wolf))));
  const auto wolf = [&] { return gameScene().FindCharacterByID(id); };
  player.waitUntil("the wolf appears", [&] { return wolf() && wolf()->bodySprite(); });
  gameScene().selectEntityAsTarget(wolf());
  player.tap("SkillBtn2");
  player.input.wait(0.5f);
  if (wolf() && !wolf()->m_dead) player.tap("AttackBtn");
  player.waitUntil("the wolf is down", [&] { return !wolf() || wolf()->m_dead; });
}

// Closes the window as it came: what it added to the scene is removed, what it made visible is hidden.
void openAndClose(Player& player, const WindowCase& window) {
  std::map<const Node*, bool> wasVisible;
  for (const Node* child : gameScene().children()) wasVisible[child] = child->isVisible();
  window.open();
  player.input.wait(0.05f);
  ZELGameGuiManager::getInstance()->showChatPanel(false);
  for (Node* child : gameScene().children()) {
    if (const auto known = wasVisible.find(child); known == wasVisible.end()) {
      child->removeFromParent();
    } else {
      child->setVisible(known->second);
    }
  }
}

void playRound(Player& player) {
  travel(player, realm::kEastField, "28 63");
  fight(player);
  travel(player, realm::kSouthField, "from-dongjiao");
  travel(player, realm::kTown, "start");
  for (const WindowCase& window : everyWindow()) openAndClose(player, window);
  player.input.wait(0.5f);
}

}  // namespace

int main() {
  const char* const realmHome = std::getenv("REALM_HOME");
  if (!realmHome) return 2;
  GameApplication game;
  return runTour(game, "", [&](engine::Tour& input) {
    engine::sdl::Program::running()->setRendering(true);
    Player player(input, {}, realmHome);
    try {
      enterTown(player);
      while (isAskedForRound()) playRound(player);
    } catch (const std::exception& problem) {
      std::fprintf(stderr, "%s\n", problem.what());
    }
  });
}
