// The HUD of the older client over an empty world, in both editions.
#include "Gallery.h"
#include "OlderGameArea.h"
#include "older/windows/login/ClientChoices.h"
#include "older/windows/vn/game/KgameWorldVN.h"
#include "older/world/figures/KNpc.h"
#include "older/world/figures/KNpcSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/ClientValues.h"
#include "older/world/shell/Globals.h"

namespace {

// Registers gallery pages for the older client's HUD and for the marks over heads, each for
// KgameWorldVN and KgameWorld. showHud opens the data and texts, fills player 1 and only then
// makes the world node. showPlates starts from showGame, feeds in eight figures as received
// messages, and then changes them directly in Npc. Both paths work on global tables such as Player
// and Npc, so data and game must be opened before anything is written there.
constexpr int kStartX = 54080, kStartY = 105500;  // map units, in the middle of the town

void enter() {
  nisgetinfo = true;
  m_bIsPlayerInGame = 1;
  // Ties player 1 to figure slot 1, the slot that the lines below fill with a name, a level and
  // the bars.
  Player[1].m_nNpcIndex = 1;
  Player[1].m_nExp = 43120;
  Player[1].m_nNextLevelExp = 100000;
  KNpc& own = Npc[1];
  own.m_Name = "Lâm Phong";
  own.m_Level = 36;
  // Life stands at 78 percent, mana at 62 and stamina at 90, so all three bars have a filled and
  // an empty part.
  own.m_CurrentLife = 1564;
  own.m_CurrentLifeMax = 2005;
  own.m_CurrentMana = 620;
  own.m_CurrentManaMax = 1000;
  own.m_CurrentStamina = 180;
  own.m_CurrentStaminaMax = 200;
  std::snprintf(m_ClientChoices.szServerTitle, sizeof m_ClientChoices.szServerTitle, "Trúc Xanh");
}

template <class World>
void showHud(Node& area) {
  openOlderData();
  g_InitCore();  // the texts
  // The player's values are in place before make<World> runs, so the world can read them while it
  // is being built.
  enter();
  const Vec2 corner = area.toOwn({0, 0});
  area.add(LayerColor::create({110, 135, 80}), corner);
  World* const world = area.add(make<World>(), corner);
  // Only the instance for KgameWorld itself compiles this branch. is_same compares exact types, so
  // a derived class does not match, and for it the body is discarded.
  if constexpr (std::is_same_v<World, KgameWorld>) {
    world->hidechatCallback(nullptr);
    constexpr int kSkillKeys = 8;
    // The keys count from 1, so the loop includes its upper bound and passes 1 to 8.
    for (int skill = 1; skill <= kSkillKeys; ++skill)
      world->setaauxiliaryskillInfo(skill, 0, 0, "\\spr\\Ui\\技能图标\\icon_sk_ty_ap.spr", false);
  }
}

template <class World>
void showGame(Node& area) {
  enterOlderGame<World>(area, {.x = kStartX, .y = kStartY});
}

// Everything that can stand over a head.
template <class World>
void showPlates(Node& area) {
  showGame<World>(area);
  // x and y are offsets from the start position in map units. state is only a pattern that the
  // loop completes, and more makes changes on the finished figure.
  struct Shown {
    int x, y;
    const char* name;
    PlayerState state;
    void (*more)(KNpc&);
  };
  // A lambda without captures converts to a plain function pointer. With this empty one in the
  // table, the loop can call more without a null check.
  const auto plain = [](KNpc&) {};
  // Two rows of four: x runs from -330 to 330 in steps of 220, at y -150 and 130.
  const Shown kShown[] = {{-330, -150, "Lâm Phong", {.cloak = 1}, [](KNpc& npc) { npc.m_TitleId = 1; }},
                          {-110, -150, "Diệp Vân", {.gmMark = 1}, plain},
                          {110, -150, "Trầm Hương", {.totem = 1}, [](KNpc& npc) { npc.m_CurrentCamp = 3; }},
                          {330,
                           -150,
                           "Hạ Vũ",
                           {.factionAdvance = 1},
                           [](KNpc& npc) { npc.m_CurrentLife = npc.m_CurrentLifeMax / 2; }},
                          {-330, 130, "Mộc Lan", {.stall = 1}, plain},
                          {-110,
                           130,
                           "Bạch Liên",
                           {},
                           [](KNpc& npc) { npc.SetChatInfo("", "Chào huynh! Đi săn heo rừng không?", 1); }},
                          {110,
                           130,
                           "Thiết Sơn",
                           {},
                           [](KNpc& npc) {
                             // The chained assignment gives both states the same time, so this one
                             // figure is frozen and poisoned at once.
                             npc.m_NormalState[NormalState::kFreeze].Time =
                                 npc.m_NormalState[NormalState::kPoison].Time = 1000;
                             npc.m_PKFlag = 1;
                           }},
                          {330, 130, "An Dương", {}, [](KNpc& npc) {
                             npc.m_TongFigure = 3;
                             npc.m_TongName = "Trúc Lâm";
                             npc.m_ClearTong = 0;
                             npc.m_TitleId = 1;
                             npc.SetBlood(128);
                             npc.SetBlood(35);
                           }}};
  // The id is raised before use, so the figures get 501 to 508.
  uint32_t id = 500;
  for (const Shown& shown : kShown) {
    // The template sits in the upper 16 bits and the level in the lower ones: -1 * 65536 + 50 is
    // -65486, or 0xFFFF0032.
    constexpr int kMan = -1;
    receiveOlder(olderBytes(FigureShown{.camp = 1,
                                        .currentCamp = 1,
                                        .command = static_cast<uint8_t>(NPCCMD::Stand),
                                        .kind = NpcKind::kPlayer,
                                        .x = kStartX + shown.x,
                                        .y = kStartY + shown.y,
                                        .npc = ++id,
                                        .templateAndLevel = kMan * 0x10000 + 50,
                                        .lifePermille = 1000},
                            shown.name));
    // The table is const, so a copy takes the id of the figure that was just received.
    PlayerState state = shown.state;
    state.npc = id;
    // Set here for all figures, as are the flags below, so a value for these fields in the table
    // would be overwritten.
    state.horse = state.allyGroup = state.pkGroup = state.guildFigure = -1;
    state.flags = PlayerFlag::kPeaceful;
    if (state.stall) state.stallName.set("Bán ngọc, thuốc");
    receiveOlder(olderBytes(state));
    // Runs after both messages, so that they can't overwrite its changes. The half life of one
    // figure also needs the maximum that is known by then.
    shown.more(Npc[NpcSet->SearchID(id)]);
  }
}

const gallery::Page kPages[] = {{"Older game", showGame<KgameWorldVN>},
                                {"Older marks over heads", showPlates<KgameWorldVN>},
                                {"Older marks over heads, plain", showPlates<KgameWorld>},
                                {"Older HUD", showHud<KgameWorldVN>},
                                {"Older HUD, plain", showHud<KgameWorld>}};

}  // namespace
