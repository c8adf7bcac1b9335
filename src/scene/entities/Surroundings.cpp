/*
 * Looks up the map layer, HUD, target frame, other entities and item rows on behalf of entities.
 * The scene is fetched anew on each call and tested for null, so nothing here holds a pointer to a
 * scene that may be gone. Callers have to expect null in return.
 */
#include "scene/entities/Surroundings.h"

#include "gui/hud/ZELGuiTarget.h"
#include "res/tables/ZELTableManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELNpc.h"

int64_t entityClockMs() { return app().clock.steadyMs(); }

ZELMapLayer* currentMapLayer() {
  const ZELGameScene* scene = ZELGameScene::getInstance();
  return scene ? scene->m_mapLayer : nullptr;
}

ZELGuiMain* currentHud() {
  const ZELGameScene* scene = ZELGameScene::getInstance();
  return scene ? scene->m_hud : nullptr;
}

ZELEntity* findNpcOrCharacter(uint32_t tempId, bool isHelped) {
  const ZELGameScene* scene = ZELGameScene::getInstance();
  if (!scene || tempId == 0) return nullptr;
  if (isHelped) return scene->FindCharacterByID(tempId);
  ZELEntity* selected = scene->getSelectedTarget();
  // A selected entity that is spared is passed over here, but the character search at the end can
  // still return it.
  if (selected && selected->m_tempId == tempId && !scene->isSpared(*selected)) return selected;
  if (ZELNpc* npc = scene->FindNpcByID(tempId)) return npc;
  return scene->FindCharacterByID(tempId);
}

void refreshTargetFrameOf(const ZELEntity& entity) {
  const ZELGameScene* scene = ZELGameScene::getInstance();
  // Compares addresses, not ids, because an NPC and a character may share an id.
  if (scene && scene->m_targetFrame && scene->m_targetFrame->getTargetEntity() == &entity)
    scene->m_targetFrame->refreshTargetHP();
}

const _ObjectBase* itemRow(uint32_t baseId) {
  return baseId != 0 ? ZELTableManager::getInstance()->getObjectBase(baseId) : nullptr;
}

bool isItemOfKind(uint32_t baseId, uint32_t kind) {
  const _ObjectBase* row = itemRow(baseId);
  return row && row->kind == kind;
}
