// Command 3: the player's own data and the map.
#include "gui/hud/ZELGuiMain.h"
#include "gui/windows/team/ZELGuiTeam.h"
#include "protocol/MainData.h"
#include "scene/entities/Cells.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/handlers/SceneHandlers.h"

namespace {

void onMainUserData(ZELGameScene& scene, const MainUserDataMessage& message) {
  const t_MainUserData& data = message.data;
  ZELMainPlayer& player = scene.ensureMainPlayer();
  // An id of 0 means that the player's data hasn't arrived yet. This must be read before
  // `applyOwnData` stores the data, or the first message would look like a later change.
  const bool isEntering = player.characterId() == 0;
  // The character's look may have come first, as that of another player.
  if (const ZELEntity* const twin = scene.findEntity(ZELGameScene::Kind::Character, data.tempId);
      twin && twin != &player) {
    player.m_faceId = twin->m_faceId;
    player.setBodyInfo(static_cast<int>(twin->m_bodyType));
  }
  // The name comes from the scene, not from this message.
  player.setEntityName(scene.m_characterName);
  applyOwnData(scene, data);
  if (ZELGuiMain* const hud = scene.m_hud) {
    hud->updatePKMode(ZELMainPlayer::getPkAttackModeName(data.pkMode));
    hud->updateCombatPower(ZELGuiMain::ComputeCombatPower(data));
  }
  if (!isEntering) return;  // the same message reports later changes of gear or level
  // Only on entering: a later message would otherwise throw the player back to the cell where he
  // entered.
  player.setPosition(
      pointOfCell(static_cast<int>(scene.m_serverCellX), static_cast<int>(scene.m_serverCellY)));
  scene.centerCameraOn(player.position());
}

void onHpMp(ZELGameScene& scene, const MainHpMp& message) {
  // Values that arrive before the main player exists are dropped.
  if (ZELMainPlayer* const player = scene.m_mainPlayer) {
    player->m_hp = message.hp;
    player->m_mp = message.mp;
  }
}

const SceneHandler kHandlers[] = {
    onScene<MainUserDataMessage>(onMainUserData),
    onScene<MainHpMp>(onHpMp),
    onScene<MapEntry>(
        [](ZELGameScene& scene, const MapEntry&, const Message& message) { scene.InitMap(message); }),
};

}  // namespace

// `m_mainPlayer` is used without a test, so it must exist once `AddMainCharacter` returns.
// `onMainUserData` sees to that beforehand with `ensureMainPlayer`.
void applyOwnData(ZELGameScene& scene, const t_MainUserData& data) {
  scene.AddMainCharacter(data);
  scene.m_mainPlayer->m_expMax = data.nextLevelExp;
  scene.m_mainPlayer->setMainUserData(data);
}

bool ZELGameScene::parseDataMessage(const Message& message) {
  // This one message is handled apart from the table: it marks the world as ready and breaks up a
  // team that the team window still shows.
  if (idOf(message) != WorldInitialized::kId) return dispatch(kHandlers, message, *this);
  m_worldInitialized = true;
  if (ZELGuiTeam* team = ZELGuiTeam::current()) team->BreakTeam();
  appendDebugText("\nGame World Initialized!", false);
  return true;
}
