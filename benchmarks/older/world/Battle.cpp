// The older game in a large fight.
#include "Bench.h"
#include "older/windows/OlderGame.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "older/world/skills/KMissleSet.h"
#include "older/world/skills/KSkill.h"
#include "older/world/skills/KSkillManager.h"

namespace {

constexpr int kFighters = 400, kMissiles = 500, kPerRow = 25, kSpace = 40;  // map units apart
constexpr int kX = 54080, kY = 105500;                                      // in the middle of the town
constexpr int kBandit = 2, kBlow = 2, kFlames = 13;  // rows and skills of the sample data

// A fight that keeps itself going: tick hands out blows, tops up the missiles and advances the
// world, while frame runs the app's frame. The row times the two separately.
class Battle {
 public:
  Battle() {
    game.enter({.x = kX, .y = kY});
    game.run(3);
    for (int i = 0; i < kFighters; ++i) addFighter(i);
    // Lets blows and missiles get under way before anything is measured.
    for (int i = 0; i < 30; ++i) tick();
  }

  void tick() {
    Player[1].npc().m_SyncSignal = static_cast<int>(SubWorld->m_dwCurrentTime);  // else nothing is drawn
    // Each tick looks at a quarter of the fighters, 100 of 400, starting one further each time.
    // The index i ^ 1 pairs 0 with 1, 2 with 3 and so on, so the number of fighters must be even.
    for (size_t i = m_ticks++ % 4; i < m_fighters.size(); i += 4) {  // each strikes its neighbor when it can
      KNpc& npc = Npc[m_fighters[i]];
      if (npc.m_FreeForCommand) npc.SendSerCommand(NPCCMD::Skill, kBlow, -1, m_fighters[i ^ 1]);
    }
    // Casts only until 500 missiles are in flight, and at most once per fighter in a tick, so the
    // loop ends even if casting adds none.
    if (const auto* const flames = dynamic_cast<KSkill*>(g_SkillManager->GetSkill(kFlames, 1)))
      for (size_t i = 0; MissleSet->GetCount() < kMissiles && i < m_fighters.size(); ++i)
        flames->Cast(m_fighters[i], -1, m_fighters[i ^ 1], 0, LauncherNpc);
    g_SubWorldSet->MainLoop();
  }
  void frame() { game.test.frame(); }
  // Asked after the measurement: each fighter must still be in a region and doing something, and
  // more than 250 missiles must be left.
  bool isFighting() const {  // else the row measures something else
    const auto fights = [](int slot) { return slot > 0 && Npc[slot].m_RegionIdx >= 0 && Npc[slot].m_Doing; };
    return std::ranges::all_of(m_fighters, fights) && MissleSet->GetCount() > kMissiles / 2;
  }

 private:
  // A grid of 25 columns and 16 rows around the player: x from -480 to 480, y from -640 to 560.
  void addFighter(int i) {
    const int x = kX + (i % kPerRow - kPerRow / 2) * kSpace;
    const int y = kY + (i / kPerRow - kFighters / kPerRow / 2) * 2 * kSpace;
    const int slot = NpcSet->AddServerNpcA(kBandit * 65536 + 1, 0, x, y, 0);
    KNpc& npc = Npc[slot];
    NpcSet->SetID(slot);
    // Even and odd fighters belong to different camps, so the partners i and i ^ 1 are always from
    // opposite ones.
    npc.m_Camp = npc.m_CurrentCamp = i % 2 ? 5 : 1;
    npc.m_FightMode = 1;
    npc.m_SyncSignal = static_cast<int>(SubWorld->m_dwCurrentTime);  // as if the server had just shown it
    // Enough life that blows and flames don't thin out the crowd during the measurement.
    npc.m_CurrentLife = npc.m_CurrentLifeMax = 1'000'000;
    npc.m_SkillList.Add(kBlow, 1);
    m_fighters.push_back(slot);
  }

  OlderSampleGame game{OlderSampleGame::kDefaultScreen, true};
  std::vector<int> m_fighters;
  size_t m_ticks = 0;
};

const bench::Row row{"older game: a tick of 400 fighters and 500 missiles, to the frame that draws them", 0.2,
                     [] {
                       Battle battle;
                       // Twenty calls on each side, so the ratio is that of one tick to one frame.
                       const double ratio = bench::ratio(
                           [&] {
                             for (int i = 0; i < 20; ++i) battle.tick();
                           },
                           [&] {
                             for (int i = 0; i < 20; ++i) battle.frame();
                           });
                       return battle.isFighting() ? ratio : -1;
                     }};

}  // namespace
