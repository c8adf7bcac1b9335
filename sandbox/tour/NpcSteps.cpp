/*
 * Gets a scenario into an NPC's dialogue by commands to the realm instead of a walk across the
 * map, then taps the wanted options in their order.
 */
#include "sandbox/tour/NpcSteps.h"

#include "gui/ZELGameGuiManager.h"
#include "gui/windows/npc/ZELGuiNpcDialog.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"

namespace tour {

void askNpc(Player& player, uint32_t npcId, std::initializer_list<const char*> options) {
  // The page that is still open may offer the first option, too.
  if (auto* const former = ZELGameGuiManager::getInstance()->window<ZELGuiNpcDialog>();
      former && former->parent())
    former->close();
  tellAbout(player, "talk", std::to_string(npcId));
  for (const char* option : options) {
    player.scrollTo(option);
    player.tap(option);
  }
}

void goToNpc(Player& player, uint32_t npcId, const std::string& name) {
  // Arrival is seen by a change of cell, so he mustn't already stand where the realm will put him.
  const Vec2 start = ownCell();
  tellAbout(player, "near", std::to_string(npcId));
  player.waitUntil("the character is at " + name,
                   [&] { return ownCell() != start && gameScene().isMapShown(); });
  nearestFigure(player, name);
}

}  // namespace tour
