// The windows about characters of the older client, in both editions.
#include "OlderData.h"
#include "older/windows/character/Meridians.h"
#include "older/windows/vn/character/KuiRoleStateVN.h"
#include "older/world/figures/KNpc.h"
#include "older/world/items/KItemSet.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"

namespace {

void enter() {
  // The world is opened before the values are written, since opening it initializes the core that
  // holds them.
  openOlderWorld();
  KPlayer& player = Player[1];
  // The player and its figure refer to each other by index: player 1 names figure 1 here, and
  // figure 1 names player 1 below. Both sides have to agree.
  player.m_nNpcIndex = 1;
  player.m_nExp = 43120;
  player.m_nNextLevelExp = 100000;
  player.m_nAttributePoint = 5;
  KNpc& own = Npc[1];
  own.m_Index = own.m_PlayerIdx = 1;
  own.m_Kind = NpcKind::kPlayer;
  own.m_Name = "Lâm Phong";
  own.m_Level = 36;
  own.m_CurrentLife = 1564;
  own.m_CurrentLifeMax = 2005;
  own.m_CurrentMana = 620;
  own.m_CurrentManaMax = 1000;
  // A negative place means that this kind of item has no place on the body, so it is skipped
  // before the cast to an unsigned index. The slot that Create returns is what the equipment list
  // stores.
  for (const int detail : {0, 2, 3, 4, 5, 6, 7, 8, 9, 10})
    if (const int place = KItemList::GetEquipPlace(detail); place >= 0)
      player.m_ItemList.m_EquipItem[static_cast<size_t>(place)] =
          ItemSet->Create({.detail = detail, .series = 1, .level = 3});
}

void add(Node& area, Node* window) {
  // A window that could not be created is left out, and the page stays without it.
  if (window) area.add(window, area.toOwn({0, 0}));
}

// The points of breath, and two meridians with some open points.
void showMeridian(Node& area, int number) {
  // number picks from both arrays and so must be 0, 1 or 2. The count of open points is stored one
  // byte up: for number 1, task 3501 gets 11 << 8, which is 2816.
  constexpr int kFirstTask = 3500, kMeridians[] = {0, 1, 6}, kOpen[] = {0, 11, 16};
  Player[1].m_cTask.SetSaveVal(kFirstTask + kMeridians[number], kOpen[number] << 8);
  KuiRoleState* const window = KuiRoleState::create(true);
  if (!window) return;
  // The page is shown before its part is looked up by name and told which meridian was touched.
  window->showPage(KuiRoleState::kMeridians);
  window->find<Meridians>("meridians")->touchMeridianBtnEvent(kMeridians[number]);
  // The windows stand 350 apart, at -70, 280 and 630.
  area.add(window, area.toOwn({-70 + 350 * static_cast<float>(number), 0}));
}

const gallery::Page kPages[] = {{"Older character",
                                 [](Node& area) {
                                   enter();
                                   add(area, KuiRoleStateVN::create());
                                 }},
                                {"Older character, plain",
                                 [](Node& area) {
                                   enter();
                                   KuiRoleState* const values = KuiRoleState::create();
                                   add(area, values);
                                   KuiRoleState* const gear = KuiRoleState::create();
                                   // The add function above checks for null itself, but this
                                   // window is used before it is added and needs its own check.
                                   if (!gear) return;
                                   gear->showPage(KuiRoleState::kGear);
                                   area.add(gear, area.toOwn({400, 0}));
                                 }},
                                {"Older character, meridians", [](Node& area) {
                                   // The world is entered once for all three windows. Each then
                                   // writes to a different task of the same player, so none
                                   // overwrites another's points.
                                   enter();
                                   for (int i = 0; i < 3; ++i) showMeridian(area, i);
                                 }}};

}  // namespace
