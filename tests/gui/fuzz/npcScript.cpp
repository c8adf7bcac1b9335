// An NPC's script, with the dialogue's functions. The first options of its pages are chosen.
#include <cstddef>
#include <cstdint>

#include "gui/ZELGameGuiManager.h"
#include "gui/windows/npc/ZELGuiNpcDialog.h"
#include "protocol/NpcDialog.h"
#include "support/FuzzedGame.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t length) {
  playFuzzInput(500, [&](TownGame& game) {
    game.feed(MessageBuilder(NpcScript{.npcId = 7, .show = 1}).addBytes(textOf({bytes, length})));
    for (int tag = 0; tag < 8; ++tag) {
      ZELGameGuiManager::getInstance()->AddNpcDialog()->OnNpcAction(tag);
      game.test.frame();
    }
  });
  return 0;
}
