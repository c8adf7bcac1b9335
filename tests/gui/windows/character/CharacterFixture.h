/*
 * Gives the tests of the character window and of outfits their common steps. Items arrive as
 * server messages through own, windows are opened and tapped like a player would, and requests are
 * compared as hex.
 */
#pragma once
#include "gui/ZELGameGuiManager.h"
#include "gui/windows/character/ZELGuiCharacterProperty.h"
#include "model/items/ItemUtil.h"
#include "sandbox/realm/world/Ids.h"
#include "scene/ZELGameScene.h"
#include "scene/entities/ZELMainPlayer.h"
#include "support/GameTest.h"

class CharacterFixture : public GameTest {
 public:
  static ZELGameGuiManager& gui() { return *ZELGameGuiManager::getInstance(); }
  static std::string nameOf(uint32_t baseId) { return GetObjectBase(baseId)->name.text(); }
  static _Object makeItem(uint32_t thisId, uint32_t baseId, stObjectLocation at, uint32_t count = 1) {
    return {.thisId = thisId, .baseId = baseId, .location = at, .count = count};
  }

  void own(uint32_t thisId, uint32_t baseId, stObjectLocation at, uint32_t count = 1) {
    feed(stAddObjectPropertyUserCmd{.action = ItemAction::Refresh,
                                    .object = makeItem(thisId, baseId, at, count)});
  }
  /* openRoleState toggles, so the window mustn't already be open in front. */
  ZELGuiCharacterProperty& openWindow(int tab) {
    scene().openRoleState();
    gui().window<ZELGuiCharacterProperty>()->switchToTab(tab);
    test.frame();
    return *gui().window<ZELGuiCharacterProperty>();
  }
  /* A failed ASSERT leaves just this helper: the remaining targets are skipped, but the calling
     test goes on. */
  void tapAll(std::initializer_list<const char*> targets) {
    for (const char* target : targets) ASSERT_TRUE(tap(target)) << target << " in " << screenTexts();
  }
  void expectLastSent(std::string_view hex) const { EXPECT_EQ(lastSentHex(), toHex(fromHex(hex))); }
};
