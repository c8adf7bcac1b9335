// Every form and movement of the older game's missiles, cast again and again, and loot that falls and
// vanishes.
#include "Gallery.h"
#include "OlderData.h"
#include "core/packs/KPakFile.h"
#include "older/windows/WorldStage.h"
#include "older/world/SmallMap.h"
#include "older/world/map/KSubWorldSet.h"
#include "older/world/skills/KSkill.h"
#include "older/world/skills/KSkillManager.h"

namespace {

// Runs a small battlefield in a loop: twelve casters, each with a target, repeat their skills
// while loot drops below them. Stage::init builds the map from its own files, opens the older data
// and places the figures. After that update turns elapsed time into ticks of 1/18 second, and tick
// casts, drops loot, runs the world's main loop and shortens the missiles. The index into kShown
// ties together skill, cell, pair of figures and caption.
constexpr float kTick = 1 / 18.f;
// At 18 ticks a second, 9 ticks are half a second between casts.
constexpr int kRound = 9;                                 // ticks between two casts, and of a missile here
constexpr int kLootRound = 20;                            // ticks in which loot falls and vanishes
constexpr int kColumns = 4, kWidth = 268, kHeight = 216;  // map units of a cell
// The distance from caster to target. Starting 40 into the cell, the target stands at 210 of 268,
// still inside it. Casters take the even slots 10 to 32 and targets the odd ones after them.
constexpr int kReach = 170, kFirstCaster = 10;

struct Shown {
  int skill;
  const char* caption;
};
constexpr Shown kShown[] = {
    {2, "Blow"},
    {53, "Exact line"},
    {10, "Spread"},
    {12, "Spread of five"},
    {13, "Wall"},
    {14, "Circle"},
    {15, "Zone at the target"},
    {16, "Circling"},
    {17, "Returning"},
    {18, "Arc"},
    {19, "Homing"},
    {27, "Ends in another skill"},
};

class Stage : public WorldStage {
 public:
  bool init() {
    {
      // files lives only inside this block, so the map that is built from it must be made here.
      const engine::Folder files;
      m_SDcardDirPath = files.path();
      // The mode is 0 only while the small map is made. It goes back to 1 before the older data is
      // opened.
      g_SetPakFileMode(0);
      m_map = std::make_unique<SmallMap>(files);
      g_SetPakFileMode(1);
    }
    openOlderData();
    ObjSet->Init();  // its table was read without these files
    visibleSize = gallery::kPageSize;
    origin = {};
    SubWorld->SetFocusPosition(SmallMap::kX, SmallMap::kY, 0);
    for (int i = 0; i < static_cast<int>(std::size(kShown)); ++i) {
      const POINT at = corner(i);
      SmallMap::place(caster(i), NpcKind::kPlayer, static_cast<int>(at.x) + 40, static_cast<int>(at.y) + 120)
          .m_Camp = 1;
      KNpc& target = SmallMap::place(caster(i) + 1, NpcKind::kMonster, static_cast<int>(at.x) + 40 + kReach,
                                     static_cast<int>(at.y) + 120);
      target.m_CurrentLife = 100;
    }
    startUpdates();
    // Runs ticks 0 to 8, one whole round, before the page is first seen. The next tick casts
    // again.
    for (int i = 0; i < 9; ++i) tick();
    return true;
  }

  void update(float seconds) override {
    // Whole ticks are used up and the rest stays in m_time: 0.1 seconds are 1.8 ticks, so one runs
    // and 0.8 remains. The cap of 0.2 seconds keeps a long pause from causing more than four ticks
    // at once.
    for (m_time += std::min(seconds, 0.2f); m_time > kTick; m_time -= kTick) tick();
  }

  // Halves the height of a cell because two map units up or down make one unit on the page.
  // Caption 5 is in column 1 of row 1, so it starts at x 282 and 132 below the top.
  static Vec2 captionAt(int i) {
    const int x = i % kColumns * kWidth, row = i / kColumns;
    return {static_cast<float>(x) + 14,
            gallery::kPageSize.height - static_cast<float>(row) * kHeight / 2 - 24};
  }

 private:
  static int caster(int i) { return kFirstCaster + 2 * i; }
  // Centers the grid on the map's middle. The page's height is subtracted whole, since half the
  // page covers that many map units vertically.
  static POINT corner(int i) {  // of its cell, on the map
    return {SmallMap::kX - kColumns * kWidth / 2 + i % kColumns * kWidth,
            SmallMap::kY - static_cast<int>(gallery::kPageSize.height) + i / kColumns * kHeight};
  }

  void tick() {
    // On tick 0 both remainders are 0, so skills and loot start together. Both come before the
    // main loop, which then moves them in the same tick.
    if (m_tick % kRound == 0) {
      for (int i = 0; i < static_cast<int>(std::size(kShown)); ++i) cast(i);
    }
    if (m_tick % kLootRound == 0) dropLoot();
    ++m_tick;
    g_SubWorldSet->MainLoop();
    // Slot 0 holds no missile: it starts the walk and, when returned, ends it.
    for (int slot = MissleSet->GetNextIdx(0); slot; slot = MissleSet->GetNextIdx(slot)) {
      KMissle& missile = Missle[slot];
      if (missile.m_Launcher < kFirstCaster) continue;  // only an effect
      // Ends a missile at most one round after its start, or slow ones would pile up over later
      // casts. Shorter lives stay as they are, and repeating this in each tick changes nothing
      // more.
      missile.m_LifeTime = std::min(missile.m_LifeTime, missile.m_StartFrame + kRound);
    }
  }

  void cast(int i) {
    for (const int figure : {caster(i), caster(i) + 1})  // or they leave the map after a while
      Npc[figure].m_SyncSignal = static_cast<int>(SubWorld->m_dwCurrentTime);
    // The cast gives null for a missing skill or one of another class, and the cell then stays
    // without missiles.
    const auto* const skill = dynamic_cast<KSkill*>(g_SkillManager->GetSkill(kShown[i].skill, 1));
    if (skill) skill->Cast(caster(i), -1, caster(i) + 1, 0, LauncherNpc);
  }

  void dropLoot() {
    for (int row = 1; row <= 6; ++row) {
      const int x = SmallMap::kX - 400 + 130 * row, y = SmallMap::kY + 440;
      KCObjItemInfo info;
      info.dropped = 1;
      // The ids 1001 to 1006 return with each drop. m_tick / kLootRound % 2 alternates: 0 at tick
      // 0, 1 at tick 20, 0 at tick 40.
      const int slot = ObjSet->ClientAdd(1000 + row, row, m_tick / kLootRound % 2, 0, 0, x, y, info);
      // Slots from 1 upwards mean the object was added. It lives for exactly one loot round, until
      // the next drop is due.
      if (slot > 0) Object_[slot].SetLifeTime(kLootRound);
    }
  }

  // Kept as a member so that the map lasts as long as the stage that runs on it.
  std::unique_ptr<SmallMap> m_map;
  int m_tick = 0;
  float m_time = 0;
};

const gallery::Page skills{"Older skills", [](Node& area) {
                             // The stage is added first, and the captions follow as separate notes
                             // on the area, so they stay outside the stage's own nodes.
                             area.addChild(make<Stage>());
                             for (int i = 0; i < static_cast<int>(std::size(kShown)); ++i)
                               gallery::note(area, kShown[i].caption, Stage::captionAt(i));
                             gallery::note(area, "Loot: item, money, chest, door, body, fire", {14, 96});
                           }};

}  // namespace
