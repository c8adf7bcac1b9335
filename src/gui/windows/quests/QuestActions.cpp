#include "gui/windows/quests/QuestActions.h"

#include <cmath>

#include "gui/ZELGameGuiManager.h"
#include "model/countries/CCountry.h"
#include "model/quests/ZELTask.h"
#include "protocol/Send.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"

namespace {

constexpr uint32_t kSystemChannel = 6;

std::string currentMapTitle() {
  const ZELGameScene* scene = ZELGameScene::getInstance();
  return scene ? scene->m_mapDisplayName : std::string();
}

std::string ownCountryName() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  return player && player->countryId() != 0 ? CCountry::Singleton->nameOf(player->countryId()) : "";
}

// The main player talks to the NPC on arrival.
void walkToAndTalk(ZELGameScene& scene, const ZELNpc& npc) {
  constexpr Vec2 kPlaces[] = {{0, 0}, {1, 0}, {-1, 0}, {0, 1}, {0, -1}, {1, 1}, {1, -1}, {-1, 1}, {-1, -1}};
  scene.m_mainPlayer->m_talkTargetId = npc.m_tempId;
  for (const Vec2 offset : kPlaces) {
    const Vec2 cell = npc.getMapGrid() + offset;
    if (scene.gotoGrid(static_cast<int>(cell.x), static_cast<int>(cell.y), true)) return;
  }
}

}  // namespace

void connectQuestNotices() {
  QuestNotices& notices = QuestNotices::getInstance();
  notices.announce = [](const std::string& line) {
    ZELGameGuiManager* manager = ZELGameGuiManager::getInstance();
    manager->AddClientTaskMessage(line.c_str(), 0);
    manager->addMiniChatMessageOnly(kSystemChannel, 1, line.c_str());
  };
  notices.showClock = [](uint32_t id, const std::string& text, uint32_t seconds) {
    ZELGameGuiManager::getInstance()->AddTaskTimeMessage(id, text.c_str(), seconds);
  };
}

void abandonQuest(uint32_t id) {
  // If nothing went out, the quest's later removal is a real completion.
  if (send(AbandonQuestRequest{.id = id})) ZELGameScene::s_lastManualAbandonedTaskId = id;
}

bool standsAt(int x, int y) {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  if (!player || player->isDeadOrDying()) return false;
  const Vec2 left = player->getMapGrid() - Vec2{static_cast<float>(x), static_cast<float>(y)};
  return std::abs(left.x) <= 1 && std::abs(left.y) <= 1;
}

void talkToQuestNpcNear(ZELGameScene& scene, int x, int y) {
  if (!scene.m_mainPlayer) return;
  const Vec2 own = scene.m_mainPlayer->getMapGrid();
  const ZELNpc* npc = scene.findFunctionNpcNear(x, y);
  if (!npc) npc = scene.findFunctionNpcNear(static_cast<int>(own.x), static_cast<int>(own.y));
  if (npc) {
    walkToAndTalk(scene, *npc);
  } else {
    ZELGameGuiManager::showToast("Không thấy NPC trả nhiệm vụ ở đây", 0);
  }
}

std::string currentMapName() {
  const std::string title = currentMapTitle();
  const size_t at = title.find('@');
  return at == std::string::npos ? title : title.substr(at + 1);
}

std::string flightTargetName(const std::string& mapName) {
  if (mapName.find('@') != std::string::npos) return mapName;
  std::string prefix = ownCountryName();
  const std::string title = currentMapTitle();
  if (const size_t at = title.find('@'); prefix.empty() && at != std::string::npos)
    prefix = title.substr(0, at);
  return prefix.empty() ? std::string() : prefix + '@' + mapName;
}
