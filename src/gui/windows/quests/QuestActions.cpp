/*
 * Carries out what quest links and commands ask of the game: notices, the abandon request,
 * walking, talking to NPCs and flights to other maps. A link's words first go through mapMeantBy,
 * which yields a map name or an empty string; isAnotherMap compares that name with the present
 * scene, and its answer lets a caller choose between walking to the cell and offerFlight. No state
 * is kept here: scene, main player and bag are looked up when needed, so scene and player are
 * tested for null before use.
 */
#include "gui/windows/quests/QuestActions.h"

#include <cmath>

#include "core/text/Trim.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/maps/WorldMapData.h"
#include "gui/items/ZELItemShortcut.h"
#include "gui/popups/ZELGuiMessageBox.h"
#include "model/countries/CCountry.h"
#include "model/quests/QuestMarkup.h"
#include "model/quests/ZELTask.h"
#include "protocol/Items.h"
#include "protocol/Send.h"
#include "protocol/Travel.h"
#include "res/Names.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

constexpr uint32_t kSystemChannel = 6;

// A map's title is "country@map" or only the map.
std::string withoutCountry(const std::string& mapTitle) { return mapTitle.substr(mapTitle.find('@') + 1); }

}  // namespace

void connectQuestNotices() {
  QuestNotices& notices = QuestNotices::getInstance();
  // Neither handler captures anything; each looks the manager up when it runs, so no pointer to it
  // is kept between notices.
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
  if (!send(AbandonQuestRequest{.id = id})) return;
  ZELMainPlayer* const player = ZELGameScene::getMainPlayer();
  // The mark goes on the entry in the player's own list. Without a player or such a quest there is
  // nothing to mark, though the request has gone out.
  if (ZELTask::stTaskData* const quest = player ? player->quests().GetTaskItByID(id) : nullptr)
    quest->abandoned = true;
}

bool standsAt(int x, int y) {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  if (!player || player->isDeadOrDying()) return false;
  const Vec2 left = player->getMapGrid() - Vec2{static_cast<float>(x), static_cast<float>(y)};
  // The axes are tested separately, so diagonal neighbours count: for the cell (10,10) a player at
  // (11,9) leaves (1,-1) and stands there, while one at (12,10) does not.
  return std::abs(left.x) <= 1 && std::abs(left.y) <= 1;
}

bool goToPlace(int x, int y) {
  ZELGameScene* scene = ZELGameScene::getInstance();
  if (!scene) return false;
  // A dead or dying player never counts as standing at the cell, so for them a route is asked for
  // even at no distance.
  if (!standsAt(x, y)) return scene->gotoGrid(x, y, true);
  scene->stopFollow();
  scene->leaveMoveGoal();
  return true;
}

void talkToQuestNpcNear(ZELGameScene& scene, int x, int y) {
  if (scene.m_mainPlayer && !scene.talkToFunctionNpcNear(x, y))
    ZELGameGuiManager::showToast("Không thấy NPC trả nhiệm vụ ở đây", 0);
}

std::string mapMeantBy(const BodyRun& link, const QuestParagraph& paragraph) {
  const std::string name = markup::mapNameOf(link, paragraph);
  std::string text;
  for (const BodyRun& run : paragraph) text += run.text;
  if (name.empty()) {  // the link may be only a part of "Map - Name (x,y)"
    // One link run made of the whole paragraph lets mapNameOf see the words that the link itself
    // lacks. A name found this way counts only if it is a known map.
    const QuestParagraph whole{{.text = text, .isLink = true}};
    const std::string known = markup::mapNameOf(whole[0], whole);
    return fileOfKnownMap(known) ? known : "";
  }
  // Without a dash, find gives npos and the whole paragraph is compared with the name.
  const bool isAllBeforeDash = trimBlanks(std::string_view(text).substr(0, text.find('-'))) == name;
  return isAllBeforeDash || fileOfKnownMap(name) ? name : "";
}

bool isAnotherMap(const std::string& mapName, bool isGoal) {
  const ZELGameScene* scene = ZELGameScene::getInstance();
  if (!scene || mapName.empty()) return false;
  // In a title without '@', npos + 1 wraps to 0, so withoutCountry returns all of it.
  const std::string title = scene->m_mapDisplayName, present = withoutCountry(title);
  // The title of a known map may differ from its name, such as "Vương Thành 2".
  const bool isPresentFile = isSameMapKey(fileOfKnownMap(mapName).value_or(""), scene->m_mapFileName);
  // Either match is enough to be on the map: the same file, or the same name regardless of case.
  if (!isPresentFile && lowered(mapName) != lowered(present)) return true;
  if (isGoal) return false;
  // Each country has a map of this name, and links mean the player's own. Neutral maps exist only once.
  const std::string country = title.substr(0, title.find('@'));
  // A title without '@' equals `country`, so such a map is never taken for a foreign one.
  // Otherwise sceneNameOf gives the full name that offerFlight would use too, and only a
  // difference from the present title makes it another map.
  return country != title && country != kNeutralRegion &&
         CCountry::Singleton->ContainsCountry(country.c_str()) &&
         lowered(sceneNameOf(present)) != lowered(title);
}

const _Object* findFlyingItem() {
  // The order matters: the second kind is used only if the bag lacks the first.
  for (const uint32_t baseId : {ItemId::FlyingCharm, ItemId::FlyingCharm2})
    if (const _Object* item = ZELItemShortcut::findItemInBag(baseId)) return item;
  return nullptr;
}

void offerFlight(const std::string& mapName, int x, int y, std::function<void()> departed) {
  const _Object* item = findFlyingItem();
  if (!item)
    return ZELGameGuiManager::showToast("Cần có Chuồn chuồn tre trong hành trang để bay tới bản đồ khác", 0);
  const std::string target = sceneNameOf(mapName);
  if (target.empty())
    return ZELGameGuiManager::showToast("Chưa xác định được bản đồ đích - không dùng Chuồn chuồn tre", 0);

  const FlyToRequest request{
      .itemId = item->thisId, .x = x, .y = y, .itemCount = 1, .sceneName = fixedText<128>(target)};
  const std::string place = withoutCountry(target) + " (" + std::to_string(x) + ',' + std::to_string(y) + ')';
  // The answer comes after this function may have returned, so the lambda owns a copy of the
  // request and does not hold the item pointer.
  const auto fly = [request, departed = std::move(departed)] {
    // If sending fails, `departed` does not run, and the caller's window stays as it is.
    if (!send(request)) return;
    if (ZELGameScene* const scene = ZELGameScene::getInstance())
      scene->callNpcAfterFlight(request.x, request.y);
    if (departed) departed();
  };
  askToConfirm("Dùng 1 Chuồn chuồn tre bay tới\n" + place + '?', fly);
}
