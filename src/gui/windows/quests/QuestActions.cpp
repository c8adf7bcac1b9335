#include "gui/windows/quests/QuestActions.h"

#include <algorithm>
#include <cstdlib>

#include "gui/ZELGameGuiManager.h"
#include "model/countries/CCountry.h"
#include "model/quests/ZELTask.h"
#include "protocol/Send.h"
#include "res/tables/GameTables.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"

namespace {

constexpr uint32_t kSystemChannel = 6;
constexpr uint32_t kQuestNpcTypes[] = {6, 7, 15, 16, 19, 20, 24, 25, 30};
constexpr int kQuestNpcReach = 12;  // cells across plus cells down

bool isQuestNpc(const ZELNpc& npc) {
  const _NpcBase* base = npc.npcBase();
  return base && std::ranges::count(kQuestNpcTypes, uint32_t{base->type}) > 0;
}

std::string currentMapTitle() {
  const ZELGameScene* scene = ZELGameScene::getInstance();
  return scene ? scene->m_mapDisplayName : std::string();
}

std::string ownCountryName() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  return player && player->countryId() != 0 ? CCountry::Singleton->nameOf(player->countryId()) : "";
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

ZELNpc* findQuestNpcNear(const ZELGameScene& scene, int x, int y) {
  ZELNpc* nearest = nullptr;
  float nearestDistance = kQuestNpcReach + 1;
  for (const auto& [key, entity] : scene.m_entities) {
    auto* npc = dynamic_cast<ZELNpc*>(entity);
    if (!npc || !isQuestNpc(*npc)) continue;
    const Vec2 cell = npc->getMapGrid();
    const float distance =
        std::abs(cell.x - static_cast<float>(x)) + std::abs(cell.y - static_cast<float>(y));
    if (distance >= nearestDistance) continue;
    nearest = npc;
    nearestDistance = distance;
  }
  return nearest;
}

void walkToAndTalk(ZELGameScene& scene, const ZELNpc& npc) {
  constexpr Vec2 kPlaces[] = {{0, 0}, {1, 0}, {-1, 0}, {0, 1}, {0, -1}, {1, 1}, {1, -1}, {-1, 1}, {-1, -1}};
  if (!scene.m_mainPlayer) return;
  scene.m_mainPlayer->m_talkTargetId = npc.m_tempId;
  for (const Vec2 offset : kPlaces) {
    const Vec2 cell = npc.getMapGrid() + offset;
    if (scene.gotoGrid(static_cast<int>(cell.x), static_cast<int>(cell.y), true)) return;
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
