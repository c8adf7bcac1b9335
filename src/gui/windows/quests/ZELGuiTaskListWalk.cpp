// Walks that start from the tracker, and the talk with the quest NPC at their end.
#include <cmath>

#include "gui/ZELGameGuiManager.h"
#include "gui/windows/quests/QuestActions.h"
#include "gui/windows/quests/ZELGuiTaskList.h"
#include "model/quests/QuestMarkup.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/PlayerNotices.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr float kArrivalCells = 3;  // in both directions

// The links themselves have only a cell, but a paragraph of the text may name its map.
std::string mapNameOfPlace(const std::string& questText, int x, int y) {
  for (const QuestParagraph& paragraph : markup::paragraphs(questText, nullptr))
    for (const BodyRun& run : paragraph)
      if (run.isLink && run.linkX == x && run.linkY == y)
        if (std::string map = mapMeantBy(run, paragraph); !map.empty()) return map;
  return {};
}

}  // namespace

void ZELGuiTaskList::gotoTaskLocation(const std::string& questText, int linkIndex, bool watchArrival) {
  int x = 0, y = 0;
  if (!ZELTask::ParseGotoLink(questText, x, y, linkIndex))
    return ZELGameGuiManager::showToast("Không tìm thấy vị trí cần tới", 0);
  if (const std::string map = mapNameOfPlace(questText, x, y); isAnotherMap(map)) {
    offerFlight(map, x, y);
  } else {
    walkTo(x, y, watchArrival);
  }
}

void ZELGuiTaskList::gotoDetailLink(int x, int y) {
  if (!walkTo(x, y, true)) return;
  arrivalIsHandIn = false;  // at a hunting ground nobody waits
  hideTaskDetail();
}

bool ZELGuiTaskList::walkTo(int x, int y, bool watchArrival) {
  if (!goToPlace(x, y)) {
    ZELGameGuiManager::showToast(noRouteText(kNoRouteToQuestPlace), 0);
    return false;
  }
  arrivalWatch = arrivalIsHandIn = watchArrival;
  arrivalX = x;
  arrivalY = y;
  return true;
}

void ZELGuiTaskList::update(float) {
  for (ListView* const list : {taskListView, teamListView})
    list->setTouchable(list->inner().size().height > list->size().height);  // there is something to scroll
  if (!arrivalWatch) return;
  ZELGameScene* scene = ZELGameScene::getInstance();
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  if (!player) return;
  const Vec2 cell = player->getMapGrid();
  const Vec2 left = cell - Vec2{static_cast<float>(arrivalX), static_cast<float>(arrivalY)};
  if (std::abs(left.x) > kArrivalCells || std::abs(left.y) > kArrivalCells) {
    arrivalWatch = scene->isGoingTo(arrivalX, arrivalY);
    return;
  }

  arrivalWatch = false;
  if (arrivalIsHandIn) {
    talkToQuestNpcNear(*scene, arrivalX, arrivalY);
  } else {
    scene->talkToFunctionNpcNear(arrivalX, arrivalY);
  }
}
