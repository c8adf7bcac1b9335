// The change of map, with its loading overlay, zones and sounds.
#include <limits>

#include "core/Singleton.h"
#include "gui/KeptForNextEntry.h"
#include "gui/ZELGameGuiManager.h"
#include "gui/hud/autoplay/ZELGuiAutoAttack.h"
#include "gui/hud/maps/WorldMapData.h"
#include "gui/hud/maps/ZELGuiMaxMap.h"
#include "gui/hud/maps/ZELGuiMiniMap.h"
#include "gui/loading/ZELLoadingLayer.h"
#include "gui/windows/crafting/ZELGuiMakeTo.h"
#include "gui/windows/quests/ZELGuiTaskList.h"
#include "gui/windows/shops/Deals.h"
#include "gui/windows/trade/ZELGuiShopDialog.h"
#include "gui/windows/welfare/ZELGuiOfflineExp.h"
#include "model/CGameTime.h"
#include "model/countries/CCountry.h"
#include "protocol/MainData.h"
#include "protocol/Send.h"
#include "render/particles/CWeatherMgr.h"
#include "render/sound/ZELSoundManager.h"
#include "res/ResFile.h"
#include "res/tables/ZELTableManager.h"
#include "scene/MapPlaces.h"
#include "scene/ResourceWarmUp.h"
#include "scene/SceneSounds.h"
#include "scene/entities/NpcTypes.h"
#include "scene/entities/ZELMainPlayer.h"

namespace {

// Takes the scene to the map that a MapEntry message describes. InitMap clears what belonged to
// the old map, takes sizes, names and townspeople from the message, lets the map layer load the
// file and then rebuilds obstacles, sounds and zones from it. The overlay runs beside this:
// updateLoadingScreen watches the load from call to call, closes the overlay and then resumes what
// a reconnect had interrupted. The two share m_loadingShown, m_loadingOpen and m_loadingElapsed.
// The sound updates at the end need a main player and do nothing without one.
constexpr float kWarmUpWaitSeconds = 5;  // for which the overlay stays after the map is ready
// Upper limit for the overlay. InitMap also writes it into m_loadingElapsed after a failed load,
// so that the next updateLoadingScreen closes the overlay at once.
constexpr float kLongestLoadSeconds = 30;
constexpr char kMapNeedsUpdate[] = "Bản đồ này cần bản cập nhật mới, hãy khởi động lại trò chơi.";

std::string displayNameOf(const MapEntry& entry) {
  return entry.displayName.view().empty() ? entry.secondName.text() : entry.displayName.text();
}

// Cells have 16 bits wherever they are sent.
float cellOf(uint32_t number) { return static_cast<float>(std::min<uint32_t>(number, UINT16_MAX)); }

// An id without a row in the table stays in the list, with an empty name and type 0. A negative
// npcCount is read as 0.
std::vector<ZELGameScene::MapFunctionNpc> functionNpcsOf(const MapEntry& entry, const Message& message) {
  std::vector<ZELGameScene::MapFunctionNpc> npcs;
  // entry is a reference, so sizeof gives the size of the whole MapEntry: the NPC records follow
  // that fixed part.
  for (const MapEntryNpc& npc : message.list<MapEntryNpc>(sizeof entry, std::max<int>(entry.npcCount, 0))) {
    const _NpcBase* const row = ZELTableManager::getInstance()->getNpcBase(npc.npcId);
    npcs.push_back({.id = npc.npcId,
                    .name = row ? row->name.text() : "",
                    .type = row ? +row->type : 0,
                    .x = cellOf(npc.x),
                    .y = cellOf(npc.y)});
  }
  return npcs;
}

// For the world map's list while the player is elsewhere.
std::vector<zelmapnpc::Entry> worldMapEntriesOf(const std::vector<ZELGameScene::MapFunctionNpc>& npcs) {
  // The entries store cells as int16_t, which ends at 32767, while cellOf lets values up to 65535
  // through. An NPC at x = 40000 is therefore left out instead of being cast to a cell that can't
  // hold it.
  constexpr float kLastCell = std::numeric_limits<int16_t>::max();
  std::vector<zelmapnpc::Entry> entries;
  for (const ZELGameScene::MapFunctionNpc& npc : npcs)
    if (npc.x <= kLastCell && npc.y <= kLastCell)
      entries.push_back({npc.id, static_cast<int16_t>(npc.x), static_cast<int16_t>(npc.y)});
  return entries;
}

// Of what a reconnect has ended, it goes on with what it can and tells the rest.
void resumeAfterReconnect(ZELGameScene& scene) {
  // The kept values are taken with std::exchange, which resets them, so a later end of the overlay
  // doesn't act on them a second time.
  auto& kept = singleton<KeptForNextEntry>();
  ZELGuiAutoAttack& autoPlay = *ZELGuiAutoAttack::getInstance();
  autoPlay.resume();
  if (std::exchange(kept.huntsPlayers, false)) scene.m_autoTargetMode = AutoTargetMode::Players;
  ZELGuiShopDialog::tellIfLost();
  if (std::exchange(kept.wasTrading, false))
    ZELGameGuiManager::tellPlayer("Giao dịch đã kết thúc vì mất kết nối. Hãy xem lại hành trang.");
  if (std::exchange(kept.hasLeftThingsInBox, false)) ZELGuiMakeTo::tellThingsInside();
  if (scene.m_taskList) scene.m_taskList->restoreKept();
  const std::string followed = std::exchange(kept.followed, {});
  if (followed.empty()) return;
  if (ZELEntity* const leader = scene.FindCharacterByName(followed)) {
    scene.startFollowEntity(leader);
  } else {
    ZELGameGuiManager::tellPlayer("Đã mất dấu " + followed + " khi mất kết nối, dừng theo sau.");
  }
  // Reached only if somebody was followed. The id is 0 when the leader wasn't found or
  // startFollowEntity took no target, and then auto play fights on instead.
  if (scene.m_followTargetId == 0) autoPlay.fightOn();
}

}  // namespace

