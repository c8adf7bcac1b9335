/*
 * Gives the entity tests a scene with the player on a known cell, and helpers that create NPCs,
 * change the weapon in hand and read which texts a node shows.
 */
#pragma once
#include "res/tables/ZELTableManager.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/Cells.h"
#include "scene/entities/ZELMainPlayer.h"
#include "scene/entities/ZELNpc.h"
#include "support/GameTest.h"

// The player's character on cell (10, 10) of an empty world.
class EntityFixture : public GameTest {
 protected:
  using enum ZELEntityAction;

  // Rows of the sample tables.
  static constexpr uint32_t kBoar = 101, kHerb = 201, kElder = 5001, kHorse = 3201;
  static constexpr uint32_t kSword = 1, kBow = 12, kOre = 501, kSilver = 665;

  EntityFixture() { player().setWorldPosition(pointOfCell(10, 10)); }

  ZELNpc& npc(uint32_t tempId, uint32_t npcId, uint16_t x, uint16_t y) {
    return static_cast<ZELNpc&>(addNpc(tempId, npcId, x, y));
  }

  // Changes ownLook itself, so the weapon stays in hand when a test later feeds the own data
  // again.
  void hold(uint32_t rightHand) {
    ownLook.sculpt.rightHand = rightHand;
    feed(CharacterData{.data = ownLook});
  }

  // The texts below the node that are shown, in drawing order.
  static std::vector<std::string> textsOf(const Node& node) {
    // A hidden child is skipped with all that is below it, but the given node's own visibility is
    // not asked.
    std::vector<std::string> texts;
    for (const Node* child : node.children()) {
      if (!child->isVisible()) continue;
      if (const auto* label = dynamic_cast<const Label*>(child)) texts.push_back(label->text());
      std::ranges::move(textsOf(*child), std::back_inserter(texts));
    }
    return texts;
  }
  static bool shows(const Node& node, const std::string& text) {
    return std::ranges::count(textsOf(node), text) > 0;
  }
};
