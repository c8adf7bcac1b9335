// The registry of the entities on the map.
#include "gui/hud/ZELGuiTarget.h"
#include "protocol/MapScreen.h"
#include "scene/ZELGameScene.h"
#include "scene/connection/ZELAutoReconnect.h"
#include "scene/entities/Cells.h"
#include "scene/entities/ZELItem.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"

// The registry is two containers with the same keys: m_entities is walked, m_entityIndex is looked
// up. Change them together. The key is built from m_tempId, so that must be set first, and an
// entry already under the key is replaced without being taken off the map.
void ZELGameScene::enterInRegistry(Kind kind, ZELEntity& entity) {
  const uint64_t key = entityKey(kind, entity.m_tempId);
  m_entities[key] = m_entityIndex[key] = &entity;
}

// Not by its key: the temp id of the player's character may have changed.
void ZELGameScene::dropFromRegistry(const ZELEntity* entity) {
  const auto found = std::ranges::find(m_entities, entity, [](const auto& entry) { return entry.second; });
  if (found == m_entities.end()) return;
  // Must come first: erasing from m_entities ends the life of the key that `found` points to.
  m_entityIndex.erase(found->first);
  m_entities.erase(found);
}

// ---- Finding

ZELEntity* ZELGameScene::findEntity(Kind kind, uint32_t tempId) const {
  const auto found = m_entityIndex.find(entityKey(kind, tempId));
  return found == m_entityIndex.end() ? nullptr : found->second;
}

// The kind is part of the key, so one temp id may fit several entities; a character then wins over
// an NPC, and an NPC over an item.
ZELEntity* ZELGameScene::FindCharacterByID(uint32_t tempId) const {
  for (const Kind kind : {Kind::Character, Kind::Npc, Kind::Item})
    if (ZELEntity* const entity = findEntity(kind, tempId)) return entity;
  return nullptr;
}

// Other players' figures are ZELNpc objects too, so the class alone doesn't tell an NPC.
ZELNpc* ZELGameScene::FindNpcByID(uint32_t tempId) const {
  auto* const npc = dynamic_cast<ZELNpc*>(findEntity(Kind::Npc, tempId));
  return npc && !npc->m_isCharacter ? npc : nullptr;
}

ZELEntity* ZELGameScene::FindCharacterByName(std::string_view name) const {
  if (name.empty()) return nullptr;
  for (const auto& [key, entity] : m_entities)
    if (entity->m_isCharacter && entity->m_name == name) return entity;
  // The player's character may exist before it is registered, and the loop would miss it then.
  return m_mainPlayer && m_mainPlayer->m_name == name ? m_mainPlayer : nullptr;
}

bool ZELGameScene::isMainPlayer(uint32_t tempId) const {
  return m_mainPlayer && m_mainPlayer->m_tempId == tempId;
}

// ---- The player's own character

ZELMainPlayer& ZELGameScene::ensureMainPlayer() {
  // The new character goes on the layer but not into the registry, since its temp id isn't set
  // yet; registerMainPlayerEntity() enters it.
  if (!m_mainPlayer) {
    m_mainPlayer = ZELMainPlayer::create();
    // Both arrays must hold at least kHotkeySkills entries.
    std::copy_n(m_hotkeySkillIds.begin(), ZELMainPlayer::kHotkeySkills,
                m_mainPlayer->m_hotkeySkillIds.begin());
    m_entityLayer->addChild(m_mainPlayer);
  }
  return *m_mainPlayer;
}

// Called once the character's data has arrived.
void ZELGameScene::registerMainPlayerEntity() {
  if (!m_mainPlayer) return;
  // From now on AddCharacter() leaves the character's level alone.
  m_mainDataReceived = true;
  // The server has let the player in, so a later loss must not be explained by an old refusal.
  ZELAutoReconnect::getInstance()->m_entryRefusal = -1;
  // Its entry may be under an earlier temp id; left there, the character would be registered
  // twice.
  dropFromRegistry(m_mainPlayer);
  // A map record that came before the character's data has made a second figure of it.
  removeEntity(Kind::Character, m_mainPlayer->m_tempId);
  enterInRegistry(Kind::Character, *m_mainPlayer);
}