// A message that yields no MapEntry changes nothing and gets no MapLoaded in answer.
void ZELGameScene::InitMap(const Message& message) {
  const auto* const entry = message.as<MapEntry>();
  if (!entry) return;
  removeAllOtherEntities();
  loseLeader();
  // A call meant for the next map becomes pending on this one, once. Without such a wish, a call
  // still pending from the map before is dropped.
  m_callNpcPending = std::exchange(m_callNpcOnNextMap, false);
  m_guiManager->removeWindow<ZELGuiMaxMap>();

  const std::string fileName = entry->fileName.text(), baseName = mapBaseName(fileName);
  m_mapWidthCells = static_cast<int>(entry->width);
  m_mapHeightCells = static_cast<int>(entry->height);
  deal::closeAllOfMap();  // also after a journey within the map
  if (!baseName.empty()) m_mapFileName = baseName;
  m_mapDisplayName = displayNameOf(*entry);
  m_mapCountryNames = entry->countryNames.text();
  m_functionNpcs = functionNpcsOf(*entry, message);
  zelmapnpc::keepEntries(m_mapFileName, worldMapEntriesOf(m_functionNpcs));
  refreshAllNameLabels();  // foreigners carry their country's name
  placeMainPlayer(entry->x, entry->y);

  if (m_miniMap) {
    if (!m_mapFileName.empty()) m_miniMap->setMapName(m_mapFileName);
    m_miniMap->setMapDisplayName(m_mapDisplayName.empty() ? "Unknown" : m_mapDisplayName);
    m_miniMap->updateMinimap(static_cast<int>(m_serverCellX), static_cast<int>(m_serverCellY),
                             m_mapWidthCells, m_mapHeightCells);
  }
  // Without a file name the loaded map stays, with its music, weather, obstacles and zones. The
  // message then only moves the player and renews names, sizes and lists, and it is still
  // answered.
  if (!fileName.empty()) {
    ZELSoundManager::getInstance()->loadMapMusicInfo(baseName);
    m_sounds->forgetMusicZone();
    if (CWeatherMgr* weather = GetWeatherMgr()) {
      weather->ChangeWeather(WeatherKind::None, -1, "");
      weather->ReleaseAllWeather();
      weather->LoadMapWetherInfo(baseName);
    }
    // True only for the first map with a file name; later changes of map show no overlay from
    // here. If one is open already, showLoadingScreen just renames it and starts its time again.
    if (!std::exchange(m_loadingShown, true)) showLoadingScreen();
    if (!m_mapLayer->loadMap(fileName)) {
      m_loadingElapsed = kLongestLoadSeconds;  // nothing to wait for, and the overlay would hide the message
      m_guiManager->AddMessageBox(kMapNeedsUpdate);
    }
    // Routes are planned farther than the player sees, so townspeople claim their cells before they appear.
    for (const MapFunctionNpc& npc : m_functionNpcs)
      if (npcTypeBlocksPath(npc.type))
        m_mapLayer->addDynamicObstacle(static_cast<int>(npc.x), static_cast<int>(npc.y));
    // This and loadMapZoneInfo read the map layer, so both must come after loadMap.
    rebuildSceneSoundEmitters();
    loadMapZoneInfo(baseName);
  }
  send(MapLoaded{});
  if (!std::exchange(m_offlineExpAsked, true)) {
    ZELGuiOfflineExp::startAsking();
  }
}

// ---- The loading overlay: from the start of the scene until the first map is ready

void ZELGameScene::showLoadingScreen() {
  if (m_loadingLayer) {
    m_loadingLayer->setMapName(m_mapDisplayName);
  } else {
    m_loadingLayer = ZELLoadingLayer::show(this, m_mapDisplayName);
  }
  m_loadingOpen = m_loadingLayer != nullptr;
  m_loadingElapsed = 0;
  // Bulk load goes with the overlay: it is on only if one was really opened, and
  // updateLoadingScreen switches it off at the end.
  m_mapLayer->setBulkLoad(m_loadingOpen);
}

