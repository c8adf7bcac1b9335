// The older world in a large fight, without a screen.
#include "Bench.h"
#include "core/Singleton.h"
#include "core/packs/KPakFile.h"
#include "engine/test/TestApp.h"
#include "gallery/OlderData.h"
#include "legacy/WorldStage.h"
#include "world/SmallMap.h"
#include "world/looks/KNpcResList.h"
#include "world/map/KSubWorldSet.h"
#include "world/skills/KSkill.h"
#include "world/skills/KSkillManager.h"

namespace {

constexpr int kFigures = 400, kMissiles = 500, kPerRow = 25, kSpace = 40;  // map units apart
constexpr int kBlow = 2, kFlames = 13;                                     // skills of the sample data

class Battle {
 public:
  Battle() {
    {
      // The folder lives only inside this block, which builds the map from it; the pak file mode
      // is back at 1 before the older data is opened.
      const engine::Folder files;
      m_SDcardDirPath = files.path();
      g_SetPakFileMode(0);
      m_map = std::make_unique<SmallMap>(files);
      g_SetPakFileMode(1);
    }
    openOlderData();
    visibleSize = {1072, 603};
    SubWorld->SetFocusPosition(SmallMap::kX, SmallMap::kY, 0);
    auto* const scene = engine::make<Scene>();
    m_stage = engine::make<WorldStage>();
    scene->addChild(m_stage);
    app().scenes.replace(scene);
    for (int i = 0; i < kFigures; ++i) addFigure(i);
    // Brings the fight under way before anything is timed. A tick casts at most 400 times, so if a
    // cast adds one missile, the 500 need at least two ticks.
    for (int i = 0; i < 30; ++i) tick();
  }
  ~Battle() {
    // An empty scene takes the stage's place and a frame runs with it before the singletons are
    // reset. The map and the app are destroyed only after this body.
    app().scenes.replace(engine::make<Scene>());
    test.frame();
    resetSingletons();
  }

  void tick() {
    // A quarter of the fighters gets its turn in each tick: when m_ticks is 5, these are 1, 5, 9
    // and so on.
    for (int i = m_ticks++ % 4; i < kFigures; i += 4) {  // each strikes its neighbor as soon as it can
      KNpc& npc = Npc[slotOf(i)];
      // i ^ 1 pairs 0 with 1 and 2 with 3. One of each pair is even and the other odd, which puts
      // them in different camps; kFigures must be even for the last one to have a partner.
      if (npc.m_FreeForCommand) npc.SendSerCommand(NPCCMD::Skill, kBlow, -1, slotOf(i ^ 1));
    }
    const auto* const flames = dynamic_cast<KSkill*>(g_SkillManager->GetSkill(kFlames, 1));
    // Refills the missiles up to 500, but casts at most once for each fighter, so the loop ends
    // even if casting adds none.
    for (int i = 0; MissleSet->GetCount() < kMissiles && i < kFigures; ++i)
      flames->Cast(slotOf(i), -1, slotOf(i ^ 1), 0, LauncherNpc);
    g_SubWorldSet->MainLoop();
  }
  void frame() { test.frame(); }

 private:
  // Fighters 0 to 399 take the slots 10 to 409.
  static int slotOf(int i) { return 10 + i; }

  void addFigure(int i) {
    // Centers 16 rows of 25 on the map's position. Fighter 30 is in column 5 of row 1, so x = kX +
    // (5 - 12) * 40 = kX - 280 and y = kY + (1 - 8) * 80 = kY - 560.
    const int x = SmallMap::kX + (i % kPerRow - kPerRow / 2) * kSpace;
    const int y = SmallMap::kY + (i / kPerRow - kFigures / kPerRow / 2) * 2 * kSpace;
    KNpc& npc = SmallMap::place(slotOf(i), i % 2 ? NpcKind::kMonster : NpcKind::kPlayer, x, y);
    npc.m_Camp = npc.m_CurrentCamp = i % 2 ? 5 : 1;
    npc.m_FightMode = 1;
    npc.m_CurrentLife = npc.m_CurrentLifeMax = 1'000'000;
    npc.m_SkillList.m_nOwnerNpc = slotOf(i);
    npc.m_SkillList.Add(kBlow, 1);
    npc.m_DataRes.Init(i % 2 ? "enemy003" : "MainMan", *g_NpcResList, slotOf(i));
    m_stage->m_figures.push_back(slotOf(i));
  }

  // Declared first, so the app exists before the map is made and outlives it.
  TestApp test;
  std::unique_ptr<SmallMap> m_map;
  WorldStage* m_stage = nullptr;
  int m_ticks = 0;
};

const bench::Row row{"older world: a tick of 400 fighters and 500 missiles, to the frame that draws them",
                     0.5, [] {
                       // Both sides use the same battle, so the frames draw what the ticks have
                       // left. Twenty of each make the ratio that of one tick to one frame.
                       Battle battle;
                       return bench::ratio(
                           [&] {
                             for (int i = 0; i < 20; ++i) battle.tick();
                           },
                           [&] {
                             for (int i = 0; i < 20; ++i) battle.frame();
                           });
                     }};

}  // namespace