bool ZELGameScene::AddMainCharacter(const t_MainUserData& data) {
  ZELMainPlayer& player = ensureMainPlayer();
  // Set before registerMainPlayerEntity(), which builds the key from it.
  player.m_tempId = data.tempId;
  player.setLevel(data.level);
  player.m_hp = data.hp;
  player.m_maxHp = data.maxHp;
  player.m_mp = data.mp;
  player.m_maxMp = data.maxMp;
  player.m_exp = data.exp;
  registerMainPlayerEntity();
  return true;
}

void ZELGameScene::applyServerRideStateToMainPlayer(bool riding) {
  if (!m_mainPlayer) return;
  const bool rodeBefore = m_mainPlayer->m_riding;
  m_mainPlayer->setRiding(riding);
  // Compares the character's own state, not the argument, so the animation is refreshed only if
  // setRiding() really changed it.
  if (m_mainPlayer->m_riding != rodeBefore) m_mainPlayer->refreshAnimation();
}

void ZELGameScene::placeMainPlayer(uint32_t cellX, uint32_t cellY) {
  // Move messages have 16 bits for each coordinate.
  m_serverCellX = std::min<uint32_t>(cellX, UINT16_MAX);
  // A cell of 70000 becomes 65535.
  m_serverCellY = std::min<uint32_t>(cellY, UINT16_MAX);
  const Vec2 point = pointOfCell(static_cast<int>(m_serverCellX), static_cast<int>(m_serverCellY));
  dropMoveGoal();
  centerCameraOn(point);
  // The server cell and the camera are set even before the character exists.
  if (!m_mainPlayer) return;
  // Otherwise it could walk on along a path laid from its old place.
  m_mainPlayer->clearPath();
  m_mainPlayer->setWorldPosition(point);
}

// ---- Adding

ZELNpc* ZELGameScene::addFigure(Kind kind, uint32_t tempId) {
  // Makes the figure for another player or an NPC. The caller must have checked that the id is
  // free for this kind. If creation fails, nothing is registered.
  ZELNpc* const figure = ZELNpc::create();
  if (!figure) return nullptr;
  figure->m_tempId = tempId;
  if (kind == Kind::Character) applyCrowdLimitOnSpawn(figure);
  enterInRegistry(kind, *figure);
  m_entityLayer->addChild(figure);
  return figure;
}

// Brings a character up to date from a map record, creating its figure if needed. Without
// withStates, riding and the other states stay as they are. Returns null only when no figure could
// be made, and isNew is false then.
ZELEntity* ZELGameScene::AddCharacter(const t_MapUserData& record, bool* isNew, bool withStates) {
  // The player's character is checked by id first, as it may not be in the registry yet.
  ZELEntity* entity = isMainPlayer(record.tempId) ? m_mainPlayer : findEntity(Kind::Character, record.tempId);
  const bool created = !entity;
  if (created) entity = addFigure(Kind::Character, record.tempId);
  if (isNew) *isNew = created && entity;
  if (!entity) return nullptr;

  entity->setEntityName(record.name.text());
  entity->setPlayerInfo(record);
  entity->setEquipment(record.sculpt);
  // A level of 300 can't fit in the record, so the player's own level comes from
  // AddMainCharacter() once that data is in.
  if (entity != m_mainPlayer || !m_mainDataReceived)  // this record has only eight bits for it
    entity->setLevel(record.level);
  if (withStates) {
    entity->setRiding(record.states.has(State::Riding));
    entity->syncServerStates(record.states);
  }
  if (created) {
    // A new figure is only marked here, while a known one is refreshed at once.
    entity->m_awaitingFirstRefresh = true;
  } else {
    entity->refreshAnimation();
  }
  appendDebugText(textf("Entities: %d", static_cast<int>(m_entities.size())), true);
  return entity;
}

ZELNpc* ZELGameScene::findOrCreateNpc(uint32_t tempId) {
  ZELEntity* const known = findEntity(Kind::Npc, tempId);
  // An entity under this key that isn't a ZELNpc gives null; it isn't replaced.
  return known ? dynamic_cast<ZELNpc*>(known) : addFigure(Kind::Npc, tempId);
}

