#include "core/Singleton.h"
#include "legacy/OlderWindowTest.h"
#include "legacy/vn/people/KuiPlayerSelFunVN.h"
#include "world/figures/KNpc.h"
#include "world/player/KPlayer.h"
#include "world/shell/Globals.h"

namespace {

TEST_F(OlderWindowTest, ChosenCharacterIsShownUntilItLeaves) {
  constexpr int kOwn = 1, kElder = 5, kBoar = 6;
  Player[1].m_nNpcIndex = kOwn;
  const auto put = [](int slot, uint32_t id, const char* name) {
    Npc[slot].m_Index = slot;
    Npc[slot].m_ID = id;
    Npc[slot].m_Name = name;
    Npc[slot].m_RegionIdx = 0;
  };
  put(kElder, 500, "Elder");
  put(kBoar, 600, "Boar");
  show(KuiPlayerSelFunVN::create(kElder));
  EXPECT_TRUE(find("Elder"));
  Npc[kOwn].m_TargetNpc = kBoar;
  EXPECT_TRUE(find("Boar"));
  Npc[kOwn].m_TargetNpc = 0;  // the player walks on
  EXPECT_TRUE(find("Boar"));
  put(kBoar, 601, "Wolf");  // takes the slot of the boar, which has left
  EXPECT_FALSE(find("Wolf"));
  show(KuiPlayerSelFunVN::create(kElder));
  Npc[kElder].m_RegionIdx = -1;  // the player goes to another map
  EXPECT_FALSE(find("Elder"));
  resetSingletons();
}

}  // namespace
