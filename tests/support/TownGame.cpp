/*
 * Plays several games in one process. The constructor enters the town, and `startNextGame` leaves
 * the present scene, waits until it is gone, and repeats the login, the character's data and the
 * map.
 */
#include "support/TownGame.h"

#include "model/items/SampleItems.h"
#include "scene/ZELGameScene.h"
#include "support/EveryWindow.h"

TownGame::TownGame() { enterTown(); }

void TownGame::changeMap(const std::string& fileName, uint32_t x, uint32_t y) {
  feed(
      MapEntry{.displayName = fixedText<128>(fileName), .fileName = fixedText<32>(fileName), .x = x, .y = y});
  // At most 80 frames of 0.5, the same 40 seconds as in `enterMap`.
  for (int i = 0; i < 80 && !scene().isMapShown(); ++i) test.frame(0.5f);
}

void TownGame::enterTown() { changeMap("fenghuangcheng-main", 45, 54); }

void TownGame::populate() {
  addNpc(1, 1, 47, 54);
  addCharacter(1, "HàngXóm", 44, 55);
  feed(stAddObjectPropertyUserCmd{.object = sampleItem(1, 1)});
}

void TownGame::openEveryWindow() {
  for (const WindowCase& window : everyWindow())
    if (isPlaying()) window.open();
  test.frame();
}

bool TownGame::isPlaying() const {
  const ZELGameScene* const current = ZELGameScene::getInstance();
  // A scene that is being left still exists for a while but counts as over.
  return current && !current->isLeaving();
}

void TownGame::startNextGame(const std::string& characterName) {
  if (isPlaying()) scene().returnToLoginScene(false);
  // The old scene and the fade must be gone before a new scene is created; the wait ends after 5
  // seconds at the latest.
  for (int i = 0; i < 20 && (ZELGameScene::getInstance() || app().scenes.fading()); ++i) test.frame(0.25f);
  setConnected(true);
  app().scenes.replace(ZELGameScene::createScene(characterName));
  test.frame();
  feedOwnData();
  enterTown();
}

void TownGame::deliver(std::string_view bytes) {
  const std::vector<char> exact(bytes.begin(), bytes.end());  // the sanitizer sees a read past the end
  if (isPlaying()) scene().processPacket(Message(exact.data(), exact.size()));
}