ZELNpc* ZELGameScene::AddNpc(const t_MapNpcDataPos& record) {
  ZELNpc* const npc = findOrCreateNpc(record.tempId);
  // The record isn't applied here but queued as a command, for new and known NPCs alike.
  const NpcAppears command = withId(NpcAppears{.npc = record});
  if (npc) npc->PushCommand(Message(&command, sizeof command));
  return npc;
}

bool ZELGameScene::AddItem(const t_MapObjectData& record, bool drop) {
  if (auto* const known = dynamic_cast<ZELItem*>(findEntity(Kind::Item, record.tempId))) {
    // For an item already on the map only this value is updated; it is neither moved nor bounced
    // again.
    known->m_itemExtra = record.ownerId;
    return true;
  }
  ZELItem* const item = ZELItem::create();
  if (!item) return false;
  item->m_tempId = record.tempId;
  item->loadItemData(record.baseId, record.name.text(), record.flags, record.refine);
  item->m_itemExtra = record.ownerId;
  enterInRegistry(Kind::Item, *item);
  m_entityLayer->add(item, pointOfCell(static_cast<uint16_t>(record.x), static_cast<uint16_t>(record.y)));
  if (drop) item->startDropBounce();
  return true;
}

// ---- Removing

bool ZELGameScene::RemoveCharacter(uint32_t tempId) {
  // True for the player's own character as well, though it stays on the map.
  return isMainPlayer(tempId) || removeEntity(Kind::Character, tempId);
}

bool ZELGameScene::removeEntity(Kind kind, uint32_t tempId) {
  ZELEntity* const entity = findEntity(kind, tempId);
  if (!entity || entity == m_mainPlayer) return false;
  // Both entries go before takeOffMap(), so nothing called from there can still find the entity.
  m_entities.erase(entityKey(kind, tempId));
  m_entityIndex.erase(entityKey(kind, tempId));
  takeOffMap(*entity);
  return true;
}

void ZELGameScene::removeAllOtherEntities() {
  // The registry is emptied before the loop, which walks the old contents; changes to m_entities
  // on the way can't upset it. The player's character is put back under its old key, and its index
  // entry was never removed.
  for (const auto& [key, entity] : std::exchange(m_entities, {})) {
    if (entity == m_mainPlayer) {
      m_entities[key] = entity;
    } else {
      m_entityIndex.erase(key);
      takeOffMap(*entity);
    }
  }
}

// The entity lives until the frame ends; by then another map may be loaded, so its cell is freed now.
void ZELGameScene::takeOffMap(ZELEntity& entity) {
  if (getSelectedTarget() == &entity) m_targetFrame->clearTarget();
  // These times are stored by temp id, so a later entity with the same id would inherit them.
  m_skillImpactTimes.erase(entity.m_tempId);
  entity.applyStateChange(State::Stall, false);  // its window may be open
  entity.removeDynamicObstacle();
  entity.removeFromParent();
}

// Makes the scene forget an entity without touching the map: the registry, the target frame and
// m_mainPlayer must not keep a pointer to it. Unlike removeEntity(), it accepts the player's
// character.
void ZELGameScene::unregisterEntity(ZELEntity* entity) {
  if (!entity) return;
  dropFromRegistry(entity);
  if (getSelectedTarget() == entity) m_targetFrame->clearTarget();
  if (entity == m_mainPlayer) m_mainPlayer = nullptr;
}

// ---- All of them

void ZELGameScene::refreshAllNameLabels() {
  for (const auto& [key, entity] : m_entities)
    if (entity != m_mainPlayer) entity->refreshNameLabel();
  // Done apart from the loop because the character may not be registered; the loop skips it so
  // that it isn't refreshed twice.
  if (m_mainPlayer) m_mainPlayer->refreshNameLabel();
}

void ZELGameScene::UpdateCountryWarFlag() {
  for (const auto& [key, entity] : m_entities)
    if (entity != m_mainPlayer) entity->refreshCountryWarFlag();
  // Apart from the loop for the same reason as in refreshAllNameLabels().
  if (m_mainPlayer) m_mainPlayer->refreshCountryWarFlag();
}

// A developer may add a label of this name to the scene.
void ZELGameScene::appendDebugText(const std::string& text, bool replace) {
  Label* const label = child<Label>("debug_text");
  if (!label) return;
  label->setText(replace ? text : label->text() + text);
  label->setVisible(true);
}
