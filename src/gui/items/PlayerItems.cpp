#include "gui/items/PlayerItems.h"

#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

const ItemStore* playerItems() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  return player ? &player->items() : nullptr;
}

uint32_t playerLevel() {
  const ZELMainPlayer* player = ZELGameScene::getMainPlayer();
  return player ? player->m_mainUserData.level : 0;
}

const ItemStore& ownedItems() {
  static const ItemStore kNone;
  const ItemStore* items = playerItems();
  return items ? *items : kNone;
}

void whenItemsChange(Node& window, std::function<void()> redraw) {
  window.whenEvent(events::kItemUpdated, redraw);
  window.whenEvent(events::kItemRemoved, std::move(redraw));
}
