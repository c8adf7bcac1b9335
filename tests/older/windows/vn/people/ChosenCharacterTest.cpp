#include "core/Singleton.h"
#include "older/windows/OlderWindowTest.h"
#include "older/windows/vn/people/KuiPlayerSelFunVN.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/NpcCodes.h"
#include "older/world/player/KPlayer.h"
#include "older/world/player/PlayerRequests.h"
#include "older/world/player/TeamRequests.h"
#include "older/world/shell/Globals.h"

namespace {

TEST_F(OlderWindowTest, ChosenCharacterIsShownUntilItLeaves) {
  resetSingletons();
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

// The keys of the menu that are offered about another player, and what they ask for.
struct PlayerMenuTest : OlderWindowTest {
  PlayerMenuTest() {
    resetSingletons();
    for (const char* key : kKeys) fakeSprite("\\ui\\btn\\" + std::string(key) + ".spr", {58, 24});
    Player[1].m_nNpcIndex = 1;
    for (const int slot : {1, 5}) {
      Npc[slot].m_Index = slot;
      Npc[slot].m_ID = static_cast<uint32_t>(100 * slot);
      Npc[slot].m_Kind = NpcKind::kPlayer;
      Npc[slot].m_RegionIdx = 0;  // on the map
    }
    Npc[5].m_Name = "Mai";
  }
  ~PlayerMenuTest() override { resetSingletons(); }
  std::string offered() {
    KuiPlayerSelFunVN* const menu = KuiPlayerSelFunVN::create(5);
    show(menu);
    menu->PlayerItemTurn(true);
    std::string found;
    for (const char* key : kKeys)
      if (find(key)) found += std::string(key) + " ";
    menu->removeFromParent();
    return found;
  }
  static constexpr const char* kKeys[] = {"tanngau", "haohuu",  "todoi",    "theosau",
                                          "cuusat",  "vaobang", "blacklist"};
};

TEST_F(PlayerMenuTest, OffersWhatIsPossibleNow) {
  EXPECT_EQ(offered(), "tanngau haohuu todoi theosau cuusat blacklist ");
  Player[1].m_cTeam.m_nFlag = 1;  // in a team that another one leads
  Player[1].m_cTeam.m_nFigure = 1;
  EXPECT_EQ(offered(), "tanngau haohuu theosau cuusat blacklist ");
  Npc[5].m_TongName = "Thanh Long";
  Npc[5].m_TongFigure = 1;  // an officer, whom one can ask
  EXPECT_EQ(offered(), "tanngau haohuu theosau cuusat vaobang blacklist ");
  Npc[5].m_TongFigure = 0;
  EXPECT_EQ(offered(), "tanngau haohuu theosau cuusat blacklist ");
  Npc[5].m_MapX = 100;  // far away
  EXPECT_EQ(offered(), "tanngau blacklist ");
}

TEST_F(PlayerMenuTest, ASecondTapOnTheChosenPlayerClosesIt) {
  show(KuiPlayerSelFunVN::create(5));
  for (const bool opens : {true, false, true}) {
    ASSERT_TRUE(tap("chosen player"));
    EXPECT_EQ(find("haohuu") != nullptr, opens);
  }
}

TEST_F(PlayerMenuTest, AsksForWhatItsKeysSay) {
  const std::pair<const char*, const std::type_info&> cases[] = {{"haohuu", typeid(request::AddFriend)},
                                                                 {"cuusat", typeid(request::DeclareEnmity)},
                                                                 {"blacklist", typeid(request::BlockPlayer)}};
  KuiPlayerSelFunVN* const shown = KuiPlayerSelFunVN::create(5);
  show(shown);
  for (const auto& [key, request] : cases) {
    shown->PlayerItemTurn(true);
    ASSERT_TRUE(tap(key));
    EXPECT_TRUE(shell.asked.back().type() == request) << key;
  }
  shown->PlayerItemTurn(true);
  ASSERT_TRUE(tap("todoi"));
  EXPECT_EQ(shell.last<request::InviteToTeam>().npcId, 500u);
  shell.asked.pop_back();
  shell.last<request::CreateTeam>();  // the team is founded first
}

}  // namespace
