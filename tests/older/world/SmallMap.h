/*
 * Writes a map of nine empty regions into a test's folder and opens it with the local player
 * standing in its middle. The constructor writes the map list, the map's rectangle and the region
 * files first, because LoadMapC is to find them there. It then puts the player into slot 1 through
 * `place`, which tests can also call for further characters.
 */
#pragma once
#include <string>

#include "core/files/Paths.h"
#include "older/world/figures/KNpc.h"
#include "older/world/map/KSubWorld.h"
#include "older/world/map/RegionFormat.h"
#include "older/world/player/KPlayer.h"
#include "older/world/shell/Globals.h"
#include "tests/engine/system/Folder.h"

// An open map without obstacles, 3 x 3 regions, with the local player in its middle, who walks.
class SmallMap {
 public:
  static constexpr int kId = 7, kFirstRegion = 2;
  // The region files cover rows and columns 2 to 4, so 3 is the middle one in both directions.
  static constexpr int kX = 3 * map::kRegionWidth + 256, kY = 3 * map::kRegionHeight + 512;  // the middle
  static constexpr int kPlayer = 1;                                                          // his slot

  explicit SmallMap(const engine::Folder& folder) {
    folder.write("settings/MapList.ini", "[List]\r\n7=small\r\n7_name=Small\r\n7_MapType=Field\r\n");
    folder.write("maps/small.wor", "[MAIN]\r\nrect=2,2,4,4\r\nIsInDoor=0\r\n");
    constexpr StoredPart kObstacles{0, map::kCells * sizeof(int32_t)};
    std::string region("\6\0\0\0", 4);
    region.append(reinterpret_cast<const char*>(&kObstacles), sizeof kObstacles);
    // The zeros added here are the other five entries of the table and the obstacle of each cell.
    region.resize(4 + 6 * sizeof(StoredPart) + kObstacles.length);
    for (int row = 2; row <= 4; ++row)
      for (int column = 2; column <= 4; ++column)
        folder.write(textf("maps/small/v_%03d/%03d_Region_C.dat", row, column), region);

    Player[1].m_nNpcIndex = kPlayer;
    Player[1].m_bRunMode = 0;
    SubWorld->LoadMapC(kId, map::regionIdAt(kX, kY), false);
    KNpc& player = place(kPlayer, NpcKind::kPlayer, kX, kY);
    player.m_PlayerIdx = 1;
    player.m_FightMode = 1;
    // Replaces the camp 5 from `place`, else he would be on the side of his enemies.
    player.m_Camp = player.m_CurrentCamp = 1;
  }

  // A character with that slot, whose server id is 100 more.
  static KNpc& place(int slot, int kind, int x, int y) {
    KNpc& npc = Npc[slot];
    npc.m_Index = npc.m_RegionNode.m_index = slot;
    npc.m_ID = static_cast<uint32_t>(slot + 100);
    npc.m_PathFinder.Init(slot);
    npc.m_Kind = kind;
    npc.m_Camp = npc.m_CurrentCamp = 5;  // an enemy of the player
    npc.SetPos(x, y);
    return npc;
  }
};