void ZELGameScene::updateLoadingScreen(float dt) {
  if (!m_loadingOpen) return;
  // An overlay that is gone or has no parent any more isn't waited for; the loading then ends
  // below as if it had been closed.
  if (ZELLoadingLayer* const overlay = m_loadingLayer; overlay && overlay->parent()) {
    m_loadingElapsed += dt;
    const ZELMapLayer::LoadProgress progress = m_mapLayer->loadProgress();
    overlay->setProgress(loadingShare(progress));
    const bool warm = progress.warmQueued == 0 && m_warmUp->effectPacksOpen();
    // The map, its terrain packs and the minimum show time are required; the warm-up is only
    // waited for up to a limit. If all else is done after 2 seconds but effects are still queued,
    // the overlay stays until they are through or 5 seconds have passed.
    const bool ready = m_loadingShown && isMapDrawn(progress) && m_warmUp->terrainPacksOpen() &&
                       overlay->shownSeconds() >= ZELLoadingLayer::kMinShowSeconds &&
                       (warm || m_loadingElapsed >= kWarmUpWaitSeconds);
    // A missing map never gets ready, and the overlay hides every message box.
    if (!ready && m_loadingElapsed < kLongestLoadSeconds) return;
    overlay->close();
  }
  m_loadingOpen = false;
  m_mapLayer->setBulkLoad(false);
  // The overlay ran out of time before any map came. Nothing is resumed yet, and as m_loadingShown
  // is still false, InitMap will call showLoadingScreen for the first map.
  if (!m_loadingShown) return;
  resumeAfterReconnect(*this);
  // Some servers tell of an alliance only when it changes, or when asked.
  if (!CCountry::Singleton->isAllyKnown()) CCountry::QuestAllyCountryInfo();
}

// ---- Zones and exits

void ZELGameScene::loadMapZoneInfo(const std::string& baseName) {
  const auto file = readResFile("datas\\mapsinfo.xml");
  // If the file can't be read, both lists become empty, so that no zones or exits of the previous
  // map survive.
  MapPlaces places = file ? readMapPlaces(textOf(*file), baseName) : MapPlaces{};
  m_zones = std::move(places.zones);
  m_exits = std::move(places.exits);
  initZoneRects();
}

std::vector<GridPoint> ZELGameScene::exitCells() const {
  std::vector<GridPoint> cells;
  cells.reserve(m_exits.size());
  for (const auto& [id, exit] : m_exits) cells.push_back({exit.x, exit.y});
  return cells;
}

// Finds the bounds of each zone by visiting every cell. The maxima lie one past the last cell: a
// zone on columns 3 to 5 and rows 7 to 8 gets minX 3, maxX 6, minY 7 and maxY 9.
void ZELGameScene::initZoneRects() {
  if (m_zones.empty()) return;
  // Keeps the name and sets the bounds back, so that a repeated call doesn't widen old ones.
  for (auto& [id, zone] : m_zones) zone = {.name = zone.name};
  // The size in the message and that of the loaded layer may differ; only cells inside both are
  // asked for.
  const int width = std::min(m_mapWidthCells, m_mapLayer->mapWidth());
  const int height = std::min(m_mapHeightCells, m_mapLayer->mapHeight());
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      const int id = m_mapLayer->getZoneID(x, y);
      const auto found = id < 0 ? m_zones.end() : m_zones.find(id);
      if (found == m_zones.end()) continue;
      ZoneInfo& zone = found->second;
      // Rows are visited in ascending order, so the first cell found settles minY, while minX can
      // still shrink in a later row.
      if (zone.empty()) {
        zone.minX = x;
        zone.minY = y;
      }
      zone.minX = std::min(zone.minX, x);
      zone.maxX = std::max(zone.maxX, x + 1);
      zone.maxY = y + 1;
    }
  }
}

// ---- Sounds

void ZELGameScene::rebuildSceneSoundEmitters() { m_sounds->rebuildEmitters(m_mapLayer->addinData()); }

void ZELGameScene::updateMapAmbientSound() {
  if (!m_mainPlayer) return;
  m_sounds->updateEmitters(GridPoint::of(m_mainPlayer->getMapGrid()),
                           static_cast<int>(g_GameTime.m_CurDateTime.hour), app().clock.steadyMs());
}

void ZELGameScene::updateSceneSound(float dt) {
  if (!m_mainPlayer) return;
  ZELSoundManager& sound = *ZELSoundManager::getInstance();
  sound.listenerPos = m_mainPlayer->position();
  sound.update(dt);
  // Comes before updateMapAmbientSound, which reads the hour from g_GameTime.
  g_GameTime.Run();
  if (m_sounds->emittersAreDue(dt)) updateMapAmbientSound();
  const GridPoint cell = GridPoint::of(m_mainPlayer->getMapGrid());
  m_sounds->updateMusic(m_mapLayer->getZoneID(cell.x, cell.y), app().clock.steadyMs());
}
